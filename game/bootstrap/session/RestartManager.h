#pragma once

#include "framework/dependency/IInjectable.h"
#include "game/model/Forward.h"

#include "engine/base/Event.h"

#include <string>

namespace Brindle::AdminPanel {
class ILMBreadcrumbsManager;
}
namespace Brindle::AppEvents {
class IAppEvents;
class IRestarter;
} // namespace Brindle::AppEvents
namespace Brindle::UI {
class UIScreen;
}

namespace Lexmoor {

/// Restarts the game after a long stay in the background, and clears the stage at every restart.
class RestartManager : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void RestartGame();

private:
    void OnDependencyReady();
    void OnWillGoBackground();
    void OnWasOnBackground();
    void OnGameWillRestart();

    AppEvents::IAppEvents* _appEvents = nullptr;
    AppEvents::IRestarter* _restarter = nullptr;
    AdminPanel::ILMBreadcrumbsManager* _breadcrumbs = nullptr;
    ConfigModel* _config = nullptr;
    std::int64_t _backgroundTimestamp = 0;
};

/// Leaves the free memory in the log whenever a screen comes or goes.
class ScreenStackBreadcrumbService : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();
    void Listen();
    void StopListening();
    void Track(const UI::UIScreen& screen, const char* what) const;

    AppEvents::IAppEvents* _appEvents = nullptr;
    AdminPanel::ILMBreadcrumbsManager* _breadcrumbs = nullptr;
    Subscription _shown;
    Subscription _removed;
};

} // namespace Lexmoor
