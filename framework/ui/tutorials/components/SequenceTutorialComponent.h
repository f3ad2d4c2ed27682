#pragma once

#include "framework/ui/tutorials/ComponentRun.h"
#include "framework/ui/tutorials/components/BaseListTutorialComponent.h"

namespace Brindle::Tutorial {

/// Components that run one after the other.
class SequenceTutorialComponent : public BaseListTutorialComponent {
public:
    void Start() override { StartAt(0); }
    bool Completed() const override { return _currentIndex >= std::ssize(Components()); }
    void Update(float elapsed) override;
    void Reset() override;

private:
    void StartAt(int index);

    int _currentIndex = -1; // before the start
    ComponentRun _current;
};

} // namespace Brindle::Tutorial
