/*
 * Keeps the player's state in step while a load fills it and levels are played. Init copies the
 * loaded data in, reads the bonus-word steps from the config, passes each section to the caller's
 * callback and raises Initialized last. Completing a level first changes the progress stored for
 * the campaign language and then tells the sections, so that they read the new numbers. SavedLevel
 * links loading a board to completing it: a load begins or restores it, and a newly completed
 * level drops it.
 */
#include "game/model/player/PlayerModel.h"

#include "game/model/Sections.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/config/GameModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/goals/GoalsModel.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/player/UserNameUtils.h"
#include "game/model/resources/LXResourcesUtils.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Service.h"

#include "engine/base/Random.h"

namespace Lexmoor {
namespace {

IEndlessLevels& EndlessLevels() { return Service<IEndlessLevels>(); }

} // namespace

PlayerModel::PlayerModel() : _goals(std::make_unique<GoalsModel>()) {}

PlayerModel::~PlayerModel() = default;

PlayerModel& PlayerModel::Init(const Data& data, const Callback<IPlayerSection&>& initSection) {
    static_cast<PlayerState&>(*this) = data;
    StoreSown = false;
    _name = data.Name;
    // Must be set before Progress(), which looks the entry up by this language.
    _campaignLanguage = data.CampaignLanguage;
    Progress(); // a new player is at level 1, not at none
    _resources.CopyResources(data.Resources);
    const GameModel& game = Service<GameModel>();
    ReadBonusWordSteps(*game.Config);
    for (IPlayerSection* section : Sections())
        initSection(*section);
    InitStarPoints(game);
    Initialized(*this);
    return *this;
}

void PlayerModel::ReadBonusWordSteps(const ConfigModel& config) {
    _bonusWordsProgressionList = config.GetGlobal<AttrList>("bonus_words_progression").ToList<int>();
    _bonusWordsVisualIds = config.GetGlobal<AttrList>("bonus_words_rewards_visual_ids").ToList<std::string>();
    // The loop appends and Init runs at each load, so without clearing, a second load would double
    // the rewards. The three lists are parallel: BonusWordsProgression is the index into all of
    // them.
    _bonusWordsRewards.clear();
    for (const Attr& reward : config.GetGlobal<AttrList>("bonus_words_rewards"))
        _bonusWordsRewards.push_back(ResourcePoolParser::TryParse(reward));
}

// A balance of 0 counts as never filled in, and is set as if each level behind the player had
// brought the most stars. With MaxLevel() at 11 that is 10 times kMostStarsPerLevel; at 0 the
// std::max keeps it from going negative.
void PlayerModel::InitStarPoints(const GameModel& game) {
    if (game.UseStarProgression() && _resources.Get(ResourceType::STAR_POINTS) == 0)
        LXResourcesUtils::SetResource(*this, ResourceType::STAR_POINTS,
                                      std::max(0, LanguagesProgressionData.MaxLevel() - 1) *
                                          GameModel::kMostStarsPerLevel);
}

void PlayerModel::Dispose() {
    SavedLevel = nullptr;
    _goals->Dispose();
}

std::string PlayerModel::Name() const { return UserNameUtils::GetShortDisplayName(_name); }

void PlayerModel::SetName(std::string name) {
    _name = std::move(name);
    UsingGuestName = false;
}

void PlayerModel::EnterAsAGuest(std::string_view id) {
    if (_name.empty()) {
        _name = UserNameUtils::GuestName(id);
        UsingGuestName = true;
    }
    if (AvatarId.empty())
        ChooseRandomAvatar();
}

// The seed is the server time cut down to 32 bits, which is enough for a pick. With no catalog or
// no avatars the id stays empty, and the next EnterAsAGuest tries again.
void PlayerModel::ChooseRandomAvatar() {
    const auto* catalog = FindService<IStartingAvatars>();
    const auto avatars = catalog ? catalog->AvatarsUnlockedAt(HighestLevelNotCompleted()) : std::vector<std::string>();
    if (avatars.empty())
        return;
    AvatarId = Random(static_cast<std::int32_t>(DateUtils::NowServerTimestamp())).Pick(avatars);
}

// The order counts: the sections are called with the new language set and the old language's level
// gone, and the event comes last, when they have switched.
void PlayerModel::SetCampaignLanguage(std::string languageId) {
    _campaignLanguage = std::move(languageId);
    SavedLevel = nullptr;
    for (IPlayerSection* section : Sections())
        section->OnCampaignLanguageChanged(*this);
    OnCampaignLanguageChanged();
}

void PlayerModel::SetHighestLevelNotCompleted(int level) {
    Progress().Level = level;
    OnLevelChanged();
}

int PlayerModel::NextRandomLevel() { return EndlessLevels().GetLevelId(_campaignLanguage, NextRandomLevelIndex()); }

int PlayerModel::GetTotalCompletedLevelsAllLanguages() {
    return LanguagesProgressionData.GetTotalCompletedLevelsAllLanguages(Service<GameModel>().LanguageModelCollection);
}

// With level 12 expected, completing 12 counts its words and moves on to 13. Playing 7 again sets
// 12 anew, so OnLevelChanged is raised and the sections get OnLevelCompleted, but no words are
// counted and SavedLevel stays.
void PlayerModel::LevelCompleted(int level, int levelWords) {
    const int expected = HighestLevelNotCompleted();
    const bool isNew = level == expected;
    // First the words: while none are counted they are those of the levels behind the player, soon this one too.
    if (isNew)
        PlayerStatistics.OnNewLevelCompleteWordsFound(levelWords);
    SetHighestLevelNotCompleted(isNew ? expected + 1 : expected);
    for (IPlayerSection* section : Sections())
        section->OnLevelCompleted(*this);
    if (isNew)
        OnNewLevelCompleted();
}

// The campaign level stays as it is; CurrentLevel() grows through CompletedRandomLevels, say from
// 501 + 3 to 501 + 4.
void PlayerModel::RandomLevelCompleted(int levelWords) {
    SetNextRandomLevelIndex(EndlessLevels().GetNextIndex(_campaignLanguage, NextRandomLevelIndex()));
    ++Progress().CompletedRandomLevels;
    PlayerStatistics.OnNewLevelCompleteWordsFound(levelWords);
    for (IPlayerSection* section : Sections())
        section->OnLevelCompleted(*this);
    OnNewLevelCompleted();
}

void PlayerModel::OnNewLevelCompleted() {
    for (IPlayerSection* section : Sections())
        section->OnNewLevelCompleted(*this);
    // Dropped after the sections have run, so that they can still read the finished level.
    SavedLevel = nullptr;
}

std::shared_ptr<SavedLevelModel>
PlayerModel::LoadSavedLevel(const LevelModel& level, const SavedTiles& board, std::vector<std::string>& wordsFound,
                            std::map<std::string, std::string>& replacementsWordsFound) {
    // SavedLevel is copied into the call, not moved: IsSavedData reads it too, and the order in
    // which arguments are evaluated is not fixed.
    return SavedLevel = SetupSavedLevelData(SavedLevel, level, board, wordsFound, replacementsWordsFound,
                                            !IsSavedData(SavedLevel.get(), level));
}

std::shared_ptr<SavedLevelModel>
PlayerModel::SetupSavedLevelData(std::shared_ptr<SavedLevelModel> savedLevel, const LevelModel& level,
                                 const SavedTiles& board, std::vector<std::string>& wordsFound,
                                 std::map<std::string, std::string>& replacementsWordsFound, bool createNew) {
    const bool isNew = createNew || !savedLevel;
    if (isNew)
        savedLevel = std::make_shared<SavedLevelModel>(level);
    else
        savedLevel->LoadBoardState(board, wordsFound, replacementsWordsFound, level);
    savedLevel->NewlyCreated = isNew;
    savedLevel->Playing = true;
    // Written at each start, so that the points of the level before don't linger; a negative saved
    // amount counts as 0.
    LXResourcesUtils::SetResource(*this, ResourceType::CURRENT_LEVEL_TRAVEL_POINTS,
                                  std::max<std::int64_t>(savedLevel->TravelPoints, 0));
    return savedLevel;
}

bool PlayerModel::IsSavedData(const SavedLevelModel* savedLevel, const LevelModel& level) {
    return savedLevel && savedLevel->Level == level.Level && savedLevel->LevelModelIndex == level.LevelModelIndex;
}

void PlayerModel::DeleteSavedSagaLevelProgress() {
    if (!SavedLevel)
        return;
    // Level and LevelModelIndex stay, so IsSavedData still matches and the next LoadSavedLevel
    // restores this object instead of making a new one.
    SavedLevel->BoardState.clear();
    SavedLevel->WordsFound.clear();
    SavedLevel->ReplacementsWordsFound.clear();
    SavedLevel->BonusWordsFound.clear();
}

int PlayerModel::BonusWordsAmountToChange() const {
    return Collections::AtOrNearest(_bonusWordsProgressionList, BonusWordsProgression);
}

ResourcePool PlayerModel::BonusWordsReward() const {
    return Collections::AtOrNearest(_bonusWordsRewards, BonusWordsProgression);
}

std::string PlayerModel::BonusWordsRewardVisualId() const {
    return Collections::AtOrNearest(_bonusWordsVisualIds, BonusWordsProgression);
}

bool PlayerModel::IsBonusWordFullfilled() const {
    const int amount = _bonusWordsProgressionList.empty() ? 0 : BonusWordsAmountToChange();
    return amount > 0 && _resources.Get(ResourceType::BONUS_WORD) >= amount; // one of 0 would pay again and again
}

void PlayerModel::ClaimBonusWords(const IBoardTrackingInfoHelper* board) {
    // The amount is looked up by BonusWordsProgression, so it is taken off before the step moves
    // on. With steps 5 and 10, a balance of 7 at the first step leaves 2, and the next claim takes
    // 10.
    LXResourcesUtils::ModifyResourceTracked(*this, ResourceType::BONUS_WORD, -BonusWordsAmountToChange(), board,
                                            "bonus_words");
    ++BonusWordsProgression;
}

std::string PlayerModel::ToString() const {
    return Format("[PlayerModel: Level={0}, Resources={1}, Goals={2}, SavedLevel={3}]", HighestLevelNotCompleted(),
                  _resources.ToString(), _goals->Goals().size(),
                  SavedLevel ? std::to_string(SavedLevel->Level) : "Null");
}

} // namespace Lexmoor
