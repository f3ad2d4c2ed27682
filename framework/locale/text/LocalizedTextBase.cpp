/*
 * Keeps the text shown by a component in step with the active language. Its text key is built once
 * from the template's fields, unless code sets another first, and `_initialized` records that one
 * is in place. The setters build a `LocalizeTextKey` and end in `SetLocalizedTextKey`. A call from
 * there, from start or from a language change goes through `LocalizeText`, which hands the
 * translated, unescaped string to the derived class's `SetText`.
 */
#include "framework/locale/text/LocalizedTextBase.h"

#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"

#include "engine/base/Fields.h"

namespace Brindle::Locale {
namespace {

bool HasText(const LocalizeTextKey& key) { return !key.IsEmpty() || !key.IsPlaceholderTextEmpty(); }

} // namespace

void LocalizedTextBase::SetTextKey(const std::string& key, const std::string& defaultValue, const std::string& format) {
    SetLocalizedTextKey(LocalizeTextKey(key, defaultValue, true, format));
}

void LocalizedTextBase::SetLocalizedStringData(const LocalizedStringData& data, const std::string& format) {
    SetTextKey(data.Key, data.DefaultText, format);
}

void LocalizedTextBase::SetLocalizationKey(const LocalizationKey& localizationKey, const std::string& defaultString,
                                           const std::string& format) {
    SetTextKey(localizationKey.Key, defaultString, format);
}

void LocalizedTextBase::SetTextValue(const FormatValue& value, const std::string& format) {
    // The value, written in the current culture, takes the place of the key, and `false` keeps it
    // from being looked up as one.
    SetLocalizedTextKey(LocalizeTextKey(value.ToString({}, Culture::Current()), {}, false, format));
}

void LocalizedTextBase::SetLocalizedTextKey(LocalizeTextKey key) {
    _localizeTextKey = std::move(key);
    // Set before the text is shown, or `LocalizeText` would rebuild the key from the template and
    // lose this one.
    _initialized = true;
    if (HasText(_localizeTextKey))
        LocalizeText();
    else
        SetText({});
}

const LocalizeTextKey& LocalizedTextBase::GetLocalizedTextKey() {
    InitLocalizedKey();
    return _localizeTextKey;
}

void LocalizedTextBase::InitLocalizedKey() {
    if (std::exchange(_initialized, true))
        return;
    _localizeTextKey = LocalizeTextKey(_key.Key, _placeholderText);
    // Placeholders pair with parameters by index. With three parameters and one placeholder, the
    // second and third get an empty string.
    for (size_t i = 0; i < _parameters.size(); ++i)
        _localizeTextKey.AddParam(_parameters[i].Key,
                                  i < _parametersPlaceholders.size() ? _parametersPlaceholders[i] : std::string());
}

void LocalizedTextBase::SetLocalizationManager(ILocalizationManager* localizationManager) {
    _localizationManager = localizationManager;
    // The old subscription goes first, so only one manager can trigger this component. As the
    // callback holds `this`, passing null in `OnDestroy` also ends the calls before the object is
    // gone.
    _languageDataLoaded.Reset();
    if (localizationManager)
        _languageDataLoaded = localizationManager->LanguageDataLoaded().Subscribe([this] { LocalizeText(); });
}

void LocalizedTextBase::LocalizeText() {
    if (!_localizationManager)
        SetLocalizationManager(FindService<ILocalizationManager>());
    InitLocalizedKey();
    if (HasText(_localizeTextKey)) // else somebody fills the label himself
        LocalizeText(_localizationManager);
}

void LocalizedTextBase::LocalizeText(ILocalizationManager* localizationManager) {
    SetText(_localizeTextKey.LocalizeUnescaped(localizationManager));
}

void LocalizedTextBase::ResetPlaceholder() {
    // Clearing the flag makes the next line rebuild the key from the template, which drops a key
    // set from code.
    _initialized = false;
    InitLocalizedKey();
    LocalizeText(nullptr);
}

void LocalizedTextBase::OnCreate() { InitLocalizedKey(); }

void LocalizedTextBase::VisitFields(FieldVisitor& fields) {
    fields.Field("key", _key);
    fields.Field("placeholder", _placeholderText);
    fields.Field("parameters", _parameters);
    fields.Field("parameterPlaceholders", _parametersPlaceholders);
    Component::VisitFields(fields);
}

} // namespace Brindle::Locale
