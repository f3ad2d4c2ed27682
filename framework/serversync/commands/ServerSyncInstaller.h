/*
 * Holds the settings of the command queue and makes the bindings that follow from them.
 */
#pragma once

#include "framework/dependency/Installer.h"

namespace Brindle::ServerSync {

class ServerSyncInstaller : public Dependency::SubInstaller {
public:
    struct SettingsData {
        /// A queue that sends nothing.
        bool UseEmpty = false;
        // Without effect when UseEmpty is set: only CommandQueue takes it.
        bool IgnoreResponses = false;
        /// Seconds.
        int SendInterval = 20;
        bool PingEnabled = true;

        void VisitFields(FieldVisitor& fields);
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::ServerSync
