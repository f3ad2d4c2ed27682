/*
 * Collects callbacks that wait for the push token and answers them when the Java plugin delivers
 * it. The base class keeps the token and the queue; the Android class connects them to the plugin
 * through a proxy component.
 */
#include "framework/integrations/push/PushNotificationsServices.h"

#include "framework/dependency/Injector.h"

#include "platform/JavaProxy.h"

namespace Brindle::PushNotifications {

void BasePushNotificationsServices::RegisterForRemoteToken(TokenCallback callback) {
    if (!callback)
        return;
    // Once the token is known, the caller is answered before this returns and the platform isn't
    // asked again.
    if (_pushToken)
        return callback(*_pushToken);
    // Queued before `Register`, so that even an immediate answer finds the callback.
    _pushTokenReceivedListeners.push_back(std::move(callback));
    Register();
}

void BasePushNotificationsServices::OnTokenReceived(const std::string& token) {
    _pushToken = token;
    // The list is emptied before the calls, so each listener hears one token, and one that
    // registers again doesn't alter the list being walked.
    for (const TokenCallback& listener : std::exchange(_pushTokenReceivedListeners, {}))
        listener(token);
}

void AndroidPushNotificationsServices::InjectMembers(Dependency::Injector& injector) {
    injector.Initializer<&AndroidPushNotificationsServices::Init>(this);
}

void AndroidPushNotificationsServices::Init() {
    const auto component = std::make_shared<JavaProxy>();
    // Holds the service weakly: once it is destroyed the lock fails and a late token is dropped.
    component->Method("onTokenReceived", [weak = std::weak_ptr(_alive)](const std::string& token) {
        if (const auto alive = weak.lock())
            (*alive)->OnTokenReceived(token);
    });
    component->Method("onTokenException", [](const JavaObjectPtr&) {});
    component->Method("onMessageReceived", [](const JavaObjectPtr&, const JavaObjectPtr&) { return false; });
    _plugin.Call("addComponent", component);
}

} // namespace Brindle::PushNotifications
