#pragma once

#include "engine/base/Event.h"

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

    /// For what may earn more until it lands: whoever listens pays what there is by now.
    Event<> Settling;

    /// `pay` runs once: when what this returns is called, or at the settling before that.
    Callback<> Owe(Callback<> pay) {
        std::erase_if(_debts, [](const Debt& debt) { return !*debt; });
        const auto debt = std::make_shared<Callback<>>(std::move(pay));
        _debts.push_back(debt);
        return [debt] { std::exchange(*debt, {})(); };
    }

    /// Also what is only earned meanwhile.
    void Settle() {
        Settling();
        while (!_debts.empty()) {
            const Debt debt = _debts.front();
            _debts.pop_front();
            std::exchange(*debt, {})();
        }
    }

private:
    using Debt = std::shared_ptr<Callback<>>;

    std::deque<Debt> _debts;
};

} // namespace Lexmoor
