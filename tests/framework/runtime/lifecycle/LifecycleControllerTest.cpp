/*
 * Checks the path of a LifecycleController through setup, start, update, teardown and cleanup, and
 * the ways out of it by cancelling, errors and disposal. The scheduler drives the controller, so
 * phases move on as frames pass, and the number of frames in each test is part of what it checks.
 * Components write what they do into one shared trace, whose order is then compared. The
 * controller holds plain pointers to components that live in the tests.
 */
#include "framework/runtime/lifecycle/LifecycleController.h"
#include "framework/runtime/scheduler/UpdateScheduler.h"

#include "engine/base/Exception.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Lifecycle;

namespace {

// Shared by all components and tests here; the fixture clears it before each test.
std::string trace;

/// Takes part in everything and writes it down.
class Part : public ISetupComponent,
             public IStartComponent,
             public IUpdateComponent,
             public ITeardownComponent,
             public ICleanupComponent {
public:
    // setupSteps is the number of frames that Setup waits before it is done; with 0 it finishes
    // the first time it runs.
    explicit Part(std::string name, int setupSteps = 0) : _name(std::move(name)), _setupSteps(setupSteps) {}

    Routine Setup() override {
        for (int i = 0; i < _setupSteps; ++i)
            co_await NextFrame();
        trace += "setup:" + _name + " ";
    }
    void Start() override { trace += "start:" + _name + " "; }
    void Update(float dt) override { trace += _name + std::to_string(static_cast<int>(dt)) + " "; }
    // Does its work right away and returns an empty routine, so there is nothing to wait for.
    Routine Teardown() override {
        trace += "teardown:" + _name + " ";
        return {};
    }
    void Cleanup() override { trace += "cleanup:" + _name + " "; }

private:
    std::string _name;
    int _setupSteps;
};

/// Is cancelled when the test tells its listener.
struct Cancellable : ICancelComponent {
    // Kept so that the test can choose when, and with what result, the cancelling ends. It is null
    // until Cancel has been called.
    ICancelListener* listener = nullptr;
    void Cancel(ICancelListener& newListener) override { listener = &newListener; }
};

class LifecycleControllerTest : public testing::Test {
protected:
    LifecycleControllerTest() { trace.clear(); }

    // Passes 1 and 2 as the two times, so the digit in the trace tells which of them Update
    // received.
    void Frames(int count) {
        for (int i = 0; i < count; ++i)
            _scheduler.Update(1, 2);
    }

    Scheduler::UpdateScheduler _scheduler;
    // Takes the scheduler's address, so it is declared after it and destroyed before it.
    LifecycleController _controller{&_scheduler};
};

TEST_F(LifecycleControllerTest, LeadsItsComponentsThroughARun) {
    Part a("a", 2), b("b"), c("c", 1);
    // Part a is registered twice and returned both times, yet the traces below show it once per
    // phase.
    for (Part* part : {&a, &b, &c, &a})
        EXPECT_EQ(_controller.RegisterComponent(part), part);
    _controller.Start();
    // Setups run one after the other: a takes 3 frames (two waits and the end), b takes 1 and c
    // takes 2. The phase therefore lasts exactly 6 frames, and after 5 it is still Setup.
    Frames(5);
    EXPECT_EQ(_controller.Phase(), PhaseType::Setup);
    Frames(1);
    EXPECT_EQ(std::exchange(trace, ""), "setup:a setup:b setup:c ");
    Frames(3);
    // One frame goes to starting all the parts, the other two to updates. The digit 1 is the first
    // of the scheduler's two times.
    EXPECT_EQ(std::exchange(trace, ""), "start:a start:b start:c a1 b1 c1 a1 b1 c1 ");
    _controller.Teardown();
    Frames(3);
    // Teardown goes backwards through the registrations, so later parts end before those they may
    // build on. Cleanup goes forwards again.
    EXPECT_EQ(std::exchange(trace, ""), "teardown:c teardown:b teardown:a cleanup:a cleanup:b cleanup:c ");
    EXPECT_EQ(_controller.Phase(), PhaseType::Cleanup);
    Frames(1);
    // The run has already been cleaned up, so disposing must not do it a second time.
    _controller.Dispose();
    EXPECT_EQ(trace, "");
}

TEST_F(LifecycleControllerTest, RefusesWhatThePhaseDoesNotAllow) {
    // Cancelling needs a setup in progress, and tearing down needs a run, so both throw before
    // Start.
    EXPECT_THROW(_controller.Cancel(), InvalidOperationException);
    EXPECT_THROW(_controller.Teardown(), InvalidOperationException);
    _controller.Start();
    EXPECT_THROW(_controller.Start(), InvalidOperationException);
    // Without components one frame ends the setup and the next one the start, which leads to
    // Update, where cancelling is too late.
    Frames(2);
    EXPECT_EQ(_controller.Phase(), PhaseType::Update);
    EXPECT_THROW(_controller.Cancel(), InvalidOperationException);
}

TEST_F(LifecycleControllerTest, ACancelledRunCanBeStartedAgainWhenItIsKept) {
    // Decides where a cancelled run ends: Stopped, from which it may start again, or Cleanup,
    // which is final. With no cancel component registered, Cancel finishes at once.
    _controller.DisposeAfterCancel = false;
    _controller.Start();
    _controller.Cancel();
    EXPECT_EQ(_controller.Phase(), PhaseType::Stopped);
    _controller.DisposeAfterCancel = true;
    _controller.Start();
    _controller.Cancel();
    EXPECT_EQ(_controller.Phase(), PhaseType::Cleanup);
}

TEST_F(LifecycleControllerTest, ASetupThatWontGoOnLetsGoOfWhatItHolds) {
    struct Holder : ISetupComponent {
        std::weak_ptr<int> held;
        Routine Setup() override {
            // Lives in the suspended routine, which never ends by itself. The weak pointer expires
            // as soon as the controller destroys that routine.
            const auto blocker = std::make_shared<int>();
            held = blocker;
            while (true)
                co_await NextFrame();
        }
    } holder;
    Cancellable cancellable;
    _controller.RegisterSetupComponent(&holder);
    _controller.RegisterCancelComponent(&cancellable);
    for (const bool successful : {false, true}) {
        LifecycleController controller(&_scheduler);
        controller.RegisterSetupComponent(&holder);
        controller.RegisterCancelComponent(&cancellable);
        // Without disposal, the release seen below must come from the cancelling itself.
        controller.DisposeAfterCancel = false;
        controller.Start();
        // Setup has to run up to its first wait, otherwise nothing would be held yet.
        Frames(1);
        EXPECT_FALSE(holder.held.expired());
        controller.Cancel();
        // The routine is dropped whether or not the cancelling succeeded.
        cancellable.listener->OnCancelled(successful);
        EXPECT_TRUE(holder.held.expired()) << successful;
    }
    _controller.Start();
    Frames(1);
    // Disposing in the middle of a setup must let go of the routine as well, without any
    // cancelling.
    _controller.Dispose();
    EXPECT_TRUE(holder.held.expired());
}

TEST_F(LifecycleControllerTest, AFailedCancelSkipsTheRestOfTheSetup) {
    // Five waits keep a busy when Cancel comes, and b hasn't had its turn by then.
    Part a("a", 5), b("b");
    Cancellable first, second;
    _controller.RegisterComponent(&a);
    _controller.RegisterComponent(&b);
    _controller.RegisterComponent(&first);
    _controller.RegisterComponent(&second);
    _controller.Start();
    Frames(1);
    _controller.Cancel();
    // One failure is in, but the controller waits for the second report before it goes on, so the
    // trace stays empty.
    first.listener->OnCancelled(false);
    Frames(1);
    EXPECT_EQ(trace, "");
    // One failed report outweighs this success: the run continues with Start, and neither
    // "setup:a" nor "setup:b" appears.
    second.listener->OnCancelled(true);
    Frames(1);
    _controller.Teardown();
    Frames(2);
    EXPECT_EQ(trace, "start:a start:b teardown:b teardown:a cleanup:a cleanup:b ");
    first.listener->OnCancelled(false);
    EXPECT_EQ(_controller.Phase(), PhaseType::Cleanup) << "a late report does not bring it back";
}

/// Reports an error in the phase that it was told.
class Failing : public ISetupComponent, public IStartComponent, public IUpdateComponent, public IErrorDispatcher {
public:
    explicit Failing(PhaseType phase) : _phase(phase) {}

