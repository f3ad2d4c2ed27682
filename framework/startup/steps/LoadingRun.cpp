/*
 * Runs the coroutine behind each step and decides whether the step finishes. A run is known by its
 * cancellation token: a token taken in one run stays cancelled after the next Begin, so late
 * results and old popup buttons can tell that their time is over.
 */
#include "framework/startup/steps/LoadingRun.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/startup/errors/IGlobalErrorHandler.h"

namespace Brindle::GameLoading {

void LoadingRun::InjectMembers(Dependency::Injector& injector) { injector.Required(_errorHandler); }

void LoadingRun::Begin() {
    // Cancels before the source is replaced, since afterwards End would only reach the new one.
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
    // Taken before the await, because Begin may have put another source in place by the time the
    // work returns.
    const CancellationToken run = Token();
    bool mayGoOn = false;
    try {
        mayGoOn = co_await work(step);
    } catch (...) {
        // What an ended run throws, ThrowIfCancelled included, is neither logged nor shown.
        if (!run.IsCancelled())
            mayGoOn = OnError(std::current_exception(), afterFailure);
    }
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

bool LoadingRun::OnError(const std::exception_ptr& error, AfterFailure afterFailure) const {
    if (Error::FromException(error)) // not a mere time-out
        Log::x(error);
    if (afterFailure == AfterFailure::Retry)
        ShowConnection();
    return afterFailure == AfterFailure::GoOn;
}

} // namespace Brindle::GameLoading
