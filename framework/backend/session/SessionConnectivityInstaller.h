/*
 * Declares the installer for session connectivity and its settings. It plays two parts: it binds
 * the services, and it is itself the initializable that creates them afterwards.
 */
#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::Connectivity {

class SessionConnectivityInstaller : public Dependency::SubInstaller, public Dependency::IInitializable {
public:
    /// Seconds.
    struct StandalonePingData {
        // Values below 1 are raised to 1 when the ping is made.
        int Interval = 10;
        int Timeout = 5;

        void VisitFields(FieldVisitor& fields);
    };

    /// ConnectivityService.h explains the settings of offline sessions.
    struct SettingsData {
        /// Off for a game without a backend.
        bool Enable = true;
        bool AllowOfflineSessions = false;
        // Has an effect only together with AllowOfflineSessions, which ProcessError tests first.
        bool AllowFirstSessionOffline = false;
        std::int64_t OfflineSessionTimeout = 120;
        StandalonePingData StandalonePing;
        bool ConnectivityChangeTrackEnabled = false;

        void VisitFields(FieldVisitor& fields);
    };

    // Enable counts when InstallBindings runs, the rest only when the objects are made.
    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::Connectivity
