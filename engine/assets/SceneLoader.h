#pragma once

// Loads the scenes of `assets/scenes`, by name or by their place in `assets/scenes.asset`:
//
//     SceneOperation load = SceneLoader::LoadAsync("main", SceneMode::Additive);
//     load.AllowActivation(false);            // stays at 0.9 until it may go on
//
// `World::sceneLoaded` tells when a scene's objects are there. A single load unloads every other scene first, and frees
// the content that nobody holds any more; objects kept across scenes stay. A scene that does not exist is logged and
// gives none.

#include "engine/assets/Forward.h"
#include "engine/scene/World.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

/// A load or unload that is under way. Copies name the same one; a routine can wait for it. None counts as over.
class SceneOperation {
public:
    /// Where a load waits that may not activate its scene yet.
    static constexpr double kLoaded = 0.9;

    struct State {
        double progress = 0;
        bool mayActivate = true;
    };

    SceneOperation() = default;
    explicit SceneOperation(std::shared_ptr<State> state) : _state(std::move(state)) {}

    /// From 0 to 1.
    double Progress() const { return _state ? _state->progress : 1; }
    bool IsOver() const { return Progress() == 1; }

    void AllowActivation(bool mayActivate) const {
        if (_state)
            _state->mayActivate = mayActivate;
    }

    explicit operator bool() const { return static_cast<bool>(_state); }

private:
    std::shared_ptr<State> _state;
};

class SceneLoader {
public:
    /// The scene's objects are there when this returns. After a single load, others that were under way end without
    /// their scenes.
    static Scene* Load(std::string_view name, SceneMode mode = SceneMode::Single);
    static Scene* Load(size_t index, SceneMode mode = SceneMode::Single);
    /// For a scene that is not in the package.
    static Scene& Load(SceneTemplate& content, SceneMode mode);
    static SceneOperation LoadAsync(std::string_view name, SceneMode mode = SceneMode::Single);
    static SceneOperation LoadAsync(size_t index, SceneMode mode = SceneMode::Single);

    /// None for a scene that is not loaded, and for the one that outlives scene loads.
    static SceneOperation Unload(std::string_view name);

    /// The scenes in the order of their indexes.
    static std::vector<std::string> Names();
};

} // namespace Engine
