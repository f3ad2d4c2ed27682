#pragma once

// The feeding event's own screen: the cat, its milestones, and a button for whatever comes next.

#include "game/collections/ShownInStates.h"
#include "game/collections/feed_the_cat/RedizFeature.h"
#include "game/rewards/granting/RewardsAnimationConfig.h"

namespace Lexmoor {

class ProgressBar;
class RedizFeatureAnimalAnimationController;

using RedizFeatureStateComponentController = ShownInStates<RedizFeatureVisualState>;

/// A place on the event's bar: its start, or a milestone.
class RedizStepView : public Component {
public:
    void Init(const std::string& picture, const std::string& marker, const std::string& checkmark);
    /// Plain rewards disappear when they are claimed, the cat's ages stay.
    void UpdateProgress(const ResourcePool& reward, bool isReached, bool isClaimed, bool isGrowth);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _picture;
    Ref<Image> _marker;
    Ref<Image> _checkmark;
    Ref<Text> _amount;
};

/// All milestones on one bar, each as wide as the others.
class RedizFeatureUIProgressComponentController : public Component {
public:
    void Init(const RedizFeature& feature);
    void UpdateProgress(const RedizMilestoneManager& manager);
    /// Each milestone that is reached counts 100, and the next one its share.
    static int CalculateProgressBarVisualProgressValue(int points, const std::vector<RedizMilestone>& milestones);

    void VisitFields(FieldVisitor& fields) override;

private:
    std::vector<Ref<RedizStepView>> _steps;
    Ref<Image> _background;
    Ref<ProgressBar> _bar;
};

/// The milestone in progress: its bar, the bowl that fills, and what it will give.
class RedizFeatureUIMilestoneProgressComponentController : public Component {
public:
    void Init(const RedizEvent& event);
    void UpdateMilestoneProgress(const RedizFeature& feature);

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowNextReward(const RedizFeature& feature);

    /// Start and length, in percent of the milestone: where the bowl's pictures show. Outside of them it is full.
    std::vector<Vector2> _foodContainerRanges{{0, 10}, {10, 60}};
    Ref<ProgressBar> _bar;
    Ref<Image> _fill;
    Ref<Image> _foodIcon;
    Ref<Image> _foodContainer;
    Ref<Image> _nextReward;
};

/// A tile of the collection, or its empty place.
class RedizCollectionItemController : public Component {
public:
    static constexpr const char* kTemplate = "RedizCollectionItem";

    void Init(const std::string& tileId, bool isPremium, const RedizEvent& event);
    void SetState(bool completed);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _checkmark;
    Ref<Image> _emptySlot;
    Ref<Image> _completedImage;
};

class RedizFeatureUICollectionComponentController : public Component {
public:
    void UpdateProgress(const RedizFeature& feature);

    void VisitFields(FieldVisitor& fields) override;

private:
    void CreateItems(const RedizFeature& feature);

    Ref<Image> _background;
    Ref<SceneObject> _itemsContainer;
    Ref<Text> _counter;
    Ref<SceneObject> _title;
    std::vector<Ref<RedizCollectionItemController>> _items;
};

class RedizPopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "RedizFeaturePopup";

    void Init(bool newEvent);
    void ButtonClicked();
    void OnInfoPressed();
    void Close();
    /// Of a milestone, which the player has been given.
    void ShowReward(RewardsAnimationConfig box);

    void CloseScreen() override { Close(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    void OnShow();
    void LoadImages();
    void UpdateState();
    void UpdateTexts();
    void ShowPrize();
    void LoadCat();
    void ShowTimeLeft();
    Routine Tick();
    void UpdateStateSoon();
    void OnScheduleFinished();
    void Claim();
    bool TryToOpenRepeatPopup();
    void OpenLevel();
    void Leave();

    Ref<Button> _mainButton;
    Ref<LocalizedTextBase> _buttonText;
    Ref<Text> _timeLeft;
    Ref<LocalizedTextBase> _title;
    Ref<LocalizedTextBase> _milestoneAccomplished;
    Ref<LocalizedTextBase> _allMilestonesTitle;
    Ref<LocalizedTextBase> _allMilestonesDescription;
    Ref<Image> _background;
    Ref<Image> _rug;
    Ref<RedizFeatureAnimalAnimationController> _cat;
    Ref<RedizFeatureUIProgressComponentController> _progress;
    Ref<RedizFeatureUIMilestoneProgressComponentController> _milestoneProgress;
    Ref<RedizFeatureUICollectionComponentController> _collection;
    Ref<Image> _prize;
    Ref<Text> _prizeAmount;
    Ref<SceneObject> _joyFx;

    RedizFeature* _feature = nullptr;
    RedizFeatureVisualState _state = RedizFeatureVisualState::PREVIEW;
    bool _newEvent = false;
    /// From the cat's joy until the reward's box has gone.
    bool _isGivingReward = false;
    bool _isLeaving = false;
};

} // namespace Lexmoor
