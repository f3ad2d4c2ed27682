/*
 * Runs the widget at the board's side through a launch: it picks words, slides in, sends one
 * firefly along each word and slides out after the last. Events from the board, the hints, the
 * stock and the ads feed into it, and `_state` decides which may act: a launch or a buy offer
 * begins only from Resting, and Stopped rules out both. While a launch runs the board is told so,
 * and EndLaunch gives it back. Init has to come first, since it sets the board, the manager and
 * the position from which the slides are measured.
 */
#include "game/board/firefly/FireflyBoardWidgetController.h"

#include "game/board/firefly/FireflyController.h"
#include "game/board/firefly/FireflyManager.h"
#include "game/board/hints/HintManager.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/store/Store.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/animation/Sequence.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

constexpr float kOutside = 150;
// Also the wait before the fireflies are created, so that they start from a widget that has
// arrived.
constexpr float kSlideDuration = 0.4f;
constexpr float kRetryDelay = 0.5f;

} // namespace

void FireflyBoardWidgetController::Init(BaseBoardController& board) {
    _board = &board;
    _manager = &Service<IFireflyManager>();
    // Has to be read before the shift below: SlideIn returns to this x, and SlideOut goes to
    // kOutside beyond it.
    _initialX = GetTransform().AnchoredPosition().x;
    GetTransform().SetAnchoredPosition(GetTransform().AnchoredPosition() + Vector2{kOutside, 0});
    Object().SetActive(false);
    _button->SetInteractable(false);
    _button->clicked.Add(Bind<&FireflyBoardWidgetController::OnBuyPressed>(this));

    _subscriptions.push_back(
        board.EnterAnimationFinished.Subscribe(Bind<&FireflyBoardWidgetController::TryActivateBooster>(this)));
    // What has been used is reported first. Stopped then turns away retries that are still waiting
    // in a sequence.
    _subscriptions.push_back(board.OnClose.Subscribe(Bind(this, [this] {
        ReportLaunch();
        _state = State::Stopped;
    })));
    auto& appEvents = Service<AppEvents::IAppEvents>();
    for (auto* event : {&appEvents.WillGoBackground(), &appEvents.GameWillRestart()}) // may be the end
        event->Add(IGameSaver::kBeforeSaving, Bind<&FireflyBoardWidgetController::ReportLaunch>(this));
    _subscriptions.push_back(
        board.Hints().HintActivated.Subscribe(Bind<&FireflyBoardWidgetController::ShowBuyButton>(this)));
    _subscriptions.push_back(
        board.Hints().HintDeactivated.Subscribe(Bind<&FireflyBoardWidgetController::SlideOut>(this)));
    _subscriptions.push_back(
        _manager->FirefliesAmountUpdated.Subscribe(Bind<&FireflyBoardWidgetController::OnAmountUpdated>(this)));
    _subscriptions.push_back(Service<IInterstitialAdsManager>().OnVideoAdsStateUpdate.Subscribe(
        Bind<&FireflyBoardWidgetController::OnVideoAdsStateUpdate>(this)));
    // The exchange takes the flag down with the first call, so one refill leads to one try,
    // whichever of the two events below comes first.
    const auto onBoardOnTop = Bind(this, [this](UI::UIScreen&) {
        if (std::exchange(_tryAfterBoardOnTopAgain, false))
            TryActivateBooster();
    });
    _subscriptions.push_back(board.BoardScene().UiScreen().Shown.Subscribe(onBoardOnTop));
    _subscriptions.push_back(board.BoardScene().UiScreen().Uncovered.Subscribe(onBoardOnTop));
}

// The launch.

