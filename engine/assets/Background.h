#pragma once

// A thread for work that a frame must not wait for. It does one thing after the other.

#include "engine/base/MainThread.h"
#include "engine/base/Task.h"

#include <functional>
#include <type_traits>
#include <utility>

namespace Engine {

class Background {
public:
    /// Quick work, which never waits behind the slow one.
    static Background& Files();
    static Background& Pictures();

    /// Waits until both threads have done all their work. Where frames take no time, as in tests and runs without a
    /// window, loads thus take the same number of frames on every machine.
    static void Finish();

    /// `work` touches nothing that the main thread may change meanwhile. Its result is there in the next frame's step,
    /// never within this one, however quick the thread was.
    template <class Work, class Result = std::invoke_result_t<Work>>
    Task<Result> Run(Work work) {
        const TaskCompletion<Result> completion;
        Post([completion, work = std::move(work)] {
            try {
                MainThread::Post(
                    [completion, result = work()]() mutable { completion.TrySetResult(std::move(result)); });
            } catch (...) {
                MainThread::Post([completion, error = std::current_exception()] { completion.TrySetException(error); });
            }
        });
        return completion.GetTask();
    }

private:
    struct Thread;

    Background();
    /// Waits for what is being done, and forgets the rest.
    ~Background();
    void Post(std::function<void()> work);

    Thread* _thread; // never freed: dropping its work would touch the game while the program ends
};

} // namespace Engine
