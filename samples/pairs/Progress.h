#pragma once

#include "framework/core/storage/IJsonStorage.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Event.h"
#include "engine/base/Object.h"

#include <string>
#include <vector>

namespace Pairs {

using namespace Brindle;

/// What the player has reached. It is kept on the device, and written at every change.
class Progress : public Engine::Object, public Dependency::IInjectable {
public:
    int Level() const { return _level; }
    int Coins() const { return _coins; }

    void WinLevel(int prize);
    void AddCoins(int coins);
    /// False when the order was paid out before.
    bool GrantOrder(const std::string& order, int coins);

    Engine::Event<> Changed;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Load();
    void Save();

    Storage::IJsonStorage* _storage = nullptr;
    int _level = 1;
    int _coins = 0;
    std::vector<std::string> _orders;
};

} // namespace Pairs
