/*
 * Keeps the list of enabled event systems, whose first entry is the current one, sorts the hits of
 * all raycasters and tells objects when the selection changes. Frames, taps and the question about
 * double taps go to the first active input module on the same object; without one they do nothing
 * or answer false.
 */
#include "engine/ui/input/EventSystem.h"

#include "engine/base/Fields.h"
#include "engine/ui/input/EventKind.h"
#include "engine/ui/input/InputModule.h"
#include "engine/ui/input/Raycaster.h"

#include <algorithm>

namespace Engine {
namespace {

std::vector<EventSystem*>& Enabled() {
    static std::vector<EventSystem*> systems;
    return systems;
}

} // namespace

EventSystem* EventSystem::Current() { return Enabled().empty() ? nullptr : Enabled().front(); }

void EventSystem::OnEnable() { Enabled().push_back(this); }

void EventSystem::OnDisable() { std::erase(Enabled(), this); }

void EventSystem::RaycastAll(const PointerData& pointer, std::vector<RaycastResult>& results) {
    results.clear();
    for (Raycaster* raycaster : Raycaster::All())
        raycaster->Raycast(pointer, results);
    std::sort(results.begin(), results.end(), [](const RaycastResult& a, const RaycastResult& b) {
        // The higher depth wins whatever the distances. Only equals, such as things that are no
        // graphics and all have -1, are ordered by distance, the nearer first.
        return a.depth != b.depth ? a.depth > b.depth : a.distance < b.distance;
    });
}

void EventSystem::SetSelected(SceneObject* object, EventData& event) {
    if (object == _selected)
        return;
    SceneObject* previous = _selected;
    // Changed before anybody is told. If the deselected object's handler selects something else,
    // that nested call announces its own choice, and the check below keeps this one silent.
    _selected = object;
    Events::kDeselect.Send(previous, event);
    if (object == _selected) // the one before may have chosen another
        Events::kSelect.Send(object, event);
}

bool EventSystem::Tap(const SceneObject& object) {
    InputModule* module = Module();
    return module && module->Tap(object);
}

bool EventSystem::IsSecondHalf(const SceneObject& target, Vector2 position) const {
    const InputModule* module = Module();
    return module && module->IsSecondHalf(target, position);
}

void EventSystem::Process(const InputFrame& input) {
    if (InputModule* module = Module())
        module->Process(input);
}

InputModule* EventSystem::Module() const {
    for (const auto& component : Object().Components())
        if (auto* module = component->To<InputModule>(); module && module->IsActiveAndEnabled())
            return module;
    return nullptr;
}

void EventSystem::VisitFields(FieldVisitor& fields) { fields.Field("dragThreshold", _dragThreshold); }

} // namespace Engine
