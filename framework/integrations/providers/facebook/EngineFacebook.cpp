/*
 * Runs login, profile, friends, photos and dialogs on top of IFacebookClient. Most public methods
 * start a detached task, and Report passes its result to the callback, with a null error for
 * success. A login goes from TryLogIn, through the dialog if needed, to ReadProfile, ReadPlayer
 * and ReadFriends. These share the user, the friends and the permissions, which can change at each
 * co_await, so replies are checked against the current account before use. The detached tasks use
 * this object, which must outlive them.
 */
#include "framework/integrations/providers/facebook/EngineFacebook.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/scenes/EngineRoutineRunnerExtensions.h"

#include "engine/base/Routine.h"
#include "engine/graphics/Texture.h"

namespace Brindle::Facebook {
namespace {

using Answer = IFacebookClient::Answer;

ErrorPtr MakeError(std::string message) { return std::make_shared<Error>(std::move(message)); }
ErrorPtr MakeError(int code, std::string message = {}) { return std::make_shared<Error>(code, std::move(message)); }
// Looks at the error text only. A cancelled dialog may come with no error, so callers that care
// have to check isCancelled themselves.
ErrorPtr ErrorOf(const Answer& answer) { return answer.error.empty() ? nullptr : MakeError(answer.error); }

AttrDic ParseJson(const std::string& text) { return Attributes::JsonAttrParser().Parse(text).AsDic(); }

FacebookUser ReadUser(const AttrDic& data) {
    // The address sits two levels down, in picture.data. A silhouette is only a placeholder, so
    // its address is dropped, and an empty PhotoUrl means that no real photo is known.
    const AttrDic picture = data["picture"].AsDic()["data"].AsDic();
    return {.UserId = data.GetValue("id").ToString(),
            .Name = data.GetValue("name").ToString(),
            .PhotoUrl = picture.GetValue("is_silhouette").ToBool() ? "" : picture.GetValue("url").ToString()};
}

/// What the client raises is a failure like any other.
Task<> Report(Task<ErrorPtr> task, ErrorDelegate callback) {
    // Kept outside the try so that the callback runs after it. An exception thrown by the callback
    // is then not mistaken for the task's failure, and the callback is not called twice.
    ErrorPtr error;
    try {
        error = co_await std::move(task);
    } catch (const Exception&) {
        error = Error::FromException(std::current_exception());
    }
    if (callback)
        callback(error);
}

// Adapts a callback that wants its request back to one that takes just an error. The lambda shares
// ownership, so the request lives until the answer. A null callback stays null; wrapped in a
// lambda it would pass Report's check and then throw when called.
template <class Request>
ErrorDelegate ForRequest(std::shared_ptr<Request> request, FacebookRequestDelegate<Request> callback) {
    if (!callback)
        return nullptr;
    return [=](const ErrorPtr& error) { callback(request, error); };
}

} // namespace

void EngineFacebook::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_client);
    injector.Required(_routineRunner);
}

// --- Logging in ------------------------------------------------------------------------------------------------------

void EngineFacebook::Login(ErrorDelegate cbk, bool withUi) { Report(LogIn(withUi), std::move(cbk)).Forget(); }

Task<ErrorPtr> EngineFacebook::LogIn(bool withUi) {
    // An exception could otherwise leave _isConnecting set by the dialog, and buttons would show a
    // login that never ends. Settle clears it on this path too.
    try {
        co_return co_await TryLogIn(withUi);
    } catch (const Exception&) {
        co_return Settle(Error::FromException(std::current_exception()));
    }
}

Task<ErrorPtr> EngineFacebook::TryLogIn(bool withUi) {
    if (!_client->IsInitialized())
        co_await _client->Initialize();
    // With a token at hand there is nothing to ask the player, and only the profile is read.
    // Without one and without UI the method returns plainly, not through Settle, since no state
    // has changed yet.
    if (!_client->CurrentAccessToken()) {
        if (!withUi)
            co_return MakeError(FacebookErrors::LoginNeedsUI, "Login needs ui.");
        const Answer stored = co_await _client->RetrieveLoginStatus();
        // The stored login was of no use, so the dialog is next, unless another login finished
        // during the wait.
        if (stored.isCancelled || !stored.error.empty()) {
            if (IsConnected())
                co_return nullptr;
            // On success the flow falls out of both blocks to ReadProfile, so a dialog, a stored
            // login and an existing token all end in the same way.
            if (ErrorPtr error = co_await LogInByDialog())
                co_return Settle(error);
        }
    }
    co_return Settle(co_await ReadProfile());
}

