/*
 * Keeps the rules for tickets, slots and payouts of the prize wheels, and sends their tracking
 * events. A wheel's slots are made once per theme and kept in the player's saved model; a draw
 * saves its position there, and paying the prize clears it. A new free ticket empties the saved
 * slots and has the current wheel filled again. Both managers work on the same saved model, so the
 * order in which they change it matters.
 */
#include "game/rewards/wheel/SpinningWheelManager.h"

#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tracking/Categories.h"
#include "game/tracking/TrackingManager.h"

#include "framework/core/attributes/Attr.h"
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {

// With the last ticket at 1000 and a cooldown of 3600, 600 seconds are left at 4000, and 0 from
// 4600 on.
std::int64_t FreeSpinningWheelTicketsManager::TimeLeftToNextFreeSpin() const {
    const std::int64_t next = _saved->LastFreeSpinningWheelTimestamp + _model->CooldownFreeSpinningWheelTicket;
    return std::max<std::int64_t>(next - DateUtils::NowServerTimestamp(), 0);
}

// Never more than the rest of the local day: with 2600 seconds of cooldown left but 1000 until
// midnight, the answer is 1000. The cooldown itself runs on server time.
std::int64_t FreeSpinningWheelTicketsManager::TimeLeftToFillUpWatchAdAvailable() const {
    const std::int64_t cooldown =
        _adsGlobals->GetAdsGlobal("rewarded_videos_wheel_free_spins_cooldown").AsValue().ToLong();
    constexpr std::int64_t kDay = 86'400;
    // Lies between 1 and 86,400, so it is a valid upper bound for the clamp. Without a cooldown
    // the result is therefore never 0, and CheckFillUpWatchAdAvailable refills nothing.
    const std::int64_t toNextDay = kDay - DateUtils::NowLocalTimestamp() % kDay; // which brings new ones, too
    if (cooldown <= 0) // the day's videos may follow each other at once
        return toNextDay;
    return std::clamp<std::int64_t>(
        _saved->LastWatchAdsFreeSpinningWheelTimestamp + cooldown - DateUtils::NowServerTimestamp(), 0, toNextDay);
}

void FreeSpinningWheelTicketsManager::CheckIfFreeSpinAvailable() {
    if (TimeLeftToNextFreeSpin() == 0)
        GiveTicket();
}

void FreeSpinningWheelTicketsManager::GiveTicket() {
    // Has to be emptied before RegenerateRewards below, which would otherwise find the old slots
    // and keep them. A slot that is being paid survives through its shared pointer.
    _saved->CacheListWeights.clear();
    _saved->LastFreeSpinningWheelTimestamp = DateUtils::NowServerTimestamp();
    const ResourceType ticket = _wheel->ActiveTicket();
    // A drawn slot has its ticket, which is taken with the prize.
    const int spent = _saved->DrawnSlot(WheelSection::Free) == SpinningWheelPlayerModel::kNoSlot ? 0 : 1;
    // Unless tickets accumulate, the player gets one only when no unspent one is left. Holding 1
    // with no draw open, 1 <= 0 fails and nothing is added; with a free draw still to be paid, 1
    // <= 1 holds and a second ticket comes.
    if (_model->AccumulateFreeSpinningWheelTickets || LXResourcesUtils::GetResource(*_player, ticket) <= spent)
        LXResourcesUtils::ModifyResourceTracked(*_player, ticket, 1, nullptr, Tracking::CategoryDailyReward);
    _wheel->RegenerateRewards();
}

void FreeSpinningWheelTicketsManager::CheckFillUpWatchAdAvailable() {
    if (TimeLeftToFillUpWatchAdAvailable() > 0)
        return;
    // Restarts the cooldown, so that the next call doesn't refill the videos again.
    _saved->LastWatchAdsFreeSpinningWheelTimestamp = DateUtils::NowServerTimestamp();
    _ads->RefillAds(AdsSource::DailyReward);
}

void FreeSpinningWheelTicketsManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_model);
    injector.Required(_saved);
    injector.Required(_player);
    injector.Required(_wheel);
    injector.Required(_ads);
    injector.Required(_adsGlobals);
}

