/*
 * Checks the components that load a picture, texture or object by key and show it on a scene
 * object, with a placeholder in the meantime. Each test builds its object from template text, lets
 * it ask for content, and settles the open download with Deliver or Refuse. Shown then runs some
 * frames and turns what is visible into a short string, so expectations such as "30 ring" cover
 * the picture and the children together. Much depends on the order of requests and deliveries,
 * since overtaken loads, late placeholders and released handles are what the tests are about.
 */
#include "tests/framework/content/ContentTest.h"

#include "framework/content/components/ContentComponents.h"

namespace Brindle::ContentAssets {
namespace {

class ContentComponentsTest : public ContentTest {
protected:
    // The widths identify the pictures: snow 10, rain 20, blur 3, sun 30. The first three and the
    // objects banner, poster and dots have to be delivered, whereas sun and ring lie in the
    // package and are there at once.
    ContentComponentsTest() {
        Publish("snow", {{"snow.svg", Drawing(10)}});
        Publish("rain", {{"rain.svg", Drawing(20)}});
        Publish("blur", {{"blur.svg", Drawing(3)}});
        for (const std::string name : {"banner", "poster", "dots"})
            Publish(name, {{name + ".template", "object " + name + " {\n}"}});
        Package("sun.svg", Drawing(30));
        Package("ring.template", "object ring {\n}");
        // Gives the packaged picture a key too, so a component can ask for it in the same way as
        // for remote content.
        _catalog["assets"].push_back({{"keys", {"sun"}}, {"asset", "sun"}});
        Start();
        // This is what a placeholder mode of Default shows, seen in the tests as "spinner".
        Config().DefaultLoadingTemplate = std::make_shared<Template>("spinner", "object spinner {\n}");
    }

    // The body becomes the content of an object named "test", which lives on in the world after
    // the temporary template is gone.
    static SceneObject& Make(const std::string& body) {
        return Template("test", "object test {\n" + body + "\n}").Instantiate();
    }
    // The placeholder text is pasted right after "placeholderMode: ", so it may carry further
    // settings behind a comma, as the Resource and Custom cases do.
    static std::string ImageOf(const std::string& key, const std::string& placeholder,
                               const std::string& mode = "WaitIfLocal") {
        return "Image\nContentImage { previewSpriteReference: \"" + key + "\", loadingSceneAwaitMode: " + mode +
               ", spritePlaceholderSettings: { placeholderMode: " + placeholder + " } }";
    }
    static ContentImage& MakeImage(const std::string& key, const std::string& placeholder,
                                   const std::string& mode = "WaitIfLocal") {
        return *Make(ImageOf(key, placeholder, mode)).Get<ContentImage>();
    }

