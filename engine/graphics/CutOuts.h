#pragma once

// A drawing taken apart into the parts of a figure, which lie side by side on one sheet. Figure.h says how it is drawn.

#include "engine/base/Math.h"
#include "engine/graphics/Forward.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class VectorArt;
struct Bitmap;

struct CutOuts {
    /// Places count in the drawing's units from its lower left corner.
    struct Part {
        std::string name;
        int parent = -1; // none for the first part alone; parents never stand in a circle
        Vector2 pivot;
        Rect area;
        Rect uv;                             // on the sheet
        std::vector<std::string> skins = {}; // none for a part that always shows
    };

    Vector2 size;
    std::shared_ptr<Texture> sheet;
    std::vector<Part> parts; // back to front; the first one is "all"

    static CutOuts Of(const VectorArt& art);
    /// A picture of pixels has only one part.
    static CutOuts Whole(const Bitmap& bitmap);

    /// -1 for none.
    int Find(std::string_view name) const;
};

} // namespace Engine
