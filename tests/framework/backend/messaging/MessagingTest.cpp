/*
 * Plays the server to the notification service: a test takes the "Subscribe" call that the service
 * has opened, then streams items into it, fails it or answers it. What reaches the listeners
 * gathers in one string, so that the order of the calls is checked too. Moving the time on with
 * Pass shows whether a call that ended is opened again.
 */
#include "tests/framework/backend/BackendTest.h"

#include "framework/backend/messaging/OstrelNotificationService.h"

#include "BR/Rpc/Cindral/json.pb.h"
#include "BR/Rpc/Ostrel/notification_service.pb.h"

namespace {

using namespace Brindle;
using namespace Brindle::Ostrel;
using br::rpc::ostrel::SubscribeResponse;
using GRPC::StatusCode;

class MessagingTest : public Tests::BackendTest {
protected:
    // Hears both by topic and by type of payload. The part by type throws on each call, and
    // `endsStream` chooses between an RPC error and an ordinary fault.
    struct Listener : Object, IOstrelServiceListener, IOstrelNotificationListener {
        void OnSubscribe(const std::string&) override {}
        void OnUnSubscribe(const std::string&) override {}
        void OnStreamPingReceived(const std::string&) override { heard += "ping "; }
        void OnNotificationReceived(const Notification&, const std::string& topic) override { heard += topic + " "; }
        void OnOstrelNotification(const Notification&) override {
            heard += "mine ";
            if (endsStream)
                throw GRPC::RpcExceptionExtensions::CreateRpcErrorRpcException("enough");
            throw InvalidOperationException("a listener's fault");
        }
        std::string heard;
        bool endsStream = false;
    };

    void SetUp() override { Install(); }
    // End runs while `listener` and `messages` still exist, since members are destroyed after this
    // body.
    ~MessagingTest() override { End(); }

    void BindMore(Dependency::IBindingContainer& container) override {
        container.Install(messages);
        container.Bind<IOstrelServiceListener>().ToInstance(&listener);
    }

    static IOstrelNotificationService& Messages() { return Service<IOstrelNotificationService>(); }

    Listener listener;
    std::shared_ptr<OstrelInstaller> messages = std::make_shared<OstrelInstaller>();
};

// The first item is heard by topic and by type, the empty one counts as a ping, and the last has a
// type nobody registered for, so it is heard by topic alone. The fault thrown at the first item is
// logged and does not keep the other two away.
TEST_F(MessagingTest, TheUsersTopicFollowsTheGameAndFindsItsListeners) {
    Messages().RegisterToNotification(*br::rpc::cindral::Json::descriptor(), &listener);
    Load();
    const auto stream = backend->Take("Subscribe");
    EXPECT_EQ(stream->RequestAs<br::rpc::ostrel::SubscribeRequest>().topics(0), "user/1");

    SubscribeResponse known, other;
    known.mutable_notification()->mutable_payload()->PackFrom(br::rpc::cindral::Json());
    other.mutable_notification()->mutable_payload()->PackFrom(br::rpc::cindral::Error());
    const Tests::ExpectedLog log("a listener's fault");
    for (const SubscribeResponse& item : {known, SubscribeResponse(), other})
        stream->Stream(item);
    EXPECT_EQ(listener.heard, "user/1 mine ping user/1 ");

    // The id changes before the restart, so the topic to give up can no longer be worked out from
    // the current user.
    user.userId = 2; // the player has changed accounts
    app->TriggerGameWillRestart();
    EXPECT_TRUE(stream->IsCancelled());
    EXPECT_TRUE(Messages().SubscribedTopics().empty());
}

// The remover is registered first and takes the listener out while the same notification is being
// handed round. The listener then hears it by topic, but no "mine" follows.
TEST_F(MessagingTest, WhomAListenerRemovesIsNotCalled) {
    struct Remover : Object, IOstrelNotificationListener {
        void OnOstrelNotification(const Notification&) override {
            Messages().UnregisterFromNotification(*br::rpc::cindral::Json::descriptor(), other);
        }
        IOstrelNotificationListener* other = nullptr;
    } remover;
    remover.other = &listener;
    // The cast gives both elements of the list one type, which the loop needs to deduce it.
    for (IOstrelNotificationListener* each : {static_cast<IOstrelNotificationListener*>(&remover), remover.other})
        Messages().RegisterToNotification(*br::rpc::cindral::Json::descriptor(), each);
    Messages().Subscribe("news");
    SubscribeResponse item;
    item.mutable_notification()->mutable_payload()->PackFrom(br::rpc::cindral::Json());
    backend->Take("Subscribe")->Stream(item);
    EXPECT_EQ(listener.heard, "news ");
}

TEST_F(MessagingTest, WithoutAServerTopicsAreOnlyRemembered) {
    // SetUp has already installed the services, so they are ended before the empty ones take their
    // place.
    End();
    messages->SetupEmptyServices();
    Install();
    Load();
    // Load has noted the user's topic though no call was opened; the second attempt finds it gone.
    EXPECT_TRUE(Messages().UnSubscribe("user/1"));
    EXPECT_FALSE(Messages().UnSubscribe("user/1"));
    EXPECT_EQ(backend->Count("Subscribe"), 0);
}

TEST_F(MessagingTest, ABrokenStreamIsOpenedAgainUnlessItsTopicIsGivenUp) {
    Messages().Subscribe("news");
    // A topic that is already there opens no second call: once the first is taken, none is left to
    // count.
    Messages().Subscribe("news");
    backend->Take("Subscribe")->Fail(StatusCode::Unavailable);
    Pass(4.5);
    EXPECT_EQ(backend->Count("Subscribe"), 0);
    // The new call comes between 4.5 and 5.5 seconds after the failure.
    Pass(1);
    backend->Take("Subscribe")->Fail(StatusCode::Unavailable);

    // One UnSubscribe undoes both subscriptions and also stops the attempt that was due after the
    // second failure.
    Messages().UnSubscribe("news");
    Pass(10);
    EXPECT_EQ(backend->Count("Subscribe"), 0);
    EXPECT_TRUE(Messages().SubscribedTopics().empty());
}

TEST_F(MessagingTest, AListenerCanHaveTheStreamOpenedAgainAndTheServerCanEndIt) {
    Messages().RegisterToNotification(*br::rpc::cindral::Json::descriptor(), &listener);
    Messages().Subscribe("news");
    SubscribeResponse item;
    item.mutable_notification()->mutable_payload()->PackFrom(br::rpc::cindral::Json());
    listener.endsStream = true;
    const auto stream = backend->Take("Subscribe");
    // An RPC error from a listener comes out through the stream, unlike an ordinary fault, which
    // is logged.
    EXPECT_THROW(stream->Stream(item), GRPC::RpcException) << "which ends the call";
    const Tests::ExpectedLog log("'Subscribe' rpc");
    stream->Fail(StatusCode::Internal);
    Pass(5.5);
    // An answer ends the stream in good order, so nothing is opened in the 10 seconds that follow.
    backend->Take("Subscribe")->Answer();
    Pass(10);
    EXPECT_EQ(backend->Count("Subscribe"), 0);
}

} // namespace
