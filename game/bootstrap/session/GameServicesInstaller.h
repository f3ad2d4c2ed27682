#pragma once

#include "game/Forward.h"

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Lexmoor {

/// What looks after a run of the game: restarts, clocks that count, sound switches, breadcrumbs.
class GameServicesInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    // What `LMUserService` gives while its switches are on.
    std::int64_t _dummySessionId = 8305729461;
    std::string _dummySecurityToken = "plain_session_marker";
    std::string _supportUrl; // without one, no button offers help
};

} // namespace Lexmoor
