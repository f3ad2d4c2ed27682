#pragma once

// Names the size that an object wants from the layout around it, in place of what its picture or text would ask for.

#include "engine/scene/Component.h"
#include "engine/ui/layout/Measure.h"

namespace Engine {

class LayoutElement : public Component, public ILayoutElement {
public:
    // Negative: no wish.
    float MinHeight() const { return _height.min; }
    float PreferredWidth() const { return _width.preferred; }
    float PreferredHeight() const { return _height.preferred; }
    void SetMinHeight(float height) { Set(_height.min, height); }
    void SetPreferredWidth(float width) { Set(_width.preferred, width); }
    void SetPreferredHeight(float height) { Set(_height.preferred, height); }
    void SetFlexibleHeight(float share) { Set(_height.flexible, share); }

    /// The layout leaves the object where it is and keeps no room for it.
    bool IsIgnored() const { return _isIgnored; }
    void SetIgnored(bool isIgnored);

    SizeWish Measure(Axis axis) const override { return axis == Axis::Horizontal ? _width : _height; }
    int MeasurePriority() const override { return 1; }
    void VisitFields(FieldVisitor& fields) override;

private:
    void Set(float& length, float value);

    SizeWish _width;
    SizeWish _height;
    bool _isIgnored = false;
};

} // namespace Engine
