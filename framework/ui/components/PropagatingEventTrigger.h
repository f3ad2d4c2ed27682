#pragma once

#include "framework/Forward.h"

#include "engine/ui/controls/EventTrigger.h"

namespace Brindle::UIComponents {

/// Tells those above `object` that a drag begins which stays with whom it is. A list that can't follow its way would
/// give it to an outer one.
void ShareBeginDrag(const SceneObject& object, PointerData& pointer);

/// An event trigger that keeps only the events it lists: the others go to whoever handles them above.
class PropagatingEventTrigger : public EventTrigger {
protected:
    void Handle(const EventKind& kind, EventData& event) override;
};

} // namespace Brindle::UIComponents
