#pragma once

// Places the children in cells of one size, row after row.

#include "engine/ui/layout/LayoutGroup.h"

namespace Engine {

class GridLayout : public LayoutGroup {
public:
    Vector2 CellSize() const { return _cellSize; }
    void SetCellSize(Vector2 size) { Set(_cellSize, size); }
    Vector2 Spacing() const { return _spacing; }
    void SetSpacing(Vector2 spacing) { Set(_spacing, spacing); }
    /// 0: as many as fit the width, or as the template's `rows` demand.
    int Columns() const { return _columns; }
    void SetColumns(int columns) { Set(_columns, columns); }

    SizeWish Measure(Axis axis) const override;
    void Arrange(Axis axis) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    int ColumnsFor(int children) const;
    float LengthOf(int cells, Axis axis) const;

    Vector2 _cellSize{100, 100};
    Vector2 _spacing;
    int _columns = 0;
    int _rows = 0;
};

} // namespace Engine
