#include "server/base/Worker.h"

#include "server/base/Basics.h"

#include <algorithm>
#include <cmath>

namespace Server {

Worker::~Worker() {
    Post([this] { _isEnding = true; });
    _thread.join();
}

void Worker::Post(std::function<void()> job, double delaySeconds) {
    const auto delay = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(delaySeconds));
    const std::lock_guard lock(_mutex);
    _jobs.emplace(Clock::now() + delay, std::move(job));
    _changed.notify_one();
}

void Worker::PostByGame(std::function<void()> job, double delaySeconds) {
    if (!GameTime())
        return Post(std::move(job), delaySeconds);
    const std::lock_guard lock(_mutex);
    _jobsByGame.emplace(Now() + std::llround(delaySeconds * 1e6), std::move(job));
    _changed.notify_one();
}

/// Never goes back: another game, which has begun later, may keep the clock now.
std::int64_t Worker::Now() { return _now = std::max(_now, GameTime().value_or(0)); }

/// None when none is due. What the game's time has brought comes before what somebody has asked since.
std::function<void()> Worker::TakeDueJob() {
    if (!_jobsByGame.empty() && _jobsByGame.begin()->first <= Now())
        return std::move(_jobsByGame.extract(_jobsByGame.begin()).mapped());
    if (!_jobs.empty() && _jobs.begin()->first <= Clock::now())
        return std::move(_jobs.extract(_jobs.begin()).mapped());
    return {};
}

void Worker::Work() {
    constexpr std::chrono::milliseconds kUntilNextLook{2}; // at a clock that doesn't tell when it moves on
    std::unique_lock lock(_mutex);
    for (;;) {
        if (auto job = TakeDueJob()) {
            lock.unlock();
            std::exchange(job, nullptr)();
            lock.lock();
        } else if (_isEnding) {
            return;
        } else if (!_jobsByGame.empty()) {
            _changed.wait_for(lock, kUntilNextLook);
        } else if (_jobs.empty()) {
            _changed.wait(lock);
        } else {
            _changed.wait_until(lock, Clock::time_point(_jobs.begin()->first));
        }
    }
}

} // namespace Server
