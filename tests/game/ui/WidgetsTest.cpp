/*
 * Tests the kit's widgets one by one: bars, counters, pages, names, costs and rewards, buttons and
 * locks, flights, timelines and elements placed by configuration. A test puts a widget or a piece
 * of template text on the stage, calls its methods directly, plays some frames or seconds, and
 * reads back texts, fills and positions. The time played is part of each check, since animations,
 * layouts and loading finish later than the call that starts them. Several tests set a widget up
 * twice, to see that nothing of the first setup remains. FillOf, PlacesOf and ObjectsWith do the
 * reading that more than one of them needs.
 */
#include "game/model/dates/DateUtils.h"
#include "game/ui/buttons/ButtonEffects.h"
#include "game/ui/buttons/CustomRadio.h"
#include "game/ui/buttons/GameTypeButton.h"
#include "game/ui/effects/TimelineDirectorExtensions.h"
#include "game/ui/effects/TravelElementUI.h"
#include "game/ui/effects/UIMeshLine.h"
#include "game/ui/loading/UiAsset.h"
#include "game/ui/parts/PaginationWidget.h"
#include "game/ui/parts/ShownName.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/resources/ResourceWidgets.h"
#include "game/ui/resources/SimpleResourceWidget.h"
#include "game/ui/time/CounterComponent.h"
#include "game/ui/time/TimeComponent.h"
#include "tests/game/ui/KitTest.h"

#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/effects/ParticleEmitter.h"

