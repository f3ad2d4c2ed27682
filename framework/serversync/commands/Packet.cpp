/*
 * Gathers commands in order until they are written to one message, then gives them up one by one
 * as Take finds them by id. A unique command clears out those of its name as it enters. WriteTo
 * needs Id to be set, since value() throws without it.
 */
#include "framework/serversync/commands/Packet.h"

#include "framework/backend/messages/Payloads.h"

#include "engine/base/Console.h"

#include "BR/Rpc/Cindral/packet_service.pb.h"

#include <algorithm>

namespace Brindle::ServerSync {

bool Packet::Atomic() const {
    // True for an empty packet, too.
    return std::ranges::all_of(_commands, [](const PackedCommand& entry) { return entry.Command->IsAtomic(); });
}

Command* Packet::FindUnresolved() const {
    for (const PackedCommand& entry : _commands)
        if (!entry.Command->IsDeferredResolved())
            return entry.Command.get();
    return nullptr;
}

bool Packet::Add(std::shared_ptr<Command> cmd, CommandFinished callback) {
    if (cmd->IsUnique()) {
        const auto isReplaced = [&](const PackedCommand& entry) { return entry.Command->Name() == cmd->Name(); };
        // Walks from the last entry back, so the callbacks run in the order own, later, earlier.
        // With entries of times 10 and 12, a command of time 11 is refused at the first step; one
        // of 12 replaces both, as equal times pass.
        for (auto entry = _commands.rbegin(); entry != _commands.rend(); ++entry) {
            if (!isReplaced(*entry))
                continue;
            if (cmd->Timestamp() < entry->Command->Timestamp())
                return false;
            if (entry->Finished)
                callback = [newer = callback, older = entry->Finished](const AnyPtr& data, const ErrorPtr& error) {
                    if (newer)
                        Guard([&] { newer(data, error); });
                    older(data, error);
                };
        }
        // The list is changed only now, when no entry has proved newer.
        std::erase_if(_commands, isReplaced);
    }
    _commands.push_back({std::move(cmd), std::move(callback)});
    return true;
}

int Packet::Remove(const ICommandQueue::FilterDelegate& filter) {
    return filter ? static_cast<int>(std::erase_if(_commands, filter)) : 0;
}

std::optional<PackedCommand> Packet::Take(const std::string& id) {
    const auto found = std::ranges::find_if(_commands, [&](const auto& entry) { return entry.Command->Id() == id; });
    if (found == _commands.end())
        return std::nullopt;
    PackedCommand entry = std::move(*found);
    _commands.erase(found);
    return entry;
}

void Packet::WriteTo(br::rpc::cindral::Packet_Data& data) const {
    data.set_pid(Id.value());
    *data.mutable_ts() = GRPC::TimestampExtensions::ToTimestamp(_createdAt);
    for (const PackedCommand& entry : _commands)
        *data.add_commands() = entry.Command->Cmd();
}

} // namespace Brindle::ServerSync
