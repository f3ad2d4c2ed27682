/*
 * Feeds short scripts to PlayScript and calls Next once per frame to see which input comes out.
 * The scripts find their targets by name among the objects of the world, so most tests build a
 * small scene first. Failures are checked through the log, HasFailed and the quitting flag.
 */
#include "tests/support/Warnings.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"
#include "engine/host/PlayScript.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/GraphicRaycaster.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

class PlayScriptTest : public testing::Test {
protected:
    PlayScriptTest() { Screen::Current().Resize({540, 960}); }
    // A failing script sets this flag for the whole process, so it is cleared for the tests that
    // follow.
    ~PlayScriptTest() override { Application::Current().isQuitting = false; }

    World world;
};

} // namespace

TEST_F(PlayScriptTest, TapsTheCentreOfAnObjectOnceItIsThere) {
    PlayScript script("wait button\ntap button   # in the middle", {});
    EXPECT_FALSE(script.Next().buttons[0]);
    EXPECT_FALSE(script.Next().buttons[0]);
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.Add<Canvas>();
    canvas.Add<GraphicRaycaster>();
    auto& group = canvas.Add<CanvasGroup>();
    SceneObject& button = SceneObject::Create("button", &canvas);
    button.Add<Image>();
    button.GetTransform().SetPosition({1, -2});
    // The button is there from now on, but its group takes no input, so the tap has to hold back
    // until the group is interactable.
    group.SetInteractable(false);
    for (int i = 0; i < 5; ++i)
        EXPECT_FALSE(script.Next().buttons[0]) << "its screen is still on the move";
    group.SetInteractable(true);
    int framesHeld = 0;
    while (!script.IsOver()) {
        const InputFrame input = script.Next();
        framesHeld += input.buttons[0];
        // The screen's centre is (270, 480) and one unit is 96 pixels. Pixels count upwards, so
        // the position (1, -2) lies at (366, 288).
        if (input.buttons[0])
            EXPECT_EQ(input.mouse, Vector2(270 + 96, 480 - 192));
    }
    EXPECT_GT(framesHeld, 0);
}

TEST_F(PlayScriptTest, GivesUpOnWhatNeverComes) {
    // The number in brackets is ignored when names are compared, so "settings" finds this object.
    SceneObject::Create("settings (1)");
    const std::pair<const char*, const char*> cases[] = {
        {"wait seting\nquit", "line 1 (wait seting): no active object is named 'seting'; did you mean 'settings'?"},
        {"tap settings", "line 1 (tap settings): nothing takes taps there"},
        {"gone settings", "line 1 (gone settings): it is still there"},
        {"gone setings", "line 1 (gone setings): it has never been there"},
        {"hidden settings", "line 1 (hidden settings): it is still shown"},
        {"hidden settings/shop", "line 1 (hidden settings/shop): no active object is named 'shop'"},
        {"expect settings \"Sound on\"", "line 1 (expect settings Sound on): there is no text"},
        {"swipe settings settings", "line 1 (swipe settings settings): nothing takes taps there"},
        {"key Escap", "line 1 (key Escap): 'Escap' is no Key"},
    };
    for (const auto& [text, reason] : cases) {
        Tests::ExpectedLog log(reason);
        // Without this the flag left by the case before would satisfy the check below.
        Application::Current().isQuitting = false;
        PlayScript script(text, {});
        // Runs just past the number of frames a script waits before it gives up.
        for (int i = 0; i < PlayScript::kPatience + 2; ++i)
            script.Next();
        EXPECT_TRUE(script.IsOver() && script.HasFailed());
        EXPECT_TRUE(Application::Current().isQuitting);
    }
}

TEST_F(PlayScriptTest, RefusesWhatItDoesNotUnderstand) {
    EXPECT_THROW(PlayScript("dance", {}), FormatException);
    EXPECT_THROW(PlayScript("drag 1 2", {}), FormatException);
}

TEST_F(PlayScriptTest, SwipesThroughRepeatedNamesInOnePress) {
    SceneObject& wheel = SceneObject::Create("wheel");
    wheel.Add<Canvas>();
    wheel.Add<GraphicRaycaster>();
    for (const auto& [name, x] : {std::pair{"O", -1.f}, {"T", 0.f}, {"O(Clone)", 1.f}}) {
        SceneObject& letter = SceneObject::Create(name, &wheel);
        letter.Add<Image>();
        letter.GetTransform().SetPosition({x, 0});
    }
    // The second O means the copy, as the first has been used already. Numbers count the children
    // from 1, so both scripts take the same path.
    for (const char* text : {"swipe wheel/T O O", "swipe wheel/2 1 3"}) {
        std::vector<float> held;
        for (PlayScript script(text, {}); !script.IsOver();)
            if (const InputFrame input = script.Next(); input.buttons[0])
                held.push_back(input.mouse.x - 270);
        // Offsets from the middle of the screen: four steps of 24 to the left O, then four of 48
        // to the right one, with the button held throughout.
        EXPECT_EQ(held, (std::vector<float>{0, -24, -48, -72, -96, -48, 0, 48, 96})) << text;
    }
}

TEST_F(PlayScriptTest, TypesAllWordsAndFailsWhenCutShort) {
    // Quotes keep the # from starting a comment, and the words are joined by single spaces.
    PlayScript script("type two words \"#1\"  # no more\nframes 1\n", {});
    EXPECT_EQ(script.Next().keys.at(0).text, "two words #1");
    const Tests::ExpectedLog log("line 2 (frames 1): the program has ended");
    script.Stop();
    EXPECT_TRUE(script.HasFailed());
}
