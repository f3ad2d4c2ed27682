/*
 * Turns a dialog's button callback into a task, and makes views with title and message already
 * set. The callback and the token's handler share one record, and whichever completes its task
 * first decides the outcome.
 */
#include "framework/ui/alerts/AlertViewExtensions.h"

namespace Brindle::Alert {
namespace {

struct OpenAlert {
    std::shared_ptr<IAlertView> View;
    TaskCompletion<int> Answer = {};
    Subscription Cancellation = {};
};

} // namespace

Task<int> AlertViewExtensions::ShowAsync(std::shared_ptr<IAlertView> view, const CancellationToken& token) {
    if (token.IsCancelled())
        return Task<int>::FromCancelled();
    const auto alert = std::make_shared<OpenAlert>(std::move(view));
    alert->View->Show([alert](int button) { // keeps the alert for as long as it is shown
        alert->Cancellation.Reset();
        alert->Answer.TrySetResult(button);
    });
    const Task<int> task = alert->Answer.GetTask();
    // Held weakly, so a long-lived token does not keep an answered dialog alive. The locked copy
    // keeps the record while Hide drops the callback that owned it.
    alert->Cancellation = token.Register([open = std::weak_ptr(alert)] {
        if (const auto alert = open.lock(); alert && alert->Answer.TrySetCanceled())
            alert->View->Hide();
    });
    return task;
}

std::unique_ptr<IAlertView> AlertViewFactoryExtension::Create(IAlertViewFactory& factory, std::string title,
                                                              std::string message) {
    // An empty type asks for the usual dialog; the caller still has to set buttons before showing
    // it.
    auto view = factory.Create({});
    view->SetTitle(std::move(title));
    view->SetMessage(std::move(message));
    return view;
}

} // namespace Brindle::Alert
