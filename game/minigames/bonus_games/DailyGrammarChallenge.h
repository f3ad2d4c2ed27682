/*
 * Declares the day marker, the popup and the map button that opens it. The popup hands one
 * DailyGrammarStreak to UpdatePlayButton and UpdateDays at each refresh, and the markers only show
 * the state they are given. The button keeps no state either: UpdateState asks the feature each
 * time.
 */
#pragma once

// The daily quiz of grammar: its button on the map, and the popup with the streak.

#include "game/minigames/bonus_games/DailyGrammarStreak.h"
#include "game/ui/BackButtonManager.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class BonusGameFeature;
class CounterComponent;
class LockController;
class RewardedAdButtonController;
class RewardsSkeletalAnimationController;

/// A day of the streak.
class DailyGrammarDayUnitController : public Component {
public:
    // Done days are InactiveCompleted, or ActiveCompleted if finished today. Active is the place
    // of today's quiz, Next the one after it when today is done, Missed the first day to make up
    // for, and Inactive the rest. The numbers are used as indices, so a new state also needs its
    // object at the same place.
    enum class State { Inactive, InactiveCompleted, Active, ActiveCompleted, Next, Missed };

    void SetDay(int day);
    void SetRewardImage(const std::string& rewardImageAsset);
    void SetActiveState(State state);

    void VisitFields(FieldVisitor& fields) override;

private:
    /// In the order of the states.
    std::vector<Ref<SceneObject>> _states;
    std::vector<Ref<LocalizedTextBase>> _days;
    std::vector<Ref<Image>> _rewardImages;
};

class DailyGrammarChallengePopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "DailyGrammarChallengePopup";

    // Worked out anew at each call, so a snapshot kept over a quiz or a claim is out of date.
    DailyGrammarStreak Streak() const;
    /// Of which there is one.
    int FirstMissedDay(const DailyGrammarStreak& streak) const;
    void PlayTodaysChallenge();
    void PlayMissedChallenge();
    void ClaimGoalReward();
    void OnPressInfo();
    void Close();

    void CloseScreen() override { Close(); }
    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    void SetUpBox();
    void BreakStreak();
    void UpdateVisuals();
    void UpdatePlayButton(const DailyGrammarStreak& streak);
    void UpdateDays(const DailyGrammarStreak& streak);
    void UpdateBox();
    void PlayChallenge(int day);
    void AfterPlayFlow();

    Ref<Button> _playButton;
    Ref<LocalizedTextBase> _playText;
    Ref<SceneObject> _closeButton;
    Ref<RewardedAdButtonController> _videoButton;
    Ref<RewardsSkeletalAnimationController> _rewardBox;
    Ref<SceneObject> _rewardGlow;
    Ref<SceneObject> _rewardLock;
    Ref<LocalizedTextBase> _description;
    Ref<LocalizedTextBase> _progression;
    Ref<SceneObject> _tooltip;
    std::vector<Ref<DailyGrammarDayUnitController>> _days;
    Ref<SceneObject> _tomorrow;
    Ref<CounterComponent> _tomorrowTimer;

    // Not owned. Null until OnStart, and the methods that use it don't check.
    BonusGameFeature* _feature = nullptr;
    // Until the loading event sets it, UpdateBox leaves the box alone.
    bool _isBoxLoaded = false;
    Subscription _boxLoaded;
};

class DailyGrammarButtonController : public Component {
public:
    static constexpr const char* kTemplate = "bonus_games/DailyGrammarButton";

    void UpdateState();
    void OpenScreen();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    Ref<SceneObject> _newBadge;
};

} // namespace Lexmoor
