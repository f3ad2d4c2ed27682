/*
 * Talks to the server over gRPC without generated stubs: messages go out as bytes and come back as
 * bytes, so a test can also send what is no message at all. Single calls and streams take the same
 * path through `Exchange`, which hands each message to a callback and turns the end into a short
 * text. Login stores the session id in the device, and later calls send it along, so a player has
 * to log in first.
 */
#include "tests/support/ServerClient.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/json.pb.h"
#include "BR/Rpc/Cindral/status_details.pb.h"

#include <google/protobuf/util/json_util.h>
#include <grpcpp/create_channel.h>
#include <grpcpp/generic/generic_stub.h>
#include <gtest/gtest.h>

namespace Tests {

using namespace cindral;

namespace {

std::string OutcomeOf(const grpc::Status& status, const grpc::ClientContext& context) {
    // The trailer comes before the status: with details the outcome is the name of the error that
    // is set, such as "rpc_error". Without them it is "ok" or a number, such as "status 1" for a
    // cancelled call.
    const auto trailer = context.GetServerTrailingMetadata().find("grpc-status-details");
    if (trailer == context.GetServerTrailingMetadata().end())
        return status.ok() ? "ok" : "status " + std::to_string(status.error_code());
    StatusDetails details;
    Error error;
    // The metadata isn't terminated by a zero, so its length has to be given.
    const std::string json(trailer->second.data(), trailer->second.size());
    EXPECT_TRUE(google::protobuf::util::JsonStringToMessage(json, &details).ok() && details.details().UnpackTo(&error));
    return Error::descriptor()->FindFieldByNumber(error.Error_case())->name();
}

std::string Exchange(std::shared_ptr<grpc::Channel> channel, const Device& device, const std::string& method,
                     const std::string& request, const std::function<bool(const std::string&)>& goesOn,
                     const std::stop_token& stop = {}) {
    grpc::ClientContext context;
    // Declared after the context and so destroyed before it; a late stop can't reach a context
    // that is gone. A stop requested earlier cancels at once.
    const std::stop_callback cancel(stop, [&] { context.TryCancel(); });
    context.AddMetadata("x-user-id", std::to_string(device.UserId));
    context.AddMetadata("x-session-id", std::to_string(device.SessionId));
    context.AddMetadata("authorization", device.Authorization);
    context.set_wait_for_ready(true); // on Debian 13 the library's first attempt fails now and then
    // Waiting for a ready channel could otherwise last forever. The limit holds for streams too.
    context.set_deadline(std::chrono::system_clock::now() + std::chrono::minutes(10));

    grpc::CompletionQueue queue;
    // Only one operation is under way at a time, so the tag needn't be looked at. False means that
    // the operation failed or the stream has no more messages.
    const auto wait = [&] {
        void* tag = nullptr;
        bool isDone = false;
        return queue.Next(&tag, &isDone) && isDone;
    };
    // The case of the first letter picks the package: "cindral.UserService/Login" becomes
    // "/br.rpc.cindral.UserService/Login", and "TournamentService/Ranking" becomes
    // "/lexmoor.rpc.TournamentService/Ranking".
    const std::string path = (std::islower(method[0]) ? "/br.rpc." : "/lexmoor.rpc.") + method;
    const auto call = grpc::GenericStub(std::move(channel)).PrepareCall(&context, path, &queue);
    call->StartCall(&queue);
    if (wait()) {
        const grpc::Slice bytes(request);
        call->WriteLast(grpc::ByteBuffer(&bytes, 1), {}, &queue);
        // The result isn't needed: after a failed write the reads fail too, and the status tells
        // why.
        wait();
        // Each round starts a read and waits for it; the value after the comma decides whether to
        // go on.
        for (grpc::ByteBuffer buffer; call->Read(&buffer, &queue), wait();) {
            grpc::Slice message;
            // Cancelling doesn't leave the loop; the next read that fails does, and `Finish` still
            // follows.
            if (!buffer.DumpToSingleSlice(&message).ok() || !goesOn({message.begin(), message.end()}))
                context.TryCancel();
        }
    }
    grpc::Status status;
    call->Finish(&status, &queue);
    wait();
    return OutcomeOf(status, context);
}

} // namespace

RequestContext Device::Context() const {
    RequestContext context;
    context.set_user_id(UserId);
    context.set_session_id(SessionId);
    context.set_security_token(Token);
    return context;
}

BasicRequestContext Device::BasicContext() const {
    BasicRequestContext context;
    context.set_user_id(UserId);
    context.set_session_id(SessionId);
    return context;
}

std::shared_ptr<grpc::Channel> ServerClient::Connect() const {
    if (_channel)
        return _channel;
    grpc::ChannelArguments arguments;
    arguments.SetInt(GRPC_ARG_ENABLE_HTTP_PROXY, 0);
    // Channels with equal arguments would otherwise share connections within the process.
    arguments.SetInt(GRPC_ARG_USE_LOCAL_SUBCHANNEL_POOL, 1);
    return grpc::CreateCustomChannel("ipv4:" + _server.Address(), grpc::InsecureChannelCredentials(), arguments);
}

std::string ServerClient::CallWithBytes(const Device& device, const std::string& method, const std::string& request,
                                        google::protobuf::Message& response) {
    return Exchange(Connect(), device, method, request,
                    [&](const std::string& message) { return response.ParseFromString(message); });
}

std::string ServerClient::Listen(const Device& device, const std::string& method,
                                 const google::protobuf::Message& request,
                                 const std::function<bool(const std::string&)>& goesOn, const std::stop_token& stop) {
    return Exchange(Connect(), device, method, request.SerializeAsString(), goesOn, stop);
}

Answer<User::Login::Response> ServerClient::Login(Device& device, const std::string& privilegedToken) {
    User::Login::Request request;
    request.set_user_id(device.UserId);
    request.set_security_token(device.Token);
    request.set_privileged_token(privilegedToken);
    auto answer = Call<User::Login::Response>(device, "cindral.UserService/Login", request);
    // Written into the caller's device; copies made before keep the old session.
    device.SessionId = answer->generic_data().user().session_id();
    return answer;
}

Device ServerClient::NewPlayer(std::uint64_t userId) {
    // The token follows from the id, so a second call for the same id logs in as the same player.
    Device device{userId, "the token of " + std::to_string(userId)};
    EXPECT_EQ(Login(device).Outcome, "ok");
    return device;
}

nlohmann::json ServerClient::GameOf(const User::Login::Response& login) {
    Json json;
    EXPECT_TRUE(login.game_data().data().UnpackTo(&json));
    return nlohmann::json::parse(json.payload());
}

Packet::Request ServerClient::SyncRequest(const Device& device, const std::string& document, std::string commandId) {
    static int commands = 0;
    Packet::Request request;
    *request.mutable_context() = device.Context();
    request.mutable_data()->set_pid(7);
    Packet::Command& command = *request.mutable_data()->add_commands();
    // Without an id the command gets the next number in this process. A test that wants to send
    // the same command twice gives the id itself.
    command.mutable_common_data()->set_id(commandId.empty() ? std::to_string(++commands) : commandId);
    Json json;
    json.set_payload(document);
    command.mutable_sync_command()->mutable_data()->PackFrom(json);
    return request;
}

Answer<Packet::Response> ServerClient::Sync(const Device& device, const std::string& document, std::string commandId) {
    return Call<Packet::Response>(device, "cindral.PacketService/Packet", SyncRequest(device, document, commandId));
}

} // namespace Tests
