/*
 * Keeps a component's hooks and its places in the world's lists in step with its state.
 * `RefreshLive` compares what should be with `_isLive` and acts only on a change; `Create` doesn't
 * call it, so a component comes alive with the next refresh after it. Routines and destruction are
 * likewise only entered in lists of the `World`.
 */
#include "engine/scene/Component.h"

#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/scene/World.h"

#include <algorithm>

namespace Engine {

Transform& Component::GetTransform() const { return _object->GetTransform(); }

const std::string& Component::Name() const { return _object->Name(); }

std::string_view Component::LogName() const { return _object ? _object->LogName() : std::string_view(); }

void Component::SetEnabled(bool isEnabled) {
    if (_isEnabled == isEnabled)
        return;
    _isEnabled = isEnabled;
    Transform::MarkWorldChanged();
    if (_object)
        RefreshLive();
}

bool Component::IsActiveAndEnabled() const { return _isEnabled && _object->IsActiveInHierarchy(); }

bool Component::IsDying() const { return _isDying || _object->IsDying(); }

void Component::Create() {
    if (_isCreated)
        return;
    _isCreated = true;
    Guard([this] { OnCreate(); });
}

/// Brings the enable hooks in line with what the component and its object are now.
void Component::RefreshLive() {
    const bool isLive = _isCreated && !_isDying && IsActiveAndEnabled();
    if (isLive == _isLive)
        return;
    // Set before the hooks run: an `OnEnable` that disables its own component gets its `OnDisable`
    // at once.
    _isLive = isLive;
    World& world = World::Current();
    if (isLive) {
        _liveIndex = world._live.size();
        world._live.push_back(this);
        if (!_isStarted)
            world._unstarted.push_back(this);
        Guard([this] { OnEnable(); });
    } else {
        // The place is emptied, not erased, so that every other component's `_liveIndex` still
        // fits.
        world._live[_liveIndex] = nullptr;
        world._hasGaps = true;
        Guard([this] { OnDisable(); });
    }
}

RoutineHandle Component::StartRoutine(Routine routine) {
    if (!_object->IsActiveInHierarchy()) {
        Console::Error("A routine can't start because the object '" + Name() + "' is inactive.");
        return {};
    }
    if (!_routines)
        _routines = std::make_unique<RoutineRunner>();
    const bool wasIdle = _routines->IsIdle();
    RoutineHandle handle = _routines->Start(std::move(routine));
    auto& running = World::Current()._withRoutines;
    // A runner that has become idle may still be listed, hence the search before it is entered
    // again.
    if (wasIdle && !_routines->IsIdle() &&
        std::find(running.begin(), running.end(), Ref<Component>(this)) == running.end())
        running.push_back(this);
    return handle;
}

void Component::StopRoutines() {
    if (_routines)
        _routines->StopAll();
}

void Component::Destroy() {
    if (IsDying())
        return;
    SetEnabled(false); // nobody sees or hears of it any more
    _isDying = true;
    // Nothing is deleted here, so the component can still be used for the rest of the call.
    World::Current()._dyingComponents.push_back(this);
}

} // namespace Engine
