#pragma once

// Which language the game speaks:
//
//     if (!co_await _localizationManager->SelectLanguage("de"))         // texts on screen change by themselves
//         co_await _localizationManager->SyncActiveLanguage();          // not on this device yet

#include "framework/core/utils/Culture.h"

#include "engine/base/Event.h"
#include "engine/base/Task.h"

#include <string>
#include <vector>

namespace Brindle::Locale {

class Localization;

class ILocalizationManager {
public:
    virtual ~ILocalizationManager() = default;

    /// The player's choice; empty when they made none.
    virtual const std::string& SelectedLanguage() const = 0;
    /// True when the language shows. False when this device doesn't have its texts, or when the player can't choose.
    virtual Task<bool> SelectLanguage(std::string language, CancellationToken token = {}) = 0;

    virtual const std::string& ActiveLanguage() const = 0;
    /// How the active language writes numbers.
    virtual const Culture& ActiveCultureInfo() const = 0;
    virtual std::vector<std::string> SupportedLanguages() const = 0;

    /// The texts; none in builds without languages.
    virtual Locale::Localization* Localization() const = 0;
    /// Raised whenever the table was filled.
    virtual Event<>& LanguageDataLoaded() = 0;

    /// Fills the table with the texts that are on this device.
    virtual Task<bool> LoadActiveLanguage(CancellationToken token = {}) = 0;
    /// Downloads what is newer. True when the active language is up to date.
    virtual Task<bool> SyncActiveLanguage(CancellationToken token = {}) = 0;
};

} // namespace Brindle::Locale
