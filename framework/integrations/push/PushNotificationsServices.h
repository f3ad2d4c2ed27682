/*
 * Offers the push token service in two forms: one that answers straight away with an empty token,
 * and one that waits for Android's plugin. The waiting is done in a shared base class, so a
 * platform supplies only `Register` and later passes its answer to `OnTokenReceived`.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/integrations/push/IPushNotificationsServices.h"

#include "engine/base/Object.h"
#include "platform/JavaObject.h"

namespace Brindle::PushNotifications {

/// Answers at once, without a token.
class EmptyPushNotificationsServices : public Object, public IPushNotificationsServices {
public:
    // The empty string means "switched off", so a caller gets a final answer and doesn't wait for
    // a token.
    void RegisterForRemoteToken(TokenCallback callback) override { callback({}); }
};

class BasePushNotificationsServices : public Object, public IPushNotificationsServices {
public:
    void RegisterForRemoteToken(TokenCallback callback) override;

protected:
    /// Asks the platform for the token.
    virtual void Register() = 0;
    void OnTokenReceived(const std::string& token);

private:
    // Unset while no answer has come; an empty string is an answer.
    std::optional<std::string> _pushToken;
    std::vector<TokenCallback> _pushTokenReceivedListeners;
};

class AndroidPushNotificationsServices : public BasePushNotificationsServices, public Dependency::IInjectable {
public:
    static constexpr const char* FullClassName =
        "es.brindle.keystone.extensions.pushnotifications.KeystoneFirebaseMessagingService";

    // The class is looked up on construction and kept by reference, so it must outlive this
    // service.
    AndroidPushNotificationsServices() : _plugin(JavaClass::Find(FullClassName)) {}
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    // Returns no token; that comes later through the component which `Init` adds to the plugin.
    void Register() override { _plugin.Call("registerForRemote"); }

private:
    void Init();

    JavaClass& _plugin;
    /// The plugin's answer may come when this service is gone.
    std::shared_ptr<AndroidPushNotificationsServices*> _alive =
        std::make_shared<AndroidPushNotificationsServices*>(this);
};

} // namespace Brindle::PushNotifications
