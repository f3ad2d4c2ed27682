/*
 * Checks how the localization manager picks, remembers, loads and syncs the language of a game,
 * using files on disk and a local HTTP server. Start builds the services anew, while the player's
 * files and the stubs of the fixture stay, so a second Start acts as the next run of the game.
 * SelectLanguage works with the texts that are already here. Missing or newer ones are fetched by
 * SyncActiveLanguage, by the event that the game was loaded, or by a connection that comes back.
 */
#include "tests/framework/backend/http/TestHttpServer.h"
#include "tests/framework/core/storage/MemoryStorage.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/framework/locale/LocaleTest.h"
#include "tests/support/Warnings.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/backend/http/HttpClientInstaller.h"
#include "framework/core/storage/JsonStorageExtensions.h"
#include "framework/core/storage/StorageInstaller.h"
#include "framework/dependency/Service.h"
#include "framework/locale/LocaleInstaller.h"
#include "framework/locale/LocaleSupportInstaller.h"
#include "framework/locale/LocalizationManager.h"
#include "framework/locale/Register.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/runtime/device/EngineDeviceInfo.h"
#include "framework/runtime/device/INetworkInfo.h"
#include "framework/runtime/lifecycle/AppEvents.h"
#include "framework/runtime/scheduler/ImmediateRoutineRunner.h"

#include "engine/assets/Registry.h"
#include "engine/base/Application.h"
#include "engine/base/Preferences.h"

#include <optional>

namespace {

using namespace Brindle;
using namespace Brindle::Locale;
using Connectivity::ConnectivityStatus;
using Hardware::INetworkInfoStatus;

// A test goes offline by changing the status, which later runs within the same test see as well.
struct NetworkInfoStub : public Hardware::INetworkInfo {
    INetworkInfoStatus Connectivity() override { return status; }
    std::string Proxy() override { return {}; }
    std::string IpAddress() override { return {}; }

    INetworkInfoStatus status = INetworkInfoStatus::ReachableViaWiFi;
};

// Tests raise the event themselves. Connectivity stays Unknown whatever they raise, so the event
// is the only news of the connection from here.
struct ConnectivityWatcherStub : public Connectivity::IConnectivityWatcher {
    Event<ConnectivityStatus>& ConnectivityChange() override { return change; }
    ConnectivityStatus Connectivity() const override { return ConnectivityStatus::Unknown; }
    Task<bool> Reconnect() override { return Task<bool>::FromResult(true); }

    Event<ConnectivityStatus> change;
};

/// A game in English, German and Brazilian Portuguese. German comes from the server only.
class LocalizationManagerTest : public Tests::LocaleTest {
protected:
    LocalizationManagerTest() {
        // A language chosen in an earlier test would otherwise decide how this one begins.
        Preferences::DeleteAll();
        RegisterLocale(Registry::Current());
        // Written at run time because the address of the test server has to go into it.
        // Environment and project must match the path in Publish.
        FileUtils::WriteAllText(root / "game/Settings/LocalizationSettings.asset", R"(LocalizationSettings {
            supportedLanguages: [EnglishIdentifier, GermanIdentifier, BrasilianIdentifier]
            fallbackLanguages: { selected: PortugueseIdentifier, fallback: BrasilianIdentifier }
            serverUrl: ")" + server.Url() + R"("
            projectId: "game"
            environments: { type: Production, id: "live" }
        })");
        // The texts of "pt-br" lie in a file named "pt": files are found through the version's
        // list, not by the code of the language.
        Package({{"version.pb.bin", VersionFile(0, {{"en", {"en"}}, {"pt-br", {"pt"}}})},
                 {"en", LanguageFile({{"play", "Play"}})},
                 {"pt", LanguageFile({{"play", "Jogar"}})}});
        // Update 1 is newer than the packaged 0, so this version is taken. The files for English
        // and Portuguese are listed but not published here.
        Publish("version.pb.bin", VersionFile(1, {{"en", {"en"}}, {"de", {"de"}}, {"pt-br", {"pt"}}}), "\"1\"");
        Publish("de", LanguageFile({{"play", "Spielen"}}), "\"1\"");
        device.SetLanguage("sv");
        device.SetCountry("SE");
        installer->Settings.UseAlwaysDeviceLanguage = false;
    }

