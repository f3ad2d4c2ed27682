#pragma once

#include "game/contracts/engagement/GameNotificationMessageController.h"

#include "engine/animation/Tween.h"

#include <vector>

namespace Lexmoor {

/// Lets one banner after the other slide in, stay a moment and slide out again.
class InGameNotificationController : public Component {
public:
    using MessageType = GameNotificationMessage::MessageType;

    static constexpr const char* kTemplate = "engagement/GUIGameNotification";

    /// The place is free again.
    Event<> Finished;
    Event<MessageType> Clicked;

    /// The place is free. A banner that was interrupted comes first, and slides in again.
    bool CanShow();
    /// False when no banner is made for such messages.
    bool Show(std::shared_ptr<const GameNotificationMessage> message);
    /// Takes the banner away until `CanShow` is asked again.
    void Pause();
    /// Takes it away for good.
    void Dismiss();

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    enum class State { None, Appearing, Shown, Cooldown, Paused };

    void SlideIn();
    void SetTakesTaps(bool takesTaps);
    void Stay();
    void SlideOut(float delay);
    void BeginCooldown();
    Routine Cooldown();

    std::vector<Ref<GameNotificationMessageController>> _messages;
    float _moveTime = 0.3f;
    float _stayTime = 2.5f;
    float _dailyGoalStayTime = 2;
    float _emptyTime = 0.5f;
    // Heights of the banner, from its anchor.
    float _fromPosition = 0;
    float _toPosition = 0;

    State _state = State::None;
    Ref<GameNotificationMessageController> _shown;
    std::shared_ptr<const GameNotificationMessage> _message;
    Tween _slide;
};

} // namespace Lexmoor
