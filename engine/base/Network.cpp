/*
 * Tells whether a host is this machine, and keeps a table of unanswered requests by which threads
 * pace themselves. An `AwaitedAnswer` enters itself with its start time and on destruction removes
 * itself and wakes the waiters, while `SharedTime` merely counts. `WaitForAll` and `KeepPace`
 * sleep on the same condition variable, which frees the mutex meanwhile.
 */
#include "engine/base/Network.h"

#include <arpa/inet.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>

namespace Engine {

namespace {

using Steady = std::chrono::steady_clock;

/// How long an answer counts as prompt.
constexpr std::chrono::seconds kPrompt(1);

struct Answers {
    std::mutex mutex;
    std::condition_variable changed;
    std::map<const AwaitedAnswer*, Steady::time_point> askedAt;
    int sharers = 0; // of time
};

/// Never freed: other threads may outlive the program's statics.
Answers& Awaited() {
    static auto& answers = *new Answers;
    return answers;
}

Steady::time_point After(double seconds) {
    return Steady::now() + std::chrono::duration_cast<Steady::duration>(std::chrono::duration<double>(seconds));
}

} // namespace

ServerOptions& ServerOptions::Current() {
    static ServerOptions options;
    return options;
}

bool IsLoopback(std::string_view host) {
    in_addr address;
    if (inet_pton(AF_INET, std::string(host).c_str(), &address) == 1)
        return ntohl(address.s_addr) >> 24 == 127;
    return host == "localhost" || host == "[::1]";
}

AwaitedAnswer::AwaitedAnswer() {
    const std::lock_guard lock(Awaited().mutex);
    Awaited().askedAt.emplace(this, Steady::now());
}

AwaitedAnswer::~AwaitedAnswer() {
    const std::lock_guard lock(Awaited().mutex);
    Awaited().askedAt.erase(this);
    Awaited().changed.notify_all();
}

void AwaitedAnswer::WaitForAll(double seconds) {
    std::unique_lock lock(Awaited().mutex);
    Awaited().changed.wait_until(lock, After(seconds), [] { return Awaited().askedAt.empty(); });
}

void AwaitedAnswer::KeepPace(double frameSeconds) {
    const Steady::time_point frameEnd = After(frameSeconds);
    std::unique_lock lock(Awaited().mutex);
    while (!Awaited().askedAt.empty() || Awaited().sharers > 0) {
        Steady::time_point until = frameEnd;
        // The youngest request decides. Asked 0.3 seconds ago, it stretches a short frame by up to
        // 0.7 seconds; once older than `kPrompt` it no longer reaches past the frame's end.
        for (const auto& [answer, askedAt] : Awaited().askedAt)
            until = std::max(until, askedAt + kPrompt);
        // After a wake-up the table may have changed, so the condition and the deadline are worked
        // out afresh.
        if (Awaited().changed.wait_until(lock, until) == std::cv_status::timeout)
            return;
    }
}

SharedTime::SharedTime() {
    const std::lock_guard lock(Awaited().mutex);
    ++Awaited().sharers;
}

SharedTime::~SharedTime() {
    const std::lock_guard lock(Awaited().mutex);
    --Awaited().sharers;
}

} // namespace Engine
