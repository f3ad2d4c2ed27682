#pragma once

#include "framework/backend/environment/IBackendEnvironment.h"

#include <string>
#include <vector>

namespace Brindle::Locale {

/// Knows where the translations of each environment lie on the server.
class ILocalizationRepository {
public:
    virtual ~ILocalizationRepository() = default;

    virtual std::vector<EnvironmentType> AvailableEnvironments() const = 0;
    virtual std::string VersionFileName() const = 0;
    virtual std::string GetRemoteVersionUrl(EnvironmentType environment) const = 0;
    virtual std::string GetRemoteLanguageDataFileUrl(EnvironmentType environment, const std::string& file) const = 0;
    /// Also the name of its folder on this device.
    virtual const std::string& GetEnvironmentId(EnvironmentType environment) const = 0;
    virtual EnvironmentType GetEnvironmentType(const std::string& id) const = 0;
};

} // namespace Brindle::Locale
