#pragma once

// The badge and the lock on a button that leads to a feature. The feature brings their sources.

#include "game/Forward.h"

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace Engine {
class Image;
class Text;
} // namespace Engine

namespace Lexmoor {

class AlertController : public Component {
public:
    virtual bool MustDisplayAlertIcon() const = 0;
    /// Below 1 the badge says "!".
    virtual int AlertNumber() const = 0;
};

class AlertVisualController : public Component {
public:
    void UpdateAlertIcon();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SceneObject> _alertIcon;
    Ref<Text> _alertNumberText;
    Ref<AlertController> _alertController;
};

class ButtonLockController : public Component {
public:
    virtual bool IsUnlocked() const = 0;
};

class ButtonLockVisualController : public Component {
public:
    void UpdateLockState();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SceneObject> _lockIcon;
    Ref<Image> _deselectedIcon;
    Ref<ButtonLockController> _buttonLockController;
    Color _grey{0.51f, 0.51f, 0.51f, 1};
};

} // namespace Lexmoor
