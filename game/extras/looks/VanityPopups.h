#pragma once

#include "game/contracts/store/VanityShop.h"
#include "game/cosmetics/VanityManager.h"
#include "game/ui/popups/ConfirmationVariants.h"
#include "game/ui/popups/PopupBehaviours.h"

namespace Lexmoor {

class GameNotificationSpawner;
class ProgressBar;
class RewardedAdButtonController;
class SimpleResourceWidgetContainer;

/// Once the popup is gone, unless the game ends with it.
void AfterClosing(const Ref<UIScreen>& popup, Callback<> action);

/// Asks before an item is bought, shows the videos that it needs, or says where its pieces are found.
class VanityConfirmationPopupController : public ConfirmationImagePopupController {
public:
    static constexpr const char* kTemplate = "ConfirmationImagePopup_VanityVariant";

    /// `onConfirm` buys the item, or counts a video that was watched to its end.
    void Init(std::shared_ptr<const VanityItem> item, Callback<> onConfirm);
    const Transform& Picture() const;

    void VisitFields(FieldVisitor& fields) override;

private:
    void InitPurchase();
    void InitVideos();
    void InitPiecesCallToAction();
    void ShowVideosWatched();
    void OnVideoFinishedSuccessfully();

    Ref<SimpleResourceWidgetContainer> _cost;
    Ref<SceneObject> _costButton;
    Ref<SceneObject> _textButton;
    Ref<RewardedAdButtonController> _watchVideo;
    Ref<GameNotificationSpawner> _toasts;
    Ref<LocalizedTextBase> _videosWatched;
    Ref<LocalizedTextBase> _name;
    Ref<ProgressBar> _pieces;

    std::shared_ptr<const VanityItem> _item;
    Callback<> _onConfirm;
};

/// Hands over an item whose pieces are complete, at once or for a video.
class VanityItemUnlockPopupController : public InOutAnimatedPopupController {
public:
    static constexpr const char* kTemplate = "VanityItemUnlockPopup";

    /// The popup grows out of `from` and shrinks into `to`, or back into `from`.
    static void Open(std::shared_ptr<const VanityItem> item, SceneObject& from, SceneObject* to, Callback<> onRemoved);

    void Equip();
    /// Where that costs the item's pieces it asks first.
    void Close() override;

    void VisitFields(FieldVisitor& fields) override;

private:
    void Show(std::shared_ptr<const VanityItem> item);
    void ShowState();
    void UnlockByVideo();
    void ConfirmLossAndClose();
    std::int64_t PiecesToLose() const;

    Ref<LocalizedTextBase> _header;
    Ref<Image> _itemImage;
    Ref<LocalizedTextBase> _itemName;
    Ref<SceneObject> _unlockedButtons;
    Ref<SceneObject> _lockedButtons;
    Ref<RewardedAdButtonController> _unlockByAdButton;
    std::shared_ptr<const VanityItem> _item;
};

/// For the reward popups.
class VanityItemUnlockPopup : public Object, public IVanityItemUnlockPopup {
public:
    void Show(std::shared_ptr<const VanityItem> item, SceneObject& from, Callback<> onRemoved) override {
        VanityItemUnlockPopupController::Open(std::move(item), from, nullptr, std::move(onRemoved));
    }
};

/// Explains the page of looks.
class VanityTutorialPopupController : public Component {
public:
    static constexpr const char* kTemplate = "PopupTutorial_VanityVariant";
    static constexpr const char* HistoryId = "id_vanity_tutorial_popup";

    void Close();

    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Lexmoor