    /// Starts the game, again when it runs.
    ILocalizationManager& Start() {
        // Ends the run before. References taken from it, such as the manager, are dead from here
        // on, so tests that restart must take the new one.
        services.reset();
        services.emplace([this](auto& container) {
            bindings = &container;
            container.template Install<Storage::StorageInstaller>();
            container.template Install<Network::HttpClientInstaller>();
            container.template Install<LocaleSupportInstaller>();
            container.Install(installer);
            container.template Bind<Hardware::IDeviceInfo>().ToInstance(&device);
            container.template Bind<Hardware::INetworkInfo>().ToInstance(&network);
            container.template Bind<Connectivity::IConnectivityWatcher>().ToInstance(&connectivity);
            container.template Bind<Scheduler::IRoutineRunner>().ToInstance(&runner);
            // Both interfaces lead to one object, so an event that a test triggers on the first
            // reaches those who listen on the second.
            container.template Bind<AppEvents::IAppEventsInternal>().template ToSingle<AppEvents::AppEvents>();
            container.template Bind<AppEvents::IAppEvents>().template ToLookup<AppEvents::IAppEventsInternal>();
        });
        return Service<ILocalizationManager>();
    }

    void Publish(const std::string& file, const std::string& body, const std::string& tag) {
        server.Put("/deploy/game/mobile/live/" + file, {.body = body, .tag = tag});
    }
    static bool Finish(const Task<bool>& task) {
        Tests::WaitUntil([&] { return task.IsOver(); });
        return task.Result();
    }
    // Looks the service up on each call, so it also holds after a restart.
    static std::string Play() { return Service<ILocalization>().Get("play"); }

    Tests::TestHttpServer server;
    Hardware::EngineDeviceInfo device;
    NetworkInfoStub network;
    ConnectivityWatcherStub connectivity;
    Scheduler::ImmediateRoutineRunner runner;
    std::shared_ptr<LocaleInstaller> installer = std::make_shared<LocaleInstaller>();
    // Declared after the server and the stubs, so it is destroyed before them and the services
    // never outlive what they are bound to.
    std::optional<Tests::TestServices> services;
    Tests::TestServices::Container* bindings = nullptr;
};

TEST_F(LocalizationManagerTest, BeginsInTheDevicesLanguage) {
    EXPECT_EQ(Start().ActiveLanguage(), "en") << "nobody translated it into Swedish";
    EXPECT_EQ(Play(), "Play");
    // Nothing was selected, so the device decides again at the next start. Language and country
    // together make "pt-br".
    device.SetLanguage("pt");
    device.SetCountry("BR");
    EXPECT_EQ(Start().ActiveLanguage(), "pt-br");
    EXPECT_EQ(Start().ActiveCultureInfo().Name, "pt-BR");
    EXPECT_EQ(Play(), "Jogar");
}

TEST_F(LocalizationManagerTest, RemembersThePlayersChoice) {
    ILocalizationManager* manager = &Start();
    int loads = 0;
    const Subscription counter = manager->LanguageDataLoaded().Subscribe([&] { ++loads; });
    // "pt" isn't supported itself and leads to the Brazilian texts by the configured fallback.
    EXPECT_TRUE(manager->SelectLanguage("pt").Result());
    EXPECT_EQ(Play(), "Jogar");
    EXPECT_TRUE(manager->SelectLanguage("pt-br").Result());
    EXPECT_EQ(loads, 1) << "it was active already";

    manager = &Start();
    // The second choice was stored although it loaded nothing. What is kept is the code as it was
    // given, so after "pt" alone this would be "pt".
    EXPECT_EQ(manager->SelectedLanguage(), "pt-br");
    EXPECT_EQ(Play(), "Jogar");
    Service<LocalizationManager>().ResetLanguageSelection();
    // The reset takes effect at once: the device's Swedish counts again and ends at English.
    EXPECT_EQ(Play(), "Play");
    EXPECT_EQ(Start().SelectedLanguage(), "");
}

