/*
 * Checks the way from a key to a loaded asset: parsing identifiers and catalogs, choosing the
 * environment, verifying and caching bundles, and sharing handles and instances. The first tests
 * work on plain values. Those built on ContentLoadingTest start the service, ask for a key, answer
 * the request for its bundle and read the outcome as text. Calling Start again within a test
 * stands for the next run of the game, where the cache and the preferences remain.
 */
#include "tests/framework/content/ContentTest.h"

#include "framework/content/ContentAssetsEnvironmentManager.h"
#include "framework/content/loading/AssetsLoaderContext.h"

#include "engine/assets/TextAsset.h"
#include "engine/ui/canvas/Image.h"
#include "platform/SystemInfo.h"

namespace Brindle::ContentAssets {
namespace {

namespace fs = std::filesystem;

class ContentLoadingTest : public ContentTest {
protected:
    static Task<HandleOf<TextAsset>> Ask(const std::string& key) {
        return Content().Load<TextAsset>(KeyOf(key), CancellationToken());
    }
    // A failed load does not throw: the task ends with a handle that has not succeeded. Calling
    // Result is left until the task is over.
    static std::string TextOf(const Task<HandleOf<TextAsset>>& load) {
        if (!load.IsOver())
            return "waiting";
        return load.Result()->Succeeded() ? load.Result()->Asset()->Text() : "failed";
    }
    std::vector<fs::path> CachedFiles() const {
        std::vector<fs::path> files;
        // With the error code, a cache folder that does not exist gives an empty list instead of
        // an exception.
        std::error_code none;
        for (const auto& entry : fs::recursive_directory_iterator(_folder / "data/ContentCache", none))
            if (entry.is_regular_file())
                files.push_back(entry.path());
        return files;
    }
};

TEST(AssetIdentifier, SplitsAtTheLastBrackets) {
    // The columns are the text, the asset name, the sub-object name and the runtime key. The last
    // complete pair of brackets counts and what follows it is dropped, so "a[b]x" and "a[b][c"
    // both become "a[b]". Without such a pair the whole text is the asset name, as in "a]b[".
    const std::tuple<const char*, const char*, const char*, const char*> cases[] = {
        {"snow", "snow", "", "snow"},        {"icons[coin]", "icons", "coin", "icons[coin]"},
        {"a[b][c]", "a[b]", "c", "a[b][c]"}, {"a[b]x", "a", "b", "a[b]"},
        {"a[b][c", "a", "b", "a[b]"},        {"[x]", "", "x", "[x]"},
        {"a]b[", "a]b[", "", "a]b["}};
    for (const auto& [text, asset, subObject, name] : cases) {
        const AssetIdentifier identifier(text);
        EXPECT_EQ(identifier.AssetName(), asset) << text;
        EXPECT_EQ(identifier.SubObjectName(), subObject) << text;
        EXPECT_EQ(identifier.RuntimeKey(), name) << text;
        // A key is valid if its asset name is not empty, which makes "[x]" the one invalid case.
        EXPECT_EQ(identifier.RuntimeKeyIsValid(), *asset != '\0') << text;
    }
    AssetIdentifier renamed("icons[coin]");
    renamed.SetName("large");
    EXPECT_EQ(renamed.Name(), "large[coin]");
}

TEST(ContentKeys, KnowWhatTheyMayLeadTo) {
    World world;
    SceneObject &banner = SceneObject::Create("banner"), &plain = SceneObject::Create("plain");
    banner.Add<Image>();
    const ComponentReference<Image> key("banner");
    EXPECT_TRUE(key.ValidateAsset(&banner));
    // Refused are an object without an Image, the Image component itself and a mere text, even one
    // equal to the key's name.
    EXPECT_FALSE(key.ValidateAsset(&plain) || key.ValidateAsset(banner.Get<Image>()) || key.ValidateAsset("banner"));

    using ContentExtensions::IsNullOrEmpty;
    const AssetReference none, snow("snow");
    const AssetIdentifier onlyPart("[x]");
    EXPECT_TRUE(IsNullOrEmpty(nullptr) && IsNullOrEmpty(&none) && IsNullOrEmpty(&onlyPart));
    EXPECT_FALSE(IsNullOrEmpty(&snow));
}

TEST(AssetIdentifier, IsATextInJson) {
    const Json::JsonSerializer serializer;
    auto identifier = serializer.DeserializeText<AssetIdentifier>(R"("icons[coin]!")");
    EXPECT_EQ(serializer.SerializeToToken(identifier), "icons[coin]");
    // A null token empties an identifier that already had a value, whereas a number is refused
    // with an exception.
    serializer.Populate(Json::ParseToken("null"), identifier);
    EXPECT_EQ(identifier.Name(), "");
    EXPECT_THAT([&] { serializer.Populate(Json::ParseToken("7"), identifier); },
                testing::ThrowsMessage<JsonException>(testing::HasSubstr("Unexpected TokenType Integer!")));
    EXPECT_EQ(serializer.DeserializeText<std::vector<AssetIdentifier>>(R"(["a[b]"])").at(0).SubObjectName(), "b");
}

TEST(Catalog, RefusesWhatIsNotWhole) {
    const std::string hash = R"("sha256": ")" + std::string(64, 'A') + '"';
    const auto with = [](const std::string& bundle) {
        return R"({"assets": [{"keys": ["k"], "bundle": "b", "asset": "a"}], "bundles": {"b": {"location": "x", )" +
               bundle + "}}}";
    };
    // The bundle names itself as its dependency. Locate must still come to an end and list it
    // once, and the hash written in capitals comes back in small letters.
    const auto circle = Catalog::Parse(with(hash + R"(, "size": 3, "dependencies": ["b"])")).Locate("k");
    ASSERT_EQ(circle.at(0).Bundles.size(), 1u);
    EXPECT_EQ(circle[0].Bundles[0].Sha256, std::string(64, 'a'));

