#pragma once

#include "game/board/level/BaseBoardController.h"

namespace Lexmoor {

struct LevelTrackingData;

/// The levels of the map, and the endless ones after them. A repeated level saves nothing and earns no points.
class NormalBoardController : public BaseBoardController {
public:
    NormalBoardController(HintManager& hintManager, BoardSceneController& boardSceneController, bool isInfiniteContent);

    /// The points needed for one, two and three stars.
    std::vector<int> GetStarPoints() const;
    int StarsFor(std::int64_t points) const override;

    void Init(BoardConfigData config, std::shared_ptr<LevelModel> level,
              std::shared_ptr<EventModeHandlers> handlers) override;
    std::shared_ptr<SavedLevelModel> SavedLevelData() const override;
    void FillGameTrackingInformation(AttrDic& gameData) const override;
    AdsSource GetAdsSource() const override { return AdsSource::PushLevelEnd; }
    void TrackLevelEnd(BoardResult result, QuitReason quitReason) override;
    void ConfigureLevelLosePopup(ILosePopup& losePopup) override;

protected:
    void OnEnterLevel() override;
    void TrackLevelStart() override;
    int GetHintScore() const override;
    void UpdateSavedLevelDataWithWord(const std::string& word) override;
    void UpdateSavedLevelDataWithReplacementWord(const std::string& word, const std::string& replacedWord) override;

private:
    bool IsSaga() const;
    bool KeepsProgress() const;
    void SetUpTopBar();
    LevelTrackingData TrackingData() const;

    bool _isFreshStart = true;
};

} // namespace Lexmoor
