/*
 * Signs in the registered links one after another and ties their accounts to the backend's user. A
 * connected link goes through OnLinkStateChanged either straight to CompleteLink, when the user
 * already has the account, or to RequestLink, whose answer may put a conflict into a queue.
 * ConfirmAll settles these conflicts one at a time, and a decision that leads to another user ends
 * in a restart of the game. A run token, renewed at each restart, and a token for each link's
 * account tell code that resumes after a wait whether its work still counts.
 */
#include "framework/login/services/linking/LinkingService.h"

#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/backend/grpc/UntilAnswered.h"
#include "framework/backend/sync/ICommandQueue.h"
#include "framework/dependency/Injector.h"
#include "framework/login/ILinkingHandler.h"
#include "framework/login/ILoginService.h"
#include "framework/login/IUserService.h"
#include "framework/login/services/Clients.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Brindle::Login {
namespace {

using GRPC::RpcExceptionExtensions;
using Link = cindral::User::Link;

// Three types need no question; any other one does, also a value that the protocol gains later.
bool NeedsDecision(LinkType type) {
    return type != Link::NONE && type != Link::LINKED_TO_SAME && type != Link::LOOSE_TO_LOOSE;
}

// A cancelled task doesn't call back at all. A faulted one passes its exception on as an error,
// and otherwise the result goes through, which is null on success.
void Tell(const Task<ErrorPtr>& task, ErrorDelegate callback) {
    task.Then([callback = std::move(callback)](const Task<ErrorPtr>& over) {
        if (callback && !over.IsCancelled())
            callback(over.IsFaulted() ? Error::FromException(over.Error()) : over.Result());
    });
}

} // namespace

void LinkingService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_requestContext);
    injector.Required(_client);
    injector.Required(_sessionWatcher);
    injector.Required(_userService);
    injector.Required(_restarter);
    injector.Required(_appEvents);
    injector.Required(_loginService);
    // Both may be missing: without a handler a conflict signs the link out, and without a command
    // queue there is no progress to wait for.
    injector.Optional(_handler);
    injector.Optional(_commandQueue);
    injector.Initializer<&LinkingService::Init>(this);
}

void LinkingService::Init() { _appEvents->GameWillRestart().Add(Bind<&LinkingService::OnGameWillRestart>(this)); }

// Repeats the clean-up of a restart, then clears the links' delegates, since they capture this
// service.
void LinkingService::Dispose() {
    _appEvents->GameWillRestart().Remove(Bind<&LinkingService::OnGameWillRestart>(this));
    OnGameWillRestart();
    for (ILink* link : std::exchange(_links, {}))
        link->ClearStateChangeDelegate();
}

/// The question on the screen goes with the scene, and would hold up all later ones.
void LinkingService::OnGameWillRestart() {
    // The fresh source is in place before the old one is cancelled, so code that the cancellation
    // wakes can't take the old token for the new run's.
    std::exchange(_run, {}).Cancel();
    _accounts.clear();
    _requested.clear();
    _conflicts.clear();
    _loggingIn = nullptr;
}

void LinkingService::AddLink(ILink* link) {
    // While LoginFrom waits for this link, a change other than Disconnected is held back, because
    // LoginFrom passes on the connected state itself after the login. A disconnect goes through at
    // any time.
    link->AddStateChangeDelegate([this, link](LinkState state) {
        if (link != _loggingIn || state == LinkState::Disconnected)
            OnLinkStateChanged(*link, state);
    });
    _links.push_back(link);
}

// The links may add names and accounts, but the list of accounts is put back afterwards. From
// EngineLink, for example, only the name stays.
void LinkingService::OnNewLocalUser(LocalUser& user) {
    const std::vector<Account> known = user.Links;
    for (ILink* link : _links)
        link->UpdateLocalUser(user);
    user.Links = known; // an account that only the device knows is still to be linked
}

void LinkingService::LoginLinks(ErrorDelegate callback) { Tell(LoginFrom(0), std::move(callback)); }

