/*
 * Turns what a derived class builds into coloured triangles in the world. Draw lets Build fill the
 * mesh in the graphic's own space, multiplies colour, tint, group alpha and gradient into the
 * vertices, and applies the transform last.
 */
#include "engine/ui/canvas/Graphic.h"

#include "engine/base/Exception.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/canvas/StageWalk.h"

namespace Engine {
namespace {

// The weights add up to 1, so white and greys keep their brightness.
Color WithoutColor(const Color& color) {
    const float light = 0.299f * color.r + 0.587f * color.g + 0.114f * color.b;
    return {light, light, light, color.a};
}

} // namespace

void Graphic::SetGradient(std::vector<Color> colors) {
    if (colors.size() != 0 && colors.size() != 2 && colors.size() != 4)
        throw ArgumentException("A gradient has two or four colours.");
    Set(_gradient, colors);
}

// Goes by the longer of the two transformed unit axes: rotation changes nothing, and a graphic
// stretched 3 by 1 gets pixels enough for its longer side.
float Graphic::PixelsPerUnit() const {
    const Affine& toWorld = GetTransform().LocalToWorld();
    const float unit = std::max(Vector2{toWorld.a, toWorld.b}.Length(), Vector2{toWorld.c, toWorld.d}.Length());
    return unit * Screen::Current().PixelsPerUnit();
}

Color Graphic::GradientAt(Vector2 point, const Rect& area) const {
    const float x = area.width > 0 ? Clamp01((point.x - area.x) / area.width) : 0;
    const float y = area.height > 0 ? Clamp01((point.y - area.y) / area.height) : 0;
    if (_gradient.size() == 2)
        return Lerp(_gradient[1], _gradient[0], y);
    return Lerp(Lerp(_gradient[2], _gradient[3], x), Lerp(_gradient[0], _gradient[1], x), y);
}

void Graphic::Draw(Mesh& mesh, float groupAlpha) {
    // Has to be set before Build: Mesh::SetTexture reads it to choose the grey picture.
    mesh.isGreyscale = _isGreyscale;
    Build(mesh);
    const bool hasGradient = _gradient.size() == 2 || _gradient.size() == 4;
    const Rect gradientArea = hasGradient ? GradientArea() : Rect{};
    const Color all = VertexColor() * _tint * Color{1, 1, 1, groupAlpha};
    const Affine& toWorld = GetTransform().LocalToWorld();
    for (Vertex& vertex : mesh.vertices) {
        vertex.color = vertex.color * all;
        // The gradient is looked up by the position in the graphic's own space, so this must come
        // before the vertex moves into the world.
        if (hasGradient)
            vertex.color = vertex.color * GradientAt(vertex.position, gradientArea);
        if (_isGreyscale)
            vertex.color = WithoutColor(vertex.color);
        vertex.position = toWorld.Apply(vertex.position);
    }
}

void Graphic::VisitFields(FieldVisitor& fields) {
    fields.Field("color", _color);
    fields.Field("raycast", _isRaycastTarget);
    fields.Field("greyscale", _isGreyscale);
    fields.Field("gradient", _gradient);
}

void Graphic::Join(StageWalk& walk) { walk.Show(*this); }

} // namespace Engine
