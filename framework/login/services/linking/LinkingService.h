#pragma once

#include "framework/core/collections/ListenerList.h"
#include "framework/dependency/IInjectable.h"
#include "framework/login/ILinkingService.h"
#include "framework/login/LoginListeners.h"
#include "framework/login/services/Forward.h"

#include "engine/base/Object.h"
#include "engine/base/Task.h"

#include <deque>
#include <map>
#include <set>

namespace Brindle::GRPC {
class RpcException;
}

namespace Brindle::Login {

class LinkingService : public Object,
                       public ILinkingService,
                       public ILoginUserListener,
                       public Dependency::IInjectable,
                       public Dependency::IDisposable {
public:
    /// Accounts in one request; 0 for all.
    std::uint32_t UserMappingsBlock = 50;
    /// 0 fetches none.
    std::uint32_t AutoUpdateFriendsPhotosSize = 0;

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

    void AddLink(ILink* link) override;
    void AddLinkingRule(ILinkingRule* rule) override { _rules.push_back(rule); }
    void AddStateListener(ILinkingStateListener* listener) { _stateListeners.Add(listener); }
    void AddErrorListener(ILinkingErrorListener* listener) { _errorListeners.Add(listener); }

    void LoginLinks(ErrorDelegate callback) override;
    void LoginLink(ILink* link, ErrorDelegate callback) override;
    void OnNewLocalUser(LocalUser& user) override;

    // Other users (UserLookups.cpp)
    void GetUsersById(std::vector<std::uint64_t> userIds, UsersDelegate callback) override;
    void GetUsersPhotos(UserList users, std::uint32_t photoSize, UsersDelegate callback) override;
    void GetUsersPhotosById(std::vector<std::uint64_t> userIds, std::uint32_t photoSize,
                            UsersDelegate callback) override;
    void GetUsersPhotosByTempId(const std::vector<std::string>& tempIds, std::uint32_t photoSize,
                                UsersDelegate callback);
    /// Append copies.
    void GetCachedUsersById(const std::vector<std::uint64_t>& userIds, UserList& users) const;
    void GetCachedUsersByTempId(const std::vector<std::string>& tempIds, UserList& users) const;

private:
    /// An account that belongs to another user, and waits for the player's decision.
    struct Conflict {
        /// None once the player has signed out.
        ILink* Link;
        std::string Token;
        LinkType ConfirmType;
        std::shared_ptr<const LinkInfo> Data;
        std::uint64_t UserId;
    };

    void Init();
    void OnGameWillRestart();

    Task<ErrorPtr> LoginFrom(size_t first);
    void OnLinkStateChanged(ILink& link, LinkState state);
    Task<> RequestLink(ILink* link);
    void Queue(Conflict conflict);
    Task<> ConfirmAll();
    /// True when the device has become another user.
    Task<bool> Confirm(ILink* link);
    /// Raises an `RpcException` when the backend can't have it now.
    Task<> SendProgress();
    bool ChangeUser(std::uint64_t userId, LinkType type);
    Task<> CompleteLink(ILink* link, bool updatesFriends, bool automatic);
    ErrorPtr Report(LinkErrorType type, const GRPC::RpcException& failure) const;

    /// Cancelled when the player signs out of the account that the link has now, or the game restarts.
    CancellationToken AccountOf(ILink* link);
    Task<> UpdateFriends(std::vector<Account> accounts, CancellationToken account);
    Task<> FindUsers(std::vector<std::uint64_t> userIds, std::uint32_t photoSize, UsersDelegate callback);
    /// Into `users`, which must outlive the task.
    Task<ErrorPtr> MapAccounts(std::vector<Account> accounts, UserList* users, bool logsFailure,
                               CancellationToken token);
    Task<ErrorPtr> FetchPhotos(UserList users, std::uint32_t photoSize);

    GRPC::IGRPCRequestContext* _requestContext = nullptr;
    UserServiceClient* _client = nullptr;
    Connectivity::ISessionWatcher* _sessionWatcher = nullptr;
    IUserServiceInternal* _userService = nullptr;
    AppEvents::IRestarter* _restarter = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    ILoginServiceInternal* _loginService = nullptr;
    ILinkingHandler* _handler = nullptr;
    ServerSync::ICommandQueue* _commandQueue = nullptr;

    std::vector<ILink*> _links;
    /// Counts as connected once its login is over: by then its friends have come.
    ILink* _loggingIn = nullptr;
    std::vector<ILinkingRule*> _rules;
    ListenerList<ILinkingStateListener> _stateListeners;
    ListenerList<ILinkingErrorListener> _errorListeners;
    /// The player is being asked about the first.
    std::deque<Conflict> _conflicts;

    /// What is under way asks its token after each wait. The run ends with the service or at a restart.
    CancellationSource _run;
    std::map<ILink*, CancellationSource> _accounts;
    /// Whose account the backend is being asked about.
    std::set<ILink*> _requested;
};

} // namespace Brindle::Login
