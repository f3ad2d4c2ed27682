/*
 * Drives a test window with pointer, touch, key and window events and checks what reaches the
 * input state, the controls and the application. Events are queued on the window and taken up when
 * Play runs frames, so a test can let several of them arrive between two frames. The list and the
 * field are both built by Show, which puts an event system and a canvas around them, and clicks
 * counts what the list's button received.
 */
#include "tests/support/TestWindow.h"

#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/host/Window.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/input/Closing.h"
#include "engine/ui/input/EventSystem.h"
#include "engine/ui/input/Input.h"

#include <gtest/gtest.h>

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <thread>

using namespace Engine;

namespace {

class WindowTest : public testing::Test {
protected:
    /// A button in a list that can be scrolled, over the whole window.
    void ShowList() {
        SceneObject& list = Show(R"(
            object list {
                anchor: stretch
                Image
                ScrollView {
                    content: list/button
                }
                object button {
                    size: 900 1800
                    Image
                    Button
                }
            }
        )");
        // The button is 1800 units high inside a list that scrolls, so the same press can become a
        // click or a swipe, depending on how far the pointer moves.
        _clicked = list.GetInChildren<Button>()->clicked.Subscribe([this] { ++clicks; });
        window.Play();
    }

    InputField& ShowField() {
        auto& field = *Show(R"(
            object field {
                InputField {
                    label: field/label
                }
                object label {
                    Text
                }
            }
        )")
                           .GetInChildren<InputField>();
        field.StartTyping();
        return field;
    }

    Tests::TestWindow window;
    int clicks = 0;

private:
    // Sets up the event system first and then a canvas around the given content, whose closing
    // brace is added here. The content must therefore be complete objects with balanced braces.
    // The drag threshold of 0 leaves any tolerance for a trembling hand to something other than
    // this setting.
    static SceneObject& Show(const std::string& content) {
        Template("events", "object events {\n EventSystem {\n dragThreshold: 0\n }\n InputModule\n}\n").Instantiate();
        return Template("canvas", "object canvas {\n Canvas\n CanvasScaler\n GraphicRaycaster\n" + content + "}\n")
            .Instantiate();
    }

    // Declared last, so it is destroyed before the counter and the window; its handler writes to
    // clicks through this.
    Subscription _clicked;
};

} // namespace

TEST_F(WindowTest, IsAsLargeAsTheDesktopHoldsIt) { EXPECT_EQ(Screen::Current().Size(), (Vector2{432, 768})); }

TEST_F(WindowTest, AClickMayTremble) {
    EXPECT_EQ(Screen::Current().Dpi(), 0) << "the display's density is unknown";
    ShowList();
    // The pointer ends 3 pixels across and 1 along from where it went down, which still counts as
    // a click despite the drag threshold of 0.
    window.Press({200, 300});
    window.MoveTo({202, 301});
    window.Release({203, 301});
    window.Play(3);
    EXPECT_EQ(clicks, 1);

    // Now it travels 30 pixels, which the list takes as scrolling, so the count stays at 1.
    window.Press({200, 300});
    window.MoveTo({200, 330});
    window.Release({200, 330});
    window.Play(3);
    EXPECT_EQ(clicks, 1) << "that was a swipe";
}

TEST_F(WindowTest, ClosesWhenNobodyObjects) {
    // The hook is shared by the whole process. It refuses the first attempt to close and is
    // emptied below, which both lets the second attempt through and keeps the refusal away from
    // later tests.
    Closing::isAllowed = [] { return false; };
    window.Close();
    window.Play();
    EXPECT_FALSE(Application::Current().isQuitting);
    Closing::isAllowed = {};
    window.Close();
    window.Play();
    EXPECT_TRUE(Application::Current().isQuitting);
}

TEST_F(WindowTest, ASwipeFasterThanTheFramesMissesNothing) {
    // Press, three moves and release are queued before a single frame runs. The first frame still
    // reports the pointer as held; the second carries the whole way and the release.
    window.Press({10, 10});
    for (const float x : {50.0f, 90.0f, 130.0f})
        window.MoveTo({x, 10});
    window.Release({130, 10});
    window.Play();
    EXPECT_TRUE(Input::IsPointerHeld());
    window.Play();
    // The release adds its own position to the way, so {130, 10} appears twice: once from the last
    // move and once from letting go.
    EXPECT_EQ(Input::Frame().way, (std::vector<Vector2>{{50, 10}, {90, 10}, {130, 10}, {130, 10}}));
    EXPECT_FALSE(Input::IsPointerHeld());
}

