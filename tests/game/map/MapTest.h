/*
 * Brings the whole game to a chosen level's map, and waits there or on a board until it can be
 * played. OpenMapAt gives the player, loads the game and then waits, while the static accessors
 * look the live objects up anew on each call.
 */
#pragma once

// The whole game, from its menu on.

#include "game/board/screen/BoardSceneController.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/map/list/MapScrollList.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/SagaMapPage.h"
#include "tests/game/LoadedGameTest.h"

#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

namespace Lexmoor {

class MapTest : public Tests::LoadedGameTest {
protected:
    void OpenMapAt(int level) {
        GivePlayerAtLevel(level);
        Load();
        WaitForMap();
    }
    void WaitForMap() {
        // The menu has to be the current screen on a settled stack, with its map loaded and its
        // blocker gone.
        PlayUntil([] {
            return PortraitMenuControl::Find() && UI::Screens().CurrentScreen() == Menu().Get<UI::UIScreen>() &&
                   !UI::Screens().UpdatingStack() && Map().Loaded() && FindByPath("SwipyMenu/blocker").empty();
        });
    }

    void WaitForWheel() {
        PlayUntil([] { return FindScene() && Scene().HasLevel() && Scene().LetterSelector().Enabled(); });
    }

    static BoardSceneController* FindScene() {
        return UI::UIScreenManagerExtension::GetStackedComponent<BoardSceneController>(&UI::Screens());
    }
    // Takes for granted that a board is open, which is why the waits ask FindScene first.
    static BoardSceneController& Scene() { return *Ref(FindScene()); }
    static float XOf(const std::string& path) { return CentreOf(*FindByPath(path).at(0)).x; }
    static PortraitMenuControl& Menu() { return *Ref(PortraitMenuControl::Find()); }
    static SagaMapPage& Map() { return Menu().GetSagaMap(); }
    static MapScrollList& List() { return *Map().Object().GetInChildren<MapScrollList>(Search::WithInactive); }
};

} // namespace Lexmoor