// Without an active theme the ordinary wheel's ticket is meant, so that a free ticket can still be
// given.
ResourceType SpinningWheelManager::ActiveTicket() const {
    const auto theme = ActiveTheme();
    return theme ? GetTicketType(*theme) : ResourceType::SPINNING_WHEEL_TICKET;
}

ResourceType SpinningWheelManager::GetTicketType(const SpinningWheelTheme& theme) {
    return LXResourcesUtils::ResourceNameToType(theme.Cost);
}

bool SpinningWheelManager::CanSpin(const SpinningWheelThemePtr& theme) const {
    if (!theme)
        Log::e("HasTicketsToSpin ==== Theme is null");
    return theme && LXResourcesUtils::GetResource(*_player, GetTicketType(*theme)) > 0;
}

bool SpinningWheelManager::CanWatchAd() const {
    // Despite the const this may refill the videos. It has to come before the cap is asked for, or
    // videos that are just due would still count as used up.
    Service<FreeSpinningWheelTicketsManager>().CheckFillUpWatchAdAvailable();
    return !_ads->IsRewardedVideoCapped(AdsSource::DailyReward);
}

// While there is no tutorial model, a tutorial counts as not completed.
bool SpinningWheelManager::HasCompleted(const char* tutorial) const {
    const auto* progress = _tutorials->TutorialManagerModel();
    return progress && progress->HasCompletedTutorial(tutorial);
}

bool SpinningWheelManager::IsPremiumWheelUnlocked() const {
    return _model->PremiumWheelEnabled && Service<IPlayerData>().Level() >= _model->PremiumWheelUnlockLevel;
}

// With a ticket, fast play or the finished tutorial is enough; without one, the tutorial must be
// finished and a video available. CanWatchAd stands last because it may refill the videos. The
// session flag is only read here, so whoever opens the popup has to set it.
bool SpinningWheelManager::CanAutoSurfaceFreeSpinWheelPopup(bool fastPlay) const {
    if (_saved->AutoOpenedThisSession || !ActiveTheme())
        return false;
    // Who has just begun to play isn't shown a wheel that wants a video.
    return CanSpin(ActiveTheme()) ? fastPlay || IsFreeWheelTutorialCompleted()
                                  : IsFreeWheelTutorialCompleted() && CanWatchAd();
}

// The theme must not be null. Slots that are already saved under its id are reused, even if
// rewardSlots differs from the last call.
void SpinningWheelManager::GenerateNewRewards(SpinningWheelThemePtr theme, int rewardSlots) {
    _theme = std::move(theme);
    _rewardSlots = rewardSlots;
    auto [cached, isNew] = _saved->CacheListWeights.try_emplace(_theme->Id);
    if (isNew) {
        const SpinningWheelLayout all = _model->GetWheelData(_theme->RewardsId, rewardSlots);
        // GetWheelData may return more slots than asked for: of 10 with 8 places the first 8 stay,
        // and the difference is logged.
        for (const auto& slot : all)
            if (static_cast<int>(cached->second.Count()) < rewardSlots)
                cached->second.Add(slot.Value, slot.Weight);
        if (all.Count() != cached->second.Count())
            Log::e("The reward list " + _theme->RewardsId + " has more slots than the wheel.");
    }
    // Raised for reused slots as well, since a wheel that has just opened needs them too. The
    // reference points into the saved cache and doesn't outlast its next clearing.
    RewardsUpdated(cached->second);
}

void SpinningWheelManager::RegenerateRewards() {
    if (!_theme)
        return;
    // The configuration may have changed since the wheel was filled. If its reward list is gone,
    // the theme is given up and GetRewardList turns empty.
    if (_model->IsRewardsIdValid(_theme->RewardsId))
        GenerateNewRewards(_theme, _rewardSlots);
    else
        _theme = nullptr;
}

