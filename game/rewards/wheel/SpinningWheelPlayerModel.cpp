/*
 * Loads and saves what the player document keeps of the wheels: times, the drawn slot of each
 * section, and the cached layout of each theme. Parse replaces the whole state and Serialize
 * writes it back under the same keys, except for AutoOpenedThisSession, which starts as false with
 * each load. The check for a free spin is left to InitServiceDependencies, outside Parse.
 */
#include "game/rewards/wheel/SpinningWheelPlayerModel.h"

#include "game/model/dates/SavedTimestamp.h"
#include "game/rewards/wheel/SpinningWheelManager.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/Numbers.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

constexpr char kFreeSpinningWheelKey[] = "free_spinning_wheel";
constexpr char kLastFreeTicket[] = "last_free_spinning_wheel_timestamp";
constexpr char kLastWatchedAd[] = "last_watch_ads_free_spinning_wheel_timestamp";
// In the order of WheelSection, since DrawnSlot uses the section as the index. A new section needs
// a key here and a place in _drawnSlots.
constexpr const char* kDrawnSlots[] = {"last_weight_free_index", "last_weight_vip_index", "last_weight_trivial_index"};
constexpr char kLastTimeAutomaticOpen[] = "last_time_automatic_open_spinning_wheel";
constexpr char kCacheListWeights[] = "cache_list_weights";

/// Only what a wheel shows can be drawn.
SpinningWheelLayout LayoutOf(const Attr& rows) {
    SpinningWheelLayout layout;
    for (const Attr& row : rows.AsList()) {
        if (layout.Count() == SpinningWheelModel::TOTAL_REWARDS)
            break;
        // Each load makes new entries. TurnTo of the wheel finds slots by pointer, so a wheel
        // already on screen needs UpdateRewardPies before it can turn to one of these.
        const auto entry = std::make_shared<SpinningWheelEntry>(row.AsDic());
        layout.Add(entry, entry->Weight());
    }
    return layout;
}

} // namespace

void SpinningWheelPlayerModel::Parse(const AttrDic& document) {
    const AttrDic saved = document[kFreeSpinningWheelKey].AsDic();
    // Goes by the section as a whole: if it exists but lacks one of the times, that time is still
    // read through SavedServerTimestamp and not set to now.
    const bool isNew = !document.ContainsKey(kFreeSpinningWheelKey);
    // The first free ticket comes a while after the first start.
    const auto timestamp = [&](const char* key) {
        return isNew ? DateUtils::NowServerTimestamp() : SavedServerTimestamp(saved, key);
    };
    LastFreeSpinningWheelTimestamp = timestamp(kLastFreeTicket);
    LastWatchAdsFreeSpinningWheelTimestamp = timestamp(kLastWatchedAd);
    LastAutomaticOpenSpinningWheelTimestamp = saved.GetValue(kLastTimeAutomaticOpen).ToLong();
    AutoOpenedThisSession = false;
    // A missing key has to become kNoSlot, because 0 would mean the first slot.
    for (size_t i = 0; i < std::size(kDrawnSlots); ++i)
        _drawnSlots[i] = saved.ContainsKey(kDrawnSlots[i]) ? saved.GetValue(kDrawnSlots[i]).ToInt() : kNoSlot;

    // emplace keeps an entry that is already there, so without this a second load would leave old
    // layouts in place.
    CacheListWeights.clear();
    // Skips ids that are not numbers and empty lists, so a layout loaded here has at least one
    // slot.
    for (const auto& [id, rows] : saved[kCacheListWeights].AsDic())
        if (const auto theme = ParseNumber<std::int32_t>(id); theme && rows.AsList().Count() > 0)
            CacheListWeights.emplace(*theme, LayoutOf(rows));
}

void SpinningWheelPlayerModel::Serialize(AttrDic& document) const {
    AttrDic saved, cache;
    saved.SetValue(kLastFreeTicket, LastFreeSpinningWheelTimestamp);
    saved.SetValue(kLastWatchedAd, LastWatchAdsFreeSpinningWheelTimestamp);
    for (size_t i = 0; i < std::size(kDrawnSlots); ++i)
        saved.SetValue(kDrawnSlots[i], _drawnSlots[i]);
    saved.SetValue(kLastTimeAutomaticOpen, LastAutomaticOpenSpinningWheelTimestamp);
    for (const auto& [theme, layout] : CacheListWeights) {
        AttrList rows;
        for (const auto& slot : layout)
            rows.Add(slot.Value->Serialize());
        cache.Set(std::to_string(theme), rows);
    }
    saved.Set(kCacheListWeights, cache);
    document.Set(kFreeSpinningWheelKey, saved);
}

void SpinningWheelPlayerModel::InitServiceDependencies(PlayerModel&) {
    Service<FreeSpinningWheelTicketsManager>().CheckIfFreeSpinAvailable();
}

} // namespace Lexmoor
