/*
 * Binds the cosmetics and answers the other floors' questions about them. VanityCatalog keeps no
 * state: its methods look up VanityManager on every call, so the answers follow the current table
 * and player data. As a configuration section it also passes the configuration on to ReadTable,
 * which fills what the other methods read.
 */
#include "game/cosmetics/VanityManagerInstaller.h"

#include "game/cosmetics/VanityManager.h"
#include "game/model/map/LevelRewardModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

/// What the floors below ask about cosmetics, and tell them.
class VanityCatalog : public Object,
                      public IConfigSection,
                      public IResourceCatalog,
                      public IResourcePictures,
                      public IStartingAvatars,
                      public IOwnedCosmetics {
public:
    void Parse(const AttrDic& config) override { Service<VanityManager>().ReadTable(config); }

    ResourceType TypeOf(std::string_view resourceName) const override {
        const auto item = Service<VanityManager>().ItemOf(std::string(resourceName));
        if (!item)
            return ResourceType::NONE;
        // ItemOf finds an item by its own id or by its piece's name; if the name isn't the id, it
        // was the piece.
        return item->Id == resourceName ? ResourceType::VANITY_ITEM : ResourceType::VANITY_ITEM_PIECE;
    }

    std::string NameKeyOf(std::string_view resourceName) const override {
        return Service<VanityManager>().NameKeyOf(std::string(resourceName));
    }

    bool ShowInImage(Image& image, ResourceType type, const std::string& resourceName) override {
        const auto item = Service<VanityManager>().ItemOf(resourceName);
        // Refuses a type that doesn't fit the name, such as VANITY_ITEM with a piece's name.
        if (!item || TypeOf(resourceName) != type)
            return false;
        ShowVanityItem(*item, image, type == ResourceType::VANITY_ITEM_PIECE);
        return true;
    }

    std::vector<std::string> AvatarsUnlockedAt(int level) const override {
        std::vector<std::string> ids;
        // Lower levels are included: at level 7, avatars for 3 and 7 are listed and one for 10
        // isn't.
        for (const auto& avatar : Service<VanityManager>().Config.Avatars)
            if (avatar->UnlockType == VanityItem::UnlockTypes::UnlockByLevel && avatar->UnlockIntValue() <= level)
                ids.push_back(avatar->Id);
        return ids;
    }

    bool Owns(const std::string& itemId) const override {
        const auto& looks = Service<VanityManager>();
        // An unknown id finds null, which IsUnlocked answers with false.
        return looks.IsUnlocked(looks.Config.AllVanityItems.Find(itemId).get());
    }
};

} // namespace

void VanityManagerInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    BindPlayerSection<VanityManager>(container);
    container.Bind<VanityFeatureStatus>().ToSingle();

    BindConfigSection<VanityCatalog>(container);
    // These interfaces resolve through the VanityCatalog binding above.
    container.Bind<IResourceCatalog>().ToLookup<VanityCatalog>();
    container.Bind<IResourcePictures>().ToLookup<VanityCatalog>();
    container.Bind<IStartingAvatars>().ToLookup<VanityCatalog>();
    container.Bind<IOwnedCosmetics>().ToLookup<VanityCatalog>();
}

} // namespace Lexmoor
