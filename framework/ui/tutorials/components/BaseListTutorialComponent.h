#pragma once

#include "framework/ui/tutorials/ITutorialComponent.h"

#include <memory>
#include <vector>

namespace Brindle::Tutorial {

/// Components that run side by side.
class BaseListTutorialComponent : public TutorialComponent,
                                  public Scheduler::IDeltaUpdateable<>,
                                  public ITutorialAware {
public:
    void Load(ITutorial& tutorial, ITutorialManager& manager) override;
    void Start() override;
    void Update(float elapsed) override;
    void Reset() override;

    void VisitFields(FieldVisitor& fields) override;
    void AfterRead() override { std::erase(_tutorialComponents, nullptr); }

protected:
    const std::vector<std::shared_ptr<ITutorialComponent>>& Components() const { return _tutorialComponents; }

private:
    std::vector<std::shared_ptr<ITutorialComponent>> _tutorialComponents;
};

/// Completes when all of them have.
class AllTutorialComponent : public BaseListTutorialComponent {
public:
    bool Completed() const override;
};

/// Completes when one of them has; at once when there is none.
class AnyTutorialComponent : public BaseListTutorialComponent {
public:
    bool Completed() const override;
};

/// Runs them without an end.
class NeverTutorialComponent : public BaseListTutorialComponent {
public:
    bool Completed() const override { return false; }
};

} // namespace Brindle::Tutorial
