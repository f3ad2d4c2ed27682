/*
 * Gives derived layouts their shared steps: choosing the children, turning the alignment into a
 * share of spare room, and placing a child on one axis.
 */
#include "engine/ui/layout/LayoutGroup.h"

#include "engine/base/Fields.h"
#include "engine/ui/layout/LayoutElement.h"

namespace Engine {

void Padding::VisitFields(FieldVisitor& fields) {
    fields.Field("left", left);
    fields.Field("right", right);
    fields.Field("top", top);
    fields.Field("bottom", bottom);
}

std::vector<SceneObject*> LayoutGroup::LaidOutChildren() const {
    std::vector<SceneObject*> children;
    children.reserve(Object().ChildCount());
    for (const auto& child : Object().Children()) {
        const auto* element = child->IsActive() ? child->Get<LayoutElement>() : nullptr;
        // A disabled element can't exclude its object; the child then takes part like any other.
        if (child->IsActive() && !(element && element->IsEnabled() && element->IsIgnored()))
            children.push_back(child.get());
    }
    return children;
}

float LayoutGroup::AlignShare(Axis axis) const {
    // The enum reads as a 3 x 3 grid, row by row, so its order matters: `Right` is 5, giving 2 / 2
    // = 1 across and 1 / 2 = 0.5 down.
    const int place = static_cast<int>(_align);
    return static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) / 2;
}

void LayoutGroup::Place(SceneObject& child, Axis axis, float position, float length) const {
    using enum Transform::Edge;
    // Mirroring only swaps the edge that positions count from, so callers compute them the same
    // way.
    const auto edge = axis == Axis::Vertical ? Top : _isMirrored ? Right : Left;
    child.GetTransform().SetInset(edge, position, length);
}

void LayoutGroup::VisitFields(FieldVisitor& fields) {
    fields.Field("padding", _padding);
    fields.Field("align", _align);
}

} // namespace Engine
