#pragma once

// The parts of a board prepare themselves around its set-up, in an order of their own and not that of their making.

#include "game/Forward.h"

#include <functional>
#include <vector>

namespace Lexmoor {

enum class OnBaseBoardStartInitManagerOrder { FIRSTS, GROWING_LAYOUT, PYRAMID, WHACK_A_MOLE, LEVEL_COMPLETE_VALIDATOR };

enum class OnBaseBoardInitializedManagerOrder {
    GIANT,
    ANIMATION,
    WORD_CHECKER,
    BLOCKED_TILE_MANAGER,
    GROWING_LAYOUT,
    PYRAMID,
    WHACK_A_MOLE,
    LEVEL_COMPLETE_VALIDATOR,
    END,
};

/// Runs before the board is built.
class OnBaseBoardStartInitManager {
public:
    explicit OnBaseBoardStartInitManager(OnBaseBoardStartInitManagerOrder order) : Order(order) {}
    virtual ~OnBaseBoardStartInitManager() = default;

    virtual void OnStartInit() = 0;

    const OnBaseBoardStartInitManagerOrder Order;
};

/// Runs after the board is built, and again when play begins.
class OnBaseBoardInitializedManager {
public:
    explicit OnBaseBoardInitializedManager(OnBaseBoardInitializedManagerOrder order) : Order(order) {}
    virtual ~OnBaseBoardInitializedManager() = default;

    virtual void OnInitialized() = 0;
    virtual void OnStartGame() {}

    const OnBaseBoardInitializedManagerOrder Order;
};

/// Hooks stay their makers' own: who ends one before the board ends removes it first.
class BaseBoardInitializationManager {
public:
    void RegisterOnStartInitManager(OnBaseBoardStartInitManager& hook);
    void RegisterOnInitializedManager(OnBaseBoardInitializedManager& hook);
    void RemoveOnStartInitManager(OnBaseBoardStartInitManager& hook) { std::erase(_startInitManagers, &hook); }
    void RemoveOnInitializedManager(OnBaseBoardInitializedManager& hook) { std::erase(_initializedManagers, &hook); }

    void Initialize(const std::function<void()>& setUp) const;
    void StartGame() const;

private:
    std::vector<OnBaseBoardStartInitManager*> _startInitManagers;
    std::vector<OnBaseBoardInitializedManager*> _initializedManagers;
};

} // namespace Lexmoor
