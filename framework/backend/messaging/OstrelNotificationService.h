/*
 * Follows notification topics over streams that are reopened after failures, or merely remembers
 * them where no backend is wanted. OstrelInstaller picks one of the two behind
 * IOstrelNotificationService, and UserNotificationsSubscriber uses whichever it is given.
 * Injection has to come before any subscription, since the request context and the client are null
 * until then. Running streams and timers refer back to the service, so Dispose must come before
 * its end.
 */
#pragma once

#include "framework/backend/messaging/IOstrelNotificationService.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include "engine/base/Task.h"

#include <map>
#include <set>

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::GRPC {
class IGRPCBasicRequestContext;
struct SubscriberClient;
} // namespace Brindle::GRPC
namespace Brindle::Login {
class IUserService;
}

namespace Brindle::Ostrel {

class OstrelNotificationService : public Object,
                                  public IOstrelNotificationService,
                                  public Dependency::IInjectable,
                                  public Dependency::IDisposable {
public:
    /// Real seconds.
    static constexpr double SubscribeErrorReconnectDelay = 5;

    std::vector<std::string> SubscribedTopics() const override;
    void Subscribe(const std::string& topic) override;
    bool UnSubscribe(const std::string& topic) override;
    // The listener is not owned and must unregister before it goes. Registering doesn't follow a
    // topic; that takes a Subscribe.
    void RegisterToNotification(const google::protobuf::Descriptor& messageDescriptor,
                                IOstrelNotificationListener* listener) override;
    void UnregisterFromNotification(const google::protobuf::Descriptor& messageDescriptor,
                                    IOstrelNotificationListener* listener) override;

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    using Topics = std::map<std::string, CancellationSource>;

    // Ends and removes the topic's entry; false when the map has none.
    static bool Cancel(Topics& topics, const std::string& topic);
    Task<> Follow(std::string topic, CancellationToken token);
    // Raises only an RpcException, which ends the stream and so leads to a retry; other exceptions
    // stop here.
    void Dispatch(const Notification& notification, const std::string& topic);
    void RetryLater(const std::string& topic);

    GRPC::IGRPCBasicRequestContext* _requestContext = nullptr;
    GRPC::SubscriberClient* _client = nullptr;
    // Not owned, and empty when none are bound.
    std::vector<IOstrelServiceListener*> _serviceListeners;

    /// By the full names of their payloads' types.
    std::map<std::string, std::vector<IOstrelNotificationListener*>> _listeners;
    // Topics with a stream. An entry's presence is what keeps a second stream from being opened.
    Topics _subscriptions;
    // Topics whose stream failed and whose timer is still running. A topic is never in this map
    // and in _subscriptions at once.
    Topics _retries;
};

/// Remembers topics and hears nothing.
class EmptyOstrelNotificationService : public Object, public IOstrelNotificationService {
public:
    // In alphabetical order, as with the real service, because both keep topics in ordered
    // containers.
    std::vector<std::string> SubscribedTopics() const override { return {_topics.begin(), _topics.end()}; }
    void Subscribe(const std::string& topic) override { _topics.insert(topic); }
    bool UnSubscribe(const std::string& topic) override { return _topics.erase(topic) > 0; }
    void RegisterToNotification(const google::protobuf::Descriptor&, IOstrelNotificationListener*) override {}
    void UnregisterFromNotification(const google::protobuf::Descriptor&, IOstrelNotificationListener*) override {}
    void FakeNotification(const Notification&) {}

private:
    std::set<std::string> _topics;
};

/// Follows the player's own topic from each load to the next restart.
class UserNotificationsSubscriber : public Object, public Dependency::IInjectable {
public:
    std::string DefaultUserTopic() const;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    // Only adds the event handlers; the first topic is followed once the game has loaded.
    void Init();

    Login::IUserService* _userService = nullptr;
    IOstrelNotificationService* _notifications = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    /// The user may be another one by the time of the restart.
    std::string _topic;
};

class OstrelInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct SettingsData {
        bool UseEmpty = false;
        // When false, the subscriber is still bound, but Initialize doesn't resolve it.
        bool SubscribeCurrentUser = true;
    };

    SettingsData Settings;

    // Only sets the flag, so it must be called before InstallBindings, which reads it.
    void SetupEmptyServices() { Settings.UseEmpty = true; }
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::Ostrel
