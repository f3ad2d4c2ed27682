// The linking service's work on other users: who they are, and their photos.

#include "framework/backend/grpc/UntilAnswered.h"
#include "framework/login/IUserService.h"
#include "framework/login/services/Clients.h"
#include "framework/login/services/linking/LinkingService.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Brindle::Login {
namespace {

using Link = cindral::User::Link;

/// Appends a copy of the player, else of the first cached user, for each key that one of them has.
template <class Key>
void CopyCached(const IUserServiceInternal& service, Key User::* member, const std::vector<Key>& keys,
                UserList& users) {
    // The list is a copy, so putting the player in front leaves the cache as it is. Being first,
    // the player wins over a cached user with the same key. Results follow the order of the keys,
    // and a key that nobody has adds nothing.
    UserList cached = service.Users();
    cached.insert(cached.begin(), service.User());
    for (const Key& key : keys)
        if (const auto found = std::ranges::find(cached, key, member); found != cached.end())
            users.push_back(std::make_shared<User>(**found));
}

} // namespace

void LinkingService::GetUsersById(std::vector<std::uint64_t> userIds, UsersDelegate callback) {
    // A photo size of 0 makes FindUsers leave out the photos.
    GetUsersPhotosById(std::move(userIds), 0, std::move(callback));
}

void LinkingService::GetUsersPhotosById(std::vector<std::uint64_t> userIds, std::uint32_t photoSize,
                                        UsersDelegate callback) {
    // Nobody waits for the task: the result goes to the callback alone, and a cancelled search
    // ends without calling it.
    FindUsers(std::move(userIds), photoSize, std::move(callback)).Forget();
}

void LinkingService::GetUsersPhotos(UserList users, std::uint32_t photoSize, UsersDelegate callback) {
    // Both lists hold the same user objects, so the callback gets those that the links were given
    // for their photos. After a cancellation it isn't called; an exception reaches it as an error.
    FetchPhotos(users, photoSize).Then([users, callback = std::move(callback)](const Task<ErrorPtr>& over) {
        if (callback && !over.IsCancelled())
            callback(users, over.IsFaulted() ? Error::FromException(over.Error()) : over.Result());
    });
}

void LinkingService::GetUsersPhotosByTempId(const std::vector<std::string>& tempIds, std::uint32_t photoSize,
                                            UsersDelegate callback) {
    UserList users;
    // Temporary ids are looked up in the cache only, so the callback may get fewer users than
    // there were ids.
    GetCachedUsersByTempId(tempIds, users);
    GetUsersPhotos(std::move(users), photoSize, std::move(callback));
}

void LinkingService::GetCachedUsersById(const std::vector<std::uint64_t>& userIds, UserList& users) const {
    CopyCached(*_userService, &User::Id, userIds, users);
}

void LinkingService::GetCachedUsersByTempId(const std::vector<std::string>& tempIds, UserList& users) const {
    CopyCached(*_userService, &User::TempId, tempIds, users);
}

Task<> LinkingService::FindUsers(std::vector<std::uint64_t> userIds, std::uint32_t photoSize, UsersDelegate callback) {
    UserList users;
    GetCachedUsersById(userIds, users);
    std::vector<Account> unknown;
    // Only ids that the cache couldn't answer go to the backend. With 7 cached, the ids 7 and 8
    // leave just 8 to ask for.
    for (const std::uint64_t id : userIds)
        if (std::ranges::count(users, id, &User::Id) == 0)
            unknown.push_back({Link::BRINDLE, std::to_string(id)});

    // A cancellation leaves this method as an exception, past the cache and the callback. A
    // failure of the backend comes back as a value instead, and the callback still gets the users
    // found so far.
    ErrorPtr error = co_await MapAccounts(std::move(unknown), &users, false, _run.Token());
    _userService->UpdateUsersCache(users);
    if (photoSize != 0 && !error)
        error = co_await FetchPhotos(users, photoSize);
    if (callback)
        callback(users, error);
}

