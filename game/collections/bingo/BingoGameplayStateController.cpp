/*
 * Runs one bingo from the countdown to the reward. StartBingo prepares the cards and the counter,
 * and after the countdown ConsumeNextBall takes a ball, lets it fly and schedules ApplyBall, which
 * marks the cards and passes ConsumeNextBall on as the callback for the next round. This loop ends
 * when a card is full, when a reward is being given or when the balls run out. A full card clears
 * the pending sequences and leads through the success popup to the reward animation. StartBingo
 * has to come first, since it fills the list of cards that the later steps go through.
 */
#include "game/collections/bingo/BingoGameplayStateController.h"

#include "game/collections/bingo/BingoCards.h"
#include "game/collections/bingo/BingoFeature.h"
#include "game/collections/bingo/BingoPopups.h"
#include "game/features/core/FeatureRepetition.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

constexpr int kCountdownFrom = 3;
constexpr float kFirstBallDelay = 0.5f;
constexpr float kBallDelay = 0.15f;
constexpr float kDelayToCell = 0.5f;

} // namespace

// True means that play can begin at once. False means that the repeat popup was opened, and the
// caller goes on through onPaid, if at all.
bool BingoGameplayStateController::TryPlayBingo(const Callback<>& onPaid) {
    auto& bingo = Bingo();
    // A reference, so the assignment at the end writes to the saved progress. Once the flag is
    // set, the popup is skipped.
    bool& canRepeat = bingo.Progress().CanRepeat;
    if (!canRepeat && bingo.Balls.IsWatchAdToPlay()) {
        FeatureRepeatPopupController::SpawnPopup(
            {.Model = bingo.RepetitionData().value_or(FeatureRepetitionData()),
             .AdsSource = AdsSource::RepeatBingo,
             .VisualsData = {.ImageAsset = BingoLook::OfFullCage(bingo.Look().CageAssets),
                             .SkeletalAsset = {},
                             .SkeletalDefaultAsset = {},
                             .IdleAnimationId = {}},
             .PayCost = bingo.Balls.RepetitionCost(),
             .Schedule = &bingo.Schedule,
             .IsPlayedOn = true},
            [onPaid] {
                // Set before onPaid, so that a callback leading back to TryPlayBingo passes and
                // doesn't open the popup again. The feature is fetched anew because the local
                // references are gone by then.
                Bingo().Progress().CanRepeat = true;
                onPaid();
            },
            {});
        return false;
    }
    return canRepeat = true;
}

void BingoGameplayStateController::StartBingo() {
    auto& bingo = Bingo();
    // Steps left over from an earlier bingo would otherwise run into this one.
    bingo.Animations.CleanSequences();
    _drawnBalls->Clear();
    _cardFull = bingo.Cards.CardSelectionCompleted.Subscribe(Bind<&BingoGameplayStateController::OnCardFull>(this));
    TextureLoadManager::LoadTexture(bingo.Look().BingoGameplayBackgroundAsset, *_background);
    TextureLoadManager::LoadTexture(bingo.Look().CounterBackgroundAsset, *_counterBackground);
    ShowCards();
    ShowCounter();

    _countdownFinished = false;
    _countdown->SetActive(true);
    _play->SetActive(false);
    // Each sequence counts its wait from now, so they run side by side: 3 shows at once, 2 after
    // one second and 1 after two. The sequence that follows the loop starts play after three.
    for (int i = 0; i < kCountdownFrom; ++i)
        bingo.Animations.CreateSequence("bingo_update_countdown", this).Wait(static_cast<float>(i)).Call([this, i] {
            _countdownText->SetText(std::to_string(kCountdownFrom - i));
            Tween::ScaleTo(_countdownText, 1, 0.3f).From(Vector3{0.1f, 0.1f, 1}).SetEase(Ease::OutBack);
            Audio::Play("sfx_bomb_countdown");
        });
    bingo.Animations.CreateSequence("bingo_start_countdown", this).Wait(kCountdownFrom).Call([this] {
        _countdownFinished = true;
        _countdown->SetActive(false);
        _play->SetActive(true);
        ConsumeNextBall();
    });
}

void BingoGameplayStateController::ShowCards() {
    const auto& selected = Bingo().Progress().SelectedCardsIds;
    const bool isSingle = selected.size() == 1;
    _singleCard->Object().SetActive(isSingle);
    _cards.clear();
    for (size_t i = 0; i < _twoCards.size(); ++i) {
        _twoCards[i]->Object().SetActive(!isSingle);
        // Goes on rather than stopping, so that the remaining card views are still switched on or
        // off. With a single card the first pass fills the single view and the second just hides
        // its own.
        if (i >= selected.size())
            continue;
        BingoCardGameplayController* card = isSingle ? _singleCard.Get() : _twoCards[i].Get();
        _cards.push_back(card);
        card->Init(Bingo().Cards.CardsList()[static_cast<size_t>(selected[i])], selected[i]);
        // The views are used again in the next bingo. Without clearing, a second start would leave
        // two handlers and each number would fly twice.
        card->NumberActivated.Clear();
        card->NumberActivated.Add(Bind<&BingoGameplayStateController::OnNumberActivated>(this));
    }
}

void BingoGameplayStateController::ShowCounter() {
    _ballCount->SetText(std::to_string(Bingo().Balls.BallsAmount()));
    // When no ball is left, the last picture stays.
    if (const auto next = Bingo().Balls.TryToGetNextBall())
        TextureLoadManager::LoadTexture(BingoLook::OfNumber(Bingo().Look().CurrencyIcons128, *next), *_nextBall);
}

