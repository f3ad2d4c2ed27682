/*
 * Shows an alert with a single button and completes when the view calls back. The component owns
 * the view from Start to Reset, and needs that Reset before it can show another.
 */
#include "framework/ui/tutorials/components/AlertTutorialComponent.h"

#include "framework/dependency/Service.h"
#include "framework/ui/alerts/IAlertView.h"

#include "engine/base/Exception.h"
#include "engine/base/Fields.h"

namespace Brindle::Tutorial {

// Defined here, where IAlertView is a complete type, as the unique_ptr must be able to delete it.
AlertTutorialComponent::AlertTutorialComponent() = default;
AlertTutorialComponent::~AlertTutorialComponent() = default;

void AlertTutorialComponent::Start() {
    // A second Start while the view exists must not open another alert.
    if (_alertView)
        return;
    auto* factory = FindService<Alert::IAlertViewFactory>();
    if (!factory)
        throw InvalidOperationException("Could not find alert view");
    _alertView = factory->Create("");
    _alertView->SetTitle(_alertTitle);
    _alertView->SetMessage(_alertMessage);
    _alertView->SetButtons({"Ok"});
    _alertView->Show([this](int) { Complete(); });
}

void AlertTutorialComponent::Reset() {
    TutorialComponent::Reset();
    _alertView = nullptr;
}

void AlertTutorialComponent::VisitFields(FieldVisitor& fields) {
    fields.Field("alertTitle", _alertTitle);
    fields.Field("alertMessage", _alertMessage);
}

} // namespace Brindle::Tutorial