TEST_F(WindowTest, TwoFingersAreToldApart) {
    using enum Touch::Phase;
    ShowList();
    window.Touch(1, {200, 300}, Began);
    window.Touch(2, {300, 600}, Began);
    window.Play(2);
    EXPECT_EQ(Input::Touches().size(), 2u);
    // The second finger lifts while the first is still down and must click on its own account.
    window.Touch(2, {300, 600}, Ended);
    window.Play();
    EXPECT_EQ(clicks, 1);
    // The first finger then shifts by one pixel each way and lifts, which gives the second click
    // and leaves no touch behind.
    window.Touch(1, {201, 301}, Moved);
    window.Touch(1, {201, 301}, Ended);
    window.Play(2);
    EXPECT_EQ(clicks, 2);
    EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(WindowTest, ATapWithinOneFrameEnds) {
    using enum Touch::Phase;
    ShowList();
    // Both phases arrive before any frame has run. The touch must still last long enough to click,
    // and must not stay in the list of touches afterwards.
    window.Touch(1, {200, 300}, Began);
    window.Touch(1, {200, 300}, Ended);
    window.Play(3);
    EXPECT_EQ(clicks, 1);
    EXPECT_TRUE(Input::Touches().empty());
    window.Press({200, 300});
    window.Release({200, 300});
    window.Play(3);
    EXPECT_EQ(clicks, 2) << "the mouse is still there";
}

TEST_F(WindowTest, TapsFromBeforeADialogWasThereDoNotReachIt) {
    // Each call puts up a new canvas whose panel fills the screen, so the one opened last covers
    // those before it and takes the tap.
    const auto open = [](const std::string& name) {
        return Template(name, "object " + name + R"( {
                Canvas
                CanvasScaler
                GraphicRaycaster
                object panel { anchor: stretch, CanvasGroup, Image, Button }
            })")
            .Instantiate()
            .GetInChildren<Button>();
    };
    const auto tap = [this] {
        window.Press({200, 300});
        window.Release({200, 300});
    };
    int bought = 0;
    Template("events", "object events {\nEventSystem\nInputModule\n}").Instantiate();
    open("menu")->clicked.Add([&] {
        open("shop")->clicked.Add([&] { ++bought; });
        std::this_thread::sleep_for(std::chrono::seconds(1)); // its pictures are read, and nobody sees it yet
        // These two taps are made while the menu's handler is still running. The shop already
        // exists but no frame has shown it, so they must not count as purchases.
        tap();
        tap();
    });
    tap();
    window.Play(20);
    EXPECT_EQ(bought, 0);
    // Once frames have passed, the same tap at the same place does reach the shop.
    tap();
    window.Play(3);
    EXPECT_EQ(bought, 1);
}

TEST_F(WindowTest, KeysKeepTheirOrderAndTheirPlaces) {
    InputField& field = ShowField();
    const auto typed = [&] {
        window.Play();
        return field.GetText();
    };
    // Four keys fall into one frame. The backspace has to act between "b" and "c": "ab" becomes
    // "a", then "ac"; handled out of turn, it would remove a different letter.
    window.Type("a");
    window.Type("b");
    window.PressKey('\b', '\b');
    window.Type("c");
    EXPECT_EQ(typed(), "ac");

    // The first argument is the letter the layout gives, the second the Latin key at that place,
    // and true makes it a shortcut. The Cyrillic letters must thus work as select all, copy and
    // paste, and must not be typed.
    window.PressKey(U'ф', 'a', true);
    window.PressKey(U'с', 'c', true);
    EXPECT_EQ(typed(), "ac");
    EXPECT_EQ(window.Clipboard(), "ac");
    window.SetClipboard("from elsewhere");
    // The text is still selected from the first shortcut, so pasting replaces "ac" instead of
    // adding to it.
    window.PressKey(U'м', 'v', true);
    EXPECT_EQ(typed(), "from elsewhere");
}

TEST_F(WindowTest, ThePictureFollowsItsSize) {
    window.Resize(700, 500);
    window.Play();
    EXPECT_EQ(Screen::Current().Size(), (Vector2{700, 500}));
}

TEST_F(WindowTest, AMinimizedGameStandsStill) {
    std::string trace;
    // The subscription is held in a local, so the handler and the trace it writes to belong to
    // this test alone.
    const auto paused = Application::Current().paused.Subscribe([&](bool isPaused) {
        trace += isPaused ? "away " : "back ";
        if (isPaused)
            window.Restore(); // or it would wait for ever
    });
    window.Minimize();
    window.Play(2);
    EXPECT_EQ(trace, "away back ");
}

TEST_F(WindowTest, WhatIsHeldWhileMinimizingIsLetGo) {
    ShowList();
    window.Press({200, 300});
    window.Play();
    const auto paused = Application::Current().paused.Subscribe([&](bool isPaused) {
        if (isPaused)
            window.Restore();
    });
    // No release is ever sent, so the pointer can only be let go by the minimizing itself.
    window.Minimize();
    window.Play(3);
    EXPECT_FALSE(Input::IsPointerHeld());
}

TEST_F(WindowTest, AGameWithoutAFrameRateOfItsOwnIsNotSlow) {
    Application::Current().targetFrameRate = -1;
    window.Play();
    Clock::Current().PassOutsideFrames(1); // a hitch, which counts for some frames at the game's pace
    window.Play();
    // A whole second went by, yet the frame after it must report less than a tenth of that.
    EXPECT_LT(Clock::Current().UnscaledDeltaTime(), 0.1f);
}

TEST_F(WindowTest, AClosedTerminalEndsTheGameInOrder) {
    // By default this signal ends the process, and the test run with it. Getting to the next line
    // already shows that a handler is in place; the following frame then turns the signal into an
    // orderly quit.
    std::raise(SIGHUP);
    window.Play();
    EXPECT_TRUE(Application::Current().isQuitting);
}

TEST(Window, NeedsADisplay) {
    // With these gone, neither a driver chosen by name nor an X11 or Wayland display can be found.
    for (const char* variable : {"SDL_VIDEODRIVER", "DISPLAY", "WAYLAND_DISPLAY"})
        unsetenv(variable);
    // The current application is shared state, so a copy is put back once the failed start is
    // over.
    const Application before = Application::Current();
    const Tests::TemporaryFolder folder;
    LaunchOptions options;
    options.data = folder.Path();
    EXPECT_THROW(Host{options}, NoWindowException);
    Application::Current() = before;
}
