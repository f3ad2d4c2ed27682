/*
 * Turns tables of rewards by rank into sorted ranges for lookup, and feeds the weekly
 * leaderboard's end and pending rewards from the game data into a model. RankedRewards reads the
 * tables named in ToLoad, so these must be filled in before Parse. LeaderBoardsModel is a queue
 * that remembers what was claimed, and LeaderBoardsModelParser fills it.
 */
#include "game/model/config/Rankings.h"

#include "game/model/config/TableRows.h"

#include "framework/core/utils/Numbers.h"
#include "framework/dependency/Injector.h"

namespace Lexmoor {

void RankedRewards::Parse(const AttrDic& config) {
    _rewards.clear();
    for (const Table& table : ToLoad)
        _rewards[table.Type] = ParseTable(table.Document, config[table.Document].AsDic()[table.Tab]);
}

std::vector<RankedRewards::RankedReward> RankedRewards::ParseTable(std::string_view document, const Attr& rows) {
    std::vector<RankedReward> ranges;
    ForEachRow(document, rows, [&](const AttrDic& row) {
        // The lowest int is taken by KNoEndRank, so a minimum starts one above it; that also keeps
        // minimum - 1 from overflowing.
        const int minimum = std::max(row.GetValue("minimum_rank").ToInt(), KNoEndRank + 1);
        // Read before the ranges change, so a row that throws here leaves them as they were.
        const ResourcePool reward = ResourcePoolParser::Parse(row["reward"]);
        // Rows in rising order at 1, 4 and 11 become 1 to 3, 4 to 10, and 11 without an end. This
        // comes before the check for an empty reward, so a row without one still ends the range
        // before it.
        if (!ranges.empty())
            ranges.back().MaximumRank = minimum - 1;
        if (!reward.IsEmpty())
            ranges.insert(std::ranges::upper_bound(ranges, minimum, {}, &RankedReward::MinimumRank),
                          {minimum, KNoEndRank, reward});
    });
    return ranges;
}

std::span<const RankedRewards::RankedReward> RankedRewards::Of(const std::string& type) const {
    // The span points into _rewards and is good until the next Parse clears them. An unknown type
    // gives an empty span.
    const auto found = _rewards.find(type);
    return found == _rewards.end() ? std::span<const RankedReward>() : found->second;
}

void RankedRewards::ForeachRankReward(
    const std::string& type, const std::function<ContinueIteration(int, int, const ResourcePool&)>& action) const {
    for (const RankedReward& range : Of(type))
        if (action(range.MinimumRank, range.MaximumRank, range.Reward) == ContinueIteration::False)
            return;
}

void RankedRewards::WithReward(const std::string& type, int position, const Callback<const ResourcePool&>& action,
                               const Callback<>& noRewardAction) const {
    const auto ranges = Of(type);
    // Finds the first range that starts after the position; the one before it holds the reward.
    // With ranges from 1, 4 and 11, position 5 stops at 11 and takes the reward of 4. Position 0
    // has no range before it.
    const auto beyond = std::ranges::upper_bound(ranges, position, {}, &RankedReward::MinimumRank);
    if (beyond == ranges.begin())
        noRewardAction();
    else
        action(std::prev(beyond)->Reward);
}

void LeaderBoardsModel::SetWeeklyEnd(const DateTime& end) {
    // Stored first, so that listeners already read the new end. The event is raised even if the
    // end is the same as before.
    _weeklyEnd = end;
    OnNewWeeklyEnd();
}

void LeaderBoardsModel::AddUnclaimedReward(const UnclaimedReward& reward) {
    // Later data may still list a reward that was taken, so the claimed ones are compared as well.
    // Rank, week and year must all match.
    if (std::ranges::count(_claimed, reward) + std::ranges::count(_unclaimed, reward) == 0)
        _unclaimed.push_back(reward);
}

LeaderBoardsModel::UnclaimedReward LeaderBoardsModel::GetFirstReward() const {
    if (!HasPendingReward())
        throw ArgumentOutOfRangeException("No reward is pending");
    return _unclaimed.front();
}

LeaderBoardsModel::UnclaimedReward LeaderBoardsModel::RemoveFirstReward() {
    // Throws on an empty queue before anything has changed.
    _claimed.push_back(GetFirstReward());
    _unclaimed.pop_front();
    return _claimed.back();
}

void LeaderBoardsModelParser::InjectMembers(Dependency::Injector& injector) { injector.Required(_model); }

void LeaderBoardsModelParser::Parse(const Attr& gameData) {
    const AttrDic data = gameData.AsDic();
    const AttrDic weekly = data["leaderboards"].AsDic()["weekly"].AsDic();
    ParsePendingRewards(weekly);
    ParsePendingRewards(data["user"].AsDic());
    // Where both places have an end, the outer one is set last and stays, and the event is raised
    // twice.
    ParseEnd(weekly);
    ParseEnd(data);
}

void LeaderBoardsModelParser::ParsePendingRewards(const AttrDic& owner) {
    // {"2024": {"10": {"position": 3}}} becomes rank 3 in week 10 of 2024. An entry whose year or
    // week is no number is skipped.
    for (const auto& [yearKey, weeks] : owner["pending_rewards"].AsDic())
        for (const auto& [weekKey, reward] : weeks.AsDic())
            if (const auto year = ParseNumber<int>(yearKey), week = ParseNumber<int>(weekKey); year && week)
                _model->AddUnclaimedReward({reward.AsDic().GetValue("position").ToInt(), *week, *year});
}

void LeaderBoardsModelParser::ParseEnd(const AttrDic& owner) {
    if (owner.ContainsKey("end_ts"))
        _model->SetWeeklyEnd(DateTime::FromUnixSeconds(owner.GetValue("end_ts").ToLong()));
}

} // namespace Lexmoor
