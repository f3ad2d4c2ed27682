#pragma once

// Common routines, started on a runner:
//
//     EngineRoutineRunnerExtensions::LoadSceneAsync(*_runner, "main", [](const SceneOperation&) { ... });
//     _hint = EngineRoutineRunnerExtensions::ActionDelayerWithScaledTime(*_runner, [this] { ShowHint(); }, 5);

#include "framework/core/logging/Error.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"

#include "engine/assets/SceneLoader.h"

#include <functional>
#include <memory>
#include <string>

namespace Engine {
class Texture;
}

namespace Brindle::Scheduler {

class EngineRoutineRunnerExtensions {
public:
    using SceneCallback = std::function<void(const SceneOperation&)>;

    /// Loads a scene, named or by index, and calls `finished` once it is there. A missing scene gives none.
    template <class Scene>
    static SceneOperation LoadSceneAsync(IRoutineRunner& runner, const Scene& scene, SceneMode mode,
                                         SceneCallback finished) {
        return Watch(runner, SceneLoader::LoadAsync(scene, mode), Report::End, std::move(finished));
    }
    template <class Scene>
    static SceneOperation LoadSceneAsync(IRoutineRunner& runner, const Scene& scene, SceneCallback finished) {
        return LoadSceneAsync(runner, scene, SceneMode::Single, std::move(finished));
    }

    /// Also calls `progressed` in every frame of the load; the operation tells whether it is over.
    template <class Scene>
    static SceneOperation LoadSceneAsyncProgress(IRoutineRunner& runner, const Scene& scene, SceneMode mode,
                                                 SceneCallback progressed) {
        return Watch(runner, SceneLoader::LoadAsync(scene, mode), Report::EveryFrame, std::move(progressed));
    }
    /// Without a mode, only the end is reported.
    template <class Scene>
    static SceneOperation LoadSceneAsyncProgress(IRoutineRunner& runner, const Scene& scene, SceneCallback finished) {
        return LoadSceneAsync(runner, scene, std::move(finished));
    }

    /// Gets the picture, or the error for which there is none.
    using TextureCallback = std::function<void(const std::shared_ptr<Texture>& texture, const ErrorPtr& error)>;

    static RoutineHandle DownloadTexture(IRoutineRunner& runner, std::string url, TextureCallback cbk);

    /// Runs the action after `time` seconds of game time, at the earliest in the next frame.
    static RoutineHandle ActionDelayerWithScaledTime(IRoutineRunner& runner, std::function<void()> action, float time);
    /// The same by real time, which also passes while the game is paused.
    static RoutineHandle ActionDelayerWithRealSeconds(IRoutineRunner& runner, std::function<void()> action, float time);

private:
    enum class Report { End, EveryFrame };

    static SceneOperation Watch(IRoutineRunner& runner, SceneOperation load, Report report, SceneCallback callback);
};

} // namespace Brindle::Scheduler
