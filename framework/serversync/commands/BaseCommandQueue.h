#pragma once

#include "framework/backend/sync/ICommandQueue.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Object.h"

#include <algorithm>
#include <vector>

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Brindle::ServerSync {

/// What the queues have in common: their settings, and when they send. `Update` is the regular send.
class BaseCommandQueue : public Object,
                         public ICommandQueue,
                         public Scheduler::IUpdateable,
                         public Dependency::IInjectable,
                         public Dependency::IDisposable {
public:
    int SendInterval() const override { return _sendInterval; }
    void SetSendInterval(int seconds) override { _sendInterval = std::max(1, seconds); } // 0 would be every frame
    bool PingEnabled() const override { return _isPingEnabled; }
    void SetPingEnabled(bool isEnabled) override { _isPingEnabled = isEnabled; }
    void SetAutoSync(SyncDelegate autoSync) override { _autoSync = std::move(autoSync); }
    bool AutoSyncEnabled() const override { return _isAutoSyncEnabled; }
    void SetAutoSyncEnabled(bool isEnabled) override { _isAutoSyncEnabled = isEnabled; }

    Event<const ErrorPtr&>& GeneralError() override { return _generalError; }
    Event<const Command&, const ErrorPtr&, const AnyPtr&>& CommandError() override { return _commandError; }
    Event<const Command&, const AnyPtr&>& CommandResponse() override { return _commandResponse; }

    bool IsRunning() const { return _isRunning; }
    void Start() override;
    void Stop() override;

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

protected:
    /// None when auto-sync is off or has failed.
    AnyPtr TakeSnapshot() const;
    virtual void OnWillGoBackground() = 0;
    /// Before a restart, after which the queue forgets everything.
    virtual void SendLast() { Send(); }

    AppEvents::IAppEvents* _appEvents = nullptr;

private:
    void Init();
    void OnGameWillRestart();

    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    int _sendInterval = 20;
    bool _isPingEnabled = true;
    SyncDelegate _autoSync;
    bool _isAutoSyncEnabled = true;
    bool _isRunning = false;
    Event<const ErrorPtr&> _generalError;
    Event<const Command&, const ErrorPtr&, const AnyPtr&> _commandError;
    Event<const Command&, const AnyPtr&> _commandResponse;
};

/// For games without a backend: every command succeeds, and nothing is sent. It runs from the beginning, not only in
/// the loaded game.
class LocalCommandQueue : public BaseCommandQueue {
public:
    void Reset() override { _commands.clear(); }
    void Add(std::shared_ptr<Command> cmd, CommandFinished callback = nullptr) override;
    int Remove(const FilterDelegate& filter) override;
    void Flush() override {}
    void Send(std::function<void(bool success)> finish = nullptr) override;

    void Update() override { Send(); }
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnWillGoBackground() override { Send(); }

    std::vector<PackedCommand> _commands;
};

} // namespace Brindle::ServerSync
