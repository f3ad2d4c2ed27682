#pragma once

// Ways in which a popup comes, goes or stays.

#include "game/ui/BackButtonManager.h"

#include "engine/animation/Tween.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

/// Grows out of one point of the screen and shrinks into another.
class InOutAnimatedPopupController : public Component, public ICloseScreen {
public:
    static constexpr float InOutAnimationTime = 0.3f;

    /// Without `from` it grows in its place; without `to` it goes where it came from.
    virtual void Init(SceneObject* fromTransform = nullptr, SceneObject* toTransform = nullptr);
    virtual void Close();

    void CloseScreen() override;
    void VisitFields(FieldVisitor& fields) override;

protected:
    virtual void OnScreenShown(UIScreen& screen);
    virtual void OnInAnimationCompleted() {}

    Ref<SceneObject> _popupRect;
    Ref<Graphic> _blurredBackground;
    Ref<UIScreen> _popupScreen;

private:
    Vector3 PlaceOf(const SceneObject* end) const;

    Tween _motion;
    Vector2 _originalPos; // from its anchor, which the safe area may still move
    Ref<SceneObject> _fromTransform;
    Ref<SceneObject> _toTransform;
};

/// Can't be closed until somebody allows it, and never by the back key.
class BlockableClosePopupController : public Component {
public:
    void SetCloseActive(bool active);
    void Close();

    void OnCreate() override { _backKey.Take(*this); }
    void VisitFields(FieldVisitor& fields) override;

private:
    bool _closeActive = false;
    Ref<SceneObject> _closeObject;
    BackButtonLock _backKey;
};

/// Lies over everything and takes all input, until its owner finishes it or its time is up.
class LoadingBlockerController : public Component {
public:
    static void StartLoading(Callback<LoadingBlockerController&> onCreated, float timeOut);

    /// Before it is shown.
    void Init(float timeOut);
    void Finish();

private:
    void OnShow();
    Routine TimeOut();

    float _timeOut = 0;
    bool _isShown = false;
    bool _finished = false;
    BackButtonLock _backKey;
};

} // namespace Lexmoor
