#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/integrations/links/DeepLinkPlugins.h"
#include "framework/runtime/scheduler/PriorityQueue.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Login {
class IUserService;
}
namespace Brindle::UserProfile {
class IUserProfileProvider;
}

namespace Brindle::Deeplink {

/// Finds the links that open the program, and hands them out once the game has loaded.
class DeepLinkService : public Object, public IDeepLinkGenerator, public Dependency::IInjectable {
public:
    /// Longer links are dropped.
    static constexpr size_t MaxLinkLength = 2048;

    void InjectMembers(Dependency::Injector& injector) override;

    // What is there already is not added again.
    void AddGenerator(IDeepLinkInternalGenerator* generator);
    void AddRecoverer(IDeepLinkInternalRecoverer* recoverer);
    void AddRecoverer(IDeepLinkInternalAppSourceRecoverer* recoverer);
    void AddHandler(IDeepLinkHandler* handler);

    // All that take part, in the order in which they are asked.
    std::vector<IDeepLinkInternalGenerator*> DeepLinkGenerators() const { return _generators.Values(); }
    const std::vector<IDeepLinkInternalRecoverer*>& DeepLinkRecoverers() const { return _internalRecoverers; }
    std::vector<IDeepLinkInternalAppSourceRecoverer*> DeepLinkAppSourceRecoverers() const {
        return _appSourceRecoverers.Values();
    }
    const std::vector<IDeepLinkHandler*>& DeepLinkHandlers() const { return _handlers; }

    Task<std::string> GenerateDeepLink(DeepLinkData data, CancellationToken cancellation) override;

    /// Short, and still UTF-8 when its escapes are resolved.
    static bool IsSound(const std::string& link);

private:
    void Init();
    void OnGameLoaded();
    void OnGameWillRestart() { _gameLoaded = false; }
    void OnAppSource(const AppEvents::AppSource& source);
    Task<> RecoverDeepLink(AppEvents::AppSource source);
    void OnDeepLinkRecovered(const DeepLinkData& data);
    void TryHandleDeepLinks();
    void UpdateDeepLink(DeepLinkData& data) const;

    AppEvents::IAppEvents* _appEvents = nullptr;
    Login::IUserService* _userService = nullptr;
    UserProfile::IUserProfileProvider* _userProfileProvider = nullptr;

    Scheduler::PriorityQueue<int, IDeepLinkInternalGenerator*> _generators;
    std::vector<IDeepLinkInternalRecoverer*> _internalRecoverers;
    Scheduler::PriorityQueue<int, IDeepLinkInternalAppSourceRecoverer*> _appSourceRecoverers;
    std::vector<IDeepLinkHandler*> _handlers;
    std::vector<DeepLinkData> _pendingDeepLinks;
    bool _gameLoaded = false;
};

/// Links of the program's own scheme, written and read.
class DeepLinkInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::Deeplink
