#pragma once

#include "framework/core/utils/ILocalization.h"

#include <string>
#include <utility>

namespace Brindle::Locale {

/// Names a text. Saved fields of this type are written as plain text; the check of all texts finds them.
struct LocalizationKey {
    std::string key;

    LocalizationKey() = default;
    explicit LocalizationKey(std::string key) : key(std::move(key)) {}

    bool IsEmpty() const { return key.empty(); }
    bool operator==(const LocalizationKey&) const = default;

    std::string& SavedValue() { return key; }
};

class ILocalizationExtensions {
public:
    static std::string Get(const ILocalization& localization, const LocalizedStringData& data) {
        return localization.Get(data.key, data.defaultText);
    }
    static std::string Get(const ILocalization& localization, const LocalizationKey& localizationKey,
                           const std::string& defaultString = {}) {
        return localization.Get(localizationKey.key, defaultString);
    }
};

} // namespace Brindle::Locale
