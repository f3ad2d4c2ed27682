/*
 * Keeps WordRow's state and answers what the board, the popup and the widgets ask about it.
 * SetConfig and SetRun bring in the rules, while the words come from a level table that is read on
 * demand. Progress is held per campaign language: LanguageProgress refills the stored entry and
 * hands it out for changes, whereas the const queries refill a copy. _eventId names the event that
 * the progress belongs to, and a run with another id clears that progress when it starts. The
 * parse and serialize methods at the end carry the progress, the event id and the saved level from
 * one session to the next.
 */
#include "game/minigames/word_row/WordRowFeature.h"

#include "game/board/screen/BoardSceneController.h"
#include "game/minigames/DayOfYear.h"
#include "game/minigames/word_row/WordRowBoardController.h"
#include "game/minigames/word_row/WordRowEndLevelPopupController.h"
#include "game/minigames/word_row/WordRowModeHandlers.h"
#include "game/minigames/word_row/WordRowWidgetController.h"
#include "game/model/config/TableRows.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/rewards/wheel/SpinningWheelModel.h"
#include "game/tracking/TrackingManager.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/IReadFollower.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"

namespace Lexmoor {
namespace {

constexpr int kWheelSlots = 8;
// Bounds the list that a range in the config can unfold into.
constexpr int kMostLevels = 10'000;
// Bounds both the rows that one retry adds and the rows that a level can grow to through retries.
constexpr int kMostRows = 100;

} // namespace

std::vector<int> WordRowEvent::LevelsOf(const AttrDic& info) {
    // An explicit list wins over a range.
    if (const auto levels = info.TryGet("levels"))
        return levels->AsList().ToList<int>();
    const AttrList range = info["levels_range"].AsList();
    std::vector<int> levels;
    // Both ends belong to the range: 5 and 8 give 5, 6, 7 and 8, while 8 and 5 give nothing. The
    // counter is 64 bits wide, so stepping past the largest int as the last id can't overflow.
    for (std::int64_t id = range.Get<int>(0), last = range.Get<int>(1); id <= last && levels.size() < kMostLevels; ++id)
        levels.push_back(static_cast<int>(id));
    return levels;
}

WordRowLevelModel::WordRowLevelModel(const AttrDic& row)
    : LevelModel(0, row.GetValue("level_id").ToInt(), std::make_shared<LevelModelShared>(LevelType::WORDROW)),
      Word(row.GetValue("answer").ToString()), StartingRows(row.GetValue("rows_start").ToInt()),
      IgnoreDictionary(row.GetValue("ignore_dictionary").ToBool()) {
    LevelHash = Level;
    Rows = StartingRows;
    // Counted in characters and not in bytes, since an accented letter takes more than one byte in
    // UTF-8 but fills one column.
    Columns = static_cast<int>(CountCharacters(Word));
}

WordRowFeature::WordRowFeature()
    : _tutorial("PopupTutorial_SortedFeatureVariant"), _savedLevel(std::make_shared<SavedLevelModel>()) {
    // By then the run's own row is read, so that its id is compared and not that of the run before.
    Schedule.ScheduleStarted.Add([this](const FeatureSchedule&, std::int32_t) {
        TryStartNewEvent();
        // A new event has just emptied the list, so this only reaches progress that a further run
        // of the same event carries on. Every language is refilled, not just the one being played.
        for (WordRowLanguageProgress& progress : _languageProgresses)
            Stock().Refill(progress, Schedule.ScheduleTimestamp());
    });
}

void WordRowFeature::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_levelManager);
    injector.Required(_wheel);
    injector.Initializer<&WordRowFeature::OnInjected>(this);
    ScheduledFeature::InjectMembers(injector);
}

