#pragma once

#include "framework/backend/sync/ICommandQueue.h"
#include "framework/core/time/TimeUtils.h"

#include <vector>

namespace br::rpc::cindral {
class Packet_Data;
}

namespace Brindle::ServerSync {

/// Commands that travel together.
class Packet {
public:
    /// None until it is first sent.
    std::optional<std::int64_t> Id;

    int Count() const { return static_cast<int>(_commands.size()); }
    /// None of its commands waits for a flush.
    bool Atomic() const;
    /// The first that is still to be completed; none when the packet is ready.
    Command* FindUnresolved() const;
    bool IsReady() const { return !FindUnresolved(); }

    /// A unique command takes the place of those of its name; their callbacks run after its own. False, and nothing
    /// changed, when one of them is newer.
    bool Add(std::shared_ptr<Command> cmd, CommandFinished callback);
    int Remove(const ICommandQueue::FilterDelegate& filter);
    /// Takes the command out; none when there is none of this id.
    std::optional<PackedCommand> Take(const std::string& id);
    const std::vector<PackedCommand>& Commands() const { return _commands; }

    void WriteTo(br::rpc::cindral::Packet_Data& data) const;

private:
    DateTime _createdAt = TimeUtils::Now();
    std::vector<PackedCommand> _commands;
};

} // namespace Brindle::ServerSync
