#include "server/base/Worker.h"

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

void Worker::Work() {
    std::unique_lock lock(_mutex);
    for (;;) {
        if (!_jobs.empty() && _jobs.begin()->first <= Clock::now()) {
            auto job = std::move(_jobs.extract(_jobs.begin()).mapped());
            lock.unlock();
            std::exchange(job, nullptr)();
            lock.lock();
        } else if (_isEnding) {
            return;
        } else if (_jobs.empty()) {
            _changed.wait(lock);
        } else {
            _changed.wait_until(lock, Clock::time_point(_jobs.begin()->first));
        }
    }
}

} // namespace Server
