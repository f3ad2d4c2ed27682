#include "engine/graphics/ScreenMesh.h"

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

std::uint8_t ToByte(float channel) { return static_cast<std::uint8_t>(Clamp01(channel) * 255 + 0.5f); }

/// Two triangles that `DrawList::AddQuad` made: 0 1 2, 2 3 0.
bool AreQuad(const std::uint32_t* indices) {
    const std::uint32_t first = indices[0];
    return indices[1] == first + 1 && indices[2] == first + 2 && indices[3] == first + 2 && indices[4] == first + 3 &&
           indices[5] == first;
}

/// The corners lie on the lines of the pixel grid's directions: bottom left, top left, top right, bottom right.
bool IsUpright(const ScreenVertex* corners) {
    return corners[0].x == corners[1].x && corners[2].x == corners[3].x && corners[0].y == corners[3].y &&
           corners[1].y == corners[2].y;
}

void MoveTo(ScreenVertex* corners, float left, float top, float right, float bottom) {
    corners[0].x = corners[1].x = left;
    corners[2].x = corners[3].x = right;
    corners[1].y = corners[2].y = top;
    corners[0].y = corners[3].y = bottom;
}

/// The whole texture, at about its own size: drawn pixel for pixel it is sharp, and beside the grid it is blurred.
bool ShowsPixelForPixel(const ScreenVertex* corners, const Texture& texture) {
    const auto &from = corners[1], &to = corners[3];
    return from.u == 0 && from.v == 0 && to.u == 1 && to.v == 1 &&
           std::abs(to.x - from.x - static_cast<float>(texture.Width())) < 1 &&
           std::abs(to.y - from.y - static_cast<float>(texture.Height())) < 1;
}

} // namespace

void ScreenMesh::Fill(const DrawList& list, int width, int height, bool isSoftware) {
    _center = Vector2{static_cast<float>(width), static_cast<float>(height)} / 2;
    _pixelsPerUnit = _center.y / Renderer::kHalfHeight;
    _isSoftware = isSoftware;
    _indices.clear();
    _runs.clear();
    AddVertices(list);
    for (const DrawList::Run& run : list.Runs())
        AddRun(list, run);
}

void ScreenMesh::AddVertices(const DrawList& list) {
    _vertices.resize(list.Vertices().size());
    ScreenVertex* to = _vertices.data();
    for (const Vertex& vertex : list.Vertices()) {
        const Color& color = vertex.color;
        *to++ = {_center.x + vertex.position.x * _pixelsPerUnit,
                 _center.y - vertex.position.y * _pixelsPerUnit,
                 {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)},
                 vertex.uv.x,
                 1 - vertex.uv.y};
    }
}

void ScreenMesh::AddRun(const DrawList& list, const DrawList::Run& run) {
    const auto firstIndex = static_cast<int>(_indices.size());
    const std::uint32_t* from = list.Indices().data() + run.firstIndex;
    const std::uint32_t* const end = from + run.indexCount;
    while (from != end) {
        if (end - from >= 6 && AddQuad(from, run.texture.get())) {
            from += 6;
        } else {
            _indices.insert(_indices.end(), from, from + 3);
            from += 3;
        }
    }
    const bool isOpaque = std::all_of(_indices.begin() + firstIndex, _indices.end(), [this](int index) {
        return _vertices[static_cast<size_t>(index)].color[3] == 255;
    });
    _runs.push_back({run.texture, run.clip ? std::optional(ToPixels(*run.clip)) : std::nullopt, firstIndex,
                     static_cast<int>(run.indexCount), isOpaque});
}

bool ScreenMesh::AddQuad(const std::uint32_t* indices, const Texture* texture) {
    ScreenVertex* corners = &_vertices[*indices];
    if (!AreQuad(indices) || !IsUpright(corners))
        return false;
    const float left = std::round(corners[1].x), top = std::round(corners[1].y);
    if (texture && ShowsPixelForPixel(corners, *texture))
        MoveTo(corners, left, top, left + texture->Size().x, top + texture->Size().y);
    else if (_isSoftware)
        MoveTo(corners, left, top, std::round(corners[3].x), std::round(corners[3].y));
    // SDL draws a rectangle much faster than triangles, and knows one by its diagonal from the upper left.
    const int first = static_cast<int>(*indices);
    _indices.insert(_indices.end(), {first + 1, first + 2, first + 3, first + 1, first + 3, first});
    return true;
}

ScreenMesh::Area ScreenMesh::ToPixels(const Rect& world) const {
    const auto x = [this](float value) { return static_cast<int>(std::lround(_center.x + value * _pixelsPerUnit)); };
    const auto y = [this](float value) { return static_cast<int>(std::lround(_center.y - value * _pixelsPerUnit)); };
    return {x(world.x), y(world.MaxY()), x(world.MaxX()) - x(world.x), y(world.y) - y(world.MaxY())};
}

} // namespace Engine
