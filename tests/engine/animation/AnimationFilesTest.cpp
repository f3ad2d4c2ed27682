/*
 * Plays tweens, clips, timelines and states that are written as text, and checks positions,
 * activity and the order of events after given steps of time. The fixture points the application
 * at a temporary folder, where Write puts the assets that are loaded by name, and Make builds
 * scenes straight from a template. The timeline tests share one panel with a director, whose marks
 * and stops are gathered in trace. Trace() hands out what has come since it was last called, so
 * the order of the checks matters.
 */
#include "tests/engine/animation/TweenFixture.h"

#include "engine/animation/ClipAnimation.h"
#include "engine/animation/Register.h"
#include "engine/animation/StateAnimation.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/animation/TweenAnimation.h"
#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Application.h"
#include "engine/base/Fields.h"
#include "engine/base/Files.h"

#include <filesystem>
#include <unistd.h>

using namespace Engine;

namespace {

// A component of the tests' own: alpha is there to be animated, and lit adds up the arguments of
// the calls that timelines make to "Lamp.Light".
class Lamp : public Component {
public:
    float Alpha() const { return alpha; }
    void SetAlpha(float value) { alpha = value; }
    void Light(int count) { lit += count; }
    void VisitFields(FieldVisitor& fields) override { fields.Operation<&Lamp::Light>("Light", this); }

    float alpha = 1;
    int lit = 0;
};

/// Animations as the game writes them: in files.
class AnimationFilesTest : public Tests::TweenFixture {
protected:
    // The process id keeps test processes that run side by side out of each other's folder. The
    // folder that was set before is held until the destructor puts it back.
    AnimationFilesTest()
        : _folder(std::filesystem::temp_directory_path() / ("animations-" + std::to_string(getpid()))),
          _previous(std::exchange(Application::Current().packagedFolder, _folder)) {
        RegisterAnimation(Registry::Current());
        ComponentRegistry::Current().Add<Lamp>("Lamp");
        AnimateAlphaOf<Lamp>();
    }
    ~AnimationFilesTest() override {
        Application::Current().packagedFolder = _previous;
        std::filesystem::remove_all(_folder);
    }

