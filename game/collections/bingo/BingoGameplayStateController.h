#pragma once

#include "game/ui/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <vector>

namespace Lexmoor {

class BingoCardGameplayController;
class BingoCardNumberController;
class BingoGameplayBallsAnimationController;
class TravelingBallsController;

/// Plays a bingo: counts down, lets out one ball after another, and rewards the first full card.
class BingoGameplayStateController : public Component {
public:
    /// The cage is empty, and no card complete.
    Event<> OutOfBalls;
    /// The reward's box has gone, and with it the bingo.
    Event<> RewardGiven;

    /// False when the next bingo takes something first: the player is asked for it.
    bool TryPlayBingo(const Callback<>& onPaid);
    void StartBingo();
    void ConsumeNextBall();
    bool CountdownFinished() const { return _countdownFinished; }
    /// From a full card until the reward's box has gone.
    bool IsGivingReward() const { return _isGivingReward; }

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowCards();
    void ShowCounter();
    void ApplyBall(int ball);
    void OnNumberActivated(BingoCardNumberController& cell);
    void OnCardFull(int cardId);
    void MakeRoomBeside(int cardId);
    void GiveReward();

    Ref<SceneObject> _countdown;
    Ref<Text> _countdownText;
    Ref<SceneObject> _play;
    Ref<Image> _background;
    Ref<Image> _counterBackground;
    Ref<Text> _ballCount;
    Ref<Image> _nextBall;
    Ref<SceneObject> _drawnBall;
    Ref<TravelingBallsController> _ballsToDrawn;
    Ref<TravelingBallsController> _ballsToCards;
    Ref<BingoGameplayBallsAnimationController> _drawnBalls;
    Ref<BingoCardGameplayController> _singleCard;
    std::vector<Ref<BingoCardGameplayController>> _twoCards;

    /// In play, in the order of the selected cards.
    std::vector<BingoCardGameplayController*> _cards;
    Subscription _cardFull;
    bool _countdownFinished = false;
    bool _isGivingReward = false;
};

} // namespace Lexmoor
