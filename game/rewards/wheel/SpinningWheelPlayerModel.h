#pragma once

#include "game/rewards/wheel/SpinningWheelModel.h"

namespace Lexmoor {

class SpinningWheelManager;
class FreeSpinningWheelTicketsManager;

enum class WheelSection { Free, Premium, Trivia };
ENUM_NAMES(WheelSection, Free, Premium, Trivia)

/// What the player document keeps of the wheels.
class SpinningWheelPlayerModel : public Object, public IPlayerSection {
public:
    static constexpr int kNoSlot = -1;

    // In server seconds.
    std::int64_t LastFreeSpinningWheelTimestamp = 0;
    std::int64_t LastWatchAdsFreeSpinningWheelTimestamp = 0;
    /// In local seconds.
    std::int64_t LastAutomaticOpenSpinningWheelTimestamp = 0;
    /// The popup has opened by itself since the player was loaded.
    bool AutoOpenedThisSession = false;

    /// The slot that was drawn and not paid yet.
    int& DrawnSlot(WheelSection section) { return _drawnSlots[static_cast<size_t>(section)]; }
    /// By theme id.
    std::map<int, SpinningWheelLayout> CacheListWeights;

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void InitServiceDependencies(PlayerModel&) override;

private:
    int _drawnSlots[3] = {kNoSlot, kNoSlot, kNoSlot};
};

} // namespace Lexmoor
