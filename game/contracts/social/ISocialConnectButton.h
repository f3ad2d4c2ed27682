#pragma once

#include "game/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

namespace Lexmoor {

/// Where the player was offered to connect. The numbers go to analytics.
enum class SocialActionSource {
    Unknown,
    Home,
    Map,
    NodeUserPic,
    Profile,
    Rankings,
    Multiplayer,
    AutoShow,
    AdminPanel,
    Settings,
    SocialScreenCard,
};
ENUM_NAMES(SocialActionSource, Unknown, Home, Map, NodeUserPic, Profile, Rankings, Multiplayer, AutoShow, AdminPanel,
           Settings, SocialScreenCard)

/// The button that connects a social account, as the popups that have a place for it see it.
class ISocialConnectButton {
public:
    virtual ~ISocialConnectButton() = default;

    virtual void SetShown(bool isShown) = 0;

    SocialActionSource OpenSource = SocialActionSource::Unknown;
    Event<> ConnectionChanged;
};

} // namespace Lexmoor