namespace Lexmoor {
namespace {

using WidgetsTest = KitTest;

// Reads the first slider below the bar, which must exist. A bar with more than one slider is read
// by path instead.
float FillOf(const Component& bar) { return bar.Object().GetInChildren<Slider>()->Value(); }

// Local x alone, in the order given, so that a row's spacing can be compared as one list.
std::vector<float> PlacesOf(const std::vector<SceneObject*>& objects) {
    std::vector<float> places;
    for (const SceneObject* object : objects)
        places.push_back(object->GetTransform().LocalPosition().x);
    return places;
}

// Returns the objects instead of the parts, so the result can go straight into PlacesOf.
template <class T>
std::vector<SceneObject*> ObjectsWith(const Component& parent) {
    std::vector<SceneObject*> objects;
    for (const T* part : parent.Object().GetAllInChildren<T>())
        objects.push_back(&part->Object());
    return objects;
}

TEST_F(WidgetsTest, ABarFillsFromItsBaseAndCounts) {
    auto& bar = Widget<ProgressBar>("count-bar");
    // Value, maximum, base, then the expected fill and text. 15 between 10 and 20 gives 0.5. A
    // value of 5 over a maximum of 3 is full and reads "5/5". 1 of 100 shows 0.06 instead of 0.01,
    // so that a first step can be seen, while 0 stays empty. A maximum of 0 counts as full.
    const std::tuple<int, int, int, float, const char*> cases[] = {{15, 20, 10, 0.5f, "15/20"},
                                                                   {5, 3, 2, 1, "5/5"},
                                                                   {1, 100, 0, 0.06f, "1/100"},
                                                                   {0, 100, 0, 0, "0/100"},
                                                                   {0, 0, 0, 1, "0/0"}};
    for (const auto& [value, max, base, fill, text] : cases) {
        bar.Init(value, max, base);
        EXPECT_FLOAT_EQ(FillOf(bar), fill) << text;
        EXPECT_EQ(TextOf("count"), text);
    }

    int finished = 0;
    bar.Init(2, 10);
    // The bar already stands at 2, so there is nothing to animate and the callback runs within the
    // call.
    bar.SetValueAnimated(2, [&] { ++finished; }, 1);
    EXPECT_EQ(finished, 1);
    bar.SetValueAnimated(4, [&] { finished += 10; }, 1);
    // Replaces the animation to 4 before a frame has passed. That one's callback would add 10, so
    // a final count of 2 shows that it was dropped.
    bar.SetValueAnimated(50, [&] { ++finished; }, 1);
    PlayFor(0.5);
    // Halfway from 0.2 to 1 is 0.6. The target of 50 is cut to the maximum, so the bar ends at
    // "10/10".
    EXPECT_NEAR(FillOf(bar), 0.6, 0.05);
    PlayFor(0.6);
    EXPECT_EQ(TextOf("count"), "10/10");
    EXPECT_EQ(finished, 2);

    bar.OverrideText("enough");
    // A new value must not bring the count back once the text has been overridden.
    bar.SetValue(3);
    EXPECT_EQ(TextOf("count"), "enough");
}

TEST_F(WidgetsTest, ABarMayGlowAtItsEndAndCountWhatIsLeft) {
    auto& bar = *Put(R"(object bar {
        ProgressBar {
            progressBar: fill, sliderGlow: glow, completedBar: done, progressBarText: count
            displayValueType: REMAINING, hideZeroRemainingText: true
        }
        object glow { Slider }
        object fill { Slider }
        object done { active: false }
        object count { Text }
    })")
                     .Get<ProgressBar>();
    // The second text is for the last remaining one, as at 9 of 10 below.
    bar.SetBarTextFormat("{0} of {1} left", "the last one");
    bar.Init(3, 10);
    EXPECT_FLOAT_EQ(FindByPath("bar/glow").at(0)->Get<Slider>()->Value(), 0.3f);
    // The glow stands at the true 3 of 10, and the fill ends 0.1 behind it.
    EXPECT_FLOAT_EQ(FindByPath("bar/fill").at(0)->Get<Slider>()->Value(), 0.2f);
    EXPECT_EQ(TextOf("bar/count"), "7 of 10 left");
    bar.SetValue(9);
    EXPECT_EQ(TextOf("bar/count"), "the last one");
    EXPECT_FALSE(IsShown("bar/done"));
    // Nothing remains, so the text is emptied as hideZeroRemainingText asks, the completed object
    // appears and the glow goes.
    bar.SetValue(10);
    EXPECT_EQ(TextOf("bar/count"), "");
    EXPECT_TRUE(IsShown("bar/done"));
    EXPECT_FALSE(IsShown("bar/glow"));
    // The bar fills in {0} and {1} alone. A format with another number is shown as it is written,
    // and the bar goes on working.
    bar.SetBarTextFormat("{0} of {2}");
    bar.Init(3, 10);
    EXPECT_EQ(TextOf("bar/count"), "{0} of {2}") << "a slip in a translation";
}

TEST_F(WidgetsTest, AMilestoneBarUsesTheSegmentOfTheNewValue) {
    auto& bar = Widget<MilestoneProgressBar>("milestone-bar", "size: 1000 64");
    // On a bar 1000 wide the milestones at -300, 0 and 500 stand at fills of 0.2, 0.5 and 1. The
    // value 25 is halfway from 20 to 30, so it fills 0.75; 15 is halfway from 0.2 to 0.5, so 0.35.
    // Values past the last milestone stay at 1.
    bar.Init(0, {10, 20, 30}, {-300, 0, 500});
    for (const auto& [value, fill] : {std::pair(25, 0.75f), {5, 0.1f}, {15, 0.35f}, {99, 1.f}, {0, 0.f}}) {
        bar.SetValue(value);
        EXPECT_FLOAT_EQ(FillOf(bar), fill) << value;
    }
    bar.SetValueAnimated(30, {}, 0);
    PlayFor(0.1);
    EXPECT_EQ(TextOf("count"), "30 / 30");
}

TEST_F(WidgetsTest, AStepBarHasOneSetOfSeparatorsAndClaimsWhatItReaches) {
    auto& bar = Widget<ProgressBarWithSeparators>("step-bar", "size: 500 64");
    bar.Init(1, 3, 0, 3);
    // Two things at once: the three-step setup's separators must go, and a huge step count must
    // make none instead of one per step.
    bar.Init(1, 2'000'000'000, 0, 2'000'000'000); // a table may ask for it
    EXPECT_TRUE(FindByPath("separators/separator").empty());
    bar.Init(1, 5, 0, 5);
    // Five steps on a width of 500 are 100 each, which leaves four inner borders, placed around
    // the middle.
    EXPECT_EQ(PlacesOf(FindByPath("separators/separator")), (std::vector<float>{-150, -50, 50, 150}));

    std::vector<int> claimed;
    // Rewards of 10, 30 and 50 at steps 1, 3 and 5, the first of them marked as claimed already.
    for (const int step : {1, 3, 5})
        bar.CreateRewardAtSeparator(10 * step, step, "1", step == 1, [&](int reward) { claimed.push_back(reward); });
    // The bar stands at 1 and has reached the first reward alone, which is claimed. At 4 it has
    // passed step 3 but not 5, so 30 is the one to claim.
    EXPECT_FALSE(bar.HasRewardToClaim());
    bar.SetValue(4);
    EXPECT_TRUE(bar.HasRewardToClaim());
    bar.ClaimImmediately = true;
    // The flag is set after the value has changed, so the rewards have to be looked at again for
    // it to take effect.
    bar.UpdateRewardsState();
    PlayFor(1.5);
    EXPECT_EQ(claimed, std::vector{30});
}

TEST_F(WidgetsTest, AFullRewardBarGrantsEachEntryUnderItsOwnName) {
    auto& bar = Widget<ProgressBarWithReward>("reward-bar");
    bar.SetReward({{"gold", 25}, {"a_thing_of_no_kind", 2}}, "test", "bar");
    // The round without a grant comes first, because the balance carries over: 100 gold stays 100
    // and then becomes 125. The name of no known kind must be granted as well, under that name.
    for (const bool grants : {false, true}) {
        bool isOver = false;
        bar.Init(4, 5);
        bar.SetValueAnimated(5, [&] { isOver = true; }, 0.1f, grants);
        PlayUntil([&] { return isOver; });
        EXPECT_EQ(Owned("gold"), grants ? 125 : 100);
        EXPECT_EQ(Owned("a_thing_of_no_kind"), grants ? 2 : 0);
    }
}

TEST_F(WidgetsTest, ACountdownStandsStillWhilePausedButNotWhileHidden) {
    auto& counter = Widget<CounterComponent>("countdown");
    int ends = 0;
    counter.OnTimeEnded.Add([&] { ++ends; });
    counter.SetUpWithDuration(3 * 86400 + 5 * 3600, true, CounterComponent::DisplayType::SHORT);
    EXPECT_EQ(TextOf("time"), "3d 5h");

    // Paused before the 30 seconds in the background, so the two seconds are still whole after
    // Resume. They run out between 1.5 and 3.5 seconds of play, and the end is told once.
    counter.BoardTimerSetUp(2);
    counter.Pause();
    Play("background 30");
    counter.Resume();
    EXPECT_EQ(TextOf("time"), "00:02");
    PlayFor(1.5);
    EXPECT_EQ(ends, 0);
    PlayFor(2);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(TextOf("time"), "00:00");

    counter.BoardTimerSetUp(10);
    // Hiding doesn't pause. The ten seconds run out during the 30 in the background, and the end
    // is told as soon as the object is active again, without another frame.
    counter.Object().SetActive(false);
    Play("background 30");
    counter.Object().SetActive(true);
    EXPECT_EQ(ends, 2);
}

TEST_F(WidgetsTest, ATimeWindowTellsEachChangeOnce) {
    const std::int64_t now = DateUtils::NowServerTimestamp();
    std::string heard;
    // The window opens after three seconds and closes after five, and seven are played. The first
    // "-" reports that it is closed to begin with. The log is declared before the window, so it
    // outlives the callbacks that write to it.
    const TimeComponent window([=] { return now + 3; }, [=] { return now + 5; }, [&] { heard += "+"; },
                               [&] { heard += "-"; });
    PlayFor(7);
    EXPECT_EQ(heard, "-+-");
}

TEST_F(WidgetsTest, PagesAreDotsUpToTenAndThenAText) {
    auto& pages = Widget<PaginationWidget>("pagination");
    pages.Init(3);
    // Replaces the three dots by two, and the row must be centred anew with none of the old ones
    // left in it.
    pages.Init(2);
    PlayFor(0.05);
    EXPECT_EQ(PlacesOf(ObjectsWith<PaginationPage>(pages)), (std::vector<float>{-23, 23}));
    pages.Init(11);
    // Pages count from 0, so page 4 reads as 5 of 11. Eleven is one above the most that are drawn
    // as dots.
    pages.ActivatePage(4);
    EXPECT_TRUE(ObjectsWith<PaginationPage>(pages).empty());
    EXPECT_EQ(TextOf("pages"), Localized("pagination_text", 5, 11));
}

TEST_F(WidgetsTest, ANameIsShownWithoutWhatTheFontsLack) {
    const std::string nameless = Localized("profile.nameless");
    // Latin, Cyrillic and Arabic letters, their marks and a double blank stay as they are. Emoji
    // go as whole sequences, including joined ones, flags and a digit in a keycap, along with the
    // blanks they leave over. If nothing but the dots of a cut would remain, the nameless text
    // takes over, whereas a name that was just dots is kept.
    const std::pair<std::string, std::string> cases[] = {{"Zoe\u0308  Ёж عُمر 7", "Zoe\u0308  Ёж عُمر 7"},
                                                         {"...", "..."},
                                                         {"😀 Ada 👩🏽‍💻 Bee 🇩🇪1️⃣", "Ada Bee"},
                                                         {"Jo\u20e0", "Jo"},
                                                         {"😀😀😀😀😀...", nameless},
                                                         {"李小龍", nameless}};
    for (const auto& [name, shown] : cases)
        EXPECT_EQ(ShownName(name), shown);
}

TEST_F(WidgetsTest, ACutNameHasItsDotsWhereItWasCut) {
    auto& label = *Put("object name {\nsize: 900 80\nText\n}").Get<Text>();
    for (const auto& [language, sentence] : {std::pair{"en", " plays"}, {"ar", " يلعب"}}) {
        Speak(language);
        // Both names have eleven letters before their dots, so character 10 is the last letter and
        // 11 the first dot. Each is tried in both languages, because the name's own direction has
        // to decide.
        for (const auto& [name, isRightToLeft] : {std::pair{"Bartholomew...", false}, {"عبدالرحمنمح...", true}}) {
            const auto expectDotsBehindTheLetters = [&] {
                // Read from right to left, the dots lie left of the last letter, and that letter
                // left of the first; otherwise it is the other way round.
                EXPECT_EQ(label.CharacterBox(11).x < label.CharacterBox(10).x, isRightToLeft) << label.GetText();
                EXPECT_EQ(label.CharacterBox(10).x < label.CharacterBox(0).x, isRightToLeft) << label.GetText();
            };
            ShowName(label, name);
            expectDotsBehindTheLetters();
            // The name is now part of a sentence in the interface's language, which must not move
            // the dots to its other side.
            Locale::TextLabelExtensions::Set(label, ShownName(name) + sentence);
            expectDotsBehindTheLetters();
        }
    }
}

TEST_F(WidgetsTest, ACostIsPaidAfterItsActionAndOnlyWhenItCanBe) {
    Widget<ResourceWidget>("amount", "position: 0 400\nautoupdate: true");
    auto& cost = Widget<CostWidget>("cost-button");
    std::vector<std::int64_t> heard;
    // The action notes the balance and the refusal notes -1. The first press must hear 100, the
    // balance before the 60 are taken. The second finds 40, which is too little, and is refused.
    cost.Init(
        ResourcesCost({{"gold", 60}}), [&] { heard.push_back(Owned("gold")); }, [&] { heard.push_back(-1); }, "test");
    cost.OnButtonPressed();
    cost.OnButtonPressed();
    EXPECT_EQ(heard, (std::vector<std::int64_t>{100, -1}));
    Play("expect value 40");
}

TEST_F(WidgetsTest, RowsShowTheLatestPoolAlone) {
    auto& row = Widget<RewardsWidget>("reward-row");
    ResourcePool reward{{"gold", 250}, {"no_ads", 1}, {"star", 3}};
    row.Init(reward);
    // Set up a second time at once: widgets of the first call must not stand beside those of the
    // second.
    row.Init(reward, 1, true);
    PlayFor(0.05);
    EXPECT_EQ(PlacesOf(ObjectsWith<ResourceWidget>(row)), (std::vector<float>{-80, 100}));
    // Sets the row up for a single resource and measures its container after a short wait, as the
    // width comes from the layout.
    const auto widthOf = [&](ResourcePool single) {
        row.Init(single);
        PlayFor(0.05);
        return ObjectsWith<ResourceWidget>(row)
            .at(0)
            ->Get<ResourceWidget>()
            ->ContainerTransform->GetTransform()
            .Width();
    };
    EXPECT_EQ(widthOf({{"no_ads", 1}}), widthOf({{"star", 3}})) << "a sign is one character";

    auto& views = Widget<SimpleResourceWidgetContainer>("resources");
    views.SetResourceViews({{"gold", 1}, {"star", 3}});
    // One view must be left of the two before. The plus format has to hold for later amounts too,
    // as "+42" shows.
    views.SetResourceViews({{"gold", 5}}, SimpleResourceWidget::Format::Plus);
    ASSERT_EQ(ObjectsWith<SimpleResourceWidget>(views).size(), 1u);
    views.ResourceViews()[0]->UpdateAmountAnimated(42, kBlack);
    Play("expect +42");

    SimpleResourceWidget& view = *views.ResourceViews()[0];
    const Image& icon = *view.Object().Find("icon")->Get<Image>();
    // Kept from before the change of type, so the check below compares the icon with its own
    // earlier picture.
    const auto coin = icon.GetSprite();
    view.ResourceType = ResourceType::STAR;
    view.OnResourceTypeChange();
    EXPECT_NE(icon.GetSprite(), coin);
}

TEST_F(WidgetsTest, ANumberKeepsItsSideWhileItCounts) {
    Speak("ar");
    auto& reward = *Put("use reward \"rewards/box/reward\"").GetInChildren<SimpleResourceWidget>();
    reward.Setup({"gold", 5});
    Play("frames 2");
    const Text& number = *FindByPath("reward/value").at(0)->Get<Text>();
    // Noted before the counting starts, so the test needn't know which side Arabic uses, just that
    // counting doesn't change it.
    const auto side = number.Style().horizontal;
    reward.UpdateAmountAnimated(10, kBlack);
    PlayFor(1);
    EXPECT_EQ(number.GetText(), "10");
    EXPECT_EQ(number.Style().horizontal, side);
}

TEST_F(WidgetsTest, OneRadioIsOnAndAHeldButtonComesBackUp) {
    // The name is used again as the target of the radio and of its element, so each tab colours
    // its own button: red with a star when on, black when off.
    const auto tab = [](const std::string& name, int y, const std::string& isOn) {
        return "use " + name + " \"widgets/button\" {\nposition: 0 " + std::to_string(y) +
               "\nCustomRadio { button: " + name + ", isOn: " + isOn + ", mutableElements: { element: " + name +
               ", offColor: #000000, onColor: #FF0000, onSprite: \"icons/star\" } }"
               "\nButtonPressedMovement\n}\n";
    };
    SceneObject& tabs = Put("object tabs {\nCustomRadioGroup\n" + tab("a", 200, "false") + tab("b", 0, "true") + "}");
    auto& group = *tabs.Get<CustomRadioGroup>();
    int changes = 0;
    group.OnNewSelectedIndex.Add([&] { ++changes; });
    // Index 1 is on from the start, and -1 and 2 lie outside the two tabs. None of them may count
    // as a change, so the tap below brings the first and only one.
    for (const int index : {1, -1, 2})
        group.SetSelectedIndex(index);
    Play("tap tabs/a\nframes 2");
    EXPECT_EQ(std::pair(group.SelectedIndex(), changes), std::pair(0, 1));
    const Image &on = *tabs.Child(0).Get<Image>(), &off = *tabs.Child(1).Get<Image>();
    EXPECT_EQ(on.GetColor(), (Color{1, 0, 0, 1}));
    EXPECT_EQ(on.GetSprite(), Resources::Load<Sprite>("icons/star"));
    EXPECT_EQ(off.GetColor(), kBlack);

    auto& held = *tabs.Child(1).Get<ButtonPressedMovement>();
    held.OnPointerDown();
    // Pressing and entering both mean down, and together they must lower the button once, by 5.5
    // and not by 11.
    held.OnPointerEnter();
    EXPECT_EQ(held.GetTransform().LocalPosition().y, -5.5f);
    // The button is switched off while it is held. Letting go must still bring it back to 0, or it
    // would stay down for good.
    held.Get<Button>()->SetInteractable(false);
    held.OnPointerUp();
    EXPECT_EQ(held.GetTransform().LocalPosition().y, 0);

    SceneObject& key = Put(R"(object key {
        Button
        ButtonPressedMovementOther { otherTransformToMove: sign }
        object sign
    })");
    // This variant leaves the pressed object where it is and lowers the transform it was given.
    key.Get<ButtonPressedMovementOther>()->OnPointerDown();
    EXPECT_EQ(key.GetTransform().LocalPosition().y, 0);
    EXPECT_EQ(key.Child(0).GetTransform().LocalPosition().y, -5.5f);
}

