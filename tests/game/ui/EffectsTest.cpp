/*
 * Checks the small visual components one by one: scalers, resizers, effects, pulses, links and a
 * popup that can refuse to close. Each test puts an object described in template text on the empty
 * screen, changes something or plays some frames, and reads the resulting scale, size, layer or
 * stack. Frames matter here, because several components do their work in a later frame and not in
 * the call that sets them up.
 */
#include "game/ui/buttons/ButtonEffects.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/parts/Scalers.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/PopupBehaviours.h"
#include "tests/game/ui/KitTest.h"

#include "engine/assets/Registry.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/effects/ParticleEmitter.h"
#include "engine/ui/layout/LayoutElement.h"

#include <gmock/gmock.h>

namespace Lexmoor {
namespace {

using EffectsTest = KitTest;

float ScaleOf(const SceneObject& object) { return object.GetTransform().LocalScale().x; }

// The reference is 400 by 200. BOTH takes the smaller ratio: 100 by 400 gives 0.25 and 2, so 0.25.
// HEIGHT gives 400 / 200 = 2, which onlyScaleDown caps at 1. WIDTH gives 200 / 400 = 0.5, and
// keepRectTransformHeight then stretches the rectangle to 400 / 0.5 = 800, so that it still covers
// 400 once scaled.
TEST_F(EffectsTest, AnObjectScalesWithItsRectangle) {
    const std::tuple<const char*, const char*, float, float> cases[] = {
        {"200 100", "scaleBy: BOTH", 0.5f, 100},
        {"100 400", "scaleBy: BOTH", 0.25f, 400},
        {"200 400", "scaleBy: HEIGHT", 2, 400},
        {"200 400", "scaleBy: HEIGHT, onlyScaleDown: true", 1, 400},
        {"200 400", "scaleBy: WIDTH, keepRectTransformHeight: true", 0.5f, 800}};
    for (const auto& [size, settings, scale, height] : cases) {
        SceneObject& box =
            Put(std::string("object box {\nsize: ") + size +
                "\nObjectPreserveAspectRatioScaler { refScale: 1, refSize: 400 200, " + settings + " }\n}");
        box.Get<ObjectPreserveAspectRatioScaler>()->UpdateSize(); // a second time changes nothing
        EXPECT_FLOAT_EQ(ScaleOf(box), scale) << settings;
        EXPECT_FLOAT_EQ(box.GetTransform().GetRect().Size().y, height) << settings;
    }

    // A menu that just keeps the callback the scaler hands it, so that the test can turn the pages
    // itself.
    struct Pages : Component, IPagedMenu {
        Callback<int> Select;
        void ListenToPages(Callback<int> onSelected) override { Select = std::move(onSelected); }
    };
    // Has to come before the template below, which names the component in its text.
    Registry::Current().Add<Pages>("Pages");
    SceneObject& menu = Put(R"(object menu {
        Pages
        object box {
            size: 200 100
            ObjectPreserveAspectRatioScaler {
                refScale: 1, refSize: 400 200, portraitMenu: root, page: 1, applyScaleToOtherObjects: shadow
            }
        }
        object shadow
    })");
    EXPECT_FLOAT_EQ(ScaleOf(*menu.Find("shadow")), 0.5f);
    // Undoes the scale by hand. Page 0 must leave it at 1, as the box belongs to page 1; choosing
    // page 1 brings back 0.5.
    menu.Find("box")->GetTransform().SetLocalScale(1);
    menu.Get<Pages>()->Select(0);
    EXPECT_FLOAT_EQ(ScaleOf(*menu.Find("box")), 1) << "another page";
    menu.Get<Pages>()->Select(1);
    EXPECT_FLOAT_EQ(ScaleOf(*menu.Find("box")), 0.5f);

    SceneObject& card = Put("object card {\nsize: 200 100\nLayoutElement\nLayoutGroupPreserveRatio\n}");
    card.GetTransform().SetSize({600, 100});
    Play("frames 2");
    // The card starts as 200 by 100, a ratio of 2, so a width of 600 asks for a height of 300.
    EXPECT_FLOAT_EQ(card.Get<LayoutElement>()->MinHeight(), 300);
}

TEST_F(EffectsTest, ARectangleFollowsAnother) {
    SceneObject& page = Put(R"(object page {
        anchor: stretch
        object panel {
            anchor: bottom-right
            position: -10 20
            size: 300 200
        }
        object shadow { UiElementResizer { referenceSize: panel } }
    })");
    const Transform& panel = page.Find("panel")->GetTransform();
    const Transform& shadow = page.Find("shadow")->GetTransform();
    // The first width is the one the panel has already, the second a real change, so the shadow
    // must match at the start and also follow later.
    for (const float width : {300.0f, 500.0f}) {
        page.Find("panel")->GetTransform().SetSizeDelta({width, 200});
        Play("frames 2");
        EXPECT_EQ(shadow.SizeDelta(), panel.SizeDelta());
        EXPECT_EQ(shadow.AnchorMax(), panel.AnchorMax());
        EXPECT_EQ(shadow.AnchoredPosition(), panel.AnchoredPosition());
    }
}

