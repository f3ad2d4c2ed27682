/*
 * Runs a DependencyConfigurer as a scene would and checks what it leaves behind: the services in
 * the locator, the report files and what was shared. The fixture prepares process-wide state,
 * namely the registry, the application, a resource override and the locator, and its destructor
 * clears the locator and resets the application. Configure() sets the launch address, whose
 * parameters switch logging, reports and sharing on, and then adds the configurer to the active
 * scene.
 */
#include "tests/framework/dependency/TestServices.h"

#include "framework/dependency/GlobalDependencyConfigurer.h"
#include "framework/dependency/IShareService.h"
#include "framework/dependency/Register.h"
#include "framework/dependency/scene/DependencyConfigurer.h"
#include "framework/dependency/settings/UrlSchemeSettings.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Files.h"
#include "engine/base/MainThread.h"
#include "engine/scene/World.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::Dependency;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class ShareService : public Object, public Platform::IShareService {
public:
    void Share(const std::string& body, const std::vector<std::string>& files,
               const Platform::ShareOptions& options) override {
        // Replaces what an earlier call recorded, so the list holds the last share: body, subject,
        // then file names. Folders are dropped because they depend on the machine.
        shared = {body, options.Subject};
        for (const std::filesystem::path file : files)
            shared.push_back(file.filename());
    }
    std::vector<std::string> shared;
};

class ShareInstaller : public Installer {
public:
    explicit ShareInstaller(ShareService& service) : _service(service) {}
    void InstallBindings(IBindingContainer& container) override {
        container.Bind<Platform::IShareService>().ToInstance(&_service);
    }

private:
    ShareService& _service;
};

class Configurer : public testing::Test {
protected:
    Configurer() {
        RegisterDependency(Registry::Current());
        Application::Current().persistentFolder = testing::TempDir() + "dependency";
        // Reports left by an earlier run would break the check that none are written without being
        // asked for.
        std::filesystem::remove_all(_reports);
        // The game's own list names installers of modules above this one.
        Resources::Override(GlobalDependencyConfigurer::ResourcePath, std::make_shared<GlobalDependencyConfigurer>());
        const Tests::TestServices old([](auto&) {}); // gone at once: the next set-up is a first one
    }
    ~Configurer() override {
        // The locator still points to the fixture's share service, so it is cleared here, before
        // the members are destroyed.
        Services::Instance()->Clear();
        Application::Current() = {};
    }

    /// Runs the configurer as a scene does that was opened through `url`.
    Ref<SceneObject> Configure(std::string url) {
        // Has to be set before the object joins the scene: the set-up is over when Add returns, as
        // the tests check its results at once.
        Application::Current().launchUrl = std::move(url);
        auto object = SceneObject::CreateDetached("Configurer");
        object->Add<DependencyConfigurer>().Installers = {std::make_shared<ShareInstaller>(_shareService)};
        return &_world.ActiveScene().Add(std::move(object));
    }

    const std::filesystem::path _reports = testing::TempDir() + "dependency/DependencyReports";
    ShareService _shareService;
    World _world;
};

} // namespace

TEST_F(Configurer, FillsTheLocatorAndGoes) {
    const Ref<SceneObject> configurer = Configure("");
    // The configurer is needed for the set-up alone and has its object removed afterwards; the
    // services live on another object.
    EXPECT_TRUE(configurer->IsDying());
    EXPECT_EQ(Services::Resolve<Platform::IShareService>(), &_shareService);
    EXPECT_EQ(Services::Resolve<SceneObject>()->Name(), "Services");
    EXPECT_EQ(Services::Resolve<Transform>(), &Services::Resolve<SceneObject>()->GetTransform());
    EXPECT_FALSE(std::filesystem::exists(_reports));
    EXPECT_THAT(_shareService.shared, ElementsAre());
}

TEST_F(Configurer, WritesAndSharesTheReportsThatTheLaunchAddressAsksFor) {
    // The graph's value counts in spite of its spaces and capitals, as "true" is meant, but the
    // "1" doesn't switch the profiler on. That is why one report is shared below and not two.
    Configure(
        "lexmoor://open?enable-dependency-graph= TRUE &enable-dependency-profiler=1&share-dependency-reports=true");
    EXPECT_THAT(ReadWholeFile(_reports / "dependency-graph.md").value_or(""), HasSubstr("**[IShareService](#"));
    EXPECT_THAT(_shareService.shared, ElementsAre()) << "there is no screen yet";
    // Sharing is posted to the main thread, so it happens here and not during the set-up.
    MainThread::RunPosted();
    EXPECT_THAT(_shareService.shared,
                ElementsAre("Attached Graph Report", "Dependency Reports", "dependency-graph.md"));
}

TEST_F(Configurer, LogsAndTimesTheSetUpThatTheLaunchAddressAsksFor) {
    std::vector<std::string> lines;
    const Subscription listening = Console::Listen([&](auto text, auto, auto) { lines.emplace_back(text); });
    Configure("lexmoor://open?enable-dependency-logger=True&enable-dependency-profiler=True");
    EXPECT_THAT(lines, testing::IsSupersetOf({"StartPhase Load", "AfterResolve 'IShareService'"}));
    EXPECT_THAT(ReadWholeFile(_reports / "dependency-profiler.md").value_or(""), HasSubstr("ms | Initialization |"));
}

TEST(BuildTimeSettings, AreReadByTheirClassName) {
    RegisterDependency(Registry::Current());
    EXPECT_EQ(BuildTimeSettings::Load<UrlSchemeSettings>()->UrlScheme, "lexmoor");
    // Has no settings stored under its name, and Load throws instead of returning defaults or
    // null.
    class NoSuchSettings : public BuildTimeSettings {};
    EXPECT_THROW(BuildTimeSettings::Load<NoSuchSettings>(), BuildTimeSettingsException);
}
