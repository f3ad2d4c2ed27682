#pragma once

#include "game/extras/piggy/PiggyBankWidgets.h"
#include "game/store/offers/OfferPopups.h"
#include "game/ui/BackButtonManager.h"

#include "engine/animation/Tween.h"

namespace Lexmoor {

class GameNotificationSpawner;

/// One of the stamps that make a free bank.
class PiggyBankFreeProgressComponentController : public Component {
public:
    /// The stamp's place in the row; the last one stands for the free bank.
    enum class Side { First, Middle, Last };

    void Init(Side side);
    void UpdateData(bool isCompleted);
    /// The stamp comes down on its place.
    void PlayStampAnimation();

    void VisitFields(FieldVisitor& fields) override;

private:
    // In the order of the sides.
    std::vector<Ref<SceneObject>> _backgrounds;
    std::vector<Ref<Image>> _piggies;
    Side _side = Side::Middle;
    Ref<SceneObject> _completedCheck;
    Ref<SceneObject> _particles;
};

/// The row of stamps, and what the buy button says.
class PiggyBankFreeController : public Component {
public:
    void Init();
    void UpdateData(bool canBuy);
    /// For the emptying that the last update was about.
    void PlayStampAnimation();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<PiggyBankFreeProgressComponentController> _stampTemplate;
    Ref<LocalizedTextBase> _descriptionText;
    Ref<SceneObject> _freeBadge;
    Ref<Image> _buyButton;
    Color _purchaseColor, _freeColor;
    Ref<LocalizedTextBase> _priceText;

    std::vector<Ref<PiggyBankFreeProgressComponentController>> _stamps;
    size_t _currentStamp = 0;
    Tween _pulse;
};

class PiggyBankPopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "PiggyBankPopup";

    /// The popup closes, by the player or by itself.
    Event<> OnClose;

    /// The first time an explanation comes before it.
    static void Open(TrackingOpenSource openSource, Callback<> onClose = {});
    void Init(TrackingOpenSource openSource);

    void OnStart() override;
    void OnEnable() override;
    void CloseScreen() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Refresh();
    Routine Tick();
    void BuyPiggyBank();
    void OfferRestart();
    void OnEmptied(const ResourcePool& content, bool isFree);
    void OnOpened();
    void OnPurchaseFinished();
    void OnEmptyFailed();
    void EndEmptying();
    void OnScheduleFinished();
    void Close(const std::string& reason);
    void OpenInfo();

    Ref<PiggyBankMainAnimationController> _piggy;
    Ref<PiggyBankFreeController> _free;
    Ref<ProgressBar> _progressBar;
    Ref<Text> _timeLeftText;
    Ref<LocalizedTextBase> _statusText;
    Ref<Image> _buyButton;
    Ref<GameNotificationSpawner> _toasts;

    TrackingOpenSource _openSource = TrackingOpenSource::Empty;
    OfferPopupTracking _tracking;
    /// From the tap on the button until the bank stands there empty, or the purchase has failed.
    bool _isEmptying = false;
    bool _isOpening = false; // while the bank's animation runs
    /// Of a free bank, to be shown when that stands open. A purchase shows its own reward.
    std::optional<ResourcePool> _freeContent;
    bool _isWindowOver = false;
    std::vector<Subscription> _subscriptions;
};

/// Explains the bank: before its first popup, and whenever it is asked.
class PiggyBankPopupTutorialController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "Tutorials/PopupTutorialPiggyBankVariant";
    static constexpr const char* HistoryId = "id_piggy_bank_tutorial_popup";

    /// Runs once it has closed.
    Callback<> OnHidden;

    void OnCreate() override;
    void CloseScreen() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<LocalizedTextBase> _freeDescription;
    Ref<Image> _freeIcon;
    std::shared_ptr<Sprite> _freePiggy;
};

} // namespace Lexmoor
