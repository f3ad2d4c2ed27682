#pragma once

#include "framework/runtime/scheduler/DeltaTimeSource.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include "engine/base/Object.h"
#include "engine/base/Ref.h"

#include <functional>
#include <map>
#include <vector>

namespace Brindle::Scheduler {

class UpdateScheduler : public IUpdateScheduler {
public:
    void Add(IUpdateable* elm, UpdateableTimeMode mode, float interval) override;
    void Remove(IUpdateable* elm) override { DoRemove(Identity(elm), elm); }
    bool Contains(IUpdateable* elm) const override { return DoContains(Identity(elm)); }
    void Add(IDeltaUpdateable<>* elm, UpdateableTimeMode mode, float interval) override;
    void Remove(IDeltaUpdateable<>* elm) override { DoRemove(Identity(elm), elm); }
    bool Contains(IDeltaUpdateable<>* elm) const override { return DoContains(Identity(elm)); }
    void Add(IDeltaUpdateable<int>* elm, UpdateableTimeIntMode mode, int interval) override;
    void Remove(IDeltaUpdateable<int>* elm) override { DoRemove(Identity(elm), elm); }
    bool Contains(IDeltaUpdateable<int>* elm) const override { return DoContains(Identity(elm)); }

    /// One pass. An error of an object does not keep the others from their update; all are raised together at the end.
    void Update(float scaledDt, float unscaledDt);

private:
    struct Registration {
        const void* Object; // none when it was removed
        const void* Part;   // the interface by which it was added
        Ref<const EngineObject> Life;
        std::function<void()> Update;
    };
    using Registrations = std::vector<Registration>;

    template <class Updateable>
    void DoAdd(Updateable* elm, std::function<void()> update);
    void DoRemove(const void* object, const void* part);
    bool DoContains(const void* object) const;
    void Synchronise();
    void UpdateSources(float scaledDt, float unscaledDt);
    void UpdateElements();

    // The walked list changes only between walks.
    Registrations _elements;
    Registrations _elementsToAdd;
    bool _dirty = false;
    std::map<UpdateableTimeMode, DeltaTimeSource<float>> _floatSources;
    std::map<UpdateableTimeIntMode, DeltaTimeSource<int>> _intSources;
};

} // namespace Brindle::Scheduler
