/*
 * Drives the bingo screen from one value, the state that the feature reports. Events of the
 * schedule, the cards, the balls and the gameplay lead to UpdateState, which stores that state,
 * refreshes the progress panel and starts the gameplay on entering it. When the gameplay runs out
 * of balls, the screen offers more for a price or a video, and a refusal quits the bingo. Init has
 * to run before the screen shows, since OnShow uses the feature that it stores.
 */
#include "game/collections/bingo/BingoMainScreenController.h"

#include "game/collections/bingo/BingoGameplayStateController.h"
#include "game/collections/bingo/BingoPopups.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/utils/LXUtils.h"
#include "game/rewards/box/RewardsSkeletalAnimationController.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/SimpleResourceWidget.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

using Decision = PayOrVideoPopupController::Decision;
using enum BingoUIState;

constexpr float kTimeLeftSeconds = 0.5f;
constexpr float kBoxScale = 0.3f;
constexpr float kBoxShakeDelay = 0.4f;
constexpr float kRewardInfoFadeIn = 0.5f;
constexpr float kRewardInfoFadeOut = 0.3f;

constexpr const char* kEffects = "Prefabs_FX/";

// An announced bingo has not begun, so its text depends on the player's level; a running one
// depends on whether a bingo can start now. The level text alone takes a parameter, the level to
// reach.
LocalizeTextKey DescriptionOf(const BingoFeature& feature) {
    if (!feature.IsAnnounced())
        return LocalizeTextKey(feature.Balls.CanStartBingo() ? "bingo_start_play_description"
                                                             : "bingo_collect_description");
    if (feature.PlayerIsEnoughLevel())
        return LocalizeTextKey("bingo_preview_description");
    return LocalizeTextKey("bingo_preview_from_level").AddParamText(std::to_string(feature.MinLevel()));
}

} // namespace

void BingoMainScreenController::Init(bool newEvent) {
    _feature = &Bingo();
    _newEvent = newEvent;
    UIScreen& screen = *Get<UIScreen>();
    screen.Show.Add(Bind(this, [this](UIScreen&) { OnShow(); }));
    // The flag is cleared as it is read, so the tutorial opens by itself once, and not again when
    // the screen is shown a second time.
    screen.Shown.Add(Bind(this, [this](UIScreen&) {
        if (std::exchange(_newEvent, false))
            OnInfoPressed();
    }));
    screen.Covered.Add(Bind(this, [this](UIScreen&) { OnCovered(); }));
    screen.Uncovered.Add(Bind(this, [this](UIScreen&) { OnUncovered(); }));
}

void BingoMainScreenController::OnShow() {
    StartRoutine(Tick());
    // An empty _state marks the first show. Later shows stop here, or the handlers below would be
    // added twice and run twice per event.
    if (_state) // comes back from under another screen
        return UpdateState();
    LoadLook();
    const auto update = Bind<&BingoMainScreenController::UpdateState>(this);
    // A new run may bring another look, so textures, effects and title are loaded before the state
    // is shown.
    const auto showRun = [this] {
        LoadLook();
        UpdateState();
    };
    _feature->Schedule.SchedulePreviewStarted.Add(Bind(this, [showRun](const FeatureSchedule&) { showRun(); }));
    _feature->Schedule.ScheduleStarted.Add(Bind(this, [showRun](const FeatureSchedule&, int) { showRun(); }));
    _feature->Schedule.ScheduleFinished.Add(update);
    _feature->Balls.BallsForBingoDrawn.Add(update);
    _feature->Cards.CardsGenerated.Add(update);
    _feature->Cards.BingoPostSuccess.Add(update);
    // Balls let out or bought during a bingo raise this too. They leave the state as it is, so the
    // refresh is skipped then.
    _feature->Balls.BallsAmountUpdate.Add(Bind(this, [this] {
        if (_state != BINGO_GAMEPLAY)
            UpdateState();
    }));
    _gameplay->OutOfBalls.Add(Bind<&BingoMainScreenController::BuyMoreBalls>(this));
    // Makes up for updates dropped while the reward was given: UpdateState returns early during
    // that time.
    _gameplay->RewardGiven.Add(update);
    UpdateState();
}

