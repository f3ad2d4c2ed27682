#include "framework/login/services/LoginInstaller.h"

#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/login/EmptyLinkingService.h"
#include "framework/login/EmptyLoginService.h"
#include "framework/login/services/Clients.h"
#include "framework/login/services/ErrorsTrackers.h"
#include "framework/login/services/account/AccountDeleter.h"
#include "framework/login/services/account/Credentials.h"
#include "framework/login/services/account/LoginService.h"
#include "framework/login/services/account/UserService.h"
#include "framework/login/services/linking/LinkingService.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/Fields.h"

namespace Brindle::Login {
namespace {

using Dependency::IBindingContainer;
using Dependency::IDisposable;

/// Every listener that is ever made joins the service.
template <class Service, class Listener>
void Join(IBindingContainer& container, void (Service::*add)(Listener*)) {
    // Both types are deduced from the method passed in: `&LoginService::AddErrorListener` makes
    // `LoginService` the service and the method's parameter the listener. `add` is captured by
    // value because the callback runs after `Join` has returned.
    container.Listen<Service, Listener>().Then(
        [add](auto&, Service* service, Listener* listener) { (service->*add)(listener); });
}

// Nobody asks for a tracker by its own type, so it is resolved as soon as there is an event
// tracker, which it requires. The lookup makes the listener that joins the service the same
// object.
template <class Tracker, class Listener>
void BindErrorsTracker(IBindingContainer& container) {
    container.Bind<Tracker>().ToSingle();
    // The container's result depends on a template parameter, so without `template` the compiler
    // would read the `<` as a comparison.
    container.Bind<Listener>().template ToLookup<Tracker>();
    container.Listen<ServerEvents::IEventTracker>().ThenResolve<Tracker>();
}

} // namespace

// The names are written out separately, so renaming a member doesn't change the name that the
// visitor sees.
void LoginInstaller::SettingsData::VisitFields(FieldVisitor& fields) {
    fields.Field("useEmpty", UseEmpty);
    fields.Field("timeout", Timeout);
    fields.Field("autoupdateFriendsPhotoSize", AutoupdateFriendsPhotoSize);
    fields.Field("maxSecurityTokenErrorRetries", MaxSecurityTokenErrorRetries);
    fields.Field("userMappingsBlock", UserMappingsBlock);
    fields.Field("allowUserSwitch", AllowUserSwitch);
}

void LoginInstaller::InstallBindings(IBindingContainer& container) {
    // With the empty services, neither the joins nor the error trackers are set up, since these
    // belong to the real ones.
    if (Settings.UseEmpty) {
        container.Bind<ILoginServiceInternal>().ToSingle<EmptyLoginService>();
        container.Bind<ILinkingService>().ToSingle<EmptyLinkingService>();
    } else {
        BindLogin(container);
        BindLinking(container);
    }
    // Both branches bind the internal interface, so this one lookup serves either and both
    // interfaces lead to the same object.
    container.Bind<ILoginService>().ToLookup<ILoginServiceInternal>();
    BindUser(container);
    // Needed with the empty services too, because `AccountDeleter` requires the user client.
    GRPC::BindGrpcClient<UserServiceClient>(container);
    GRPC::BindGrpcClient<LegalAgreementServiceClient>(container);
    container.Bind<IAccountDeleter>().ToSingle<AccountDeleter>();
}

void LoginInstaller::BindLogin(IBindingContainer& container) const {
    // The settings are read when the service is made, not now. The callback holds `this`, so the
    // installer must still exist by then.
    container.Bind<LoginService>().ToSingle([this](auto&, LoginService& service) {
        service.SecurityTokenErrorRetries = static_cast<int>(Settings.MaxSecurityTokenErrorRetries);
        service.Timeout = Settings.Timeout;
    });
    container.Bind<ILoginServiceInternal>().ToLookup<LoginService>();
    container.Bind<IDisposable>().ToLookup<LoginService>();
    BindErrorsTracker<LoginErrorsTracker, ILoginErrorListener>(container);
    Join(container, &LoginService::AddErrorListener);
    Join(container, &LoginService::AddDataListener);
    // This is also how linking learns of a new player: `BindLinking` binds `LinkingService` as an
    // `ILoginUserListener`.
    Join(container, &LoginService::AddUserListener);
    Join(container, &LoginService::AddRequestListener);
    Join(container, &LoginService::AddMarketingConfigurer);
}

void LoginInstaller::BindLinking(IBindingContainer& container) const {
    // Links and linking rules are collected here, when the service is made, whereas the state and
    // error listeners below join through the container. Like the login's, this callback reads the
    // settings through `this`.
    container.Bind<LinkingService>().ToSingle(
        [this](Dependency::IResolutionContainer& services, LinkingService& service) {
            service.UserMappingsBlock = Settings.UserMappingsBlock;
            service.AutoUpdateFriendsPhotosSize = Settings.AutoupdateFriendsPhotoSize;
            for (ILink* link : services.ResolveList<ILink>())
                service.AddLink(link);
            for (ILinkingRule* rule : services.ResolveList<ILinkingRule>())
                service.AddLinkingRule(rule);
        });
    container.Bind<ILinkingService>().ToLookup<LinkingService>();
    // Connects linking to the login without either service naming the other.
    container.Bind<ILoginUserListener>().ToLookup<LinkingService>();
    container.Bind<IDisposable>().ToLookup<LinkingService>();
    BindErrorsTracker<LinkingErrorsTracker, ILinkingErrorListener>(container);
    Join(container, &LinkingService::AddStateListener);
    Join(container, &LinkingService::AddErrorListener);
}

// One `UserService` stands behind all these interfaces, so an id that the login sets through
// `IUserServiceInternal` is what readers of `IUserService` and `IUserStorage` see.
void LoginInstaller::BindUser(IBindingContainer& container) const {
    container.Bind<UserService>().ToSingle();
    container.Bind<IUserServiceInternal>().ToLookup<UserService>();
    container.Bind<IUserService>().ToLookup<IUserServiceInternal>();
    container.Bind<IUserStorage>().ToLookup<UserService>();
    container.Bind<IDisposable>().ToLookup<UserService>();
    container.Bind<AppEvents::IReceivedAppSourceListener>().ToLookup<UserService>();
    // The link that opened the game is told only once, as soon as there are app events.
    container.Listen<AppEvents::IAppEvents>().ThenResolve<UserService>();
    Join(container, &UserService::AddListener);
    // Without the setting the interface stays unbound, so whoever uses it must cope with its
    // absence.
    if (Settings.AllowUserSwitch)
        container.Bind<IUserSwitcher>().ToLookup<UserService>();
    container.Bind<IUserIdGenerator>().ToSingle<DefaultUserIdGenerator>();
    container.Bind<ISecurityTokenGenerator>().ToSingle<DefaultSecurityTokenGenerator>();
}

} // namespace Brindle::Login
