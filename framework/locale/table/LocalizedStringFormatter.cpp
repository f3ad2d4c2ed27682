/*
 * Turns looked-up texts into what is shown: `Decorate` applies the testers' display options, and
 * `Format` fills placeholders without letting a `FormatException` out.
 */
#include "framework/locale/table/LocalizedStringFormatter.h"

#include "framework/core/utils/Unicode.h"
#include "framework/locale/ILocalizationManager.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <cmath>

namespace Brindle::Locale {

std::string LocalizedStringFormatter::Decorate(const std::string& key, const std::string& text,
                                               Localization::Options options, const std::string& language,
                                               bool isPlaceholder) {
    // Comes before the options, so an empty text stays empty even with `ShowKeys`.
    if (text.empty())
        return {};
    switch (options) {
    case Localization::Options::None:
        return text;
    case Localization::Options::ShowKeys:
        return language + "<" + key + ">";
    case Localization::Options::ShowPlaceholderMarkers:
        return isPlaceholder ? "!" + text + "!" : text;
    case Localization::Options::ShowPadding:
        return Padding(text);
    }
    // Reached only by a value outside the enum, as each option returns above.
    throw ArgumentOutOfRangeException("options");
}

std::string LocalizedStringFormatter::Padding(const std::string& text) {
    const std::u32string characters = ToCodePoints(text);
    // Characters above 0xFFFF take two UTF-16 units and so count twice. Four letters and one emoji
    // are 5 characters but 6 units; 6 * 1.3 = 7.8, rounded up to 8 letters.
    const auto pairs = std::count_if(characters.begin(), characters.end(), [](char32_t c) { return c > 0xFFFF; });
    const auto length = static_cast<float>(characters.size() + static_cast<size_t>(pairs)); // in UTF-16 units
    return std::string(static_cast<size_t>(std::ceil(length * 1.3f)), 'W');
}

std::string LocalizedStringFormatter::Format(const ILocalizationManager* localizationManager, const std::string& text,
                                             bool& formatError, std::span<const FormatValue> params) {
    try {
        const Culture& culture = localizationManager ? localizationManager->ActiveCultureInfo() : Culture::Current();
        std::string formatted = FormatValues(culture, text, params);
        // The flag is written on success too, so it tells about the latest call and doesn't add up
        // over several. Exceptions other than `FormatException` pass through and leave it as it
        // was.
        formatError = false;
        return formatted;
    } catch (const FormatException&) {
        formatError = true;
        return text;
    }
}

} // namespace Brindle::Locale
