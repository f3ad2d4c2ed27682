/*
 * Sends touches, mouse and keys through the event system and checks which handlers run and in
 * which order. Small components write their name and the event into one shared trace, which a test
 * compares as a whole string, so that missing, additional and reordered events all show. Trace
 * empties the string as it reads it, so a comparison covers what happened since the last one. The
 * tests go from hits and hovering through drags, selection and double taps to several fingers and
 * modules of one's own.
 */
#include "tests/engine/ui/UiTest.h"
#include "tests/support/Warnings.h"

#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Mask.h"
#include "engine/ui/input/Input.h"

using namespace Engine;

namespace {

// Global because the handlers are components that know nothing of the fixture. The fixture's
// constructor clears it, or a test would begin with the rest of the one before.
std::string trace;

void Note(const Component& component, const char* what) { trace += component.Name() + ":" + what + " "; }

class Presser : public Component, public IPointerDownHandler, public IPointerUpHandler, public IPointerClickHandler {
public:
    void OnPointerDown(PointerData&) override { Note(*this, "down"); }
    void OnPointerUp(PointerData&) override { Note(*this, "up"); }
    // Tells whether the drag still counts as running when the click arrives.
    void OnPointerClick(PointerData& pointer) override {
        Note(*this, pointer.isDragging ? "click after drag" : "click");
    }
};

class Hoverer : public Component, public IPointerEnterHandler, public IPointerExitHandler {
public:
    void OnPointerEnter(PointerData&) override { Note(*this, "enter"); }
    void OnPointerExit(PointerData&) override { Note(*this, "exit"); }
};

// Can be dragged and dropped upon, so one class serves as both the source and the target of a
// drag.
class Dragger : public Component,
                public IBeginDragHandler,
                public IDragHandler,
                public IEndDragHandler,
                public IDropHandler {
public:
    void OnBeginDrag(PointerData&) override { Note(*this, "begin"); }
    void OnDrag(PointerData&) override { Note(*this, "drag"); }
    void OnEndDrag(PointerData&) override { Note(*this, "end"); }
    void OnDrop(PointerData& pointer) override { Note(*this, ("drop of " + pointer.dragged->Name()).c_str()); }
};

class Selected : public Component,
                 public ISelectHandler,
                 public IDeselectHandler,
                 public IMoveHandler,
                 public ISubmitHandler,
                 public ICancelHandler {
public:
    void OnSelect(EventData&) override { Note(*this, "select"); }
    void OnDeselect(EventData&) override { Note(*this, "deselect"); }
    void OnMove(MoveData& move) override { Note(*this, move.direction == MoveData::Direction::Up ? "up" : "move"); }
    void OnSubmit(EventData&) override { Note(*this, "submit"); }
    void OnCancel(EventData&) override { Note(*this, "cancel"); }
};

// Stands in front of a Presser on the same object to show that its exception does not stop the
// next handler.
class Thrower : public Component, public IPointerDownHandler {
public:
    void OnPointerDown(PointerData&) override { throw std::runtime_error("broken handler"); }
};

class InputTest : public Tests::UiTest {
protected:
    InputTest() { trace.clear(); }
    static std::string Trace() { return std::exchange(trace, {}); }

    SceneObject& AddScreen(const std::string& name) const {
        SceneObject& screen = Box(name, root, {0, 0, 500, 500}).Object();
        screen.Add<CanvasGroup>();
        screen.Add<Presser>();
        return screen;
    }

    /// What a tap at (50, 50) reaches.
    std::string Tapped() {
        clock.Advance(1); // no double tap
        Tap({50, 50});
        return Trace();
    }
};

} // namespace

