#include "server/services/Services.h"

#include "BR/Rpc/Cindral/ping_service.pb.h"

namespace Server {
namespace {

google::protobuf::Empty Ping(Backend&, const Caller&, const br::rpc::cindral::Ping::Request&) { return {}; }

} // namespace

void AddPingService(Router& router, Database&) {
    router.Add("/br.rpc.cindral.PingService/Ping", Ping, Access::Anybody);
}

} // namespace Server
