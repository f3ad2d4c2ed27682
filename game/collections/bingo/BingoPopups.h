#pragma once

#include "game/rewards/feedback/RewardImagePopupController.h"
#include "game/ui/popups/PayOrVideoPopupController.h"

#include <vector>

namespace Engine {
class ParticleEmitter;
}

namespace Lexmoor {

class BingoCardGameplayController;
class TravelingBallsController;

/// Offers more balls. What was paid for is the player's at once; then the balls fly in, and it closes.
class BingoPayOrVideoPopupController : public PayOrVideoPopupController {
public:
    static constexpr const char* kTemplate = "Bingo/BingoPayOrVideoPopup";

    void Init(const Config& config);

    void CloseScreen() override;
    void VisitFields(FieldVisitor& fields) override;

protected:
    void CloseWithDecision(Decision decision) override;

private:
    void AddBall();

    Ref<CanvasGroup> _buttons;
    Ref<Image> _ball;
    Ref<Text> _boughtBalls;
    Ref<SceneObject> _counter;
    Ref<Text> _counterText;
    Ref<Image> _nextBall;
    Ref<Image> _counterBackground;
    Ref<ParticleEmitter> _ballSparks;
    Ref<ParticleEmitter> _counterSparks;
    Ref<TravelingBallsController> _travelingBalls;

    bool _isPaid = false;
    int _ballsGivenCount = 0;
};

/// The full card, which marks itself once more.
class BingoCelebration : public Component {
public:
    void Show(std::vector<int> cardNumbers, Callback<> onEnd);

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowCard(const std::vector<int>& numbers);

    Ref<BingoCardGameplayController> _card;
    Ref<Image> _bingoText;
};

/// The back key waits.
class BingoSuccessAnimationPopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "Bingo/BingoSuccessAnimationPopup";

    /// `onClose` comes before the popup has gone.
    void Init(std::vector<int> cardNumbers, Callback<> onClose);

    void CloseScreen() override {}
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<BingoCelebration> _celebration;
};

/// Goes on to what the card gives, which the player has been given before.
class BingoRewardFeedbackPopupController : public RewardImagePopupController {
public:
    static constexpr const char* kTemplate = "Bingo/BingoRewardFeedback";

    /// `onClose` runs when the screen is removed.
    void Init(const ResourcePool& reward, const std::string& imageName, std::vector<int> cardNumbers,
              Callback<> onClose);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<BingoCelebration> _celebration;
    Ref<Image> _bingoText;
};

} // namespace Lexmoor
