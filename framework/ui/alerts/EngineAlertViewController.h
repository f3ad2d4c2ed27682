/*
 * Declares the controller that maps a view's texts, input and buttons onto the parts of a
 * template. Labels and the input field may be missing, but the button container and the first
 * button's template must be there before Setup.
 */
#pragma once

#include "framework/ui/alerts/BaseEngineAlertViewController.h"

#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/InputField.h"

namespace Engine {
class Template;
}

namespace Brindle::Alert {

/// The usual dialog. Parts that a template leaves out are not shown.
class EngineAlertViewController : public BaseEngineAlertViewController {
public:
    std::string InputText() const override;
    void Setup(EngineAlertView& view) override;
    void OnButtonClicked(int position);

    void OnUpdate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    static void SetupLabel(Text* label, const std::string& text);
    void SetupButtons(const std::vector<std::string>& texts);

    Ref<Text> _titleLabel;
    Ref<SceneObject> _titleGround;
    Ref<Text> _messageLabel;
    Ref<Text> _signatureLabel;
    Ref<InputField> _inputLabel;
    // Parent of the created buttons, switched on once they are all there.
    Ref<SceneObject> _buttons;
    std::shared_ptr<Template> _buttonTemplate;
    std::shared_ptr<Template> _otherButtonTemplate; // for all but the first
    Ref<EngineAlertView> _alertView;
    // Whether the last update heard a back key that the next one has to answer.
    bool _isDismissed = false;
};

} // namespace Brindle::Alert
