/*
 * Runs whole headless games and checks what they leave behind: saved preferences, no temporary
 * folder, and a data folder that is free again. Application and Preferences are shared by the
 * process, so tests that run a host here put them back, while the one that ends by a signal runs
 * in a child process.
 */
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Warnings.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/host/FolderLock.h"
#include "engine/host/Host.h"

#include <gtest/gtest.h>

#include <csignal>
#include <unistd.h>

using namespace Engine;

TEST(Host, SurvivesAFailingPauseAndKeepsWhatWasNeverSaved) {
    const Tests::ExpectedLog log("the handler failed");
    const auto folder = std::filesystem::temp_directory_path() / ("lexmoor-host-" + std::to_string(getpid()));
    WriteWholeFile(folder / "away.play", "background 600\nlow-memory\nframes 2\nquit\n");
    Application& application = Application::Current();
    const Application before = application;
    std::string trace;
    // Notes the event before it throws, so the trace shows that each later handler was still
    // called after the failures.
    const auto fail = [&](const char* event) {
        trace += event;
        throw InvalidOperationException("the handler failed");
    };
    const auto paused = application.paused.Subscribe([&](bool isPaused) { fail(isPaused ? "away " : "back "); });
    const auto lowMemory = application.lowMemory.Subscribe([&] { fail("memory "); });
    const auto quitting = application.quitting.Subscribe([&] { Preferences::SetText("last", "word"); });

    LaunchOptions options;
    options.isHeadless = true;
    options.input = folder / "away.play";
    options.data = folder;
    // The host is a temporary and is gone after this statement, so the checks below see what it
    // left.
    Host(options).Run();
    EXPECT_EQ(trace, "away back memory away ") << "a game that ends goes to the background first";
    // Drops what is in memory, so that the word can only come from what was saved.
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetText("last"), "word");

    application = before;
    Preferences::Reload();
    std::filesystem::remove_all(folder);
}

TEST(Host, ARunThatASignalEndsLeavesNoFolder) {
    const Tests::TemporaryFolder temporary;
    const auto play = [&] {
        setenv("TMPDIR", temporary.Path().c_str(), 1);
        LaunchOptions options;
        options.isHeadless = true;
        options.frames = 1'000'000;
        Host host(options);
        // Makes sure the host did create a folder; otherwise the check for an empty one would
        // prove nothing.
        if (std::filesystem::is_empty(temporary.Path()))
            std::exit(1);
        std::raise(SIGTERM);
        host.Run();
    };
    EXPECT_EXIT(play(), testing::KilledBySignal(SIGTERM), "");
    EXPECT_TRUE(std::filesystem::is_empty(temporary.Path()));
}

TEST(Host, TwoGamesDoNotShareAPlayersFolder) {
    const Application before = Application::Current();
    const Tests::TemporaryFolder folder;
    LaunchOptions options;
    options.isHeadless = true;
    options.data = folder.Path();
    {
        // Holds the folder until the end of this block, after which the lock can be taken again.
        const Host first(options);
        EXPECT_THROW(Host{options}, FolderInUseException);
    }
    EXPECT_NO_THROW(FolderLock{options.data});
    Application::Current() = before;
    Preferences::Reload();
}
