/*
 * Keeps amounts by name in a vector that is searched from the front, and tells listeners what
 * changed. Apart from copying, a change goes through Add, which moves an amount by a difference,
 * or Set, which refuses negatives and turns a positive target into a difference for Add.
 * Arithmetic with a pool or a number walks a snapshot and calls these name by name, so an
 * exception halfway leaves the earlier entries changed. The parser builds pools from stored
 * dictionaries through the same Set.
 */
#include "game/model/resources/ResourcePool.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/IReadFollower.h"

namespace Lexmoor {
namespace {

constexpr std::int64_t kMost = std::numeric_limits<std::int64_t>::max();

/// Symmetric, so that every amount can be negated.
std::int64_t Limited(long double amount) {
    // Compared with >= because kMost may round up to 2^63 as a floating-point number, which the
    // cast could not hold. The lower end is -kMost, one above the type's minimum.
    return amount >= kMost ? kMost : amount <= -kMost ? -kMost : static_cast<std::int64_t>(amount);
}

std::int64_t Sum(std::int64_t a, std::int64_t b) { return Limited(static_cast<long double>(a) + b); }

std::int64_t Quotient(std::int64_t amount, std::int64_t divisor) {
    // Dividing an integer by 0 is undefined, so it is caught first. The remainder is cut off: 7 by
    // 2 gives 3, and 1 by 2 gives 0, with which Set drops the entry.
    if (divisor == 0)
        throw ResourceException("Can't divide by 0");
    return amount / divisor;
}

} // namespace

ResourcePool::ResourcePool(std::initializer_list<Entry> entries) {
    for (const auto& [name, amount] : entries)
        Add(name, amount);
}

ResourcePool::ResourcePool(ResourceType type, std::int64_t amount) {
    Add(LXResourcesUtils::ResourceTypeToName(type), amount);
}

ResourcePool::ResourcePool(const ResourcePool& other) : _entries(other._entries) {}

ResourcePool& ResourcePool::operator=(const ResourcePool& other) {
    _entries = other._entries;
    return *this;
}

void ResourcePool::CopyResources(const ResourcePool& other) {
    *this = other;
    // The assignment raises nothing, so listeners are told here, once, and without Gain or Spend
    // for the differences.
    Modified();
}

std::int64_t ResourcePool::Get(std::string_view resource) const {
    const auto entry = std::ranges::find(_entries, resource, &Entry::Name);
    return entry == _entries.end() ? 0 : entry->Amount;
}

std::int64_t ResourcePool::Get(ResourceType type) const { return Get(LXResourcesUtils::ResourceTypeToName(type)); }

bool ResourcePool::IsUnit() const {
    return std::ranges::all_of(_entries, [](const Entry& entry) { return entry.Amount == 1; });
}

ResourcePool::Entry ResourcePool::FirstElement() const { return IsEmpty() ? Entry() : _entries.front(); }

ResourcePool::Entry ResourcePool::MaxPair() const {
    return IsEmpty() ? Entry() : *std::ranges::max_element(_entries, {}, &Entry::Amount);
}

ResourcePool::Entry ResourcePool::MinPair() const {
    return IsEmpty() ? Entry() : *std::ranges::min_element(_entries, {}, &Entry::Amount);
}

bool ResourcePool::ContainsSameResources(const ResourcePool& other) const {
    return std::ranges::all_of(other, [this](const Entry& entry) { return Get(entry.Name) == entry.Amount; });
}

bool ResourcePool::HaveEqualContent(const ResourcePool& rp1, const ResourcePool& rp2) {
    // Order plays no part: names are unique, so equal counts and every entry of rp2 found in rp1
    // leave no room for a difference.
    return rp1.Count() == rp2.Count() && rp1.ContainsSameResources(rp2);
}

std::string ResourcePool::ToString() const {
    std::string text = "[ResourcePool";
    const char* separator = ": ";
    for (const auto& [name, amount] : _entries)
        text += std::exchange(separator, ", ") + name + "=" + std::to_string(amount);
    return text + "]";
}

void ResourcePool::Set(std::string_view resource, std::int64_t value) {
    if (value < 0)
        throw ResourceException("Value can't be negative");
    // With 250 held, a target of 100 becomes Add of -150 and raises Spend with 150. A target equal
    // to the amount held becomes 0, for which Add returns without an event.
    if (value > 0)
        return Add(resource, Sum(value, -Get(resource)));
    if (const auto entry = std::ranges::find(_entries, resource, &Entry::Name); entry != _entries.end())
        _entries.erase(entry);
    Modified();
}

void ResourcePool::Add(std::string_view key, std::int64_t value) {
    const std::string name(key); // the key may be an entry's own
    auto entry = std::ranges::find(_entries, name, &Entry::Name);
    if (entry == _entries.end())
        entry = _entries.insert(entry, {name, 0});
    else if (value == 0)
        return;

    entry->Amount = Sum(entry->Amount, value);
    if (entry->Amount == 0)
        _entries.erase(entry);
    // The entry is settled before the events, so listeners read the new amount; the iterator is
    // not used afterwards, since a listener may change the pool. Limited keeps the negation below
    // from overflowing at the lowest 64-bit value.
    if (value > 0)
        Gain(name, value);
    else if (value < 0)
        Spend(name, -Limited(value));
    Modified();
}

void ResourcePool::Multiply(std::string_view key, std::int64_t value) {
    if (ContainsKey(key))
        Set(key, Limited(static_cast<long double>(Get(key)) * value));
}

void ResourcePool::Multiply(std::string_view key, double value) {
    // In the default rounding mode 5 times 0.5 becomes 2 and 7 times 0.5 becomes 4. NaN would fail
    // both comparisons in Limited and reach a cast that is undefined for it.
    if (ContainsKey(key) && !std::isnan(value))
        Set(key, Limited(std::nearbyint(static_cast<double>(Get(key)) * value)));
}

void ResourcePool::Add(const ResourcePool& b) {
    // The snapshot lets `b` be this very pool, whose entries Add may insert or erase during the
    // walk.
    for (const auto& [name, amount] : b.Snapshot())
        Add(name, amount);
}

void ResourcePool::Substract(const ResourcePool& b) {
    for (const auto& [name, amount] : b.Snapshot())
        Add(name, -amount);
}

bool ResourcePool::CanSubstract(const ResourcePool& b) const { return Missing(*this, b).IsEmpty(); }

// Names that `b` lacks keep their amount; they are not multiplied by 0.
void ResourcePool::Multiply(const ResourcePool& b) {
    for (const auto& [name, amount] : b.Snapshot())
        if (amount != 1)
            Multiply(name, amount);
}

void ResourcePool::Divide(const ResourcePool& b) {
    for (const auto& [name, amount] : b.Snapshot())
        if (ContainsKey(name))
            Set(name, Quotient(Get(name), amount));
}

void ResourcePool::Assign(const ResourcePool& b) {
    for (const auto& [name, amount] : b.Snapshot())
        if (amount != Get(name))
            Set(name, amount);
}

void ResourcePool::Min(const ResourcePool& b) {
    for (const auto& [name, amount] : b.Snapshot())
        if (amount < Get(name))
            Set(name, amount);
}

// A name absent here reads as 0, so a positive amount in `b` adds it, while Min leaves it absent.
void ResourcePool::Max(const ResourcePool& b) {
    for (const auto& [name, amount] : b.Snapshot())
        if (amount > Get(name))
            Set(name, amount);
}

void ResourcePool::Add(std::int64_t b) {
    for (const Entry& entry : Snapshot())
        Add(entry.Name, b);
}

// The smallest amount decides: {gold 5, star 2} can give 2 of each, but not 3.
bool ResourcePool::CanSubstract(std::int64_t b) const { return IsEmpty() || MinPair().Amount >= b; }

void ResourcePool::Multiply(std::int64_t b) {
    if (b != 1)
        for (const Entry& entry : Snapshot())
            Multiply(entry.Name, b);
}

void ResourcePool::Multiply(double b) {
    if (b != 1)
        for (const Entry& entry : Snapshot())
            Multiply(entry.Name, b);
}

void ResourcePool::Divide(std::int64_t b) {
    if (b != 1)
        for (const auto& [name, amount] : Snapshot())
            Set(name, Quotient(amount, b));
}

void ResourcePool::Assign(std::int64_t b) {
    for (const auto& [name, amount] : Snapshot())
        if (amount != b)
            Set(name, b);
}

void ResourcePool::Min(std::int64_t b) {
    for (const auto& [name, amount] : Snapshot())
        if (amount > b)
            Set(name, b);
}

void ResourcePool::Max(std::int64_t b) {
    for (const auto& [name, amount] : Snapshot())
        if (amount < b)
            Set(name, b);
}

ResourcePool ResourcePool::Missing(const ResourcePool& baseResources, const ResourcePool& resources) {
    ResourcePool missing;
    // A cost of 250 gold against 100 held leaves 150 missing. A resource held in full gets no
    // entry, which is why CanSubstract only asks whether the result is empty.
    for (const auto& [name, amount] : resources)
        if (const std::int64_t held = baseResources[name]; amount > held)
            missing.Add(name, Sum(amount, -held));
    return missing;
}

ResourcePool ResourcePoolParser::Parse(const Attr& data) {
    return data.IsDic() ? ParsePool(data.AsDic()) : ResourcePool();
}

ResourcePool ResourcePoolParser::ParsePool(const AttrDic& data) {
    ResourcePool pool;
    for (const auto& [name, amount] : data) {
        pool.Set(name, amount.AsValue().ToLong());
        // An unknown name is only noted, and only while a follower is set; its amount stays in the
        // pool either way.
        if (IReadFollower::Current && LXResourcesUtils::ResourceNameToType(name) == ResourceType::NONE)
            NoteMisread(name, "resource");
    }
    return pool;
}

ResourcePool ResourcePoolParser::TryParse(const Attr& data) {
    // Other exception types pass through. The result is empty even if some entries were read
    // before the bad one.
    try {
        return Parse(data);
    } catch (const ResourceException& error) {
        Log::e("An amount can't be read: " + data.ToString() + ": " + error.what());
        return {};
    }
}

AttrDic ResourcePoolParser::Serialize(const ResourcePool& pool) { return SerializePool(pool); }

AttrDic ResourcePoolParser::SerializePool(const ResourcePool& pool) {
    AttrDic data;
    for (const auto& [name, amount] : pool)
        data.SetValue(name, amount);
    return data;
}

} // namespace Lexmoor
