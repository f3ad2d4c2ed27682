/*
 * Adds up the children's wishes along the layout's own axis and takes the largest across it.
 * `MeasureChild` is the one source of a child's wish, so `Measure` and both arranging methods work
 * from the same numbers. Along the axis the children share the length between them; across it each
 * is fitted to the room by itself.
 */
#include "engine/ui/layout/LinearLayout.h"

#include "engine/base/Fields.h"

#include <algorithm>

namespace Engine {

SizeWish LinearLayout::MeasureChild(const SceneObject& child, Axis axis) const {
    SizeWish wish;
    if (Sizes(axis)) {
        wish = MeasureObject(child, axis);
    } else {
        const float length = Along(axis, child.GetTransform().GetRect().Size());
        // A child that isn't sized reports its present length as both minimum and preferred, so it
        // can't be squeezed.
        wish = {length, length, 0};
    }
    if (Fills(axis))
        wish.flexible = std::max(wish.flexible, 1.0f);
    return wish;
}

SizeWish LinearLayout::Measure(Axis axis) const {
    SizeWish total{0, 0, 0};
    const auto children = LaidOutChildren();
    for (const SceneObject* child : children) {
        const SizeWish wish = MeasureChild(*child, axis);
        if (axis == _axis) {
            total.min += wish.min;
            total.preferred += wish.preferred;
            total.flexible += wish.flexible;
        } else {
            total.min = std::max(total.min, wish.min);
            total.preferred = std::max(total.preferred, wish.preferred);
            total.flexible = std::max(total.flexible, wish.flexible);
        }
    }
    float around = GetPadding().Total(axis);
    // Spacing lies only between children: three of them have two gaps. The check for none keeps
    // the unsigned count from wrapping.
    if (axis == _axis && !children.empty())
        around += _spacing * static_cast<float>(children.size() - 1);
    total.min += around;
    total.preferred += around;
    return total;
}

void LinearLayout::Arrange(Axis axis) {
    const auto children = LaidOutChildren();
    if (axis == _axis)
        ArrangeAlong(children);
    else
        ArrangeAcross(children, axis);
}

void LinearLayout::ArrangeAlong(const std::vector<SceneObject*>& children) {
    const float length = Along(_axis, GetTransform().GetRect().Size());
    // The totals include padding and spacing, so they are compared with the full length. For two
    // children of minimum 20 and preferred 80, a length of 100 gives (100 - 40) / (160 - 40) =
    // 0.5, so each gets 50.
    const SizeWish total = Measure(_axis);
    // Between the smallest and the preferred sizes when room is short, else the preferred ones and a share of the rest.
    const float between =
        total.preferred > total.min ? Clamp01((length - total.min) / (total.preferred - total.min)) : 1;
    const float spare = std::max(length - total.preferred, 0.0f);
    // With 100 to spare and flexible wishes of 1 and 3, a share is 25 and the children gain 25 and
    // 75.
    const float perShare = total.flexible > 0 ? spare / total.flexible : 0;
    float position = GetPadding().Start(_axis);
    // Shares use up the spare room, so the row as a whole is aligned only when none are given out.
    // Below the minimum this offset is zero or negative, and the children run over the edges.
    if (perShare == 0)
        position += (length - Lerp(total.min, total.preferred, between)) * AlignShare(_axis);
    for (SceneObject* child : children) {
        const SizeWish wish = MeasureChild(*child, _axis);
        const float cell = Lerp(wish.min, wish.preferred, between) + wish.flexible * perShare;
        // An unsized child may get a cell larger than itself; it keeps its length and is aligned
        // inside: 50 in a cell of 80, centered, moves by 15.
        const float own = Sizes(_axis) ? cell : wish.preferred;
        Place(*child, _axis, position + (cell - own) * AlignShare(_axis), own);
        position += cell + _spacing;
    }
}

void LinearLayout::ArrangeAcross(const std::vector<SceneObject*>& children, Axis axis) {
    const float room = Along(axis, GetTransform().GetRect().Size()) - GetPadding().Total(axis);
    for (SceneObject* child : children) {
        const SizeWish wish = MeasureChild(*child, axis);
        // The upper bound is raised to the minimum because `std::clamp` needs ordered bounds. With
        // minimum 50 and preferred 120, a room of 200 gives 120, or 200 if flexible; a room of 30
        // gives 50, which overflows.
        const float own =
            Sizes(axis) ? std::clamp(room, wish.min, std::max(wish.flexible > 0 ? room : wish.preferred, wish.min))
                        : wish.preferred;
        Place(*child, axis, GetPadding().Start(axis) + (room - own) * AlignShare(axis), own);
    }
}

void LinearLayout::VisitFields(FieldVisitor& fields) {
    fields.Field("spacing", _spacing);
    fields.Field("sizeWidth", _sizesWidth);
    fields.Field("sizeHeight", _sizesHeight);
    fields.Field("fillWidth", _fillsWidth);
    fields.Field("fillHeight", _fillsHeight);
    LayoutGroup::VisitFields(fields);
}

} // namespace Engine
