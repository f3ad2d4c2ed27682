/*
 * Shows the popups that connect or disconnect accounts, and keeps the buttons that open them in
 * step with the connection. A button picks a template and a popup type, Open pushes the popup, and
 * Init arranges its parts. The popup's own buttons then start a login or logout and close it at
 * once, without waiting for the outcome. That outcome arrives through the connection controller's
 * events, on which the subscribed buttons redraw themselves. On the map an inserter can open the
 * same popup unasked, and holds its turn until the popup is closed or used.
 */
#include "game/social/signin/LinkConnectionPopupController.h"

#include "game/contracts/Session.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/EconomyManager.h"
#include "game/social/signin/ConnectionController.h"
#include "game/ui/popups/PopupBehaviours.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/integrations/providers/google/GooglePlayLink.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

FacebookConnectionController& Facebook() { return Service<FacebookConnectionController>(); }
AppleSignInConnectionController& Apple() { return Service<AppleSignInConnectionController>(); }

std::string RewardText() {
    return Service<IEconomyManager>().GetGoldRewardAmount(LXEconomy::RewardType::LinkConnectReward);
}

} // namespace

// --- The popups ------------------------------------------------------------------------------------------------------

void LinkConnectionPopupController::Open(const char* path, SocialActionSource source, LinkPopupType popupType,
                                         Callback<> onClose, Callback<> onConnect) {
    // The arguments are captured by value, so the callback does not depend on this call's locals.
    // When `onConnect` is empty, `onClose` takes its place, and the caller is told whichever way
    // the player leaves through Close or a connect button.
    PushPopup<LinkConnectionPopupController>(path, [=](LinkConnectionPopupController& popup) {
        popup.Init(source, popupType, onClose, onConnect ? onConnect : onClose);
    });
}

void LinkConnectionPopupController::Init(SocialActionSource source, LinkPopupType popupType, Callback<> onClose,
                                         Callback<> onConnect) {
    _openSource = source;
    _onClose = std::move(onClose);
    _onConnect = std::move(onConnect);
    // The source and the callbacks are stored before this return because the buttons need them on
    // each template. A template without these parts has nothing to arrange, and its popup type has
    // no effect.
    if (_multiLink.empty())
        return;
    _facebookOnly->SetActive(popupType == LinkPopupType::FacebookOnly);
    for (const Ref<SceneObject>& part : _multiLink)
        part->SetActive(popupType != LinkPopupType::FacebookOnly);
    // LinkFirstTime shows the reward part and hides the friends part; LinkRepeat does the
    // opposite. FacebookOnly is set like LinkFirstTime here, but with the shared parts above
    // switched off.
    _multiLinkFriends->SetActive(popupType == LinkPopupType::LinkRepeat);
    _multiLinkReward->SetActive(popupType != LinkPopupType::LinkRepeat);
    // The label keeps the key it was given in the template; only the amount is filled in.
    _rewardLabel->SetLocalizedTextKey(LocalizeTextKey(_rewardLabel->Key()).AddParamText(RewardText()));
}

// `_onConnect` means that the player chose to connect, not that the login succeeded. It runs right
// after the request, even when Login merely showed the offline error. Success or failure is told
// by LoggedIn and LoginFailed.
void LinkConnectionPopupController::ConnectToFacebook() {
    Facebook().Login(_openSource);
    Hide();
    _onConnect();
}

void LinkConnectionPopupController::ConnectToApple() {
    Apple().Login(_openSource);
    Hide();
    _onConnect();
}

// Neither stored callback runs on this way out; whoever needs the result listens to LoggedOut and
// LogoutFailed.
void LinkConnectionPopupController::DisconnectFromFacebook() {
    Facebook().Logout(_openSource);
    Hide();
}

void LinkConnectionPopupController::DisconnectFromGames() {
    Service<Google::IGoogle>().Logout();
    Hide();
}

// Reached from the close button and, through CloseScreen, from outside the popup, so both ways out
// give the same sound and the same callback.
void LinkConnectionPopupController::Close() {
    Hide();
    _onClose();
}

void LinkConnectionPopupController::Hide() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

