#pragma once

// Units of work for the backend, and those that it sends back:
//
//     queue.Add(std::make_shared<CustomCommand>("inbox.message.remove", data, Command::Atomic::No), nullptr);

#include "framework/backend/messages/Forward.h"
#include "framework/core/logging/Error.h"

#include "engine/base/Event.h"

#include <cstdint>
#include <functional>
#include <string>

namespace br::rpc::cindral {
class Packet_Command;
class Packet_PushCommand;
} // namespace br::rpc::cindral

namespace Brindle::ServerSync {

using GRPC::AnyPtr;

class Command {
public:
    /// A newer command of the same name replaces it while it waits.
    enum class Unique { No, Yes };
    /// An atomic command goes with the next send; others hold their packet back until that is flushed.
    enum class Atomic { No, Yes };
    /// A deferred command is queued before it is complete; its packet waits for `ResolveDeferred`.
    enum class Deferred { No, Yes };

    virtual ~Command();

    /// The command as it travels.
    br::rpc::cindral::Packet_Command& Cmd() const { return *_cmd; }
    const std::string& Id() const;
    const std::string& Name() const;
    /// Unix seconds.
    std::int64_t Timestamp() const;
    bool IsUnique() const;
    bool IsAtomic() const;

    bool IsDeferred() const { return _isDeferred; }
    bool IsDeferredResolved() const { return _isDeferredResolved; }
    void ResolveDeferred();
    Event<> DeferredResolved;

    /// An error when the response means failure.
    virtual ErrorPtr Validate(const GRPC::Any& /*response*/) const { return nullptr; }
    virtual std::string ToString() const;

protected:
    Command(const std::string& name, Unique unique, Atomic atomic = Atomic::Yes, Deferred deferred = Deferred::No);
    Command(const std::string& name, Atomic atomic) : Command(name, Unique::No, atomic) {}

private:
    std::unique_ptr<br::rpc::cindral::Packet_Command> _cmd;
    bool _isDeferred;
    bool _isDeferredResolved;
};

/// The whole player document.
class SyncCommand : public Command {
public:
    explicit SyncCommand(const AnyPtr& data);
};

class EventCommand : public Command {
public:
    EventCommand(const std::string& eventName, const AnyPtr& data);
};

class PurchaseCommand : public Command {
public:
    PurchaseCommand(const std::string& receipt, const std::string& store);
};

class CustomCommand : public Command {
public:
    CustomCommand(const std::string& name, const AnyPtr& data, Unique unique, Atomic atomic = Atomic::Yes,
                  Deferred deferred = Deferred::No);
    CustomCommand(const std::string& name, const AnyPtr& data, Atomic atomic)
        : CustomCommand(name, data, Unique::No, atomic) {}
};

/// Hears the backend's response to a command; `data` and `error` may be none.
using CommandFinished = std::function<void(const AnyPtr& data, const ErrorPtr& error)>;

/// A command that waits in a queue.
struct PackedCommand {
    std::shared_ptr<ServerSync::Command> Command;
    CommandFinished Finished;

    void OnFinished(const AnyPtr& data, const ErrorPtr& error) const {
        if (Finished)
            Finished(data, error);
    }
};

/// A command from the server to the client.
class STCCommand {
public:
    explicit STCCommand(const br::rpc::cindral::Packet_PushCommand& command);
    virtual ~STCCommand();

    const br::rpc::cindral::Packet_PushCommand& Command() const { return *_command; }
    const std::string& Id() const;
    const std::string& Name() const;
    std::int64_t Timestamp() const;
    const GRPC::Any& Data() const;

    virtual void Exec() = 0;

private:
    std::unique_ptr<br::rpc::cindral::Packet_PushCommand> _command;
};

class ISTCCommandFactory {
public:
    virtual ~ISTCCommandFactory() = default;
    virtual std::unique_ptr<STCCommand> Create(const br::rpc::cindral::Packet_PushCommand& command) = 0;
};

/// Runs the backend's commands by their names, each once. Only when the program dies right after one, that comes again
/// with the same id.
class ICommandReceiver {
public:
    using CommandCallback = std::function<void(const STCCommand& command)>;

    virtual ~ICommandReceiver() = default;

    /// False when nobody has registered its name.
    virtual bool Receive(const br::rpc::cindral::Packet_PushCommand& command) = 0;
    /// A name can be registered once.
    virtual void RegisterCommand(const std::string& name, std::shared_ptr<ISTCCommandFactory> factory) = 0;
    virtual void RegisterCommand(const std::string& name, CommandCallback cbk) = 0;
    virtual void UnregisterCommand(const std::string& name) = 0;
};

} // namespace Brindle::ServerSync
