#pragma once

// The bonus games: at some levels of the saga a word search or a quiz, and each day a quiz of grammar. The table
// "feature_bonus_game":
//
//     "placements": [{"placement_type": "end_level", "placement_rules": {"level": 38}, "level_type": "RIDOZUD",
//                     "question_ids": [1], "time": 90, "basic_reward": {"gold": 10}, "bonus_reward": {"gold": 2}}]
//     "daily_levels": [{"day": 1, "question_ids": [1, 2, 3, 4, 5], "time": 60}]

#include "game/board/screen/BoardNeighbours.h"
#include "game/contracts/engagement/IReminderSource.h"
#include "game/contracts/features/Features.h"
#include "game/features/core/Feature.h"
#include "game/features/core/FeatureTutorial.h"
#include "game/map/page/MapNeighbours.h"
#include "game/minigames/bonus_games/BonusGamePlacement.h"
#include "game/model/levels/LevelTab.h"

#include "framework/dependency/Injector.h"

#include "engine/base/Routine.h"

namespace Lexmoor {

class BonusGameChoiceQuestionModelCollection;
class RidoZudLevelModel;

/// What the table says of the daily quiz.
struct DailyGrammarRules {
    bool Enabled = false;
    int MinimumLevel = 0;
    std::string MinimumVersion;
    ResourcePool GoalReward;
    int GoalDays = 7;
    /// In a row; they can be made up for.
    int GoalMaxMissDays = 1;
    std::string GoalRewardVisualsId;
    std::string BasicRewardVisualsId;
};

class BonusGameFeature : public Feature,
                         public FeatureStorageManager,
                         public IBonusGameFeature,
                         public IBonusGameFeaturePlacementFlowManager,
                         public IDailyGrammar,
                         public IMapWidgetSource,
                         public IBoardResultListener {
public:
    /// The streak has grown, or begins anew.
    Event<> OnDailyProgressChange;

    const DailyGrammarRules& Daily() const { return _daily; }
    /// None for a day without a quiz.
    const BonusGameFeaturePlacement* DailyPlacement(int dayOfYear) const;
    /// It can also be played: the language knows its questions.
    bool HasDailyQuiz(int dayOfYear) const;
    int LastPlayedDaily() const;
    /// A video was watched for this missed day, which stays open until its quiz is done.
    bool IsDailyOpened(int dayOfYear) const { return _openedDaily == dayOfYear; }
    void OpenDaily(int dayOfYear) { _openedDaily = dayOfYear; }
    int DailyGoalProgress() const { return _dailyGoalProgress; }
    void ResetDailyGoalProgress();
    /// Once.
    void ShowFirstDailyTutorial();
    void ShowTutorial() const { _tutorial.SpawnPopup(); }

    /// At once. It calls back when its board has gone.
    void LaunchBonusGame(BonusGameFlowData flow, Callback<> onFinish);

    bool TryTriggerStartLevelBonusGame(int level, Callback<> onFlowFailOrFinish) override;
    bool TryTriggerEndLevelBonusGame(int level, Callback<> onFlowFailOrFinish) override;
    bool TryTriggerGdprBonusGame(Callback<> onFlowFailOrFinish) override;

    int TimeLeftRedSeconds() const override { return _timeLeftRedSeconds; }
    int TimeLeftWarningSfxSeconds() const override { return _timeLeftWarningSfxSeconds; }
    std::shared_ptr<LevelModel> FindWordSearch(int id) override;
    bool IsPaid(const BonusGameFlowData& flow) const override;
    bool TakeReward(const BonusGameFlowData& flow) override;
    void OnPlacementCompleted(const BonusGameFlowData& flow) override;
    void OnPlacementCompletedToLastQuestion(const BonusGameFlowData& flow) override;

    /// Doesn't ask whether the bonus games are on.
    bool IsDailyUnlocked() const override;
    bool WasPlayedToday() const override;

    MapPlace Place() const override { return MapPlace::DAILY_GRAMMAR; }
    std::shared_ptr<Template> MapWidget() const override;

    void OnBoardResult(BaseBoardController& board, BoardResult result, const IWordValidationLevelData&) override;

    std::string ConfigTableName() const override { return "feature_bonus_game"; }
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;

    std::string StorageKey() const override { return "bonus_game"; }
    void CustomParseData(const AttrDic& data) override;
    void CustomSerializeData(AttrDic& data) const override;

private:
    using Placements = std::map<int, BonusGameFeaturePlacement>;

    void OnInjected();
    void ReadPlacements(const Attr& rows);
    void ReadDailyLevels(const Attr& rows, const AttrDic& globals);
    void ReadWordSearches(const AttrList& rows);
    bool IsValidPlacement(const BonusGameFeaturePlacement& placement) const;
    bool TryTriggerFlow(BonusGameFeaturePlacementType type, const BonusGameFeaturePlacement* placement,
                        Callback<> onFlowFailOrFinish);
    Routine OfferBonusGame(BonusGameFlowData flow, Callback<> onFinish);

    IPlayerData* _playerData = nullptr;
    LevelManager* _levelManager = nullptr;
    BonusGameChoiceQuestionModelCollection* _questions = nullptr;
    AssetBundlesClient::AssetBundleManager* _assets = nullptr;

    int _timeLeftRedSeconds = 0;
    int _timeLeftWarningSfxSeconds = 0;
    DailyGrammarRules _daily;
    FeatureTutorial _tutorial;
    std::optional<BonusGameFeaturePlacement> _gdprPlacement;
    // By level, and by day of the year.
    Placements _startLevelPlacements, _endLevelPlacements, _dailyPlacements;

    LevelTab _tab;
    std::map<int, std::shared_ptr<RidoZudLevelModel>> _wordSearches;

    /// The saga's level that has just been won for the first time.
    int _levelJustWon = 0;

    // What is kept.
    bool _gdprPlacementCompleted = false;
    int _lastStartLevelPlacementCompleted = 0;
    int _lastEndLevelPlacementCompleted = 0;
    int _lastPlayedDaily = 0;
    int _lastPaidDaily = 0;
    int _openedDaily = 0;
    int _dailyGoalProgress = 0;
    bool _dailyGrammarTutorialShown = false;
};

/// Of today's quiz, or of the next one.
template <GameNotificationType kType>
class DailyGrammarReminder : public Object, public IReminderSource, public Dependency::IInjectable {
public:
    GameNotificationType Type() const override { return kType; }
    std::optional<std::int64_t> SecondsLeft() const override {
        const bool isDue = _grammar->IsDailyUnlocked() &&
                           (kType == GameNotificationType::NEW_DAILY_GRAMMAR || !_grammar->WasPlayedToday());
        return isDue ? std::optional<std::int64_t>(0) : std::nullopt;
    }
    void InjectMembers(Dependency::Injector& injector) override { injector.Required(_grammar); }

private:
    IDailyGrammar* _grammar = nullptr;
};

} // namespace Lexmoor
