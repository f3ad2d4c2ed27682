#pragma once

// The desktop has no social network and no games service. The local server plays both: it keeps accounts that are
// opened with a key, and the player is told so. Nothing of this leaves that server.

#include "game/Forward.h"

#include "framework/backend/grpc/ServiceClient.h"
#include "framework/dependency/IInjectable.h"
#include "framework/login/IAccountDeleter.h"
#include "framework/login/Messages.h"

#include "engine/base/Task.h"
#include "platform/FacebookClient.h"
#include "platform/PlayGamesClient.h"

namespace Brindle::Facebook {
class IFacebook;
}
namespace Brindle::Google {
class IGoogle;
}
namespace Brindle::GRPC {
class IGRPCRequestContext;
}
namespace Brindle::Login {
class IUserService;
}
namespace lexmoor::rpc {
class LocalAccount_Access;
class LocalAccount_People;
class LocalAccount_SignIn_Request;
class LocalAccount_SignIn_Response;
} // namespace lexmoor::rpc

namespace Lexmoor {

struct LocalAccountServiceClient : Brindle::GRPC::ServiceClient {
    explicit LocalAccountServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "lexmoor.rpc.LocalAccountService";

    Unary<lexmoor::rpc::LocalAccount_SignIn_Request, lexmoor::rpc::LocalAccount_SignIn_Response> SignInAsync{this,
                                                                                                             "SignIn"};
    Unary<lexmoor::rpc::LocalAccount_Access, lexmoor::rpc::LocalAccount_People> GetPeopleAsync{this, "GetPeople"};
    Unary<lexmoor::rpc::LocalAccount_Access, Empty> SignOutAsync{this, "SignOut"};
};

/// One provider, and the player's account there.
class LocalProvider : public Object, public Dependency::IInjectable {
public:
    struct Person {
        std::string Id;
        std::string Name;
    };
    enum class Outcome { Done, WrongKey, Unreachable };

    /// `name` names the stored secrets and the texts.
    LocalProvider(Login::LinkProvider provider, std::string name) : _provider(provider), _name(std::move(name)) {}
    void InjectMembers(Dependency::Injector& injector) override;

    const std::string& Name() const { return _name; }
    bool IsSignedIn() const { return _isSignedIn; }
    const Person& Self() const { return _self; }
    const std::string& AccessToken() const { return _token; }
    /// Stays after a sign-out, so that the player can come back.
    const std::string& Key() const { return _key; }

    /// With what this device has kept; asks nobody. False when it has nothing.
    bool Resume();
    Task<Outcome> CreateAccount(std::string name);
    Task<Outcome> SignIn(std::string key);
    void SignOut();
    /// The account is gone: nothing of it stays on this device.
    void Forget();
    /// From the next start on, the player is signed in. Said once the login is over: whoever leaves the game before, as
    /// with the new key in view, signs in again and gets the reward for it.
    void StaySignedIn();
    /// None when the server can't be reached. One that doesn't know the player signs them out.
    Task<std::optional<std::vector<Person>>> LoadFriends();
    /// Shows the dialog; false when the player closes it.
    Task<bool> AskPlayer();

private:
    Task<Outcome> Ask(std::string name, std::string key);
    void Load();
    void Save() const;

    LocalAccountServiceClient* _client = nullptr;
    GRPC::IGRPCRequestContext* _requestContext = nullptr;
    Login::LinkProvider _provider;
    std::string _name;
    bool _isSignedIn = false;
    Person _self;
    std::string _key;
    std::string _token;
    bool _staysSignedIn = false;
};

struct LocalCircle : LocalProvider {
    LocalCircle();
};
struct LocalGames : LocalProvider {
    LocalGames();
};

/// The server deletes them with the player to whom they are linked.
class LocalAccountsEraser : public Object, public Login::IAccountDeletionListener, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void OnAccountDeleted() override;

private:
    LocalCircle* _circle = nullptr;
    LocalGames* _games = nullptr;
    Facebook::IFacebook* _facebook = nullptr;
    Google::IGoogle* _google = nullptr;
    Login::IUserService* _users = nullptr;
};

class LocalFacebookClient : public Object, public IFacebookClient, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    Task<> Initialize() override;
    bool IsInitialized() const override { return _isInitialized; }
    bool IsLoggedIn() const override { return _circle->IsSignedIn(); }
    std::string AppId() const override { return "local"; }
    std::optional<AccessToken> CurrentAccessToken() const override;
    Task<Answer> LogIn(std::vector<std::string> permissions) override;
    Task<Answer> RetrieveLoginStatus() override;
    void LogOut() override { _circle->SignOut(); }
    Task<Answer> AskGraph(std::string path, std::string method, std::map<std::string, std::string> fields) override;
    Task<Answer> ShowAppRequest(AppRequest) override { co_return Answer{.text = R"({"cancelled": true})"}; }
    Task<Answer> ShowFeedPost(FeedPost) override { co_return Answer{.isCancelled = true}; }

private:
    LocalCircle* _circle = nullptr;
    bool _isInitialized = false;
};

class LocalPlayGamesClient : public Object, public IPlayGamesClient, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    bool IsAuthenticated() const override { return _games->IsSignedIn(); }
    Task<bool> Authenticate(bool isSilent) override;
    void SignOut() override { _games->SignOut(); }
    std::optional<Profile> LocalPlayer() const override;
    std::string ServerAuthCode() const override { return _games->AccessToken(); }
    Task<std::optional<Statistics>> LoadStatistics() override { co_return std::nullopt; }
    Task<std::optional<std::vector<Profile>>> LoadFriends() override;

    // Nothing of the game asks for these.
    Task<std::optional<std::vector<Achievement>>> LoadAchievements() override { co_return std::nullopt; }
    Task<bool> ReportProgress(std::string, double) override { co_return false; }
    Task<bool> IncrementAchievement(std::string, int) override { co_return false; }
    void ShowAchievements() override {}
    Task<std::optional<Leaderboard>> LoadScores(std::string, LeaderboardPage) override { co_return std::nullopt; }
    Task<bool> ReportScore(std::string, std::int64_t) override { co_return false; }
    void ShowLeaderboard(std::string) override {}
    void IncrementEvent(std::string, std::uint32_t) override {}

private:
    LocalGames* _games = nullptr;
};

} // namespace Lexmoor
