#pragma once

#include "framework/Forward.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Brindle::Alert {

/// A dialog with a few buttons. It disappears with its view.
class IAlertView {
public:
    virtual ~IAlertView() = default;

    const std::string& Title() const { return _title; }
    void SetTitle(std::string title) { _title = std::move(title); }
    const std::string& Message() const { return _message; }
    void SetMessage(std::string message) { _message = std::move(message); }
    /// A small line that identifies the dialog for those who help the player.
    const std::string& Signature() const { return _signature; }
    void SetSignature(std::string signature) { _signature = std::move(signature); }
    const std::vector<std::string>& Buttons() const { return _buttons; }
    void SetButtons(std::vector<std::string> buttons) { _buttons = std::move(buttons); }

    /// Lets the player type a text, where the view has a place for it.
    bool Input() const { return _hasInput; }
    void SetInput(bool hasInput) { _hasInput = hasInput; }
    /// What the player typed, also after the answer.
    virtual std::string InputText() const { return {}; }

    /// Hands the place of the pressed button to `callback` and hides the dialog. The callback may show the view again
    /// or destroy it. Raises an `ArgumentException` without buttons.
    virtual void Show(std::function<void(int button)> callback) = 0;
    /// Without an answer.
    virtual void Hide() = 0;

private:
    std::string _title;
    std::string _message;
    std::string _signature;
    std::vector<std::string> _buttons;
    bool _hasInput = false;
};

class IAlertViewFactory {
public:
    static constexpr const char* ExceptionAlertViewType = "exception";
    static constexpr const char* DangerousAdminActionAlertViewType = "dangerous-admin-action";

    virtual ~IAlertViewFactory() = default;

    /// `type` names a special kind of dialog; empty for the usual one.
    virtual std::unique_ptr<IAlertView> Create(const std::string& type) = 0;
};

} // namespace Brindle::Alert
