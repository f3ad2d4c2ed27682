#include "game/ui/popups/ConfirmationPopupController.h"

#include "game/model/ModelTracking.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/runtime/lifecycle/IRestarter.h"

#include "engine/audio/Audio.h"
#include "engine/graphics/TextLayout.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

using Popup = ConfirmationPopupController;
using QuitPopup = ConfirmationPopupRedQuitButton;

constexpr const char* kQuitTemplate = "ConfirmationPopupRedButton";

LocalizeTextKey KeyOr(const std::string& key, const char* standard) {
    return LocalizeTextKey(key.empty() ? standard : key);
}

LocalizeTextKey Literal(const std::string& text) { return LocalizeTextKey(text, {}, false); }

LocalizeTextKey Filled(const std::string& key, const std::vector<std::string>& parameters) {
    LocalizeTextKey text(key);
    for (const std::string& parameter : parameters)
        text.AddParamText(EscapeMarkup(parameter));
    return text;
}

} // namespace

std::shared_ptr<Engine::Template> Popup::LoadTemplate() { return Resources::Load<Engine::Template>(Template); }

std::shared_ptr<Engine::Template> Popup::LoadAdTemplate() { return Resources::Load<Engine::Template>(AdTemplate); }

void Popup::SpawnPopup(Callback<Popup&> onCreated) { PushPopup<Popup>(Template, std::move(onCreated)); }

void Popup::SpawnAdPopup(Callback<Popup&> onCreated) { PushPopup<Popup>(AdTemplate, std::move(onCreated)); }

void Popup::SpawnNotice(const std::string& titleTid, const std::string& descTid, const std::string& confirmTid) {
    SpawnPopup(
        [=](Popup& popup) { popup.SetTitleAndDescription(titleTid, descTid).SetConfirmationCallback({}, confirmTid); });
}

Popup& Popup::SetTitleAndDescription(const std::string& titleTid, const std::string& descTid,
                                     const std::vector<std::string>& paramsDesc) {
    _closeOnConfirm = true;
    _titleText->SetTextKey(titleTid);
    _descText->SetLocalizedTextKey(Filled(descTid, paramsDesc));
    ShowButtons(1);
    return *this;
}

Popup& Popup::SetTitleAndDescriptionValues(const std::string& titleValue, const std::string& descValue) {
    _closeOnConfirm = true;
    _titleText->SetTextValue(titleValue);
    _descText->SetTextValue(descValue);
    ShowButtons(1);
    return *this;
}

Popup& Popup::SetConfirmationCallback(Callback<> onConfirm, const std::string& confirmTid) {
    _onConfirm = std::move(onConfirm);
    SetConfirmText(KeyOr(confirmTid, StandardOkButton));
    return !_onConfirm && _closeOnConfirm ? HideCloseButton() : *this;
}

Popup& Popup::SetSecondActionConfirmationCallback(Callback<> onConfirm, const std::string& confirmTid) {
    ShowButtons(2);
    _onSecondActionConfirm = std::move(onConfirm);
    _confirmSecondButtonText->SetLocalizedTextKey(KeyOr(confirmTid, StandardCancelButton));
    return !_onSecondActionConfirm && _closeOnConfirm ? HideCloseButton() : *this;
}

Popup& Popup::SetConfirmButtonTextValue(const std::string& confirmText) {
    SetConfirmText(Literal(confirmText));
    if (_confirmCostButton)
        _confirmCostButton->Object().SetActive(false);
    _confirmButton->Object().SetActive(true);
    return *this;
}

Popup& Popup::SetSecondConfirmButtonTextValue(const std::string& confirmText) {
    _confirmSecondButtonText->SetTextValue(confirmText);
    return *this;
}

Popup& Popup::SetCancelCallback(Callback<> onCancel) {
    _onCancel = std::move(onCancel);
    return *this;
}

Popup& Popup::SetCancelTid(const std::string& tid) {
    if (!_closeText)
        return *this;
    _closeText->SetTextKey(tid);
    if (_closeTextButton)
        _closeTextButton->SetActive(!_closeButton || _closeButton->Object().IsActive());
    return *this;
}

Popup& Popup::ShowSpinner(bool show) {
    _spinner->SetActive(show);
    return *this;
}

Popup& Popup::HideCloseButton() {
    if (_closeButton)
        _closeButton->Object().SetActive(false);
    if (_closeTextButton)
        _closeTextButton->SetActive(false);
    return *this;
}

Popup& Popup::SetRedConfirmButton() {
    _confirmButton->Get<Image>()->SetColor(_buttonRed);
    return *this;
}

Popup& Popup::StressSecondButton() {
    const auto swapColors = [](Graphic& first, Graphic& second) {
        const Color strong = first.GetColor();
        first.SetColor(second.GetColor());
        second.SetColor(strong);
    };
    swapColors(*_confirmButtonTextSmall->Object().GetInParents<Image>(),
               *_confirmSecondButtonText->Object().GetInParents<Image>());
    swapColors(*_confirmButtonTextSmall->Get<Text>(), *_confirmSecondButtonText->Get<Text>());
    return *this;
}

