/*
 * Reports to the backend under which push token the current user is reached, and withdraws the
 * last token once messages are switched off. A report needs both a loaded game and an answer about
 * the token; these may come in either order, so each of them ends in `SendToken`, which does
 * nothing until both are there. What the backend has accepted is kept in the preferences and
 * compared with the present state, so an unchanged state isn't sent again.
 */
#include "framework/integrations/push/PushNotificationsManager.h"

#include "framework/backend/sync/ICommandQueue.h"
#include "framework/dependency/Injector.h"
#include "framework/integrations/push/PushNotificationsServices.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/Preferences.h"
#include "platform/services/PushMessaging.h"

#include "BR/Rpc/Cindral/packet_service.pb.h"

namespace Brindle::PushNotifications {

PushEnabledCommand::PushEnabledCommand(const std::string& token, bool enabled) : Command("push_enabled", Atomic::Yes) {
    auto& data = *Cmd().mutable_push_enabled_command();
    data.set_token(token);
    data.set_enabled(enabled);
}

void PushNotificationsManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_pushNotificationsServices);
    injector.Required(_appEvents);
    // Without a queue the rest still runs, but `SendToken` stops early and nothing is reported.
    injector.Optional(_commandQueue);
    injector.Required(_userService);
    injector.Initializer<&PushNotificationsManager::Init>(this);
}

void PushNotificationsManager::Init() {
    _appEvents->GameWasLoaded().Add(Bind<&PushNotificationsManager::OnGameLoaded>(this));
    // The callback may run before this call returns, if the token is known already. `SendToken`
    // then holds back until the game is loaded.
    _pushNotificationsServices->RegisterForRemoteToken([this](const std::string& token) { OnTokenReceived(token); });
}

void PushNotificationsManager::OnGameLoaded() {
    _gameLoaded = true;
    SendToken();
}

void PushNotificationsManager::OnTokenReceived(const std::string& token) {
    // The first answer counts for the whole run, even an empty one; later ones are dropped.
    if (_pushToken)
        return;
    _pushToken = token;
    SendToken();
}

void PushNotificationsManager::SendToken() {
    if (!_gameLoaded || !_pushToken || !_commandQueue)
        return;
    const std::string storedToken = Preferences::GetText(PushTokenKey).value_or("");
    const std::string userId = std::to_string(_userService->UserId());
    // An empty token is an answer too: messages are off. That differs from `_pushToken` being
    // unset, which means no answer yet.
    const bool isAllowed = !_pushToken->empty();
    // Token, user and permission must all match. If another user logs in on the same device, the
    // same token is sent again for the new id.
    if (storedToken == *_pushToken && Preferences::GetText(PushTokenUserIdKey).value_or("") == userId &&
        (Preferences::GetInteger(PlayerAllowsNotificationKey) != 0) == isAllowed)
        return;

    // A withdrawal has to name the token the backend knows. With "abc" stored and an empty one
    // received, the command carries "abc" and false.
    const std::string& token = isAllowed ? *_pushToken : storedToken;
    // Messages are off and no token is stored, so there is nothing to withdraw.
    if (token.empty())
        return;
    _commandQueue->Add(std::make_shared<PushEnabledCommand>(token, isAllowed),
                       [received = *_pushToken, userId, isAllowed](const GRPC::AnyPtr&, const ErrorPtr& error) {
                           if (!Error::IsNullOrEmpty(error))
                               return; // the next game load tries again
                           // Stores what was received, not what was sent: after a withdrawal this
                           // is empty and matches the next empty answer.
                           Preferences::SetText(PushTokenKey, received);
                           Preferences::SetText(PushTokenUserIdKey, userId);
                           Preferences::SetInteger(PlayerAllowsNotificationKey, isAllowed ? 1 : 0);
                       });
}

void PushNotificationsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Done while binding, ahead of `Initialize`, where resolving the manager leads to the service
    // whose constructor looks up its Java class.
    if (auto* host = As<HostRuntime>(&JavaRuntime::Current()))
        AddHostPushMessaging(*host);
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<PushNotificationsManager>().ToSingle();
    container.Bind<IPushNotificationsServices>().ToSingle<AndroidPushNotificationsServices>();
}

void PushNotificationsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Resolved for its effect alone: creating the manager sets off the request for the token.
    container.Resolve<PushNotificationsManager>();
}

} // namespace Brindle::PushNotifications
