#pragma once

// A second chance, for a price or a video. It always ends with one decision. The back key gives nothing up.

#include "game/contracts/Forward.h"
#include "game/contracts/adverts/AdsSource.h"
#include "game/model/resources/ResourcePool.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/parts/RewardedVideo.h"

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class SimpleResourceWidget;

class PayOrVideoPopupController : public Component, public ICloseScreen {
public:
    enum class Decision { Close, PayResource, WatchVideo };

    struct Config {
        std::string TitleTid;
        std::string DescriptionTid;
        /// Instead of the key's text.
        std::string DescriptionText;
        std::string CancelTid;
        std::string TrackSubcategory;
        const IBoardTrackingInfoHelper* BoardTrackingHelper = nullptr;
        Callback<Decision> DecisionCallback;
        Lexmoor::AdsSource AdsSource = Lexmoor::AdsSource::PayOrVideoPopup;
        bool ForceDisableVideos = false;
        /// After the decision.
        Callback<> OnClose;
        /// One resource.
        ResourcePool ResourceCost;
    };

    static void SpawnPopup(Callback<PayOrVideoPopupController&> onCreated);

    /// Before it is shown.
    void Init(const Config& config);
    bool DoNotShowRewardedVideo() const;

    void CloseScreen() override;
    void OnCreate() override { _backKey.Take(*this); }
    void VisitFields(FieldVisitor& fields) override;

protected:
    void SetButtonsCallbacksEnabled(bool enabled);
    virtual void CloseWithDecision(Decision decision);

    Config _config;
    Ref<LocalizedTextBase> _descriptionText;
    Ref<Button> _closeButton;

private:
    void ShowWayOut();
    void OnShow();
    void OnHide();
    void LoadVideo();
    void ShowVideoState(PlacementState state);
    void Pay();
    void OfferShop();
    void WatchVideo();
    void OnVideoWatched();

    Ref<LocalizedTextBase> _titleText;
    Ref<LocalizedTextBase> _cancelText;
    Ref<SimpleResourceWidget> _resourceWidget;
    Ref<Button> _payCoinsButton;
    Ref<Button> _watchVideoButton;
    /// May be none. In place of the close button where there is no video to be had.
    Ref<Button> _declineButton;
    Ref<SceneObject> _loadingVideo;

    BackButtonLock _backKey;
    RewardedVideo _video;
    Subscription _placementChanged;
    bool _isListening = false;
    bool _isDecided = false;
};

ENUM_NAMES(PayOrVideoPopupController::Decision, Close, PayResource, WatchVideo)

} // namespace Lexmoor
