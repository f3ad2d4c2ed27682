#include "engine/ui/layout/ContentSizeFitter.h"

#include "engine/base/Fields.h"

namespace Engine {

void ContentSizeFitter::Arrange(Axis axis) {
    const Fit fit = axis == Axis::Horizontal ? _width : _height;
    if (fit == Fit::None)
        return;
    const SizeWish wish = MeasureObject(Object(), axis);
    SetLength(axis, fit == Fit::Min ? wish.min : wish.preferred);
}

void ContentSizeFitter::VisitFields(FieldVisitor& fields) {
    fields.Field("width", _width);
    fields.Field("height", _height);
}

} // namespace Engine
