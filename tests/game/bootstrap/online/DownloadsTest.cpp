// Bundles and keyed content on their way from the local server to the screen.

#include "game/minigames/trivia/TriviaFeature.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "tests/game/OnlineTest.h"
#include "tests/support/Warnings.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/content/ContentAssetsInstaller.h"
#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/content/components/ContentComponents.h"
#include "framework/content/downloads/ContentAssetsDownloader.h"
#include "framework/core/utils/CryptographyUtils.h"
#include "framework/locale/text/LocalizeTextKey.h"

#include "BR/Rpc/Locale/LocalizationLanguageFile.pb.h"

#include <nlohmann/json.hpp>

#include <random>

namespace Lexmoor {
namespace {

using namespace ContentAssets;
using AssetBundlesClient::AssetBundle;
using Tests::ExpectedLog;

/// A picture that is known by its width, in a bundle of at least `size` bytes.
std::string Picture(const std::string& name, int width, size_t size = 0) {
    // Random bytes hardly compress, so the bundle keeps its size. The generator starts from its
    // default seed, so equal arguments give equal noise in each call.
    std::string noise(size, '\0');
    std::ranges::generate(noise, [random = std::mt19937()]() mutable { return static_cast<char>(random()); });
    const std::string drawing = R"(<svg xmlns="http://www.w3.org/2000/svg" height="400" width=")" +
                                std::to_string(width) + R"("><rect width="100%" height="100%" fill="#9CF"/></svg>)";
    return AssetBundle::Pack({{name + ".svg", drawing}, {"noise.bytes", noise}});
}

class DownloadsTest : public Tests::OnlineTest {
protected:
    // Puts a save in place before any test starts the game.
    DownloadsTest() { SaveGivenPlayer(); }

    void Serve(const std::string& path, const std::string& bytes) {
        WriteWholeFile(server.Folder() / "public" / path, bytes);
    }
    // Takes the members of the fault without braces: "status": 500 for path a becomes [{"method":
    // "/a", "status": 500}].
    void Fault(const std::string& path, const std::string& json) {
        server.SetFaults(R"([{"method": "/)" + path + "\", " + json + "}]");
    }
    // Needs a current screen to hang the object on, so the game must have been launched.
    static SceneObject& Put(const std::string& body) {
        return Template("test", "object test {\nsize: 300 300\n" + body + "\n}")
            .Instantiate(&UI::Screens().CurrentScreen()->Object());
    }
    // Zero stands for a disabled image as well as for one without a sprite, so tests can compare a
    // single number with the width given to Picture.
    static float WidthOf(const Image& image) {
        return image.IsEnabled() && image.GetSprite() ? image.GetSprite()->Size().x : 0;
    }
    std::string Events(const std::string& type) const {
        return server.Value("SELECT count(*) FROM events WHERE type = '" + type + "'");
    }
};

class BundleDownloadsTest : public DownloadsTest {
protected:
    // The 2 in the path is the version that Announce gives its bundles.
    static constexpr const char* kMoor = "basegame/android_etc/2/worlds/moor_dawn_png";

    // Adds the bundle to the game's own list. The tests do this before Launch, so that the start
    // already knows of it.
    void Announce(const std::string& bundle) {
        Edit("bundle_data", "bundle_data",
             [&](const Attr& list) { list.AsList().Add(Json(R"({"version": 2, "name": ")" + bundle + "\"}")); });
    }
    /// Whether the screen has a picture of that name and width.
    static bool Shows(const std::string& name, float width) {
        // The name alone would not tell a downloaded landscape from another of the same name; the
        // width of 333 does.
        return std::ranges::any_of(World::Current().FindComponents<RawImage>(), [&](const RawImage* image) {
            const auto& picture = image->GetTexture();
            return picture && picture->Name() == name && picture->Size().x == width;
        });
    }
};

TEST_F(BundleDownloadsTest, ANewerLandscapeIsDownloadedOnceAndThenShowsOffline) {
    Serve(kMoor, Picture("worlds/moor_dawn", 333));
    Announce("worlds/moor_dawn_png");
    Launch();
    PlayUntil([] { return Shows("worlds/moor_dawn", 333); });

    // From here on the server refuses the bundle, so both starts can show it only from what the
    // first one stored.
    Fault(kMoor, R"("status": 500)");
    for (const Network network : {Network::Online, Network::Offline}) {
        Launch(network);
        PlayUntil([] { return Shows("worlds/moor_dawn", 333); });
    }
}

