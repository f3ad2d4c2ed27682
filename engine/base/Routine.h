#pragma once

// Work that spans frames, written top to bottom:
//
//     Routine Blink(Ref<Image> image) {
//         while (image) {
//             image->SetEnabled(!image->Enabled());
//             co_await Seconds(0.5f);
//         }
//     }
//
// A runner advances a routine once per frame and honours what it waits for: a time, a condition, another routine.
// Parameters are taken by value; a routine that outlives its object holds it by `Ref`. Lambdas can't be
// routines: their captures are gone after the first wait.

#include "engine/base/Enum.h"
#include "engine/base/NoCoroutine.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Engine {

class Routine;

/// What a routine waits for. May be kept and awaited again: every wait starts anew.
class Wait {
public:
    enum class Kind { NextFrame, EndOfFrame, PhysicsStep, Seconds, RealSeconds, Until, Routine };

    explicit Wait(Kind kind, double seconds = 0) : _kind(kind), _seconds(seconds) {}
    explicit Wait(std::function<bool()> isOver) : _kind(Kind::Until), _isOver(std::move(isOver)) {}
    explicit Wait(std::shared_ptr<Engine::Routine> routine) : _kind(Kind::Routine), _routine(std::move(routine)) {}

    Kind GetKind() const { return _kind; }
    double Duration() const { return _seconds; }
    const std::function<bool()>& Condition() const { return _isOver; }
    const std::shared_ptr<Engine::Routine>& Nested() const { return _routine; }

private:
    Kind _kind;
    double _seconds = 0;
    std::function<bool()> _isOver;
    std::shared_ptr<Engine::Routine> _routine;
};

ENUM_NAMES(Wait::Kind, NextFrame, EndOfFrame, PhysicsStep, Seconds, RealSeconds, Until, Routine)

/// Goes on in the next frame.
inline Wait NextFrame() { return Wait(Wait::Kind::NextFrame); }
/// Goes on in this frame, after drawing.
inline Wait EndOfFrame() { return Wait(Wait::Kind::EndOfFrame); }
inline Wait NextPhysicsStep() { return Wait(Wait::Kind::PhysicsStep); }
/// Game time, which stands still while the game is paused.
inline Wait Seconds(double seconds) { return Wait(Wait::Kind::Seconds, seconds); }
inline Wait RealSeconds(double seconds) { return Wait(Wait::Kind::RealSeconds, seconds); }
/// Tests `isOver` now and then once per frame.
inline Wait Until(std::function<bool()> isOver) { return Wait(std::move(isOver)); }

/// A resumable sequence of steps. Nothing runs before the first `Advance`.
class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Routine();

    /// Runs to the next wait; false when the routine has ended. Its errors leave here and end it.
    bool Advance();

    /// What the routine waits for; none before the first step and after the last.
    const Wait* Current() const;

    explicit operator bool() const { return static_cast<bool>(_handle); }

private:
    explicit Routine(Handle handle) : _handle(handle) {}

    Handle _handle;
};

struct Routine::promise_type {
    promise_type() = default;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    std::suspend_always await_transform(Wait next) {
        wait = std::make_unique<Wait>(std::move(next));
        return {};
    }
    /// Runs another routine to its end first.
    std::suspend_always await_transform(Routine nested) {
        return await_transform(Wait(std::make_shared<Routine>(std::move(nested))));
    }
    /// Anything that tells whether it is over: a tween, a scene load, a task. What has a result gives it.
    template <class T>
        requires requires(const T& operation) {
            { operation.IsOver() } -> std::convertible_to<bool>;
        }
    auto await_transform(T operation) {
        struct Awaited : std::suspend_always {
            explicit Awaited(T operation) : operation(std::move(operation)) {}
            auto await_resume() const {
                if constexpr (requires { operation.Result(); })
                    return operation.Result();
            }
            T operation;
        };
        await_transform(Until([operation] { return operation.IsOver(); }));
        return Awaited(std::move(operation));
    }

    std::unique_ptr<Wait> wait;
    std::exception_ptr error;
};

inline Routine::~Routine() {
    if (_handle)
        _handle.destroy();
}

inline const Wait* Routine::Current() const { return _handle ? _handle.promise().wait.get() : nullptr; }

/// A started routine. Copies name the same one; stopping it twice, or after its end, does nothing.
class RoutineHandle {
public:
    /// What a runner keeps of a routine.
    class State {
    public:
        virtual ~State() = default;
        virtual bool IsOver() const = 0;
        virtual void Stop() = 0;
    };

    RoutineHandle() = default;
    explicit RoutineHandle(std::shared_ptr<State> state) : _state(std::move(state)) {}

    bool IsOver() const;
    void Stop() const;

    bool operator==(const RoutineHandle&) const = default;
    explicit operator bool() const { return static_cast<bool>(_state); }

private:
    std::shared_ptr<State> _state;
};

/// Steps routines once per frame. The owner decides how long they may live.
class RoutineRunner {
public:
    RoutineRunner() = default;
    ~RoutineRunner();
    RoutineRunner(const RoutineRunner&) = delete;
    RoutineRunner& operator=(const RoutineRunner&) = delete;

    /// Runs the first step at once, up to its first wait.
    RoutineHandle Start(Routine routine);
    void StopAll();
    bool IsIdle() const { return _routines.empty(); }

    /// The regular step of a frame: time, conditions, nested routines.
    void Update();
    /// Resumes what waits for the end of the frame.
    void EndFrame();

private:
    struct Started;

    void Step(bool atEndOfFrame);

    std::vector<std::shared_ptr<Started>> _routines;
};

} // namespace Engine

template <Engine::Lambda Function, class... Args>
struct std::coroutine_traits<Engine::Routine, Function, Args...> : Engine::NoCoroutine<Function> {};
