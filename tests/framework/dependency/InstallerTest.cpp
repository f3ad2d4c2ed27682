/*
 * Checks which installers a container accepts and what remains when one of them fails. The
 * installers bind a number through a method that reads it from the installer itself, so the
 * resolved numbers show which of them ran. Installation goes through the container, through the
 * free Install function or through a global configurer, and the last test expects the latter two
 * to agree.
 */
#include "tests/support/Warnings.h"

#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/GlobalDependencyConfigurer.h"
#include "framework/dependency/Installer.h"
#include "framework/dependency/InstallerUsage.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::Dependency;
using testing::ElementsAre;

namespace {

class NumberInstaller : public Installer {
public:
    explicit NumberInstaller(int number = 0) : _number(number) {}
    void InstallBindings(IBindingContainer& container) override {
        // Asked in the middle of the installation, where the answer must still be false: a type
        // counts as installed once its bindings are made.
        wasInstalledMeanwhile = container.HasInstalled<NumberInstaller>();
        // The method captures this, so the installer has to live as long as the binding can be
        // resolved.
        container.Bind<int>().ToMethod([this] { return _number; });
    }
    bool wasInstalledMeanwhile = false;

private:
    int _number;
};

// Differs from its base in type alone, to show that a derived installer is not taken for an
// installed base.
class SpecialNumberInstaller : public NumberInstaller {
    using NumberInstaller::NumberInstaller;
};

class CheatsInstaller
    : public NumberInstaller,
      public InstallerUsage<InstallerOptions::ForceGlobal, InstallerOptions::DisabledOnShippingBuilds> {};

class BrokenInstaller : public Installer {
public:
    // Binds first and throws afterwards, so that a binding from a half-finished installation is
    // left to look at.
    void InstallBindings(IBindingContainer& container) override {
        container.Bind<int>("survivor").ToMethod([this] { return _number; });
        throw InvalidOperationException("broken");
    }

private:
    int _number = 5;
};

} // namespace

TEST(Installers, AreInstalledOncePerExactType) {
    DependencyContainer container;
    const auto first = std::make_shared<NumberInstaller>(1);
    container.Install(first);
    container.Install(std::make_shared<NumberInstaller>(2));
    container.Install(std::make_shared<SpecialNumberInstaller>(3));
    EXPECT_FALSE(first->wasInstalledMeanwhile);
    EXPECT_TRUE(container.HasInstalled<NumberInstaller>());

    std::vector<int> numbers;
    for (const int* number : container.ResolveList<int>())
        numbers.push_back(*number);
    // The 2 is missing because a second NumberInstaller is skipped; the 3 comes from a type of its
    // own.
    EXPECT_THAT(numbers, ElementsAre(1, 3));
}

TEST(Installers, AFailingOneIsLoggedAndTheOthersFollow) {
    DependencyContainer container;
    {
        const Tests::ExpectedLog what("There was an error while installing BrokenInstaller"), why("broken");
        Install(container, {std::make_shared<BrokenInstaller>(), std::make_shared<NumberInstaller>(1)});
    }
    EXPECT_FALSE(container.HasInstalled<BrokenInstaller>());
    EXPECT_EQ(*container.Resolve<int>(), 1);
    // The list given to Install is gone by now, so reading _number through this binding needs the
    // failed installer to be kept alive elsewhere.
    EXPECT_EQ(*container.Resolve<int>("survivor"), 5) << "what it bound may still refer to it";
}

TEST(Installers, ThoseForDevelopersAreLeftOutOfShippingBuilds) {
    GlobalDependencyConfigurer global;
    global.Installers = {std::make_shared<CheatsInstaller>()};
    for (const bool isDevelopment : {true, false}) {
        // Set before anything is installed, as the same installer is taken or left out depending
        // on this value.
        Application::Current().isDevelopment = isDevelopment;
        DependencyContainer byGlobalList, byScene;
        global.InstallBindings(byGlobalList);
        Install(byScene, global.Installers);
        EXPECT_EQ(byGlobalList.HasInstalled<CheatsInstaller>(), isDevelopment);
        EXPECT_EQ(byScene.HasInstalled<CheatsInstaller>(), isDevelopment);
    }
}
