#pragma once

// Keeps copies of objects that come and go all the time, such as effects:
//
//     SceneObject& spark = EngineObjectPool::Spawn(*_spark, &board, position);
//     EngineObjectPool::RecycleAfter(spark, 0.5f);
//
// There is a pool for each original. A scene that holds this component may list pools to be made when it is loaded.

#include "framework/extensions/SceneSingleton.h"
#include "framework/objects/Pool.h"

namespace Brindle::Pooling {

class EngineObjectPool : public EngineExtensions::SceneSingleton<EngineObjectPool> {
public:
    /// Makes copies until there are `initialPoolSize`, in use or not. `destroyed` hears of every copy that goes along
    /// with the pool; a pool that is there already keeps its own.
    static void CreatePool(SceneObject& original, int initialPoolSize = 0, Pool::DestroyedCallback destroyed = {});
    static bool IsPoolCreated(const SceneObject& original) { return FindPool(original); }

    /// An active copy, the one given back last if there is any. The position is relative to `parent`.
    static SceneObject& Spawn(SceneObject& original, SceneObject* parent = nullptr, Vector3 position = {},
                              float angle = 0);

    /// Destroys what no pool has made.
    static void Recycle(SceneObject& obj);
    /// Does nothing when the copy was given back or spawned again meanwhile.
    static void RecycleAfter(SceneObject& obj, float delayTime);
    static void RecycleAll(const SceneObject& original);
    static void RecycleAll();

    static bool IsSpawned(const SceneObject& obj) { return UseOf(obj) != 0; }
    static bool IsInPoolAndInactive(const SceneObject& obj) { return FindPoolOf(obj) && !IsSpawned(obj); }
    static std::vector<SceneObject*> GetSpawned(const SceneObject& original);
    static std::vector<SceneObject*> GetInactive(const SceneObject& original);
    static size_t CountSpawned(const SceneObject& original) { return GetSpawned(original).size(); }
    static size_t CountInactive(const SceneObject& original) { return GetInactive(original).size(); }
    static size_t CountAllInactive();

    // With all copies, also those in use. False when there is no such pool.
    static bool DestroyPool(const SceneObject& original);
    static bool DestroyPoolFromInstance(const SceneObject& instance);
    static void DestroyAll();

    enum class StartupPoolModeEnum { AWAKE, START };
    struct StartupPool {
        int Size = 0;
        Ref<SceneObject> Original;

        void VisitFields(FieldVisitor& fields);
    };
    StartupPoolModeEnum StartupPoolMode = StartupPoolModeEnum::AWAKE;
    std::vector<StartupPool> StartupPools;

    void VisitFields(FieldVisitor& fields) override;

protected:
    void SingletonAwakened() override;
    void SingletonStarted() override;
    void SingletonDestroyed() override { Pools().clear(); }

private:
    /// By the original's instance id.
    static std::map<std::int32_t, Pool>& Pools();
    static Pool* FindPool(const SceneObject& original);
    static Pool* FindPoolOf(const SceneObject& copy);
    static int UseOf(const SceneObject& obj);
    static bool Destroy(std::int32_t originalId);
    static Routine RecycleLater(Ref<SceneObject> obj, int use, float delayTime);
    void CreateStartupPools();
};
ENUM_NAMES(EngineObjectPool::StartupPoolModeEnum, AWAKE, START)

} // namespace Brindle::Pooling
