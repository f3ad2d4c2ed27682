#pragma once

// A draw list in the pixels of a screen.

#include "engine/graphics/Bitmap.h"
#include "engine/graphics/DrawList.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

namespace Engine {

Pixel ToPixel(const Color& color);

struct ScreenVertex {
    float x; // pixels from the upper left corner
    float y;
    Pixel color;
    float u;
    float v;
};

class ScreenMesh {
public:
    struct Area {
        int x;
        int y;
        int width;
        int height;

        bool operator==(const Area&) const = default;
    };
    struct Run {
        std::shared_ptr<Texture> texture;
        std::optional<Area> clip;
        int firstIndex;
        int indexCount;
        bool isOpaque; // as far as the vertices tell
    };

    /// Whether six indices are the triangles that `DrawList::AddQuad` makes: 0 1 2, 2 3 0.
    static bool AreQuad(const std::uint32_t* indices);

    void Fill(const DrawList& list, int width, int height);

    const std::vector<ScreenVertex>& Vertices() const { return _vertices; }
    const std::vector<std::uint32_t>& Indices() const { return _indices; }
    const std::vector<Run>& Runs() const { return _runs; }

private:
    void AddRun(const DrawList::Run& run);
    Vector2 ToScreen(Vector2 world) const;
    Area ToPixels(const Rect& world) const;

    Vector2 _center;
    float _pixelsPerUnit = 0;
    std::vector<ScreenVertex> _vertices;
    std::vector<std::uint32_t> _indices;
    std::vector<Run> _runs;
};

} // namespace Engine