TEST_F(EffectsTest, SmallHelpersDoTheirOneThing) {
    SceneObject& dialog = Put(R"(object dialog {
        CanvasGroup
        ResetAlphaComponent { alphaToReset: 0.25 }
        ResetScaleComponent
        object inner {
            active: false
            object label {
                active: false
            }
        }
    })");
    // Switching the dialog off is what triggers both resets: the alpha goes to 0.25 and the scale,
    // with no value given, to 0.
    dialog.SetActive(false);
    EXPECT_EQ(dialog.Get<CanvasGroup>()->Alpha(), 0.25f);
    EXPECT_EQ(ScaleOf(dialog), 0);
    SceneObject& label = dialog.Child(0).Child(0);
    // The label, its parent and the dialog are all inactive by now. An object is active in the
    // hierarchy only if its ancestors are too, so switching on the label alone would not do.
    ActivateHierarchy(label);
    EXPECT_TRUE(label.IsActiveInHierarchy());

    const Transform& box = Put("object box {\nsize: 200 100\nMoveUiController\n}").GetTransform();
    auto& mover = *box.Object().Get<MoveUiController>();
    EXPECT_TRUE(LXRenderUtils::IsFullyVisibleFrom(box));
    // The call also moves the box there. With its middle on the left edge of the screen half of
    // its width is outside, which leaves two of the four corners visible below.
    const Vector3 corner = mover.GetScreenPosition({0, 300});
    EXPECT_NEAR(Screen::Current().ToPixel(corner).x, 0, 0.01);
    EXPECT_NEAR(Screen::Current().ToPixel(corner).y, 300, 0.01);
    EXPECT_EQ(LXRenderUtils::CountCornersVisibleFrom(box), 2);
    // One frame later the mover has switched itself off.
    Play("frames 1");
    EXPECT_FALSE(mover.IsEnabled());
}

TEST_F(EffectsTest, ACanvasIsSortedLikeAnother) {
    SceneObject& stage = Put(R"(object stage {
        object high {
            Canvas
        }
        object low {
            Canvas
            AutoSortingLayerController { bigParent: high }
        }
    })");
    // Lifts the first canvas by 2 so that the layers cannot be equal merely because both began
    // alike.
    stage.Child(0).Get<Canvas>()->SetSortingLayer(stage.Child(0).Get<Canvas>()->SortingLayer() + 2);
    Play("frames 1");
    EXPECT_EQ(stage.Child(1).Get<Canvas>()->SortingLayer(), stage.Child(0).Get<Canvas>()->SortingLayer());
}

TEST_F(EffectsTest, AnEffectFitsItsParentEndsInTimeAndObeysTheSetting) {
    SceneObject& place = Put("object place {\nsize: 200 100\nFxPreserveAspectRatioScaler { refSize: 400 400 }\n}");
    const auto spark = std::make_shared<Template>("spark", "object spark {\n}");
    // The effect is to live 0.2 seconds. Its scale comes from the parent: 200 / 400 = 0.5 and 100
    // / 400 = 0.25, and the smaller one counts.
    const Ref<SceneObject> effect = TransformFxExtension::InstantiateFx(&place, spark, 0.2f);
    EXPECT_FLOAT_EQ(ScaleOf(*effect), 0.25f);
    // The time must run on while the parent is inactive, or effects would pile up on hidden
    // screens. The reference turns false once the object is destroyed.
    place.SetActive(false); // behind another screen
    PlayFor(0.3);
    EXPECT_FALSE(effect);

    Player().Settings.VisualEffectsEnabled = false;
    EXPECT_FALSE(TransformFxExtension::InstantiateFx(&place, spark));
    // The last argument asks for the effect in spite of the setting.
    EXPECT_TRUE(TransformFxExtension::InstantiateFx(&place, spark, -1, true));
}

