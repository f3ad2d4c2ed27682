/*
 * Opens, fills and closes two kinds of confirmation popup. Spawning pushes a template and hands
 * the popup to a callback, which chains the setters. In `ConfirmationPopupController` the title
 * and description come first, because they go back to one button and to closing on confirmation,
 * which later setters rely on. A press on a button leads to `CloseAfter` or `CloseThen`, where
 * `_isClosing` lets only the first through. With `_closeOnConfirm` off, confirming runs its action
 * and leaves the popup open.
 */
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

constexpr const char* kQuitTemplate = "ConfirmationPopupRedButton";

// An empty key stands for the standard label, so callers can leave theirs out.
LocalizeTextKey KeyOr(const std::string& key, const char* standard) {
    return LocalizeTextKey(key.empty() ? standard : key);
}

// Lets finished text take the same way through `SetConfirmText` as a key.
LocalizeTextKey Literal(const std::string& text) { return LocalizeTextKey(text, {}, false); }

// Only the parameters are escaped: a tag inside a value shows as plain characters, while the text
// behind the key is left as it is.
LocalizeTextKey Filled(const std::string& key, const std::vector<std::string>& parameters) {
    LocalizeTextKey text(key);
    for (const std::string& parameter : parameters)
        text.AddParamText(EscapeMarkup(parameter));
    return text;
}

} // namespace

std::shared_ptr<Template> ConfirmationPopupController::LoadTemplate() {
    return Resources::Require<Template>(kTemplate);
}

std::shared_ptr<Template> ConfirmationPopupController::LoadAdTemplate() {
    return Resources::Require<Template>(kAdTemplate);
}

void ConfirmationPopupController::SpawnPopup(Callback<ConfirmationPopupController&> onCreated) {
    PushPopup<ConfirmationPopupController>(LoadTemplate(), std::move(onCreated));
}

void ConfirmationPopupController::SpawnAdPopup(Callback<ConfirmationPopupController&> onCreated) {
    PushPopup<ConfirmationPopupController>(LoadAdTemplate(), std::move(onCreated));
}

void ConfirmationPopupController::SpawnNotice(const std::string& titleTid, const std::string& descTid,
                                              const std::string& confirmTid) {
    // The texts are captured as copies, because the popup may be created after this call has
    // returned. The empty callback also hides the close button, which leaves the notice a single
    // answer.
    SpawnPopup([=](ConfirmationPopupController& popup) {
        popup.SetTitleAndDescription(titleTid, descTid).SetConfirmationCallback({}, confirmTid).StayUntilAnswered();
    });
}

ConfirmationPopupController&
ConfirmationPopupController::SetTitleAndDescription(const std::string& titleTid, const std::string& descTid,
                                                    const std::vector<std::string>& paramsDesc) {
    // Must be set before `SetConfirmationCallback`, which reads it to decide about the close
    // button.
    _closeOnConfirm = true;
    _titleText->SetTextKey(titleTid);
    _descText->SetLocalizedTextKey(Filled(descTid, paramsDesc));
    // Goes back to the single button, so a second action has to be set after this call.
    ShowButtons(1);
    return *this;
}

ConfirmationPopupController& ConfirmationPopupController::SetTitleAndDescriptionValues(const std::string& titleValue,
                                                                                       const std::string& descValue) {
    // Resets the same state as the variant with keys, so the other setters can follow either one.
    _closeOnConfirm = true;
    _titleText->SetTextValue(titleValue);
    _descText->SetTextValue(descValue);
    ShowButtons(1);
    return *this;
}

ConfirmationPopupController& ConfirmationPopupController::SetConfirmationCallback(Callback<> onConfirm,
                                                                                  const std::string& confirmTid) {
    _onConfirm = std::move(onConfirm);
    SetConfirmText(KeyOr(confirmTid, StandardOkButton));
    // Confirming without an action merely closes, so a close button beside it is not needed. If
    // confirming doesn't close, the button stays, or there would be no way out.
    return !_onConfirm && _closeOnConfirm ? HideCloseButton() : *this;
}

