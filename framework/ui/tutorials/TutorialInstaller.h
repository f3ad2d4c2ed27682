#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::Tutorial {

/// Tutorials run when the game binds an `ITutorialManagerConfigSource`, and their progress is kept when it binds an
/// `ITutorialManagerModelSource`.
class TutorialInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct SettingsData {
        bool AutoStart = true;
        int GameWasLoadedPriority = 0;
    };

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData Settings;
};

} // namespace Brindle::Tutorial
