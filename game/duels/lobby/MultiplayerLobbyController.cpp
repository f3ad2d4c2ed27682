/*
 * Runs the lobby's screen as a chain of callbacks that starts anew at each showing. OnScreenShown
 * locks the two match buttons and starts the milestone bar; when that ends the chest takes its
 * turn unless it rests, then an advert may play, and at last the buttons follow the connection. A
 * step may call the next within the same call, so what later steps need must be ready before the
 * chain starts.
 */
#include "game/duels/lobby/MultiplayerLobbyController.h"

#include "game/contracts/Session.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/store/Offers.h"
#include "game/contracts/tutorials/Tutorials.h"
#include "game/duels/friends/FriendlyMatchManager.h"
#include "game/duels/friends/MultiplayerFriendsController.h"
#include "game/duels/lobby/MultiplayerChest.h"
#include "game/duels/lobby/MultiplayerMilestones.h"
#include "game/duels/model/PlayerMultiplayerModel.h"
#include "game/hud/TopBarView.h"
#include "game/model/dates/WallClock.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

constexpr char kTutorialPopup[] = "id_multiplayer_tutorial_popup";

} // namespace

void MultiplayerLobbyController::OnCreate() {
    UIScreen& screen = *Get<UIScreen>();
    screen.Shown.Add(Bind(this, [this](UIScreen&) { OnScreenShown(); }));
    // Without this a connection change during the next showing could reach the old subscription
    // and free the buttons while the milestones still run.
    screen.Hidden.Add(Bind(this, [this](UIScreen&) {
        _videoAds.Reset();
        _connectivityChange.Reset();
    }));
    Service<WallClock>().OnNewDay.Add(Bind<&MultiplayerLobbyController::ShowTrophies>(this));
}

void MultiplayerLobbyController::ShowTrophies() {
    const auto& player = Service<PlayerMultiplayerModel>();
    _bestWeekTrophiesLabel->SetText(std::to_string(player.TrophiesBestWeek));
    _currentWeekTrophiesLabel->SetText(std::to_string(player.TrophiesCurrentWeek()));
    _totalTrophiesLabel->SetText(
        std::to_string(Service<PlayerModel>().Resources().Get(ResourceType::MULTI_PLAYER_TROPHIES)));
}

void MultiplayerLobbyController::OnScreenShown() {
    ShowTrophies();
    _friendsButton->SetInteractable(false);
    _randomMatchButton->SetInteractable(false);

    TopBarView& bar = _topBarController->TopBarView();
    bar.InfoButton().Object().SetActive(true);
    // Showings repeat, so without this one press would run as many handlers as there have been
    // showings. It takes off handlers that others have added, too.
    bar.InfoButton().clicked.RemoveAll();
    bar.InfoButton().clicked.Add(Bind<&MultiplayerLobbyController::ShowTutorialPopup>(this));
    bar.OnAppear();
    auto& history = Service<ITutorialPopupsHistory>();
    if (CanUseServer())
        history.Visit(TaughtPage::Duels);
    // ShowTutorialPopup records the visit, so the lesson comes by itself until it has been opened
    // once, here or by the info button. When a challenge's popup holds it back nothing is
    // recorded, and a later showing tries again.
    if (!history.HasVisitedPopup(kTutorialPopup))
        bar.SetOnTrophiesAnimationFinishedAction(Bind(this, [this] {
            if (!Service<FriendlyMatchManager>().PopupIsShown()) // the challenge doesn't wait, the lesson does
                ShowTutorialPopup();
        }));

    _videoAds =
        Service<IInterstitialAdsManager>().OnVideoAdsStateUpdate.Subscribe([](AdTypeState oldState, AdTypeState) {
            if (oldState == AdTypeState::Showing)
                Service<IOfferPopupSpotManager>().OnAfterInterstitial({});
        });
    // The chest must be set up first: with no milestone left the bar calls back before
    // InitAndPlayAnim returns, and that callback may already play the chest.
    _multiplayerChestController->Init();
    _milestonesProgressBar->InitAndPlayAnim(Bind<&MultiplayerLobbyController::OnFinishMilestoneAnimation>(this));
}

