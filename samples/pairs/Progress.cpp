#include "samples/pairs/Progress.h"

#include "framework/config/gamedata/GameDataLoader.h"
#include "framework/dependency/Injector.h"

#include <algorithm>
#include <tuple>

namespace Pairs {

bool PairsModel::IsBetterThan(const BaseGameModel& other) const {
    const auto worth = [](const PairsModel& model) {
        // Copies of an earlier version have no saves: there the coins decide.
        return std::tuple(model.Orders.size(), model.Level, model.Saves, model.Coins);
    };
    return worth(*this) > worth(dynamic_cast<const PairsModel&>(other));
}

void PairsModel::VisitFields(Engine::FieldVisitor& fields) {
    fields.Field("level", Level);
    fields.Field("coins", Coins);
    fields.Field("saves", Saves);
    fields.Field("orders", Orders);
    fields.Field("lessons", Lessons);
    BaseGameModel::VisitFields(fields);
}

void Progress::InjectMembers(Dependency::Injector& injector) { injector.Required(_gameData); }

PairsModel& Progress::Model() const { return dynamic_cast<PairsModel&>(*_gameData->GameModel()); }

/// The framework itself writes the model only when the server gets it, and before a restart.
void Progress::Save() {
    ++Model().Saves;
    _gameData->SaveModelLocally();
    Changed.Raise();
}

void Progress::WinLevel(int prize) {
    ++Model().Level;
    AddCoins(prize);
}

void Progress::AddCoins(int coins) {
    Model().Coins += coins;
    Save();
}

bool Progress::GrantOrder(const std::string& order, int coins) {
    auto& orders = Model().Orders;
    const bool isNew = std::ranges::count(orders, order) == 0;
    if (isNew)
        orders.push_back(order);
    AddCoins(isNew ? coins : 0); // also saves one that comes again because it could not be saved
    return isNew;
}

} // namespace Pairs
