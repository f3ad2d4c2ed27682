/*
 * Looks texts up in one table of keys and falls back to a default when a key is missing. The
 * public lookups end in `TryGet`, which picks the text, reports a missing key if asked to, and has
 * `LocalizedStringFormatter` decorate the result. Placeholders are filled after that, on the
 * decorated text.
 */
#include "framework/locale/table/Localization.h"

#include "framework/core/logging/Error.h"
#include "framework/core/logging/Log.h"
#include "framework/locale/table/LocalizedStringFormatter.h"

#include "engine/base/TypeName.h"

namespace Brindle::Locale {

std::string Localization::Get(const std::string& key, const std::string& defaultString) const {
    std::string text;
    TryGet(key, text, defaultString);
    return text;
}

bool Localization::TryGet(const std::string& key, std::string& localizedString,
                          const std::string& defaultString) const {
    const auto entry = _strings.find(key);
    const bool isFound = entry != _strings.end();
    if (!isFound)
        ReportMissingKey(key);
    // A key that is present with an empty text counts as found and gives that empty text, not the
    // default. A missing key without a default gives the key itself.
    const std::string text = isFound ? entry->second : SelectString({defaultString, key});
    localizedString = LocalizedStringFormatter::Decorate(key, text, FormatOptions, Language, !isFound);
    // With `ShowKeys` a missing key counts as found, so that callers keep the decorated key and
    // don't put their own placeholder in its place.
    return isFound || (FormatOptions == Options::ShowKeys && !text.empty());
}

std::string Localization::Get(const ErrorHandling::Error& error, const std::string& defaultString) const {
    // Without a key the default is returned, even if the error has a `ClientMsg`.
    if (!error.HasError() || error.ClientLocalize.empty())
        return defaultString;
    return Get(error.ClientLocalize, SelectString({error.ClientMsg, defaultString}));
}

std::string Localization::GetWithParams(const std::string& key, const std::vector<FormatValue>& params) const {
    return FormatValues(Culture::Current(), Get(key), params);
}

std::string Localization::GetWithLocalizedParams(const std::string& key, std::vector<std::string>& params) const {
    for (std::string& param : params)
        if (!param.empty())
            param = Get(param, param);
    return GetWithParams(key, {params.begin(), params.end()});
}

// Texts of `other` replace those with the same key; the rest stay.
void Localization::Add(const Localization& other) {
    for (const auto& [key, value] : other._strings)
        Set(key, value);
}

std::string Localization::ToString() const {
    return Format("{0} {1} elements)", TypeName(typeid(*this)), _strings.size());
}

std::string Localization::SelectString(std::initializer_list<std::string> texts) {
    for (const std::string& text : texts)
        if (!text.empty())
            return text;
    return {};
}

void Localization::ReportMissingKey(const std::string& key) const {
    if (ReportMissingKeys)
        Log::e("Localization", "Localization not set for key '" + key + "' in language '" + Language + "'");
}

} // namespace Brindle::Locale
