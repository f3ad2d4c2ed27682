/*
 * Checks what the inbox accepts from players, from the operator and from the game's own letter
 * table, and what a player then reads back. Players write through packet commands, while reading,
 * blocking and the operator's post are service calls of their own. A message that is quietly
 * dropped can still answer 0, so the tests read the inbox as well as the code.
 */
#include "tests/server/ServerTest.h"

#include "BR/Rpc/Cindral/json.pb.h"
#include "Lexmoor/Rpc/inbox_service.pb.h"
#include "Lexmoor/Rpc/social_service.pb.h"

namespace Tests {
namespace {

using lexmoor::rpc::Inbox;
using lexmoor::rpc::Social;
using Json = nlohmann::json;

class InboxTest : public ServerTest {
protected:
    /// The error's code; 0 for a success.
    int Run(const Device& device, const std::string& name, const Json& data) {
        // The sync request serves as an envelope: its first command is renamed and given this JSON
        // as its data.
        Packet::Request request = SyncRequest(device, "{}");
        auto& command = *request.mutable_data()->mutable_commands(0);
        command.mutable_common_data()->set_name(name);
        br::rpc::cindral::Json json;
        json.set_payload(data.dump());
        command.mutable_custom_command()->mutable_data()->PackFrom(json);
        const auto answer = Call<Packet::Response>(device, "cindral.PacketService/Packet", request);
        EXPECT_EQ(answer.Outcome, "ok");
        Packet::Command::Error error;
        // A refused command still travels in a call whose outcome is ok. Only the type packed into
        // the response tells, so a failed unpack means success and gives 0.
        return answer->data(0).commands(0).response().UnpackTo(&error) ? error.code() : 0;
    }
    int Send(const Device& sender, std::uint64_t receiver, const Json& payload, const std::string& id) {
        return Run(sender, "inbox.message.add",
                   {{"receiver_user_id", std::to_string(receiver)}, {"message_id", id}, {"payload", payload}});
    }
    Json Messages(const Device& device) {
        Inbox::Messages::Request request;
        *request.mutable_context() = device.Context();
        request.set_user_id(device.UserId);
        return Json::parse(
            Call<Inbox::Messages::Response>(device, "InboxService/GetMessages", request)->data().payload());
    }

