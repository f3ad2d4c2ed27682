#pragma once

// Connecting the player's accounts, from whatever screen:
//
//     Service<FacebookConnectionController>().AutoConnectOrShowPopup(SocialActionSource::Settings,
//     LinkPopupType::LinkFirstTime);
//
// The first connection pays once, and a guest takes the account's name.

#include "game/contracts/social/ISocialConnectButton.h"
#include "game/contracts/social/Social.h"
#include "game/model/player/PlayerRecords.h"

#include "framework/dependency/IInjectable.h"
#include "framework/integrations/providers/apple/AppleSignIn.h"
#include "framework/integrations/providers/facebook/IFacebook.h"

#include "engine/base/Enum.h"

namespace Brindle::Login {
class IUserService;
}
namespace Brindle::Scheduler {
class IRoutineRunner;
}

namespace Lexmoor {

/// Whether the popup offers both providers' accounts or one; the first time with the reward.
enum class LinkPopupType { LinkFirstTime, LinkRepeat, FacebookOnly };

/// What the providers have in common.
class AccountConnection : public Object, public IFacebookConnectionController, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    bool IsConnected() const override { return Status().IsConnected(); }
    bool HasConnectedBefore() const override;

    /// Offline it only says so.
    void Login(SocialActionSource source);
    void Logout(SocialActionSource source);

    Event<> LoginFailed;
    Event<> LogoutFailed;

protected:
    /// What sets a provider apart, for records and analytics.
    struct Names {
        Login::LinkProvider Provider;
        PlayerLinks::LinksType Links;
        const char* Key;       // "facebook"
        const char* LogIn;     // "login"
        const char* LogOut;    // "logout"
        const char* FirstTime; // "user.link_facebook"
        const char* Title;     // "Facebook"
    };
    struct Account {
        std::string Id;
        std::string Name;
    };

    explicit AccountConnection(const Names& names) : _names(names) {}

    virtual const Login::ILoginStatus& Status() const = 0;
    virtual void StartLogin(ErrorDelegate callback) = 0;
    virtual void StartLogout(ErrorDelegate callback) = 0;
    virtual Account ConnectedAccount() const = 0;
    virtual void OnConnected(const Account& account) = 0;

    PlayerModel* _player = nullptr;

private:
    /// The provider's state follows its answer by some frames. Only the latest wait counts.
    void WhenConnectedIs(bool isConnected, std::function<void()> action);
    Routine WaitUntilConnectedIs(bool isConnected, std::function<void()> action);
    void FinishLogin(SocialActionSource source);
    void FailLogin(SocialActionSource source, int errorCode);
    void PayForFirstTime(const Account& account);
    void Track(const std::string& what, SocialActionSource source, int errorCode = -1) const;

    Names _names;
    Scheduler::IRoutineRunner* _routineRunner = nullptr;
    Login::IUserService* _userService = nullptr;
    RoutineHandle _waiting;
};

class FacebookConnectionController : public AccountConnection {
public:
    FacebookConnectionController();
    void InjectMembers(Dependency::Injector& injector) override;

    // Popups for whoever is not connected, or is. Callbacks may be none; without `onConnect`, `onClose` hears of it.
    void ShowConnectPopup(SocialActionSource source, LinkPopupType popupType, Callback<> onClose = {},
                          Callback<> onConnect = {});
    void ShowDisconnectPopup(SocialActionSource source);
    /// Who has been connected before needs no persuasion.
    void AutoConnectOrShowPopup(SocialActionSource source, LinkPopupType popupType, Callback<> onClose = {});

protected:
    const Login::ILoginStatus& Status() const override { return *_facebook; }
    void StartLogin(ErrorDelegate callback) override { _facebook->Login(std::move(callback), true); }
    void StartLogout(ErrorDelegate callback) override { _facebook->Logout(std::move(callback)); }
    Account ConnectedAccount() const override { return {_facebook->User().UserId, _facebook->User().Name}; }
    void OnConnected(const Account& account) override;

private:
    void OnDependencyReady();

    Facebook::IFacebook* _facebook = nullptr;
};

class AppleSignInConnectionController : public AccountConnection {
public:
    AppleSignInConnectionController();
    void InjectMembers(Dependency::Injector& injector) override;

    bool IsAvailable() const { return _apple->IsAvailable(); }

protected:
    const Login::ILoginStatus& Status() const override { return *_apple; }
    void StartLogin(ErrorDelegate callback) override { _apple->Login(std::move(callback), true); }
    void StartLogout(ErrorDelegate callback) override { _apple->Logout(std::move(callback)); }
    Account ConnectedAccount() const override { return {_apple->User().UserId, _apple->User().FullName}; }
    void OnConnected(const Account& account) override;

private:
    AppleSignIn::IAppleSignIn* _apple = nullptr;
};

} // namespace Lexmoor
