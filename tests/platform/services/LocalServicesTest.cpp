/*
 * Checks the services that keep their data on the device: the usage log, the crash files and the
 * note left by a fatal signal. The player's answers in LocalConsent decide what the others may
 * write and keep. They share the folder that ServicesFolder gives, which the fixture places in a
 * temporary one.
 */
#include "tests/support/TemporaryFolder.h"

#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "platform/services/CrashHandler.h"
#include "platform/services/LocalAnalytics.h"
#include "platform/services/LocalConsent.h"
#include "platform/services/LocalCrashReports.h"
#include "platform/services/ServicesFolder.h"

#include <gmock/gmock.h>

#include <csignal>
#include <fstream>
#include <sys/wait.h>
#include <unistd.h>

namespace {

using namespace Engine;
namespace fs = std::filesystem;

class LocalServicesTest : public testing::Test {
protected:
    LocalServicesTest() { Application::Current().persistentFolder = _folder.Path(); }

    static size_t CountCrashFiles() {
        std::error_code error;
        // With an error code a missing folder yields the end iterator, so it counts as no files
        // instead of throwing.
        const fs::directory_iterator files(ServicesFolder() / "crashes", error);
        return static_cast<size_t>(std::distance(begin(files), end(files)));
    }

private:
    const Tests::TemporaryFolder _folder;
};

TEST_F(LocalServicesTest, TheAnswersGovernTheLogs) {
    LocalAnalytics analytics;
    LocalCrashReports reports;
    // Tries both logs and returns whether the usage log exists and how many crash files there are,
    // so one call after each answer shows its effect.
    const auto act = [&] {
        analytics.LogEvent("won", {{"level", 7}, {"word", "a\"b"}});
        reports.RecordException("Error", "message", "stack");
        return std::pair(ReadWholeFile(ServicesFolder() / "analytics.jsonl").has_value(), CountCrashFiles());
    };
    EXPECT_EQ(act(), std::pair(false, size_t(0))) << "before an answer";
    LocalConsent::Answer({.usageLog = true, .crashFiles = true});
    EXPECT_EQ(act(), std::pair(true, size_t(1)));
    EXPECT_EQ(act(), std::pair(true, size_t(1))) << "the same error is reported once";
    EXPECT_THAT(*ReadWholeFile(ServicesFolder() / "analytics.jsonl"),
                testing::HasSubstr(R"("event":"won","parameters":{"level":7,"word":"a\"b"}})"));

    const std::string id = LocalConsent::Id();
    // Turning the usage log off also deletes what was written, and the new answer gets a new id.
    LocalConsent::Answer({.usageLog = false, .crashFiles = true});
    EXPECT_EQ(act(), std::pair(false, size_t(1))) << "what is off is gone";
    EXPECT_NE(LocalConsent::Id(), id);
    LocalConsent::Reset();
    EXPECT_EQ(act(), std::pair(false, size_t(0)));
    EXPECT_EQ(LocalConsent::Id(), "");

    EXPECT_FALSE(LocalConsent::Restore("somebody"));
    // The first id brings back the answer given under it, with the usage log on, although a later
    // answer had turned it off.
    EXPECT_TRUE(LocalConsent::Restore(id));
    EXPECT_TRUE(LocalConsent::Current().usageLog);
    EXPECT_EQ(LocalConsent::Id(), id);
}

TEST_F(LocalServicesTest, TheLogsHaveACeiling) {
    LocalConsent::Answer({.usageLog = true, .crashFiles = true});
    // The temporary stream closes at the end of this statement, so the full file is on disk before
    // the event is logged. That event moves it to the old name and begins a new file.
    std::ofstream(ServicesFolder() / "analytics.jsonl") << std::string(LocalAnalytics::kMaxSize, ' ');
    LocalAnalytics().LogEvent("a", {});
    EXPECT_LT(fs::file_size(ServicesFolder() / "analytics.jsonl"), 100);
    EXPECT_EQ(fs::file_size(ServicesFolder() / "analytics.old.jsonl"), LocalAnalytics::kMaxSize);

    LocalCrashReports reports;
    // The messages differ because a repeated error would be recorded once and never reach the
    // limit.
    for (int i = 0; i < 12; ++i)
        reports.RecordException("Error", std::to_string(i), "");
    EXPECT_EQ(CountCrashFiles(), LocalCrashReports::kMaxFiles);
}

TEST_F(LocalServicesTest, OnlyAFatalSignalLeavesANote) {
    // Ends a child process by the signal and returns the note that the next start finds, or an
    // empty string if there is none.
    const auto endBy = [](int signal) {
        const pid_t child = fork();
        if (child == 0) {
            CrashHandler::Install();
            CrashHandler::AddLine("the last line");
            LocalCrashReports().SetCustomKey("level", "7");
            raise(signal);
            // Reached only if the signal did not end the child, which must not go on running the
            // parent's tests.
            _exit(0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        EXPECT_EQ(WTERMSIG(status), signal);
        CrashHandler::Install(); // the next start
        // Install has set handlers in the test process itself. The defaults go back so that they
        // neither catch its own crashes nor pass to the next child.
        for (const int fatal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT})
            std::signal(fatal, SIG_DFL);
        const std::string note = ReadWholeFile(CrashHandler::LastNote()).value_or("");
        // Removed so that the next call cannot read this note as its own.
        fs::remove(CrashHandler::LastNote());
        return note;
    };
    // SIGKILL cannot be caught, so no handler gets to write.
    EXPECT_EQ(endBy(SIGKILL), "");
    EXPECT_EQ(endBy(SIGABRT), "SIGABRT\n") << "the player has agreed to nothing more";
    LocalConsent::Answer({.usageLog = false, .crashFiles = true});
    EXPECT_THAT(endBy(SIGSEGV),
                testing::AllOf(testing::StartsWith("SIGSEGV\n"), testing::HasSubstr("platform_services"),
                               testing::HasSubstr("\nlevel = 7\nthe last line\n")));
}

} // namespace
