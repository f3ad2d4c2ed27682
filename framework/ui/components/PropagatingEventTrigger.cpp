#include "framework/ui/components/PropagatingEventTrigger.h"

namespace Brindle::UIComponents {

void PropagatingEventTrigger::Handle(const EventKind& kind, EventData& event) {
    if (HasTrigger(kind.Type()))
        EventTrigger::Handle(kind, event);
    else
        kind.SendUp(Object().Parent(), event);
}

} // namespace Brindle::UIComponents
