/*
 * Turns the pool ids in a reward into pieces of cosmetic items, or into what stands in for them.
 * `SetConfig` loads the pools, `GetCandidates` picks the entries on offer, and `Roll` draws among
 * these by weight. `PrepareResourcePool` does this for a whole reward, while `ReplaceSparePieces`
 * goes over pieces that are already in one and swaps those beyond the player's need. Both build a
 * new pool of resources and assign it at the end, since they iterate over the one they replace.
 */
#include "game/features/gacha/GachaFeature.h"

#include "game/cosmetics/VanityManager.h"
#include "game/features/gacha/GachaPoolPopup.h"
#include "game/model/config/Lots.h"
#include "game/model/config/TableRows.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"

namespace Lexmoor {
namespace {

constexpr std::int64_t kMostDraws = 10'000;

} // namespace

std::string GachaFeature::PoolEntry::PieceId() const { return ItemId + VanityItem::kPieceSuffix; }

void GachaFeature::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_vanity);
    injector.Required(_player);
    Feature::InjectMembers(injector);
}

void GachaFeature::SetConfig(const AttrDic& featureConfig, const AttrDic&) {
    _poolIds.clear();
    _pools.clear();
    for (const Attr& row : featureConfig["pools"].AsList()) {
        const std::string id = row.AsDic().GetValue("name").ToString();
        // Noted before the entries are looked up, so a pool without entries is still recognised as
        // one. `PrepareResourcePool` then takes it out of the reward, and `Roll` logs it and gives
        // nothing.
        _poolIds.insert(id);
        const auto entries = featureConfig.TryGet(id);
        if (!entries) {
            Log::e("Pool " + id + " doesn't have entries");
            continue;
        }
        // The capture creates the pool before any row is read, so a pool whose table has no rows
        // is known, but empty.
        ForEachRow(id, *entries, [&pool = _pools[id]](const AttrDic& entry) {
            // A negative weight becomes 0, which keeps it from lowering the total that the draws
            // and the shown chances are based on.
            pool.push_back({.ItemId = entry.GetValue("item").ToString(),
                            .Weight = std::max(0, entry.GetValue("weight").ToInt()),
                            .AltReward = ResourcePoolParser::Parse(entry["alt_reward"])});
        });
    }
}

ResourceType GachaFeature::TypeOf(std::string_view resourceName) const {
    return _poolIds.contains(resourceName) ? ResourceType::GACHA : ResourceType::NONE;
}

std::vector<GachaFeature::Candidate> GachaFeature::GetCandidates(const std::string& poolId) const {
    std::vector<Candidate> candidates;
    const auto pool = _pools.find(poolId);
    if (pool == _pools.end()) {
        Log::e("Trying to get candidates for non-existant gacha pool " + poolId);
        return candidates;
    }
    for (const PoolEntry& entry : pool->second) {
        const auto item = _vanity->Config.AllVanityItems.Find(entry.ItemId);
        // An item that belongs to a group must be in an active one as well as be active itself.
        if (item && item->IsActive() && (!item->IsGroupMember() || item->IsInActiveGroup()))
            candidates.push_back({.Entry = entry,
                                  .IsUnlocked = _vanity->IsUnlocked(item.get()),
                                  .MissingPieces = item->UnlockIntValue() - _player->Resources().Get(entry.PieceId())});
    }
    return candidates;
}

ResourcePool GachaFeature::Roll(const std::string& poolId, std::int64_t amount,
                                const ResourcePool& rolledResources) const {
    ResourcePool result;
    if (!_pools.contains(poolId)) {
        Log::e("Trying to roll for non-existant gacha pool " + poolId);
        return result;
    }
    // The lots below hold pointers into this vector, so it must not grow or shrink once they are
    // filled.
    auto candidates = GetCandidates(poolId);
    if (candidates.empty()) {
        Log::e("Trying to roll for gacha pool " + poolId + " but there is no valid/live entries");
        for (const PoolEntry& entry : _pools.at(poolId))
            candidates.push_back({.Entry = entry, .IsUnlocked = true}); // as if the player had them all
    }
    if (amount > kMostDraws)
        Log::b("Only " + std::to_string(kMostDraws) + " of " + std::to_string(amount) +
               " draws are made from gacha pool " + poolId);
    Lots<const Candidate*> lots;
    for (const Candidate& each : candidates)
        lots.Add(&each, each.Entry.Weight);
    // Stops at once if all weights are 0, and makes no draw for an amount of 0 or less.
    for (std::int64_t draws = std::min(amount, kMostDraws); draws > 0 && lots.Total() > 0; --draws) {
        const Candidate* drawn = lots.Draw(Random::Shared());
        const std::string piece = drawn->Entry.PieceId();
        // Counts the pieces of this call and those of earlier pools in the reward. If 3 are
        // missing, 1 came from an earlier pool and 1 from this one, the next draw gives a piece (2
        // < 3) and the one after it the alternative reward.
        if (IsUnlocked() && !drawn->IsUnlocked && result[piece] + rolledResources[piece] < drawn->MissingPieces)
            result.Add(piece, 1);
        else
            result.Add(drawn->Entry.AltReward);
    }
    return result;
}

void GachaFeature::PrepareResourcePool(ResourcePool& resources) {
    ResourcePool prepared, rolled;
    for (const auto& [name, amount] : resources) {
        if (!_poolIds.contains(name)) {
            prepared.Add(name, amount);
            continue;
        }
        if (!IsUnlocked())
            Log::e("Gacha Pool " + name + " found in a reward when gacha feature is locked");
        // `rolled` goes in as well as out, so two pools that share an item don't together give
        // more pieces than it lacks.
        rolled.Add(Roll(name, amount, rolled));
    }
    prepared.Add(rolled);
    resources = prepared;
}

void GachaFeature::ReplaceSparePieces(ResourcePool& resources) {
    ResourcePool useful, others;
    for (const auto& [name, amount] : resources) {
        const PoolEntry* entry = EntryOfPiece(name);
        const auto item = entry ? _vanity->Config.AllVanityItems.Find(entry->ItemId) : nullptr;
        // What isn't a piece from a pool, or whose item isn't in the config, stays whole.
        std::int64_t needed = amount;
        // If an item takes 50 pieces, the player has 45 and the reward brings 8, then 5 stay and 3
        // are replaced, each by one alternative reward.
        if (item)
            needed = _vanity->IsUnlocked(item.get())
                         ? 0
                         : std::clamp<std::int64_t>(item->UnlockIntValue() - _player->Resources()[name], 0, amount);
        useful.Add(name, needed);
        // Can only hold if an item was found, so `entry` isn't null here.
        if (needed < amount)
            others.Add(entry->AltReward * (amount - needed));
    }
    useful.Add(others);
    resources = useful;
}

const GachaFeature::PoolEntry* GachaFeature::EntryOfPiece(std::string_view piece) const {
    // If several pools have the item, the first pool in the order of ids decides the alternative
    // reward. The pointer is good until the next `SetConfig`.
    for (const auto& [id, entries] : _pools)
        if (const auto entry = std::ranges::find(entries, piece, &PoolEntry::PieceId); entry != entries.end())
            return &*entry;
    return nullptr;
}

void GachaFeature::ShowEntries(const ResourcePool& reward) {
    for (const auto& [name, amount] : reward)
        if (_poolIds.contains(name))
            GachaPoolEntryListPopupController::Show(name);
}

} // namespace Lexmoor
