/*
 * Plays the timed popups of the bingo: an offer of more balls, a won card, and a won card followed
 * by its reward. The offer passes a paid decision on at once, then animates the balls, and its
 * base class closes it at the end. Both winning popups leave the card to the shared
 * BingoCelebration, which shows it, lets it mark itself and calls back; they differ in what
 * follows. The steps are chained in sequences, so the delays decide what overlaps.
 */
#include "game/collections/bingo/BingoPopups.h"

#include "game/collections/bingo/BingoCards.h"
#include "game/collections/bingo/BingoFeature.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/effects/ParticleEmitter.h"

namespace Lexmoor {
namespace {

/// Whoever marks numbers when it opens doesn't mean its buttons.
constexpr float kWithoutButtons = 1;
constexpr float kBetweenBalls = 0.3f;
// Longer than kBetweenBalls, so several balls are in the air at once: with three balls the second
// starts at 0.3 and the third at 0.6, before the first lands at 0.7.
constexpr float kFlightSeconds = 0.7f;
constexpr float kAfterLastBall = 1.5f;

constexpr float kCardDelay = 0.7f;
constexpr float kCardGrowth = 0.4f;
constexpr float kCardTurn = 0.6f;
constexpr float kCardTilt = -10;
constexpr float kCardSeconds = 2;
constexpr float kWordFade = 0.5f;
constexpr float kBeforeReward = 1;

void Bounce(TweenTarget part) { Tween::ScaleTo(part, 1.1f, 0.1f).SetLoops(2, Loop::BackAndForth); }

} // namespace

// --- More balls ------------------------------------------------------------------------------------------------------

void BingoPayOrVideoPopupController::Init(const Config& config) {
    PayOrVideoPopupController::Init(config);
    const BingoLook& look = Bingo().Look();
    _boughtBalls->SetText("+" + std::to_string(Bingo().Run().AmountOfExtraBalls));
    _counterText->SetText("0");
    TextureLoadManager::LoadTexture(look.BallIconAsset, *_ball);
    TextureLoadManager::LoadTexture(look.BallIconAsset, *_nextBall);
    TextureLoadManager::LoadTexture(look.CounterBackgroundAsset, *_counterBackground);
    // CloseScreen tests the same flag, so it does nothing until the fade has ended.
    _buttons->SetInteractable(false);
    _buttons->SetAlpha(0);
    Sequence(this).Wait(kWithoutButtons).Append(Tween::FadeTo(_buttons, 1, 0.2f)).Call([this] {
        _buttons->SetInteractable(true);
    });
    // Another week begins without this bingo.
    Bingo().Schedule.ScheduleStarted.Add(
        Bind(this, [this](const FeatureSchedule&, std::int32_t) { CloseWithDecision(Decision::Close); }));
}

void BingoPayOrVideoPopupController::CloseScreen() {
    if (_buttons->Interactable())
        PayOrVideoPopupController::CloseScreen();
}

// Once a paid decision is under way, a second one or the Close from the schedule does nothing, so
// the balls finish their flight. Close, or an amount of zero or less, goes straight to the base
// class without animation.
void BingoPayOrVideoPopupController::CloseWithDecision(Decision decision) {
    if (_isPaid)
        return;
    const int amount = Bingo().Run().AmountOfExtraBalls;
    if (decision == Decision::Close || amount <= 0)
        return PayOrVideoPopupController::CloseWithDecision(decision);
    _isPaid = true;
    SetButtonsCallbacksEnabled(false);
    _buttons->SetInteractable(false);
    // The callback is taken out of _config before it runs. The decision is thus reported ahead of
    // the animation, and the base call at the end finds an empty callback.
    std::exchange(_config.DecisionCallback, {})(decision);
    for (int i = 0; i < amount; ++i)
        Sequence(this)
            .Wait(static_cast<float>(i) * kBetweenBalls)
            .Call([this] {
                _travelingBalls->Animate(Bingo().Run().VFXMainColor, {}, _nextBall->Object());
                ThrowSparks(*_ballSparks, Bingo().Run().VFXMainColor);
                Bounce(_ball);
            })
            .Wait(kFlightSeconds)
            .Call([this] { AddBall(); });
    // Closes after the last ball has landed. With three balls that one starts at 0.6 and lands at
    // 1.3, so the popup closes at 2.8 seconds. The amount is at least 1 here, so no wait is
    // negative.
    Sequence(this)
        .Wait(static_cast<float>(amount - 1) * kBetweenBalls + kFlightSeconds + kAfterLastBall)
        .Call([this, decision] { PayOrVideoPopupController::CloseWithDecision(decision); });
}

void BingoPayOrVideoPopupController::AddBall() {
    Audio::Play("btn_stars");
    _counterText->SetText(std::to_string(++_ballsGivenCount));
    ThrowSparks(*_counterSparks, Bingo().Run().VFXMainColor);
    Bounce(_counter);
}

void BingoPayOrVideoPopupController::VisitFields(FieldVisitor& fields) {
    PayOrVideoPopupController::VisitFields(fields);
    fields.Required("buttons", _buttons);
    fields.Required("ball", _ball);
    fields.Required("boughtBalls", _boughtBalls);
    fields.Required("counter", _counter);
    fields.Required("counterText", _counterText);
    fields.Required("nextBall", _nextBall);
    fields.Required("counterBackground", _counterBackground);
    fields.Required("ballSparks", _ballSparks);
    fields.Required("counterSparks", _counterSparks);
    fields.Required("travelingBalls", _travelingBalls);
}

// --- Bingo! ----------------------------------------------------------------------------------------------------------

void BingoCelebration::Show(std::vector<int> cardNumbers, Callback<> onEnd) {
    _card->Object().SetActive(false);
    TextureLoadManager::LoadTexture(Bingo().Look().BingoSuccessAsset, *_bingoText);
    // The end is counted from the start of ShowCard, not from the end of its animations: 0.7 + 2 =
    // 2.7 seconds after Show. The turn takes 0.6 of those two seconds, which leaves 1.4 for the
    // card to mark itself.
    Sequence(this)
        .Wait(kCardDelay)
        .Call([this, numbers = std::move(cardNumbers)] { ShowCard(numbers); })
        .Wait(kCardSeconds)
        .Call(std::move(onEnd));
}

void BingoCelebration::ShowCard(const std::vector<int>& numbers) {
    Audio::Play("sfx_stinger_positive_achievement_05");
    _card->Object().SetActive(true);
    _card->Init(numbers);
    Tween::ScaleTo(_card, 1, kCardGrowth).From(Vector3{0.2f, 0.2f, 1}).SetEase(Ease::OutBack);
    Sequence(this).Append(Tween::RotateTo(_card, kCardTilt, kCardTurn)).Call([this] { _card->AutoselectAnimation(); });
}

void BingoCelebration::VisitFields(FieldVisitor& fields) {
    fields.Required("card", _card);
    fields.Required("bingoText", _bingoText);
}

void BingoSuccessAnimationPopupController::Init(std::vector<int> cardNumbers, Callback<> onClose) {
    _celebration->Show(std::move(cardNumbers), Bind(this, [this, onClose] {
                           onClose();
                           PopPopup(*this);
                       }));
}

void BingoSuccessAnimationPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("celebration", _celebration);
}

void BingoRewardFeedbackPopupController::Init(const ResourcePool& reward, const std::string& imageName,
                                              std::vector<int> cardNumbers, Callback<> onClose) {
    // Copies what it needs, because reward and imageName are references and this runs about 4.2
    // seconds later: 2.7 of celebration, 0.5 of fading, 1 of waiting. The base Init is held back
    // until then, so the reward doesn't appear while the card is still shown.
    const auto showReward = [=, this] {
        Audio::Play("stg_wheel_01");
        _celebration->Object().SetActive(false);
        _everything->Object().SetActive(true);
        RewardImagePopupController::Init(reward, imageName, onClose, true);
    };
    _celebration->Show(
        std::move(cardNumbers), Bind(this, [this, showReward] {
            Sequence(this).Append(Tween::FadeTo(_bingoText, 0, kWordFade)).Wait(kBeforeReward).Call(showReward);
        }));
}

void BingoRewardFeedbackPopupController::VisitFields(FieldVisitor& fields) {
    RewardImagePopupController::VisitFields(fields);
    fields.Required("celebration", _celebration);
    fields.Required("bingoText", _bingoText);
}

} // namespace Lexmoor
