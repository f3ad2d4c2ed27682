#pragma once

// Calls the local server as somebody's game would, or as none ever would. To a test of the whole game these are other
// players, who need no game of their own:
//
//     ServerClient others(server);
//     const Device ann = others.NewPlayer(7);
//     others.Sync(ann, R"({"name": "Ann"})");
//     EXPECT_EQ(others.Call(ann, "SocialService/BlockUser", request).Outcome, "ok");
//
// For the tests of modules that are listed with SERVED.

#include "tests/support/TestServer.h"

#include "BR/Rpc/Cindral/packet_service.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

#include <nlohmann/json.hpp>

#include <functional>
#include <stop_token>

namespace grpc {
class Channel;
}

namespace Tests {

namespace cindral = br::rpc::cindral;

struct Device {
    std::uint64_t UserId = 0;
    std::string Token;
    std::uint64_t SessionId = 0;
    std::string Authorization = {};

    cindral::RequestContext Context() const;
    cindral::BasicRequestContext BasicContext() const;
};

/// What a call came to: "ok", the kind of the platform's error ("session_lost_error"), or "status 14".
template <class Response>
struct Answer {
    Response Message;
    std::string Outcome;

    const Response* operator->() const { return &Message; }
};

class ServerClient {
public:
    /// The server may start later.
    explicit ServerClient(const TestServer& server) : _server(server) {}
    /// From now on calls don't wait for a connection of their own, as a game's don't. It ends with the server.
    void StayConnected() { _channel = Connect(); }

    /// `method` is "cindral.UserService/Login", "ostrel.Publisher/Publish" or "SocialService/BlockUser".
    template <class Response = cindral::User>
    Answer<Response> Call(const Device& device, const std::string& method, const google::protobuf::Message& request) {
        Answer<Response> answer;
        answer.Outcome = CallWithBytes(device, method, request.SerializeAsString(), answer.Message);
        return answer;
    }
    std::string CallWithBytes(const Device& device, const std::string& method, const std::string& request,
                              google::protobuf::Message& response);
    /// Takes the messages of a stream until `goesOn` says no, somebody stops it, or the server ends it.
    std::string Listen(const Device& device, const std::string& method, const google::protobuf::Message& request,
                       const std::function<bool(const std::string& message)>& goesOn, const std::stop_token& stop = {});
    Answer<cindral::User::Login::Response> Login(Device& device, const std::string& privilegedToken = {});
    Device NewPlayer(std::uint64_t userId);
    static nlohmann::json GameOf(const cindral::User::Login::Response& login);
    static cindral::Packet::Request SyncRequest(const Device& device, const std::string& document,
                                                std::string commandId = {});
    Answer<cindral::Packet::Response> Sync(const Device& device, const std::string& document,
                                           std::string commandId = {});

private:
    std::shared_ptr<grpc::Channel> Connect() const;

    const TestServer& _server;
    std::shared_ptr<grpc::Channel> _channel;
};

} // namespace Tests
