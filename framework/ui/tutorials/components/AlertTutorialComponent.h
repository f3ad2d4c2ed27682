/*
 * Declares a component whose texts come from content and whose dialog it owns itself.
 */
#pragma once

#include "framework/ui/tutorials/ITutorialComponent.h"

#include <memory>
#include <string>

namespace Brindle::Alert {
class IAlertView;
}

namespace Brindle::Tutorial {

/// Shows a dialog; completes when it is confirmed.
class AlertTutorialComponent : public TutorialComponent {
public:
    AlertTutorialComponent();
    ~AlertTutorialComponent() override;

    void Start() override;
    void Reset() override;

    void VisitFields(FieldVisitor& fields) override;

private:
    // This text and the next are shown as they stand if nothing sets the fields.
    std::string _alertTitle = "Alert title";
    std::string _alertMessage = "Alert message";
    // Null before Start and after Reset; Start takes a view here as a sign that it has already
    // run.
    std::unique_ptr<Alert::IAlertView> _alertView;
};

} // namespace Brindle::Tutorial
