#pragma once

// What tutorials are made of. A component is the trigger that a tutorial waits for, or what a step of it does:
//
//     class ShowArrow : public TutorialComponent {
//     public:
//         void Start() override { _arrow->Show(_target, [this] { Complete(); }); }
//         void VisitFields(FieldVisitor& fields) override { fields.Field("target", _target); }
//     };
//
// One that also is an `IDeltaUpdateable<>` hears of every frame while it runs.

#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Asset.h"
#include "engine/base/Console.h"

namespace Brindle::Tutorial {

class ITutorial;
class ITutorialManager;

class ITutorialComponent {
public:
    virtual ~ITutorialComponent() = default;

    /// May fail, as what it points at isn't there yet, and is then tried again after a `Reset`.
    virtual void Start() = 0;
    /// Asked in every frame after the start.
    virtual bool Completed() const = 0;
    /// Comes after each start, when it has completed or is no longer wanted.
    virtual void Reset() = 0;
};

/// A component that wants to know where it is used.
class ITutorialAware {
public:
    virtual ~ITutorialAware() = default;
    virtual void Load(ITutorial& tutorial, ITutorialManager& manager) = 0;
};

// Tell a component, which may be none, what it wants to know.

inline void UpdateComponent(ITutorialComponent* component, float elapsed) {
    if (auto* updateable = As<Scheduler::IDeltaUpdateable<>>(component))
        updateable->Update(elapsed);
}
inline void LoadComponent(ITutorialComponent* component, ITutorial& tutorial, ITutorialManager& manager) {
    if (auto* aware = As<ITutorialAware>(component))
        aware->Load(tutorial, manager);
}

/// The usual component of a configuration.
class TutorialComponent : public DataAsset, public ITutorialComponent {
public:
    void Start() override {}
    bool Completed() const override { return _isCompleted; }
    void Reset() override { _isCompleted = false; }

protected:
    void Complete() { _isCompleted = true; }

private:
    bool _isCompleted = false;
};

} // namespace Brindle::Tutorial
