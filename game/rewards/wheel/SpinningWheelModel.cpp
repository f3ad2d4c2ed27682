/*
 * Reads the wheels' themes, slot lists and settings from the configuration and puts together the
 * slots for a wheel. Parse sorts themes by the ticket they cost and reads each reward list once,
 * however many themes name it. Later GetActiveTheme picks the theme to show, and GetWheelData
 * turns its list into a layout, mixing fixed slots with ones drawn by chance. Entries are shared
 * pointers, so layouts handed out earlier survive a new Parse.
 */
#include "game/rewards/wheel/SpinningWheelModel.h"

#include "game/model/config/TableRows.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/utils/LXUtils.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/UnknownNames.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

// A theme's cost decides which kind of wheel it belongs to; AddTheme compares it exactly.
constexpr char kCost[] = "ticket";
constexpr char kVipCost[] = "vip_wheel_ticket";
constexpr char kTriviaCost[] = "trivia_ticket";

} // namespace

// The plain "reward" always takes index 0, and the incremental ones follow. So the list is never
// empty, which GetReward and Serialize rely on.
SpinningWheelEntry::SpinningWheelEntry(const AttrDic& row)
    : _baseRewards{ResourcePoolParser::Parse(row["reward"])},
      _alternativeReward(ResourcePoolParser::Parse(row["alternative_reward"])),
      _weight(row.GetValue("weight").ToDouble()), _appearWeight(row.GetValue("appear_weight").ToDouble()),
      _isSpecial(row.GetValue("special").ToBool()), _incrementalIndex(row.GetValue("incremental_index").ToInt()) {
    for (const Attr& reward : row["incremental_rewards"].AsList())
        _baseRewards.push_back(ResourcePoolParser::Parse(reward));
}

// Writes the keys that the constructor reads: the first reward under "reward", the others under
// "incremental_rewards", so that a saved slot comes back with its progress.
AttrDic SpinningWheelEntry::Serialize() const {
    AttrList further;
    for (size_t i = 1; i < _baseRewards.size(); ++i)
        further.Add(ResourcePoolParser::Serialize(_baseRewards[i]));
    AttrDic row;
    row.Set("reward", ResourcePoolParser::Serialize(_baseRewards.front()));
    row.Set("incremental_rewards", further);
    row.Set("alternative_reward", ResourcePoolParser::Serialize(_alternativeReward));
    row.SetValue("weight", _weight);
    row.SetValue("appear_weight", _appearWeight);
    row.SetValue("special", _isSpecial);
    row.SetValue("incremental_index", _incrementalIndex);
    return row;
}

// An index past the end stays on the last reward: with three rewards, 5 gives the third, and a
// negative index the first. If the player can't use that reward, the alternative takes its place
// without a check of its own.
const ResourcePool& SpinningWheelEntry::GetReward(int index) const {
    const auto& reward = _baseRewards[static_cast<size_t>(std::clamp<int>(index, 0, _baseRewards.size() - 1))];
    return LXUtils::ValidateReward(reward, Service<PlayerModel>()) ? reward : _alternativeReward;
}

std::string SpinningWheelEntry::ToString() const {
    std::string text;
    for (size_t i = 0; i < _baseRewards.size(); ++i)
        text += Format("reward[{0}] {1} == ", i, _baseRewards[i].ToString());
    return text + Format("alternative_reward {0} == appear_weight {1} == special {2} == weight {3}",
                         _alternativeReward.ToString(), _appearWeight, _isSpecial, _weight);
}

void SpinningWheelModel::Parse(const AttrDic& config) {
    const AttrDic table = config["spinning_wheel"].AsDic();
    // Everything is emptied first, so that a configuration read again leaves no old themes or
    // slots behind.
    _entries.clear();
    _normalThemes.clear();
    _vipThemes.clear();
    _triviaThemes.clear();

    // Taken once, so that all themes are measured against the same moment.
    const std::int64_t now = DateUtils::NowServerTimestamp();
    ForEachRow("spinning_wheel/themes", table["themes"], [&](const AttrDic& row) {
        const auto theme = std::make_shared<SpinningWheelTheme>(row);
        // A theme whose list is missing is noted but still added; GetWheelData then returns an
        // empty layout for it.
        if (!table.ContainsKey(theme->RewardsId))
            NoteUnknownName(theme->RewardsId, table.Keys());
        else if (!_entries.contains(theme->RewardsId))
            ReadEntries(theme->RewardsId, table[theme->RewardsId]);
        AddTheme(theme, now);
    });

    // The settings come as rows of "key" and "value" and are gathered into one dictionary for
    // ParseSettings.
    AttrDic settings;
    for (const Attr& element : table["config"].AsList()) {
        const AttrDic row = element.AsDic();
        settings.Set(row.GetValue("key").ToString(), row["value"]);
    }
    ParseSettings(settings);
}

void SpinningWheelModel::ReadEntries(const std::string& rewardsId, const Attr& rows) {
    auto& entries = _entries[rewardsId];
    ForEachRow("spinning_wheel", rows,
               [&entries](const AttrDic& entry) { entries.push_back(std::make_shared<SpinningWheelEntry>(entry)); });
    // Such a list is only noted and stays in use. Without any weight there is nothing to base a
    // draw on.
    if (std::ranges::none_of(entries, [](const auto& entry) { return entry->Weight() > 0; }))
        NoteMisread(rewardsId, "list of slots of which one weighs anything");
}

