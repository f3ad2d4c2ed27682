/*
 * Plays runs of the game one after another over the same stored records and checks which crashes
 * the reporter hands on at the next start. One fixture object is both the source that says whether
 * the last run crashed and the sender that collects the reports. Each start ends the installed
 * services and installs them again with the same installer, while the records stay in the volatile
 * JSON storage. Tests can therefore look at the records, or damage them, between two starts.
 */
#include "tests/framework/integrations/IntegrationTest.h"

#include "framework/core/logging/Log.h"
#include "framework/integrations/crash/CrashInstaller.h"
#include "framework/integrations/crash/CrashReporter.h"

namespace {

using namespace Brindle;
using namespace Brindle::Crash;
using Json::JsonToken;
using testing::ElementsAre;
using testing::IsEmpty;

class CrashReporterTest : public Tests::IntegrationTest {
protected:
    struct Game : Object, ICrashTypeSource, ICrashReporterSender {
        CrashType Crash() override { return crash; }
        void SendCrash(const CrashData& data) override { sent.push_back(EnumName(data.Type())); }

        CrashType crash = CrashType::None;
        std::vector<std::string> sent;
    };

    void BindMore(Dependency::IBindingContainer& container) override {
        // Source and sender are looked up from this one instance, so the signal a test sets and
        // the reports it reads belong to the same object.
        container.Bind<Game>().ToInstance(&game);
        container.Bind<ICrashTypeSource>().ToLookup<Game>();
        container.Bind<ICrashReporterSender>().ToLookup<Game>();
    }

    void Start() {
        // The run before must be over before the services are installed again. This helper also
        // makes the first start, so End runs even when the test has installed nothing yet.
        End();
        Install({installer});
    }

    static JsonToken Stored() { return *Service<IJsonStorage>(Storage::VolatileTag).Load(CrashReporter::StorageKey); }
    static void Store(const JsonToken& records) {
        Service<IJsonStorage>(Storage::VolatileTag).Save(CrashReporter::StorageKey, records);
    }

    /// How the run that the test has just played is reported at the next start.
    std::vector<std::string> Restart(CrashType signal = CrashType::None) {
        // The signal is set before the start, as the source may be asked while the services are
        // being installed. The exchange at the end empties the list, so each call returns only its
        // own reports.
        game.crash = signal;
        Start();
        Service<ICrashReporter>().SendCrashes();
        return std::exchange(game.sent, {});
    }

    Game game;
    std::shared_ptr<CrashInstaller> installer = std::make_shared<CrashInstaller>();
};

TEST_F(CrashReporterTest, ARunIsJudgedByItsEnd) {
    Start();
    EXPECT_THAT(Restart(), IsEmpty()) << "killed, which is no crash";
    EXPECT_THAT(Restart(CrashType::Crash), ElementsAre("Crash"));

    // The source signals nothing here, so the stored memory warning alone turns the end of this
    // run into an OutOfMemory crash.
    app->TriggerMemoryWarning();
    EXPECT_THAT(Restart(), ElementsAre("OutOfMemory"));
    app->TriggerMemoryWarning();
    app->TriggerWillGoBackground();
    EXPECT_THAT(Restart(), IsEmpty()) << "the phone may end what is in the background";
    app->TriggerMemoryWarning();
    app->TriggerApplicationQuit();
    // Index 0 is the record of the current run. Quitting clears its warning and marks a proper
    // end, which outweighs even a Crash signal at the next start.
    EXPECT_EQ(Stored()[0]["memory_warning"], false);
    EXPECT_THAT(Restart(CrashType::Crash), IsEmpty());

    Application::Current().version = "1.0.1";
    EXPECT_THAT(Restart(CrashType::Crash), IsEmpty()) << "an update ended it";
    // Other tests here expect version 1.0.0, in the build id and in keystone_version, so it is set
    // back.
    Application::Current().version = "1.0.0";
}

TEST_F(CrashReporterTest, ACrashIsReportedOnceWithWhatTheGameDid) {
    Start();
    const std::string id = Service<ICrashReporter>().ExecutionId();
    Service<ICrashReporter>().GameStateStart(CrashGameStateType::AdRunning, {{"provider", "demo"}});
    // Starting the same state again without data keeps the first data: the event below still
    // carries the provider "demo".
    Service<ICrashReporter>().GameStateStart(CrashGameStateType::AdRunning, nullptr);
    // The event must repeat the stored time exactly, so its JSON text is taken now, while the
    // run's record is still first in the list.
    const std::string time = Stored()[0]["timestamp"].dump();
    TakeEvents();

    // With this error the tracker takes the event but fails, and the crash is then kept from the
    // sender.
    tracker.error = std::make_shared<Error>("offline");
    EXPECT_THAT(Restart(CrashType::Crash), IsEmpty()) << "only what the server knows is handed on";
    EXPECT_THAT(TakeEvents(),
                ElementsAre(R"(errors.mobile_crash_triggered {"error":{"mobile":{"uuid":")" + id +
                            R"(","crash_timestamp":)" + time +
                            R"(,"type":0,"subtype":1,"crash_build_id":"1.0.0-10000","app_background":false,)"
                            R"("app_quit":false,"provider":"demo"}}})"));
    // A failed event is not tried again: the second call logs nothing, and only the record of the
    // current run is left.
    Service<ICrashReporter>().SendCrashes();
    EXPECT_THAT(TakeEvents(), IsEmpty());
    EXPECT_EQ(Stored().size(), 1);

    Service<ICrashReporter>().GameStateStart(CrashGameStateType::AdRunning, {{"provider", "demo"}});
    Service<ICrashReporter>().SendCrashes();
    EXPECT_THAT(TakeEvents(), ElementsAre(R"(ads.app_closed_ad_running {"provider":"demo"})")) << "a restart";
    // Ending a state that isn't the running one changes nothing; the stored state stays 1 until
    // AdRunning itself is ended.
    Service<ICrashReporter>().GameStateEnd(CrashGameStateType::None);
    EXPECT_EQ(Stored()[0]["game_state"], 1);
    Service<ICrashReporter>().GameStateEnd(CrashGameStateType::AdRunning);
    EXPECT_EQ(Stored()[0]["game_state_data"], nullptr);
}

