#pragma once

// Results that arrive later. A task starts at once, and awaiting one that is over goes on without a pause;
// whatever thread finishes it, what awaits it goes on on the main thread:
//
//     Task<Profile> LoadProfile(std::string id) {
//         std::string text = co_await _client->Get(id);
//         co_return ParseProfile(text);
//     }
//
// Parameters are taken by value. A failure nobody looked at is written to the console. A task that is a member of a
// component ends with it: it is cancelled at the first wait that its component doesn't outlive.

#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/base/MainThread.h"
#include "engine/base/NoCoroutine.h"
#include "engine/base/Ref.h"

#include <atomic>
#include <coroutine>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

namespace Engine {

/// Stands for "no result" where a value is needed.
struct Nothing {};

namespace Detail {

enum class TaskStatus { Pending, Completed, Faulted, Cancelled };

template <class T>
using Stored = std::conditional_t<std::is_void_v<T>, Nothing, T>;

template <class T>
class TaskState {
public:
    ~TaskState() {
        if (_status == TaskStatus::Faulted && !_isObserved)
            Console::WriteException(_error);
    }

    TaskStatus Status() const { return _status.load(std::memory_order_acquire); }

    const Stored<T>& Result() {
        _isObserved = true;
        switch (Status()) {
        case TaskStatus::Completed:
            return *_result;
        case TaskStatus::Faulted:
            std::rethrow_exception(_error);
        case TaskStatus::Cancelled:
            throw TaskCancelledException("A task was canceled.");
        default:
            throw InvalidOperationException("The task is not over yet.");
        }
    }

    std::exception_ptr Error() {
        _isObserved = true;
        return Status() == TaskStatus::Faulted ? _error : nullptr;
    }

    bool Finish(TaskStatus status, std::optional<Stored<T>> result, std::exception_ptr error) {
        std::vector<std::function<void()>> continuations;
        {
            std::lock_guard lock(_mutex);
            if (_status != TaskStatus::Pending)
                return false;
            if (result)
                _result.emplace(std::move(*result));
            _error = std::move(error);
            _status.store(status, std::memory_order_release);
            continuations = std::exchange(_continuations, {});
        }
        for (auto& continuation : continuations)
            MainThread::Run(std::move(continuation));
        return true;
    }

    void Continue(std::function<void()> continuation) {
        {
            std::lock_guard lock(_mutex);
            if (_status == TaskStatus::Pending) {
                _continuations.push_back(std::move(continuation));
                return;
            }
        }
        MainThread::Run(std::move(continuation));
    }

    /// Nobody is left who could finish this task: frees what waits for it.
    void Abandon() {
        std::vector<std::function<void()>> continuations;
        std::lock_guard lock(_mutex);
        continuations.swap(_continuations);
    }

private:
    std::mutex _mutex;
    std::atomic<TaskStatus> _status = TaskStatus::Pending;
    std::atomic<bool> _isObserved = false;
    std::optional<Stored<T>> _result;
    std::exception_ptr _error;
    std::vector<std::function<void()>> _continuations;
};

/// Knows the engine object that a task is a member of.
struct TaskOwner {
    TaskOwner() = default;
    /// Takes what the coroutine is called with, of which a member's object comes first.
    template <class First, class... Others>
    explicit TaskOwner(const First& first, const Others&...) {
        if constexpr (std::is_class_v<First> && std::is_convertible_v<const First*, const EngineObject*>)
            owner = static_cast<const EngineObject*>(&first);
    }

    Ref<const EngineObject> owner;
};

/// Resumes a coroutine, or frees it when the task it waits for can never finish.
class Resumption {
public:
    explicit Resumption(std::coroutine_handle<> handle) : _handle(handle) {}
    Resumption(const Resumption&) = delete;
    ~Resumption() {
        if (_handle)
            _handle.destroy();
    }
    void Resume() { std::exchange(_handle, nullptr).resume(); }

private:
    std::coroutine_handle<> _handle;
};

template <class T>
struct TaskAwaiter {
    std::shared_ptr<TaskState<T>> state;
    const TaskOwner* waiting = nullptr;

    bool await_ready() const { return state->Status() != TaskStatus::Pending; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> handle) {
        if constexpr (std::is_base_of_v<TaskOwner, Promise>)
            waiting = &handle.promise();
        ResumeAfter(handle);
    }
    T await_resume() const {
        if constexpr (std::is_void_v<T>)
            state->Result();
        else
            return state->Result();
    }

    void ResumeAfter(std::coroutine_handle<> handle) const {
        state->Continue([resumption = std::make_shared<Resumption>(handle), waiting = waiting] {
            if (!waiting || !waiting->owner.IsDestroyed())
                resumption->Resume();
        });
    }
};

} // namespace Detail

template <class T = void>
class Task {
public:
    struct promise_type;
    using State = Detail::TaskState<T>;

    /// A task that is over already.
    Task() : Task(std::make_shared<State>()) {
        static_assert(std::is_void_v<T>, "Give the result: Task<T>::FromResult");
        _state->Finish(Detail::TaskStatus::Completed, Nothing{}, nullptr);
    }
    explicit Task(std::shared_ptr<State> state) : _state(std::move(state)) {}

    static Task FromResult(Detail::Stored<T> result) {
        Task task(std::make_shared<State>());
        task._state->Finish(Detail::TaskStatus::Completed, std::move(result), nullptr);
        return task;
    }
    static Task FromException(std::exception_ptr error) {
        Task task(std::make_shared<State>());
        task._state->Finish(Detail::TaskStatus::Faulted, std::nullopt, std::move(error));
        return task;
    }
    static Task FromCancelled() {
        Task task(std::make_shared<State>());
        task._state->Finish(Detail::TaskStatus::Cancelled, std::nullopt, nullptr);
        return task;
    }

