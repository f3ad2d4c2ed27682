#pragma once

#include "framework/core/utils/ILocalization.h"

#include "engine/base/Object.h"

namespace Brindle::Locale {

/// Stands in where no languages are installed: everybody gets their default texts.
class EmptyLocalization : public Object, public ILocalization {
public:
    std::string Get(const std::string& key, const std::string& defaultString = {}) const override {
        return defaultString.empty() ? key : defaultString;
    }
};

} // namespace Brindle::Locale
