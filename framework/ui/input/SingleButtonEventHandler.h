#pragma once

#include "framework/Forward.h"

#include "engine/scene/Component.h"
#include "engine/ui/input/EventKind.h"

namespace Brindle::Utils {

/// Can keep events from its object, which then go to the nearest one above it.
class IRestrictEventHandler {
public:
    virtual ~IRestrictEventHandler() = default;
    virtual bool RestrictsEvent(EventType type) const = 0;
};

/// While one button with this component is held, the other ones get no events.
class SingleButtonEventHandler : public Component,
                                 public IRestrictEventHandler,
                                 public IPointerDownHandler,
                                 public IPointerUpHandler {
public:
    bool RestrictsEvent(EventType) const override { return Current() && Current() != this; }
    void OnPointerDown(PointerData& pointer) override;
    void OnPointerUp(PointerData& pointer) override;
    void OnDisable() override;

private:
    /// The one whose button is held.
    static Ref<SingleButtonEventHandler>& Current();
    void Release();
};

} // namespace Brindle::Utils
