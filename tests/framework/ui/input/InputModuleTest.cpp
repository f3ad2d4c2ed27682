/*
 * Plays touches, mouse moves and wheel steps frame by frame and compares the trace of events, in
 * order, with the expected one. Recorders on the objects write into one shared trace, and taking
 * it empties it, so the tests take it once to drop what the setup caused and again to check. A
 * test first swaps the fixture's input module for the one it is about, then builds boxes under the
 * pointer.
 */
#include "tests/engine/ui/UiTest.h"
#include "tests/framework/ui/input/EventRecorder.h"

#include "framework/ui/input/BRStandaloneInputModule.h"
#include "framework/ui/input/SingleButtonEventHandler.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"

using namespace Engine;
using Brindle::EventSystems::BRStandaloneInputModule;
using Brindle::EventSystems::EngineStandaloneInputModule;
using Tests::EventRecorder;

namespace {

class InputModuleTest : public Tests::UiTest {
protected:
    // The trace is static and outlives a test, so what an earlier one left is thrown away here.
    InputModuleTest() { EventRecorder::Take(); }

    template <class Module>
    Module& Use() {
        // The fixture's module stays on the object but is disabled, otherwise two modules would
        // handle the same input.
        system.Get<InputModule>()->SetEnabled(false);
        return system.Object().Add<Module>();
    }
    SceneObject& Recorder(const std::string& name, SceneObject& parent, Rect area = {0, 0, 100, 100}) {
        SceneObject& object = Box(name, parent, area).Object();
        object.Add<EventRecorder>();
        return object;
    }
    void Scroll(Vector2 way) {
        InputFrame input;
        input.mouse = {50, 50};
        input.scroll = way;
        Frame(input);
    }
    /// What a tap at (50, 50) does, without the pointer's coming and going.
    std::string Tapped() {
        Press({50, 50});
        std::string trace = EventRecorder::Take();
        Release({50, 50});
        // 13 is the length of "PointerEnter" and the space after it. "box:PointerEnter
        // box:PointerDown " becomes "box:PointerDown ". The cut ends at the first entering, so
        // that of a parent stays in the result.
        return trace.substr(trace.find("PointerEnter") + 13) + EventRecorder::Take();
    }

    EventSystem& system = *EventSystem::Current();
};

} // namespace

TEST_F(InputModuleTest, WhileOneSingleButtonIsHeldOthersPassTheirEventsUp) {
    Use<BRStandaloneInputModule>();
    SceneObject& panel = Recorder("panel", root, {0, 0, 500, 500});
    for (const float x : {0.0f, 200.0f})
        Recorder(x == 0 ? "left" : "right", panel, {x, 0, 100, 100}).Add<Brindle::Utils::SingleButtonEventHandler>();

    InputFrame input;
    input.touches = {{.id = 0, .position = {50, 50}, .phase = Touch::Phase::Began}};
    Frame(input);
    EventRecorder::Take();
    // The first finger is listed again because it is still down; the second lands on the right
    // button, which spans 200 to 300.
    input.touches = {{.id = 0, .position = {50, 50}}, {.id = 1, .position = {250, 50}, .phase = Touch::Phase::Began}};
    Frame(input);
    EXPECT_EQ(EventRecorder::Take(), "right:PointerEnter panel:PointerEnter " // hovering is never refused
                                     "panel:PointerDown panel:InitializePotentialDrag ");
    input.touches[0].phase = Touch::Phase::Ended;
    Frame(input);
    // Hovering is kept for each finger, so the panel hears the first one leave while the second
    // still rests on it.
    EXPECT_EQ(EventRecorder::Take(), "left:PointerUp left:PointerClick left:PointerExit panel:PointerExit ");
}

TEST_F(InputModuleTest, AnObjectMayRefuseSomeKindsOfEvents) {
    class Untouchable : public Component, public Brindle::Utils::IRestrictEventHandler {
        bool RestrictsEvent(EventType type) const override { return type == EventType::PointerClick; }
    };
    Use<BRStandaloneInputModule>();
    SceneObject& panel = Recorder("panel", root, {0, 0, 500, 500});
    Recorder("box", panel).Add<Untouchable>();
    // The refused click climbs to the panel, while pressing and releasing stay with the box.
    EXPECT_EQ(Tapped(), "panel:PointerEnter box:PointerDown box:InitializePotentialDrag "
                        "box:PointerUp panel:PointerClick box:PointerExit panel:PointerExit ");
}

TEST_F(InputModuleTest, TheModulesObjectHearsWhatOthersAreSent) {
    Use<BRStandaloneInputModule>();
    Recorder("box", root);
    system.Object().Add<EventRecorder>();
    EXPECT_EQ(Tapped(), "box:PointerDown EventSystem:PointerDown "
                        "box:InitializePotentialDrag EventSystem:InitializePotentialDrag "
                        "box:PointerUp EventSystem:PointerUp box:PointerClick EventSystem:PointerClick "
                        "box:PointerExit EventSystem:PointerExit ");
}

