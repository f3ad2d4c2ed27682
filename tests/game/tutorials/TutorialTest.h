/*
 * Brings a test onto a board with chosen tutorials still pending. OpenLevel sets up the player's
 * completed tutorials and level before it loads, then passes through the map where needed and
 * waits for the wheel.
 */
#pragma once

// The whole game, with a player who has some tutorials before him.

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardAnimations.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/model/levels/LevelModel.h"
#include "game/modes/GameFlowHelper.h"
#include "game/tutorials/board/TutorialTrigger.h"
#include "tests/game/map/MapTest.h"

namespace Lexmoor {

class TutorialTest : public MapTest {
protected:
    TutorialTest() { GiveFirstLevels(); }

    using enum TriggeredTutorialType;

    /// All other tutorials are done.
    void GivePending(const std::vector<TriggeredTutorialType>& pending) {
        std::vector<std::string> done;
        // The loop includes DEFINITION_BOOSTER, so the enum must run from 0 to it without gaps; a
        // type beyond it would stay pending.
        for (int i = 0; i <= static_cast<int>(DEFINITION_BOOSTER); ++i)
            if (const auto type = static_cast<TriggeredTutorialType>(i); std::ranges::count(pending, type) == 0)
                done.push_back(EnumName(type));
        GivePlayer(R"({"triggered_tutorials_completed": )" + Documents::ToJson(AttrList::Of(done)) + "}");
    }

    void OpenLevel(int level, const std::vector<TriggeredTutorialType>& pending) {
        GivePending(pending);
        GivePlayerAtLevel(level);
        LoadIntoLevel();
    }
    /// Until the board has come in.
    void LoadIntoLevel() {
        Load();
        // With fast play active there is no stop at the map, so waiting for it would be in vain.
        if (!GameFlowHelper::IsFastPlayActive(Player())) {
            WaitForMap();
            Map().Play();
        }
        WaitForWheel();
        Play("frames 30");
    }

    void Swipe(const std::string& word) {
        SwipeOnly(word);
        Play("frames 2");
    }

    static std::ptrdiff_t TimesRecorded(TriggeredTutorialType type) {
        // A count instead of a yes or no, so that a tutorial recorded twice shows as 2.
        return std::ranges::count(Player().TriggeredTutorialsCompleted, EnumName(type));
    }
    static BaseBoardController& Board() { return Scene().Board(); }
};

} // namespace Lexmoor
