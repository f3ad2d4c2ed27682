/*
 * Makes, lends and takes back the copies of one original. Every copy is in the member map, where a
 * use of 0 marks it as idle, and idle ones are also on a stack from which Spawn takes the last.
 * Recycle reverses this and resets the placement below the holder. Copies destroyed elsewhere are
 * dropped before the pool grows or spawns.
 */
#include "framework/objects/Pool.h"

#include "framework/objects/IEngineRecyclable.h"

#include "engine/base/Console.h"
#include "engine/ui/effects/ParticleEmitter.h"

#include <utility>

namespace Brindle::Pooling {
namespace {

bool IsGone(const Ref<SceneObject>& object) { return !object || object->IsDying(); }

} // namespace

Pool::Pool(SceneObject& original, SceneObject& home, DestroyedCallback destroyed)
    : _original(&original), _holder(&SceneObject::Create("", &home)), _scale(original.GetTransform().LocalScale()),
      _destroyed(std::move(destroyed)) {
    NameHolder();
}

void Pool::Grow(int size) {
    // Copies that are gone would otherwise count towards the size.
    CleanDestroyedSceneObjects();
    while (static_cast<int>(_members.size()) < size)
        Push();
}

void Pool::Push() {
    SceneObject& obj = _original->Clone(_holder);
    // The number goes up with each copy made and is not reused when one is destroyed.
    obj.SetName(_original->Name() + " (" + std::to_string(++_lastNumber) + ")");
    _members[obj.InstanceId()] = {&obj};
    NameHolder();
    SwitchOff(obj);
}

void Pool::NameHolder() {
    _holder->SetName("Pool_" + _original->Name() + " (" + std::to_string(_members.size()) + ")");
}

void Pool::SwitchOff(SceneObject& obj) {
    obj.SetActive(false);
    obj.SetParent(_holder);
    obj.GetTransform().SetLocalPosition({});
    obj.GetTransform().SetLocalAngles({});
    // Back to the scale the original had when the pool was made, whatever the last user did to the
    // copy.
    obj.GetTransform().SetLocalScale(_scale);
    _inactive.push_back(&obj);
}

SceneObject& Pool::Spawn(SceneObject* parent, Vector3 position, float angle) {
    CleanDestroyedSceneObjects();
    if (_inactive.empty())
        Push();
    SceneObject& obj = *_inactive.back();
    _inactive.pop_back();
    _members.at(obj.InstanceId()).Use = ++_lastUse;
    if (parent)
        obj.SetParent(parent, Placement::KeepWorld);
    // Set after the parent, as both are relative to it. Without a parent the copy stays below the
    // holder.
    obj.GetTransform().SetLocalPosition(position);
    obj.GetTransform().SetLocalAngle(angle);
    obj.SetActive(true);
    ParticleEmitter::RestartAll(obj);
    for (IEngineRecyclable* recyclable : obj.GetAll<IEngineRecyclable>())
        Guard([&] { recyclable->OnSpawn(); });
    return obj;
}

void Pool::Recycle(SceneObject& obj) {
    // The use is cleared before the callbacks, so an OnRecycle that recycles the same copy again
    // returns here.
    if (std::exchange(_members.at(obj.InstanceId()).Use, 0) == 0)
        return;
    for (IEngineRecyclable* recyclable : obj.GetAll<IEngineRecyclable>())
        Guard([&] { recyclable->OnRecycle(); });
    SwitchOff(obj);
}

void Pool::Destroy() {
    // Takes the members out first, so callbacks find the pool empty and cannot disturb the loop.
    for (const auto& [id, member] : std::exchange(_members, {})) {
        if (IsGone(member.Object))
            continue;
        if (_destroyed)
            _destroyed(*member.Object);
        member.Object->Destroy();
    }
    if (_holder)
        _holder->Destroy();
}

std::vector<SceneObject*> Pool::GetMembers(bool areSpawned) const {
    std::vector<SceneObject*> members;
    for (const auto& [id, member] : _members)
        if (!IsGone(member.Object) && (member.Use != 0) == areSpawned)
            members.push_back(member.Object);
    return members;
}

void Pool::CleanDestroyedSceneObjects() {
    // Both lists have to be cleaned together: Spawn takes a copy from the idle ones and expects to
    // find it among the members.
    std::erase_if(_members, [](const auto& member) { return IsGone(member.second.Object); });
    std::erase_if(_inactive, IsGone);
}

} // namespace Brindle::Pooling
