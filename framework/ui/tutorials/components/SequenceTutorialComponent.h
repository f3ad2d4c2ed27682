#pragma once

#include "framework/ui/tutorials/ITutorialComponent.h"

#include <memory>
#include <vector>

namespace Brindle::Tutorial {

/// Components that run one after the other.
class SequenceTutorialComponent : public TutorialComponent,
                                  public Scheduler::IDeltaUpdateable<>,
                                  public ITutorialAware {
public:
    void Load(ITutorial& tutorial, ITutorialManager& manager) override;
    void Start() override;
    bool Completed() const override { return _currentIndex >= std::ssize(_tutorialComponents); }
    void Update(float elapsed) override;
    void Reset() override;

    void VisitFields(FieldVisitor& fields) override;
    void AfterRead() override { std::erase(_tutorialComponents, nullptr); }

private:
    /// None before the start and after the last one.
    ITutorialComponent* Current() const;
    void StartAt(int index);

    std::vector<std::shared_ptr<ITutorialComponent>> _tutorialComponents;
    int _currentIndex = -1;
};

} // namespace Brindle::Tutorial
