/*
 * Gives buttons and things like them their reactions to touch. Pointer events reach a
 * `ButtonPressDispatcher` on the button, which passes them to its `ButtonPressListener`s; these
 * boil them down to pressed and released calls, and `ButtonPressedMovement` turns those into a
 * shift down and back. The pulse, the lock and the link opener each work on their own.
 * `LockController` needs `Init` before `SetLocked` or `PlayUnlock`, since both use the callback
 * stored there.
 */
#include "game/ui/buttons/ButtonEffects.h"

#include "game/ui/loading/SkeletalAnimationController.h"

#include "engine/audio/Audio.h"
#include "engine/base/Console.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/EventTrigger.h"
#include "engine/ui/effects/ParticleEmitter.h"
#include "platform/OpenUrl.h"

namespace Lexmoor {
namespace {

constexpr float kMovement = 5.5f;
constexpr float kRevealTime = 0.2f;

} // namespace

void ButtonPressListener::OnCreate() {
    _button = Object().GetInParents<Button>();
    if (!_button)
        return Console::Error("Button not found");
    // Listeners under the same button share one dispatcher: the first adds it, the later ones find
    // it.
    _buttonEventDispatcher = &_button->GetOrAdd<ButtonPressDispatcher>();
    _buttonEventDispatcher->AddListener(*this);
}

void ButtonPressListener::OnDestroy() {
    if (_buttonEventDispatcher)
        _buttonEventDispatcher->RemoveListener(*this);
}

void ButtonPressListener::OnPointerDown() {
    Press();
    // Set even when `Press` refused a disabled button, so sliding out and back in after it is
    // enabled still presses it.
    _isButtonClicked = true;
}

void ButtonPressListener::OnPointerUp() {
    _isButtonClicked = false;
    Release();
}

void ButtonPressListener::OnPointerEnter() {
    // The finger slid off and came back without lifting, so the button goes down again. Without
    // this check a mere hover would press it.
    if (_isButtonClicked)
        Press();
}

// Leaves `_isButtonClicked` alone, because `OnPointerEnter` needs it if the finger returns.
void ButtonPressListener::OnPointerExit() { Release(); }

void ButtonPressListener::Press() {
    if (!_button || !_button->IsEnabled() || !_button->Interactable())
        return;
    // A second pressed call can come before a release; listeners that add something up must guard
    // against it, as `Sink` does.
    _isButtonPressed = true;
    OnButtonPressed();
}

// Also when the button was switched off under the finger: it would stay down for good.
void ButtonPressListener::Release() {
    // Leaving the button and then lifting the finger calls this twice, but only the first call
    // finds the flag set, so one press gives one release.
    if (std::exchange(_isButtonPressed, false))
        OnButtonReleased();
}

void ButtonPressDispatcher::AddListener(ButtonPressListener& listener) {
    if (std::ranges::count(_listeners, &listener, &Ref<ButtonPressListener>::Get) == 0)
        _listeners.push_back(&listener);
}

void ButtonPressDispatcher::RemoveListener(ButtonPressListener& listener) { std::erase(_listeners, &listener); }

void ButtonPressDispatcher::OnPointerDown(PointerData& pointer) {
    Tell(&ButtonPressListener::OnPointerDown);
    // Sending starts at the parent, so this object does not get the same event again.
    if (!_swallowEvents)
        Events::kPointerDown.SendUp(Object().Parent(), pointer);
}

void ButtonPressDispatcher::OnPointerUp(PointerData& pointer) {
    Tell(&ButtonPressListener::OnPointerUp);
    if (!_swallowEvents)
        Events::kPointerUp.SendUp(Object().Parent(), pointer);
}

// The engine itself sends these two events to the objects above.
void ButtonPressDispatcher::OnPointerEnter(PointerData&) { Tell(&ButtonPressListener::OnPointerEnter); }

void ButtonPressDispatcher::OnPointerExit(PointerData&) { Tell(&ButtonPressListener::OnPointerExit); }

void ButtonPressDispatcher::Tell(void (ButtonPressListener::*handler)()) const {
    // Walks a copy, since a handler may add or remove listeners, which would upset a loop over
    // `_listeners` itself. A listener that is gone by its turn is skipped.
    for (ButtonPressListener* listener : std::vector(_listeners))
        if (listener)
            (listener->*handler)();
}

void ButtonPressDispatcher::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("swallowEvents", _swallowEvents);
}

void ButtonPressedMovement::Sink(bool pressed) {
    SceneObject* object = GetTransformToMove();
    // Only a change of state moves the object, so repeated presses don't sink it further. Without
    // an object the flag stays as it is.
    if (!object || std::exchange(_pressed, pressed) == pressed)
        return;
    Transform& transform = object->GetTransform();
    // The shift is relative, so a move made by others meanwhile is kept: y = 10 sinks to 4.5, and
    // returns to 10.
    transform.SetLocalPosition(transform.LocalPosition() + Vector3(0, pressed ? -kMovement : kMovement));
}

void ButtonPressedMovementOther::VisitFields(FieldVisitor& fields) {
    ButtonPressedMovement::VisitFields(fields);
    fields.Required("otherTransformToMove", _otherTransformToMove);
}

void PulseButtonEffect::OnCreate() { SetUp(); }