// A mode that is unlocked but has its unlock animation still to show. The visuals clear isNew
// through the setter, so the tests read it to see whether the animation has been played.
struct NewMode : GameTypeButtonImpl {
    bool isNew = true;
    int clicks = 0;

    bool IsGameTypeActive() const override { return true; }
    bool IsGameTypeUnlocked() const override { return true; }
    bool MustDisplayUnlockAnimation() const override { return isNew; }
    void SetMustDisplayUnlockAnimation(bool must) override { isNew = must; }
    bool MustDisplayAlertIcon() const override { return false; }
    int MustDisplayAlertNumber() const override { return 0; }
    void InitImpl() override {}
    void OnClickImpl() override { ++clicks; }
};

TEST_F(WidgetsTest, LocksOpenAfterTheirClips) {
    SceneObject& button = Put(R"(use mode "widgets/button" {
        position: 0 400
        GameTypeButtonVisualsController { button: root, unlockSkeletal: lock, unlockText: from }
        use lock "widgets/opening-lock"
        object from {
            Text
            LocalizedText
        }
    })");
    auto& mode = button.Add<NewMode>();
    const std::string tid = "shop_ads_first_level";
    mode.SetUnlockTid(tid, 9);
    EXPECT_EQ(TextOf("mode/from"), Localized(tid, 9));
    // With 9 the label shows the number, while with 1 it is hidden altogether.
    mode.SetUnlockTid(tid, 1);
    EXPECT_FALSE(IsShown("mode/from"));
    auto& lock = Widget<LockController>("lock", "offsets: 500");
    std::string heard;
    lock.Init(lock.Object(), [&](bool locked) { heard += locked ? "locked " : "open "; });
    // This callback must not run. The lock isn't locked yet, and locking it and unlocking it again
    // follow before a frame is played.
    lock.PlayUnlock([&] { heard += "never "; });
    lock.SetLocked(true);
    lock.PlayUnlock([&] { heard += "over"; });

    PlayFor(1.5);
    // Locking reports itself, then the clip opens the lock, and the callback of PlayUnlock comes
    // last.
    EXPECT_EQ(heard, "locked open over");
    // The mode's own lock is still there, and until it is gone the button takes no taps.
    // Afterwards one tap counts as one click.
    EXPECT_FALSE(button.Get<Button>()->Interactable());
    Play("hidden mode/lock\ntap mode\nframes 2");
    EXPECT_EQ(std::pair(mode.isNew, mode.clicks), std::pair(false, 1));
}

