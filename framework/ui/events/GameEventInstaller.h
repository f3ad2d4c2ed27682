#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include <memory>
#include <vector>

namespace Brindle::GameEvent {

class GameEventsGroup;

class GameEventInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct SettingsData {
        std::vector<std::shared_ptr<GameEventsGroup>> EventsGroups;
    };

    void InstallBindings(Dependency::IBindingContainer& container) override;
    /// Lets the assets of the groups hear of events from the start.
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData Settings;
};

} // namespace Brindle::GameEvent
