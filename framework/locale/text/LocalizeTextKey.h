#pragma once

// What a text says, in whatever language is active when it is shown:
//
//     LocalizeTextKey("popup.title")
//     LocalizeTextKey("popup.reward", "You won {0}!").AddParamValue(coins)
//     LocalizeTextKey("popup.greeting").AddParamText(player.name)

#include "framework/core/utils/Format.h"
#include "framework/locale/table/Localization.h"
#include "framework/locale/table/LocalizationKey.h"

#include <string>
#include <vector>

namespace Brindle::Locale {

class ILocalizationManager;

class LocalizeTextKey {
public:
    /// The language of placeholder texts that are shown without a table.
    static constexpr const char* PlaceholderLanguage = "en";

    /// The placeholder text shows where no translation exists. What doesn't need to be localized shows as it is, in
    /// `format` when there is one.
    explicit LocalizeTextKey(std::string key = {}, std::string placeholderText = {}, bool needLocalize = true,
                             std::string format = {});

    // The values of the text's placeholders, in their order.
    LocalizeTextKey& AddParam(const LocalizationKey& localizationKey);
    LocalizeTextKey& AddParam(LocalizeTextKey paramTextKey);
    LocalizeTextKey& AddParam(std::string paramKey, std::string placeholder);
    LocalizeTextKey& AddParamKey(std::string paramKey);
    LocalizeTextKey& AddParamValue(const FormatValue& value, std::string format = {});
    LocalizeTextKey& AddParamText(std::string text);
    LocalizeTextKey& ClearParams();

    const std::string& Key() const { return _key; }
    // In templates and data assets it is written as its key.
    std::string& SavedValue() { return _key; }
    void AfterRead() const { LocalizationKey(_key).AfterRead(); }
    const std::string& Format() const { return _format; }
    bool IsEmpty() const { return _key.empty(); }
    bool HasParameters() const { return !_params.empty(); }
    bool IsPlaceholderTextEmpty() const { return _placeholderText.empty(); }
    /// With its own placeholders still in it.
    std::string PlaceholderText();

    /// The text to show. Without a manager the one that was used before or is installed counts.
    std::string Localize();
    std::string Localize(ILocalizationManager* localizationManager);
    /// `Localize`, then `Unescape`. What fills the text without being translated, such as a name, comes as it is.
    std::string LocalizeUnescaped(ILocalizationManager* localizationManager);
    /// The last text didn't fit its parameters and was shown unfilled.
    bool HasFormatError() const { return _hasFormatError; }

    /// The same text, whatever its format and placeholder text are.
    bool operator==(const LocalizeTextKey& other) const;
    size_t GetHashCode() const;

private:
    enum class ParameterOptions { None, KeepFormatPlaceholder };

    void EscapeValues();
    std::string LocalizeKey(ILocalizationManager& manager);
    std::string GetPlaceholderText(ParameterOptions parameterOptions, Localization::Options options,
                                   const std::string& language);
    std::string ReplaceParameters(const std::string& pattern, ParameterOptions parameterOptions,
                                  ILocalizationManager* manager);

    std::string _key;
    std::string _placeholderText;
    bool _needLocalize;
    std::string _format;
    std::vector<LocalizeTextKey> _params;
    bool _hasFormatError = false;
    ILocalizationManager* _localizationManager = nullptr;
};

} // namespace Brindle::Locale
