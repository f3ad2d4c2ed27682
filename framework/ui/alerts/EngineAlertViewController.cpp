/*
 * Fills a dialog's labels, input field and buttons from a view, and passes the answer back to it.
 * Setup is meant for a fresh copy of the template, as it adds buttons without removing earlier
 * ones. A click, or the back key if there is just one button, goes through OnButtonClicked to the
 * view, which runs its callback.
 */
#include "framework/ui/alerts/EngineAlertViewController.h"

#include "framework/extensions/MissingReferenceException.h"
#include "framework/locale/text/TextLabelExtensions.h"
#include "framework/ui/alerts/EngineAlertView.h"
#include "framework/ui/alerts/EngineAlertViewButton.h"

#include "engine/assets/Template.h"

namespace Brindle::Alert {

void EngineAlertViewController::Setup(EngineAlertView& view) {
    SetupLabel(_messageLabel, view.Message());
    SetupLabel(_titleLabel, view.Title());
    if (_titleGround)
        _titleGround->SetActive(!view.Title().empty());
    SetupLabel(_signatureLabel, view.Signature());
    SetupButtons(view.Buttons());
    if (_inputLabel)
        _inputLabel->Object().SetActive(view.Input());
    // Set after the buttons, whose setup can throw, so a failed dialog has no view to answer.
    _alertView = &view;
    Object().KeepAcrossScenes();
}

void EngineAlertViewController::SetupLabel(Text* label, const std::string& text) {
    if (!label)
        return;
    label->Object().SetActive(!text.empty());
    if (!text.empty())
        Locale::TextLabelExtensions::Set(*label, text);
}

void EngineAlertViewController::SetupButtons(const std::vector<std::string>& texts) {
    if (!_buttons)
        throw MissingComponentException("Buttons container widget not set.");
    if (texts.empty())
        throw ArgumentException("No buttons defined.");
    if (!_buttonTemplate)
        throw MissingComponentException("Could not load button template.");
    for (size_t i = 0; i < texts.size(); ++i) {
        // Only the first button is sure to use _buttonTemplate. Of "Yes" and "No", "Yes" gets
        // position 0 and that template, "No" gets position 1 and _otherButtonTemplate, or the
        // first one if there is no other.
        Template& look = i > 0 && _otherButtonTemplate ? *_otherButtonTemplate : *_buttonTemplate;
        if (auto* button = look.Instantiate(_buttons).Get<EngineAlertViewButton>())
            button->Setup(texts[i], static_cast<int>(i), *this);
    }
    _buttons->SetActive(true);
}

std::string EngineAlertViewController::InputText() const {
    // A switched-off field counts as no input, so text left in the template is not returned.
    return _inputLabel && _inputLabel->Object().IsActive() ? _inputLabel->GetText() : std::string();
}

void EngineAlertViewController::OnButtonClicked(int position) {
    if (_alertView)
        _alertView->OnControllerResult(position);
}

/// The back key answers a dialog that has one answer: in the next frame, so that nobody below hears of the same key.
void EngineAlertViewController::OnUpdate() {
    // The exchange stores this frame's key and returns that of the last frame: a press in frame 5
    // sets the flag, and frame 6 answers with position 0 and clears it unless the key is heard
    // again.
    if (std::exchange(_isDismissed, HearsBackKey() && _alertView && _alertView->Buttons().size() == 1))
        OnButtonClicked(0);
}

void EngineAlertViewController::VisitFields(FieldVisitor& fields) {
    fields.Field("title", _titleLabel);
    fields.Field("titleGround", _titleGround);
    fields.Field("message", _messageLabel);
    fields.Field("signature", _signatureLabel);
    fields.Field("input", _inputLabel);
    fields.Required("buttons", _buttons);
    fields.Required("button", _buttonTemplate);
    fields.Field("otherButton", _otherButtonTemplate);
    BaseEngineAlertViewController::VisitFields(fields);
}

} // namespace Brindle::Alert
