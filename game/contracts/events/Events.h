#pragma once

#include "game/contracts/Forward.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Lexmoor {

struct EventModel {
    enum class Type { FOR_OTHER_VERSION, LEVELS, TOURNAMENT };

    std::string Id;
    Type EventType = Type::FOR_OTHER_VERSION;
    /// In server seconds.
    int64_t EndTimestamp = 0;

    // The pages of its tutorial popup.
    std::string TutoTitleTid;
    std::vector<std::string> TutoSubtitleTids;
    std::vector<std::string> TutoExplanationsTids;
    std::vector<std::string> TutoImages;
};

class IEventsModel {
public:
    virtual ~IEventsModel() = default;

    /// The running event, or none. With `checkPlayerLevel` also none while events are locked for the player.
    virtual const EventModel* CurrentEvent(bool checkPlayerLevel) const = 0;
};

class IDailyPuzzle {
public:
    virtual ~IDailyPuzzle() = default;

    virtual bool IsDailyPuzzleUnlocked() const = 0;
    virtual bool IsDailyPuzzleFinished(const std::string& dateId) const = 0;
};

} // namespace Lexmoor