Popup& Popup::SetOfflineWithRestartContent(std::string restartSource) {
    const auto restart = [source = std::move(restartSource)] {
        Service<IGameRestartTracker>().TrackGameRestart(source);
        Service<AppEvents::IRestarter>().RestartGame();
    };
    return SetTitleAndDescription(OfflinePopupTitle, OfflinePopupDescription)
        .SetRedConfirmButton()
        .SetConfirmationCallback(restart, OfflinePopupRestartButton);
}

void Popup::ShowButtons(int count) {
    if (_oneButtonContainer)
        _oneButtonContainer->SetActive(count == 1);
    if (_twoButtonContainer)
        _twoButtonContainer->SetActive(count == 2);
}

void Popup::SetConfirmText(const LocalizeTextKey& text) {
    _confirmButtonText->SetLocalizedTextKey(text);
    if (_confirmButtonTextSmall)
        _confirmButtonTextSmall->SetLocalizedTextKey(text);
}

void Popup::Close() { CloseAfter(_onCancel); }

void Popup::ConfirmSecondAction() { CloseAfter(_onSecondActionConfirm); }

void Popup::Confirm() {
    if (_closeOnConfirm)
        return CloseAfter(_onConfirm);
    Audio::Play("btn_close");
    Callback<>{_onConfirm}();
}

bool Popup::HasOneAnswer() const {
    return _closeButton && !_closeButton->Object().IsActive() &&
           !(_twoButtonContainer && _twoButtonContainer->IsActive());
}

void Popup::CloseScreen() {
    if (HasOneAnswer())
        Confirm();
    else
        Service<BackButtonManager>().DefaultCloseScreen();
}

void Popup::CloseAfter(Callback<> action) {
    // The screen stays for some frames yet.
    if (std::exchange(_isClosing, true))
        return;
    Audio::Play("btn_close");
    Guard(action);
    Guard([this] { OnClose.Raise(); });
    PopPopup(*this);
}

void Popup::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("confirmButtonText", _confirmButtonText);
    fields.Field("confirmButtonTextSmall", _confirmButtonTextSmall);
    fields.Field("confirmSecondButtonText", _confirmSecondButtonText);
    fields.Required("titleText", _titleText);
    fields.Required("descText", _descText);
    fields.Field("closeText", _closeText);
    fields.Field("closeTextButton", _closeTextButton);
    fields.Field("oneButtonContainer", _oneButtonContainer);
    fields.Field("twoButtonContainer", _twoButtonContainer);
    fields.Field("closeButton", _closeButton);
    fields.Required("confirmButton", _confirmButton);
    fields.Field("confirmCostButton", _confirmCostButton);
    fields.Field("buttonRed", _buttonRed);
    fields.Field("spinner", _spinner);
    fields.Operation<&Popup::Close>("Close", this);
    fields.Operation<&Popup::Confirm>("Confirm", this);
    fields.Operation<&Popup::ConfirmSecondAction>("ConfirmSecondAction", this);
}

std::shared_ptr<Template> QuitPopup::LoadTemplate() { return Resources::Load<Template>(kQuitTemplate); }

void QuitPopup::SpawnPopup(Callback<QuitPopup&> onCreated) {
    PushPopup<QuitPopup>(kQuitTemplate, std::move(onCreated));
}

QuitPopup& QuitPopup::SetTitleAndDescription(const std::string& titleTid, const std::string& descTid,
                                             const std::vector<std::string>& paramsDesc) {
    _titleText->SetTextKey(titleTid);
    _descText->SetLocalizedTextKey(Filled(descTid, paramsDesc));
    return *this;
}

QuitPopup& QuitPopup::SetConfirmationCallbackAndButton(Callback<> onConfirm, const std::string& confirmTid) {
    _onConfirm = std::move(onConfirm);
    _confirmButtonText->SetLocalizedTextKey(KeyOr(confirmTid, KStandardOkButton));
    return *this;
}

QuitPopup& QuitPopup::SetRejectionCallbackAndButton(Callback<> onReject, const std::string& rejectTid) {
    _onReject = std::move(onReject);
    _rejectButtonText->SetLocalizedTextKey(KeyOr(rejectTid, KStandardRejectButton));
    return *this;
}

void QuitPopup::CloseThen(const Callback<>& action) {
    if (std::exchange(_isClosing, true))
        return;
    Audio::Play("btn_close");
    Guard([this] { OnClose.Raise(); });
    PopPopup(*this);
    action();
}

void QuitPopup::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("confirmButtonText", _confirmButtonText);
    fields.Required("rejectButtonText", _rejectButtonText);
    fields.Required("titleText", _titleText);
    fields.Required("descText", _descText);
    fields.Operation<&QuitPopup::Confirm>("Confirm", this);
    fields.Operation<&QuitPopup::Reject>("Reject", this);
}

} // namespace Lexmoor