const SpinningWheelLayout& SpinningWheelManager::GetRewardList() const {
    // Static, so that the returned reference stays valid when there are no slots.
    static const SpinningWheelLayout empty;
    const auto cached = _theme ? _saved->CacheListWeights.find(_theme->Id) : _saved->CacheListWeights.end();
    return cached == _saved->CacheListWeights.end() ? empty : cached->second;
}

SpinningWheelEntryPtr SpinningWheelManager::NextReward() {
    if (GetRewardList().Count() == 0) {
        Log::e("Before getting a reward you need to call GenerateNewRewards");
        return nullptr;
    }
    return _saved->CacheListWeights.at(_theme->Id).Get();
}

SpinningWheelEntryPtr SpinningWheelManager::GetRandomRewardFromThePool(WheelSection section) {
    _lastSection = section;
    SpinningWheelEntryPtr reward = NextReward();
    if (!reward)
        return nullptr;
    const auto& slots = GetRewardList().DataList();
    // A saved position wins over the new draw. If slot 3 was drawn and never paid, the next spin
    // may draw 5 and still lands on 3. Should the list have shrunk to 6 slots, a saved 7 becomes
    // 5, the last one.
    if (int& saved = _saved->DrawnSlot(section); saved >= 0)
        reward = slots[std::min<size_t>(saved, slots.size() - 1)].Value;
    else
        saved = static_cast<int>(std::ranges::find(slots, reward, &SpinningWheelLayout::WeightedData::Value) -
                                 slots.begin());
    return reward;
}

// Pays the latest draw: section and saved position come from _lastSection, not from the arguments,
// so another draw in between would clear the wrong one.
bool SpinningWheelManager::GiveReward(const SpinningWheelTheme& theme, SpinningWheelEntry& reward) {
    const ResourceType ticket = GetTicketType(theme);
    if (LXResourcesUtils::GetResource(*_player, ticket) <= 0)
        return false;
    const std::string subcategory = EnumName(_lastSection);
    // Copied before OnRewardGiven can change the slot. The draws are then resolved in the copy, so
    // GivenReward shows exactly what the player received.
    _givenReward = reward.Reward();
    _gacha->PrepareResourcePool(_givenReward);
    LXResourcesUtils::GiveReward(*_player, _givenReward, Tracking::CategorySpinningWheel, subcategory);
    LXResourcesUtils::ModifyResourceTracked(*_player, ticket, -1, nullptr, Tracking::CategorySpinningWheel,
                                            subcategory);
    // Only now may the next spin of this section land elsewhere.
    _saved->DrawnSlot(_lastSection) = SpinningWheelPlayerModel::kNoSlot;
    return reward.OnRewardGiven();
}

void SpinningWheelManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_model);
    injector.Required(_saved);
    injector.Required(_player);
    injector.Required(_ads);
    injector.Required(_gacha);
    injector.Required(_tutorials);
}

namespace {

// Adds the player's level to the data. TrackOpenUI calls TrackEvent directly, so its event goes
// without one.
void Track(const char* event, AttrDic data) {
    data.SetValue("level", Service<PlayerModel>().HighestLevelNotCompleted());
    TrackEvent(event, "spinningwheel", data);
}

} // namespace

void SpinningWheelTracking::TrackOpenUI(SpinningWheelTrackingOpenSource source) {
    AttrDic data;
    data.SetValue("source", EnumName(source));
    TrackEvent("spinningwheel.open", "spinningwheel", data);
}

void SpinningWheelTracking::TrackSpinStart(SpinningWheelTrackingSpinningSource source) {
    AttrDic data;
    data.SetValue("spin_source", EnumName(source));
    Track("spinningwheel.spinstarted", data);
}

void SpinningWheelTracking::TrackRewardGiven(const ResourcePool& reward) {
    AttrDic data;
    data.SetValue("resources", LXResourcesUtils::GetResourceAmount(reward));
    Track("spinningwheel.rewards_given", data);
}

} // namespace Lexmoor