void MultiplayerLobbyController::OnFinishMilestoneAnimation() {
    // Stopping here leaves the buttons locked and the advert's flag as it is, and OnScreenShown
    // starts the chain again.
    if (!Object().IsActiveInHierarchy()) // a match has begun: the next showing goes on
        return;
    if (Service<PlayerMultiplayerModel>().IsChestActive())
        _multiplayerChestController->PlayAnim(Bind<&MultiplayerLobbyController::OnFinishChestAnimation>(this));
    else
        OnFinishChestAnimation();
}

void MultiplayerLobbyController::OnFinishChestAnimation() {
    // The exchange stands first so that the flag is used up even when a challenge's popup keeps
    // the advert away. A second showing without a new match then goes straight to the buttons.
    if (std::exchange(_canShowInterstitial, false) && !Service<FriendlyMatchManager>().PopupIsShown())
        Service<IInterstitialAdsManager>().PlayVideo(AdsSource::PushLevelEndMultiplayer);
    EnableButtons();
    _connectivityChange = Service<Connectivity::IConnectivityWatcher>().ConnectivityChange().Subscribe(
        [this](Connectivity::ConnectivityStatus) { EnableButtons(); });
}

void MultiplayerLobbyController::EnableButtons() {
    const bool isConnected = CanUseServer();
    _friendsButton->SetInteractable(isConnected);
    _randomMatchButton->SetInteractable(isConnected);
    _connectedDescription->SetActive(isConnected);
    _notConnectedDescription->SetActive(!isConnected);
}

void MultiplayerLobbyController::ShowFriends() {
    Audio::Play("btn_main");
    PushPopup(MultiplayerFriendsController::kTemplate);
}

void MultiplayerLobbyController::StartRandomMatch() {
    Audio::Play("btn_main");
    const auto& rules = Service<MultiplayerModel>();
    // True when PvPActive is off or the player has too few games: with MinBotGames at 3, a
    // GameCount of 0, 1 or 2 gives true, and 3 gives false.
    _matchmaking.StartMatchmaking(!rules.PvPActive || Service<PlayerMultiplayerModel>().GameCount < rules.MinBotGames);
}

void MultiplayerLobbyController::ShowMilestonePopup() { PushPopup(MilestonesPopupController::kTemplate); }

void MultiplayerLobbyController::ShowTutorialPopup() {
    Service<ITutorialPopupsHistory>().VisitPopup(kTutorialPopup);
    _topBarController->TopBarView().OnMultiplayerTrophiesPressed();
}

void MultiplayerLobbyController::VisitFields(FieldVisitor& fields) {
    fields.Required("topBar", _topBarController);
    fields.Required("bestWeek", _bestWeekTrophiesLabel);
    fields.Required("thisWeek", _currentWeekTrophiesLabel);
    fields.Required("total", _totalTrophiesLabel);
    fields.Required("friendsButton", _friendsButton);
    fields.Required("randomMatchButton", _randomMatchButton);
    fields.Required("chest", _multiplayerChestController);
    fields.Required("milestones", _milestonesProgressBar);
    fields.Required("connected", _connectedDescription);
    fields.Required("notConnected", _notConnectedDescription);
    // ShowTutorialPopup isn't among these, since OnScreenShown binds it to the info button in
    // code.
    fields.Operation<&MultiplayerLobbyController::ShowFriends>("ShowFriends", this);
    fields.Operation<&MultiplayerLobbyController::StartRandomMatch>("StartRandomMatch", this);
    fields.Operation<&MultiplayerLobbyController::ShowMilestonePopup>("ShowMilestonePopup", this);
}

} // namespace Lexmoor