void BingoMainScreenController::LoadLook() {
    const BingoLook& look = _feature->Look();
    const BingoEvent& run = _feature->Run();
    TextureLoadManager::LoadTexture(look.BackgroundAsset, *_background);
    for (Image* cage : {_completedCage.Get(), _timeOverCage.Get()})
        TextureLoadManager::LoadTexture(BingoLook::OfFullCage(look.CageAssets), *cage);
    if (!run.BackgroundVFXTemplateId.empty()) { // without it the front has none, either
        UIParticleEffect::Load(kEffects + run.BackgroundVFXTemplateId, *_backgroundEffects);
        if (!run.FrontVFXTemplateId.empty())
            UIParticleEffect::Load(kEffects + run.FrontVFXTemplateId, *_frontEffects);
    }
    _title->SetTextKey(_feature->TidEventTitle());
}

Routine BingoMainScreenController::Tick() {
    while (true) {
        const auto& schedule = _feature->Schedule;
        // The clock counts to the start while the run is in preview, and to its end afterwards.
        const std::int64_t left = schedule.IsScheduleInPreview() ? schedule.RemainingSchedulePreviewSeconds()
                                                                 : schedule.RemainingScheduleSeconds();
        Locale::TextLabelExtensions::Set(*_timeLeft, LXUtils::GetLocalizedTimeWithTypes(left, 2));
        co_await Seconds(kTimeLeftSeconds);
    }
}

void BingoMainScreenController::UpdateState() {
    if (_gameplay->IsGivingReward()) // the cards stay until then
        return;
    const BingoUIState state = _feature->VisualState();
    // The first call counts as new, because an empty _state equals no state. A screen opened in
    // the middle of a bingo therefore starts the gameplay, while a second BINGO_GAMEPLAY in a row
    // doesn't. The state is stored before StartBingo, so an update raised from in there isn't new
    // either.
    const bool isNew = std::exchange(_state, state) != state;
    BingoUIStateComponentController::UpdateAll(Object(), state);
    _progress->UpdateProgress(*_feature);
    if (isNew && state == BINGO_GAMEPLAY)
        _gameplay->StartBingo();
}

bool BingoMainScreenController::IsDrawingBalls() const {
    // The state stays BINGO_GAMEPLAY while the reward is given, as UpdateState holds it back, so
    // the state alone would not tell the two apart.
    return _state == BINGO_GAMEPLAY && !_gameplay->IsGivingReward();
}

void BingoMainScreenController::OnCovered() {
    if (!IsDrawingBalls())
        return;
    _feature->Animations.PauseSequences();
    _feature->Track("bingo.gameplay_paused");
}

void BingoMainScreenController::OnUncovered() {
    // Resumes without a condition, unlike the pause: the bingo may have ended while the screen was
    // covered, and what was paused must not stay so.
    _feature->Animations.ResumeSequences();
    if (IsDrawingBalls())
        _feature->Track("bingo.gameplay_resumed");
    // Cleared before the call, because BuyMoreBalls may return at once or set it anew if the
    // screen still takes no input.
    if (std::exchange(_ballsAreDue, false))
        BuyMoreBalls();
}

// --- Buttons ---------------------------------------------------------------------------------------------------------

void BingoMainScreenController::OnInfoPressed() {
    Audio::Play("btn_main");
    _feature->ShowTutorial();
}

void BingoMainScreenController::GoToPuzzle() {
    // Two ways out are handed over: Close also dismisses the screen, Leave just stops the
    // animations. Once Leave has run, Close does nothing.
    SagaMapPage::PlayNextLevel(Bind<&BingoMainScreenController::Close>(this),
                               Bind<&BingoMainScreenController::Leave>(this));
}

void BingoMainScreenController::StartBingo() {
    // Paying leads back to the start of this method. If the state has moved on by then, the check
    // below ends it without a bingo.
    const auto onPaid = Bind(this, [this] {
        UpdateState(); // the event may have ended meanwhile
        StartBingo();
    });
    if (_state != READY_FOR_BINGO || !_gameplay->TryPlayBingo(onPaid))
        return;
    Audio::Play("btn_main");
    // Reset before GenerateCards, whose CardsGenerated event calls UpdateState and may enter the
    // gameplay at once.
    _paidExtraBalls = 0;
    _playedRetryVideo = false;
    _feature->Cards.GenerateCards();
}

