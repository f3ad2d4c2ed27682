/*
 * Takes one banner at a time through appearing, staying, sliding out and a short cooldown, each
 * step started by the end of a tween or routine. Callers ask CanShow before Show, and Finished
 * tells them when the place is free again. Pause breaks in but keeps _shown and _message, so that
 * the next CanShow can resume or retire the banner. _shown is null from the start of the cooldown
 * until the next Show.
 */
#include "game/engagement/banners/InGameNotificationController.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/CanvasGroup.h"

namespace Lexmoor {

void InGameNotificationController::OnCreate() {
    for (GameNotificationMessageController* banner : _messages) {
        banner->Object().SetActive(false);
        banner->OnMessageClicked.Add(Bind(this, [this, banner] {
            Clicked(banner->Type());
            if (_shown == banner) // else the next one came while the player was asked to leave a level
                Dismiss();
        }));
    }
}

bool InGameNotificationController::CanShow() {
    if (!Object().IsActiveInHierarchy()) // the game is ending, and its screens with it
        return false;
    // More than a question: for a paused banner it also acts, and answers false because the place
    // stays taken either way.
    if (_state != State::Paused)
        return _state == State::None;
    // IsWaiting may hold no value, which does not equal false; such a message slides in again, and
    // only an explicit false retires it.
    if (_shown->Type() == MessageType::DailyGoal || _message->IsWaiting() == false)
        BeginCooldown(); // it is old by now
    else
        SlideIn();
    return false;
}

bool InGameNotificationController::Show(std::shared_ptr<const GameNotificationMessage> message) {
    const auto banner = std::ranges::find(_messages, message->Type(), &GameNotificationMessageController::Type);
    if (banner == _messages.end())
        return false;
    _shown = *banner;
    _shown->Object().SetActive(true);
    _shown->Init(*message);
    _message = std::move(message);
    SlideIn();
    return true;
}

void InGameNotificationController::SlideIn() {
    _state = State::Appearing;
    _shown->Object().SetActive(true);
    SetTakesTaps(false); // they are still meant for what it covers
    _slide = Tween::MoveAnchoredYTo(_shown->Object(), _toPosition, _moveTime)
                 .From(_fromPosition)
                 .SetEase(Ease::InOutQuad)
                 .OnComplete([this] { Stay(); });
}

void InGameNotificationController::SetTakesTaps(bool takesTaps) {
    _shown->GetOrAdd<CanvasGroup>().SetBlocksRaycasts(takesTaps);
}

void InGameNotificationController::Stay() {
    constexpr float kLookTime = 0.5f;
    _state = State::Shown;
    SetTakesTaps(true);
    // Three cases: no value means a fixed stay, false means out at once, and true means looking
    // again in half a second.
    const auto isWaiting = _message->IsWaiting();
    if (!isWaiting)
        SlideOut(_shown->Type() == MessageType::DailyGoal ? _dailyGoalStayTime : _stayTime);
    else if (!*isWaiting)
        SlideOut(0);
    else
        _slide = Tween::MoveAnchoredYTo(_shown->Object(), _toPosition, kLookTime).OnComplete([this] { Stay(); });
}

void InGameNotificationController::SlideOut(float delay) {
    _slide = Tween::MoveAnchoredYTo(_shown->Object(), _fromPosition, _moveTime)
                 .SetDelay(delay)
                 .SetEase(Ease::InOutQuad)
                 .OnComplete([this] { BeginCooldown(); });
}

void InGameNotificationController::Pause() {
    // During the cooldown nothing is shown, and the cooldown simply runs on.
    if (!_shown || _state == State::Paused)
        return;
    _state = State::Paused;
    // Keeps the tween's completion from moving the state on while paused.
    _slide.Kill();
    _shown->Object().SetActive(false);
}

void InGameNotificationController::Dismiss() {
    if (_shown)
        BeginCooldown();
}

void InGameNotificationController::BeginCooldown() {
    _state = State::Cooldown;
    _slide.Kill();
    _shown->Object().SetActive(false);
    _shown = nullptr;
    StartRoutine(Cooldown());
}

Routine InGameNotificationController::Cooldown() {
    co_await Seconds(_emptyTime);
    // Set before the event, so a listener can call CanShow and Show right away.
    _state = State::None;
    Finished();
}

void InGameNotificationController::VisitFields(FieldVisitor& fields) {
    fields.Required("messages", _messages);
    fields.Field("moveTime", _moveTime);
    fields.Field("stayTime", _stayTime);
    fields.Field("dailyGoalStayTime", _dailyGoalStayTime);
    fields.Field("emptyTime", _emptyTime);
    fields.Field("fromPosition", _fromPosition);
    fields.Field("toPosition", _toPosition);
}

} // namespace Lexmoor
