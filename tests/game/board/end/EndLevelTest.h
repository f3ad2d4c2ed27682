/*
 * Joins the board that BoardTest sets up to the game's real end popups. ModeWithPopups answers
 * what a popup asks of its mode: which popup to show, whether there is a next level, where a
 * chapter ends and what its boxes hold. EndLevelTest puts that single object into the board's
 * handlers, so a test that changes Rewards or GoesOn through Popups() changes what the next popup
 * sees.
 */
#pragma once

// The board with its real end popups. Chapters are 20 levels long; `Rewards` says which levels have a box.

#include "game/board/end/EndLevelStarPopupController.h"
#include "game/model/config/GameModel.h"
#include "game/model/map/LevelRewardModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "tests/game/board/BoardTest.h"

#include "framework/ui/screens/UIScreenManagerExtension.h"

namespace Lexmoor {

class ModeWithPopups : public EndLevelPopupHandler,
                       public IEndLevelSaveHandler,
                       public DefaultLevelProvider,
                       public DefaultLevelRewardProvider {
public:
    explicit ModeWithPopups(TestMode& levels) : _levels(levels) {}

    /// Gold, by level.
    std::map<int, int> Rewards{{40, 11}, {55, 40}, {60, 75}};
    bool GoesOn = true;

    bool CanPlayNextLevel(BaseBoardController&, const LevelModel&, bool) override { return GoesOn; }
    void ShowPopup(BaseBoardController& board, const BoardConfigData& config, BoardResult result) override {
        if (Service<GameModel>().UseStarProgression())
            EndLevelStarPopupController::Show(board);
        else
            ShowPopupStandard(board, config, result);
    }
    void OnLevelCompleted(const LevelModel& level) override { TestMode::Player().LevelCompleted(level.Level, 0); }
    bool CountsWithNextSave() const override { return false; }

    int NextLevel() const override { return _levels.NextLevel(); }
    std::shared_ptr<LevelModel> GetLevel(int level, int index) override { return _levels.GetLevel(level, index); }
    void GetFirstAndLastLevelInChapter(int& level, int& first, int& last) override {
        // Level 50: 49 % 20 = 9, so the chapter runs from 41 to 60. Taking 1 off first keeps 60 in
        // it; 61 opens the next.
        first = level - (level - 1) % 20;
        last = first + 19;
    }

    // Levels that are already won have no box pending, so from is raised to NextLevel(). Both ends
    // count, and the map keeps the result in ascending order.
    std::vector<int> GetLevelsWithRewardsPending(int from, int to) override {
        std::vector<int> levels;
        for (const auto& [level, gold] : Rewards)
            if (level >= std::max(from, NextLevel()) && level <= to)
                levels.push_back(level);
        return levels;
    }
    std::shared_ptr<const LevelRewardModel> GetRewardModel(int level) override {
        // contains is asked first, as operator[] would add an empty reward to the map. A level
        // without a box gives null.
        return Rewards.contains(level)
                   ? std::make_shared<LevelRewardModel>(level, ResourcePool(ResourceType::GOLD, Rewards[level]), "2")
                   : nullptr;
    }

private:
    TestMode& _levels;
};

class EndLevelTest : public BoardTest {
protected:
    void Open(int first = kLevel) {
        // Two levels with the same words, so that Win works on the next level too.
        BoardTest::Open({Stop(), Stop()}, first);
        UseRealPopups();
    }

    // It changes only the board that is open now, so call it again after a new one has been
    // pushed.
    void UseRealPopups() {
        EventModeHandlers& handlers = Board().Handlers();
        handlers.EndLevelPopupHandler = _popups;
        handlers.EndLevelSaveHandler = _popups;
        handlers.LevelProvider = _popups;
        handlers.LevelRewardProvider = _popups;
    }

    /// Without a mistake, up to the popup.
    void Win() {
        for (const char* word : {"STOP", "TOP", "POT"})
            Swipe(word);
        // The popup comes some frames after the last word; until then Popup() gives null.
        PlayUntil([] { return Popup(); });
    }

    void GiveStars(int stars) { LXResourcesUtils::SetResource(Player(), ResourceType::STAR_POINTS, stars); }
    static std::int64_t Owned(ResourceType type) { return Player().Resources().Get(type); }
    static EndLevelPopupBase* Popup() {
        return UI::UIScreenManagerExtension::GetStackedComponent<EndLevelPopupBase>(&UI::Screens());
    }
    ModeWithPopups& Popups() { return *_popups; }

private:
    std::shared_ptr<ModeWithPopups> _popups = std::make_shared<ModeWithPopups>(Mode());
};

} // namespace Lexmoor
