/*
 * Collects the triangles of one graphic and cuts them to a convex outline. Clip takes the old
 * triangles out, cuts them against a slightly smaller outline and then against the strips that
 * form the rim, and puts the pieces back as fans. Cutting goes side by side and mixes colours and
 * texture coordinates at the new corners. The static buffers serve all meshes, so clipping must
 * stay on one thread.
 */
#include "engine/ui/canvas/Mesh.h"

#include "engine/graphics/Texture.h"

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
    static std::vector<Vertex> kept;
    kept.clear();
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vertex &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
        const float fromSide = SideOf(a, b, from.position), toSide = SideOf(a, b, to.position);
        // A point exactly on the line counts as inside.
        if (fromSide >= 0)
            kept.push_back(from);
        // Always from the inner end: neighbours then cut the edge they share at the very same point, and leave no
        // crack.
        if (fromSide >= 0 && toSide < 0)
            kept.push_back(Between(from, to, fromSide / (fromSide - toSide)));
        else if (fromSide < 0 && toSide >= 0)
            kept.push_back(Between(to, from, toSide / (toSide - fromSide)));
    }
    polygon.swap(kept);
}

/// A convex outline whose corners stand further out.
std::vector<Vector2> Grown(const std::vector<Vector2>& outline, float distance) {
    // In a counter-clockwise outline the outside lies to the right of each side.
    const auto outwards = [](Vector2 side) { return Vector2{side.y, -side.x} / std::max(side.Length(), 1e-9f); };
    std::vector<Vector2> grown;
    for (size_t i = 0; i < outline.size(); ++i) {
        const Vector2 before = outwards(outline[i] - outline[(i + outline.size() - 1) % outline.size()]);
        const Vector2 after = outwards(outline[(i + 1) % outline.size()] - outline[i]);
        const Vector2 both = before + after;
        // Moves both sides that meet here outwards by the distance. At a square's corner the
        // normals (1, 0) and (0, 1) add up to (1, 1), the factor is 2 * distance / 2, and the
        // corner moves by the distance along both axes. The lower bound keeps very sharp corners
        // from shooting far out.
        grown.push_back(outline[i] + both * (2 * distance / std::max(both.SquaredLength(), 0.1f)));
    }
    return grown;
}

} // namespace

void Mesh::SetTexture(Texture& picture, float pixelsWide) {
    auto fitted = (isGreyscale ? *picture.Greyscale() : picture).ForWidth(pixelsWide);
    texture = std::move(fitted.texture);
    isFinal = fitted.isFinal;
}

void Mesh::Clear() {
    texture = nullptr;
    isFinal = true;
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

void Mesh::AddClipped(const Mesh& whole, std::span<const Vector2> area) {
    static std::vector<Vertex> polygon;
    for (size_t i = 0; i + 2 < whole.indices.size(); i += 3) {
        polygon.clear();
        for (size_t corner = i; corner < i + 3; ++corner)
            polygon.push_back(whole.vertices[whole.indices[corner]]);
        for (size_t k = 0; k < area.size() && !polygon.empty(); ++k)
            CutAlong(polygon, area[k], area[(k + 1) % area.size()]);
        const auto first = static_cast<std::uint32_t>(vertices.size());
        vertices.insert(vertices.end(), polygon.begin(), polygon.end());
        // A convex polygon with n corners makes n - 2 triangles, so a triangle that lost one tip
        // becomes two. Fewer than three corners make none.
        for (std::uint32_t k = 2; k < polygon.size(); ++k)
            AddTriangle(first, first + k - 1, first + k);
    }
}

void Mesh::Clip(const std::vector<Vector2>& outline, float rim) {
    Mesh whole;
    // Just the triangles move out; texture and flags stay, as the pieces still use them.
    std::swap(whole.vertices, vertices);
    std::swap(whole.indices, indices);
    // The rim lies half inside and half outside the outline.
    const auto inner = Grown(outline, -rim / 2), outer = Grown(outline, rim / 2);
    AddClipped(whole, inner);
    for (size_t i = 0; i < outline.size(); ++i) {
        const size_t next = (i + 1) % outline.size(), firstVertex = vertices.size();
        // Counter-clockwise like the outline, with the outer side first, since the fading below
        // measures from there.
        const Vector2 strip[] = {outer[i], outer[next], inner[next], inner[i]};
        AddClipped(whole, strip);
        const float full = SideOf(strip[0], strip[1], strip[2]);
        // The side value is 0 on the outer side and `full` on the inner one, so alpha falls
        // evenly: a vertex halfway across keeps half of it.
        for (size_t k = firstVertex; k < vertices.size(); ++k)
            vertices[k].color.a *= Clamp01(SideOf(strip[0], strip[1], vertices[k].position) / std::max(full, 1e-9f));
    }
}

} // namespace Engine
