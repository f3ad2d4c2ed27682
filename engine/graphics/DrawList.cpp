/*
 * Gathers triangles into one vertex and one index buffer, extending the last run as long as
 * texture and clip stay the same.
 */
#include "engine/graphics/DrawList.h"

#include <algorithm>

namespace Engine {

void DrawList::Clear() {
    _version = 0;
    _vertices.clear();
    _indices.clear();
    _runs.clear();
    _clips.clear();
}

void DrawList::AddQuad(const std::shared_ptr<Texture>& texture, const std::array<Vertex, 4>& corners) {
    static constexpr std::array<std::uint32_t, 6> kTriangles{0, 1, 2, 2, 3, 0};
    AddMesh(texture, corners, kTriangles);
}

void DrawList::AddMesh(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices,
                       std::span<const std::uint32_t> indices) {
    if (indices.empty())
        return;
    _version = 0;
    // Indices count from the mesh's own first vertex: a quad added after 4 vertices gets 4, 5, 6,
    // 6, 7, 4.
    const auto first = static_cast<std::uint32_t>(_vertices.size());
    _vertices.insert(_vertices.end(), vertices.begin(), vertices.end());
    // Before the indices are added, as a new run starts at their present end.
    Run& run = RunFor(texture);
    run.indexCount += static_cast<std::uint32_t>(indices.size());
    std::transform(indices.begin(), indices.end(), std::back_inserter(_indices),
                   [first](std::uint32_t index) { return first + index; });
}

void DrawList::PushClip(const Rect& area) {
    // Already cut by the clips around it, so the last entry alone counts and popping it restores
    // the one before.
    _clips.push_back(_clips.empty() ? area : _clips.back().Intersection(area));
}

// Needs a clip that was pushed before.
void DrawList::PopClip() { _clips.pop_back(); }

DrawList::Run& DrawList::RunFor(const std::shared_ptr<Texture>& texture) {
    const auto clip = _clips.empty() ? std::nullopt : std::optional(_clips.back());
    // Earlier runs are not reopened: that would change what lies in front.
    if (_runs.empty() || _runs.back().texture != texture || _runs.back().clip != clip)
        _runs.push_back({texture, clip, static_cast<std::uint32_t>(_indices.size()), 0});
    return _runs.back();
}

std::uint64_t DrawList::Version() const {
    static std::uint64_t last = 0;
    // Zero means changed since the last call; one counter serves all lists.
    if (_version == 0)
        _version = ++last;
    return _version;
}

} // namespace Engine
