#include "engine/ui/canvas/Mesh.h"

#include <utility>

namespace Engine {
namespace {

/// Twice the area of the triangle a b p: positive when p lies left of the way from a to b.
float SideOf(Vector2 a, Vector2 b, Vector2 p) { return (b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x); }

Vertex Between(const Vertex& a, const Vertex& b, float t) {
    return {Lerp(a.position, b.position, t), Lerp(a.color, b.color, t), Lerp(a.uv, b.uv, t)};
}

/// Keeps the part of a convex polygon that lies left of the way from a to b.
void CutAlong(std::vector<Vertex>& polygon, Vector2 a, Vector2 b) {
    std::vector<Vertex> kept;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vertex &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
        const float fromSide = SideOf(a, b, from.position), toSide = SideOf(a, b, to.position);
        if (fromSide >= 0)
            kept.push_back(from);
        if ((fromSide >= 0) != (toSide >= 0))
            kept.push_back(Between(from, to, fromSide / (fromSide - toSide)));
    }
    polygon = std::move(kept);
}

} // namespace

void Mesh::Clear() {
    texture = nullptr;
    vertices.clear();
    indices.clear();
}

void Mesh::AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) {
    indices.push_back(a);
    indices.push_back(b);
    indices.push_back(c);
}

void Mesh::AddQuad(const Rect& area, const Rect& uv) {
    const auto first = static_cast<std::uint32_t>(vertices.size());
    AddVertex(area.Min(), uv.Min());
    AddVertex({area.x, area.MaxY()}, {uv.x, uv.MaxY()});
    AddVertex(area.Max(), uv.Max());
    AddVertex({area.MaxX(), area.y}, {uv.MaxX(), uv.y});
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first + 2, first + 3, first);
}

void Mesh::Clip(const std::vector<Vector2>& outline) {
    const auto oldVertices = std::exchange(vertices, {});
    const auto oldIndices = std::exchange(indices, {});
    std::vector<Vertex> polygon;
    for (size_t i = 0; i + 2 < oldIndices.size(); i += 3) {
        polygon = {oldVertices[oldIndices[i]], oldVertices[oldIndices[i + 1]], oldVertices[oldIndices[i + 2]]};
        for (size_t k = 0; k < outline.size() && !polygon.empty(); ++k)
            CutAlong(polygon, outline[k], outline[(k + 1) % outline.size()]);
        const auto first = static_cast<std::uint32_t>(vertices.size());
        vertices.insert(vertices.end(), polygon.begin(), polygon.end());
        for (std::uint32_t k = 2; k < polygon.size(); ++k)
            AddTriangle(first, first + k - 1, first + k);
    }
}

} // namespace Engine
