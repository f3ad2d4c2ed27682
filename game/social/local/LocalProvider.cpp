/*
 * Keeps a player's account at a provider played by the local server and offers it to the game as a
 * Facebook client and a Play Games client. LocalProvider holds the session: Ask signs in over RPC,
 * Save and Load move id, name, key and token to and from CredentialStore, and SignOut ends it. A
 * fresh sign-in is saved without its token until StaySignedIn is called, which the clients do once
 * the login has got through. The two clients hold no account of their own and translate between
 * their interfaces and their LocalProvider.
 */
#include "game/social/local/LocalProvider.h"

#include "game/model/utils/Documents.h"
#include "game/social/local/LocalAccountPopupController.h"

#include "framework/backend/errors/RpcException.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/integrations/providers/facebook/IFacebook.h"
#include "framework/integrations/providers/google/IGoogle.h"
#include "framework/login/IUserService.h"
#include "framework/login/services/account/Credentials.h"

#include "engine/assets/Resources.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/Texture.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"
#include "Lexmoor/Rpc/local_account_service.pb.h"

namespace Lexmoor {
namespace {

using Link = br::rpc::cindral::User::Link;
using lexmoor::rpc::LocalAccount;
using Login::CredentialStore;

constexpr double kTimeout = 5;
constexpr int kPortraits = 3;

// The server gives this error for a key or token it doesn't accept, so Ask reads it as a wrong key
// and LoadFriends as a session to end.
bool IsStranger(const GRPC::RpcException& failure) {
    return GRPC::RpcExceptionExtensions::GetError(failure).has_invalid_link_provider_token_error();
}

/// Always the same for the same text.
std::shared_ptr<Texture> PortraitOf(const std::string& whom) {
    // The remainder runs from 0 to 2 and 1 is added, so the sprites are portrait1 to portrait3: a
    // hash of 7 gives 7 % 3 + 1 = 2. Raising kPortraits needs a sprite for each new number.
    const std::string number = std::to_string(1 + std::hash<std::string>()(whom) % kPortraits);
    return Resources::Require<Sprite>("social/art/portrait" + number)->GetTexture();
}

IPlayGamesClient::Profile ProfileOf(const LocalProvider::Person& person) {
    return {.id = person.Id, .name = person.Name, .image = PortraitOf(person.Id)};
}

AttrDic JsonOf(const LocalProvider::Person& person) {
    AttrDic data;
    data.SetValue("id", person.Id);
    data.SetValue("name", person.Name);
    data.Set("picture", Documents::Wrap("data", Documents::Wrap("is_silhouette", AttrValue(true))));
    return data;
}

} // namespace

void LocalProvider::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_client);
    injector.Required(_requestContext);
}

void LocalProvider::Load() {
    const AttrDic stored = Documents::FromJson(CredentialStore::Load(_name).value_or("{}")).AsDic();
    _self = {stored.GetValue("id").ToString(), stored.GetValue("name").ToString()};
    _key = stored.GetValue("key").ToString();
    _token = stored.GetValue("token").ToString();
}

void LocalProvider::Save() const {
    AttrDic stored;
    stored.SetValue("id", _self.Id);
    stored.SetValue("name", _self.Name);
    stored.SetValue("key", _key);
    // Until StaySignedIn the token is left out, so the next Resume knows the key but doesn't count
    // as signed in.
    stored.SetValue("token", _staysSignedIn ? _token : "");
    try {
        CredentialStore::Save(_name, Documents::ToJson(stored));
    } catch (const Exception&) { // the old file stays, and with it the key; an ended session's token opens nothing
        Log::x(std::current_exception());
    }
}

bool LocalProvider::Resume() {
    try {
        Load();
    } catch (const Exception&) {
        Log::x(std::current_exception());
    }
    // A token is stored only for a session that is to stay, so finding one sets both flags. The
    // server isn't asked, and a token it no longer accepts shows up only in LoadFriends.
    return _isSignedIn = _staysSignedIn = !_token.empty();
}

Task<LocalProvider::Outcome> LocalProvider::CreateAccount(std::string name) { return Ask(std::move(name), {}); }
Task<LocalProvider::Outcome> LocalProvider::SignIn(std::string key) { return Ask({}, std::move(key)); }

Task<LocalProvider::Outcome> LocalProvider::Ask(std::string name, std::string key) {
    LocalAccount::SignIn::Request request;
    *request.mutable_context() = _requestContext->Create();
    request.set_provider(_provider);
    request.set_name(name);
    request.set_key(key);
    LocalAccount::SignIn::Response response;
    try {
        response = co_await _client->SignInAsync(request, {.Timeout = kTimeout});
    } catch (const GRPC::RpcException& failure) {
        co_return IsStranger(failure) ? Outcome::WrongKey : Outcome::Unreachable;
    }
    _self = {response.profile().id(), response.profile().name()};
    // A response without a key leaves the one that was sent as the account's key.
    _key = response.key().empty() ? key : response.key();
    _token = response.access_token();
    _isSignedIn = true;
    // Reset before Save, so that the new token stays out of the store even if an earlier session
    // was to stay.
    _staysSignedIn = false;
    Save();
    co_return Outcome::Done;
}

void LocalProvider::StaySignedIn() {
    if (!std::exchange(_staysSignedIn, true))
        Save();
}

void LocalProvider::SignOut() {
    if (!std::exchange(_isSignedIn, false))
        return;
    LocalAccount::Access request;
    *request.mutable_context() = _requestContext->Create();
    request.set_provider(_provider);
    request.set_access_token(std::exchange(_token, {}));
    // The token is already emptied, so the device is signed out whatever the server answers; the
    // call below isn't awaited. The key is saved again for a later return.
    Save();
    _client->SignOutAsync(request, {.Timeout = kTimeout}).Then([](const auto& task) {
        if (task.IsFaulted())
            Log::b("LocalProvider", "the server still knows the token of an ended session");
    });
}