Task<ErrorPtr> EngineFacebook::LogInByDialog() {
    while (true) {
        // The event is raised only when the flag turns from false to true, so repeated dialogs do
        // not announce connecting again.
        if (!std::exchange(_isConnecting, true))
            _stateChange();
        const Answer answer = co_await _client->LogIn(_loginPermissions);
        // The order matters: a cancel wins over any error text, and an answer without an error
        // still fails if the client is not logged in.
        const ErrorPtr error = answer.isCancelled       ? MakeError(FacebookErrors::DialogCancelled, "Login cancelled.")
                               : !answer.error.empty()  ? MakeError(answer.error)
                               : !_client->IsLoggedIn() ? MakeError("Could not log in.")
                                                        : nullptr;
        // A cancel is the player's own choice and is not retried. If MaxLoginRetries were 2 and
        // the counter stood at 0, a dialog that keeps failing would be shown three times.
        if (!error || error->Code == FacebookErrors::DialogCancelled || _loginRetries == MaxLoginRetries)
            co_return error;
        ++_loginRetries;
        // Drops what the failed attempt left in the client before the next dialog.
        _client->LogOut();
    }
}

Task<ErrorPtr> EngineFacebook::ReadPeople(std::string whose, AttrDic& reply) {
    // The reply is written only on success, so on an error the caller's dictionary stays as it
    // was. It is a reference used after a wait, so callers must await this task directly and keep
    // the dictionary in their own frame. With whose = "me" and a photo size of 100 the path is
    // "me?fields=id,name,picture.width(100).height(100)".
    try {
        const Answer answer =
            co_await _client->AskGraph(std::move(whose) + "?fields=id,name," + PictureFields(), "GET", {});
        if (answer.error.empty())
            reply = ParseJson(answer.text);
        co_return ErrorOf(answer);
    } catch (const Exception&) {
        co_return Error::FromException(std::current_exception());
    }
}

Task<ErrorPtr> EngineFacebook::ReadProfile() {
    // A retry left from an earlier read is stopped first, or two reads could write the same user
    // and friends.
    _missing.Stop();
    const ErrorPtr error = co_await ReadPlayer();
    // Retrying makes sense only with a session. When ReadPlayer has logged out over a missing id,
    // no routine is started.
    if (error && _client->IsLoggedIn())
        _missing = _routineRunner->StartRoutine(ReadMissing());
    co_return error;
}

Task<ErrorPtr> EngineFacebook::ReadPlayer() {
    AttrDic profile;
    if (ErrorPtr error = co_await ReadPeople("me", profile))
        co_return error;
    FacebookUser user = ReadUser(profile);
    // Read after the wait, because the token may have changed or gone while the profile was on its
    // way.
    const auto token = _client->CurrentAccessToken();
    if (user.UserId.empty() || !token) { // nobody could be linked with this
        _client->LogOut();
        co_return MakeError("The profile has no id.");
    }
    user.AccessToken = token->text;
    // ReadFriends only adds, so another account's friends must be cleared here. For the same
    // account the list stays usable during the refresh.
    if (user.UserId != _user.UserId) {
        _friends.clear();
        _initializedFriends = false;
    }
    // Set before ReadFriends, which takes the account from _user. If the friends then fail to
    // load, the user and permissions remain in place.
    _user = std::move(user);
    _userPermissions = token->permissions;
    co_return co_await ReadFriends();
}

Task<ErrorPtr> EngineFacebook::ReadFriends() {
    // A copy, because _user may be replaced during the request; it is compared below to reject a
    // reply meant for another account.
    const std::string account = _user.UserId;
    AttrDic reply;
    if (ErrorPtr error = co_await ReadPeople("/me/friends", reply))
        co_return error;
    if (!_client->IsLoggedIn() || _user.UserId != account)
        co_return MakeError("These are another account's friends.");
    // Someone already in the list is skipped, so reading the same reply again adds no duplicates.
    for (const Attr& entry : reply["data"].AsList())
        if (FacebookUser user = ReadUser(entry.AsDic()); std::ranges::count(_friends, user) == 0)
            _friends.push_back(std::move(user));
    _initializedFriends = true;
    co_return nullptr;
}