void WordRowFeature::OnInjected() {
    _tab.Register(*_levelManager, LevelManager::LevelType::WordRow, [this](const AttrList& rows) {
        // The table may be read more than once, so the words of the last reading go first.
        _levels.clear();
        for (const Attr& node : rows) {
            WordRowLevelModel level(node.AsDic());
            // A word without an answer or rows can't be played. It is left out of _levels, and an
            // event that lists it then counts as unsupported in IsCurrentLanguageSupported.
            if (level.Word.empty() || level.StartingRows < 1)
                Log::e("[WORDROW] Word " + std::to_string(level.Level) + " has no answer, or no rows");
            else
                _levels.emplace(level.Level, std::move(level));
        }
    });
}

// --- What the table says ---------------------------------------------------------------------------------------------

void WordRowFeature::SetConfig(const AttrDic& featureConfig, const AttrDic& globals) {
    const auto text = [&globals](const char* key) { return globals.GetValue(key).ToString(); };
    _fixedPeriodCooldown = globals.GetValue("fixed_period_cooldown").ToBool();
    _costLevel = ConfigParser::GetGlobalResourcePool(globals, "cost_level");
    _baseSpinningWheelReward = text("base_spinning_wheel_reward");
    _baseNormalRewardVisualId = text("base_normal_reward_visual_id");
    _baseSpecialRewardVisualId = text("base_special_reward_visual_id");

    // SetRun looks milestones up by id, so they are read before the base class gets the config at
    // the end.
    _milestones.clear();
    ForEachRow(ConfigTableName(), featureConfig["milestones"], [this](const AttrDic& row) {
        _milestones[row.GetValue("id").ToInt()] = std::make_shared<LevelRewardModel>(
            row.GetValue("goal").ToInt(), ResourcePoolParser::Parse(row["reward"]),
            row.GetValue("reward_visuals_id").ToString(), row.GetValue("reward_image").ToString(),
            ResourcePoolParser::Parse(row["alt_reward"]), row.GetValue("alt_reward_image").ToString());
    });
    _tutorial.SetConfig(featureConfig, Assets());
    ScheduledFeature::SetConfig(featureConfig, globals);
}

void WordRowFeature::SetRun(const AttrDic& row) {
    // _event is replaced as a whole, but _eventId is left alone: TryStartNewEvent needs the
    // difference between the two to notice a new event. RowsPerRetry is held between 0 and
    // kMostRows, and at 0 the popup offers no retry.
    const auto number = [&row](const char* key) { return row.GetValue(key).ToInt(); };
    _event = {.Id = number("id"),
              .WidgetIcon = row.GetValue("widget_icon").ToString(),
              .LevelsIds = WordRowEvent::LevelsOf(row["levels_info"].AsDic()),
              .MaximumLevels = number("maximum_levels"),
              .LevelCooldown = number("level_cooldown"),
              .RowsPerRetry = std::clamp(number("rows_per_retry"), 0, kMostRows),
              .RetryGoldCost = number("retry_gold_cost"),
              .Milestones = {}};
    if (_event.LevelCooldown == 0)
        NoteMisread(row.GetValue("level_cooldown").ToString(), "time to wait for a word: none would come by itself");
    for (const int id : row["milestones"].AsList().ToList<int>()) {
        // An unknown id costs the event that one milestone and no more.
        if (_milestones.contains(id))
            _event.Milestones.push_back(_milestones[id]);
        else
            Log::e("[WORDROW]\u00A0Milestone " + std::to_string(id) + " is not set in the config");
    }
    // The config may list them in any order. Sorted by goal, they reach the progress bar from the
    // lowest to the highest.
    std::ranges::sort(_event.Milestones, {}, &LevelRewardModel::Level);
}

void WordRowFeature::TryStartNewEvent() {
    // An id of 0 means that no run has been read, and nothing is touched. Otherwise the new id is
    // stored and compared in one go: after event 7, a run with id 8 clears the progress, and a
    // second run with id 8 keeps it.
    if (_event.Id == 0 || std::exchange(_eventId, _event.Id) == _event.Id)
        return;
    _languageProgresses.clear();
}

