/*
 * Declares a link whose account, friends, photo and link type come from a data provider instead of
 * a sign-in. EngineLink keeps just its state and its listeners and reads the provider anew at each
 * use, so a type set through SetLinkType shows in the next link request. The default provider
 * serves one fixed user and five fixed friends.
 */
#pragma once

// A link that needs no outside provider: it is a test user with test friends. Nothing binds it; a test that does so
// can try the whole linking.
//
//     container.Bind<IEngineLinkDataProvider>().ToSingle<DefaultEngineLinkDataProvider>();
//     container.Bind<ILink>().ToSingle<EngineLink>();

#include "framework/dependency/Installer.h"
#include "framework/login/ILink.h"

#include "engine/base/Object.h"

namespace Brindle::Login {

// Filled by position in the lists below, so the order of the members matters.
struct EngineUser {
    std::string UserId;
    std::string Name;
    std::string AccessToken;
    /// None for an empty one.
    std::shared_ptr<const LinkInfo> Info = {};
};

// User and Friends return references, and EngineLink hands out pointers into them, so an
// implementation has to return data that it keeps, not temporaries.
class IEngineLinkDataProvider {
public:
    virtual ~IEngineLinkDataProvider() = default;

    virtual const EngineUser& User() const = 0;
    virtual const std::vector<EngineUser>& Friends() const = 0;
    /// May be none.
    virtual std::shared_ptr<Texture> DefaultPhoto() const = 0;
    /// What the link asks the backend to answer.
    virtual Login::LinkType LinkType() const = 0;
    // If the backend answers with the type set here, LinkingService links at once for NONE,
    // LINKED_TO_SAME and LOOSE_TO_LOOSE, and treats other types as a conflict to be decided.
    virtual void SetLinkType(Login::LinkType type) = 0;
};

class DefaultEngineLinkDataProvider : public Object, public IEngineLinkDataProvider {
public:
    const EngineUser& User() const override { return _user; }
    const std::vector<EngineUser>& Friends() const override { return _friends; }
    std::shared_ptr<Texture> DefaultPhoto() const override { return nullptr; }
    Login::LinkType LinkType() const override { return _linkType; }
    void SetLinkType(Login::LinkType type) override { _linkType = type; }

private:
    // Info is left out and stays null, for which AddLinkData sends an empty LinkInfo.
    EngineUser _user{"123456789", "Engine User", "uuuuuuuuu"};
    std::vector<EngineUser> _friends{{"111111111", "Engine Test Friend 1", "aaaaaaaaa"},
                                     {"222222222", "Engine Test Friend 2", "bbbbbbbbb"},
                                     {"333333333", "Engine Test Friend 3", "ccccccccc"},
                                     {"444444444", "Engine Test Friend 4", "ddddddddd"},
                                     {"555555555", "Engine Test Friend 5", "eeeeeeeee"}};
    // The braces give the enum its zero value until SetLinkType is called.
    Login::LinkType _linkType{};
};

class EngineLink : public Object, public ILink, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override {}

    LinkProvider Provider() const override;
    LinkState State() const override { return _state; }
    // Delegates add up, and clearing removes all of them at once, not just the caller's own.
    void AddStateChangeDelegate(StateChangeDelegate delegate) override { _stateChanged.Add(std::move(delegate)); }
    void ClearStateChangeDelegate() override { _stateChanged.Clear(); }
    // Public beside Login and Logout, so a test can put the link into any state directly.
    void ForceStateChange(LinkState state);

    void Login(ErrorDelegate callback) override;
    void Logout() override { ForceStateChange(LinkState::Disconnected); }

    void UpdateUser(User& user) override;
    void UpdateLocalUser(LocalUser& user) override;
    // Asks only whether the provider has a user id, not whether the link is connected.
    bool HasData() const override { return !_data->User().UserId.empty(); }
    void AddLinkData(LinkRequest& request) override;
    void GetFriendsData(std::vector<Account>& accounts) override;
    void UpdateUserPhoto(UserPtr user, std::uint32_t photoSize, ErrorDelegate callback) override;
    // Converts the pointer from Match to a truth value, so the provider's own user counts as well
    // as its friends.
    bool IsFriend(const User& user) const override { return Match(user); }

private:
    const EngineUser* Match(const User& user) const;
    void SavePhoto(User& user, int size) const;

    // Set by the required injection; methods that read user data use it without a null check.
    IEngineLinkDataProvider* _data = nullptr;
    LinkState _state = LinkState::Disconnected;
    Event<LinkState> _stateChanged;
};

/// Binds nothing: a program that lists it can bind the link itself, as above.
class EngineLinkInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer&) override {}
};

} // namespace Brindle::Login
