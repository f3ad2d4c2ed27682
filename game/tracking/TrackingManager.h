#pragma once

// The game's analytics events. Callers give plain values; names and shapes of the events are known only here.

#include "game/contracts/TrackingOpenSource.h"
#include "game/contracts/board/BoardResult.h"
#include "game/contracts/store/Store.h"
#include "game/model/ModelTracking.h"
#include "game/tracking/Categories.h"
#include "game/tracking/FunnelStep.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/IInjectable.h"
#include "framework/purchase/PurchaseListeners.h"

namespace Brindle::Locale {
class ILocalizationManager;
}
namespace Brindle::ServerEvents {
class IGameEventTracker;
}

namespace Lexmoor {

class IOfferPopupSpotManager;

/// Which level an event speaks of.
struct LevelTrackingData {
    std::string LevelType = {};
    bool FirstTime = false;
    std::string Difficulty = {};
    int Level = 0;
    int LevelModelIndex = 0;
    std::string LevelDay = {};
    std::string EventId = {};
    int BotLevel = 0;
    int64_t OpponentUserId = 0;
    std::string MatchId = {};
    bool IsFriendlyMatch = false;
    std::string MatchRequestId = {};
};

struct LevelEndTrackingData {
    BoardResult Result = BoardResult::None;
    QuitReason Quit = QuitReason::NONE;
    int64_t LevelPoints = 0;
    int64_t TotalPoints = 0;
    int64_t TimePlayed = 0;
    int ReplacementWordsFound = 0;
    /// What `WordValidatorTracker::AddTrackingGameData` writes.
    AttrDic Combinations = {};
};

/// "Level2Up" gives "level2_up".
std::string ToTrackingString(std::string_view name);

/// Sends {"<group>": fields} as an event: the shape that most of the features' events have.
void TrackEvent(const std::string& eventName, std::string_view group, const AttrDic& fields);

class TrackingManager : public Object,
                        public ITrackingManagerResourcesModified,
                        public IMarketingFlagSender,
                        public Purchase::IPurchasePhaseListener,
                        public Dependency::IInjectable {
public:
    // Levels and words.
    void LevelStart(const LevelTrackingData& level, bool hasStarted);
    void LevelEnd(const LevelTrackingData& level, const LevelEndTrackingData& end);
    void WordFound(const LevelTrackingData& level, const std::string& word);
    void ReplacementWordFound(const LevelTrackingData& level, const std::string& word, const std::string& replacedWord);
    void TrackTotalLevelsCompleted(int totalLevels);
    void SagaMapScrolled();

    // For modes that add keys of their own to the common ones.
    AttrDic LevelCommonData(const LevelTrackingData& level) const;
    void LevelStart(const AttrDic& gameData);
    void LevelEnd(const AttrDic& gameData);
    void WordFound(const AttrDic& gameData);
    void ReplacementWordFound(const AttrDic& gameData);
    static std::string GetLevelResult(BoardResult result, QuitReason quitReason);

    void TrackFunnelStep(FunnelStep step);
    /// Only the first twenty levels have steps.
    void TrackFunnelLevelEvent(int level, FunnelLevelEvent event);

    // Resources. Below 0 is spending.
    void EconomyTrack(ResourceType resourceType, std::int64_t amount, const IBoardTrackingInfoHelper* baseBoard,
                      const std::string& category, const std::string& subcategory, const std::string& itemReference);
    void EconomyTrackOnModifyResources(ResourceType resourceType, std::int64_t amount,
                                       const IBoardTrackingInfoHelper* baseBoard, const std::string& category,
                                       const std::string& subcategory, const std::string& itemReference) override;
    void EconomyTrackWithoutModifyResources(ResourceType resourceType, std::int64_t amount,
                                            const IBoardTrackingInfoHelper* baseBoard, const std::string& category,
                                            const std::string& subcategory, const std::string& itemReference) override;
    /// Listeners add to the "game" of every economy event.
    Event<AttrDic&> PrepareEconomyTrack;
    /// Raised for each economy event: the name in the player's resources, the change, the category and the subcategory.
    Event<const std::string&, std::int64_t, const std::string&, const std::string&> ResourceTracked;

    // Screens, offers and purchases. An offer or shop that is opened with a source begins a new funnel, which the
    // events after it share. Items and products may be none.
    void OpenController(const std::string& controller, TrackingOpenSource source);
    TrackingOpenSource TransactionSource() const { return _transactionSource; }
    void SetTransactionSource(TrackingOpenSource source);
    std::string TransactionSourceString() const;
    void OfferPopupShown(TrackingOpenSource source, bool automaticOpen, const std::string& popupType,
                         const StoreItem* storeItem, const Purchase::Product* product, const std::string& spotId);
    void OfferPopupShown(bool automaticOpen, const std::string& popupType, const StoreItem* storeItem,
                         const Purchase::Product* product, const std::string& spotId = "no_spot");
    void OfferPopupClosed(const std::string& closeReason, const std::string& popupType, std::int64_t timeOnScreen,
                          const StoreItem* storeItem, const Purchase::Product* product);
    void GameShopOpen(const std::string& screen, const std::string& shopProducts);
    void GameShopOpen(const std::string& screen, TrackingOpenSource source, const std::string& shopProducts);
    void GameShopClosed(const std::string& closeReason);
    void BeforePurchase(const Purchase::ProductId& productId, const Purchase::PurchaseContext& context) override;
    void AfterPurchase(const Purchase::ProductId& productId, const Purchase::PurchaseContext& context,
                       const Purchase::DetailedPurchaseResult& result) override;
    void OnPurchaseException(const Purchase::ProductId& productId, const Purchase::PurchaseContext& context,
                             const std::exception_ptr& e) override;
    /// Listeners add to the data of every "transaction.end".
    Event<AttrDic&> PrepareTransactionEndTrack;

    /// Only an error that the backend has given a tracking id is sent.
    void TrackSocialServiceError(const ErrorPtr& error);
    void TrackAdsNotAvailable(const std::string& adSource, const std::string& adState, int remainingAmount);
    void DoAsyncCallCostPerActionFlagService(const std::string& flag, ErrorDelegate finished) override;

    template <NamedEnum E>
    static std::string GetTrackingString(E value) {
        return ToTrackingString(EnumName(value));
    }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void BeforeInit() override {}
    void AfterInit(bool, const std::exception_ptr&) override {}
    void BeforeLoadProducts(const std::vector<Purchase::ProductId>&) override {}
    void AfterLoadProducts(const std::exception_ptr&) override {}
    void BeforeUpdatePurchases() override {}
    void AfterUpdatePurchases(const std::exception_ptr&) override {}
    void BeforeRestorePurchases() override {}
    void AfterRestorePurchases(const std::exception_ptr&) override {}

    void MarketingTrackLevelStart(const LevelTrackingData& level);
    void CountForMarketing(ResourceType resourceType, std::int64_t amount);

    AttrDic FunnelData() const;
    void TrackOffer(const std::string& eventName, const AttrDic& popup, const StoreItem* storeItem,
                    const Purchase::Product* product);
    void TrackShop(const std::string& eventName, const AttrDic& shop);
    std::optional<AttrDic> TransactionData(const Purchase::ProductId& productId, const std::string& endReason) const;
    void TransactionEnd(const Purchase::ProductId& productId, const std::string& endReason);

    PlayerModel* _player = nullptr;
    ServerEvents::IGameEventTracker* _gameTracker = nullptr;
    Locale::ILocalizationManager* _localizationManager = nullptr;
    IOfferPopupSpotManager* _offerPopupSpotManager = nullptr;
    IStoreModel* _store = nullptr;
    IGameProductProvider* _gameProductProvider = nullptr;

    std::string _transactionFunnelId;
    TrackingOpenSource _transactionSource = TrackingOpenSource::Empty;
};

} // namespace Lexmoor
