/*
 * Decides which backend server the program talks to and checks the configured list of servers. The
 * installer logs faults in the settings, then binds a storage that names the environment to use
 * and a BackendEnvironment that looks that name up. A host from the command line or from the
 * build's resource bypasses the lookup altogether. The validators share one convention: true
 * leaves the message alone, false fills it.
 */
#include "framework/backend/environment/BackendEnvironment.h"

#include "framework/backend/environment/DynamicEnvironmentManager.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/IResolutionContainer.h"

#include "engine/assets/Resources.h"
#include "engine/base/Fields.h"
#include "engine/base/Network.h"
#include "platform/SystemInfo.h"

#include <algorithm>
#include <set>

namespace Brindle::Backend {

using Logging::Log;

namespace {

// Returns false so that a validator can set the message and fail in one expression, as in
// "condition || Refuse(...)", where the message is only written once the condition has failed.
bool Refuse(std::string& errorMessage, std::string why) {
    errorMessage = std::move(why);
    return false;
}

// PreProduction counts here, so it must use TLS as well. ValidateProductionEnvironments is
// stricter and asks for exactly Production.
bool IsProduction(EnvironmentType type) {
    return type == EnvironmentType::Production || type == EnvironmentType::PreProduction;
}

// A loopback host becomes a Localhost environment, with TLS only if a TLS name was given too.
// Every other host is treated as Production with TLS.
Environment NamedEnvironment(const ServerOptions& server) {
    const bool isLocal = IsLoopback(server.host);
    return {.Name = "Named",
            .Type = isLocal ? EnvironmentType::Localhost : EnvironmentType::Production,
            .Server = server.host,
            .UseTLS = !isLocal || !server.tlsName.empty(),
            .NamedPort = server.port,
            .NamedHttpPort = server.httpPort};
}

} // namespace

int Environment::Port() const {
    if (NamedPort != 0)
        return NamedPort;
    // The type is tested before TLS, so Localhost gets 11001 even with TLS on. The other types get
    // 443 with TLS and 80 without.
    return Type == EnvironmentType::Localhost ? DefaultLocalhostPort : UseTLS ? DefaultSecurePort : DefaultInsecurePort;
}

std::string Environment::FilesUrl() const {
    if (NamedHttpPort == 0)
        return {};
    // The scheme follows from the host alone and not from UseTLS: plain HTTP for loopback, HTTPS
    // for the rest.
    return (IsLoopback(Server) ? "http://" : "https://") + Server + ":" + std::to_string(NamedHttpPort);
}

// The first failed test supplies the message, so a server with both a protocol and a closing slash
// is reported for the protocol.
bool Environment::ValidateServer(const std::string& server, std::string& errorMessage) {
    const std::string example = "Example: backend.example.org";
    if (server.empty())
        return Refuse(errorMessage, "Server cannot be empty");
    if (server.find("://") != std::string::npos)
        return Refuse(errorMessage, "Server cannot contain the protocol \"http://\" or \"https://\". " + example);
    return !server.ends_with('/') || Refuse(errorMessage, "Server cannot end with \"/\". " + example);
}

// Tests the given type against this environment's own UseTLS and Server, so a type can be checked
// before it is assigned.
bool Environment::ValidateEnvironmentType(EnvironmentType type, std::string& errorMessage) const {
    if (IsProduction(type) && !UseTLS)
        return Refuse(errorMessage, "Production server is not using TLS");
    return type != EnvironmentType::Localhost || IsLoopback(Server) ||
           Refuse(errorMessage, "Localhost is not valid for environments definition");
}

bool Environment::ValidateTLS(std::string& errorMessage) const {
    return !UseTLS || IsProduction(Type) ||
           Refuse(errorMessage, "TLS is intended to work with Production backend environments. Invalid configurations "
                                "may produce editor instability and crashes");
}

// The two Named ports are left out because they come from the command line and not from the
// settings.
void Environment::VisitFields(FieldVisitor& fields) {
    fields.Required("name", Name);
    fields.Field("type", Type);
    fields.Required("server", Server);
    fields.Field("useTls", UseTLS);
}

void EnvironmentSettings::VisitFields(FieldVisitor& fields) { fields.Field("environmentUrl", EnvironmentUrl); }

BackendEnvironment::BackendEnvironment(const std::vector<Backend::Environment>& envs,
                                       IBackendEnvironmentStorage& storage, std::string forcedHost)
    : _storage(storage), _forcedHost(std::move(forcedHost)) {
    // Find searches the list built so far, which is what makes the first of two equal names win.
    for (const Backend::Environment& environment : envs)
        if (!Find(environment.Name))
            _environments.push_back(environment);
}

// The command line beats the build's host. The latter becomes a Development environment without
// TLS, so its port is 80. No value means that the storage decides.
std::optional<Environment> BackendEnvironment::ForcedEnvironment() const {
    if (!ServerOptions::Current().host.empty())
        return NamedEnvironment(ServerOptions::Current());
    if (!_forcedHost.empty())
        return Backend::Environment{"Forced", EnvironmentType::Development, _forcedHost, false};
    return std::nullopt;
}

// Tries the selected name, then the default one. An empty or unknown name falls through to the
// next, so a stale selection ends at the default. If neither is found the result is a blank
// Environment with an empty Server, which callers have to expect.
Environment BackendEnvironment::DefaultEnvironment() const {
    for (const std::string& name : {_storage.Selected(), _storage.Default()})
        if (const auto* environment = name.empty() ? nullptr : Find(name))
            return *environment;
    return {};
}

// The pointer leads into _environments and is null for an unknown name. It stays valid because the
// list doesn't change after construction.
const Environment* BackendEnvironment::Find(const std::string& name) const {
    const auto found = std::ranges::find(_environments, name, &Backend::Environment::Name);
    return found == _environments.end() ? nullptr : &*found;
}

// Platforms other than iOS and Android share the common name. The reference is to a member, so it
// lives as long as this object.
const std::string& BackendEnvironmentSettingsData::DefaultEnvironmentsData::CurrentProductionEnvironment() const {
    const RuntimePlatform platform = SystemInfo::Current().platform;
    return platform == RuntimePlatform::Ios       ? IosProductionEnvironment
           : platform == RuntimePlatform::Android ? AndroidProductionEnvironment
                                                  : CommonProductionEnvironment;
}

void BackendEnvironmentSettingsData::DefaultEnvironmentsData::VisitFields(FieldVisitor& fields) {
    fields.Field("iosProductionEnvironment", IosProductionEnvironment);
    fields.Field("androidProductionEnvironment", AndroidProductionEnvironment);
    fields.Field("commonProductionEnvironment", CommonProductionEnvironment);
    fields.Field("defaultEnvironment", DefaultEnvironment);
}

void BackendEnvironmentSettingsData::VisitFields(FieldVisitor& fields) {
    fields.Field("persistsSelection", PersistsSelection);
    fields.Field("dynamicEnvironmentUrls", DynamicEnvironmentUrls);
    fields.Field("environments", Environments);
}

void BackendEnvironmentsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Faults are only logged; the bindings are made regardless. The lambdas below capture this, so
    // the installer must still exist when they run.
    LogFaults();
    container.Bind<IBackendEnvironmentStorage>().ToMethod([this] {
        const std::string& production = Defaults.CurrentProductionEnvironment();
        // The persistent storage derives from the default one, so its pointer converts and the
        // lambda has a single return type.
        return Settings.PersistsSelection ? std::make_unique<PersistentBackendEnvironmentStorage>(production)
                                          : std::make_unique<DefaultBackendEnvironmentStorage>(production);
    });
    container.Bind<BackendEnvironmentSettingsData>().ToInstance(Settings);
    container.Bind<BackendEnvironment>().ToMethodWithRequiredInstantResolution(
        [this](Dependency::IResolutionContainer& services) {
            const auto build = Resources::Load<EnvironmentSettings>(EnvironmentSettings::ResourcePath);
            // Without the resource the forced host is empty, which ForcedEnvironment takes as
            // none.
            return std::make_unique<BackendEnvironment>(Settings.Environments,
                                                        *services.Resolve<IBackendEnvironmentStorage>(),
                                                        build ? build->EnvironmentUrl : "");
        });
    container.Bind<IBackendEnvironment>().ToLookup<BackendEnvironment>();
}