    // The tests spell these ids out as 1 and 2 in payloads and message ids, so the numbers must
    // stay.
    Device ada = NewPlayer(1);
    Device ben = NewPlayer(2);
};

TEST_F(InboxTest, APrizeToOneselfArrivesOnceAndStaysRemoved) {
    const Json prize{{"message_type", "reward"}, {"rewards", {{"gold", 50}}}};
    EXPECT_EQ(Send(ada, 1, prize, "a"), 0);
    // Repeating an id succeeds without adding a second copy.
    EXPECT_EQ(Send(ada, 1, prize, "a"), 0);
    const Json messages = Messages(ada);
    ASSERT_EQ(messages.size(), 1);
    EXPECT_EQ(messages[0]["message_id"], "1-a");
    EXPECT_EQ(messages[0]["payload"], prize);
    EXPECT_EQ(GameOf(Login(ada).Message)["messages"], messages);

    // Removing somebody else's message answers 0 too; only Ada's inbox shows that nothing
    // happened.
    EXPECT_EQ(Run(ben, "inbox.message.remove", {{"message_id", "1-a"}}), 0);
    EXPECT_EQ(Messages(ada).size(), 1) << "only the owner removes it";
    EXPECT_EQ(Run(ada, "inbox.message.remove", {{"message_id", "1-a"}}), 0);
    // The id stays known after the removal, so the repeat answers 0 and the inbox remains an empty
    // array.
    EXPECT_EQ(Send(ada, 1, prize, "a"), 0);
    EXPECT_EQ(Messages(ada), Json::array());
}

TEST_F(InboxTest, PlayersTellOthersOnlyWhoTheyAre) {
    // The last of these invites in the name of player 3, while Ada is player 1.
    for (const Json& payload : {Json{{"message_type", "REWARD"}, {"rewards", {{"gold", 9}}}},
                                Json{{"message_type", "HIDDEN"}, {"resources", {{"gold", 9}}}},
                                Json{{"message_type", "COMMUNICATION"}, {"title_key", "x"}},
                                Json{{"message_type", "INVITE"}, {"invited_user_id", "3"}}})
        EXPECT_EQ(Send(ada, 2, payload, "a"), 403) << payload;
    EXPECT_EQ(Send(ada, 77, {{"invited_user_id", "1"}}, "a"), 403) << "there is no such player";

    // Without a message_type, the invited_user_id makes this an INVITE, and the extra title_key is
    // dropped rather than refused.
    EXPECT_EQ(Send(ada, 2, {{"invited_user_id", "1"}, {"title_key", "x"}}, "b"), 0);
    EXPECT_EQ(Send(ada, 2, {{"message_type", "Friendship"}, {"friend_user_id", "1"}}, "c"), 0);
    // Type names match in either case, so "c" and "d" are of one kind: one of them waits beside
    // "b", which makes 2.
    EXPECT_EQ(Send(ada, 2, {{"message_type", "FRIENDSHIP"}, {"friend_user_id", "1"}}, "d"), 0);
    const Json messages = Messages(ben);
    ASSERT_EQ(messages.size(), 2) << "one of a kind waits at a time";
    EXPECT_EQ(messages[0]["payload"], (Json{{"message_type", "INVITE"}, {"invited_user_id", "1"}}));

    const Device cleo = NewPlayer(3);
    EXPECT_EQ(Send(ada, 3, {{"invited_user_id", "1"}}, "e"), 0);
    EXPECT_EQ(Messages(cleo).size(), 0) << "a player is invited once";
    Social::BlockUserRequest block;
    block.set_user_id(2);
    block.set_blocked_user_id(3);
    Call(ben, "SocialService/BlockUser", block);
    EXPECT_EQ(Send(cleo, 2, {{"message_type", "FRIENDSHIP"}, {"friend_user_id", "3"}}, "f"), 0);
    EXPECT_EQ(Messages(ben).size(), 2);
}

TEST_F(InboxTest, OnlyTheOperatorWritesWhateverItLikes) {
    Inbox::Post::Request request;
    request.set_receiver_id(2);
    request.mutable_data()->set_payload(R"({"message_type": "SURVEY"})");
    EXPECT_NE(Call(ada, "InboxService/Post", request).Outcome, "ok");
    // A copy of Ada's device, so the token is the only difference between the refused post and the
    // accepted one.
    Device support = ada;
    support.Authorization = std::string("Bearer ") + TestServer::OperatorToken;
    EXPECT_EQ(Call(support, "InboxService/Post", request).Outcome, "ok");
    EXPECT_EQ(Messages(ben)[0]["payload"]["message_type"], "SURVEY");
}

TEST_F(InboxTest, ADamagedLetterOfTheGameCostsOnlyItself) {
    const Json payload{{"message_type", "COMMUNICATION"}};
    // Each row but the last breaks one thing: a missing payload, a number as id, text as payload,
    // text as level, and no object at all. Login must still succeed and deliver the last row.
    SaveTable("inbox_letters", "inbox_letters",
              {{{"id", "empty"}, {"level", 1}},
               {{"id", 7}, {"level", 1}, {"payload", payload}},
               {{"id", "text"}, {"level", 1}, {"payload", "x"}},
               {{"id", "when"}, {"level", "x"}, {"payload", payload}},
               "no row",
               {{"id", "whole"}, {"level", 1}, {"payload", payload}}});
    const auto login = Login(ada);
    ASSERT_EQ(login.Outcome, "ok");
    const Json messages = GameOf(login.Message)["messages"];
    ASSERT_EQ(messages.size(), 1);
    EXPECT_EQ(messages[0]["message_id"], "whole");
}

} // namespace
} // namespace Tests
