#pragma once

#include "framework/locale/download/ILocalizationRepository.h"

#include "engine/base/Object.h"

namespace Engine {
class FieldVisitor;
}

namespace Brindle::Locale {

struct EnvironmentData {
    Base::EnvironmentType EnvironmentType = Base::EnvironmentType::Production;
    /// The name of its folder.
    std::string Id;
    std::string SecretKey;

    void VisitFields(FieldVisitor& fields);
};

/// Raises an `Exception` for environments that the settings don't list.
class LocalizationRepository : public Object, public ILocalizationRepository {
public:
    /// What follows the server's address: the project, then the environment.
    static constexpr const char* BaseUrlFormat = "{0}/deploy/{1}/mobile/{2}/";

    LocalizationRepository(std::string serverUrl, std::string projectId, std::vector<EnvironmentData> environments);

    std::vector<EnvironmentType> AvailableEnvironments() const override;
    std::string VersionFileName() const override;
    std::string GetRemoteVersionUrl(EnvironmentType environment) const override;
    std::string GetRemoteLanguageDataFileUrl(EnvironmentType environment, const std::string& file) const override;
    const std::string& GetEnvironmentId(EnvironmentType environment) const override;
    EnvironmentType GetEnvironmentType(const std::string& id) const override;

private:
    std::string _serverUrl;
    std::string _projectId;
    std::vector<EnvironmentData> _environments;
};

} // namespace Brindle::Locale
