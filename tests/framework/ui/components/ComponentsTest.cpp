/*
 * Tests a progress bar, a sync indicator and a propagating event trigger in a small scene with
 * simulated touches. Backend plays the connection, the session and the restart for the indicator.
 * EventRecorder notes the events that reach its objects as "name:event", and tests call Take
 * before the step they care about to drop what came earlier.
 */
#include "tests/engine/ui/UiTest.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/framework/ui/input/EventRecorder.h"

#include "framework/ui/components/BasicProgressBarController.h"
#include "framework/ui/components/HUDSyncIndicator.h"
#include "framework/ui/components/PropagatingEventTrigger.h"

#include "engine/ui/controls/ScrollView.h"

using namespace Engine;
using namespace Brindle::Connectivity;
using namespace Brindle::UIComponents;
using Tests::EventRecorder;

namespace {

// Stored values and events are independent: raising ConnectivityChange leaves `connectivity` as it
// was, so a test that wants the two to agree, or to differ, sets both.
class Backend : public Object,
                public IConnectivityWatcher,
                public ISessionWatcher,
                public Brindle::AppEvents::IRestarter {
public:
    Event<ConnectivityStatus>& ConnectivityChange() override { return _connectivityChange; }
    ConnectivityStatus Connectivity() const override { return connectivity; }
    Task<bool> Reconnect() override {
        // A fresh completion for each attempt, so an old result can't finish a new one. A test has
        // to complete `answer` after the call, since whatever it did to the one before is replaced
        // here.
        answer = {};
        return answer.GetTask();
    }
    Event<SessionMode>& SessionChange() override { return _sessionChange; }
    SessionMode Session() const override { return session; }
    void RestartIfNeeded() override {}
    void RestartGame() override { ++restarts; }

    ConnectivityStatus connectivity = ConnectivityStatus::Unknown;
    SessionMode session = SessionMode::Online;
    TaskCompletion<bool> answer;
    int restarts = 0;

private:
    Event<ConnectivityStatus> _connectivityChange;
    Event<SessionMode> _sessionChange;
};

class ComponentsTest : public Tests::UiTest {};

} // namespace

TEST_F(ComponentsTest, AProgressBarWorksWithWhatItHas) {
    ComponentRegistry::Current().Add<BasicProgressBarController>("BasicProgressBarController");
    // Both references name `root`, the object itself, which carries the Slider and the Text that
    // the bar then drives.
    SceneObject& whole = Make("object bar {\n BasicProgressBarController {\n slider: root\n message: root\n }\n"
                              " Slider\n Text {\n text: \"Wait\"\n }\n}\n");
    auto& bar = *whole.Get<BasicProgressBarController>();
    bar.SetPercent(0.4f);
    bar.SetMessage("Loading");
    EXPECT_EQ(whole.Get<Slider>()->Value(), 0.4f);
    EXPECT_EQ(whole.Get<Text>()->GetText(), "Loading");
    EXPECT_EQ(bar.Message(), "Loading");
    // With the text switched off the label keeps "Loading", and Message gives an empty string
    // instead of reading the label.
    bar.UseText = false;
    bar.SetMessage("Done");
    EXPECT_EQ(whole.Get<Text>()->GetText(), "Loading");
    EXPECT_EQ(bar.Message(), "");

    // Nothing is attached to this bar. The calls must do no harm, and Percent has no slider to
    // read 0.4 back from, hence 0.
    auto& bare = *Make("object bar {\n BasicProgressBarController\n}\n").Get<BasicProgressBarController>();
    bare.SetPercent(0.4f);
    bare.SetMessage("Loading");
    EXPECT_EQ(bare.Percent(), 0);
}

