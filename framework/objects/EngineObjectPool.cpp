/*
 * Finds the right pool for each call and passes the work on to it. The pools live in one map for
 * the whole program, keyed by the instance id of the original. Spawn makes a missing pool on the
 * way, while Recycle is given only the copy and has to search the pools for its owner. The
 * component in the scene lends its object as home for new pools and runs the delayed recycling, so
 * both depend on it.
 */
#include "framework/objects/EngineObjectPool.h"

#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasScaler.h"

#include <utility>

namespace Brindle::Pooling {

std::map<std::int32_t, Pool>& EngineObjectPool::Pools() {
    // Allocated once and never freed, so the map is not torn down at program exit while other code
    // may still reach it.
    static auto& pools = *new std::map<std::int32_t, Pool>;
    return pools;
}

Pool* EngineObjectPool::FindPool(const SceneObject& original) {
    const auto found = Pools().find(original.InstanceId());
    return found == Pools().end() ? nullptr : &found->second;
}

Pool* EngineObjectPool::FindPoolOf(const SceneObject& copy) {
    // Asks one pool after the other, so the cost grows with the number of pools. The pointer stays
    // good until that pool leaves the map, as map entries do not move.
    for (auto& [id, pool] : Pools())
        if (pool.IsMember(copy))
            return &pool;
    return nullptr;
}

void EngineObjectPool::CreatePool(SceneObject& original, int initialPoolSize, Pool::DestroyedCallback destroyed) {
    if (!IsPoolCreated(original)) {
        if (!Instance())
            throw InvalidOperationException("The object pools are gone");
        if (initialPoolSize < 0)
            throw ArgumentOutOfRangeException("initialPoolSize");
        Pools().emplace(original.InstanceId(), Pool(original, Instance()->Object(), std::move(destroyed)));
    }
    // Counts the copies that are there already: a pool of 3 asked for 5 makes 2 more, and asked
    // for 2 it makes none.
    FindPool(original)->Grow(initialPoolSize);
}

SceneObject& EngineObjectPool::Spawn(SceneObject& original, SceneObject* parent, Vector3 position, float angle) {
    if (!IsPoolCreated(original))
        CreatePool(original);
    return FindPool(original)->Spawn(parent, position, angle);
}

void EngineObjectPool::Recycle(SceneObject& obj) {
    // A dying object must not go back into a pool, and needs no second Destroy.
    if (obj.IsDying())
        return;
    if (Pool* pool = FindPoolOf(obj))
        pool->Recycle(obj);
    else
        obj.Destroy();
}

int EngineObjectPool::UseOf(const SceneObject& obj) {
    const Pool* pool = FindPoolOf(obj);
    return pool ? pool->UseOf(obj) : 0;
}

void EngineObjectPool::RecycleAfter(SceneObject& obj, float delayTime) {
    // Remembers the present use. If use 7 is given back and the copy goes out again as use 8, the
    // numbers differ and the late call leaves it alone. An object without a pool has 0 both times
    // and is destroyed.
    if (auto* instance = Instance())
        instance->StartRoutine(RecycleLater(&obj, UseOf(obj), delayTime));
}

Routine EngineObjectPool::RecycleLater(Ref<SceneObject> obj, int use, float delayTime) {
    co_await Seconds(delayTime);
    // The object may have gone during the wait, so the reference is tested before the use is
    // looked up.
    if (obj && UseOf(*obj) == use)
        Recycle(*obj);
}

void EngineObjectPool::RecycleAll(const SceneObject& original) {
    for (SceneObject* obj : GetSpawned(original))
        Recycle(*obj);
}

void EngineObjectPool::RecycleAll() {
    for (auto& [id, pool] : Pools())
        for (SceneObject* obj : pool.GetMembers(true))
            pool.Recycle(*obj);
}

std::vector<SceneObject*> EngineObjectPool::GetSpawned(const SceneObject& original) {
    const Pool* pool = FindPool(original);
    return pool ? pool->GetMembers(true) : std::vector<SceneObject*>();
}

std::vector<SceneObject*> EngineObjectPool::GetInactive(const SceneObject& original) {
    const Pool* pool = FindPool(original);
    return pool ? pool->GetMembers(false) : std::vector<SceneObject*>();
}

size_t EngineObjectPool::CountAllInactive() {
    size_t count = 0;
    for (const auto& [id, pool] : Pools())
        count += pool.GetMembers(false).size();
    return count;
}

bool EngineObjectPool::Destroy(std::int32_t originalId) {
    // Out of the map before its copies are destroyed, so a callback that runs meanwhile no longer
    // finds this pool.
    auto pool = Pools().extract(originalId);
    if (pool)
        pool.mapped().Destroy();
    return !pool.empty();
}

bool EngineObjectPool::DestroyPool(const SceneObject& original) { return Destroy(original.InstanceId()); }

bool EngineObjectPool::DestroyPoolFromInstance(const SceneObject& instance) {
    for (const auto& [id, pool] : Pools())
        if (pool.IsMember(instance))
            return Destroy(id);
    return false;
}

void EngineObjectPool::DestroyAll() {
    // The map is emptied first and the loop runs over the old contents, so callbacks cannot
    // disturb it.
    for (auto& [id, pool] : std::exchange(Pools(), {}))
        pool.Destroy();
}

void EngineObjectPool::SingletonAwakened() {
    // On a canvas like the screens', copies keep their size when they move there, and can be seen here.
    if (!Canvas::Of(Object())) {
        Object().Add<Canvas>();
        Object().Add<CanvasScaler>().SetMode(ScaleMode::Expand);
    }
    if (StartupPoolMode == StartupPoolModeEnum::AWAKE)
        CreateStartupPools();
}

void EngineObjectPool::SingletonStarted() {
    if (StartupPoolMode == StartupPoolModeEnum::START)
        CreateStartupPools();
}

void EngineObjectPool::CreateStartupPools() {
    // Entries without an original are skipped, and each pool is made under a Guard of its own.
    for (const auto& [size, original] : StartupPools)
        if (original)
            Guard([&] { CreatePool(*original, size); });
}

void EngineObjectPool::StartupPool::VisitFields(FieldVisitor& fields) {
    fields.Field("size", Size);
    // The stored name differs from the member's; data is matched by "template".
    fields.Field("template", Original);
}

void EngineObjectPool::VisitFields(FieldVisitor& fields) {
    fields.Field("startupPoolMode", StartupPoolMode);
    fields.Field("startupPools", StartupPools);
}

} // namespace Brindle::Pooling
