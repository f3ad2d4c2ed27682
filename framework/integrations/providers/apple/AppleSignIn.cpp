/*
 * Implements the refusing Apple service, the link that copies a signed-in user into the game's
 * account data, and the button's texts and commands. The link uses its service without checking
 * it, so injection has to come first. The controller checks the service on each call and does
 * nothing when there is none.
 */
#include "framework/integrations/providers/apple/AppleSignIn.h"

#include "framework/dependency/Injector.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Brindle::AppleSignIn {
namespace {

using TextKey = Locale::LocalizeTextKey;

constexpr Login::LinkProvider kProvider = br::rpc::cindral::User::Link::APPLE;

// The callback is optional, and the code is kUnavailable for each message.
void Report(const ErrorDelegate& callback, const char* message) {
    if (callback)
        callback(std::make_shared<Error>(AppleSignInErrorCode::kUnavailable, message));
}

} // namespace

// Serves both Login and Logout, so logging out fails as well. Listeners hear the state event
// before the caller gets its error, although no state has changed.
void EmptyAppleSignIn::Refuse(const ErrorDelegate& cbk) {
    _stateChange();
    Report(cbk, "Empty AppleSignIn implementation");
}

// The service is requested ahead of Init, because Init dereferences it.
void AppleSignInLink::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_service);
    injector.Initializer<&AppleSignInLink::Init>(this);
}

Login::LinkProvider AppleSignInLink::Provider() const { return kProvider; }

void AppleSignInLink::UpdateLocalUser(Login::LocalUser& user) {
    // Being connected is not enough: without a user id a link with an empty id would be added to
    // the player.
    if (!_service->IsConnected() || !HasData())
        return;
    user.AddLink({kProvider, _service->User().UserId});
    user.AddName(kProvider, _service->User().FullName);
}

void AppleSignInLink::AddLinkData(Login::LinkRequest& request) {
    // One copy is taken so that all five fields below describe the same sign-in. Nothing is
    // checked here: an empty user would be written as empty strings and a zero status, so HasData
    // is the test to make beforehand.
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

AppleSignInButtonState::AppleSignInButtonState()
    : LoginButtonState(
          {.UnavailableKey = TextKey("social.AppleSignIn.Unavailable", "Sign in with Apple isn't available"),
           .LogInKey = TextKey("social.AppleSignIn.LogIn", "Sign in with Apple"),
           .ConnectingKey = TextKey("social.AppleSignIn.Connecting", "Connecting"),
           .LogOutKey = TextKey("social.AppleSignIn.LogOut", "Disconnect from Apple")}) {}

void AppleSignInController::Login() {
    // Without a service the press is dropped silently, and DefaultCallback is not called either.
    // The true lets the service show its screens, as the player asked for this.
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
