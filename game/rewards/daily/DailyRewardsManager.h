#pragma once

// The free ticket for the wheel, once for each day of the server's calendar on which the game runs.

#include "game/model/Sections.h"
#include "game/model/dates/DateUtils.h"

#include "framework/dependency/IInjectable.h"

namespace Lexmoor {

class WallClock;

class DailyRewardsManager : public Object, public IPlayerSection, public Dependency::IInjectable {
public:
    /// A new player gets none on the first day.
    YearMonthDay DailyRewardLastAcquiredDate = YearMonthDay::NowServer();
    /// Only carried along.
    YearMonthDay DailyRewardAdsLastResetDate = YearMonthDay::NowServer();

    void CheckDailyRewardDate();
    /// In seconds: a new day brings it, or the end of the wheel's cooldown.
    std::int64_t TimeLeftToNextTicket() const;

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void InitServiceDependencies(PlayerModel&) override { CheckDailyRewardDate(); }
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();

    WallClock* _clock = nullptr;
};

} // namespace Lexmoor
