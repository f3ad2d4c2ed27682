#pragma once

#include "engine/scene/World.h"

#include <vector>

namespace Engine {

/// Routines that go on while their owner's object is switched off, and end with the owner.
class RoutineGroup {
public:
    RoutineGroup() = default;
    RoutineGroup(const RoutineGroup&) = delete;
    ~RoutineGroup() { StopAll(); }

    RoutineHandle Start(Routine routine) {
        std::erase_if(_running, [](const RoutineHandle& old) { return old.IsOver(); });
        const RoutineHandle started = World::Current().StartRoutine(std::move(routine));
        _running.push_back(started);
        return started;
    }

    void StopAll() {
        for (const RoutineHandle& routine : std::exchange(_running, {}))
            routine.Stop();
    }

private:
    std::vector<RoutineHandle> _running;
};

} // namespace Engine
