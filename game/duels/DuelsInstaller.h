#pragma once

#include "game/duels/online/MultiplayerService.h"

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Lexmoor {

/// Duels against people, friends and bots.
class DuelsInstaller : public Dependency::SubInstaller, public Dependency::IInitializable {
public:
    struct SettingsData {
        /// Real seconds between a failed stream of notifications and the next.
        int ServerNotificationsReconnectDelay = MultiplayerService::DefaultServerNotificationsReconnectDelay;

        void VisitFields(FieldVisitor& fields);
    };

    explicit DuelsInstaller(const SettingsData& settings) : _settings(settings) {}

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;

private:
    SettingsData _settings;
};

} // namespace Lexmoor
