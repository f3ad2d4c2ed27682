/*
 * Turns the player's settings, linked accounts and statistics into attribute dictionaries and
 * back, mostly through tables that pair a saved key with a member pointer or type. Settings and
 * links are built anew by Deserialize, while Parse refills a statistics object in place. Its gold
 * and booster setters compare the new total with a threshold from the config and, once that is
 * reached, ask the marketing service to send a flag; the answer comes back through NoteAccepted
 * and ends the sending. Other figures, such as the score, are worked out from the player model
 * when asked for.
 */
#include "game/model/player/PlayerRecords.h"

#include "game/model/ModelTracking.h"
#include "game/model/Sections.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

// A new setting needs a member and a row here. The keys belong to saved data: a value stored under
// a key that is changed here is no longer found.
constexpr std::pair<const char*, bool PlayerSettings::*> kSettings[] = {
    {"notification_setting", &PlayerSettings::NotificationsEnabled},
    {"music_setting", &PlayerSettings::MusicEnabled},
    {"sfx_setting", &PlayerSettings::SfxEnabled},
    {"save_battery_setting", &PlayerSettings::SaveBatteryEnabled},
    {"vibration_setting", &PlayerSettings::VibrationEnabled},
    {"visual_effects_setting", &PlayerSettings::VisualEffectsEnabled},
    {"hint_first_letters_setting", &PlayerSettings::HintFirstLettersEnabled},
};

constexpr std::pair<const char*, PlayerLinks::LinksType> kLinks[] = {{"fb", PlayerLinks::LinksType::FB},
                                                                     {"apple", PlayerLinks::LinksType::APPLE}};

constexpr std::pair<const char*, std::int64_t PlayerStatistics::*> kCounters[] = {
    {"combo_streak", &PlayerStatistics::ComboStreaks},
    {"use_hint", &PlayerStatistics::UseHintPowerUp},
    {"use_select", &PlayerStatistics::UseSelectPowerUp},
    {"use_super_hint", &PlayerStatistics::UseSuperHintPowerUp},
    {"use_firefly_hint", &PlayerStatistics::UseFireflyPowerUp},
};

constexpr std::pair<const char*, bool PlayerStatistics::*> kFlags[] = {
    {"mkt_gold_spent_player_reached_threshhold", &PlayerStatistics::PlayerReachedGoldSpentThreshold},
    {"mkt_gold_earned_player_reached_threshhold", &PlayerStatistics::PlayerReachedGoldEarnedThreshold},
    {"mkt_boosters_earned_player_reached_threshhold", &PlayerStatistics::PlayerReachedBoostersEarnedThreshold},
    {"marketing_level_played_threshold", &PlayerStatistics::PlayerReachedLevelPlayedThreshold},
};

} // namespace

PlayerSettings PlayerSettings::Deserialize(const AttrDic& data) {
    PlayerSettings settings;
    // A key that is absent leaves the member's default, so a document without save_battery_setting
    // gives false there and one without music_setting gives true.
    for (const auto& [key, setting] : kSettings)
        if (data.ContainsKey(key))
            settings.*setting = data.GetValue(key).ToBool();
    return settings;
}

AttrDic PlayerSettings::Serialize() const {
    AttrDic data;
    for (const auto& [key, setting] : kSettings)
        data.SetValue(key, this->*setting);
    return data;
}

void PlayerLinks::AddLink(const std::string& accountId, LinksType type) {
    auto& ids = _ids[static_cast<size_t>(type)];
    if (!accountId.empty() && std::ranges::count(ids, accountId) == 0)
        ids.push_back(accountId);
}

PlayerLinks PlayerLinks::Deserialize(const AttrDic& data) {
    PlayerLinks links;
    for (const auto& [key, type] : kLinks) {
        // The pieces are handled as views, so the string they may point into gets a name and
        // outlives the loop. AddLink drops blanks and repeats: "a,b,a" becomes a and b.
        const std::string ids = data.GetValue(key).ToString();
        for (const std::string_view id : StringUtils::Split(ids, ','))
            links.AddLink(std::string(id), type);
    }
    return links;
}

AttrDic PlayerLinks::Serialize() const {
    AttrDic data;
    for (const auto& [key, type] : kLinks) {
        std::string ids;
        for (const std::string& id : GetLinksArray(type))
            ids += (ids.empty() ? "" : ",") + id;
        data.SetValue(key, ids);
    }
    return data;
}

void PlayerStatistics::Parse(const AttrDic& data) {
    // Releasing the old token expires the weak pointers held by answers still on their way, so a
    // flag accepted for the previous document can't mark this one.
    _document = std::make_shared<bool>();
    _totalWordsFound = data.GetValue("total_words_found").ToLong();
    for (const auto& [key, counter] : kCounters)
        this->*counter = data.GetValue(key).ToLong();
    _goldSpent = data.GetValue("gold_spent").ToLong();
    _goldEarned = data.GetValue("gold_earned").ToLong();
    _boostersEarned = data.GetValue("boosters_earned").ToLong();
    for (const auto& [key, flag] : kFlags)
        this->*flag = data.GetValue(key).ToBool();
    // 0 means not read yet, so the next comparison asks the config again instead of using a
    // threshold cached under the previous document.
    CachedGoldSpentGlobal = CachedGoldEarnedGlobal = CachedBoostersEarnedGlobal = CachedPlayerLevelReachedGlobal = 0;
}

