#include "tests/framework/login/services/LoginTest.h"

#include "framework/login/IAccountDeleter.h"
#include "framework/login/IGameDataLoader.h"
#include "framework/login/services/account/Credentials.h"
#include "framework/login/services/account/LoginService.h"

#include "engine/base/Files.h"

namespace Brindle::Login {
namespace {

using GRPC::ErrorExtensions;
using Request = cindral::User::Login::Request;
using testing::ElementsAre;
using testing::IsEmpty;

/// Everybody who has a part in a login.
struct Game : Object,
              IGameDataLoader,
              ILoginErrorPreprocessor,
              ILoginRequestListener,
              ILoginDataListener,
              ILoginUserListener,
              ILoginErrorListener {
    explicit Game(Lines& log) : log(log) {}

    Lines& log;
    bool playsOffline = false;
    GameDataParseResult result = GameDataParseResult::Success;

    Task<GameDataParseResult> LoadRemote(const google::protobuf::Any&, bool forced, CancellationToken) override {
        log.push_back(forced ? "load forced" : "load");
        co_return result;
    }
    Task<GameDataParseResult> LoadRemote(const Json::JsonToken&, bool, CancellationToken) override { co_return result; }
    Task<GameDataParseResult> LoadLocal(CancellationToken) override {
        log.push_back("load local");
        co_return result;
    }
    void Reset() override {}
    std::shared_ptr<const PlatformError> ProcessError(const PlatformError& error) override {
        return playsOffline ? nullptr : std::make_shared<PlatformError>(error);
    }
    void OnLoginRequest() override { log.push_back("request"); }
    void OnLoginResponse(const ErrorPtr& error) override { log.push_back(error ? "bad response" : "response"); }
    void OnNewGenericData(const GenericData&) override { log.push_back("data"); }
    void OnNewLocalUser(LocalUser&) override { log.push_back("user"); }
    void OnLoginError(const ErrorPtr&) override {}
};

class AccountTest : public LoginTest {
protected:
    AccountTest() { Start(); }

    void BindMore(Container& container) override {
        container.Bind<ILoginErrorPreprocessor>().ToInstance(&game);
        container.Bind<ILoginRequestListener>().ToLookup<ILoginErrorPreprocessor>();
        container.Bind<ILoginDataListener>().ToLookup<ILoginErrorPreprocessor>();
        container.Bind<ILoginUserListener>().ToLookup<ILoginErrorPreprocessor>();
        if (loadsGameData)
            container.Bind<IGameDataLoader>().ToInstance(&game);
    }

    void Login() {
        outcome = "waits";
        Service<ILoginService>().Login([this](const ErrorPtr& error) {
            outcome = error ? ErrorExtensions::CaseName(*ErrorExtensions::RpcError(error)) : "done";
        });
    }

    /// A whole answer, but for the line that begins with `without`.
    static std::string Response(const std::string& without = "-", const std::string& more = {}) {
        const auto part = [&](const std::string& line) { return line.starts_with(without) ? "" : line + " "; };
        return part("game_data { data { type_url: 'json' } }") + "generic_data { " + more +
               part("server_ts { seconds: 2000000000 }") + part("terms_of_service { data { is_anonymous: true } }") +
               "user { " + part("user_id: " + std::to_string(Users().UserId())) +
               "session_id: 5 registration_ts { seconds: 86400 } user_importance: SEAL } }";
    }

    std::filesystem::path TokenFile() const { return folder / "Keystone/Credentials/BrindleLoginClientToken"; }