TEST_F(LocalizationManagerTest, AllTextsChangeWhateverOneListenerSays) {
    ILocalizationManager& manager = Start();
    // Subscribed before the counter, so an exception that escaped would keep the second listener
    // from being called.
    const Subscription broken =
        manager.LanguageDataLoaded().Subscribe([] { throw InvalidOperationException("no list to rebuild"); });
    int loads = 0;
    const Subscription counter = manager.LanguageDataLoaded().Subscribe([&] { ++loads; });
    const Tests::ExpectedLog log("no list to rebuild");
    EXPECT_TRUE(manager.SelectLanguage("pt").Result());
    EXPECT_EQ(loads, 1);
}

TEST_F(LocalizationManagerTest, AGameMayKeepTheChoiceElsewhere) {
    Start();
    Tests::MemoryStorage storage;
    Storage::SaveValue(storage, LocalizationManager::LanguageSettingsKey, "pt");
    // Made by hand rather than resolved, so that the storage can be set before Inject, after which
    // the stored language is already active.
    LocalizationManager manager;
    manager.SetStorage(storage);
    EXPECT_THROW(manager.SetStorage(storage), InvalidOperationException);
    bindings->Inject(manager);
    EXPECT_EQ(manager.ActiveLanguage(), "pt-br");
}

TEST_F(LocalizationManagerTest, AFullDiskRefusesNoLanguage) {
    ILocalizationManager& manager = Start();
    // Puts a directory with something in it where the file belongs, so the file can be neither
    // written nor moved into place.
    std::filesystem::create_directories(Application::Current().persistentFolder / "preferences.json" / "in_the_way");
    const Tests::ExpectedLog log("preferences.json");
    // The choice holds for the running game even though it can't be stored.
    EXPECT_TRUE(manager.SelectLanguage("pt").Result());
    EXPECT_EQ(Play(), "Jogar");
    Service<LocalizationManager>().ResetLanguageSelection();
    EXPECT_EQ(Play(), "Play");
}

TEST_F(LocalizationManagerTest, AChoiceThatCantBeReadKeepsNoGameFromStarting) {
    const auto file = Application::Current().persistentFolder / LocalizationManager::LanguageSettingsKey;
    // The key serves as a path below the player's folder, and a link can't be created where its
    // parent folder is missing.
    std::filesystem::create_directories(file.parent_path());
    std::filesystem::create_symlink("/proc/self/mem", file); // opens, but can't be read, even by root
    const Tests::ExpectedLog log(LocalizationManager::LanguageSettingsKey);
    EXPECT_EQ(Start().ActiveLanguage(), "en");
    EXPECT_EQ(Play(), "Play");
}

TEST_F(LocalizationManagerTest, TheDevicesLanguageMayBeForced) {
    Start().SelectLanguage("pt");
    installer->Settings.UseAlwaysDeviceLanguage = true;
    // The stored "pt" is passed over in this run, and the device's Swedish leads to English.
    ILocalizationManager& manager = Start();
    EXPECT_EQ(manager.ActiveLanguage(), "en");
    EXPECT_FALSE(manager.SelectLanguage("de").Result());
    EXPECT_EQ(manager.SelectedLanguage(), "pt") << "nothing was stored";
}

