#pragma once

// What the events screen shows of each event, and what it asks of whoever has one.

#include "game/contracts/Forward.h"

#include "framework/core/attributes/AttrDic.h"

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/scene/Forward.h"

#include <cstdint>
#include <string>

namespace Lexmoor {

/// The card's view: a component of the events screen.
class BaseEventCardController;

/// The texts are the ids of the cards in an event's configuration.
enum class FeatureCardState {
    UnlockAt,
    ComingSoon,
    Preview,
    Running,
    Collect,
    CollectInactive,
    MilestonesAchieved,
    PlayAgain,
    Finished,
    Offline,
};
ENUM_TEXTS(FeatureCardState, (UnlockAt, "unlock_at"), (ComingSoon, "coming_soon"), (Preview, "preview"),
           (Running, "running"), (Collect, "collect"), (CollectInactive, "collect_inactive"),
           (MilestonesAchieved, "milestones_achieved"), (PlayAgain, "play_again"), (Finished, "finished"),
           (Offline, "offline"))

struct EventCard {
    FeatureCardState CardState = FeatureCardState::UnlockAt;
    /// In server seconds.
    std::int64_t EndTimestamp = 0;

    // Pictures of bundles.
    std::string IconAsset;
    std::string CardAsset;
    std::string ProgressBarReward;
    std::string ProgressBarCollectable;

    int ProgressBarBaseAmount = 0;
    int ProgressBarCurrentAmount = 0;
    int ProgressBarMaxAmount = 0;
    int LevelUnlock = 0;

    // Keys of texts.
    std::string Title;
    std::string Description;
    std::string Button;
    Color TextColor = kWhite;
    Color TimerBackgroundColor = kWhite;

    /// Where its parts stand and how they look: the card's row in the configuration ("icon_asset", "title_asset" ...).
    AttrDic Layout;
};

/// Counts once it is bound. Cards with the same claim to the first place stand in the order of the bindings.
class IEventCardProvider {
public:
    virtual ~IEventCardProvider() = default;

    /// There is a card to show now.
    virtual bool IsActive() const = 0;
    virtual bool HasEventCardAlert() const = 0;
    /// The player's level from which it counts.
    virtual int EventCardUnlockLevel() const = 0;
    /// Below a layout. None when this player gets no card.
    virtual BaseEventCardController* InstantiateEventCard(SceneObject& parent) = 0;

    // What opens by itself on the map to announce a new event.
    virtual bool IsNewEventPopupAvailable() const = 0;
    virtual void ShowNewEventPopup() = 0;
    /// Whether the event may also open between two levels that are played without a look at the map.
    virtual bool IsFastPlayEvent() const = 0;

    Event<> OnScheduleStarted;
};

} // namespace Lexmoor
