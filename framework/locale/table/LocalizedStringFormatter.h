#pragma once

#include "framework/locale/table/Localization.h"

#include <span>
#include <string>

namespace Brindle::Locale {

class ILocalizationManager;

class LocalizedStringFormatter {
public:
    /// `isPlaceholder` marks a default text that stands for a missing translation.
    static std::string Decorate(const std::string& key, const std::string& text, Localization::Options options,
                                const std::string& language, bool isPlaceholder);

    /// As many letters as a longer language may need for the text.
    static std::string Padding(const std::string& text);

    /// Fills the placeholders by the conventions of the active language. A text that they don't fit stays as it is and
    /// sets `formatError`.
    static std::string Format(const ILocalizationManager* localizationManager, const std::string& text,
                              bool& formatError, std::span<const FormatValue> params);
};

} // namespace Brindle::Locale
