/*
 * Declares the map-backed receiver of pushed commands: names are registered first, and Receive
 * runs the factory found under a command's name.
 */
#pragma once

#include "framework/backend/sync/Command.h"

#include "engine/base/Object.h"

#include <map>
#include <vector>

namespace Brindle::ServerSync {

class CommandReceiver : public Object, public ICommandReceiver {
public:
    bool Receive(const br::rpc::cindral::Packet_PushCommand& command) override;
    void RegisterCommand(const std::string& name, std::shared_ptr<ISTCCommandFactory> factory) override;
    void RegisterCommand(const std::string& name, CommandCallback cbk) override;
    // An unknown name is ignored. Afterwards Receive returns false for the name, and it can be
    // registered again.
    void UnregisterCommand(const std::string& name) override { _registeredCommands.erase(name); }

    std::vector<std::string> RegisteredCommands() const;
    /// Sees each command before it runs.
    void SetListener(CommandCallback listener) { _listener = std::move(listener); }

private:
    std::map<std::string, std::shared_ptr<ISTCCommandFactory>> _registeredCommands;
    CommandCallback _listener;
};

} // namespace Brindle::ServerSync
