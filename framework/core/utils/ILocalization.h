#pragma once

#include "framework/Forward.h"

#include <string>

namespace Brindle::Locale {

/// Gives the texts of the active language.
class ILocalization {
public:
    virtual ~ILocalization() = default;

    /// The key's text; without one the default, and without a default the key itself.
    virtual std::string Get(const std::string& key, const std::string& defaultString = {}) const = 0;
};

/// A key with the text to show where no translation exists.
struct LocalizedStringData {
    std::string Key;
    std::string DefaultText;
};

} // namespace Brindle::Locale
