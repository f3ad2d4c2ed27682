#pragma once

#include <cstdint>
#include <functional>
#include <memory>

namespace Engine {

/// The whole computer's, in bytes.
struct Memory {
    std::uint64_t total = 0;
    std::uint64_t free = 0;

    bool IsLow() const { return free < total / 20; }

    static Memory Read();
};

/// While it lives, the program hears as on a phone when memory has run short: `Application::lowMemory`.
class MemoryWatch {
public:
    /// Real seconds between two looks.
    static constexpr double kPause = 5;

    explicit MemoryWatch(std::function<Memory()> read = Memory::Read);

private:
    struct State {
        std::function<Memory()> read;
        bool isLow = false;
    };

    static void LookAgain(const std::weak_ptr<State>& watch);

    std::shared_ptr<State> _state;
};

} // namespace Engine
