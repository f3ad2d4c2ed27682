#pragma once

#include "framework/backend/session/SessionConnectivityInstaller.h"
#include "framework/dependency/Installer.h"
#include "framework/login/services/LoginInstaller.h"
#include "framework/login/services/legal/AdTrackingService.h"
#include "framework/login/services/legal/UserAgreementService.h"
#include "framework/serversync/commands/ServerSyncInstaller.h"
#include "framework/serversync/events/ServerEventsInstaller.h"
#include "framework/serversync/stats/QualityStats.h"

namespace Brindle::Backend {

/// The services that stand on a session with the backend. One whose installer has run before is left as it is.
class BackendServicesInstaller : public Dependency::Installer {
public:
    struct SettingsData {
        Login::LoginInstaller::SettingsData Login;
        ServerSync::ServerSyncInstaller::SettingsData Sync;
        ServerEvents::ServerEventsInstaller::SettingsData Events;
        QualityStats::QualityStatsInstaller::SettingsData QualityStats;
        Login::UserAgreement::UserAgreementServiceInstaller::SettingsData UserAgreementService;
        Connectivity::SessionConnectivityInstaller::SettingsData SessionConnectivity;
        Login::AdTracking::AdTrackingServiceInstaller::SettingsData AdTrackingService;

        /// False, with a message, when services that need a session go with a login that makes none.
        bool Validate(std::string& errorMessage) const;
    };

    SettingsData Settings;
    /// `SetupEmptyServices`, written in the installer's asset.
    bool IsEmpty = false;

    /// For a game without a backend.
    void SetupEmptyServices();
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::Backend