TEST_F(InputTest, PressesGoToTheNearestHandlerUpwards) {
    Image& panel = Box("panel", root, {0, 0, 100, 100});
    panel.Object().Add<Presser>();
    Image& icon = Box("icon", panel.Object(), {0, 0, 60, 60});
    EXPECT_EQ(Tapped(), "panel:down panel:up panel:click ");
    icon.Object().Add<Presser>();
    icon.Object().Add<Presser>();
    // Once the icon handles presses itself, the panel gets none. Both components on the icon run,
    // in each step one after the other.
    EXPECT_EQ(Tapped(), "icon:down icon:down icon:up icon:up icon:click icon:click ");

    Press({50, 50});
    Release({90, 90}); // off the icon, still on the panel
    // A click needs the release over the object that took the press; the panel cannot claim it, as
    // it was not pressed.
    EXPECT_EQ(Trace(), "icon:down icon:down icon:up icon:up ");
}

TEST_F(InputTest, ABrokenHandlerIsLoggedAndTheNextOneRuns) {
    Image& box = Box("box", root, {0, 0, 100, 100});
    box.Object().Add<Thrower>();
    box.Object().Add<Presser>();
    Tests::ExpectedLog expected("broken handler");
    EXPECT_EQ(Tapped(), "box:down box:up box:click ");
}

TEST_F(InputTest, WhatCanBeHit) {
    Box("back", root, {0, 0, 100, 100}).Object().Add<Presser>();
    Image& front = Box("front", root, {0, 0, 100, 100});
    front.Object().Add<Presser>();
    const std::string reachesBack = "back:down back:up back:click ", reachesFront = "front:down front:up front:click ";

    EXPECT_EQ(Tapped(), reachesFront);
    front.SetAlpha(0); // invisible is not untouchable
    EXPECT_EQ(Tapped(), reachesFront);
    front.SetRaycastTarget(false);
    EXPECT_EQ(Tapped(), reachesBack);
    front.SetRaycastTarget(true);
    // An object without any extent cannot be hit, although it is still active.
    front.GetTransform().SetLocalScale(0);
    EXPECT_EQ(Tapped(), reachesBack);
    front.GetTransform().SetLocalScale(1);
    auto& group = front.Object().Add<CanvasGroup>();
    group.SetAlpha(0); // a faded group is
    EXPECT_EQ(Tapped(), reachesBack);
    group.SetAlpha(1);
    group.SetBlocksRaycasts(false);
    EXPECT_EQ(Tapped(), reachesBack);
    group.SetBlocksRaycasts(true);

    SceneObject& window = SceneObject::Create("window", &root);
    Place(window, {0, 0, 40, 40});
    window.Add<Mask>();
    front.Object().SetParent(&window);
    // The mask ends at 40, so the tap at 50 falls outside it and goes through to what lies behind,
    // although the front's own box would contain it.
    EXPECT_EQ(Tapped(), reachesBack);
    Place(window, {0, 0, 52, 52});
    EXPECT_EQ(Tapped(), reachesFront);
    // With a radius of 30 the corner's circle has its centre at (22, 22), and (50, 50) is about
    // 39.6 away from it. Held to half the window, 26, the radius would leave the point outside as
    // well.
    window.Get<Mask>()->SetRadius(30); // (50, 50) lies in the corner that is cut off
    EXPECT_EQ(Tapped(), reachesBack);
}

TEST_F(InputTest, CanvasesNeedTheirOwnRaycaster) {
    Box("back", root, {0, 0, 100, 100}).Object().Add<Presser>();
    Image& front = Box("front", root, {0, 0, 100, 100});
    front.Object().Add<Presser>();
    auto& canvas = front.Object().Add<Canvas>();
    canvas.SetOverridesSorting(true);
    canvas.SetSortingOrder(-1);
    EXPECT_EQ(Tapped(), "back:down back:up back:click ");
    canvas.SetSortingOrder(1);
    // Lying on top is not enough. Without an enabled raycaster of its own the nested canvas is
    // passed over, and with one its sorting order still decides who is hit.
    EXPECT_EQ(Tapped(), "back:down back:up back:click ");
    auto& raycaster = front.Object().Add<GraphicRaycaster>();
    EXPECT_EQ(Tapped(), "front:down front:up front:click ");
    raycaster.SetEnabled(false);
    EXPECT_EQ(Tapped(), "back:down back:up back:click ");
    raycaster.SetEnabled(true);
    canvas.SetSortingOrder(-1);
    EXPECT_EQ(Tapped(), "back:down back:up back:click ");
}

