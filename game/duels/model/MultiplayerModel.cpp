/*
 * Holds the rules of the duels as read from the configuration, and answers questions about them.
 * Parse rebuilds everything from the "multiplayer" table: plain rules, opponents, milestones,
 * streak penalties and the weighted lists for tokens. Milestones and penalties are kept sorted as
 * they are read, and the lookups depend on that order. Levels come by another path, through a tab
 * registered once the level manager has been injected and read on demand by Levels.
 */
#include "game/duels/model/MultiplayerModel.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/config/ConfigValues.h"
#include "game/model/config/TableRows.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"

namespace Lexmoor {
namespace {

using Function = ExtraScoreCollectibleModel::Function;

// Fully transparent, and the same as the default of both colour rules; it stands in when the table
// names no colour.
constexpr Color kNoColor{0, 0, 0, 0};

/// Gives every rule that is a plain value.
void VisitRules(MultiplayerGlobals& rules, const auto& rule) {
    // Passes each key with a reference to its field, so the visitor can deduce the type. A new
    // plain rule needs a field and a line here; colours, the cooldown type, tiers and weighted
    // lists are read separately in ParseGlobals.
    rule("active", rules.Active);
    rule("pvp_active", rules.PvPActive);
    rule("min_bot_games", rules.MinBotGames);
    rule("min_player_level", rules.MinPlayerLevel);
    rule("friends_refresh_interval_seconds", rules.FriendsRefreshIntervalSeconds);
    rule("victories_count_for_chest", rules.VictoriesCountForChest);
    rule("chest_cooldown_time", rules.ChestCooldownTime);
    rule("chest_cooldown_data", rules.ChestCooldownData);
    rule("multi_start_level_trophy", rules.StartingLevel);
    rule("max_trophies", rules.MaxTrophies);
    rule("multi_min_timer_increment", rules.MinTimerIncrement);
    rule("multi_max_timer_increment", rules.MaxTimerIncrement);
    rule("ai_trophy_difference_range", rules.AiTrophyDifferenceRange);
    rule("max_penalized_level", rules.MaxPenalizedLevel);
    rule("ai_known_letters_importance", rules.AiKnownLettersImportance);
    rule("ai_base_word_importance", rules.AiBaseWordImportanceKey);
    rule("ai_word_length_importance", rules.AiWordLengthImportanceKey);
    rule("ai_first_letter_importance", rules.AiFirstLetterImportance);
    rule("ai_best_choice_multiplier", rules.AiBestChoiceMultiplier);
    rule("min_trophy_win", rules.UsualMinTrophyWin);
    rule("max_trophy_win", rules.UsualMaxTrophyWin);
    rule("min_trophy_loss", rules.MinTrophyLoss);
    rule("help_win_trophies_threshold", rules.HelpWinTrophiesThreshold);
    rule("trophy_max_soft_limit", rules.TrophyMaxSoftLimit);
    rule("min_trophy_gain", rules.MinTrophyGain);
    rule("win_bonus_trophies", rules.WinBonusTrophies);
    rule("fun_defeat_count_deactivate_threshold", rules.FunDeactivateThreshold);
    rule("fun_time_factor_min", rules.FunTimeFactorMin);
    rule("fun_time_factor_max", rules.FunTimeFactorMax);
    rule("fun_accelerate_bot_timer", rules.FunAccelerateBotTimer);
    rule("fun_accelerate_bot_value", rules.FunAccelerateBotValue);
    rule("collectibles_enabled", rules.CollectiblesEnabled);
    rule("collectibles_sum_enabled", rules.CollectiblesSumEnabled);
    rule("collectibles_mult_enabled", rules.CollectiblesMultEnabled);
}

ChestCooldownType CooldownTypeOf(const std::string& text) {
    // Enum names are upper case, so "daily" becomes "DAILY" and matches. Text that matches no name
    // is logged and means no cooldown.
    std::string name = text;
    // Taking the letter as unsigned char matters, because toupper is undefined for negative
    // values.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::toupper(letter); });
    if (const auto type = ParseEnum<ChestCooldownType>(name))
        return *type;
    Log::e("MultiplayerModel.ParseGlobals: couldn't parse the ChestCooldownType enum value of " + text + " ");
    return ChestCooldownType::NO_COOLDOWN;
}

/// Behind those that are as large.
template <class T, class Key>
void InsertSorted(std::vector<T>& list, T value, Key key) {
    // upper_bound finds the place after equal keys: 20 put into 10, 20, 30 lands just before 30,
    // so ties keep the table's order. std::move is only a cast here, so the key is still read
    // before insert moves the value.
    list.insert(std::ranges::upper_bound(list, value.*key, {}, key), std::move(value));
}

} // namespace

void MultiplayerModel::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_levelManager);
    injector.Initializer<&MultiplayerModel::OnDependencyReady>(this);
}

