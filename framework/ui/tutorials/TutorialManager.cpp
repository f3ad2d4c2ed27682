/*
 * Sets up the configured tutorials, keeps at most one marked as active and stores the player's
 * progress. Start creates each tutorial and either starts it, sends it to its stored checkpoint or
 * lets it wait in _left; Update then drives them all. The tutorials report back through the
 * observer methods, which update the active tutorial and the stored progress before they pass the
 * event on. Running, completing or restarting a tutorial by name calls Start first, so these also
 * work before the game has loaded. Reset undoes the whole setup.
 */
#include "framework/ui/tutorials/TutorialManager.h"

#include "framework/backend/sync/ICommandQueue.h"
#include "framework/core/pooling/PooledArray.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"
#include "framework/ui/tutorials/ITutorial.h"
#include "framework/ui/tutorials/ITutorialManagerModel.h"
#include "framework/ui/tutorials/TutorialConfig.h"
#include "framework/ui/tutorials/TutorialFactory.h"

#include "engine/base/Console.h"

#include <algorithm>

namespace Brindle::Tutorial {

void TutorialManager::InjectMembers(Dependency::Injector& injector) {
    injector.Optional(_scheduler);
    injector.Optional(_configSource);
    injector.Optional(_modelSource);
    injector.Required(_tutorialFactory);
    injector.Required(_appEvents);
    injector.Optional(_commandQueue);
    injector.Initializer<&TutorialManager::ListenToAppEvents>(this);
}

void TutorialManager::ListenToAppEvents() {
    _appEvents->GameWasLoaded().Add(GameWasLoadedPriority, Bind<&TutorialManager::OnGameWasLoaded>(this));
    _appEvents->GameWillRestart().Add(Bind<&TutorialManager::OnGameWillRestart>(this));
}

// A game without a config source is a normal case here, whereas Start would throw for it.
void TutorialManager::OnGameWasLoaded() {
    if (AutoStart && _configSource)
        Start();
}

void TutorialManager::OnGameWillRestart() {
    if (_running)
        Reset();
}

// Reset removes only the observers that the configuration brought. Those added from outside
// outlast a restart of the game and go here.
void TutorialManager::Dispose() {
    Reset();
    _observers.clear();
}

// Does nothing while the tutorials are running. _running turns true only at the end, so a start
// that threw can be tried again.
void TutorialManager::Start() {
    if (_running)
        return;
    const auto* config = Config();
    if (!config)
        throw InvalidOperationException("Could not load tutorial config");
    Reset();
    // _observers holds bare pointers, so this list keeps the configured observers alive until
    // Reset has taken them out.
    _configured = config->Observers;
    for (const auto& observer : _configured)
        AddObserver(observer.get());
    try {
        for (const auto& tutorial : config->Tutorials.Configs)
            AddTutorial(tutorial);
    } catch (...) {
        Reset(); // one that goes on at its checkpoint would stay active for ever
        throw;
    }
    if (_scheduler)
        _scheduler->Add(this);
    _running = true;
}

void TutorialManager::Reset() {
    if (_scheduler)
        _scheduler->Remove(this);
    // The list is emptied before the loop, so code called from a tutorial's Reset finds no
    // tutorials here, while the loop still keeps them alive.
    for (const auto& tutorial : std::exchange(_tutorials, {})) {
        // Comes before the tutorial's Reset, so that the manager does not pass on an OnReset for
        // each tutorial while it is dropping them all.
        tutorial->RemoveObserver(this);
        tutorial->Reset();
    }
    for (const auto& observer : std::exchange(_configured, {}))
        RemoveObserver(observer.get());
    _left.clear();
    _activeTutorial = nullptr;
    _running = false;
}

// A name must be present and unique, because Find returns the first match and the stored progress
// is kept under the name.
void TutorialManager::AddTutorial(std::shared_ptr<TutorialConfig> config) {
    const std::string& name = config->Name;
    if (name.empty())
        throw InvalidOperationException("tutorial without name");
    if (Find(name))
        throw InvalidOperationException("multiple tutorials with name '" + name + "'");
    const bool isCompleted = HasCompletedTutorial(name);
    const std::shared_ptr<ITutorial> tutorial = _tutorialFactory->Create(config, isCompleted);
    if (!tutorial)
        throw InvalidOperationException("tutorial was not created from tutorial config");
    tutorial->Load(*this);
    // Observer and list entry must be in place before the tutorial starts below, since events may
    // come during that call.
    tutorial->AddObserver(this);
    _tutorials.push_back(tutorial);
    // A completed tutorial is not started but stays in the list, where Run and ForceRestart can
    // find it.
    if (isCompleted)
        return;

    const auto* checkpoints = Checkpoints();
    const std::string checkpoint = checkpoints ? checkpoints->GetTutorialCheckpoint(name) : std::string();
    // The content may have changed since the checkpoint was stored.
    const bool hasStep = std::ranges::find(config->Steps, checkpoint, &TutorialStepConfig::Name) != config->Steps.end();
    Guard([&] { // or those behind it would not be set up
        // With the stored checkpoint "wait", a tutorial that still has a step "wait" goes on
        // there; if that step has been renamed, it starts from the beginning. When Run returns
        // false while a tutorial is active, the pair is queued for GoOnWithNext.
        if (checkpoint.empty() || !hasStep)
            tutorial->Start();
        else if (!tutorial->Run(checkpoint) && HasActive())
            _left.emplace_back(tutorial, checkpoint);
    });
}

// Takes at most one waiting tutorial per update, and only when none is active.
void TutorialManager::GoOnWithNext() {
    if (_left.empty() || HasActive())
        return;
    const auto [tutorial, checkpoint] = _left.front();
    // Removed before it runs, so a Run that fails is not repeated at each update. The pair above
    // is a copy and stays valid.
    _left.erase(_left.begin());
    Guard([&] { tutorial->Run(checkpoint); });
}

std::shared_ptr<ITutorial> TutorialManager::Find(const std::string& name) const {
    const auto found = std::ranges::find(_tutorials, name, &ITutorial::Name);
    return found == _tutorials.end() ? nullptr : *found;
}

const TutorialManagerConfig* TutorialManager::Config() const {
    return _configSource ? _configSource->TutorialManagerConfig() : nullptr;
}

ITutorialManagerModel* TutorialManager::Progress() const {
    return _modelSource ? _modelSource->TutorialManagerModel() : nullptr;
}

// Without a configuration, saving counts as switched on. The result is null when the configuration
// switches it off or there is no model, and HasCompletedTutorial then answers false.
ITutorialManagerModel* TutorialManager::CompletedTutorials() const {
    const auto* config = Config();
    return !config || config->SaveCompletedTutorials ? Progress() : nullptr;
}

ITutorialManagerModel* TutorialManager::Checkpoints() const {
    const auto* config = Config();
    return !config || config->SaveTutorialCheckpoints ? Progress() : nullptr;
}

bool TutorialManager::HasCompletedTutorial(const std::string& name) const {
    const auto* model = CompletedTutorials();
    return model && model->HasCompletedTutorial(name);
}

// Refuses an unknown name, and any tutorial while a different one is active. The active one itself
// may be sent to another step.
bool TutorialManager::Run(const std::string& tutorialName, const std::string& stepName) {
    Start();
    const auto tutorial = Find(tutorialName);
    const bool isAllowed = !_activeTutorial || _activeTutorial == tutorial.get();
    return tutorial && isAllowed && tutorial->Run(stepName);
}

bool TutorialManager::ForceComplete(const std::string& name) {
    Start();
    const auto tutorial = Find(name);
    if (!tutorial)
        return false;
    // An observer that asks again while this tutorial's end is being told gets true at once;
    // otherwise the two calls could go round without end.
    if (std::ranges::find(_completing, tutorial.get()) != _completing.end())
        return true;
    // Reset stops the tutorial without recording it as completed, so OnCompleted is called by hand
    // to store that and tell the observers.
    tutorial->Reset();
    OnCompleted(*tutorial);
    return true;
}

bool TutorialManager::ForceRestart(const std::string& name) {
    Start();
    const auto tutorial = Find(name);
    if (!tutorial)
        return false;
    // Uses Progress directly, so old records are removed even where the configuration has switched
    // saving off.
    if (ITutorialManagerModel* model = Progress()) {
        model->RemoveCompletedTutorial(name);
        model->SetTutorialCheckpoint(name, "");
    }
    tutorial->Reset();
    tutorial->Start();
    return true;
}

// Null and repeated observers are ignored. The pointer is not owned, so an observer must be
// removed before it is destroyed.
void TutorialManager::AddObserver(ITutorialObserver* observer) {
    if (observer && std::ranges::find(_observers, observer) == _observers.end())
        _observers.push_back(observer);
}

void TutorialManager::RemoveObserver(ITutorialObserver* observer) { std::erase(_observers, observer); }

void TutorialManager::Update(float elapsed) {
    GoOnWithNext();
    // Size and entry are read anew in each round because a tutorial may reset the manager during
    // its update: the size is then 0 and the loop ends. The local shared pointer keeps the running
    // tutorial alive meanwhile.
    for (size_t i = 0; i < _tutorials.size(); ++i) {
        const auto tutorial = _tutorials[i];
        tutorial->Update(elapsed);
    }
}

// Runs over an array made from _observers, since an observer may add or remove others while it is
// told. Each call has its own Guard, so that one that throws does not silence the rest.
template <class... Parameters, class... Args>
void TutorialManager::Notify(void (ITutorialObserver::*event)(Parameters...), Args&... args) {
    for (ITutorialObserver* observer : Pooling::PooledArray(_observers))
        Guard([&] { (observer->*event)(args...); });
}

void TutorialManager::OnTriggered(ITutorial& tutorial) {
    // Set before the observers are told, so HasActive() is already true for them.
    _activeTutorial = &tutorial;
    Notify(&ITutorialObserver::OnTriggered, tutorial);
}

void TutorialManager::OnCheckpointReached(ITutorial& tutorial, const std::string& checkpoint) {
    ITutorialManagerModel* model = Checkpoints();
    // A tutorial that goes on at its stored checkpoint reports the same name again; that is
    // neither written nor sent a second time.
    if (model && model->GetTutorialCheckpoint(tutorial.Name()) != checkpoint) {
        model->SetTutorialCheckpoint(tutorial.Name(), checkpoint);
        // Only now: a player who comes back to it must not have what the steps behind it give.
        if (_commandQueue && !_commandQueue->AutoSyncEnabled())
            SendPlayersState(*_commandQueue);
    }
    Notify(&ITutorialObserver::OnCheckpointReached, tutorial, checkpoint);
}

void TutorialManager::OnStepStarted(ITutorial& tutorial, ITutorialStep& step) {
    Notify(&ITutorialObserver::OnStepStarted, tutorial, step);
}

void TutorialManager::OnStepCompleted(ITutorial& tutorial, ITutorialStep& step) {
    Notify(&ITutorialObserver::OnStepCompleted, tutorial, step);
}

void TutorialManager::OnCompleted(ITutorial& tutorial) {
    // Where nobody remembers that it was completed, it begins anew.
    if (auto* model = Checkpoints(); model && !model->GetTutorialCheckpoint(tutorial.Name()).empty())
        model->SetTutorialCheckpoint(tutorial.Name(), "");
    if (ITutorialManagerModel* model = CompletedTutorials())
        model->AddCompletedTutorial(tutorial.Name());
    // Cleared before the observers are told, so one of them can run the next tutorial right away.
    if (_activeTutorial == &tutorial)
        _activeTutorial = nullptr;
    // Works as a stack: if an observer of A's end completes B, it holds A, then A and B, then A
    // again. The destructor of Told takes the entry off even when an exception passes through.
    _completing.push_back(&tutorial);
    struct Told {
        std::vector<const ITutorial*>& Completing;
        ~Told() { Completing.pop_back(); }
    } const told{_completing};
    Notify(&ITutorialObserver::OnCompleted, tutorial);
}

void TutorialManager::OnReset(ITutorial& tutorial) {
    // A tutorial that was reset gives up its place in the queue, or it would later jump to the old
    // checkpoint.
    std::erase_if(_left, [&](const auto& each) { return each.first.get() == &tutorial; });
    if (_activeTutorial == &tutorial)
        _activeTutorial = nullptr;
    Notify(&ITutorialObserver::OnReset, tutorial);
}

} // namespace Brindle::Tutorial