TEST_F(BundleDownloadsTest, ADamagedOrCutDownloadShowsTheDefaultAndRecovers) {
    // At least 5000 bytes, so that the damage at 2000 and the cut at 3000 both fall inside the
    // bundle.
    const std::string path = "basegame/android_etc/2/winter_png", whole = Picture("winter", 333, 5000);
    Announce("winter_png");
    Launch();
    Image& image = *Put("Image").Get<Image>();
    // Success is reported for the default picture, too, so the name of the texture is what tells
    // the two apart.
    const auto show = [&] {
        bool isShown = false;
        TextureLoadManager::LoadTexture("winter", image,
                                        {.OnSuccess = [&] { isShown = true; }, .DefaultPath = "worlds/moor_dawn"});
        PlayUntil([&] { return isShown; });
        return image.GetSprite()->GetTexture()->Name();
    };

    const ExpectedLog failures("Could not load winter, loading default");
    // Four bytes replace four, so the length stays right and only the content can give the damage
    // away.
    Serve(path, std::string(whole).replace(2000, 4, "oops"));
    EXPECT_EQ(show(), "worlds/moor_dawn");
    Serve(path, whole);
    Fault(path, R"("cut": 3000)");
    EXPECT_EQ(show(), "worlds/moor_dawn");
    // Neither failed attempt may leave anything in the cache, or the last one would not fetch the
    // bundle anew.
    EXPECT_EQ(ContentCache().Size(), 0u);
    server.SetFaults("[]");
    EXPECT_EQ(show(), "winter");
}

TEST_F(BundleDownloadsTest, TheQuestionsPicturesAreThereBeforeTheirRun) {
    const std::string picture = "questions/monkey";
    Serve("basegame/android_etc/2/" + picture + "_png", Picture(picture, 333));
    Announce(picture + "_png");
    SetDate("2027-03-03T12:00");
    GivePlayerAtLevel(80);
    SaveGivenPlayer();
    Launch();
    const auto& bundles = Service<AssetBundleManager>();
    // The start alone must not fetch the picture; otherwise the wait below would pass without the
    // popup having done anything.
    EXPECT_FALSE(bundles.IsPngDownloaded(picture));
    Service<TriviaFeature>().OpenMainPopup("test");
    PlayUntil([&] { return bundles.IsPngDownloaded(picture); });
}

TEST_F(BundleDownloadsTest, ALandscapeThatDoesNotComeLeavesTheGamePlayable) {
    // Neither landscape is put on the server, so both downloads fail while the level is played.
    // The swiped word PLAN fills the top row, whose first tile is then P.
    Announce("worlds/moor_dawn_png");
    Announce("worlds/forest_noon_png");
    ServeLevel(
        12,
        R"({"letters": ["P", "L", "A", "N"], "board": [["P", "L", "A", "N"], ["A", "", "", ""], ["N", "", "", ""]]})");
    GivePlayerAtLevel(12);
    SaveGivenPlayer();
    Launch();
    Play("tap play\nwait wheel\nframes 120\nswipe wheel/P L A N\nexpect tile_0_0 P");
}

