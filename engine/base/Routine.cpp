/*
 * Runs coroutines in steps, each as a chain in which one routine can wait for a nested one.
 * `RoutineRunner::Start` runs a routine at once up to its first real wait and lists it only if it
 * isn't over; from then on `Update` and `EndFrame` check its wait and resume the innermost
 * routine. Runner and handles share the `Started` state, so a handle can stop a routine and can
 * outlive it.
 */
#include "engine/base/Routine.h"

#include "engine/base/Clock.h"
#include "engine/base/Console.h"

#include <algorithm>

namespace Engine {

bool Routine::Advance() {
    if (!_handle || _handle.done())
        return false;
    auto& promise = _handle.promise();
    promise.wait.reset();
    _handle.resume();
    // Taken out of the promise so that it is raised once, here on the side of the caller.
    if (auto error = std::exchange(promise.error, nullptr))
        std::rethrow_exception(error);
    return !_handle.done();
}

/// The chain of nested routines, innermost last. Only the innermost is ever advanced.
struct RoutineRunner::Started : RoutineHandle::State {
    std::vector<std::shared_ptr<Routine>> chain;
    // Measured on the game's clock or the real one, depending on the kind of wait.
    double wakeTime = 0;
    std::int64_t waitingSince = 0;
    bool isRunning = false;
    bool isStopped = false;

    bool IsOver() const override { return isStopped || chain.empty(); }

    void Stop() override {
        isStopped = true;
        // A routine that is running right now is destroyed when its step returns.
        if (!isRunning)
            chain.clear();
    }

    bool IsDue(bool atEndOfFrame) const {
        const Wait* wait = chain.back()->Current();
        const Clock& clock = Clock::Current();
        if (!wait)
            return !atEndOfFrame;
        if (wait->GetKind() == Wait::Kind::EndOfFrame)
            return atEndOfFrame;
        if (atEndOfFrame)
            return false;
        switch (wait->GetKind()) {
        case Wait::Kind::Seconds:
            return clock.Time() >= wakeTime;
        case Wait::Kind::RealSeconds:
            return clock.RealTimeSinceStart() >= wakeTime;
        case Wait::Kind::Until:
            // A missing condition counts as met.
            return !wait->Condition() || wait->Condition()();
        default:
            // Strictly later, so a routine that began to wait in this frame isn't resumed twice in
            // it.
            return clock.FrameCount() > waitingSince;
        }
    }

    void Start() {
        RunGuarded([this] { Run(); });
    }

    void Update(bool atEndOfFrame) {
        RunGuarded([&] {
            if (IsDue(atEndOfFrame))
                Run();
        });
    }

    /// An error ends the routine, also one of the condition that it waits for.
    template <class Step>
    void RunGuarded(const Step& step) {
        // Tells `Stop` to leave the chain alone while its coroutine is executing; the clearing is
        // made up for below, once the step has returned.
        isRunning = true;
        try {
            step();
        } catch (...) {
            Console::WriteException(std::current_exception());
            isStopped = true;
        }
        isRunning = false;
        if (isStopped)
            chain.clear();
    }

    /// Runs until the next wait that is not over yet.
    void Run() {
        while (!isStopped && !chain.empty()) {
            // A copy of the pointer, not a reference: `BeginWait` may add to the chain and so move
            // its elements.
            const auto routine = chain.back();
            if (!routine->Advance()) {
                // The outer routine goes on in the same call, without losing a frame to the nested
                // one's end.
                chain.pop_back();
                continue;
            }
            if (BeginWait(*routine->Current()))
                break;
        }
    }

    /// False when there is nothing to wait for.
    bool BeginWait(const Wait& wait) {
        const Clock& clock = Clock::Current();
        waitingSince = clock.FrameCount();
        switch (wait.GetKind()) {
        case Wait::Kind::Seconds:
            // At time 10, a wait of 0.5 is due from 10.5 on. Even a duration of 0 gives up the
            // current step and is looked at again in a later `Update`.
            wakeTime = clock.Time() + wait.Duration();
            return true;
        case Wait::Kind::RealSeconds:
            wakeTime = clock.RealTimeSinceStart() + wait.Duration();
            return true;
        case Wait::Kind::Until:
            return wait.Condition() && !wait.Condition()();
        case Wait::Kind::Routine:
            if (wait.Nested() && *wait.Nested())
                chain.push_back(wait.Nested());
            // The loop in `Run` goes straight on with whatever is innermost now: the nested
            // routine, or the same one again when there was none to add.
            return false;
        default:
            return true;
        }
    }
};

bool RoutineHandle::IsOver() const { return !_state || _state->IsOver(); }

void RoutineHandle::Stop() const {
    if (_state)
        _state->Stop();
}

RoutineRunner::~RoutineRunner() { StopAll(); }

RoutineHandle RoutineRunner::Start(Routine routine) {
    if (!routine)
        return {};
    auto state = std::make_shared<Started>();
    state->chain.push_back(std::make_shared<Routine>(std::move(routine)));
    state->Start();
    // One that finished in its first step is never listed; its handle simply reports that it is
    // over.
    if (!state->IsOver())
        _routines.push_back(state);
    return RoutineHandle(std::move(state));
}

void RoutineRunner::StopAll() {
    // The list is emptied first, since stopping destroys coroutines, and their locals may start or
    // stop routines on the way out.
    for (const auto& routine : std::exchange(_routines, {}))
        routine->Stop();
}

void RoutineRunner::Update() { Step(false); }

void RoutineRunner::EndFrame() { Step(true); }

void RoutineRunner::Step(bool atEndOfFrame) {
    if (_routines.empty())
        return;
    // Routines started meanwhile have had their step; the list may change while it is walked.
    const size_t count = _routines.size();
    // `count` leaves out routines added during the walk, and the second test covers a step that
    // calls `StopAll` and shortens the list.
    for (size_t i = 0; i < count && i < _routines.size(); ++i) {
        // The copy keeps the state alive when its own step empties the list.
        const auto routine = _routines[i];
        if (!routine->IsOver() && !routine->isRunning)
            routine->Update(atEndOfFrame);
    }
    // Left until the walk is over, so that no index shifts under it.
    std::erase_if(_routines, [](const auto& routine) { return routine->IsOver(); });
}

} // namespace Engine