void FireflyBoardWidgetController::TryActivateBooster() {
    // Many triggers end here, some at nearly the same time. Once one of them has begun a launch,
    // the state turns the others away.
    if (_state != State::Resting || _interstitialActive || _board->BoardScene().IsEntering())
        return;
    _wordsToPowerUp.clear();
    if (_manager->CanUseFireflies(_board))
        _wordsToPowerUp = _manager->TryToFindWordsToBooster(*_board);
    // Also removes a widget that was shown to offer a purchase, or that waited for a launch which
    // is no longer possible.
    if (_wordsToPowerUp.empty())
        return SlideOut();

    ShowStock();
    SlideIn();
    BoardSceneController& scene = _board->BoardScene();
    // The widget stays in view while it waits, and the state stays Resting, so that the later try
    // gets past the first check. One obstacle is awaited at a time: if a popup is showing when the
    // tutorial ends, the next try finds it here.
    if (scene.IsTutorialRunning() || scene.HasExternalPopupsShowing()) {
        Event<>& end = scene.IsTutorialRunning() ? _manager->TutorialFinished : scene.OnExternalPopupRemoved;
        _obstacle = end.Subscribe(Bind<&FireflyBoardWidgetController::DelayedTryActivateBooster>(this));
        return;
    }
    // The word that is written may be the one they would fly to, and behind a payment nobody sees them.
    if (scene.LetterSelector().IsListening() || _board->WordFoundAnimPlaying() ||
        UI::Screens().TopScreen() != &scene.UiScreen())
        return DelayedTryActivateBooster();
    // From here on SlideOut and further tries are refused until EndLaunch, which also undoes the
    // next two calls.
    _state = State::SlidingIn;
    scene.SetFirefliesPlaying(true);
    FirefliesPowerupStart();
    _initialDelay =
        Sequence(this).Wait(kSlideDuration).Call([this] { StartBoosterAnimation(); }).SetId("FirefliesInitialDelay");
}

// Starts over with TryActivateBooster instead of going on, because the words have to be picked
// again: the player may have revealed letters meanwhile.
void FireflyBoardWidgetController::DelayedTryActivateBooster() {
    _obstacle.Reset();
    Sequence(this).Wait(kRetryDelay).Call([this] { TryActivateBooster(); });
}

// Creates all the fireflies at once; their order spaces out the take-offs. With three words they
// get the orders 0, 1 and 2, and only the one for the third word reports the end of the launch.
void FireflyBoardWidgetController::StartBoosterAnimation() {
    if (_state != State::SlidingIn)
        return;
    _state = State::Flying;
    // Makes the first report of this launch count as its beginning.
    _isReported = false;
    for (int order = 0; const WordData* word : _wordsToPowerUp) {
        auto& firefly = *InstantiateElement<FireflyController>(_firefliesContainer, FireflyController::LoadTemplate());
        firefly.FirefliesBoosterConsume.Add(Bind<&FireflyBoardWidgetController::OnFireflyConsumed>(this));
        if (word == _wordsToPowerUp.back())
            firefly.BoosterAnimationFinished.Add(Bind<&FireflyBoardWidgetController::OnLastFireflyFinished>(this));
        firefly.DoBooster(*_board, *word, order++, GetTransform().Position(), _manager->CollectibleReward());
    }
}

// Called once by each firefly during its flight, so the stock goes down one by one and not at the
// launch. The pulse takes 0.1 s up and 0.1 s back, and starts from 1 so that it does not build on
// one that is still running.
void FireflyBoardWidgetController::OnFireflyConsumed() {
    _manager->ConsumeBooster();
    ++_unreported;
    _amountText->SetText(std::to_string(_manager->AmountOfFireflies()));
    Tween::ScaleTo(this, 1.15f, 0.1f).From(Vector3{1, 1, 1}).SetLoops(2, Loop::BackAndForth);
}

// EndLaunch has to come before SlideOut, which does nothing unless the state is Resting.
void FireflyBoardWidgetController::OnLastFireflyFinished() {
    ReportLaunch();
    EndLaunch();
    SlideOut();
}

// Can be called at any time, as each firefly is reported once. If two of three are used when the
// game goes to the background, that report is 2 and true, and the one at the end is 1 and false.
// With nothing new to report, `_isReported` stays as it is.
void FireflyBoardWidgetController::ReportLaunch() {
    if (const int used = std::exchange(_unreported, 0))
        _board->BoardScene().FireflyPowerUp(used, !std::exchange(_isReported, true));
}

/// Finished or given up: the player gets the board back.
void FireflyBoardWidgetController::EndLaunch() {
    // Keeps FirefliesPowerupFinished paired with FirefliesPowerupStart when called twice, and
    // keeps a stopped widget from going back to Resting.
    if (_state != State::SlidingIn && _state != State::Flying)
        return;
    _state = State::Resting;
    // The state check in StartBoosterAnimation would not be enough: an old delay could start a new
    // launch before its widget has slid in.
    _initialDelay.Kill();
    _firefliesContainer->DestroyChildren();
    _board->BoardScene().SetFirefliesPlaying(false);
    FirefliesPowerupFinished();
}

