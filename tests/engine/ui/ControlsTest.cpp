/*
 * Checks buttons, toggles, sliders, dropdowns and event triggers as a player would work them.
 * Taps, moves and keys go through the event system to a control below the fixture's root, and the
 * tests then look at what its events told, how it looks and what is selected. Controls come either
 * from Control, which puts one on a plain box, or from a template where references between objects
 * matter.
 */
#include "tests/engine/ui/UiTest.h"

#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/EventTrigger.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"

using namespace Engine;

namespace {

class Counter : public Component {
public:
    // Listing the operation is what lets a template name it as "Counter.Count".
    void VisitFields(FieldVisitor& fields) override { fields.Operation<&Counter::Count>("Count", this); }
    void Count() { ++count; }
    int count = 0;
};

class ControlsTest : public Tests::UiTest {
protected:
    // The name must be known before a template that mentions Counter is read.
    ControlsTest() { ComponentRegistry::Current().Add<Counter>("Counter"); }

    template <class T>
    T& Control(Rect area = {0, 0, 100, 100}) {
        return Box("Control", root, area).Object().Add<T>();
    }
    // The middle of the area that Control uses when none is given.
    static constexpr Vector2 kOnControl{50, 50};
};

} // namespace

TEST_F(ControlsTest, ButtonsCallTemplateAndCode) {
    auto& button = *Make(R"(
object panel {
    anchor: stretch
    Image { raycast: false }
    Counter {}
    object button {
        anchor: bottom-left
        pivot: bottom-left
        size: 100 100
        Image { sprite: none }
        Button { clicked: Counter.Count }
    }
}
)")
                        .Find("button")
                        ->Get<Button>();
    // The button has no counter of its own; the name in the template was resolved to the one on
    // its parent.
    auto& counter = *button.Object().Parent()->Get<Counter>();
    int clicks = 0;
    button.clicked.Add([&] { ++clicks; });
    Tap(kOnControl);
    // Raising the event from code calls the same listeners as a tap, so both counts reach 2.
    button.clicked();
    EXPECT_EQ(counter.count, 2);
    EXPECT_EQ(clicks, 2);
    // This takes away what code has added. The call from the template stays, so the counter goes
    // on to 3 while clicks remains at 2.
    button.clicked.RemoveAll();
    Tap(kOnControl);
    EXPECT_EQ(counter.count, 3);
    EXPECT_EQ(clicks, 2);
}

TEST_F(ControlsTest, ButtonsWorkOnlyWhileEverythingAroundLetsThem) {
    auto& button = Control<Button>();
    int clicks = 0;
    button.clicked.Add([&] { ++clicks; });
    // Compares the count before and after a tap. Each obstacle below is lifted before or right
    // after the next one is tried, so every refusal has a single cause.
    const auto reacts = [&] {
        const int before = clicks;
        Tap(kOnControl);
        return clicks > before;
    };
    auto& group = root.Add<CanvasGroup>();
    EXPECT_TRUE(reacts());
    group.SetInteractable(false);
    EXPECT_FALSE(reacts());
    group.SetInteractable(true);
    button.SetInteractable(false);
    EXPECT_FALSE(reacts());
    button.SetInteractable(true);
    button.SetEnabled(false);
    EXPECT_FALSE(reacts());
    button.SetEnabled(true);
    EXPECT_TRUE(reacts());
}

TEST_F(ControlsTest, ControlsShowTheirState) {
    auto& button = Control<Button>();
    Graphic& face = *button.TargetGraphic();
    auto& group = root.Add<CanvasGroup>();
    Press(kOnControl);
    // Staying on the control while the pointer is down lets the pressed look settle before it is
    // read.
    MoveTo(kOnControl);
    MoveTo(kOnControl);
    EXPECT_EQ(face.Tint(), button.Colors().pressed);
    Release(kOnControl);
    Frame();
    Frame();
    EXPECT_EQ(face.Tint(), kWhite);
    // A group that blocks its controls leaves their look and the selection alone, whereas
    // switching off the button itself shows the disabled colour and gives up the selection.
    group.SetInteractable(false);
    Frame();
    Frame();
    EXPECT_EQ(face.Tint(), kWhite) << "a screen on the move keeps its look";
    EXPECT_EQ(EventSystem::Current()->Selected(), &button.Object());
    button.SetInteractable(false);
    Frame();
    Frame();
    EXPECT_EQ(face.Tint(), button.Colors().disabled);
    EXPECT_EQ(EventSystem::Current()->Selected(), nullptr);
    button.SetInteractable(true);

    group.SetInteractable(true);
    button.SetTransition(Transition::Scale);
    button.GetTransform().SetLocalScale(2);
    Press(kOnControl);
    MoveTo(kOnControl);
    MoveTo(kOnControl);
    // Pressing shrinks the control relative to its own scale: 2 * 0.95 = 1.9.
    EXPECT_FLOAT_EQ(button.GetTransform().LocalScale().x, 1.9f);
    button.Object().SetActive(false);
    // Deactivating must restore the scale at once, as no frame runs in between.
    EXPECT_EQ(button.GetTransform().LocalScale().x, 2);
}

