#include "samples/pairs/Progress.h"

#include "framework/core/storage/StorageTags.h"
#include "framework/dependency/Injector.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Pairs {

void Progress::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_storage, Storage::PersistentTag);
    injector.Initializer<&Progress::Load>(this);
}

void Progress::Load() {
    const auto saved = _storage->Load("progress");
    if (!saved)
        return;
    _level = saved->value("level", 1);
    _coins = saved->value("coins", 0);
    _orders = saved->value("orders", std::vector<std::string>());
}

void Progress::Save() {
    _storage->Save("progress", {{"level", _level}, {"coins", _coins}, {"orders", _orders}});
    Changed.Raise();
}

void Progress::WinLevel(int prize) {
    ++_level;
    AddCoins(prize);
}

void Progress::AddCoins(int coins) {
    _coins += coins;
    Save();
}

bool Progress::GrantOrder(const std::string& order, int coins) {
    if (std::ranges::count(_orders, order) > 0)
        return false;
    _orders.push_back(order);
    AddCoins(coins);
    return true;
}

} // namespace Pairs
