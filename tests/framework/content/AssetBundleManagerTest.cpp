/*
 * Checks how the bundle manager chooses, downloads, caches, shares and drops asset bundles, using
 * real files in a temporary folder, a hand-driven clock and a fake network. A test usually writes
 * packaged bundles, calls Start with two JSON lists, asks for an asset, answers the open request
 * and then runs Frames. Without Frames, finished background work is not handed to the main thread.
 * Results are read from the returned operation as text, and a failure shows up there as its error
 * message. Start has to come before the manager is used, since it builds the services that hold
 * it.
 */
#include "tests/framework/content/Drawing.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/framework/runtime/platform/FakeAppEvents.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Warnings.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/content/Register.h"
#include "framework/content/bundles/AssetBundleManagerInstaller.h"
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/scheduler/SchedulerInstaller.h"

#include "engine/assets/Background.h"
#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/graphics/Register.h"
#include "engine/scene/World.h"
#include "engine/ui/Register.h"
#include "engine/ui/canvas/Image.h"

namespace Brindle::AssetBundlesClient {
namespace {

namespace fs = std::filesystem;
using Connectivity::ConnectivityStatus;
using Tests::ExpectedLog;

const std::string kServer = "https://content/basegame/android_etc/";

using Tests::Drawing;

/// Keeps each request until the test answers it.
struct FakeNetwork : Object, Network::IHttpClient, Connectivity::IConnectivityWatcher {
    // Keyed by URL, so a second request for the same URL replaces the first delegate, and the size
    // counts distinct unanswered URLs.
    std::map<std::string, Network::HttpResponseDelegate> open;
    // Tests set this directly without raising the event below, so the manager can learn of the
    // change only by asking Connectivity().
    ConnectivityStatus status = ConnectivityStatus::Connected;
    Event<ConnectivityStatus> changed;

    // Returns no connection, so the answer can reach the caller only through the delegate, which
    // is kept until Answer takes it out.
    std::shared_ptr<Network::IHttpConnection> Send(const Network::HttpRequest& request,
                                                   Network::HttpResponseDelegate del) override {
        EXPECT_GT(request.ActivityTimeout, 0) << "a dead line would keep the others waiting";
        EXPECT_GT(request.Timeout, 3600) << "a large download on a slow line would begin anew for ever";
        open[request.Url] = std::move(del);
        return nullptr;
    }
    // The path is what follows kServer, such as "2/a". ASSERT leaves only this method, so a
    // missing request marks the test as failed while the test itself goes on.
    void Answer(const std::string& path, std::string body, int code = 200) {
        ASSERT_TRUE(open.contains(kServer + path)) << path;
        Network::HttpResponse response;
        response.StatusCode = code;
        response.Body = std::move(body);
        // The entry is taken out before its delegate runs. A delegate that sends the same URL
        // again thus adds a fresh entry instead of having it removed afterwards.
        open.extract(kServer + path).mapped()(response);
    }

    Event<ConnectivityStatus>& ConnectivityChange() override { return changed; }
    ConnectivityStatus Connectivity() const override { return status; }
    // Completes at once with true and leaves the status as it is.
    Task<bool> Reconnect() override { return Task<bool>::FromResult(true); }
};

class AssetBundleManagerTest : public testing::Test {
protected:
    // The folders are set before a test can start any services, because both the package and the
    // cache live under them. The registration is a static initialiser, so it runs with the first
    // fixture of the process and later fixtures rely on it.
    AssetBundleManagerTest() {
        Application::Current().persistentFolder = _folder / "data";
        Application::Current().packagedFolder = _folder / "package";
        static const bool isRegistered = (RegisterGraphics(Registry::Current()), RegisterUi(Registry::Current()),
                                          RegisterContent(Registry::Current()), true);
        (void)isRegistered;
    }
    // The services go first, while the network, events and world they use still exist. The last
    // EndFrame then lets the world finish what their removal left behind.
    ~AssetBundleManagerTest() override {
        _services.reset();
        _world.EndFrame();
    }

