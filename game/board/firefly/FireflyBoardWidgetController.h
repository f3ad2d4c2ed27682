#pragma once

#include "game/board/screen/BoardNeighbours.h"
#include "game/contracts/Forward.h"
#include "game/contracts/TrackingOpenSource.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class IFireflyManager;
struct WordData;

/// On the root of the shop's popup that sells fireflies.
class IFireflyOfferPopup {
public:
    static constexpr const char* kTemplate = "FireflyOfferPopup";

    virtual ~IFireflyOfferPopup() = default;
    virtual void Init(TrackingOpenSource openingSource, Callback<> onSuccessPurchase, Callback<> onPressClose) = 0;
};

/// Slides in at the board's side to launch the fireflies. Without any, it offers them to a player who is stuck.
class FireflyBoardWidgetController : public Component, public IBoardWidget {
public:
    // The board takes no input between these two.
    Event<> FirefliesPowerupStart;
    Event<> FirefliesPowerupFinished;

    void Init(BaseBoardController& board) override;
    void OnQuitLevel() override { StopBooster(); }
    void TryActivateBooster();
    /// For good.
    void StopBooster();
    bool PlayingBoosterAnim() const { return _state == State::Flying; }

    void VisitFields(FieldVisitor& fields) override;

private:
    enum class State { Resting, SlidingIn, Flying, Stopped };

    void DelayedTryActivateBooster();
    void StartBoosterAnimation();
    void OnFireflyConsumed();
    void OnLastFireflyFinished();
    void ReportLaunch();
    void EndLaunch();
    void OnAmountUpdated(std::int64_t previous, std::int64_t current);
    void OnVideoAdsStateUpdate(AdTypeState oldState, AdTypeState newState);
    void ShowBuyButton();
    void OnBuyPressed();
    void ShowStock();
    void SlideIn();
    void SlideOut();

    Ref<Text> _amountText;
    Ref<SceneObject> _activeImage;
    Ref<SceneObject> _inactiveImage;
    Ref<SceneObject> _plusIcon;
    Ref<Button> _button;
    /// Beside the widget, which is switched off while it is out.
    Ref<SceneObject> _firefliesContainer;

    Ref<BaseBoardController> _board;
    IFireflyManager* _manager = nullptr;
    State _state = State::Resting;
    std::vector<const WordData*> _wordsToPowerUp;
    int _unreported = 0;
    bool _isReported = false; // this launch, or its beginning
    float _initialX = 0;
    bool _tryAfterBoardOnTopAgain = false;
    bool _interstitialActive = false;
    Tween _slide;
    Tween _initialDelay;
    Subscription _obstacle;
    std::vector<Subscription> _subscriptions;
};

} // namespace Lexmoor