TEST_F(InputModuleTest, OnlyTheGamesModuleTellsOfDragsAndScrollsThatEnd) {
    // The engine's module copies scrolls to its own object but not drags, so these two strings
    // differ in more than the event.
    const std::string dragged = "box:BeginDrag box:Drag ", scrolled = "box:Scroll EventSystem:Scroll ";
    Recorder("box", root);
    system.Object().Add<EventRecorder>();
    for (const bool isGames : {false, true}) {
        InputModule& module =
            isGames ? static_cast<InputModule&>(Use<BRStandaloneInputModule>()) : Use<EngineStandaloneInputModule>();
        Press({50, 50});
        EventRecorder::Take();
        MoveTo({80, 50});
        EXPECT_EQ(EventRecorder::Take(),
                  isGames ? "box:BeginDrag EventSystem:BeginDrag box:Drag EventSystem:Drag " : dragged);
        Release({80, 50});

        // A frame with the wheel at rest, so that the first pass below begins a new scroll for
        // either module.
        Scroll({});
        // With the game's module scrolls and their ends take turns: passes 0, 2 and 4 scroll,
        // passes 1 and 3 report an end although the wheel has moved.
        for (int pass = 0; pass < 5; ++pass) {
            EventRecorder::Take();
            Scroll({0, 1});
            EXPECT_EQ(EventRecorder::Take(),
                      isGames && pass % 2 == 1 ? "box:EndScroll EventSystem:EndScroll " : scrolled);
        }
        module.Destroy();
        // The frame lets the destruction finish before the next module is added.
        Frame();
    }
}

TEST_F(InputModuleTest, NoStepOfAQuickWheelIsLost) {
    class Counter : public Component, public IScrollHandler {
    public:
        void OnScroll(PointerData& pointer) override { steps += pointer.scroll.y; }
        float steps = 0;
    };
    Use<BRStandaloneInputModule>();
    auto& list = Box("list", root, {0, 0, 100, 100}).Object().Add<Counter>();
    // The steps add up to 10. Frames that report an end deliver no step, so the zeros at the end
    // give the module time to hand over what it has kept back.
    for (const float steps : {1.0f, 2.0f, 3.0f, 4.0f, 0.0f, 0.0f, 0.0f})
        Scroll({0, steps});
    EXPECT_EQ(list.steps, 10);
}

TEST_F(InputModuleTest, ReceiversGetCopiesUnlessTheyIgnoreTheTarget) {
    auto& module = Use<BRStandaloneInputModule>();
    SceneObject& box = Box("box", root, {0, 0, 100, 100}).Object();
    // Both receivers lie far from the tap at (50, 50), so whatever they record is a copy.
    SceneObject& all = Recorder("all", root, {500, 0, 1, 1});
    SceneObject& some = Recorder("some", root, {500, 0, 1, 1});
    // The last argument is a tag: targets that carry it are ignored for this receiver.
    module.RegisterEventReceiver(EventType::PointerClick, some, "quiet");
    module.RegisterEventReceiver(EventType::PointerClick, all);
    EXPECT_THROW(module.RegisterEventReceiver(EventType::PointerClick, some), ArgumentException);

    box.Add<EventRecorder>();
    const std::string own = "box:PointerDown box:InitializePotentialDrag box:PointerUp box:PointerClick ";
    // Each receiver is selected before it gets its copy, so "some" loses the selection to "all",
    // which was registered later and keeps it after the tap.
    EXPECT_EQ(Tapped(),
              own + "some:Select some:PointerClick some:Deselect all:Select all:PointerClick box:PointerExit ");
    EXPECT_EQ(system.Selected(), &all);
    box.SetTag("quiet");
    // The selection left by the last tap ends with the new press. "some" is passed over because
    // the box now has the tag it ignores.
    EXPECT_EQ(Tapped(), "all:Deselect " + own + "all:Select all:PointerClick box:PointerExit ");

    module.UnRegisterEventReceiver(EventType::PointerClick, all);
    // Removing a receiver that is no longer registered has to pass without an exception.
    module.UnRegisterEventReceiver(EventType::PointerClick, all);
    EXPECT_EQ(Tapped(), "all:Deselect " + own + "box:PointerExit ");
    // "some" is still registered here, but without a target there is no event to copy.
    Tap({900, 900}); // on nothing
    EXPECT_EQ(EventRecorder::Take(), "");
}

TEST_F(InputModuleTest, ReceiversHearOfScrollingOnlyWithTheFocus) {
    auto& module = Use<BRStandaloneInputModule>();
    Box("box", root, {0, 0, 100, 100});
    module.RegisterEventReceiver(EventType::Scroll, Recorder("receiver", root, {500, 0, 1, 1}));
    Application::Current().focused.Raise(false);
    Scroll({0, 1});
    EXPECT_EQ(EventRecorder::Take(), "");
    Application::Current().focused.Raise(true);
    // One frame at rest comes between the return of the focus and the step that has to arrive.
    Scroll({});
    Scroll({0, 1});
    EXPECT_EQ(EventRecorder::Take(), "receiver:Select receiver:Scroll ");
}
