#pragma once

// The game's analytics events. Callers give plain values; names and shapes of the events are known only here.

#include "game/contracts/Forward.h"
#include "game/contracts/TrackingOpenSource.h"
#include "game/contracts/board/BoardResult.h"
#include "game/tracking/Categories.h"
#include "game/tracking/FunnelStep.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/IInjectable.h"

namespace Lexmoor {

/// Which level an event speaks of.
struct LevelTrackingData {
    std::string LevelType = {};
    bool FirstTime = false;
    std::string Difficulty = {};
    int Level = 0;
    int LevelModelIndex = 0;
    std::string LevelDay = {};
    std::string EventId = {};
    int BotLevel = 0;
    int64_t OpponentUserId = 0;
    std::string MatchId = {};
    bool IsFriendlyMatch = false;
    std::string MatchRequestId = {};
};

struct LevelEndTrackingData {
    BoardResult Result = BoardResult::None;
    QuitReason Quit = QuitReason::NONE;
    int64_t LevelPoints = 0;
    int64_t TotalPoints = 0;
    int64_t TimePlayed = 0;
    int ReplacementWordsFound = 0;
    /// What `WordValidatorTracker::AddTrackingGameData` writes.
    AttrDic Combinations = {};
};

/// "Level2Up" gives "level2_up".
std::string ToTrackingString(std::string_view name);

class TrackingManager : public Object {
public:
    void LevelStart(const LevelTrackingData& level, bool hasStarted);
    void LevelEnd(const LevelTrackingData& level, const LevelEndTrackingData& end);
    void WordFound(const LevelTrackingData& level, const std::string& word);
    void ReplacementWordFound(const LevelTrackingData& level, const std::string& word, const std::string& replacedWord);
    void TrackTotalLevelsCompleted(int totalLevels);
    void SagaMapScrolled();

    void OpenController(const std::string& controller, TrackingOpenSource source);

    void TrackFunnelStep(FunnelStep step);
    void TrackFunnelLevelEvent(int level, FunnelLevelEvent event);

    template <NamedEnum E>
    static std::string GetTrackingString(E value) {
        return ToTrackingString(EnumName(value));
    }
};

} // namespace Lexmoor
