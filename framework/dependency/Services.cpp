#include "framework/dependency/Services.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/DependencyException.h"
#include "framework/dependency/InitializableManager.h"
#include "framework/dependency/Installer.h"
#include "framework/dependency/ServicesConfigurer.h"

namespace Brindle::Dependency {
namespace {

int generation = 0;

/// What an initializer brings takes the place of ours.
template <class T>
void Take(std::unique_ptr<T>& ours, std::unique_ptr<T> own, bool isConfigured, const char* message) {
    if (own && isConfigured)
        throw InvalidOperationException(message);
    if (own)
        ours = std::move(own);
}

} // namespace

// Never destroyed: services may be used as long as any code runs.
Services*& Services::Slot() {
    static Services* instance = nullptr;
    return instance;
}

Services* Services::Instance() { return Slot(); }

int Services::Generation() { return generation; }

Services::Services()
    : _container(std::make_unique<DependencyContainer>()), _initializables(std::make_unique<InitializableManager>()) {}

Services::~Services() = default;

IResolutionContainer& Services::Container() {
    if (!Instance())
        throw InvalidOperationException("Services are not available yet");
    return *Instance()->_container;
}

void Services::Initialize(const std::shared_ptr<const IServiceInitializer>& initializer) {
    const bool isConfigured = _globalInitializer != nullptr;
    Take(_container, initializer->Container(), isConfigured,
         "Services Setup cannot override Container once configured");
    Take(_initializables, initializer->Initializables(), isConfigured,
         "Services Setup cannot override Initializable Manager once configured");
    try {
        SetUp(initializer);
    } catch (...) {
        const auto error = std::current_exception();
        const auto phase = std::exchange(_phase, std::nullopt);
        SetFailed();
        Logging::Log::e("Critical exception thrown during Dependency setup: " + MessageOf(error));
        if (phase)
            throw DependencyInitializationException(*phase, error);
        throw;
    }
}

void Services::SetUp(const std::shared_ptr<const IServiceInitializer>& initializer) {
    if (_globalLoaded) {
        ChangePhase(InstallationPhase::Install);
        Install(*_container, initializer->Installers());
    } else {
        _globalInitializer = initializer;
        BeforeSetup(*_container);
        initializer->SetupTools(*_container, *_initializables);

        ChangePhase(InstallationPhase::Load);
        _globalInstaller = initializer->GlobalInstaller();

        ChangePhase(InstallationPhase::Override);
        initializer->SetupEnvironment(*_container);
        Install(*_container, initializer->Installers());

        ChangePhase(InstallationPhase::Global);
        if (_globalInstaller)
            _globalInstaller->InstallBindings(*_container);
        _globalLoaded = true;
    }

    ChangePhase(InstallationPhase::Initialization);
    _container->Initialize();
    _initializables->Initialize(*_container);
    ChangePhase(std::nullopt);
}

void Services::ChangePhase(std::optional<InstallationPhase> phase) {
    if (_phase)
        _container->OnPhaseEnd(*_phase);
    _phase = phase;
    if (_phase)
        _container->OnPhaseStart(*_phase);
}

void Services::SetFailed() {
    if (_didFailToInitialize)
        return;
    _didFailToInitialize = true;
    InitializationFailed();
}

void Services::Clear() {
    if (_globalInitializer)
        _globalInitializer->ClearEnvironment(*_container);
    _container->Clear([] { ++generation; });
    _globalLoaded = false;
    _initializables->Clear();
}

} // namespace Brindle::Dependency