    Game game{neighbours.log};
    bool loadsGameData = true;
    std::string outcome;
};

TEST_F(AccountTest, AFirstLoginMakesAnIdentityThatTheNextRunHasToo) {
    Service<ILoginServiceInternal>().SetLinkState(cindral::User::Link::LOOSE_TO_LINKED);
    Login();
    const auto first = backend.Request<Request>();
    EXPECT_NEAR(first.user_id() >> 31, Time::SharedTimeUtils::Timestamp(), 60);
    EXPECT_EQ(first.security_token().size(), 36);
    EXPECT_EQ(first.ad_tracking_status(), "notapplicable");
    EXPECT_EQ(first.link_type(), cindral::User::Link::LOOSE_TO_LINKED);
    EXPECT_EQ(backend.Options().Timeout, 120);
    EXPECT_FALSE(Users().UserHasRegistered());
    EXPECT_THAT(*ReadWholeFile(TokenFile()), testing::Not(testing::HasSubstr(first.security_token().substr(0, 8))));

    backend.Answer(Response("-", "app_data_updated_by: BACKEND "));
    EXPECT_EQ(outcome, "done");
    EXPECT_THAT(Log(), ElementsAre("request", "data", "load forced", "user", "response", "game.login"));
    EXPECT_EQ(Users().SessionId(), 5);
    EXPECT_TRUE(Users().User()->IsPayer());
    EXPECT_NEAR(Time::SharedTimeUtils::Timestamp(), 2000000000, 60);
    appEvents.TriggerGameWillRestart();
    EXPECT_EQ(Users().User()->Id, 0);
    Login();
    EXPECT_EQ(backend.Request<Request>().link_type(), cindral::User::Link::NONE);

    Start();
    EXPECT_EQ(Users().UserId(), first.user_id());
    EXPECT_EQ(Users().SecurityToken(), first.security_token());
    EXPECT_TRUE(Users().UserHasRegistered());
}

TEST_F(AccountTest, WithoutTheBackendTheLastLoginsUserPlays) {
    Login();
    backend.Answer(Response());
    Start();
    Log();
    game.playsOffline = true;
    Login();
    backend.Fail(Failures::CreateTimeoutErrorRpcException(""));
    EXPECT_EQ(outcome, "done");
    EXPECT_THAT(Log(), ElementsAre("request", "session.start", "load local"));
    EXPECT_EQ(Users().User()->RegistrationTime, DateTime(1970, 1, 2));
    EXPECT_TRUE(Users().User()->IsAnonymous);
    EXPECT_NE(Users().SessionId(), 5);
}

TEST_F(AccountTest, AnIncompleteAnswerFailsBeforeAnythingIsStored) {
    for (const char* missing : {"game_data", "server_ts", "terms_of_service", "user_id"}) {
        Login();
        backend.Answer(Response(missing));
        EXPECT_EQ(outcome, "GameDataError") << missing;
        EXPECT_THAT(Log(), ElementsAre("request", "bad response", testing::HasSubstr("Corrupted game data")));
        EXPECT_FALSE(Users().UserHasRegistered());
        EXPECT_TRUE(std::filesystem::is_empty(Service<LoginService>().UserDataPath()));
        EXPECT_EQ(Time::SharedTimeUtils::Offset(), TimeSpan());
    }
}

TEST_F(AccountTest, AGameThatLoadsNoDataNeedsNone) {
    loadsGameData = false;
    Start();
    Login();
    backend.Answer(Response("game_data"));
    EXPECT_EQ(outcome, "done");
    EXPECT_THAT(Log(), ElementsAre("request", "data", "user", "response", "game.login"));
}

TEST_F(AccountTest, GameDataThatDoesNotLoadFailsTheLogin) {
    for (const auto& [result, error] : {std::pair{GameDataParseResult::ParseError, "GameDataError"},
                                        {GameDataParseResult::GameConfigRollback, "LoginRequiredError"},
                                        {GameDataParseResult::ServiceError, "RpcError"}}) {
        game.result = result;
        Login();
        backend.Answer(Response());
        EXPECT_EQ(outcome, error);
        EXPECT_THAT(Log(), testing::Not(testing::Contains("user")));
    }
}

TEST_F(AccountTest, OnlyAUserWhoNeverRegisteredTriesOtherIds) {
    std::set<std::uint64_t> ids;
    std::set<std::string> tokens;
    for (Login(); !backend.Waiting().empty();) {
        ids.insert(backend.Request<Request>().user_id());
        tokens.insert(backend.Request<Request>().security_token());
        backend.Fail(Failures::CreateInvalidSecurityTokenErrorRpcException("taken"));
    }
    EXPECT_EQ(ids.size(), 6);
    EXPECT_EQ(tokens.size(), 1);
    EXPECT_EQ(outcome, "InvalidSecurityTokenError");
    EXPECT_EQ(Log().back(), R"(errors.login_error {"error":{"login":{"error_id":"invalid_security_token",)"
                            R"("error_details":"taken","error_source":"Login"}}})");

    Users().SetUserId(42);
    Login();
    backend.Fail(Failures::CreateInvalidSecurityTokenErrorRpcException(""));
    EXPECT_EQ(outcome, "InvalidSecurityTokenError");
    EXPECT_EQ(Users().UserId(), 42);
}

TEST_F(AccountTest, ACancelledLoginIsSilentOnlyWhenTheClientCancelledIt) {
    Login();
    backend.Fail(Failures::CreateCancelledErrorRpcException("by the server"));
    EXPECT_EQ(outcome, "UnavailableError");
    EXPECT_THAT(Log(), ElementsAre("request"));

    Login();
    Login();
    EXPECT_TRUE(backend.Options().Cancellation.IsCancelled());
    backend.Fail(Failures::CreateCancelledErrorRpcException(""));
    appEvents.TriggerGameWillRestart();
    backend.Answer(Response());
    EXPECT_EQ(outcome, "waits");
    EXPECT_THAT(Log(), ElementsAre("request", "request"));
}

TEST_F(AccountTest, AnotherUserIsTheDevicesOnceTheirProgressHasLoaded) {
    Users().SetUserId(2);
    const std::string answer = Response();
    Users().SetUserId(1);
    const auto change = [&] {
        Service<ILoginServiceInternal>().SetNextUser(2);
        Login();
        EXPECT_EQ(backend.Request<Request>().user_id(), 2);
        EXPECT_EQ(Users().UserId(), 1);
    };
    change();
    Start(); // after a kill
    EXPECT_EQ(Users().UserId(), 1);
    backend.Answer(answer);

    game.result = GameDataParseResult::ParseError;
    change();
    backend.Answer(answer);
    EXPECT_EQ(Users().UserId(), 1);

    game.result = GameDataParseResult::Success;
    change();
    backend.Answer(answer);
    Start();
    EXPECT_EQ(Users().UserId(), 2);
}

TEST_F(AccountTest, TheDeviceBecomesAnotherUserOnlyWhereThatIsAllowed) {
    EXPECT_EQ(FindService<IUserSwitcher>(), nullptr);
    settings.AllowUserSwitch = true;
    Start();
    Service<IUserSwitcher>().SetStoredUser(7, "theirs");
    Start();
    EXPECT_EQ(Users().UserId(), 7);
    EXPECT_EQ(Users().SecurityToken(), "theirs");
    EXPECT_TRUE(Users().UserHasRegistered());
}

TEST_F(AccountTest, FriendsWithoutAnIdAreFoundByTheOneOfThisRun) {
    const UserList friends{std::make_shared<User>(), std::make_shared<User>()};
    Users().AddFriends(friends);
    UserList found;
    Users().GetFriendsByTempId({friends[1]->TempId, "", "nobody's"}, found);
    EXPECT_THAT(found, ElementsAre(friends[1]));
}

TEST_F(AccountTest, ATokenThatCannotBeOpenedIsNeverReplaced) {
    const std::string token = Users().SecurityToken();
    std::filesystem::rename(TokenFile(), folder / "elsewhere");
    std::filesystem::create_symlink(folder / "on a disk that is away", TokenFile());
    Start();
    const Tests::ExpectedLog log("can't be read");
    Login();
    EXPECT_EQ(backend.Waiting(), "");
    EXPECT_EQ(outcome, "UnavailableError");

    std::filesystem::rename(folder / "elsewhere", folder / "on a disk that is away");
    EXPECT_EQ(Users().SecurityToken(), token);
}

TEST_F(AccountTest, ADamagedDeviceIdLeavesTheTokenReadable) {
    const std::string token = Users().SecurityToken();
    for (const char* damaged : {"", "no hex digits 16", "\xFF\xFE"}) {
        WriteWholeFile(folder / "device-id", damaged);
        Start();
        EXPECT_EQ(Users().SecurityToken(), token);
    }
    std::filesystem::remove(folder / "device-id-copy");
    Start();
    EXPECT_EQ(Users().SecurityToken(), token);
}

TEST_F(AccountTest, AnotherDevicesTokenIsKeptAndNeverUsed) {
    const std::string token = Users().SecurityToken(), file = *ReadWholeFile(TokenFile());
    Users().SetUserId(42);
    for (const char* copy : {"device-id", "device-id-copy"})
        WriteWholeFile(folder / copy, "0123456789abcdef");
    Start();
    const Tests::ExpectedLog log("another device's");
    Login();
    EXPECT_NE(backend.Request<Request>().security_token(), token);
    EXPECT_FALSE(Users().UserHasRegistered());
    EXPECT_EQ(ReadWholeFile(TokenFile() += ".damaged_1"), file);
}

TEST_F(AccountTest, WhatEarlierVersionsStoredStillCounts) {
    storage.Save("BrindleLoginUserId", "18446744073709551615");
    storage.Save("BrindleLoginClientToken", "plain");
    WriteWholeFile(folder / "Keystone", "in the way");
    {
        const Tests::ExpectedLog log("Keystone");
        EXPECT_EQ(Users().SecurityToken(), "plain");
    }
    EXPECT_TRUE(storage.ContainsKey("BrindleLoginClientToken")) << "it is the only copy";

    std::filesystem::remove(folder / "Keystone");
    Start();
    EXPECT_EQ(Users().SecurityToken(), "plain");
    EXPECT_FALSE(storage.ContainsKey("BrindleLoginClientToken"));
    EXPECT_EQ(CredentialStore::Load("BrindleLoginClientToken"), "plain");
    EXPECT_TRUE(Users().UserHasRegistered());
    EXPECT_EQ(Users().UserId(), UINT64_MAX);
}

TEST_F(AccountTest, ASupportLinkLeavesTheDevicesOwnIdentityAlone) {
    const std::uint64_t own = Users().UserId();
    Users().OnReceivedAppSource({"lexmoor://gift?userId=7&privilegedToken=key", true});
    EXPECT_EQ(Users().UserId(), own);

    Users().OnReceivedAppSource({"lexmoor://load-external-user?userId=7&a[-1]=2&privilegedToken=a%20key", true});
    Login();
    EXPECT_EQ(backend.Request<Request>().user_id(), 7);
    EXPECT_EQ(backend.Request<Request>().privileged_token(), "a key");
    backend.Answer(Response());
    Users().ClearStoredUser();

    Start();
    EXPECT_EQ(Users().UserId(), own);
    EXPECT_FALSE(Users().UserHasRegistered());
}

TEST_F(AccountTest, OnlyADeletionThatTheBackendConfirmsForgetsTheUser) {
    Login();
    backend.Answer(Response());
    Log();
    const std::uint64_t id = Users().UserId();
    const std::string token = Users().SecurityToken();
    const auto remove = [] {
        return Service<IAccountDeleter>().RemoveUser({}, IAccountDeleter::ActionAfterDeletion::Restart);
    };

    const Task<> cancelled = remove(), failed = remove();
    backend.Fail(Failures::CreateCancelledErrorRpcException(""));
    backend.Fail(Failures::CreateTimeoutErrorRpcException(""));
    EXPECT_TRUE(cancelled.IsCancelled());
    EXPECT_THROW(failed.Result(), GRPC::RpcErrorException);
    EXPECT_TRUE(std::filesystem::exists(UserFolder(id)));
    EXPECT_THAT(Log(), IsEmpty());

    const Task<> done = remove();
    EXPECT_EQ(backend.Options().Timeout, 5);
    backend.Answer();
    EXPECT_TRUE(done.IsCompleted());
    EXPECT_THAT(Log(), ElementsAre("restart"));
    EXPECT_FALSE(std::filesystem::exists(UserFolder(id)));
    EXPECT_NE(Users().UserId(), id);
    EXPECT_EQ(Users().SecurityToken(), token);
    Start();
    EXPECT_FALSE(Users().UserHasRegistered()) << "no backend knows the new id";
}

TEST_F(AccountTest, TheEmptyLoginAsksNobody) {
    settings.UseEmpty = true;
    Start();
    Login();
    EXPECT_EQ(outcome, "done");
    EXPECT_THAT(Log(), ElementsAre("load local"));
}

} // namespace
} // namespace Brindle::Login
