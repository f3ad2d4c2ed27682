#pragma once

// Users, the devices that may log them in, and their progress.
//
// A device holds one player's document and doesn't know whose. So after a link has brought it to another account, it
// "owes a sync": each login tells it to take the server's document, until it has sent one back. So does a device that
// comes with the id of its deleted account. One that knows of the deletion has erased its document and has a new id.

#include "server/rpc/Router.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

#include <nlohmann/json_fwd.hpp>

namespace Server {

namespace cindral = br::rpc::cindral;

bool UserExists(Backend& backend, std::uint64_t userId);
/// A guest whose only device has gone on with another account.
bool HasLeft(Backend& backend, std::uint64_t userId);
/// The device may log in as this user from now on, and owes a sync.
void MoveDevice(Backend& backend, const std::string& tokenHash, std::uint64_t userId);
/// The next user that this device registers begins without its progress.
void StartAfresh(Backend& backend, const std::string& tokenHash);

/// Empty until the first sync.
std::string LoadDocument(Backend& backend, std::uint64_t userId);
/// To look things up in. Its members lose their order: to keep that, the parser compares each with all before it.
nlohmann::json ReadDocument(Backend& backend, std::uint64_t userId);
void SaveDocument(Backend& backend, const Caller& caller, const std::string& document);

/// The token was given for that very account, and its owner hasn't signed out.
bool OwnsAccount(Backend& backend, cindral::User::Link::Provider provider, const std::string& id,
                 const std::string& accessToken);
/// The accounts that this server keeps for a player who goes: their names, keys and tokens.
void RemoveLinkedAccounts(Backend& backend, std::uint64_t userId);
/// Somebody had that id, and deleted the account.
bool WasRemoved(Backend& backend, std::uint64_t userId);

/// 0 where there is no number.
std::int64_t NumberAt(const nlohmann::json& object, const char* key);
/// The highest of all languages, at least 1.
std::int64_t LevelIn(const nlohmann::json& document);

void ListLinks(Backend& backend, std::uint64_t userId,
               google::protobuf::RepeatedPtrField<cindral::User::Link::Account>& accounts);
cindral::TermsOfService TermsOf(Backend& backend, std::uint64_t userId);
/// Other games, for players who are far enough and no children.
std::optional<cindral::CrossPromotion> CampaignFor(Backend& backend, std::uint64_t userId);

} // namespace Server
