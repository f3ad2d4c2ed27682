/*
 * Decides when a bonus game is due, offers or starts it, and remembers what has been done and
 * paid. SetConfig fills the placements from the table, while word searches arrive through the
 * level tab. The TryTrigger methods pick a placement for TryTriggerFlow, which starts a GDPR game
 * directly and sends the others through OfferBonusGame and its intro to LaunchBonusGame. Once the
 * board has gone or the intro was skipped, OnPlacementCompleted marks the placement so that it
 * doesn't come again. The daily quiz has marks of its own, kept by day of the year.
 */
#include "game/minigames/bonus_games/BonusGameFeature.h"

#include "game/board/end/EndLevelPopupBase.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/minigames/DayOfYear.h"
#include "game/minigames/bonus_games/BonusGameIntroPopupController.h"
#include "game/minigames/bonus_games/DailyGrammarChallenge.h"
#include "game/minigames/bonus_games/RidoZudBoardController.h"
#include "game/minigames/bonus_games/RidoZudLevelModel.h"
#include "game/minigames/quiz/BonusGameChoiceBoardController.h"
#include "game/minigames/quiz/BonusGameChoiceModeHandlers.h"
#include "game/minigames/quiz/BonusGameChoiceQuestions.h"
#include "game/model/config/ConfigValues.h"
#include "game/model/config/TableRows.h"
#include "game/model/player/PlayerServices.h"
#include "game/ui/popups/Popups.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/IReadFollower.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/scene/World.h"

namespace Lexmoor {
namespace {

using PlacementType = BonusGameFeaturePlacementType;

// Any level type but "RIDOZUD" becomes a quiz, a misspelt one included. Level isn't set here: the
// callers take it from the placement rules or from the day, and a GDPR placement goes without.
BonusGameFeaturePlacement ReadPlacement(const AttrDic& row) {
    return {.LevelType = row.GetValue("level_type") == "RIDOZUD" ? LevelType::RIDOZUD : LevelType::BONUS_GAME_CHOICE,
            .QuestionIds = row["question_ids"].AsList().ToList<int>(),
            .Time = row.GetValue("time").ToLong(),
            .BaseReward = ResourcePoolParser::Parse(row["basic_reward"]),
            .BonusReward = ResourcePoolParser::Parse(row["bonus_reward"]),
            .RewardVisualsId = row.GetValue("reward_visuals_id").ToString()};
}

/// Nothing else lies over the board, or over its end popup.
bool IsPlayerAt(const BoardSceneController& board) {
    const UIScreen* top = UI::Screens().TopScreen();
    return top && (top == &board.UiScreen() || top->Get<EndLevelPopupBase>());
}

// Null if the number has no placement. The pointer leads into the map itself, so it is good only
// until the map is cleared, as happens when the table is read again.
template <class Placements>
const BonusGameFeaturePlacement* Find(const Placements& placements, int number) {
    const auto placement = placements.find(number);
    return placement == placements.end() ? nullptr : &placement->second;
}

} // namespace

void BonusGameFeature::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_playerData);
    injector.Required(_levelManager);
    injector.Required(_questions);
    injector.Required(_assets);
    // OnInjected dereferences _levelManager, so the services above must be filled in before it
    // runs.
    injector.Initializer<&BonusGameFeature::OnInjected>(this);
    Feature::InjectMembers(injector);
}

void BonusGameFeature::OnInjected() {
    _tab.Register(*_levelManager, LevelManager::LevelType::RidoZud,
                  [this](const AttrList& rows) { ReadWordSearches(rows); });
}

// --- What the table says ---------------------------------------------------------------------------------------------

void BonusGameFeature::SetConfig(const AttrDic& featureConfig, const AttrDic& globals) {
    // The default's type decides the type that is read. Hence std::string("3") below: a bare
    // literal would make T a const char*.
    const auto value = [&globals]<class T>(const char* key, T defaultValue) {
        return ConfigParser::GetGlobalOrDefaultValue(globals, key, defaultValue);
    };
    _timeLeftRedSeconds = value("time_left_red_seconds", 6);
    _timeLeftWarningSfxSeconds = value("time_left_warning_sfx_seconds", 4);
    // The goal takes at least one day: a 0 in the table gives max(0, 1) = 1.
    _daily = {.Enabled = value("daily_enabled", false),
              .MinimumLevel = value("daily_minimum_level", 0),
              .MinimumVersion = value("daily_minimum_version", std::string()),
              .GoalReward = ConfigParser::GetGlobalResourcePool(globals, "daily_goal_reward"),
              .GoalDays = std::max(value("daily_goal_days", 7), 1),
              .GoalMaxMissDays = value("daily_goal_max_miss_days", 1),
              .GoalRewardVisualsId = value("daily_goal_reward_visuals_id", std::string("3")),
              .BasicRewardVisualsId = value("daily_basic_reward_visuals_id", std::string("1"))};
    _tutorial.SetConfig(featureConfig, *_assets);
    ReadPlacements(featureConfig["placements"]);
    // Must come after _daily is filled, since each quiz copies BasicRewardVisualsId from it.
    ReadDailyLevels(featureConfig["daily_levels"], globals);
}