TEST_F(WidgetsTest, ANewModesLockOpensWhereItCanBeSeen) {
    SceneObject& button = Put(R"(use mode "widgets/button" { GameTypeButtonVisualsController { button: root } })");
    auto& mode = button.Add<NewMode>();
    // Serves as a cover alone, so its confirmation does nothing.
    ConfirmationPopupController::SpawnPopup(
        [](ConfirmationPopupController& popup) { popup.SetConfirmationCallback({}, "alert_ok"); });
    Play("wait ConfirmationPopup\nframes 180");
    // 180 frames under the popup must not use up the animation. It plays once the popup has gone,
    // and 60 frames are enough for it.
    EXPECT_TRUE(mode.isNew);
    Play("key Escape\ngone ConfirmationPopup\nframes 60");
    EXPECT_FALSE(mode.isNew);
}

TEST_F(WidgetsTest, AFlightGoesThroughItsPhasesOnItsSideOfTheWay) {
    Resources::Override("sparks", std::make_shared<Template>("sparks", "object sparks {\nParticleEmitter\n}"));
    for (const bool hasEffects : {true, false}) {
        Player().Settings.VisualEffectsEnabled = hasEffects;
        // Held as a Ref because the flight removes the coin at its end. The event handlers use it
        // while it still flies, and the last check wants it gone.
        const Ref<SceneObject> coin = &Put(R"(object coin {
            TravelElementUI {
                appearTime: 0, travelTime: 0.5, arrivalTime: 0.1, pathType: Curve, trailLine: root
                travelFXTemplate: "sparks"
                pathControlPoints: [{ parallel: 0.5 0.5, perpendicular: 0.25 0.25, direction: Left }]
            }
            TravelingElementUIExtension
            UIMeshLine
        })");
        auto& flight = *coin->Get<TravelElementUI>();
        std::string heard;
        flight.OnAppearEnd.Add([&] { heard += "appeared "; });
        flight.OnWaypointChange.Add([&](int point) {
            heard += std::to_string(point) + " ";
            // Points 0 and 2 are the two ends of the way; the control point in the middle is the
            // one worth measuring.
            if (point != 1)
                return;
            // The way is 4 long, and the control point lies a quarter of that to the side, so x is
            // about 1. The tolerance allows for the frame in which the point is passed.
            EXPECT_NEAR(coin->GetTransform().Position().x, 1, 0.2);
            EXPECT_EQ(coin->Get<UIMeshLine>()->GetPointCount(), 3);
            // With visual effects switched off the sparks must not be made at all, though the
            // flight goes through the same phases.
            EXPECT_EQ(coin->GetInChildren<ParticleEmitter>() != nullptr, hasEffects);
        });
        flight.OnTravelEnd.Add([&] { EXPECT_NEAR(coin->GetTransform().Position().y, 4, 0.001); });
        flight.OnArrivalEnd.Add([&] { heard += "arrived"; });
        coin->Get<TravelingElementUIExtension>()->TravelTo({0, 4}, true);
        // The phases take 0, 0.5 and 0.1 seconds, so 0.8 is enough for all of them and the
        // removal.
        PlayFor(0.8);
        EXPECT_EQ(heard, "appeared 0 1 2 arrived");
        EXPECT_FALSE(coin);
    }
}