void SpinningWheelModel::AddTheme(SpinningWheelThemePtr theme, std::int64_t now) {
    // Themes that are over are dropped for good until the next Parse. Those that haven't begun yet
    // are kept, and GetActiveTheme sorts them out by time.
    if (theme->TsFinish && *theme->TsFinish < now)
        return;
    if (theme->Cost == kCost)
        _normalThemes.push_back(theme);
    else if (theme->Cost == kVipCost)
        _vipThemes.push_back(theme);
    else if (theme->Cost != kTriviaCost)
        Log::e("Not recognized spinning wheel type " + theme->Cost);
    else if (!_triviaThemes.emplace(theme->Id, theme).second)
        Log::e(Format("Two trivia themes of the spinning wheel have the id {0}; the first one counts.", theme->Id));

    // Only themes with an end still ahead fetch their assets early, even before they start. The
    // everyday theme has no end and is left out, as is one that ends this very second.
    if (!theme->TsFinish || *theme->TsFinish <= now)
        return;
    // What isn't on the device yet gets downloaded; only the ordinary wheel's assets, once they
    // are there, are loaded ahead as well.
    if (!theme->AreAllAssetsDownloaded())
        theme->PreDownloadAssets();
    else if (theme->Cost == kCost)
        theme->PreLoadAssets();
}

void SpinningWheelModel::ParseSettings(const AttrDic& settings) {
    const auto isOn = [&](std::string_view key) { return settings.GetValue(key).ToBool(); };
    const int cooldown = settings.GetValue("cooldown_free_spinning_wheel_ticket").ToInt();
    // A cooldown of 0 or less would make a free ticket due at every check, so the default stands
    // in for it.
    CooldownFreeSpinningWheelTicket = cooldown < 1 ? DefaultCooldown : cooldown;
    FreeSpinningButtonEnabled = isOn("free_spinning_wheel_icon_enabled");
    AccumulateFreeSpinningWheelTickets = isOn("accumulate_free_spinning_wheel_tickets");
    PremiumWheelEnabled = isOn("premium_wheel_enabled");
    // A configured level can raise the default but not go below it. Without the key the level is
    // 0, and PremiumWheelEnabled alone decides.
    PremiumWheelUnlockLevel =
        settings.ContainsKey("premium_wheel_unlock_level")
            ? std::max(settings.GetValue("premium_wheel_unlock_level").ToInt(), DefaultPremiumWheelUnlockLevel)
            : 0;
    ShowButtonAtEndLevel = isOn("show_button_at_end_level");
    RewardsVisualId = settings.GetValue("rewards_visual_id").ToString();
    AlwaysShowRewardInfo = isOn("always_show_reward_info");
    AutoSpinOnOpen = isOn("auto_spin_on_open");
    AutoSpinDelay = settings.GetValue("auto_spin_delay").ToFloat();
}

// Takes the first theme that is running, then the first without start and finish, then simply the
// first in the list. None comes back only from an empty list, so the order in the configuration
// matters.
SpinningWheelThemePtr SpinningWheelModel::GetActiveTheme(const Themes& themes) {
    const std::int64_t now = DateUtils::NowServerTimestamp();
    const auto running = std::ranges::find_if(themes, [&](const auto& theme) { return theme->IsRunning(now); });
    if (running != themes.end())
        return *running;
    const auto everyday =
        std::ranges::find_if(themes, [](const auto& theme) { return !theme->TsStart && !theme->TsFinish; });
    return everyday != themes.end() ? *everyday : themes.empty() ? nullptr : themes.front();
}

// An unknown id is logged and falls back to the theme with id 0; without that one the result is
// null.
SpinningWheelThemePtr SpinningWheelModel::GetTheme(int id) const {
    auto found = _triviaThemes.find(id);
    if (found == _triviaThemes.end()) {
        Log::e(Format("Couldn't find spinning wheel id - {0}. Verify it exists", id));
        found = _triviaThemes.find(0);
    }
    return found == _triviaThemes.end() ? nullptr : found->second;
}

// Entries with an appear weight of 1 or more are fixed slots, even if there are more of them than
// amountRewards. The others only compete for the places left. Here the appear weight decides
// whether a slot is on the wheel, and Weight how likely a spin is to land on it.
SpinningWheelLayout SpinningWheelModel::GetWheelData(const std::string& rewardsId, int amountRewards) const {
    SpinningWheelLayout layout, pool;
    const auto found = _entries.find(rewardsId);
    if (found == _entries.end())
        return layout;
    const auto isFull = [&] { return static_cast<int>(layout.Count()) >= amountRewards; };
    for (const SpinningWheelEntryPtr& entry : found->second) {
        if (entry->AppearWeight() >= 1) {
            // A copy, so that wins on this wheel leave the configured entry as it was.
            layout.Add(std::make_shared<SpinningWheelEntry>(*entry), entry->Weight());
            continue;
        }
        // The list's own entry, so that its next win goes on where this one ends.
        pool.Add(entry, entry->AppearWeight());
        if (static_cast<int>(layout.Count()) == amountRewards)
            return layout;
    }
    // GetAndRemove keeps an entry from taking two places. With 8 places, 5 fixed slots and 6 in
    // the pool, 3 are drawn; with only 2 in the pool the wheel is still one short.
    while (!isFull() && pool.Count() > 0) {
        const SpinningWheelEntryPtr entry = pool.GetAndRemove();
        layout.Add(entry, entry->Weight());
    }
    // A wheel that is still short is filled up to TOTAL_REWARDS by repeating its own slots. An
    // empty layout has nothing to repeat and stays empty.
    if (!isFull() && layout.Count() > 0)
        while (layout.Count() < TOTAL_REWARDS) {
            const SpinningWheelEntryPtr entry = layout.Get();
            // Each repeat is an entry of its own: it counts its own wins, and the manager, which
            // finds a drawn slot by its pointer, gets the right position.
            layout.Add(std::make_shared<SpinningWheelEntry>(*entry), entry->Weight());
        }
    return layout;
}

} // namespace Lexmoor