void MultiplayerModel::OnDependencyReady() {
    // The reader replaces the whole collection, so levels of an earlier read don't linger.
    _levelTab.Register(*_levelManager, LevelManager::LevelType::MultiPlayer,
                       [this](const AttrList& rows) { _levels = LevelModelCollection(rows); });
}

const LevelModelCollection& MultiplayerModel::Levels() {
    // Reading comes first so that the collection is up to date when returned. The reference is to
    // the member itself, so a later read can change what the caller sees.
    _levelTab.Read();
    return _levels;
}

void MultiplayerModel::Parse(const AttrDic& config) {
    const AttrDic tables = config["multiplayer"].AsDic();
    ParseGlobals(tables["globals"].AsList());

    // This list and the two below are cleared first, since a second Parse would otherwise append
    // to the old rows.
    _opponents.clear();
    for (const Attr& entry : tables["opponents"].AsList()) {
        const AttrDic row = entry.AsDic();
        _opponents.push_back(
            {row.GetValue("name").ToString(), row.GetValue("avatar").ToString(), row.GetValue("tile").ToString()});
    }
    _milestones.clear();
    ForEachRow("multiplayer/milestones", tables["milestones"], [this](const AttrDic& row) {
        const int id = row.GetValue("id").ToInt(), trophies = row.GetValue("trophies").ToInt();
        InsertSorted(_milestones, MilestoneData{id, trophies, ResourcePoolParser::Parse(row["reward"])},
                     &MilestoneData::Trophies);
    });
    _penalties.clear();
    for (const Attr& entry : tables["streak_penalty"].AsList()) {
        const AttrDic row = entry.AsDic();
        InsertSorted(_penalties, Penalty{row.GetValue("streak").ToInt(), row.GetValue("ai_trophy_increase").ToInt()},
                     &Penalty::Streak);
    }
}

void MultiplayerModel::ParseGlobals(const AttrList& rows) {
    // Puts every rule back to its default. The cooldown type depends on this: it is assigned only
    // if its key is present, and would otherwise keep the value of an earlier configuration.
    static_cast<MultiplayerGlobals&>(*this) = {};

    // AddLots only ever adds, so old weights must go before the rows are read.
    _amounts = _sumValues = _multValues = {};
    _functions = {};
    AttrDic globals;
    for (const Attr& row : rows) {
        const std::string key = row.AsDic().GetValue("key").ToString();
        globals.Set(key, row.AsDic()["value"]);
        // Weighted lists are collected row by row rather than from the dictionary, which holds one
        // value per key; that lets repeated keys add up.
        AddLots(key, row.AsDic()["value"]);
    }
    // Assigns every visited rule, whether or not the table has its key, with the conversion chosen
    // by the field's type.
    VisitRules(*this, [&]<class T>(const char* key, T& rule) { rule = ReadAs<T>(globals[key]); });
    PlayerColor = ColorHelper::GetColor(globals, "multi_player_color").value_or(kNoColor);
    OpponentColor = ColorHelper::GetColor(globals, "multi_opponent_color").value_or(kNoColor);
    if (globals.ContainsKey("chest_cooldown_type"))
        ChestCooldownType = CooldownTypeOf(globals.GetValue("chest_cooldown_type").ToString());

    // Tiers are kept in the table's order and not sorted here; GetTierIndex needs them ascending.
    _sumTiers = globals["collectibles_sum_tiers"].AsList().ToList<int>();
    _multTiers = globals["collectibles_mult_tiers"].AsList().ToList<int>();
}

