/*
 * Checks the service locator from its set-up to its clearing. A set-up is described through
 * ServicesConfigurer, runs its phases, and leaves a container from which Services resolves. The
 * test installers and the phase listener write into one log, so the order of the phases can be
 * compared as a list. The locator is shared by the whole process, hence each test has to leave it
 * cleared. The last tests follow lazy services, which outlive a single set-up or are used while
 * one is being taken down.
 */
#include "tests/framework/dependency/TestServices.h"
#include "tests/support/Warnings.h"

#include "framework/dependency/DependencyException.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/dependency/Service.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::Dependency;
using testing::ElementsAre;

namespace {

/// Binds a text and writes down when it is installed and initialized.
class TextInstaller : public Installer, public IInitializable {
public:
    TextInstaller(std::vector<std::string>& log, std::string text) : _log(log), _text(std::move(text)) {}
    // Binds the installer itself as IInitializable, so that the initialization phase calls back
    // into it after the bindings are made. The raw pointer requires the installer to outlive its
    // binding.
    void InstallBindings(IBindingContainer& container) override {
        _log.push_back("install " + _text);
        container.Bind<IInitializable>().ToInstance(this);
        container.Bind<std::string>().ToInstance(_text);
    }
    void Initialize(IResolutionContainer&) override { _log.push_back("initialize " + _text); }

private:
    std::vector<std::string>& _log;
    std::string _text;
};

// A type of its own, so that it can be added where a TextInstaller is already installed.
class OtherInstaller : public TextInstaller {
    using TextInstaller::TextInstaller;
};

// Installs without trouble and throws later, which puts the failure into the initialization phase.
class FailingInstaller : public Installer, public IInitializable {
public:
    void InstallBindings(IBindingContainer& container) override { container.Bind<IInitializable>().ToInstance(this); }
    void Initialize(IResolutionContainer&) override { throw InvalidOperationException("the cause"); }
};

class PhaseLog : public IDependencyPhaseListener {
public:
    explicit PhaseLog(std::vector<std::string>& log) : _log(log) {}
    // The marks show whether other entries fall inside a phase: "install local" stands between "<
    // Override" and "Override >".
    void StartPhase(InstallationPhase phase) override { _log.push_back("< " + EnumName(phase)); }
    void EndPhase(InstallationPhase phase) override { _log.push_back(EnumName(phase) + " >"); }

private:
    std::vector<std::string>& _log;
};

class ServiceLocator : public testing::Test {
protected:
    // Runs also when an assertion ends a test early. The log is destroyed after this body, so
    // whatever still refers to it can write during the clear.
    ~ServiceLocator() override { Services::Instance()->Clear(); }

    std::shared_ptr<Installer> Make(const char* text) { return std::make_shared<TextInstaller>(_log, text); }

    std::vector<std::string> _log;
};

} // namespace

TEST_F(ServiceLocator, RunsItsPhasesInOrderAndLocalInstallersReplaceGlobalOnes) {
    class Global : public Object, public IInstaller {
    public:
        explicit Global(std::shared_ptr<Installer> installer) : _installer(std::move(installer)) {}
        void InstallBindings(IBindingContainer& container) override { container.Install(_installer); }

    private:
        std::shared_ptr<Installer> _installer;
    };
    Services::BeforeSetup = [this](DependencyContainer& container) {
        _log.push_back("before");
        container.Bind<int>().ToInstance(7);
    };
    // The global and the local installer have the same type. The local one is installed first, in
    // the override phase, so the global phase that follows finds the type taken and logs no
    // "install global".
    ServicesConfigurer::Create(InitializerMode::Override)
        .WithGlobal([this] { return std::make_shared<Global>(Make("global")); })
        .WithLocal({Make("local")})
        .WithTools([this](DependencyContainer& container, auto&) {
            container.AddPhaseListener(std::make_shared<PhaseLog>(_log));
        })
        .Configure();
    EXPECT_THAT(_log, ElementsAre("before", "< Load", "Load >", "< Override", "install local", "Override >", "< Global",
                                  "Global >", "< Initialization", "initialize local", "Initialization >"));
    EXPECT_EQ(*Services::Resolve<std::string>(), "local");
    // The value from BeforeSetup is still there after the set-up, so the hook works on the same
    // container that the phases fill.
    EXPECT_EQ(*Services::Resolve<int>(), 7);

    _log.clear();
    // Appending keeps the container: "again" is skipped because its type is installed, while "new"
    // gets in. The phase listener from the first set-up still reports, and the initializer of
    // "local" is not run a second time.
    ServicesConfigurer::Create(InitializerMode::Append)
        .WithLocal({Make("again"), std::make_shared<OtherInstaller>(_log, "new")})
        .WithTools([](auto&, auto&) { FAIL() << "only the first set-up has tools"; })
        .Configure();
    EXPECT_THAT(_log, ElementsAre("< Install", "install new", "Install >", "< Initialization", "initialize new",
                                  "Initialization >"));
    // The hook is static and holds this, so it must not stay behind when the fixture is gone.
    Services::BeforeSetup = nullptr;
    // The mode New refuses to touch services that are configured already.
    EXPECT_THROW(ServicesConfigurer::Create(InitializerMode::New).Configure(), ServicesAlreadyConfiguredException);
}

