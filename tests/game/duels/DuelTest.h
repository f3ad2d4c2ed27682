#pragma once

// The game at a level where the duels are open, and one small level to duel on: STOP across, with TOP and POT down
// from it.

#include "engine/ui/controls/Button.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/duels/lobby/MultiplayerLobbyController.h"
#include "game/duels/match/MultiplayerGameManager.h"
#include "game/duels/model/PlayerMultiplayerModel.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/Fakes.h"
#include "tests/game/LoadedGameTest.h"

namespace Lexmoor {

/// Outlives the game.
struct DuelSurroundings {
    Tests::FakeAnalytics Analytics;
    Tests::FakeConnectivity Connectivity;
};

class DuelTest : public DuelSurroundings, public Tests::LoadedGameTest {
protected:
    DuelTest() {
        GivePlayerAtLevel(60);
        GivePlayer(
            R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_multiplayer_tutorial_popup"}]}})");
        GiveService<Connectivity::IConnectivityWatcher>(DuelSurroundings::Connectivity);
        GiveService<ServerEvents::IEventTracker, ServerEvents::IGameEventTracker>(Analytics);
        GiveService<IShop>(Tests::ClosedShop::Instance());
        Engine::WriteWholeFile(Folder() + "/language_english_v3_multiplayer_dataV2.json",
                               R"([{"level_id": 1, "data": {"letters": ["S", "T", "O", "P"],
                                   "board": [["S", "T", "O", "P"], ["", "O", "", "O"], ["", "P", "", "T"]]}}])");
    }

    /// The game with a bot that needs so many seconds for a word.
    void Begin(float botTime) {
        Load();
        auto& rules = Service<MultiplayerModel>();
        rules.MinTimerIncrement = rules.MaxTimerIncrement = botTime;
        rules.StartingLevel = 1;
        rules.FunDeactivateThreshold = 0;
        rules.FunAccelerateBotTimer = 0;
        rules.CollectiblesEnabled = false;
    }
    void OpenLobby() {
        PushAlone(MultiplayerLobbyController::kTemplate);
        WaitForLobby();
    }
    void WaitForLobby() {
        PlayUntil([] {
            const auto buttons = Engine::FindByPath("MultiplayerLobby/random");
            return !buttons.empty() && buttons[0]->Get<Button>()->IsInteractable();
        });
    }
    void StartMatch() {
        Play("tap random");
        PlayUntil([] { return Board() && Board()->HasLevel() && Board()->LetterSelector().Enabled(); });
        PlayFor(1.5);
    }
    void Swipe(const std::string& word) {
        SwipeOnly(word);
        PlayFor(0.5);
    }
    void WaitForEndPopup() { Play("wait EndOfMatch/collect"); }

    static BoardSceneController* Board() {
        return UI::UIScreenManagerExtension::GetStackedComponent<BoardSceneController>(&UI::Screens());
    }
    static std::array<int, 2> Scores() {
        return static_cast<MultiplayerGameManager&>(Board()->Board().GameMode()).Scores();
    }
    static PlayerMultiplayerModel& Duellist() { return Service<PlayerMultiplayerModel>(); }
    static std::int64_t Trophies() { return Owned("trophies"); }
};

} // namespace Lexmoor
