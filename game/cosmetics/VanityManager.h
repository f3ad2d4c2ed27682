#pragma once

#include "game/cosmetics/VanityPlayerData.h"
#include "game/cosmetics/config/VanityConfig.h"

#include "framework/dependency/IInjectable.h"

namespace Lexmoor {

/// The cosmetics: which there are, which the player owns and wears.
class VanityManager : public Object {
public:
    // Never none: where the table lacks the item, one without pictures and colours stands in.
    std::shared_ptr<const CustomTile> ActiveTile();
    std::shared_ptr<const CustomBackground> ActiveBackground();
    std::shared_ptr<const CustomWheel> ActiveWheel();
    std::shared_ptr<const CustomAvatar> ActiveAvatar();
    std::shared_ptr<const CustomCostumePiggy> ActiveCostumePiggy();
    std::shared_ptr<const CustomCostumeSquirrel> ActiveCostumeSquirrel();
    std::shared_ptr<const CustomCostumeRediz> ActiveCostumeRediz();

    bool IsUnlocked(const VanityItem* item) const;
    void ActivateItem(const VanityItem& item);
    std::string AvatarRewardText() const;

    /// Both are empty until the game's data is loaded.
    VanityConfig Config;
    VanityPlayerData PlayerData;

    Event<const VanityItem&> ItemActivated;
    Event<const VanityItem&> ItemUnlocked;
};

} // namespace Lexmoor
