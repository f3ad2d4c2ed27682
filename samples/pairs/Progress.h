#pragma once

#include "framework/config/BaseGameModel.h"
#include "framework/dependency/IInjectable.h"
#include "framework/ui/tutorials/TutorialManagerModel.h"

#include "engine/base/Event.h"

#include <string>
#include <vector>

namespace Brindle::GameData {
class GameDataLoader;
}

namespace Pairs {

using namespace Brindle;

/// All that is kept of a player: on the device, and on the server.
class PairsModel : public GameData::BaseGameModel {
public:
    int Level = 1;
    int Coins = 0;
    /// Tell the later copy, also once coins buy something.
    int Saves = 0;
    /// Those that were paid out.
    std::vector<std::string> Orders;
    Tutorial::TutorialManagerModel Lessons;

    /// A login takes the better one of the server's copy and the device's. Nothing weighs more than what was paid for.
    bool IsBetterThan(const BaseGameModel& other) const override;
    void VisitFields(Engine::FieldVisitor& fields) override;
};

/// What the player reaches and buys.
class Progress : public Engine::Object, public Dependency::IInjectable {
public:
    int Level() const { return Model().Level; }
    int Coins() const { return Model().Coins; }

    void WinLevel(int prize);
    void AddCoins(int coins);
    /// False when the order was paid out before.
    bool GrantOrder(const std::string& order, int coins);

    Engine::Event<> Changed;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    /// Each restart brings another one, so nobody keeps it.
    PairsModel& Model() const;
    void Save();

    GameData::GameDataLoader* _gameData = nullptr;
};

} // namespace Pairs
