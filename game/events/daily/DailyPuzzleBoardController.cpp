/*
 * Keeps a butterfly on a hidden letter of a daily puzzle and turns the points it brings into
 * stars. Init readies the board; OnEnterLevel then restores the saved tiles and puts the butterfly
 * back or picks a word for it. Placing runs from PlaceStarCollectible through TryAddStarToWord and
 * CollectAndSpawnStar to SpawnStar, which starts over if the tile was opened meanwhile. A win
 * arrives in CountWin, which must come before ConfigureEndLevelPopup, as that needs the record and
 * the box it leaves behind.
 */
#include "game/events/daily/DailyPuzzleBoardController.h"

#include "game/board/collectibles/Prizes.h"
#include "game/board/combos/ComboController.h"
#include "game/board/level/BoardStrategies.h"
#include "game/board/screen/BoardNeighbours.h"
#include "game/board/tiles/Tile.h"
#include "game/events/daily/DailyPuzzleEndLevelPopupController.h"
#include "game/events/daily/PlayerDailyPuzzleModel.h"
#include "game/hud/ButterflyPointsContanier.h"
#include "game/hud/TopBarView.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/map/LevelRewardModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/modes/EventModeHandlers.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/tracking/Categories.h"
#include "game/tracking/TrackingManager.h"

#include "framework/dependency/Service.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Random.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

namespace {

// Drops the level it is handed, since the controller behind the callback already holds its own
// puzzle and level.
class BoardEndLevelSaveHandler : public IEndLevelSaveHandler {
public:
    explicit BoardEndLevelSaveHandler(Callback<> countWin) : _countWin(std::move(countWin)) {}
    void OnLevelCompleted(const LevelModel&) override { _countWin(); }

private:
    const Callback<> _countWin;
};

} // namespace

DailyPuzzleBoardController::DailyPuzzleBoardController(HintManager& hintManager,
                                                       BoardSceneController& boardSceneController,
                                                       std::shared_ptr<DailyPuzzleModel> puzzle)
    : BaseBoardController(hintManager, boardSceneController), _progress(Service<PlayerDailyPuzzleModel>()),
      _puzzle(std::move(puzzle)) {
    CurrentGameType = GameType::DAILY_PUZZLE;
    // Hooked in ahead of the lose animations, so the saved level is gone even if the player leaves
    // while they play.
    OnLevelFailedBeforeAnimations.Add([this] { _progress.DeleteDailyLevel(); });
}

// Setting up.

void DailyPuzzleBoardController::Init(BoardConfigData config, std::shared_ptr<LevelModel> level,
                                      std::shared_ptr<EventModeHandlers> handlers) {
    // Must come first, because the lines below reach into Handlers(), Config and Level().
    SetLevel(std::move(config), std::move(level), std::move(handlers));
    Handlers().EndLevelSaveHandler =
        std::make_shared<BoardEndLevelSaveHandler>(Bind<&DailyPuzzleBoardController::CountWin>(this));
    IsRepeatingLevel = true; // it is none of the campaign's
    Config.ComboController->SetCombosEnabled(false);
    // SpawnStar needs this template, so it has to be there before OnEnterLevel places the first
    // butterfly.
    Config.CollectibleSpawner->AddTemplate(Resources::Require<Template>("DailyPuzzles/butterfly"));
    SetUpTopBar();
    CommonInit();
}

void DailyPuzzleBoardController::SetUpTopBar() {
    ButterflyPointsContanier& butterflies = TopBar().ButterflyPointsContainer();
    butterflies.Object().SetActive(true);
    butterflies.Init(static_cast<int>(Level().Words().size()), _puzzle->WordsPerReward());
    TopBar().GetResourceContainer(ResourceType::CURRENT_LEVEL_TRAVEL_POINTS)->SetActive(false);
    TopBar().BonusWordsButton().Object().SetActive(false);
}

// Null as long as no daily puzzle is saved, so code that dereferences it has to run after Resume
// in OnEnterLevel.
std::shared_ptr<SavedLevelModel> DailyPuzzleBoardController::SavedLevelData() const {
    return _progress.SavedDailyPuzzle ? _progress.SavedDailyPuzzle->SavedLevel : nullptr;
}

std::optional<DateTime> DailyPuzzleBoardController::DailyPuzzleDate() const { return _puzzle->Date; }

void DailyPuzzleBoardController::OnEnterLevel() {
    Resume([this](const SavedTiles& tiles) {
        return _progress.LoadSavedLevel(*_puzzle, tiles, WordsFound, ReplacementsWordsFound);
    });
    BonusWordsList.clear();
    // Kept for TrackLevelStart, and read before a butterfly is placed, since SpawnStar saves the
    // level data again.
    _isFreshStart = SavedLevelData()->FreshStart;
    TopBar().UpdateView();
    if (!TryLoadSavedStarCollectible())
        PlaceStarCollectible();
}

