/*
 * Derives one state from the flags that pointer and selection events set, and shows it as a tint,
 * a sprite or a scale. The handlers change a flag and then call RefreshLook, which swaps the
 * sprite at once but lets tint and scale fade from what is shown to what is wanted. Enabling shows
 * the state without a fade. The selection itself is held by the EventSystem: Select and Deselect
 * only ask it for a change, and `_isSelected` follows in OnSelect and OnDeselect.
 */
#include "engine/ui/controls/Selectable.h"

#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/input/EventSystem.h"

namespace Engine {

void StateColors::VisitFields(FieldVisitor& fields) {
    fields.Field("normal", normal);
    fields.Field("highlighted", highlighted);
    fields.Field("pressed", pressed);
    fields.Field("selected", selected);
    fields.Field("disabled", disabled);
}

void StateSprites::VisitFields(FieldVisitor& fields) {
    fields.Field("highlighted", highlighted);
    fields.Field("pressed", pressed);
    fields.Field("selected", selected);
    fields.Field("disabled", disabled);
}

void Selectable::VisitFields(FieldVisitor& fields) {
    fields.Field("interactable", _isInteractable);
    fields.Field("graphic", _graphic);
    fields.Field("transition", _transition);
    fields.Field("colors", _colors);
    fields.Field("sprites", _sprites);
    // Must not be 0, because LookOf also uses its inverse.
    fields.Field("pressedScale", _pressedScale);
    fields.Field("fadeTime", _fadeSeconds);
}

// --- State -----------------------------------------------------------------------------------------------------------

bool Selectable::IsInteractable() const {
    return _isInteractable && IsEnabled() && CanvasGroup::IsInteractable(Object());
}

Selectable::State Selectable::CurrentState() const {
    if (!_isInteractable || !IsEnabled())
        return State::Disabled;
    // Pressed comes before selected because a press also selects the control. Sliding off while
    // holding drops the pressed look, and sliding back restores it, since `_isDown` lasts until
    // the button is released.
    if (_isDown && _isInside)
        return State::Pressed;
    if (_isSelected)
        return State::Selected;
    return _isInside ? State::Highlighted : State::Normal;
}

void Selectable::SetInteractable(bool isInteractable) {
    _isInteractable = isInteractable;
    if (!isInteractable)
        Deselect();
    RefreshLook();
}

void Selectable::Select() {
    if (auto* system = EventSystem::Current(); system && IsInteractable())
        system->SetSelected(&Object());
}

void Selectable::Deselect() {
    // Clears the selection only if it is this control's, so that switching one control off leaves
    // another's selection alone.
    if (auto* system = EventSystem::Current(); system && system->Selected() == &Object())
        system->SetSelected(nullptr);
}

void Selectable::OnEnable() { ShowAtOnce(); }

void Selectable::OnDisable() {
    Deselect();
    // Flags left over from before would make the control come back highlighted or pressed when it
    // is enabled again.
    _isInside = _isDown = _isSelected = false;
    _fade.Stop();
    ShowScale(1);
}

void Selectable::OnPointerEnter(PointerData&) {
    _isInside = true;
    RefreshLook();
}

void Selectable::OnPointerExit(PointerData&) {
    _isInside = false;
    RefreshLook();
}

void Selectable::OnPointerDown(PointerData& pointer) {
    if (pointer.button != InputFrame::Left)
        return;
    _isDown = true;
    Select();
    RefreshLook();
}

void Selectable::OnPointerUp(PointerData& pointer) {
    if (pointer.button != InputFrame::Left)
        return;
    _isDown = false;
    RefreshLook();
}

void Selectable::OnSelect(EventData& event) {
    _isSelected = true;
    // OnMove hands its move to SetSelected, so a selection that arrives as MoveData came from the
    // arrow keys. LookOf enlarges only such a control, not one selected by a press.
    _isReachedByKeys = As<MoveData>(&event);
    RefreshLook();
}

void Selectable::OnDeselect(EventData&) {
    _isSelected = false;
    RefreshLook();
}

void Selectable::OnMove(MoveData& move) {
    auto* system = EventSystem::Current();
    if (const Selectable* next = system ? FindNext(move.direction) : nullptr)
        system->SetSelected(&next->Object(), move);
}

Selectable* Selectable::FindNext(MoveData::Direction side) const {
    // Indexed by `side`, so the order must stay that of MoveData::Direction.
    constexpr Vector2 kWays[] = {{-1, 0}, {1, 0}, {0, 1}, {0, -1}};
    const Vector2 way = kWays[static_cast<size_t>(side)];
    const Vector2 from = GetTransform().WorldBounds().Center();
    const Canvas* canvas = Canvas::RootOf(Object()); // controls on others lie over or below it, not beside it
    Selectable* nearest = nullptr;
    float nearness = 0;
    for (Selectable* other : World::Current().FindComponents<Selectable>()) {
        const Vector2 there = other->GetTransform().WorldBounds().Center() - from;
        // How far the other centre lies in the wanted direction; zero or less means beside or
        // behind. This control itself gets zero and so drops out below.
        const float along = there.x * way.x + there.y * way.y;
        // Straight ahead counts for more than near at hand but aside.
        const float near = along / std::max(there.SquaredLength(), 1e-9f);
        // The score is the distance ahead divided by the squared distance. A control 100 straight
        // ahead scores 0.01, while one 60 ahead and 60 aside scores 60 / 7200, about 0.0083, and
        // loses although it is nearer.
        if (along <= 0 || near <= nearness || !other->IsInteractable() || Canvas::RootOf(other->Object()) != canvas)
            continue;
        nearest = other;
        nearness = near;
    }
    return nearest;
}

// --- Look ------------------------------------------------------------------------------------------------------------

Graphic* Selectable::TargetGraphic() const { return _graphic ? _graphic.Get() : Get<Graphic>(); }

void Selectable::SetTransition(Transition transition) {
    _transition = transition;
    RefreshLook();
}

void Selectable::SetColors(const StateColors& colors) {
    _colors = colors;
    RefreshLook();
}

Selectable::Look Selectable::LookOf(State state) const {
    // With a pressed scale of 0.95, a control reached by keys grows to about 1.05.
    if (_transition == Transition::Scale)
        return {state == State::Disabled ? _colors.disabled : kWhite, state == State::Pressed ? _pressedScale
                                                                      : state == State::Selected && _isReachedByKeys
                                                                          ? 1 / _pressedScale
                                                                          : 1};
    // None and Sprite want the same plain look in each state, so a change of state starts no fade
    // for them.
    if (_transition != Transition::Color)
        return {};
    switch (state) {
    case State::Highlighted:
        return {_colors.highlighted};
    case State::Pressed:
        return {_colors.pressed};
    case State::Selected:
        return {_colors.selected};
    case State::Disabled:
        return {_colors.disabled};
    default:
        return {_colors.normal};
    }
}

void Selectable::RefreshLook() {
    const State state = CurrentState();
    // Comes before the comparison below, because two states can share a look and still differ in
    // their sprites.
    ShowSprite(state);
    const Look look = LookOf(state);
    // Compared with the look that is wanted, not the one shown, so that repeated calls let a
    // running fade go on instead of starting it afresh.
    if (look == _wanted)
        return;
    _wanted = look;
    _fade.Stop();
    if (_fadeSeconds > 0 && Object().IsActiveInHierarchy())
        _fade = StartRoutine(FadeTo(look));
    else
        Show(look);
}

void Selectable::ShowAtOnce() {
    // A fade still running would overwrite the look on the next frame.
    _fade.Stop();
    _wanted = LookOf(CurrentState());
    ShowSprite(CurrentState());
    Show(_wanted);
}

// Takes the look by value, since the routine outlives the caller's variable. It starts from
// whatever is shown, so a fade that was cut short goes on without a jump.
Routine Selectable::FadeTo(Look look) {
    const Look from = _shown;
    for (float passed = 0; passed < _fadeSeconds;) {
        co_await NextFrame();
        // Unscaled time keeps fades running at their usual speed when game time is slowed or
        // paused.
        passed += Clock::Current().UnscaledDeltaTime();
        const float t = Clamp01(passed / _fadeSeconds);
        Show({Lerp(from.tint, look.tint, t), Lerp(from.scale, look.scale, t)});
    }
    Show(look);
}

void Selectable::Show(const Look& look) {
    if (Graphic* graphic = TargetGraphic())
        graphic->SetTint(look.tint);
    // Must run before `_shown` is replaced: ShowScale reads the previous scale there to tell
    // whether the object is scaled now.
    ShowScale(look.scale);
    _shown = look;
}

/// Scales the object relative to its own scale. Whoever else writes the scale meanwhile wins.
void Selectable::ShowScale(float scale) {
    Transform& transform = GetTransform();
    // If the transform still holds what was written here, the resting scale stays as remembered;
    // otherwise the present scale becomes the resting one. A resting 2 pressed to 0.95 is written
    // as 1.9 and returns to 2 on release, but a 3 set by other code meanwhile is kept.
    const bool isScaled = _shown.scale != 1 && transform.LocalScale() == _writtenScale;
    if (!isScaled)
        _restingScale = transform.LocalScale();
    if (!isScaled && scale == 1)
        return;
    _writtenScale = _restingScale * scale;
    transform.SetLocalScale(_writtenScale);
}

void Selectable::ShowSprite(State state) const {
    auto* image = As<Image>(TargetGraphic());
    if (!image || _transition != Transition::Sprite)
        return;
    switch (state) {
    case State::Highlighted:
        return image->SetStateSprite(_sprites.highlighted);
    case State::Pressed:
        return image->SetStateSprite(_sprites.pressed);
    case State::Selected:
        return image->SetStateSprite(_sprites.selected);
    case State::Disabled:
        return image->SetStateSprite(_sprites.disabled);
    default:
        return image->SetStateSprite(nullptr);
    }
}

} // namespace Engine
