#pragma once

// The base of layouts that place their object's children. Children that are switched off take no room.

#include "engine/base/Enum.h"
#include "engine/ui/layout/Layout.h"

#include <vector>

namespace Engine {

struct Padding {
    float left = 0;
    float right = 0;
    float top = 0;
    float bottom = 0;

    bool operator==(const Padding&) const = default;
    void VisitFields(FieldVisitor& fields);
    /// Both sides of an axis together.
    float Total(Axis axis) const { return axis == Axis::Horizontal ? left + right : top + bottom; }
    /// The side that an axis starts from: left, or top.
    float Start(Axis axis) const { return axis == Axis::Horizontal ? left : top; }
};

enum class Align { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
ENUM_NAMES(Align, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

class LayoutGroup : public LayoutController, public ILayoutElement {
public:
    LayoutGroup() : LayoutController(Step::Children) {}

    const Padding& GetPadding() const { return _padding; }
    void SetPadding(const Padding& padding) { Set(_padding, padding); }
    void SetAlign(Align align) { Set(_align, align); }
    /// Left and right change places: in the order, the padding and the alignment.
    void SetMirrored(bool isMirrored) { Set(_isMirrored, isMirrored); }

    void VisitFields(FieldVisitor& fields) override;

protected:
    /// The children that take part, in order.
    std::vector<SceneObject*> LaidOutChildren() const;
    /// The share of spare room that goes before the children: 0 at the axis' start, 1 at its end.
    float AlignShare(Axis axis) const;
    /// Puts a child `position` from the left or top edge, with the given length.
    void Place(SceneObject& child, Axis axis, float position, float length) const;

private:
    Padding _padding;
    Align _align = Align::TopLeft;
    bool _isMirrored = false;
};

} // namespace Engine
