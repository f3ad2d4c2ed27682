#pragma once

// A bubble with a power-up in it, which floats over the board of a player who is stuck, and is opened by a video. The
// table "feature_hint_bubble".

#include "game/contracts/features/Features.h"
#include "game/features/core/Feature.h"
#include "game/model/resources/ResourceType.h"

#include <vector>

namespace Lexmoor {

class HintBubbleFeature : public Feature, public FeatureStorageManager, public IHintBubbleSpawnController {
public:
    // Of a bubble's flight.
    float TravelCurveRadius() const { return _travelCurveRadius; }
    float TravelCurveFrequency() const { return _travelCurveFrequency; }
    int TravelTimeSeconds() const { return _travelTimeSeconds; }

    /// The player knows what a bubble is.
    bool BubblePoppedBefore() const { return _bubblePoppedBefore; }
    bool IsVideoAvailable() const;
    /// The bubble's video was watched.
    void OnPopped();

    bool TryPreload() override;
    bool TrySpawnBubble(BoardSceneController& scene) override;

    std::string ConfigTableName() const override { return "feature_hint_bubble"; }

protected:
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;

    std::string StorageKey() const override { return "bubble_hint"; }
    void CustomParseData(const AttrDic& data) override;
    void CustomSerializeData(AttrDic& data) const override;

private:
    bool IsInCooldown() const;
    void StartCooldown();
    void OnTravelEnd();
    ResourceType DrawResource(const BoardSceneController& scene) const;

    float _travelCurveRadius = 0;
    float _travelCurveFrequency = 0;
    int _travelTimeSeconds = 0;
    int _repeatTimes = 0;
    int _cooldownSeconds = 0;
    std::vector<ResourceType> _supportedResources;

    std::int64_t _cooldownStart = 0;
    bool _bubblePoppedBefore = false;
    /// Bubbles that have flown away since the last cooldown.
    int _gone = 0;
};

} // namespace Lexmoor
