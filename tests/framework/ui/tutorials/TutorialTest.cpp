/*
 * Turns tracked events and alerts into strings that tests compare.
 */
#include "tests/framework/ui/tutorials/TutorialTest.h"

#include <nlohmann/json.hpp>

namespace Tests {

// For example, a step "own" without data adds "own{} ".
Task<ErrorPtr> Game::TrackFunnel(const ServerEvents::FunnelOperation& operation, CancellationToken) {
    tracked += operation.Step + operation.AdditionalData->dump() + " ";
    return Task<ErrorPtr>::FromResult(nullptr);
}

std::unique_ptr<Alert::IAlertView> Game::Create(const std::string&) {
    struct View : Alert::IAlertView {
        explicit View(Game& owner) : game(owner) {}
        // Only destruction counts as hiding. It writes to the game, which must outlive the view.
        ~View() override { game.alert = "hidden"; }
        void Show(std::function<void(int)> callback) override {
            // Gives "Hello|You!|Ok", for instance; without buttons, at(0) throws.
            game.alert = Title() + "|" + Message() + "|" + Buttons().at(0);
            game.pressButton = std::move(callback);
        }
        void Hide() override {}
        Game& game;
    };
    return std::make_unique<View>(*this);
}

} // namespace Tests
