/*
 * Shows short texts that fade in, rise and fade out. The spawner makes one toast on first use and
 * sends later texts to the same one, which replays its kept animation. A new text therefore
 * replaces the one on show; nothing is queued.
 */
#include "game/ui/popups/GameNotification.h"

#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"

namespace Lexmoor {

void GameNotificationController::ShowNotification(LocalizeTextKey localizeTextKey) {
    _notificationText->SetLocalizedTextKey(std::move(localizeTextKey));
    // `Keep` lets the finished sequence live on, so later calls rewind it instead of building
    // another over the same label.
    if (_animation.IsActive())
        return _animation.Restart();
    _animation = Sequence(this)
                     .Append(Tween::FadeTo(_textLabel, 1, 0.3f))
                     .Join(Tween::MoveLocalTo(_textLabel, {0, 30}, 1.5f))
                     .Insert(1.2f, Tween::FadeTo(_textLabel, 0, 0.3f))
                     .SetId("GameNotification")
                     .Keep();
}

void GameNotificationController::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("notificationText", _notificationText);
    fields.Required("textLabel", _textLabel);
}

void GameNotificationSpawner::ShowNotification(LocalizeTextKey localizeTextKey) {
    if (!_gameNotificationController) {
        // Without a container the toast goes under the spawner's own object.
        SceneObject* container = _notificationContainer ? _notificationContainer.Get() : &Object();
        _gameNotificationController =
            _gameNotificationTemplate->Instantiate(container).Get<GameNotificationController>();
    }
    _gameNotificationController->ShowNotification(std::move(localizeTextKey));
}

void GameNotificationSpawner::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("gameNotificationTemplate", _gameNotificationTemplate);
    fields.Field("notificationContainer", _notificationContainer);
}

} // namespace Lexmoor
