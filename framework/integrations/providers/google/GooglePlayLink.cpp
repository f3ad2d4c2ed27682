#include "framework/integrations/providers/google/GooglePlayLink.h"

#include "framework/dependency/Injector.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Brindle::Google {
namespace {

using TextKey = Locale::LocalizeTextKey;

constexpr Login::LinkProvider kProvider = br::rpc::cindral::User::Link::GOOGLE;

} // namespace

void GooglePlayLink::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_google);
    injector.Initializer<&GooglePlayLink::Init>(this);
}

Login::LinkProvider GooglePlayLink::Provider() const { return kProvider; }

Task<> GooglePlayLink::LogIn(ErrorDelegate callback) {
    ErrorPtr error;
    std::vector<GoogleUser> friends;
    try {
        if (!co_await _google->Login(_silent))
            error = std::make_shared<Error>("failed to login");
        else
            friends = (co_await _google->LoadFriends()).value_or(friends);
    } catch (const Exception&) {
        error = std::make_shared<Error>("failed to login");
    }
    _friends = std::move(friends);
    _friendsOf = HasData() ? _google->LocalUser()->id : "";
    if (callback)
        callback(error);
}

void GooglePlayLink::Logout() {
    _google->Logout();
    _stateChanged(Login::LinkState::Disconnected);
}

void GooglePlayLink::UpdateUser(Login::User& user) {
    if (!_google->IsConnected() || !_google->LocalUser())
        return;
    std::vector<GoogleUser> known = Friends();
    known.push_back(*_google->LocalUser());
    for (const GoogleUser& each : known)
        if (user.HasLink(kProvider, each.id))
            return user.AddName(kProvider, each.name);
}

void GooglePlayLink::UpdateLocalUser(Login::LocalUser& user) {
    if (!_google->IsConnected() || !HasData())
        return;
    user.AddLink({kProvider, _google->LocalUser()->id});
    user.AddName(kProvider, _google->LocalUser()->name);
}

void GooglePlayLink::AddLinkData(Login::LinkRequest& request) {
    if (!HasData())
        return;
    auto& google = *request.mutable_google();
    google.set_external_id(_google->LocalUser()->id);
    google.set_user_name(_google->LocalUser()->name);
    google.set_access_token(_google->AccessToken());
}

std::vector<GoogleUser> GooglePlayLink::Friends() const {
    return HasData() && _google->LocalUser()->id == _friendsOf ? _friends : std::vector<GoogleUser>();
}

void GooglePlayLink::GetFriendsData(std::vector<Login::Account>& accounts) {
    for (const GoogleUser& each : Friends())
        accounts.push_back({kProvider, each.id});
}

void GooglePlayLink::UpdateUserPhoto(Login::UserPtr, std::uint32_t, ErrorDelegate callback) {
    if (callback)
        callback(nullptr);
}

GooglePlayButtonState::GooglePlayButtonState()
    : LoginButtonState({.UnavailableKey = TextKey("social.GooglePlay.Unavailable", "Google Play isn't available"),
                        .LogInKey = TextKey("social.GooglePlay.LogIn", "Connect to Google Play"),
                        .ConnectingKey = TextKey("social.GooglePlay.Connecting", "Connecting"),
                        .LogOutKey = TextKey("social.GooglePlay.LogOut", "Disconnect from Google Play")}) {}

void GooglePlayLoginController::Login() {
    if (IGoogle* google = ThirdPartyLoginService())
        Google::Login(*google, false, DefaultCallback).Forget();
    else
        DefaultCallback(nullptr);
}

void GooglePlayLoginController::Logout() {
    if (IGoogle* google = ThirdPartyLoginService())
        google->Logout();
    DefaultCallback(nullptr);
}

void GooglePlayLoginController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&GooglePlayLoginController::Login>("Login", this);
    fields.Operation<&GooglePlayLoginController::Logout>("Logout", this);
    fields.Operation<&GooglePlayLoginController::SwitchConnection>("SwitchConnection", this);
}

} // namespace Brindle::Google
