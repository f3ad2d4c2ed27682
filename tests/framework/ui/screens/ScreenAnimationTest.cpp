/*
 * Shows and hides screens with tweens and timelines and compares the events reported after a given
 * number of frames, along with the alpha that is left. The manager works through its requests over
 * several frames, so a check is preceded by enough frames for the request and its animation. The
 * cases cover skipping, interrupting, pausing and killing animations, and those that have no end.
 */
#include "tests/framework/ui/screens/ScreensTest.h"

#include "engine/animation/TweenRunner.h"
#include "engine/ui/canvas/CanvasGroup.h"

using namespace Tests;

namespace {

class ScreenAnimationTest : public ScreensTest {
protected:
    static float AlphaOf(const UIScreen& screen) { return screen.Get<CanvasGroup>()->Alpha(); }
};

} // namespace

TEST_F(ScreenAnimationTest, SkippingShowsTheEndAtOnceEveryTime) {
    _manager->PushAndShow(AnimatedScreen("popup"), true);
    Frames(4);
    EXPECT_EQ(TakeEvents(), "created popup, show popup, shown popup");
    UIScreen& popup = *_manager->TopScreen();
    // The second round begins from what skipping left behind, so a value that was not brought to
    // its end would show here.
    for (int i = 0; i < 2; ++i) {
        _manager->HideTop(true);
        Frames(2);
        EXPECT_EQ(TakeEvents(), "hide popup, hidden popup");
        EXPECT_EQ(AlphaOf(popup), 0);
        _manager->ShowTop(true);
        Frames(2);
        EXPECT_EQ(TakeEvents(), "show popup, shown popup");
        EXPECT_EQ(AlphaOf(popup), 1);
    }
    // Both requests are queued at once, now with their animations. Two frames later the alpha is
    // still 1: the hide has to start from the full value although the earlier ones were skipped.
    _manager->HideTop();
    _manager->ShowTop();
    Frames(2);
    EXPECT_EQ(AlphaOf(popup), 1);
    // By now the hide is over and the show has just begun, hence alpha 0 and no "shown" yet.
    Frames(5);
    EXPECT_EQ(TakeEvents(), "hide popup, hidden popup, show popup");
    EXPECT_EQ(AlphaOf(popup), 0);
    Frames(5);
    EXPECT_EQ(TakeEvents(), "shown popup");
    EXPECT_EQ(AlphaOf(popup), 1);
}

TEST_F(ScreenAnimationTest, HidingEndsAnUnfinishedShowWithoutReportingIt) {
    _manager->PushAndShow(Screen("popup", "", R"(
        ScreenAnimator { animationIn: appear }
        object appear {
            TweenAnimableScreen { enableInteractions: true }
            TweenAnimation { object: root, value: Alpha, from: true }
        })"));
    _manager->HideTop();
    Frames(6);
    EXPECT_EQ(TakeEvents(), "created popup, show popup, hide popup, hidden popup") << "input let the queue go on";
    // Long enough for the interrupted show to have run out; a late "shown popup" would appear
    // here.
    Frames(60);
    EXPECT_EQ(TakeEvents(), "");
}

TEST_F(ScreenAnimationTest, ShowingEndsAnUnfinishedHide) {
    UIScreen& hud = ShowNow(AnimatedScreen("hud"));
    ShowNow(Screen("popup"));
    _manager->Hide(&hud);
    Frames(2);
    ASSERT_TRUE(hud.IsTransitioningOut()) << "the popup takes input, so nobody waits for it";
    _manager->Show(&hud);
    Frames(20);
    // "hidden hud" is missing because the hide was cut short.
    EXPECT_EQ(TakeEvents(), "hide hud, show hud, shown hud");
    EXPECT_TRUE(hud.IsActiveAndEnabled());
    EXPECT_EQ(AlphaOf(hud), 1);
}

TEST_F(ScreenAnimationTest, ScreensComeAndGoWhileTheGameIsPaused) {
    const std::string timeline = R"({
        timeline: Timeline { tracks: [{ value: Alpha, keys: [{}, { time: 0.1, number: 1 }] }] }
    })";
    // Game time stands still, so animations that followed it would not move and "shown" would not
    // be reported.
    _clock.SetTimeScale(0);
    // The same steps for a screen led by tweens and for one led by a timeline.
    for (const auto& popup : {AnimatedScreen("popup"), Screen("popup", "", R"(
             ScreenAnimator { animationIn: root }
             TimelineAnimableScreen
             TimelineDirector )" + timeline)}) {
        _manager->PushAndShow(popup);
        Frames(12);
        EXPECT_EQ(TakeEvents(), "created popup, show popup, shown popup");
        EXPECT_EQ(AlphaOf(*_manager->TopScreen()), 1);
        PressBack();
        Frames(12);
        EXPECT_EQ(TakeEvents(), "hide popup, hidden popup, removed popup, empty");
    }
}

