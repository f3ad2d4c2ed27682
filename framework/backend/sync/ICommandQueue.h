#pragma once

// The road of the player's state to the backend. Commands gather in a packet, which goes every `SendInterval` seconds,
// on the way to the background and when asked; one that isn't answered goes again. A restart sends what waits and then
// forgets it, as the program's end does: what must not get lost is kept elsewhere until it is answered.
//
//     _queue->SetAutoSync([this] { return AttrGrpcExtensions::ToAny(PlayerDocument()); });

#include "framework/backend/sync/Command.h"

namespace Brindle::ServerSync {

/// The player's state as it is now; none to send nothing.
using SyncDelegate = std::function<AnyPtr()>;

class ICommandQueue {
public:
    using FilterDelegate = std::function<bool(const PackedCommand& command)>;

    virtual ~ICommandQueue() = default;

    /// A new interval counts from the next `Start`.
    virtual int SendInterval() const = 0;
    virtual void SetSendInterval(int seconds) = 0;
    /// Whether a regular send with nothing to carry asks for the backend's commands all the same.
    virtual bool PingEnabled() const = 0;
    virtual void SetPingEnabled(bool isEnabled) = 0;
    virtual void SetAutoSync(SyncDelegate autoSync) = 0;
    /// Whether the player's state goes along whenever it has changed.
    virtual bool AutoSyncEnabled() const = 0;
    virtual void SetAutoSyncEnabled(bool isEnabled) = 0;

    /// Raised when the player's state can't be brought to the backend any more.
    virtual Event<const ErrorPtr&>& GeneralError() = 0;
    virtual Event<const Command&, const ErrorPtr&, const AnyPtr&>& CommandError() = 0;
    virtual Event<const Command&, const AnyPtr&>& CommandResponse() = 0;

    /// Begins and ends the regular sends.
    virtual void Start() = 0;
    virtual void Stop() = 0;
    /// Forgets every command, unheard.
    virtual void Reset() = 0;

    virtual void Add(std::shared_ptr<Command> cmd, CommandFinished callback = nullptr) = 0;
    /// Takes commands, unheard, out of the packet that is being filled; returns how many.
    virtual int Remove(const FilterDelegate& filter) = 0;
    /// Lets the packet that is being filled go with the next send, whatever it holds.
    virtual void Flush() = 0;
    /// Sends now; `finish` hears whether that went well.
    virtual void Send(std::function<void(bool success)> finish = nullptr) = 0;
};

/// Sends it now, with what waits, also while it is held back.
inline void SendPlayersState(ICommandQueue& queue) {
    const bool wasEnabled = queue.AutoSyncEnabled();
    queue.SetAutoSyncEnabled(true);
    queue.Send(nullptr);
    queue.SetAutoSyncEnabled(wasEnabled);
}

} // namespace Brindle::ServerSync
