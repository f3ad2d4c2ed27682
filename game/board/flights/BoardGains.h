#pragma once

#include "game/Forward.h"

#include "engine/base/Console.h"

#include <deque>
#include <memory>

namespace Lexmoor {

/// What is on its way to the player: a coin that flies, points that a popup still counts. Nobody loses it, whenever
/// they leave: the board settles before every save and when it closes.
///
///     const Callback<> land = board.Gains().Owe([&board] { ... });
///     coin.OnComplete.Add(land);
class BoardGains {
public:
    BoardGains() = default;
    BoardGains(const BoardGains&) = delete;
    ~BoardGains() {
        for (const Debt& debt : _debts)
            *debt = {};
    }

    /// For what may earn more until it lands: at each settling, `pay` gives what there is by now.
    [[nodiscard]] Subscription OweAnew(Callback<> pay) {
        return _settling.Subscribe([pay = std::move(pay)] { Guard(pay); });
    }

    /// `pay` runs once: when what this returns is called, or at the settling before that.
    Callback<> Owe(Callback<> pay) {
        std::erase_if(_debts, [](const Debt& debt) { return !*debt; });
        const auto debt = std::make_shared<Callback<>>(std::move(pay));
        _debts.push_back(debt);
        return [debt] { std::exchange(*debt, {})(); };
    }

    /// Also what is only earned meanwhile. One that fails costs no other, and no save.
    void Settle() {
        _settling();
        while (!_debts.empty()) {
            const Debt debt = _debts.front();
            _debts.pop_front();
            Guard(std::exchange(*debt, {}));
        }
    }

private:
    using Debt = std::shared_ptr<Callback<>>;

    Event<> _settling;
    std::deque<Debt> _debts;
};

} // namespace Lexmoor