TEST_F(ComponentsTest, TheSyncIndicatorIsSeenWithoutAConnection) {
    Backend backend;
    const Tests::TestServices services([&](auto& container) {
        container.template Bind<IConnectivityWatcher>().ToInstance(&backend);
        container.template Bind<ISessionWatcher>().ToInstance(&backend);
        container.template Bind<Brindle::AppEvents::IRestarter>().ToInstance(&backend);
    });
    SceneObject& indicator = Box("indicator", root, {0, 0, 100, 100}).Object();
    indicator.Add<EventRecorder>(); // takes the press
    indicator.Add<HUDSyncIndicator>();
    // In the first pass the attempts fail and `connectivity` stays Disconnected, so `restarts` is
    // 0 even though the event says Connected. In the second the connection is back and one restart
    // follows, which makes it 1. The bool is compared with that count.
    for (const bool isThere : {false, true}) {
        backend.session = SessionMode::Offline;
        Tap({50, 50});
        backend.answer.TrySetResult(false); // the connection was gone
        // Two seconds leave room for another attempt. A new Reconnect replaces `answer`, and the
        // TrySetResult below then reaches that one.
        clock.Advance(2);
        MainThread::RunPosted();
        backend.connectivity = isThere ? ConnectivityStatus::Connected : ConnectivityStatus::Disconnected;
        backend.answer.TrySetResult(isThere);
        backend.ConnectivityChange().Raise(ConnectivityStatus::Connected);
        EXPECT_EQ(backend.restarts, isThere) << "only a new login ends an offline session";
    }

    struct Case {
        ConnectivityStatus connectivity;
        SessionMode session;
        bool isShown;
    };
    // The indicator stays hidden only when connected and online together. That pair stands twice,
    // the second time after a shown case, so hiding it again is tested too.
    for (const Case& test : {Case{ConnectivityStatus::Connected, SessionMode::Online, false},
                             Case{ConnectivityStatus::Connected, SessionMode::Offline, true},
                             Case{ConnectivityStatus::Connected, SessionMode::Online, false},
                             Case{ConnectivityStatus::Disconnected, SessionMode::Online, true},
                             Case{ConnectivityStatus::Unknown, SessionMode::Offline, true}}) {
        // Set before the event, which carries the connectivity alone; the indicator has to ask for
        // the session itself.
        backend.session = test.session;
        backend.ConnectivityChange().Raise(test.connectivity);
        EXPECT_EQ(indicator.IsActive(), test.isShown) << EnumName(test.connectivity) << EnumName(test.session);
    }
    indicator.DestroyImmediately();
    // The backend outlives the indicator, and a handler left in its event would call into a
    // destroyed component.
    EXPECT_TRUE(backend.ConnectivityChange().IsEmpty());
}

TEST_F(ComponentsTest, TheSyncIndicatorHidesWhereNobodyWatchesTheConnection) {
    const Tests::TestServices services([](auto&) {});
    SceneObject& indicator = SceneObject::Create("indicator");
    indicator.Add<HUDSyncIndicator>();
    // One frame gives the component time to find that no watcher is bound and to switch its object
    // off.
    Frame();
    EXPECT_FALSE(indicator.IsActive());
}

TEST_F(ComponentsTest, APropagatingTriggerKeepsItsDragsInAListThatWouldHandThemOn) {
    SceneObject& pager = Box("pager", root, {0, 0, 500, 500}).Object();
    pager.Add<EventRecorder>();
    SceneObject& list = Box("list", pager, {0, 0, 500, 500}).Object();
    // The list scrolls only vertically while the finger moves sideways, from x = 50 to 80 and 90
    // with y unchanged. Both moves count as drags of the button, and the pager gets a begin and an
    // end but no Drag.
    list.Add<ScrollView>().SetAxes(false, true);
    int drags = 0;
    Box("button", list, {0, 0, 100, 100}).Object().Add<PropagatingEventTrigger>().Add(EventType::Drag, [&](EventData&) {
        ++drags;
    });
    Press({50, 50});
    EventRecorder::Take();
    MoveTo({80, 50});
    MoveTo({90, 50});
    EXPECT_EQ(drags, 2);
    EXPECT_EQ(EventRecorder::Take(), "pager:BeginDrag pager:EndDrag ");
}

TEST_F(ComponentsTest, APropagatingTriggerKeepsOnlyWhatItLists) {
    SceneObject& list = Box("list", root, {0, 0, 500, 500}).Object();
    list.Add<EventRecorder>();
    int clicks = 0;
    Box("button", list, {0, 0, 100, 100})
        .Object()
        .Add<PropagatingEventTrigger>()
        .Add(EventType::PointerClick, [&](EventData&) { ++clicks; });
    Press({50, 50});
    EventRecorder::Take();
    Release({50, 50});
    EXPECT_EQ(clicks, 1);
    // The click is listed at the button, so it must not show up at the list as well.
    EXPECT_EQ(EventRecorder::Take().find("PointerClick"), std::string::npos);

    Press({50, 50});
    MoveTo({80, 50});
    // Press and drag aren't listed by this trigger and therefore reach the list, in this order.
    EXPECT_NE(EventRecorder::Take().find("list:PointerDown list:InitializePotentialDrag list:BeginDrag list:Drag"),
              std::string::npos);
}