Task<> LinkingService::UpdateFriends(std::vector<Account> accounts, CancellationToken account) {
    // The accounts are copied rather than moved, because the filter below needs them again. The
    // error is dropped here, since MapAccounts has been told to log it.
    co_await MapAccounts(accounts, &_userService->Friends(), true, account);
    UserList found = _userService->Friends();
    // The friends list also holds those who came by other accounts. Only friends with a link among
    // these accounts stay in the local copy; the service's own list keeps them all.
    std::erase_if(found, [&](const UserPtr& user) {
        return std::ranges::find_first_of(user->Links, accounts) == user->Links.end();
    });
    // FetchPhotos updates the cache itself, so the other branch does it only when no photos are
    // wanted.
    if (AutoUpdateFriendsPhotosSize != 0)
        co_await FetchPhotos(std::move(found), AutoUpdateFriendsPhotosSize);
    else
        _userService->UpdateUsersCache(found);
}

Task<ErrorPtr> LinkingService::MapAccounts(std::vector<Account> accounts, UserList* users, bool logsFailure,
                                           CancellationToken token) {
    // With a block of 50, 120 accounts go out as requests of 50, 50 and 20. Without accounts the
    // loop doesn't run, so a step of 0 can't make it endless.
    const size_t block = UserMappingsBlock == 0 ? accounts.size() : UserMappingsBlock;
    for (size_t start = 0; start < accounts.size(); start += block) {
        Link::Mapping::Request request;
        *request.mutable_context() = _requestContext->Create();
        for (size_t i = start; i < std::min(start + block, accounts.size()); ++i) {
            Link::Account& account = *request.add_accounts();
            account.set_provider(accounts[i].Provider);
            account.set_external_id(accounts[i].ExternalId);
        }
        try {
            const Link::Mapping::Response response =
                co_await GRPC::UntilAnswered(request, _client->LinkMappingAsync, {.Cancellation = token});
            // The player may have signed out during the wait, and the answer must then not reach
            // the list.
            token.ThrowIfCancelled();
            for (const MappingData& data : response.data()) {
                const UserPtr user = _userService->LoadUser(data);
                // Each link may add to the user before it goes into the list.
                for (ILink* link : _links)
                    link->UpdateUser(*user);
                // A newer user takes the place of an equal one, so mapping the same account again
                // doesn't double it. The new one goes to the end.
                std::erase_if(*users, [&](const UserPtr& old) { return *old == *user; });
                users->push_back(user);
            }
        } catch (const GRPC::RpcException& failure) {
            // After a cancellation the failure no longer matters, and is raised as a cancellation
            // instead of being reported.
            token.ThrowIfCancelled();
            if (logsFailure)
                GRPC::RpcExceptionExtensions::Log(failure, "LinkMapping");
            // The first block that fails ends the work; users from earlier blocks stay in the
            // list.
            co_return Report(LinkErrorType::LinkMapping, failure);
        }
    }
    co_return nullptr;
}

/// The error is that of the last photo.
Task<ErrorPtr> LinkingService::FetchPhotos(UserList users, std::uint32_t photoSize) {
    const CancellationToken run = _run.Token();
    ErrorPtr error;
    for (const UserPtr& user : users) {
        // An index stays usable if the list of links grows during the wait below, where a vector's
        // iterators could become invalid.
        for (size_t i = 0; i < _links.size(); ++i) {
            // Turns the link's callback into something to wait for, so photos are fetched one
            // after another.
            const TaskCompletion<ErrorPtr> photo;
            _links[i]->UpdateUserPhoto(user, photoSize,
                                       [photo](const ErrorPtr& failure) { photo.TrySetResult(failure); });
            error = co_await photo.GetTask();
            run.ThrowIfCancelled();
        }
    }
    // Done once after all photos, even if some have failed.
    _userService->UpdateUsersCache(users);
    co_return error;
}

} // namespace Brindle::Login
