#pragma once

// Moves its content inside the content's parent, the view, which usually carries a `Mask`. A list that code fills:
//
//     object view {
//         ScrollView { content: view/list }
//         Mask
//         Image { color: #00000000 }      # takes the drags that begin between the rows
//
//         object list {
//             anchor: stretch-top
//             pivot: top
//             VerticalLayout { spacing: $gap, sizeWidth: true, fillWidth: true }
//             ContentSizeFitter { height: Preferred }
//         }
//     }
//
// A drag belongs to the innermost scroll view that can follow it: one that runs the other way hands it on. Positions
// are shares of the way: 0 is left and bottom, 1 is right and top.

#include "engine/assets/BoundEvent.h"
#include "engine/ui/controls/Scrollbar.h"
#include "engine/ui/layout/Measure.h"

namespace Engine {

/// What happens past the content's ends: it springs back, or stops dead, or goes on.
enum class ScrollMovement { Elastic, Clamped, Unrestricted };
ENUM_NAMES(ScrollMovement, Elastic, Clamped, Unrestricted)

class ScrollView : public Component,
                   public ILayoutElement,
                   public IInitializePotentialDragHandler,
                   public IBeginDragHandler,
                   public IDragHandler,
                   public IEndDragHandler,
                   public IScrollHandler {
public:
    SceneObject* Content() const { return _content; }
    void SetContent(SceneObject* content) { _content = content; }
    void SetMovement(ScrollMovement movement) { _movement = movement; }
    bool ScrollsVertically() const { return _isVertical; }
    void SetAxes(bool isHorizontal, bool isVertical);
    Scrollbar* HorizontalBar() const { return _horizontalBar; }

    Vector2 Position() const { return {Position(Axis::Horizontal), Position(Axis::Vertical)}; }
    float Position(Axis axis) const;
    void SetPosition(Vector2 position);
    void SetPosition(Axis axis, float position);
    /// Raised with the new position whenever the content has moved.
    BoundEvent<Vector2> changed;

    /// Canvas units per second.
    Vector2 Velocity() const { return _velocity; }
    void StopMovement() { _velocity = {}; }
    bool IsDragging() const { return _isDragging; }

    SizeWish Measure(Axis axis) const override;
    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    void OnInitializePotentialDrag(PointerData& pointer) override;
    void OnBeginDrag(PointerData& pointer) override;
    void OnDrag(PointerData& pointer) override;
    void OnEndDrag(PointerData& pointer) override;
    void OnScroll(PointerData& pointer) override;

protected:
    /// Every move of the content ends here.
    virtual void SetContentPosition(Vector2 anchoredPosition);

private:
    struct Extent {
        float view; // lengths along one axis
        float content;
        float start; // how far the content's left or lower edge lies before the view's
    };
    Extent ExtentOf(Axis axis) const;
    /// How far the content must go to show no emptiness, after a move by `move`.
    float WayBack(Axis axis, float move) const;
    bool CanFollow(Vector2 way) const;
    void Glide(float seconds);
    void ShowPosition();

    Ref<SceneObject> _content;
    bool _isHorizontal = false;
    bool _isVertical = true;
    bool _grows = false; // in a layout, with its content, as far as there is room
    ScrollMovement _movement = ScrollMovement::Elastic;
    float _elasticity = 0.1f; // seconds that springing back takes, roughly
    bool _hasInertia = true;
    float _deceleration = 0.135f; // share of the speed that is left after a second
    float _wheelStep = 210;       // about a row of a list
    Ref<Scrollbar> _horizontalBar;
    Ref<Scrollbar> _verticalBar;

    bool _isDragging = false;
    Vector2 _pointerAtStart; // in the view's space
    Vector2 _contentAtStart;
    Vector2 _velocity;
    Vector2 _lastContent;
    Vector2 _shownPosition{-1, -1};
    Vector2 _shownLengths;
    Subscription _horizontalBarMoved;
    Subscription _verticalBarMoved;
};

} // namespace Engine
