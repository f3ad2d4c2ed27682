#pragma once

#include "game/contracts/adverts/IShopAdsPopup.h"
#include "game/ui/Forward.h"
#include "game/ui/parts/RewardedVideo.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class ResourcePool;
class RewardsWidget;

/// One gift, and what the player does for it.
class ShopAdsPopupWidget : public Component {
public:
    void Show(bool isOffered, bool isInteractable, const ResourcePool& reward);
    void SetButtonText(const LocalizeTextKey& text);
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Button> _button;
    Ref<LocalizedTextBase> _buttonText;
    Ref<RewardsWidget> _rewards;
};

/// The free gifts for those who leave the shop: a video, a survey, an audio advert.
class ShopAdsPopupController : public Component, public IShopAdsPopup {
public:
    void InitWithSource(AdsSource source) override;

    // The buttons.
    void PlayVideoAd();
    void ShowSurvey();
    void PlayAudioAd();
    void Close();

    void VisitFields(FieldVisitor& fields) override;

private:
    void UpdateView();
    void OnVideoWatched();
    void OnSurveyAnswered(std::int64_t seconds);
    void OnRewardGiven(const ResourcePool& reward);

    Ref<ShopAdsPopupWidget> _video;
    Ref<ShopAdsPopupWidget> _survey;
    Ref<ShopAdsPopupWidget> _audio;

    AdsSource _source = AdsSource::StorePopup;
    std::vector<Subscription> _changes;
    RewardedVideo _gift;
    /// From the opening of a survey to its answer.
    Subscription _surveyReward;
};

} // namespace Lexmoor