TEST_F(WidgetsTest, AFlightFollowsItsWaypointsAndItsArrivalOutlivesIt) {
    for (const char* fx : {"puff", "trail", "stars"})
        Resources::Override(fx, std::make_shared<Template>(fx, std::string("object ") + fx + " {\n}"));
    SceneObject& sky = Put("object sky {\n}");
    SceneObject& coin = Template("coin", R"(object coin {
        TravelElementUI {
            appearTime: 0.2, useTravelValue: Speed, travelSpeed: 8, arrivalTime: 0, pathLookAtEnabled: true
            appearFXTemplate: "puff", travelFXTemplate: "trail", arrivalFXTemplate: "stars"
            destroyTravelFXOnArrival: true
        }
        TravelingElementUIExtension
    })")
                            .Instantiate(&sky, CopyName::Same);
    // The plain reference above must not be used once the coin has been removed. This one tells
    // when that is.
    const Ref<SceneObject> flying = &coin;
    auto& flight = *coin.Get<TravelElementUI>();
    // The trail is still there when the arrival starts and has gone by its end, as
    // destroyTravelFXOnArrival asks.
    flight.OnArrivalStart.Add([&](float) { EXPECT_TRUE(IsShown("coin/trail")); });
    flight.OnArrivalEnd.Add([&] { EXPECT_FALSE(IsShown("coin/trail")); });
    // The way leads from the start to (2, 0), up to (2, 4) and back to (0, 4), which is 8 long, or
    // one second at a speed of 8.
    coin.Get<TravelingElementUIExtension>()->TravelTo({0, 4}, std::vector{Vector3{2, 0}, Vector3{2, 4}}, true);
    // The appearing takes 0.2 seconds: its effect is there after two frames and gone 0.3 seconds
    // later, when the coin is still on the first, level part.
    Play("frames 2");
    EXPECT_TRUE(IsShown("coin/puff"));
    PlayFor(0.3);
    EXPECT_FALSE(IsShown("coin/puff"));
    EXPECT_LT(coin.GetTransform().Position().y, coin.GetTransform().Position().x) << "first to the side";
    PlayUntil([&] { return !flying; });
    PlayFor(0.3);
    // The arrival effect belongs to the sky and not to the coin, so it stays where the flight
    // ended after the coin has gone, and then removes itself.
    EXPECT_NEAR(FindByPath("sky/stars").at(0)->GetTransform().Position().y, 4, 0.01);
    PlayFor(1);
    EXPECT_FALSE(IsShown("sky/stars"));
}

