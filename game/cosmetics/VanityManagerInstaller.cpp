#include "game/cosmetics/VanityManagerInstaller.h"

#include "game/cosmetics/VanityManager.h"
#include "game/model/map/LevelRewardModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/dependency/ServiceLazyResolve.h"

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
    void Parse(const AttrDic& config) override { _cosmetics->ReadTable(config); }

    ResourceType TypeOf(std::string_view resourceName) const override {
        const auto item = _cosmetics->ItemOf(std::string(resourceName));
        if (!item)
            return ResourceType::NONE;
        return item->Id == resourceName ? ResourceType::VANITY_ITEM : ResourceType::VANITY_ITEM_PIECE;
    }

    std::string NameKeyOf(std::string_view resourceName) const override {
        return _cosmetics->NameKeyOf(std::string(resourceName));
    }

    bool ShowInImage(Image& image, ResourceType type, const std::string& resourceName) override {
        const auto item = _cosmetics->ItemOf(resourceName);
        if (!item || TypeOf(resourceName) != type)
            return false;
        item->ShowItemInImage(image, type == ResourceType::VANITY_ITEM_PIECE);
        return true;
    }

    std::vector<std::string> AvatarsUnlockedAt(int level) const override {
        std::vector<std::string> ids;
        for (const auto& avatar : _cosmetics->Config.Avatars)
            if (avatar->UnlockType == VanityItem::UnlockTypes::UnlockByLevel && avatar->UnlockIntValue() <= level)
                ids.push_back(avatar->Id);
        return ids;
    }

    bool Owns(const std::string& itemId) const override {
        return _cosmetics->IsUnlocked(_cosmetics->Config.AllVanityItems.Find(itemId).get());
    }

private:
    Dependency::ServiceLazyResolve<VanityManager> _cosmetics;
};

} // namespace

void VanityManagerInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    BindPlayerSection<VanityManager>(container);
    container.Bind<VanityFeatureStatus>().ToSingle();

    BindConfigSection<VanityCatalog>(container);
    container.Bind<IResourceCatalog>().ToLookup<VanityCatalog>();
    container.Bind<IResourcePictures>().ToLookup<VanityCatalog>();
    container.Bind<IStartingAvatars>().ToLookup<VanityCatalog>();
    container.Bind<IOwnedCosmetics>().ToLookup<VanityCatalog>();
}

} // namespace Lexmoor
