#include "framework/ui/alerts/AlertViewExtensions.h"

namespace Brindle::Alert {
namespace {

struct OpenAlert {
    std::unique_ptr<IAlertView> view;
    TaskCompletion<int> answer = {};
    Subscription cancellation = {};
};

} // namespace

Task<int> AlertViewExtensions::ShowAsync(std::unique_ptr<IAlertView> view, const CancellationToken& token) {
    if (token.IsCancelled())
        return Task<int>::FromCancelled();
    const auto alert = std::make_shared<OpenAlert>(std::move(view));
    alert->view->Show([alert](int button) { // keeps the alert for as long as it is shown
        alert->cancellation.Reset();
        alert->answer.TrySetResult(button);
    });
    const Task<int> task = alert->answer.GetTask();
    alert->cancellation = token.Register([open = std::weak_ptr(alert)] {
        if (const auto alert = open.lock(); alert && alert->answer.TrySetCanceled())
            alert->view = nullptr;
    });
    return task;
}

std::unique_ptr<IAlertView> AlertViewFactoryExtension::Create(IAlertViewFactory& factory, std::string title,
                                                              std::string message) {
    auto view = factory.Create({});
    view->SetTitle(std::move(title));
    view->SetMessage(std::move(message));
    return view;
}

} // namespace Brindle::Alert
