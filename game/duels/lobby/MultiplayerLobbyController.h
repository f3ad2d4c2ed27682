#pragma once

// From here the player starts duels. Shown again, it first lets its milestones and its chest catch up, and then gives
// the buttons free.

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/Forward.h"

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

    /// From wherever the player is.
    static void Open();

    /// An advert may come when the player is back.
    void MatchWillStart() { _canShowInterstitial = true; }
    void RematchRequestStart() { _canShowInterstitial = false; }

private:
    bool _canShowInterstitial = false;
};

} // namespace Lexmoor
