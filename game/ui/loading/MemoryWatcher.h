/*
 * Connects three application events through a little shared state: loading fills in the settings,
 * a restart resets the switch and the timestamp, and a warning consults all of them before it
 * cleans. Injection has to come first, because the handlers use the injected pointers without
 * checking them.
 */
#pragma once

// Answers the system's warning that memory is low: unloads the bundles, and the assets that nobody shows.

#include "game/model/Forward.h"

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"

#include "engine/base/Object.h"

#include <cstdint>
#include <string>

namespace Brindle::AssetBundlesClient {
class AssetBundleManager;
}
namespace Brindle::Hardware {
class IMemoryInfo;
}
namespace Brindle::ServerEvents {
class IEventTracker;
}

namespace Lexmoor {

class MemoryWatcher : public Object,
                      public Dependency::IInjectable,
                      public AppEvents::IGameWasLoadedListener,
                      public AppEvents::IGameWillRestartListener,
                      public AppEvents::IReceivedMemoryWarningListener {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    int GameWasLoadedPriority() const override { return 0; }
    void OnGameWasLoaded() override;
    int GameWillRestartPriority() const override { return 0; }
    void OnGameWillRestart() override;
    int ReceivedMemoryWarningPriority() const override { return 0; }
    void OnReceivedMemoryWarning() override;

private:
    void Clean(const std::string& reason);

    // The injected objects are borrowed: nothing here deletes them.
    AssetBundlesClient::AssetBundleManager* _bundles = nullptr;
    ConfigModel* _config = nullptr;
    Hardware::IMemoryInfo* _memoryInfo = nullptr;
    ServerEvents::IEventTracker* _tracker = nullptr;

    // False until the game has loaded, so earlier warnings do nothing.
    bool _cleanEnabledOnMemoryWarning = false;
    std::int64_t _cleanMinInterval = 1; // seconds
    // In seconds, like the interval; 0 means that nothing was cleaned since the start or the last
    // restart.
    std::int64_t _lastCleanTimestamp = 0;
};

} // namespace Lexmoor
