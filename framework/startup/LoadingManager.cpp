/*
 * Runs the start-up as a list of operations, one after the other, in a coroutine that advances
 * once a frame. StartLoading begins a new run and hands its token to LoadGame, which rebuilds the
 * list, then starts, updates and finishes the step at the current index until none is left.
 * Progress, messages and finished steps go out as events. A restart cancels the token of the old
 * run, so its coroutine leaves without touching the shared index and list again. A failure goes to
 * the run, which decides on the retry.
 */
#include "framework/startup/LoadingManager.h"

#include "framework/core/logging/ILoginDebugInfo.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/device/monitoring/ITrace.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"
#include "framework/startup/errors/IGlobalErrorHandler.h"

#include "engine/base/Clock.h"
#include "engine/base/Console.h"

#include <algorithm>
#include <limits>

namespace Brindle::GameLoading {

using Monitoring::TraceExtensions;

LoadingManager::LoadingManager() = default;
// Defaulted here and not in the header, because destroying the trace pointers needs the complete
// ITrace.
LoadingManager::~LoadingManager() = default;

void LoadingManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_errorHandler);
    injector.Required(_routineRunner);
    injector.Required(_traceService);
    injector.Optional(_loginDebugInfo);
    injector.Initializer<&LoadingManager::Init>(this);
    _run.InjectMembers(injector);
    _steps.InjectMembers(injector);
}

void LoadingManager::Init() {
    _allOperationsLoaded.Add(Bind<&LoadingManager::OnAllOperationsLoaded>(this));
    // Before anybody else, who might answer what the steps wait for.
    _appEvents->GameWillRestart().Add(std::numeric_limits<int>::max(), Bind<&LoadingRun::End>(&_run));
}

void LoadingManager::Dispose() {
    _run.End();
    _allOperationsLoaded.Remove(Bind<&LoadingManager::OnAllOperationsLoaded>(this));
}

void LoadingManager::AddService(IGameLoadingService* service) {
    if (service && std::ranges::find(_services, service) == _services.end())
        _services.push_back(service);
}

void LoadingManager::RegisterOperation(std::shared_ptr<ILoadingOperation> operation) {
    if (operation)
        _operations.push_back(std::move(operation));
}

// Null once the index has reached the end of the list, which is what ends the loop in LoadGame.
std::shared_ptr<ILoadingOperation> LoadingManager::CurrentOperation() const {
    return _currentOperationIndex < _operations.size() ? _operations[_currentOperationIndex] : nullptr;
}

float LoadingManager::Progress() const {
    // There are no steps before the first start, and the division below needs at least one.
    if (_operations.empty())
        return 0;
    // Each step weighs the same, however long it takes. With 4 steps, the second one half done
    // gives (1 + 0.5) / 4 = 0.375.
    return (static_cast<float>(_currentOperationIndex) + _opRealProgress) / static_cast<float>(_operations.size());
}

void LoadingManager::SetGameOperationsSource(std::function<Operations()> source) {
    _gameOperationsSource = std::move(source);
}

void LoadingManager::StartLoading() {
    if (_loginDebugInfo)
        _loginDebugInfo->CreateUI();
    // Must come before Token(), so that the routine gets the token of the new run and not that of
    // the one it replaces.
    _run.Begin();
    _routineRunner->StartRoutine(LoadGame(_run.Token()));
}