// Starts from nothing, so that a placement taken out of the table doesn't linger from an earlier
// reading.
void BonusGameFeature::ReadPlacements(const Attr& rows) {
    _gdprPlacement.reset();
    _startLevelPlacements.clear();
    _endLevelPlacements.clear();
    ForEachRow("bonus_games/placements", rows, [this](const AttrDic& row) {
        BonusGameFeaturePlacement placement = ReadPlacement(row);
        const std::string type = row.GetValue("placement_type").ToString();
        if (type == "gdpr") {
            _gdprPlacement = std::move(placement);
        } else if (type == "start_level" || type == "end_level") {
            // The map's key is stored in the placement as well, because OnPlacementCompleted gets
            // only the flow to tell which level is done.
            placement.Level = row["placement_rules"].AsDic().GetValue("level").ToInt();
            auto& placements = type == "start_level" ? _startLevelPlacements : _endLevelPlacements;
            // insert_or_assign gives false if the level was taken, and the later row has then
            // replaced the earlier one: of two "end_level" rows for level 38 the second stays. A
            // start and an end placement may share a level, as they lie in different maps.
            if (!placements.insert_or_assign(placement.Level, placement).second)
                NoteMisread(std::to_string(placement.Level), "level of its own: another bonus game comes there, too");
        } else {
            Log::e("Error: Invalid Bonus Game placement type: " + type);
        }
    });
}

void BonusGameFeature::ReadDailyLevels(const Attr& rows, const AttrDic& globals) {
    _dailyPlacements.clear();
    ForEachRow("bonus_games/daily_levels", rows, [&](const AttrDic& row) {
        BonusGameFeaturePlacement placement = ReadPlacement(row);
        // Of the row itself only the questions, the time and the day count. Type, rewards and
        // visuals are the same for every day and overwrite what ReadPlacement found.
        placement.LevelType = LevelType::BONUS_GAME_CHOICE;
        placement.BaseReward = ConfigParser::GetGlobalResourcePool(globals, "daily_basic_reward");
        placement.BonusReward = ConfigParser::GetGlobalResourcePool(globals, "daily_bonus_reward");
        placement.RewardVisualsId = _daily.BasicRewardVisualsId;
        placement.Level = row.GetValue("day").ToInt();
        // The return leaves only the lambda: this row is dropped and the next ones are still read.
        // A quiz without questions would otherwise pass IsValidPlacement, and HasDailyQuiz would
        // promise it.
        if (placement.QuestionIds.empty())
            return Log::e("The daily quiz of day " + std::to_string(placement.Level) + " has no questions.");
        const int day = placement.Level;
        // emplace keeps the first quiz of a day, whereas ReadPlacements keeps the last row of a
        // level. The day was copied beforehand, as the placement may have been moved from by now.
        if (!_dailyPlacements.emplace(day, std::move(placement)).second)
            NoteMisread(std::to_string(day), "day of its own: another quiz has it, too");
    });
}

// --- Word searches ---------------------------------------------------------------------------------------------------

RidoZudLevelModel::RidoZudLevelModel(const AttrDic& row)
    : LevelModel(0, row.GetValue("level_id").ToInt(), std::make_shared<LevelModelShared>(LevelType::RIDOZUD)),
      Seed(row.GetValue("seed").ToInt()), BaseWords(row["words"].AsList().ToList<std::string>()) {
    Rows = row.GetValue("rows").ToInt();
    Columns = row.GetValue("columns").ToInt();
}

// Fills the board once. Later calls leave it alone, whatever alphabet they bring; only a new
// model, made when the rows are read again, starts empty.
void RidoZudLevelModel::GenerateBoard(const AlphabetConstraints& alphabet) {
    if (Board.empty())
        Board = RidoZudGrid::Generate(Rows, Columns, Seed, BaseWords, alphabet).Letters;
}

