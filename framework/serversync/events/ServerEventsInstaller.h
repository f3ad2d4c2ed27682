#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::ServerEvents {

class ServerEventsInstaller : public Dependency::SubInstaller, public Dependency::IInitializable {
public:
    /// Which events get a copy on the device: those that go as commands, and those that go by request.
    struct OfflineEventsData {
        bool AllowPackets = true;
        bool AllowTracks = true;

        void VisitFields(FieldVisitor& fields);
    };

    struct SettingsData {
        /// No analytics.
        bool UseEmpty = false;
        OfflineEventsData OfflineEvents;
        /// Logs each event in full.
        bool EventBreadcrumbs = true;

        void VisitFields(FieldVisitor& fields);
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;

private:
    void BindTracker(Dependency::IBindingContainer& container);
};

} // namespace Brindle::ServerEvents
