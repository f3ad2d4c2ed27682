/*
 * Stores the wishes that `Measure` hands out and marks the world changed when they are set,
 * without which `Layout::Run` would skip its pass.
 */
#include "engine/ui/layout/LayoutElement.h"

#include "engine/base/Fields.h"

namespace Engine {

void LayoutElement::Set(float& length, float value) {
    if (length == value)
        return;
    length = value;
    Transform::MarkWorldChanged();
}

void LayoutElement::SetIgnored(bool isIgnored) {
    _isIgnored = isIgnored;
    Transform::MarkWorldChanged();
}

void LayoutElement::VisitFields(FieldVisitor& fields) {
    fields.Field("minWidth", _width.min);
    fields.Field("minHeight", _height.min);
    // Plain `width` and `height` are the preferred lengths, not fixed ones.
    fields.Field("width", _width.preferred);
    fields.Field("height", _height.preferred);
    fields.Field("flexibleWidth", _width.flexible);
    fields.Field("flexibleHeight", _height.flexible);
    fields.Field("ignore", _isIgnored);
}

} // namespace Engine