// Runs from `OnCreate` or from the first `DoPulse`, whichever comes first; a set `_myImage` marks
// it as done.
void PulseButtonEffect::SetUp() {
    if (_myImage)
        return;
    _myImage = &GetOrAdd<Image>();
    Object().SetActive(false);
    // The pointer is watched on the button's object, because this one is inactive between pulses.
    // If that object holds no button, pulses come only from calls to `DoPulse`.
    if (_buttonImage->Get<Button>())
        _buttonImage->GetOrAdd<EventTrigger>().Add(EventType::PointerEnter,
                                                   Bind(this, [this](EventData&) { DoPulse(); }));
}

void PulseButtonEffect::DoPulse() {
    SetUp();
    // The button may have got another skin since.
    _myImage->SetSprite(_buttonImage->GetSprite());
    _myImage->SetColor(_buttonImage->GetColor().WithAlpha(_alphaValue));
    // The last pulse left the scale at 1.5, or somewhere below if it was cut short.
    GetTransform().SetLocalScale(1);
    Object().SetActive(true);
    _pulseAnim.Kill();
    _pulseAnim = Sequence(this)
                     .Append(Tween::FadeTo(_myImage, 0, _pulseDuration))
                     .Join(Tween::ScaleTo(this, 1.5f, _pulseDuration))
                     .SetId("LetterPulse")
                     .OnComplete([this] { Object().SetActive(false); });
}

void PulseButtonEffect::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("alphaValue", _alphaValue);
    fields.Field("pulseDuration", _pulseDuration);
    fields.Required("buttonImage", _buttonImage);
    fields.Operation<&PulseButtonEffect::DoPulse>("DoPulse", this);
}

void LockController::Init(SceneObject& lockedObject, Callback<bool> onSetLock) {
    _lockedObject = &lockedObject;
    _onSetLock = std::move(onSetLock);
    if (_unlockParticles)
        _unlockParticles->SetActive(false);
    // Starts with no lock showing and without telling `_onSetLock`; the owner calls `SetLocked`
    // for the real state.
    _blockedVisuals->Object().SetActive(false);
}

void LockController::SetLocked(bool locked) {
    _onSetLock(locked);
    _blockedVisuals->Object().SetActive(locked);
}

// Runs in stages: the skeleton opens, then `Reveal` shrinks the object and fades the lock,
// switches to unlocked and lets the object bounce back. `onAnimFinished` comes after the bounce.
void LockController::PlayUnlock(Callback<> onAnimFinished) {
    if (!_blockedVisuals->Object().IsActiveInHierarchy())
        return;
    ShowOpening(true);
    Audio::Play("sfx_region_unlocked");
    _unlockSkeletal->Play("LockController::Unlock")
        .DoAnimation("openning")
        .DoCallback(Bind(this, [this, onAnimFinished] { Reveal(onAnimFinished); }));
}

// The still lock and the opening skeleton take each other's place, so just one of them is switched
// on.
void LockController::ShowOpening(bool isOpening) {
    _lockImage->Object().SetActive(!isOpening);
    _unlockSkeletal->SkeletalObject().SetActive(isOpening);
}

void LockController::Reveal(Callback<> onAnimFinished) {
    // Read before the shrinking starts, so the bounce ends at the size the object had: 2 goes to
    // 1.6 and back to 2. Only x is read, so the object should be scaled evenly.
    const float scale = _lockedObject ? _lockedObject->GetTransform().LocalScale().x : 1;
    const auto unlock = [this] {
        ShowOpening(false);
        // The fade has brought the alpha to 0. It is put back just before `SetLocked(false)` hides
        // the visuals, or the next lock would be invisible.
        _blockedVisuals->SetAlpha(1);
        if (_unlockParticles) {
            _unlockParticles->SetActive(true);
            ParticleEmitter::RestartAll(*_unlockParticles);
        }
        SetLocked(false);
    };
    Sequence(this)
        .Append(Tween::ScaleTo(_lockedObject, 0.8f * scale, kRevealTime))
        .Join(Tween::FadeTo(_blockedVisuals, 0, kRevealTime))
        .Call(unlock)
        .Append(Tween::ScaleTo(_lockedObject, scale, kRevealTime).SetEase(Ease::OutBounce))
        .SetId("WheelUnlocking")
        .OnComplete(std::move(onAnimFinished));
}

void LockController::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("blockedVisuals", _blockedVisuals);
    fields.Required("lockImage", _lockImage);
    fields.Required("unlockSkeletal", _unlockSkeletal);
    fields.Field("unlockParticles", _unlockParticles);
}

void LinkOpener::OnPointerDown(PointerData& pointer) {
    Text& label = *Get<Text>();
    // A negative index means that no link lies under the finger.
    if (const int link = label.LinkAt(pointer.position); link >= 0)
        label.SetLinkColor(link, _pressLinkColor);
}

void LinkOpener::OnPointerClick(PointerData& pointer) {
    Text& label = *Get<Text>();
    // Looked up again, as the finger may have moved since it went down: the link under it now is
    // the one that opens.
    const int link = label.LinkAt(pointer.position);
    if (link < 0)
        return;
    Audio::Play("btn_main");
    OpenUrl(label.LinkId(link));
    label.SetLinkColor(link, _clickLinkColor);
}

void LinkOpener::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("pressLinkColor", _pressLinkColor);
    fields.Field("clickLinkColor", _clickLinkColor);
}

} // namespace Lexmoor