// The token is taken by value, so the coroutine keeps its own copy across the frames and can tell
// that its run is over even when a newer one has begun.
Routine LoadingManager::LoadGame(CancellationToken run) {
    try {
        _loadingManagerTrace = TraceExtensions::CreateAndStart(*_traceService, "Loading manager");
        ResetOperations();
        // The shared pointer keeps the step alive for the whole pass, even if a restart replaces
        // the list while the coroutine waits for the next frame.
        while (const auto operation = CurrentOperation()) {
            if (!operation->HasStarted())
                Start(*operation);
            // Starting a step can itself end the run, and then the step must not be updated any
            // more.
            if (!run.IsCancelled()) {
                Update(*operation);
                ReportProgress();
                co_await NextFrame();
            }
            if (run.IsCancelled())
                co_return; // the loading has begun anew
        }
    } catch (...) {
        // An error that arrives after the run was cancelled belongs to a loading that nobody waits
        // for, so it is dropped.
        if (!run.IsCancelled())
            _run.OnError(std::current_exception(), LoadingRun::AfterFailure::Retry);
        co_return;
    }
    Guard([this] { _allOperationsLoaded.Raise(); });
    ShowDebugInfo("Loading completed");
    _loadingManagerTrace->Stop();
}

void LoadingManager::ResetOperations() {
    _currentOperationIndex = 0;
    _opRealProgress = 0;
    _opDelay = 0;
    // The order of the list is the order of execution: the framework's steps, then the game's own,
    // then the scene group. The list is made anew for each start, so no step object from an
    // earlier list is carried over by this class.
    _operations = _steps.Make(_services);
    if (_gameOperationsSource)
        for (auto& operation : _gameOperationsSource())
            RegisterOperation(std::move(operation));
    RegisterOperation(_steps.MakeSceneGroupStep());
}

void LoadingManager::Start(ILoadingOperation& operation) {
    ShowDebugInfo(operation.Name());
    _currentOperationTrace = TraceExtensions::CreateAndStart(*_traceService, operation.Name());
    operation.Start();
}

// Takes the step one frame further. A finished step is left at once when there is no delay;
// otherwise the wait is counted up first and fills the progress in place of the step's own. With a
// delay of 0.5 and frames of 0.2 seconds, _opDelay grows to 0.2, 0.4 and 0.6, and the following
// frame calls Finish.
void LoadingManager::Update(ILoadingOperation& operation) {
    const float elapsed = Clock::Current().SmoothDeltaTime();
    operation.Update(elapsed);
    if (!operation.HasFinished()) {
        _opRealProgress = operation.Progress();
    } else if (OperationFinishDelay <= 0 || _opDelay > OperationFinishDelay) {
        Finish(operation);
    } else {
        _opDelay += elapsed;
        _opRealProgress = _opDelay / OperationFinishDelay;
    }
}

void LoadingManager::Finish(const ILoadingOperation& operation) {
    _currentOperationTrace->Stop();
    _opRealProgress = 0;
    _opDelay = 0;
    // Advances before the event is raised, so listeners that ask for the current step already get
    // the next one. The finished operation stays valid through the pointer that LoadGame holds.
    ++_currentOperationIndex;
    Guard([&] { _operationFinished.Raise(operation.Name()); });
}

// Called after each update, whether or not anything changed. After the last step the message is
// empty and, with the index equal to the number of steps, the progress is 1.
void LoadingManager::ReportProgress() const {
    const auto operation = CurrentOperation();
    Guard([&] { _messageChanged.Raise(operation ? operation->Message() : ""); });
    Guard([&] { _progressChanged.Raise(Progress()); });
}

void LoadingManager::ShowDebugInfo(const std::string& step) const {
    // The debug view is optional. The fixed topic makes each step replace the line of the one
    // before.
    if (_loginDebugInfo)
        _loginDebugInfo->AddDebugInfo("LoadingStep", step);
}

/// The loading is over also when a listener fails: the player wants to play.
void LoadingManager::OnAllOperationsLoaded() {
    try {
        _appEvents->TriggerGameWasLoaded();
    } catch (...) {
        Log::x(std::current_exception());
    }
}

void LoadingManager::ConfirmLink(std::uint64_t userId, Login::ILink* link, Login::LinkType type,
                                 const Login::LinkInfo& data, std::function<void(Login::Decision)> callback) {
    _errorHandler->ShowLink(userId, link, type, data, std::move(callback));
}

} // namespace Brindle::GameLoading