Routine EngineFacebook::ReadMissing() {
    constexpr double kPause = 5;
    // Each try comes after a five-second pause, the first included. ReadPlayer returns an error or
    // null, so the loop goes on while it fails: a failure at about 5 seconds and a success at
    // about 10 give two tries and one event.
    do
        co_await RealSeconds(kPause);
    while (_client->IsLoggedIn() && co_await ReadPlayer());
    // After a logout nothing is announced here, as WaitUntilLoggedOut raises its own event.
    if (_client->IsLoggedIn())
        _stateChange();
}

// Ends an attempt and returns the error unchanged, so that callers can write co_return
// Settle(error). The flag is cleared before the event, so listeners see a finished login, and they
// hear of it before the callback from Report does.
ErrorPtr EngineFacebook::Settle(ErrorPtr error) {
    _isConnecting = false;
    _stateChange();
    return error;
}

void EngineFacebook::RefreshFriends(ErrorDelegate cbk) { Report(ReadNewFriends(), std::move(cbk)).Forget(); }

Task<ErrorPtr> EngineFacebook::ReadNewFriends() {
    const ErrorPtr error = co_await ReadFriends();
    // Listeners are told only about a successful refresh; a failure goes to the callback alone.
    if (!error && _client->IsLoggedIn())
        _stateChange();
    co_return error;
}

void EngineFacebook::Logout(ErrorDelegate cbk) {
    // The client may need time to log out, so the data is cleared by the routine and not here. The
    // routine starts even when nobody was logged in, so the callback is still answered.
    if (_client->IsLoggedIn())
        _client->LogOut();
    _routineRunner->StartRoutine(WaitUntilLoggedOut(std::move(cbk)));
}

Routine EngineFacebook::WaitUntilLoggedOut(ErrorDelegate cbk) {
    co_await Until([this] { return !_client->IsLoggedIn(); });
    // Cleared before Settle, so that listeners no longer find the old user or friends. The empty
    // id also makes the next profile count as a new account.
    _user = {};
    _friends.clear();
    _initializedFriends = false;
    Settle(nullptr);
    if (cbk)
        cbk(nullptr);
}

bool EngineFacebook::HasPermissions(const std::vector<std::string>& permissions) const {
    // True for an empty list. The permissions compared are those of the token at the last profile
    // read.
    return std::ranges::all_of(permissions, [this](const std::string& permission) {
        return std::ranges::count(_userPermissions, permission) > 0;
    });
}

void EngineFacebook::AskForPermissions(const std::vector<std::string>& permissions, FacebookPermissionsDelegate cbk) {
    if (!cbk)
        return;
    if (!IsConnected())
        return cbk({}, MakeError("Facebook is not logged in"));
    // No dialog is opened: the wanted permissions are compared with those already held. The full
    // list of held ones is passed along even when the error says that some are missing.
    cbk(_userPermissions,
        HasPermissions(permissions) ? nullptr : MakeError("User does not have the requested permissions."));
}

// --- Pictures --------------------------------------------------------------------------------------------------------

std::string EngineFacebook::PictureFields() const {
    // A size of 100 gives "picture.width(100).height(100)".
    const std::string size = std::to_string(_userPhotoSize);
    return "picture.width(" + size + ").height(" + size + ")";
}

void EngineFacebook::LoadPhoto(const std::string& userId, FacebookPhotoDelegate cbk) {
    // Holds a copy of the callback, since the answer comes after this method has returned. It also
    // absorbs a null callback, which is why AskForPhoto can call its own unchecked.
    const auto report = [cbk](std::shared_ptr<Texture> photo, const ErrorPtr& error) {
        if (cbk)
            cbk(std::move(photo), error);
    };
    if (userId.empty())
        return report(nullptr, MakeError("Invalid userId"));
    // A person without an address, such as one with a silhouette, does not count as known and is
    // asked for through the graph below.
    const auto isKnown = [&](const FacebookUser& each) { return each.UserId == userId && !each.PhotoUrl.empty(); };
    const auto known = std::ranges::find_if(_friends, isKnown);
    // The player is tried first and then the friends. The pointer may lead into _friends, so it is
    // not kept beyond this block.
    if (const FacebookUser* user = isKnown(_user) ? &_user : known != _friends.end() ? &*known : nullptr) {
        Scheduler::EngineRoutineRunnerExtensions::DownloadTexture(*_routineRunner, user->PhotoUrl, report);
        return;
    }
    AskForPhoto(userId, report).Forget();
}