TEST_F(ControlsTest, TogglesSwitch) {
    auto& toggle = Control<Toggle>();
    std::string told;
    toggle.changed.Add([&](bool isOn) { told += isOn ? "on " : "off "; });
    Tap(kOnControl);
    Tap(kOnControl);
    // The second tap has already switched it off, so this changes nothing and tells nobody. The
    // next call does change it and is told like a tap.
    toggle.SetOn(false);
    toggle.SetOn(true);
    EXPECT_EQ(told, "on off on ");
}

TEST_F(ControlsTest, ArrowKeysLeadFromControlToControl) {
    // Plays one frame with a single key in it and returns what is selected afterwards.
    const auto press = [&](Key key) {
        InputFrame input;
        input.keys = {{key}};
        Frame(input);
        return EventSystem::Current()->Selected();
    };
    auto& first = Control<Button>({100, 500, 100, 100});
    auto& right = Control<Button>({500, 480, 100, 100});
    // Lies between the first two but can't be used, so the arrow must pass over it, as it must
    // over the inactive one further down.
    Control<Button>({300, 500, 100, 100}).SetInteractable(false);
    auto& below = Control<Slider>({150, 100, 100, 100});
    Control<Button>({110, 480, 100, 100}).Object().SetActive(false);
    Box("Control", MakeCanvas("Dialog"), {300, 500, 100, 100}).Object().Add<Button>(); // over these, not beside them
    first.Select();
    EXPECT_EQ(press(Key::Right), &right.Object());
    EXPECT_EQ(press(Key::Right), &right.Object()) << "there is nothing further on";
    EXPECT_EQ(press(Key::Left), &first.Object());
    EXPECT_EQ(press(Key::Down), &below.Object());
    // Right and left belong to the slider while it is selected: the key moves its value by a tenth
    // and the selection stays. Up still leads away.
    EXPECT_EQ(press(Key::Right), &below.Object());
    EXPECT_FLOAT_EQ(below.Value(), 0.1f);
    EXPECT_EQ(press(Key::Up), &first.Object());
}

TEST_F(ControlsTest, SlidersFollowTheFinger) {
    auto& slider = *Make(R"(
object slider {
    anchor: bottom-left
    pivot: bottom-left
    size: 200 50
    Image {}
    Slider { max: 10, whole: true, fill: fill }
    object fill { anchor: stretch, Image {} }
}
)")
                        .Get<Slider>();
    float told = -1;
    slider.changed.Add([&](float value) { told = value; });
    // The slider is 200 wide and goes to 10, so pressing at 100 gives 5, and the fill covers half
    // the width.
    Press({100, 25});
    EXPECT_EQ(told, 5);
    Tests::ExpectNear(Area(slider.Object().Child(0)), {0, 0, 100, 50});
    // 142 / 200 * 10 = 7.1, which whole numbers turn into 7.
    MoveTo({142, 25}); // no threshold
    EXPECT_EQ(told, 7);
    // Beyond the end the value stops at the maximum.
    MoveTo({900, 25});
    EXPECT_EQ(told, 10);
    // The value of 10 no longer fits the new range, so it is pulled down to 4, and listeners hear
    // of it.
    slider.SetRange(0, 4);
    EXPECT_EQ(told, 4);
}

TEST_F(ControlsTest, DropdownsOfferTheirOptions) {
    auto& dropdown = *Make(R"(
object dropdown {
    anchor: bottom-left
    pivot: bottom-left
    size: 100 100
    Image {}
    Dropdown { options: ["one", "two"], label: label, list: list, item: list/item }
    object label { Text {} }
    object list {
        anchor: top
        pivot: bottom
        size: 100 300
        VerticalLayout {}
        object item { Image {}, Button {}, object text { Text { raycast: false } } }
    }
}
)")
                          .Get<Dropdown>();
    const SceneObject& list = *dropdown.Object().Find("list");
    int chosen = -1;
    dropdown.changed.Add([&](int value) { chosen = value; });
    Tap(kOnControl);
    EXPECT_TRUE(dropdown.IsOpen());
    // Closes the list without touching an option. One child remains: the item that serves as
    // pattern, while the copies made for the options are gone.
    Tap({600, 600}); // beside the list
    EXPECT_FALSE(dropdown.IsOpen());
    EXPECT_EQ(list.ChildCount(), 1u);
    Tap(kOnControl);
    // The list stands on the upper edge of the dropdown, from 100 to 400, so this point lies
    // within it.
    Tap({50, 250});
    EXPECT_FALSE(dropdown.IsOpen());
    // Options count from 0, so 1 is "two", which the label then shows as well.
    EXPECT_EQ(chosen, 1);
    EXPECT_EQ(dropdown.Object().Find("label")->Get<Text>()->GetText(), "two");
}

TEST_F(ControlsTest, TriggersCallWhatIsListed) {
    auto& trigger = Control<EventTrigger>();
    int entered = 0;
    trigger.Add(EventType::PointerEnter, [&](EventData&) { ++entered; });
    // A tap brings the pointer onto the control once, however many events follow from it.
    Tap(kOnControl);
    EXPECT_EQ(entered, 1);
    EXPECT_TRUE(trigger.HasTrigger(EventType::PointerEnter));
    // Asks what is listed, not what has happened: the tap gives no click entry.
    EXPECT_FALSE(trigger.HasTrigger(EventType::PointerClick));
}
