#include "server/base/Basics.h"
#include "server/services/Services.h"

#include "BR/Rpc/Ostrel/notification_service.pb.h"

namespace Server {
namespace {

using namespace br::rpc::ostrel;

constexpr int kMostTopics = 100;

void Subscribe(Backend& backend, const Caller& caller, const SubscribeRequest& request) {
    Require(request.topics_size() > 0 && request.topics_size() <= kMostTopics, "No topic, or too many.");
    for (const std::string& topic : request.topics())
        if (topic.starts_with("user/") && topic != "user/" + std::to_string(caller.UserId))
            throw Refusal::SessionLost();
    backend.Topics.Subscribe(caller.UserId, {request.topics().begin(), request.topics().end()}, caller.Stream);
}

PublishResponse Publish(Backend& backend, const Caller&, const PublishRequest& request) {
    SubscribeResponse item;
    *item.mutable_notification() = request.notification();
    item.mutable_notification()->mutable_ts()->set_seconds(Now());
    backend.Topics.Publish(request.notification().topic(), item.SerializeAsString());
    return {};
}

} // namespace

void AddNotificationService(Router& router, Database&) {
    router.Add("/br.rpc.ostrel.Subscriber/Subscribe", Subscribe);
    router.Add("/br.rpc.ostrel.Publisher/Publish", Publish, Access::Operator);
}

} // namespace Server
