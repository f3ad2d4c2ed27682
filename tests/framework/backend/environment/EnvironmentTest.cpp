/*
 * Checks which server the game ends up talking to and how the list of environments is read, judged
 * and extended. The first tests build the choice from a list, a stored production name, a forced
 * host and the command line, or let BackendEnvironmentsInstaller do so through a test container.
 * The later ones point the dynamic manager at a local HTTP server and a temporary folder, where
 * each run leaves a cache for the next. Options, platform, resources and folders are reached
 * through static calls, so each test sets them before it builds the object that reads them.
 */
#include "tests/framework/backend/http/TestHttpServer.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Warnings.h"

#include "framework/backend/environment/BackendEnvironment.h"
#include "framework/backend/environment/DynamicEnvironmentManager.h"
#include "framework/backend/http/HttpClientInstaller.h"
#include "framework/backend/http/HttpClients.h"
#include "framework/core/io/PathsManager.h"
#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/Service.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/assets/language/DataAssetReader.h"
#include "engine/base/Application.h"
#include "engine/base/Network.h"
#include "platform/SystemInfo.h"

namespace {

using namespace Brindle;
using namespace Brindle::Backend;

// Folds host, port and TLS into one text so that a single comparison covers all three: a TLS
// server named live reads "live:443 tls", and an environment without a server reads ":80".
std::string Describe(const Environment& environment) {
    return environment.Server + ":" + std::to_string(environment.Port()) + (environment.UseTLS ? " tls" : "");
}

TEST(BackendEnvironmentTest, TheCommandLineComesBeforeTheBuildAndThatBeforeTheSettings) {
    // The name Live stands twice on purpose: the first row below is met only by the Production
    // entry, never by the QA one called "second".
    const std::vector<Environment> configured = {{"Live", EnvironmentType::Production, "live", true},
                                                 {"Live", EnvironmentType::QA, "second", false},
                                                 {"Here", EnvironmentType::Localhost, "localhost", true}};
    // Each row adds a stronger source. A forced host replaces the configured one and drops its
    // TLS, and a host from the command line beats both. The last host merely begins like a
    // loopback address, and it must keep the TLS of Live.
    const struct {
        std::string production, forced, named, expected;
    } cases[] = {
        {"Live", "", "", "live:443 tls"},
        {"Here", "", "", "localhost:11001 tls"},
        {"None", "", "", ":80"},
        {"Live", "forced", "", "forced:80"},
        {"Live", "forced", "127.0.0.2", "127.0.0.2:7"},
        {"Live", "", "127.0.0.1.example.org", "127.0.0.1.example.org:7 tls"},
    };
    for (const auto& c : cases) {
        DefaultBackendEnvironmentStorage storage(c.production);
        // Port 7 is set in every row, also where no host is named. Those rows still expect 443,
        // 11001 or 80, so a port without a host must change nothing.
        ServerOptions::Current() = {.host = c.named, .port = 7};
        EXPECT_EQ(Describe(BackendEnvironment(configured, storage, c.forced).Environment()), c.expected);
    }
    // Puts the defaults back, or the last row's host and port would still be set for whatever runs
    // next in this process.
    ServerOptions::Current() = {};
}

TEST(BackendEnvironmentTest, WhatIsWrongWithTheSettingsIsLogged) {
    const Environment live{"Live", EnvironmentType::Production, "live", true};
    // An empty fault means that no message is awaited. The other texts are fragments of the
    // message, each caused by the one entry or production name of its row.
    const struct {
        Environment environment;
        std::string production, fault;
    } cases[] = {
        {live, "Live", ""},
        {{"Here", EnvironmentType::Localhost, "127.0.0.1", false}, "Here", ""},
        {{"Bad", EnvironmentType::QA, "", false}, "Live", "Environment 'Bad': Server cannot be empty"},
        {{"Bad", EnvironmentType::QA, "http://bad", false}, "Live", "Server cannot contain the protocol"},
        {{"Bad", EnvironmentType::QA, "bad/", false}, "Live", "Server cannot end with"},
        {{"Bad", EnvironmentType::PreProduction, "bad", false}, "Live", "Production server is not using TLS"},
        {{"Bad", EnvironmentType::Localhost, "bad", false}, "Live", "Localhost is not valid"},
        {{"Bad", EnvironmentType::QA, "bad", true}, "Live", "TLS is intended to work with Production"},
        {{"Test", EnvironmentType::QA, "test", false}, "Test", "'Test' environment is not a production environment"},
        {live, "None", "'None' environment is not defined"},
    };
    for (const auto& c : cases) {
        // The expectation is optional because the sound rows have no message to wait for. It must
        // exist before the installer runs, since the faults are logged while that happens.
        std::optional<Tests::ExpectedLog> log;
        if (!c.fault.empty())
            log.emplace(c.fault);
        BackendEnvironmentsInstaller installer;
        installer.Settings.Environments = {live, c.environment};
        // Both mobile defaults get the same name, so the row doesn't depend on which of the two is
        // consulted.
        installer.Defaults.IosProductionEnvironment = installer.Defaults.AndroidProductionEnvironment = c.production;
        const Tests::TestServices services([&](auto& container) { installer.InstallBindings(container); });
        // A faulty entry is reported but still listed. The rows that pass live twice also show
        // that duplicates are kept.
        EXPECT_EQ(installer.GetEnvironments(), (std::vector{live.Name, c.environment.Name}));
    }
}

TEST(BackendEnvironmentTest, AGameTiedToAServerAsksNoOther) {
    Registry::Current().Add<EnvironmentSettings>("EnvironmentSettings");
    BackendEnvironmentsInstaller installer;
    // Even with persistence on, the expectations below follow the platform and the tied host from
    // one call to the next.
    installer.Settings.PersistsSelection = true;
    installer.Settings.Environments = {{"Ios", EnvironmentType::Production, "ios", true},
                                       {"Android", EnvironmentType::Production, "android", true},
                                       {"Desktop", EnvironmentType::Production, "desktop", true}};
    installer.Defaults = {.IosProductionEnvironment = "Ios",
                          .AndroidProductionEnvironment = "Android",
                          .CommonProductionEnvironment = "Desktop"};
    // Each call builds a new container, so a platform or resource changed in between is seen. The
    // host is returned as a copy, which outlives the container.
    const auto server = [&] {
        const Tests::TestServices services([&](auto& container) { installer.InstallBindings(container); });
        return Service<IBackendEnvironment>().Environment().Server;
    };
    // Keeps the real platform while swapping in another; it is put back before the last platform
    // check, which expects the Android name for it.
    const RuntimePlatform here = std::exchange(SystemInfo::Current().platform, RuntimePlatform::Ios);
    EXPECT_EQ(server(), "ios");
    SystemInfo::Current().platform = RuntimePlatform::Desktop;
    EXPECT_EQ(server(), "desktop");
    SystemInfo::Current().platform = here;
    EXPECT_EQ(server(), "android");

    // Replaces the settings resource by a parsed text, which works only because
    // EnvironmentSettings was registered under that name at the start of the test.
    const auto tie = [](const std::string& host) {
        const std::string text = "EnvironmentSettings { environmentUrl: \"" + host + "\" }"; // as tools/tie_to_server
        Resources::Override("Environment/Environment", ParseDataAsset("Environment/Environment", text));
    };
    tie("tied.example.org");
    EXPECT_EQ(server(), "tied.example.org");
    // An empty host means that the game is not tied, so the choice falls back to the platform's
    // default.
    tie("");
    EXPECT_EQ(server(), "android");
}

TEST(DynamicEnvironmentsTest, ADownloadAddsToTheCachedListAndIsTheNextRunsCache) {
    const Tests::TemporaryFolder folder;
    Application::Current().persistentFolder = folder.Path();
    // Init follows the change of the persistent folder so that the cache lands in the temporary
    // one.
    PathsManager::Init();
    Tests::TestHttpServer server;
    BackendEnvironmentsInstaller installer;
    // An empty address and a port where nobody answers come first, to show that neither keeps the
    // third list from being loaded.
    installer.Settings.DynamicEnvironmentUrls = {"", "http://127.0.0.1:1/", server.Url("/list")};
    // Stands for one run of the game: serves the document, builds a new manager and waits for the
    // download. The awaited name must be missing from the cache, or the wait would end before the
    // download has arrived; hence the second run waits for "c" and not for "a".
    const auto run = [&](const std::string& document, const std::string& awaited) {
        server.Put("/list", {.body = document});
        const Tests::TestServices services([&](auto& container) {
            container.template Install<Network::HttpClientInstaller>();
            container.template Bind<IDynamicEnvironmentManager>().ToMethod(
                [&] { return installer.CreateDynEnvManager(); });
        });
        auto* manager = FindService<IDynamicEnvironmentManager>();
        Tests::WaitUntil([&] { return manager->TryGetEnvironment(awaited).has_value(); });
        std::string hosts;
        for (const Environment& environment : manager->Environments())
            hosts += environment.Server + " ";
        return hosts;
    };
    // Entry "x" has no endpoint. It is logged and left out, while its neighbours "b" and "a" are
    // kept in the order of the document.
    const Tests::ExpectedLog log("Cannot parse \"endpoint\"");
    EXPECT_EQ(run(R"({"b": {"endpoint": "b1"}, "x": {"host": "x"}, "a": {"endpoint": "a1"}})", "a"), "b1 a1 ");
    // The cached "b" and "a" come first, and "a" keeps its cached host a1 for this run although
    // the download says a2; only "c" is added.
    EXPECT_EQ(run(R"({"a": {"endpoint": "a2"}, "c": {"endpoint": "c2"}})", "c"), "b1 a1 c2 ");
    // The cache is the last download and not the merged list: a2 shows up one run late, and b1 is
    // gone because the second document didn't name it.
    EXPECT_EQ(run(R"({"d": {"endpoint": "d3"}})", "d"), "a2 c2 d3 ");
}

TEST(DynamicEnvironmentsTest, WhateverIsWrongIsLoggedAndChangesNothing) {
    const Tests::TemporaryFolder folder;
    Application::Current().persistentFolder = folder.Path();
    PathsManager::Init();
    const std::filesystem::path cache = PathsManager::TemporaryDataPath() + "/environments";
    std::filesystem::create_directories(cache);
    // The link makes a cache file that exists but whose reading fails, which is a different case
    // from a missing cache.
    std::filesystem::create_symlink("/proc/self/mem", cache / DynamicEnvironmentManager::DynamicEnvironmentsCacheFile);
    Tests::TestHttpServer server;
    Network::EngineWebRequestHttpClient client;
    Dependency::DependencyContainer container;
    container.Bind<Network::IHttpClient>().ToInstance(&client);
    // The row without a document must stay first: nothing has been put at /list yet, so the server
    // refuses the request. Later rows replace the document.
    const std::pair<std::optional<std::string>, const char*> cases[] = {
        {std::nullopt, "download failed with error"},
        {"<html>", "Failed to parse JSON"},
        {"[1]", "Failed to parse JSON. The document is no object"},
        {R"({"a": "plain"})", "Cannot parse JSON data"},
        {R"({"a": ["list"]})", "The environment 'a' is a list"}};
    const CancellationSource cancelled;
    cancelled.Cancel();
    const Tests::ExpectedLog unreadable("The last list can't be read"), cut("download failed with exception");
    for (const auto& [document, fault] : cases) {
        const Tests::ExpectedLog log(fault);
        if (document)
            server.Put("/list", {.body = *document});
        DynamicEnvironmentManager manager({server.Url("/list")});
        // Nothing here asks for the first download, yet its fault is awaited below, so injection
        // has to set it going.
        container.Inject(manager);
        Tests::WaitUntil([&] { return log.Count() > 0; });
        // With a token that is already cancelled the download fails by an exception, which must
        // end in the log and not in the returned task.
        EXPECT_TRUE(manager.DownloadDynamicEnvironmentsFromUrls(cancelled.Token()).IsCompleted());
        EXPECT_TRUE(manager.Environments().empty());
    }
}

} // namespace
