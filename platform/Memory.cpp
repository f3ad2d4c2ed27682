#include "platform/Memory.h"

#include "engine/base/Application.h"
#include "engine/base/MainThread.h"

#include <fstream>
#include <utility>

namespace Engine {

Memory Memory::Read() {
    Memory memory;
    std::ifstream file("/proc/meminfo");
    std::string key, unit;
    for (std::uint64_t kilobytes; file >> key >> kilobytes; std::getline(file, unit)) {
        if (key == "MemTotal:")
            memory.total = kilobytes * 1024;
        else if (key == "MemAvailable:")
            memory.free = kilobytes * 1024;
    }
    return memory;
}

MemoryWatch::MemoryWatch(std::function<Memory()> read) : _state(std::make_shared<State>(std::move(read))) {
    LookAgain(_state);
}

void MemoryWatch::LookAgain(const std::weak_ptr<State>& watch) {
    MainThread::PostAfter(kPause, [watch] {
        const auto state = watch.lock();
        if (!state)
            return;
        LookAgain(watch);
        const bool isLow = state->read().IsLow();
        if (!std::exchange(state->isLow, isLow) && isLow)
            Application::Current().lowMemory.Raise();
    });
}

} // namespace Engine
