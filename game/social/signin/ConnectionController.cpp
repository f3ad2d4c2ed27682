/*
 * Runs a login or logout with an account provider, from the request through to the reward, the
 * saved link and the analytics. The base class holds the sequence; a subclass supplies the
 * provider calls, the names and what a new connection changes on the player. Login and Logout
 * start the provider, its callback sorts success from failure, and WhenConnectedIs delays the
 * follow-up until the provider's status agrees. Whether an account is or was connected is read
 * afresh from the provider, the user service and the player's links, so no flag here has to be
 * kept in step.
 */
#include "game/social/signin/ConnectionController.h"

#include "game/errors/GameErrorHandler.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/player/UserNameUtils.h"
#include "game/model/resources/EconomyManager.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/rewards/feedback/RewardImagePopupController.h"
#include "game/social/signin/LinkConnectionPopupController.h"
#include "game/tracking/TrackingManager.h"

#include "framework/core/json/JsonToken.h"
#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

#include <nlohmann/json.hpp>

namespace Lexmoor {
namespace {

using Link = br::rpc::cindral::User::Link;
using enum LXEconomy::RewardType;

constexpr int kPhotoSize = 200;

// The tracking call is not awaited, so no caller learns whether the event went out.
void Send(const std::string& event, const Json::JsonToken& data) {
    Service<ServerEvents::IEventTracker>().Track(event, data).Forget();
}

} // namespace

// --- What the providers have in common -------------------------------------------------------------------------------

void AccountConnection::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_routineRunner);
    injector.Required(_userService);
}

// Either source is enough: a link known to the user service, or one in the player's own record.
// FinishLogin changes the second, and so the answer, when it adds the link.
bool AccountConnection::HasConnectedBefore() const {
    const auto& links = _userService->User()->Links;
    return std::ranges::count(links, _names.Provider, &Login::Account::Provider) > 0 ||
           _player->Links.IsLinked(_names.Links);
}

// The old wait stops first, even when the state already fits, so that a pending login action
// cannot run after a newer logout, or the reverse. If the state fits, the action runs before this
// returns; otherwise it runs later, from the routine.
void AccountConnection::WhenConnectedIs(bool isConnected, std::function<void()> action) {
    _waiting.Stop();
    if (IsConnected() == isConnected)
        return action();
    _waiting = _routineRunner->StartRoutine(WaitUntilConnectedIs(isConnected, std::move(action)));
}

// The action is taken by value because the coroutine outlives the call that starts it; a reference
// would dangle after the first suspension.
Routine AccountConnection::WaitUntilConnectedIs(bool isConnected, std::function<void()> action) {
    co_await Until([this, isConnected] { return IsConnected() == isConnected; });
    action();
}

void AccountConnection::Login(SocialActionSource source) {
    if (Service<GameErrorHandler>().TryShowOfflineError())
        return;
    StartLogin([this, source](const ErrorPtr& error) {
        // Being connected outweighs a reported error. The code below is therefore read only when
        // there is a real error, never from a null one.
        if (IsConnected() || Error::IsNullOrEmpty(error))
            return WhenConnectedIs(true, [this, source] { FinishLogin(source); });
        FailLogin(source, error->Code);
    });
}

void AccountConnection::FailLogin(SocialActionSource source, int errorCode) {
    LoginFailed();
    Track(std::string(_names.LogIn) + "_error", source, errorCode);
}

void AccountConnection::FinishLogin(SocialActionSource source) {
    const Account account = ConnectedAccount();
    // The provider is signed out again, and the failure is reported whatever that logout answers.
    // Code 0 still reaches analytics, since Track leaves out only negative codes.
    if (account.Id.empty()) // nobody: it must neither pay nor count as linked
        return StartLogout([this, source](const ErrorPtr&) { FailLogin(source, 0); });
    // Payment must come before AddLink: PayForFirstTime asks HasConnectedBefore, and a link added
    // first would make a first connection look like a repeat.
    PayForFirstTime(account);
    _player->Links.AddLink(account.Id, _names.Links);
    Service<IGameSaver>().SaveLocalGameInBackground(); // the next start is signed in, and pays no more
    Track(std::string(_names.LogIn) + "_success", source);
    OnConnected(account);
    // Listeners hear of the login last, when the link is recorded and OnConnected has settled the
    // player's name.
    LoggedIn();
}

void AccountConnection::PayForFirstTime(const Account& account) {
    if (HasConnectedBefore())
        return;
    auto& economy = Service<IEconomyManager>();
    const std::string title = _names.Title;
    if (!economy.ApplyReward(LinkConnectReward))
        return Log::e(title + " connect rewards not applied");
    Send(_names.FirstTime, {{_names.Key, {{"id", account.Id}}}, {"user", {{"personal_name", account.Name}}}});
    // This lookup only feeds the popup. The reward is already applied, so a null here costs the
    // display and not the payment.
    const ResourcePool* reward = economy.TryGetReward(LinkConnectReward);
    if (!reward)
        return Log::e(title + " connect rewards not found");
    // The pool is copied into the callback, which therefore does not depend on the economy's
    // pointer when it runs.
    RewardImagePopupController::SpawnPopup(
        [reward = *reward](RewardImagePopupController& popup) { popup.Init(reward, "shop_icon_gold13", {}); });
}

