#pragma once

// Keeps its own object's width and height in proportion.

#include "engine/base/Enum.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

/// What decides: one of the own sides, or the parent, which is filled or covered.
enum class AspectMode { None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent };
ENUM_NAMES(AspectMode, None, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent)

class AspectRatioFitter : public LayoutController {
public:
    AspectRatioFitter() : LayoutController(Step::OwnSize) {}

    void SetMode(AspectMode mode) { Set(_mode, mode); }
    /// Width divided by height.
    float Ratio() const { return _ratio; }
    void SetRatio(float ratio) { Set(_ratio, ratio); }

    void Arrange(Axis axis) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void FillParent();

    AspectMode _mode = AspectMode::None;
    float _ratio = 1;
};

} // namespace Engine