    /// The width of the picture, and the children.
    std::string Shown(const Component& content) {
        // Looking at the result moves time on, so anything that must happen before the next frames
        // has to precede the call.
        Frames();
        const auto* image = content.Get<Image>();
        std::string shown;
        // An enabled image without a sprite gives "blank" and a disabled one gives nothing, which
        // keeps an empty picture apart from a hidden one.
        if (image && image->IsEnabled())
            shown = image->GetSprite() ? std::to_string(static_cast<int>(image->GetSprite()->Size().x)) : "blank";
        // Children follow in order, with their names cut off at the first bracket; without a
        // bracket the whole name stays.
        for (const auto& child : content.Object().Children())
            shown += (shown.empty() ? "" : " ") + child->Name().substr(0, child->Name().find('('));
        return shown;
    }
};

TEST_F(ContentComponentsTest, OnlyWhatWaitsIfLocalShowsAPlaceholderAndTheSceneWaitsAsItIsTold) {
    auto &local = MakeImage("sun", "Default"), &remote = MakeImage("snow", "Default"),
         &free = MakeImage("snow", "Default", "NoWaiting"), &full = MakeImage("snow", "Default", "WaitFullLoading");
    EXPECT_TRUE(remote.IsInitialized() && free.IsInitialized());
    const CancellationSource patience;
    const auto scene = Content().AwaitContentAssetsInSceneLoading({}),
               limited = Content().AwaitContentAssetsInSceneLoading(patience.Token());
    // Only the wait that was given this token ends. The other one goes on until the snow has
    // arrived.
    patience.Cancel();
    EXPECT_EQ(Shown(local), "30");
    EXPECT_EQ(Shown(remote), "spinner");
    // This image does not wait, so it gets no placeholder and stays enabled without a sprite.
    EXPECT_EQ(Shown(free), "blank");
    EXPECT_TRUE(limited.IsCompleted());
    EXPECT_FALSE(scene.IsOver());

    Deliver("snow");
    for (const ContentImage* image : {&remote, &free, &full})
        EXPECT_EQ(Shown(*image), "10");
    EXPECT_TRUE(scene.IsCompleted());
}

TEST_F(ContentComponentsTest, AFailedLoadLeavesNothingAndCanBeTriedAgain) {
    auto& image = MakeImage("", "Default");
    auto& holder = *Make("ContentSceneObject { loadingSceneAwaitMode: WaitIfLocal, "
                         "placeholderSettings: { placeholderMode: Default } }")
                        .Get<ContentSceneObject>();
    const ContentKey snow = KeyOf("snow"), banner = KeyOf("banner");
    image.AsyncLoad(snow);
    holder.AsyncLoad(banner);
    // No "blank" appears beside the spinner, so the image itself is disabled while its placeholder
    // stands in for it.
    EXPECT_EQ(Shown(image) + Shown(holder), "spinnerspinner");
    Refuse("snow");
    Refuse("banner");
    // A refusal removes the placeholder as well and leaves the image disabled.
    EXPECT_EQ(Shown(image) + Shown(holder), "");

    // The same keys are requested again; a remembered failure would leave nothing to deliver.
    image.AsyncLoad(snow);
    holder.AsyncLoad(banner);
    Deliver("snow");
    Deliver("banner");
    EXPECT_EQ(Shown(image), "10");
    EXPECT_EQ(Shown(holder), "banner");
}

TEST_F(ContentComponentsTest, TheLastLoadWinsAlsoWhenItIsWhatWasShown) {
    auto& image = MakeImage("", "Default");
    const auto first = image.Load(KeyOf("rain")), second = image.Load(KeyOf("snow"));
    // The second load overtakes the first, whose task ends at once with a null handle instead of
    // waiting for the rain.
    EXPECT_EQ(first.Result(), nullptr);
    Deliver("snow");
    EXPECT_TRUE(second.Result()->Succeeded());

    image.AsyncLoad(KeyOf("rain"));
    EXPECT_EQ(Shown(image), "spinner");
    // Snow is still held from before, so going back to it needs no new handle and the result is
    // null. It must cancel the wish for rain all the same, or the delivery below would replace the
    // picture.
    EXPECT_EQ(image.Load(KeyOf("snow")).Result(), nullptr);
    Deliver("rain");
    EXPECT_EQ(Shown(image), "10");

    image.AsyncLoad(KeyOf("sun"));
    EXPECT_EQ(Shown(image), "30");
    // The handle of the snow stays valid until another picture has really taken its place, here
    // the sun.
    EXPECT_FALSE(second.Result()->Succeeded()) << "it is released";
}

TEST_F(ContentComponentsTest, WhileAnotherPictureIsDownloadedTheFormerOneIsGone) {
    // The columns are the first key, the waiting mode, what shows while the rain is being
    // downloaded, and what shows once the first key has loaded. The last row has no placeholder,
    // so its image is simply hidden.
    const std::tuple<std::string, std::string, const char*, const char*> cases[] = {
        {"snow", "WaitIfLocal", "spinner", "10"}, // the first one was downloaded, too
        {"sun", "WaitIfLocal", "spinner", "30"},
        {"sun", "NoWaiting", "", "30"}};
    std::vector<ContentImage*> rows;
    for (const auto& [key, mode, before, after] : cases)
        rows.push_back(&MakeImage(key, "Default", mode));
    Deliver("snow");
    for (size_t i = 0; i < rows.size(); ++i) {
        EXPECT_EQ(Shown(*rows[i]), std::get<3>(cases[i]));
        rows[i]->AsyncLoad(KeyOf("rain"));
        EXPECT_EQ(Shown(*rows[i]), std::get<2>(cases[i])) << i;
    }
    // This row returns to the sun before the rain arrives, so the delivery changes only the other
    // two: 20, 30 and 20.
    rows[1]->AsyncLoad(KeyOf("sun")); // scrolled back
    Deliver("rain");
    EXPECT_EQ(Shown(*rows[0]) + Shown(*rows[1]) + Shown(*rows[2]), "203020");
}

TEST_F(ContentComponentsTest, WhileAnotherObjectIsDownloadedOrCantBeHadTheFormerOneIsGone) {
    auto& row = *Make("ContentSceneObject { sceneObjectReference: \"banner\" }").Get<ContentSceneObject>();
    Deliver("banner");
    EXPECT_EQ(Shown(row), "banner");
    // The banner goes as soon as the poster is requested, not when it arrives, so a reused row
    // never shows the content of its former entry.
    row.AsyncLoad(KeyOf("poster"));
    EXPECT_EQ(Shown(row), "");
    Refuse("poster");
    EXPECT_EQ(Shown(row), "");
    // The banner comes back without a second delivery.
    row.AsyncLoad(KeyOf("banner")); // scrolled back
    EXPECT_EQ(Shown(row), "banner");
}

TEST_F(ContentComponentsTest, ALoadBeforeItsCreationTakesThePlaceOfTheTemplatesKey) {
    // The object starts inactive, so the component is not yet awake and asks for nothing. The key
    // given by code is kept until activation and then replaces the snow of the template, which is
    // never requested.
    SceneObject& object = Make("active: false\nRawImage\nContentTexture { runtimeSpriteReference: \"snow\" }");
    object.Get<ContentTexture>()->AsyncLoadTexture(AssetReference("rain"));
    EXPECT_THAT(Asked(), IsEmpty());
    object.SetActive(true);
    EXPECT_THAT(Asked(), ElementsAre("rain"));
    Deliver("rain");
    EXPECT_EQ(object.Get<RawImage>()->GetTexture()->Size().x, 20);
}

TEST_F(ContentComponentsTest, CopiesOfATemplateLoadTheirSubstitutesApartAndALateOneIsNotShown) {
    Template cell(
        "cell", "object cell {\n" +
                    ImageOf("snow", "Resource, placeholderResource: ContentPlaceholderSprite { reference: \"blur\" }") +
                    "\n}");
    const auto make = [&]() -> ContentImage& { return *cell.Instantiate().Get<ContentImage>(); };
    auto &one = make(), &other = make(), &leaving = make(), &fast = make();
    // Destroyed while its picture and its substitute are still on their way; the deliveries below
    // must cope with that.
    leaving.Object().Destroy();
    fast.AsyncLoad(KeyOf("rain"));
    // The rain arrives before the blur, so "fast" already shows its picture when the placeholder
    // comes and must keep it.
    Deliver("rain");
    Deliver("blur");
    EXPECT_EQ(Shown(one) + Shown(other), "33");
    EXPECT_EQ(Shown(fast), "20");

    // Watches the substitute without holding it. Once both copies show the snow, nothing may keep
    // the blur alive.
    const std::weak_ptr<Sprite> blur = one.Get<Image>()->GetSprite();
    Deliver("snow");
    EXPECT_EQ(Shown(one) + Shown(other), "1010");
    EXPECT_TRUE(blur.expired());
}

TEST_F(ContentComponentsTest, APlaceholderObjectFollowsItsSettingsAndNeverComesAfterTheAsset) {
    const std::string dots = "Custom, placeholderSceneObject: ContentSceneObjectPlaceholder { reference: \"dots\" }";
    auto &slow = MakeImage("snow", dots), &fast = MakeImage("rain", dots);
    // Here the asset comes before its own placeholder, so the dots must not appear beside the
    // rain.
    Deliver("rain");
    Deliver("dots");
    EXPECT_EQ(Shown(fast), "20");
    EXPECT_EQ(Shown(slow), "dots");

    // Watches the very object that stands in. Setting the same settings and asking for the same
    // key again must keep it rather than build a new one, which would restart whatever it shows.
    const Ref<SceneObject> shown = &slow.Object().Child(0);
    slow.SetPlaceHolderSettings(slow.PlaceholderSettings());
    slow.AsyncLoad(KeyOf("snow"));
    Frames();
    EXPECT_TRUE(shown);
    // Different settings take effect while the download is still running, and the old object is
    // replaced.
    slow.SetPlaceHolderSettings(
        {ResourcePlaceholderMode::Custom, std::make_shared<SceneObjectPlaceholder>(Resources::Load<Template>("ring"))});
    EXPECT_EQ(Shown(slow), "ring");
    slow.SetPlaceHolderSettings({.Mode = ResourcePlaceholderMode::Resource,
                                 .Resource = std::make_shared<PlaceholderSprite>(Resources::Load<Sprite>("sun"))});
    // A placeholder picture goes onto the image itself and leaves the placeholder object in place;
    // the arriving asset removes both.
    EXPECT_EQ(Shown(slow), "30 ring");
    Deliver("snow");
    EXPECT_EQ(Shown(slow), "10");
}

TEST_F(ContentComponentsTest, ChildrenAreClearedWhenTheModeSays) {
    // The columns are the clearing mode, the waiting mode, and what shows before and after the
    // delivery; "own" is the child that the template brings along. In the fourth row no
    // placeholder is shown, so the moment for clearing never comes and "own" stays.
    const std::tuple<std::string, std::string, const char*, const char*> cases[] = {
        {"NoClear", "WaitIfLocal", "own spinner", "own banner"},
        {"ClearBeforeLoading", "NoWaiting", "", "banner"},
        {"ClearOnShowPlaceholder", "WaitIfLocal", "spinner", "banner"},
        {"ClearOnShowPlaceholder", "NoWaiting", "own", "own banner"},
        {"ClearAfterLoading", "WaitIfLocal", "own spinner", "banner"}};
    std::vector<ContentSceneObject*> holders;
    for (const auto& [clearing, waiting, before, after] : cases) {
        holders.push_back(Make("ContentSceneObject { sceneObjectReference: \"banner\", clearChildrenMode: " + clearing +
                               ", loadingSceneAwaitMode: " + waiting +
                               ", placeholderSettings: { placeholderMode: Default } }\nobject own {\n}")
                              .Get<ContentSceneObject>());
        EXPECT_EQ(Shown(*holders.back()), before) << clearing;
    }
    Deliver("banner");
    for (size_t i = 0; i < holders.size(); ++i)
        EXPECT_EQ(Shown(*holders[i]), std::get<3>(cases[i])) << i;

    ContentSceneObject& holder = *holders[3];
    // The banner is already shown, so there is nothing to load and the result is empty.
    EXPECT_FALSE(holder.Load(KeyOf("banner")).Result());
    // The mode given here would clear the children only after a successful load, so the refusal
    // leaves both of them in place.
    holder.AsyncLoad(KeyOf("poster"), ClearChildrenMode::ClearAfterLoading);
    Refuse("poster");
    EXPECT_EQ(Shown(holder), "own banner");
    // Without a mode the holder's own one applies again. Had ClearAfterLoading stuck from the call
    // before, "own" would be gone at the end, but only the banner gives way.
    holder.AsyncLoad(KeyOf("poster"));
    holders[0]->AsyncLoad(KeyOf("poster"));
    // Destroyed while its poster is on the way, so the delivery must reach only the holder that is
    // left.
    holders[0]->Object().Destroy();
    Deliver("poster");
    EXPECT_EQ(Shown(holder), "own poster");
}

/// A new pair of component and asset, which vanishes in its own way.
class Stamp : public ContentResource<RawImage, Sprite> {
    // The key is chosen in code here instead of coming from a template, and nothing is requested
    // if loading was postponed.
    void AwakeComponent(bool loadingPostponed) override {
        if (!loadingPostponed)
            AsyncLoad(KeyOf("snow"));
    }
    void SetupResource(const std::shared_ptr<Sprite>& sprite) override {
        Target().SetTexture(sprite->GetTexture());
        // Restores the alpha that DisableComponent takes away; otherwise a picture loaded after
        // that would stay invisible.
        Target().SetColor(Color(1, 1, 1, 1));
    }
    // Hides by alpha alone and leaves the image enabled, which the test below tells apart from the
    // usual way of hiding.
    void DisableComponent() override { Target().SetColor(Color(1, 1, 1, 0)); }
};

TEST_F(ContentComponentsTest, AProgramAddsPairsOfItsOwn) {
    auto& stamp = Make("RawImage").Add<Stamp>();
    const auto& image = *stamp.Get<RawImage>();
    Deliver("snow");
    EXPECT_EQ(image.GetTexture()->Size().x, 10);
    // Cleaning up has to go through the overridden DisableComponent, hence the alpha of 0 on an
    // image that is still enabled.
    stamp.CleanUp();
    EXPECT_EQ(image.GetColor().a, 0);
    EXPECT_TRUE(image.IsEnabled());
}

TEST_F(ContentComponentsTest, WhatComesFromNoKeyTakesThePlaceOfWhatDoes) {
    auto& image = MakeImage("", "Default");
    const auto snow = image.Load(KeyOf("snow"));
    Deliver("snow");
    // A resource set directly has no handle of its own, but it still has to release the one it
    // displaces.
    image.SetResource(Resources::Load<Sprite>("sun"));
    EXPECT_EQ(Shown(image), "30");
    EXPECT_FALSE(snow.Result()->Succeeded()) << "it is released";
}

TEST_F(ContentComponentsTest, ATextureHasATextureInItsPlaceMeanwhile) {
    const auto& image = *Make(R"(RawImage
        ContentTexture {
            runtimeSpriteReference: "snow"
            loadingSceneAwaitMode: WaitIfLocal
            texturePlaceholderSettings: {
                placeholderMode: Resource
                placeholderResource: ContentPlaceholderTexture { reference: "blur" }
            }
        })")
                             .Get<RawImage>();
    // The substitute is published content itself, so it has to be delivered before it can stand
    // in: first width 3, then 10.
    Deliver("blur");
    EXPECT_EQ(image.GetTexture()->Size().x, 3);
    Deliver("snow");
    EXPECT_EQ(image.GetTexture()->Size().x, 10);
}

TEST_F(ContentComponentsTest, AnObjectsPlaceholderFollowsItsSettingsAndAPreviewStaysInTheEditor) {
    auto& holder = *Make("ContentSceneObject { sceneObjectReference: \"banner\", loadingSceneAwaitMode: WaitIfLocal, "
                         "placeholderSettings: { placeholderMode: Default } }")
                        .Get<ContentSceneObject>();
    EXPECT_EQ(Shown(holder), "spinner");
    // The change comes while the banner is still loading, so the ring replaces the spinner
    // straight away.
    holder.SetPlaceholderSettings(
        {PlaceholderMode::Custom, std::make_shared<SceneObjectPlaceholder>(Resources::Load<Template>("ring"))});
    EXPECT_EQ(Shown(holder), "ring");

    const auto& preview = *Make("Image\nContentImage { previewSpriteReference: \"snow\", loadPreviewAtRuntime: false }")
                               .Get<ContentImage>();
    // Only the holder has asked for something. The preview still knows its key, but with
    // loadPreviewAtRuntime off it does not load it.
    EXPECT_THAT(Asked(), ElementsAre("banner"));
    EXPECT_EQ(preview.KeyReference().RuntimeKey(), "snow");
    EXPECT_FALSE(preview.LoadReferenceAtRuntime());
}

TEST_F(ContentComponentsTest, CodeLoadsASpriteIntoAPlainImage) {
    using ImageContentExtensionMethods::LoadAsset;
    Image &image = *Make("Image").Get<Image>(), &leaving = *Make("Image").Get<Image>();
    // Has to exist before the call that logs. The name at its end is the one that Make gives its
    // objects.
    const ExpectedLog complaint("trying to load a null AssetIdentifier in sceneobject: test");
    LoadAsset(&image, nullptr);

    const auto snow = std::make_shared<AssetIdentifier>("snow");
    // Passes no callback, so a refusal has nobody to tell and must simply end; the load after it
    // starts afresh.
    LoadAsset(&image, snow, {}, nullptr, "profile");
    Refuse("snow");
    HandleOf<Sprite> handle;
    LoadAsset(&image, snow, [&](const auto& loaded) { handle = loaded; }, nullptr, "profile");
    // Its image is destroyed before the delivery, so this callback must not run and fails the test
    // if it does.
    LoadAsset(&leaving, snow, [](const auto&) { ADD_FAILURE(); });
    leaving.Object().Destroy();
    Deliver("snow");
    EXPECT_EQ(Shown(image), "10");
    // The load was made under "profile", so releasing that context also releases the handle that
    // the callback stored.
    Content().GetAssetLoaderContext("profile").Release();
    EXPECT_FALSE(handle->Succeeded());
}

} // namespace
} // namespace Brindle::ContentAssets