TEST_F(ServiceLocator, OnlyTheFirstSetUpMayBringAContainer) {
    struct Own : IServiceInitializer {
        std::shared_ptr<IInstaller> GlobalInstaller() const override { return nullptr; }
        std::vector<std::shared_ptr<Installer>> Installers() const override { return {}; }
        // Makes a fresh container on each call and hands its ownership to the caller.
        std::unique_ptr<DependencyContainer> Container() const override {
            auto container = std::make_unique<DependencyContainer>();
            container->Bind<std::string>().ToInstance(std::string("brought"));
            return container;
        }
        void SetupEnvironment(DependencyContainer&) const override {}
        void ClearEnvironment(DependencyContainer&) const override {}
        void SetupTools(DependencyContainer&, InitializableManager&) const override {}
    };
    const auto own = std::make_shared<Own>();
    ServicesConfigurer::Configure(InitializerMode::Override, own);
    EXPECT_EQ(*Services::Resolve<std::string>(), "brought");

    // Overrides once more without a container of its own, which throws away the one that held
    // "brought".
    ServicesConfigurer::Create(InitializerMode::Override).Configure();
    EXPECT_THROW(ServicesConfigurer::Configure(InitializerMode::Append, own), InvalidOperationException);
    // Null shows two things: the override dropped the old text, and the refused Append did not
    // take over the container it was offered.
    EXPECT_EQ(Services::Resolve<std::string>(), nullptr);
}

TEST_F(ServiceLocator, AFailingSetUpNamesItsPhase) {
    // Must exist before the set-up starts, since the message is logged while Configure runs. The
    // log carries the cause in its text; the exception names the phase and keeps the cause as its
    // inner error.
    const Tests::ExpectedLog log("Critical exception thrown during Dependency setup: the cause");
    try {
        ServicesConfigurer::Create(InitializerMode::Override)
            .WithLocal({std::make_shared<FailingInstaller>()})
            .Configure();
        FAIL();
    } catch (const DependencyInitializationException& error) {
        EXPECT_STREQ(error.what(), "Critical exception thrown during Dependency System setup phase 'Initialization'");
        EXPECT_EQ(MessageOf(error.Inner()), "the cause");
    }
    // The failure can still be asked for after the exception has been caught.
    EXPECT_TRUE(Services::Instance()->DidFailToInitialize());
}

TEST_F(ServiceLocator, EveryPartOfASetUpMayBeMissing) {
    // Passes null for each part that can be given as a function, and leaves the local installers
    // out altogether.
    ServicesConfigurer::Create(InitializerMode::Override)
        .WithGlobal(nullptr)
        .WithEnvironmentSetup(nullptr, nullptr)
        .WithTools(nullptr)
        .Configure();
    EXPECT_FALSE(Services::Instance()->DidFailToInitialize());
}

TEST_F(ServiceLocator, ALazyServiceCanBeUsedToSayGoodbye) {
    struct Guest : Object, IDisposable {
        // Looks the text up while the container is still in use, so that Dispose has it at hand
        // when the services are being cleared.
        Guest() { Host.Resolve(); }
        void Dispose() override { *Host += " bye"; }
        ServiceLazyResolve<std::string> Host{""}; // an empty tag is none
    };
    std::string host = "host";
    {
        const Tests::TestServices services([&](DependencyContainer& container) {
            // Bound by address, so what the guest appends lands in the test's own string and can
            // be read after the clear.
            container.Bind<std::string>().ToInstance(&host);
            container.Bind<IDisposable>().ToSingle<Guest>();
        });
        // The result is not needed; the call is there to have a Guest made that the clear can
        // dispose of.
        Services::Resolve<IDisposable>();
    }
    EXPECT_EQ(host, "host bye");
}

TEST_F(ServiceLocator, ALazyServiceIsLookedUpOnceItIsThereAndAnewAfterAClear) {
    // Both are declared outside the blocks, so the same two objects go through several set-ups and
    // clears.
    const ServiceLazyResolve<std::string> service;
    const ServiceLazyResolveList<std::string> list;
    std::string first = "first", second = "second";
    {
        const Tests::TestServices services([](auto&) {});
        // A failed lookup gives null and must not be remembered, since the same object has to find
        // the text later. The arrow operator throws instead, as it has nothing to point to.
        EXPECT_EQ(service.Resolve(), nullptr);
        EXPECT_THROW(static_cast<void>(service->size()), MissingDependencyException);
    }
    // The services are cleared at the end of each round. In the second round a remembered pointer
    // to first would be wrong, so the lookup has to be made again.
    for (std::string* text : {&first, &second}) {
        const Tests::TestServices services([&](DependencyContainer& c) { c.Bind<std::string>().ToInstance(text); });
        EXPECT_EQ(service.Resolve(), text);
        EXPECT_EQ(service->size(), text->size());
        EXPECT_THAT(list.Resolve(), ElementsAre(text));
    }
}
