#pragma once

// Everything the game keeps about the player. One instance lives as long as the process and is filled anew at each
// load; features change it in place, and the game loader saves it. What belongs to one feature is a section:
// `player.Get<TutorialPlayerModel>()` (Sections.h).

#include "game/model/SectionList.h"
#include "game/model/languages/Languages.h"
#include "game/model/levels/LevelKinds.h"
#include "game/model/levels/UnwonBoards.h"
#include "game/model/player/PlayerRecords.h"
#include "game/model/resources/ResourcePool.h"

#include <map>

namespace Lexmoor {

/// The plain fields of the player.
struct PlayerState {
    std::string AvatarId;
    bool UsingGuestName = false;
    /// Of the user agreement that the player accepted.
    int GDPRVersion = 0;
    std::string MarketingCampaign;
    std::string MarketingMediaSource;
    LevelDifficulty PlayerDynamicDifficulty = LevelDifficulty::Normal;
    PlayerSettings Settings;
    PlayerLinks Links;

    Lexmoor::LanguagesProgressionData LanguagesProgressionData;
    /// The campaign or endless level in progress, or none.
    std::shared_ptr<SavedLevelModel> SavedLevel;
    Lexmoor::UnwonBoards UnwonBoards;
    /// Bonus-word steps claimed so far.
    int BonusWordsProgression = 0;
    int NextStickerToUnlock = 0;
    std::vector<std::string> TriggeredTutorialsCompleted;
    int CurrentRandomBackgroundIndex = 0;
    int CurrentRandomBackgroundCount = 0;

    std::int64_t LastConfigVersionUsed = 0;
    // In seconds since 1970.
    std::int64_t LastSaveTimestamp = 0;
    std::int64_t TimeResourcesLastSaveTimestamp = 0;
    std::int64_t SharePopupLastShown = 0;
    std::int64_t LastTimeFacebookPopupAutoShow = 0;
    std::int64_t LastTimeInstagramReminderShow = 0;

    /// The store was opened from the top bar since the load; never saved.
    bool StoreSown = false;
    bool InstagramLinkPressed = false;
    bool MustDisplayMultiPlayerUnlockAnimation = false;
    bool ShowedDailyPuzzleAlert = false;
    bool ShowedDailyGrammarAlert = false;
    bool ShowedAchievementsAlert = false;
    int ScreenShotIndex = 0;
};

class PlayerModel : public Object, public PlayerState, public IPlayerResources, public SectionList<IPlayerSection> {
public:
    /// What a parse hands over.
    struct Data : PlayerState {
        std::string Name;
        std::string CampaignLanguage;
        ResourcePool Resources;
    };

    PlayerModel();
    PlayerModel(const PlayerModel&) = delete;
    ~PlayerModel() override;

    /// `initSection` calls the sections' `InitServiceDependencies`.
    PlayerModel& Init(const Data& data, const Callback<IPlayerSection&>& initSection);
    void Dispose();

    Event<PlayerModel&> Initialized;
    Event<> OnCampaignLanguageChanged;
    /// Also when the level was set to what it was.
    Event<> OnLevelChanged;

    ResourcePool& Resources() override { return _resources; }
    const ResourcePool& Resources() const override { return _resources; }
    GoalsModel& Goals() const { return *_goals; }
    Lexmoor::PlayerStatistics PlayerStatistics{*this};

    /// Short enough to be shown.
    std::string Name() const;
    /// As it was typed.
    const std::string& FullName() const { return _name; }
    void SetName(std::string name);
    /// Fills in a name and an avatar where there are none.
    void EnterAsAGuest(std::string_view id);

    const std::string& CampaignLanguage() const { return _campaignLanguage; }
    /// Drops the level in progress.
    void SetCampaignLanguage(std::string languageId);

    // Levels, of the campaign language. After the campaign's last one the endless replay ("random levels") counts on.
    int HighestLevelNotCompleted() const { return Progress().Level; }
    void SetHighestLevelNotCompleted(int level);
    int HighestLevelInCurrentLanguageCampaign() const { return HighestLevelNotCompleted() - 1; }
    int NextRandomLevelIndex() const { return Progress().NextRandomLevelIndex; }
    void SetNextRandomLevelIndex(int index) { Progress().NextRandomLevelIndex = index; }
    int CompletedRandomLevels() const { return Progress().CompletedRandomLevels; }
    void SetCompletedRandomLevels(int count) { Progress().CompletedRandomLevels = count; }
    /// The campaign level that the endless replay plays next.
    int NextRandomLevel();
    /// The number that the player sees.
    int CurrentLevel() const { return HighestLevelNotCompleted() + CompletedRandomLevels(); }
    std::string CurrentLevelLabel() const { return std::to_string(CurrentLevel()); }
    int GetTotalCompletedLevelsAllLanguages();

    /// An older level played again moves nothing forward.
    void LevelCompleted(int level, int levelWords);
    void RandomLevelCompleted(int levelWords);

    /// Restores the level in progress into a fresh board, or begins one. The bonus words found are those of the result.
    std::shared_ptr<SavedLevelModel> LoadSavedLevel(const LevelModel& level, const SavedTiles& board,
                                                    std::vector<std::string>& wordsFound,
                                                    std::map<std::string, std::string>& replacementsWordsFound);
    /// The same for a mode that keeps a saved level of its own; gives the one to keep.
    std::shared_ptr<SavedLevelModel> SetupSavedLevelData(std::shared_ptr<SavedLevelModel> savedLevel,
                                                         const LevelModel& level, const SavedTiles& board,
                                                         std::vector<std::string>& wordsFound,
                                                         std::map<std::string, std::string>& replacementsWordsFound,
                                                         bool createNew);
    /// Whether the saved level is this one, in the same variant.
    static bool IsSavedData(const SavedLevelModel* savedLevel, const LevelModel& level);
    void DeleteSavedSagaLevel() { SavedLevel = nullptr; }
    /// Forgets tiles and words, and keeps the rest.
    void DeleteSavedSagaLevelProgress();

    // The step of the bonus words that the player is at; the last one repeats. Without steps, none is ever fulfilled.
    const std::vector<int>& BonusWordsProgressionList() const { return _bonusWordsProgressionList; }
    int BonusWordsAmountToChange() const;
    ResourcePool BonusWordsReward() const;
    std::int64_t BonusWordsRewardAmount() const { return BonusWordsReward().FirstElement().Amount; }
    std::string BonusWordsRewardVisualId() const;
    bool IsBonusWordFullfilled() const;
    /// Takes the words and moves on a step; the caller gives the reward, before.
    void ClaimBonusWords(const IBoardTrackingInfoHelper* board);

    void SetLastStickerUnlocked(int stickerIndex) { NextStickerToUnlock = stickerIndex + 1; }

    std::string ToString() const;

private:
    LanguageStoredData& Progress() { return LanguagesProgressionData.GetLanguageStoredData(_campaignLanguage); }
    LanguageStoredData Progress() const { return LanguagesProgressionData.Of(_campaignLanguage); }
    void ReadBonusWordSteps(const ConfigModel& config);
    void InitStarPoints(const GameModel& game);
    void ChooseRandomAvatar();
    void OnNewLevelCompleted();

    std::string _name;
    std::string _campaignLanguage;
    ResourcePool _resources;
    std::unique_ptr<GoalsModel> _goals;
    std::vector<int> _bonusWordsProgressionList;
    std::vector<ResourcePool> _bonusWordsRewards;
    std::vector<std::string> _bonusWordsVisualIds;
};

} // namespace Lexmoor
