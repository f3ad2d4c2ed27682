/*
 * Keeps the piggy bank's coins, its opening windows, the count of emptied banks and the day's
 * sessions. FillBankWithWords adds coins while a window is open. TryEmptyBank gives the content
 * for free or starts a purchase, whose grant comes back through EmptyBank; both ways meet in
 * TakeContent, which raises the count that decides when a bank is free. Parse has to come before
 * AfterInit, which continues the saved session count and starts the schedule.
 */
#include "game/extras/piggy/PiggyBankManager.h"

#include "game/contracts/store/Store.h"
#include "game/model/config/ConfigValues.h"
#include "game/model/dates/SavedTimestamp.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tracking/TrackingManager.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

namespace Lexmoor {
namespace {

// The keys of the saved state. Parse and Serialize share them, and renaming one would lose what
// players have saved under it.
constexpr char kPiggyBank[] = "piggy_bank";
constexpr char kCurrentResources[] = "current_resources";
constexpr char kLastSessionDate[] = "last_session_date";
constexpr char kLastSessionNumber[] = "last_session_number";
constexpr char kLastPopupTimestamp[] = "last_popup_timestamp";
constexpr char kLastBanksEmptiedAmount[] = "last_banks_emptied_amount";

constexpr char kPiggyBankGroup[] = "piggybank"; // of the analytics events

constexpr float kScheduleInterval = 0.25f;

std::string Today() { return DateUtils::DateId(DateUtils::NowLocal()); }

} // namespace

// --- The bank --------------------------------------------------------------------------------------------------------

PiggyBank::PiggyBank(ResourcePool maximum, const ResourcePool& content) : _maximum(std::move(maximum)) {
    if (_maximum.IsEmpty())
        _content = content;
    // Caps what was saved: 700 under a maximum of 500 becomes 500. Resources that the maximum
    // doesn't name are dropped.
    for (const auto& [name, most] : _maximum)
        _content.Set(name, std::min(most, content[name]));
}

bool PiggyBank::Has(const ResourcePool& amounts) const {
    // An empty list of amounts is met by any bank, so one without a maximum counts as full.
    return std::ranges::all_of(amounts, [this](const auto& entry) { return _content[entry.Name] >= entry.Amount; });
}

void PiggyBank::Add(std::int64_t amount) {
    // Each resource gets the whole amount, up to its own maximum: 90 of 100 plus 25 gives 100.
    // Without a maximum nothing is added.
    for (const auto& [name, most] : _maximum)
        _content.Set(name, std::clamp<std::int64_t>(_content[name] + amount, 0, most));
}

void PiggyBank::TakeOut(const ResourcePool& amounts) {
    // Stops at zero: 50 out of 30 leaves 0.
    for (const auto& [name, amount] : amounts)
        _content.Set(name, std::max<std::int64_t>(_content[name] - amount, 0));
}

// --- The bank's windows ----------------------------------------------------------------------------------------------

std::int64_t PiggyBankScheduleManager::RemainingSecondsToPurchase() const {
    const TimeSpan left = _end ? *_end - DateUtils::NowLocal() : TimeSpan();
    // The window's end may lie just behind until the next Update, hence the floor of 0. Parts of a
    // second are cut off.
    return std::max<std::int64_t>(std::chrono::duration_cast<std::chrono::seconds>(left).count(), 0);
}

void PiggyBankScheduleManager::Start() {
    // Forgets the window of an earlier load, so that ScheduleStarted fires again if one is open
    // now. The direct Update sets the state before the first tick.
    _end.reset();
    Update();
    _updateScheduler->Add(this, kScheduleInterval);
}

void PiggyBankScheduleManager::Update() {
    const DateTime now = DateUtils::NowLocal();
    // While a window is open the schedules aren't looked at; a change in them shows only after its
    // end.
    if (_end && now < *_end)
        return;
    // Has to be read before _end is replaced.
    const bool wasRunning = IsScheduleRunning();
    _end = EndOfWindow(now);
    if (IsScheduleRunning() != wasRunning) // else one window follows the other
        wasRunning ? ScheduleFinished() : ScheduleStarted();
}

std::optional<DateTime> PiggyBankScheduleManager::EndOfWindow(const DateTime& now) const {
    for (const PiggyBankSchedule& window : _model->Schedules) {
        const DateTime start = window.LastStart(now), end = start + std::chrono::seconds(window.Duration);
        // The start belongs to the window, the end doesn't: one hour from 10:00 is open at 10:00
        // and closed at 11:00. Of windows that overlap, the first in the config counts.
        if (start <= now && now < end)
            return end;
    }
    return std::nullopt;
}

PiggyBankScheduleManager::~PiggyBankScheduleManager() {
    // Undoes the Add in Start; the check covers an object that was never injected.
    if (_updateScheduler)
        _updateScheduler->Remove(this);
}

void PiggyBankScheduleManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_model);
    injector.Required(_updateScheduler);
}

// --- What the player may do ------------------------------------------------------------------------------------------