void LinkingService::LoginLink(ILink* link, ErrorDelegate callback) {
    if (const auto found = std::ranges::find(_links, link); found != _links.end())
        Tell(LoginFrom(found - _links.begin()), std::move(callback));
    else if (callback)
        callback(std::make_shared<Error>("The link is not registered"));
}

// A failed login goes to the error listeners and doesn't stop the links after it. The returned
// error therefore concerns offline sessions or the photos, not a single login.
Task<ErrorPtr> LinkingService::LoginFrom(size_t first) {
    if (_sessionWatcher->Session() == Connectivity::SessionMode::Offline)
        co_return std::make_shared<Error>("Linking disabled in offline sessions");

    // Taken before the first wait, because a restart replaces _run and a token fetched later would
    // belong to the new run.
    const CancellationToken run = _run.Token();
    for (size_t i = first; i < _links.size(); ++i) {
        // One rule that objects is enough to skip the link.
        if (std::ranges::count_if(_rules, [&](ILinkingRule* rule) { return !rule->ValidateLink(*_links[i]); }) > 0)
            continue;
        const TaskCompletion<ErrorPtr> login;
        _loggingIn = _links[i];
        try {
            // The first result wins, so a link that calls back and then throws doesn't settle the
            // login twice.
            _links[i]->Login([login](const ErrorPtr& error) { login.TrySetResult(error); });
        } catch (const Exception&) {
            login.TrySetResult(Error::FromException(std::current_exception()));
        }
        const ErrorPtr error = co_await login.GetTask();
        // Has to come before _loggingIn is cleared: after a restart that field may already name a
        // link of the next run.
        run.ThrowIfCancelled(); // the next start logs in anew
        _loggingIn = nullptr;
        // Also when it has been since before a restart, which may have ended its linking.
        if (_links[i]->State() == LinkState::Connected)
            OnLinkStateChanged(*_links[i], LinkState::Connected);
        if (!Error::IsNullOrEmpty(error)) {
            error->Context = GRPC::ErrorExtensions::CreateLinkLoginError(error->Msg);
            _errorListeners.Tell(&ILinkingErrorListener::OnLinkError, LinkErrorType::Login, error);
        }
    }
    // A size of 0 turns the photo download off.
    if (AutoUpdateFriendsPhotosSize == 0)
        co_return nullptr;
    co_return co_await FetchPhotos({_userService->User()}, AutoUpdateFriendsPhotosSize);
}

void LinkingService::OnLinkStateChanged(ILink& link, LinkState state) {
    if (state == LinkState::Disconnected) {
        // Taken out of the map before it is cancelled, so the next sign-in gets a fresh source
        // while requests for the old account end.
        if (const auto left = _accounts.extract(&link))
            left.mapped().Cancel();
        _requested.erase(&link);
        // The entry is only emptied, not erased, because ConfirmAll may be waiting on the front
        // one and removes it itself.
        for (Conflict& conflict : _conflicts)
            if (conflict.Link == &link)
                conflict.Link = nullptr;
        if (_handler)
            _handler->DropQuestion(link);
        // By now the link has forgotten who its friends were.
        std::erase_if(_userService->Friends(), [&](const UserPtr& user) {
            // A friend goes only if they have an account at this link and no other link claims
            // them; one who is known through two links stays.
            return !user->GetExternalId(link.Provider()).empty() &&
                   std::ranges::none_of(_links,
                                        [&](const ILink* other) { return other != &link && other->IsFriend(*user); });
        });
        return;
    }
    // Works on a copy: if the link's account leaves the list of links unchanged, the user already
    // has it and no request is needed.
    LocalUser linked = *_userService->User();
    link.UpdateLocalUser(linked);
    if (linked.Links == _userService->User()->Links)
        CompleteLink(&link, true, true).Forget();
    else if (link.HasData())
        RequestLink(&link).Forget();
}

