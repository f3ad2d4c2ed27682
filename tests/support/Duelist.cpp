/*
 * Keeps a notification stream open on a thread of its own while the test makes calls as the same
 * player. The thread puts notifications into a queue, counts pings and notes how the stream ended,
 * all under one mutex; the test's side waits on the condition variable for these. Commands go
 * through `Ask` and come back as outcome texts.
 */
#include "tests/support/Duelist.h"

#include <gtest/gtest.h>

namespace Tests {

Duelist::Duelist(ServerClient& client, std::uint64_t userId) : _client(client), _device(client.NewPlayer(userId)) {
    Open();
}

void Duelist::Open() {
    // Assigning an empty thread stops the old one and joins it. This must come before the lock, as
    // the old thread takes the mutex for its last steps.
    _listener = {};
    std::unique_lock lock(_mutex);
    _ending.reset();
    _unseen.clear();
    // Noted before the thread starts, so that only a ping on the new stream ends the wait below.
    const int pings = _pings;
    _listener = std::jthread([this](const std::stop_token& stop) {
        Notification::NotificationRequest request;
        request.set_user_id(_device.UserId);
        const std::string ending = _client.Listen(
            _device, "MultiPlayerService/Notifications", request,
            [this](const std::string& message) {
                const std::lock_guard lock(_mutex);
                Notification notification;
                EXPECT_TRUE(notification.ParseFromString(message));
                if (notification.has_ping_notification())
                    ++_pings;
                else
                    _unseen.push_back(std::move(notification));
                _changed.notify_all();
                return true;
            },
            stop);
        const std::lock_guard lock(_mutex);
        // Set as well when the stream was cancelled from this side.
        _ending = ending;
        _changed.notify_all();
    });
    EXPECT_TRUE(_changed.wait_for(lock, std::chrono::seconds(20), [&] { return _pings > pings; }))
        << "the stream doesn't open";
}

void Duelist::Close() {
    _listener = {};
    // An empty id names no request; the call only serves to ask, until the server answers
    // otherwise than "ok".
    while (Reply<Friendly::AcceptMatchRequest>("AcceptFriendlyMatch", "") == "ok") // it would answer on the stream
        continue;
}

std::string Duelist::Ending() {
    std::unique_lock lock(_mutex);
    _changed.wait_for(lock, std::chrono::seconds(30), [&] { return _ending.has_value(); });
    // After 30 seconds without an end the text is "open".
    return _ending.value_or("open");
}

Notification Duelist::Next(double seconds) {
    std::unique_lock lock(_mutex);
    if (!_changed.wait_for(lock, std::chrono::duration<double>(seconds), [&] { return !_unseen.empty(); }))
        return {};
    Notification next = std::move(_unseen.front());
    _unseen.pop_front();
    return next;
}

std::vector<int> Duelist::NextEvents(double seconds) {
    // Waits the whole time first, then takes what has gathered without waiting. The first empty
    // notification, with case 0, ends the loop.
    std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
    std::vector<int> events;
    while (const int event = Next(0).Notification_case())
        events.push_back(event);
    return events;
}

std::string Duelist::Join(const std::string& table) {
    return Ask<Competitive::JoinRequest>("JoinCompetitive", [&](auto& request) { request.set_table(table); }).Outcome;
}

std::string Duelist::Challenge(std::uint64_t opponent, const std::string& table) {
    const auto answer = Ask<Friendly::RequestMatchRequest, Friendly::RequestMatchResponse>(
        "RequestFriendlyMatch", [&](Friendly::RequestMatchRequest& request) {
            request.set_opponent_id(opponent);
            request.set_language(table);
        });
    // Gives either the id or the outcome of a failed call, both as text.
    return answer.Outcome == "ok" ? answer->request_id() : answer.Outcome;
}

std::string Duelist::Claim(const std::string& matchId, const std::string& word, int extraPoints) {
    return Ask<MultiPlayer::Match::ResolveWordRequest>("ResolveWord",
                                                       [&](auto& request) {
                                                           request.set_match_id(matchId);
                                                           request.set_word(word);
                                                           request.set_extra_points(extraPoints);
                                                       })
        .Outcome;
}

std::string Duelist::Leave(const std::string& matchId) {
    return Ask<MultiPlayer::Match::LeaveRequest>("LeaveMatch", [&](auto& request) { request.set_match_id(matchId); })
        .Outcome;
}

} // namespace Tests