void BonusGameFeature::ReadWordSearches(const AttrList& rows) {
    _wordSearches.clear();
    for (const Attr& node : rows) {
        auto level = std::make_shared<RidoZudLevelModel>(node.AsDic());
        // A grid without cells is reported, while an id below 1 is passed over silently. If an id
        // comes twice, the later row wins.
        if (level->Rows < 1 || level->Columns < 1)
            Log::e("The word search " + std::to_string(level->Level) + " has no rows, or no columns.");
        else if (level->Level > 0)
            _wordSearches[level->Level] = std::move(level);
    }
}

// The tab is read first because its callback is what fills _wordSearches. The board is generated
// only here, for the one search that is wanted, and not for all rows at reading. The caller shares
// ownership, so its level outlives a later clearing of the map. Null for an unknown id.
std::shared_ptr<LevelModel> BonusGameFeature::FindWordSearch(int id) {
    _tab.Read();
    const auto level = _wordSearches.find(id);
    if (level == _wordSearches.end())
        return nullptr;
    level->second->GenerateBoard(_levelManager->AlphabetConstraints);
    return level->second;
}

// --- Placements ------------------------------------------------------------------------------------------------------

void BonusGameFeature::OnBoardResult(BaseBoardController& board, BoardResult result, const IWordValidationLevelData&) {
    // Boards of other game types, the daily quiz or an event among them, must not disturb the mark
    // of the last saga win.
    if (board.CurrentGameType != GameType::SAGA_MAP)
        return;
    // An excursion counts its own levels.
    const bool isCampaign = board.Handlers().SaveLevelHander->CanSaveLoadLevel();
    // Every other outcome on a saga board writes 0, so a defeat, a repeated level or an excursion
    // also wipes an earlier win that nobody has asked about.
    _levelJustWon = result == BoardResult::Success && isCampaign && !board.IsRepeatingLevel ? board.Level().Level : 0;
}

bool BonusGameFeature::TryTriggerGdprBonusGame(Callback<> onFlowFailOrFinish) {
    const bool isDue = _gdprPlacement && !_gdprPlacementCompleted;
    return TryTriggerFlow(PlacementType::GDPR, isDue ? &*_gdprPlacement : nullptr, std::move(onFlowFailOrFinish));
}

// Due only at the player's current level, and once: with the player at 12 and 8 as the last one
// completed, level 12 is looked up; when 12 is completed, 12 > 12 fails.
bool BonusGameFeature::TryTriggerStartLevelBonusGame(int level, Callback<> onFlowFailOrFinish) {
    const bool isDue = level == _playerData->Level() && level > _lastStartLevelPlacementCompleted;
    return TryTriggerFlow(PlacementType::START_LEVEL, isDue ? Find(_startLevelPlacements, level) : nullptr,
                          std::move(onFlowFailOrFinish));
}

// The exchange stands first, so that any call uses up the win, even if a later condition fails.
// After winning level 38 for the first time, _levelJustWon is 38 and the player is at 39, so 38 is
// looked up unless a placement at 38 or above is already completed. A second call finds 0.
bool BonusGameFeature::TryTriggerEndLevelBonusGame(int level, Callback<> onFlowFailOrFinish) {
    // A level that is played again brings none, even if it is the last one that was won.
    const bool isDue = std::exchange(_levelJustWon, 0) == level && _playerData->Level() == level + 1 &&
                       level > _lastEndLevelPlacementCompleted; // perhaps in another language
    return TryTriggerFlow(PlacementType::END_LEVEL, isDue ? Find(_endLevelPlacements, level) : nullptr,
                          std::move(onFlowFailOrFinish));
}

// One unknown id refuses the whole placement. With no ids at all the test holds, and
// LaunchBonusGame deals with that case.
bool BonusGameFeature::IsValidPlacement(const BonusGameFeaturePlacement& placement) const {
    _tab.Read();
    return std::ranges::all_of(placement.QuestionIds, [&](int id) {
        return placement.LevelType == LevelType::RIDOZUD ? _wordSearches.contains(id)
                                                         : _questions->ContainsQuestion(id);
    });
}

