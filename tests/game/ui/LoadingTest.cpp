// Pictures and figures on their way from a content server to the screen.

#include "game/ui/loading/SkeletalAnimationController.h"
#include "game/ui/loading/SkeletalLoader.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "tests/framework/backend/http/TestHttpServer.h"
#include "tests/framework/content/Drawing.h"
#include "tests/game/Fakes.h"
#include "tests/game/ui/KitTest.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/content/bundles/AssetBundleManager.h"

#include "engine/assets/language/DataAssetReader.h"
#include "engine/graphics/SpriteAtlas.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/effects/Figure.h"

namespace Lexmoor {
namespace {

using AssetBundlesClient::AssetBundle;
using AssetBundlesClient::BundleNameOf;
using Tests::ExpectedLog;

using Tests::Drawing;

// Runs the loaded game against a local HTTP server that plays the content server. Tests offer
// bundles on the server, which also lists them with the bundle manager, then load pictures or
// figures and play frames until the callbacks come. Widths serve as the identity of pictures: a
// result of 20 tells which drawing arrived.
class LoadingTest : public KitTest {
protected:
    void SetUp() override {
        // The game must be loaded first, as the new bindings are appended to its services and
        // apply to whoever asks afterwards.
        StartOffline();
        Rebind([this](Dependency::IBindingContainer& container) {
            container.Bind<Connectivity::IConnectivityWatcher>({}, kFirst).ToSingle<Tests::FakeConnectivity>();
            container.Bind<AssetBundleManager>({}, kFirst).ToSingle([this](auto&, AssetBundleManager& bundles) {
                // The address has to be in place before Setup is called on the manager.
                bundles.Data.IntegrationEndpoint.Url = _server.Url();
                bundles.Setup(EnvironmentType::Development);
            });
        });
    }
    // A test may call this again as a restart: the game loads anew, and the bindings to the test
    // server are not repeated.
    void StartOffline() {
        // The last test needs this switch, as it expects a memory warning to unload the bundles.
        GiveGlobals(R"({"memory_clean_enabled_on_memory_warning": true})");
        Open();
        // Opening replaces the screens, so the image has to be made again each time.
        _image = Put("object picture {\nImage\n}").Get<Image>();
    }

    static AssetBundleManager& Bundles() { return Service<AssetBundleManager>(); }
    static void List(const std::string& bundle, std::set<std::string> dependencies = {}) {
        // The version 2 must match the one in the path that Offer puts the file under.
        Bundles().AddAssetBundle({bundle, 2, std::move(dependencies), true});
    }
    void Offer(const std::string& bundle, Tests::TestHttpServer::File file, std::set<std::string> dependencies = {}) {
        _server.Put("/basegame/android_etc/2/" + bundle, std::move(file));
        List(bundle, std::move(dependencies));
    }
    static std::string Picture(const std::string& name, int width) {
        return AssetBundle::Pack({{name + ".svg", Drawing(width)}});
    }
    // The bundle name is derived from the picture's: "art/winter.sale" becomes
    // "art/winter_sale_png".
    void OfferPicture(const std::string& name, int width) { Offer(BundleNameOf(name, "_png"), {Picture(name, width)}); }
    // A figure takes three bundles: the picture, a text and the template. The template names the
    // picture, so its bundle lists the picture's as a dependency. The clip lasts 0.5 seconds,
    // which the waiting times in the tests rely on.
    void OfferFigure(const std::string& name, const std::string& clip) {
        OfferPicture(name, 8);
        Offer(name + "_txt", {AssetBundle::Pack({{name + ".txt", name}})});
        const std::string text =
            "object figure {\nFigure { picture: \"" + name + "\", clips: { name: \"" + clip + "\", length: 0.5 } }\n}";
        Offer(name + "_json", {AssetBundle::Pack({{name + ".template", text}})}, {name + "_png"});
    }

