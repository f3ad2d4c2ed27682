#pragma once

// Where a scene object is: a rectangle placed in its parent's rectangle by anchors, a pivot, a position and a size.
//
// Stored are anchors, pivot, anchored position, size delta, rotation and scale; everything else is derived and right at
// any moment, also on inactive objects and before any layout has run. Positions have a depth that code may use and that
// drawing ignores. y points up; angles are degrees, counter-clockwise, and may go past full turns.

#include "engine/base/Math.h"
#include "engine/scene/Forward.h"

#include <array>
#include <cstdint>

namespace Engine {

class Transform {
public:
    explicit Transform(SceneObject& object) : _object(object) {}
    Transform(const Transform&) = delete;
    Transform& operator=(const Transform&) = delete;

    SceneObject& Object() const { return _object; }

    // Placement in the parent's rectangle. Changing anchors or pivot keeps position and size delta.
    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    Vector2 Pivot() const { return _pivot; }
    Vector2 AnchoredPosition() const { return _anchoredPosition; }
    Vector2 SizeDelta() const { return _sizeDelta; }
    Vector2 OffsetMin() const;
    Vector2 OffsetMax() const;
    void SetAnchorMin(Vector2 anchor);
    void SetAnchorMax(Vector2 anchor);
    void SetAnchors(Vector2 min, Vector2 max);
    void SetPivot(Vector2 pivot);
    void SetAnchoredPosition(Vector2 position);
    void SetSizeDelta(Vector2 delta);
    void SetOffsetMin(Vector2 offset);
    void SetOffsetMax(Vector2 offset);

    // Placement relative to the parent's pivot.
    Vector3 LocalPosition() const;
    Vector3 LocalScale() const { return _scale; }
    Vector3 LocalAngles() const { return _angles; }
    float LocalAngle() const { return _angles.z; }
    void SetLocalPosition(Vector3 position);
    void SetLocalScale(Vector3 scale);
    void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }
    void SetLocalAngles(Vector3 angles);
    void SetLocalAngle(float angle) { SetLocalAngles({_angles.x, _angles.y, angle}); }

    // Placement in the world.
    Vector3 Position() const;
    float Angle() const;
    Vector3 Scale() const;
    void SetPosition(Vector3 position);
    void SetAngle(float angle);
    struct WorldPlacement {
        Vector3 position;
        Vector3 scale;
        float angle;
    };
    /// For changes of the parent that shall not be seen.
    WorldPlacement GetWorldPlacement() const { return {Position(), Scale(), Angle()}; }
    void SetWorldPlacement(const WorldPlacement& placement);

    /// The rectangle in its own space, where the pivot is the origin.
    Rect GetRect() const;
    float Width() const { return GetRect().width; }
    float Height() const { return GetRect().height; }
    /// Changes the size around the pivot, whatever the anchors are.
    void SetSize(Vector2 size);
    void SetWidth(float width) { SetSize({width, GetRect().height}); }
    void SetHeight(float height) { SetSize({GetRect().width, height}); }
    /// Fills the parent's rectangle.
    void Stretch();
    /// Places the rectangle `inset` inside one edge of the parent with the given length; the anchors go to that edge.
    enum class Edge { Left, Right, Top, Bottom };
    void SetInset(Edge edge, float inset, float length);
    /// Takes over another rectangle's placement within its own parent.
    void CopyPlacement(const Transform& other);

    const Affine& LocalToWorld() const;
    Vector3 ToWorld(Vector3 localPoint) const;
    /// Under a scale of zero every point is the origin.
    Vector3 ToLocal(Vector3 worldPoint) const;
    /// Bottom left, top left, top right, bottom right.
    std::array<Vector3, 4> WorldCorners() const;
    Rect WorldBounds() const;

    /// Grows whenever any placement, activity or order in the world changed: equal means nothing moved.
    static std::uint64_t Revision() { return _revision; }
    static void MarkWorldChanged() { ++_revision; }

private:
    friend class Scene;
    friend class SceneObject;

    const Transform* Parent() const;
    void Changed();
    void Refresh() const;
    template <class T>
    void Set(T& field, const T& value);

    static inline std::uint64_t _revision = 0;

    SceneObject& _object;
    Vector2 _anchorMin{0.5f, 0.5f};
    Vector2 _anchorMax{0.5f, 0.5f};
    Vector2 _pivot{0.5f, 0.5f};
    Vector2 _anchoredPosition;
    Vector2 _sizeDelta{100, 100};
    float _depth = 0;
    Vector3 _angles;
    Vector3 _scale{1, 1, 1};

    // Derived; a clean transform has only clean ancestors.
    mutable bool _isStale = true;
    mutable Rect _rect;
    mutable Vector2 _localPosition;
    mutable Affine _localToWorld;
    mutable float _worldDepth = 0;
    mutable float _depthScale = 1;
};

} // namespace Engine
