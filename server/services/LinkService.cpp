// The user service's calls about accounts at other providers: those that this server plays itself, and the test link,
// whose account belongs to whoever knows the token that it was first linked with.

#include "server/base/Basics.h"
#include "server/services/Accounts.h"
#include "server/services/Services.h"

#include "Lexmoor/Rpc/account_merge.pb.h"
#include "Lexmoor/Rpc/social_service.pb.h"

#include <nlohmann/json.hpp>

namespace Server {
namespace {

using Link = cindral::User::Link;

// In bytes, and checked for the test link only; the other providers' ids must match a stored
// account.
constexpr size_t kLongestAccountId = 256;
constexpr int kMostAccounts = 5000;

/// What the player sees of the other account before deciding.
lexmoor::rpc::AccountMerge::UserInfo Summary(Backend& backend, std::uint64_t userId) {
    nlohmann::json document = ReadDocument(backend, userId);
    lexmoor::rpc::AccountMerge::UserInfo info;
    info.set_level(LevelIn(document));
    // The document isn't const, so that operator[] adds a null where there are no resources.
    // NumberAt then gives 0 for each of them.
    const nlohmann::json& resources = document["resources"];
    info.set_gold(NumberAt(resources, "gold"));
    info.set_points(NumberAt(resources, "travel_points"));
    info.set_trophies(NumberAt(resources, "trophies"));
    info.set_stars(NumberAt(resources, "star"));
    return info;
}

/// An account that its owner wants to link.
struct Claim {
    Link::Provider Provider;
    std::string ExternalId;
    /// Only the test link keeps it.
    std::string AccessHash = {};
};

/// One question at a time waits for each user.
void AwaitDecision(Backend& backend, const Caller& caller, const Claim& claim, const Link::Response& question) {
    // The user's id is the key, so a new question replaces the one before, whose token then
    // confirms nothing. The token itself isn't stored, only its hash.
    backend.Store.Query("REPLACE INTO link_decisions VALUES (?, ?, ?, ?, ?, ?)", caller.UserId,
                        Hash(question.confirm_link_token()), claim.Provider, claim.ExternalId, claim.AccessHash,
                        question.user_id());
}

// Provider and external id are the key, so an account that belongs to another user moves to this
// one. Confirm relies on that for KEEP; whoever calls this must have settled the ownership first.
void Join(Backend& backend, std::uint64_t userId, const Claim& claim) {
    backend.Store.Query("REPLACE INTO links VALUES (?, ?, ?, ?)", claim.Provider, claim.ExternalId, userId,
                        claim.AccessHash);
}

std::optional<Row> OwnerOf(Backend& backend, const Claim& claim) {
    return backend.Store.Find("SELECT user_id, access_hash FROM links WHERE provider = ? AND external_id = ?",
                              claim.Provider, claim.ExternalId);
}

/// Refuses what the caller can't prove. A name or an id proves nothing: everybody sees them.
Claim Verify(Backend& backend, const Link::Request& request) {
    // The proof is a token from LocalAccountService's SignIn. The access hash stays empty for
    // these providers.
    const auto verified = [&](Link::Provider provider, const auto& account) {
        if (!OwnsAccount(backend, provider, account.external_id(), account.access_token()))
            throw Refusal::InvalidLinkProviderToken();
        return Claim{provider, account.external_id()};
    };
    if (request.has_facebook())
        return verified(Link::FACEBOOK, request.facebook());
    if (request.has_google())
        return verified(Link::GOOGLE, request.google());
    // A request with no account at all ends here too: protobuf then gives an empty Engine, whose
    // missing id is refused below.
    const Link::Engine& account = request.engine();
    if (account.external_id().empty() || account.external_id().size() > kLongestAccountId)
        throw Refusal::InvalidLinkData("This server doesn't know the provider.");
    const Claim claim{Link::ENGINE, account.external_id(), Hash(account.access_token())};
    // Without an owner any token but an empty one will do, and its hash is what later claims are
    // compared with once Join has stored it.
    const auto owner = OwnerOf(backend, claim);
    if (account.access_token().empty() || (owner && owner->Text(1) != claim.AccessHash))
        throw Refusal::InvalidLinkProviderToken();
    return claim;
}

Link::Response AddLink(Backend& backend, const Caller& caller, const Link::Request& request) {
    // With this setting on, a test account may bring the answer that it wants. That answer goes
    // back unchanged, and its token and user id are stored as the question, so that Confirm can
    // follow as usual. Type NONE takes the ordinary way.
    if (const Link::Engine& test = request.engine();
        backend.Settings.ObeysTestLinks && test.response().type() != Link::NONE) {
        AwaitDecision(backend, caller, {Link::ENGINE, test.external_id(), Hash(test.access_token())}, test.response());
        return test.response();
    }

    const Claim claim = Verify(backend, request);
    Link::Response response;
    // A free account is joined at once, and one that the caller already has changes nothing. One
    // that belongs to somebody else isn't touched here: the caller gets a token and a summary of
    // the other user, and Confirm carries out the decision.
    if (const auto owner = OwnerOf(backend, claim); !owner) {
        Join(backend, caller.UserId, claim);
    } else if (owner->Number(0) == caller.UserId) {
        response.set_type(Link::LINKED_TO_SAME);
    } else {
        // Tells whether the caller has other links already, or is still loose.
        const bool hasLinks = backend.Store.Find("SELECT 1 FROM links WHERE user_id = ?", caller.UserId).has_value();
        response.set_type(hasLinks ? Link::LINKED_TO_LINKED : Link::LOOSE_TO_LINKED);
        response.set_confirm_link_token(RandomToken());
        response.set_user_id(owner->Number(0));
        response.mutable_info()->mutable_data()->PackFrom(Summary(backend, response.user_id()));
        // Comes last, since it reads the token and the user id from the response.
        AwaitDecision(backend, caller, claim, response);
    }
    return response;
}

Link::Confirm::Response Confirm(Backend& backend, const Caller& caller, const Link::Confirm::Request& request) {
    // Finding and deleting are one statement, so a question can be answered only once, whatever
    // the decision is. The token must belong to this caller; a wrong one leaves the question
    // waiting.
    const auto question = backend.Store.Find("DELETE FROM link_decisions WHERE user_id = ? AND token_hash = ? "
                                             "RETURNING provider, external_id, access_hash, other_user_id",
                                             caller.UserId, Hash(request.confirm_link_token()));
    if (!question)
        throw Refusal::InvalidLinkData("Nobody has asked for this decision.");

    Link::Confirm::Response response;
    response.set_user_id(caller.UserId);
    const std::uint64_t other = question->Number(3);
    // The caller keeps their progress and takes the account over. The other user remains, without
    // this link.
    if (request.decision() == Link::KEEP) {
        Join(backend, caller.UserId,
             {static_cast<Link::Provider>(question->Number(0)), question->Text(1), question->Text(2)});
    } else if (request.decision() == Link::CHANGE) {
        // The other user may have been deleted while the question waited. Then the answer is 0,
        // and the device begins without the caller's progress. When the other user is the caller,
        // the device stays where it is.
        response.set_user_id(UserExists(backend, other) ? other : 0);
        if (response.user_id() == 0)
            StartAfresh(backend, caller.TokenHash);
        else if (response.user_id() != caller.UserId)
            MoveDevice(backend, caller.TokenHash, response.user_id());
    }
    return response;
}

/// 0 for none.
std::uint64_t UserOf(Backend& backend, const Link::Account& account) {
    const std::string& id = account.external_id();
    // Here the external id is the user's own id, so links has no part in it. A deleted user still
    // counts, so that Map can list them without a profile.
    if (account.provider() == Link::BRINDLE) {
        const std::uint64_t userId = ParseId(id);
        return UserExists(backend, userId) || WasRemoved(backend, userId) ? userId : 0;
    }
    const auto link =
        backend.Store.Find("SELECT user_id FROM links WHERE provider = ? AND external_id = ?", account.provider(), id);
    return link ? link->Number(0) : 0;
}

Link::Mapping::Response Map(Backend& backend, const Caller&, const Link::Mapping::Request& request) {
    Require(request.accounts_size() <= kMostAccounts, "Too many accounts.");
    Link::Mapping::Response response;
    // The 0 is there from the beginning, so that one test skips both accounts of nobody and users
    // already listed. Accounts of users 0, 7 and 7 give a single entry, for 7.
    std::set<std::uint64_t> listed{0};
    for (const Link::Account& account : request.accounts()) {
        const std::uint64_t userId = UserOf(backend, account);
        if (!listed.insert(userId).second)
            continue;
        Link::Mapping::Data& data = *response.add_data();
        data.set_user_id(userId);
        // The entry was added before this test, so it stays in the answer with nothing but the
        // user id.
        if (!UserExists(backend, userId) || HasLeft(backend, userId))
            continue; // without a profile, their friends forget them
        ListLinks(backend, userId, *data.mutable_accounts());
        data.mutable_info()->mutable_data()->PackFrom(PublicRecord(backend, userId));
    }
    return response;
}

} // namespace

void AddLinkService(Router& router, Database& store) {
    // A deleted user takes their links and their open question along. other_user_id has no such
    // reference, which is why Confirm asks whether that user still exists.
    store.Define(R"(
        CREATE TABLE IF NOT EXISTS links (
            provider INTEGER, external_id TEXT, user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
            access_hash TEXT, PRIMARY KEY (provider, external_id));
        DROP TABLE IF EXISTS link_questions;
        CREATE TABLE IF NOT EXISTS link_decisions (
            user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE, token_hash TEXT, provider INTEGER,
            external_id TEXT, access_hash TEXT, other_user_id INTEGER))");
    router.Add("/br.rpc.cindral.UserService/Link", AddLink);
    router.Add("/br.rpc.cindral.UserService/LinkConfirm", Confirm);
    router.Add("/br.rpc.cindral.UserService/LinkMapping", Map);
}

// Appends to what the list already holds. The access hash is left out.
void ListLinks(Backend& backend, std::uint64_t userId, google::protobuf::RepeatedPtrField<Link::Account>& accounts) {
    for (const Row& link : backend.Store.Query("SELECT provider, external_id FROM links WHERE user_id = ?", userId)) {
        Link::Account& account = *accounts.Add();
        account.set_provider(static_cast<Link::Provider>(link.Number(0)));
        account.set_external_id(link.Text(1));
    }
}

} // namespace Server