CancellationToken LinkingService::AccountOf(ILink* link) {
    // An existing source is kept, so repeated calls for one sign-in share a token. New sources are
    // made from the run's token, and OnGameWillRestart relies on that when it clears the map
    // without cancelling each.
    return _accounts.try_emplace(link, _run.Token()).first->second.Token();
}

Task<> LinkingService::RequestLink(ILink* link) {
    const CancellationToken account = AccountOf(link);
    if (_requested.contains(link))
        co_return; // a second answer could ask the player again
    Link::Request request;
    *request.mutable_context() = _requestContext->Create();
    link->AddLinkData(request);
    // Marked only after the request is built, so an exception from AddLinkData doesn't block later
    // attempts.
    _requested.insert(link);
    try {
        const Link::Response response =
            co_await GRPC::UntilAnswered(request, _client->LinkAsync, {.Cancellation = account});
        // Checked before the mark is erased: after a sign-out and a new sign-in the mark belongs
        // to the new account's request. The failure path below keeps the same order.
        account.ThrowIfCancelled();
        _requested.erase(link);
        if (NeedsDecision(response.type()))
            Queue({link, response.confirm_link_token(), response.type(), std::make_shared<LinkInfo>(response.info()),
                   response.user_id()});
        else
            CompleteLink(link, true, true).Forget();
    } catch (const GRPC::RpcException& failure) {
        account.ThrowIfCancelled();
        _requested.erase(link);
        RpcExceptionExtensions::Log(failure, "Link");
        Report(LinkErrorType::Link, failure);
    }
}

void LinkingService::Queue(Conflict conflict) {
    // The player is asked once about a link, and the backend's last word counts.
    if (const auto waiting = std::ranges::find(_conflicts, conflict.Link, &Conflict::Link);
        waiting != _conflicts.end()) {
        *waiting = std::move(conflict);
        return;
    }
    // Only the step from an empty queue to one entry starts the loop; further entries are picked
    // up by the loop that is already running.
    _conflicts.push_back(std::move(conflict));
    if (_conflicts.size() == 1)
        ConfirmAll().Forget();
}

Task<> LinkingService::ConfirmAll() {
    const CancellationToken run = _run.Token();
    // The front entry stays in the queue while its question is open, so Queue sees that a loop is
    // running.
    for (; !_conflicts.empty(); _conflicts.pop_front()) {
        bool isAnotherUser = false;
        try {
            // A link that signed out while waiting has left a null here, and its question is
            // skipped.
            if (ILink* link = _conflicts.front().Link)
                isAnotherUser = co_await Confirm(link);
        } catch (...) {
            // After a restart the exception ends the loop; otherwise it is written to the console
            // and the next conflict gets its turn.
            run.ThrowIfCancelled();
            Console::WriteException(std::current_exception());
        }
        // Without this check the loop would go on to pop from a queue that the restart has emptied
        // or the new run has filled.
        run.ThrowIfCancelled();
        if (isAnotherUser) {
            // The remaining questions concerned the old user. Returning here also skips the pop,
            // which needs a non-empty queue.
            _conflicts.clear();
            _restarter->RestartGame();
            co_return;
        }
        if (_handler)
            _handler->OnDecisionSettled();
    }
}