TEST_F(InputTest, HoverReachesEveryObjectAbove) {
    Image& panel = Box("panel", root, {0, 0, 100, 100});
    panel.Object().Add<Hoverer>();
    Box("icon", panel.Object(), {0, 0, 60, 60}).Object().Add<Hoverer>();
    Press({50, 50});
    EXPECT_EQ(Trace(), "icon:enter panel:enter ");
    MoveTo({90, 90});
    // Still over the panel, the pointer leaves the icon alone; objects above it in the tree hear
    // nothing until it leaves them too.
    EXPECT_EQ(Trace(), "icon:exit ");
    Release({90, 90});
    // A lifted finger points at nothing any more, so the hover ends with it. The mouse further
    // down goes on hovering without a button.
    EXPECT_EQ(Trace(), "panel:exit ");

    InputFrame mouse;
    mouse.mouse = {50, 50};
    Frame(mouse);
    EXPECT_EQ(Trace(), "icon:enter panel:enter ");
    Frame(mouse);
    EXPECT_EQ(Trace(), "");
    panel.Object().Destroy();
    Frame(mouse);
    // The destroyed objects were hovered, but no exit may be sent to them.
    EXPECT_EQ(Trace(), "");
}

TEST_F(InputTest, DragsStartPastTheThreshold) {
    Image& tile = Box("tile", root, {0, 0, 100, 100});
    tile.Object().Add<Dragger>();
    tile.Object().Add<Presser>();
    Box("target", root, {200, 0, 100, 100}).Object().Add<Dragger>();
    Press({50, 50});
    MoveTo({55, 50});
    // Five pixels are still a trembling finger, while eleven begin a drag. The first drag event
    // follows in the same frame as the begin, and a pointer that rests sends none.
    EXPECT_EQ(Trace(), "tile:down ");
    MoveTo({61, 50});
    EXPECT_EQ(Trace(), "tile:begin tile:drag ");
    MoveTo({61, 50});
    EXPECT_EQ(Trace(), "");
    MoveTo({250, 50});
    EXPECT_EQ(Trace(), "tile:drag ");
    Release({250, 50});
    // Released elsewhere, the tile gets its up but no click. The drop comes before the end, so the
    // target can still ask what is being dragged.
    EXPECT_EQ(Trace(), "tile:up target:drop of tile tile:end ");

    Press({50, 50});
    MoveTo({70, 50});
    Release({70, 50});
    // Back on the tile the release is a click, not a drop. The click comes before the end, so a
    // handler can see from isDragging that it was a drag and ignore it.
    EXPECT_EQ(Trace(), "tile:down tile:begin tile:drag tile:up tile:click after drag tile:end ");
}

TEST_F(InputTest, ADragAboveTakesThePressAway) {
    Image& list = Box("list", root, {0, 0, 500, 500});
    list.Object().Add<Dragger>();
    Box("button", list.Object(), {0, 0, 100, 100}).Object().Add<Presser>();
    Press({50, 50});
    MoveTo({50, 70});
    Release({50, 70});
    // The button has no drag handler, so the list above it takes the drag. The button gets its up
    // at once, between the list's begin and first drag, and no click later, although the finger is
    // still over it. Without a click the release counts as a drop, here on the list itself.
    EXPECT_EQ(Trace(), "button:down list:begin button:up list:drag list:drop of list list:end ");
}

