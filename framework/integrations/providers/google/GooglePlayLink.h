#pragma once

// The games service's account as one of the player's links, and its login button.

#include "framework/dependency/IInjectable.h"
#include "framework/integrations/providers/google/IGoogle.h"
#include "framework/login/ILink.h"

#include "engine/base/Object.h"

namespace Brindle::Google {

class GooglePlayLink : public Object, public Login::ILink, public Dependency::IInjectable {
public:
    explicit GooglePlayLink(bool silent) : _silent(silent) {}

    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override { _changes = {}; }

    Login::LinkProvider Provider() const override;
    Login::LinkState State() const override { return _state; }
    void AddStateChangeDelegate(Login::StateChangeDelegate delegate) override {
        _stateChanged.Add(std::move(delegate));
    }
    void ClearStateChangeDelegate() override { _stateChanged.Clear(); }

    void Login(ErrorDelegate callback) override { LogIn(std::move(callback)).Forget(); }
    void Logout() override;
    void UpdateUser(Login::User& user) override;
    void UpdateLocalUser(Login::LocalUser& user) override;
    bool HasData() const override { return _google->LocalUser() && !_google->LocalUser()->id.empty(); }
    void AddLinkData(Login::LinkRequest& request) override;
    void GetFriendsData(std::vector<Login::Account>& accounts) override;
    void UpdateUserPhoto(Login::UserPtr user, std::uint32_t photoSize, ErrorDelegate callback) override;
    bool IsFriend(const Login::User&) const override { return false; }

private:
    void Init();
    void OnStateChanged();
    Task<> LogIn(ErrorDelegate callback);

    bool _silent;
    IGoogle* _google = nullptr;
    Login::LinkState _state = Login::LinkState::Disconnected;
    Event<Login::LinkState> _stateChanged;
    Subscription _changes;
    /// As the last login found them.
    std::vector<GoogleUser> _friends;
};

using GooglePlayButtonAvailability = Login::LoginButtonAvailability<IGoogle>;

class GooglePlayButtonState : public Login::LoginButtonState<IGoogle> {
protected:
    std::string GetLabelForState(Login::LoginState state) const override;
};

/// What login buttons call.
class GooglePlayLoginController : public Login::LoginLogoutController<IGoogle> {
public:
    void Login() override;
    void Logout() override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::Google
