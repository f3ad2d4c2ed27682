/*
 * Remembers which conversion events a user has reached. A request is checked and stored as one row
 * for each user and type, which goes when the user is deleted.
 */
#include "server/services/Services.h"

#include "Lexmoor/Rpc/cpa_flags_service.pb.h"

namespace Server {
namespace {

using lexmoor::rpc::CPAFlag;

CPAFlag::CPAFlagResponse Event(Backend& backend, const Caller& caller, const CPAFlag::CPAFlagRequest& request) {
    Require(!request.event_type().empty() && request.event_type().size() <= 64, "That is no conversion event.");
    // A type that is reported again meets the primary key and is ignored, so a repeated call gets
    // the same empty answer.
    backend.Store.Query("INSERT OR IGNORE INTO conversions VALUES (?, ?)", caller.UserId, request.event_type());
    return {};
}

} // namespace

void AddCPAFlagService(Router& router, Database& store) {
    store.Define(R"(CREATE TABLE IF NOT EXISTS conversions (
        user_id INTEGER REFERENCES users ON DELETE CASCADE, type TEXT, PRIMARY KEY (user_id, type)))");
    router.Add("/lexmoor.rpc.CPAFlagService/Event", Event);
}

} // namespace Server
