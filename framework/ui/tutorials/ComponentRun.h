#pragma once

#include "framework/ui/tutorials/ITutorialComponent.h"

#include <memory>

namespace Brindle::Tutorial {

/// A component from its start to its reset. A start may fail, as what the component points at isn't there yet: then it
/// leaves nothing behind, as a shade that would take all taps, and the updates try it again.
class ComponentRun {
public:
    /// Of a component, which may be none.
    void Begin(std::shared_ptr<ITutorialComponent> component) {
        End();
        _component = std::move(component);
        Start();
    }
    void Update(float elapsed) {
        if (!_isStarted)
            Start();
        UpdateComponent(_component.get(), elapsed);
    }
    void End() {
        if (std::exchange(_isStarted, false) && _component)
            _component->Reset();
    }

private:
    void Start() {
        try {
            if (_component)
                _component->Start();
        } catch (...) {
            Guard([this] { _component->Reset(); });
            throw;
        }
        _isStarted = true;
    }

    std::shared_ptr<ITutorialComponent> _component; // also when the configuration has another one by now
    bool _isStarted = false;
};

} // namespace Brindle::Tutorial
