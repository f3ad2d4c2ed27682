#pragma once

// The game's input module. Beyond the engine's one, it asks an object's `IRestrictEventHandler` before it sends
// an event there, tells when scrolling stops, and copies pointer events to whoever registered, wherever the pointer is:
//
//     module.RegisterEventReceiver(EventType::PointerDown, Object(), "menu");     // not from objects tagged "menu"

#include "framework/ui/input/EngineStandaloneInputModule.h"

#include "engine/base/Event.h"

#include <map>
#include <string>
#include <vector>

namespace Brindle::EventSystems {

class BRStandaloneInputModule : public EngineStandaloneInputModule,
                                public IPointerEnterHandler,
                                public IPointerExitHandler,
                                public IPointerDownHandler,
                                public IPointerUpHandler,
                                public IPointerClickHandler,
                                public IBeginDragHandler,
                                public IDragHandler,
                                public IEndDragHandler,
                                public IScrollHandler {
public:
    struct Receiver {
        Ref<SceneObject> Object;
        std::string IgnoreTag;
    };

    /// The receiver gets a copy of every event of the kind, except from objects with the tag, and becomes the selected
    /// object. A second registration for the same kind is an `ArgumentException`.
    void RegisterEventReceiver(EventType type, SceneObject& receiver, std::string ignoreTag = {});
    void UnRegisterEventReceiver(EventType type, const SceneObject& receiver);
    /// In the order they registered; none when nobody ever did.
    const std::vector<Receiver>* GetRegisteredEventHandler(EventType type) const;

    /// Whether events from the object reach a receiver that ignores the tag.
    static bool ValidateEventHandler(const SceneObject& sender, const std::string& ignoreTag);

    void OnCreate() override;

    // What the module hears of its own events goes on to the receivers.
    void OnPointerEnter(PointerData& pointer) override { Forward(Events::kPointerEnter, pointer); }
    void OnPointerExit(PointerData& pointer) override { Forward(Events::kPointerExit, pointer); }
    void OnPointerDown(PointerData& pointer) override { Forward(Events::kPointerDown, pointer); }
    void OnPointerUp(PointerData& pointer) override { Forward(Events::kPointerUp, pointer); }
    void OnPointerClick(PointerData& pointer) override { Forward(Events::kPointerClick, pointer); }
    void OnBeginDrag(PointerData& pointer) override { Forward(Events::kBeginDrag, pointer); }
    void OnDrag(PointerData& pointer) override { Forward(Events::kDrag, pointer); }
    void OnEndDrag(PointerData& pointer) override { Forward(Events::kEndDrag, pointer); }
    void OnScroll(PointerData& pointer) override;

protected:
    bool Accepts(const SceneObject& object, const EventKind& kind) const override;
    void Drag(PointerData& pointer) override;
    void ProcessScroll(PointerData& mouse) override;

private:
    void Forward(const EventKind& kind, PointerData& pointer);
    void SetFocus(bool hasFocus) { _hasFocus = hasFocus; }

    std::map<EventType, std::vector<Receiver>> _registeredEvents;
    Vector2 _steps; // of the wheel, not sent yet
    bool _scrolling = false;
    bool _hasFocus = true;
    Subscription _focusChanged;
};

} // namespace Brindle::EventSystems
