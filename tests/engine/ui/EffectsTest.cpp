/*
 * Builds small scenes from markup, runs frames and reads back what particle emitters, figures, a
 * keyed track and culled texts have drawn. The fixture puts a drawing in place under the name
 * signpost before a scene can ask for it. Checks read the draw list as quad middles, a headless
 * rendering as single pixels, or the state of the objects. Middles and Seen call no Frame
 * themselves, so frames have to run between a change and its check.
 */
#include "tests/engine/ui/UiTest.h"
#include "tests/support/Warnings.h"

#include "engine/animation/ValueTrack.h"
#include "engine/assets/Resources.h"
#include "engine/graphics/Register.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/effects/Figure.h"
#include "engine/ui/effects/ParticleEmitter.h"

using namespace Engine;

namespace {

/// A red post whose blue arm, with a green hand, points to the right.
constexpr const char* kSignpost = R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200" fill="#f00">
  <defs><linearGradient id="sky"><stop stop-color="#00f"/></linearGradient></defs>
  <!-- <g id="nothing"> -->
  <g id="hand" data-parent="arm"><g id="inner"><rect x="160" y="90" width="20" height="20" fill="#0f0"/></g></g>
  <g id="arm" data-pivot="100 100" data-parent="post"><rect x="100" y="90" width="60" height="20" fill="url(#sky) "/></g>
  <g id="post" data-pivot="100 200"><rect x="90" y="90" width="20" height="110"/></g>
  <rect width="10" height="10" fill="#fff"/>
</svg>)";

class EffectsTest : public Tests::UiTest {
protected:
    EffectsTest() {
        RegisterGraphics(Registry::Current());
        Resources::Override("signpost", Texture::FromFile(kSignpost));
    }

    ParticleEmitter& MakeEmitter(const std::string& settings) {
        return *Make("object sparks {\nParticleEmitter { " + settings + " }\n}").Get<ParticleEmitter>();
    }
    // The view box of 200 fills 400 units, so lengths in the drawing are doubled: the hand, 70 to
    // the right of the arm's pivot, is seen 140 to the right.
    Figure& MakeFigure(const std::string& clips) {
        return *Make("object sign {\nsize: 400 400\nFigure { picture: \"signpost\", clips: [" + clips + "] }\n}")
                    .Get<Figure>();
    }
    // The expected numbers rest on frames of 0.1 s. A burst is born in the frame that starts it,
    // so after four frames it is 0.3 s old.
    void Pass(int frames) {
        for (int i = 0; i < frames; ++i)
            Frame();
    }
    /// The middles of the quads on the screen, from its centre.
    static std::vector<Vector2> Middles() {
        // Four vertices make a quad. Its vertices 0 and 2 are opposite corners, so half their sum
        // is the middle, which PixelsPerUnit turns into pixels.
        const auto& vertices = UiSystem::Draw().Vertices();
        std::vector<Vector2> middles;
        for (size_t i = 0; i < vertices.size(); i += 4)
            middles.push_back((vertices[i].position + vertices[i + 2].position) *
                              (Screen::Current().PixelsPerUnit() / 2));
        return middles;
    }
    static Pixel Seen(int right, int up) {
        const auto renderer = Renderer::CreateHeadless(1080, 1920);
        renderer->Draw(UiSystem::Draw(), kBlack);
        // Rows run from the top down, so going up lowers the row: (0, 140) is read from row 820,
        // column 540.
        return renderer->Capture()->Pixels()[static_cast<size_t>((960 - up) * 1080 + 540 + right)];
    }
};

} // namespace

TEST_F(EffectsTest, ABurstFliesFadesAndThenCostsNothing) {
    auto& emitter = MakeEmitter("burst: 8, life: 0.45, speed: 100, direction: 0, spread: 0");
    EXPECT_EQ(Frame().Runs().size(), 1u);
    Pass(3);
    ASSERT_EQ(Middles().size(), 8u);
    Tests::ExpectNear(Middles()[0], {30, 0});
    EXPECT_LT(UiSystem::Draw().Vertices()[0].color.a, 1);
    Pass(2);
    EXPECT_FALSE(emitter.IsPlaying());
    // An equal version means that a burst that is over causes no further building of the draw
    // list.
    const auto version = UiSystem::Draw().Version();
    EXPECT_EQ(Frame().Version(), version);
    EXPECT_TRUE(Middles().empty());
}

