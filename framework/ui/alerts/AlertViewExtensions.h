#pragma once

#include "framework/ui/alerts/IAlertView.h"

#include "engine/base/Task.h"

namespace Brindle::Alert {

class AlertViewExtensions {
public:
    /// Shows the dialog until it is answered with one of its buttons. Cancelling the token closes it.
    /// Whoever keeps the view can ask it for the typed text then.
    static Task<int> ShowAsync(std::shared_ptr<IAlertView> view, const CancellationToken& token = {});
};

class AlertViewFactoryExtension {
public:
    static std::unique_ptr<IAlertView> Create(IAlertViewFactory& factory, std::string title, std::string message);
};

} // namespace Brindle::Alert
