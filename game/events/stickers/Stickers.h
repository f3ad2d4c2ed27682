#pragma once

// The postcards that the player's stars open, one after the other. Stars are never spent on them.

#include "game/model/Sections.h"
#include "game/model/resources/ResourcePool.h"

#include "framework/dependency/IInjectable.h"

#include <string>
#include <vector>

namespace Brindle::AssetBundlesClient {
class AssetBundleManager;
}

namespace Lexmoor {

struct StickerModel {
    std::string Id;
    /// The stars that the player must have.
    int Cost = 0;
    ResourcePool Reward;
    /// The postcard's picture.
    std::string TextureId;

    // Keys of its texts.
    std::string Title() const { return Description() + "_title"; }
    std::string Description() const { return "curiosity_" + Id; }
};

class StickersModelCollection : public Object, public IConfigSection, public Dependency::IInjectable {
public:
    /// In the order in which they open.
    const std::vector<StickerModel>& StickersCollection() const { return _stickers; }

    void Parse(const AttrDic& config) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    AssetBundlesClient::AssetBundleManager* _bundles = nullptr;
    std::vector<StickerModel> _stickers;
};

enum class StickerState { Locked, Ready, Unlocked };

bool IsStickerReadyToUnlock(const PlayerModel& player, const StickerModel& sticker);
/// Only the next one can be ready.
StickerState StateOfSticker(const PlayerModel& player, const StickerModel& sticker, int index);

} // namespace Lexmoor