// False means that nothing was due and the callback has already run, before the return. True means
// that the flow has taken the callback over.
bool BonusGameFeature::TryTriggerFlow(PlacementType type, const BonusGameFeaturePlacement* placement,
                                      Callback<> onFlowFailOrFinish) {
    if (!placement || !IsUnlocked() || !IsValidPlacement(*placement)) {
        onFlowFailOrFinish();
        return false;
    }
    const BonusGameFlowData flow{type, *placement};
    // The GDPR game has no intro and doesn't wait for the board to be clear.
    if (type == PlacementType::GDPR) {
        LaunchBonusGame(flow, std::move(onFlowFailOrFinish));
        return true;
    }
    World::Current().StartRoutine(OfferBonusGame(flow, std::move(onFlowFailOrFinish)));
    return true;
}

/// After what else the level's end has brought, a payment and its goods included. Whoever leaves meanwhile gets none.
Routine BonusGameFeature::OfferBonusGame(BonusGameFlowData flow, Callback<> onFinish) {
    const Ref board = UI::UIScreenManagerExtension::GetStackedComponent<BoardSceneController>(&UI::Screens());
    // Asked afresh at each test, since the board can go while the routine waits.
    const auto hasLeft = [&board] { return !board || board->UiScreen().IsLeaving(); };
    co_await Until([&] { return hasLeft() || (!board->IsExternalPopupDue() && IsPlayerAt(*board)); });
    // The wait ends for either reason, so it must be asked again which one it was. Leaving neither
    // calls onFinish nor marks the placement as completed.
    if (hasLeft())
        co_return;
    PushPopup<BonusGameIntroPopupController>(
        BonusGameIntroPopupController::kTemplate, [this, flow, onFinish](BonusGameIntroPopupController& intro) {
            intro.PlaySelected = [this, flow, onFinish] { LaunchBonusGame(flow, onFinish); };
            // Skipping counts as completing, so a declined game isn't offered again. onFinish runs
            // first and still sees the placement unmarked.
            intro.SkipSelected = [this, flow, onFinish] {
                onFinish();
                OnPlacementCompleted(flow);
            };
            intro.Init(flow.Placement);
        });
}

void BonusGameFeature::LaunchBonusGame(BonusGameFlowData flow, Callback<> onFinish) {
    // A placement without questions is finished at once, with no board shown, and is marked so
    // that it doesn't come back.
    if (flow.Placement.QuestionIds.empty()) {
        onFinish();
        return OnPlacementCompleted(flow);
    }
    PushAlone(BoardSceneController::kTemplate, [this, flow, onFinish](UIScreen& screen) {
        const auto makeController = [isWordSearch = flow.Placement.LevelType == LevelType::RIDOZUD](
                                        HintManager& hints,
                                        BoardSceneController& scene) -> std::unique_ptr<BaseBoardController> {
            if (isWordSearch)
                return std::make_unique<RidoZudBoardController>(hints, scene);
            return std::make_unique<BonusGameChoiceBoardController>(hints, scene);
        };
        auto& board = *screen.Get<BoardSceneController>();
        // Both kinds of game get the same mode handlers, which carry the flow; only the controller
        // differs.
        board.Init(makeController, 0, BoardSceneController::DefaultBackground(),
                   std::make_shared<BonusGameChoiceModeHandlers>(flow));
        board.HideWheelAndSideButtons();
        // Tied to the removal of the screen and not to a result, so that a game left halfway also
        // calls back and counts as completed.
        screen.Remove.Add([this, flow, onFinish](UIScreen&) {
            onFinish();
            OnPlacementCompleted(flow);
        });
    });
}

// A daily flow matches no branch: its progress is counted in OnPlacementCompletedToLastQuestion,
// and leaving early must not use up the day.
void BonusGameFeature::OnPlacementCompleted(const BonusGameFlowData& flow) {
    if (flow.Type == PlacementType::START_LEVEL)
        _lastStartLevelPlacementCompleted = flow.Placement.Level;
    else if (flow.Type == PlacementType::END_LEVEL)
        _lastEndLevelPlacementCompleted = flow.Placement.Level;
    else if (flow.Type == PlacementType::GDPR)
        _gdprPlacementCompleted = true;
}

// --- The daily quiz --------------------------------------------------------------------------------------------------

const BonusGameFeaturePlacement* BonusGameFeature::DailyPlacement(int dayOfYear) const {
    return Find(_dailyPlacements, dayOfYear);
}

bool BonusGameFeature::IsDailyUnlocked() const {
    if (!_daily.Enabled || !VersionUtils::IsAppWithin(_daily.MinimumVersion) ||
        _playerData->Level() < _daily.MinimumLevel)
        return false;
    return HasDailyQuiz(DayOfYear());
}

