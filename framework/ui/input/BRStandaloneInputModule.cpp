/*
 * Extends the engine's module with restrictions, an end to scrolling and registered receivers. The
 * base class mirrors the events it sends to the module's own object, where this class hears them
 * through its `On...` handlers. Those call `Forward`, which looks up the receivers for that kind
 * of event and sends each a copy, unless the sender has the tag it ignores. Scrolling is forwarded
 * only while the application has the focus.
 */
#include "framework/ui/input/BRStandaloneInputModule.h"

#include "framework/ui/input/SingleButtonEventHandler.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"
#include "engine/ui/input/EventSystem.h"

#include <algorithm>
#include <utility>

namespace Brindle::EventSystems {
namespace {

// Compares by identity, so two objects with the same name are different receivers.
auto Find(const std::vector<BRStandaloneInputModule::Receiver>& receivers, const SceneObject& object) {
    return std::find_if(receivers.begin(), receivers.end(),
                        [&](const auto& receiver) { return receiver.Object == &object; });
}

} // namespace

void BRStandaloneInputModule::OnCreate() {
    _focusChanged = Application::Current().focused.Subscribe(Bind<&BRStandaloneInputModule::SetFocus>(this));
}

// --- Sending ---------------------------------------------------------------------------------------------------------

bool BRStandaloneInputModule::Accepts(const SceneObject& object, const EventKind& kind) const {
    // A single restriction is enough to refuse the event; an object without any accepts
    // everything.
    return std::ranges::none_of(object.GetAll<Utils::IRestrictEventHandler>(),
                                [&](const auto* restriction) { return restriction->RestrictsEvent(kind.Type()); });
}

void BRStandaloneInputModule::Drag(PointerData& pointer) {
    // Passes over the direct base class, whose `Drag` sets `_isDragging` and so keeps `Mirror`
    // silent.
    InputModule::Drag(pointer); // the module's object hears drags, too
}

void BRStandaloneInputModule::ProcessScroll(PointerData& mouse) {
    // One pass scrolls, the next one tells that it is over. What the wheel does by then comes with the one after it.
    _steps += mouse.scroll;
    // If the wheel gives 1, then 2, then 0, the first pass sends 1, the second only the end, and
    // the third sends the 2 that was kept in `_steps`.
    if (std::exchange(_scrolling, false)) {
        SendUp(Events::kEndScroll, mouse.raycast.object, mouse);
        return;
    }
    mouse.scroll = std::exchange(_steps, {});
    _scrolling = mouse.scroll != Vector2{};
    InputModule::ProcessScroll(mouse);
}

// --- Receivers -------------------------------------------------------------------------------------------------------

void BRStandaloneInputModule::RegisterEventReceiver(EventType type, SceneObject& receiver, std::string ignoreTag) {
    // Creates the list on first use. It stays when its last receiver leaves, so the getter then
    // returns an empty list, not null.
    auto& receivers = _registeredEvents[type];
    if (Find(receivers, receiver) != receivers.end())
        throw ArgumentException("'" + receiver.Name() + "' is already registered for " + EnumName(type) + ".");
    receivers.push_back({&receiver, std::move(ignoreTag)});
}

// Taking out a receiver that is not registered does nothing.
void BRStandaloneInputModule::UnRegisterEventReceiver(EventType type, const SceneObject& receiver) {
    const auto registered = _registeredEvents.find(type);
    if (registered == _registeredEvents.end())
        return;
    auto& receivers = registered->second;
    if (const auto found = Find(receivers, receiver); found != receivers.end())
        receivers.erase(found);
}

const std::vector<BRStandaloneInputModule::Receiver>*
BRStandaloneInputModule::GetRegisteredEventHandler(EventType type) const {
    const auto registered = _registeredEvents.find(type);
    // Points into the map: registering or removing a receiver of this kind changes the list behind
    // it.
    return registered == _registeredEvents.end() ? nullptr : &registered->second;
}

bool BRStandaloneInputModule::ValidateEventHandler(const SceneObject& sender, const std::string& ignoreTag) {
    // An empty tag ignores nobody, not even objects without a tag.
    return ignoreTag.empty() || sender.Tag() != ignoreTag;
}

void BRStandaloneInputModule::Forward(const EventKind& kind, PointerData& pointer) {
    const auto* registered = GetRegisteredEventHandler(kind.Type());
    if (!registered)
        return;
    // Held apart from `pointer` and tested before each receiver, as an earlier one may have done
    // away with the sender. With no object under the pointer, nothing is forwarded.
    const Ref<SceneObject> sender = pointer.raycast.object;
    const auto receivers = *registered; // they may register others
    for (const Receiver& receiver : receivers) {
        if (!sender)
            return;
        if (!receiver.Object || !ValidateEventHandler(*sender, receiver.IgnoreTag))
            continue;
        // Selected before the event is sent, so its handler already runs on the selected object.
        // With several receivers, the selection passes from one to the next.
        Get<EventSystem>()->SetSelected(receiver.Object, pointer);
        kind.Send(receiver.Object, pointer);
    }
}

void BRStandaloneInputModule::OnScroll(PointerData& pointer) {
    if (_hasFocus)
        Forward(Events::kScroll, pointer);
}

} // namespace Brindle::EventSystems