TEST_F(WidgetsTest, ATimelinePlaysFromAMarkOrInOneVariant) {
    using Timelines = TimelineDirectorExtensions;
    auto& director = *Put(R"(object wheel {
        TimelineDirector {
            timeline: Timeline {
                duration: 5
                tracks: [
                    { name: "Markers", marks: [{ name: "spin", time: 1 }, { name: "spin", time: 2 }] }
                    { name: "free", tracks: { name: "small", value: Scale, keys: { number: 0.5 } } }
                    { name: "still" }
                    { name: "premium", tracks: { name: "large", value: Scale, keys: { number: 2 } } }
                ]
            }
        }
    })")
                          .Get<TimelineDirector>();

    Timelines::JumpTo(director, "Markers", "spin");
    EXPECT_EQ(director.Time(), 1);
    // Goes to the next mark of that name after the present time, so from the first at 1 to the
    // second at 2.
    Timelines::Play(director, "Markers", "spin");
    EXPECT_EQ(director.Time(), 2);

    Timelines::PlayGroup(director, "free");
    // A group that doesn't exist changes nothing: the free group goes on playing and its scale of
    // 0.5 holds.
    Timelines::PlayGroup(director, "unknown");
    PlayFor(0.1);
    EXPECT_EQ(director.GetTransform().LocalScale().x, 0.5f);
    // An empty group may be played as well. It has no output track to return, and playing it mutes
    // the group that played before.
    Timelines::PlayGroup(director, "still");
    EXPECT_FALSE(Timelines::GetOutputTrack(director, "still"));
    EXPECT_TRUE(Timelines::GetGroupTrack(director, "free")->isMuted);
    Timelines::MuteGroup(director, "premium", false, true);
    Timelines::JumpTo(director, "Markers", "spin"); // muted now
    // A mark on a muted track isn't found, so the time stays at 0, where the premium group's scale
    // of 2 already applies.
    EXPECT_EQ(director.Time(), 0);
    EXPECT_EQ(director.GetTransform().LocalScale().x, 2);
}

