/*
 * Gives a free wheel ticket once the server's date has passed the day of the last one. The check
 * runs when the clock reports a new day and when the player's services are set up. The last date
 * is saved with the player, so a restart on the same day doesn't give a second ticket.
 */
#include "game/rewards/daily/DailyRewardsManager.h"

#include "game/contracts/features/Features.h"
#include "game/contracts/store/Store.h"
#include "game/model/dates/WallClock.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {

void DailyRewardsManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_clock);
    injector.Initializer<&DailyRewardsManager::OnDependencyReady>(this);
}

// Runs as the injector's initializer because it dereferences _clock, which is null until it has
// been injected.
void DailyRewardsManager::OnDependencyReady() {
    _clock->OnNewDay.Add(Bind<&DailyRewardsManager::CheckDailyRewardDate>(this));
}

void DailyRewardsManager::CheckDailyRewardDate() {
    const YearMonthDay today = YearMonthDay::NowServer();
    // With the 4th stored, a check on the 4th or an earlier day ends here. A check on the 7th
    // gives one ticket, not three.
    if (DailyRewardLastAcquiredDate >= today)
        return;
    Service<IFreeSpinningWheelTicketsManager>().GiveTicket();
    if (auto& subscriptions = Service<ISubscriptions>(); subscriptions.IsEnabled())
        subscriptions.OnANewDay();
    DailyRewardLastAcquiredDate = today;
}

std::int64_t DailyRewardsManager::TimeLeftToNextTicket() const {
    const DateTime nextDay = DailyRewardLastAcquiredDate.Midnight() + std::chrono::days(1);
    const auto left = std::chrono::duration_cast<std::chrono::seconds>(nextDay - DateUtils::NowServer()).count();
    // The shorter wait wins: 7200 seconds to midnight and 3600 of cooldown give 3600. A midnight
    // already past gives 0.
    return std::clamp<std::int64_t>(left, 0, Service<IFreeSpinningWheelTicketsManager>().TimeLeftToNextFreeSpin());
}

void DailyRewardsManager::Parse(const AttrDic& document) {
    const AttrDic saved = document["daily_rewards"].AsDic();
    // A later day than today is a wrong clock's.
    DailyRewardLastAcquiredDate = std::min(
        YearMonthDay::Parse(saved["date"].AsDic()).value_or(DailyRewardLastAcquiredDate), YearMonthDay::NowServer());
    DailyRewardAdsLastResetDate =
        YearMonthDay::Parse(saved["ads_date_key"].AsDic()).value_or(DailyRewardAdsLastResetDate);
}

void DailyRewardsManager::Serialize(AttrDic& document) const {
    AttrDic saved;
    saved.Set("date", DailyRewardLastAcquiredDate.Serialize());
    saved.Set("ads_date_key", DailyRewardAdsLastResetDate.Serialize());
    document.Set("daily_rewards", saved);
}

} // namespace Lexmoor