void BingoGameplayStateController::ConsumeNextBall() {
    auto& bingo = Bingo();
    // Checked on each round because the callback from the drawn balls can arrive after a card has
    // been completed.
    if (_isGivingReward || bingo.Cards.AllNumbersDiscoveredInAtLeastOneCard())
        return;
    if (bingo.Balls.BallsAmount() <= 0)
        return OutOfBalls();
    // Has to be read before a ball is taken. If 40 balls start a bingo, the amount is 40 just
    // before the first ball, which waits 0.5 seconds, and 39 before the second, which waits 0.15.
    const bool isFirst = bingo.Balls.BallsAmount() == bingo.Rules().BallsToStartBingo;
    const auto ball = bingo.Balls.TryToConsumeBall();
    if (!ball)
        return;
    // Comes after the ball was taken, so the counter and the preview already show what is left.
    ShowCounter();
    _ballsToDrawn->GetTransform().SetPosition(_nextBall->GetTransform().Position()); // in Arabic on the other side
    _ballsToDrawn->Animate(bingo.Run().ColorOf(*ball), BingoLook::OfNumber(bingo.Look().CurrencyIcons128, *ball),
                           *_drawnBall, -1);
    bingo.Animations.CreateSequence("bingo_ball_consumed", this)
        .Wait(isFirst ? kFirstBallDelay : kBallDelay)
        .Call([this, ball = *ball] { ApplyBall(ball); });
}

void BingoGameplayStateController::ApplyBall(int ball) {
    _drawnBalls->UpdateDrawnBall(ball, Bind<&BingoGameplayStateController::ConsumeNextBall>(this));
    // Asked once for the whole round. Without a complete card the result is empty and matches no
    // card id, so nothing glows.
    const auto complete = Bingo().Cards.AllNumbersDiscoveredInAtLeastOneCard();
    for (BingoCardGameplayController* card : _cards) {
        card->ApplyNumber(ball);
        if (card->CardId() == complete)
            card->ShowGlow();
    }
}

void BingoGameplayStateController::OnNumberActivated(BingoCardNumberController& cell) {
    // The cell may be gone when the half second is over, so the reference is kept and tested again
    // before use.
    const Ref<BingoCardNumberController> target = &cell;
    Bingo().Animations.CreateSequence("bingo_number_activated", this).Wait(kDelayToCell).Call([this, target] {
        if (!target)
            return;
        const int number = target->Num();
        _ballsToCards->Animate(Bingo().Run().ColorOf(number), BingoLook::OfNumber(Bingo().Look().BallsIcons, number),
                               target->Object(), number);
    });
}

void BingoGameplayStateController::OnCardFull(int cardId) {
    auto& bingo = Bingo();
    // Stops ConsumeNextBall from taking more balls until the reward animation has finished.
    // Clearing the sequences isn't enough, because the drawn balls hold a callback of their own.
    _isGivingReward = true;
    bingo.Animations.CleanSequences();
    MakeRoomBeside(cardId);
    const auto giveReward = Bind<&BingoGameplayStateController::GiveReward>(this);
    // The card's numbers are copied into the callback, so the popup doesn't depend on the card
    // list staying as it is.
    PushPopup<BingoSuccessAnimationPopupController>(BingoSuccessAnimationPopupController::kTemplate,
                                                    [numbers = bingo.Cards.CardsList()[static_cast<size_t>(cardId)],
                                                     giveReward](BingoSuccessAnimationPopupController& popup) {
                                                        Bingo().Track("bingo.rewards_animation_started");
                                                        popup.Init(numbers, giveReward);
                                                    });
}

/// Of two cards the full one steps back, and the other one comes forward.
void BingoGameplayStateController::MakeRoomBeside(int cardId) {
    if (_cards.size() < 2)
        return;
    for (BingoCardGameplayController* card : _cards) {
        // The first card has -1 and the other 1. If the first is full it steps back with -1 and
        // the other comes forward with -1; if the second is full, both get 1. The two thus shift
        // the same way.
        const float outwards = card == _cards.front() ? -1.0f : 1.0f;
        if (card->CardId() == cardId)
            card->StepBack(outwards);
        else
            card->StepForward(-outwards);
    }
}

void BingoGameplayStateController::GiveReward() {
    // This just shows the reward, which the feature granted when the card became full. The flag is
    // lowered before RewardGiven, so that play can go on from there.
    RewardsAnimationConfig box(Bingo().WonReward(), Bingo().WonRewardVisualId(), "bingo", {}, Bind(this, [this] {
                                   _isGivingReward = false;
                                   Bingo().Track("bingo.rewards_animation_finished");
                                   RewardGiven();
                               }));
    box.TidTitle = "reward_bingo_title";
    box.OpenBoxAutomatically = true;
    Service<IRewardsAnimationManager>().ShowReward(box);
}

void BingoGameplayStateController::VisitFields(FieldVisitor& fields) {
    fields.Required("countdown", _countdown);
    fields.Required("countdownText", _countdownText);
    fields.Required("play", _play);
    fields.Required("background", _background);
    fields.Required("counterBackground", _counterBackground);
    fields.Required("ballCount", _ballCount);
    fields.Required("nextBall", _nextBall);
    fields.Required("drawnBall", _drawnBall);
    fields.Required("ballsToDrawn", _ballsToDrawn);
    fields.Required("ballsToCards", _ballsToCards);
    fields.Required("drawnBalls", _drawnBalls);
    fields.Required("singleCard", _singleCard);
    fields.Field("twoCards", _twoCards);
}

} // namespace Lexmoor
