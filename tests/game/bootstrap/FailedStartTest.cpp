/*
 * Starts the game without a connection and checks that the player can try again. Backend takes the
 * place of the login service: it fails as often as failures says and after that loads the local
 * data. FailedStartTest adds it to the installers before the game starts, so logins reach it, and
 * a test sets failures before the start that is to go wrong.
 */
#include "tests/game/GameTest.h"

#include "framework/dependency/GlobalDependencyConfigurer.h"
#include "framework/login/IGameDataLoader.h"
#include "framework/login/ILoginService.h"
#include "framework/login/LoginListeners.h"
#include "framework/runtime/lifecycle/IRestarter.h"

#include "BR/Rpc/Cindral/errors.pb.h"

#include <gtest/gtest.h>

using namespace Brindle;

namespace {

/// Fails as often as it is told to, as it does without a connection.
struct Backend : Object, Login::ILoginService {
    void Login(ErrorDelegate callback) override {
        ErrorPtr error;
        if (failures > 0) {
            --failures;
            br::rpc::cindral::Error unavailable;
            unavailable.mutable_unavailable_error();
            error = Error::FromContext(unavailable);
            Service<Login::ILoginErrorListener>().OnLoginError(error);
        } else {
            Service<Login::IGameDataLoader>().LoadLocal({});
        }
        callback(error);
    }
    int failures = 0;
};

class FailedStartTest : public Tests::GameTest {
protected:
    FailedStartTest() {
        Lexmoor::RegisterGame();
        _services = Dependency::GlobalDependencyConfigurer::Load();
        _services->Installers.push_back(
            std::make_shared<Tests::LambdaInstaller>([this](Dependency::IBindingContainer& container) {
                // The higher priority lets this binding win over the game's own.
                container.Bind<Login::ILoginService>({}, container.kPriority + 1).ToInstance(&backend);
            }));
    }
    ~FailedStartTest() override {
        // The game must end first, as it uses backend. The installer holds this, so it must not
        // stay behind in the shared configurer.
        End();
        _services->Installers.pop_back();
    }

    Backend backend;

private:
    std::shared_ptr<Dependency::GlobalDependencyConfigurer> _services;
};

} // namespace

TEST_F(FailedStartTest, ThePlayerTriesAgainInTheirLanguage) {
    Start();
    for (const char* language : {"ar", "en"}) {
        Play("wait accept_terms");
        Speak(language);
        // Two failures: the start uses up one, the first tap on confirm the other, and the second
        // tap gets through to the terms.
        backend.failures = 2;
        Start();
        Play("wait ConfirmationPopup");
        EXPECT_EQ(Service<Locale::ILocalizationManager>().ActiveLanguage(), language);
        EXPECT_EQ(TextOf("ConfirmationPopup/title"), Localized("game_errors.connection_error_title"));
        for (int attempt = 0; attempt < 2; ++attempt)
            Play("wait ConfirmationPopup\nhidden ConfirmationPopup/close\ntap one/confirm\ngone ConfirmationPopup");
        Play("wait accept_terms");
    }
}

TEST_F(FailedStartTest, AFreshStartLeavesTheErrorBehind) {
    backend.failures = 1;
    Start();
    Play("wait ConfirmationPopup");
    // The popup is still open here, and no one taps it; the restart itself has to clear it away.
    Service<AppEvents::IRestarter>().RestartGame();
    Play("wait accept_terms");
    EXPECT_TRUE(FindByPath("ConfirmationPopup").empty());
}
