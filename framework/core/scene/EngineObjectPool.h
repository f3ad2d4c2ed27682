#pragma once

// Keeps copies of objects that come and go all the time, such as effects:
//
//     SceneObject& spark = EngineObjectPool::Spawn(*_spark, &board, position);
//     EngineObjectPool::RecycleAfter(spark, 0.5f);
//
// Idle copies wait switched off below the pool's own object, which survives scene loads.

#include "framework/Forward.h"

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

#include <map>
#include <vector>

namespace Brindle::Pooling {

/// A component on a copy that wants to know when the copy is handed out and given back.
class IEngineRecyclable {
public:
    virtual ~IEngineRecyclable() = default;

    virtual void OnSpawn() = 0;
    virtual void OnRecycle() = 0;
};

class EngineObjectPool : public Component {
public:
    /// Makes copies until there are `initialPoolSize`, in use or not.
    static void CreatePool(const SceneObject& original, int initialPoolSize);

    /// An active copy, the one given back last if there is any. The position is relative to `parent`.
    static SceneObject& Spawn(const SceneObject& original, SceneObject* parent = nullptr, Vector3 position = {},
                              float angle = 0);
    /// Destroys what no pool has made.
    static void Recycle(SceneObject& obj);
    /// Does nothing when the copy was given back or spawned again meanwhile.
    static void RecycleAfter(SceneObject& obj, float delayTime);
    static void RecycleAll(const SceneObject& original);

    static bool IsSpawned(const SceneObject& obj);
    static std::vector<SceneObject*> GetSpawned(const SceneObject& original);
    static std::vector<SceneObject*> GetInactive(const SceneObject& original);

    /// Destroys the copies, also those in use.
    static void DestroyPool(const SceneObject& original);

private:
    struct Copy {
        Ref<SceneObject> object;
        bool isSpawned = false;
        /// Tells one use of the copy from the next.
        int use = 0;
    };
    struct Pool {
        Ref<SceneObject> holder;
        Vector3 scale;
        int lastNumber = 0;
        /// The one that was given back last comes last.
        std::vector<Copy> copies;
    };

    static EngineObjectPool& Instance();
    static std::vector<SceneObject*> GetCopies(const SceneObject& original, bool isSpawned);
    static Routine RecycleLater(Ref<SceneObject> obj, int use, float delayTime);
    static void AddCopy(Pool& pool, const SceneObject& original);
    static void SwitchOff(const Pool& pool, SceneObject& obj);

    Pool& PoolOf(const SceneObject& original);
    /// The pool that made the copy, and the copy's place in it; none for other objects.
    std::pair<Pool*, Copy*> Find(const SceneObject& obj);

    /// By the original's instance id.
    std::map<std::int32_t, Pool> _pools;
};

} // namespace Brindle::Pooling
