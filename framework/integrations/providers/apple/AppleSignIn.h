/*
 * Defines the Apple sign-in interface, the service that refuses each request, the link for account
 * linking and the classes behind login buttons. The link and the buttons know only the interface,
 * so another service can take the empty one's place without changes to them. An empty UserId is
 * the sign, throughout, that there is no user.
 */
#pragma once

// Signing in with the phone's own account. No device that this program runs on offers it: the service is the empty one,
// and buttons take themselves away. `AppleSignInLink` is ready for a service that works.

#include "framework/login/services/linking/LoginButtons.h"
#include "framework/login/services/linking/ProviderLink.h"

#include "engine/base/Object.h"

namespace Brindle::AppleSignIn {

namespace AppleSignInErrorCode {
// The empty service reports only kUnavailable.
inline constexpr int kUnknown = 0;
inline constexpr int kUnavailable = 1;
inline constexpr int kRequiresUI = 2;
inline constexpr int kAuthorization = 3;
inline constexpr int kUserCancelled = 4;
} // namespace AppleSignInErrorCode

// A default-made user has an empty UserId, which HasData reads as nobody signed in. The link sends
// neither Email nor FullName; the name goes to the local user instead.
struct AppleSignInUser {
    std::string UserId;
    std::string State;
    std::string FullName;
    std::string Email;
    std::string AuthCode;
    std::string IdentityToken;
    std::int64_t RealUserStatus = 0;
};

class IAppleSignIn : public Login::ILoginStatus {
public:
    virtual void Login(ErrorDelegate cbk, bool withUi) = 0;
    virtual void Logout(ErrorDelegate cbk) = 0;
    // Returned by value, so a caller's copy does not change when the sign-in does.
    virtual AppleSignInUser User() const = 0;
};

// Never connected and without a user, so a link on top of it has no data and adds nothing to the
// local user.
class EmptyAppleSignIn : public Object, public IAppleSignIn {
public:
    bool IsAvailable() const override { return false; }
    bool IsConnected() const override { return false; }
    bool IsConnecting() const override { return false; }
    Event<>& StateChangeEvent() override { return _stateChange; }

    void Login(ErrorDelegate cbk, bool) override { Refuse(cbk); }
    void Logout(ErrorDelegate cbk) override { Refuse(cbk); }
    AppleSignInUser User() const override { return {}; }

private:
    void Refuse(const ErrorDelegate& cbk);

    Event<> _stateChange;
};

class AppleSignInLink : public Login::ProviderLink {
public:
    // Whether screens may be shown is fixed for the link's whole life; the callers of Login cannot
    // choose.
    explicit AppleSignInLink(bool loginWithUi) : _loginWithUi(loginWithUi) {}

    void InjectMembers(Dependency::Injector& injector) override;
    Login::LinkProvider Provider() const override;

    // The service is used unchecked here and in the methods below, so InjectMembers must have run.
    void Login(ErrorDelegate callback) override { _service->Login(std::move(callback), _loginWithUi); }
    void Logout() override { _service->Logout(nullptr); }
    void UpdateUser(Login::User&) override {}
    void UpdateLocalUser(Login::LocalUser& user) override;
    bool HasData() const override { return !_service->User().UserId.empty(); }
    void AddLinkData(Login::LinkRequest& request) override;
    // Apple gives no friends: the list is left as it came, and IsFriend below answers false for
    // everyone.
    void GetFriendsData(std::vector<Login::Account>&) override {}
    void UpdateUserPhoto(Login::UserPtr user, std::uint32_t photoSize, ErrorDelegate callback) override;
    bool IsFriend(const Login::User&) const override { return false; }

private:
    void Init() { Follow(*_service); }

    bool _loginWithUi;
    // Borrowed from the container, and null until injection.
    IAppleSignIn* _service = nullptr;
};

using AppleSignInButtonAvailability = Login::LoginButtonAvailability<IAppleSignIn>;

class AppleSignInButtonState : public Login::LoginButtonState<IAppleSignIn> {
public:
    AppleSignInButtonState();
};

// Adds nothing to its base, but gives it a type of its own to be registered under a separate name.
class AppleSignInButtonStyle : public Login::LoginButtonStyle {};

/// What login buttons call.
class AppleSignInController : public Login::LoginLogoutController<IAppleSignIn> {
public:
    void Login() override;
    void Logout() override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::AppleSignIn