    // Receives the controller's handler on registration and null when the run is over, so a
    // finished component has nobody left to report to.
    void SetHandler(IErrorHandler* newHandler) override { handler = newHandler; }
    Routine Setup() override {
        FailIn(PhaseType::Setup);
        co_return;
    }
    void Start() override { FailIn(PhaseType::Start); }
    void Update(float) override { FailIn(PhaseType::Update); }

    IErrorHandler* handler = nullptr;

private:
    // Reports the error through the handler and returns normally, so the controller has to end the
    // run from inside the phase that is still executing.
    void FailIn(PhaseType phase) {
        if (phase == _phase)
            handler->OnError(std::make_shared<Error>("failed"));
    }

    PhaseType _phase;
};

TEST_F(LifecycleControllerTest, AnErrorEndsTheRunForGood) {
    struct Listener : IErrorHandler {
        void OnError(const ErrorPtr& error) override { trace += error->Msg + " "; }
    } listener;
    for (const PhaseType phase : {PhaseType::Setup, PhaseType::Start, PhaseType::Update}) {
        trace.clear();
        LifecycleController controller(&_scheduler);
        Failing failing(phase);
        Part part("a");
        controller.RegisterComponent(&listener);
        controller.RegisterComponent(&failing);
        // Registered for cleanup alone, so its setup and start don't show up in the trace.
        controller.RegisterCleanupComponent(&part);
        controller.Start();
        // Setup, start and update take a frame each; the fourth would reveal a run that goes on
        // after its error.
        Frames(4);
        EXPECT_EQ(trace, "failed cleanup:a ");
        EXPECT_EQ(controller.Phase(), PhaseType::Cleanup);
        EXPECT_EQ(failing.handler, nullptr);
    }
}

TEST_F(LifecycleControllerTest, CleansUpWhatAPhaseHasReached) {
    // The additional IExecutionCleanupComponent ties Cleanup to a run that got past its setup.
    struct Marked : ITeardownComponent, ICleanupComponent, IExecutionCleanupComponent {
        Routine Teardown() override { return {}; }
        void Cleanup() override { trace += "cleanup "; }
    } marked;
    _controller.RegisterComponent(&marked);
    _controller.Start();
    // Cancelled before any frame, so this component's Cleanup must not be called.
    _controller.Cancel();
    EXPECT_EQ(trace, "");

    LifecycleController finished(&_scheduler);
    finished.RegisterComponent(&marked);
    finished.Start();
    // Two frames bring the run to Update, and after the teardown the same component is cleaned up
    // once.
    Frames(2);
    finished.Teardown();
    Frames(1);
    EXPECT_EQ(trace, "cleanup ");
}

} // namespace
