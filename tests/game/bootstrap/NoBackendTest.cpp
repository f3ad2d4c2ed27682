/*
 * Checks that the game still loads with a first-level player when the backend installer binds
 * empty services, and that an empty login by itself is logged.
 */
#include "tests/game/LoadedGameTest.h"
#include "tests/support/Warnings.h"

#include "framework/backend/services/BackendServicesInstaller.h"
#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/GlobalDependencyConfigurer.h"

namespace {

using namespace Brindle;

class NoBackendTest : public Tests::LoadedGameTest {
protected:
    NoBackendTest() {
        Lexmoor::RegisterGame();
        // If several installers match, the last one wins. At least one has to, because its
        // settings are read straight afterwards.
        for (const auto& installer : Dependency::GlobalDependencyConfigurer::Load()->Installers)
            if (const auto found = std::dynamic_pointer_cast<Backend::BackendServicesInstaller>(installer))
                backend = found;
        _shipped = backend->Settings;
    }
    // Puts the settings back so that a later test that gets the same installer doesn't start with
    // empty services.
    ~NoBackendTest() override { backend->Settings = _shipped; }

    std::shared_ptr<Backend::BackendServicesInstaller> backend;

private:
    Backend::BackendServicesInstaller::SettingsData _shipped;
};

TEST_F(NoBackendTest, TheGameLoadsWithAllServicesEmptyButNotWithTheLoginAlone) {
    backend->Settings.Login.UseEmpty = true;
    {
        const Tests::ExpectedLog log("Login is using an empty implementation");
        Dependency::DependencyContainer container;
        backend->InstallBindings(container);
    }

    backend->SetupEmptyServices();
    Load();
    EXPECT_EQ(Player().CurrentLevel(), 1);
}

} // namespace