TEST_F(WidgetsTest, ATimelineMovesTheObjectsThatItsTracksAreGiven) {
    using Timelines = TimelineDirectorExtensions;
    using Indices = std::vector<size_t>;
    using Objects = std::vector<SceneObject*>;
    auto& director = *Put(R"(object show {
        TimelineDirector {
            timeline: Timeline {
                duration: 5
                tracks: [
                    { name: "Markers", marks: { name: "spin", time: 1 } }
                    { name: "large", value: Scale, keys: [{ number: 1 }, { time: 5, number: 6 }] }
                ]
            }
        }
    })")
                          .Get<TimelineDirector>();
    SceneObject &first = Put("object first {\n}"), &second = Put("object second {\n}"),
                &third = Put("object third {\n}");
    const auto scale = [](const SceneObject& object) { return object.GetTransform().LocalScale().x; };

    Timelines::Bind(director, 1, &first);
    // Without a mark's name it goes to the track's mark at 1. The scale runs from 1 at 0 to 6 at
    // 5, so it equals the time plus one: 2 here, and 6 at the end.
    Timelines::JumpTo(director, "Markers");
    EXPECT_EQ(scale(first), 2);
    Timelines::Bind(director, "large", &second);
    Timelines::End(director);
    EXPECT_EQ(scale(second), 6);
    // The two lists are read in pairs, the first index with the first object, and so on.
    Timelines::Bind(director, Indices{1}, Objects{&third});
    Timelines::MuteTrack(director, 1, true);
    // The track is muted, so moving to 2 leaves the third object at 1. Once unmuted, the same time
    // gives 3.
    Timelines::Reset2(director, 2);
    EXPECT_EQ(scale(third), 1);
    Timelines::MuteTrack(director, "large", false);
    Timelines::Reset(director, 2);
    EXPECT_EQ(scale(third), 3);
    // Binding a track to another object leaves the earlier ones as they were last set, at 2 and 6.
    EXPECT_EQ(std::pair(scale(first), scale(second)), std::pair(2.f, 6.f));

    // Each mistake ends in a log entry and nothing is thrown. Two indices for one object don't
    // pair up, index 7 is beyond the two tracks, and the track "large" has keys but no marks.
    const std::pair<const char*, std::function<void()>> mistakes[] = {
        {"Track nowhere not found..", [&] { Timelines::Bind(director, "nowhere", &first); }},
        {"Input data error, can't bind..", [&] { Timelines::Bind(director, Indices{1, 1}, Objects{&first}); }},
        {"Can't get output track at 7 since there are only 2 tracks",
         [&] { Timelines::Bind(director, Indices{7}, Objects{&first}); }},
        {"Can't find track nowhere", [&] { Timelines::MuteTrack(director, "nowhere", true); }},
        {"Can't get track index 7", [&] { Timelines::MuteTrack(director, 7, true); }},
        {"Can't find track", [&] { Timelines::MuteTrack(nullptr, true); }},
        {"Can not find track nowhere", [&] { Timelines::JumpTo(director, "nowhere"); }},
        {"Clip in large is null", [&] { Timelines::JumpTo(director, "large"); }}};
    for (const auto& [message, mistake] : mistakes) {
        // Made anew in each round and kept until the round ends, so a message can't pass for that
        // of another mistake.
        const Tests::ExpectedLog log(message);
        mistake();
    }
}

