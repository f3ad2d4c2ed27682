/*
 * Hands out rewards from named stacks at random, without repeating one until the whole stack has
 * been claimed. The config supplies the stacks, and the player's state keeps the claimed ids for
 * each stack and saves them. A caller gets a reward from GetNextReward and must report it through
 * OnRewardClaimed, because picking one records nothing.
 */
#include "game/rewards/granting/RewardStacks.h"

#include "game/model/config/GameModel.h"
#include "game/model/config/TableRows.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"

#include "engine/base/Random.h"

namespace Lexmoor {
namespace {

constexpr char kStatesKey[] = "reward_stack_states";

std::vector<IdentifiedReward> ParseStack(const Attr& table) {
    std::vector<IdentifiedReward> rewards;
    ForEachRow("rewards", table.AsDic()["rewards"], [&](const AttrDic& row) {
        rewards.push_back({row.GetValue("id").ToInt(), ResourcePoolParser::Parse(row["rewards"]),
                           row.GetValue("reward_visuals_id").ToString()});
    });
    return rewards;
}

} // namespace

std::vector<IdentifiedReward> GameModelRewardStacks::GetRewards(const std::string& stackId) const {
    // An unknown stack gives an empty list, which GetNextReward turns into no reward.
    const auto found = _stacks.find(stackId);
    return found == _stacks.end() ? std::vector<IdentifiedReward>() : found->second;
}

void GameModelRewardStacks::Parse(const AttrDic& config) {
    // Replaces all stacks at once, so nothing of an earlier config remains. The names on the left
    // are those that callers and the saved claims use, and they differ from the config's keys.
    _stacks = {{"daily_puzzle", ParseStack(config["daily_puzzles_v2"])},
               {"multiplayer_reward", ParseStack(config["multiplayer"])}};
}

bool PlayerModelRewardStackStates::HasBeenClaimed(const std::string& stackId, const IdentifiedReward& reward) {
    return std::ranges::count(GetClaimedList(stackId), reward.Id) > 0;
}

void PlayerModelRewardStackStates::OnRewardClaimed(const std::string& stackId, const IdentifiedReward& reward) {
    GetClaimedList(stackId).push_back(reward.Id);
}

void PlayerModelRewardStackStates::Parse(const AttrDic& document) {
    // Claims from before the load must not mix with the saved ones: a stack missing from the
    // document starts with none claimed.
    _claimed.clear();
    for (const Attr& element : document[kStatesKey].AsList()) {
        const AttrDic row = element.AsDic();
        _claimed[row.GetValue("stack_name").ToString()] = row["claimed_list"].AsList().ToList<int>();
    }
}

void PlayerModelRewardStackStates::Serialize(AttrDic& document) const {
    AttrList rows;
    for (const auto& [name, ids] : _claimed) {
        AttrList claimed;
        for (const int id : ids)
            claimed.AddValue(id);
        AttrDic row;
        row.SetValue("stack_name", name);
        row.Set("claimed_list", claimed);
        rows.Add(row);
    }
    document.Set(kStatesKey, rows);
}

std::optional<IdentifiedReward> RewardStackHelper::GetNextReward(const std::string& stackId, PlayerModel& player,
                                                                 const GameModel& game) {
    auto& states = player.Get<PlayerModelRewardStackStates>();
    const auto all = game.Get<GameModelRewardStacks>().GetRewards(stackId);
    auto left = all;
    // With ids 1, 2 and 3 in the stack and 1 and 3 claimed, only 2 can be picked. Once 2 is
    // claimed too, nothing is left and a new series offers all three again.
    std::erase_if(left, [&](const IdentifiedReward& reward) { return states.HasBeenClaimed(stackId, reward); });
    if (left.empty()) {
        states.StartNewSeries(stackId);
        left = all;
    }
    // Still empty after the refill means that the stack itself has no rewards, and there is
    // nothing to pick from.
    if (left.empty())
        return std::nullopt;
    // Until a claim is reported, another call picks afresh and may return a different reward, so
    // the caller has to keep the one it shows.
    return Random::Shared().Pick(left);
}

void RewardStackHelper::OnRewardClaimed(const std::string& stackId, const IdentifiedReward& reward,
                                        PlayerModel& player) {
    player.Get<PlayerModelRewardStackStates>().OnRewardClaimed(stackId, reward);
}

} // namespace Lexmoor