TEST_F(BundleDownloadsTest, ASceneComesWithItsPictureAndTheGameMayEndDuringADownload) {
    Serve("basegame/android_etc/2/fair",
          AssetBundle::Pack({{"fair.scene", "object stall {\nImage { sprite: \"awning\" }\n}"},
                             {"awning.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" height="8" width="77"/>)"}}));
    Announce("fair");
    Announce("slow");
    Launch();
    // No value means that the load is still running, and an empty string that it ended without an
    // error.
    std::optional<std::string> error;
    World::Current().StartRoutine(Service<AssetBundleManager>().LoadLevelAsyncRequest(
        "fair", "fair", AssetBundlesClient::LoadSceneBundleMode::Additive, [&](auto& load) { error = load.Error; }));
    PlayUntil([&] { return error.has_value(); });
    EXPECT_EQ(error, "");
    const SceneObject* stall = World::Current().FindObject("stall");
    ASSERT_TRUE(stall);
    EXPECT_EQ(stall->GetScene()->Name(), "fair");
    EXPECT_EQ(WidthOf(*stall->Get<Image>()), 77);

    error.reset();
    // The guest belongs to what a Single load has to clear away, so its absence shows that the
    // world was replaced, whereas the Additive load before only added to it.
    SceneObject::Create("guest");
    World::Current().StartRoutine(Service<AssetBundleManager>().LoadLevelAsyncRequest(
        "fair", "fair", AssetBundlesClient::LoadSceneBundleMode::Single, [&](auto& load) { error = load.Error; }));
    PlayUntil([&] { return error.has_value(); });
    Play("frames 2");
    EXPECT_TRUE(World::Current().FindObject("stall"));
    EXPECT_FALSE(World::Current().FindObject("guest"));

    // The delay keeps this download under way while its manager is disposed of. The frames
    // afterwards would run into anything that a late answer still touched.
    Fault("basegame/android_etc/2/slow", R"("delay": 60)");
    Service<AssetBundleManager>().LoadAssetBundle("slow");
    Service<AssetBundleManager>().Dispose();
    AwaitedAnswer::WaitForAll(10);
    Play("frames 2");
}

class KeyedDownloadsTest : public DownloadsTest {
protected:
    static constexpr const char* kWinter = "content/production/winter.zip";

    // Stands in for a feature that wants content at the start. The list is read from the fixture,
    // so a test fills it before Open.
    struct Needs : Object, IContentDownloadRequester {
        std::vector<ContentKey> GetDownloadRequests(const std::string&) override { return AtTheStart; }
        std::vector<ContentKey> AtTheStart;
    };
    struct Watcher : IDownloadContentDelegate {
        bool AllowInteraction() const override { return false; }
        void OnDownloadStarted(float size) override { Megabytes = size; }
        void OnDownloadPaused() override {}
        void OnDownloadResumed() override {}
        void OnDownloadProgress(std::int64_t bytes, std::int64_t total) override {
            // Stays true once set. Both ends are excluded, as a report of nothing or of everything
            // would not prove progress.
            IsMidway |= 0 < bytes && bytes < total;
        }
        void OnDownloadFailed() override {}
        void OnDownloadComplete(DownloadResult) override {}

        float Megabytes = 0;
        bool IsMidway = false;
    };

    KeyedDownloadsTest() {
        // Size and hash are taken from the bytes that are served, so a test that later serves
        // altered bytes contradicts the catalog.
        const nlohmann::json winter = {{"location", "REMOTE_ENVIRONMENT/winter.zip"},
                                       {"size", _zip.size()},
                                       {"sha256", CryptographyUtils::SHA256(_zip)}};
        Serve(kWinter, _zip);
        Serve("content/production/catalog.json",
              R"({"assets": [{"keys": ["snow"], "bundle": "winter", "asset": "art/snow"}], "bundles": {"winter": )" +
                  winter.dump() + "}}");
        _config.RemoteCatalogName = "catalog.json";
        _config.DefaultLoadingTemplate = Resources::Require<Template>("Spinner");
        // The game gets pointers to members of this fixture, so it must not outlive them.
        BindToo([this](auto& container) {
            container.template Bind<IContentConfigProvider>().ToInstance(&_config);
            container.template Bind<IContentDownloadRequester>().ToInstance(&_needs);
        });
    }
    // Ends the game while _config and _needs still exist; they are destroyed only after this body.
    ~KeyedDownloadsTest() override { Quit(); }

    // A picture that has to be fetched shows the spinner as a child object meanwhile, and one that
    // is already local shows none. Tests read this from ChildCount.
    static Image& PutSnow() {
        return *Put("Image\nContentImage { previewSpriteReference: \"snow\", loadingSceneAwaitMode: WaitIfLocal, "
                    "spritePlaceholderSettings: { placeholderMode: Default } }")
                    .Get<Image>();
    }

    // 512 << 10 is 524288 bytes of noise, which the popup shows as 0.50 MB. It is a member so that
    // the constructor can serve and hash the same bytes that tests damage later.
    const std::string _zip = Picture("art/snow", 333, 512 << 10);
    ContentAssetsInstaller::StaticContentConfig _config;
    Needs _needs;
};

TEST_F(KeyedDownloadsTest, TheStartAnnouncesItsDownloadOnce) {
    _needs.AtTheStart = {KeyOf("snow")};
    Fault(kWinter, R"("rate": 1000000)");
    Open();
    PlayUntilShowing("(0.50 MB) needs to be downloaded");
    Showing("Content Download")->SetText(""); // or it would pass for the button
    Tap("Download");
    PlayUntil([&] { return Events("content.download_completed") == "1"; });

    // With the server refusing the bundle, the picture can come only from the first start's
    // download.
    Fault(kWinter, R"("status": 500)");
    Launch();
    const Image& image = PutSnow();
    // Checked before any frame is played: content that is already local must not even begin with a
    // spinner.
    EXPECT_EQ(image.Object().ChildCount(), 0u);
    PlayUntil([&] { return WidthOf(image) == 333; });
    // The second start finds its content in place and must not ask again, so the count stays at
    // one over both.
    EXPECT_EQ(Events("content.required_download_popup_shown"), "1");
}

TEST_F(KeyedDownloadsTest, TheStartsTimeLimitIsForTheDownloadAndNotForThePlayer) {
    _needs.AtTheStart = {KeyOf("snow")};
    // The rate is low enough that the download is still running when the time limit strikes.
    Fault(kWinter, R"("rate": 1000)");
    Open();
    PlayUntilShowing("needs to be downloaded");
    // Longer than the limit that is found below, yet with no answer from the player it must not
    // count.
    Play("background 100\nframes 30");
    ASSERT_TRUE(Showing("needs to be downloaded"));

    Showing("Content Download")->SetText(""); // or it would pass for the button
    Tap("Download");
    // After the tap 80 pass without a complaint and 20 more bring it, so the limit lies between
    // the two and began with the download.
    Play("background 80\nframes 30");
    EXPECT_FALSE(Showing("Connection"));
    Play("background 20");
    PlayUntilShowing("Connection");
}

TEST_F(KeyedDownloadsTest, ItShowsProgressAndCanBeCancelled) {
    Launch();
    Fault(kWinter, R"("rate": 10000)");
    const auto watcher = std::make_shared<Watcher>();
    const CancellationSource source;
    const auto download =
        Service<IContentAssetsService>().DownloadContent(std::vector{KeyOf("snow")}, source.Token(), watcher);
    // Asks for the same content without the token, so one request is still open after the
    // cancellation and End meets a running transfer.
    PutSnow();
    PlayUntil([&] { return watcher->IsMidway; });
    // 524288 bytes are 0.5 MB; the tolerance leaves room for the drawing and the packing.
    EXPECT_NEAR(watcher->Megabytes, 0.5, 0.01);
    source.Cancel();
    Play("frames 2");
    EXPECT_EQ(download.Result(), DownloadResult::Cancelled);
    End(); // in the midst of the transfer
}

TEST_F(KeyedDownloadsTest, ADamagedOrCutDownloadIsNotKeptAndTheNextOneShows) {
    Launch();
    const ExpectedLog damaged("is not the bundle that the catalog describes"), cut("Failed downloading");
    // The replaced bytes keep the length, so the catalog's size still fits and its hash does not.
    Serve(kWinter, std::string(_zip).replace(2000, 4, "oops"));
    const Image& image = PutSnow();
    // To be called right after a load has begun: the spinner must be there at first, and its
    // disappearance marks the end whether or not a picture came.
    const auto settle = [&] {
        EXPECT_EQ(image.Object().ChildCount(), 1u);
        PlayUntil([&] { return image.Object().ChildCount() == 0; });
        return WidthOf(image);
    };
    EXPECT_EQ(settle(), 0);

    Serve(kWinter, _zip);
    // The fault lasts for one request, so the last load below gets the whole file without further
    // ado.
    Fault(kWinter, R"("cut": 100000, "times": 1)");
    image.Get<ContentImage>()->AsyncLoad(KeyOf("snow"));
    EXPECT_EQ(settle(), 0);
    EXPECT_EQ(ContentCache().Size(), 0u);
    image.Get<ContentImage>()->AsyncLoad(KeyOf("snow"));
    EXPECT_EQ(settle(), 333);
}

TEST_F(DownloadsTest, TheOfflinePopupRestartsIntoAnOnlineSession) {
    server.Stop();
    Open();
    PlayUntil([] { return !FindByPath("wheel").empty(); });
    Settle();
    ASSERT_FALSE(IsOnline());
    server.Start();
    auto& connectivity = Service<Connectivity::IConnectivityWatcher>();
    // Asks for a reconnection in every round, since a single attempt may come before the server is
    // ready.
    PlayUntil([&] {
        connectivity.Reconnect();
        return connectivity.Connectivity() == Connectivity::ConnectivityStatus::Connected;
    });
    bool hasLoadedAgain = false;
    // Added after the first load, so only the load that the popup's restart causes can set the
    // flag.
    Service<AppEvents::IAppEvents>().GameWasLoaded().Add([&] { hasLoadedAgain = true; });
    ConfirmationPopupController::SpawnPopup([](auto& popup) { popup.SetOfflineWithRestartContent("events"); });
    Play("frames 60\ntap ConfirmationPopup/one/confirm");
    PlayUntil([&] { return hasLoadedAgain; });
    EXPECT_TRUE(IsOnline());
    // The event may reach the server later than the game is loaded, so it is awaited and not
    // checked once.
    PlayUntil([&] { return Events("game_restart.user") == "1"; });
}

TEST_F(DownloadsTest, TheGameSpeaksTheServersTexts) {
    br::protobuf::locale::LanguageFileData english;
    // Starts from the game's own English and changes one entry, so the served file is complete and
    // Atlas can come from nowhere else.
    ASSERT_TRUE(english.ParseFromString(Engine::ReadWholeFile("assets/localization/en.pb.bin").value()));
    for (auto& entry : *english.mutable_entries())
        if (entry.key() == "menu.map")
            entry.set_value("Atlas");
    Serve("deploy/lexmoor/mobile/localhost/en.pb.bin", english.SerializeAsString());
    Launch();
    PlayUntil([] { return Locale::LocalizeTextKey("menu.map").Localize() == "Atlas"; });
}

} // namespace
} // namespace Lexmoor
