/*
 * Takes the place of a command queue without sending anything. Commands wait in a public list with
 * their callbacks until Remove or Reset takes them out, while Flush and Send just count. A test
 * reads and changes the fields directly, and raises the events itself.
 */
#pragma once

#include "framework/backend/sync/ICommandQueue.h"

#include "engine/base/Object.h"

#include <vector>

namespace Tests {

/// Keeps what it is given and counts what it is asked.
struct FakeCommandQueue : Engine::Object, Brindle::ServerSync::ICommandQueue {
    using Command = Brindle::ServerSync::Command;
    using AnyPtr = Brindle::ServerSync::AnyPtr;
    using ErrorPtr = Brindle::ErrorPtr;

    int SendInterval() const override { return interval; }
    void SetSendInterval(int seconds) override { interval = seconds; }
    // Pings count as enabled whatever the setter is told.
    bool PingEnabled() const override { return true; }
    void SetPingEnabled(bool) override {}
    void SetAutoSync(Brindle::ServerSync::SyncDelegate supplier) override { autoSync = supplier; }
    bool AutoSyncEnabled() const override { return isAutoSyncEnabled; }
    void SetAutoSyncEnabled(bool isEnabled) override { isAutoSyncEnabled = isEnabled; }
    Engine::Event<const ErrorPtr&>& GeneralError() override { return errors; }
    Engine::Event<const Command&, const ErrorPtr&, const AnyPtr&>& CommandError() override { return commandErrors; }
    Engine::Event<const Command&, const AnyPtr&>& CommandResponse() override { return responses; }
    void Start() override { isStopped = false; }
    // A mark for the test to read; a stopped queue still takes and counts everything.
    void Stop() override { isStopped = true; }
    // The callbacks are dropped uncalled, and the counts and settings stay.
    void Reset() override { commands.clear(); }
    void Add(std::shared_ptr<Command> cmd, Brindle::ServerSync::CommandFinished callback) override {
        commands.push_back({cmd, callback});
    }
    // Takes out the commands for which the filter is true and returns how many there were.
    int Remove(const FilterDelegate& filter) override { return static_cast<int>(std::erase_if(commands, filter)); }
    void Flush() override { ++flushes; }
    // The callback is never called, so a caller that waits for it goes on waiting.
    void Send(std::function<void(bool)>) override {
        ++sends;
        // With auto sync on, off and on again, three sends give `sends` 3 and `statesSent` 2. The
        // supplier in `autoSync` is not asked for a state.
        statesSent += isAutoSyncEnabled ? 1 : 0;
    }

    int interval = 20;
    Brindle::ServerSync::SyncDelegate autoSync;
    bool isAutoSyncEnabled = true;
    bool isStopped = false;
    int flushes = 0;
    int sends = 0;
    int statesSent = 0;
    std::vector<Brindle::ServerSync::PackedCommand> commands;
    Engine::Event<const ErrorPtr&> errors;
    Engine::Event<const Command&, const ErrorPtr&, const AnyPtr&> commandErrors;
    Engine::Event<const Command&, const AnyPtr&> responses;
};

} // namespace Tests
