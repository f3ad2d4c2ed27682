/*
 * Shows the text of one answer and reports its position to the dialog's controller when clicked.
 */
#include "framework/ui/alerts/EngineAlertViewButton.h"

#include "framework/ui/alerts/EngineAlertViewController.h"

#include "engine/base/Fields.h"

namespace Brindle::Alert {

void EngineAlertViewButton::Setup(const std::string& text, int position, EngineAlertViewController& controller) {
    if (_label)
        _label->SetTextValue(text);
    _position = position;
    _controller = &controller;
}

void EngineAlertViewButton::OnStart() {
    if (_button)
        _button->clicked.Add([this] {
            // Read at click time, so Setup may run before or after OnStart; until it has run, a
            // click does nothing.
            if (_controller)
                _controller->OnButtonClicked(_position);
        });
}

void EngineAlertViewButton::VisitFields(FieldVisitor& fields) {
    fields.Required("label", _label);
    fields.Required("button", _button);
}

} // namespace Brindle::Alert
