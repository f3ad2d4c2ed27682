/*
 * Fills the agreement popups with the theme, the localized description and its links, and in the
 * confirmation popup also with the age slider and the buttons. OnCreate calls the virtual Setup,
 * so the confirmation popup wires its controls first and then lets the base class write the
 * description. Slider changes run through UpdateAge into _age, and Answer hands that number to the
 * delegate together with the player's choice.
 */
#include "framework/login/services/legal/UserAgreementViews.h"

#include "framework/core/utils/Format.h"
#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/table/Localization.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/base/ColorText.h"
#include "engine/base/Fields.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"

namespace Brindle::Login::UserAgreement {

using Locale::LocalizeTextKey;
using Locale::TextLabelExtensions;

// The strings are the names under which the values are visited; renaming a member leaves them as
// they are, but changing a string changes the name that data has to use.
void PopupThemeConfig::VisitFields(FieldVisitor& fields) {
    fields.Field("companyLogo", CompanyLogo);
    fields.Field("logoBackgroundColor", LogoBackgroundColor);
    fields.Field("popupBackground", PopupBackground);
    fields.Field("popupAccentColor", PopupAccentColor);
}

void UserAgreementViewController::Init(const PopupThemeConfig& theme) {
    // Both sides are optional: without a sprite in the theme the image keeps the one it already
    // has.
    if (_popupBackground && theme.PopupBackground)
        _popupBackground->SetSprite(theme.PopupBackground);
    if (_companyLogo && theme.CompanyLogo)
        _companyLogo->SetSprite(theme.CompanyLogo);
    // A colour has no empty value, so the theme's colour is applied whenever the image exists.
    if (_logoBackground)
        _logoBackground->SetColor(theme.LogoBackgroundColor);
}

void UserAgreementViewController::Setup() {
    if (!_description)
        return;
    // Without a bound service the sites are empty and so is each page, which leaves only the
    // addresses that the localization provides.
    const UserAgreementUrls* bound = FindService<UserAgreementUrls>();
    const UserAgreementUrls urls = bound ? *bound : UserAgreementUrls();
    LocalizeTextKey text(_descriptionKey.Key, _description->GetText());
    // Each call adds exactly two parameters, the opening and the closing markup. An empty address
    // adds two empty strings instead of none, so the numbers of the later placeholders don't shift
    // and the words between them stay as plain text.
    const auto addLink = [&](const Locale::LocalizationKey& key, const std::string& page) {
        const std::string address = Localize(key, page);
        const bool isLink = !address.empty();
        text.AddParamText(isLink ? "<color=" + ColorText(_red.WithAlpha(1)) + "><u><link=\"" + address + "\">" : "");
        text.AddParamText(isLink ? "</link></u></color>" : "");
    };
    // The order fixes the placeholders in the translated text: {0} and {1} enclose the user
    // agreement, {2} and {3} the terms of service, {4} and {5} the privacy policy, {6} and {7} the
    // ad partners.
    addLink(_eulaUrlKey, urls.UserAgreement());
    addLink(_tosUrlKey, urls.TermsOfService());
    addLink(_privacyUrlKey, urls.PrivacyPolicy());
    addLink(_partnersUrlKey, urls.AdPartners());
    TextLabelExtensions::Set(*_description, text.Localize());
}

std::string UserAgreementViewController::Localize(const Locale::LocalizationKey& key, const std::string& otherwise) {
    const auto* languages = FindService<Locale::ILocalizationManager>();
    const Locale::Localization* texts = languages ? languages->Localization() : nullptr;
    // A key that exists wins even with an empty text, so a language can switch a link off that
    // way.
    return texts && texts->ContainsKey(key.Key) ? texts->Get(key.Key) : otherwise;
}

void UserAgreementViewController::VisitFields(FieldVisitor& fields) {
    BaseUserAgreementViewController::VisitFields(fields);
    fields.Field("green", _green);
    fields.Field("red", _red);
    fields.Field("description", _description);
    fields.Field("companyLogo", _companyLogo);
    fields.Field("logoBackground", _logoBackground);
    fields.Field("popupBackground", _popupBackground);
    fields.Field("descriptionKey", _descriptionKey);
    fields.Field("userAgeKey", _userAgeKey);
    fields.Field("eulaUrlKey", _eulaUrlKey);
    fields.Field("tosUrlKey", _tosUrlKey);
    fields.Field("privacyUrlKey", _privacyUrlKey);
    fields.Field("partnersUrlKey", _partnersUrlKey);
}

// Reads Skippable to show or hide the close button, so Skippable has to be set before this call.
void UserAgreementConfirmationViewController::Init(const PopupThemeConfig& theme) {
    UserAgreementViewController::Init(theme);
    if (_slider && _slider->TargetGraphic())
        _slider->TargetGraphic()->SetColor(theme.PopupAccentColor);
    if (_closeButton)
        _closeButton->Object().SetActive(Skippable);
}

// The confirm button is required, while the close button and the slider may be missing. Without a
// slider UpdateAge isn't called from here, and the answer carries age 0.
void UserAgreementConfirmationViewController::Setup() {
    _confirmButton->clicked.Add(Bind(this, [this] { Answer(true); }));
    if (_closeButton)
        _closeButton->clicked.Add(Bind(this, [this] { Answer(false); }));
    if (_slider) {
        _slider->changed.Add(Bind<&UserAgreementConfirmationViewController::UpdateAge>(this));
        // Called once by hand, so the label and the confirm button match the slider before its
        // first change.
        UpdateAge(_slider->Value());
    }
    UserAgreementViewController::Setup();
}

// Runs after Setup has attached UpdateAge, so the default age takes the same path as a move by the
// player.
void UserAgreementConfirmationViewController::OnStart() {
    if (_slider)
        _slider->SetValue(static_cast<float>(DefaultAge));
}

void UserAgreementConfirmationViewController::UpdateAge(float value) {
    // The fraction is cut off: 17.9 gives 17, and 0.9 gives 0, which keeps the confirm button
    // disabled.
    _age = static_cast<int>(value);
    _confirmButton->SetInteractable(_age > 0);
    // Only the label is capped; at 100 it reads "100+" while _age stays 100.
    const std::string age = _age >= MaxAge ? "100+" : std::to_string(_age);
    LocalizeTextKey text(_userAgeKey.Key, "I am {0} years old");
    text.AddParamText(Format("<color={0}>{1}</color>", ColorText((_age == 0 ? _red : _green).WithAlpha(1)), age));
    TextLabelExtensions::Set(*_yearsOld, text.Localize());
}

void UserAgreementConfirmationViewController::Answer(bool accepted) {
    // A second tap while the popup is going away has no effect.
    if (IsDying())
        return;
    Remove();
    // Taking the delegate out of the member means it is told at most once, and the local pointer
    // keeps it alive during OnResult.
    if (const auto delegate = std::exchange(Delegate, nullptr))
        delegate->OnResult(accepted, _age);
}

void UserAgreementConfirmationViewController::VisitFields(FieldVisitor& fields) {
    UserAgreementViewController::VisitFields(fields);
    fields.Field("yearsOld", _yearsOld);
    fields.Field("slider", _slider);
    fields.Field("confirmButton", _confirmButton);
    fields.Field("closeButton", _closeButton);
}

} // namespace Brindle::Login::UserAgreement
