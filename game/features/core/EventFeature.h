#pragma once

// A scheduled feature with a card on the events screen and a main popup that the card opens. Its table has a row for
// each state of the card, in a set that the run names:
//
//     "cards_default": [{"id": "running", "icon": "cat_icon", "title_text": "...", "title_asset": {...}, ...}]

#include "game/events/screen/EventCardController.h"
#include "game/features/core/FeatureRepetition.h"
#include "game/features/core/FeatureTutorial.h"
#include "game/features/core/ScheduledFeature.h"

namespace Lexmoor {

class ProgressBar;
class TextUiAssetController;
class DownloadableUiAssetController;
class UiAssetController;

class EventFeature : public ScheduledFeature, public IEventCardProvider {
public:
    EventFeature();

    /// The main popup opens, from this source.
    Event<const std::string&> PopupOpen;
    void OpenMainPopup(const std::string& source);

    /// Explains the event.
    void ShowTutorial(ScreenCallback onCreated = {});
    /// An offer that comes with an opened event waits until the first opening has explained itself, and until what it
    /// begins with has been paid.
    void EndIntroduction();
    /// What the run says of playing it again; none when it says nothing.
    std::optional<FeatureRepetitionData> RepetitionData() const;

    virtual bool IsRewardToCollect() const { return false; }
    virtual bool Completed() const { return false; }
    /// The run's time is over, but the player is in the middle of it.
    virtual bool IsStillPlayed() const { return false; }

    FeatureCardState CardState() const { return _cardState; }
    /// Chooses the card's state anew. Features call it when what decides it has changed.
    void UpdateCardState();
    virtual void OnPressCard();

    bool IsActive() const final { return Feature::IsActive(); }
    bool HasEventCardAlert() const override;
    int EventCardUnlockLevel() const override { return MinLevel(); }
    BaseEventCardController* InstantiateEventCard(SceneObject& parent) override;
    bool IsNewEventPopupAvailable() const override;
    void ShowNewEventPopup() override;
    bool IsFastPlayEvent() const override { return false; }

protected:
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;
    /// `isFirst`: the player has never seen it before, in whatever run.
    virtual void OpenMainPopupImpl(bool isFirst) = 0;
    /// It is about to give something by itself, and calls `EndIntroduction` when that has been seen.
    virtual bool OpensWithPrize() const { return false; }
    virtual void SpawnTutorial(ScreenCallback onCreated) const { _tutorial.SpawnPopup(std::move(onCreated)); }
    /// While the run is on and the feature unlocked.
    virtual FeatureCardState ActiveState() const;
    /// Adds what the card's row doesn't say: the bar's values, a picture that depends on the progress.
    virtual void FillCard(EventCard&) const {}
    /// Further pictures of a card's row.
    virtual std::vector<std::string> CardPictures(const AttrDic& /*row*/) const { return {}; }
    virtual const char* CardTemplate() const { return "EventFeatureCard"; }
    virtual const char* TutorialTemplate() const { return FeatureTutorial::kPopup; }
    const FeatureTutorial& Tutorial() const { return _tutorial; }

private:
    std::vector<AttrDic> ActiveFeatureCards() const;
    std::optional<EventCard> CardOf(FeatureCardState state) const;
    void PreDownloadCards();
    void SetInactiveState();
    void SetState(FeatureCardState state);
    void SeeRun();

    AttrDic _featureConfig;
    FeatureTutorial _tutorial;
    FeatureCardState _cardState = FeatureCardState::Finished;
    /// The newest view.
    Ref<BaseEventCardController> _card;
    EventNews _news;
    /// The main popup has opened, and is yet to explain itself or to give what it begins with.
    bool _isIntroducing = false;
};

class StandardEventCardController : public BaseEventCardController {
public:
    /// Before the first `Init`.
    void SetFeature(EventFeature& feature, bool isNew);

    bool IsEventActive() const override;
    bool IsEventUnlocked() const override { return _feature->IsUnlocked(); }
    bool HasAlert() const override;
    std::int64_t TimeLeft() const override;

    void Init(const EventCard& card) override;
    void ClickInfo();

    void VisitFields(FieldVisitor& fields) override;

private:
    void InitProgressBar();

    EventFeature* _feature = nullptr;
    bool _isNew = false;

    Ref<UiAssetController> _timer;
    Ref<Image> _timerBackground;
    Ref<TextUiAssetController> _titleAsset;
    Ref<UiAssetController> _progressBarAsset;
    Ref<ProgressBar> _progressBar;
    Ref<Image> _progressBarBackground;
    Ref<DownloadableUiAssetController> _rewardIcon;
    Ref<DownloadableUiAssetController> _collectableIcon;
    Ref<TextUiAssetController> _descriptionAsset;
    Ref<LocalizedTextBase> _description;
    Ref<UiAssetController> _buttonAsset;
    Ref<LocalizedTextBase> _buttonText;
    Ref<DownloadableUiAssetController> _icon;
    Ref<UiAssetController> _infoButton;
};

} // namespace Lexmoor