    // Writes the bundle under its bare name, without an extension, into the folder for packaged
    // Android bundles.
    void Package(const std::string& name, const AssetBundle::Files& files) {
        WriteWholeFile(_folder / "package/android_etc/" + name, AssetBundle::Pack(files));
    }
    /// With JSON lists of bundles.
    void Start(const std::string& packaged, const std::string& configured = "[]") {
        // The packaged list is on disk before the manager is built. A second Start in one test
        // acts like a relaunch: memory is gone, but files in the data folder remain.
        WriteWholeFile(_folder / "package/local_bundle_data.json", R"({"local_bundle_data": )" + packaged + "}");
        _services.reset();
        _services.emplace([this](Tests::TestServices::Container& container) {
            container.Install<Scheduler::SchedulerInstaller>();
            container.Bind<AppEvents::IAppEvents>().ToInstance(&_appEvents);
            container.Bind<Network::IHttpClient>().ToInstance(&_network);
            container.Bind<Connectivity::IConnectivityWatcher>().ToInstance(&_network);
            auto installer = std::make_shared<AssetBundleManagerInstaller>();
            installer->Settings.ProductionAndroidEndpoint.Url = "https://content";
            installer->Settings.IntegrationEndpoint.Url = "https://content";
            container.Install(installer);
        });
        Configure(R"("bundle_data": {"bundle_data": )" + configured + "}");
    }
    // Takes the members of "config" without their outer braces. Each table repeats its name
    // inside, as in "bundle_data": {"bundle_data": [...]}. Calling it again configures the running
    // manager anew.
    void Configure(const std::string& tables) {
        Bundles().Init(Attributes::JsonAttrParser().Parse(R"({"config": {)" + tables + "}}"));
    }
    // Background work is finished before the posted calls run, so its results reach the main
    // thread in the same frame, ahead of updates and routines. The default of five leaves room for
    // work that needs several frames in a row; 300 frames are five seconds of clock time.
    void Frames(int count = 5) {
        for (int i = 0; i < count; ++i) {
            _clock.Advance(1.0 / 60);
            Background::Finish();
            MainThread::RunPosted();
            _world.RunStarts();
            _world.RunUpdates();
            _world.RunRoutines();
            _world.EndFrame();
        }
    }

    static AssetBundleManager& Bundles() { return Service<AssetBundleManager>(); }
    // Asks for "words" while Words() packs "Words.txt", so these tests also depend on assets being
    // found without their extension and regardless of case.
    static auto Ask(const std::string& bundle) { return Bundles().LoadAssetAsync(bundle, "words", typeid(TextAsset)); }
    static std::string Words(const std::string& text) { return AssetBundle::Pack({{"Words.txt", text}}); }
    // Gives the error when there is no asset, so a single comparison covers both outcomes and a
    // failed test prints the reason.
    static std::string TextOf(AssetBundleLoadAssetOperation& operation) {
        const auto asset = operation.GetAsset<TextAsset>();
        return asset ? asset->Text() : operation.Error;
    }

