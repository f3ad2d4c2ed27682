#pragma once

#include "framework/locale/LanguageCode.h"

#include <map>
#include <string>
#include <vector>

namespace Engine {
class FieldVisitor;
}

namespace Brindle::Locale {

/// Who chose a language that the game doesn't have gets another one.
struct LanguageFallback {
    LanguageCode Selected = LanguageCode::EnglishIdentifier;
    LanguageCode Fallback = LanguageCode::EnglishIdentifier;

    void VisitFields(FieldVisitor& fields);
};

/// Leads from any language code to one that the game has.
class LanguagesMapping {
public:
    /// For most games; the mapping holds only what it is given.
    static const std::vector<LanguageFallback>& DefaultConfiguredFallbackLanguages();

    /// Raises an `Exception` for languages that are listed twice and when none is supported.
    LanguagesMapping(const std::vector<LanguageCode>& supportedLanguages,
                     const std::vector<LanguageFallback>& fallbacks);

    const std::vector<std::string>& SupportedLanguages() const { return _supportedLanguages; }
    const std::map<std::string, std::string>& Fallbacks() const { return _fallbacks; }
    const std::string& DefaultFallback() const { return _supportedLanguages.front(); }

    const std::string& GetFallback(const std::string& language) const;
    /// Without duplicates.
    std::vector<std::string> GetFallbacks(const std::vector<std::string>& languages) const;
    /// Of the first language that leads anywhere.
    const std::string& FindFallback(const std::vector<std::string>& languages) const;

private:
    std::vector<std::string> _supportedLanguages;
    std::map<std::string, std::string> _fallbacks;
};

} // namespace Brindle::Locale
