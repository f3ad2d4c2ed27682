/*
 * Adds up the elapsed time of its updates until the sum reaches `_time`.
 */
#pragma once

#include "framework/ui/tutorials/ITutorialComponent.h"

#include "engine/base/Fields.h"

namespace Brindle::Tutorial {

/// Completes after some seconds.
class WaitTutorialComponent : public TutorialComponent, public Scheduler::IDeltaUpdateable<> {
public:
    void Start() override { _counter = 0; }
    // Reaching the time exactly is enough: 0.5 and 0.5 complete a time of 1. A time of 0 needs no
    // update.
    bool Completed() const override { return _time <= _counter; }
    void Update(float elapsed) override { _counter += elapsed; }
    void Reset() override { _counter = 0; }

    void VisitFields(FieldVisitor& fields) override { fields.Field("time", _time); }

private:
    float _time = 1;
    float _counter = 0;
};

} // namespace Brindle::Tutorial