bool PiggyBankManager::PlayerIsEnoughLevel() const { return _playerData->Level() >= _model->MinLevel; }

bool PiggyBankManager::Active() const {
    // Says nothing about the windows; whoever needs an open one asks the schedule as well, as
    // FillBankWithWords does.
    return _model->Enabled && VersionUtils::IsAppWithin(_model->MinVersion) && PlayerIsEnoughLevel();
}

const StoreItemProductData* PiggyBankManager::PurchaseInfo() const { return _products->Find(_model->StoreItemId); }

bool PiggyBankManager::IsWorthEmptying(const PiggyBank& bank) const {
    // A full bank will do even if the configured minimum is higher than the maximum.
    return _model->Enabled && !bank.IsEmpty() && (bank.IsFull() || bank.Has(_model->FillMinPurchaseAmount));
}

int PiggyBankManager::BanksEmptiedAmountNormalized() const {
    // With a free bank in every 5, 7 emptied banks leave 2 in the present row.
    return _model->FreeBankFeatureEnabled() ? _banksEmptiedAmount % _model->FreeBankEveryEmptiedAmount : 0;
}

int PiggyBankManager::EmptiesRemainingForFreeBank() const {
    // The free bank is itself the row's last, hence the 1: after 9 of 5 a row, 5 - 1 - 4 = 0
    // remain and the tenth is free; after the tenth, 4 remain.
    return _model->FreeBankEveryEmptiedAmount - 1 - BanksEmptiedAmountNormalized();
}

bool PiggyBankManager::IsNextBankFree() const {
    return _model->FreeBankFeatureEnabled() && EmptiesRemainingForFreeBank() == 0;
}

// --- Emptying --------------------------------------------------------------------------------------------------------

void PiggyBankManager::TryEmptyBank() {
    if (!CanEmptyBank())
        return EmptyFailed();
    if (IsNextBankFree()) {
        std::string emptying;
        // Raises the count, so from here on IsNextBankFree speaks of the bank after this one; that
        // is why Emptied gets a plain true.
        const ResourcePool content = TakeContent(emptying);
        LXResourcesUtils::GiveReward(*_player, content, kPiggyBank, emptying);
        return Emptied(content, true);
    }
    const StoreItemProductData* purchase = PurchaseInfo();
    if (!purchase)
        return Log::e("Tried to purchase piggy bank without setting the store item");
    // The grant empties the bank.
    Service<IGameStorePurchaseHandler>().StartPurchase(
        purchase->Item, GameStoreTrackingSource::PiggyBankPopup,
        {.OnFailure = [this] { EmptyFailed(); }, .OnFinish = [this] { PurchaseFinished(); }});
}

std::string PiggyBankManager::NextEmptying() const {
    // The count holds finished emptyings, so the next is one more: after 9, with every fifth free,
    // this gives "10 <- FREE".
    return std::to_string(_banksEmptiedAmount + 1) + (IsNextBankFree() ? " <- FREE" : "");
}

ResourcePool PiggyBankManager::TakeContent(std::string& trackingSubcategory) {
    // A purchase may be granted when the bank no longer has enough to empty. The player then gets
    // a full bank's worth, while the bank and the count stay as they are.
    if (!CanEmptyBank()) {
        Log::e("Piggy bank pending purchase but cannot be emptied...");
        trackingSubcategory = "RECOVERY ERROR PIGGY ALREADY EMPTY";
        return _model->FillMaxAmount;
    }
    // Must come before the count is raised, or it would name the emptying after this one.
    trackingSubcategory = NextEmptying();
    ++_banksEmptiedAmount;
    // Taken out before Modified fires, so that listeners find the bank empty.
    ResourcePool content = _bank.Empty();
    Modified();
    return content;
}

bool PiggyBankManager::IsPiggyBankPurchase(const StoreItem& item) const {
    // An id of 0 means that no item is set, and then no purchase is the bank's.
    return _model->StoreItemId != 0 && item.ItemId == _model->StoreItemId;
}

ResourcePool PiggyBankManager::EmptyBank(std::string& trackingSubcategory) {
    // TakeContent changes both answers, so they are read first. Emptied fires only for a real
    // emptying, not for the grant in its place.
    const bool isThere = CanEmptyBank(), isFree = IsNextBankFree();
    ResourcePool content = TakeContent(trackingSubcategory);
    if (isThere)
        Emptied(content, isFree);
    return content;
}

ResourcePool PiggyBankManager::EmptyBankForInbox(std::string& trackingSubcategory) {
    // Chosen before the bank is emptied; the error's text gets no suffix.
    const char* suffix = CanEmptyBank() ? " INBOX" : "";
    ResourcePool content = TakeContent(trackingSubcategory);
    trackingSubcategory += suffix;
    return content;
}

void PiggyBankManager::OnEmptiedElsewhere(const ResourcePool& content) {
    ++_banksEmptiedAmount;
    // Takes out only what was given, so coins beyond that stay in the bank.
    _bank.TakeOut(content);
    Modified();
}

