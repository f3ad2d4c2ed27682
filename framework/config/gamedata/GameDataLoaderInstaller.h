#pragma once

#include "framework/backend/messages/Forward.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include "engine/base/Routine.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::ServerSync {
class ICommandQueue;
}

namespace Brindle::GameData {

class GameDataLoader;

/// Gives the command queue the player's model, which is stored on the device with each sync.
class GameDataLoaderLifecycle : public Object, public Dependency::IDisposable, public Dependency::IInjectable {
public:
    void Dispose() override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    /// After all others, who may still need the data.
    static constexpr int GameWillRestartSignalPriority = -1;
    /// Before the tutorials end, which lets the state go again.
    static constexpr int GameWillRestartFirstPriority = 1000;
    /// After the migrations.
    static constexpr int GameWasLoadedPriority = -1;

    void RegisterEvents();
    void OnGameWasLoaded();
    Routine AfterGameWasLoaded();
    void BeforeGameWillRestart();
    void OnGameWillRestart();
    GRPC::AnyPtr OnAutoSync() const;

    GameDataLoader* _gameDataLoader = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    ServerSync::ICommandQueue* _commandQueue = nullptr;
    bool _isGameLoaded = false;
    bool _isStateHeldBack = false;
};

/// Only for games without a loader of their own: it takes the login's loader and the queue's one sync.
class GameDataLoaderInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    /// Keeps a copy of the model on the device.
    bool AllowLocalDataModel = true;
    bool DisableConfigService = false;
    /// Loads without a login, for scenes that developers start in. Not for the global installers.
    bool LoadLocalDataOnStart = false;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::GameData
