#pragma once

// Plays a daily puzzle. A butterfly sits on a hidden letter; the word that shows it brings a point, and the butterfly
// flies on to another word. The points are the puzzle's stars.

#include "game/board/level/BaseBoardController.h"
#include "game/rewards/granting/RewardsAnimationConfig.h"

namespace Lexmoor {

class DailyPuzzleEndLevelPopupController;
class DailyPuzzleModel;
class PlayerDailyPuzzleModel;
struct LevelTrackingData;

class DailyPuzzleBoardController : public BaseBoardController {
public:
    DailyPuzzleBoardController(HintManager& hintManager, BoardSceneController& boardSceneController,
                               std::shared_ptr<DailyPuzzleModel> puzzle);

    /// None while the butterfly is on its way.
    Tile* GetStarTile() const;
    void PlaceStarCollectible() override;
    void ConfigureEndLevelPopup(DailyPuzzleEndLevelPopupController& popup);

    void Init(BoardConfigData config, std::shared_ptr<LevelModel> level,
              std::shared_ptr<EventModeHandlers> handlers) override;
    std::shared_ptr<SavedLevelModel> SavedLevelData() const override;
    std::optional<DateTime> DailyPuzzleDate() const override;
    bool HintPowerUp(SceneObject& origin) override;
    void ConfigureLevelLosePopup(ILosePopup& losePopup) override;
    AdsSource GetAdsSource() const override { return AdsSource::PushLevelEnd; }
    void FillGameTrackingInformation(AttrDic& gameData) const override;
    void TrackLevelEnd(BoardResult result, QuitReason quitReason) override;

protected:
    void OnEnterLevel() override;
    void OnPowerupCompleteWords(const std::vector<std::string>& completedWords, Tile& tile) override;
    void UpdateSavedLevelDataWithWord(const std::string& word) override;
    void TrackLevelStart() override;

private:
    void SetUpTopBar();
    bool TryLoadSavedStarCollectible();
    bool TryAddStarToWord(const WordData& word);
    void CollectAndSpawnStar(Tile& tile);
    void SpawnStar(Tile& tile);
    std::int64_t Butterflies() const;
    /// With all that it brings.
    void CountWin();
    int GiveNewStars();
    LevelTrackingData TrackingData() const;

    PlayerDailyPuzzleModel& _progress;
    const std::shared_ptr<DailyPuzzleModel> _puzzle;
    /// The word that the butterfly was put on; it stays there as long as it can.
    const WordData* _starredWord = nullptr;
    bool _isFreshStart = true;
    /// The box of a first win, given with it.
    std::optional<RewardsAnimationConfig> _box;
};

} // namespace Lexmoor
