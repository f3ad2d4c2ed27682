#pragma once

// The program's heartbeat: calls what is registered with it in every frame, or once per interval:
//
//     _scheduler->Add(this);                                            // every frame
//     _scheduler->Add(this, 0.5f);                                      // every half second of the running game
//     _scheduler->Add(this, UpdateableTimeMode::RealTime, 60);
//     _scheduler->Remove(this);                                         // at the latest in the destructor
//
// An object has one registration: adding it again replaces the earlier one. What is added during a frame's walk is
// first called in the next frame; what is removed is not called again.

#include "framework/runtime/scheduler/IUpdateable.h"
#include "framework/runtime/scheduler/UpdateableTimeMode.h"

#include <ranges>

namespace Brindle::Scheduler {

class IUpdateScheduler {
public:
    virtual ~IUpdateScheduler() = default;

    virtual void Add(IUpdateable* elm, UpdateableTimeMode mode = UpdateableTimeMode::GameTimeUnscaled,
                     float interval = 0) = 0;
    virtual void Remove(IUpdateable* elm) = 0;
    virtual bool Contains(IUpdateable* elm) const = 0;

    virtual void Add(IDeltaUpdateable<>* elm, UpdateableTimeMode mode = UpdateableTimeMode::GameTimeUnscaled,
                     float interval = 0) = 0;
    virtual void Remove(IDeltaUpdateable<>* elm) = 0;
    virtual bool Contains(IDeltaUpdateable<>* elm) const = 0;

    virtual void Add(IDeltaUpdateable<int>* elm, UpdateableTimeIntMode mode = UpdateableTimeIntMode::GameTimeUnscaled,
                     int interval = 0) = 0;
    virtual void Remove(IDeltaUpdateable<int>* elm) = 0;
    virtual bool Contains(IDeltaUpdateable<int>* elm) const = 0;

    // An interval of unscaled game time.
    void Add(IUpdateable* elm, float interval) { Add(elm, UpdateableTimeMode::GameTimeUnscaled, interval); }
    void Add(IDeltaUpdateable<>* elm, float interval) { Add(elm, UpdateableTimeMode::GameTimeUnscaled, interval); }
    void Add(IDeltaUpdateable<int>* elm, int interval) { Add(elm, UpdateableTimeIntMode::GameTimeUnscaled, interval); }

    template <std::ranges::range Elements>
    void Add(const Elements& elements) {
        for (IUpdateable* elm : elements)
            Add(elm);
    }
};

} // namespace Brindle::Scheduler
