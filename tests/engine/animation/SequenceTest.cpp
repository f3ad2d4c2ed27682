/*
 * Drives sequences of tweens, waits and calls by hand and checks both the values they reach and
 * the order in which their callbacks run. Callbacks append short marks to the fixture's trace, and
 * reading it with Trace() also empties it, so an expectation covers what happened since the
 * previous reading. Time moves through Pass(), which makes one frame of the given length, however
 * long. Several tests let a callback pause, kill, restart or complete the very sequence that is
 * calling it.
 */
#include "tests/engine/animation/TweenFixture.h"

using namespace Engine;

namespace {

class SequenceTest : public Tests::TweenFixture {
protected:
    // Marks its start as "<name" and its end as "name>", so overlapping tweens can be read from
    // the trace like brackets. The tweens share one value, which is why tests that overlap them
    // look at the trace instead.
    Tween Noted(const std::string& name, float seconds) {
        return Tween::Value([this] { return value; }, [this](float v) { value = v; }, 1, seconds)
            .OnStart(Note("<" + name))
            .OnComplete(Note(name + ">"));
    }

    float value = 0;
};

TEST_F(SequenceTest, RunsEverythingInItsTimeHoweverLongTheFrames) {
    const auto build = [this] {
        Sequence sequence;
        sequence.Append(Noted("a", 0.2f))
            .Call(Note("1"))
            .Append(Noted("b", 0.3f))
            .Join(Noted("c", 0.1f))
            .Wait(0.2f)
            .Join(Noted("d", 0.1f).SetDelay(0.05f))
            .Call(Note("2"))
            .Insert(0.25f, Note("3"))
            .Insert(0.1f, Noted("e", 0.5f));
        sequence.OnComplete(Note("."));
        return sequence;
    };
    // By time: a runs 0 to 0.2, e 0.1 to 0.6, b 0.2 to 0.5, c 0.2 to 0.3, call 3 falls on 0.25.
    // The wait spans 0.5 to 0.7 and d joins it, starting at 0.55 after its delay and ending at
    // 0.65. A single frame of 10 s must give the same order as many short ones.
    const std::string expected = "<a<ea>1<b<c3c>b><de>d>2.";
    for (const float frame : {10.0f, 0.35f, 0.1f, 0.01f}) {
        const Sequence sequence = build();
        EXPECT_FLOAT_EQ(sequence.Duration(), 0.7f);
        while (!sequence.IsOver())
            Pass(frame);
        EXPECT_EQ(Trace(), expected) << "in frames of " << frame;
    }
}

TEST_F(SequenceTest, TweensTakeTheirStartValuesWhenTheyBegin) {
    transform.SetPosition({1, 1});
    // The moves go 1 to 3 at once, 3 to 1, 1 to 3 by the relative step, then 3 to 0. Were start
    // values taken while building, all of them would begin at 1 and the checks at 0.1, 0.5 and 0.6
    // s would fail.
    Sequence()
        .Append(Tween::MoveYTo(object, 3, 0)) // jumps
        .Append(Tween::MoveYTo(object, 1, 0.2f).SetEase(Ease::Linear))
        .Append(Tween::MoveYTo(object, 2, 0.2f).SetRelative().SetEase(Ease::Linear))
        .Append(Tween::MoveYTo(object, 0, 0.2f).SetEase(Ease::Linear));
    Pass(0.1f);
    EXPECT_FLOAT_EQ(transform.Position().y, 2);
    Pass(0.4f);
    EXPECT_FLOAT_EQ(transform.Position().y, 1.5f);
    Pass(0.1f);
    EXPECT_FLOAT_EQ(transform.Position().y, 0);
}

TEST_F(SequenceTest, ACallMayPauseItsSequenceAndNothingIsLost) {
    Sequence inner;
    Sequence sequence;
    inner.Wait(0.2f).Call([&] {
        trace += "pause ";
        sequence.Pause();
    });
    inner.Call(Note("next ")).Append(Tween::MoveYTo(object, 1, 0.2f).SetEase(Ease::Linear));
    // The inner sequence starts at 0.1, so its pausing call falls on 0.3 of the outer one.
    sequence.Wait(0.1f).Append(inner).Join(Tween::MoveXTo(object, 1, 0.4f).SetEase(Ease::Linear));
    Pass(0.5f); // 0.2 s too long
    EXPECT_EQ(Trace(), "pause ");
    // Pausing the outer sequence also stops the one nested in it.
    EXPECT_FALSE(sequence.IsPlaying() || inner.IsPlaying());
    Pass(1);
    sequence.Play();
    // Goes on from 0.3, not from 0.5: at 0.4 the x move has done 0.3 of its 0.4 s and the y move
    // 0.1 of its 0.2 s.
    Pass(0.1f);
    EXPECT_EQ(Trace(), "next ");
    EXPECT_FLOAT_EQ(transform.Position().x, 0.75f);
    EXPECT_FLOAT_EQ(transform.Position().y, 0.5f);
}

TEST_F(SequenceTest, ACallMayKillRestartOrReplaceItsSequence) {
    Sequence killed;
    // Killing stops the calls still to come and skips OnComplete, but OnKill runs.
    killed.Call([&] { killed.Kill(); }).Call(Note("never "));
    killed.OnComplete(Note("never ")).OnKill(Note("killed "));
    Pass(0.1f);
    EXPECT_EQ(Trace(), "killed ");

    int rounds = 0;
    Sequence restarted;
    // Two rounds restart before reaching b and the third goes through, hence three a and one b.
    restarted.Call(Note("a")).Wait(0.1f).Call([&] {
        if (++rounds < 3)
            restarted.Restart();
    });
    restarted.Call(Note("b"));
    for (int i = 0; i < 5; ++i)
        Pass(0.1f);
    EXPECT_EQ(Trace(), "aaab");

    Sequence idle;
    // Replaces the sequence from inside its own call. The direct call below gives the first "idle
    // " and the three frames give one more each.
    std::function<void()> loop = [&] {
        trace += "idle ";
        idle.Kill();
        idle = Sequence();
        idle.Wait(0.1f).Call(loop);
    };
    loop();
    for (int i = 0; i < 3; ++i)
        Pass(0.1f);
    EXPECT_EQ(Trace(), "idle idle idle idle ");
    // The pending call refers to local variables of this test, so it must not outlive them.
    idle.Kill();
}

TEST_F(SequenceTest, CompletesWithOrWithoutWhatLiesOnTheWay) {
    const auto build = [this] {
        Sequence sequence;
        sequence.Append(Noted("a", 0.2f)).Call(Note("1")).Append(Tween::MoveXTo(object, 5, 1)).Call(Note("2"));
        sequence.OnComplete(Note("."));
        return sequence;
    };
    // Complete() jumps to the end values and runs the sequence's own OnComplete, while callbacks
    // of the tweens and calls inside are passed over.
    build().Complete();
    EXPECT_EQ(Trace(), ".");
    EXPECT_EQ(value, 1);
    EXPECT_EQ(transform.Position().x, 5);

    const Sequence half = build();
    Pass(0.1f);
    EXPECT_EQ(Trace(), "<a");
    // Runs what is still ahead in its order. The start of a was noted in the frame before and is
    // not repeated.
    half.CompleteWithCalls();
    EXPECT_EQ(Trace(), "a>12.");
}

TEST_F(SequenceTest, CompletingMakesTweensThatCanBeCompletedInTheSameCall) {
    Tween count;
    const Tween appear = Tween::MoveXTo(object, 1, 0.5f).OnComplete([&] {
        count = Noted("count", 0.4f);
        EXPECT_TRUE(count.IsPlaying());
    });
    // The new tween is made while another is completing and is completed before any frame has
    // passed, yet it still runs its start and end callbacks.
    appear.Complete();
    count.Complete();
    EXPECT_EQ(value, 1);
    EXPECT_EQ(Trace(), "<countcount>");
}

TEST_F(SequenceTest, ACallMayCompleteItsOwnSequence) {
    Sequence sequence;
    // The end values are applied although the call asking for them is still running, and the call
    // after it is skipped.
    sequence.Call([&] { sequence.Complete(); }).Call(Note("never ")).Append(Tween::MoveXTo(object, 5, 1));
    sequence.OnComplete(Note("done "));
    Pass(0.1f);
    EXPECT_EQ(Trace(), "done ");
    EXPECT_EQ(transform.Position().x, 5);
}

TEST_F(SequenceTest, LoopsBeginAnewFromTheFirstStartValues) {
    Sequence sequence;
    sequence.Wait(0.1f)
        .Call(Note("*"))
        .Append(Tween::MoveXTo(object, 1, 0.1f).SetEase(Ease::Linear))
        .Append(Tween::MoveXTo(object, 3, 0.1f).SetEase(Ease::Linear));
    sequence.SetLoops(3);
    // A loop lasts 0.3 s, and its exact end already shows the start of the next, so x is 0 and not
    // 3.
    Pass(0.3f);
    EXPECT_EQ(transform.Position().x, 0);
    // Now 0.25 s into the second loop, halfway from 1 to 3.
    Pass(0.25f);
    EXPECT_FLOAT_EQ(transform.Position().x, 2);
    Pass(10);
    EXPECT_EQ(transform.Position().x, 3);
    EXPECT_EQ(Trace(), "***");
}

TEST_F(SequenceTest, GoesBackAndForthAndCallsOnTheWayForthOnly) {
    Sequence inner;
    // Two rounds of 0.1 s bring x to 1 and back to 0, so the inner sequence takes 0.2 s and the
    // outer one 0.4 s each way.
    inner.Append(Tween::MoveXTo(object, 1, 0.1f).SetEase(Ease::Linear)).SetLoops(2, Loop::BackAndForth);
    Sequence sequence;
    sequence.Call(Note("0")).Append(inner).Call(Note("1")).Append(
        Tween::MoveYTo(object, 1, 0.2f).SetEase(Ease::Linear));
    sequence.SetLoops(kForever, Loop::BackAndForth);
    std::vector<Vector3> forth, back;
    for (int i = 0; i < 7; ++i) {
        Pass(0.05f);
        forth.push_back(transform.Position());
    }
    EXPECT_EQ(Trace(), "01");
    // Reaches the turning point at 0.4 s, which belongs to neither list.
    Pass(0.05f);
    for (int i = 0; i < 7; ++i) {
        Pass(0.05f);
        // Inserting at the front reverses the way back, so the position at 0.75 s is compared with
        // that at 0.05 s.
        back.insert(back.begin(), transform.Position());
    }
    for (size_t i = 0; i < forth.size(); ++i)
        EXPECT_NEAR((forth[i] - back[i]).Length(), 0, 1e-5) << "after step " << i;
    EXPECT_EQ(Trace(), "");
    // At 0.95 s the third round, begun at 0.8 s, has passed call 0 but not yet call 1.
    Pass(0.2f);
    EXPECT_EQ(Trace(), "0");
    sequence.Kill();
}

TEST_F(SequenceTest, StoredSequencesReplay) {
    Sequence shake;
    shake.Append(Tween::MoveXTo(object, 0.2f, 0.1f)).Append(Tween::MoveXTo(object, 0, 0.1f)).Call(Note("end "));
    // Keep() lets it be restarted after it has ended, and the pause holds it until the first
    // Restart().
    shake.Keep().Pause();
    Pass(1);
    EXPECT_EQ(Trace(), "");
    for (int i = 0; i < 2; ++i) {
        shake.Restart();
        Pass(0.1f);
        EXPECT_FLOAT_EQ(transform.Position().x, 0.2f);
        Pass(0.1f);
        EXPECT_EQ(Trace(), "end ");
    }
    shake.Restart();
    shake.Restart(); // twice in a frame
    Pass(0.2f);
    EXPECT_EQ(Trace(), "end ");
}

TEST_F(SequenceTest, EndsWithItsOwnerButNotWithWhatItMoves) {
    SceneObject& owner = SceneObject::Create("Owner");
    SceneObject& icon = SceneObject::Create("Icon");
    // This one would call at 0.4 s, but its owner is gone after 0.1 s.
    Sequence(&owner).Append(Tween::MoveXTo(icon, 1, 0.1f)).Wait(0.3f).Call(Note("never "));
    Sequence()
        .Append(Tween::MoveXTo(icon, 1, 0.1f))
        .Call([&] { icon.Destroy(); })
        .Append(Tween::ScaleTo(icon, 2, 0.1f).OnComplete(Note("never ")))
        .Call(Note("went on "));
    Pass(0.1f);
    owner.Destroy();
    for (int i = 0; i < 5; ++i)
        Pass(0.1f);
    EXPECT_EQ(Trace(), "went on ");
}

TEST_F(SequenceTest, TakesAnEaseAsAWhole) {
    Sequence sequence;
    sequence.Append(Tween::MoveXTo(object, 2, 0.5f).SetEase(Ease::Linear)).Call(Note("half "));
    sequence.Append(Tween::MoveXTo(object, 4, 0.5f).SetEase(Ease::Linear)).SetEase(Ease::OutQuad).SetLoops(2);
    // Out-quad at half time gives 0.75 of the whole sequence: past the call at 0.5 and halfway
    // from 2 to 4.
    Pass(0.5f);
    EXPECT_FLOAT_EQ(transform.Position().x, 3);
    EXPECT_EQ(Trace(), "half ");
    Pass(1.5f);
    EXPECT_FLOAT_EQ(transform.Position().x, 4);
    EXPECT_EQ(Trace(), "half ");
}

TEST_F(SequenceTest, EmptyAndEndlessOnesEndToo) {
    // Without any length, looping forever would never advance time, so it ends in the first frame
    // instead.
    const Sequence empty = Sequence().OnComplete(Note("empty ")).SetLoops(kForever);
    Sequence endless;
    endless.Append(Tween::MoveXTo(object, 1, 0.1f).SetLoops(kForever)).Call(Note("never "));
    Pass(0.1f);
    EXPECT_TRUE(empty.IsOver());
    EXPECT_FALSE(endless.IsOver());
    endless.Complete();
    EXPECT_TRUE(endless.IsOver());
    EXPECT_EQ(Trace(), "empty ");
}

} // namespace
