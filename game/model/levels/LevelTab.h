#pragma once

#include "game/model/levels/LevelManager.h"

namespace Lexmoor {

/// A mode's rows in the language being played. They are often not needed at all, so they wait to be asked for:
///
///     _questions.Register(*_levels, LevelManager::LevelType::Trivia, [this](const AttrList& rows) { Take(rows); });
///     _questions.Read();    // before each look at what was taken
class LevelTab {
public:
    using Take = std::function<void(const AttrList& rows)>;

    /// `take` replaces what it took before.
    void Register(LevelManager& levels, LevelManager::LevelType type, Take take) {
        _handler = std::make_shared<Handler>(std::move(take));
        levels.RegisterDataHandler(type, _handler);
    }
    void Read() const {
        if (_handler)
            std::exchange(_handler->Waiting, {})();
    }

private:
    struct Handler : LevelManager::LevelDataHandler {
        explicit Handler(LevelTab::Take take) : Take(std::move(take)) {}
        void HandleData(const AttrList& rows) override {
            Waiting = {};
            Take(rows);
        }
        void SetLazyHandleCall(std::function<void()> load) override { Waiting = std::move(load); }

        LevelTab::Take Take;
        Callback<> Waiting;
    };

    std::shared_ptr<Handler> _handler;
};

} // namespace Lexmoor