    // Members are destroyed in reverse order: the services, which hold pointers to the network and
    // the events, go before them, and the folder goes last.
    const Tests::TemporaryFolder _folder;
    ManualClock _clock;
    World _world;
    FakeNetwork _network;
    Tests::FakeAppEvents _appEvents;
    std::optional<Tests::TestServices> _services;
};

TEST(AssetBundle, RefusesWhatDoesNotReadCleanly) {
    // The umlaut and the empty file must survive the round trip as well as the long text.
    const AssetBundle::Files files{{"wörter/de.txt", std::string(3000, 'a') + "end"}, {"empty.txt", ""}};
    const std::string zip = AssetBundle::Pack(files);
    EXPECT_EQ(AssetBundle::Unpack(zip), files);

    // Each copy differs from the good archive by a single bit. In the renamed one the first
    // "de.txt" becomes "ee.txt", since 'd' with its lowest bit flipped is 'e'.
    std::string flipped = zip;
    flipped[zip.find("de.txt") + 50] ^= 0x10;
    std::string renamed = zip;
    renamed[zip.find("de.txt")] ^= 1;
    for (const std::string& bytes :
         {std::string(), std::string("<html>"), zip.substr(0, zip.size() - 30), flipped, renamed})
        EXPECT_FALSE(AssetBundle::Unpack(bytes)) << bytes.size();
}

TEST_F(AssetBundleManagerTest, OnlyAHigherVersionComesFromTheServer) {
    Start(R"([{"name": "older", "version": 3}, {"name": "same", "version": 5}, {"name": "newer", "version": 5},
              {"name": "broken", "version": 1}])",
          R"([{"name": "older", "version": "5", "dependencies": ["same", "unknown"]}, {"name": "same", "version": 5},
              {"name": "newer", "version": 4}, {"name": "broken", "version": "x"}, {"name": "added", "version": 2},
              {"name": "zero"}, {"version": 7}])");

    // The server wins only with a strictly higher version: 5 beats 3, but 5 against 5 and 4
    // against 5 stay with the package. "broken" keeps its packaged 1 because "x" is no number, and
    // "added" is known to the server alone. Versions may be written as numbers or as strings.
    const std::tuple<const char*, int, bool> expected[] = {
        {"older", 5, true}, {"same", 5, false}, {"newer", 5, false}, {"broken", 1, false}, {"added", 2, true}};
    for (const auto& [name, version, isRemote] : expected) {
        const AssetBundleParsedData& data = *Bundles().GetAssetBundleParsedData(name);
        EXPECT_EQ(std::pair(data.Version, data.RemoteIsNewest), std::pair(version, isRemote)) << name;
    }
    // An entry without a version that the package does not list either leaves no data at all.
    EXPECT_FALSE(Bundles().GetAssetBundleParsedData("zero"));

    // The same rule holds when the list comes from an asset: 6 beats the packaged 5 of "same",
    // while 1 does not lower "newer".
    WriteWholeFile(_folder / "package/kept.asset", R"(AssetBundleListConfig {
        bundles: [{ name: "same", version: "6" }, { name: "newer", version: "1" }]
    })");
    Bundles().Init(*Resources::Require<AssetBundleListConfig>("kept"));
    EXPECT_TRUE(Bundles().GetAssetBundleParsedData("same")->RemoteIsNewest);
    EXPECT_EQ(Bundles().GetAssetBundleParsedData("newer")->Version, 5);
    // A server bundle that depends on a packaged one is reported. The dependency on "unknown",
    // which no list contains, adds no issue.
    EXPECT_EQ(Bundles().GetMergeIssues(), std::vector<std::string>{"'Remote:' 'older' - 'Local:' 'same' dependency."});
}

TEST_F(AssetBundleManagerTest, NamesAreNeverPaths) {
    const ExpectedLog refused("is refused");
    Start("[]", R"([{"name": "/etc/passwd", "version": 1}, {"name": "a/../b", "version": 1},
                    {"name": "a\\b", "version": 1}, {"name": "a\nb", "version": 1}, {"name": "a/b c?d#e", "version": 1}])");
    Bundles().AddAssetBundle({"../up", 1});
    // Four names of the list are refused: the absolute path, the one with "..", the one with a
    // backslash and the one with a line break. "../up" is the fifth, so names added by code pass
    // the same check.
    EXPECT_EQ(refused.Count(), 5);

    // An accepted name keeps its slash, while the space, '?' and '#' are escaped; otherwise the
    // URL would end its path at the question mark.
    Ask("a/b c?d#e");
    EXPECT_TRUE(_network.open.contains(kServer + "1/a/b%20c%3Fd%23e"));
}

TEST_F(AssetBundleManagerTest, EveryRequestEnds) {
    Package("a", {{"words.txt", "round"}});
    Package("b", {{"b.txt", "b"}});
    Package("c", {{"c.svg", Drawing(1)}});
    // The dependencies run in a circle, a to b to c and back to a, so a load that simply waited
    // for its dependencies would never end. "lost" is listed but has no file.
    Start(R"([{"name": "a", "dependencies": ["b"]}, {"name": "b", "dependencies": ["c"]},
              {"name": "c", "dependencies": ["a"]}, {"name": "lost"}])");

    const auto circle = Ask("a"), unlisted = Ask("nobody"), lost = Ask("lost"), other = Ask("b");
    const auto wrongKind = Bundles().LoadAssetAsync("c", "c", typeid(TextAsset));
    const auto noScene = Bundles().LoadLevelAsync("a", "words", LoadSceneBundleMode::OnlyDownload);
    Frames();
    EXPECT_EQ(TextOf(*circle), "round");
    EXPECT_EQ(TextOf(*unlisted), "Bundle nobody not present in bundle_data config");
    // Only the start of the message is compared, as the path after it lies in the temporary folder
    // and changes with each run.
    EXPECT_NE(TextOf(*lost).find("lost is not a valid asset bundle. FullPath: "), std::string::npos);
    // Bundle "b" opens but holds no "words", whereas "c" below holds the asset as a drawing
    // instead of a text.
    EXPECT_EQ(TextOf(*other), "Can not retrieve asset from AssetBundleRequest.");
    EXPECT_EQ(TextOf(*wrongKind), "Asset from request is not from the expected type.");
    EXPECT_EQ(noScene->Error, "LoadSceneAsync loading failed.");

    // Clearing the bundles while a request is under way must neither lose its result nor leave it
    // counted as in progress.
    const auto cleared = Ask("a");
    Bundles().ClearLoadedBundles();
    Frames();
    EXPECT_EQ(TextOf(*cleared), "round");
    EXPECT_EQ(Bundles().NumberOfInProgressOperations(), 0u);
}

