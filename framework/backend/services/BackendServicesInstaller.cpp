/*
 * Turns one asset's settings into installed backend services. The settings arrive through
 * VisitFields; InstallBindings applies the empty switch to them, checks that they fit together,
 * and hands each group to an installer of its own. The settings live in one struct, so a game can
 * also fill them in code before InstallBindings runs.
 */
#include "framework/backend/services/BackendServicesInstaller.h"

#include "framework/core/logging/Log.h"

#include "engine/base/Fields.h"

namespace Brindle::Backend {

namespace {

// The installer is shared, not a local, because its bindings may point back to it:
// SessionConnectivityInstaller captures `this` and binds itself as an instance.
template <class T>
void InstallWith(Dependency::IBindingContainer& container, const typename T::SettingsData& settings) {
    const auto installer = std::make_shared<T>();
    installer->Settings = settings;
    container.Install(installer);
}

} // namespace

// Only an empty login restricts the rest: with it, Sync, Events and QualityStats must all be
// empty, so a single real one gives false. A real login goes with any mix. The message is written
// only on failure.
bool BackendServicesInstaller::SettingsData::Validate(std::string& errorMessage) const {
    if (!Login.UseEmpty || (Sync.UseEmpty && Events.UseEmpty && QualityStats.UseEmpty))
        return true;
    errorMessage =
        "Login is using an empty implementation. Services depending on the session need to use empty implementations";
    return false;
}

// Overwrites the flags in place and yields a mix that passes Validate. SessionConnectivity is not
// touched, so its own Enable still decides.
void BackendServicesInstaller::SetupEmptyServices() {
    Settings.Login.UseEmpty = Settings.Sync.UseEmpty = Settings.Events.UseEmpty = Settings.QualityStats.UseEmpty = true;
    Settings.UserAgreementService.Enable = Settings.AdTrackingService.Enable = false;
}

void BackendServicesInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    if (IsEmpty)
        SetupEmptyServices();
    // Checked after the empty switch, so that the final settings are judged and not those read
    // from the asset.
    if (std::string fault; !Settings.Validate(fault))
        Log::e(fault);
    InstallWith<Login::LoginInstaller>(container, Settings.Login);
    InstallWith<ServerSync::ServerSyncInstaller>(container, Settings.Sync);
    InstallWith<ServerEvents::ServerEventsInstaller>(container, Settings.Events);
    InstallWith<QualityStats::QualityStatsInstaller>(container, Settings.QualityStats);
    InstallWith<Login::UserAgreement::UserAgreementServiceInstaller>(container, Settings.UserAgreementService);
    InstallWith<Connectivity::SessionConnectivityInstaller>(container, Settings.SessionConnectivity);
    InstallWith<Login::AdTracking::AdTrackingServiceInstaller>(container, Settings.AdTrackingService);
}

void BackendServicesInstaller::VisitFields(FieldVisitor& fields) {
    Installer::VisitFields(fields);
    fields.Field("empty", IsEmpty);
    fields.Field("login", Settings.Login);
    fields.Field("sync", Settings.Sync);
    fields.Field("events", Settings.Events);
    fields.Field("qualityStats", Settings.QualityStats);
    fields.Field("userAgreementService", Settings.UserAgreementService);
    fields.Field("sessionConnectivity", Settings.SessionConnectivity);
    fields.Field("adTrackingService", Settings.AdTrackingService);
}

} // namespace Brindle::Backend
