#pragma once

// The small timed features.

#include "game/contracts/Forward.h"
#include "game/contracts/store/Offers.h"
#include "game/model/resources/RewardDraws.h"

#include <cstdint>
#include <string>

namespace Lexmoor {

class BoardSceneController;
struct StoreItem;

class IPiggyBank {
public:
    virtual ~IPiggyBank() = default;
    /// The words that the player has found in a level, as soon as it counts as completed.
    virtual void FillBankWithWords(int words) = 0;
    /// The store item that opens the bank.
    virtual bool IsPiggyBankPurchase(const StoreItem& item) const = 0;
    // Takes out what the granted purchase pays, and names the emptying.
    /// For a screen that waits for it.
    virtual ResourcePool EmptyBank(std::string& trackingSubcategory) = 0;
    virtual ResourcePool EmptyBankForInbox(std::string& trackingSubcategory) = 0;
    /// The player has paid for this content on another device, and has it.
    virtual void OnEmptiedElsewhere(const ResourcePool& content) = 0;
};

class IFreeSpinningWheelTicketsManager {
public:
    virtual ~IFreeSpinningWheelTicketsManager() = default;

    // In seconds; 0 when it is there.
    virtual std::int64_t TimeLeftToNextFreeSpin() const = 0;
    virtual std::int64_t TimeLeftToFillUpWatchAdAvailable() const = 0;
    virtual void GiveTicket() = 0;
};

class IGachaFeature : public IRewardDraws {
public:
    /// Opens a popup for each gacha pool in a reward, with what may come out of it.
    virtual void ShowEntries(const ResourcePool& reward) = 0;
    virtual bool IsActive() const = 0;
};

/// A bubble that floats over the board.
struct HintBubbleEvents {
    Event<> Popped;
    Event<> TravelEnd;
    Event<> ObjectDestroyed;
};

class IHintBubbleSpawnController {
public:
    virtual ~IHintBubbleSpawnController() = default;

    virtual bool TryPreload() = 0;
    virtual bool TrySpawnBubble(BoardSceneController& board) = 0;

    Event<HintBubbleEvents&> BubbleSpawn;
};

/// The small games between levels. Where it is not bound, levels follow each other at once.
class IBonusGameFeaturePlacementFlowManager {
public:
    virtual ~IBonusGameFeaturePlacementFlowManager() = default;

    // Whether a game begins. They call back when it is over, or at once when there is none.
    virtual bool TryTriggerStartLevelBonusGame(int level, Callback<> onFlowFailOrFinish) = 0;
    virtual bool TryTriggerEndLevelBonusGame(int level, Callback<> onFlowFailOrFinish) = 0;
    virtual bool TryTriggerGdprBonusGame(Callback<> onFlowFailOrFinish) = 0;
};

// The operations below answer whether a popup opens; only then is `onCreated` called.

class IAnnouncementPopupFeature {
public:
    virtual ~IAnnouncementPopupFeature() = default;

    virtual bool TryShowAnnouncementPopup(ScreenCallback onCreated, bool endLevel) = 0;
};

class IRewardPopupSpotFeature {
public:
    virtual ~IRewardPopupSpotFeature() = default;

    virtual bool TryShowRewardPopup(ScreenCallback onCreated, OfferPopupSpotType spot, bool onlyCheck) = 0;
    /// Also when this player has had it already.
    virtual bool HasReward(OfferPopupSpotType spot) const = 0;
};

} // namespace Lexmoor
