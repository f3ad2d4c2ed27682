#pragma once

// Toasts: a line that fades in, rises and is gone. `widgets/toasts` is a spawner to put on a popup.

#include "game/ui/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

#include <memory>

namespace Lexmoor {

class GameNotificationController : public Component {
public:
    bool IsShowing() const { return _animation.IsPlaying(); }
    void ShowNotification(LocalizeTextKey localizeTextKey);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<LocalizedTextBase> _notificationText;
    Ref<CanvasGroup> _textLabel; // the text with its ground
    Tween _animation;
};

/// Makes its toast when the first one is needed.
class GameNotificationSpawner : public Component {
public:
    bool IsShowing() const { return _gameNotificationController && _gameNotificationController->IsShowing(); }
    void ShowNotification(LocalizeTextKey localizeTextKey);

    void VisitFields(FieldVisitor& fields) override;

private:
    std::shared_ptr<Template> _gameNotificationTemplate;
    Ref<SceneObject> _notificationContainer;
    Ref<GameNotificationController> _gameNotificationController;
};

} // namespace Lexmoor
