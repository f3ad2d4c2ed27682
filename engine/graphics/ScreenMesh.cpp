/*
 * Converts a draw list from world units to screen pixels. `Fill` first copies the indices and
 * converts the vertices, then `AddRun` goes through the runs, since it moves those converted
 * corners onto the pixel grid and reads their rounded alpha. The scale comes from the height
 * alone: at 1080 pixels a unit is 108 pixels, so world y 5 lands on 540 - 540 = 0, the upper edge.
 */
#include "engine/graphics/ScreenMesh.h"

#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

/// Far beyond any screen, and small enough to reckon with. What is no number goes there, too.
float Bounded(float place) {
    constexpr float kFarthest = 1 << 24;
    return place > -kFarthest ? std::min(place, kFarthest) : -kFarthest;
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
    // Part of a texture or a mirrored one fails here and stays where it is.
    const auto &from = corners[1], &to = corners[3];
    return from.u == 0 && from.v == 0 && to.u == 1 && to.v == 1 &&
           std::abs(to.x - from.x - static_cast<float>(texture.Width())) < 1 &&
           std::abs(to.y - from.y - static_cast<float>(texture.Height())) < 1;
}

} // namespace

Pixel ToPixel(const Color& color) {
    // NaN and negatives give 0, and the half rounds: 0.5 becomes 128, and 0.999 already 255.
    const auto byte = [](float part) {
        return static_cast<std::uint8_t>(part > 0 ? std::min(part, 1.0f) * 255 + 0.5f : 0);
    };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

// Reads six indices, so the caller must have that many.
bool ScreenMesh::AreQuad(const std::uint32_t* indices) {
    const std::uint32_t first = indices[0];
    return indices[1] == first + 1 && indices[2] == first + 2 && indices[3] == first + 2 && indices[4] == first + 3 &&
           indices[5] == first;
}

void ScreenMesh::Fill(const DrawList& list, int width, int height) {
    _center = Vector2{static_cast<float>(width), static_cast<float>(height)} / 2;
    _pixelsPerUnit = _center.y / Renderer::kHalfHeight;
    _indices = list.Indices();
    _vertices.resize(list.Vertices().size());
    std::ranges::transform(list.Vertices(), _vertices.begin(), [this](const Vertex& vertex) {
        const Vector2 place = ToScreen(vertex.position);
        // World y and the list's v grow upwards, screen y and v here downwards, so both are turned
        // over.
        return ScreenVertex{place.x, place.y, ToPixel(vertex.color), vertex.uv.x, 1 - vertex.uv.y};
    });
    _runs.clear();
    for (const DrawList::Run& run : list.Runs())
        AddRun(run);
}

void ScreenMesh::AddRun(const DrawList::Run& run) {
    const auto indices = std::span(_indices).subspan(run.firstIndex, run.indexCount);
    // Steps by one triangle, so that a quad is found wherever it starts. `corners` is the start of
    // four vertices only once `AreQuad` holds, which is why it is asked first.
    for (size_t i = 0; run.texture && i + 6 <= indices.size(); i += 3) {
        ScreenVertex* corners = &_vertices[indices[i]];
        if (AreQuad(&indices[i]) && IsUpright(corners) && ShowsPixelForPixel(corners, *run.texture)) {
            // A texture 64 wide at 10.3 goes to 10 and ends at 74.
            const float left = std::round(corners[1].x), top = std::round(corners[1].y);
            MoveTo(corners, left, top, left + run.texture->Size().x, top + run.texture->Size().y);
        }
    }
    const bool isOpaque =
        std::ranges::all_of(indices, [this](std::uint32_t index) { return _vertices[index].color.a == 255; });
    _runs.push_back({run.texture, run.clip ? std::optional(ToPixels(*run.clip)) : std::nullopt,
                     static_cast<int>(run.firstIndex), static_cast<int>(run.indexCount), isOpaque});
}

Vector2 ScreenMesh::ToScreen(Vector2 world) const {
    return {Bounded(_center.x + world.x * _pixelsPerUnit), Bounded(_center.y - world.y * _pixelsPerUnit)};
}

ScreenMesh::Area ScreenMesh::ToPixels(const Rect& world) const {
    const auto whole = [](float place) { return static_cast<int>(std::lround(place)); };
    const Vector2 from = ToScreen({world.x, world.MaxY()}), to = ToScreen({world.MaxX(), world.y});
    // Both edges are rounded and the size is their difference, so that neighbouring areas meet:
    // 10.4 to 20.6 becomes 10 to 21, 11 wide.
    return {whole(from.x), whole(from.y), whole(to.x) - whole(from.x), whole(to.y) - whole(from.y)};
}

} // namespace Engine
