#pragma once

#include "game/contracts/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Lexmoor {

/// A row of the configuration, or a tournament in the look of one.
struct EventModel {
    enum class Type { FOR_OTHER_VERSION, LEVELS, TOURNAMENT };

    virtual ~EventModel() = default;

    std::string EventId;
    Type EventType = Type::FOR_OTHER_VERSION;
    /// In server seconds. The end is the first second in which it no longer runs.
    std::int64_t StartTimestamp = 0;
    std::int64_t EndTimestamp = 0;

    // Pictures of bundles.
    std::string EventBanner;
    std::string EventTrophy;
    // Keys of texts.
    std::string EventBannerText;
    std::string DescriptionTid;
    std::string RibbonText;
    Color ColorElements = kBlack;

    // The pages of its tutorial popup.
    std::string TutoTitleTid;
    std::vector<std::string> TutoSubtitleTids;
    std::vector<std::string> TutoExplanationsTids;
    std::vector<std::string> TutoImages;

    bool IsFinished() const;
    bool IsRunning() const;
};
ENUM_NAMES(EventModel::Type, FOR_OTHER_VERSION, LEVELS, TOURNAMENT)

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
