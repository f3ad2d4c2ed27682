#pragma once

#include "game/contracts/events/EventSkins.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"
#include "engine/base/Routine.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::AssetBundlesClient {
class AssetBundleManager;
}
namespace Brindle::Scheduler {
class IRoutineRunner;
}

namespace Lexmoor {

class PlayerModel;

/// Fetches what a skin wears, and notes its pictures on the device: the next start may show them before it has a
/// configuration. The default skin shows the player's world.
class EventSkinManager : public Object, public IEventSkinManager, public Dependency::IInjectable {
public:
    EventSkinManager();

    StoredBundleData SplashScreen() const override;
    StoredBundleData Logo() const override { return _logo; }
    std::string VFXBackgroundTemplateId() const override { return _vfxBackground; }
    std::string VFXFrontTemplateId() const override { return _vfxFront; }

    void DownloadAndStoreDataInDevice(const EventSkinData& skin);

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();
    void RenewWorld();
    void StoreWorld();
    Routine StoreSkin();
    StoredBundleData Listed(const std::string& picture) const;

    AssetBundlesClient::AssetBundleManager* _bundles = nullptr;
    Scheduler::IRoutineRunner* _routineRunner = nullptr;
    PlayerModel* _player = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;

    std::string _skinId;
    StoredBundleData _splashScreen;
    StoredBundleData _logo;
    // Only of a skin that was put on in this run.
    std::string _vfxBackground;
    std::string _vfxFront;
    /// The player's world.
    StoredBundleData _defaultSplashScreen;
};

} // namespace Lexmoor
