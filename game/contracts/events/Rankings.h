#pragma once

#include "game/contracts/social/SocialData.h"

namespace Lexmoor {

/// A row of an event's ranking.
struct EventsRankingCellData {
    SocialData UserData;
    /// From 1; less is no position.
    int Position = 0;
    std::shared_ptr<Sprite> PositionIcon;
    std::shared_ptr<Sprite> PositionFrame;
};

/// A component that shows a ranked player.
class IRankingsPortrait {
public:
    virtual ~IRankingsPortrait() = default;

    virtual void SetData(const SocialData& user, std::shared_ptr<Sprite> positionFrame) = 0;
};

} // namespace Lexmoor
