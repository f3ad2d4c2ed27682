/*
 * Lists what the canvases show, back to front, along with the clips that cut it off. Run queues
 * the root canvases as layers and walks them in turn. For each object, Walk lets the enabled
 * components report into shared members, stamps the result on the parts they added, then goes on
 * to the active children. A canvas that overrides sorting is queued as a layer of its own, so the
 * parts are put in order at the end.
 */
#include "engine/ui/canvas/StageWalk.h"

#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/Mask.h"
#include "engine/ui/canvas/Screen.h"

#include <algorithm>
#include <tuple>

namespace Engine {

void StageWalk::Run() {
    for (const Canvas* canvas : Canvas::All())
        if (canvas->IsRoot() && !canvas->IsDying())
            AddLayer(*canvas, {}, canvas->Mode() == CanvasMode::Overlay ? 1 : 0);
    // Walking a layer may find more.
    for (size_t i = 0; i < _layers.size(); ++i) {
        // A copy, since the walk may add layers and so move the vector's elements.
        const Layer layer = _layers[i];
        _layers[i].firstPart = _parts.size();
        Walk(*layer.object, layer.around, layer);
        _layers[i].endPart = _parts.size();
    }
    const auto key = [](const Layer& layer) {
        // Overlays (mode 1) come after the rest (0). Among equals firstPart keeps the order of the
        // walk, which std::sort alone would not.
        return std::tuple(layer.mode, layer.layer, layer.order, layer.firstPart, layer.endPart);
    };
    const auto isBehind = [&](const Layer& a, const Layer& b) { return key(a) < key(b); };
    if (std::is_sorted(_layers.begin(), _layers.end(), isBehind))
        return;
    std::sort(_layers.begin(), _layers.end(), isBehind);
    std::vector<Stage::Part> sorted;
    sorted.reserve(_parts.size());
    for (const Layer& layer : _layers)
        sorted.insert(sorted.end(), _parts.begin() + static_cast<std::ptrdiff_t>(layer.firstPart),
                      _parts.begin() + static_cast<std::ptrdiff_t>(layer.endPart));
    _parts = std::move(sorted);
}

void StageWalk::AddLayer(const Canvas& canvas, const Surroundings& around, int mode) {
    _layers.push_back({&canvas.Object(), around, mode, canvas.SortingLayer(), canvas.SortingOrder(), 0, 0});
}

void StageWalk::Walk(const SceneObject& object, const Surroundings& around, const Layer& layer) {
    const size_t firstPart = _parts.size();
    _own = around;
    _canvas = nullptr;
    _mask = nullptr;
    for (const auto& component : object.Components())
        if (component->IsEnabled())
            if (auto* part = component->To<CanvasPart>())
                part->Join(*this);

    if (_canvas && _canvas->OverridesSorting() && &object != layer.object) {
        // Drops what this object just showed; it is added again when its own layer is walked.
        _parts.resize(firstPart);
        Surroundings free = around;
        free.clip = -1; // what was lifted out of its place is not cut off by it
        AddLayer(*_canvas, free, layer.mode);
        return;
    }
    // Copied, because visiting the children overwrites _own.
    Surroundings below = _own;
    if (_canvas)
        below.canvas = _canvas;
    // Done after all components have joined, so a group counts even for a graphic that came before
    // it.
    for (size_t i = firstPart; i < _parts.size(); ++i)
        _parts[i] = {_parts[i].graphic, below.canvas, below.alpha, below.takesInput, below.clip};
    // The object's own graphic is already stamped, so its mask cuts off only what lies below.
    if (_mask)
        below.clip = AddClip(*_mask, below.clip);
    for (const auto& child : object.Children())
        if (child->IsActive())
            Walk(*child, below, layer);
}

void StageWalk::Group(float alpha, bool takesInput) {
    _own.alpha *= alpha;
    _own.takesInput = _own.takesInput && takesInput && alpha > 0;
}

int StageWalk::AddClip(const Mask& mask, int outer) {
    Stage::Clip clip{{}, {}, outer};
    if (outer >= 0)
        clip.area = _clips[static_cast<size_t>(outer)].area;
    Rect own = mask.GetTransform().WorldBounds();
    if (!mask.IsPlain()) {
        clip.outline = mask.Outline();
        // One pixel in world units.
        const Vector2 rim = Vector2{1, 1} / Screen::Current().PixelsPerUnit(); // over which the outline fades
        own = Rect::FromCorners(own.Min() - rim, own.Max() + rim);
    }
    // The outer area already holds all masks around it, so one intersection is enough.
    clip.area = clip.area ? clip.area->Intersection(own) : own;
    _clips.push_back(std::move(clip));
    return static_cast<int>(_clips.size()) - 1;
}

} // namespace Engine