    /// The width of the picture that shows in the end; 0 after a failure.
    float Show(const std::string& path, const std::string& defaultPath = {}) {
        // Empty means that no callback has come yet, which keeps waiting apart from a failure's 0.
        std::optional<float> width;
        TextureLoadManager::LoadTexture(path, *_image,
                                        {.Spinner = ShowSpinner::TRUE,
                                         .OnSuccess = [&] { width = _image->GetSprite()->Size().x; },
                                         .OnError = [&] { width = 0; },
                                         .DefaultPath = defaultPath});
        PlayUntil([&] { return width.has_value(); });
        // The spinner must be gone after a failure as well as after a success.
        EXPECT_TRUE(FindByPath("picture/Spinner").empty());
        // With no answer at all the result is -1, which matches no expected width.
        return width.value_or(-1);
    }

    Tests::TestHttpServer _server;
    Ref<Image> _image;
};

TEST_F(LoadingTest, ANewerPictureIsDownloadedOnceAndThenShowsOffline) {
    OfferPicture("art/winter.sale", 20);
    EXPECT_EQ(Show("art/winter.sale"), 20);
    // Taking the requests also empties the record, so the check after the restart sees only new
    // ones.
    EXPECT_EQ(_server.TakeRequests().size(), 1u);

    StartOffline();
    // The restarted manager has to be told of the bundle again. Nothing is offered this time, so
    // the picture can only come from what the first download left on the device.
    List("art/winter_sale_png");
    EXPECT_EQ(Show("art/winter.sale"), 20);
    EXPECT_TRUE(_server.TakeRequests().empty());
}

TEST_F(LoadingTest, ADamagedOrCutDownloadShowsTheDefaultAndRecovers) {
    OfferPicture("usual", 10);
    const std::string whole = Picture("winter", 20);
    // Two ways to fail: a transfer that breaks off, and one that ends properly but lacks the first
    // 9 bytes of the bundle.
    const Tests::TestHttpServer::File failures[] = {{.body = whole, .isCut = true}, {.body = whole.substr(9)}};
    for (const auto& failure : failures) {
        const ExpectedLog log("Could not load winter, loading default usual");
        Offer("winter_png", failure);
        EXPECT_EQ(Show("winter", "usual"), 10);
        // Without a default the failure reaches OnError, hence 0.
        EXPECT_EQ(Show("winter"), 0);
    }
    // The same name and version, now intact: a failed attempt must not leave anything behind that
    // blocks a later one.
    OfferPicture("winter", 20);
    EXPECT_EQ(Show("winter", "usual"), 20);
}

TEST_F(LoadingTest, ABundleThatNoListNamesLoadsByItsVersion) {
    // Put on the server directly, since Offer would list it too. The loader is given the version 2
    // itself and can form the path without a list entry.
    _server.Put("/basegame/android_etc/2/unlisted_png", {Picture("unlisted", 20)});
    std::optional<float> width;
    const BundleLocalLoader<Sprite> loader(
        "unlisted", 2, "_png", [&](const auto& sprite) { width = sprite->Size().x; }, [&] { width = 0; });
    PlayUntil([&] { return width.has_value(); });
    EXPECT_EQ(width, 20);
}

TEST_F(LoadingTest, ANewRequestOrTheImagesEndCancelsTheRunningOne) {
    OfferPicture("usual", 10);
    Show("usual");
    // Starts a load that must be cancelled; its success callback fails the test.
    const auto begin = [this](const std::string& name) {
        OfferPicture(name, 20);
        TextureLoadManager::LoadTexture(name, *_image, {.OnSuccess = [] { ADD_FAILURE(); }});
    };
    const auto letArrive = [this](const std::string& name) {
        // Waits for the bundle and not for the image, because the download goes on after its
        // request is cancelled. The extra 0.1 seconds leave room for a callback that should not
        // come.
        PlayUntil([&] { return Bundles().IsAssetBundleLoaded(name + "_png"); });
        PlayFor(0.1);
    };

    begin("first");
    Show("usual"); // what it shows already
    letArrive("first");
    EXPECT_EQ(_image->GetSprite()->Name(), "usual");

    begin("second");
    // A picture from the game's own resources must cancel a running download just the same.
    TextureLoadManager::LoadTexture("icons/coin", *_image, {.FromResources = true});
    letArrive("second");
    EXPECT_EQ(_image->GetSprite()->Name(), "coin");

    begin("third");
    // Here the image itself disappears, and the arriving bundle must not reach for it.
    _image->Object().Destroy();
    letArrive("third");
}

TEST_F(LoadingTest, AnImageShowsWhatItWasGivenLast) {
    // Listed but not on the server, so the load fails.
    List("lost_png");
    EXPECT_EQ(Show("lost"), 0);
    TextureLoadManager::LoadTexture("icons/star", *_image, {.FromResources = true});
    EXPECT_TRUE(_image->IsEnabled()) << "after its first picture has failed";

    _image->SetEnabled(false); // its owner has nothing to show
    // Switching the object off and on must not enable an image that its owner has disabled.
    _image->Object().SetActive(false);
    _image->Object().SetActive(true);
    EXPECT_FALSE(_image->IsEnabled());

    OfferPicture("hare", 24);
    const auto atlas =
        std::dynamic_pointer_cast<SpriteAtlas>(ParseDataAsset("atlas", "SpriteAtlas { sprites: \"icons/coin\" }"));
    // Without an atlas the picture has to be downloaded, and until then the image stays disabled.
    TextureLoadManager::LoadTextureIfNoDefault("hare", *_image, nullptr);
    EXPECT_FALSE(_image->IsEnabled());
    // The atlas holds the coin, so it shows at once, without a frame in between, and is the
    // atlas's own sprite.
    TextureLoadManager::LoadTextureIfNoDefault("coin", *_image, atlas.get());
    EXPECT_TRUE(_image->IsEnabled());
    EXPECT_EQ(_image->GetSprite(), atlas->Find("coin"));
    // The atlas has no hare, so this falls back to the download, known by its width of 24.
    TextureLoadManager::LoadTextureIfNoDefault("hare", *_image, atlas.get());
    PlayUntil([&] { return _image->GetSprite()->Size().x == 24; });
}

TEST_F(LoadingTest, ASetWithoutAFigureOfItsOwnHoldsNothingUp) {
    // A set without a name counts as downloaded and starts no operation, so code that waits for
    // its assets goes straight on.
    EXPECT_TRUE(SkeletalAssetData().AreAllAssetsDownloaded());
    SkeletalAssetData().PreDownloadAssets(Bundles());
    EXPECT_EQ(Bundles().NumberOfInProgressOperations(), 0);
}

TEST_F(LoadingTest, AnImageThatIsGivenAnotherPictureShowsNeitherOldOneNorNoSpinner) {
    OfferPicture("usual", 10);
    Show("usual");
    OfferPicture("next", 20);
    // No frame passes between the rounds, so the second request meets the first one still running.
    // Both must clear the old picture at once.
    for (int i = 0; i < 2; ++i) {
        // This removes the spinner too, so the repeated request for the same picture has to bring
        // a new one.
        _image->Object().DestroyChildren(); // as a cell does that is filled again
        TextureLoadManager::ReplaceTexture("next", *_image, {.Spinner = ShowSpinner::TRUE});
        EXPECT_FALSE(_image->GetSprite());
    }
    Frame({});
    EXPECT_FALSE(FindByPath("picture/Spinner").empty());
    PlayUntil([&] { return _image->GetSprite() != nullptr; });
    // An empty path just clears the picture.
    TextureLoadManager::ReplaceTexture("", *_image);
    EXPECT_FALSE(_image->GetSprite());
}

TEST_F(LoadingTest, AFigureGivesWayToItsDefaultAndPlaysItsChain) {
    OfferFigure("owl", "blink");
    // The three fox bundles are listed but not offered, so loading the fox fails and the owl takes
    // its place.
    List("fox_json");
    List("fox_txt");
    List("fox_png");
    SceneObject& holder = Put("object holder {\nSkeletalLoader\nSkeletalAnimationController\n}");
    auto& animation = *holder.Get<SkeletalAnimationController>();
    std::string heard;
    // The chain is built when the figure is ready. The figure has no clip called "unknown", so
    // that step is passed over and "begun" comes without delay.
    animation.SetOnSkeletalAnimationReady([&] {
        heard += "ready ";
        animation.Play("test")
            .DoAnimation("unknown")
            .DoCallback([&] { heard += "begun "; })
            .DoAnimation("blink")
            .DoCallback([&] { heard += "over"; });
    });

    holder.Get<SkeletalLoader>()->LoadAsset(SkeletalAssetData::Named("fox"), SkeletalAssetData::Named("owl"));
    PlayUntil([&] { return !heard.empty(); });
    // After 0.3 of the clip's 0.5 seconds only the first callback has run; another 0.3 makes 0.6,
    // and the chain is over.
    PlayFor(0.3);
    EXPECT_EQ(heard, "ready begun ");
    EXPECT_EQ(holder.GetInChildren<Figure>()->Clip(), "blink");
    PlayFor(0.3);
    EXPECT_EQ(std::exchange(heard, {}), "ready begun over");

    // With the owl in memory, ready is heard inside the call itself. The chain's own callbacks
    // wait for a later frame, so nothing else is heard yet.
    holder.Get<SkeletalLoader>()->LoadAsset(SkeletalAssetData::Named("owl"), {});
    EXPECT_EQ(heard, "ready ") << "it is in memory";
    holder.Get<SkeletalLoader>()->LoadAsset(SkeletalAssetData::Named("fox"), SkeletalAssetData::Named("owl"));
    heard.clear();
    // The fox request just before is still open and is replaced by this one.
    holder.Get<SkeletalLoader>()->LoadAsset({}, SkeletalAssetData::Named("owl"));
    EXPECT_EQ(heard, "ready ") << "without a set of its own it is the default one";
    // Each new figure takes the place of the last, so they do not pile up under the holder.
    EXPECT_EQ(holder.ChildCount(), 1u);
}

TEST_F(LoadingTest, AFigureLoopsOnceItIsThereAndShown) {
    OfferFigure("owl", "blink");
    SceneObject& holder = Put("object holder {\nSkeletalLoader\nSkeletalAnimationController\n}");
    auto& animation = *holder.Get<SkeletalAnimationController>();
    // Asked for before there is a figure: the chain has to wait for it. The second argument makes
    // the clip loop, so it still plays after 1 second, twice its length.
    animation.Play("early").DoAnimation("blink", true);
    holder.Get<SkeletalLoader>()->LoadAsset(SkeletalAssetData::Named("owl"), {});
    PlayUntil([&] { return animation.IsSkeletalAnimationReady(); });
    PlayFor(1);
    EXPECT_TRUE(animation.GetFigure()->IsPlaying());

    animation.GetFigure()->Stop();
    holder.SetActive(false);
    bool isOver = false;
    // In an inactive holder the first clip is skipped instead of played, so the callback comes
    // within 2 frames and not after 0.5 seconds. The looping step is kept and starts once the
    // holder is shown.
    animation.Play("unseen").DoAnimation("blink").DoCallback([&] { isOver = true; }).DoAnimation("blink", true);
    Play("frames 2");
    EXPECT_TRUE(isOver) << "what nobody sees holds nothing up";
    holder.SetActive(true);
    PlayFor(1);
    EXPECT_TRUE(animation.GetFigure()->IsPlaying());
}

TEST_F(LoadingTest, EveryPackagedBundleOpensAndALackOfMemoryUnloadsThem) {
    StartOffline();
    std::vector<std::string> names;
    const AttrDic list = Json(Resources::Require<TextAsset>("local_bundle_data")->Text());
    // The names come from the list packaged with the game, so a bundle added there is covered
    // without a change here.
    for (const Attr& entry : list["local_bundle_data"].AsList())
        Bundles().LoadAssetBundle(names.emplace_back(entry.AsDic().GetValue("name").ToString()));
    // The loads run side by side; the results are checked when no operation is left.
    PlayUntil([] { return Bundles().NumberOfInProgressOperations() == 0; });
    for (const std::string& name : names)
        EXPECT_TRUE(Bundles().IsAssetBundleLoaded(name)) << name;

    Play("low-memory\nframes 2");
    EXPECT_TRUE(Bundles().GetLoadedAssetBundles().empty());
}

} // namespace
} // namespace Lexmoor
