#pragma once

// What one graphic draws: triangles with one texture, in the graphic's own space until they are put on the stage.

#include "engine/graphics/DrawList.h"

#include <memory>
#include <span>
#include <vector>

namespace Engine {

class Mesh {
public:
    std::shared_ptr<Texture> texture; // none draws plain colour
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices; // three per triangle
    bool isFinal = true;                // else a sharper picture is on its way: build again in the next frame
    bool isGreyscale = false;           // its pictures lose their colours

    /// Takes the picture with the pixels for the whole of it being that wide on the screen.
    void SetTexture(Texture& picture, float pixelsWide);

    bool IsEmpty() const { return indices.empty(); }
    void Clear();

    void AddVertex(Vector2 position, Vector2 uv = {}, const Color& color = kWhite) {
        vertices.push_back({position, color, uv});
    }
    void AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c);
    /// A rectangle that shows the part `uv` of the texture.
    void AddQuad(const Rect& area, const Rect& uv = {0, 0, 1, 1});

    /// Cuts away what lies outside a convex outline, given counter-clockwise. The rim fades out over `rim`.
    void Clip(const std::vector<Vector2>& outline, float rim);

private:
    void AddClipped(const Mesh& whole, std::span<const Vector2> area);
};

} // namespace Engine
