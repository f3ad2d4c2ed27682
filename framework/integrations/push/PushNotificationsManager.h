#pragma once

#include "framework/backend/sync/Command.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Login {
class IUserService;
}
namespace Brindle::ServerSync {
class ICommandQueue;
}

namespace Brindle::PushNotifications {

class IPushNotificationsServices;

/// Tells the backend under which token the player's device is reached, or that it no longer is.
class PushEnabledCommand : public ServerSync::Command {
public:
    PushEnabledCommand(const std::string& token, bool enabled);
};

/// Reports the token whenever it, the user or the permission has changed since the last report that arrived.
class PushNotificationsManager : public Object, public Dependency::IInjectable {
public:
    static constexpr const char* PushTokenKey = "keystone_notifications_push_token";
    static constexpr const char* PushTokenUserIdKey = "keystone_push_token_user_id";
    static constexpr const char* PlayerAllowsNotificationKey = "keystone_player_allow_notifications";

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    void OnGameLoaded();
    void OnTokenReceived(const std::string& token);
    void SendToken();

    IPushNotificationsServices* _pushNotificationsServices = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    ServerSync::ICommandQueue* _commandQueue = nullptr;
    Login::IUserService* _userService = nullptr;
    bool _gameLoaded = false;
    std::optional<std::string> _pushToken;
};

class PushNotificationsInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    /// Asks for the token from the start.
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::PushNotifications
