#pragma once

#include <chrono>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <map>
#include <mutex>
#include <thread>

namespace Server {

/// A thread that does its jobs one after the other, each when it is due.
class Worker {
public:
    Worker() = default;
    /// Does the jobs that are due and drops the others.
    ~Worker();

    /// From any thread.
    void Post(std::function<void()> job, double delaySeconds = 0);
    /// The seconds pass in the game's time (`GameTime`), if there is one.
    void PostByGame(std::function<void()> job, double delaySeconds);

private:
    using Clock = std::chrono::steady_clock;

    void Work();
    std::function<void()> TakeDueJob();
    std::int64_t Now();

    std::mutex _mutex;
    std::condition_variable _changed;
    std::multimap<Clock::time_point, std::function<void()>> _jobs;
    std::multimap<std::int64_t, std::function<void()>> _jobsByGame;
    std::int64_t _now = 0;
    bool _isEnding = false;
    std::thread _thread{[this] { Work(); }};
};

} // namespace Server
