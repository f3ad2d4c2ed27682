#pragma once

#include "game/contracts/TrackingOpenSource.h"
#include "game/contracts/store/Offers.h"
#include "game/model/Sections.h"
#include "game/model/offers/OfferRules.h"
#include "game/store/catalogue/SlotCriteria.h"

#include "framework/dependency/IInjectable.h"

namespace Lexmoor {

class IFireflyManager;
class IRewardPopupSpotFeature;
class OfferManager;
class OfferPopupSpotPlayerData;
class StoreFoldedSlotManager;
class SubscriptionsManager;

/// A popup that may open at a certain moment, once a day.
struct OfferPopupSpotConfig {
    std::string Id;
    /// The lowest is tried first.
    int Priority = 0;
    OfferPopupSpotType Type = OfferPopupSpotType::None;
    std::vector<std::shared_ptr<const ISlotCriteria>> Criterias;
    RuleList Rules;
};

/// At most one popup opens at a moment: a free reward, that of another feature, or an offer.
class OfferPopupSpotManager : public Object,
                              public IOfferPopupSpotManager,
                              public IConfigSection,
                              public Dependency::IInjectable {
public:
    bool OnOpenMap(ScreenCallback onCreated) override;
    bool OnStartLevel(ScreenCallback onCreated) override;
    bool OnEndLevelAnimationComplete(ScreenCallback onCreated) override;
    bool OnAfterLevel(ScreenCallback onCreated) override;
    bool OnBeforeInterstitial(ScreenCallback onCreated) override;
    bool OnAfterInterstitial(ScreenCallback onCreated) override;
    bool OnOpenEvent(ScreenCallback onCreated) override;
    bool OnWordRowBeforeLevel(ScreenCallback onCreated) override;
    void OnAfterLevelNoPopup() override;
    bool IsPopupAvailable(OfferPopupSpotType type) override;
    std::int64_t SessionStart() const override;

    /// The offer for a button on map or board: the one that it shows, for as long as that may be offered.
    const RunningOfferData* GetOfferButtonProductData(int shownItemId) const;

    void Parse(const AttrDic& config) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();
    void EndLevel(bool hadPopup);
    /// All that no popup may offer now.
    std::vector<int> GetExcludeList() const;
    bool TryShowOfferPopup(ScreenCallback onCreated, TrackingOpenSource source, OfferPopupSpotType type,
                           bool onlyCheck = false);
    bool TryShow(const OfferPopupSpotConfig& spot, const std::vector<int>& excludeItems,
                 const ScreenCallback& onCreated, TrackingOpenSource source, bool onlyCheck);
    bool CanOffer(const StoreItem& item) const;
    void Show(const OfferPopupSpotConfig& spot, const StoreItemProductData& product, const ScreenCallback& onCreated,
              TrackingOpenSource source);

    PlayerModel* _player = nullptr;
    OfferPopupSpotPlayerData* _counts = nullptr;
    RuleListParser* _rules = nullptr;
    StoreModel* _store = nullptr;
    OfferManager* _offers = nullptr;
    StoreFoldedSlotManager* _slots = nullptr;
    SubscriptionsManager* _subscriptions = nullptr;
    IFireflyManager* _fireflies = nullptr;
    IRewardPopupSpotFeature* _rewardPopups = nullptr;

    /// By priority.
    std::vector<OfferPopupSpotConfig> _spots;
};

} // namespace Lexmoor
