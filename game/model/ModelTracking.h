#pragma once

// What the model tells analytics, which lie above it. Where one of these is not bound, nothing is told.

#include "game/model/Forward.h"

#include "framework/core/logging/Error.h"

#include <cstdint>
#include <string>

namespace Lexmoor {

/// The level in progress, as analytics see it.
class IBoardTrackingInfoHelper {
public:
    virtual ~IBoardTrackingInfoHelper() = default;
    virtual void FillGameTrackingInformation(AttrDic& gameData) const = 0;
};

/// Everything bound as this is handed the level when it is loaded, and none when it is closed.
class IBoardDataTracker {
public:
    virtual ~IBoardDataTracker() = default;
    virtual void SetBoardTracker(const IBoardTrackingInfoHelper* boardTrackingInfoHelper) = 0;
};

class ITrackingManagerResourcesModified {
public:
    virtual ~ITrackingManagerResourcesModified() = default;

    /// One change of the player's balance, after it was made.
    virtual void EconomyTrackOnModifyResources(ResourceType resourceType, std::int64_t amount,
                                               const IBoardTrackingInfoHelper* baseBoard, const std::string& category,
                                               const std::string& subcategory, const std::string& itemReference) = 0;
    /// The same for changes that were made untracked.
    virtual void EconomyTrackWithoutModifyResources(ResourceType resourceType, std::int64_t amount,
                                                    const IBoardTrackingInfoHelper* baseBoard,
                                                    const std::string& category, const std::string& subcategory,
                                                    const std::string& itemReference) = 0;
};

class IMarketingFlagSender {
public:
    virtual ~IMarketingFlagSender() = default;
    /// `finished` hears no error once the flag is accepted.
    virtual void DoAsyncCallCostPerActionFlagService(const std::string& flag, ErrorDelegate finished) = 0;
};

class IGameRestartTracker {
public:
    virtual ~IGameRestartTracker() = default;
    virtual void TrackGameRestart(const std::string& source) = 0;
};

} // namespace Lexmoor
