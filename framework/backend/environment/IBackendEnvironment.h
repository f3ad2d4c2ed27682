#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"

namespace Brindle::Base {

enum class EnvironmentType { Production, PreProduction, QA, Localization, Development, Localhost };
ENUM_NAMES(EnvironmentType, Production, PreProduction, QA, Localization, Development, Localhost)

} // namespace Brindle::Base

namespace Brindle {
using Base::EnvironmentType;
} // namespace Brindle

namespace Brindle::Backend {

/// One deployment of the backend.
struct Environment {
    EnvironmentType Type = EnvironmentType::Production;
};

/// Knows which deployment the program talks to.
class IBackendEnvironment {
public:
    virtual ~IBackendEnvironment() = default;
    virtual Backend::Environment Environment() const = 0;
};

} // namespace Brindle::Backend