// --- Levels ----------------------------------------------------------------------------------------------------------

std::int64_t PiggyBankManager::GetBankFillAmount(int words) const {
    // Fractions are cut off: 7 words at 1.5 give 10.
    return static_cast<std::int64_t>(_model->FillWordMultiplier * static_cast<float>(words));
}

/// The level that unlocks the bank fills it already: it counts by now.
void PiggyBankManager::FillBankWithWords(int words) {
    // Copied even if the level brings nothing, so that the end popup doesn't show an older level's
    // state.
    _beforeLevel = _bank;
    _levelAmount = Active() && _schedule->IsScheduleRunning() ? GetBankFillAmount(words) : 0;
    if (_levelAmount == 0)
        return;
    PiggyBankTracking::TrackPiggyBankContribution(_levelAmount);
    // The bank may hold less of it than _levelAmount says, since Add stops at the maximum.
    _bank.Add(_levelAmount);
    Modified();
}

// --- Sessions --------------------------------------------------------------------------------------------------------

bool PiggyBankManager::HasElapsedPopupDisplayTime() const {
    // The cooldown must be exceeded: with 3600 seconds, the popup may return after 3601.
    return DateUtils::NowLocalTimestamp() - _popupTimestamp > _model->PopupCooldownSeconds;
}

void PiggyBankManager::OnPopupShown() { _popupTimestamp = DateUtils::NowLocalTimestamp(); }

void PiggyBankManager::AfterInit(PlayerModel&) {
    // A second start on the saved day gives 2; a new day, or nothing saved, starts at 1.
    _daySession = _savedOn == Today() ? _daySession + 1 : 1;
    _schedule->Start();
}

void PiggyBankManager::Parse(const AttrDic& document) {
    const AttrDic saved = document[kPiggyBank].AsDic();
    // The present maximum applies, so a lowered one trims the saved content at load.
    _bank = {_model->FillMaxAmount, ResourcePoolParser::Parse(saved[kCurrentResources])};
    _banksEmptiedAmount = saved.GetValue(kLastBanksEmptiedAmount).ToInt();
    _savedOn = saved.GetValue(kLastSessionDate).ToString();
    _daySession = saved.GetValue(kLastSessionNumber).ToInt();
    _popupTimestamp = SavedLocalTimestamp(saved, kLastPopupTimestamp);
    // Isn't saved; a level from before the load must not show up in the end popup.
    _levelAmount = 0;
}

void PiggyBankManager::Serialize(AttrDic& document) const {
    AttrDic saved;
    saved.Set(kCurrentResources, ResourcePoolParser::Serialize(_bank.Content()));
    saved.SetValue(kLastSessionDate, Today()); // a session that plays on past midnight is the new day's, too
    saved.SetValue(kLastSessionNumber, _daySession);
    saved.SetValue(kLastPopupTimestamp, _popupTimestamp);
    saved.SetValue(kLastBanksEmptiedAmount, _banksEmptiedAmount);
    document.Set(kPiggyBank, saved);
}

void PiggyBankManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_model);
    injector.Required(_schedule);
    injector.Required(_player);
    injector.Required(_playerData);
    injector.Required(_products);
    _products->ProductsLoaded.Add([this](const auto&) {
        // An item id of 0 is a valid setting without a product, so only a set id that the store
        // lacks is logged.
        if (_model->Enabled && _model->StoreItemId != 0 && !PurchaseInfo())
            Log::e("Products loaded but couldn't find piggy bank item id: " + std::to_string(_model->StoreItemId));
    });
}

// --- Tracking --------------------------------------------------------------------------------------------------------

void PiggyBankTracking::TrackOpenPiggyBankUI(TrackingOpenSource openSource) {
    AttrDic data;
    data.SetValue("source", EnumUtils::GetDescription(openSource));
    TrackEvent("piggybank.open", kPiggyBankGroup, data);
}

void PiggyBankTracking::TrackPiggyBankCleared(const ResourcePool& content, TrackingOpenSource openSource, bool isFree) {
    AttrDic data;
    data.SetValue("level", Service<PlayerModel>().HighestLevelNotCompleted());
    // Gives 0 when the window has closed by now.
    data.SetValue("time_left", Service<PiggyBankScheduleManager>().RemainingSecondsToPurchase());
    data.SetValue("resources", LXResourcesUtils::GetResourceAmount(content));
    data.SetValue("source", EnumUtils::GetDescription(openSource));
    data.SetValue("is_free", isFree);
    TrackEvent("piggybank.cleared", kPiggyBankGroup, data);
}

void PiggyBankTracking::TrackPiggyBankContribution(std::int64_t amount) {
    AttrDic data;
    data.SetValue("level", Service<PlayerModel>().HighestLevelInCurrentLanguageCampaign()); // the one just won
    data.SetValue("resources", amount);
    TrackEvent("piggybank.contribution", kPiggyBankGroup, data);
}

PiggyBankManager& Bank() { return Service<PiggyBankManager>(); }

} // namespace Lexmoor
