#pragma once

// A player of duels without a game: an opponent for the game of a test, or for another of these.
//
//     Duelist ann(others, 7);
//     ann.Do<Competitive::JoinRequest>("JoinCompetitive", [](auto& request) { request.set_table("language_..."); });
//     const auto match = ann.Next().match_started_notification().match_data();
//     EXPECT_EQ(ann.Claim(match.match_id(), "CAT"), "ok");

#include "tests/support/ServerClient.h"

#include "Lexmoor/Rpc/multiplayer_service.pb.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace Tests {

using lexmoor::rpc::MultiPlayer;
using Competitive = MultiPlayer::Competitive;
using Friendly = MultiPlayer::Friendly;
using Notification = MultiPlayer::Notification;

class Duelist {
public:
    /// Logged in and listening.
    Duelist(ServerClient& client, std::uint64_t userId);

    const Device& Self() const { return _device; }
    /// Returns when the server takes the player for online. Replaces the stream before.
    void Open();
    /// Returns when the server knows it.
    void Close();
    /// How the server ended the stream.
    std::string Ending();

    /// The oldest notification not seen yet, but for pings; without an event when none comes in time.
    Notification Next(double seconds = 20);
    /// The events that come within that time, by their numbers in the schema.
    std::vector<int> NextEvents(double seconds);

    /// What the call came to, as `ServerClient` tells it.
    template <class Request, class Response = google::protobuf::Empty>
    Answer<Response> Ask(const std::string& method, const std::function<void(Request&)>& fill = {}) {
        Request request;
        if constexpr (requires { request.set_user_id(0); })
            request.set_user_id(_device.UserId);
        if (fill)
            fill(request);
        return _client.Call<Response>(_device, "MultiPlayerService/" + method, request);
    }
    std::string Join(const std::string& table);
    /// The request's id.
    std::string Challenge(std::uint64_t opponent, const std::string& table);
    template <class Request>
    std::string Reply(const std::string& method, const std::string& requestId) {
        return Ask<Request>(method, [&](Request& request) { request.set_request_id(requestId); }).Outcome;
    }
    std::string Claim(const std::string& matchId, const std::string& word, int extraPoints = 0);
    std::string Leave(const std::string& matchId);

private:
    ServerClient& _client;
    Device _device;
    std::mutex _mutex;
    std::condition_variable _changed;
    std::deque<Notification> _unseen;
    int _pings = 0;
    std::optional<std::string> _ending;
    std::jthread _listener;
};

} // namespace Tests