bool WordRowFeature::IsEventActive() const {
    return IsUnlocked() && Schedule.IsScheduleRunning() && IsCurrentLanguageSupported();
}

bool WordRowFeature::IsCurrentLanguageSupported() const {
    // _levels is filled by this reading, so it has to come before the checks.
    _tab.Read();
    // One missing word is enough to rule the language out. The check for an empty list is needed
    // because all_of is true for no ids at all.
    return !_levels.empty() && !_event.LevelsIds.empty() &&
           std::ranges::all_of(_event.LevelsIds, [this](int id) { return _levels.contains(id); });
}

// --- Words -----------------------------------------------------------------------------------------------------------

WordRowStock WordRowFeature::Stock() const {
    // Built anew for each call, so it follows the present run and config. The start of the run is
    // passed on only if the cooldown has fixed periods.
    WordRowStock stock{.MaximumLevels = _event.MaximumLevels, .LevelCooldown = _event.LevelCooldown};
    if (_fixedPeriodCooldown)
        stock.FixedStart = Schedule.ScheduleStartTimestamp();
    return stock;
}

WordRowLanguageProgress WordRowFeature::StoredProgress() const {
    // Returns a copy, or a fresh entry for a language not played yet. Callers may refill it
    // without changing what is stored.
    const std::string& language = _player->CampaignLanguage();
    const auto stored = std::ranges::find(_languageProgresses, language, &WordRowLanguageProgress::Language);
    return stored == _languageProgresses.end() ? WordRowLanguageProgress{.Language = language} : *stored;
}

WordRowLanguageProgress& WordRowFeature::LanguageProgress() {
    // Unlike StoredProgress, this adds a missing entry and keeps the refill. The reference points
    // into the list, which a new event or a parse clears, so it shouldn't be held for long.
    const std::string& language = _player->CampaignLanguage();
    auto progress = std::ranges::find(_languageProgresses, language, &WordRowLanguageProgress::Language);
    if (progress == _languageProgresses.end())
        progress = _languageProgresses.insert(progress, {.Language = language});
    Stock().Refill(*progress, Schedule.ScheduleTimestamp());
    return *progress;
}

int WordRowFeature::AmountLevelsAvailable() const {
    WordRowLanguageProgress progress = StoredProgress();
    Stock().Refill(progress, Schedule.ScheduleTimestamp());
    return progress.LevelsAvailable;
}

std::int64_t WordRowFeature::NextLevelTimestamp() const {
    WordRowLanguageProgress progress = StoredProgress();
    const WordRowStock stock = Stock();
    stock.Refill(progress, Schedule.ScheduleTimestamp());
    const std::int64_t start = stock.CooldownStart(progress);
    // 0 stands for no word on its way. A wait that began at 1000 with a cooldown of 3600 gives
    // 4600.
    return start == 0 || stock.LevelCooldown == 0 ? 0 : start + stock.LevelCooldown;
}

std::int64_t WordRowFeature::EventEndTimestamp() const {
    const std::int64_t end = Schedule.ScheduleEndTimestamp();
    for (const auto& schedule : Schedule.Schedules()) {
        // Looks for a run that takes over at the very moment this one ends. If this one ends at
        // 500 and another lasts from 500 to 900, the result is 900 if both have the same id and
        // 500 if not. A third run after that isn't considered.
        const SchedulePeriod next = schedule->GetClosestActivePeriod(end);
        if (next.Start <= end && end < next.End) // the first one is followed
            return schedule->FullData.GetValue("id").ToInt() == _event.Id ? next.End : end;
    }
    return end;
}

std::optional<std::int64_t> WordRowFeature::SecondsLeft() const {
    const std::int64_t next = IsEventActive() ? NextLevelTimestamp() : 0;
    return next == 0 ? std::nullopt : std::optional(next - Schedule.ScheduleTimestamp());
}

