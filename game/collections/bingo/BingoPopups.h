#pragma once

#include "game/ui/popups/PayOrVideoPopupController.h"

#include <vector>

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
    Ref<TravelingBallsController> _travelingBalls;

    bool _isPaid = false;
    int _ballsGivenCount = 0;
};

/// The full card, which marks itself once more. The back key waits.
class BingoSuccessAnimationPopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "Bingo/BingoSuccessAnimationPopup";

    /// `onClose` comes before the popup has gone.
    void Init(std::vector<int> cardNumbers, Callback<> onClose);

    void CloseScreen() override {}
    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowCard(const std::vector<int>& numbers);

    Ref<BingoCardGameplayController> _card;
    Ref<Image> _bingoText;

    Callback<> _onClose;
};

} // namespace Lexmoor
