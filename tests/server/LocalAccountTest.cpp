/*
 * Checks local accounts, which stand in for an external link provider, and what the server keeps
 * of a player who is deleted or has only played. Signing in yields an account id and an access
 * token, and linking takes both, so the tests sign in first and pass the pair on. Some results
 * show in no answer, and for those the tests query the database directly. The last test follows
 * synced game data into the leaderboard.
 */
#include "tests/server/ServerTest.h"

#include "Lexmoor/Rpc/leaderboard_service.pb.h"
#include "Lexmoor/Rpc/local_account_service.pb.h"
#include "Lexmoor/Rpc/social_service.pb.h"

namespace Tests {
namespace {

using namespace lexmoor::rpc;
using Link = User::Link;

class LocalAccountTest : public ServerTest {
protected:
    // A name alone opens a new account, and the answer carries its key. A key with an empty name
    // opens the account it belongs to.
    Answer<LocalAccount::SignIn::Response> SignIn(const Device& device, const std::string& name,
                                                  const std::string& key = {}) {
        LocalAccount::SignIn::Request request;
        *request.mutable_context() = device.Context();
        request.set_provider(Link::FACEBOOK);
        request.set_name(name);
        request.set_key(key);
        return Call<LocalAccount::SignIn::Response>(device, "LocalAccountService/SignIn", request);
    }
    Answer<Link::Response> LinkTo(const Device& device, const std::string& id, const std::string& token) {
        Link::Request request;
        *request.mutable_context() = device.Context();
        request.mutable_facebook()->set_external_id(id);
        request.mutable_facebook()->set_access_token(token);
        return Call<Link::Response>(device, "cindral.UserService/Link", request);
    }
};

TEST_F(LocalAccountTest, OnlyTheKeyOpensAnAccountAndOnlyItsTokenLinksIt) {
    const Device ada = NewPlayer(1), cleo = NewPlayer(3);
    const auto account = SignIn(ada, "Ada");
    const std::string id = account->profile().id();
    EXPECT_EQ(account->key().size(), 20);
    EXPECT_EQ(LinkTo(cleo, id, "a guess").Outcome, "invalid_link_provider_token_error");
    // Signing in as "Ada" again makes a second account of that name, whose token does not fit the
    // first one's id.
    EXPECT_EQ(LinkTo(cleo, id, SignIn(cleo, "Ada")->access_token()).Outcome, "invalid_link_provider_token_error");
    EXPECT_EQ(LinkTo(ada, id, account->access_token())->type(), Link::NONE);

    std::string typed = account->key();
    // The key is typed as a person might: 10 letters, a hyphen and a space, then the other 10, all
    // in lower case. The 22 characters must still open the account.
    typed.insert(10, "- ");
    for (char& letter : typed)
        letter = static_cast<char>(std::tolower(letter));
    const auto again = SignIn(cleo, "", typed);
    EXPECT_EQ(again->profile().name(), "Ada");
    // The key is handed out only when the account is made; signing in with it returns none.
    EXPECT_EQ(again->key(), "");
    // The account is already linked to Ada's player, hence another type than the NONE she got.
    EXPECT_EQ(LinkTo(cleo, id, again->access_token())->type(), Link::LOOSE_TO_LINKED);
    EXPECT_EQ(SignIn(cleo, "", "WRONG").Outcome, "invalid_link_provider_token_error");

    LocalAccount::Access access;
    *access.mutable_context() = ada.Context();
    access.set_provider(Link::FACEBOOK);
    access.set_access_token(account->access_token());
    EXPECT_EQ(Call<LocalAccount::People>(ada, "LocalAccountService/GetPeople", access)->friends_size(), 1);
    EXPECT_EQ(Call(ada, "LocalAccountService/SignOut", access).Outcome, "ok");
    EXPECT_NE(Call(ada, "LocalAccountService/GetPeople", access).Outcome, "ok");
    // The column must not hold the key as it was handed out.
    EXPECT_EQ(server.Value("SELECT count(*) FROM accounts WHERE key_hash = '" + account->key() + "'"), "0");
}

TEST_F(LocalAccountTest, ADeletedPlayersIdIsNobodyElses) {
    Device ada = NewPlayer(1);
    const Device ben = NewPlayer(2);
    User::Remove::Request remove;
    *remove.mutable_request_context() = ada.BasicContext();
    EXPECT_EQ(Call(ada, "cindral.UserService/RemoveUser", remove).Outcome, "ok");

    Device thief{1, "another token"};
    // Ada's id stays bound to her own token after the removal, and her login at the end still
    // succeeds.
    EXPECT_EQ(Login(thief).Outcome, "invalid_security_token_error");
    Link::Mapping::Request mapping;
    *mapping.mutable_context() = ben.Context();
    // Id 1 is deleted and 77 never existed: the first is found but without info, the second is
    // left out of the answer.
    for (const char* id : {"1", "77"})
        mapping.add_accounts()->set_external_id(id);
    const auto found = Call<Link::Mapping::Response>(ben, "cindral.UserService/LinkMapping", mapping);
    ASSERT_EQ(found->data_size(), 1) << "nobody knows 77";
    EXPECT_FALSE(found->data(0).has_info());
    EXPECT_EQ(Login(ada).Outcome, "ok");
}

TEST_F(LocalAccountTest, ADeletedPlayersAccountGoesWithThem) {
    const Device ada = NewPlayer(1), ben = NewPlayer(2);
    const auto account = SignIn(ada, "Ada"), other = SignIn(ben, "Ben");
    LinkTo(ada, account->profile().id(), account->access_token());
    LinkTo(ben, other->profile().id(), other->access_token());
    User::Remove::Request remove;
    *remove.mutable_request_context() = ada.BasicContext();
    EXPECT_EQ(Call(ada, "cindral.UserService/RemoveUser", remove).Outcome, "ok");
    // Ada's row would make this "Ada,Ben"; the one token left below is Ben's.
    EXPECT_EQ(server.Value("SELECT group_concat(name) FROM accounts"), "Ben");
    EXPECT_EQ(server.Value("SELECT count(*) FROM account_tokens"), "1");
}

TEST_F(LocalAccountTest, WhoHasOnlyPlayedIsRankedByTheirProgress) {
    const Device ada = NewPlayer(1);
    Leaderboard::LocalRequest request;
    *request.mutable_context() = ada.Context();
    request.set_limit(5);
    const auto rank = [&] {
        return Call<Leaderboard::LocalResponse>(ada, "LeaderboardService/Local", request).Message;
    };
    EXPECT_EQ(rank().players(0).social_player().name(), "");

    // The name is cut to its first 15 characters, the points come from travel_points, and each
    // language keeps just its level.
    Sync(ada, R"({"name": "Ada of the long, long moor", "resources": {"travel_points": 40},
                  "language_progression": {"en": {"level": 9}}})");
    const auto ranking = rank();
    EXPECT_EQ(ranking.position(), 1);
    // This refers into ranking, which has to outlive it; taken straight from rank() it would
    // dangle.
    const Social::Player& player = ranking.players(0).social_player();
    EXPECT_EQ(player.name(), "Ada of the long");
    EXPECT_EQ(player.points(), 40);
    EXPECT_EQ(player.progression().at("en"), 9);

    // The avatar is 1,048,576 letters long and the sync accepts it, yet the whole ranking must
    // stay below 9,216 bytes.
    EXPECT_EQ(Sync(ada, R"({"name": "Ada", "avatar": ")" + std::string(1 << 20, 'a') + "\"}").Outcome, "ok");
    EXPECT_EQ(rank().players(0).social_player().name(), "Ada");
    EXPECT_LT(rank().ByteSizeLong(), 9 << 10) << "everybody's ranking carries it";
}

} // namespace
} // namespace Tests
