/*
 * Declares one button of a dialog, which knows its position among the answers and the controller
 * to tell.
 */
#pragma once

#include "framework/locale/text/LocalizedTextMesh.h"

#include "engine/ui/controls/Button.h"

namespace Brindle::Alert {

class EngineAlertViewController;

class EngineAlertViewButton : public Component {
public:
    void Setup(const std::string& text, int position, EngineAlertViewController& controller);

    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Locale::LocalizedTextMesh> _label;
    Ref<Button> _button;
    // Counts from 0 in the order of the view's texts.
    int _position = 0;
    Ref<EngineAlertViewController> _controller;
};

} // namespace Brindle::Alert
