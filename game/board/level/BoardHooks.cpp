/*
 * Runs a board's set-up between two ordered lists of hooks, one called before it and one after,
 * and calls the second list again when play starts.
 */
#include "game/board/level/BoardHooks.h"

#include "framework/core/collections/ListExtensions.h"

namespace Lexmoor {
namespace {

template <class Hook>
void AddOnce(std::vector<Hook*>& hooks, Hook& hook) {
    // Compared by address: one object registered twice runs once, while two objects of equal
    // `Order` both stay.
    if (std::ranges::find(hooks, &hook) == hooks.end())
        Collections::AddSorted(hooks, &hook, &Hook::Order);
}

} // namespace

void BaseBoardInitializationManager::RegisterOnStartInitManager(OnBaseBoardStartInitManager& hook) {
    AddOnce(_startInitManagers, hook);
}

void BaseBoardInitializationManager::RegisterOnInitializedManager(OnBaseBoardInitializedManager& hook) {
    AddOnce(_initializedManagers, hook);
}

void BaseBoardInitializationManager::Initialize(const std::function<void()>& setUp) const {
    // The loops walk the live lists, so a hook must not add to or remove from its own list while
    // it is being called.
    for (auto* hook : _startInitManagers)
        hook->OnStartInit();
    setUp();
    for (auto* hook : _initializedManagers)
        hook->OnInitialized();
}

void BaseBoardInitializationManager::StartGame() const {
    for (auto* hook : _initializedManagers)
        hook->OnStartGame();
}

} // namespace Lexmoor