AttrDic PlayerStatistics::Serialize() const {
    AttrDic data;
    // The computed total is saved, not the raw field. Once an estimate made from the levels has
    // been written and parsed back, it is the stored count, and the levels are no longer consulted
    // unless it was 0.
    data.SetValue("total_words_found", GetTotalWordsFound());
    for (const auto& [key, counter] : kCounters)
        data.SetValue(key, this->*counter);
    data.SetValue("gold_spent", _goldSpent);
    data.SetValue("gold_earned", _goldEarned);
    data.SetValue("boosters_earned", _boostersEarned);
    for (const auto& [key, flag] : kFlags)
        data.SetValue(key, this->*flag);
    return data;
}

void PlayerStatistics::UpdateComboStreak() {
    ++ComboStreaks;
    Modified();
}

void PlayerStatistics::OnPowerUpUsed(ResourceType type) {
    // Each comparison adds 1 or 0, so at most one counter moves. Modified fires even for a type
    // that none of them counts.
    UseSelectPowerUp += type == ResourceType::POWER_UP_SELECT;
    UseHintPowerUp += type == ResourceType::POWER_UP_HINT;
    UseSuperHintPowerUp += type == ResourceType::POWER_UP_SUPER_HINT;
    UseFireflyPowerUp += type == ResourceType::POWER_UP_FIREFLY;
    Modified();
}

ErrorDelegate PlayerStatistics::NoteAccepted(bool PlayerStatistics::* flag) {
    return [this, flag, document = std::weak_ptr(_document)](const ErrorPtr& error) {
        // The token is tested first: it expires with a new parse and also when the statistics are
        // destroyed, and then the captured object must not be touched.
        if (!document.expired() && Error::IsNullOrEmpty(error))
            this->*flag = true;
    };
}

void PlayerStatistics::SendMarketingFlag(const std::string& name, bool PlayerStatistics::* flag) {
    auto* sender = FindService<IMarketingFlagSender>();
    // The flag turns true when the answer arrives, not here. Without a sender, or after a failed
    // answer, it stays false and the next setter call that reaches the threshold tries again.
    if (sender && !(this->*flag))
        sender->DoAsyncCallCostPerActionFlagService(name, NoteAccepted(flag));
}

void PlayerStatistics::SetGoldSpent(std::int64_t value) {
    _goldSpent = value;
    if (value >= GetValueForAppsflyerGlobal("marketing_gold_spent_threshold", CachedGoldSpentGlobal))
        SendMarketingFlag("spend_300_gold", &PlayerStatistics::PlayerReachedGoldSpentThreshold);
}

void PlayerStatistics::SetGoldEarned(std::int64_t value) {
    _goldEarned = value;
    if (value >= GetValueForAppsflyerGlobal("marketing_gold_earned_threshold", CachedGoldEarnedGlobal))
        SendMarketingFlag("earn_500_gold", &PlayerStatistics::PlayerReachedGoldEarnedThreshold);
}

void PlayerStatistics::SetBoostersEarned(std::int64_t value) {
    _boostersEarned = value;
    if (value >= GetValueForAppsflyerGlobal("marketing_boosters_earned_threshold", CachedBoostersEarnedGlobal))
        SendMarketingFlag("earn_10_boosters", &PlayerStatistics::PlayerReachedBoostersEarnedThreshold);
}

std::int64_t PlayerStatistics::GetValueForAppsflyerGlobal(std::string_view name, std::int64_t& cache) {
    if (const auto* config = cache == 0 ? FindService<ConfigModel>() : nullptr)
        cache = config->GetAppsflyerEventsGlobal<std::int64_t>(name);
    return cache;
}

std::int64_t PlayerStatistics::GetTotalWordsFound() const {
    auto* content = _totalWordsFound == 0 ? FindService<LevelManager>() : nullptr;
    if (!content)
        return _totalWordsFound;
    std::int64_t words = 0;
    // The highest uncompleted level itself is left out: at 4, with 5, 6 and 8 words in levels 1 to
    // 3, the result is 19. A level that can't be found ends the sum there.
    for (int number = 1; number < _player.HighestLevelNotCompleted(); ++number) {
        const auto level = content->Levels.GetLevel(number);
        if (!level)
            break;
        words += std::ssize(level->Words());
    }
    return words;
}

std::int64_t PlayerStatistics::GetTotalBonusWordsFound() const {
    std::int64_t words = _player.Resources().Get(ResourceType::BONUS_WORD);
    const std::vector<int>& steps = _player.BonusWordsProgressionList();
    std::int64_t claimed = std::max(_player.BonusWordsProgression, 0);
    // Adds the words of the steps already passed to those still held. With steps 5, 10 and 20, a
    // progression of 5 and 3 words held, the loop gives 3 + 5 + 10 + 20 = 38, and the 2 steps
    // beyond the list repeat the last one: 38 + 40 = 78.
    for (size_t i = 0; i < steps.size() && claimed > 0; ++i, --claimed)
        words += steps[i];
    return steps.empty() ? words : words + claimed * steps.back();
}

std::int64_t PlayerStatistics::Score() const { return _player.Resources().Get(ResourceType::TRAVEL_POINTS); }

int PlayerStatistics::MaxLevel() const { return _player.LanguagesProgressionData.MaxLevel(); }

int PlayerStatistics::DailyPuzzlesCompleted() const {
    const auto* puzzles = _player.Find<IFinishedDailyPuzzles>();
    return puzzles ? puzzles->FinishedCount() : 0;
}

std::int64_t PlayerStatistics::DailyStarsReached() const { return _player.Resources().Get(ResourceType::STAR); }

int PlayerStatistics::AmountStickersUnlocked() const { return _player.NextStickerToUnlock; }

} // namespace Lexmoor
