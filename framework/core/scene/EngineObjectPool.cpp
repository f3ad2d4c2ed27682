/*
 * Keeps switched-off copies of scene objects for reuse, one pool per original, found by its
 * instance id. Spawn takes an idle copy or clones a new one, and Recycle switches it off and puts
 * it back under the pool's holder object. Recycle gets only the object, so Find searches the pools
 * for it. An object that belongs to no pool is destroyed instead.
 */
#include "framework/core/scene/EngineObjectPool.h"

#include <algorithm>

namespace Brindle::Pooling {

EngineObjectPool& EngineObjectPool::Instance() {
    static auto& instance = *new Ref<EngineObjectPool>;
    // Tested on each call: the pool object is made on first use, and again if the Ref has become
    // empty.
    if (!instance) {
        SceneObject& object = SceneObject::Create("EngineObjectPool");
        object.KeepAcrossScenes();
        instance = &object.Add<EngineObjectPool>();
    }
    return *instance;
}

EngineObjectPool::Pool& EngineObjectPool::PoolOf(const SceneObject& original) {
    Pool& pool = _pools[original.InstanceId()];
    if (!pool.holder) {
        pool.holder = &SceneObject::Create("Pool_" + original.Name(), &Object());
        pool.scale = original.GetTransform().LocalScale();
    }
    // Copies destroyed elsewhere are dropped before anyone uses the list. This can move the
    // others, so a Copy pointer must not be kept across a call.
    std::erase_if(pool.copies, [](const Copy& copy) { return !copy.object || copy.object->IsDying(); });
    return pool;
}

std::pair<EngineObjectPool::Pool*, EngineObjectPool::Copy*> EngineObjectPool::Find(const SceneObject& obj) {
    for (auto& [id, pool] : _pools)
        for (Copy& copy : pool.copies)
            if (copy.object == &obj)
                return {&pool, &copy};
    return {};
}

void EngineObjectPool::AddCopy(Pool& pool, const SceneObject& original) {
    SceneObject& obj = original.Clone(pool.holder);
    // The number only goes up, so names are not reused within a pool: "Coin (1)", "Coin (2)".
    obj.SetName(original.Name() + " (" + std::to_string(++pool.lastNumber) + ")");
    pool.copies.push_back({&obj});
    SwitchOff(pool, obj);
}

void EngineObjectPool::SwitchOff(const Pool& pool, SceneObject& obj) {
    obj.SetActive(false);
    obj.SetParent(pool.holder);
    // Set after the change of parent, so that the values are relative to the holder.
    obj.GetTransform().SetLocalPosition({});
    obj.GetTransform().SetLocalAngles({});
    obj.GetTransform().SetLocalScale(pool.scale);
}

void EngineObjectPool::CreatePool(const SceneObject& original, int initialPoolSize) {
    Pool& pool = Instance().PoolOf(original);
    // Spawned copies count as well: with three present and a size of five, two are added.
    while (static_cast<int>(pool.copies.size()) < initialPoolSize)
        AddCopy(pool, original);
}

SceneObject& EngineObjectPool::Spawn(const SceneObject& original, SceneObject* parent, Vector3 position, float angle) {
    Pool& pool = Instance().PoolOf(original);
    // Also true for an empty list, so a new pool gets its first copy here and the search below
    // finds one.
    if (std::all_of(pool.copies.begin(), pool.copies.end(), [](const Copy& copy) { return copy.isSpawned; }))
        AddCopy(pool, original);
    Copy& copy = *std::find_if(pool.copies.rbegin(), pool.copies.rend(), [](const Copy& c) { return !c.isSpawned; });
    copy.isSpawned = true;
    // Tells this use from earlier ones, for RecycleLater.
    ++copy.use;
    // From here on obj is used instead of copy: a callback that spawns from the same pool may
    // reallocate the list.
    SceneObject& obj = *copy.object;
    if (parent)
        obj.SetParent(parent, Placement::KeepWorld);
    obj.GetTransform().SetLocalPosition(position);
    obj.GetTransform().SetLocalAngle(angle);
    // Switched on after it is placed, so nothing runs at the old position.
    obj.SetActive(true);
    for (IEngineRecyclable* recyclable : obj.GetAll<IEngineRecyclable>())
        recyclable->OnSpawn();
    return obj;
}

void EngineObjectPool::Recycle(SceneObject& obj) {
    const auto [pool, copy] = Instance().Find(obj);
    if (!pool)
        return obj.Destroy();
    // A second Recycle of the same object does nothing.
    if (!copy->isSpawned)
        return;
    // Cleared before the rotation, after which copy may point to another element. With A, B, C,
    // recycling A gives B, C, A, and Spawn searches from the back.
    copy->isSpawned = false;
    // The next one to be handed out.
    std::rotate(copy, copy + 1, pool->copies.data() + pool->copies.size());
    for (IEngineRecyclable* recyclable : obj.GetAll<IEngineRecyclable>())
        recyclable->OnRecycle();
    SwitchOff(*pool, obj);
}

void EngineObjectPool::RecycleAfter(SceneObject& obj, float delayTime) {
    const Copy* copy = Instance().Find(obj).second;
    // Remembers the current use. If a copy in its third use is recycled and spawned again before
    // the delay ends, its count is 4 and the old timer leaves it alone.
    Instance().StartRoutine(RecycleLater(&obj, copy ? copy->use : 0, delayTime));
}

Routine EngineObjectPool::RecycleLater(Ref<SceneObject> obj, int use, float delayTime) {
    co_await Seconds(delayTime);
    if (!obj)
        co_return;
    const Copy* copy = Instance().Find(*obj).second;
    // Without a copy the object is in no pool, and Recycle destroys it.
    if (!copy || copy->use == use)
        Recycle(*obj);
}

void EngineObjectPool::RecycleAll(const SceneObject& original) {
    // GetSpawned returns a list of its own, so Recycle may reorder the pool's list meanwhile.
    for (SceneObject* obj : GetSpawned(original))
        Recycle(*obj);
}

bool EngineObjectPool::IsSpawned(const SceneObject& obj) {
    const Copy* copy = Instance().Find(obj).second;
    return copy && copy->isSpawned;
}

std::vector<SceneObject*> EngineObjectPool::GetSpawned(const SceneObject& original) {
    return GetCopies(original, true);
}

std::vector<SceneObject*> EngineObjectPool::GetInactive(const SceneObject& original) {
    return GetCopies(original, false);
}

std::vector<SceneObject*> EngineObjectPool::GetCopies(const SceneObject& original, bool isSpawned) {
    std::vector<SceneObject*> copies;
    // Asking about an original without a pool creates an empty one.
    for (const Copy& copy : Instance().PoolOf(original).copies)
        if (copy.isSpawned == isSpawned)
            copies.push_back(copy.object);
    return copies;
}

void EngineObjectPool::DestroyPool(const SceneObject& original) {
    auto& pools = Instance()._pools;
    const auto found = pools.find(original.InstanceId());
    if (found == pools.end())
        return;
    // Taken out of the map first, so that code which runs during the destruction no longer finds
    // these copies.
    const Pool pool = std::move(found->second);
    pools.erase(found);
    // Spawned copies may have another parent, so destroying the holder would not reach them.
    for (const Copy& copy : pool.copies)
        if (copy.object)
            copy.object->Destroy();
    if (pool.holder)
        pool.holder->Destroy();
}

} // namespace Brindle::Pooling
