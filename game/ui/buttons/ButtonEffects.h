#pragma once

// What buttons, and things like them, do under the finger.

#include "game/ui/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/input/Handlers.h"

#include <vector>

namespace Lexmoor {

class ButtonPressDispatcher;
class SkeletalAnimationController;

/// Hears when the nearest button, on its object or above, is held and let go.
class ButtonPressListener : public Component {
public:
    // For the dispatcher.
    void OnPointerDown();
    void OnPointerUp();
    void OnPointerEnter();
    void OnPointerExit();

    void OnCreate() override;
    void OnDestroy() override;

protected:
    virtual void OnButtonPressed() = 0;
    virtual void OnButtonReleased() = 0;

private:
    void Press();
    void Release();

    Ref<Button> _button;
    Ref<ButtonPressDispatcher> _buttonEventDispatcher;
    bool _isButtonClicked = false; // the finger went down here and is still down
    bool _isButtonPressed = false;
};

/// Put on a button's object by its first listener.
class ButtonPressDispatcher : public Component,
                              public IPointerDownHandler,
                              public IPointerUpHandler,
                              public IPointerEnterHandler,
                              public IPointerExitHandler {
public:
    void AddListener(ButtonPressListener& listener);
    void RemoveListener(ButtonPressListener& listener);

    void OnPointerDown(PointerData& pointer) override;
    void OnPointerUp(PointerData& pointer) override;
    void OnPointerEnter(PointerData& pointer) override;
    void OnPointerExit(PointerData& pointer) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Tell(void (ButtonPressListener::*handler)()) const;

    std::vector<Ref<ButtonPressListener>> _listeners;
    bool _swallowEvents = true;
};

/// Its object sinks a little while the button is held.
class ButtonPressedMovement : public ButtonPressListener {
protected:
    virtual SceneObject* GetTransformToMove() const { return &Object(); }
    void OnButtonPressed() override { Sink(true); }
    void OnButtonReleased() override { Sink(false); }

private:
    void Sink(bool pressed);

    bool _pressed = false;
};

class ButtonPressedMovementOther : public ButtonPressedMovement {
public:
    void VisitFields(FieldVisitor& fields) override;

private:
    SceneObject* GetTransformToMove() const override { return _otherTransformToMove; }

    Ref<SceneObject> _otherTransformToMove;
};

/// A copy of a button's image that grows and fades: when the finger comes, or when asked.
class PulseButtonEffect : public Component {
public:
    void DoPulse();

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void SetUp();

    float _alphaValue = 0.5f;
    float _pulseDuration = 0.3f;
    Ref<Image> _buttonImage;
    Ref<Image> _myImage;
    Tween _pulseAnim;
};

/// The lock over something that can't be used yet. `widgets/lock` is one.
class LockController : public Component {
public:
    void Init(SceneObject& lockedObject, Callback<bool> onSetLock);
    void SetLocked(bool locked);
    /// When no lock shows, nothing happens and nobody is called.
    void PlayUnlock(Callback<> onAnimFinished);

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowOpening(bool isOpening);
    void Reveal(Callback<> onAnimFinished);

    Ref<CanvasGroup> _blockedVisuals;
    Ref<Image> _lockImage;
    Ref<SkeletalAnimationController> _unlockSkeletal;
    Ref<SceneObject> _unlockParticles;
    Ref<SceneObject> _lockedObject;
    Callback<bool> _onSetLock;
};

/// Opens the address of the link that is tapped in its label.
class LinkOpener : public Component, public IPointerDownHandler, public IPointerClickHandler {
public:
    void OnPointerDown(PointerData& pointer) override;
    void OnPointerClick(PointerData& pointer) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Color _pressLinkColor{0, 1, 1, 1};
    Color _clickLinkColor{1, 0, 1, 1};
};

} // namespace Lexmoor
