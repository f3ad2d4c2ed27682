/*
 * Keeps one stream open for each followed topic and hands its items to listeners by payload type.
 * Subscribe enters the topic in _subscriptions and starts Follow, whose stream feeds Dispatch.
 * When the stream fails, RetryLater moves the topic to _retries until a timer calls Subscribe
 * again. The cancellation source in either map is the handle that ends the stream or disarms the
 * timer. The installer at the end chooses between this service and the empty one, and starts the
 * subscriber for the player's own topic.
 */
#include "framework/backend/messaging/OstrelNotificationService.h"

#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/backend/grpc/Clients.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/Fields.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Ostrel/notification_service.pb.h"

namespace Brindle::Ostrel {

using namespace GRPC;

void OstrelNotificationService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_requestContext);
    injector.Required(_client);
    injector.OptionalList(_serviceListeners);
}

std::vector<std::string> OstrelNotificationService::SubscribedTopics() const {
    std::vector<std::string> topics;
    for (const auto& [topic, source] : _subscriptions)
        topics.push_back(topic);
    return topics;
}

void OstrelNotificationService::Subscribe(const std::string& topic) {
    // Told on each call, also for a topic that is followed already and when a retry calls this.
    for (IOstrelServiceListener* listener : _serviceListeners)
        listener->OnSubscribe(topic);
    // A call during the wait replaces the pending retry, whose timer then finds its token
    // cancelled and does nothing.
    Cancel(_retries, topic);
    if (const auto [subscription, isNew] = _subscriptions.try_emplace(topic); isNew)
        Follow(topic, subscription->second.Token()).Forget();
}

bool OstrelNotificationService::UnSubscribe(const std::string& topic) {
    for (IOstrelServiceListener* listener : _serviceListeners)
        listener->OnUnSubscribe(topic);
    // A topic that waits for its retry is not in _subscriptions. Without this, the timer would
    // follow it again after the caller has given it up.
    Cancel(_retries, topic);
    return Cancel(_subscriptions, topic);
}

bool OstrelNotificationService::Cancel(Topics& topics, const std::string& topic) {
    // Taken out before it is cancelled, so whatever the cancellation sets off already finds the
    // topic gone. The extracted node keeps the source alive for the call.
    const auto entry = topics.extract(topic);
    if (entry)
        entry.mapped().Cancel();
    return !entry.empty();
}

// The topic is taken by value because the coroutine outlives the call, and because RetryLater
// erases the map entry while still using the name.
Task<> OstrelNotificationService::Follow(std::string topic, CancellationToken token) {
    br::rpc::ostrel::SubscribeRequest request;
    *request.mutable_request_context() = _requestContext->CreateContext();
    request.add_topics(topic);
    try {
        co_await _client->Subscribe(request, [this, topic](const auto& item) { Dispatch(item.notification(), topic); },
                                    {.Cancellation = token});
    } catch (const RpcException& failure) {
        const PlatformError error = RpcExceptionExtensions::GetError(failure);
        // The token is checked as well as the error: after UnSubscribe and a new Subscribe, a late
        // failure of the old stream would otherwise erase the new stream's entry in RetryLater.
        if (token.IsCancelled() || error.has_cancelled_error() || error.has_offline_mode_error())
            co_return;
        RpcExceptionExtensions::Log(failure, "Subscribe");
        RetryLater(topic);
    }
}

void OstrelNotificationService::Dispatch(const Notification& notification, const std::string& topic) try {
    const std::string& typeUrl = notification.payload().type_url();
    for (IOstrelServiceListener* listener : _serviceListeners) {
        if (typeUrl.empty())
            listener->OnStreamPingReceived(topic);
        else
            listener->OnNotificationReceived(notification, topic);
    }
    // Listeners are kept under the bare type name, so "type.googleapis.com/a.Gift" is looked up as
    // "a.Gift". The loop runs over a copy because a listener may register or unregister others
    // while it is called.
    if (const auto found = _listeners.find(typeUrl.substr(typeUrl.rfind('/') + 1)); found != _listeners.end())
        for (IOstrelNotificationListener* listener : std::vector(found->second))
            if (std::ranges::count(found->second, listener) > 0) // else another has removed it just now
                listener->OnOstrelNotification(notification);
} catch (const RpcException&) {
    throw; // ends the stream
} catch (...) {
    // Other failures are logged and the stream goes on, though the listeners still due for this
    // notification are skipped.
    Log::x(std::current_exception());
}

