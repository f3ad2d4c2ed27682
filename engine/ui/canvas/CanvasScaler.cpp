/*
 * Works out how many screen pixels a canvas unit covers, from the screen's size and a reference
 * size. The setters store their value and then have the canvas on the same object fit itself
 * again.
 */
#include "engine/ui/canvas/CanvasScaler.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/Screen.h"

namespace Engine {

void CanvasScaler::SetReference(Vector2 size) {
    _reference = size;
    Apply();
}

void CanvasScaler::SetMode(ScaleMode mode) {
    _mode = mode;
    Apply();
}

void CanvasScaler::SetMatch(float match) {
    _match = match;
    Apply();
}

float CanvasScaler::ScaleFactor() const {
    const Vector2 screen = Screen::Current().Size();
    const float byWidth = screen.x / _reference.x, byHeight = screen.y / _reference.y;
    switch (_mode) {
    case ScaleMode::Expand:
        return std::min(byWidth, byHeight);
    case ScaleMode::Shrink:
        return std::max(byWidth, byHeight);
    default:
        // Mixing the logarithms gives a geometric mean: a screen twice as wide and half as high
        // has 2 and 0.5, and a match of 0.5 makes that 1, not 1.25.
        return std::exp2(Lerp(std::log2(byWidth), std::log2(byHeight), _match));
    }
}

void CanvasScaler::Apply() {
    if (auto* canvas = Get<Canvas>())
        canvas->Fit();
}

void CanvasScaler::VisitFields(FieldVisitor& fields) {
    fields.Field("reference", _reference);
    fields.Field("mode", _mode);
    fields.Field("match", _match);
}

} // namespace Engine
