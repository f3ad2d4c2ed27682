/*
 * Wraps the protobuf messages for commands. The base constructor fills the common data, and each
 * subclass then fills its own part of the same message through Cmd(), so a command is complete
 * once it is constructed. STCCommand goes the other way: it takes a finished PushCommand and only
 * reads from it.
 */
#include "framework/backend/sync/Command.h"

#include "framework/backend/messages/Payloads.h"
#include "framework/backend/messages/ProtobufJson.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/core/utils/RandomUtils.h"

#include "BR/Rpc/Cindral/packet_service.pb.h"

namespace Brindle::ServerSync {

using br::rpc::cindral::Packet;

namespace {

// The test comes first because mutable_data() would create the field. With null data it stays
// unset, which differs from an empty one.
template <class Kind>
void SetData(Kind& kind, const AnyPtr& data) {
    if (data)
        *kind.mutable_data() = *data;
}

} // namespace

// `_isDeferredResolved` is computed from `_isDeferred`, which must be declared before it, since
// members are initialized in the order of declaration. A command that is not deferred starts out
// resolved.
Command::Command(const std::string& name, Unique unique, Atomic atomic, Deferred deferred)
    : _cmd(std::make_unique<Packet::Command>()), _isDeferred(deferred != Deferred::No),
      _isDeferredResolved(!_isDeferred) {
    auto& common = *_cmd->mutable_common_data();
    common.set_id(RandomUtils::GetUuid());
    common.set_name(name);
    *common.mutable_ts() = GRPC::TimestampExtensions::ToTimestamp(TimeUtils::Now());
    common.set_unique(unique != Unique::No);
    common.set_atomic(atomic != Atomic::No);
}

// Defined here because unique_ptr needs the complete protobuf type to delete the message.
Command::~Command() = default;

const std::string& Command::Id() const { return _cmd->common_data().id(); }
const std::string& Command::Name() const { return _cmd->common_data().name(); }
// Whole seconds; the fraction stays in the message.
std::int64_t Command::Timestamp() const { return _cmd->common_data().ts().seconds(); }
bool Command::IsUnique() const { return _cmd->common_data().unique(); }
bool Command::IsAtomic() const { return _cmd->common_data().atomic(); }
std::string Command::ToString() const { return GRPC::ProtobufJson::ToDiagnosticString(*_cmd); }

// DeferredResolved runs at most once, and not at all for a command that was never deferred. The
// flag is set before the call, so a nested call does nothing.
void Command::ResolveDeferred() {
    if (!std::exchange(_isDeferredResolved, true))
        DeferredResolved();
}

// mutable_sync_command() creates the part even when data is null, so the message still shows its
// kind.
SyncCommand::SyncCommand(const AnyPtr& data) : Command("sync", Unique::Yes) {
    SetData(*Cmd().mutable_sync_command(), data);
}

EventCommand::EventCommand(const std::string& eventName, const AnyPtr& data) : Command("event", Atomic::No) {
    auto& event = *Cmd().mutable_event_command();
    event.set_type(eventName);
    // A second id, for the event itself, apart from the command's id in the common data.
    event.set_id(RandomUtils::GetUuid());
    SetData(event, data);
}

PurchaseCommand::PurchaseCommand(const std::string& receipt, const std::string& store)
    : Command("purchase", Atomic::No) {
    Cmd().mutable_purchase_command()->set_receipt(receipt);
    Cmd().mutable_purchase_command()->set_gateway(store);
}

CustomCommand::CustomCommand(const std::string& name, const AnyPtr& data, Unique unique, Atomic atomic,
                             Deferred deferred)
    : Command(name, unique, atomic, deferred) {
    SetData(*Cmd().mutable_custom_command(), data);
}

// Keeps its own copy, so the message passed in may change or go away afterwards.
STCCommand::STCCommand(const Packet::PushCommand& command) : _command(std::make_unique<Packet::PushCommand>(command)) {}

STCCommand::~STCCommand() = default;

const std::string& STCCommand::Id() const { return _command->id(); }
const std::string& STCCommand::Name() const { return _command->name(); }
std::int64_t STCCommand::Timestamp() const { return _command->ts().seconds(); }
// The reference points into that copy and is valid only as long as this object.
const GRPC::Any& STCCommand::Data() const { return _command->data(); }

} // namespace Brindle::ServerSync
