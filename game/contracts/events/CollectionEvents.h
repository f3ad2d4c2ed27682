#pragma once

// What the items of the collection events on a board ask of their events. These are bound only where the event exists.

#include <string>
#include <vector>

namespace Lexmoor {

class IBingoBallsRewarder {
public:
    virtual ~IBingoBallsRewarder() = default;
    virtual void RewardBall() = 0;
    /// The running event's pictures of balls.
    virtual std::vector<std::string> CurrencyIcons128() const = 0;
};

class IRedizMilestonePointRewarder {
public:
    virtual ~IRedizMilestonePointRewarder() = default;
    virtual void RewardPoint() = 0;
    /// The running event's picture of what the cat eats.
    virtual std::string CurrencyIcon128() const = 0;
};

/// The cat of the running feeding event.
class IRedizLook {
public:
    virtual ~IRedizLook() = default;
    /// The name of its kitten's figure.
    virtual std::string RedizSkinId() const = 0;
    /// The player's costume, not the event's own.
    virtual bool WearsCostume() const = 0;
};

class ICatchTheKeyFeature {
public:
    virtual ~ICatchTheKeyFeature() = default;
    virtual void RewardPoint(bool invokeUnseenPointsChanged) = 0;
    virtual void InvokeUnseenPointsChanged() = 0;
    /// The key's picture in the running event's skin.
    virtual std::string ObjectVisual() const = 0;
    virtual void ShowTutorial() = 0;
};

/// On the event's button on the board, to which caught keys fly.
class ICatchTheKeyButton {
public:
    virtual ~ICatchTheKeyButton() = default;
};

} // namespace Lexmoor
