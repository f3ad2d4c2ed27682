#pragma once

// What a frame shows, back to front: triangles in world units, gathered into runs of one texture and clip.
// The canvases fill it when something changed; the renderer draws it as often as it likes.

#include "engine/base/Math.h"
#include "engine/graphics/Forward.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

namespace Engine {

struct Vertex {
    Vector2 position; // world units
    Color color;
    Vector2 uv; // (0, 0) is the texture's lower left corner
};

class DrawList {
public:
    struct Run {
        std::shared_ptr<Texture> texture; // none draws plain colour
        std::optional<Rect> clip;         // world units
        std::uint32_t firstIndex;
        std::uint32_t indexCount;
    };

    void Clear();
    /// Corners in the order bottom left, top left, top right, bottom right.
    void AddQuad(const std::shared_ptr<Texture>& texture, const std::array<Vertex, 4>& corners);
    void AddMesh(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices,
                 std::span<const std::uint32_t> indices);

    /// Until the matching `PopClip` nothing is drawn outside `area` and the clips around it.
    void PushClip(const Rect& area);
    void PopClip();

    /// Changes with the content. No two lists ever have the same one.
    std::uint64_t Version() const;

    const std::vector<Vertex>& Vertices() const { return _vertices; }
    const std::vector<std::uint32_t>& Indices() const { return _indices; }
    const std::vector<Run>& Runs() const { return _runs; }

private:
    Run& RunFor(const std::shared_ptr<Texture>& texture);

    std::vector<Vertex> _vertices;
    std::vector<std::uint32_t> _indices;
    std::vector<Run> _runs;
    std::vector<Rect> _clips;
    mutable std::uint64_t _version = 0; // none yet for what was added last
};

} // namespace Engine
