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

    std::string InputText() const override;
    void Show(std::function<void(int button)> callback) override;
    void Hide() override;

    /// For the dialog.
    void OnControllerResult(int button);

private:
    std::shared_ptr<Template> _template;
    std::string _inputText; // of the last dialog
    Ref<BaseEngineAlertViewController> _controller;
    std::function<void(int button)> _callback;
};

} // namespace Brindle::Alert
