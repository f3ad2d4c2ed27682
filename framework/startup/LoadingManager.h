/*
 * Declares the manager that owns the start-up sequence and is also the address for what the login
 * reports. Login errors and data are passed on to the login step, and link questions to the global
 * error handler. The run is shared with the steps, so that both sides can end or repeat the same
 * loading. The operation list, the index and the two progress values describe the current run and
 * are reset together at each start.
 */
#pragma once

#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/login/ILinkingHandler.h"
#include "framework/login/LoginListeners.h"
#include "framework/startup/ILoadingManager.h"
#include "framework/startup/steps/LoadingSteps.h"

#include "engine/base/Object.h"

namespace Brindle::AppEvents {
class IAppEventsInternal;
}

namespace Brindle::Logging {
class ILoginDebugInfo;
}

namespace Brindle::Monitoring {
class ITrace;
class ITraceService;
} // namespace Brindle::Monitoring

namespace Brindle::Scheduler {
class IRoutineRunner;
}

namespace Brindle::GameLoading {

class LoadingManager : public Object,
                       public ILoadingManager,
                       public Login::ILoginErrorListener,
                       public Login::ILoginDataListener,
                       public Login::ILinkingHandler,
                       public Dependency::IInjectable,
                       public Dependency::IDisposable {
public:
    // Constructor and destructor are defined in the source file, since ITrace is only declared
    // here and a unique_ptr needs the whole type to delete it.
    LoadingManager();
    ~LoadingManager() override;
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

    /// Seconds between the end of a step and the next one.
    float OperationFinishDelay = 0;
    // Gives access to the steps' settings, which the installer fills in when the manager is made.
    LoadingSteps& Steps() { return _steps; }

    /// The service has a step from the next start on. None, and one that has its step, change nothing.
    void AddService(IGameLoadingService* service);
    /// Adds a step behind the others. None is ignored.
    void RegisterOperation(std::shared_ptr<ILoadingOperation> operation);

    // The same as a first start: StartLoading replaces a run that is still going.
    void Restart() { StartLoading(); }
    /// None when no step is left.
    std::shared_ptr<ILoadingOperation> CurrentOperation() const;
    // Share of the whole loading, with the steps weighted equally; 0 while there are no steps.
    float Progress() const;

    // ILoadingManager
    void StartLoading() override;
    // The source is called at each start, not here, so it has to return fresh operations each time
    // and what it captures must stay valid.
    void SetGameOperationsSource(std::function<Operations()> source) override;
    Event<float>& ProgressChangedEvent() override { return _progressChanged; }
    Event<const std::string&>& MessageChangedEvent() override { return _messageChanged; }
    Event<>& AllOperationsLoadedEvent() override { return _allOperationsLoaded; }
    Event<const std::string&>& OperationFinishedEvent() override { return _operationFinished; }

    // What the login brings
    void OnLoginError(const ErrorPtr& error) override { _steps.Login().OnLoginError(error); }
    void OnNewGenericData(const Login::GenericData& data) override { _steps.Login().OnNewGenericData(data); }
    void ConfirmLink(std::uint64_t userId, Login::ILink* link, Login::LinkType type, const Login::LinkInfo& data,
                     std::function<void(Login::Decision)> callback) override;

private:
    // Runs as the initializer of the injection, because it needs _appEvents.
    void Init();
    // Ends early, without raising the completion event, when the token is cancelled or a step
    // throws.
    Routine LoadGame(CancellationToken run);
    void ResetOperations();
    void Start(ILoadingOperation& operation);
    void Update(ILoadingOperation& operation);
    void Finish(const ILoadingOperation& operation);
    void ReportProgress() const;
    void ShowDebugInfo(const std::string& step) const;
    void OnAllOperationsLoaded();

    // Gets the way to start again as a callback, which captures this. It has to be declared before
    // _steps, whose constructor takes a reference to it.
    LoadingRun _run{[this] { StartLoading(); }};
    LoadingSteps _steps{_run};
    // Not owned: the services must outlive the loadings that make steps from them. Holds no null
    // and no duplicates, see AddService.
    std::vector<IGameLoadingService*> _services;
    std::function<Operations()> _gameOperationsSource;

    // This pointer and the next three are required by the injection; _loginDebugInfo is optional
    // and has to be checked before use.
    AppEvents::IAppEventsInternal* _appEvents = nullptr;
    IGlobalErrorHandler* _errorHandler = nullptr;
    Scheduler::IRoutineRunner* _routineRunner = nullptr;
    Monitoring::ITraceService* _traceService = nullptr;
    Logging::ILoginDebugInfo* _loginDebugInfo = nullptr;

    Operations _operations;
    // Equal to the size of _operations when the steps are done.
    size_t _currentOperationIndex = 0;
    // Progress of the current step, or of the wait after it; Progress() adds it to the number of
    // finished steps.
    float _opRealProgress = 0;
    // Seconds waited since the current step finished. Back to 0 before the next step, so that one
    // gets its full delay.
    float _opDelay = 0;
    // Covers the whole run, while _currentOperationTrace is replaced with each step that starts.
    std::unique_ptr<Monitoring::ITrace> _loadingManagerTrace;
    std::unique_ptr<Monitoring::ITrace> _currentOperationTrace;

    Event<float> _progressChanged;
    Event<const std::string&> _messageChanged;
    Event<> _allOperationsLoaded;
    Event<const std::string&> _operationFinished;
};

} // namespace Brindle::GameLoading
