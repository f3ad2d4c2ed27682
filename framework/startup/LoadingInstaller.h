#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/startup/LoadingManagerFunnelTracker.h"

namespace Brindle::GameLoading {

/// The start-up's steps and what the player is told when one fails.
class LoadingInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    static constexpr const char* DebugHandlingTag = "debug_error_handling";

    struct SettingsData {
        /// After so many unexplained login failures in a row the player is offered help.
        int RetriesToShowSupportButton = 3;
        /// Seconds between the end of a step and the next one.
        float OperationFinishDelay = 0;
        /// Downloads the language when its texts are not on the device.
        bool SyncActiveLanguageIfMissing = false;
        bool FunnelsEnabled = true;
        LoadingManagerFunnelTracker::Settings FunnelSettings;
    };

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData& Settings() { return _settings; }

private:
    SettingsData _settings;
};

} // namespace Brindle::GameLoading