ConfirmationPopupController&
ConfirmationPopupController::SetSecondActionConfirmationCallback(Callback<> onConfirm, const std::string& confirmTid) {
    // Switches to the container with two buttons, undoing the choice that the title's setter made.
    ShowButtons(2);
    _onSecondActionConfirm = std::move(onConfirm);
    _confirmSecondButtonText->SetLocalizedTextKey(KeyOr(confirmTid, StandardCancelButton));
    // A second button without an action already serves to decline. It runs its own callback, never
    // `_onCancel`.
    return !_onSecondActionConfirm && _closeOnConfirm ? HideCloseButton() : *this;
}

ConfirmationPopupController& ConfirmationPopupController::SetConfirmButtonTextValue(const std::string& confirmText) {
    SetConfirmText(Literal(confirmText));
    // A template may offer a button with a cost in place of the plain one. Text given here belongs
    // to the plain one, so that is switched on.
    if (_confirmCostButton)
        _confirmCostButton->Object().SetActive(false);
    _confirmButton->Object().SetActive(true);
    return *this;
}

ConfirmationPopupController&
ConfirmationPopupController::SetSecondConfirmButtonTextValue(const std::string& confirmText) {
    _confirmSecondButtonText->SetTextValue(confirmText);
    return *this;
}

ConfirmationPopupController& ConfirmationPopupController::SetCancelCallback(Callback<> onCancel) {
    _onCancel = std::move(onCancel);
    return *this;
}

ConfirmationPopupController& ConfirmationPopupController::SetCancelTid(const std::string& tid) {
    // Templates without a close text ignore the call.
    if (!_closeText)
        return *this;
    _closeText->SetTextKey(tid);
    // The button with text follows the close button: after `HideCloseButton` it stays hidden.
    // Where the template has no close button, it is shown.
    if (_closeTextButton)
        _closeTextButton->SetActive(!_closeButton || _closeButton->Object().IsActive());
    return *this;
}

// For templates that have a spinner; the field is optional.
ConfirmationPopupController& ConfirmationPopupController::ShowSpinner(bool show) {
    _spinner->SetActive(show);
    return *this;
}

ConfirmationPopupController& ConfirmationPopupController::HideCloseButton() {
    if (_closeButton)
        _closeButton->Object().SetActive(false);
    if (_closeTextButton)
        _closeTextButton->SetActive(false);
    return *this;
}

ConfirmationPopupController& ConfirmationPopupController::SetRedConfirmButton() {
    _confirmButton->Get<Image>()->SetColor(_buttonRed);
    return *this;
}

ConfirmationPopupController& ConfirmationPopupController::StayUntilAnswered() {
    _mustBeAnswered = true;
    return *this;
}

// Swaps the colours of the two buttons and of their labels, but not their places or actions. A
// second call swaps them back. The template needs the small confirm label and the second one, each
// below an image.
ConfirmationPopupController& ConfirmationPopupController::StressSecondButton() {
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

ConfirmationPopupController& ConfirmationPopupController::SetOfflineWithRestartContent(std::string restartSource) {
    // The callback owns the source, since it runs only when the player confirms, long after this
    // call.
    const auto restart = [source = std::move(restartSource)] {
        // Tracked first, while the game that is about to restart still runs.
        Service<IGameRestartTracker>().TrackGameRestart(source);
        Service<AppEvents::IRestarter>().RestartGame();
    };
    // The title's setter leads, as it resets the buttons. The restart is a real action, so setting
    // it doesn't hide the close button.
    return SetTitleAndDescription(OfflinePopupTitle, OfflinePopupDescription)
        .SetRedConfirmButton()
        .SetConfirmationCallback(restart, OfflinePopupRestartButton);
}

// Just one container shows at a time, and a count other than 1 or 2 hides both. A template may
// lack either.
void ConfirmationPopupController::ShowButtons(int count) {
    if (_oneButtonContainer)
        _oneButtonContainer->SetActive(count == 1);
    if (_twoButtonContainer)
        _twoButtonContainer->SetActive(count == 2);
}

// Both labels get the text, so it is right whichever of them the template shows.
void ConfirmationPopupController::SetConfirmText(const LocalizeTextKey& text) {
    _confirmButtonText->SetLocalizedTextKey(text);
    if (_confirmButtonTextSmall)
        _confirmButtonTextSmall->SetLocalizedTextKey(text);
}

void ConfirmationPopupController::Close() { CloseAfter(_onCancel); }

void ConfirmationPopupController::ConfirmSecondAction() { CloseAfter(_onSecondActionConfirm); }

void ConfirmationPopupController::Confirm() {
    if (_closeOnConfirm)
        return CloseAfter(_onConfirm);
    Audio::Play("btn_close");
    // Runs a copy, as the action may set a new callback on this popup meanwhile. `_isClosing`
    // plays no part on this path, so each press runs the action again.
    Callback<>{_onConfirm}();
}

// True when the close button is there but hidden and the pair of buttons isn't shown. A template
// without a close button gives false.
bool ConfirmationPopupController::HasOneAnswer() const {
    return _closeButton && !_closeButton->Object().IsActive() &&
           !(_twoButtonContainer && _twoButtonContainer->IsActive());
}

// With a single answer left, closing the screen gives that answer, so `_onConfirm` isn't passed
// over. Otherwise the manager's default applies.
void ConfirmationPopupController::CloseScreen() {
    if (HasOneAnswer())
        Confirm();
    else
        Service<BackButtonManager>().DefaultCloseScreen();
}

// Takes the action by value, so replacing the stored callback while it runs does no harm. A second
// press, or closing after confirming, finds `_isClosing` set and returns, so one action runs at
// most.
void ConfirmationPopupController::CloseAfter(Callback<> action) {
    // The screen stays for some frames yet.
    if (std::exchange(_isClosing, true))
        return;
    Audio::Play("btn_close");
    // The action goes first, then `OnClose`, then the pop: the popup is still in place while its
    // action works. `CloseThen` below does it the other way round.
    Guard(action);
    Guard([this] { OnClose.Raise(); });
    PopPopup(*this);
}

void ConfirmationPopupController::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    // A field is found by its string, not by the member's name: members can be renamed freely,
    // while the strings have to match the templates.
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
    fields.Operation<&ConfirmationPopupController::Close>("Close", this);
    fields.Operation<&ConfirmationPopupController::Confirm>("Confirm", this);
    fields.Operation<&ConfirmationPopupController::ConfirmSecondAction>("ConfirmSecondAction", this);
}

