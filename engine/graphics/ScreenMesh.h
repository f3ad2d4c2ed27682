#pragma once

// A draw list in the pixels of a screen, as SDL takes it.

#include "engine/graphics/DrawList.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

namespace Engine {

struct ScreenVertex {
    float x; // pixels from the upper left corner
    float y;
    std::uint8_t color[4];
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

    /// `isSoftware`: the screen is drawn without a graphics processor, which knows whole pixels only.
    void Fill(const DrawList& list, int width, int height, bool isSoftware);

    const std::vector<ScreenVertex>& Vertices() const { return _vertices; }
    const std::vector<int>& Indices() const { return _indices; }
    const std::vector<Run>& Runs() const { return _runs; }

private:
    void AddVertices(const DrawList& list);
    void AddRun(const DrawList& list, const DrawList::Run& run);
    bool AddQuad(const std::uint32_t* indices, const Texture* texture);
    Area ToPixels(const Rect& world) const;

    Vector2 _center;
    float _pixelsPerUnit = 0;
    bool _isSoftware = false;
    std::vector<ScreenVertex> _vertices;
    std::vector<int> _indices;
    std::vector<Run> _runs;
};

} // namespace Engine
