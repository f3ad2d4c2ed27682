#pragma once

#include "game/Forward.h"

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include "engine/base/Event.h"

namespace Lexmoor {

/// The back key, the sound of buttons, and the answer to a lack of memory.
class GameUiKitInstaller : public Dependency::SubInstaller, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;

private:
    Subscription _tapped;
};

} // namespace Lexmoor
