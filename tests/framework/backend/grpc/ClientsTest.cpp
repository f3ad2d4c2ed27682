/*
 * Checks that the publisher and Tornel clients pass the right method, request and event stream to
 * their invoker. Each client sits on a FakeCallInvoker, from which the test takes the waiting call
 * by name, inspects it and answers it; only then is the client's task expected to be complete.
 */
#include "tests/framework/backend/grpc/FakeCallInvoker.h"

#include "framework/backend/grpc/Clients.h"

#include "BR/Rpc/Ostrel/notification_service.pb.h"
#include "BR/Rpc/Tornel/tornel_service.pb.h"

#include <google/protobuf/empty.pb.h>
#include <gtest/gtest.h>

namespace Brindle::GRPC {
namespace {

TEST(ClientsTest, ANotificationIsPublished) {
    Tests::FakeCallInvoker backend;
    br::rpc::ostrel::PublishRequest request;
    request.mutable_notification()->set_topic("news");
    const auto published = PublisherClient(backend).PublishAsync(request);
    const auto call = backend.Take("Publish");
    EXPECT_EQ(call->call.FullName(), "/br.rpc.ostrel.Publisher/Publish");
    EXPECT_EQ(call->RequestAs<br::rpc::ostrel::PublishRequest>().notification().topic(), "news");
    call->Answer();
    EXPECT_TRUE(published.IsCompleted());
}

TEST(ClientsTest, TheCallInspectorIsToldOfASessionAndItsCalls) {
    Tests::FakeCallInvoker backend;
    const TornelServiceClient client(backend);
    br::rpc::tornel::SessionInfo session;
    session.set_device("phone");
    const auto started = client.StartSessionAsync(session);
    EXPECT_EQ(backend.Take("StartSession")->RequestAs<br::rpc::tornel::SessionInfo>().device(), "phone");

    RequestStream events;
    const auto updates = client.UpdateCall(events);
    const auto call = backend.Take("UpdateCall");
    std::string heard;
    // The subscription is made before the first write so that no event is missed. The cast holds
    // because this test writes nothing but CallEvent to the stream.
    const auto subscription = call->call.Requests->Written.Subscribe(
        [&](const Message& event) { heard += static_cast<const br::rpc::tornel::CallEvent&>(event).info().id(); });
    br::rpc::tornel::CallEvent event;
    for (const char* id : {"a", "b"}) {
        // One event object is reused for both writes, so the listener copies the id during the
        // call.
        event.mutable_info()->set_id(id);
        events.Write(event);
    }
    EXPECT_EQ(heard, "ab");
    call->Answer();
    EXPECT_TRUE(updates.IsCompleted());
}

} // namespace
} // namespace Brindle::GRPC