// The strings are the names under which the parts and button actions are bound, so they must
// change together with the templates that use them.
void LinkConnectionPopupController::VisitFields(FieldVisitor& fields) {
    fields.Field("multiLink", _multiLink);
    fields.Field("multiLinkReward", _multiLinkReward);
    fields.Field("multiLinkFriends", _multiLinkFriends);
    fields.Field("rewardLabel", _rewardLabel);
    fields.Field("facebookOnly", _facebookOnly);
    fields.Operation<&LinkConnectionPopupController::ConnectToFacebook>("ConnectToFacebook", this);
    fields.Operation<&LinkConnectionPopupController::ConnectToApple>("ConnectToApple", this);
    fields.Operation<&LinkConnectionPopupController::DisconnectFromFacebook>("DisconnectFromFacebook", this);
    fields.Operation<&LinkConnectionPopupController::DisconnectFromGames>("DisconnectFromGames", this);
    fields.Operation<&LinkConnectionPopupController::Close>("Close", this);
}

// --- The buttons -----------------------------------------------------------------------------------------------------

void FacebookButtonController::OnEnable() {
    // Failures refresh too, so whoever listens to ConnectionChanged also hears that an attempt has
    // ended without a change.
    const auto refresh = [this] {
        UpdateView();
        ConnectionChanged();
    };
    auto& connection = Facebook();
    for (Event<>* change :
         {&connection.LoggedIn, &connection.LoginFailed, &connection.LoggedOut, &connection.LogoutFailed})
        _changes.push_back(change->Subscribe(refresh));
    // A button enabled while connected reports it at once, since the login event may be long past.
    // Otherwise only its looks are updated. OnDisable drops the subscriptions, so enabling again
    // does not double them.
    if (connection.IsConnected())
        refresh();
    else
        UpdateView();
}

// Each part is optional. The reward shows only to someone who has never connected: a returning
// player who is logged out sees the disconnected part without it.
void FacebookButtonController::UpdateView() {
    const bool isConnected = Facebook().IsConnected();
    if (_connectedContainer)
        _connectedContainer->SetActive(isConnected);
    if (_disconnectedContainer)
        _disconnectedContainer->SetActive(!isConnected);
    if (_rewardWidget)
        _rewardWidget->SetActive(!isConnected && !Facebook().HasConnectedBefore());
}

void FacebookButtonController::SetShown(bool isShown) { Object().SetActive(isShown); }

void FacebookButtonController::OnButtonPressed() {
    Audio::Play("btn_close");
    if (Facebook().IsConnected())
        Facebook().ShowDisconnectPopup(OpenSource);
    else
        Facebook().AutoConnectOrShowPopup(OpenSource, LinkPopupType::LinkFirstTime);
}

void FacebookButtonController::VisitFields(FieldVisitor& fields) {
    fields.Field("connectedContainer", _connectedContainer);
    fields.Field("disconnectedContainer", _disconnectedContainer);
    fields.Field("rewardWidget", _rewardWidget);
    fields.Field("openSource", OpenSource);
    fields.Operation<&FacebookButtonController::OnButtonPressed>("OnButtonPressed", this);
}

void GamesButtonController::OnButtonPressed() {
    Audio::Play("btn_close");
    // The connection is read at the press, so the button needs no subscription to choose between
    // the popup and the login.
    if (Service<Google::IGoogle>().IsConnected())
        LinkConnectionPopupController::Open(LinkConnectionPopupController::GamesTemplate, SocialActionSource::Settings,
                                            LinkPopupType::LinkRepeat);
    else
        _login->Login();
}

void GamesButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("login", _login);
    fields.Operation<&GamesButtonController::OnButtonPressed>("OnButtonPressed", this);
}

// The amount is written once at the start and does not follow later changes.
void LinkRewardBadgeWidget::OnStart() { Locale::TextLabelExtensions::Set(*_rewardAmountText, RewardText()); }

void LinkRewardBadgeWidget::VisitFields(FieldVisitor& fields) {
    fields.Required("rewardAmountText", _rewardAmountText);
}