TEST_F(EffectsTest, OnlyTheLatestLoadedEffectStays) {
    SceneObject& sky = Put("object sky {\n}");
    std::vector<std::string> shown;
    // The name is captured by value, since the callback can run after this lambda has returned;
    // the list outlives the loads.
    const auto load = [&](const std::string& name) {
        UIParticleEffect::Load("Templates_FX/" + name, sky, [&shown, name](SceneObject&) { shown.push_back(name); });
    };
    load("air_snow");
    // The first effect has to be there before the next two are requested, so that both a shown
    // effect and an overtaken request must give way to the last one.
    PlayUntil([&] { return !shown.empty(); });
    load("air_leaves");
    load("air_petals");
    Play("frames 5");
    EXPECT_EQ(shown.back(), "air_petals");
    EXPECT_EQ(sky.ChildCount(), 1);

    load("air_motes");
    // The parent goes while a load is running. The frames after it give a late arrival the chance
    // to touch the destroyed object.
    sky.Destroy();
    Play("frames 5");
}

TEST_F(EffectsTest, ALoadedEffectPlaysAlsoWhenItDoesNotByItself) {
    // Puts a template under a resource name, with an emitter that stays still when enabled; so if
    // it plays, the loader has started it.
    Resources::Override("quiet", std::make_shared<Template>("quiet", "object quiet {\nParticleEmitter { playsOnEnable: "
                                                                     "false }\n}"));
    SceneObject& sky = Put("object sky {\n}");
    UIParticleEffect::Load("quiet", sky);
    PlayUntil([&] { return sky.ChildCount() > 0; });
    EXPECT_TRUE(sky.Child(0).Get<ParticleEmitter>()->IsPlaying());
}

TEST_F(EffectsTest, APulseGrowsOutOfItsButtonEachTime) {
    SceneObject& key = Put(R"(object key {
        size: 200 200
        Image { color: $accent }
        Button
        object pulse {
            anchor: stretch
            PulseButtonEffect { buttonImage: root, alphaValue: 0.5, pulseDuration: 0.4 }
        }
    })");
    SceneObject& pulse = key.Child(0);
    // The second round proves that the pulse went back to inactive and starts again from its
    // button's size.
    for (int time = 0; time < 2; ++time) {
        EXPECT_FALSE(pulse.IsActive());
        pulse.Get<PulseButtonEffect>()->DoPulse();
        // Half of the 0.4 seconds: the pulse has grown beyond its button and faded below its
        // initial alpha of 0.5.
        PlayFor(0.2);
        EXPECT_THAT(ScaleOf(pulse), testing::AllOf(testing::Gt(1), testing::Lt(1.5)));
        EXPECT_LT(pulse.Get<Image>()->GetColor().a, 0.5f);
        // That makes 0.5 seconds in all, more than the pulse lasts, so the next round finds it
        // inactive.
        PlayFor(0.3);
    }
}

TEST_F(EffectsTest, ALinkOpensUnderTheFingerAndNowhereElse) {
    std::vector<std::string> opened;
    // The opened address is read from the console. The subscription is held in a local so that it
    // lasts through the taps.
    const Subscription console = Console::Listen([&](std::string_view text, std::string_view, Console::Kind) {
        if (text.starts_with("Opening "))
            opened.emplace_back(text);
    });
    Put(R"(object terms {
        size: 900 600
        Text { text: "<link=https://lexmoor.invalid/terms>Terms of service</link>", size: 60, raycast: true, align: Center, valign: Middle }
        LinkOpener
    })");
    // The taps are 240 apart, within the box's half height of 300, while the text is a single line
    // of size 60 in its middle. Both can land on the object, yet only one on the link.
    Play("tap 540 1200\ntap 540 960\nframes 1");
    EXPECT_THAT(opened, testing::ElementsAre("Opening https://lexmoor.invalid/terms"));
}

TEST_F(EffectsTest, ABlockedPopupClosesOnlyOnceThatIsAllowed) {
    const auto popup = std::make_shared<Template>("blocked", R"(object blocked {
        anchor: stretch
        UIScreen
        BlockableClosePopupController { closeObject: close }
        use close "widgets/button" { clicked: BlockableClosePopupController.Close }
    })");
    // Pushed as a real screen instead of put on the stage, because Popups and TopScreen look at
    // the screen stack.
    UI::Screens().PushAndShow(popup);
    // While closing is blocked, neither the button nor Escape may remove the popup.
    Play("wait blocked\ntap blocked/close\nkey Escape\nframes 30");
    ASSERT_EQ(Popups(), 1);
    UI::Screens().TopScreen()->Get<BlockableClosePopupController>()->SetCloseActive(true);
    // Even when closing is allowed Escape leaves this popup open; only its button closes it.
    Play("key Escape\nframes 30");
    EXPECT_EQ(Popups(), 1);
    Play("tap blocked/close\ngone blocked\nframes 2");
    EXPECT_EQ(Popups(), 0);
}

} // namespace
} // namespace Lexmoor
