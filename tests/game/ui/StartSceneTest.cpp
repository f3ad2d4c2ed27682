/*
 * Runs small start-up components and motion helpers inside a loaded game: logos that leave on a
 * condition, audio listeners, particle seeds, font materials by language, scrolling and shaking.
 * Each test calls Load first, builds its objects from template text with Make, and then plays
 * frames or seconds until the effect can be seen. Objects that are expected to vanish are held as
 * Ref, which turns false once they are destroyed.
 */
#include "game/ui/startup/ScreenSettings.h"
#include "game/ui/utils/LXMotions.h"
#include "tests/game/LoadedGameTest.h"

#include "framework/locale/ILocalizationManager.h"
#include "framework/ui/screens/Screens.h"

#include "engine/assets/Template.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/effects/ParticleEmitter.h"
#include "engine/ui/layout/GridLayout.h"

using namespace Lexmoor;

namespace {

class StartSceneTest : public Tests::LoadedGameTest {
protected:
    // Wraps the body into an object called made. The template is a temporary, while the instance
    // stays in the scene.
    static SceneObject& Make(const std::string& body) {
        return Template("made", "object made {\n" + body + "\n}").Instantiate();
    }
};

} // namespace

TEST_F(StartSceneTest, EachLogoStaysUntilWhatItWaitsFor) {
    Load();
    const Ref<SceneObject> untilScene = &Make("GameLoadStaticLogoController");
    const Ref<SceneObject> untilScreen = &Make("GameLoadStaticLogoController { destroyWhen: ScreenLoaded }");
    Play("frames 1");
    Make("ScreenToLoadOnStart { screen: \"widgets/popup\" }");
    PlayUntil([&] { return !untilScreen; });
    // The opened screen has removed the logo that waits for screens. The other has to outlast it,
    // or the wait for the scene further down would prove nothing.
    EXPECT_TRUE(untilScene);

    // The loader's scene is there before a neighbour's first frame.
    const Ref<SceneObject> neighbours = &Make(R"(
        object loader { SceneAdditiveLoader { mainGameScene: "intro" } }
        object logo { GameLoadStaticLogoController }
    )");
    // The loaded scene must take both logos, the one from before and the one made beside the
    // loader. The parent of the new logo is looked into on each poll, so it has to stay.
    PlayUntil([&] { return !untilScene && !neighbours->Find("logo"); });
}

TEST_F(StartSceneTest, TheNewestListenerStaysAndEmittersShareASeed) {
    Load();
    const Ref<SceneObject> older = &Make("SingletonAudioListener");
    // Made second, so this is the one that must survive; the order of these two lines decides the
    // test.
    const Ref<SceneObject> newer = &Make("SingletonAudioListener");
    const std::string emitter = "ParticleEmitter { sprite: \"effects/star\", rate: 5 }\n";
    SceneObject& effect =
        Make(emitter + "InheritSeed\nobject part {\n" + emitter + "}\nobject later {\nactive: false\n" + emitter + "}");
    Play("frames 2");
    EXPECT_TRUE(newer && !older);
    // This emitter was inactive when the others took their seed, and must have the same one on
    // waking up late.
    effect.Find("later")->SetActive(true);
    const auto emitters = effect.GetAllInChildren<ParticleEmitter>();
    EXPECT_EQ(emitters.at(0)->Seed(), emitters.at(1)->Seed());
    EXPECT_EQ(emitters.at(0)->Seed(), emitters.at(2)->Seed());
}

TEST_F(StartSceneTest, AMaterialFollowsTheInterfaceLanguage) {
    Load();
    const auto material = std::make_shared<FontMaterial>();
    // Put in place before the object is made, so that its path leads to this very material, which
    // the manager below changes.
    Resources::Override("test/material", material);
    const auto* text = Make("Text\nFontMaterialUser { material: \"test/material\" }").Get<Text>();
    // Creating the manager is enough to apply 1, the value outside the listed languages; 20 is for
    // "ar".
    const AdaptiveFontMaterialManager manager({"ar"}, {{material, 1, 20}}, FontMaterial::Property::LineSpacing);
    EXPECT_EQ(text->Style().lineSpacing, 1);

    Service<Locale::ILocalizationManager>().SelectLanguage("ar");
    PlayUntil([&] { return text->Style().lineSpacing == 20; });
}

TEST_F(StartSceneTest, AListRollsInByItsTopPadding) {
    Load();
    SceneObject& list = Make(R"(
        size: 200 100
        ScrollView { content: rows }
        object rows { GridLayout { padding: { top: 40 } } }
    )");
    const auto* grid = list.GetInChildren<GridLayout>();
    const float before = grid->GetPadding().top;
    LXUtils::ScrollUsingTopPadding(*list.Get<ScrollView>(), -60, 0.2f);
    PlayFor(0.1);
    // Halfway through the 0.2 seconds the padding lies strictly between 40 and -60. After 0.3
    // seconds it is exactly the target, without a rest from rounding.
    EXPECT_TRUE(grid->GetPadding().top < before && grid->GetPadding().top > -60);
    PlayFor(0.2);
    EXPECT_EQ(grid->GetPadding().top, -60);

    const Vector3 place = list.GetTransform().LocalPosition();
    LXUtils::DeltaUpdateLocalPosition(list, 3, -4);
    EXPECT_EQ(list.GetTransform().LocalPosition(), place + Vector3(3, -4, 0));
}

TEST_F(StartSceneTest, AShakeEndsWhereItBegan) {
    Load();
    SceneObject& tile = Make("position: 10 20");
    const Transform& place = tile.GetTransform();
    const Vector3 rest = place.Position();
    LXUtils::PlayShake(tile, WordData::WordDirection::VERTICAL, 2, 0.6f);
    Play("frames 6");
    // A vertical shake leaves x exactly as it was, while y is more than 1 away after six frames
    // and back to its start once the shake is over.
    EXPECT_EQ(place.Position().x, rest.x);
    EXPECT_GT(place.Position().y, rest.y + 1);
    Play("frames 40");
    EXPECT_NEAR(place.Position().y, rest.y, 0.001);
}
