#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include "platform/services/AnalyticsClient.h"

namespace Brindle::FirebaseApp {

/// Nobody may use a service of this maker before its core is `Available`.
class IFirebaseApp {
public:
    virtual ~IFirebaseApp() = default;
    /// The same task for everybody. It never fails.
    virtual Task<DependencyStatus> IsReady() const = 0;
};

class FirebaseApp : public Object, public IFirebaseApp, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    Task<DependencyStatus> IsReady() const override { return _initialization.GetTask(); }

private:
    void Init();
    void CreateApp();
    Task<> InitFirebaseApp();
    void UseDefaultApp();

    IAppCore* _core = nullptr;
    std::shared_ptr<Object> _firebaseInstance;
    TaskCompletion<DependencyStatus> _initialization;
};

/// For builds without these services.
class EmptyFirebaseApp : public Object, public IFirebaseApp {
public:
    Task<DependencyStatus> IsReady() const override {
        return Task<DependencyStatus>::FromResult(DependencyStatus::UnavilableMissing);
    }
};

class FirebaseAppInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::FirebaseApp
