/*
 * Runs the intro screen on a clock moved by hand and checks how long it stays, that the next scene
 * is there when it goes, and how its animation is scaled. The fixture overrides the resource that
 * names the next scene, then each frame advances the clock and runs starts, updates and routines
 * in that order.
 */
#include "tests/framework/runtime/scenes/TestScenes.h"
#include "tests/support/Warnings.h"

#include "framework/ui/intro/IntroScreenController.h"
#include "framework/ui/intro/IntroScreenData.h"

#include "engine/assets/DataAssets.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Screen.h"

#include <gtest/gtest.h>

using namespace Engine;
using namespace Brindle::IntroAnimation;

namespace {

class IntroScreenTest : public testing::Test {
protected:
    IntroScreenTest() {
        Tests::MakeScenes({"next"});
        LeadTo("next");
    }
    // The screen is shared with other tests, so the size that one of these changes is put back.
    ~IntroScreenTest() override { Screen::Current().Resize({1080, 1920}); }

    static void LeadTo(const std::string& scene) {
        Resources::Override(IntroScreenData::ResourcePath, std::make_shared<IntroScreenData>(scene));
    }
    static IntroScreenController& MakeIntro(bool hasAnimation = true) {
        auto& intro = SceneObject::Create("Intro").Add<IntroScreenController>();
        if (hasAnimation)
            intro.IntroAnimation = &SceneObject::Create("Animation", &intro.Object());
        return intro;
    }

    void Frame() {
        _clock.Advance(0.1);
        _world.RunStarts();
        _world.RunUpdates();
        _world.RunRoutines();
        _world.EndFrame();
    }
    // A scene that has been loaded is last in the list.
    bool HasNextScene() const { return _world.Scenes().back()->Name() == "next"; }

private:
    // Declared before the world, so the clock is there first and is destroyed last.
    ManualClock _clock;
    World _world;
};

} // namespace

TEST_F(IntroScreenTest, LastsItsTimeFromTheStartOfTheLoad) {
    struct Case {
        bool hasAnimation;
        float deleteAfterLoading;
        int frames; // of 0.1 seconds, give or take one
    };
    for (const Case& test : {Case{true, 1, 15}, Case{true, 0, 6}, Case{false, 1, 12}}) {
        IntroScreenController& controller = MakeIntro(test.hasAnimation);
        controller.DelaySecsDeleteAfterLoading = test.deleteAfterLoading;
        // The reference turns false when the component is destroyed, which is what ends the loop;
        // the limit of 30 frames stops a test whose intro stays.
        const Ref<Component> intro = &controller;
        int frames = 0;
        for (; intro && frames < 30; ++frames) {
            // Checked before each frame while the intro lives. With the check after the loop it
            // follows that the scene arrives in the same frame in which the intro goes.
            EXPECT_FALSE(HasNextScene());
            Frame();
        }
        EXPECT_NEAR(frames, test.frames, 1);
        EXPECT_TRUE(HasNextScene()) << "no frame shows neither";
        // The next case has to begin without the scene that this one loaded.
        World::Current().UnloadScene(*World::Current().Scenes().back());
        Frame();
    }
}

TEST_F(IntroScreenTest, TheAnimationHasASizeForEachWayToHoldTheDevice) {
    IntroScreenController& intro = MakeIntro();
    intro.PortraitScale = 2;
    intro.LandscapeScale = 3;
    // Upright comes twice, to show that the scale also goes back: 2, then 3, then 2.
    for (const Vector2 size : {Vector2{1080, 1920}, Vector2{1920, 1080}, Vector2{1080, 1920}}) {
        Screen::Current().Resize(size);
        Frame();
        EXPECT_EQ(intro.IntroAnimation->GetTransform().LocalScale().x, size.x > size.y ? 3 : 2);
    }
}

TEST_F(IntroScreenTest, StaysWhenThereIsNothingToShowAfterIt) {
    LeadTo("nowhere");
    // Has to exist before the frames in which the failed load is logged.
    const Tests::ExpectedLog expected("There is no scene 'nowhere'");
    const Ref<Component> intro = &MakeIntro(false);
    Frame();
    Frame();
    EXPECT_TRUE(intro);
}
