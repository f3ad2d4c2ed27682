/*
 * Ties command queues to the life of the app. Start and Stop put the queue on the scheduler and
 * take it off, and each scheduled update is a regular send. App events start it, tell it that the
 * app goes to the background, and make it send a last time before a restart. The local queue
 * reuses all this but answers its commands itself, with success.
 */
#include "framework/serversync/commands/BaseCommandQueue.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include "engine/base/Console.h"

namespace Brindle::ServerSync {

void BaseCommandQueue::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_scheduler);
    injector.Initializer<&BaseCommandQueue::Init>(this);
}

void BaseCommandQueue::Init() {
    constexpr int kAfterAllOthers = -1000, kAfterTheGameHasSaved = -25;
    _appEvents->GameWasLoaded().Add(kAfterAllOthers, Bind<&BaseCommandQueue::Start>(this));
    _appEvents->WillGoBackground().Add(kAfterTheGameHasSaved, Bind<&BaseCommandQueue::OnWillGoBackground>(this));
    _appEvents->GameWillRestart().Add(kAfterTheGameHasSaved, Bind<&BaseCommandQueue::OnGameWillRestart>(this));
}

void BaseCommandQueue::Dispose() {
    Stop();
    Reset();
    _autoSync = nullptr;
    _appEvents->GameWasLoaded().Remove(Bind<&BaseCommandQueue::Start>(this));
    _appEvents->WillGoBackground().Remove(Bind<&BaseCommandQueue::OnWillGoBackground>(this));
    _appEvents->GameWillRestart().Remove(Bind<&BaseCommandQueue::OnGameWillRestart>(this));
}

void BaseCommandQueue::Start() {
    // A repeated start does nothing. The interval is read here, so a new one takes effect only
    // after a stop and another start.
    if (!std::exchange(_isRunning, true))
        _scheduler->Add(this, static_cast<float>(_sendInterval));
}

void BaseCommandQueue::Stop() {
    _isRunning = false;
    _scheduler->Remove(this);
}

AnyPtr BaseCommandQueue::TakeSnapshot() const {
    try {
        if (_isAutoSyncEnabled && _autoSync)
            return _autoSync();
    } catch (...) {
        // A failed snapshot is logged and counts as none, so that the commands are still sent.
        Log::x(std::current_exception());
    }
    return nullptr;
}

/// The player may be another one after the restart, so the state stays here.
void BaseCommandQueue::OnGameWillRestart() {
    // TakeSnapshot gives null while this is off, also when SendLast leads to it.
    const bool wasAutoSyncEnabled = std::exchange(_isAutoSyncEnabled, false);
    if (_isRunning) {
        Stop();
        SendLast();
    }
    Reset();
    _isAutoSyncEnabled = wasAutoSyncEnabled;
}

void LocalCommandQueue::InjectMembers(Dependency::Injector& injector) {
    BaseCommandQueue::InjectMembers(injector);
    injector.Initializer<&LocalCommandQueue::Start>(this);
}

void LocalCommandQueue::Add(std::shared_ptr<Command> cmd, CommandFinished callback) {
    _commands.push_back({std::move(cmd), std::move(callback)});
}

int LocalCommandQueue::Remove(const FilterDelegate& filter) {
    // Without a filter nothing is removed.
    return filter ? static_cast<int>(std::erase_if(_commands, filter)) : 0;
}

void LocalCommandQueue::Send(std::function<void(bool)> finish) {
    TakeSnapshot(); // its supplier may save the game, too
    // The list is emptied before the callbacks run, so a command added by one of them waits for
    // the next send.
    for (const PackedCommand& command : std::exchange(_commands, {}))
        Guard([&] { command.OnFinished(nullptr, nullptr); });
    if (finish)
        finish(true);
}

} // namespace Brindle::ServerSync