TEST_F(EffectsTest, RatesRunFromTheirDelayToTheirEndOrUntilStopped) {
    auto &timed = MakeEmitter("rate: 25, delay: 0.25, duration: 0.5, life: 9"), &endless = MakeEmitter("rate: 25");
    auto& warm = MakeEmitter("rate: 10, life: 3, warm: true");
    Pass(2);
    EXPECT_EQ(timed.Count(), 0u);
    EXPECT_NEAR(static_cast<double>(warm.Count()), 30, 2);
    Pass(20);
    // 25 a second for 0.5 s make 12.5, of which 12 are whole. The life of 9 s keeps them there to
    // be counted.
    EXPECT_EQ(timed.Count(), 12u);
    endless.Stop();
    Pass(5);
    EXPECT_TRUE(endless.IsPlaying());
    Pass(6);
    EXPECT_FALSE(endless.IsPlaying());
}

TEST_F(EffectsTest, WhatGlittersWithoutEndRestsWhileNobodyTouchesIt) {
    auto& endless = MakeEmitter("rate: 25");
    Pass(90);
    EXPECT_TRUE(endless.IsPlaying());
    // After nine seconds it still plays; after twelve it rests and a further frame changes
    // nothing, until the tap wakes it.
    Pass(30);
    const auto version = Frame().Version();
    EXPECT_EQ(Frame().Version(), version);
    Tap({540, 960});
    Frame();
    EXPECT_GT(endless.Count(), 0u);
}

TEST_F(EffectsTest, SwitchingOnStartsAfreshAndASeedRepeatsAThrow) {
    const auto sharedState = Random::Shared().GetState();
    auto& emitter = MakeEmitter("burst: 5, speed: [50, 300]");
    const auto again = [&] {
        emitter.Object().SetActive(false);
        emitter.Object().SetActive(true);
        Pass(3);
        return Middles();
    };
    const auto first = again(), second = again();
    EXPECT_EQ(second.size(), 5u);
    EXPECT_NE(first, second);
    // Seed gives the seed of the latest throw. Setting it makes the next start use it again, where
    // a start otherwise takes a new one.
    emitter.SetSeed(emitter.Seed());
    EXPECT_EQ(again(), second);
    EXPECT_EQ(Random::Shared().GetState(), sharedState);
}

TEST_F(EffectsTest, ATrailStaysAlongTheWay) {
    auto& emitter = MakeEmitter("ratePerWay: 2, trail: true");
    emitter.GetTransform().SetAnchoredPosition({0, 300}); // placing it is no way
    Frame();
    // 210 units at 2 per 100 make 4.2, so four particles are born, spread evenly at steps of 210 /
    // 4 = 52.5.
    emitter.GetTransform().SetAnchoredPosition({210, 300});
    Frame();
    emitter.Stop();
    emitter.GetTransform().SetAnchoredPosition({-400, 0});
    Frame();
    ASSERT_EQ(Middles().size(), 4u);
    Tests::ExpectNear(Middles()[0], {52.5f, 300}, 0.1f);
    Tests::ExpectNear(Middles()[3], {210, 300}, 0.1f);
}

TEST_F(EffectsTest, AFiguresPartsTurnOnTheirPivotsAndCarryTheirChildren) {
    auto& figure = MakeFigure(R"({ name: "raise", length: 0.5, moves: { part: "arm", turn: [0, 90] } })");
    constexpr Pixel kRed{255, 0, 0, 255}, kGreen{0, 255, 0, 255}, kBlue{0, 0, 255, 255};
    EXPECT_EQ(Seen(10, 0), kRed) << "the post is drawn last";
    EXPECT_EQ(Seen(80, 0), kBlue);
    EXPECT_EQ(Seen(140, 0), kGreen);
    EXPECT_EQ(Seen(-190, 190), (Pixel{255, 255, 255, 255}));
    figure.Play("raise");
    Pass(6);
    EXPECT_FALSE(figure.IsPlaying());
    // The hand names the arm as its parent, so the arm's turn by 90 degrees carries it from 140
    // beside the pivot to 140 above.
    EXPECT_EQ(Seen(0, 140), kGreen);
    EXPECT_EQ(Seen(80, 0), (Pixel{0, 0, 0, 255}));
}

