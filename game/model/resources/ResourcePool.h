#pragma once

// Amounts by resource name, in the order they were added: a balance, a cost, a reward.
//
//     const ResourcePool reward{{"gold", 250}, {"hint_power_up", 2}};
//     for (const auto& [name, amount] : reward) ...
//
// No entry holds 0. The player's own pool is changed through LXResourcesUtils.h, which reports to analytics.

#include "game/model/resources/ResourceType.h"

#include "engine/base/Event.h"
#include "engine/base/Exception.h"

#include <cstdint>
#include <initializer_list>
#include <vector>

namespace Lexmoor {

ENGINE_EXCEPTION(ResourceException, Exception);

class ResourcePool {
public:
    struct Entry {
        std::string Name;
        std::int64_t Amount = 0;

        bool operator==(const Entry&) const = default;
    };

    ResourcePool() = default;
    ResourcePool(std::initializer_list<Entry> entries);
    ResourcePool(ResourceType type, std::int64_t amount);
    /// A copy has no listeners: sums and trials with the player's balance are nobody's news.
    ResourcePool(const ResourcePool& other);
    /// Takes the entries without a word; the listeners stay.
    ResourcePool& operator=(const ResourcePool& other);

    ResourcePool Clone() const { return *this; }
    /// Takes the entries and raises `Modified`.
    void CopyResources(const ResourcePool& other);

    Event<> Modified;
    /// With the name and the size of the change, which is positive for `Spend`, too.
    Event<const std::string&, std::int64_t> Gain;
    Event<const std::string&, std::int64_t> Spend;

    // What is absent reads as 0.
    std::int64_t Get(std::string_view resource) const;
    std::int64_t Get(ResourceType type) const;
    std::int64_t operator[](std::string_view resource) const { return Get(resource); }
    bool ContainsKey(std::string_view name) const { return Get(name) != 0; }
    int Count() const { return static_cast<int>(_entries.size()); }
    bool IsEmpty() const { return _entries.empty(); }
    /// Every amount is 1.
    bool IsUnit() const;

    // Of an empty pool: no name and 0. Among equals the first counts.
    Entry FirstElement() const;
    Entry MaxPair() const;
    Entry MinPair() const;

    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }

    /// Everything in `other` is here, with the same amount.
    bool ContainsSameResources(const ResourcePool& other) const;
    static bool HaveEqualContent(const ResourcePool& rp1, const ResourcePool& rp2);
    bool operator==(const ResourcePool& other) const { return HaveEqualContent(*this, other); }
    std::string ToString() const;

    /// A negative amount is a `ResourceException`. Writing 0 raises no `Spend`.
    void Set(std::string_view resource, std::int64_t value);
    /// Has no lower bound. Sums and products stop at the ends of the 64-bit range.
    void Add(std::string_view key, std::int64_t value);
    void Multiply(std::string_view key, std::int64_t value);
    void Multiply(std::string_view key, int value) { Multiply(key, std::int64_t{value}); }
    /// Halves go to the even neighbour.
    void Multiply(std::string_view key, double value);

    // Name by name of `b`.
    void Add(const ResourcePool& b);
    void Substract(const ResourcePool& b);
    bool CanSubstract(const ResourcePool& b) const;
    void Multiply(const ResourcePool& b);
    /// Rounds down.
    void Divide(const ResourcePool& b);
    void Assign(const ResourcePool& b);
    void Min(const ResourcePool& b);
    void Max(const ResourcePool& b);

    // With every amount of this pool.
    void Add(std::int64_t b);
    void Substract(std::int64_t b) { Add(-b); }
    bool CanSubstract(std::int64_t b) const;
    void Multiply(std::int64_t b);
    void Multiply(int b) { Multiply(std::int64_t{b}); }
    void Multiply(double b);
    void Divide(std::int64_t b);
    void Assign(std::int64_t b);
    void Min(std::int64_t b);
    void Max(std::int64_t b);

    // New pools, with a pool or a number.
    ResourcePool operator+(const auto& b) const {
        return Changed([&](ResourcePool& pool) { pool.Add(b); });
    }
    ResourcePool operator-(const auto& b) const {
        return Changed([&](ResourcePool& pool) { pool.Substract(b); });
    }
    ResourcePool operator*(const auto& b) const {
        return Changed([&](ResourcePool& pool) { pool.Multiply(b); });
    }
    ResourcePool operator/(const auto& b) const {
        return Changed([&](ResourcePool& pool) { pool.Divide(b); });
    }
    static ResourcePool Min(const ResourcePool& a, const auto& b) {
        return a.Changed([&](ResourcePool& pool) { pool.Min(b); });
    }
    static ResourcePool Max(const ResourcePool& a, const auto& b) {
        return a.Changed([&](ResourcePool& pool) { pool.Max(b); });
    }
    /// What `baseResources` lacks to pay `resources`.
    static ResourcePool Missing(const ResourcePool& baseResources, const ResourcePool& resources);

private:
    ResourcePool Changed(const auto& change) const {
        ResourcePool pool = *this;
        change(pool);
        return pool;
    }
    /// A copy to walk while the pool changes.
    std::vector<Entry> Snapshot() const { return _entries; }

    std::vector<Entry> _entries;
};

/// A pool's stored form: {"gold": 250, "hint_power_up": 2}.
class ResourcePoolParser {
public:
    /// What is no dictionary is an empty pool; a negative amount is a `ResourceException`.
    static ResourcePool Parse(const Attr& data);
    static ResourcePool ParsePool(const AttrDic& data);
    /// For what stands in no row of its own, such as a global: one that can't be read is logged, and empty.
    static ResourcePool TryParse(const Attr& data);
    static AttrDic Serialize(const ResourcePool& pool);
    static AttrDic SerializePool(const ResourcePool& pool);
};

/// Owns the player's balance.
class IPlayerResources {
public:
    virtual ~IPlayerResources() = default;
    virtual ResourcePool& Resources() = 0;
    virtual const ResourcePool& Resources() const = 0;
};

} // namespace Lexmoor
