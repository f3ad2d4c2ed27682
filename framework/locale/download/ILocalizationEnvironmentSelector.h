/*
 * Abstract access to one current environment: code that picks translations reads it here, and a
 * new choice is set here too.
 */
#pragma once

#include "framework/backend/environment/IBackendEnvironment.h"

namespace Brindle::Locale {

/// Knows whose translations are shown.
class ILocalizationEnvironmentSelector {
public:
    virtual ~ILocalizationEnvironmentSelector() = default;
    virtual EnvironmentType Environment() const = 0;
    virtual void SetEnvironment(EnvironmentType environment) = 0;
};

} // namespace Brindle::Locale
