#include "tests/framework/ui/tutorials/TutorialTest.h"

#include <nlohmann/json.hpp>

namespace Tests {

Task<ErrorPtr> Game::TrackFunnel(const ServerEvents::FunnelOperation& operation, CancellationToken) {
    tracked += operation.Step + operation.AdditionalData->dump() + " ";
    return Task<ErrorPtr>::FromResult(nullptr);
}

std::unique_ptr<Alert::IAlertView> Game::Create(const std::string&) {
    struct View : Alert::IAlertView {
        explicit View(Game& owner) : game(owner) {}
        ~View() override { game.alert = "hidden"; }
        void SetTitle(std::string title) override { game.alert = std::move(title); }
        void SetMessage(std::string message) override { game.alert += "|" + message; }
        void SetSignature(std::string) override {}
        void SetButtons(std::vector<std::string> buttons) override { game.alert += "|" + buttons.at(0); }
        void Show(std::function<void(int)> callback) override { game.pressButton = std::move(callback); }
        Game& game;
    };
    return std::make_unique<View>(*this);
}

} // namespace Tests
