/*
 * Builds a table from language codes to supported ones, then answers questions from it without
 * changing it again. The constructor turns enumerators into their texts, checks for duplicates,
 * keeps the fallbacks whose target is supported and lets the remaining supported languages lead to
 * themselves. Lookups compare the codes exactly and end at the first supported language if nothing
 * matches, which is why the order of the supported languages matters.
 */
#include "framework/locale/LanguagesMapping.h"

#include "framework/core/utils/EnumUtils.h"

#include "engine/base/Exception.h"
#include "engine/base/Fields.h"

#include <algorithm>

namespace Brindle::Locale {
namespace {

template <class Container, class T>
bool Contains(const Container& container, const T& value) {
    return std::find(container.begin(), container.end(), value) != container.end();
}

} // namespace

void LanguageFallback::VisitFields(FieldVisitor& fields) {
    fields.Field("selected", Selected);
    fields.Field("fallback", Fallback);
}

// Lists candidates, not promises: a pair has an effect only where its second language is
// supported. The list has to be handed to the constructor, which doesn't look here by itself.
const std::vector<LanguageFallback>& LanguagesMapping::DefaultConfiguredFallbackLanguages() {
    using enum LanguageCode;
    static const auto& fallbacks = *new std::vector<LanguageFallback>{
        {CatalanIdentifier, SpanishIdentifier},
        {BasqueIdentifier, SpanishIdentifier},
        {GalicianIdentifier, SpanishIdentifier},
        {PortugueseIdentifier, BrasilianIdentifier},
        {TraditionalChineseIdentifier, TraditionalChineseServerIdentifier},
        {TraditionalChineseTaiwanIdentifier, TraditionalChineseServerIdentifier},
        {TraditionalChineseHongKongIdentifier, TraditionalChineseServerIdentifier},
        {TraditionalChineseMacaoIdentifier, TraditionalChineseServerIdentifier},
        {SimplifiedChineseIdentifier, SimplifiedChineseServerIdentifier},
        {SimplifiedChineseChinaIdentifier, SimplifiedChineseServerIdentifier},
        {SimplifiedChineseSingaporeIdentifier, SimplifiedChineseServerIdentifier},
    };
    return fallbacks;
}

LanguagesMapping::LanguagesMapping(const std::vector<LanguageCode>& supportedLanguages,
                                   const std::vector<LanguageFallback>& fallbacks) {
    constexpr const char* kDuplicated = "Language duplicated. Remove it from your settings.";
    for (const LanguageCode language : supportedLanguages) {
        if (Contains(_supportedLanguages, EnumUtils::GetDescription(language)))
            throw Exception(kDuplicated);
        _supportedLanguages.push_back(EnumUtils::GetDescription(language));
    }
    // `DefaultFallback` takes the front of this list unchecked and relies on there being one.
    if (_supportedLanguages.empty())
        throw Exception("At least one supported language must be provided.");
    for (const LanguageFallback& pair : fallbacks) {
        const std::string selected = EnumUtils::GetDescription(pair.Selected);
        const std::string fallback = EnumUtils::GetDescription(pair.Fallback);
        // Looks only at pairs that were kept. With English alone supported, Catalan to Spanish is
        // dropped, and a later pair of Catalan to English is still accepted; with both supported,
        // the second pair raises the exception.
        if (_fallbacks.contains(selected))
            throw Exception(kDuplicated);
        if (Contains(_supportedLanguages, fallback))
            _fallbacks.emplace(selected, fallback);
    }
    // Comes after the pairs because `emplace` doesn't overwrite: a supported language that a pair
    // already leads elsewhere keeps that pair, the others lead to themselves.
    for (const std::string& language : _supportedLanguages)
        _fallbacks.emplace(language, language);
}

const std::string& LanguagesMapping::GetFallback(const std::string& language) const { return FindFallback({language}); }

// Keeps the order in which targets first turn up. With Spanish and English supported and the
// default pairs, "ca", "en", "gl" give "es", "en".
std::vector<std::string> LanguagesMapping::GetFallbacks(const std::vector<std::string>& languages) const {
    std::vector<std::string> targets;
    for (const std::string& language : languages)
        if (const std::string& target = GetFallback(language); !Contains(targets, target))
            targets.push_back(target);
    return targets;
}

// The order of `languages` is their priority. The result refers into this mapping and not into the
// argument, so it outlives a temporary list but not the mapping.
const std::string& LanguagesMapping::FindFallback(const std::vector<std::string>& languages) const {
    for (const std::string& language : languages)
        if (const auto found = _fallbacks.find(language); found != _fallbacks.end())
            return found->second;
    return DefaultFallback();
}

} // namespace Brindle::Locale
