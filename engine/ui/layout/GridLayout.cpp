/*
 * Works out a column count first, then derives the rows, the wished size and each child's cell
 * from it. Both `Measure` and `Arrange` go through `ColumnsFor`, so they agree on the wrapping.
 * With neither columns nor rows set, the count depends on the current width, so heights are right
 * only once the width is.
 */
#include "engine/ui/layout/GridLayout.h"

#include "engine/base/Fields.h"

#include <algorithm>

namespace Engine {

int GridLayout::ColumnsFor(int children) const {
    if (_columns > 0)
        return _columns;
    // Rounds up: 7 children in 2 rows need 4 columns.
    if (_rows > 0)
        return (children + _rows - 1) / _rows;
    const float room = GetTransform().GetRect().width - GetPadding().Total(Axis::Horizontal);
    const float step = _cellSize.x + _spacing.x;
    constexpr float kRounding = 0.001f; // a width made to fit n cells exactly must fit n
    // The last cell has no spacing after it, so one is added to the room: 320 wide with cells of
    // 100 and spacing 10 gives 330 / 110 = 3.
    return step > 0 ? std::max(1, static_cast<int>((room + _spacing.x + kRounding) / step)) : 1;
}

float GridLayout::LengthOf(int cells, Axis axis) const {
    const float spacing = Along(axis, _spacing);
    return cells > 0 ? static_cast<float>(cells) * (Along(axis, _cellSize) + spacing) - spacing : 0;
}

SizeWish GridLayout::Measure(Axis axis) const {
    const int children = static_cast<int>(LaidOutChildren().size());
    const int columns = ColumnsFor(children);
    const float around = GetPadding().Total(axis);
    if (axis == Axis::Vertical) {
        // Without children a fixed row count yields 0 columns; the divisor is then 1, and
        // `LengthOf` turns the negative row count into 0.
        const float height = LengthOf((children + columns - 1) / std::max(columns, 1), axis) + around;
        return {height, height, -1};
    }
    const bool isFixed = _columns > 0 || _rows > 0;
    // A free grid can shrink to one column but prefers a near square: 10 children ask for 4
    // columns.
    const int wanted = isFixed ? columns : static_cast<int>(std::ceil(std::sqrt(static_cast<float>(children))));
    return {LengthOf(isFixed ? columns : 1, axis) + around, LengthOf(wanted, axis) + around, -1};
}

void GridLayout::Arrange(Axis axis) {
    const auto children = LaidOutChildren();
    const int count = static_cast<int>(children.size());
    if (count == 0)
        return;
    const int columns = ColumnsFor(count), rows = (count + columns - 1) / columns;
    const bool isHorizontal = axis == Axis::Horizontal;
    const float room = Along(axis, GetTransform().GetRect().Size()) - GetPadding().Total(axis);
    // Columns left empty don't count, so a single short row is aligned by the cells it has.
    const float used = LengthOf(isHorizontal ? std::min(columns, count) : rows, axis);
    const float start = GetPadding().Start(axis) + (room - used) * AlignShare(axis);
    const float length = Along(axis, _cellSize), step = length + Along(axis, _spacing);
    for (int i = 0; i < count; ++i)
        Place(*children[static_cast<size_t>(i)], axis,
              start + step * static_cast<float>(isHorizontal ? i % columns : i / columns), length);
}

void GridLayout::VisitFields(FieldVisitor& fields) {
    fields.Field("cell", _cellSize);
    fields.Field("spacing", _spacing);
    fields.Field("columns", _columns);
    fields.Field("rows", _rows);
    LayoutGroup::VisitFields(fields);
}

} // namespace Engine