// The arguments are taken by value because the task is detached and outlives the caller's
// variables.
Task<> EngineFacebook::AskForPhoto(std::string userId, FacebookPhotoDelegate cbk) {
    const std::string size = std::to_string(_userPhotoSize);
    std::shared_ptr<Texture> photo;
    ErrorPtr error;
    try {
        const Answer answer = co_await _client->AskGraph(
            userId + "/picture", "GET", {{"redirect", "1"}, {"type", "square"}, {"width", size}, {"height", size}});
        error = ErrorOf(answer);
        // The answer names a picture file, which is loaded inside the try, so that a failure to
        // load it is reported as an error too.
        if (!answer.picture.empty())
            photo = Texture::FromFile(answer.picture);
    } catch (const Exception&) {
        error = Error::FromException(std::current_exception());
    }
    cbk(photo, error);
}

// --- Requests --------------------------------------------------------------------------------------------------------

void EngineFacebook::SendAppRequest(std::shared_ptr<FacebookAppRequest> req,
                                    FacebookRequestDelegate<FacebookAppRequest> cbk) {
    Report(Send(req), ForRequest(req, std::move(cbk))).Forget();
}

Task<ErrorPtr> EngineFacebook::Send(std::shared_ptr<FacebookAppRequest> req) {
    if (!IsConnected())
        co_return MakeError("Facebook is not logged in");
    std::vector<std::string> own;
    std::vector<std::string>& filters = req->Filters.empty() ? own : req->Filters;
    if (req->Filter != FacebookAppRequest::FilterType::Everybody)
        filters.push_back(req->Filter == FacebookAppRequest::FilterType::AppUsers ? "app_users" : "app_non_users");
    std::vector<IFacebookClient::FilterGroup> groups;
    for (const auto& group : req->FilterGroups)
        groups.push_back({group.Name, group.UserIds});
    const Answer answer = co_await _client->ShowAppRequest({.message = req->Message,
                                                            .to = req->To,
                                                            .filters = filters,
                                                            .filterGroups = groups,
                                                            .excludedIds = req->ExcludeIds,
                                                            .data = req->AdditionalDataJson(),
                                                            .title = req->Title});
    if (answer.text.empty()) // what the request holds is from an earlier dialog
        co_return ErrorOf(answer);
    // The text is stored first, because RequestCancelled is read from the request afterwards. A
    // cancel then takes precedence over the answer's error.
    req->SetResultText(answer.text);
    co_return req->RequestCancelled ? MakeError(FacebookErrors::DialogCancelled) : ErrorOf(answer);
}

void EngineFacebook::PostOnWallWithDialog(std::shared_ptr<FacebookWallPost> pub,
                                          FacebookRequestDelegate<FacebookWallPost> cbk) {
    Report(Post(pub), ForRequest(pub, std::move(cbk))).Forget();
}

Task<ErrorPtr> EngineFacebook::Post(std::shared_ptr<FacebookWallPost> pub) {
    if (!IsConnected())
        co_return MakeError("Facebook is not logged in");
    // The player's own wall is given as an empty recipient, so "me" is translated.
    const Answer answer = co_await _client->ShowFeedPost({.to = pub->To == "me" ? "" : pub->To,
                                                          .link = pub->Link,
                                                          .linkName = pub->Name,
                                                          .linkCaption = pub->Caption,
                                                          .linkDescription = pub->Description,
                                                          .picture = pub->Picture});
    // An earlier PostId is kept when the answer brings none.
    if (!answer.text.empty())
        pub->PostId = answer.text;
    // Here an error outranks a cancel, the reverse of the login dialog.
    if (answer.error.empty() && answer.isCancelled)
        co_return MakeError(FacebookErrors::DialogCancelled, "Post on wall cancelled.");
    co_return ErrorOf(answer);
}

void EngineFacebook::QueryGraph(std::shared_ptr<FacebookGraphQuery> req,
                                FacebookRequestDelegate<FacebookGraphQuery> cbk) {
    Report(Ask(req), ForRequest(req, std::move(cbk))).Forget();
}

Task<ErrorPtr> EngineFacebook::Ask(std::shared_ptr<FacebookGraphQuery> req) {
    // Unlike the two dialogs above, a query does not require a connection first. The method's enum
    // name is sent as the verb, so those names must match what the client expects.
    const Answer answer = co_await _client->AskGraph(req->Path, EnumName(req->Method), req->FlatParams());
    // On an error the request keeps whatever Response it had, so callers should look at the error
    // first.
    if (answer.error.empty())
        req->Response = ParseJson(answer.text);
    co_return ErrorOf(answer);
}

} // namespace Brindle::Facebook