void BingoMainScreenController::CloseScreen() {
    if (!IsDrawingBalls())
        return Close();
    // During the countdown the press is ignored: no popup, and no closing either.
    if (!_gameplay->CountdownFinished())
        return;
    ConfirmationPopupRedQuitButton::SpawnPopup([this](ConfirmationPopupRedQuitButton& popup) {
        popup.SetTitleAndDescription("bingo_quit_title", "bingo_quit_description")
            .SetConfirmationCallbackAndButton({}, "bingo_keep_playing_button")
            .SetRejectionCallbackAndButton(Bind<&BingoMainScreenController::QuitBingo>(this), "bingo_quit_button");
    });
}

void BingoMainScreenController::Leave() {
    _isLeaving = true;
    _feature->Animations.CleanSequences();
    Audio::Play("btn_close");
}

void BingoMainScreenController::Close() {
    // Keeps a second press, or a callback that comes late, from closing a further screen.
    if (_isLeaving)
        return;
    Leave();
    Service<BackButtonManager>().DefaultCloseScreen();
}

void BingoMainScreenController::QuitBingo() {
    // The answer may come from a popup that outlived the bingo, so the state is checked again.
    if (!IsDrawingBalls())
        return;
    // Otherwise uncovering the screen could offer balls for a bingo that was quit.
    _ballsAreDue = false;
    _feature->Animations.CleanSequences();
    _feature->QuitBingo("cancel_buy_extra_balls");
    UpdateState();
}

// --- Extra balls -----------------------------------------------------------------------------------------------------

void BingoMainScreenController::BuyMoreBalls() {
    if (!IsDrawingBalls()) // another week has begun meanwhile
        return;
    if (_feature->Run().AmountOfExtraBalls < 1)
        return QuitBingo();
    // A popup can't open while the screen takes no input. The flag keeps the request until
    // OnUncovered calls this again.
    _ballsAreDue = !Get<UIScreen>()->InteractionsEnabled();
    if (_ballsAreDue)
        return;
    const BingoEvent& run = _feature->Run();
    const auto [name, amount] = run.CostExtraBalls.FirstElement();
    ResourcePool cost;
    // Each paid purchase in the same bingo doubles the price: an amount of 50 becomes 100 after
    // one and 200 after two. Videos don't raise it.
    cost.Add(name, amount << _paidExtraBalls);

    PayOrVideoPopupController::Config config;
    config.ResourceCost = cost;
    config.TitleTid = "bingo_more_balls_popup_title";
    config.DescriptionTid = "bingo_more_balls_popup_desc";
    config.CancelTid = "bingo_more_balls_cancel_button";
    config.TrackSubcategory = "bingo";
    config.AdsSource = AdsSource::Bingo;
    // One video per bingo; after that, paying is the only way on.
    config.ForceDisableVideos = _playedRetryVideo;
    config.DecisionCallback = Bind<&BingoMainScreenController::OnBallsDecision>(this);
    config.OnClose = Bind(this, [this] {
        // The gameplay waits for this to go on. After a refusal QuitBingo has already updated the
        // state, and if that left the gameplay, no ball is let out.
        if (_state == BINGO_GAMEPLAY)
            _gameplay->ConsumeNextBall();
    });
    PushPopup<BingoPayOrVideoPopupController>(BingoPayOrVideoPopupController::kTemplate,
                                              [config](BingoPayOrVideoPopupController& popup) { popup.Init(config); });
}

void BingoMainScreenController::OnBallsDecision(Decision decision) {
    switch (decision) {
    case Decision::Close:
        return QuitBingo();
    case Decision::WatchVideo:
        _playedRetryVideo = true;
        break;
    case Decision::PayResource:
        ++_paidExtraBalls;
        break;
    }
    // Video and payment both end up here and give the same number of balls.
    _feature->Balls.AddExtraBalls(_feature->Run().AmountOfExtraBalls);
    _feature->Track("bingo.buy_extra_balls");
}

