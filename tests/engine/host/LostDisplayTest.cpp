/*
 * Loses the X display in child processes and reads from stderr in which order the program pauses
 * and exits.
 */
#include "tests/support/TestWindow.h"

#include "engine/base/MainThread.h"

#include <X11/Xlib.h>
#include <gtest/gtest.h>

#include <cstdio>

namespace {

/// Xlib calls its handler so, from within whatever the program asks of it.
void LoseDisplay() { XSetIOErrorHandler(nullptr)(nullptr); }

TEST(LostDisplay, TheGameIsSavedAndEndsOnceItIsDoneWithWhatItDid) {
    Tests::TestWindow window;
    const auto paused = Engine::Application::Current().paused.Subscribe([](bool) { std::fputs("saved, ", stderr); });
    EXPECT_EXIT(LoseDisplay(), testing::ExitedWithCode(1), "^saved, .*display is gone");

    const auto loseItInAFrame = [&] {
        // Posted work runs inside a frame, so the loss comes in its midst. The work must finish,
        // printing "done", before the pause and the exit.
        Engine::MainThread::Post([] {
            LoseDisplay();
            std::fputs("done, ", stderr);
        });
        window.Play();
    };
    EXPECT_EXIT(loseItInAFrame(), testing::ExitedWithCode(1), "^done, saved, .*display is gone");
}

} // namespace
