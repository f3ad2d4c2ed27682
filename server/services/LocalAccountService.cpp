// Plays the outside providers of accounts. Whoever knows an account's key may sign in to it; each sign-in gets a token
// of its own, with which a player links the account to their progress.

#include "server/base/Basics.h"
#include "server/services/Accounts.h"
#include "server/services/Services.h"

#include "Lexmoor/Rpc/local_account_service.pb.h"

namespace Server {
namespace {

using google::protobuf::Empty;
using lexmoor::rpc::LocalAccount;
using Link = cindral::User::Link;

constexpr size_t kShortestName = 3;
// The limits count bytes, so a name of letters that take two each may have 30.
constexpr size_t kLongestAccountName = 60; // bytes
constexpr int kMostFriends = 200;
constexpr int kKeyLength = 20;
/// None that looks like another.
constexpr char kKeySigns[] = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";

// Each number gives ten signs, five bits at a time: 0 becomes A and 31 becomes 9, so there must be
// 32 signs to choose from. Two rounds make the 20 signs. The length must stay a multiple of ten,
// as the inner loop doesn't look at it: 25 would give a key of 30.
std::string NewKey() {
    std::string key;
    while (key.size() < kKeyLength)
        for (std::uint64_t bits = RandomId(), i = 0; i < 10; ++i, bits >>= 5)
            key += kKeySigns[bits & 31];
    return key;
}

/// As the player may type it.
std::string Plain(const std::string& key) {
    // Drops spaces and dashes and raises the letters: "abcd-efgh 23" becomes "ABCDEFGH23".
    std::string plain;
    for (const char sign : key)
        if (std::isalnum(static_cast<unsigned char>(sign)))
            plain += static_cast<char>(std::toupper(static_cast<unsigned char>(sign)));
    return plain;
}

// Other providers, such as ENGINE, are refused before SignIn reads or stores anything.
void RequireProvider(Link::Provider provider) {
    Require(provider == Link::FACEBOOK || provider == Link::GOOGLE, "This server plays no such provider.");
}

LocalAccount::SignIn::Response SignIn(Backend& backend, const Caller&, const LocalAccount::SignIn::Request& request) {
    RequireProvider(request.provider());
    LocalAccount::SignIn::Response response;
    auto& profile = *response.mutable_profile();
    // With a key the player returns to an existing account, and the name in the request is
    // ignored. Without one a new account is made, even if another has the same name.
    if (!request.key().empty()) {
        const auto account = backend.Store.Find("SELECT id, name FROM accounts WHERE provider = ? AND key_hash = ?",
                                                request.provider(), Hash(Plain(request.key())));
        if (!account)
            throw Refusal::InvalidLinkProviderToken();
        profile.set_id(account->Text(0));
        profile.set_name(account->Text(1));
    } else {
        Require(request.name().size() >= kShortestName && request.name().size() <= kLongestAccountName,
                "The name is too short, or too long.");
        profile.set_id(std::to_string(RandomId()));
        profile.set_name(request.name());
        // The table gets only the hash, so this answer is the player's one chance to note the key.
        // It is hashed without Plain, which works because NewKey uses nothing but capitals and
        // digits; other signs there would make the key useless.
        response.set_key(NewKey());
        backend.Store.Query("INSERT INTO accounts VALUES (?, ?, ?, ?)", request.provider(), profile.id(),
                            profile.name(), Hash(response.key()));
    }
    // Earlier tokens of the account stay good, so several devices can be signed in. The row ties
    // the token to one provider and id, as OwnsAccount requires.
    response.set_access_token(RandomToken());
    backend.Store.Query("INSERT INTO account_tokens VALUES (?, ?, ?)", Hash(response.access_token()),
                        request.provider(), profile.id());
    return response;
}

LocalAccount::People GetPeople(Backend& backend, const Caller&, const LocalAccount::Access& request) {
    // The join needs both the token and its account, so a token whose account was removed is
    // refused like an unknown one.
    const auto self = backend.Store.Find("SELECT id, name FROM account_tokens JOIN accounts USING (provider, id) "
                                         "WHERE provider = ? AND token_hash = ?",
                                         request.provider(), Hash(request.access_token()));
    if (!self)
        throw Refusal::InvalidLinkProviderToken();
    LocalAccount::People people;
    people.mutable_self()->set_id(self->Text(0));
    people.mutable_self()->set_name(self->Text(1));
    // Everybody else with an account at this provider counts as a friend. The newest come first,
    // and beyond 200 the oldest are left out.
    for (const Row& row : backend.Store.Query("SELECT id, name FROM accounts WHERE provider = ? AND id != ? "
                                              "ORDER BY rowid DESC LIMIT ?",
                                              request.provider(), self->Text(0), kMostFriends)) {
        LocalAccount::Profile& each = *people.add_friends();
        each.set_id(row.Text(0));
        each.set_name(row.Text(1));
    }
    return people;
}

Empty SignOut(Backend& backend, const Caller&, const LocalAccount::Access& request) {
    // Ends this one sign-in. Other tokens of the account and links already made remain, and an
    // unknown token changes nothing.
    backend.Store.Query("DELETE FROM account_tokens WHERE token_hash = ?", Hash(request.access_token()));
    return {};
}

} // namespace

void AddLocalAccountService(Router& router, Database& store) {
    // Neither table refers to users, so deleting a user doesn't empty them; RemoveLinkedAccounts
    // does that.
    store.Define(R"(
        CREATE TABLE IF NOT EXISTS accounts (provider INTEGER, id TEXT, name TEXT, key_hash TEXT,
            PRIMARY KEY (provider, id));
        CREATE TABLE IF NOT EXISTS account_tokens (token_hash TEXT PRIMARY KEY, provider INTEGER, id TEXT))");
    router.Add("/lexmoor.rpc.LocalAccountService/SignIn", SignIn);
    router.Add("/lexmoor.rpc.LocalAccountService/GetPeople", GetPeople);
    router.Add("/lexmoor.rpc.LocalAccountService/SignOut", SignOut);
}

void RemoveLinkedAccounts(Backend& backend, std::uint64_t userId) {
    // Must run while the user's rows in links still exist, since they name the accounts, and they
    // go when the user is deleted. A table's name can't be a bound parameter, so it is joined into
    // the text from this fixed list.
    for (const std::string table : {"account_tokens", "accounts"})
        backend.Store.Query(("DELETE FROM " + table +
                             " WHERE (provider, id) IN (SELECT provider, external_id FROM links WHERE user_id = ?)")
                                .c_str(),
                            userId);
}

// All three must match one row: a token for a Google account proves nothing about a Facebook
// account with the same id. SignOut deletes that row, and the proof with it.
bool OwnsAccount(Backend& backend, Link::Provider provider, const std::string& id, const std::string& accessToken) {
    return backend.Store
        .Find("SELECT 1 FROM account_tokens WHERE token_hash = ? AND provider = ? AND id = ?", Hash(accessToken),
              provider, id)
        .has_value();
}

} // namespace Server