std::shared_ptr<WordRowLevelModel> WordRowFeature::CurrentLevel() {
    _tab.Read();
    const WordRowLanguageProgress& progress = LanguageProgress();
    const auto& ids = _event.LevelsIds;
    // After the last word the list starts over: with 10 ids, index 12 gives the third one. The
    // check for an empty list comes first, as the remainder by 0 is undefined.
    const auto level = ids.empty() ? _levels.end() : _levels.find(ids[progress.CurrentLevelIndex % ids.size()]);
    if (level == _levels.end())
        return nullptr;
    // A copy, because its rows are changed below and the entry in _levels must keep those of the
    // table.
    auto current = std::make_shared<WordRowLevelModel>(level->second);
    const WordRowCurrentLevelProgress& played = progress.CurrentLevelProgress;
    // With 6 rows at the start, 2 per retry and one retry there are 8. The result never falls
    // below the number of guesses already made, so they still fit if the config has since become
    // smaller.
    current->Rows = std::max(std::min(current->Rows + played.Retries * _event.RowsPerRetry, kMostRows),
                             static_cast<int>(played.Tries.size()));
    return current;
}

int WordRowFeature::MilestonesProgress() {
    // Starts over after the last goal: with a goal of 10, 23 words give 3. A goal of 0 is caught
    // first, as there is no remainder by 0.
    return MilestonesGoal() == 0 ? 0 : LanguageProgress().MilestoneProgress % MilestonesGoal();
}

WordRowWin WordRowFeature::WinLevel() {
    WordRowWin win;
    // Without a prize from the wheel Reward stays empty, and the popup goes straight to its panel.
    if (const auto prize = _wheel->GetWheelData(_baseSpinningWheelReward, kWheelSlots).Get()) {
        win.Reward = Grant(prize->Reward(), prize->Special() ? _baseSpecialRewardVisualId : _baseNormalRewardVisualId,
                           "level_base_reward");
        win.Reward->OpenBoxAutomatically = true;
    }
    const auto& milestones = _event.Milestones;
    // Looked up before the level is finished, so the word just won is added by hand: with 9 done,
    // the milestone at 10 is found.
    const auto milestone = std::ranges::find(milestones, MilestonesProgress() + 1, &LevelRewardModel::Level);
    LanguageProgress().FinishCurrentLevel(true, Schedule.ScheduleTimestamp());
    if (milestone != milestones.end()) {
        win.Milestone =
            Grant((*milestone)->Reward(), (*milestone)->VisualsId, Tracking::SubcategoryLevelCompleteReward);
        win.Milestone->FakeRewards = (*milestone)->FakeRewards;
        Track("wordrow.milestone_claimed");
    }
    return win;
}

RewardsAnimationConfig WordRowFeature::Grant(const ResourcePool& reward, const std::string& visualsId,
                                             const char* subcategory) {
    RewardsAnimationConfig config(reward, visualsId, Tracking::CategoryWordRow, subcategory);
    config.DoubleRewardConfig = {AdsSource::DoubleRewardWordRow};
    // The player has the reward from here on. The config that is returned only serves to show it,
    // so nothing is lost if the animation is never played.
    Rewarder::GiveReward(_player, config);
    return config;
}

std::shared_ptr<SavedLevelModel> WordRowFeature::SavedLevelOf(const LevelModel& level) {
    // Only one level is kept: asking for another replaces the data of the one before. The caller
    // shares the object with _savedLevel, which is what gets serialized.
    if (!PlayerModel::IsSavedData(_savedLevel.get(), level))
        _savedLevel = std::make_shared<SavedLevelModel>(level);
    return _savedLevel;
}

void WordRowFeature::BuyLevel(bool isLevelOpen) {
    WordRowLanguageProgress& progress = LanguageProgress();
    // The number is set, not added to. An open level still needs its own place beside the bought
    // one, hence 2, because closing the popup gives that level up.
    progress.LevelsAvailable = isLevelOpen ? 2 : 1;
    progress.CooldownStartTs = 0;
}

// --- The ways in -----------------------------------------------------------------------------------------------------

