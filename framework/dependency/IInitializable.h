#pragma once

#include "framework/dependency/IResolutionContainer.h"

namespace Brindle::Dependency {

/// Runs once at the end of set-up, when everything is bound. Installers register themselves:
/// `container.Bind<IInitializable>().ToInstance(this)`.
class IInitializable {
public:
    virtual ~IInitializable() = default;
    virtual void Initialize(IResolutionContainer& container) = 0;
};

} // namespace Brindle::Dependency
