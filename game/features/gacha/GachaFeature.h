#pragma once

// Draws. A pool lies in a reward under its id, with the number of draws as its amount, and is replaced by pieces of
// cosmetic items before the reward is shown or given. The table "feature_gacha".

#include "game/contracts/features/Features.h"
#include "game/features/core/Feature.h"
#include "game/model/resources/ResourcePool.h"

#include <set>

namespace Lexmoor {

class PlayerModel;
class VanityItem;
class VanityManager;

class GachaFeature : public Feature, public IGachaFeature, public IResourceCatalog {
public:
    struct PoolEntry {
        std::string ItemId;
        int Weight = 0;
        /// For a player who has the item, or all of its pieces.
        ResourcePool AltReward;

        std::string PieceId() const;
    };
    /// An entry on offer now.
    struct Candidate {
        PoolEntry Entry;
        bool IsUnlocked = false;
        std::int64_t MissingPieces = 0;
    };

    /// Logs an unknown pool.
    std::vector<Candidate> GetCandidates(const std::string& poolId) const;
    /// `rolledResources` is what the same reward has brought already: no item gets more pieces than it lacks.
    ResourcePool Roll(const std::string& poolId, std::int64_t amount, const ResourcePool& rolledResources) const;

    std::string ConfigTableName() const override { return "feature_gacha"; }
    bool IsActive() const override { return Feature::IsActive(); }
    /// Of a locked feature nothing is drawn: each draw gives what stands in its piece's place.
    void PrepareResourcePool(ResourcePool& resources) override;
    void ReplaceSparePieces(ResourcePool& resources) override;
    void ShowEntries(const ResourcePool& reward) override;
    ResourceType TypeOf(std::string_view resourceName) const override;
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;

private:
    const PoolEntry* EntryOfPiece(std::string_view piece) const;

    VanityManager* _vanity = nullptr;
    PlayerModel* _player = nullptr;

    std::set<std::string, std::less<>> _poolIds;
    std::map<std::string, std::vector<PoolEntry>> _pools;
};

} // namespace Lexmoor
