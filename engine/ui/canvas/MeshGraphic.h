#pragma once

// Draws triangles that code gives it.

#include "engine/ui/canvas/Graphic.h"

#include <utility>

namespace Engine {

class MeshGraphic : public Graphic {
public:
    const Mesh& GetMesh() const { return _shown; }
    /// Positions are in the graphic's own space; its colour is multiplied with the vertices'.
    void SetMesh(Mesh mesh) {
        _shown = std::move(mesh);
        MarkLookChanged();
    }

    void Build(Mesh& mesh) override { mesh = _shown; }

private:
    Mesh _shown;
};

} // namespace Engine