void DailyPuzzleBoardController::ConfigureLevelLosePopup(ILosePopup& losePopup) {
    losePopup.Init(*this, Level().SharedData->ModeLoseTid());
}

// The butterfly.

Tile* DailyPuzzleBoardController::GetStarTile() const {
    // A butterfly on an opened tile no longer counts, which is why the kind alone is not enough.
    const auto found = std::ranges::find_if(TileList, [](const Ref<Tile>& tile) {
        return tile->GetCollectibleType() == CollectibleType::BUTTERFLY && tile->IsHidden();
    });
    return found == TileList.end() ? nullptr : found->Get();
}

bool DailyPuzzleBoardController::TryLoadSavedStarCollectible() {
    const SavedLevelModel& saved = *SavedLevelData();
    const auto hadStar = [&](const Ref<Tile>& tile) {
        // A position that the save does not know gives null and counts as having no butterfly.
        const SavedTileInfo* info = saved.TileAt(tile->BoardPosition());
        return tile->IsHidden() && info && info->HasCollectible && info->Type == CollectibleType::BUTTERFLY;
    };
    const auto tile = std::ranges::find_if(TileList, hadStar);
    if (tile == TileList.end())
        return false;
    const auto& words = Level().Words();
    // A tile where two words cross belongs to both; the first in the level's order is taken, which
    // need not be the one starred before the save.
    const auto word = std::ranges::find_if(
        words, [&](const WordData& each) { return std::ranges::count(GetWordTiles(each), *tile) > 0; });
    _starredWord = word == words.end() ? nullptr : &*word;
    CollectAndSpawnStar(**tile);
    return true;
}

/// Words that show a letter come first.
void DailyPuzzleBoardController::PlaceStarCollectible() {
    // The starred word is tried as soon as it turns up; the others are only sorted here. With two
    // begun and five untouched words, the two are tried in random order, then the five. If none
    // has a hidden letter, no butterfly is placed.
    std::vector<const WordData*> begun, untouched;
    for (const WordData* word : OpenWords()) {
        // Compared by address, so OpenWords has to point at the same objects that _starredWord was
        // taken from.
        if (word == _starredWord && TryAddStarToWord(*word))
            return;
        (std::ranges::any_of(GetWordTiles(*word), &Tile::IsLetterRevealed) ? begun : untouched).push_back(word);
    }
    // The loop ends because Take removes the word it picks, so a word that fails is not tried
    // again.
    for (auto* words : {&begun, &untouched})
        while (!words->empty())
            if (TryAddStarToWord(*Random::Shared().Take(*words)))
                return;
}

// Fails only when the word has no hidden letter. In a five-letter word with letters 1 and 3 shown,
// the butterfly goes to letter 2. If all five are hidden, letter 1 is opened and the butterfly
// goes to letter 2 as well.
bool DailyPuzzleBoardController::TryAddStarToWord(const WordData& word) {
    const auto tiles = GetWordTiles(word);
    auto hidden = tiles;
    std::erase_if(hidden, [](const Ref<Tile>& tile) { return !tile->IsHidden(); });
    if (hidden.empty())
        return false;
    if (hidden.size() == tiles.size()) {
        hidden.front()->CollectCollectible();
        hidden.front()->ShowLetter(); // a letter for free, to begin with
        hidden.erase(hidden.begin());
    }
    // Set before the spawn, because SpawnStar may call PlaceStarCollectible again, which looks at
    // this word first.
    _starredWord = &word;
    CollectAndSpawnStar(*hidden.front());
    return true;
}

void DailyPuzzleBoardController::CollectAndSpawnStar(Tile& tile) {
    using enum CollectibleType;
    // Read before collecting, which may take the kind off the tile.
    const CollectibleType kind = tile.GetCollectibleType();
    const bool takesTime = kind == RESOURCE || kind == BAG;
    // Added before the collecting starts, so that its end cannot be missed; SpawnStar then runs
    // from the event and not from here.
    if (takesTime)
        tile.Collectible()->CollectionFinished.Add(Bind<&DailyPuzzleBoardController::SpawnStar>(this));
    tile.CollectCollectible();
    if (!takesTime)
        SpawnStar(tile);
}

// May run well after the tile was chosen, when a resource or bag had to finish first. A tile
// opened by then sends the search back to PlaceStarCollectible, which tries the same word's
// remaining letters before others.
void DailyPuzzleBoardController::SpawnStar(Tile& tile) {
    if (!tile.IsHidden()) // found while a bag gave its coins there
        return PlaceStarCollectible();
    tile.SpawnCollectible(std::make_shared<BaseCollectibleModel>(CollectibleType::BUTTERFLY,
                                                                 BaseCollectibleModel::kNoTries, tile.BoardPosition()));
    // Writes the new place into the save, where TryLoadSavedStarCollectible looks for it on the
    // next entry.
    UpdateSavedLevelData();
}