    /// Completed, faulted or cancelled.
    bool IsOver() const { return _state->Status() != Detail::TaskStatus::Pending; }
    bool IsCompleted() const { return _state->Status() == Detail::TaskStatus::Completed; }
    bool IsFaulted() const { return _state->Status() == Detail::TaskStatus::Faulted; }
    bool IsCancelled() const { return _state->Status() == Detail::TaskStatus::Cancelled; }

    /// The result of a completed task; raises the error of a failed one.
    std::conditional_t<std::is_void_v<T>, void, const Detail::Stored<T>&> Result() const {
        if constexpr (std::is_void_v<T>)
            _state->Result();
        else
            return _state->Result();
    }

    /// The error of a faulted task, else none.
    std::exception_ptr Error() const { return _state->Error(); }

    /// Calls `continuation` with this task on the main thread; at once when it is over.
    void Then(std::function<void(const Task&)> continuation) const {
        _state->Continue([task = *this, continuation = std::move(continuation)] { continuation(task); });
    }

    /// Nobody waits for this one: its error is logged when it fails.
    void Forget() const {}

    Detail::TaskAwaiter<T> operator co_await() const { return {_state}; }

private:
    std::shared_ptr<State> _state;
};

namespace Detail {

template <class T>
struct TaskPromiseBase : TaskOwner {
    using TaskOwner::TaskOwner;
    ~TaskPromiseBase() {
        if (owner.IsDestroyed())
            state->Finish(TaskStatus::Cancelled, std::nullopt, nullptr);
        state->Abandon();
    }

    std::suspend_never initial_suspend() noexcept { return {}; }
    std::suspend_never final_suspend() noexcept { return {}; }
    void unhandled_exception() {
        try {
            throw;
        } catch (const TaskCancelledException&) {
            state->Finish(TaskStatus::Cancelled, std::nullopt, nullptr);
        } catch (...) {
            state->Finish(TaskStatus::Faulted, std::nullopt, std::current_exception());
        }
    }

    std::shared_ptr<TaskState<T>> state = std::make_shared<TaskState<T>>();
};

} // namespace Detail

template <class T>
struct Task<T>::promise_type : Detail::TaskPromiseBase<T> {
    using Detail::TaskPromiseBase<T>::TaskPromiseBase;
    Task get_return_object() { return Task(this->state); }
    template <class U>
    void return_value(U&& value) {
        this->state->Finish(Detail::TaskStatus::Completed, T(std::forward<U>(value)), nullptr);
    }
};

template <>
struct Task<void>::promise_type : Detail::TaskPromiseBase<void> {
    using TaskPromiseBase::TaskPromiseBase;
    Task get_return_object() { return Task(this->state); }
    void return_void() { this->state->Finish(Detail::TaskStatus::Completed, Nothing{}, nullptr); }
};

/// The side that finishes a task. Only the first attempt counts.
template <class T = void>
class TaskCompletion {
public:
    Task<T> GetTask() const { return Task<T>(_producer->state); }

    bool TrySetResult(Detail::Stored<T> result = {}) const {
        return _producer->state->Finish(Detail::TaskStatus::Completed, std::move(result), nullptr);
    }
    bool TrySetException(std::exception_ptr error) const {
        return _producer->state->Finish(Detail::TaskStatus::Faulted, std::nullopt, std::move(error));
    }
    bool TrySetCanceled() const {
        return _producer->state->Finish(Detail::TaskStatus::Cancelled, std::nullopt, nullptr);
    }

private:
    struct Producer {
        std::shared_ptr<Detail::TaskState<T>> state = std::make_shared<Detail::TaskState<T>>();
        ~Producer() { state->Abandon(); }
    };

    std::shared_ptr<Producer> _producer = std::make_shared<Producer>();
};

/// Over once `seconds` of real time have passed.
Task<> Delay(double seconds);

/// Waits for all, then raises the first failure in list order.
template <class T>
Task<> WhenAll(std::vector<Task<T>> tasks) {
    std::exception_ptr firstError;
    for (const auto& task : tasks) {
        try {
            co_await task;
        } catch (...) {
            if (!firstError)
                firstError = std::current_exception();
        }
    }
    if (firstError)
        std::rethrow_exception(firstError);
}

/// Tells running work that its result is no longer wanted. A default token is never cancelled.
class CancellationToken {
public:
    CancellationToken() = default;

    bool IsCancelled() const;
    void ThrowIfCancelled() const;
    /// Calls `callback` when cancelled; at once when that has happened.
    [[nodiscard]] Subscription Register(std::function<void()> callback) const;

private:
    friend class CancellationSource;
    struct State;
    explicit CancellationToken(std::shared_ptr<State> state) : _state(std::move(state)) {}

    std::shared_ptr<State> _state;
};

class CancellationSource {
public:
    CancellationSource();
    /// Also cancelled when `parent` is.
    explicit CancellationSource(const CancellationToken& parent);

    CancellationToken Token() const { return CancellationToken(_state); }
    bool IsCancelled() const;
    void Cancel() const;
    void CancelAfter(double seconds) const;

private:
    explicit CancellationSource(std::shared_ptr<CancellationToken::State> state) : _state(std::move(state)) {}

    std::shared_ptr<CancellationToken::State> _state;
    Subscription _parent;
};

} // namespace Engine

template <class T, Engine::Lambda Function, class... Args>
struct std::coroutine_traits<Engine::Task<T>, Function, Args...> : Engine::NoCoroutine<Function> {};
