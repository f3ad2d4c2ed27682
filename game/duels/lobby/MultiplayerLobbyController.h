#pragma once

// From here the player starts duels. Whenever it is shown it first lets the milestones and the chest catch up, and then
// gives its buttons free.

#include "game/contracts/Forward.h"
#include "game/duels/online/MatchmakingManager.h"

#include "engine/scene/Component.h"

namespace Engine {
class Button;
class SceneObject;
class Text;
} // namespace Engine

namespace Lexmoor {

class MultiplayerChestController;
class MultiplayerMilestoneController;
class TopBarController;

class MultiplayerLobbyController : public Component {
public:
    static constexpr const char* kTemplate = "MultiplayerLobby";

    /// An advert may come when the player is back.
    void MatchWillStart() { _canShowInterstitial = true; }
    void RematchRequestStart() { _canShowInterstitial = false; }

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    void OnScreenShown();
    void ShowTrophies();
    void OnFinishMilestoneAnimation();
    void OnFinishChestAnimation();
    /// While there is a connection.
    void EnableButtons();

    void ShowFriends();
    void StartRandomMatch();
    void ShowMilestonePopup();
    void ShowTutorialPopup();

    Ref<TopBarController> _topBarController;
    Ref<Text> _bestWeekTrophiesLabel;
    Ref<Text> _currentWeekTrophiesLabel;
    Ref<Text> _totalTrophiesLabel;
    Ref<Button> _friendsButton;
    Ref<Button> _randomMatchButton;
    Ref<MultiplayerChestController> _multiplayerChestController;
    Ref<MultiplayerMilestoneController> _milestonesProgressBar;
    Ref<SceneObject> _connectedDescription;
    Ref<SceneObject> _notConnectedDescription;

    bool _canShowInterstitial = false;
    Subscription _videoAds;
    Subscription _connectivityChange;
    MatchmakingManager _matchmaking;
};

} // namespace Lexmoor