TEST_F(ScreenAnimationTest, TheAnimationThatRunsOnceAndEndsLastIsTheEnd) {
    // The rotation ends after 0.2 seconds, the alpha after 0.2 + 0.1 = 0.3. The scale repeats
    // without end and must not be waited for.
    _manager->PushAndShow(Screen("popup", "", R"(
        ScreenAnimator { animationIn: appear }
        object appear {
            TweenAnimableScreen
            TweenAnimation { object: root, value: Rotation, to: { number: 90 }, duration: 0.2 }
            TweenAnimation { object: root, value: Alpha, from: true, duration: 0.1, delay: 0.2 }
            TweenAnimation { object: root, value: Scale, to: { number: 2 }, duration: 5, loops: -1 }
        })"));
    // The first four frames bring the screen up. The 0.3 seconds then take 18 frames, so after 17
    // the end must still be missing.
    Frames(4 + 17);
    EXPECT_EQ(TakeEvents(), "created popup, show popup");
    Frames(1);
    EXPECT_EQ(TakeEvents(), "shown popup");
}

TEST_F(ScreenAnimationTest, WithoutAnAnimationThatEndsTheScreenIsThereAtOnce) {
    // The only animation loops for ever; waiting for it would block the queue, so it is logged and
    // the screen counts as shown.
    const ExpectedLog logged("No animation of 'appear' comes to an end");
    _manager->PushAndShow(Screen("popup", "", R"(
        ScreenAnimator { animationIn: appear }
        object appear {
            TweenAnimableScreen
            TweenAnimation { object: root, value: Alpha, loops: -1 }
        })"));
    Frames(4);
    EXPECT_EQ(TakeEvents(), "created popup, show popup, shown popup");
}

TEST_F(ScreenAnimationTest, AKilledAnimationHoldsNobodyUp) {
    _manager->PushAndShow(AnimatedScreen("popup"));
    Frames(5);
    _manager->PopAll();
    // The entrance is still running and the removal waits behind it. Killing the tween has to
    // count as its end, or "removed" would not come.
    TweenRunner::Current().KillAll();
    Frames(3);
    EXPECT_EQ(TakeEvents(), "created popup, show popup, shown popup, removed popup, empty");
}

TEST_F(ScreenAnimationTest, AnimationsOfOnePanelEndWhereTheTemplatePutsItAndBeginTheSameEachTime) {
    // Two animations start the panel elsewhere and have to bring it back to 0 200, the place in
    // the template. The badge fades back and forth without end, so hiding catches it at some value
    // in between.
    const UIScreen& popup = ShowNow(Screen("popup", "", R"(
        ScreenAnimator { animationIn: appear }
        object appear {
            TweenAnimableScreen
            TweenAnimation { object: panel, value: Scale, from: true, duration: 0.05 }
            TweenAnimation { object: panel, value: Position, from: true, to: { point: 0 -900 }, duration: 0.05 }
            TweenAnimation { object: badge, value: Alpha, from: true, duration: 0.1, loops: -1, loop: BackAndForth }
        }
        object panel { position: 0 200 }
        object badge { CanvasGroup })"));
    EXPECT_EQ(popup.Object().Find("panel")->GetTransform().AnchoredPosition(), Vector2(0, 200));
    // If a new show took the badge's current alpha as its goal, the badge would get dimmer from
    // round to round.
    for (int i = 0; i < 3; ++i) {
        _manager->HideTop(true);
        Frames(3);
        _manager->ShowTop();
        Frames(3);
    }
    float brightest = 0;
    // One way takes 0.1 seconds or 6 frames, so 12 frames hold a full swing with its brightest
    // point. The limit is below 1 because a frame may fall beside the peak.
    for (int i = 0; i < 12; ++i) {
        Frames(1);
        brightest = std::max(brightest, popup.Object().Find("badge")->Get<CanvasGroup>()->Alpha());
    }
    EXPECT_GT(brightest, 0.95f);
}

TEST_F(ScreenAnimationTest, ATimelineLeadsAScreenIn) {
    const auto popup = Screen("popup", "", R"(
        ScreenAnimator { animationIn: root }
        TimelineAnimableScreen
        TimelineDirector {
            timeline: Timeline { tracks: [{ value: Alpha, keys: [{}, { time: 0.1, number: 1 }] }] }
        })");
    _manager->PushAndShow(popup);
    Frames(4);
    EXPECT_EQ(AlphaOf(*_manager->TopScreen()), 0);
    // The timeline lasts 0.1 seconds, which is 6 frames: after 5 the end is not reported, after
    // one more it is.
    Frames(5);
    EXPECT_EQ(TakeEvents(), "created popup, show popup");
    Frames(1);
    EXPECT_EQ(TakeEvents(), "shown popup");
    _manager->Replace(popup, true, true);
    Frames(9);
    EXPECT_EQ(AlphaOf(*_manager->TopScreen()), 1);
    // The events of the replaced popup come first, so the end of the text is what counts.
    EXPECT_TRUE(TakeEvents().ends_with("show popup, shown popup"));
}