void BingoMainScreenController::VisitFields(FieldVisitor& fields) {
    fields.Required("backgroundEffects", _backgroundEffects);
    fields.Required("frontEffects", _frontEffects);
    fields.Required("background", _background);
    fields.Required("completedCage", _completedCage);
    fields.Required("timeOverCage", _timeOverCage);
    fields.Required("title", _title);
    fields.Required("timeLeft", _timeLeft);
    fields.Required("progress", _progress);
    fields.Required("gameplay", _gameplay);
    // Bound to CloseScreen, not to the private Close, so that the button asks before it ends a
    // bingo.
    fields.Operation<&BingoMainScreenController::CloseScreen>("Close", this);
    fields.Operation<&BingoMainScreenController::OnInfoPressed>("OnInfoPressed", this);
    fields.Operation<&BingoMainScreenController::GoToPuzzle>("GoToPuzzle", this);
    fields.Operation<&BingoMainScreenController::StartBingo>("StartBingo", this);
}

// --- Progress --------------------------------------------------------------------------------------------------------

void BingoUIProgressController::UpdateProgress(BingoFeature& feature) {
    const BingoLook& look = feature.Look();
    // Before the run begins, the bar and the cage are shown empty, whatever the stored amount is.
    const int balls = feature.IsAnnounced() ? 0 : feature.Balls.BallsAmount();
    const int cage = feature.IsAnnounced() ? 0 : feature.Balls.CageAssetIndex();
    _bar->Init(balls, feature.Rules().BallsToStartBingo);
    TextureLoadManager::LoadTexture(look.BallIconAsset, *_ballIcon);
    TextureLoadManager::LoadTexture(BingoLook::OfCage(look.CageAssets, cage), *_cage);
    _buttonText->SetTextKey(balls > 0 ? "bingo_button_keep_collecting" : "bingo_button_start_collecting");
    _description->SetLocalizedTextKey(DescriptionOf(feature));

    // Fills the widgets in order and then hides the rest. With three widgets and two resources,
    // the iterator stops at the third, which is switched off. Resources beyond the last widget are
    // left out.
    auto widget = _rewards.begin();
    for (const auto& resource : feature.NextReward())
        if (widget != _rewards.end())
            (*widget++)->Setup(resource);
    for (auto i = _rewards.begin(); i != _rewards.end(); ++i)
        (*i)->Object().SetActive(i < widget);
    if (Object().IsActiveInHierarchy()) // the box shakes as it comes
        ShowBox(feature.NextRewardVisualId());
}

void BingoUIProgressController::ShowBox(const std::string& visualsId) {
    // An update with the same box changes nothing, so it neither reloads nor shakes again. An
    // empty id returns before the exchange and leaves the last box remembered.
    if (visualsId.empty() || std::exchange(_shownBox, visualsId) == visualsId)
        return;
    // The old handler goes first, or a second box would shake twice. The new one is added before
    // Init, in case loading ends within that call.
    _box->SkeletalAnimationLoaded.Clear();
    _box->SkeletalAnimationLoaded.Add(
        Bind(this, [this] { Sequence(this).Wait(kBoxShakeDelay).Call([this] { _box->PlayIdleOnce(); }); }));
    _box->Init(visualsId, false, false);
    _box->SetScale(kBoxScale);
}

void BingoUIProgressController::ShowReward() {
    // The active object doubles as the lock: further presses are ignored until the last step
    // switches it off. With the default of 3 seconds that takes 0.5 + 3 + 0.3 = 3.8 seconds.
    if (_rewardInfo->Object().IsActive() || Bingo().NextReward().IsEmpty())
        return;
    _rewardInfo->Object().SetActive(true);
    Sequence(this)
        .Append(Tween::FadeTo(_rewardInfo, 1, kRewardInfoFadeIn).From(0))
        .Wait(_rewardInfoSeconds)
        .Append(Tween::FadeTo(_rewardInfo, 0, kRewardInfoFadeOut))
        .Call([this] { _rewardInfo->Object().SetActive(false); });
}

void BingoUIProgressController::VisitFields(FieldVisitor& fields) {
    fields.Required("bar", _bar);
    fields.Required("ballIcon", _ballIcon);
    fields.Required("cage", _cage);
    fields.Required("buttonText", _buttonText);
    fields.Required("description", _description);
    fields.Required("box", _box);
    fields.Required("rewardInfo", _rewardInfo);
    // The list may have any length, even none, as UpdateProgress stops at its end.
    fields.Field("rewards", _rewards);
    fields.Field("rewardInfoSeconds", _rewardInfoSeconds);
    fields.Operation<&BingoUIProgressController::ShowReward>("ShowReward", this);
}

} // namespace Lexmoor
