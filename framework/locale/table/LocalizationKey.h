#pragma once

#include "framework/core/utils/ILocalization.h"

#include <functional>
#include <string>
#include <utility>

namespace Brindle::Locale {

/// Names a text. In templates and data assets it is written as plain text.
struct LocalizationKey {
    std::string Key;

    LocalizationKey() = default;
    explicit LocalizationKey(std::string key) : Key(std::move(key)) {}

    bool IsEmpty() const { return Key.empty(); }
    bool operator==(const LocalizationKey&) const = default;

    std::string& SavedValue() { return Key; }
    void AfterRead() const;

    /// Asked about every key that a file names; raises an exception for a wrong one. For the check of all content.
    using Check = std::function<void(const std::string& key)>;
    static void CheckWith(Check check);
};

class ILocalizationExtensions {
public:
    static std::string Get(const ILocalization& localization, const LocalizedStringData& data) {
        return localization.Get(data.Key, data.DefaultText);
    }
    static std::string Get(const ILocalization& localization, const LocalizationKey& localizationKey,
                           const std::string& defaultString = {}) {
        return localization.Get(localizationKey.Key, defaultString);
    }
};

} // namespace Brindle::Locale