void AccountConnection::Logout(SocialActionSource source) {
    StartLogout([this, source](const ErrorPtr& error) {
        // The mirror of Login: a provider that is no longer connected counts as logged out, even
        // if it reported an error.
        if (!IsConnected() || Error::IsNullOrEmpty(error))
            return WhenConnectedIs(false, [this, source] {
                LoggedOut();
                Track(std::string(_names.LogOut) + "_success", source);
            });
        LogoutFailed();
        Track(std::string(_names.LogOut) + "_error", source, error->Code);
    });
}

// The provider's key both prefixes the event and wraps its data. A failed Apple login with code 7
// sends "apple.signin_error", with error_code 7 inside "apple". The default of -1 leaves
// error_code out, so success events carry none.
void AccountConnection::Track(const std::string& what, SocialActionSource source, int errorCode) const {
    Json::JsonToken data{{"action_source", TrackingManager::GetTrackingString(source)}};
    if (errorCode >= 0)
        data["error_code"] = errorCode;
    Send(std::string(_names.Key) + "." + what, {{_names.Key, data}});
}

// --- The social network ----------------------------------------------------------------------------------------------

FacebookConnectionController::FacebookConnectionController()
    : AccountConnection({.Provider = Link::FACEBOOK,
                         .Links = PlayerLinks::LinksType::FB,
                         .Key = "facebook",
                         .LogIn = "login",
                         .LogOut = "logout",
                         .FirstTime = "user.link_facebook",
                         .Title = "Facebook"}) {}

void FacebookConnectionController::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_facebook);
    injector.Initializer<&FacebookConnectionController::OnDependencyReady>(this);
    // The base class asks for the player, the routine runner and the user service; without this
    // call they would stay null.
    AccountConnection::InjectMembers(injector);
}

void FacebookConnectionController::OnDependencyReady() {
    // The permissions are appended to the provider's list, so running this twice would list them
    // twice.
    for (const char* permission : {"public_profile", "user_friends"})
        _facebook->LoginPermissions().emplace_back(permission);
    _facebook->SetUserPhotoSize(kPhotoSize);
}

void FacebookConnectionController::OnConnected(const Account& account) {
    // This counts each completed login, not just the first one that pays.
    Service<IAchievementsModel>().IncreaseAchievementProgress(AchievementType::FACEBOOK_CONNECT, 1);
    // A name the player chose is kept; only an empty or a guest name gives way to the account's.
    if (_player->Name().empty() || _player->UsingGuestName)
        _player->SetName(UserNameUtils::GetShortDisplayName(account.Name));
}

void FacebookConnectionController::ShowConnectPopup(SocialActionSource source, LinkPopupType popupType,
                                                    Callback<> onClose, Callback<> onConnect) {
    // If the account is already connected nothing opens, and neither callback runs. A caller that
    // waits for one has to check the connection first.
    if (!IsConnected())
        LinkConnectionPopupController::Open(LinkConnectionPopupController::ConnectTemplate, source, popupType,
                                            std::move(onClose), std::move(onConnect));
}

void FacebookConnectionController::ShowDisconnectPopup(SocialActionSource source) {
    if (IsConnected())
        LinkConnectionPopupController::Open(LinkConnectionPopupController::DisconnectTemplate, source,
                                            LinkPopupType::FacebookOnly);
}

void FacebookConnectionController::AutoConnectOrShowPopup(SocialActionSource source, LinkPopupType popupType,
                                                          Callback<> onClose) {
    // On the direct login no popup opens, so `onClose` is not called; the result comes through the
    // login events instead.
    if (HasConnectedBefore())
        Login(source);
    else
        ShowConnectPopup(source, popupType, std::move(onClose));
}

// --- The phone's own account -----------------------------------------------------------------------------------------

AppleSignInConnectionController::AppleSignInConnectionController()
    : AccountConnection({.Provider = Link::APPLE,
                         .Links = PlayerLinks::LinksType::APPLE,
                         .Key = "apple",
                         .LogIn = "signin",
                         .LogOut = "signout",
                         .FirstTime = "user.link_apple",
                         .Title = "Apple SignIn"}) {}

void AppleSignInConnectionController::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_apple);
    AccountConnection::InjectMembers(injector);
}

void AppleSignInConnectionController::OnConnected(const Account& account) {
    // Unlike the Facebook connection, this one leaves a guest name alone and fills in only an
    // empty one.
    if (_player->Name().empty())
        _player->SetName(UserNameUtils::GetShortDisplayName(account.Name));
}

} // namespace Lexmoor
