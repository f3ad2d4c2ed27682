#pragma once

// A run that the player has finished may be played again: for free, for a video or for a price.

#include "game/contracts/Forward.h"
#include "game/contracts/adverts/AdsSource.h"
#include "game/model/resources/ResourcePool.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/loading/SkeletalLoader.h"
#include "game/ui/parts/RewardedVideo.h"

namespace Lexmoor {

class FeatureScheduleManager;
class SimpleResourceWidget;
class SkeletalAnimationController;

/// What a repetition takes, as the features' tables write it.
enum class FeatureRepetitionCostType { FREE, VIDEO_AD };
ENUM_TEXTS(FeatureRepetitionCostType, (FREE, "free"), (VIDEO_AD, "video"))

/// A row of the table's "repetition". The run names the one to use in its "repetition_config".
struct FeatureRepetitionData {
    std::string Id;
    // Keys of texts.
    std::string TitleTextTid;
    std::string DescriptionTextTid;
    std::string DescriptionNoAdsTextTid;
    std::string ButtonAdsTextTid;
    std::string ButtonCloseTextTid;

    /// None when no row has the id.
    static std::optional<FeatureRepetitionData> Find(const AttrDic& featureConfig, const std::string& id);
};

/// A picture, or where that is empty a figure.
struct FeatureRepetitionVisualsData {
    std::string ImageAsset;
    SkeletalAssetData SkeletalAsset;
    SkeletalAssetData SkeletalDefaultAsset;
    float SkeletalScale = 1;
    std::string IdleAnimationId;
};

struct FeatureRepeatPopupData {
    FeatureRepetitionData Model;
    Lexmoor::AdsSource AdsSource;
    FeatureRepetitionVisualsData VisualsData;
    /// One resource; without any only a video counts.
    ResourcePool PayCost;
    /// The offer closes with the run, and takes nothing.
    FeatureScheduleManager* Schedule = nullptr;
    /// What was paid for is played also after the run. So a video that is under way at its end still counts.
    bool IsPlayedOn = false;
    std::string TemplateId = "FeatureRepeatPopup";
};

class FeatureRepeatPopupController : public Component {
public:
    /// One of the two is called: when the player has paid, in the same step, or when the popup has gone without that.
    static void SpawnPopup(FeatureRepeatPopupData popupData, Callback<> onRepeatSuccess, Callback<> onClosed);

    void Init(FeatureRepeatPopupData popupData, Callback<> onRepeatSuccess, Callback<> onClosed);

    void Close() { CloseWith(false); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowVisuals();
    void FollowConnection();
    void ListenToVideos();
    void ShowVideoState(PlacementState state);
    void SetVideoButtonsInteractable(bool isInteractable);
    void Pay();
    void PlayVideo();
    void OnVideoFailed();
    void OnRunEnded();
    void CloseWith(bool success);

    Ref<LocalizedTextBase> _titleText;
    Ref<LocalizedTextBase> _descriptionText;
    Ref<LocalizedTextBase> _closeText;
    std::vector<Ref<LocalizedTextBase>> _adsTexts;
    Ref<Button> _watchVideoButton;
    Ref<SceneObject> _payOrVideoGroup;
    Ref<SimpleResourceWidget> _resourceWidget;
    Ref<Button> _payOrVideoButton;
    std::vector<Ref<SceneObject>> _loadingIndicators;
    Ref<Image> _image;
    Ref<SkeletalAnimationController> _skeletal;

    FeatureRepeatPopupData _data;
    Callback<> _onSuccess;
    Callback<> _onClosed;
    bool _success = false;
    bool _isClosing = false;
    Subscription _connectivityChange;
    Subscription _videoState;
    RewardedVideo _video;
    BackButtonLock _backKey;
};

} // namespace Lexmoor
