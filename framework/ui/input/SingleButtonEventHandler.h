#pragma once

#include "framework/Forward.h"

#include "engine/scene/Component.h"
#include "engine/ui/input/Handlers.h"

namespace Brindle::Utils {

/// Can keep every event from its object.
class IRestrictEventHandler {
public:
    virtual ~IRestrictEventHandler() = default;
    virtual bool RestrictsEvents() const = 0;
};

/// While one button with this component is held, the other ones get no events.
class SingleButtonEventHandler : public Component,
                                 public IRestrictEventHandler,
                                 public IPointerDownHandler,
                                 public IPointerUpHandler {
public:
    bool RestrictsEvents() const override { return Current() && Current() != this; }
    void OnPointerDown(PointerData& pointer) override;
    void OnPointerUp(PointerData& pointer) override;
    void OnDisable() override;

private:
    /// The one whose button is held.
    static Ref<SingleButtonEventHandler>& Current();
    void Release();
};

} // namespace Brindle::Utils
