#pragma once

// The real server, called as a game would, or as it never would.

#include "tests/support/TestServer.h"

#include "BR/Rpc/Cindral/packet_service.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace grpc {
class Channel;
}

namespace Tests {

using namespace br::rpc::cindral;

struct Device {
    std::uint64_t UserId = 0;
    std::string Token;
    std::uint64_t SessionId = 0;
    std::string Authorization = {};

    RequestContext Context() const;
    BasicRequestContext BasicContext() const;
};

/// What a call came to: "ok", the kind of the platform's error ("session_lost_error"), or "status 14".
template <class Response>
struct Answer {
    Response Message;
    std::string Outcome;

    const Response* operator->() const { return &Message; }
};

struct HttpAnswer {
    int Status = 0;
    std::string Body;
    std::string Tag;
};

class ServerTest : public testing::Test {
protected:
    explicit ServerTest(std::vector<std::string> options = {}) : server(std::move(options)) {}

    /// `method` is "cindral.UserService/Login", "ostrel.Publisher/Publish" or "SocialService/BlockUser".
    template <class Response = User>
    Answer<Response> Call(const Device& device, const std::string& method, const google::protobuf::Message& request) {
        Answer<Response> answer;
        answer.Outcome = CallWithBytes(device, method, request.SerializeAsString(), answer.Message);
        return answer;
    }
    std::string CallWithBytes(const Device& device, const std::string& method, const std::string& request,
                              google::protobuf::Message& response);
    /// Takes the messages of a stream until `goesOn` says no, or the server ends it.
    std::string Listen(const Device& device, const std::string& method, const google::protobuf::Message& request,
                       const std::function<bool(const std::string& message)>& goesOn);
    HttpAnswer Http(const std::string& path, const std::multimap<std::string, std::string>& headers = {},
                    const std::optional<std::string>& bodyToPut = {});

    Answer<User::Login::Response> Login(Device& device, const std::string& privilegedToken = {});
    Device NewPlayer(std::uint64_t userId);
    static nlohmann::json GameOf(const User::Login::Response& login);
    static Packet::Request SyncRequest(const Device& device, const std::string& document, std::string commandId = {});
    Answer<Packet::Response> Sync(const Device& device, const std::string& document, std::string commandId = {});

    TestServer server;

private:
    std::shared_ptr<grpc::Channel> Connect() const;
};

} // namespace Tests
