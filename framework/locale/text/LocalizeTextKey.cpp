/*
 * Builds a text from a key, a placeholder text and a list of parameters that are themselves such
 * objects. `Localize` finds a manager and passes it to `LocalizeKey`, which looks the key up and
 * has `ReplaceParameters` localize each parameter in turn before filling the pattern. Without a
 * manager or a table, `GetPlaceholderText` builds the result from the placeholder texts instead.
 * `_hasFormatError` is kept per object, so a parameter's failure isn't passed up to its parent.
 */
#include "framework/locale/text/LocalizeTextKey.h"

#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/table/LocalizedStringFormatter.h"
#include "framework/locale/text/TextEscapes.h"

namespace Brindle::Locale {

LocalizeTextKey::LocalizeTextKey(std::string key, std::string placeholderText, bool needLocalize, std::string format)
    : _key(std::move(key)), _placeholderText(std::move(placeholderText)), _needLocalize(needLocalize),
      _format(std::move(format)) {}

// The order of the calls sets the numbers: the first parameter fills {0}, the second {1}.
LocalizeTextKey& LocalizeTextKey::AddParam(LocalizeTextKey paramTextKey) {
    _params.push_back(std::move(paramTextKey));
    return *this;
}

LocalizeTextKey& LocalizeTextKey::AddParam(const LocalizationKey& localizationKey) {
    return AddParamKey(localizationKey.Key);
}

LocalizeTextKey& LocalizeTextKey::AddParam(std::string paramKey, std::string placeholder) {
    return AddParam(LocalizeTextKey(std::move(paramKey), std::move(placeholder)));
}

LocalizeTextKey& LocalizeTextKey::AddParamKey(std::string paramKey) {
    return AddParam(LocalizeTextKey(std::move(paramKey)));
}

LocalizeTextKey& LocalizeTextKey::AddParamValue(const FormatValue& value, std::string format) {
    // The value becomes text here, in the culture of this moment; a later change of language
    // doesn't convert it again. `format` is applied to that text in `LocalizeKey`.
    return AddParam(LocalizeTextKey(value.ToString({}, Culture::Current()), {}, false, std::move(format)));
}

LocalizeTextKey& LocalizeTextKey::AddParamText(std::string text) {
    return AddParam(LocalizeTextKey(std::move(text), {}, false));
}

LocalizeTextKey& LocalizeTextKey::ClearParams() {
    _params.clear();
    return *this;
}

std::string LocalizeTextKey::PlaceholderText() {
    return GetPlaceholderText(ParameterOptions::KeepFormatPlaceholder, Localization::Options::None,
                              PlaceholderLanguage);
}

std::string LocalizeTextKey::Localize() {
    // A search that finds nothing is repeated on the next call, and until then the placeholder is
    // shown.
    if (!_localizationManager)
        _localizationManager = FindService<ILocalizationManager>();
    return Localize(_localizationManager);
}

std::string LocalizeTextKey::Localize(ILocalizationManager* localizationManager) {
    if (!localizationManager)
        return GetPlaceholderText(ParameterOptions::None, Localization::Options::None, PlaceholderLanguage);
    // The first manager is kept for calls without one. This call uses the one it was given, even
    // if another was kept before.
    if (!_localizationManager)
        _localizationManager = localizationManager;
    return LocalizeKey(*localizationManager);
}

std::string LocalizeTextKey::LocalizeUnescaped(ILocalizationManager* localizationManager) {
    // Escaping changes the keys of literal parameters, so it is done on a copy. The final
    // `Unescape` covers the whole text: it resolves the escapes in the translation, while
    // backslashes in the values were escaped beforehand to come through it. The error flag has to
    // be copied back from the copy.
    LocalizeTextKey escaped = *this;
    escaped.EscapeValues();
    const std::string text = escaped.Localize(localizationManager);
    _hasFormatError = escaped._hasFormatError;
    return Unescape(text);
}

void LocalizeTextKey::EscapeValues() {
    for (LocalizeTextKey& param : _params) {
        param.EscapeValues();
        // Real keys stay untouched, or they would no longer be found in the table.
        if (!param._needLocalize)
            param._key = EscapeBackslashes(param._key);
    }
}

std::string LocalizeTextKey::LocalizeKey(ILocalizationManager& manager) {
    const Localization* table = manager.Localization();
    if (_key.empty() || (_needLocalize && !table))
        return GetPlaceholderText(ParameterOptions::None, Localization::Options::None, PlaceholderLanguage);
    // Here `_key` is the literal text, and parameters and table play no part. With the format
    // "{0}%" a key of "25" gives "25%".
    if (!_needLocalize) {
        const FormatValue value(_key);
        return _format.empty() ? _key
                               : LocalizedStringFormatter::Format(&manager, _format, _hasFormatError, {&value, 1});
    }
    std::string pattern;
    // On a miss the placeholder replaces what `TryGet` wrote, which knows only the key. Its {0}
    // and {1} must survive this step, because the real values are filled in below: "Kill {0} of
    // {1}" stays as it is here and then becomes "Kill 3 of 10".
    if (!table->TryGet(_key, pattern))
        pattern = GetPlaceholderText(ParameterOptions::KeepFormatPlaceholder, table->FormatOptions, table->Language);
    return ReplaceParameters(pattern, ParameterOptions::KeepFormatPlaceholder, &manager);
}

std::string LocalizeTextKey::GetPlaceholderText(ParameterOptions parameterOptions, Localization::Options options,
                                                const std::string& language) {
    // `_format` isn't used here, so a literal parameter shows its bare value.
    const std::string& base = _placeholderText.empty() ? _key : _placeholderText;
    return LocalizedStringFormatter::Decorate(_key, ReplaceParameters(base, parameterOptions, nullptr), options,
                                              language, true);
}

std::string LocalizeTextKey::ReplaceParameters(const std::string& pattern, ParameterOptions parameterOptions,
                                               ILocalizationManager* manager) {
    if (_params.empty())
        return pattern;
    std::vector<FormatValue> values;
    for (LocalizeTextKey& param : _params) {
        if (manager)
            values.emplace_back(param.LocalizeKey(*manager));
        else if (parameterOptions == ParameterOptions::KeepFormatPlaceholder)
            values.emplace_back("{" + std::to_string(values.size()) + "}");
        else
            values.emplace_back(param.GetPlaceholderText(parameterOptions, Localization::Options::None, {}));
    }
    return LocalizedStringFormatter::Format(manager, pattern, _hasFormatError, values);
}

bool LocalizeTextKey::operator==(const LocalizeTextKey& other) const {
    // Placeholder text and format don't count, so keys that differ only in these are equal.
    return _key == other._key && _needLocalize == other._needLocalize && _params == other._params;
}

// Uses only fields that `==` compares, so equal keys have equal hashes. Keys that differ only in
// their parameters collide, which is allowed.
size_t LocalizeTextKey::GetHashCode() const { return std::hash<std::string>()(_key) * 397 ^ size_t(_needLocalize); }

} // namespace Brindle::Locale