TEST_F(CrashReporterTest, UnsentCrashesWaitForALaterStart) {
    Start();
    game.crash = CrashType::Crash;
    // Thirteen starts in all, without one call of SendCrashes, leave twelve crashed runs behind.
    // The stored list must stop growing at MaxStoredCrashes.
    for (int i = 0; i < 12; ++i)
        Start();
    EXPECT_EQ(Stored().size(), CrashReporter::MaxStoredCrashes);
    EXPECT_EQ(Restart(CrashType::Crash).size(), CrashReporter::MaxStoredCrashes);
}

TEST_F(CrashReporterTest, DamagedRecordsAndAFullDiskNeverStopTheStart) {
    Start();
    JsonToken records = Stored();
    // Adds a record whose id is a number and a bare text behind the current run's record. Both are
    // passed over, and the good record is still judged.
    records.insert(records.end(), {{{"id", 5}}, "text"});
    Store(records);
    EXPECT_THAT(Restart(CrashType::Crash), ElementsAre("Crash"));
    // An object in place of the list also replaces the current run's record, so even a Crash
    // signal finds no run to report.
    Store({{"id", "no list"}});
    EXPECT_THAT(Restart(CrashType::Crash), IsEmpty());

    Preferences::SetText(CrashReporter::StorageKey, "{");
    Application::Current().persistentFolder = "/dev/null";
    const Tests::ExpectedLog unreadable("The records of earlier runs can't be read");
    const Tests::ExpectedLog unwritable("This run's record can't be written");
    Start();
    // The warning changes the record after a write has already failed; the failure must still be
    // logged only once.
    app->TriggerMemoryWarning();
    EXPECT_EQ(unwritable.Count(), 1);
    Application::Current().persistentFolder = Folder();
}

TEST_F(CrashReporterTest, TheLastBreadcrumbsAreKeptWhenAskedFor) {
    Start();
    Log::b("unasked");
    EXPECT_THAT(Stored()[0]["breadcrumbs"], IsEmpty());

    // The installer is shared by all starts of the fixture, so changed settings count from the
    // next Start.
    installer->Settings.RecordBreadcrumbs = true;
    installer->Settings.MaxBreadcrumbs = 2;
    installer->Settings.MaxBreadcrumbLength = 4;
    Start();
    for (const char* text : {"one", "two", "Größe"})
        Log::b(text);
    // "one" is dropped as the oldest of three. "Größe" is cut to four characters, which are six
    // bytes in UTF-8, so the limit counts characters and never splits one.
    EXPECT_EQ(Stored()[0]["breadcrumbs"].dump(), R"(["two","Größ"])");
}

TEST_F(CrashReporterTest, ReportsNameTheRunAndTheBuild) {
    // The handler is itself the map it fills, so the test can read the keys straight from it.
    struct Keys : ICrashReporterKeysHandler, std::map<std::string, std::string> {
        void SetUserId(const std::string&) override {}
        void SetKey(const std::string& key, const std::string& value) override { (*this)[key] = value; }
    } keys;
    Start();
    Service<ICrashReporterKeysConfigurer>().Configure(keys);
    EXPECT_EQ(keys["crash_triggered_uuid"], Service<ICrashReporter>().ExecutionId());
    EXPECT_EQ(keys["build_type"], "release");
    EXPECT_EQ(keys["keystone_version"], "1.0.0");
}

} // namespace