void WordRowFeature::SpawnAsStartScreen() { WordRowEndLevelPopupController::SpawnAsStartScreen(); }

void WordRowFeature::InitBoard(BoardSceneController& board, const std::string& source) {
    Track("wordrow.gameplay_screen_open", [&source] {
        AttrDic data;
        data.SetValue("source", source);
        return data;
    }());
    const auto makeController = [](HintManager& hints, BoardSceneController& scene) {
        return std::make_unique<WordRowBoardController>(hints, scene);
    };
    board.Init(makeController, 0, BoardSceneController::DefaultBackground(), std::make_shared<WordRowModeHandlers>());
    board.HideWheelAndSideButtons();
}

std::shared_ptr<Template> WordRowFeature::BoardWidget(const BaseBoardController& board) const {
    const bool isSaga =
        board.CurrentGameType == GameType::SAGA_MAP || board.CurrentGameType == GameType::SAGA_MAP_INFINITE;
    return isSaga && IsActive() ? Resources::Require<Template>(WordRowWidgetController::kTemplate) : nullptr;
}

bool WordRowFeature::TakeArrow() {
    const int today = DayOfYear();
    // The order matters: while no word is available the day isn't marked, so the arrow can still
    // appear later that day. Once taken, it is refused until the day changes.
    return AmountLevelsAvailable() > 0 && std::exchange(_arrowShowDay, today) != today;
}

void WordRowFeature::ShowFirstTutorial(SceneObject& from) {
    // The flag is set by the first call and is saved, so later sessions don't show the tutorial by
    // themselves either.
    if (!std::exchange(_tutorialShown, true))
        ShowTutorial(from, true);
}

// --- Analytics -------------------------------------------------------------------------------------------------------

void WordRowFeature::Track(const std::string& event, AttrDic data) {
    // The data came in by value, so the event's fields are added to a copy and the caller's
    // dictionary stays as it was.
    FillWithEventData(data);
    TrackEvent(event, "wordrow", data);
}

void WordRowFeature::FillWithEventData(AttrDic& data) {
    // Taken as stored, without a refill, so tracking doesn't change any progress.
    const WordRowLanguageProgress progress = StoredProgress();
    data.SetValue("wordrow_current_level", progress.CurrentLevelIndex);
    data.SetValue("wordrow_milestone_progress", progress.MilestoneProgress);
    data.SetValue("wordrow_event_id", _eventId);
    data.SetValue("wordrow_language", progress.Language);
    data.SetValue("wordrow_levels_available", progress.LevelsAvailable);
}

// --- What is kept ----------------------------------------------------------------------------------------------------

void WordRowFeature::CustomParseData(const AttrDic& data) {
    // The id comes back with its progress. When a run starts, TryStartNewEvent compares the two
    // ids, and the progress survives only if they match. The keys must be the same as in
    // CustomSerializeData.
    _eventId = data.GetValue("Id").ToInt();
    _tutorialShown = data.GetValue("tutorial_shown").ToBool();
    _languageProgresses.clear();
    for (const Attr& node : data["language_progresses"].AsList())
        _languageProgresses.push_back(WordRowLanguageProgress::Parse(node.AsDic()));
    _savedLevel = SavedLevelParser::Deserialize(data["saved_level"].AsDic());
    _arrowShowDay = data.GetValue("arrow_show_day").ToInt();
}

void WordRowFeature::CustomSerializeData(AttrDic& data) const {
    AttrList progresses;
    for (const WordRowLanguageProgress& progress : _languageProgresses)
        progresses.Add(progress.Serialize());
    data.SetValue("Id", _eventId);
    data.SetValue("tutorial_shown", _tutorialShown);
    data.Set("language_progresses", progresses);
    // Dereferenced without a check, which is why the constructor already puts an empty saved level
    // there.
    data.Set("saved_level", SavedLevelParser::Serialize(*_savedLevel));
    data.SetValue("arrow_show_day", _arrowShowDay);
}

} // namespace Lexmoor
