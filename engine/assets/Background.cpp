/*
 * Runs posted work on a thread of its own, in the order in which it was posted. Post queues and
 * counts the work under the lock, Run takes it out and does it without the lock, and Finish waits
 * until the counts of both threads are zero.
 */
#include "engine/assets/Background.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>

namespace Engine {

struct Background::Thread {
    std::mutex mutex;
    std::condition_variable_any hasWork;
    std::deque<std::function<void()>> waiting;
    // Counts the work in hand too, which has already left the queue.
    int unfinished = 0;
    std::condition_variable hasFinished;
    // Declared last, because the thread starts at once and uses the members above.
    std::jthread thread{[this](const std::stop_token& stop) { Run(stop); }};

    void Run(const std::stop_token& stop) {
        for (;;) {
            std::unique_lock lock(mutex);
            hasWork.wait(lock, stop, [this] { return !waiting.empty(); });
            if (stop.stop_requested())
                return;
            auto work = std::move(waiting.front());
            waiting.pop_front();
            lock.unlock();
            // Destroys the function and what it captured before the count drops, and outside the
            // lock.
            std::exchange(work, nullptr)();
            lock.lock();
            --unfinished;
            hasFinished.notify_all();
        }
    }
};

Background::Background() : _thread(new Thread) {}

Background::~Background() {
    _thread->thread.request_stop();
    _thread->thread.join();
}

Background& Background::Files() {
    static Background files;
    return files;
}

Background& Background::Pictures() {
    static Background pictures;
    return pictures;
}

void Background::Finish() {
    for (Thread* thread : {Files()._thread, Pictures()._thread}) {
        std::unique_lock lock(thread->mutex);
        thread->hasFinished.wait(lock, [thread] { return thread->unfinished == 0; });
    }
}

void Background::Post(std::function<void()> work) {
    {
        const std::lock_guard lock(_thread->mutex);
        _thread->waiting.push_back(std::move(work));
        ++_thread->unfinished;
    }
    _thread->hasWork.notify_one();
}

} // namespace Engine
