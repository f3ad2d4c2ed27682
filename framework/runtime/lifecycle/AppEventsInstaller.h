#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include <cstdint>

namespace Brindle::AppEvents {

/// The app events, their sources, and what restarts the game.
class AppEventsInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct SettingsData {
        /// Restart after a stay in the background of more than `BackgroundTime` seconds.
        bool AutoRestart = false;
        std::int64_t BackgroundTime = 120;
    };

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData Settings;
};

} // namespace Brindle::AppEvents
