#include "framework/startup/steps/LoadingRun.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/startup/errors/IGlobalErrorHandler.h"

namespace Brindle::GameLoading {

void LoadingRun::InjectMembers(Dependency::Injector& injector) { injector.Required(_errorHandler); }

void LoadingRun::Begin() {
    End();
    _cancellation = CancellationSource();
}

LoadingRun::Step LoadingRun::MakeStep(std::string name, AfterFailure afterFailure, Work work) {
    return std::make_shared<LoadingOperation>(
        std::move(name), 0, [this, afterFailure, work = std::move(work)](LoadingOperation& operation) {
            Do(work, operation.shared_from_this(), afterFailure).Forget();
        });
}

void LoadingRun::SetMessage(LoadingOperation& step, const std::string& key, const std::string& text) {
    step.SetMessage(Locale::LocalizeTextKey(key, text).Localize());
}

Task<> LoadingRun::Do(Work work, Step step, AfterFailure afterFailure) {
    const CancellationToken run = Token();
    bool mayGoOn = afterFailure == AfterFailure::GoOn;
    std::exception_ptr error;
    try {
        mayGoOn = co_await work(step);
    } catch (...) {
        error = std::current_exception();
    }
    if (run.IsCancelled())
        co_return;
    if (error && mayGoOn)
        Log::x(error);
    else if (error)
        OnError(error);
    if (mayGoOn)
        step->Finish();
}

std::function<void()> LoadingRun::Restart() const {
    return [this, run = Token()] {
        if (!run.IsCancelled())
            _startLoading();
    };
}

void LoadingRun::ShowConnection() const { _errorHandler->ShowConnection(Restart()); }

void LoadingRun::OnError(const std::exception_ptr& error) const {
    Log::x(error);
    ShowConnection();
}

} // namespace Brindle::GameLoading
