#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/ui/screens/canvas/IUIInteractionBlocker.h"

#include "engine/scene/SceneObject.h"

#include <memory>

namespace Engine {
class Template;
}

namespace Brindle::UI {

class UIScreenManagerCanvas;

/// Lays an object that takes every tap over all screens.
class UIInteractionBlocker : public EngineObject, public IUIInteractionBlocker, public Dependency::IInjectable {
public:
    std::shared_ptr<Template> InteractionBlockerTemplate;

    bool InteractionEnabled() const override { return HasBlocker() && _interactionBlocker->IsActive(); }
    void SetInteractionEnabled(bool value) override;
    void SetEnabledFor(bool value, float duration) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Show(bool value);
    bool HasBlocker() const { return _interactionBlocker && !_interactionBlocker->IsDying(); }

    Ref<UIScreenManagerCanvas> _uiScreenManagerCanvas;
    Ref<SceneObject> _interactionBlocker; // goes with the scene's screens
    bool _isWanted = false;               // without a time: those with one go back to it
};

} // namespace Brindle::UI
