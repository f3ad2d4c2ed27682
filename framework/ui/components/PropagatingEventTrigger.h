#pragma once

#include "framework/Forward.h"

#include "engine/ui/controls/EventTrigger.h"

namespace Brindle::UIComponents {

/// An event trigger that keeps only the events it lists: the others go to whoever handles them above.
class PropagatingEventTrigger : public EventTrigger {
protected:
    void Handle(const EventKind& kind, EventData& event) override;
};

} // namespace Brindle::UIComponents
