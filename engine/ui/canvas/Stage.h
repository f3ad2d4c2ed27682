#pragma once

// Everything the canvases show at this moment, back to front. The pointer looks for what it hits here, and drawing
// turns it into a draw list. Both lists are made anew only when something changed.

#include "engine/graphics/DrawList.h"
#include "engine/ui/Forward.h"
#include "engine/ui/canvas/Mesh.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace Engine {

class SceneObject;

class Stage {
public:
    /// An area outside which nothing is seen, within the one around it.
    struct Clip {
        std::optional<Rect> area;     // world units, the bounds of all masks around taken together
        std::vector<Vector2> outline; // of a mask that is round or turned
        int outer;                    // index of the clip around it, -1 for none
    };
    struct Part {
        Graphic* graphic;
        const Canvas* canvas;
        float alpha;     // of the groups around it
        bool takesInput; // the groups around it let the pointer hit it
        int clip;        // index, -1 for none
    };

    static Stage& Current();

    const std::vector<Part>& Parts();
    /// Whether the pointer at a point of the world hits the part.
    bool IsHit(const Part& part, Vector2 world) const;

    /// The same list until something changes, or a picture that has changed its size gets its own pixels.
    const DrawList& Draw();

private:
    bool IsVisibleAt(int clip, Vector2 world) const;
    void Paint(const Part& part);

    std::vector<Part> _parts;
    std::vector<Clip> _clips;
    std::uint64_t _worldRevision = 0;
    std::uint64_t _lookRevision = 0;
    std::uint64_t _repaints = 0;
    bool _isDrawn = false;
    DrawList _drawList;
    Mesh _mesh;
};

} // namespace Engine
