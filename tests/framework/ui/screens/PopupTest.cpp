/*
 * Shows a popup read from a template file above a map and closes it with taps that go through real
 * input. A tap during its entrance must be ignored; a later one must hide and remove it.
 */
#include "tests/framework/ui/screens/ScreensTest.h"

#include "framework/locale/Register.h"

#include "engine/assets/Registry.h"
#include "engine/base/Files.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/EventSystem.h"
#include "engine/ui/input/InputModule.h"

using namespace Tests;

namespace {

class PopupTest : public ScreensTest {
protected:
    PopupTest() {
        Locale::RegisterLocale(Registry::Current());
        // Without an event system and a module the touches of a frame would reach no button.
        SceneObject& events = SceneObject::Create("events");
        events.Add<EventSystem>();
        events.Add<InputModule>();
    }

    void Tap(const SceneObject& target) {
        const Vector2 finger = Engine::Screen::Current().ToPixel(target.GetTransform().Position());
        // Pressing and releasing need a frame each, so a tap takes two.
        for (const auto phase : {Touch::Phase::Began, Touch::Phase::Ended}) {
            InputFrame input;
            input.touches.push_back({.id = 0, .position = finger, .phase = phase});
            Frames(1, input);
        }
    }
};

} // namespace

TEST_F(PopupTest, APopupMadeOfTheGamesWidgetsComesAndGoesAtATap) {
    ShowNow(Screen("map"));
    // The path is relative, so the test depends on the directory it is run from.
    _manager->PushAndShow(
        std::make_shared<Template>("offer", *ReadWholeFile("tests/framework/ui/screens/offer.template")));
    Frames(4);
    SceneObject& offer = _manager->TopScreen()->Object();
    SceneObject& close = *offer.Find("panel/frame/close");
    Tap(close);
    EXPECT_FALSE(_manager->UpdatingStack()) << "not before it is there";
    Frames(20);
    EXPECT_EQ(TakeEvents(), "created offer, show offer, shown offer");
    // The entrance has to leave the panel at this place.
    EXPECT_EQ(offer.Find("panel")->GetTransform().AnchoredPosition(), (Vector2{0, 40}));
    Tap(close);
    Frames(15);
    EXPECT_EQ(TakeEvents(), "hide offer, hidden offer, removed offer");
}
