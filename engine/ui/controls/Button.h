#pragma once

// Calls its listeners when it is tapped. What a template binds to `clicked` stays when code removes all listeners.

#include "engine/assets/BoundEvent.h"
#include "engine/ui/controls/Selectable.h"

namespace Engine {

class Button : public Selectable, public IPointerClickHandler, public ISubmitHandler {
public:
    /// Code may raise it too: as if the player had tapped, whatever the state.
    BoundEvent<> clicked;

    /// After a tap on any button that shows its state, once its listeners have run.
    static inline Event<> tapped;

    void VisitFields(FieldVisitor& fields) override;
    void OnPointerClick(PointerData& pointer) override;
    void OnSubmit(EventData& event) override;

private:
    void Click();
};

} // namespace Engine