TEST_F(WidgetsTest, TheConfigurationPlacesAnElement) {
    auto& element =
        *Put("object art {\nanchor: top-right\npivot: top-right\nUiAssetController\n}").Get<UiAssetController>();
    // Joins the extra fields to a fixed rect and rotation, applies the result to the same element
    // and returns its rectangle as seen from its pivot.
    const auto apply = [&](const std::string& more) {
        element.Init(UiAsset(Json(R"({"rect": [1, 2, 30, 40], "rotation": [0, 0, 15])" + more + "}")));
        return element.GetTransform().GetRect();
    };
    const std::string anchors = R"(, "anchor": [0, 0, 0, 0], "offset": [5, 5, 15, 25])";
    EXPECT_EQ(apply(""), (Rect{-30, -40, 30, 40}));
    // With an anchor the size comes from the offsets, 15 - 5 by 25 - 5, and the rect is passed
    // over. In the next case skip_after_anchor is false, and the rect's 30 by 40 applies again.
    EXPECT_EQ(apply(anchors), (Rect{0, 0, 10, 20}));
    EXPECT_EQ(apply(anchors + R"(, "skip_after_anchor": false, "pivot": [1, 1])"), (Rect{-30, -40, 30, 40}));

    // Puts the plain placement back, since the calls before have changed anchors and pivot.
    apply("");
    Play("frames 1");
    // Arabic mirrors the element: x changes its sign, and anchors and pivot move from the right
    // side, 1, to the left, 0. Going back to English must restore all of them.
    for (const auto& [language, x, side] : {std::tuple{"ar", -1, 0}, {"en", 1, 1}}) {
        Speak(language);
        const Transform& place = element.GetTransform();
        EXPECT_EQ(place.AnchoredPosition().x, x) << language;
        EXPECT_EQ(std::tuple(place.AnchorMin().x, place.AnchorMax().x, place.Pivot().x), std::tuple(side, side, side));
    }
    // Both stay in force to the end of the test, so they cover the two broken assets that follow.
    const Tests::ExpectedLog shortList("UI Asset must have anchor list"), missing("UI Asset must have rect list");
    EXPECT_EQ(apply(R"(, "anchor": [0, 0, 1])").Size(), Vector2()) << "what wasn't read is zero";
    // Without a rect the reading stops before the rotation, which stays zero although it is given.
    EXPECT_EQ(UiAsset(Json(R"({"rotation": [0, 0, 15]})")).Rotation, Vector3());

    // An entry that is there but empty switches the object off.
    element.Init(UiAsset::GetAsset(Json(R"({"art": {}})"), "art"));
    EXPECT_FALSE(element.Object().IsActive());
}

TEST_F(WidgetsTest, TheConfigurationStylesATextAndChoosesAPicture) {
    const auto placed = [](const std::string& more) {
        return Json(R"({"rect": [0, 300, 600, 200], "rotation": [0, 0, 8], )" + more + "}");
    };
    auto& art = *Put("object art {\nImage\nDownloadableUiAssetController { image: root }\n}")
                     .Get<DownloadableUiAssetController>();
    const Image& image = *art.Get<Image>();
    int finished = 0;
    art.Init(DownloadableUiAsset(placed(R"("texture": "worlds/moor_dawn")")), [&] { ++finished; });
    // The image is off until its picture has arrived, so an empty frame isn't seen in the
    // meantime.
    EXPECT_FALSE(image.IsEnabled());
    PlayUntil([&] { return finished == 1; });
    EXPECT_TRUE(image.IsEnabled());
    EXPECT_EQ(image.GetSprite()->GetTexture()->Name(), "worlds/moor_dawn");

    auto& title =
        *Put("object title {\nText { text: \"Winter sale\", size: 96 }\nTextUiAssetController { text: root }\n}")
             .Get<TextUiAssetController>();
    const Text& text = *title.Get<Text>();
    title.Init(TextUiAsset(placed(R"("color": "#FF0000", "underlay": "#000000")")));
    EXPECT_EQ(text.GetColor(), (Color{1, 0, 0, 1}));
    EXPECT_NE(text.Style().underlay.offset, Vector2());
    title.Init(TextUiAsset(placed(R"("outline": "#0000FF")")));
    // This asset names no colour, so the text goes back to white, and the underlay of the asset
    // before is switched off. Nothing of an earlier style may shine through.
    EXPECT_EQ(text.GetColor(), kWhite);
    EXPECT_EQ(text.Style().outline.color, (Color{0, 0, 1, 1}));
    EXPECT_GT(text.Style().outline.width, 0);
    EXPECT_EQ(text.Style().underlay.color.a, 0);

    // The picture from before doesn't pass for one that fails.
    const Tests::ExpectedLog unknown("nowhere_png");
    art.Init(DownloadableUiAsset(placed(R"("texture": "nowhere")")), [&] { ++finished; });
    PlayFor(0.2);
    // The picture loaded before is hidden instead of being left in place, and the callback doesn't
    // run for a failure, so the count stays at 1.
    EXPECT_FALSE(image.IsEnabled());
    EXPECT_EQ(finished, 1);

    // Here the colours are given directly: the first colours the text, while outline and underlay
    // need to be asked for by the configuration itself.
    title.Init(TextUiAsset({1, 0, 0, 1}, kBlack, kBlack, UiAsset(placed(R"("more": 1)"))));
    EXPECT_EQ(text.GetColor(), (Color{1, 0, 0, 1}));
    EXPECT_EQ(text.Style().outline.color.a, 0) << "its colours alone switch on neither";
    EXPECT_EQ(DownloadableUiAsset::CreateDownloadableUiAsset(placed(R"("texture": "a")"))->Texture, "a");
    // An empty document and one that isn't an object both give no asset at all, which the caller
    // has to check for.
    for (const char* none : {"{}", "7"})
        EXPECT_FALSE(DownloadableUiAsset::CreateDownloadableUiAsset(Documents::FromJson(none))) << none;
}

} // namespace
} // namespace Lexmoor
