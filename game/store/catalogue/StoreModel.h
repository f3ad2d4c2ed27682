#pragma once

// What the shop can sell, as the configuration's table "store_v11" has it. "First" and "last" mean the table's order.

#include "game/contracts/store/Store.h"
#include "game/model/Sections.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/offers/OfferRecords.h"
#include "game/store/catalogue/PlayerCategory.h"
#include "game/store/catalogue/SlotCriteria.h"
#include "game/store/catalogue/StoreVisuals.h"
#include "game/store/offers/OffersModel.h"

#include "framework/dependency/IInjectable.h"
#include "framework/purchase/IPurchaseService.h"

namespace Brindle::AssetBundlesClient {
class AssetBundleManager;
}

namespace Lexmoor {

class StoreModel : public Object,
                   public IStoreModel,
                   public IStoreItemIds,
                   public IConfigSection,
                   public Purchase::IPurchaseProductIdProvider,
                   public Dependency::IInjectable {
public:
    AttrDic Globals;
    std::vector<StoreItem> StoreItems;
    /// What is switched off, or meant for other versions: nobody can buy it, but who has paid for it gets it.
    std::vector<StoreItem> ItemsOffSale;
    /// The items that can be shown.
    std::vector<std::pair<int, std::shared_ptr<BasicStoreDisplayData>>> StoreItemsDisplayData;
    std::vector<std::shared_ptr<const StoreTemplateData>> StoreTemplateDatas;
    std::vector<std::shared_ptr<const TimedOfferPopupDisplayData>> TimedOfferPopupsDisplayData;
    std::vector<std::shared_ptr<const MultiPackPopupData>> MultiPackPopups;
    PlayerCategories Categories;
    /// The coin packs and their like.
    std::vector<int> PackIds;
    OffersModel Offers;
    std::vector<StoreSlotData> SlotDataCollection;

    const StoreItem* FindStoreItem(int itemId) const override;
    const BasicStoreDisplayData* FindDisplayData(int itemId) const override { return DisplayDataOf(itemId).get(); }
    std::shared_ptr<BasicStoreDisplayData> DisplayDataOf(int itemId) const;
    std::string PlayerCategoryText() const override;

    std::shared_ptr<const StoreTemplateData> GetTemplateData(std::string_view id) const;
    /// An unknown id reads as "default"; none without that.
    std::shared_ptr<const TimedOfferPopupDisplayData> GetPopupDisplayData(std::string_view id) const;
    std::shared_ptr<const MultiPackPopupData> GetMultiPackPopup(std::string_view id) const;
    bool IsStorePack(int itemId) const { return std::ranges::count(PackIds, itemId) > 0; }

    std::vector<const StoreItem*> GetStoreItemListWithIapId(std::string_view iapId) const;
    /// Of several items with the product, the one whose offer runs; else the last, which is logged.
    const StoreItem* GetStoreItemWithIapId(const std::string& iapId, bool missingLogError) const;
    // The same, also for an order that was paid before its item went off sale.
    const StoreItem* GetPaidItem(const std::string& iapId) const;
    const StoreItem* FindPaidItem(int itemId) const;
    int ItemIdOf(const std::string& iapId) const override;
    std::string IapIdOf(int itemId) const override;
    static Purchase::ProductId ProductIdOf(const StoreItem& item);
    /// None before a configuration has been read.
    std::optional<std::vector<Purchase::ProductId>> ProductIds() const override;

    void Parse(const AttrDic& config) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void ParseItems(const Attr& tab);
    void ParseDisplayData(const Attr& tab);
    void ParseVisuals(const AttrDic& table);
    void PreDownloadTextures() const;

    RuleListParser* _rules = nullptr;
    PlayerCategoryModel* _category = nullptr;
    IRunningOffers* _runningOffers = nullptr;
    AssetBundlesClient::AssetBundleManager* _bundles = nullptr;
    bool _isParsed = false;
};

} // namespace Lexmoor