TEST_F(AssetBundleManagerTest, ABundleGoesWithItsLastReference) {
    Package("a", {{"words.txt", "a"}});
    Start(R"([{"name": "a"}])");
    Bundles().LoadAssetBundle("a");
    Bundles().LoadAssetBundle("a"); // in flight: not counted
    Frames();
    // The first call and this one count, which makes two references. One unload leaves the bundle
    // loaded and the second removes it; had the call in flight counted too, the last expectation
    // would fail.
    Bundles().LoadAssetBundle("a");

    Bundles().UnloadAssetBundle("a");
    EXPECT_TRUE(Bundles().IsAssetBundleLoaded("a"));
    Bundles().UnloadAssetBundle("a");
    EXPECT_FALSE(Bundles().IsAssetBundleLoaded("a"));
}

TEST_F(AssetBundleManagerTest, ATemplateLooksInItsBundleThenInItsDependenciesThenInThePackage) {
    const auto part = [](const std::string& name) {
        return "object " + name + " {\nImage { sprite: \"art/" + name + "\" }\n}\n";
    };
    // The width of a drawing tells where it was found: 1 in the bundle itself, 2 in its
    // dependency, 3 in the package.
    for (const char* name : {"own", "near", "far"})
        WriteWholeFile(_folder / "package/art/" + name + ".svg", Drawing(3));
    WriteWholeFile(_folder / "package/shared.template", part("own"));
    Package("card", {{"card.template",
                      "object card {\n" + part("own") + part("near") + part("far") + "use shared \"shared\"\n}"},
                     {"art/own.svg", Drawing(1)}});
    Package("art", {{"art/own.svg", Drawing(2)}, {"art/near.svg", Drawing(2)}});
    Start(R"([{"name": "card", "dependencies": ["art"]}, {"name": "art"}])");

    const auto card = Bundles().LoadAsset<Template>("card", "card");
    Frames();
    // The bundles are cleared before the template is instantiated, so it must still reach their
    // pictures afterwards.
    Bundles().ClearLoadedBundles();
    std::vector<float> widths;
    for (const Image* image : card.Result()->Instantiate().GetAllInChildren<Image>())
        widths.push_back(image->GetSprite()->Size().x);
    // "own" exists in all three places and comes from the bundle, "near" from the dependency and
    // "far" from the package. The last 3 is "own" again, this time inside the shared template.
    EXPECT_EQ(widths, (std::vector<float>{1, 2, 3, 3})); // the package's template takes nothing from the bundle
}

