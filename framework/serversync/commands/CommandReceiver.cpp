/*
 * Turns a command pushed by the backend into an object and runs it. A name is first registered
 * with a factory, or with a plain callback that gets wrapped in one; Receive then looks the name
 * up, lets the factory build the command, shows it to the listener and executes it.
 */
#include "framework/serversync/commands/CommandReceiver.h"

#include "BR/Rpc/Cindral/packet_service.pb.h"

namespace Brindle::ServerSync {

namespace {

using PushCommand = br::rpc::cindral::Packet::PushCommand;
using CommandCallback = ICommandReceiver::CommandCallback;

class CallbackSTCCommand : public STCCommand {
public:
    class Factory : public ISTCCommandFactory {
    public:
        explicit Factory(CommandCallback callback) : _callback(std::move(callback)) {}

        std::unique_ptr<STCCommand> Create(const PushCommand& command) override {
            return std::make_unique<CallbackSTCCommand>(command, _callback);
        }

    private:
        CommandCallback _callback;
    };

    // Keeps its own copy of the callback, so a handler may unregister its own name while it runs:
    // the factory then goes, but not the function being executed.
    CallbackSTCCommand(const PushCommand& command, CommandCallback callback)
        : STCCommand(command), _callback(std::move(callback)) {}

    void Exec() override { _callback(*this); }

private:
    CommandCallback _callback;
};

} // namespace

bool CommandReceiver::Receive(const PushCommand& command) {
    // An unknown name gives false, and the listener hears nothing of it.
    const auto factory = _registeredCommands.find(command.name());
    if (factory == _registeredCommands.end())
        return false;
    // The object lives only until this method returns, so listener and handler must not keep the
    // reference they get.
    const std::unique_ptr<STCCommand> received = factory->second->Create(command);
    if (_listener)
        _listener(*received);
    received->Exec();
    return true;
}

void CommandReceiver::RegisterCommand(const std::string& name, std::shared_ptr<ISTCCommandFactory> factory) {
    if (!factory)
        throw ArgumentException("Invalid Command Factory");
    if (name.empty())
        throw ArgumentException("Invalid command name");
    if (!_registeredCommands.try_emplace(name, std::move(factory)).second)
        throw InvalidOperationException("Already registered STC Command");
}

void CommandReceiver::RegisterCommand(const std::string& name, CommandCallback cbk) {
    RegisterCommand(name, std::make_shared<CallbackSTCCommand::Factory>(std::move(cbk)));
}

std::vector<std::string> CommandReceiver::RegisteredCommands() const {
    std::vector<std::string> names;
    for (const auto& [name, factory] : _registeredCommands)
        names.push_back(name);
    return names;
}

} // namespace Brindle::ServerSync
