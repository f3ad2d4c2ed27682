// How long a word takes from one player to the other, over the real server.

#include "tests/support/Duelist.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <deque>

namespace {

using namespace Tests;
using Clock = std::chrono::steady_clock;

constexpr const char* kTable = "benchmark";

/// In each match a player finds a word every second, and the other waits for it.
void WordsInMatches(benchmark::State& state) {
    constexpr int kWords = 8;
    const TestServer server;
    std::string rows;
    // Each word gets a row of X and its own letter, from A to H, followed by an empty row. The
    // closing row of X and Z is never claimed.
    for (int word = 0; word < kWords; ++word)
        rows += std::string(R"(["X", ")") + char('A' + word) + R"("], ["", ""], )";
    server.Value(std::string("INSERT INTO sections VALUES ('master', '") + kTable +
                 R"(', 'multiplayer', '[{"data": {"board": [)" + rows + R"(["X", "Z"]]}}]'))");

    // Adding to the end of a deque leaves the earlier elements in place, so a player can go on
    // using the client it was made from.
    std::deque<ServerClient> clients;
    std::deque<Duelist> players;
    std::vector<std::string> matches;
    // Each match takes two players. An odd id only connects; the even id after it challenges it,
    // as 2 does 1. Player id has index id - 1, so id - 2 is the opponent's.
    for (std::uint64_t id = 1; id <= 2 * static_cast<std::uint64_t>(state.range(0)); ++id) {
        clients.emplace_back(server).StayConnected();
        players.emplace_back(clients.back(), id);
        if (id % 2 == 1)
            continue;
        const std::string request = players.back().Challenge(id - 1, kTable);
        players[id - 2].Reply<Friendly::AcceptMatchRequest>("AcceptFriendlyMatch", request);
        Notification news;
        while (!(news = players.back().Next()).has_match_started_notification())
            continue;
        matches.push_back(news.match_started_notification().match_data().match_id());
        // The opponent's notifications are read up to the start as well, otherwise the first Next
        // of the timed part could return this one instead of a word.
        while (!players[id - 2].Next().has_match_started_notification())
            continue;
    }

    std::vector<double> milliseconds;
    std::mutex mutex;
    for (auto _ : state) {
        // Each jthread joins when the vector is destroyed, so all times are in before they are
        // sorted.
        std::vector<std::jthread> threads;
        for (size_t match = 0; match < matches.size(); ++match)
            threads.emplace_back([&, match] {
                // Spreads the matches over a second: of 100, number 25 starts after 250 ms.
                std::this_thread::sleep_for(std::chrono::milliseconds(1000 * match / matches.size()));
                for (int word = 0; word < kWords; ++word) {
                    // Taken before the claim is sent, so the time covers the whole way to the
                    // other player's Next.
                    const auto found = Clock::now();
                    players[2 * match].Claim(matches[match], std::string("X") + char('A' + word));
                    players[2 * match + 1].Next();
                    const std::chrono::duration<double, std::milli> time = Clock::now() - found;
                    {
                        const std::lock_guard lock(mutex);
                        milliseconds.push_back(time.count());
                    }
                    // Counted from the start of the claim, so the word's own time doesn't lengthen
                    // the second.
                    std::this_thread::sleep_until(found + std::chrono::seconds(1));
                }
            });
    }
    std::ranges::sort(milliseconds);
    // One match gives 8 times, so the median is at index 4 and p99 at index 7, the longest; 100
    // matches give 800, with indices 400 and 792.
    state.counters["median_ms"] = milliseconds[milliseconds.size() / 2];
    state.counters["p99_ms"] = milliseconds[milliseconds.size() * 99 / 100];
}
BENCHMARK(WordsInMatches)->Arg(1)->Arg(100)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
