#pragma once

// WordRow: a hidden word is guessed row by row, on a board of its own. New words come with time; guessed ones lead to
// milestones. The table "feature_wordrow" has a row for each event:
//
//     {..., "id": 1, "levels_info": {"levels_range": [1, 600]}, "maximum_levels": 2, "milestones": [1, 2]}

#include "game/board/screen/BoardNeighbours.h"
#include "game/contracts/engagement/IReminderSource.h"
#include "game/features/core/FeatureTutorial.h"
#include "game/features/core/ScheduledFeature.h"
#include "game/map/page/MapNeighbours.h"
#include "game/minigames/word_row/WordRowProgress.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/LevelTab.h"
#include "game/model/map/LevelRewardModel.h"
#include "game/rewards/granting/RewardsAnimationConfig.h"

namespace Lexmoor {

class SavedLevelModel;
class SpinningWheelModel;

/// A word to guess: a row of the tab "wordrow".
///
///     {"level_id": 12, "answer": "HOUSE", "rows_start": 6}
class WordRowLevelModel : public LevelModel {
public:
    explicit WordRowLevelModel(const AttrDic& row);

    std::string Word;
    /// `Rows` also has those that were added for another try.
    int StartingRows;
    /// A guess may be any letters.
    bool IgnoreDictionary;

    /// The grid is full of tiles, which have no letter yet.
    bool IsBoardTileEmpty(int row, int column) const override {
        return row < 0 || row >= Rows || column < 0 || column >= Columns;
    }
    std::vector<std::string> GetWordsList() const override { return {Word}; }
};

struct WordRowEvent {
    /// Another one begins all words anew; 0 is none.
    int Id = 0;
    std::string WidgetIcon;
    /// In the order of play.
    std::vector<int> LevelsIds;
    int MaximumLevels = 0;
    /// In seconds.
    std::int64_t LevelCooldown = 0;
    int RowsPerRetry = 0;
    int RetryGoldCost = 0;
    /// By their goals.
    std::vector<std::shared_ptr<const LevelRewardModel>> Milestones;

    /// {"levels": [3, 5]} or {"levels_range": [1, 600]}
    static std::vector<int> LevelsOf(const AttrDic& info);
};

/// What a guessed word has brought. It is the player's already, and only wants to be shown.
struct WordRowWin {
    std::optional<RewardsAnimationConfig> Reward;
    std::optional<RewardsAnimationConfig> Milestone;
};

class WordRowFeature : public ScheduledFeature,
                       public IWordRowFeature,
                       public IBoardWidgetSource,
                       public IReminderSource {
public:
    WordRowFeature();

    const WordRowEvent& Event() const { return _event; }
    /// Of playing a word when there is none left for now; may be empty.
    const ResourcePool& CostLevel() const { return _costLevel; }

    /// In the language being played, with the words that have come by now.
    WordRowLanguageProgress& LanguageProgress();
    /// When the next word comes, in seconds on the schedule's clock; 0 while no more can come.
    std::int64_t NextLevelTimestamp() const;
    /// When another event may bring its own words, on the schedule's clock. The same one may go on with its next run.
    std::int64_t EventEndTimestamp() const;
    /// The last milestone's goal. Then they begin anew.
    int MilestonesGoal() const { return _event.Milestones.empty() ? 0 : _event.Milestones.back()->Level; }
    int MilestonesProgress();

    /// The one to guess now, with all its rows; none when the language lacks it.
    std::shared_ptr<WordRowLevelModel> CurrentLevel();
    /// Books the guessed word with all that it brings, at once.
    WordRowWin WinLevel();
    void LoseLevel() { LanguageProgress().FinishCurrentLevel(false, Schedule.ScheduleTimestamp()); }
    /// The player has paid for another word. A lost one that is still open doesn't use it up.
    void BuyLevel(bool isLevelOpen);

    /// The time and the counted words of a level, which begin anew with each.
    std::shared_ptr<SavedLevelModel> SavedLevelOf(const LevelModel& level);
    /// Whether the arrow may point at the game today; it does so once.
    bool TakeArrow();
    /// When the first word is played.
    void ShowFirstTutorial(SceneObject& from);
    void ShowTutorial(SceneObject& from, bool forceRead = false) const { _tutorial.SpawnPopup({}, &from, forceRead); }

    // Analytics.
    void Track(const std::string& event, AttrDic data = {});
    void FillWithEventData(AttrDic& data);
    int EventId() const { return _eventId; }

    bool IsEventActive() const override;
    int AmountLevelsAvailable() const override;
    void SpawnAsStartScreen() override;
    void InitBoard(BoardSceneController& board, const std::string& source) override;

    BoardPlace Place() const override { return BoardPlace::WORD_ROW; }
    std::shared_ptr<Template> BoardWidget(const BaseBoardController& board) const override;

    GameNotificationType Type() const override { return GameNotificationType::WORDROW_NEW_LEVEL; }
    std::optional<std::int64_t> SecondsLeft() const override;

    std::string ConfigTableName() const override { return "feature_wordrow"; }
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;
    void SetRun(const AttrDic& row) override;
    std::vector<std::string> RunPictures() const override { return {_event.WidgetIcon}; }

    std::string StorageKey() const override { return "wordrow"; }
    void CustomParseData(const AttrDic& data) override;
    void CustomSerializeData(AttrDic& data) const override;

private:
    void OnInjected();
    void TryStartNewEvent();
    bool IsCurrentLanguageSupported() const;
    WordRowStock Stock() const;
    WordRowLanguageProgress StoredProgress() const;
    RewardsAnimationConfig Grant(const ResourcePool& reward, const std::string& visualsId, const char* subcategory);

    PlayerModel* _player = nullptr;
    LevelManager* _levelManager = nullptr;
    SpinningWheelModel* _wheel = nullptr;

    bool _fixedPeriodCooldown = false;
    ResourcePool _costLevel;
    std::string _baseSpinningWheelReward;
    std::string _baseNormalRewardVisualId;
    std::string _baseSpecialRewardVisualId;
    std::map<int, std::shared_ptr<const LevelRewardModel>> _milestones;
    FeatureTutorial _tutorial;
    WordRowEvent _event;

    LevelTab _tab;
    std::map<int, WordRowLevelModel> _levels;

    // What is kept.
    int _eventId = 0;
    bool _tutorialShown = false;
    int _arrowShowDay = 0;
    std::vector<WordRowLanguageProgress> _languageProgresses;
    std::shared_ptr<SavedLevelModel> _savedLevel;
};

} // namespace Lexmoor