void MultiplayerModel::AddLots(const std::string& key, const Attr& value) {
    if (key == "collectibles_sum_probability")
        _functions.Add(Function::Sum, value.AsValue().ToInt());
    if (key == "collectibles_mult_probability")
        _functions.Add(Function::Mult, value.AsValue().ToInt());
    // Each pair ties a key to the list it fills. Keys of ordinary rules match nothing and leave
    // the lists alone.
    for (const auto& [name, lots] : {std::pair("collectibles_amount_probability", &_amounts),
                                     std::pair("collectibles_sum_value_probability", &_sumValues),
                                     std::pair("collectibles_mult_value_probability", &_multValues)})
        if (key == name)
            for (const Attr& entry : value.AsList())
                lots->Add(entry.AsDic().GetValue("value").ToInt(), entry.AsDic().GetValue("probability").ToInt());
}

OpponentData MultiplayerModel::GetOpponentData(int index) const {
    // With 3 opponents, index 7 gives the one at 1. The empty check must come first, as the
    // remainder by zero is undefined, and the index must not be negative.
    return _opponents.empty() ? OpponentData() : _opponents[static_cast<size_t>(index % OpponentDataCount())];
}

// Returns the lowest milestone whose id isn't among the claimed ones, even if a higher one is:
// with ids 1, 2, 3 and 1 and 3 claimed, it gives 2. The pointer goes into the model's own list, so
// it must not be kept across a Parse.
const MilestoneData* MultiplayerModel::GetNextMilestoneNotClaimed(const std::vector<int>& milestonesClaimed) const {
    const auto next = std::ranges::find_if(_milestones, [&](const MilestoneData& milestone) {
        return std::ranges::count(milestonesClaimed, milestone.Id) == 0;
    });
    return next == _milestones.end() ? nullptr : &*next;
}

int MultiplayerModel::GetLastMilestoneClaimedTrophies(const std::vector<int>& milestonesClaimed) const {
    int trophies = 0;
    const MilestoneData* next = GetNextMilestoneNotClaimed(milestonesClaimed);
    for (const MilestoneData& milestone : _milestones) {
        // Comparing addresses works because the pointer comes from this same list. With trophies
        // 10, 20, 30 and the second unclaimed, the result is 10; when all are claimed the pointer
        // is null, the loop runs through, and the result is 30.
        if (&milestone == next)
            break;
        trophies = milestone.Trophies;
    }
    return trophies;
}

std::optional<int> MultiplayerModel::StreakPenalty(int streak) const {
    std::optional<int> trophies;
    // Penalties are sorted by streak, so the last one that fits is the highest threshold reached.
    // With 50 trophies from a streak of 3 and 100 from 5, a streak of 4 gives 50 and a streak of 2
    // gives nothing.
    for (const Penalty& penalty : _penalties)
        if (penalty.Streak <= streak)
            trophies = penalty.Trophies;
    return trophies;
}

int MultiplayerModel::GetTierIndex(int scoreValue, Function collectibleType) const {
    const std::vector<int>& tiers = collectibleType == Function::Sum ? _sumTiers : _multTiers;
    // Finds the first threshold above the score; the tier is the one before it. For 5, 10, 20, a
    // score of 10 gives 1, a score of 4 gives -1, and 20 or more gives 2. An empty list also gives
    // -1.
    const auto above = std::ranges::find_if(tiers, [&](int threshold) { return threshold > scoreValue; });
    return static_cast<int>(above - tiers.begin()) - 1;
}

int MultiplayerModel::RandomCollectibleAmount(Random& random) const { return _amounts.Draw(random); }

Function MultiplayerModel::RandomCollectibleType(Random& random) const { return _functions.Draw(random); }

int MultiplayerModel::GetRandomCollectibleValue(Function collectibleType, Random& random) const {
    // Every type other than Sum draws from the multiplier values.
    return (collectibleType == Function::Sum ? _sumValues : _multValues).Draw(random);
}

} // namespace Lexmoor
