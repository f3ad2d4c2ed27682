/*
 * Draws one quad that fills the rectangle with the chosen part of the texture.
 */
#include "engine/ui/canvas/RawImage.h"

#include "engine/base/Fields.h"
#include "engine/graphics/Texture.h"

namespace Engine {

void RawImage::Build(Mesh& mesh) {
    const Rect rect = GetTransform().GetRect();
    if (rect.IsEmpty() || !_texture)
        return;
    // Showing a quarter of the texture across 100 units needs the whole at 400; a negative width
    // counts alike.
    mesh.SetTexture(*_texture, rect.width / std::max(std::abs(_uvRect.width), 0.001f) * PixelsPerUnit());
    mesh.AddQuad(rect, _uvRect);
}

void RawImage::VisitFields(FieldVisitor& fields) {
    fields.Field("texture", _texture);
    fields.Field("uv", _uvRect);
    Graphic::VisitFields(fields);
}

} // namespace Engine
