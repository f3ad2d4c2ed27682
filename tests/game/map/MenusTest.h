#pragma once

#include "game/model/definitions/Dictionary.h"
#include "game/model/player/PlayerServices.h"
#include "tests/game/Fakes.h"
#include "tests/game/map/MapTest.h"
#include "tests/support/Warnings.h"

namespace Lexmoor {

/// Answers when the test says so.
struct FakeDictionary : Object, IGameDictionary {
    void LoadDefinition(const std::string& dictionaryId, const std::vector<std::string>&) override {
        Id = dictionaryId;
    }
    void Define(const std::string& word, const std::string& definition) { OnWordLoadSuccess(Id, {word, definition}); }
    void Fail(const std::string& word) { OnWordLoadFailure(Id, word); }

    std::string Id;
};

/// Fakes that outlive the game, which ends with the other base.
struct MenuFakes {
    Tests::FakeAnalytics analytics;
    FakeDictionary dictionary;
};

class MenusTest : protected MenuFakes, public MapTest {
protected:
    MenusTest() {
        GiveService<ServerEvents::IEventTracker>(analytics);
        GiveService<IGameDictionary>(dictionary);
    }

    /// Ends the game, and starts it on the same device.
    void Relaunch() {
        Service<IGameSaver>().SaveLocalGame();
        Preferences::Save();
        Load();
        WaitForMap();
    }
};

} // namespace Lexmoor
