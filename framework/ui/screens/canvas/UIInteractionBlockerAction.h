#pragma once

#include "framework/dependency/Service.h"
#include "framework/ui/screens/canvas/IUIInteractionBlocker.h"

#include "engine/scene/Component.h"

namespace Brindle::UI {

/// Lets a template block taps for a while: `clicked: UIInteractionBlockerAction.Run`.
class UIInteractionBlockerAction : public Component {
public:
    void Run();
    void VisitFields(FieldVisitor& fields) override;

private:
    bool _interactionState = true;
    float _duration = 0;
    Dependency::ServiceLazyResolve<IUIInteractionBlocker> _uiInteractionBlocker;
};

} // namespace Brindle::UI
