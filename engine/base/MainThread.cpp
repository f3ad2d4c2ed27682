/*
 * Passes work from any thread to the main thread through one mutex-guarded queue. Posting only
 * stores an action; `RunPosted` takes out under the lock what was posted or is due, and runs it
 * once the lock is free, so an action may itself post, and what it posts waits for a later call.
 * While a `ProgramEnd` lives, `Run` drops actions on the main thread; when the last one goes, the
 * whole queue is thrown away.
 */
#include "engine/base/MainThread.h"

#include "engine/base/Clock.h"
#include "engine/base/Console.h"
#include "engine/base/ProgramEnd.h"

#include <map>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace Engine {
namespace {

/// Read and written on the main thread alone.
int programEnds = 0;

struct Queue {
    std::mutex mutex;
    std::thread::id mainThread = std::this_thread::get_id();
    std::vector<std::function<void()>> actions;
    std::multimap<double, std::function<void()>> timed;

    static Queue& Instance() {
        // Never freed, so a thread that posts while the program's statics are torn down still
        // finds a queue.
        static auto& queue = *new Queue;
        return queue;
    }

    std::vector<std::function<void()>> TakeDue() {
        const double now = Clock::Current().RealTimeSinceStart();
        std::lock_guard lock(mutex);
        auto due = std::exchange(actions, {});
        // The map is sorted by due time, so the first entry that lies ahead ends the loop.
        while (!timed.empty() && timed.begin()->first <= now)
            due.push_back(std::move(timed.extract(timed.begin()).mapped()));
        return due;
    }
};

} // namespace

void MainThread::Claim() { Queue::Instance().mainThread = std::this_thread::get_id(); }

bool MainThread::IsCurrent() { return Queue::Instance().mainThread == std::this_thread::get_id(); }

void MainThread::Post(std::function<void()> action) {
    std::lock_guard lock(Queue::Instance().mutex);
    Queue::Instance().actions.push_back(std::move(action));
}

void MainThread::Run(std::function<void()> action) {
    if (!IsCurrent())
        Post(std::move(action));
    else if (!ProgramEnd::IsNow())
        action();
}

void MainThread::PostAfter(double seconds, std::function<void()> action) {
    const double due = Clock::Current().RealTimeSinceStart() + seconds;
    std::lock_guard lock(Queue::Instance().mutex);
    Queue::Instance().timed.emplace(due, std::move(action));
}

void MainThread::RunPosted() {
    for (const auto& action : Queue::Instance().TakeDue())
        Guard(action);
}

ProgramEnd::ProgramEnd() { ++programEnds; }

bool ProgramEnd::IsNow() { return programEnds > 0; }

ProgramEnd::~ProgramEnd() {
    if (--programEnds > 0)
        return;
    Queue& queue = Queue::Instance();
    std::unique_lock lock(queue.mutex);
    // Whoever waits for an action goes with it, and may have something to say to the queue.
    const auto actions = std::exchange(queue.actions, {});
    const auto timed = std::exchange(queue.timed, {});
    // The actions die at the end of the scope, after the unlock: a destructor that posts would
    // otherwise wait for a mutex that its own thread holds.
    lock.unlock();
}

} // namespace Engine
