#pragma once

// Each service has a file. Its function makes the tables that it keeps and adds its methods; what belongs to a user
// refers to "users" and goes with that row. Only orders stay.

#include "server/rpc/Router.h"

#include <nlohmann/json_fwd.hpp>

namespace google::protobuf {
class Any;
class Timestamp;
} // namespace google::protobuf

namespace br::rpc::cindral {
class Packet_Command_EventCommand;
class Track_Event;
} // namespace br::rpc::cindral

namespace lexmoor::rpc {
class Social_Player;
}

namespace Server {

void AddUserService(Router& router, Database& store);
void AddLocalAccountService(Router& router, Database& store);
void AddLinkService(Router& router, Database& store);
void AddLegalAgreementService(Router& router, Database& store);
void AddPacketService(Router& router, Database& store);
void AddTrackService(Router& router, Database& store);
void AddPingService(Router& router, Database& store);
void AddNotificationService(Router& router, Database& store);
void AddConfigService(Router& router, Database& store);
void AddConfigCatalogService(Router& router, Database& store);
void AddDictionaryService(Router& router, Database& store);
void AddSocialService(Router& router, Database& store);
void AddLeaderboardService(Router& router, Database& store);
void AddTournamentService(Router& router, Database& store);
void AddInboxService(Router& router, Database& store);
void AddCPAFlagService(Router& router, Database& store);
void AddUserProfileService(Router& router, Database& store);
void AddPurchaseService(Router& router, Database& store);
void AddMultiPlayerService(Router& router, Database& store);

// What services ask of each other.

/// Goes to the user's game with every answer to a packet, until that acknowledges it.
void AddPush(Backend& backend, std::uint64_t userId, const std::string& name, const std::string& json);
/// Who an event came from. Without a login these are only the sender's words.
struct EventSource {
    bool IsLoggedIn = true;
    std::uint64_t UserId = 0;
    std::uint64_t SessionId = 0;
};
/// Once, however often it arrives. False for one that is malformed or too large.
bool StoreEvent(Backend& backend, const EventSource& source, const br::rpc::cindral::Track_Event& event);
bool StoreEvent(Backend& backend, const EventSource& source, const br::rpc::cindral::Packet_Command_EventCommand& event,
                const google::protobuf::Timestamp& time);
/// The user has a place in the rankings from now on.
void EnsureRecord(Backend& backend, std::uint64_t userId);
/// After a sync: until the game sends their record, it is made from the document.
void RenewRecord(Backend& backend, std::uint64_t userId);
bool HasBlocked(Backend& backend, std::uint64_t userId, std::uint64_t otherId);
/// What others may see of a user.
lexmoor::rpc::Social_Player PublicRecord(Backend& backend, std::uint64_t userId);
/// A name as others see it: without what exceeds the game's length.
std::string CutName(const std::string& name);
/// The inbox's commands in a packet. 0, or the code of the failure.
int RunInboxCommand(Backend& backend, const Caller& caller, const std::string& name, const std::string& json);
/// The user's messages for a login, with the letters that the configuration has for their level.
Json InboxOf(Backend& backend, std::uint64_t userId, const Json& config, std::int64_t level);

/// The running tournament, else the next one, for a login.
Json AnnounceTournament(Backend& backend, const Json& config);

/// Whether any purchase of theirs was valid.
bool HasPurchased(Backend& backend, std::uint64_t userId);
/// The user has what the order bought. False when it isn't theirs.
bool ConfirmPurchase(Backend& backend, std::uint64_t userId, const std::string& orderId, const std::string& gateway);

void PackJson(std::string json, google::protobuf::Any& any);
/// None unless it holds a JSON object of at most that many bytes.
std::optional<std::string> UnpackJsonObject(const google::protobuf::Any& any, size_t largest);

} // namespace Server
