/*
 * Builds the server commands that add an inbox message or remove one. Each constructor turns its
 * argument into an attribute dictionary, packs it with `ToAny` and hands it to the base class
 * together with the command's name.
 */
#include "game/social/inbox/InboxCommands.h"

#include "game/contracts/social/SocialData.h"
#include "game/model/utils/Documents.h"

#include "framework/backend/messages/Payloads.h"
#include "framework/core/attributes/AttrValue.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"

namespace Lexmoor {
namespace {

AttrDic DataOf(const InboxHistoryData::Outgoing& message) {
    // A receiver id that can't be parsed is only logged; the command is still built with it.
    if (!ParseUserId(message.ReceiverUserId))
        Log::e(Format("Trying to send an message with an invalid receiver id '{0}' tags '{1}'", message.ReceiverUserId,
                      message.Tags.ToString()));
    // `IsQueued` is left out, as it describes only the queue of this run.
    AttrDic data;
    data.SetValue("receiver_user_id", message.ReceiverUserId);
    data.Set("tags", message.Tags);
    data.Set("payload", message.Payload);
    data.SetValue("message_id", message.Id);
    return data;
}

} // namespace

InboxAddMessageCommand::InboxAddMessageCommand(const InboxHistoryData::Outgoing& message)
    : CustomCommand("inbox.message.add", GRPC::AttrGrpcExtensions::ToAny(DataOf(message)), Atomic::No) {}

InboxDeleteMessageCommand::InboxDeleteMessageCommand(const std::string& messageId)
    : CustomCommand("inbox.message.remove",
                    GRPC::AttrGrpcExtensions::ToAny(Documents::Wrap("message_id", AttrValue(messageId))), Atomic::No) {}

} // namespace Lexmoor
