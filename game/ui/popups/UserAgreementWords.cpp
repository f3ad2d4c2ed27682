/*
 * Asks the player to accept the terms, with an age where the popup has a slider for it, and
 * reports the answer to the delegate. The component plays two parts: as a view of the agreement
 * step, its Init pushes a fresh copy onto the screen stack, hands over delegate, skippability and
 * cancellation, and destroys itself. The copy then waits for accept, close or cancellation. These
 * three share _isAnswered, so that the first one settles the matter and the others do nothing.
 */
#include "game/ui/popups/UserAgreementWords.h"

#include "game/model/config/ConfigModel.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreen.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "platform/OpenUrl.h"

namespace Lexmoor {
namespace {

using Login::UserAgreement::UserAgreementUrls;

constexpr int kMaxAge = 100;

void OpenOnTap(Button& button, std::string (UserAgreementUrls::*page)() const) {
    // The page is kept as a pointer to a member function, so the address is asked for at each tap
    // and not when the popup is created.
    button.clicked.Add([page] {
        Audio::Play("btn_main");
        OpenUrl((Service<UserAgreementUrls>().*page)());
    });
}

} // namespace

std::shared_ptr<Template> BaseUserAgreementViewControllerWords::LoadTemplate() {
    return Resources::Load<Template>("UserAgreementPopup");
}

void UserAgreementViewControllerWords::OnCreate() {
    using Self = UserAgreementViewControllerWords;
    _closeButton->clicked.Add(Bind<&Self::CloseScreen>(this));
    _acceptButton->clicked.Add(Bind<&Self::Accept>(this));
    OpenOnTap(*_privacyPolicyButton, &UserAgreementUrls::PrivacyPolicy);
    OpenOnTap(*_termsOfServiceButton, &UserAgreementUrls::TermsOfService);
    OpenOnTap(*_userAgreementButton, &UserAgreementUrls::UserAgreement);
    if (Service<UserAgreementUrls>().LegalSite.empty()) {
        // The height is read while the links are still active, and the negative value makes the
        // background shorter by just that much.
        MakeRoom(-_pages->GetTransform().Height());
        _pages->SetActive(false);
    }
    if (_ageSlider && _ageSlider->Object().Parent()->IsActive()) {
        MakeRoom(_ageSlider->Object().Parent()->GetTransform().Height());
        _ageSlider->changed.Add(Bind<&Self::UpdateAge>(this));
        // Brings label and accept button in line with the slider's starting position. Without an
        // active slider this is never called: the age stays 0 and the accept button is left as it
        // is.
        UpdateAge(_ageSlider->Value());
    }
    // Being switched off also marks the explanation as not yet added; ShowAdIdentifierExplanation
    // relies on that.
    _adIdentifierText->Object().SetActive(false);
    _backKey.Take(*this);
}

void UserAgreementViewControllerWords::SetSkippable(bool skippable) {
    // CloseScreen checks this same state, so a popup that can't be skipped refuses to close
    // whichever way the call comes.
    _closeButton->SetInteractable(skippable);
    if (skippable)
        _backKey.Release();
    else
        _backKey.Take(*this);
}

void UserAgreementViewControllerWords::Init(const Login::UserAgreement::PopupThemeConfig&) {
    // OnCreate took the back key for this instance; the copy takes and releases its own.
    _backKey.Release();
    UI::Screens().PushAndShow(LoadTemplate(), true,
                              UI::WithComponent<UserAgreementViewControllerWords>(
                                  [delegate = Delegate, skippable = Skippable,
                                   cancelled = Cancellation](UserAgreementViewControllerWords& view) {
                                      view.Delegate = delegate;
                                      view.SetSkippable(skippable);
                                      view.LeaveWhen(cancelled);
                                  }));
    Object().Destroy();
}

void UserAgreementViewControllerWords::ShowAdIdentifierExplanation() {
    const ConfigModel& config = Service<ConfigModel>();
    // An active text means that the words are already there; going on would make the background
    // grow a second time.
    if (_adIdentifierText->Object().IsActive() || !config.GetGlobal<bool>("idfa_gdpr_extra_info_active"))
        return;
    _adIdentifierText->Object().SetActive(true);
    _adIdentifierText->SetTextKey(config.GetGlobal<std::string>("idfa_gdpr_extra_info_key"));
    _mainText->SetTextKey(config.GetGlobal<std::string>("idfa_gdpr_main_info_key"));
    MakeRoom(_adIdentifierText->GetTransform().Height());
}

/// The buttons hang on the lower edge and move by themselves.
void UserAgreementViewControllerWords::MakeRoom(float height) {
    Transform& background = _background->GetTransform();
    background.SetHeight(background.Height() + height);
}

void UserAgreementViewControllerWords::UpdateAge(float share) {
    // The fraction is cut off: a share of 0.259 gives 25, and 0.999 gives 99, so "100+" appears
    // only at the very end. Anything below 0.01 gives 0, which keeps the accept button disabled.
    _age = static_cast<int>(share * kMaxAge);
    _yearsOld->SetLocalizedTextKey(Locale::LocalizeTextKey("legal_terms.years_old", "{0} Years Old")
                                       .AddParamText(_age == kMaxAge ? "100+" : std::to_string(_age)));
    _acceptButton->SetInteractable(_age != 0);
}

void UserAgreementViewControllerWords::Accept() {
    if (std::exchange(_isAnswered, true))
        return;
    Audio::Play("btn_main");
    Leave();
    if (Delegate)
        Delegate->OnResult(true, _age);
    AcceptUserAgreementCallback(_age, [](bool) {});
}

void UserAgreementViewControllerWords::CloseScreen() {
    // The button is checked first. The other way round, a refused close would count as the answer
    // and block a later Accept.
    if (!_closeButton->Interactable() || std::exchange(_isAnswered, true))
        return;
    Audio::Play("btn_close");
    Leave();
    if (Delegate)
        Delegate->OnResult(false, _age);
}

void UserAgreementViewControllerWords::LeaveWhen(const CancellationToken& cancelled) {
    _cancellation = cancelled.Register([this] {
        // Cancellation takes the popup away without a word to the delegate, and does nothing once
        // the player has answered.
        if (!std::exchange(_isAnswered, true))
            Leave();
    });
}

void UserAgreementViewControllerWords::Leave() { UI::Screens().Hide(Get<UI::UIScreen>(), true, true); }

void UserAgreementViewControllerWords::VisitFields(FieldVisitor& fields) {
    fields.Field("closeButton", _closeButton);
    fields.Field("acceptButton", _acceptButton);
    fields.Field("privacyPolicyButton", _privacyPolicyButton);
    fields.Field("termsOfServiceButton", _termsOfServiceButton);
    fields.Field("userAgreementButton", _userAgreementButton);
    fields.Field("ageSlider", _ageSlider);
    fields.Field("yearsOld", _yearsOld);
    fields.Field("mainText", _mainText);
    fields.Field("adIdentifierText", _adIdentifierText);
    fields.Field("background", _background);
    fields.Required("pages", _pages);
}

} // namespace Lexmoor