TEST_F(LocalizationManagerTest, FetchesALanguageThatIsNotHere) {
    ILocalizationManager& manager = Start();
    // The second try finds German active already, but still without texts, so it must not report
    // success the way a repeated choice of a loaded language does.
    for (int i = 0; i < 2; ++i)
        EXPECT_FALSE(manager.SelectLanguage("de").Result());
    EXPECT_EQ(manager.ActiveLanguage(), "de");
    // The English texts stay in place until the German ones arrive, although the active language
    // has changed.
    EXPECT_EQ(Play(), "Play");
    EXPECT_TRUE(Finish(manager.SyncActiveLanguage()));
    EXPECT_EQ(Play(), "Spielen");

    int loads = 0;
    const Subscription counter = manager.LanguageDataLoaded().Subscribe([&] { ++loads; });
    // Success means up to date, not changed: the event stays silent so that nobody rebuilds texts
    // for nothing.
    EXPECT_TRUE(Finish(manager.SyncActiveLanguage()));
    EXPECT_EQ(loads, 0) << "nothing had changed";
}

TEST_F(LocalizationManagerTest, SyncsWhenTheGameWasLoadedAndAfterFailuresWhenItIsBackOnline) {
    Start().SelectLanguage("de");
    network.status = INetworkInfoStatus::NotReachable;
    Service<AppEvents::IAppEventsInternal>().TriggerGameWasLoaded();
    // Back in reach before the next event, so the absence of requests is owed to Disconnected and
    // not to the network.
    network.status = INetworkInfoStatus::ReachableViaWiFi;
    connectivity.change(ConnectivityStatus::Disconnected);
    EXPECT_TRUE(server.TakeRequests().empty());
    // The sync at loading has failed, so it is still owed and made up for here.
    connectivity.change(ConnectivityStatus::Connected);
    Tests::WaitUntil([] { return Play() == "Spielen"; });
    server.TakeRequests();
    connectivity.change(ConnectivityStatus::Connected);
    // Runs what is waiting for the main thread, so that a sync begun late would have its chance to
    // show.
    MainThread::RunPosted();
    EXPECT_TRUE(server.TakeRequests().empty()) << "it is up to date";

    Publish("de", LanguageFile({{"play", "Los!"}}), "\"2\"");
    // Loading the game syncs again even after a success. The version is the same as before, and
    // the new tag of the file brings the new text.
    Service<AppEvents::IAppEventsInternal>().TriggerGameWasLoaded();
    Tests::WaitUntil([] { return Play() == "Los!"; });
}

TEST_F(LocalizationManagerTest, ALanguageThatWasChosenOfflineComesWithTheConnection) {
    // Lets the sync of English succeed, so the later one can't be explained by a failure that is
    // still to be made up for.
    Publish("en", LanguageFile({{"play", "Go"}}), "\"1\"");
    ILocalizationManager& manager = Start();
    Service<AppEvents::IAppEventsInternal>().TriggerGameWasLoaded();
    Tests::WaitUntil([] { return Play() == "Go"; });
    EXPECT_FALSE(manager.SelectLanguage("de").Result());
    // After a success a connection normally starts nothing, as the test above shows. Choosing a
    // language whose texts are missing makes a sync due again.
    connectivity.change(ConnectivityStatus::Connected);
    Tests::WaitUntil([] { return Play() == "Spielen"; });
}

TEST_F(LocalizationManagerTest, UntilTheChosenLanguageIsHereAnotherOneShows) {
    Start().SelectLanguage("de");
    ILocalizationManager& manager = Start();
    // The new run finds no German files and loads English ones, yet keeps German as the active
    // language so that a sync knows what to fetch.
    EXPECT_EQ(Play(), "Play");
    EXPECT_EQ(manager.ActiveLanguage(), "de");
    EXPECT_TRUE(Finish(manager.SyncActiveLanguage()));
    EXPECT_EQ(Play(), "Spielen");
}

TEST_F(LocalizationManagerTest, ABuildWithoutLanguagesShowsDefaults) {
    // Has to come before Start, which installs what is set up here.
    installer->SetupEmptyServices();
    ILocalizationManager& manager = Start();
    EXPECT_EQ(manager.ActiveLanguage(), "en");
    EXPECT_FALSE(manager.SelectLanguage("pt").Result());
    // The packaged text for this key is "Play", so "Start" shows that the default of the key is
    // used and the files are not.
    EXPECT_EQ(LocalizeTextKey("play", "Start").Localize(), "Start");
}

} // namespace
