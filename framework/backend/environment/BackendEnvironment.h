#pragma once

#include "framework/backend/environment/IBackendEnvironment.h"
#include "framework/dependency/Installer.h"

#include <optional>

namespace Brindle::Backend {

class DynamicEnvironmentManager;

/// Always the production environment: players have no choice.
class DefaultBackendEnvironmentStorage : public Object, public IBackendEnvironmentStorage {
public:
    explicit DefaultBackendEnvironmentStorage(std::string productionName) : _production(std::move(productionName)) {}

    std::string Default() const override { return _production; }
    std::string Selected() const override { return {}; }
    void SetSelected(const std::string&) override {}

private:
    std::string _production;
};

/// Keeps no choice in the builds that players get.
class PersistentBackendEnvironmentStorage : public DefaultBackendEnvironmentStorage {
public:
    using DefaultBackendEnvironmentStorage::DefaultBackendEnvironmentStorage;
};

/// A host that a build is tied to. The build takes it from the machine's variable BR_DEFAULT_ENVIRONMENT.
class EnvironmentSettings : public DataAsset {
public:
    static constexpr const char* ResourcePath = "Environment/Environment";

    /// Empty for none.
    std::string EnvironmentUrl;

    void VisitFields(FieldVisitor& fields) override;
};

/// The server of the command line, else the one that the build is tied to, else the storage's.
class BackendEnvironment : public Object, public IBackendEnvironment {
public:
    /// Of two with the same name the first counts.
    BackendEnvironment(const std::vector<Backend::Environment>& envs, IBackendEnvironmentStorage& storage,
                       std::string forcedHost = {});

    const std::vector<Backend::Environment>& Environments() const override { return _environments; }
    IBackendEnvironmentStorage& Storage() const override { return _storage; }
    Backend::Environment Environment() const override { return ForcedEnvironment().value_or(DefaultEnvironment()); }

    std::optional<Backend::Environment> ForcedEnvironment() const;
    Backend::Environment DefaultEnvironment() const;

private:
    const Backend::Environment* Find(const std::string& name) const;

    std::vector<Backend::Environment> _environments;
    IBackendEnvironmentStorage& _storage;
    std::string _forcedHost;
};

struct BackendEnvironmentSettingsData {
    static constexpr const char* DefaultDevelopmentName = "Development";
    static constexpr const char* DefaultProductionName = "Production";
    /// A name that can belong to nobody: tokens would go to whoever owns it.
    static constexpr const char* DefaultDevelopmentUrl = "backend.invalid";
    static constexpr const char* DefaultProductionUrl = DefaultDevelopmentUrl;

    struct DefaultEnvironmentsData {
        std::string IosProductionEnvironment = DefaultProductionName;
        std::string AndroidProductionEnvironment = DefaultProductionName;
        std::string CommonProductionEnvironment = DefaultDevelopmentName;
        std::string DefaultEnvironment = DefaultDevelopmentName;

        const std::string& CurrentProductionEnvironment() const;
        void VisitFields(FieldVisitor& fields);
    };

    bool PersistsSelection = false;
    std::vector<std::string> DynamicEnvironmentUrls;
    std::vector<Environment> Environments = {
        {DefaultDevelopmentName, EnvironmentType::Development, DefaultDevelopmentUrl, false},
        {DefaultProductionName, EnvironmentType::Production, DefaultProductionUrl, true},
    };

    void VisitFields(FieldVisitor& fields);
};

class BackendEnvironmentsInstaller : public Dependency::Installer {
public:
    BackendEnvironmentSettingsData Settings;
    BackendEnvironmentSettingsData::DefaultEnvironmentsData Defaults;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    /// Their names.
    std::vector<std::string> GetEnvironments() const;
    bool ValidateProductionEnvironments(const std::string& environmentName, std::string& errorMessage) const;
    /// For whoever wants to bind one.
    std::unique_ptr<DynamicEnvironmentManager> CreateDynEnvManager() const;

private:
    void LogFaults() const;
};

} // namespace Brindle::Backend
