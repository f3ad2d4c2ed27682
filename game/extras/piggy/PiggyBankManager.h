#pragma once

// The piggy bank: the words of won levels drop coins into it. While one of its windows is open the player empties it,
// for money or, every so often, for free.

#include "game/contracts/TrackingOpenSource.h"
#include "game/contracts/features/Features.h"
#include "game/extras/piggy/PiggyBankModel.h"

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Lexmoor {

class IGameProductProvider;
class IPlayerData;
struct StoreItemProductData;

/// Holds up to its maximum of each of the maximum's resources.
class PiggyBank {
public:
    PiggyBank() = default;
    /// Without a maximum it keeps what it has.
    PiggyBank(ResourcePool maximum, const ResourcePool& content);

    const ResourcePool& Content() const { return _content; }
    bool IsEmpty() const { return _content.IsEmpty(); }
    bool Has(const ResourcePool& amounts) const;
    bool IsFull() const { return Has(_maximum); }

    /// Of each of its resources.
    void Add(std::int64_t amount);
    ResourcePool Empty() { return std::exchange(_content, {}); }
    /// As much of it as there is.
    void TakeOut(const ResourcePool& amounts);

private:
    ResourcePool _maximum;
    ResourcePool _content;
};

/// Says while one of the weekly windows is open.
class PiggyBankScheduleManager : public Object, public Scheduler::IUpdateable, public Dependency::IInjectable {
public:
    ~PiggyBankScheduleManager() override;

    Event<> ScheduleStarted;
    Event<> ScheduleFinished;

    bool IsScheduleRunning() const { return _end.has_value(); }
    /// Until the window closes.
    std::int64_t RemainingSecondsToPurchase() const;

    /// At every load.
    void Start();
    void Update() override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    /// None while all are closed.
    std::optional<DateTime> EndOfWindow(const DateTime& now) const;

    const PiggyBankModel* _model = nullptr;
    Ref<Scheduler::IUpdateScheduler> _updateScheduler;
    std::optional<DateTime> _end;
};

class PiggyBankManager : public Object, public IPiggyBank, public IPlayerSection, public Dependency::IInjectable {
public:
    Event<> Modified;
    /// With what the player got, and whether it was free. Not when a letter brings it.
    Event<const ResourcePool&, bool> Emptied;
    /// There is nothing to empty, or the purchase has failed.
    Event<> EmptyFailed;
    /// The purchase is over, however it went.
    Event<> PurchaseFinished;

    bool Active() const;
    bool PlayerIsEnoughLevel() const;
    /// None while the store doesn't sell it.
    const StoreItemProductData* PurchaseInfo() const;

    const PiggyBank& Now() const { return _bank; }
    const ResourcePool& CurrentContent() const { return _bank.Content(); }
    bool IsFull() const { return _bank.IsFull(); }
    bool CanEmptyBank() const { return IsWorthEmptying(_bank); }
    bool IsWorthEmptying(const PiggyBank& bank) const;

    // Free banks. N stamps make one; those of the present row are the normalized amount.
    int BanksEmptiedAmount() const { return _banksEmptiedAmount; }
    int BanksEmptiedAmountNormalized() const;
    int EmptiesRemainingForFreeBank() const;
    bool IsNextBankFree() const;

    void TryEmptyBank();

    void FillBankWithWords(int words) override;
    // For the end popup, which shows the last level's coins going in.
    /// What the level has brought; 0 while the bank takes nothing.
    std::int64_t LevelBankFillAmount() const { return _levelAmount; }
    const PiggyBank& BeforeLevel() const { return _beforeLevel; }

    /// Starts of the game today.
    int CurrentDaySession() const { return _daySession; }
    bool HasElapsedPopupDisplayTime() const;
    void OnPopupShown();

    // For the store.
    bool IsPiggyBankPurchase(const StoreItem& item) const override;
    ResourcePool EmptyBank(std::string& trackingSubcategory) override;
    ResourcePool EmptyBankForInbox(std::string& trackingSubcategory) override;
    void OnEmptiedElsewhere(const ResourcePool& content) override;

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void AfterInit(PlayerModel& player) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    std::int64_t GetBankFillAmount(int words) const;
    /// Names the emptying that comes next.
    std::string NextEmptying() const;
    ResourcePool TakeContent(std::string& trackingSubcategory);

    const PiggyBankModel* _model = nullptr;
    PiggyBankScheduleManager* _schedule = nullptr;
    IPlayerResources* _player = nullptr;
    IPlayerData* _playerData = nullptr;
    IGameProductProvider* _products = nullptr;

    PiggyBank _bank;
    int _banksEmptiedAmount = 0;
    std::int64_t _levelAmount = 0;
    PiggyBank _beforeLevel;
    std::string _savedOn;
    int _daySession = 0;
    std::int64_t _popupTimestamp = 0; // local seconds
};

/// The running game's.
PiggyBankManager& Bank();

namespace PiggyBankTracking {

void TrackOpenPiggyBankUI(TrackingOpenSource openSource);
void TrackPiggyBankCleared(const ResourcePool& content, TrackingOpenSource openSource, bool isFree);
void TrackPiggyBankContribution(std::int64_t amount);

} // namespace PiggyBankTracking
} // namespace Lexmoor
