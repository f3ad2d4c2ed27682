#pragma once

#include "framework/ui/alerts/IAlertView.h"

#include "engine/base/Ref.h"

namespace Engine {
class Template;
}

namespace Brindle::Alert {

class BaseEngineAlertViewController;

/// A dialog drawn by the engine, over everything else.
class EngineAlertView : public EngineObject, public IAlertView {
public:
    explicit EngineAlertView(std::shared_ptr<Template> dialog);
    ~EngineAlertView() override;

    void SetTitle(std::string title) override { _title = std::move(title); }
    void SetMessage(std::string message) override { _message = std::move(message); }
    void SetSignature(std::string signature) override { _signature = std::move(signature); }
    void SetButtons(std::vector<std::string> buttons) override { _buttons = std::move(buttons); }
    void SetInput(bool input) override { _input = input; }
    std::string InputText() const override;
    void Show(std::function<void(int button)> callback) override;

    // For the dialog.
    const std::string& Title() const { return _title; }
    const std::string& Message() const { return _message; }
    const std::string& Signature() const { return _signature; }
    const std::vector<std::string>& Buttons() const { return _buttons; }
    bool Input() const { return _input; }
    void OnControllerResult(int button);

private:
    void Hide();

    std::shared_ptr<Template> _template;
    std::string _title;
    std::string _message;
    std::string _signature;
    std::vector<std::string> _buttons;
    bool _input = false;
    Ref<BaseEngineAlertViewController> _controller;
    std::function<void(int button)> _callback;
};

} // namespace Brindle::Alert
