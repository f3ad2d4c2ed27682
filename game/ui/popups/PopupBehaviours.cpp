/*
 * Opens and closes three kinds of popup, each ending in PopPopup, which takes the popup's screen
 * off the stack. The animated one grows its rect into place once the screen is shown and plays a
 * shrinking motion before it pops. The blockable one pops only while closing is allowed. The
 * loading blocker pops when its owner finishes it or when its time runs out, whichever comes
 * first.
 */
#include "game/ui/popups/PopupBehaviours.h"

#include "game/ui/popups/Popups.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Graphic.h"

namespace Lexmoor {

void InOutAnimatedPopupController::Init(SceneObject* fromTransform, SceneObject* toTransform) {
    // Init may run again with other end points. The handler is added the first time only, or each
    // showing would start the opening more than once.
    if (!_popupScreen) {
        _popupScreen = Get<UIScreen>();
        _popupScreen->Shown.Add(Bind(this, [this](UIScreen& screen) {
            if (!screen.IsLeaving()) // else it was closed before anybody saw it
                OnScreenShown(screen);
        }));
    }
    _originalPos = _popupRect->GetTransform().AnchoredPosition();
    _fromTransform = fromTransform;
    _toTransform = toTransform ? toTransform : fromTransform;
}

Vector3 InOutAnimatedPopupController::PlaceOf(const SceneObject* end) const {
    // Without an end the popup's own place is used, so that it only changes its scale.
    return (end ? *end : *_popupRect).GetTransform().Position();
}

void InOutAnimatedPopupController::OnScreenShown(UIScreen&) {
    _popupRect->GetTransform().SetLocalScale(0);
    _popupRect->GetTransform().SetPosition(PlaceOf(_fromTransform));
    _motion.Kill();
    _motion = Sequence(this)
                  .Append(Tween::ScaleTo(_popupRect, 1, InOutAnimationTime).SetEase(Ease::OutCubic))
                  .Join(Tween::MoveAnchoredTo(_popupRect, _originalPos, InOutAnimationTime).SetEase(Ease::OutCubic))
                  .Call([this] { OnInAnimationCompleted(); })
                  .SetId("InOutAnimatedPopupController::Showing");
}

void InOutAnimatedPopupController::CloseScreen() {
    if (Get<UIScreen>()->InteractionsEnabled())
        Close();
}

void InOutAnimatedPopupController::Close() {
    if (Get<UIScreen>()->IsLeaving())
        return;
    // Close may come without an earlier Init. The qualified call bypasses overrides in derived
    // classes and leaves both ends empty, so the popup shrinks where it stands.
    if (!_popupScreen)
        InOutAnimatedPopupController::Init();
    // Set before the animation starts, so that a second Close returns early and a late Shown
    // doesn't begin the opening.
    _popupScreen->SetLeaving(true);
    Audio::Play("btn_close");
    Tween::FadeTo(_blurredBackground, 0, InOutAnimationTime);
    _motion.Kill();
    _motion = Sequence(this)
                  .Append(Tween::ScaleTo(_popupRect, 0, InOutAnimationTime).SetEase(Ease::InCubic))
                  .Join(Tween::MoveTo(_popupRect, PlaceOf(_toTransform), InOutAnimationTime).SetEase(Ease::InCubic))
                  .Call([this] { PopPopup(*this); })
                  .SetId("InOutAnimatedPopupController::Closing");
}

void InOutAnimatedPopupController::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("popupRect", _popupRect);
    fields.Field("blurredBackground", _blurredBackground);
    fields.Operation<&InOutAnimatedPopupController::Close>("Close", this);
}

void BlockableClosePopupController::SetCloseActive(bool active) {
    _closeActive = active;
    _closeObject->SetActive(active);
}

void BlockableClosePopupController::Close() {
    if (_closeActive)
        PopPopup(*this);
}

void BlockableClosePopupController::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("closeObject", _closeObject);
    fields.Operation<&BlockableClosePopupController::Close>("Close", this);
}

void LoadingBlockerController::StartLoading(Callback<LoadingBlockerController&> onCreated, float timeOut) {
    PushPopup<LoadingBlockerController>("LoadingBlocker", [=](LoadingBlockerController& blocker) {
        // Init comes before onCreated, so the owner may call Finish right inside its callback.
        blocker.Init(timeOut);
        onCreated(blocker);
    });
}

void LoadingBlockerController::Init(float timeOut) {
    _timeOut = timeOut;
    _backKey.Take(*this);
    Get<UIScreen>()->Show.Add(Bind(this, [this](UIScreen&) { OnShow(); }));
}

void LoadingBlockerController::OnShow() {
    _isShown = true;
    // A Finish that came before the screen was shown has only left its mark; the pop happens here
    // and no time-out is started.
    if (_finished)
        PopPopup(*this);
    else
        StartRoutine(TimeOut());
}

Routine LoadingBlockerController::TimeOut() {
    co_await Seconds(_timeOut);
    Finish();
}

void LoadingBlockerController::Finish() {
    // Only the first call gets through, so the owner and the time-out can't both pop the screen.
    if (!std::exchange(_finished, true) && _isShown)
        PopPopup(*this);
}

} // namespace Lexmoor
