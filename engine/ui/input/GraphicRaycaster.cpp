/*
 * Adds a hit for each part of the stage that belongs to the canvas on this object and lies under
 * the pointer. A part's index in the stage's list becomes its depth, so that hits from several
 * canvases can be sorted together.
 */
#include "engine/ui/input/GraphicRaycaster.h"

#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/Graphic.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/canvas/Stage.h"

namespace Engine {

void GraphicRaycaster::Raycast(const PointerData& pointer, std::vector<RaycastResult>& results) {
    const auto* canvas = Get<Canvas>();
    const Vector2 world = Screen::Current().ToWorld(pointer.position);
    Stage& stage = Stage::Current();
    const auto& parts = stage.Parts();
    for (size_t i = parts.size(); i-- > 0;) {
        if (parts[i].canvas != canvas || !stage.IsHit(parts[i], world))
            continue;
        RaycastResult result;
        result.object = &parts[i].graphic->Object();
        result.raycaster = this;
        result.depth = static_cast<int>(i);
        result.worldPosition = world;
        results.push_back(std::move(result));
    }
}

} // namespace Engine