void OstrelNotificationService::RetryLater(const std::string& topic) {
    // Must go first, or Subscribe would find the topic present and open no stream.
    _subscriptions.erase(topic);
    // The timer holds its own token, so it can tell that it was called off even after its entry
    // has left _retries.
    MainThread::PostAfter(SubscribeErrorReconnectDelay, [this, topic, token = _retries[topic].Token()] {
        if (!token.IsCancelled())
            Subscribe(topic);
    });
}

void OstrelNotificationService::RegisterToNotification(const google::protobuf::Descriptor& messageDescriptor,
                                                       IOstrelNotificationListener* listener) {
    _listeners[messageDescriptor.full_name()].push_back(listener);
}

void OstrelNotificationService::UnregisterFromNotification(const google::protobuf::Descriptor& messageDescriptor,
                                                           IOstrelNotificationListener* listener) {
    auto& listeners = _listeners[messageDescriptor.full_name()];
    // Takes out one registration, so a listener that was added twice needs two calls. An emptied
    // list stays in the map, which keeps the iterator in Dispatch valid.
    if (const auto first = std::ranges::find(listeners, listener); first != listeners.end())
        listeners.erase(first);
}

void OstrelNotificationService::Dispose() {
    // SubscribedTopics returns a copy, so UnSubscribe can erase entries during the loop.
    for (const std::string& topic : SubscribedTopics())
        UnSubscribe(topic);
    // Topics that wait for a retry are not among the subscribed ones and have to be called off
    // separately.
    for (const auto& [topic, retry] : std::exchange(_retries, {}))
        retry.Cancel();
}

void UserNotificationsSubscriber::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_userService);
    injector.Required(_notifications);
    injector.Required(_appEvents);
    injector.Initializer<&UserNotificationsSubscriber::Init>(this);
}

std::string UserNotificationsSubscriber::DefaultUserTopic() const {
    // User 42 follows "user/42".
    return "user/" + std::to_string(_userService->UserId());
}

void UserNotificationsSubscriber::Init() {
    _appEvents->GameWasLoaded().Add([this] { _notifications->Subscribe(_topic = DefaultUserTopic()); });
    _appEvents->GameWillRestart().Add([this] {
        // Empty until the first load and again after each restart, so a restart without a load in
        // between unsubscribes nothing.
        if (!_topic.empty())
            _notifications->UnSubscribe(std::exchange(_topic, {}));
    });
}

void OstrelInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    if (Settings.UseEmpty) {
        container.Bind<IOstrelNotificationService>().ToSingle<EmptyOstrelNotificationService>();
    } else {
        BindGrpcClient<SubscriberClient>(container);
        container.Bind<OstrelNotificationService>().ToSingle();
        // Both lookups lead to the one instance bound above, so the service that is disposed is
        // the one that holds the streams.
        container.Bind<IOstrelNotificationService>().ToLookup<OstrelNotificationService>();
        container.Bind<Dependency::IDisposable>().ToLookup<OstrelNotificationService>();
    }
    container.Bind<UserNotificationsSubscriber>().ToSingle();
}

void OstrelInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // The results are dropped: resolving is done here for its effect, as a subscriber that nobody
    // asks for would follow no topic.
    container.Resolve<IOstrelNotificationService>();
    if (Settings.SubscribeCurrentUser)
        container.Resolve<UserNotificationsSubscriber>();
}

void OstrelInstaller::VisitFields(FieldVisitor& fields) {
    Installer::VisitFields(fields);
    fields.Field("useEmpty", Settings.UseEmpty);
    fields.Field("subscribeCurrentUser", Settings.SubscribeCurrentUser);
}

} // namespace Brindle::Ostrel
