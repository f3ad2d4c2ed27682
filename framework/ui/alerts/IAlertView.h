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

    virtual void SetTitle(std::string title) = 0;
    virtual void SetMessage(std::string message) = 0;
    /// A small line that identifies the dialog for those who help the player.
    virtual void SetSignature(std::string signature) = 0;
    virtual void SetButtons(std::vector<std::string> buttons) = 0;

    /// Lets the player type a text, where the view has a place for it.
    virtual void SetInput(bool) {}
    virtual std::string InputText() const { return {}; }

    /// Hands the place of the pressed button to `callback` and hides the dialog. The callback may show the view again
    /// or destroy it. Raises an `ArgumentException` without buttons.
    virtual void Show(std::function<void(int button)> callback) = 0;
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
