#include "framework/integrations/providers/apple/AppleSignIn.h"

#include "framework/dependency/Injector.h"
#include "framework/locale/text/LocalizeTextKey.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Brindle::AppleSignIn {
namespace {

constexpr Login::LinkProvider kProvider = br::rpc::cindral::User::Link::APPLE;

void Report(const ErrorDelegate& callback, const char* message) {
    if (callback)
        callback(std::make_shared<Error>(AppleSignInErrorCode::kUnavailable, message));
}

} // namespace

void EmptyAppleSignIn::Refuse(const ErrorDelegate& cbk) {
    _stateChange();
    Report(cbk, "Empty AppleSignIn implementation");
}

void AppleSignInLink::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_service);
    injector.Initializer<&AppleSignInLink::Init>(this);
}

Login::LinkProvider AppleSignInLink::Provider() const { return kProvider; }

void AppleSignInLink::UpdateLocalUser(Login::LocalUser& user) {
    if (!_service->IsConnected() || !HasData())
        return;
    user.AddLink({kProvider, _service->User().UserId});
    user.AddName(kProvider, _service->User().FullName);
}

void AppleSignInLink::AddLinkData(Login::LinkRequest& request) {
    const AppleSignInUser user = _service->User();
    auto& apple = *request.mutable_apple();
    apple.set_external_id(user.UserId);
    apple.set_identity_token(user.IdentityToken);
    apple.set_auth_code(user.AuthCode);
    apple.set_state(user.State);
    apple.set_real_user_status(user.RealUserStatus);
}

void AppleSignInLink::UpdateUserPhoto(Login::UserPtr, std::uint32_t, ErrorDelegate callback) {
    Report(callback, "Apple ID does not provide user photos");
}

std::string AppleSignInButtonState::GetLabelForState(Login::LoginState state) const {
    switch (state) {
    case Login::LoginState::Unavailable:
        return Locale::LocalizeTextKey("social.AppleSignIn.Unavailable").Localize();
    case Login::LoginState::Login:
        return Locale::LocalizeTextKey("social.AppleSignIn.LogIn").Localize();
    case Login::LoginState::Connecting:
        return Locale::LocalizeTextKey("social.AppleSignIn.Connecting").Localize();
    case Login::LoginState::LoggedIn:
        return Locale::LocalizeTextKey("social.AppleSignIn.LogOut").Localize();
    }
    throw ArgumentOutOfRangeException("state");
}

void AppleSignInController::Login() {
    if (IAppleSignIn* service = ThirdPartyLoginService())
        service->Login(DefaultCallback, true);
}

void AppleSignInController::Logout() {
    if (IAppleSignIn* service = ThirdPartyLoginService())
        service->Logout(DefaultCallback);
}

void AppleSignInController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&AppleSignInController::Login>("Login", this);
    fields.Operation<&AppleSignInController::Logout>("Logout", this);
    fields.Operation<&AppleSignInController::SwitchConnection>("SwitchConnection", this);
}

} // namespace Brindle::AppleSignIn
