#include "engine/host/PlayScript.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/GraphicRaycaster.h"
#include "tests/support/Warnings.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

class PlayScriptTest : public testing::Test {
protected:
    PlayScriptTest() { Screen::Current().Resize({540, 960}); }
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
    group.SetInteractable(false);
    for (int i = 0; i < 5; ++i)
        EXPECT_FALSE(script.Next().buttons[0]) << "its screen is still on the move";
    group.SetInteractable(true);
    int framesHeld = 0;
    while (!script.IsOver()) {
        const InputFrame input = script.Next();
        framesHeld += input.buttons[0];
        if (input.buttons[0])
            EXPECT_EQ(input.mouse, Vector2(270 + 96, 480 - 192));
    }
    EXPECT_GT(framesHeld, 0);
}

TEST_F(PlayScriptTest, GivesUpOnWhatNeverComes) {
    SceneObject::Create("settings");
    const std::pair<const char*, const char*> cases[] = {
        {"wait seting\nquit", "line 1 (wait seting): no active object has this name; did you mean 'settings'?"},
        {"tap settings", "line 1 (tap settings): nothing takes taps there"},
        {"gone settings", "line 1 (gone settings): it is still there"},
        {"key Escap", "line 1 (key Escap): 'Escap' is no Key"},
    };
    for (const auto& [text, reason] : cases) {
        Tests::ExpectedLog log(reason);
        Application::Current().isQuitting = false;
        PlayScript script(text, {});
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