void BackendEnvironmentsInstaller::VisitFields(FieldVisitor& fields) {
    Installer::VisitFields(fields);
    // Called directly and not as a named field, so the keys of Settings lie beside the installer's
    // own, while those of Defaults are nested under "defaults".
    Settings.VisitFields(fields);
    fields.Field("defaults", Defaults);
}

std::vector<std::string> BackendEnvironmentsInstaller::GetEnvironments() const {
    std::vector<std::string> names;
    for (const Environment& environment : Settings.Environments)
        names.push_back(environment.Name);
    return names;
}

bool BackendEnvironmentsInstaller::ValidateProductionEnvironments(const std::string& environmentName,
                                                                  std::string& errorMessage) const {
    const auto found = std::ranges::find(Settings.Environments, environmentName, &Environment::Name);
    if (found == Settings.Environments.end())
        return Refuse(errorMessage, "'" + environmentName + "' environment is not defined");
    // A loopback server passes whatever its type, so a local backend can stand in for production.
    return found->Type == EnvironmentType::Production || IsLoopback(found->Server) ||
           Refuse(errorMessage, "'" + environmentName + "' environment is not a production environment");
}

void BackendEnvironmentsInstaller::LogFaults() const {
    std::string fault;
    // The tests stop at the first failure, so an environment logs at most one fault per pass even
    // if several apply.
    for (const Environment& environment : Settings.Environments)
        if (!Environment::ValidateServer(environment.Server, fault) ||
            !environment.ValidateEnvironmentType(environment.Type, fault) || !environment.ValidateTLS(fault))
            Log::e("Environment '" + environment.Name + "': " + fault);
    // The set drops duplicates: with both names at their default "Production", the check runs and
    // logs once.
    for (const std::string& name : std::set{Defaults.IosProductionEnvironment, Defaults.AndroidProductionEnvironment})
        if (!ValidateProductionEnvironments(name, fault))
            Log::e(fault);
}

std::unique_ptr<DynamicEnvironmentManager> BackendEnvironmentsInstaller::CreateDynEnvManager() const {
    return std::make_unique<DynamicEnvironmentManager>(Settings.DynamicEnvironmentUrls);
}

} // namespace Brindle::Backend
