#pragma once

#include "framework/dependency/settings/BuildTimeSettings.h"
#include "framework/locale/LanguagesMapping.h"
#include "framework/locale/download/LocalizationRepository.h"

namespace Brindle::Locale {

/// Which languages the game speaks and where their texts are published.
class LocalizationSettings final : public Dependency::BuildTimeSettings {
public:
    /// The first one is for players whose language isn't there.
    std::vector<LanguageCode> SupportedLanguages;
    std::vector<LanguageFallback> ConfiguredFallbackLanguages;
    /// The address of the translations server, such as "http://texts.example.com".
    /// Empty for the files of the server that the command line names.
    std::string ServerUrl;
    std::string ProjectId;
    std::vector<EnvironmentData> EnvironmentsData = {
        {EnvironmentType::Production, "production", {}},
        {EnvironmentType::PreProduction, "preproduction", {}},
        {EnvironmentType::QA, "qa", {}},
        {EnvironmentType::Localization, "localization", {}},
        {EnvironmentType::Development, "development", {}},
        {EnvironmentType::Localhost, "localhost", {}},
    };

    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::Locale