std::shared_ptr<Template> ConfirmationPopupRedQuitButton::LoadTemplate() {
    return Resources::Require<Template>(kQuitTemplate);
}

void ConfirmationPopupRedQuitButton::SpawnPopup(Callback<ConfirmationPopupRedQuitButton&> onCreated) {
    PushPopup<ConfirmationPopupRedQuitButton>(LoadTemplate(), std::move(onCreated));
}

// There are no containers to reset here, so the setters of this popup can be chained in any order.
ConfirmationPopupRedQuitButton&
ConfirmationPopupRedQuitButton::SetTitleAndDescription(const std::string& titleTid, const std::string& descTid,
                                                       const std::vector<std::string>& paramsDesc) {
    _titleText->SetTextKey(titleTid);
    _descText->SetLocalizedTextKey(Filled(descTid, paramsDesc));
    return *this;
}

ConfirmationPopupRedQuitButton&
ConfirmationPopupRedQuitButton::SetConfirmationCallbackAndButton(Callback<> onConfirm, const std::string& confirmTid) {
    _onConfirm = std::move(onConfirm);
    _confirmButtonText->SetLocalizedTextKey(KeyOr(confirmTid, KStandardOkButton));
    return *this;
}

ConfirmationPopupRedQuitButton&
ConfirmationPopupRedQuitButton::SetRejectionCallbackAndButton(Callback<> onReject, const std::string& rejectTid) {
    _onReject = std::move(onReject);
    _rejectButtonText->SetLocalizedTextKey(KeyOr(rejectTid, KStandardRejectButton));
    return *this;
}

// The popup is popped before the action runs, so a popup that the action opens comes after this
// one has been taken off. Presses after the first do nothing.
void ConfirmationPopupRedQuitButton::CloseThen(const Callback<>& action) {
    if (std::exchange(_isClosing, true))
        return;
    Audio::Play("btn_close");
    Guard([this] { OnClose.Raise(); });
    PopPopup(*this);
    action();
}

void ConfirmationPopupRedQuitButton::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("confirmButtonText", _confirmButtonText);
    fields.Required("rejectButtonText", _rejectButtonText);
    fields.Required("titleText", _titleText);
    fields.Required("descText", _descText);
    fields.Operation<&ConfirmationPopupRedQuitButton::Confirm>("Confirm", this);
    fields.Operation<&ConfirmationPopupRedQuitButton::Reject>("Reject", this);
}

} // namespace Lexmoor
