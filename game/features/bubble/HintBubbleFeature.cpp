/*
 * Decides when a hint bubble may float over a board and which resource it carries. A caller first
 * uses TryPreload to ask for the video, and later TrySpawnBubble, which checks cooldown and video
 * again before it creates the bubble. The bubble reports back through OnTravelEnd or OnPopped, and
 * both can lead to StartCooldown. That cooldown, kept in local time, is what blocks the next
 * preload and spawn.
 */
#include "game/features/bubble/HintBubbleFeature.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/features/bubble/HintBubbleController.h"
#include "game/model/config/TableRows.h"
#include "game/model/dates/SavedTimestamp.h"
#include "game/model/resources/LXResourcesUtils.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Random.h"

namespace Lexmoor {

void HintBubbleFeature::SetConfig(const AttrDic& featureConfig, const AttrDic& globals) {
    LogMissingKeys(ConfigTableName(), featureConfig, {"resource_selection"});
    // The fallback also picks the type: 1.0f has the value read as a float, 20 as an int.
    const auto number = [&globals](const char* key, auto otherwise) {
        return globals.ContainsKey(key) ? globals.GetValue(key).ToValue<decltype(otherwise)>() : otherwise;
    };
    _travelCurveRadius = number("travel_curve_radius", 1.0f);
    _travelCurveFrequency = number("travel_curve_frequency", 1.0f);
    _travelTimeSeconds = std::max(number("time_floating", 20), 1); // one that is gone at once helps nobody
    _repeatTimes = number("times_repeat", 1);
    _cooldownSeconds = number("cooldown", 86400);
    // Emptied first, so that setting the config again doesn't list the same resources twice.
    _supportedResources.clear();
    for (const Attr& row : featureConfig["resource_selection"].AsList()) {
        const std::string name = row.AsDic().GetValue("resource_name").ToString();
        const ResourceType type = LXResourcesUtils::ResourceNameToType(name);
        if (HintBubbleController::Supports(type))
            _supportedResources.push_back(type);
        else
            Log::e("Error: Not supported resource for board bubble " + name);
    }
}

bool HintBubbleFeature::IsInCooldown() const {
    // The end is exclusive: with 86400 seconds, a cooldown begun at 1000000 is over at 1086400.
    return DateUtils::NowLocalTimestamp() < _cooldownStart + _cooldownSeconds;
}

void HintBubbleFeature::StartCooldown() {
    _gone = 0;
    _cooldownStart = DateUtils::NowLocalTimestamp();
}

void HintBubbleFeature::OnPopped() {
    _bubblePoppedBefore = true;
    StartCooldown();
}

void HintBubbleFeature::OnTravelEnd() {
    // With a repeat count of 3, two bubbles may fly away freely and the third starts the cooldown.
    // A count of 0 acts like 1, as the first flight already reaches it.
    if (++_gone >= _repeatTimes)
        StartCooldown();
}

bool HintBubbleFeature::IsVideoAvailable() const {
    auto& videos = Videos();
    return !videos.IsRewardedVideoCapped(AdsSource::HintBubble) && videos.IsVideoLoaded(AdsSource::HintBubble);
}

// True means that a load was asked for, not that the video is there; IsVideoAvailable tells that.
bool HintBubbleFeature::TryPreload() {
    if (!IsUnlocked() || IsInCooldown())
        return false;
    Videos().LoadRewardedVideo(AdsSource::HintBubble);
    return true;
}

ResourceType HintBubbleFeature::DrawResource(const BoardSceneController& scene) const {
    // A copy, because the board's limits apply to this draw only and the configured list must stay
    // whole.
    std::vector<ResourceType> candidates = _supportedResources;
    std::erase_if(candidates, [&scene](ResourceType type) { return !scene.Board().SupportsPowerUp(type); });
    return candidates.empty()
               ? ResourceType::NONE
               : candidates[static_cast<size_t>(Random::Shared().Range(0, static_cast<int>(candidates.size())))];
}

bool HintBubbleFeature::TrySpawnBubble(BoardSceneController& scene) {
    const bool isDuel = scene.Board().CurrentGameType == GameType::MULTIPLAYER; // its opponent would play on
    if (isDuel || !IsUnlocked() || IsInCooldown() || !IsVideoAvailable())
        return false;
    // Drawn before the template is instantiated, so a board that supports none of the resources
    // leaves no object behind.
    const ResourceType resource = DrawResource(scene);
    if (resource == ResourceType::NONE)
        return false;
    auto& bubble = *Resources::Require<Template>(HintBubbleController::kTemplate)
                        ->Instantiate(scene.Board().Config.BubbleLayer)
                        .Get<HintBubbleController>();
    // Init comes before BubbleSpawn, so listeners get a bubble that is set up. The callback holds
    // a bare pointer to this feature, which must outlive the bubble.
    bubble.Init(scene, resource);
    bubble.TravelEnd.Add([this] { OnTravelEnd(); });
    BubbleSpawn(bubble);
    return true;
}

void HintBubbleFeature::CustomParseData(const AttrDic& data) {
    _gone = 0;
    // Despite its key, this is the start of the last cooldown, not the time of a spawn. The count
    // of flown bubbles isn't saved and begins at 0 after loading.
    _cooldownStart = SavedLocalTimestamp(data, "last_spawn_ts");
    _bubblePoppedBefore = data.GetValue("bubble_popped_before").ToBool();
}

void HintBubbleFeature::CustomSerializeData(AttrDic& data) const {
    data.SetValue("last_spawn_ts", _cooldownStart);
    data.SetValue("bubble_popped_before", _bubblePoppedBefore);
}

} // namespace Lexmoor
