#pragma once

// Gives its own object the size that its content wishes for.

#include "engine/base/Enum.h"
#include "engine/ui/layout/Layout.h"

#include <optional>

namespace Engine {

enum class Fit { None, Min, Preferred };
ENUM_NAMES(Fit, None, Min, Preferred)

class ContentSizeFitter : public LayoutController {
public:
    ContentSizeFitter() : LayoutController(Step::OwnSize) {}

    void SetWidth(Fit fit) { Set(_width, fit); }
    void SetHeight(Fit fit) { Set(_height, fit); }

    void Arrange(Axis axis) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Fit _width = Fit::None;
    Fit _height = Fit::None;
    std::optional<float> _margin; // at least this much of the parent's length stays free
};

} // namespace Engine
