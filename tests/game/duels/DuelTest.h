/*
 * Provides the fixture for duels in the loaded game and the steps that tests share. DuelSteps is a
 * template over the fixture, so the same taps, swipes and waits can be laid over another
 * whole-game fixture. DuelTest prepares the player, the fake services and the level file in its
 * constructor; Begin then loads the game and adjusts the rules. From there a test opens the lobby,
 * starts a match, swipes words and leaves by the end popup.
 */
#pragma once

// The game at a level where the duels are open, and one small level to duel on.

#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/duels/lobby/MultiplayerLobbyController.h"
#include "game/duels/match/MultiplayerGameManager.h"
#include "game/duels/model/PlayerMultiplayerModel.h"
#include "game/rewards/achievements/AchievementConditions.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/Fakes.h"
#include "tests/game/LoadedGameTest.h"

#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/ui/controls/Button.h"

namespace Lexmoor {

/// Outlives the game.
struct DuelSurroundings {
    Tests::FakeAnalytics Analytics;
    Tests::FakeConnectivity Connectivity;
    Tests::FakeSession Session;
};

/// What players do, on top of any fixture of the whole game.
template <class Game>
class DuelSteps : public Game {
protected:
    /// STOP across, with TOP and POT down from it.
    static constexpr const char* kLevels = R"([{"level_id": 1, "data": {"letters": ["S", "T", "O", "P"],
        "board": [["S", "T", "O", "P"], ["", "O", "", "O"], ["", "P", "", "T"]]}}])";

    void OpenLobby() {
        PushAlone(MultiplayerLobbyController::kTemplate);
        WaitForLobby();
    }
    void WaitForLobby() {
        // The button may be missing or not yet tappable while the lobby is coming up, so both are
        // checked on each try.
        this->PlayUntil([] {
            const auto buttons = Engine::FindByPath("MultiplayerLobby/random");
            return !buttons.empty() && buttons[0]->Get<Button>()->IsInteractable();
        });
    }
    void StartMatch() {
        this->Play("tap random");
        WaitForBoard();
        this->PlayFor(1.5);
    }
    void WaitForBoard() {
        // The order matters: there may be no board yet, and its letter selector is asked only once
        // a level is there.
        this->PlayUntil([] { return Board() && Board()->HasLevel() && Board()->LetterSelector().Enabled(); });
    }
    void Swipe(const std::string& word) {
        this->SwipeOnly(word);
        this->PlayFor(0.5);
    }
    void WaitForEndPopup() { this->Play("wait EndOfMatch/collect"); }
    // Fits only duels that lead back to the lobby, since it waits for the lobby's random button.
    void LeaveEndPopup() {
        this->Play("wait EndOfMatch/collect\ntap EndOfMatch/collect");
        WaitForLobby();
    }

    static BoardSceneController* Board() {
        return UI::UIScreenManagerExtension::GetStackedComponent<BoardSceneController>(&UI::Screens());
    }
    static std::array<int, 2> Scores() {
        // The cast is unchecked, so call this only while a duel's board is on the stack.
        return static_cast<MultiplayerGameManager&>(Board()->Board().GameMode()).Scores();
    }
    /// As the achievement for duels has it.
    static std::int64_t MatchesPlayed() {
        const auto achievement = Game::template Service<IAchievementsModel>().GetAchievementById("duellist");
        return achievement->GetCurrentGoalProgress()->CurrentAmountToDisplay();
    }
    static PlayerMultiplayerModel& Duellist() { return Game::template Service<PlayerMultiplayerModel>(); }
    static std::int64_t Trophies() { return Game::Owned("trophies"); }
};

// DuelSurroundings comes first among the bases, so its fakes are built before the game and
// destroyed after it. Swapping the two would leave the game with dead services while it shuts
// down.
class DuelTest : public DuelSurroundings, public DuelSteps<Tests::LoadedGameTest> {
protected:
    DuelTest() {
        GivePlayerAtLevel(60);
        GivePlayer(
            R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_multiplayer_tutorial_popup"}]}})");
        GiveService<Connectivity::IConnectivityWatcher>(DuelSurroundings::Connectivity);
        GiveService<Connectivity::ISessionWatcher>(Session);
        // One fake serves both interfaces, so events sent through either end up in the same place.
        GiveService<ServerEvents::IEventTracker, ServerEvents::IGameEventTracker>(Analytics);
        GiveService<IShop>(Tests::ClosedShop::Instance());
        // Has to be written before Begin loads the game, so that the duels find this one small
        // level.
        Engine::WriteWholeFile(Folder() + "/language_english_v3_multiplayer_dataV2.json", kLevels);
    }

    /// The game with a bot that needs so many seconds for a word.
    void Begin(float botTime) {
        // Loading comes first, because the rules changed below belong to the loaded game's model.
        Load();
        auto& rules = Service<MultiplayerModel>();
        // Equal bounds make the bot's time fixed: Begin(5) sets both to 5.
        rules.MinTimerIncrement = rules.MaxTimerIncrement = botTime;
        rules.StartingLevel = 1;
        rules.FunDeactivateThreshold = 0;
        rules.FunAccelerateBotTimer = 0;
        rules.CollectiblesEnabled = false;
    }
};

} // namespace Lexmoor
