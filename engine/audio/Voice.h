#pragma once

// One playing of a sound. Copies name the same one; when it has ended, nothing does any harm.

#include <memory>

namespace Engine {

class Voice {
public:
    struct State;

    Voice() = default;
    explicit Voice(std::shared_ptr<State> state) : _state(std::move(state)) {}

    /// Sounds, or will after its delay.
    bool IsAlive() const;
    void Stop() const;

private:
    std::shared_ptr<State> _state;
};

} // namespace Engine
