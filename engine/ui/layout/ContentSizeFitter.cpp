/*
 * Measures the object's content on each axis that has a fit and writes the result as the object's
 * own length.
 */
#include "engine/ui/layout/ContentSizeFitter.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

void ContentSizeFitter::Arrange(Axis axis) {
    const Fit fit = axis == Axis::Horizontal ? _width : _height;
    if (fit == Fit::None)
        return;
    const SizeWish wish = MeasureObject(Object(), axis);
    float length = fit == Fit::Min ? wish.min : wish.preferred;
    // The margin outranks even the minimum: a wish of 300 in a parent of 250 with margin 20 gives
    // 230.
    if (const SceneObject* parent = Object().Parent(); parent && _margin)
        length = std::min(length, Along(axis, parent->GetTransform().GetRect().Size()) - *_margin);
    SetLength(axis, length);
}

void ContentSizeFitter::VisitFields(FieldVisitor& fields) {
    fields.Field("width", _width);
    fields.Field("height", _height);
    fields.Field("margin", _margin);
}

} // namespace Engine
