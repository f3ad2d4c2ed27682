#pragma once

// Lines up the children: `HorizontalLayout` from left to right, `VerticalLayout` from top to bottom.

#include "engine/ui/layout/LayoutGroup.h"

namespace Engine {

class LinearLayout : public LayoutGroup {
public:
    float Spacing() const { return _spacing; }
    void SetSpacing(float spacing) { Set(_spacing, spacing); }
    /// Gives the children the width or height they wish for; else they keep their own.
    void SetSizesWidth(bool sizes) { Set(_sizesWidth, sizes); }
    void SetSizesHeight(bool sizes) { Set(_sizesHeight, sizes); }
    /// Shares spare room out between the children.
    void SetFillsWidth(bool fills) { Set(_fillsWidth, fills); }

    SizeWish Measure(Axis axis) const override;
    void Arrange(Axis axis) override;
    void VisitFields(FieldVisitor& fields) override;

protected:
    explicit LinearLayout(Axis axis) : _axis(axis) {}

private:
    bool Sizes(Axis axis) const { return axis == Axis::Horizontal ? _sizesWidth : _sizesHeight; }
    bool Fills(Axis axis) const { return axis == Axis::Horizontal ? _fillsWidth : _fillsHeight; }
    SizeWish MeasureChild(const SceneObject& child, Axis axis) const;
    void ArrangeAlong(const std::vector<SceneObject*>& children);
    void ArrangeAcross(const std::vector<SceneObject*>& children, Axis axis);

    Axis _axis;
    float _spacing = 0;
    bool _sizesWidth = false;
    bool _sizesHeight = false;
    bool _fillsWidth = false;
    bool _fillsHeight = false;
};

class HorizontalLayout : public LinearLayout {
public:
    HorizontalLayout() : LinearLayout(Axis::Horizontal) {}
};

class VerticalLayout : public LinearLayout {
public:
    VerticalLayout() : LinearLayout(Axis::Vertical) {}
};

} // namespace Engine