Task<bool> LinkingService::Confirm(ILink* link) {
    // With nobody to ask, the conflict is settled by signing the link out.
    if (!_handler) {
        link->Logout();
        co_return false;
    }
    const CancellationToken run = _run.Token();
    const TaskCompletion<Decision> answer;
    // The handler may never answer once the scene is gone, so a restart cancels the wait.
    const Subscription restart = run.Register([answer] { answer.TrySetCanceled(); });
    // A copy, because the queue's entry can be replaced or emptied while the player decides.
    const Conflict asked = _conflicts.front();
    _handler->ConfirmLink(asked.UserId, link, asked.ConfirmType, *asked.Data,
                          [answer](Decision decision) { answer.TrySetResult(decision); });

    Link::Confirm::Request request;
    request.set_decision(co_await answer.GetTask());
    // The link signed out during the question, so the decision isn't sent.
    if (!_conflicts.front().Link)
        co_return false;
    // Read from the queue and not from the copy: Queue may have put in a newer answer with another
    // token in the meantime.
    request.set_confirm_link_token(_conflicts.front().Token);
    *request.mutable_context() = _requestContext->Create();
    try {
        // Only a change of user needs the progress sent first. If that fails, the exception lands
        // in the handler below and the change isn't confirmed.
        if (request.decision() == Link::CHANGE)
            co_await SendProgress();
        run.ThrowIfCancelled();
        const Link::Confirm::Response response = co_await _client->LinkConfirmAsync(request);
        run.ThrowIfCancelled();
        // ChangeUser has side effects and runs only for CHANGE, thanks to the order of the two
        // conditions.
        const bool isAnotherUser =
            request.decision() == Link::CHANGE && ChangeUser(response.user_id(), asked.ConfirmType);
        if (!_conflicts.front().Link)
            co_return isAnotherUser; // signed out, and perhaps signed in to another account by now
        if (request.decision() == Link::CANCEL)
            link->Logout();
        else
            CompleteLink(link, !isAnotherUser, false).Forget();
        co_return isAnotherUser;
    } catch (const GRPC::RpcException& failure) {
        run.ThrowIfCancelled();
        RpcExceptionExtensions::Log(failure, "LinkConfirm");
        Report(LinkErrorType::LinkConfirm, failure);
        co_return false;
    }
}

/// What the old account hasn't sent by then is lost.
Task<> LinkingService::SendProgress() {
    bool isSent = !_commandQueue;
    // The second time tells: a command that the backend refuses makes the first one fail, and doesn't come again.
    for (int tries = 0; tries < 2 && !isSent; ++tries) {
        const TaskCompletion<bool> answer;
        // A restart counts as not sent and so releases the wait.
        const Subscription restart = _run.Token().Register([answer] { answer.TrySetResult(false); });
        _commandQueue->Flush(); // without a packet the answer would say nothing about the backend
        _commandQueue->Send([answer](bool success) { answer.TrySetResult(success); });
        isSent = co_await answer.GetTask();
    }
    if (!isSent)
        throw RpcExceptionExtensions::CreateUnavailableErrorRpcException("The old account's progress wasn't sent");
}

// Returns whether a restart is needed. The current id gives false and changes nothing, 0 clears
// the stored user, and any other id is set as the next user together with the link type.
bool LinkingService::ChangeUser(std::uint64_t userId, LinkType type) {
    if (userId == _userService->UserId())
        return false;
    if (userId == 0) {
        _userService->ClearStoredUser();
    } else {
        _loginService->SetLinkState(type);
        _loginService->SetNextUser(userId);
    }
    return true;
}

// Writes to the real user, unlike the check in OnLinkStateChanged. A sign-out during the friends'
// update ends the method, so listeners don't hear of a link that is gone.
Task<> LinkingService::CompleteLink(ILink* link, bool updatesFriends, bool automatic) {
    link->UpdateLocalUser(*_userService->User());
    if (updatesFriends) {
        const CancellationToken account = AccountOf(link);
        std::vector<Account> accounts;
        link->GetFriendsData(accounts);
        co_await UpdateFriends(std::move(accounts), account);
        account.ThrowIfCancelled();
    }
    _stateListeners.Tell(&ILinkingStateListener::OnLinkCompleted, *link, automatic);
}

// Turns the failure into an error record, and the listeners and the caller get the same object.
ErrorPtr LinkingService::Report(LinkErrorType type, const GRPC::RpcException& failure) const {
    const ErrorPtr error = GRPC::ErrorExtensions::ToRecord(RpcExceptionExtensions::GetError(failure));
    _errorListeners.Tell(&ILinkingErrorListener::OnLinkError, type, error);
    return error;
}

} // namespace Brindle::Login
