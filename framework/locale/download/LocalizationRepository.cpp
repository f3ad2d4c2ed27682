/*
 * Answers questions about the configured environments by searching one list, which is set in the
 * constructor and not changed by these methods. Type and id are looked up in either direction, and
 * the server addresses are built on the id, so asking for the address of an environment that isn't
 * listed raises an exception too.
 */
#include "framework/locale/download/LocalizationRepository.h"

#include "framework/core/utils/Format.h"
#include "framework/locale/files/LocalizationVersionFile.h"

#include "engine/base/Exception.h"
#include "engine/base/Fields.h"

namespace Brindle::Locale {
namespace {

// Callers pass text with an opening quote and the closing one is added here, so "with id 'x"
// becomes "defined with id 'x'." in the message.
[[noreturn]] void RaiseMissing(const std::string& what) {
    throw Exception("No localization environment defined " + what +
                    "'. Make sure Localization environments are properly configured in BuildConfiguration and these "
                    "are applied in the project.");
}

} // namespace

void EnvironmentData::VisitFields(FieldVisitor& fields) {
    fields.Field("type", EnvironmentType);
    fields.Field("id", Id);
    fields.Field("secretKey", SecretKey);
}

LocalizationRepository::LocalizationRepository(std::string serverUrl, std::string projectId,
                                               std::vector<EnvironmentData> environments)
    : _serverUrl(std::move(serverUrl)), _projectId(std::move(projectId)), _environments(std::move(environments)) {}

std::vector<EnvironmentType> LocalizationRepository::AvailableEnvironments() const {
    std::vector<EnvironmentType> types;
    for (const EnvironmentData& environment : _environments)
        types.push_back(environment.EnvironmentType);
    return types;
}

std::string LocalizationRepository::VersionFileName() const { return LocalizationVersionFile::VersionFileName; }

std::string LocalizationRepository::GetRemoteVersionUrl(EnvironmentType environment) const {
    return GetRemoteLanguageDataFileUrl(environment, VersionFileName());
}

std::string LocalizationRepository::GetRemoteLanguageDataFileUrl(EnvironmentType environment,
                                                                 const std::string& file) const {
    // With server S, project P and id E, the file F gives S/deploy/P/mobile/E/F. The name is
    // appended after formatting, so braces in it are not read as placeholders.
    return Format(BaseUrlFormat, _serverUrl, _projectId, GetEnvironmentId(environment)) + file;
}

// The reference points into _environments, so it must not outlive this repository. If a type is
// listed twice, the first entry counts.
const std::string& LocalizationRepository::GetEnvironmentId(EnvironmentType environment) const {
    for (const EnvironmentData& data : _environments)
        if (data.EnvironmentType == environment)
            return data.Id;
    RaiseMissing("for type '" + EnumName(environment));
}

EnvironmentType LocalizationRepository::GetEnvironmentType(const std::string& id) const {
    for (const EnvironmentData& data : _environments)
        if (data.Id == id)
            return data.EnvironmentType;
    RaiseMissing("with id '" + id);
}

} // namespace Brindle::Locale
