#pragma once

// Walks the canvases. The components of each object say what they do to it and to what lies below.

#include "engine/ui/canvas/Stage.h"

#include <vector>

namespace Engine {

class StageWalk {
public:
    StageWalk(std::vector<Stage::Part>& parts, std::vector<Stage::Clip>& clips) : _parts(parts), _clips(clips) {}
    void Run();

    void Enter(const Canvas& canvas) { _canvas = &canvas; }
    void Group(float alpha, bool takesInput);
    void Clip(const Mask& mask) { _mask = &mask; }
    void Show(Graphic& graphic) { _parts.push_back({&graphic, nullptr, 1, true, -1}); }

private:
    /// What an object inherits from those above.
    struct Surroundings {
        const Canvas* canvas = nullptr;
        float alpha = 1;
        bool takesInput = true;
        int clip = -1;
    };
    /// A canvas that is sorted among others.
    struct Layer {
        const SceneObject* object;
        Surroundings around;
        int mode;
        int layer;
        int order;
        size_t firstPart;
        size_t endPart;
    };

    void AddLayer(const Canvas& canvas, const Surroundings& around, int mode);
    void Walk(const SceneObject& object, const Surroundings& around, const Layer& layer);
    int AddClip(const Mask& mask, int outer);

    std::vector<Stage::Part>& _parts;
    std::vector<Stage::Clip>& _clips;
    std::vector<Layer> _layers;
    // Said by the components of the object that is being visited.
    Surroundings _own;
    const Canvas* _canvas = nullptr;
    const Mask* _mask = nullptr;
};

} // namespace Engine
