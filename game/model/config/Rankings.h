#pragma once

// Rewards by rank, and the weekly leaderboard's news from the login.

#include "game/model/Sections.h"
#include "game/model/config/ConfigParser.h"

#include "framework/core/utils/DateTime.h"
#include "framework/dependency/IInjectable.h"

#include <deque>
#include <map>

namespace Lexmoor {

enum class ContinueIteration { False, True };

class RankedRewards : public Object, public IConfigSection {
public:
    static constexpr int KNoEndRank = std::numeric_limits<int>::min();

    struct Table {
        std::string Type;
        std::string Document;
        std::string Tab;
    };
    /// A feature that has such a table names it here, before the load.
    std::vector<Table> ToLoad;

    /// Rows are {"minimum_rank": 4, "reward": {...}}.
    void Parse(const AttrDic& config) override;

    /// With the first rank, the last one and the reward of each range, from the top.
    void ForeachRankReward(const std::string& type,
                           const std::function<ContinueIteration(int, int, const ResourcePool&)>& action) const;
    void WithReward(const std::string& type, int position, const Callback<const ResourcePool&>& action,
                    const Callback<>& noRewardAction = {}) const;

private:
    struct RankedReward {
        int MinimumRank;
        int MaximumRank;
        ResourcePool Reward;
    };

    static std::vector<RankedReward> ParseTable(std::string_view document, const Attr& rows);
    std::span<const RankedReward> Of(const std::string& type) const;

    std::map<std::string, std::vector<RankedReward>> _rewards;
};

class LeaderBoardsModel : public Object {
public:
    struct UnclaimedReward {
        int Rank = 0;
        int Week = 0;
        int Year = 0;

        bool operator==(const UnclaimedReward&) const = default;
    };

    const DateTime& WeeklyEnd() const { return _weeklyEnd; }
    void SetWeeklyEnd(const DateTime& end);
    Event<> OnNewWeeklyEnd;

    /// Unless it is waiting or was claimed already.
    void AddUnclaimedReward(const UnclaimedReward& reward);
    bool HasPendingReward() const { return !_unclaimed.empty(); }
    // Without a pending one these are errors.
    UnclaimedReward GetFirstReward() const;
    UnclaimedReward RemoveFirstReward();

private:
    std::deque<UnclaimedReward> _unclaimed;
    std::vector<UnclaimedReward> _claimed;
    DateTime _weeklyEnd;
};

class LeaderBoardsModelParser : public Object, public CustomDataParser, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void Parse(const Attr& gameData) override;

private:
    void ParsePendingRewards(const AttrDic& owner);
    void ParseEnd(const AttrDic& owner);

    LeaderBoardsModel* _model = nullptr;
};

} // namespace Lexmoor