TEST_F(InputTest, KeysGoToTheSelectedObject) {
    SceneObject& first = Box("first", root, {0, 0, 100, 100}).Object();
    SceneObject& second = Box("second", root, {0, 0, 100, 100}).Object();
    first.Add<Selected>();
    second.Add<Selected>();
    EventSystem& system = *EventSystem::Current();
    InputFrame input;
    input.keys = {{Key::Up}, {Key::Enter}, {Key::Escape}};
    Frame(input);
    EXPECT_EQ(Trace(), "");
    // Keys that no selected object receives can still be asked for through Input, but just in the
    // frame in which they went down.
    EXPECT_TRUE(Input::WentDown(Key::Escape));
    system.SetSelected(&first);
    system.SetSelected(&second);
    Frame(input);
    // Selecting the second object deselects the first before the second hears of it. The three
    // keys are then delivered in their order within the frame.
    EXPECT_EQ(Trace(), "first:select first:deselect second:select second:up second:submit second:cancel ");
    // Outside both boxes, so the press hits neither of them and takes the selection away.
    Press({500, 500});
    EXPECT_EQ(Trace(), "second:deselect ");
    EXPECT_FALSE(Input::WentDown(Key::Escape));
}

TEST_F(InputTest, TheSecondHalfOfADoubleTapClicksNoScreenThatHasComeUpSince) {
    AddScreen("shop");
    Tap({50, 50});
    SceneObject& question = AddScreen("question");
    trace.clear();
    Tap({60, 50});
    // The second tap comes soon after the first and close to it, so it was aimed at the shop. The
    // question gets down and up, but no click that would answer it unread.
    EXPECT_EQ(trace, "question:down question:up ");
    trace.clear();
    Tap({400, 50});
    EXPECT_EQ(trace, "question:down question:up question:click ") << "it is meant for what lies elsewhere";
    question.Destroy();
    for (int i = 0; i < 5; ++i)
        Frame();
    trace.clear();
    Tap({400, 50});
    Tap({400, 50});
    // A real double tap clicks twice as long as the screen was there for its first half.
    EXPECT_EQ(trace, "shop:down shop:up shop:click shop:down shop:up shop:click ");
}

TEST_F(InputTest, TheSecondHalfClicksNoDialogThatFollowsAClosedScreen) {
    SceneObject& terms = AddScreen("terms");
    Tap({50, 50});
    terms.Destroy();
    // On another canvas, and with the first screen already gone, so the rule cannot depend on
    // finding the old screen beneath the new one.
    Box("dialog", MakeCanvas("Overlay"), {0, 0, 500, 500}).Object().Add<Presser>();
    trace.clear();
    Tap({50, 50});
    EXPECT_EQ(Trace(), "dialog:down dialog:up ");
}

TEST_F(InputTest, OnASlowComputerDoubleTapsAreToldFromOthersAsWell) {
    AddScreen("shop");
    Tap({50, 50});
    AddScreen("question");
    trace.clear();
    InputFrame second;
    second.touches = {{.id = 0, .position = {50, 50}, .phase = Touch::Phase::Began}};
    clock.Advance(1); // for the question's pictures
    // Handed over directly, without a frame before it, so the question has not been shown when the
    // finger comes down. The second that has passed by the clock must not turn this into a tap of
    // its own.
    UiSystem::ProcessInput(second);
    Release({50, 50});
    EXPECT_EQ(Trace(), "question:down question:up ") << "nobody had seen it yet";

    Tap({50, 50});
    AddScreen("answer");
    trace.clear();
    // The same second spent outside the frames does count as waiting, so the tap that follows is
    // one of its own and clicks.
    clock.PassOutsideFrames(1);
    Tap({50, 50});
    EXPECT_EQ(Trace(), "answer:down answer:up answer:click ") << "a hitch is long for the player, too";
}

TEST_F(InputTest, AKeyOfTheComputerPressesOneOnTheScreenUnlessSomethingLiesOverIt) {
    SceneObject& key = Box("key", root, {0, 0, 100, 100}).Object();
    key.Add<Presser>();
    Box("label", key, {20, 20, 60, 60});
    // The label covers the middle of the key but belongs to it, so the press still finds its way
    // up. The popup is no child of the key: Tap then returns false and sends nothing to either.
    EXPECT_TRUE(EventSystem::Current()->Tap(key));
    EXPECT_EQ(Trace(), "key:down key:up key:click ");
    Box("popup", root, {0, 0, 100, 100}).Object().Add<Presser>();
    EXPECT_FALSE(EventSystem::Current()->Tap(key));
    EXPECT_EQ(Trace(), "");
}

