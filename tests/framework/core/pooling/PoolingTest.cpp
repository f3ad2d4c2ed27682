/*
 * Covers pools that hand out used objects again: ObjectPool for any type or for one, the helpers
 * that accept a missing pool, list and object pools with counts, and PooledArray. Identity is
 * checked through raw addresses, and Bullet counts its callbacks to show how often it came and
 * went.
 */
#include "framework/core/pooling/ObjectPool.h"
#include "framework/core/pooling/PooledArray.h"

#include <gtest/gtest.h>

#include <set>
#include <string>

using namespace Brindle;
using namespace Brindle::Pooling;

namespace {

struct Bullet : IRecyclable {
    explicit Bullet(int caliber = 9) : caliber(caliber) {}

    int caliber;
    int spawned = 0;
    int recycled = 0;
    ObjectPool<>* home = nullptr;
    void OnSpawn(ObjectPool<>* pool) override {
        ++spawned;
        home = pool;
    }
    void OnRecycle(ObjectPool<>*) override { ++recycled; }
};

} // namespace

TEST(ObjectPool, HandsOutWhatCameBackLast) {
    ObjectPool<> pool;
    auto first = pool.Spawn<Bullet>();
    auto second = pool.Spawn<Bullet>();
    Bullet* last = second.get();
    pool.Recycle(std::move(first));
    pool.Recycle(std::move(second));
    // The pointer was moved from by the line before and is null now. Recycling it must neither
    // count again nor put a second entry into the pool.
    pool.Recycle(std::move(second));
    const auto again = pool.Spawn<Bullet>();
    EXPECT_EQ(again.get(), last);
    EXPECT_EQ(again->spawned, 2);
    EXPECT_EQ(again->recycled, 1);
    EXPECT_EQ(again->home, &pool);
    // The last one is still held by `again`, so another bullet has to come out.
    EXPECT_NE(pool.Spawn<Bullet>().get(), last);
}

TEST(ObjectPool, AsksTheFallbackOnlyWhenNoneIsIdle) {
    ObjectPool<> pool;
    const auto fallback = [] { return std::make_unique<Bullet>(45); };
    pool.Recycle(pool.Spawn<Bullet>());
    // The idle bullet keeps its caliber of 9. It is destroyed with this statement and not
    // recycled, so the next Spawn finds the pool empty and asks the fallback for 45.
    EXPECT_EQ(pool.Spawn<Bullet>(fallback)->caliber, 9);
    EXPECT_EQ(pool.Spawn<Bullet>(fallback)->caliber, 45);
    EXPECT_EQ(pool.Spawn<Bullet>([] { return nullptr; }), nullptr);
}

TEST(ObjectPool, MayBeMissing) {
    ObjectPool<> pool;
    // Without a pool the bullet is still made and told of its spawn, with null as its home.
    for (ObjectPool<>* given : {&pool, static_cast<ObjectPool<>*>(nullptr)}) {
        auto bullet = ObjectPoolUtils::Spawn<Bullet>(given);
        EXPECT_EQ(bullet->spawned, 1);
        EXPECT_EQ(bullet->home, given);
        ObjectPoolUtils::Recycle(given, std::move(bullet));
    }
    EXPECT_EQ(pool.Spawn<Bullet>()->recycled, 1);
}

TEST(ObjectPool, EmptiesListsUnlessItIsForOneType) {
    std::string calls;
    // A pool for one type leaves cleaning to its callbacks, so the list keeps its 3 elements
    // through recycling. The pool for any type empties it.
    ObjectPool<std::vector<int>> pool([] { return std::make_unique<std::vector<int>>(3); },
                                      [&](auto& list) { calls += "spawn" + std::to_string(list.size()); },
                                      [&](auto& list) { calls += " recycle" + std::to_string(list.size()) + " "; });
    pool.Recycle(pool.Spawn());
    pool.Spawn();
    EXPECT_EQ(calls, "spawn3 recycle3 spawn3");

    ObjectPool<> anyType;
    anyType.Recycle(std::make_unique<std::vector<int>>(3));
    EXPECT_TRUE(anyType.Spawn<std::vector<int>>()->empty());
}

TEST(ObjectPool, IdleObjectsMayUseItAsTheyGo) {
    struct Ship : IRecyclable {
        // Calls back into the pool while the pool is destroying this ship, once during Clear and
        // once in the pool's own destructor, so both must bear being entered again.
        ~Ship() override { Home->Recycle(Home->Spawn<std::string>()); }
        void OnSpawn(ObjectPool<>* pool) override { Home = pool; }
        void OnRecycle(ObjectPool<>*) override {}
        ObjectPool<>* Home = nullptr;
    };
    ObjectPool<> pool;
    for (int i = 0; i < 2; ++i) { // the second one is left to the pool's end
        pool.Recycle(pool.Spawn<Ship>());
        if (i == 0)
            pool.Clear();
    }
}

TEST(EngineCopyListPool, KeepsMemoryOnceHoweverOftenAListIsReleased) {
    using Pool = EngineCopyListPool<long>;
    std::vector<long> list(100);
    const long* memory = list.data();
    Pool::Release(std::move(list));
    // The list gave its memory away in the first call. Were the memory kept twice, the two lists
    // below would share it.
    Pool::Release(std::move(list));
    auto first = Pool::Get(), second = Pool::Get();
    EXPECT_TRUE(first.empty());
    EXPECT_EQ(first.data(), memory);
    EXPECT_NE(second.data(), memory);
}

TEST(PooledArray, IsASnapshotOfItsCollection) {
    std::set<int> listeners{1, 2, 3};
    // Erasing the current element would break a loop over the set itself; the array holds its own
    // copy.
    for (const int listener : PooledArray(listeners))
        listeners.erase(listener);
    EXPECT_TRUE(listeners.empty());
    const PooledArray<int> array(std::vector{4, 5});
    EXPECT_EQ(array.Count(), 2u);
    EXPECT_EQ(array[1], 5);
    EXPECT_THROW(array[2], ArgumentOutOfRangeException);
}

TEST(EngineCopyObjectPool, CountsWhatItMadeAndWhatIsOut) {
    Brindle::Pooling::EngineCopyObjectPool<int> pool([](int& uses) { ++uses; });
    auto first = pool.Get(), second = pool.Get();
    pool.Release(std::move(first));
    EXPECT_EQ(pool.CountActive(), 1);
    // Reuses the released object, whose count goes from 1 to 2, so CountAll stays at 2.
    EXPECT_EQ(*pool.Get(), 2);
    EXPECT_EQ(pool.CountAll(), 2);
}