// Spends the hint on the butterfly's own tile; false tells the caller that there was none to hint
// at.
bool DailyPuzzleBoardController::HintPowerUp(SceneObject& origin) {
    Tile* tile = GetStarTile();
    if (tile)
        Reveals().HintTile(*tile, origin, 0, HintAction::HintAndReveal);
    return tile;
}

/// A point for each, unless a butterfly brings it.
void DailyPuzzleBoardController::OnPowerupCompleteWords(const std::vector<std::string>& completedWords, Tile&) {
    // Inactive butterflies are searched too, so that a word one of them pays for is not paid
    // twice. Three completed words, one of them paid by a butterfly, give 2 points here.
    const auto butterflies =
        Config.CollectibleSpawner->Object().GetAllInChildren<StarCollectible>(Search::WithInactive);
    const auto points = std::ranges::count_if(completedWords, [&](const std::string& word) {
        return std::ranges::none_of(butterflies, [&](const StarCollectible* each) { return each->PaysFor(word); });
    });
    if (points > 0)
        LXResourcesUtils::ModifyResourceUntracked(Player(), ResourceType::BUTTERFLY_POINTS, points);
}

std::int64_t DailyPuzzleBoardController::Butterflies() const {
    return LXResourcesUtils::GetResource(Player(), ResourceType::BUTTERFLY_POINTS);
}

// The end.

void DailyPuzzleBoardController::ConfigureEndLevelPopup(DailyPuzzleEndLevelPopupController& popup) {
    Settle();
    const int stars = GiveNewStars(); // a butterfly may have come after the win was saved
    // The box is filled only if CountWin found a reward pending; without it the popup goes
    // straight to the month's bar.
    popup.Init(*this, stars, _box);
}

void DailyPuzzleBoardController::CountWin() {
    // Must precede GiveNewStars, whose at() throws when the puzzle has no record.
    _progress.SaveFinishedDailyPuzzle(*_puzzle, 0);
    GiveNewStars();

    LevelRewardProvider& rewards = *Handlers().LevelRewardProvider;
    if (!rewards.LevelHasRewardPending(Level().Level))
        return;
    const auto model = rewards.GetRewardModel(Level().Level);
    _box.emplace(model->Reward(), model->VisualsId, Handlers().LevelTrackingHandler->TrackingCategory(),
                 Tracking::SubcategoryLevelCompleteReward);
    _box->FakeRewards = model->FakeRewards;
    // The reward is granted here, and the popup merely shows it, so leaving the popup early loses
    // nothing.
    Rewarder::GiveReward(&Player(), *_box);
    rewards.OnRewarded(Level().Level);
}

// Pays only what exceeds the record, so it can be called again at any time. With 1 star on record
// and points for 3, it gives 2 and records 3; a second call gives none. A worse replay leaves the
// record alone. The result is the total of this game, not the stars just given.
int DailyPuzzleBoardController::GiveNewStars() {
    const int stars = _puzzle->GetRewardsForForWords(Butterflies());
    int& best = _progress.FinishedDailyPuzzleData.at(_puzzle->DateId).AchievedRewards;
    if (const int newStars = stars - best; newStars > 0) {
        best = stars;
        LXResourcesUtils::ModifyResourceTracked(Player(), ResourceType::STAR, newStars, this,
                                                _progress.IsFirstTime(_puzzle->DateId)
                                                    ? Tracking::CategoryDailyPuzzle
                                                    : Tracking::CategoryRepeatDailyPuzzle);
    }
    return stars;
}

// Analytics.

LevelTrackingData DailyPuzzleBoardController::TrackingData() const {
    return {.FirstTime = _progress.IsFirstTime(_puzzle->DateId), .LevelDay = _puzzle->DateId};
}

void DailyPuzzleBoardController::TrackLevelStart() {
    Handlers().LevelTrackingHandler->LevelStart(*this, TrackingData(), _isFreshStart);
}

void DailyPuzzleBoardController::TrackLevelEnd(BoardResult result, QuitReason) {
    Handlers().LevelTrackingHandler->LevelEnd(*this, TrackingData(), Butterflies(),
                                              LXResourcesUtils::GetResource(Player(), ResourceType::TRAVEL_POINTS),
                                              result, QuitReason::NONE, 0);
}

void DailyPuzzleBoardController::UpdateSavedLevelDataWithWord(const std::string& word) {
    BaseBoardController::UpdateSavedLevelDataWithWord(word);
    Handlers().LevelTrackingHandler->WordFound(*this, {.FirstTime = true, .LevelDay = _puzzle->DateId}, word);
}

void DailyPuzzleBoardController::FillGameTrackingInformation(AttrDic& gameData) const {
    // The level number is the same for each daily puzzle, so the day below is what tells them
    // apart.
    gameData.SetValue("current_level", 0);
    gameData.SetValue("day_level", _puzzle->DateId);
}

} // namespace Lexmoor