TEST_F(EffectsTest, AFigureShowsThePartsOfItsSkins) {
    Resources::Override("signpost", Texture::FromFile(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 30 10">
        <g id="always"><rect width="2" height="2"/></g>
        <g id="hat" data-skins="party winter"><rect x="10" width="2" height="2"/></g>
        <g id="full" data-skins="skin2"><rect x="20" width="2" height="2"/></g></svg>)"));
    auto& figure = MakeFigure("");
    const auto shown = [&] {
        Frame();
        return Middles().size();
    };
    EXPECT_EQ(shown(), 1u);
    figure.SetSkin("skin2");
    EXPECT_EQ(shown(), 2u);
    figure.SetSkin("winter");
    EXPECT_EQ(shown(), 2u);
    // The skin from the markup stays when SetSkin adds another, so this figure shows three parts,
    // next to the two of the first.
    Make("object dressed {\nsize: 400 400\nFigure { picture: \"signpost\", skins: \"party\" }\n}")
        .Get<Figure>()
        ->SetSkin("skin2");
    EXPECT_EQ(shown(), 5u);
}

TEST_F(EffectsTest, ClipsLoopAndBlend) {
    auto& figure = MakeFigure(R"({ name: "walk", moves: { part: "all", x: [0, 100], ease: Linear } },
                                 { name: "up", moves: { part: "all", y: [0, 50, 50], times: [-1, 0, 1] } })");
    const Vector2 rest = Middles()[1];
    figure.Play("walk", true);
    figure.Play("missing");
    Pass(13);
    // 1.3 s in a loop of 1 s leave 0.3, so x is 30 in the drawing and 60 on the screen. The
    // unknown clip has not stopped the running one.
    Tests::ExpectNear(Middles()[1] - rest, {60, 0});
    figure.Play("up", false, 0.4f);
    Pass(2);
    // Half of the 0.4 s blend is over: the pose left at 60 still counts half, and so does the new
    // height of 100.
    Tests::ExpectNear(Middles()[1] - rest, {30, 50});
    Pass(2);
    Tests::ExpectNear(Middles()[1] - rest, {0, 100});
    EXPECT_EQ(figure.Length("missing"), 0);

    const Tests::ExpectedLog log("'leg', which is no part");
    MakeFigure(R"({ name: "kick", moves: { part: "leg" } })").Play("kick");
    Pass(1);
}

TEST_F(EffectsTest, ScaleKeysSquash) {
    ValueTrack track{{}, AnimatedValue::ScaleXY, {{{0, {1, 1}, {}}, 0}, {{0, {-1, 2}, {}}, 1}}};
    SceneObject& object = Box("Box", root, {}).Object();
    track.Show(&object, 0.75f);
    // Three quarters of the way, x is 1 - 0.75 * 2 and y is 1 + 0.75 * 1.
    EXPECT_EQ(object.GetTransform().LocalScale(), (Vector3{-0.5f, 1.75f, 1}));
}

TEST_F(EffectsTest, NothingOutsideItsMaskOrTheScreenIsBuilt) {
    SceneObject& view = Make("object view {\nsize: 400 400\nMask { radius: 20 }\n}");
    for (int i = 0; i < 100; ++i) {
        Text& label = SceneObject::Create("Label", i % 2 ? &view : &root).Add<Text>();
        label.SetText("Row " + std::to_string(i));
        label.GetTransform().SetAnchoredPosition({0, static_cast<float>(i) * -150});
    }
    // The screen ends 960 below its centre, which leaves the even rows at 0, -300, -600 and -900.
    // The mask, 200 to each side, leaves the odd row at -150. That makes five labels, with a
    // little room for the mask.
    EXPECT_LE(Frame().Runs().size(), 7u);

    root.DestroyChildren();
    // The box of 10 lies wholly above the screen's edge at 960, but six lines of 60 reach below
    // it. Culling has to go by the drawn text, not by the box.
    Make("object far {\nposition: 0 1200\nsize: 10 10\nText { text: \"1\\n2\\n3\\n4\\n5\\n6\", size: 60 }\n}");
    EXPECT_EQ(Frame().Runs().size(), 1u) << "its last lines hang into the screen";
}