bool BonusGameFeature::HasDailyQuiz(int dayOfYear) const {
    const BonusGameFeaturePlacement* placement = DailyPlacement(dayOfYear);
    return placement && IsValidPlacement(*placement);
}

/// Tomorrow's is today's: the player has flown west since, or the clock was ahead.
int BonusGameFeature::LastPlayedDaily() const {
    // On day 100 a stored 101 equals DayOfYear(1) and is read as 100, so today counts as played.
    // The stored value itself stays. The step goes by the calendar: on the last day of the year,
    // tomorrow is 1.
    return _lastPlayedDaily == DayOfYear(1) ? DayOfYear() : _lastPlayedDaily;
}

bool BonusGameFeature::WasPlayedToday() const { return LastPlayedDaily() == DayOfYear(); }

bool BonusGameFeature::IsPaid(const BonusGameFlowData& flow) const {
    // Saga and GDPR games are always paid here. A daily quiz is paid unless its day is the last
    // one paid, so playing it again brings nothing.
    return flow.Type != PlacementType::DAILY || flow.Placement.Level != _lastPaidDaily;
}

bool BonusGameFeature::TakeReward(const BonusGameFlowData& flow) {
    // Must be asked before the mark is set. With 44 as the last paid day, day 45 gives true and
    // stores 45; a second call for day 45 gives false.
    const bool isPaid = IsPaid(flow);
    if (flow.Type == PlacementType::DAILY)
        _lastPaidDaily = flow.Placement.Level;
    return isPaid;
}

void BonusGameFeature::OnPlacementCompletedToLastQuestion(const BonusGameFlowData& flow) {
    if (flow.Type != PlacementType::DAILY)
        return;
    // Only a quiz played to its last question lengthens the streak. It also closes a missed day
    // that a video had opened. The event comes last, so that listeners see all three values
    // renewed.
    ++_dailyGoalProgress;
    _lastPlayedDaily = flow.Placement.Level;
    _openedDaily = 0;
    OnDailyProgressChange();
}

void BonusGameFeature::ResetDailyGoalProgress() {
    _dailyGoalProgress = 0;
    OnDailyProgressChange();
}

void BonusGameFeature::ShowFirstDailyTutorial() {
    // The flag is set in the same step as it is tested, so a second call shows nothing.
    // ShowTutorial itself neither asks nor sets it.
    if (!std::exchange(_dailyGrammarTutorialShown, true))
        ShowTutorial();
}

std::shared_ptr<Template> BonusGameFeature::MapWidget() const {
    return Resources::Require<Template>(DailyGrammarButtonController::kTemplate);
}

// --- What is kept ----------------------------------------------------------------------------------------------------

void BonusGameFeature::CustomParseData(const AttrDic& data) {
    // The keys must stay the same as in CustomSerializeData, or saved progress is not found again.
    // _levelJustWon isn't among them: a win that hasn't been asked about doesn't outlast the
    // session.
    _gdprPlacementCompleted = data.GetValue("gdpr_placement_completed").ToBool();
    _lastStartLevelPlacementCompleted = data.GetValue("last_start_level_placement_completed").ToInt();
    _lastEndLevelPlacementCompleted = data.GetValue("last_end_level_placement_completed").ToInt();
    _lastPlayedDaily = data.GetValue("last_played_day").ToInt();
    _lastPaidDaily = data.GetValue("last_paid_day").ToInt();
    _openedDaily = data.GetValue("opened_day").ToInt();
    _dailyGoalProgress = data.GetValue("daily_goal_progress").ToInt();
    _dailyGrammarTutorialShown = data.GetValue("daily_grammar_tutorial_shown").ToBool();
}

void BonusGameFeature::CustomSerializeData(AttrDic& data) const {
    data.SetValue("gdpr_placement_completed", _gdprPlacementCompleted);
    data.SetValue("last_start_level_placement_completed", _lastStartLevelPlacementCompleted);
    data.SetValue("last_end_level_placement_completed", _lastEndLevelPlacementCompleted);
    data.SetValue("last_played_day", _lastPlayedDaily);
    data.SetValue("last_paid_day", _lastPaidDaily);
    data.SetValue("opened_day", _openedDaily);
    data.SetValue("daily_goal_progress", _dailyGoalProgress);
    data.SetValue("daily_grammar_tutorial_shown", _dailyGrammarTutorialShown);
}

} // namespace Lexmoor
