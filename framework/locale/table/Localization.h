#pragma once

// The texts of the active language. There is one table per process; whoever holds it sees another language at once.

#include "framework/core/utils/Format.h"
#include "framework/core/utils/ILocalization.h"

#include "engine/base/Enum.h"
#include "engine/base/Object.h"

#include <map>
#include <span>
#include <string>
#include <vector>

namespace Brindle::ErrorHandling {
class Error;
}

namespace Brindle::Locale {

class Localization : public Object, public ILocalization {
public:
    /// Helps testers to find texts on screen.
    enum class Options { None, ShowKeys, ShowPlaceholderMarkers, ShowPadding };

    /// Decorates every text that is looked up.
    Options FormatOptions = Options::None;
    /// The code of the language that the texts are in; empty while none is loaded.
    std::string Language;
    bool ReportMissingKeys = false;

    std::string Get(const std::string& key, const std::string& defaultString = {}) const override;
    /// `Get`, and whether the table has the key (or keys are shown anyway).
    bool TryGet(const std::string& key, std::string& localizedString, const std::string& defaultString = {}) const;
    /// What the player is told of an error.
    std::string Get(const ErrorHandling::Error& error, const std::string& defaultString = {}) const;

    // The key's text with its placeholders filled. Raise a `FormatException` when they don't fit.
    std::string GetWithParams(const std::string& key, const std::vector<FormatValue>& params) const;
    /// Each of `params` that is a key is replaced by its text.
    std::string GetWithLocalizedParams(const std::string& key, std::vector<std::string>& params) const;

    const std::map<std::string, std::string>& Strings() const { return _strings; }
    bool ContainsKey(const std::string& key) const { return _strings.contains(key); }
    void Set(const std::string& key, std::string value) { _strings.insert_or_assign(key, std::move(value)); }
    void Add(const Localization& other);
    void Clear() { _strings.clear(); }
    /// For logs.
    std::string ToString() const;

    /// The first text that isn't empty.
    static std::string SelectString(std::initializer_list<std::string> texts);

private:
    void ReportMissingKey(const std::string& key) const;

    std::map<std::string, std::string> _strings;
};

ENUM_NAMES(Localization::Options, None, ShowKeys, ShowPlaceholderMarkers, ShowPadding)

} // namespace Brindle::Locale
