/*
 * Reads a feature's milestones and works out which one the player can claim. Progress is just two
 * numbers, the points and the goal of the last claimed milestone; the next, last and pending
 * milestones are searched for from these at each call. The search takes the first match, so it
 * relies on milestones in ascending order of their goals, as GetMilestones returns them.
 */
#include "game/features/core/FeatureMilestones.h"

#include "game/model/config/TableRows.h"
#include "game/rewards/wheel/SpinningWheelModel.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

// The result points into the vector, so it holds only until the vector changes. Null when nothing
// matches.
template <class Condition>
const FeatureMilestoneData* FindFirst(const std::vector<FeatureMilestoneData>& milestones, Condition condition) {
    const auto found = std::ranges::find_if(milestones, condition);
    return found == milestones.end() ? nullptr : &*found;
}

} // namespace

// --- Milestones ------------------------------------------------------------------------------------------------------

FeatureMilestoneData::FeatureMilestoneData(const AttrDic& row)
    : Id(row.GetValue("id").ToInt()), Goal(row.GetValue("goal").ToInt()),
      SpinningWheelId(row.GetValue("spinning_wheel_id").ToInt()), Reward(ResourcePoolParser::Parse(row["reward"])),
      RewardVisualId(row.GetValue("reward_visual_id").ToString()),
      BackgroundUI(UiAsset::GetAsset(row, "background_ui")), CompletedUI(UiAsset::GetAsset(row, "completed_ui")),
      Icon(DownloadableUiAsset::GetAsset(row, "icon")), IconBig(DownloadableUiAsset::GetAsset(row, "icon_big")) {
    LogMissingKeys("milestones", row,
                   {"background_ui", "completed_ui", "icon"}); // without them it has no mark on its bar
}

// The wheel's textures come first, if its id has a theme, followed by whichever of the two icons
// the row has.
std::vector<std::string> FeatureMilestoneData::DownloadableTextures() const {
    std::vector<std::string> textures;
    if (const auto wheel = Service<SpinningWheelModel>().GetTheme(SpinningWheelId))
        textures = wheel->DownloadableTextures();
    for (const auto* icon : {&Icon, &IconBig})
        if (*icon)
            textures.push_back((*icon)->Texture);
    return textures;
}

FeatureMilestoneDataCollection::FeatureMilestoneDataCollection(const Attr& rows) {
    ForEachRow("milestones", rows, [this](const AttrDic& row) { _milestones.emplace_back(row); });
}

// An unknown id is logged and answered with the first milestone, or with a blank one when there
// are none, so the caller always gets a valid reference.
const FeatureMilestoneData& FeatureMilestoneDataCollection::GetMilestone(int id) const {
    static const FeatureMilestoneData none;
    if (const auto* milestone = FindFirst(_milestones, [id](const auto& each) { return each.Id == id; }))
        return *milestone;
    Log::e("Milestone id " + std::to_string(id) + " does NOT exist. Returning another in place");
    return _milestones.empty() ? none : _milestones.front();
}

std::vector<FeatureMilestoneData> FeatureMilestoneDataCollection::GetMilestones(const std::vector<int>& ids) const {
    std::vector<FeatureMilestoneData> milestones;
    for (const int id : ids)
        milestones.push_back(GetMilestone(id));
    // Ids may come in any order: if 3 has goal 50 and 1 has goal 10, {3, 1} becomes 10, 50.
    // Without this, NextMilestoneToClaim could skip a lower goal.
    std::ranges::sort(milestones, {}, &FeatureMilestoneData::Goal);
    return milestones;
}

// --- Progress --------------------------------------------------------------------------------------------------------

void FeatureMilestoneStorageData::Parse(const AttrDic& data) {
    MilestoneGoalClaimed = data.GetValue("milestone_goal_claimed").ToInt();
    // A negative count in the document reads as 0.
    MilestonePoints = std::max(data.GetValue("milestone_points").ToInt(), 0);
}

AttrDic FeatureMilestoneStorageData::Serialize() const {
    AttrDic data;
    data.SetValue("milestone_goal_claimed", MilestoneGoalClaimed);
    data.SetValue("milestone_points", MilestonePoints);
    return data;
}

void FeatureMilestonesManager::IncreaseMilestoneCount() {
    ++_progress.MilestonePoints;
    OnMilestonesPointsUpdate();
}

// With goals 10, 25 and 50, a claimed goal of 0 gives 10, a claimed 10 gives 25, and a claimed 50
// gives null.
const FeatureMilestoneData* FeatureMilestonesManager::NextMilestoneToClaim() const {
    return FindFirst(Milestones, [this](const auto& each) { return each.Goal > _progress.MilestoneGoalClaimed; });
}

// Needs an exact match, so it is null before the first claim, and also when the claimed goal is no
// longer among the milestones.
const FeatureMilestoneData* FeatureMilestonesManager::LastClaimedMilestone() const {
    return FindFirst(Milestones, [this](const auto& each) { return each.Goal == _progress.MilestoneGoalClaimed; });
}

// Offers one milestone at a time, the lowest first. With goals 10, 25 and 50, 30 points and 10
// claimed, it is 25; once that is claimed, 50 is next but out of reach, so null.
const FeatureMilestoneData* FeatureMilestonesManager::MilestonePendingClaim() const {
    const FeatureMilestoneData* next = NextMilestoneToClaim();
    return next && next->Goal <= _progress.MilestonePoints ? next : nullptr;
}

// After the last claim it stays on that last milestone, so there is still one to show.
const FeatureMilestoneData* FeatureMilestonesManager::CurrentMilestone() const {
    const FeatureMilestoneData* next = NextMilestoneToClaim();
    return next ? next : LastClaimedMilestone();
}

// Zero or less once the goal is reached: 30 points towards a goal of 25 give -5.
int FeatureMilestonesManager::PointsToNextMilestone() const {
    if (const FeatureMilestoneData* current = CurrentMilestone())
        return current->Goal - _progress.MilestonePoints;
    Log::e("Trying to get current milestone progress with wrong data");
    return 0;
}

// Accepts only the milestone that is pending now, so a higher one can't be claimed ahead of a
// lower one, nor one without enough points.
bool FeatureMilestonesManager::TryClaimNextMilestone(const FeatureMilestoneData& milestone) {
    const FeatureMilestoneData* pending = MilestonePendingClaim();
    if (!pending || pending->Id != milestone.Id)
        return false;
    // Stored before the claim is announced, so whoever reacts to it already sees the following
    // milestone as the next.
    _progress.MilestoneGoalClaimed = pending->Goal;
    OnMilestoneClaimed(*pending);
    return true;
}

} // namespace Lexmoor