void LocalProvider::Forget() {
    _isSignedIn = _staysSignedIn = false;
    _self = {};
    _key = _token = {};
    CredentialStore::Remove(_name);
}

Task<std::optional<std::vector<LocalProvider::Person>>> LocalProvider::LoadFriends() {
    LocalAccount::Access request;
    *request.mutable_context() = _requestContext->Create();
    request.set_provider(_provider);
    request.set_access_token(_token);
    LocalAccount::People people;
    try {
        people = co_await _client->GetPeopleAsync(request, {.Timeout = kTimeout});
    } catch (const GRPC::RpcException& failure) {
        if (IsStranger(failure)) // the account is another server's
            SignOut();
        // Both failures look the same here; IsSignedIn tells the caller whether the session is
        // gone.
        co_return std::nullopt;
    }
    std::vector<Person> friends;
    for (const auto& each : people.friends())
        friends.push_back({each.id(), each.name()});
    co_return friends;
}

Task<bool> LocalProvider::AskPlayer() {
    const TaskCompletion<bool> answer;
    // The dialog calls back however it ends, so the task completes. Wrong keys and failed calls
    // are retried inside it and don't reach the awaiting client.
    LocalAccountPopupController::Open(*this, [answer](bool isSignedIn) { answer.TrySetResult(isSignedIn); });
    return answer.GetTask();
}

// The name is also what CredentialStore files the account under: renaming it would leave the saved
// key behind.
LocalCircle::LocalCircle() : LocalProvider(Link::FACEBOOK, "local_circle") {}
LocalGames::LocalGames() : LocalProvider(Link::GOOGLE, "local_games") {}

void LocalAccountsEraser::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_circle);
    injector.Required(_games);
    injector.Required(_facebook);
    injector.Required(_google);
    injector.Required(_users);
}

void LocalAccountsEraser::OnAccountDeleted() {
    if (!_users->PrivilegedToken().empty())
        return; // the support has deleted somebody else
    // Forget comes before the logouts: it clears IsSignedIn, so a SignOut that they lead to
    // returns at once and doesn't write the removed entry back.
    _circle->Forget();
    _games->Forget();
    _facebook->Logout(nullptr);
    _google->Logout();
}

// --- As the social network -------------------------------------------------------------------------------------------

void LocalFacebookClient::InjectMembers(Dependency::Injector& injector) { injector.Required(_circle); }

Task<> LocalFacebookClient::Initialize() {
    _isInitialized = true;
    _circle->Resume();
    co_return;
}

std::optional<IFacebookClient::AccessToken> LocalFacebookClient::CurrentAccessToken() const {
    if (!IsLoggedIn())
        return std::nullopt;
    return AccessToken{_circle->AccessToken(), {"public_profile", "user_friends"}};
}

Task<IFacebookClient::Answer> LocalFacebookClient::RetrieveLoginStatus() {
    co_return Answer{.error = IsLoggedIn() ? "" : "Nobody is logged in."};
}

Task<IFacebookClient::Answer> LocalFacebookClient::LogIn(std::vector<std::string>) {
    co_return Answer{.isCancelled = !co_await _circle->AskPlayer()};
}

Task<IFacebookClient::Answer> LocalFacebookClient::AskGraph(std::string path, std::string,
                                                            std::map<std::string, std::string>) {
    // Paths are told apart by their beginning or end; the method and fields are ignored. The
    // player's own profile comes from memory, while the friends are asked of the server.
    if (path.starts_with("me?"))
        co_return Answer{.text = Documents::ToJson(JsonOf(_circle->Self()))};
    if (path.starts_with("/me/friends?")) {
        const auto friends = co_await _circle->LoadFriends();
        if (!friends)
            co_return Answer{.error = "The Local Circle can't be reached."};
        // A loaded friend list counts as the end of the login here, and only now is the token
        // stored. Further lists in the same session save nothing again.
        _circle->StaySignedIn();
        AttrList list;
        for (const LocalProvider::Person& each : *friends)
            list.Add(JsonOf(each));
        co_return Answer{.text = Documents::ToJson(Documents::Wrap("data", list))};
    }
    if (path.ends_with("/picture"))
        co_return Answer{.picture = PortraitOf(path)->ToPng()};
    co_return Answer{.error = "The Local Circle doesn't know " + path};
}

// --- As the games service --------------------------------------------------------------------------------------------

void LocalPlayGamesClient::InjectMembers(Dependency::Injector& injector) { injector.Required(_games); }

Task<bool> LocalPlayGamesClient::Authenticate(bool isSilent) {
    // A stored session is tried against the server first, and the list itself is dropped. If the
    // server just can't be reached, the player stays signed in.
    if (_games->Resume())
        co_await _games->LoadFriends(); // signs out whom the server doesn't know
    if (!_games->IsSignedIn() && (isSilent || !co_await _games->AskPlayer()))
        co_return false;
    _games->StaySignedIn();
    co_return true;
}

std::optional<IPlayGamesClient::Profile> LocalPlayGamesClient::LocalPlayer() const {
    if (!IsAuthenticated())
        return std::nullopt;
    return ProfileOf(_games->Self());
}

Task<std::optional<std::vector<IPlayGamesClient::Profile>>> LocalPlayGamesClient::LoadFriends() {
    const auto friends = co_await _games->LoadFriends();
    if (!friends)
        co_return std::nullopt;
    std::vector<Profile> profiles;
    for (const LocalProvider::Person& each : *friends)
        profiles.push_back(ProfileOf(each));
    co_return profiles;
}

} // namespace Lexmoor