TEST_F(AssetBundleManagerTest, OnlyACleanDownloadIsKeptAndAFailureIsNotFinal) {
    const std::string list = R"([{"name": "a", "version": 2}])", zip = Words("new");
    Start("[]", list);
    // The first two bodies are intact, so the status code alone must reject them; the last two
    // come with 200 and must fail on their content. Each round needs a new open request, or Answer
    // fails, so an earlier failure must not be remembered.
    for (const auto& [body, code] : {std::pair(zip, 503), {zip, 302}, {zip.substr(0, 40), 200}, {"<html>", 200}}) {
        const auto failed = Ask("a");
        _network.Answer("2/a", body, code);
        Frames();
        EXPECT_TRUE(TextOf(*failed).starts_with("Failed downloading bundle a from " + kServer + "2/a: ")) << code;
        EXPECT_EQ(failed->IsServerError, code == 503);
        EXPECT_FALSE(Bundles().IsAssetBundleDownloaded("a"));
    }
    // Being offline ends the request with its own message instead of leaving it to wait for a
    // connection.
    _network.status = ConnectivityStatus::Disconnected;
    const auto offline = Ask("a");
    Frames();
    EXPECT_EQ(TextOf(*offline), "Tried to download asset bundle 'a', but you are offline");

    _network.status = ConnectivityStatus::Connected;
    const auto downloaded = Ask("a");
    _network.Answer("2/a", zip);
    Frames();
    EXPECT_EQ(TextOf(*downloaded), "new");
    EXPECT_FALSE(downloaded->IsLoadedFromCache);

    // The second Start empties memory and there is no connection, so the text can only come from
    // the file that the successful download left on disk.
    _network.status = ConnectivityStatus::Disconnected;
    Start("[]", list);
    const auto cached = Ask("a");
    Frames();
    EXPECT_EQ(TextOf(*cached), "new");
    EXPECT_TRUE(cached->IsLoadedFromCache);
}

TEST_F(AssetBundleManagerTest, ACachedFileThatDoesNotOpenIsDeleted) {
    const ContentAssets::ContentCache cache;
    cache.Store("a", "1", Words("old"));
    cache.Store("a", "2", "damaged");
    // Seven is the length of "damaged" alone: storing version 2 has removed the file of version 1.
    EXPECT_EQ(cache.Size(), 7u);
    Start("[]", R"([{"name": "a", "version": 2}])");

    const auto damaged = Ask("a");
    Frames();
    // The request that meets the damaged file fails, but it also deletes the file, so the next
    // request goes to the network.
    EXPECT_TRUE(damaged->IsLoadedFromCache && !damaged->Error.empty());
    EXPECT_EQ(cache.Size(), 0u);
    Ask("a");
    EXPECT_EQ(_network.open.size(), 1u);
}

TEST_F(AssetBundleManagerTest, WhatTheConfigurationRequiresDoesNotExpire) {
    const ContentAssets::ContentCache cache;
    for (const char* name : {"yearly", "old"})
        cache.Store(name, "1", Words(name));
    // Both files are made 200 days old, well past the limit of 150 used below, so age alone would
    // remove both.
    for (const auto& entry : fs::recursive_directory_iterator(_folder / "data/ContentCache"))
        if (entry.is_regular_file())
            fs::last_write_time(entry, fs::file_time_type::clock::now() - std::chrono::days(200));
    Start("[]", R"([{"name": "yearly", "version": 1}, {"name": "old", "version": 1}])");
    // Both bundles are in the bundle list; being required is the only thing that sets "yearly"
    // apart.
    Configure(R"("bundles_required": {"bundles_required": [{"name": "yearly"}]})");
    cache.RemoveUnusedFor(std::chrono::days(150));
    EXPECT_TRUE(Bundles().IsAssetBundleDownloaded("yearly"));
    EXPECT_FALSE(Bundles().IsAssetBundleDownloaded("old"));
}

TEST_F(AssetBundleManagerTest, ANewerConfigurationReplacesWhatIsInMemory) {
    Package("a", {{"words.txt", "old"}});
    Start(R"([{"name": "a", "version": 1}])");
    Ask("a");
    Frames();

    Configure(R"("bundle_data": {"bundle_data": [{"name": "a", "version": 2}]})");
    // Version 1 is still in memory, but it no longer matches the configuration, so this has to
    // open a request for "2/a".
    const auto newer = Ask("a");
    _network.Answer("2/a", Words("new"));
    Frames();
    EXPECT_EQ(TextOf(*newer), "new");

    // A request is left pending while its bundle is unloaded and the configuration moves on twice,
    // with no frame in between.
    const auto waiting = Ask("a");
    Bundles().UnloadAssetBundle("a");
    Configure(R"("bundle_data": {"bundle_data": [{"name": "a", "version": 3}]})");
    const auto overtaken = Ask("a");
    Configure(R"("bundle_data": {"bundle_data": [{"name": "a", "version": 4}]})");
    Frames();
    EXPECT_EQ(overtaken->GetAsset<TextAsset>(), nullptr) << "it is too early";
    // The asset was requested while version 3 was configured, yet it is completed by version 4.
    // Nothing answers "3/a" here, so a request tied to the old version would stay open.
    _network.Answer("4/a", Words("newest"));
    Frames();
    EXPECT_EQ(TextOf(*overtaken), "newest");
}