    void Write(const std::string& file, const std::string& text) const { WriteWholeFile(_folder / file, text); }
    static SceneObject& Make(const std::string& text) { return Template("test", text).Instantiate(); }

private:
    // Declared first because the initializer of _previous already hands it to the application.
    std::filesystem::path _folder;
    std::filesystem::path _previous;
};

TEST_F(AnimationFilesTest, TweensOfTemplates) {
    SceneObject& card = Make(R"(
object card {
    position: 10 20
    TweenAnimation { value: Position, from: true, relative: true, to: { point: 0 -200 }, duration: 1, ease: Linear }
    TweenAnimation { value: Scale, to: { number: 2 }, duration: 1, delay: 1, loops: 2, playsOnEnable: false
                     curve: { keys: [{ }, { time: 0.5, value: 1 }, { time: 1, value: 1 }] } }
    Lamp { }
    TweenAnimation { object: glow, value: Alpha, to: { number: 0 }, duration: 1, loops: -1, loop: BackAndForth }
    object glow { Lamp { } }
}
)");
    const auto animations = card.GetAll<TweenAnimation>();
    const Transform& placement = card.GetTransform();
    // With from, the tween starts at the given point and ends where the object was: relative to 10
    // 20 that is 20 - 200 = -180, shown at once, and -80 after half the time.
    EXPECT_EQ(placement.AnchoredPosition(), Vector2(10, -180));
    animations[1]->finished.Add(Note("finished "));
    animations[1]->Play();
    Pass(0.5f);
    EXPECT_EQ(placement.AnchoredPosition(), Vector2(10, -80));
    EXPECT_EQ(placement.LocalScale().x, 1);
    Pass(0.5f);
    EXPECT_EQ(placement.AnchoredPosition(), Vector2(10, 20));
    EXPECT_EQ(card.Find("glow")->Get<Lamp>()->alpha, 0);
    Pass(0.5f);
    // One second of delay and half a round have passed, and the curve reaches 1 in the middle of
    // its round, so the scale is already at its goal. The two rounds end after 3 seconds in all.
    EXPECT_EQ(placement.LocalScale().x, 2);
    Pass(1.5f);
    EXPECT_EQ(Trace(), "finished ");

    // Straight to its end, without the delay.
    animations[1]->Rewind();
    EXPECT_EQ(placement.LocalScale().x, 1);
    animations[1]->GetTween().GoTo(animations[1]->Duration() * 2);
    EXPECT_EQ(Trace(), "finished ");
    // Activating the card plays the first tween anew from the same start; the offset is not added
    // a second time.
    card.SetActive(false);
    card.SetActive(true);
    EXPECT_EQ(placement.AnchoredPosition(), Vector2(10, -180));
}

TEST_F(AnimationFilesTest, Clips) {
    Write("clips/in.asset", R"(
AnimationClip {
    tracks: [
        { value: Rotation, keys: [{ }, { time: 0.5, number: 90 }] }
        { object: "icon", value: Position, keys: [{ point: 0 -40 }, { time: 1, point: 0 0, ease: InQuad }] }
        { object: "icon", value: Active, keys: [{ }, { time: 0.75, number: 1 }] }
        { object: "missing", value: Scale, keys: [{ number: 3 }] }
    ]
}
)");
    SceneObject& button = Make(R"(
object button {
    ClipAnimation { clips: ["clips/in"] }
    object icon
}
)");
    ClipAnimation& animation = *button.Get<ClipAnimation>();
    SceneObject& icon = *button.Find("icon");
    // The last key among the tracks sets the length. A name that is not among the clips has length
    // 0 and does not play.
    EXPECT_EQ(animation.Length(), 1);
    EXPECT_EQ(animation.Length("in"), 1);
    EXPECT_EQ(animation.Length("out"), 0);
    animation.Play("out");
    EXPECT_FALSE(animation.IsPlaying());

    animation.Play("in");
    EXPECT_TRUE(animation.IsPlaying());
    Pass(0.5f);
    // At 0.5 the turn is complete, InQuad has covered 0.5 * 0.5 = 0.25 of the way from -40 to 0,
    // and the key at 0.75 that shows the icon is still ahead.
    EXPECT_EQ(button.GetTransform().LocalAngle(), 90);
    EXPECT_EQ(icon.GetTransform().AnchoredPosition().y, -30);
    EXPECT_FALSE(icon.IsActive());
    Pass(0.5f);
    EXPECT_TRUE(icon.IsActive());
    EXPECT_FALSE(animation.IsPlaying());

    // Backwards from 1, 0.75 seconds lead to the moment 0.25, which is halfway to the key at 0.5,
    // hence 45 degrees.
    animation.Play("in", ClipDirection::Backwards);
    Pass(0.75f);
    EXPECT_EQ(button.GetTransform().LocalAngle(), 45);
    button.SetActive(false);
    EXPECT_FALSE(animation.IsPlaying());
    EXPECT_EQ(button.GetTransform().LocalAngle(), 0) << "whoever hides it has not seen the end";
    // The button is still inactive, so Play shows the end at once, without time passing.
    animation.Play("in");
    EXPECT_EQ(button.GetTransform().LocalAngle(), 90);
    animation.ShowEnd("in", ClipDirection::Backwards);
    EXPECT_EQ(animation.Time(), 0);
}

class TimelineTest : public AnimationFilesTest {
protected:
    TimelineTest() {
        // The mark late stands before early here, so the tests also show that marks come by their
        // time and not by their place in the file.
        Write("timeline.asset", R"(
Timeline {
    tracks: [
        { name: "A", tracks: [
            { name: "Turn", value: Rotation, keys: [{ }, { time: 1, number: 90 }] }
            { name: "Signals", marks: [{ name: "late", time: 1 }, { name: "early", time: 0 }] }
        ] }
        { name: "B", tracks: [{ name: "Grow", value: Scale, keys: [{ number: 1 }, { time: 1, number: 3 }] }] }
        { name: "Calls", object: "lamp", marks: [
            { name: "call", time: 0.5, operation: "Lamp.Light", argument: "2" }
        ] }
    ]
}
)");
        director.marked.Add([this](const TimelineMark& mark) { trace += mark.name + " "; });
        director.stopped.Add([this](TimelineDirector& which) {
            EXPECT_EQ(&which, &director);
            trace += "stopped ";
        });
    }

