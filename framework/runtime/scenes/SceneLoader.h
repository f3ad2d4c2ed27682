#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scenes/ISceneLoader.h"

#include "engine/assets/SceneLoader.h"
#include "engine/base/Object.h"
#include "engine/base/Routine.h"

#include <string>
#include <vector>

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Scheduler {
class IRoutineRunner;
}

namespace Brindle::ScenesManagement {

class LoadingSceneGroup;
class SceneGroup;

class SceneLoader : public Object, public ISceneLoader, public Dependency::IInjectable {
public:
    using SceneNames = std::vector<std::string>;

    void InjectMembers(Dependency::Injector& injector) override;

    void AddProgressHandler(IProgressHandler* handler) override;
    void RemoveProgressHandler(IProgressHandler* handler) override;
    void Load(std::shared_ptr<SceneGroupBase> group) override;
    Event<>& ScenesLoaded() override { return _scenesLoaded; }
    Event<>& FinishedLoading() override { return _finishedLoading; }
    bool AllowStartUnloading() const override { return _allowStartUnloading; }
    void SetAllowStartUnloading(bool isAllowed) override { _allowStartUnloading = isAllowed; }
    bool AllowFinishLoading() const override { return _allowFinishLoading; }
    void SetAllowFinishLoading(bool isAllowed) override { _allowFinishLoading = isAllowed; }

    // For routines that load scenes of their own. A scene that can't be found is logged and left out.

    /// In the engine's order, without the one that outlives scene loads.
    static std::vector<Scene*> GetLoadedScenes();
    static SceneNames GetLoadedSceneNames();
    /// Does nothing when no such scene is loaded.
    static void SetSceneActive(const std::string& name);

    /// Ends when the scene could be activated; with `waitForDone`, when it has been.
    static Routine LoadSceneAsync(std::string name, SceneMode mode, bool allowSceneActivation, bool waitForDone);
    /// Adds the scenes when all of them are ready.
    static Routine LoadScenesAsync(SceneNames names);
    static std::vector<SceneOperation> StartLoadingScenes(const SceneNames& names);
    static Routine WaitForSceneLoading(std::vector<SceneOperation> loads);
    static Routine FinishSceneLoading(std::vector<SceneOperation> loads);
    static Routine UnloadSceneAsync(std::string name, bool allowSceneActivation, bool waitForDone);
    static Routine UnloadScenesAsync(SceneNames names, bool waitForDone = true);

private:
    void Init();
    void OnGameWillRestart();
    Routine LoadSceneGroup(std::shared_ptr<SceneGroup> group);
    Routine LoadLoadingSceneGroup(std::shared_ptr<LoadingSceneGroup> group);
    void SetProgress(float progress) { _progressChanged.Raise(progress); }

    Scheduler::IRoutineRunner* _routineRunner = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    std::vector<RoutineHandle> _loads;
    Event<float> _progressChanged;
    Event<> _scenesLoaded;
    Event<> _finishedLoading;
    bool _allowStartUnloading = true;
    bool _allowFinishLoading = false;
};

} // namespace Brindle::ScenesManagement
