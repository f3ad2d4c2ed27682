#include "framework/integrations/providers/facebook/FacebookLink.h"

#include "framework/core/io/PathsManager.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"

#include "engine/base/Files.h"
#include "engine/graphics/Texture.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Brindle::Facebook {
namespace {

using TextKey = Locale::LocalizeTextKey;

constexpr Login::LinkProvider kProvider = br::rpc::cindral::User::Link::FACEBOOK;

} // namespace

void FacebookLink::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_facebook);
    injector.Initializer<&FacebookLink::Init>(this);
}

Login::LinkProvider FacebookLink::Provider() const { return kProvider; }

void FacebookLink::Login(ErrorDelegate callback) {
    _facebook->Login(
        [callback](const ErrorPtr& error) {
            const bool hasNoStoredLogin = error && error->Code == FacebookErrors::LoginNeedsUI;
            if (callback)
                callback(hasNoStoredLogin ? nullptr : error);
        },
        _loginWithUi);
}

const FacebookUser* FacebookLink::Find(const Login::User& user) const {
    const FacebookUser& self = _facebook->User();
    if (!self.UserId.empty() && user.HasLink(kProvider, self.UserId))
        return &self;
    for (const FacebookUser& each : _facebook->Friends())
        if (user.HasLink(kProvider, each.UserId))
            return &each;
    return nullptr;
}

void FacebookLink::UpdateUser(Login::User& user) {
    if (const FacebookUser* known = Find(user))
        user.AddName(kProvider, known->Name);
}

void FacebookLink::UpdateLocalUser(Login::LocalUser& user) {
    if (!_facebook->IsConnected() || !HasData())
        return;
    user.AddLink({kProvider, _facebook->User().UserId});
    user.AddName(kProvider, _facebook->User().Name);
}

void FacebookLink::AddLinkData(Login::LinkRequest& request) {
    if (!HasData())
        return;
    request.mutable_facebook()->set_external_id(_facebook->User().UserId);
    request.mutable_facebook()->set_access_token(_facebook->User().AccessToken);
}

void FacebookLink::GetFriendsData(std::vector<Login::Account>& accounts) {
    for (const FacebookUser& each : _facebook->Friends())
        accounts.push_back({kProvider, each.UserId});
}

void FacebookLink::UpdateUserPhoto(Login::UserPtr user, std::uint32_t photoSize, ErrorDelegate callback) {
    const auto report = [callback](const ErrorPtr& error) {
        if (callback)
            callback(error);
    };
    const std::string externalId = user->GetExternalId(kProvider);
    if (externalId.empty())
        return report(nullptr);
    _facebook->LoadPhoto(externalId, [=](std::shared_ptr<Texture> photo, const ErrorPtr& error) {
        if (!photo || !Error::IsNullOrEmpty(error))
            return report(error);
        const std::string path =
            PathsManager::Combine(PathsManager::TemporaryDataPath(),
                                  Format("BRLoginFacebook/{0}_{1}.png", std::to_string(user->Id), photoSize));
        try {
            WriteWholeFile(path, photo->ToPng());
            user->AddPhotoPath(kProvider, path);
            report(nullptr);
        } catch (const Exception&) {
            report(Error::FromException(std::current_exception()));
        }
    });
}

FacebookButtonState::FacebookButtonState()
    : LoginButtonState({.UnavailableKey = TextKey("social.Facebook.Unavailable", "Facebook isn't available"),
                        .LogInKey = TextKey("social.Facebook.LogIn", "Connect to Facebook"),
                        .ConnectingKey = TextKey("social.Facebook.Connecting", "Connecting"),
                        .LogOutKey = TextKey("social.Facebook.LogOut", "Disconnect from Facebook")}) {}

void FacebookLoginController::Login() {
    if (IFacebook* facebook = ThirdPartyLoginService())
        facebook->Login(DefaultCallback, true);
}

void FacebookLoginController::Logout() {
    if (IFacebook* facebook = ThirdPartyLoginService())
        facebook->Logout(DefaultCallback);
}

void FacebookLoginController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&FacebookLoginController::Login>("Login", this);
    fields.Operation<&FacebookLoginController::Logout>("Logout", this);
    fields.Operation<&FacebookLoginController::SwitchConnection>("SwitchConnection", this);
}

} // namespace Brindle::Facebook
