#pragma once

#include "framework/locale/text/LocalizeTextKey.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

namespace Brindle::Locale {

/// Shows a text in the active language, and again whenever that changes. What is shown comes from the template or,
/// since somebody set it, from code.
class LocalizedTextBase : public Component {
public:
    virtual std::string Text() const = 0;
    virtual void SetText(const std::string& text) = 0;

    // What to show from now on.
    void SetTextKey(const std::string& key, const std::string& defaultValue = {}, const std::string& format = {});
    void SetLocalizedTextKey(LocalizeTextKey key);
    void SetLocalizedStringData(const LocalizedStringData& data, const std::string& format = {});
    void SetLocalizationKey(const LocalizationKey& localizationKey, const std::string& defaultString = {},
                            const std::string& format = {});
    void SetTextValue(const FormatValue& value, const std::string& format = {});
    const LocalizeTextKey& GetLocalizedTextKey();

    // What the template says.
    const std::string& Key() const { return _key.Key; }
    const std::string& Placeholder() const { return _placeholderText; }
    bool HasParameters() const { return !_parameters.empty(); }

    bool HasFormatError() const { return _localizeTextKey.HasFormatError(); }

    ILocalizationManager* LocalizationManager() const { return _localizationManager; }
    /// Shows the texts of another manager; none detaches the component from all.
    void SetLocalizationManager(ILocalizationManager* localizationManager);

    /// Shows the text again. Without a manager the installed one counts.
    void LocalizeText();
    void LocalizeText(ILocalizationManager* localizationManager);
    /// Shows what the template says without any translation.
    void ResetPlaceholder();

    void OnCreate() override;
    void OnStart() override { LocalizeText(); }
    void OnDestroy() override { SetLocalizationManager(nullptr); }
    void VisitFields(FieldVisitor& fields) override;

private:
    void InitLocalizedKey();

    LocalizationKey _key;
    std::string _placeholderText;
    std::vector<LocalizationKey> _parameters;
    std::vector<std::string> _parametersPlaceholders;

    LocalizeTextKey _localizeTextKey;
    bool _initialized = false;
    ILocalizationManager* _localizationManager = nullptr;
    Subscription _languageDataLoaded;
};

} // namespace Brindle::Locale
