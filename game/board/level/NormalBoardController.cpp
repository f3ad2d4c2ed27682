/*
 * Runs a map level on top of the base board and decides what a repeated level leaves out. Init()
 * compares the level with the next one to play, and the resulting IsRepeatingLevel steers combos,
 * stars, saved progress, hint score and tracking. KeepsProgress() joins that flag with the
 * handlers' own consent, and both the top bar and the saved data rely on it. The tracking methods
 * pass the board and a small summary of the level to the tracking handler.
 */
#include "game/board/level/NormalBoardController.h"

#include "game/board/combos/ComboController.h"
#include "game/board/level/BoardStrategies.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/hud/ButterflyPointsContanier.h"
#include "game/hud/TopBarView.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/config/GameModel.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/modes/EventModeHandlers.h"
#include "game/tracking/TrackingManager.h"

#include "framework/dependency/Service.h"

#include "engine/ui/controls/Button.h"

namespace Lexmoor {

NormalBoardController::NormalBoardController(HintManager& hintManager, BoardSceneController& boardSceneController,
                                             bool isInfiniteContent)
    : BaseBoardController(hintManager, boardSceneController) {
    CurrentGameType = isInfiniteContent ? GameType::SAGA_MAP_INFINITE : GameType::SAGA_MAP;
}

// The constructor sets one of these two types, so this is false only after CurrentGameType has
// been changed elsewhere.
bool NormalBoardController::IsSaga() const {
    return CurrentGameType == GameType::SAGA_MAP || CurrentGameType == GameType::SAGA_MAP_INFINITE;
}

// The thresholds depend on the level's word count and the combo controller's highest score, so the
// level and the config must be set before this is called.
std::vector<int> NormalBoardController::GetStarPoints() const {
    return StarPoints(static_cast<int>(Level().Words().size()), Config.ComboController->MaxComboScore(),
                      Globals().GetGlobal<float>("two_star_percentage"));
}

int NormalBoardController::StarsFor(std::int64_t points) const {
    // Each threshold reached counts as one star, and meeting it exactly is enough. With thresholds
    // of 10, 20 and 30, 20 points give two stars and 9 give none.
    return static_cast<int>(std::ranges::count_if(GetStarPoints(), [points](int needed) { return points >= needed; }));
}

void NormalBoardController::Init(BoardConfigData config, std::shared_ptr<LevelModel> level,
                                 std::shared_ptr<EventModeHandlers> handlers) {
    // This comes first because Level(), Handlers() and Config are read by the lines below.
    SetLevel(std::move(config), std::move(level), std::move(handlers));
    // With 12 as the next level, 11 is a repeat and 12 is not. The flag must be set before the
    // combos and the top bar, which both depend on it.
    IsRepeatingLevel = Level().Level < Handlers().LevelProvider->NextLevel();
    Config.ComboController->SetCombosEnabled(!IsRepeatingLevel);
    SetUpTopBar();
    CommonInit();
}

void NormalBoardController::SetUpTopBar() {
    TopBarView& bar = TopBar();
    const bool hasMoreButton = Globals().GetGlobal<bool>("more_button");
    if (hasMoreButton)
        bar.ActivateMoreButton();

    // Stars need all three: the game uses them, progress is kept and the level is on the map. A
    // repeated level therefore shows none.
    const bool showsStars = Service<GameModel>().UseStarProgression() && KeepsProgress() && IsSaga();
    // The bonus words button gives way to the stars, unless the more button is active; then both
    // are shown.
    bar.BonusWordsButton().Object().SetActive(!showsStars || hasMoreButton);
    bar.ButterflyPointsContainer().Object().SetActive(showsStars);
    if (!showsStars)
        return;
    bar.ButterflyPointsContainer().Init(GetStarPoints());
    // The butterfly container now shows the level's points, so their plain counter is hidden.
    // Without stars the method has returned and leaves that counter as it was.
    bar.GetResourceContainer(ResourceType::CURRENT_LEVEL_TRAVEL_POINTS)->SetActive(false);
}

bool NormalBoardController::KeepsProgress() const {
    // The handlers are tested first, so Handlers() is not used when there are none.
    return SharedHandlers() && !IsRepeatingLevel && Handlers().SaveLevelHander->CanSaveLoadLevel();
}

// Null when no progress is kept or when the player's saved level does not match this one, so
// callers must check the result. The model is shared with the player: what a caller writes to it
// changes the player's saved level.
std::shared_ptr<SavedLevelModel> NormalBoardController::SavedLevelData() const {
    return KeepsProgress() && PlayerModel::IsSavedData(Player().SavedLevel.get(), Level()) ? Player().SavedLevel
                                                                                           : nullptr;
}

void NormalBoardController::OnEnterLevel() {
    // Resuming fills the found and replacement words from the saved level. A board that keeps no
    // progress starts from zero points instead, so that none remain from the level before.
    if (KeepsProgress())
        Resume([this](const SavedTiles& tiles) {
            return Player().LoadSavedLevel(Level(), tiles, WordsFound, ReplacementsWordsFound);
        });
    else
        LXResourcesUtils::SetResource(Player(), ResourceType::CURRENT_LEVEL_TRAVEL_POINTS, 0);
    // Read after the resume and kept for TrackLevelStart(). No saved data counts as a fresh start.
    _isFreshStart = !SavedLevelData() || SavedLevelData()->FreshStart;
}

int NormalBoardController::GetHintScore() const {
    return IsRepeatingLevel ? 0 : Globals().GetGlobal<int>("hint_score");
}

void NormalBoardController::ConfigureLevelLosePopup(ILosePopup& losePopup) {
    losePopup.Init(*this, Level().SharedData->ModeLoseTid());
}

// Analytics.

void NormalBoardController::FillGameTrackingInformation(AttrDic& gameData) const {
    gameData.SetValue("current_level", Level().Level);
}

LevelTrackingData NormalBoardController::TrackingData() const {
    return {.FirstTime = !IsRepeatingLevel,
            .Difficulty = EnumName(Level().SharedData->Difficulty),
            .Level = Level().Level,
            .LevelModelIndex = Level().LevelModelIndex};
}

void NormalBoardController::TrackLevelStart() {
    Handlers().LevelTrackingHandler->LevelStart(*this, TrackingData(), _isFreshStart);
}

// The second figure is the player's total with this level included, less what PaidPoints()
// reports. With 30 points in the level, 10 paid and 500 travel points, the handler gets 30 and
// 520.
void NormalBoardController::TrackLevelEnd(BoardResult result, QuitReason quitReason) {
    const std::int64_t points = Player().Resources().Get(ResourceType::CURRENT_LEVEL_TRAVEL_POINTS);
    Handlers().LevelTrackingHandler->LevelEnd(
        *this, TrackingData(), points, points - PaidPoints() + Player().Resources().Get(ResourceType::TRAVEL_POINTS),
        result, quitReason, static_cast<int>(ReplacementsWordsFound.size()));
}

void NormalBoardController::UpdateSavedLevelDataWithWord(const std::string& word) {
    // The base class goes first, because the tracking handler is given the board itself and should
    // see it with the word already entered.
    BaseBoardController::UpdateSavedLevelDataWithWord(word);
    Handlers().LevelTrackingHandler->WordFound(*this, TrackingData(), word);
}

void NormalBoardController::UpdateSavedLevelDataWithReplacementWord(const std::string& word,
                                                                    const std::string& replacedWord) {
    BaseBoardController::UpdateSavedLevelDataWithReplacementWord(word, replacedWord);
    Handlers().LevelTrackingHandler->ReplacementWordFound(*this, TrackingData(), word, replacedWord);
}

} // namespace Lexmoor
