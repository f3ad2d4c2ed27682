/*
 * Checks single tweens: the values they set over time, their loops and delays, the callbacks at
 * their ends, and what becomes of them when an owner or target goes away. Frames are made with
 * Pass(), or with runner.Update() where scaled and unscaled time must differ or the game counts as
 * left alone. A tween that has ended cannot be used again unless Keep() was called on it.
 * Callbacks write to the fixture's trace or to local variables, so tweens holding such references
 * must end before the variables do.
 */
#include "tests/engine/animation/TweenFixture.h"

#include "engine/base/Exception.h"

#include <gmock/gmock.h>

using namespace Engine;
using testing::FloatNear;

namespace {

class TweenTest : public Tests::TweenFixture {};

// Writes to the trace once the tween is over, whichever way it ended. The string is held by
// reference across the wait and has to outlive the routine; the tests pass the fixture's member.
Routine After(Tween tween, std::string& trace) {
    co_await tween;
    trace += "awaited ";
}

TEST_F(TweenTest, MovesWithTheStandardEaseAndEndsExactly) {
    const Tween tween = Tween::MoveTo(object, {0.3f, 0.7f}, 0.5f).OnComplete(Note("done "));
    EXPECT_TRUE(tween.IsActive() && tween.IsPlaying() && !tween.IsOver());
    Pass(0.25f);
    EXPECT_FLOAT_EQ(transform.Position().x, 0.3f * 0.75f); // out-quad at half time
    EXPECT_EQ(Trace(), "");
    Pass(0.25f);
    EXPECT_TRUE(IsAt({0.3f, 0.7f}));
    EXPECT_EQ(Trace(), "done ");
    EXPECT_TRUE(!tween.IsActive() && !tween.IsPlaying() && tween.IsOver() && tween.IsComplete());
    tween.Restart(); // over is over
    Pass(0.25f);
    EXPECT_TRUE(IsAt({0.3f, 0.7f}));
}

TEST_F(TweenTest, TakesItsStartValueWhenItsDelayEnds) {
    Tween::ScaleTo(object, 0.5f, 0.1f);
    // Takes 0.5 as its start, where the first tween ends, and not the scale of 1 at the time it
    // was built.
    Tween::ScaleTo(object, 2, 0.2f).SetDelay(0.1f).SetEase(Ease::Linear).OnStart(Note("start "));
    Pass(0.05f);
    EXPECT_EQ(Trace(), "");
    // This frame contains both the end of the first tween and the start of the second. At 0.2 s
    // the second is halfway, (0.5 + 2) / 2 = 1.25.
    Pass(0.15f);
    EXPECT_EQ(Trace(), "start ");
    EXPECT_FLOAT_EQ(transform.LocalScale().x, 1.25f);
}

TEST_F(TweenTest, FromShowsItsStartAtOnceAndEndsAtTheGivenValue) {
    // The target is read before From() changes the scale, so it is still 1. From() applies its
    // value even though the delay has not begun to run.
    Tween tween = Tween::ScaleTo(object, transform.LocalScale(), 0.3f).From(0.1f).SetDelay(1);
    EXPECT_EQ(transform.LocalScale(), Vector3(0.1f, 0.1f, 0.1f));
    tween.Complete(); // in the frame it was built
    EXPECT_EQ(transform.LocalScale(), Vector3(1, 1, 1));
}

TEST_F(TweenTest, AxesAndRelativeMovesDoNotDisturbEachOther) {
    Tween::MoveXTo(object, 4, 1);
    Tween::MoveYTo(object, 2, 0.5f).SetEase(Ease::InCubic);
    // Twenty frames of 0.05 s add up in rounded steps, hence the tolerance below.
    for (int i = 0; i < 20; ++i)
        Pass(0.05f);
    EXPECT_THAT(transform.Position().x, FloatNear(4, 1e-5f));
    EXPECT_THAT(transform.Position().y, FloatNear(2, 1e-5f));

    // Away, back and on to the target, all at the same time.
    Tween::MoveTo(object, {1.8f, 0}, 0.4f).SetRelative();
    // Overlapping relative tweens must add their changes instead of setting a position, or the
    // last to write would win. From (4, 2) the sums are x 4 + 1.8 - 1.8 = 4 and y 2 - 3 = -1.
    Tween::MoveTo(object, {-1.8f, 0}, 0.4f).SetRelative().SetDelay(0.2f);
    Tween::MoveTo(object, {0, -3}, 0.4f).SetRelative().SetDelay(0.1f);
    for (int i = 0; i < 12; ++i)
        Pass(0.05f);
    EXPECT_THAT(transform.Position().x, FloatNear(4, 1e-5f));
    EXPECT_THAT(transform.Position().y, FloatNear(-1, 1e-5f));
}

TEST_F(TweenTest, RotatesOverFullTurnsOrTurnsTheShortWay) {
    // RotateTo takes the number as it stands, three turns and 7 degrees, and the angle is not
    // wrapped at 360.
    Tween::RotateTo(object, 1087, 1).SetEase(Ease::Linear);
    Pass(0.5f);
    EXPECT_FLOAT_EQ(transform.LocalAngle(), 543.5f);
    Pass(0.5f);
    EXPECT_FLOAT_EQ(transform.LocalAngle(), 1087);

    transform.SetLocalAngle(350);
    // From 350 the short way to 10 is 20 degrees forward, so half time shows 360 and not 180.
    Tween::TurnTo(object, 10, 1).SetEase(Ease::Linear);
    Pass(0.5f);
    EXPECT_FLOAT_EQ(transform.LocalAngle(), 360);
}

TEST_F(TweenTest, Loops) {
    struct Case {
        int count;
        Loop loop;
        std::vector<float> values; // every 0.25 s of a tween of 0.5 s from 0 to 10
    };
    for (const Case& test : {
             // At the end of a round the value is already that of the next one, here 0, except
             // after the last round, which stays at 10.
             Case{3, Loop::Restart, {5, 0, 5, 0, 5, 10, 10}},
             Case{2, Loop::BackAndForth, {5, 10, 5, 0, 0}},
             Case{kForever, Loop::BackAndForth, {5, 10, 5, 0, 5, 10, 5, 0, 5}},
         }) {
        float value = 0;
        const Tween tween = Tween::Value([&] { return value; }, [&](float v) { value = v; }, 10, 0.5f)
                                .SetEase(Ease::Linear)
                                .SetLoops(test.count, test.loop);
        std::vector<float> values;
        for (size_t i = 0; i < test.values.size(); ++i) {
            Pass(0.25f);
            values.push_back(value);
        }
        EXPECT_EQ(values, test.values);
        EXPECT_EQ(tween.IsOver(), test.count != kForever);
        // The endless case still holds references to value, which goes out of scope here.
        tween.Kill();
    }
}

TEST_F(TweenTest, CompletingAnEndlessLoopEndsItAtOnce) {
    // An endless loop has no end to go to, so Complete() leaves the scale where it is, 1 + 0.75 at
    // half time by out-quad. It counts as killed, not as completed.
    Tween pulse = Tween::ScaleTo(object, 2, 1).SetLoops(kForever).OnComplete(Note("done ")).OnKill(Note("killed "));
    Pass(0.5f);
    pulse.Complete();
    EXPECT_TRUE(pulse.IsOver());
    EXPECT_EQ(Trace(), "killed ");
    EXPECT_FLOAT_EQ(transform.LocalScale().x, 1.75f);

    // Made finite first, it goes to the end of its loop.
    const Vector3 base = transform.Position();
    Sequence arrow;
    arrow.Append(Tween::MoveTo(object, base + Vector3(0, 1), 0.5f)).Append(Tween::MoveTo(object, base, 0.5f));
    arrow.SetLoops(kForever);
    // Leaves it 0.3 s into its fourth round, on the way up and away from the base.
    Pass(3.3f);
    EXPECT_FALSE(IsAt(base));
    // With a finite count, even 0, there is an end again, and the second move of the round lands
    // on the base.
    arrow.SetLoops(0).Complete();
    EXPECT_TRUE(IsAt(base));
}

TEST_F(TweenTest, CallbacksOfEveryEnd) {
    const auto make = [this] {
        return Tween::MoveXTo(object, 1, 1).From(0).OnComplete(Note("complete ")).OnKill(Note("kill "));
    };
    make();
    // A tween that is not kept is given up right after completing, so OnKill follows OnComplete.
    Pass(1);
    EXPECT_EQ(Trace(), "complete kill ");
    make().Complete();
    EXPECT_EQ(Trace(), "complete kill ");
    make().Kill();
    EXPECT_EQ(Trace(), "kill ");
    // A null callback takes the place of the earlier one and so removes it.
    make().OnKill(nullptr).Kill();
    EXPECT_EQ(Trace(), "");

    // A kept tween completes without being killed. It stays active until the KillAll() below,
    // which is when its OnKill runs.
    Tween kept = make().Keep().OnRewind(Note("rewind "));
    Pass(1);
    EXPECT_EQ(Trace(), "complete ");
    EXPECT_TRUE(kept.IsActive() && kept.IsOver() && !kept.IsPlaying());
    // Rewinding puts back the start value and leaves the tween stopped, so it needs Play() to run
    // again.
    kept.Rewind();
    EXPECT_EQ(transform.Position().x, 0);
    EXPECT_TRUE(!kept.IsPlaying() && !kept.IsComplete());
    kept.Play();
    Pass(1);
    EXPECT_EQ(Trace(), "rewind complete ");
    runner.KillAll();
    EXPECT_EQ(Trace(), "kill ");
}

TEST_F(TweenTest, RestartsFromTheFirstStartValue) {
    Tween grow = Tween::ScaleTo(object, 2, 1).SetEase(Ease::Linear).Keep();
    Pass(1);
    // Changed from outside, to show that a restart returns to the 1 stored at the first start and
    // does not read the scale anew.
    transform.SetLocalScale(7);
    grow.Restart();
    EXPECT_FLOAT_EQ(transform.LocalScale().x, 1);
    Pass(0.5f);
    EXPECT_FLOAT_EQ(transform.LocalScale().x, 1.5f);
}

TEST_F(TweenTest, EndsSilentlyWithWhatItMovesOrBelongsTo) {
    SceneObject& owner = SceneObject::Create("Owner");
    const Tween moved = Tween::MoveTo(object, {1, 1}, 1).OnComplete(Note("moved ")).OnKill(Note("killed "));
    const Tween owned = Tween::Value([] { return 0; }, [](int) {}, 5, 1).SetOwner(&owner).OnComplete(Note("owned "));
    // Never ends by time, as it is paused; its routine can wake up only because the object is
    // destroyed.
    const Tween paused = Tween::MoveTo(object, {1, 1}, 1).Pause();
    for (const Tween& tween : {moved, owned, paused})
        world.StartRoutine(After(tween, trace));
    Pass(0.5f);
    object.Destroy();
    owner.Destroy();
    Pass(0.1f);
    Pass(0.1f);
    EXPECT_TRUE(moved.IsOver() && owned.IsOver() && paused.IsOver());
    Pass(0.1f);
    // All three waiting routines go on, while neither OnComplete nor OnKill was called.
    EXPECT_EQ(Trace(), "awaited awaited awaited ");
}

TEST_F(TweenTest, RunsWhileItsObjectIsInactiveAndWithNothingToMove) {
    object.SetActive(false);
    Tween::MoveXTo(object, 3, 0.2f);
    // With an empty reference there is nothing to move, but time still runs and the end is still
    // announced.
    Tween::MoveTo(Ref<SceneObject>(), {1, 1}, 0.2f).OnComplete(Note("done "));
    Pass(0.2f);
    EXPECT_EQ(transform.Position().x, 3);
    EXPECT_EQ(Trace(), "done ");
}

TEST_F(TweenTest, UnscaledTweensIgnoreThePause) {
    Tween::MoveXTo(object, 1, 1);
    Tween::MoveYTo(object, 1, 1).SetUnscaled();
    // No scaled time and one second unscaled, as in a paused game: y arrives and x does not move.
    runner.Update(0, 1);
    EXPECT_TRUE(IsAt({0, 1}));
}

TEST_F(TweenTest, WhatOnlyPleasesEndsItsRoundWhenTheGameIsLeftAlone) {
    Tween::MoveTo(object, {1, 0}, 1).SetEase(Ease::Linear).SetLoops(kForever, Loop::BackAndForth).RestWhenLeftAlone();
    Pass(0.5f);
    // The last argument says the game is left alone. At 1.5 s the tween is on its way back and may
    // finish its round.
    runner.Update(1, 1, true);
    EXPECT_TRUE(IsAt({0.5f, 0}));
    // The first of these frames would lead to 2.5 s, but the tween stops at 2 s where the round
    // ends, and the later ones leave it there.
    for (int frame = 0; frame < 3; ++frame) {
        runner.Update(1, 1, true);
        EXPECT_TRUE(IsAt({0, 0}));
    }
    // Starts a new round from 0; the time spent at rest is not made up for.
    Pass(0.5f);
    EXPECT_TRUE(IsAt({0.5f, 0}));
}

TEST_F(TweenTest, WholeNumbersAreRounded) {
    std::int64_t coins = 10;
    Tween::Value([&] { return coins; }, [&](std::int64_t value) { coins = value; }, 15, 1).SetEase(Ease::Linear);
    // Halfway is 12.5, which is rounded up to 13; cutting off the fraction would give 12.
    Pass(0.5f);
    EXPECT_EQ(coins, 13);
    Pass(0.5f);
    EXPECT_EQ(coins, 15);
}

TEST_F(TweenTest, AnErrorInACallbackStopsNothing) {
    const Tests::ExpectedLog log("broken callback");
    // Thrown in the middle of the runner's update. The error goes to the log, and the other tween
    // must still arrive in the same frame.
    Tween::MoveXTo(object, 1, 1).OnComplete([] { throw InvalidOperationException("broken callback"); });
    Tween::MoveYTo(object, 1, 1);
    Pass(1);
    EXPECT_TRUE(IsAt({1, 1}));
}

TEST_F(TweenTest, GoesToAMomentPastItsDelay) {
    Tween tween = Tween::MoveXTo(object, 10, 1).SetEase(Ease::Linear).SetDelay(5).Keep().OnComplete(Note("done "));
    // The moment is counted from the end of the delay, so 0.5 means half of the move and not a
    // tenth of the delay.
    tween.GoTo(0.5f);
    EXPECT_FLOAT_EQ(transform.Position().x, 5);
    tween.GoTo(0.2f);
    EXPECT_FLOAT_EQ(transform.Position().x, 2);
    // The delay stays skipped after a jump: playing goes on from 0.2 to 0.3.
    Pass(0.1f);
    EXPECT_FLOAT_EQ(transform.Position().x, 3);
    EXPECT_EQ(Trace(), "");
    // Jumping to the very end counts as completing.
    tween.GoTo(1);
    EXPECT_EQ(Trace(), "done ");
}

TEST_F(TweenTest, PunchesAndShakesEndWhereTheyBegan) {
    transform.SetLocalPosition({3, 4});
    Tween::PunchScale(object, {0.3f, 0.3f, 0.3f}, 0.5f, 0, 0).SetEase(Ease::Linear);
    Tween::PunchRotation(object, 100, 0.5f);
    Tween::ShakePosition(object, {20, 5}, 0.5f, 20);
    float highest = 0, angle = 0;
    Vector2 farthest;
    // Fifty frames of 0.01 s cover the whole 0.5 s, so the peaks are caught to within a frame's
    // step.
    for (int i = 0; i < 50; ++i) {
        Pass(0.01f);
        highest = std::max(highest, transform.LocalScale().x);
        angle = std::max(angle, std::abs(transform.LocalAngle()));
        const Vector3 away = transform.LocalPosition() - Vector3(3, 4);
        farthest = {std::max(farthest.x, std::abs(away.x)), std::max(farthest.y, std::abs(away.y))};
    }
    EXPECT_NEAR(highest, 1.3f, 0.01f);
    EXPECT_NEAR(angle, 100, 5);
    // The strength is a limit for each axis by itself, 20 for x and 5 for y, and the lower bounds
    // prove that it did shake.
    EXPECT_TRUE(farthest.x > 5 && farthest.x <= 20 && farthest.y > 1 && farthest.y <= 5)
        << farthest.x << " " << farthest.y;
    EXPECT_EQ(transform.LocalScale(), Vector3(1, 1, 1));
    EXPECT_EQ(transform.LocalAngle(), 0);
    EXPECT_TRUE(IsAt({3, 4}));
}

TEST_F(TweenTest, JumpsInHops) {
    // Two hops share 4 units and 1 s, so the first peaks at 0.25 s over x = 1 and lands at 0.5 s
    // on x = 2.
    Tween::JumpTo(object, {4, 0}, 0.5f, 2, 1).SetEase(Ease::Linear);
    Pass(0.25f);
    EXPECT_TRUE(IsAt({1, 0.5f}));
    Pass(0.25f);
    EXPECT_TRUE(IsAt({2, 0}));
    Pass(0.5f);
    EXPECT_TRUE(IsAt({4, 0}));
}

TEST_F(TweenTest, FollowsAPathAtAnEvenPace) {
    TweenPath path;
    path.onPoint = [this](int point) { trace += std::to_string(point); };
    path.lookAhead = 0;
    // The object's own position is point 0, and the given points follow as 1 and 2. The legs are 1
    // and 3 units long, so 4 s makes one unit per second whatever the leg.
    Tween tween = Tween::FollowPath(object, {{1, 0}, {1, 3}}, 4, path).SetEase(Ease::Linear).Keep();
    Pass(0.5f);
    EXPECT_EQ(Trace(), "0");
    EXPECT_THAT(transform.Angle(), FloatNear(0, 0.01f));
    // At 3 s it has turned the corner at 1 s and climbed 2 units, now facing up.
    Pass(2.5f);
    EXPECT_EQ(Trace(), "1");
    EXPECT_THAT(transform.Position().y, FloatNear(2, 1e-4f));
    EXPECT_THAT(transform.Angle(), FloatNear(90, 0.01f));
    Pass(1);
    EXPECT_EQ(Trace(), "2");
    EXPECT_TRUE(IsAt({1, 3}));
    tween.Restart();
    EXPECT_TRUE(IsAt({0, 0}));
    // A restart announces the points anew, including the first.
    Pass(4);
    EXPECT_EQ(Trace(), "012");
}

TEST_F(TweenTest, SmoothPathsBendThroughTheirPoints) {
    TweenPath path;
    path.shape = TweenPath::Shape::Smooth;
    bool isThere = false;
    float highest = 0;
    // The object must already be in place when its point is announced. The tolerance allows for a
    // frame that ends a little beyond the point.
    path.onPoint = [&](int point) { isThere |= point == 1 && std::abs(transform.Position().x - 2) < 0.05f; };
    Tween::FollowPath(object, {{2, 2}, {4, 2}, {6, 0}}, 1, path).SetEase(Ease::Linear);
    for (int i = 0; i < 200; ++i) {
        Pass(0.005f);
        highest = std::max(highest, transform.Position().y);
    }
    EXPECT_TRUE(isThere);
    EXPECT_GT(highest, 2.1f); // swings out between the two upper points
    EXPECT_TRUE(IsAt({6, 0}));

    // A path without length stays put.
    Tween::FollowPath(object, {{6, 0}}, 1, path);
    Pass(0.5f);
    EXPECT_TRUE(IsAt({6, 0}));
}

TEST_F(TweenTest, AComponentOwnsTheTweensOfItsObject) {
    class Box : public Component {};
    Box& box = object.Add<Box>();
    Tween::MoveXTo(&box, 1, 0.5f).OnComplete(Note("never "));
    Tween::MoveYTo(object, 1, 0.5f).OnComplete(Note("done "));
    // The object lives on, but the tween started through the component ends without a callback;
    // the one started through the object completes.
    box.Destroy();
    Pass(0.1f);
    Pass(0.5f);
    EXPECT_EQ(Trace(), "done ");
}

// Offers the alpha and colour accessors that FadeTo and ColorTo work through in the test below.
class Lamp : public Component {
public:
    float Alpha() const { return _color.a; }
    void SetAlpha(float alpha) { _color.a = alpha; }
    const Color& GetColor() const { return _color; }
    void SetColor(const Color& color) { _color = color; }

private:
    // The test below counts on a new lamp being white.
    Color _color;
};

TEST_F(TweenTest, FadesAndColoursWidgets) {
    Ref<Lamp> lamp = &object.Add<Lamp>();
    // Four flashes in 0.3 s take 0.075 s each: red at 0.075, back at 0.15, red at 0.225 and back
    // at the end.
    Tween::ColorTo(lamp, {1, 0, 0, 1}, 0.3f).SetEase(Easing::Flashes(4));
    Pass(0.075f);
    EXPECT_EQ(lamp->GetColor(), (Color{1, 0, 0, 1}));
    Pass(0.225f);
    EXPECT_EQ(lamp->GetColor(), kWhite);
    Tween::FadeTo(*lamp, 0.5f, 0.3f);
    Pass(0.3f);
    EXPECT_EQ(lamp->Alpha(), 0.5f);
    // As with moves, an empty reference fades nothing but still completes.
    Tween::FadeTo(Ref<Lamp>(), 0.5f, 0.3f).OnComplete(Note("done "));
    Pass(0.3f);
    EXPECT_EQ(Trace(), "done ");
}

} // namespace