    float Angle() const { return director.GetTransform().LocalAngle(); }

    // The panel comes first because lamp and director are made from it. The lamp gets no Lamp
    // component here; a test that wants its call answered adds one.
    SceneObject& panel = SceneObject::Create("panel");
    SceneObject& lamp = SceneObject::Create("lamp", &panel);
    TimelineDirector& director = panel.Add<TimelineDirector>();
};

TEST_F(TimelineTest, PlaysToItsEndAndStaysThere) {
    lamp.Add<Lamp>();
    director.SetAsset(Resources::Load<Timeline>("timeline"));
    EXPECT_EQ(director.Duration(), 1);
    director.Play();
    Pass(0.25f);
    EXPECT_EQ(Trace(), "early ");
    EXPECT_FLOAT_EQ(Angle(), 22.5f);
    // Far beyond the end: the remaining marks still come in order, and the time stays at the
    // duration.
    Pass(5);
    EXPECT_EQ(Trace(), "call late stopped ");
    EXPECT_EQ(lamp.Get<Lamp>()->lit, 2);
    EXPECT_EQ(director.Time(), director.Duration());
    EXPECT_FALSE(director.IsPlaying());
    EXPECT_EQ(Angle(), 90);
    // Stopping a timeline that has already ended rewinds it but reports no second stop.
    director.Stop();
    EXPECT_EQ(Trace(), "");
    EXPECT_EQ(director.Time(), 0);

    director.Play();
    Pass(1);
    director.Play(); // begins anew
    Pass(0.5f);
    EXPECT_EQ(Trace(), "early call late stopped early call ");
    director.Stop();
    EXPECT_EQ(Trace(), "stopped ");
}

TEST_F(TimelineTest, EvaluatesAnyMomentWithoutEvents) {
    director.SetAsset(Resources::Load<Timeline>("timeline"));
    director.SetTime(1);
    director.Evaluate();
    EXPECT_EQ(Angle(), 90);
    Pass(1);
    EXPECT_EQ(Trace(), "");
    director.Play(); // from the end: over in the next frame
    EXPECT_TRUE(director.IsPlaying());
    Pass(0.1f);
    // A mark at the very moment where playing begins still counts, while those before it do not.
    EXPECT_EQ(Trace(), "late stopped ");
}

TEST_F(TimelineTest, TracksCanBeMutedAndBoundForOneDirectorAlone) {
    const auto timeline = Resources::Load<Timeline>("timeline");
    director.SetAsset(timeline);
    // Muting the group silences both Turn and Signals within it.
    director.Tracks().at(0).isMuted = true;
    director.FindOutputTrack("Grow")->bound = &lamp;
    director.FindOutputTrack("Calls")->isMuted = true;
    // Groups do not count: the four are Turn, Signals, Grow and Calls.
    EXPECT_EQ(director.OutputTracks().size(), 4);
    director.Play();
    Pass(1);
    EXPECT_EQ(Trace(), "stopped ");
    EXPECT_EQ(Angle(), 0);
    EXPECT_EQ(panel.GetTransform().LocalScale().x, 1);
    EXPECT_EQ(lamp.GetTransform().LocalScale().x, 3);
    // The director changes tracks of its own, so the asset, which others may share, stays unmuted.
    EXPECT_FALSE(timeline->Tracks().at(0).isMuted);
}

TEST_F(TimelineTest, WaitsWhileInactiveAndReportsCallsThatNobodyAnswers) {
    director.SetAsset(Resources::Load<Timeline>("timeline"));
    panel.SetActive(false);
    director.Play();
    Pass(1);
    EXPECT_EQ(director.Time(), 0);
    panel.SetActive(true);
    // The lamp has no Lamp component, so the call is logged as unanswered, yet its mark is still
    // reported.
    const Tests::ExpectedLog log("'Lamp.Light'");
    Pass(0.5f);
    EXPECT_EQ(Trace(), "early call ");
}

TEST_F(TimelineTest, WhatWasMeantForAnObjectThatIsGoneIsNobodyElses) {
    director.SetAsset(Resources::Load<Timeline>("timeline"));
    SceneObject& flag = SceneObject::Create("flag", &panel);
    // Without a binding Grow scales the panel; once the bound object is gone, it must not fall
    // back to that.
    director.FindOutputTrack("Grow")->bound = &flag;
    flag.Destroy();
    lamp.Destroy();
    world.EndFrame();
    const Tests::ExpectedLog log("finds no object for its call of 'Lamp.Light'");
    director.Play();
    Pass(1);
    EXPECT_EQ(panel.GetTransform().LocalScale().x, 1);
}

TEST_F(TimelineTest, ALoopingOnePassesItsMarksInEveryRoundAndNeverEnds) {
    director.SetAsset(Resources::Load<Timeline>("timeline"));
    director.FindOutputTrack("Calls")->isMuted = true;
    director.SetLoops(true);
    director.Play();
    for (int round = 0; round < 2; ++round)
        Pass(static_cast<float>(director.Duration()));
    Pass(static_cast<float>(director.Duration()) * 0.9f);
    EXPECT_TRUE(director.IsPlaying());
    director.Stop();
    const std::string trace = Trace();
    EXPECT_TRUE(trace.starts_with("early") && trace.find("early", 1) != std::string::npos) << trace;
    // "stopped " has eight characters, so its first occurrence is also the end of the trace: the
    // rounds report no stop, and just Stop() does.
    EXPECT_EQ(trace.find("stopped"), trace.size() - 8) << trace;
}

TEST_F(TimelineTest, AMarkMayStopItsTimelineAndAnEmptyOneEndsAtOnce) {
    director.SetAsset(Resources::Load<Timeline>("timeline"));
    director.FindOutputTrack("Calls")->isMuted = true;
    // Added after the fixture's handler, and early is in the trace before the stop. The mark late
    // is not reached, although a whole second passes.
    director.marked.Add([this](const TimelineMark& mark) {
        if (mark.name == "early")
            director.Stop();
    });
    director.Play();
    Pass(1);
    EXPECT_EQ(Trace(), "early stopped ");

    director.SetAsset(std::make_shared<Timeline>());
    director.Play();
    Pass(0.1f);
    EXPECT_EQ(Trace(), "stopped ");
}

TEST_F(AnimationFilesTest, StatesSetTheirValuesAndOutliveInactiveTimes) {
    SceneObject& panel = Make(R"(
object panel {
    StateAnimation { states: [
        { name: "Normal", values: [{ object: title, value: Position, point: 0 200 }, { object: tick, number: 0 }] }
        { name: "Gaps", values: [{ object: title, value: Position, point: 0 50 }, { object: tick, number: 1 }] }
    ] }
    object title
    object tick
}
)");
    StateAnimation& states = *panel.Get<StateAnimation>();
    const Transform& title = panel.Find("title")->GetTransform();
    states.SetState("Normal");
    EXPECT_EQ(title.AnchoredPosition().y, 200);
    EXPECT_FALSE(panel.Find("tick")->IsActive());
    panel.SetActive(false);
    // A state set while the panel is inactive is remembered and shown on activation. Where no
    // value is named, as for tick, the number switches the object on or off.
    states.SetState("Gaps");
    EXPECT_EQ(title.AnchoredPosition().y, 200);
    panel.SetActive(true);
    EXPECT_EQ(title.AnchoredPosition().y, 50);
    EXPECT_EQ(states.State(), "Gaps");

    // A disabled component leaves the values alone, even though its object is active.
    states.SetEnabled(false);
    states.SetState("Normal");
    EXPECT_EQ(title.AnchoredPosition().y, 50);
}

} // namespace
