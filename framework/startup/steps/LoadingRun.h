#pragma once

// One pass through the steps, and what they have in common: none leaves the player waiting for nothing, and what one
// finds out after the loading has begun anew changes nothing.

#include "framework/startup/steps/LoadingOperation.h"

#include "engine/base/Task.h"

#include <exception>

namespace Brindle::Dependency {
class Injector;
}

namespace Brindle::GameLoading {

class IGlobalErrorHandler;

class LoadingRun {
public:
    using Step = std::shared_ptr<LoadingOperation>;
    /// Gives true when the loading may go on, false when only a popup's button leads on.
    using Work = std::function<Task<bool>(Step)>;
    enum class AfterFailure { GoOn, Retry };

    explicit LoadingRun(std::function<void()> startLoading) : _startLoading(std::move(startLoading)) {}
    ~LoadingRun() { End(); }
    void InjectMembers(Dependency::Injector& injector);

    void Begin();
    void End() { _cancellation.Cancel(); }
    /// Cancelled when the run is over.
    CancellationToken Token() const { return _cancellation.Token(); }

    Step MakeStep(std::string name, AfterFailure afterFailure, Work work);
    /// Tells the player in their language what the step does; `text` where there is no translation.
    static void SetMessage(LoadingOperation& step, const std::string& key, const std::string& text);

    /// Begins the loading anew, unless that has happened by then. For the buttons of popups.
    std::function<void()> Restart() const;
    /// Offers to begin anew because the server can't be reached.
    void ShowConnection() const;
    /// Logs what went wrong in a step; gives true when the loading may go on.
    bool OnError(const std::exception_ptr& error, AfterFailure afterFailure) const;

private:
    Task<> Do(Work work, Step step, AfterFailure afterFailure);

    std::function<void()> _startLoading;
    IGlobalErrorHandler* _errorHandler = nullptr;
    CancellationSource _cancellation;
};

/// What `ask` hands to its callback; cancelled when the callback is dropped without a word.
template <class T, class Ask>
Task<T> AnswerTo(Ask ask) {
    struct Answer : TaskCompletion<T> {
        ~Answer() { this->TrySetCanceled(); }
    };
    const auto answer = std::make_shared<Answer>();
    const Task<T> task = answer->GetTask();
    ask([answer](T value) { answer->TrySetResult(std::move(value)); });
    return task;
}

} // namespace Brindle::GameLoading
