/*
 * Passes a progress value to a slider and a message to a text, skipping whichever of them is not
 * assigned.
 */
#include "framework/ui/components/BasicProgressBarController.h"

#include "framework/locale/text/TextLabelExtensions.h"

namespace Brindle::UIComponents {

std::string BasicProgressBarController::Message() const { return UseText && _message ? _message->GetText() : ""; }

void BasicProgressBarController::SetMessage(const std::string& message) {
    if (UseText && _message)
        Locale::TextLabelExtensions::Set(*_message, message);
}

void BasicProgressBarController::SetPercent(float percent) {
    // Handed on unclamped; the range is left to the slider.
    if (_slider)
        _slider->SetValue(percent);
}

void BasicProgressBarController::VisitFields(FieldVisitor& fields) {
    fields.Field("useText", UseText);
    fields.Field("slider", _slider);
    fields.Field("message", _message);
}

} // namespace Brindle::UIComponents