// The order matters: EndLaunch brings the state back to Resting, which SlideOut needs, and only
// then may it become Stopped.
void FireflyBoardWidgetController::StopBooster() {
    EndLaunch();
    SlideOut();
    _state = State::Stopped;
    _subscriptions.clear();
    _obstacle.Reset();
    _button->SetInteractable(false);
}

// What happens around the widget.

void FireflyBoardWidgetController::OnAmountUpdated(std::int64_t previous, std::int64_t current) {
    // Only a refill from nothing counts: 0 to 3 leads to a try, 3 to 5 and 1 to 0 do not.
    if (previous != 0 || current < 1)
        return;
    if (UI::Screens().TopScreen() == &_board->BoardScene().UiScreen())
        TryActivateBooster();
    else
        _tryAfterBoardOnTopAgain = true;
}

void FireflyBoardWidgetController::OnVideoAdsStateUpdate(AdTypeState oldState, AdTypeState newState) {
    const bool isComing = newState == AdTypeState::AboutToShow || newState == AdTypeState::Showing;
    // Kept up to date even when the board is hidden or won, because TryActivateBooster relies on
    // it later.
    const bool wasActive = std::exchange(_interstitialActive, isComing);
    if (_board->WinAnimationPlaying() || !_board->BoardScene().Object().IsActive())
        return;
    if (isComing) {
        Object().SetActive(false);
        // No firefly exists yet in this state and none has been consumed, so the launch can be
        // given up and tried again after the ad. Fireflies already in flight carry on.
        if (_state == State::SlidingIn)
            EndLaunch();
    } else if (wasActive || oldState == AdTypeState::Showing) {
        DelayedTryActivateBooster();
    }
}

// Buying.

void FireflyBoardWidgetController::ShowBuyButton() {
    // Unlike a launch, this does not ask for a board without revealed letters, so the offer can
    // also come in the middle of a level.
    if (_state != State::Resting || !_manager->IsCorrectGameType(_board) || !_manager->IsTutorialCompleted() ||
        _manager->HasFireflies() || !Service<IGameProductProvider>().HasAnyProducts())
        return;
    ShowStock();
    SlideIn();
}

void FireflyBoardWidgetController::OnBuyPressed() {
    constexpr auto kSource = TrackingOpenSource::FireflyPopup_ButtonLevel;
    if (_manager->CanShowFireflyOfferPopup(kSource))
        PushPopup<IFireflyOfferPopup>(IFireflyOfferPopup::kTemplate, Bind(this, [this](IFireflyOfferPopup& popup) {
                                          // A purchase may also raise the stock event and so ask
                                          // for a launch twice; the state lets only one through.
                                          popup.Init(kSource,
                                                     Bind<&FireflyBoardWidgetController::TryActivateBooster>(this),
                                                     Bind<&FireflyBoardWidgetController::SlideOut>(this));
                                      }));
}

// How the widget looks.

void FireflyBoardWidgetController::ShowStock() {
    const bool hasAny = _manager->HasFireflies();
    _amountText->SetText(std::to_string(_manager->AmountOfFireflies()));
    _activeImage->SetActive(hasAny);
    _inactiveImage->SetActive(!hasAny);
    _plusIcon->SetActive(!hasAny);
    // The button only buys. With fireflies in stock the launch starts by itself, so there is
    // nothing to press.
    _button->SetInteractable(!hasAny);
}

void FireflyBoardWidgetController::SlideIn() {
    Object().SetActive(true);
    // A slide out that is still running would pull the widget the other way.
    _slide.Kill();
    _slide = Tween::MoveAnchoredXTo(this, _initialX, kSlideDuration).SetId("ShowFireflies");
}

void FireflyBoardWidgetController::SlideOut() {
    // During a launch the widget has to stay, as the fireflies start from it and its number counts
    // down.
    if (_state != State::Resting || !Object().IsActive())
        return;
    _slide.Kill();
    _slide =
        Tween::MoveAnchoredXTo(this, _initialX + kOutside, kSlideDuration).SetId("HideFireflies").OnComplete([this] {
            Object().SetActive(false);
        });
}

void FireflyBoardWidgetController::VisitFields(FieldVisitor& fields) {
    fields.Required("amountText", _amountText);
    fields.Required("activeImage", _activeImage);
    fields.Required("inactiveImage", _inactiveImage);
    fields.Required("plusIcon", _plusIcon);
    fields.Required("button", _button);
    fields.Field("firefliesContainer", _firefliesContainer);
}

} // namespace Lexmoor