    // Each text lacks or spoils one thing, such as the size, the hash or a bundle that is referred
    // to. The size 134217729 is one byte more than 128 * 1048576, and 1e99 fits no 64-bit integer.
    for (const std::string& json :
         {std::string("<html>"), std::string("{}"), std::string("[]"), with(hash), with(R"("size": 3)"),
          with(hash + R"(, "size": -3)"), with(hash + R"(, "size": 1e99)"), with(hash + R"(, "size": 134217729)"),
          with(R"("size": 3, "sha256": "../../x")"), with(hash + R"(, "size": 3, "dependencies": ["c"])"),
          std::string(R"({"assets": [{"keys": ["k"], "bundle": "b", "asset": "a"}]})")})
        EXPECT_THROW(Catalog::Parse(json), InvalidDataException) << json;
}

TEST_F(ContentLoadingTest, ALinkChoosesTheEnvironmentForGood) {
    const auto url = [] {
        return Service<IResourceLocationTransformer>().Handle("REMOTE_ENVIRONMENT/a?b=REMOTE_ENVIRONMENT");
    };
    const auto open = [this](const char* link) { _appEvents->TriggerAppSource({link, false}); };
    Start();
    // None of these links changes the environment: the host must be "contentassets" without a
    // path, and the parameter must name a known environment.
    for (const char* other :
         {"", "game://other?environment=integration", "game://contentassets/x?environment=integration",
          "game://contentassets", "game://contentassets?environment=", "game://contentassets?environment=staging"})
        open(other);
    EXPECT_EQ(url(), "https://live/a?b=https://live");

    open("game://contentassets?x=1&environment=integration");
    // An unknown name leaves the earlier choice in place, and that choice outlasts the restart
    // below.
    open("game://contentassets?environment=staging");
    _appEvents->TriggerGameWillRestart();
    Start();
    EXPECT_EQ(url(), "https://test/a?b=https://test");
    open("game://contentassets?environment=production");
    EXPECT_EQ(url(), "https://live/a?b=https://live");

    // A stored number that stands for no environment does not stop Start. The exception comes out
    // when a catalog is loaded.
    Preferences::SetInteger("addr_env", 7);
    Start();
    EXPECT_THROW(Content().LoadCatalog({}).Result(), ArgumentOutOfRangeException);
}

TEST_F(ContentLoadingTest, TheRemoteCatalogComesFirstAtEveryStart) {
    Package("old.txt", "packaged");
    // The entry names no bundle, so the asset comes from the package and no request is needed.
    _catalog["assets"].push_back({{"keys", {"news"}}, {"asset", "old"}});
    Start();
    EXPECT_TRUE(Content().LoadCatalog({}).Result());
    EXPECT_THAT(Asked(), IsEmpty());
    const auto packaged = Ask("news");
    Frames();
    EXPECT_EQ(TextOf(packaged), "packaged");

    Config().RemoteCatalogName = "catalog.json";
    for (const std::string text : {"first", "second"}) {
        // Both rounds publish the key "news" with another text. After ReverseCatalogs the remote
        // catalog answers for it before the packaged one, and the second remote catalog before the
        // first.
        _catalog["assets"].clear();
        Publish("news", {{"news.txt", text}});
        const auto catalog = Content().LoadCatalog({});
        Answer("catalog.json", _catalog.dump());
        EXPECT_TRUE(catalog.Result());
        Content().ReverseCatalogs();
        const auto load = Ask("news");
        Deliver("news");
        EXPECT_EQ(TextOf(load), text);
    }
    // The bundle of the first round is no longer in the cache once the second has taken its place.
    EXPECT_EQ(CachedFiles().size(), 1u);

    const ExpectedLog damage("The catalog is damaged");
    const auto damaged = Content().LoadCatalog({});
    Answer("catalog.json", "{\"assets\": [");
    // A damaged catalog gives false and a log entry, while a cancelled load below ends as a
    // cancelled task.
    EXPECT_FALSE(damaged.Result());
    const CancellationSource patience;
    const auto slow = Content().LoadCatalog(patience.Token());
    patience.Cancel();
    EXPECT_TRUE(slow.IsCancelled());
}

TEST_F(ContentLoadingTest, TheGameGoesOnWithoutAPackagedCatalog) {
    // This makes the catalog a JSON text instead of an object. Start logs the failure and returns,
    // and later loads fail like those of unknown keys.
    _catalog = "damaged";
    const ExpectedLog damage("The catalog is damaged"), failure("Failed to initialize ContentAssets Service");
    Start();
    const ExpectedLog unknown("No catalog has the key 'a'");
    EXPECT_EQ(TextOf(Ask("a")), "failed");
}

TEST_F(ContentLoadingTest, TheConfigurationIsTheInstallersOrTheGames) {
    _installer->Settings.UseStaticContentConfiguration = false;
    {
        const ExpectedLog failure("Missing dependency Brindle.ContentAssets.IContentConfigProvider");
        EXPECT_THROW(Start(), Exception);
    }
    ContentAssetsInstaller::StaticContentConfig own;
    own.RemoteCatalogName = "own.json";
    // The container gets the address of a local object, which is why End is called before the test
    // returns.
    Start([&](auto& container) { container.template Bind<IContentConfigProvider>().ToInstance(&own); });
    Content().LoadCatalog({}).Forget();
    EXPECT_THAT(Asked(), ElementsAre("own.json"));
    End();
}

TEST_F(ContentLoadingTest, ATransformerMayRedirectPackagedAssets) {
    struct : Object, IResourceLocationTransformer {
        std::optional<std::string> Handle(const std::string& id) const override {
            // An empty optional means that this transformer leaves the id as it is.
            return id == "old" ? std::optional<std::string>("new") : std::nullopt;
        }
    } redirection;
    for (const char* name : {"old", "new"})
        Package(std::string(name) + ".txt", name);
    _catalog["assets"].push_back({{"keys", {"news"}}, {"asset", "old"}});
    Start([&](auto& container) { container.template Bind<IResourceLocationTransformer>().ToInstance(&redirection); });
    const auto news = Ask("news");
    Frames();
    EXPECT_EQ(TextOf(news), "new");
    End();
}

TEST_F(ContentLoadingTest, OnlyTheBundleThatTheCatalogDescribesIsOpenedOrKept) {
    PublishTexts({"a", "b"});
    Start();
    // Both bundles must be equally long, so that the first wrong answer can be told from the right
    // one by its hash alone. The other two answers are too short and one byte too long.
    ASSERT_EQ(SizeOf("a"), SizeOf("b"));
    for (const std::string& wrong : {_zips["b"], _zips["a"].substr(0, 40), _zips["a"] + " "}) {
        const ExpectedLog refusal("is not the bundle that the catalog describes");
        const auto load = Ask("a");
        Answer("a", wrong);
        EXPECT_EQ(TextOf(load), "failed");
        EXPECT_THAT(CachedFiles(), IsEmpty());
    }
    // Two loads under way at the same time share one request and end with the same asset object.
    const auto one = Ask("a"), other = Ask("a");
    Deliver("a");
    EXPECT_EQ(TextOf(one), "text of a");
    EXPECT_EQ(one.Result()->Asset(), other.Result()->Asset());

    Start();
    const auto cached = Ask("a");
    EXPECT_THAT(Asked(), IsEmpty());
    EXPECT_EQ(TextOf(cached), "text of a");

    // The file keeps its name and length but has the content of "b". The next run has to notice
    // this and fetch "a" again rather than open it.
    WriteWholeFile(CachedFiles().at(0), _zips["b"]);
    Start();
    const auto again = Ask("a");
    Deliver("a");
    EXPECT_EQ(TextOf(again), "text of a");
}

TEST_F(ContentLoadingTest, ALocationIsNeverAFile) {
    PublishTexts({"a"});
    Package("a.zip", _zips["a"]);
    for (const std::string& location : {"file://" + _folder.Path() + "/package/a.zip", _folder / "package/a.zip"}) {
        _catalog["bundles"]["a"]["location"] = location;
        Start();
        const ExpectedLog refusal("is no http or https address");
        const auto load = Ask("a");
        EXPECT_THAT(Asked(), IsEmpty());
        EXPECT_EQ(TextOf(load), "failed");
    }
}

TEST_F(ContentLoadingTest, FailuresAreLoggedButForThoseOfTheConnectionOnceTheGameHasLoaded) {
    PublishTexts({"a"});
    Config().DisableConnectionErrorLogs = true;
    Start();
    // The refusal before the game has loaded and the status 503 after it have no ExpectedLog,
    // while the unknown key and the wrong type further down do.
    Ask("a");
    Refuse("a");
    _appEvents->TriggerGameWasLoaded();
    Ask("a");
    Answer("a", "", 503);

    const ExpectedLog unknown("No catalog has the key 'b'"),
        wrongKind("[ContentAssetsService] The key 'a' leads to no");
    EXPECT_EQ(TextOf(Ask("b")), "failed");
    const auto sprite = Content().Load<Sprite>(KeyOf("a"), CancellationToken());
    Deliver("a");
    EXPECT_FALSE(sprite.Result()->Succeeded());
}

TEST_F(ContentLoadingTest, WhatNobodyNeedsExpires) {
    PublishTexts({"used", "needed", "unused"});
    Start();
    std::int64_t size = 0;
    for (const char* name : {"used", "needed", "unused"}) {
        Ask(name);
        Deliver(name);
        size += SizeOf(name);
    }
    EXPECT_EQ(SystemInfo::Current().assetCacheSize(), static_cast<std::uint64_t>(size));
    // Makes the files 151 days old, so that they count as expired unless the next run uses them.
    for (const fs::path& file : CachedFiles())
        fs::last_write_time(file, fs::file_time_type::clock::now() - std::chrono::days(151));
    Start();
    // Loading and downloading both count as use, even when the bundle is already cached. "unused"
    // is not touched in this run and is gone after the game has loaded.
    Ask("used");
    Content().DownloadContent({KeyOf("needed")}, {}, nullptr); // as the start does
    Frames();
    _appEvents->TriggerGameWasLoaded();
    Frames();
    EXPECT_EQ(Missing("used"), 0);
    EXPECT_EQ(Missing("needed"), 0);
    EXPECT_EQ(Missing("unused"), SizeOf("unused"));
}

TEST_F(ContentLoadingTest, WhatMayWaitForEverStays) {
    PublishTexts({"old"});
    Start();
    Ask("old");
    Deliver("old");
    Start();
    // 99'999 days are about 273 years. Signed 64-bit nanoseconds reach about 292 years to either
    // side of their epoch, so subtracting such an age from a time can overflow. Nothing uses "old"
    // in this run, so its age alone decides.
    Config().CacheExpirationDays = 99'999;
    _appEvents->TriggerGameWasLoaded();
    Frames();
    EXPECT_EQ(Missing("old"), 0);
}

TEST_F(ContentLoadingTest, AContextHoldsOneHandleForEachKeyObject) {
    PublishTexts({"a"});
    _catalog["assets"][0]["keys"].push_back("alias");
    Start();
    auto& context = dynamic_cast<AssetsLoaderContext&>(Content().GetAssetLoaderContext("shop"));
    EXPECT_EQ(&Content().GetAssetLoaderContext("shop"), &context);
    EXPECT_NE(&Content().GetAssetLoaderContext(""), &Content().GetAssetLoaderContext(""));

    // The texts are equal but the key objects differ. A context tells handles apart by the object,
    // so loading "key" twice gives one handle and "twin" gets its own.
    const ContentKey key = KeyOf("alias"), twin = KeyOf("alias");
    int completed = 0;
    const auto load = [&](const ContentKey& wanted) {
        return context.Load<TextAsset>(wanted, [&](const auto& handle) { completed += handle->Succeeded(); });
    };
    const auto first = load(key), second = load(key), third = load(twin);
    EXPECT_EQ(first, second);
    EXPECT_NE(first, third);
    // Loading the same key object again does not raise the count, so a single Release gives the
    // handle up.
    EXPECT_EQ(first->RefCount(), 1);
    EXPECT_EQ(first->ToString(), "alias [$a]");
    EXPECT_THAT([&] { context.Load<Sprite>(key, CancellationToken()).Result(); },
                testing::ThrowsMessage<InvalidOperationException>(testing::HasSubstr("Incompatible handles of type")));
    Deliver("a");
    // The callback runs for each of the three loads, although two of them share a handle.
    EXPECT_EQ(completed, 3);

    // A weak pointer, since a shared one would keep the asset alive and spoil the last check.
    const std::weak_ptr<TextAsset> asset = first->Asset();
    first->Release();
    EXPECT_FALSE(context.ContainsHandleKey(key));
    const auto anew = load(key);
    // The old handle was released before. Releasing it again must not remove the new handle that
    // the context now holds for the same key.
    first->Release();
    // The handle of "twin" still holds the asset, so this load needs no further delivery.
    EXPECT_TRUE(anew->Succeeded()) << "what is in memory is there at once";
    EXPECT_TRUE(context.ContainsHandleKey(key));

    context.Release();
    EXPECT_FALSE(context.ContainsHandleKey(twin));
    EXPECT_FALSE(third->Succeeded());
    EXPECT_TRUE(asset.expired());
}

TEST_F(ContentLoadingTest, TheManagerKnowsItsContextsAndWhichOfThemHoldAKey) {
    PublishTexts({"a"});
    Start();
    AssetsLoaderContextManager contexts(Service<ContentSystem>());
    AssetsLoaderContext &nameless = contexts.GetOrCreateContext(""), &shop = contexts.GetOrCreateContext("shop"),
                        &map = contexts.GetOrCreateContext("map");
    // The named contexts come sorted by name, not in the order of their creation, with the default
    // one first and the nameless one last.
    EXPECT_THAT(contexts.Contexts(), ElementsAre(&contexts.DefaultManagedContext, &map, &shop, &nameless));

    const ContentKey key = KeyOf("a");
    shop.Load<TextAsset>(key, CancellationToken());
    AssetsLoaderContext* holder = nullptr;
    // The context that is asked about may hold the key itself. For "map" the check fails, and the
    // last argument then points to "shop", which holds it.
    EXPECT_TRUE(contexts.ValidateUniqueKey(key, shop, holder));
    EXPECT_FALSE(contexts.ValidateUniqueKey(key, map, holder));
    EXPECT_EQ(holder, &shop);
}

TEST_F(ContentLoadingTest, ACancelledLoadTakesBackOnlyItself) {
    PublishTexts({"a"});
    Start();
    auto& context = dynamic_cast<AssetsLoaderContext&>(Content().GetAssetLoaderContext("shop"));
    const ContentKey lonely = KeyOf("a"), shared = KeyOf("a");
    const CancellationSource source;
    const auto one = context.Load<TextAsset>(lonely, source.Token()),
               other = context.Load<TextAsset>(shared, source.Token()),
               patient = context.Load<TextAsset>(shared, CancellationToken());
    // Cancelling drops the handle of "lonely", which nobody else waits for. The handle of "shared"
    // must stay because the third load, with another token, still needs it.
    source.Cancel();
    EXPECT_TRUE(one.IsCancelled() && other.IsCancelled());
    EXPECT_FALSE(context.ContainsHandleKey(lonely));
    Deliver("a");
    EXPECT_EQ(TextOf(patient), "text of a");
}

TEST_F(ContentLoadingTest, AnInstanceHasItsDependenciesAndKeepsThemUntilItGoes) {
    Publish("art", {{"art/snow.svg", Drawing(12)}, {"art.asset", R"(SpriteAtlas { sprites: ["art/snow"] })"}});
    Publish("banner", {{"banner.template", "object banner {\n position: 5 0\n Image { sprite: \"art/snow\" }\n}"}},
            {"art"});
    Start();
    // What is missing for "banner" includes the bundle it depends on.
    EXPECT_EQ(Missing("banner"), SizeOf("art") + SizeOf("banner"));
    SceneObject &parent = SceneObject::Create("parent"), &leaving = SceneObject::Create("leaving");
    parent.GetTransform().SetLocalPosition({100, 0, 0});
    const CancellationSource source;
    const auto kept = Content().Instantiate(KeyOf("banner"), &parent, {}),
               posed = Content().Instantiate(KeyOf("banner"), {0, 7, 0}, 90, &parent, {}),
               cancelled = Content().Instantiate(KeyOf("banner"), &parent, source.Token()),
               orphan = Content().Instantiate(KeyOf("banner"), &leaving, {});
    source.Cancel();
    // The parent goes while the bundles are still on their way. That instance and the cancelled
    // one end as null without an exception, and neither appears among the children of "parent".
    leaving.Destroy();
    Deliver("banner");
    Deliver("art");
    EXPECT_FALSE(cancelled.Result() || orphan.Result());
    ASSERT_EQ(parent.ChildCount(), 2u);
    // The template's position of 5 is kept and not shifted by the parent's 100.
    EXPECT_FLOAT_EQ(kept.Result()->GetTransform().Position().x, 5);
    EXPECT_FLOAT_EQ(posed.Result()->GetTransform().Position().y, 7);

    auto part = Content().Load<Sprite>(std::make_shared<AssetIdentifier>("art[snow]"), CancellationToken()).Result();
    const std::weak_ptr<Sprite> snow = part->Asset();
    // The sprite loaded by its sub-object key is the very object that the instance shows, not a
    // second copy.
    EXPECT_EQ(snow.lock(), kept.Result()->Get<Image>()->GetSprite());
    part->Release();
    // With the separate handle released, the instances are the last to hold the sprite. It must be
    // gone once they are destroyed and frames have passed.
    parent.Destroy();
    Frames();
    EXPECT_TRUE(snow.expired());
}

} // namespace
} // namespace Brindle::ContentAssets