// The subscriptions are made here and not tied to being enabled, because UpdateView can switch off
// this very object. Dropping them then would leave nothing to bring the button back after a
// logout.
void SaveProgressButtonController::OnStart() {
    const auto update = Bind<&SaveProgressButtonController::UpdateView>(this);
    Object().GetInParents<SagaMapPage>()->OnMapStabilized.Add(update);
    for (Event<>* change : {&Facebook().LoggedIn, &Facebook().LoggedOut})
        _changes.push_back(change->Subscribe(update));
    UpdateView();
}

void SaveProgressButtonController::UpdateView() {
    // An earlier connection with either provider rules out the reward look. Whether the button
    // shows at all depends on Facebook and the session alone: a player connected only through
    // Apple still sees it while online.
    const bool hasConnected = Facebook().HasConnectedBefore() || Apple().HasConnectedBefore();
    _playedBeforeState->SetActive(hasConnected);
    _rewardState->SetActive(!hasConnected);
    Object().SetActive(!Facebook().IsConnected() && !IsSessionOffline());
}

void SaveProgressButtonController::OnButtonPressed() {
    const bool hasConnected = Facebook().HasConnectedBefore() || Apple().HasConnectedBefore();
    // Apple's availability is decided first. Without it the popup is FacebookOnly, whatever was
    // connected before; with it, any earlier connection gives LinkRepeat, and none gives
    // LinkFirstTime.
    Facebook().ShowConnectPopup(SocialActionSource::Home, !Apple().IsAvailable() ? LinkPopupType::FacebookOnly
                                                          : hasConnected         ? LinkPopupType::LinkRepeat
                                                                                 : LinkPopupType::LinkFirstTime);
    Audio::Play("btn_close");
}

void SaveProgressButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("rewardState", _rewardState);
    fields.Required("playedBeforeState", _playedBeforeState);
    fields.Operation<&SaveProgressButtonController::OnButtonPressed>("OnButtonPressed", this);
}

std::shared_ptr<Template> SaveProgressButtonOnMap::MapWidget() const {
    return Resources::Require<Template>("social/signin/map_button");
}

// --- By itself on the map --------------------------------------------------------------------------------------------

/// A clock that was far ahead when it showed holds it back no longer.
TimedPopupInserter::TimedPopupInserter(bool isEnabled, int minLevel, std::int64_t lastShown,
                                       std::int64_t cooldownSeconds)
    : _isDue(isEnabled && Service<PlayerModel>().LanguagesProgressionData.MaxLevel() >= minLevel &&
             std::abs(DateUtils::NowLocalTimestamp() - lastShown) >= cooldownSeconds) {}

// Whether the popup is due is settled once, as the inserter is built, so later changes to the
// level or the clock do not count. With a cooldown of 3600, a last show 1000 seconds ago is too
// recent, while one 7200 seconds in the future passes because the distance is compared without its
// sign.
FacebookConnectPopupInserter::FacebookConnectPopupInserter()
    : TimedPopupInserter(Service<ConfigModel>().GetGlobal<bool>("facebook_auto_popup_appear_enabled"),
                         Service<ConfigModel>().GetGlobal<int>("facebook_auto_popup_appear_min_level"),
                         Service<PlayerModel>().LastTimeFacebookPopupAutoShow,
                         Service<ConfigModel>().GetGlobal<std::int64_t>("facebook_auto_popup_appear_cooldown")) {}

// Connection and session are read at each call, unlike the due flag, so a login made in the
// meantime ends this inserter.
bool FacebookConnectPopupInserter::IsDone() {
    return TimedPopupInserter::IsDone() || Facebook().IsConnected() || IsSessionOffline();
}

// The turn is held until EndTurn, which is passed as `onClose` and, with no `onConnect`, also runs
// when the player connects. ShowConnectPopup would call nothing for a connected player, so the
// check in IsDone has to come before this.
void FacebookConnectPopupInserter::DisplayImpl() {
    HoldTurn();
    // The time is noted before the popup opens, so the cooldown runs from the showing and not from
    // the closing.
    Service<PlayerModel>().LastTimeFacebookPopupAutoShow = DateUtils::NowLocalTimestamp();
    Facebook().ShowConnectPopup(SocialActionSource::AutoShow, LinkPopupType::FacebookOnly,
                                Bind<&FacebookConnectPopupInserter::EndTurn>(this));
}

} // namespace Lexmoor
