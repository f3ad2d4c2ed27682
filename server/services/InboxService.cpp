// Nobody can send messages through this server, so every inbox is empty.

#include "server/services/Services.h"

#include "Lexmoor/Rpc/inbox_service.pb.h"

namespace Server {
namespace {

using Messages = lexmoor::rpc::Inbox::Messages;

Messages::Response GetMessages(Backend&, const Caller&, const Messages::Request&) {
    Messages::Response response;
    response.mutable_data()->set_payload("[]");
    return response;
}

} // namespace

void AddInboxService(Router& router, Database&) { router.Add("/lexmoor.rpc.InboxService/GetMessages", GetMessages); }

} // namespace Server
