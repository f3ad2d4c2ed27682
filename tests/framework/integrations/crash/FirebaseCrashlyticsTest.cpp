/*
 * Runs the crash service against a client that only keeps what it is given, and checks which log
 * lines, errors and earlier crashes reach it. Each start installs the app, the service and the
 * crash reporter anew, lets one frame pass and throws away what the start itself reported. Crashes
 * of an earlier run come from two sides: a memory warning kept in the reporter's record, and a
 * note file that the crash handler's path points to. Both are judged at the next start and sent on
 * by SendCrashes.
 */
#include "tests/framework/integrations/IntegrationTest.h"

#include "framework/core/logging/Log.h"
#include "framework/integrations/analytics/FirebaseApp.h"
#include "framework/integrations/crash/CrashInstaller.h"
#include "framework/integrations/crash/FirebaseCrashlytics.h"

#include "engine/base/Files.h"
#include "platform/services/CrashHandler.h"

#include <thread>

namespace {

using namespace Brindle;
using FirebaseCrashlytics::FirebaseCrashlyticsInstaller;
using testing::ElementsAre;
using testing::IsEmpty;

class FirebaseCrashlyticsTest : public Tests::IntegrationTest {
protected:
    struct Client : Object, ICrashClient {
        void Log(const std::string& line) override { reports.push_back(line); }
        void SetCustomKey(const std::string& key, const std::string& value) override { keys[key] = value; }
        void SetUserId(const std::string&) override {}
        void RecordException(const std::string& type, const std::string& message, const std::string&) override {
            reports.push_back(type + ": " + message);
        }
        std::vector<std::string> Take() { return std::exchange(reports, {}); }

        // Log lines and exceptions share one list, so a test also checks the order in which they
        // arrive.
        std::vector<std::string> reports;
        std::map<std::string, std::string> keys;
    };

    void BindMore(Dependency::IBindingContainer& container) override {
        container.Bind<ICrashClient>().ToInstance(&client);
    }

    void Start() {
        End();
        Install({std::make_shared<FirebaseApp::FirebaseAppInstaller>(), service, reporter});
        // A frame runs before the list is emptied, so that reports waiting for the next frame are
        // dropped as well. The keys are not cleared and can be checked after the start.
        Frame();
        client.Take();
    }

    Client client;
    std::shared_ptr<FirebaseCrashlyticsInstaller> service = std::make_shared<FirebaseCrashlyticsInstaller>();
    std::shared_ptr<Crash::CrashInstaller> reporter = std::make_shared<Crash::CrashInstaller>();
};

TEST_F(FirebaseCrashlyticsTest, ReportsHoldTheLogAndItsErrors) {
    Start();
    EXPECT_EQ(client.keys["crash_triggered_uuid"], Service<Crash::ICrashReporter>().ExecutionId());
    const Tests::ExpectedLog expected("");
    Log::b("step");
    // Warnings are not passed on: this text is missing from the list expected below, while the
    // assert and the error are there.
    Console::Warning("a warning");
    Console::Write(Console::Kind::Assert, "an assert");
    Console::Error("an error");
    const auto error = std::make_exception_ptr(InvalidOperationException("an exception"));
    Console::WriteException(error);
    EXPECT_THAT(client.Take(), ElementsAre("step", "LogAssertException: an assert", "LogErrorException: an error"));
    // The same exception is written a second time, now from another thread. The join makes sure
    // this has happened before the frame, after which one report is expected, not two.
    std::thread([&] { Console::WriteException(error); }).join();
    Frame();
    EXPECT_THAT(client.Take(), ElementsAre(testing::EndsWith("an exception")));

    service->Settings.HandleApplicationLogs = false;
    Start();
    Console::Error("an error");
    EXPECT_THAT(client.Take(), IsEmpty());
}

TEST_F(FirebaseCrashlyticsTest, MemoryCrashesAreReportedWhenAsked) {
    // The report of a memory crash repeats the breadcrumbs of the run that ended, so they have to
    // be recorded.
    reporter->Settings.RecordBreadcrumbs = true;
    for (const bool isAsked : {false, true}) {
        service->Settings.HandleMemoryCrashes = isAsked;
        Start();
        // Marks the run as short of memory. The next Start ends it without a quit, which makes it
        // a memory crash; that second run gets no warning and so adds nothing to the next pass.
        app->TriggerMemoryWarning();
        EXPECT_THAT(client.Take(), ElementsAre(testing::StartsWith("[ReceivedMemoryWarning] Free Memory ")));
        Start();
        Service<Crash::ICrashReporter>().SendCrashes();
        if (isAsked)
            EXPECT_THAT(client.Take(),
                        ElementsAre(testing::StartsWith("[MemoryCrashBreadcrumb] [ReceivedMemoryWarning]"),
                                    "MemoryCrashException: Memory Crash"));
        else
            EXPECT_THAT(client.Take(), IsEmpty());
    }
}

TEST_F(FirebaseCrashlyticsTest, NeedsNoReporter) {
    // With the reporter replaced by its empty form, the service must still start and forward the
    // log.
    reporter->Settings.UseEmpty = true;
    Start();
    Log::b("step");
    EXPECT_THAT(client.Take(), ElementsAre("step"));
}

TEST_F(FirebaseCrashlyticsTest, WithoutTheServicesNobodyHearsOfCrashes) {
    service->Settings.UseEmpty = reporter->Settings.UseEmpty = true;
    // The same note counts as a crash in the test below; here both services are empty, so it must
    // lead to no event and no report.
    WriteWholeFile(CrashHandler::LastNote(), "SIGSEGV\n");
    Start();
    Service<Crash::ICrashReporter>().SendCrashes();
    EXPECT_FALSE(Service<FirebaseCrashlytics::IFirebaseCrashlytics>().DidCrashInPreviousExecution());
    EXPECT_THAT(TakeEvents(), IsEmpty());
    EXPECT_THAT(client.Take(), IsEmpty());
}

TEST_F(FirebaseCrashlyticsTest, ANoteOfTheLastRunIsACrashOnce) {
    Start();
    EXPECT_FALSE(Service<FirebaseCrashlytics::IFirebaseCrashlytics>().DidCrashInPreviousExecution());
    TakeEvents();
    // Written only after the first start, which would otherwise have used the note up.
    WriteWholeFile(CrashHandler::LastNote(), "SIGSEGV\n");
    // The first start after the note reports one crash. The second finds the note used and reports
    // none.
    for (const size_t reports : {1, 0}) {
        Start();
        Service<Crash::ICrashReporter>().SendCrashes();
        EXPECT_EQ(TakeEvents().size(), reports);
    }
}

} // namespace