TEST_F(AssetBundleManagerTest, NamesMayCountInSmallLetters) {
    Package("a", {{"words.txt", "small"}});
    Start(R"([{"name": "a", "version": 1}])");
    // Set after Start, because Start builds a new manager. Bundle "A" is then found under its
    // listed name "a".
    Bundles().Data.TransformNamesToLowercase = true;
    const auto words = Bundles().LoadAsset<TextAsset>("A", "Words");
    Frames();
    EXPECT_EQ(words.Result()->Text(), "small");
}

TEST_F(AssetBundleManagerTest, TwoDownloadsAtATimeAndScreensFirst) {
    Package("here", {{"words.txt", "here"}});
    Start(R"([{"name": "here"}])", R"([{"name": "a", "version": 1}, {"name": "b", "version": 1},
                                       {"name": "c", "version": 1}, {"name": "screen", "version": 1}])");
    // These are downloads in the background; "a" is listed twice.
    Configure(
        R"("bundles_required": {"bundles_required": [{"name": "a"}, {"name": "b"}, {"name": "c"}, {"name": "a"}]})");
    Frames();
    EXPECT_TRUE(_network.open.empty()) << "the game has not loaded yet";

    // The event needs a runner before it is run, and the services that provide one exist only
    // after Start.
    _appEvents.afterGameWasLoaded.SetRunner(FindService<Scheduler::IRoutineRunner>());
    _appEvents.afterGameWasLoaded.Run();
    Frames();
    // "a" and "b" take both places, and "c" has to wait.
    EXPECT_EQ(_network.open.size(), 2u);

    const auto packaged = Bundles().LoadAsset<TextAsset>("here", "words");
    const auto wanted = Bundles().LoadAsset<TextAsset>("screen", "words");
    Frames();
    // A packaged bundle needs no download place, so it finishes while both are taken.
    EXPECT_TRUE(packaged.IsOver());
    _network.Answer("1/a", Words("a"));
    Frames();
    // The place that "a" gave up went to "screen", which was requested later than "c" but by code
    // that waits for it. "c" follows only once "screen" is done; "b" keeps the other place
    // throughout.
    EXPECT_FALSE(_network.open.contains(kServer + "1/c"));
    _network.Answer("1/screen", Words("screen"));
    Frames();
    EXPECT_EQ(wanted.Result()->Text(), "screen");
    EXPECT_TRUE(_network.open.contains(kServer + "1/c"));
}

TEST_F(AssetBundleManagerTest, LetsGoOfLandscapesThatNobodyShows) {
    const std::string landscape = R"(<svg xmlns="http://www.w3.org/2000/svg" width="1000" height="1000"/>)";
    Package("art", {{"shown.svg", landscape}, {"passed.svg", landscape}, {"icon.svg", Drawing(8)}});
    Start(R"([{"name": "art", "version": 1}])");
    // Returns only the texture: the operation and the sprite are let go here, so what stays alive
    // afterwards depends on the caller and the manager.
    const auto textureOf = [this](const char* name) {
        const auto operation = Bundles().LoadAssetAsync("art", name, typeid(Sprite));
        Frames();
        return operation->GetAsset<Sprite>()->GetTexture();
    };
    const auto shown = textureOf("shown");
    // Weak pointers watch these two textures without keeping them; "shown" is held for real.
    const std::weak_ptr passed = textureOf("passed"), icon = textureOf("icon");

    // After five seconds the large texture that nobody holds is gone, while the small icon stays
    // although nobody holds it either. The held one must come back as the same texture, and the
    // dropped one must load again on request.
    Frames(300);
    EXPECT_TRUE(passed.expired());
    EXPECT_FALSE(icon.expired());
    EXPECT_EQ(textureOf("shown"), shown);
    EXPECT_EQ(textureOf("passed")->Width(), 1000);
}

} // namespace
} // namespace Brindle::AssetBundlesClient