TEST_F(InputTest, AButtonThatIsLetGoElsewhereClicksNothing) {
    Box("key", root, {0, 0, 100, 100}).Object().Add<Presser>();
    InputFrame up;
    up.mouse = {50, 50};
    InputFrame down = up, lost = up;
    down.buttons[InputFrame::Left] = true;
    // Without a mouse the button counts as released, yet there is no place at which a click could
    // happen. The press still gets its up, so that nothing stays held.
    lost.hasMouse = false;
    for (const InputFrame& input : {down, lost})
        Frame(input);
    EXPECT_EQ(Trace(), "key:down key:up ");
    for (const InputFrame& input : {down, up})
        Frame(input);
    EXPECT_EQ(Trace(), "key:down key:up key:click ");
}

TEST_F(InputTest, FingersAreToldApart) {
    Box("left", root, {0, 0, 100, 100}).Object().Add<Presser>();
    Box("right", root, {200, 0, 100, 100}).Object().Add<Presser>();
    InputFrame input;
    input.touches = {{.id = 3, .position = {50, 50}, .phase = Touch::Phase::Began},
                     {.id = 4, .position = {250, 50}, .phase = Touch::Phase::Began}};
    Frame(input);
    EXPECT_EQ(Trace(), "left:down right:down ");
    EXPECT_TRUE(Input::IsPointerHeld());
    input.touches = {{.id = 3, .position = {60, 50}, .phase = Touch::Phase::Moved},
                     {.id = 4, .position = {250, 50}, .phase = Touch::Phase::Ended}};
    Frame(input);
    // The fingers are kept apart by id: the end of finger 4 clicks the right box, while finger 3
    // goes on holding the left one, which hears nothing of it.
    EXPECT_EQ(Trace(), "right:up right:click ");
    EXPECT_EQ(Input::Touches()[0].delta, (Vector2{10, 0}));
    // With finger 4 lifted, the pointer is where the remaining finger is.
    EXPECT_EQ(Input::PointerPosition(), (Vector2{60, 50}));
    input.touches = {{.id = 3, .position = {60, 50}, .phase = Touch::Phase::Ended}};
    Frame(input);
    EXPECT_FALSE(Input::IsPointerHeld());
}

TEST_F(InputTest, AFingerThatIsGoneLetsGoWithoutATap) {
    Box("button", root, {0, 0, 100, 100}).Object().Add<Presser>();
    Press({50, 50});
    // A frame without the touch, which was never reported as ended. The button is let go but not
    // clicked, since nobody lifted the finger on purpose.
    Frame();
    EXPECT_EQ(Trace(), "button:down button:up ");
}

TEST_F(InputTest, ModulesCanRefuseAndWatchEvents) {
    class Module : public InputModule {
    protected:
        // A refused object is skipped on the way up, so the press on the inner box is handled by
        // the outer one.
        bool Accepts(const SceneObject& object, const EventKind&) const override { return object.Name() != "closed"; }
        SceneObject* SendUp(const EventKind& kind, SceneObject* target, EventData& event) override {
            // The base sends the event first, so the kind's name stands behind what the handler
            // wrote.
            SceneObject* handler = InputModule::SendUp(kind, target, event);
            trace += EnumName(kind.Type()) + " ";
            return handler;
        }
    };
    EventSystem& system = *EventSystem::Current();
    // Two enabled modules would both handle the same input.
    system.Get<InputModule>()->SetEnabled(false);
    system.Object().Add<Module>();
    Image& outer = Box("open", root, {0, 0, 100, 100});
    outer.Object().Add<Presser>();
    Box("closed", outer.Object(), {0, 0, 100, 100}).Object().Add<Presser>();
    // The name appears once, because just the press searches upwards through SendUp. Up and click
    // go to the object that took the press, without a new search.
    EXPECT_EQ(Tapped(), "open:down PointerDown open:up open:click ");
}
