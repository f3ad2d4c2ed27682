#pragma once

#include "framework/Forward.h"

#include "engine/scene/SceneObject.h"

#include <functional>
#include <map>
#include <vector>

namespace Brindle::Pooling {

/// The copies of one scene object. Idle ones wait switched off below the pool's own object; copies that others have
/// destroyed are forgotten.
class Pool {
public:
    using DestroyedCallback = std::function<void(SceneObject&)>;

    /// The pool's own object is made below `home`.
    Pool(SceneObject& original, SceneObject& home, DestroyedCallback destroyed);

    /// Makes copies until there are so many, in use or not.
    void Grow(int size);
    /// The copy that was given back last, a new one when all are in use.
    SceneObject& Spawn(SceneObject* parent, Vector3 position, float angle);
    /// Ignores a copy that is not in use.
    void Recycle(SceneObject& obj);
    /// Destroys all copies, also those in use, and tells the callback of each.
    void Destroy();

    bool IsMember(const SceneObject& obj) const { return _members.contains(obj.InstanceId()); }
    /// Tells one use of a member from the next; 0 while it is idle.
    int UseOf(const SceneObject& obj) const { return _members.at(obj.InstanceId()).Use; }
    std::vector<SceneObject*> GetMembers(bool areSpawned) const;

private:
    struct Member {
        Ref<SceneObject> Object;
        int Use = 0;
    };

    void Push();
    void NameHolder();
    void SwitchOff(SceneObject& obj);
    void CleanDestroyedSceneObjects();

    Ref<SceneObject> _original;
    Ref<SceneObject> _holder;
    Vector3 _scale;
    DestroyedCallback _destroyed;
    /// By instance id.
    std::map<std::int32_t, Member> _members;
    std::vector<Ref<SceneObject>> _inactive;
    int _lastNumber = 0;
    int _lastUse = 0;
};

} // namespace Brindle::Pooling
