#pragma once

// The base of everything that can be tapped or typed into: whether it works now, and how that shows.

#include "engine/base/Enum.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/Graphic.h"
#include "engine/ui/input/Handlers.h"

#include <memory>

namespace Engine {

/// How the state shows. `Scale` shrinks the pressed control a little and enlarges the one that the arrow keys have
/// reached; it and `Color` tint the disabled one.
enum class Transition { None, Color, Sprite, Scale };
ENUM_NAMES(Transition, None, Color, Sprite, Scale)

struct StateColors {
    Color normal = kWhite;
    Color highlighted = kWhite;
    Color pressed{0.78f, 0.78f, 0.78f, 1};
    Color selected = kWhite;
    Color disabled{0.78f, 0.78f, 0.78f, 0.5f};

    bool operator==(const StateColors&) const = default;
    void VisitFields(FieldVisitor& fields);
};

/// Where one is missing, the image's own sprite shows.
struct StateSprites {
    std::shared_ptr<Sprite> highlighted;
    std::shared_ptr<Sprite> pressed;
    std::shared_ptr<Sprite> selected;
    std::shared_ptr<Sprite> disabled;

    void VisitFields(FieldVisitor& fields);
};

class Selectable : public Component,
                   public IPointerEnterHandler,
                   public IPointerExitHandler,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public ISelectHandler,
                   public IDeselectHandler,
                   public IMoveHandler {
public:
    /// Enabled, switched on, and in groups that are switched on.
    bool IsInteractable() const;
    /// The control's own switch.
    bool Interactable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable);

    /// What shows the state: the graphic on the same object unless another is named.
    Graphic* TargetGraphic() const;
    void SetTransition(Transition transition);
    bool ShowsState() const { return _transition != Transition::None; }
    const StateColors& Colors() const { return _colors; }
    void SetColors(const StateColors& colors);
    const StateSprites& Sprites() const { return _sprites; }

    /// Makes the keys go here.
    void Select();
    /// The nearest control on that side, where the arrow key leads; none when there is none.
    Selectable* FindNext(MoveData::Direction side) const;
    /// Brings the look in line with the state; needed only after a change outside the control.
    void RefreshLook();

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged() override { RefreshLook(); }
    void OnPointerEnter(PointerData& pointer) override;
    void OnPointerExit(PointerData& pointer) override;
    void OnPointerDown(PointerData& pointer) override;
    void OnPointerUp(PointerData& pointer) override;
    void OnSelect(EventData& event) override;
    void OnDeselect(EventData& event) override;
    void OnMove(MoveData& move) override;

protected:
    enum class State { Normal, Highlighted, Pressed, Selected, Disabled };
    State CurrentState() const;

private:
    void Deselect();

    struct Look {
        Color tint;
        float scale = 1;
        bool operator==(const Look&) const = default;
    };
    Look LookOf(State state) const;
    void ShowAtOnce();
    void Show(const Look& look);
    void ShowScale(float scale);
    void ShowSprite(State state) const;
    Routine FadeTo(Look look);

    bool _isInteractable = true;
    Ref<Graphic> _graphic;
    Transition _transition = Transition::Color;
    StateColors _colors;
    StateSprites _sprites;
    float _pressedScale = 0.95f;
    float _fadeSeconds = 0.1f;

    bool _isInside = false;
    bool _isDown = false;
    bool _isSelected = false;
    bool _isReachedByKeys = false;
    Look _shown;
    Look _wanted;
    RoutineHandle _fade;
    Vector3 _restingScale; // the object's own scale while a scaled look is shown
    Vector3 _writtenScale;
};

} // namespace Engine
