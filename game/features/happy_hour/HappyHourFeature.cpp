/*
 * Runs price cuts on power-ups that last a limited time. `SetConfig` reads the spots,
 * `TryShowPopup` offers the first that fits, and `Start` records the run in `_starts`. Whether a
 * run is on isn't stored: `RunningSpot` works it out from the last start, the spot's duration and
 * the clock, and prices, countdown and tracking all ask it. `Update` polls to send the reminder
 * and to notice the end. Pointers to spots lead into `_spots` or `_testSpot`, so don't keep them
 * across `SetConfig` or `CustomParseData`.
 */
#include "game/features/happy_hour/HappyHourFeature.h"

#include "game/contracts/adverts/Adverts.h"
#include "game/features/happy_hour/HappyHourPopupController.h"
#include "game/model/config/TableRows.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/IReadFollower.h"
#include "framework/core/utils/UnknownNames.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include <limits>

namespace Lexmoor {
namespace {

// One above the id that `StartHistory` gives before the first run, so having no run can't be taken
// for the test spot.
constexpr int kTestSpotId = std::numeric_limits<int>::min() + 1;
constexpr float kUpdateInterval = 1;

// Pairs the global that holds a price with the item it buys. `TryGetGlobal` searches by the first
// name, `GetsCheaper` by the second; an item that isn't here can't get a discount.
constexpr std::pair<std::string_view, std::string_view> kItemOfCost[] = {{"hint_cost", "hint_power_up"},
                                                                         {"select_hint_cost", "select_power_up"},
                                                                         {"super_hint_cost", "super_hint_power_up"}};

bool GetsCheaper(std::string_view item) {
    return std::ranges::count(kItemOfCost, item, &std::pair<std::string_view, std::string_view>::second) > 0;
}

HappyHourSpot::Items ItemsOf(const AttrDic& row) {
    const auto names = row["items"].AsList().ToList<std::string>();
    return {names.begin(), names.end()};
}

bool IsVideoReady() {
    auto& videos = Videos();
    return !videos.IsRewardedVideoCapped(AdsSource::HappyHourStart) && videos.IsVideoLoaded(AdsSource::HappyHourStart);
}

} // namespace

HappyHourSpot::HappyHourSpot(const AttrDic& row)
    : Id(row.GetValue("id").ToInt()), Duration(row.GetValue("duration").ToLong()),
      Cooldown(row.GetValue("cooldown").ToLong()), DiscountPercent(row.GetValue("discount_percent").ToInt()),
      TrackDescription(row.GetValue("track_description").ToString()), TitleTid(row.GetValue("title_tid").ToString()),
      DescriptionTid(row.GetValue("desc_tid").ToString()), ItemNames(ItemsOf(row)) {}

std::optional<bool> HappyHourNotificationMessage::IsWaiting() const {
    // Leaves the answer open while a run is on, and says false as soon as there is none.
    return Service<HappyHourFeature>().RunningSpot() ? std::nullopt : std::optional(false);
}

void HappyHourFeature::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_assets);
    injector.Required(_scheduler);
    injector.Required(_rules);
    Feature::InjectMembers(injector);
}

void HappyHourFeature::SetConfig(const AttrDic& featureConfig, const AttrDic& globals) {
    LogMissingKeys(ConfigTableName(), featureConfig, {"spots", "popup_globals", "popup_icons"});
    LogMissingKeys(ConfigTableName() + "/globals", globals,
                   {"booster_countdown_enabled", "booster_countdown_time", "end_message_countdown_enabled",
                    "end_message_countdown_time"});
    _boosterCountdownActive = globals.GetValue("booster_countdown_enabled").ToBool();
    _boosterCountdownTime = globals.GetValue("booster_countdown_time").ToLong();
    _endMessageActive = globals.GetValue("end_message_countdown_enabled").ToBool();
    _endMessageTime = globals.GetValue("end_message_countdown_time").ToLong();

    // The rows are read anew each time. A run whose spot is no longer among them, or is now
    // disabled, stops counting as running, because `LastStartedSpot` can't find it.
    _spots.clear();
    ForEachRow(ConfigTableName(), featureConfig["spots"], [this](const AttrDic& row) {
        if (!row.GetValue("enabled").ToBool())
            return;
        // An unknown item is only noted. The spot stays, and its other items still get cheaper.
        for (const std::string& item : ItemsOf(row))
            if (!GetsCheaper(item))
                NoteUnknownName(item, kItemOfCost, &std::pair<std::string_view, std::string_view>::second);
        SpotConfig spot{
            .Spot = HappyHourSpot(row),
            .SpotType = EnumUtils::FromDescription<OfferPopupSpotType>(row.GetValue("spot_type").ToString()),
            .StartType = EnumUtils::FromDescription<HappyHourStartType>(row.GetValue("start_type").ToString()),
            .Priority = row.GetValue("priority").ToInt(),
            .Rules = _rules->Parse(row["rules"])};
        // Such a spot is kept in the list too, but `MayStart` refuses any duration of 0 or less.
        if (spot.Spot.Duration < 1)
            NoteMisread(row.GetValue("duration").ToString(), "time in which anything can cost less");
        // Keeps the list sorted by ascending priority, with equal ones in table order: rows with
        // 2, 1, 2 end up as 1, first 2, second 2. `TryShowPopup` takes the first match, so the
        // lowest number wins.
        _spots.insert(std::ranges::upper_bound(_spots, spot.Priority, {}, &SpotConfig::Priority), std::move(spot));
    });

    const AttrDic popup = ConfigParser::ParseGlobalJson(featureConfig["popup_globals"]);
    LogMissingKeys(ConfigTableName() + "/popup_globals", popup, {"background", "default_icon", "predownload_assets"});
    _popupBackground = popup.GetValue("background").ToString();
    _defaultIcon = popup.GetValue("default_icon").ToString();
    _icons.clear();
    // The key is the whole collection of items, built by `ItemsOf` just as for the spots, so an
    // icon is found only for a spot with exactly these items.
    for (const Attr& node : featureConfig["popup_icons"].AsList())
        _icons[ItemsOf(node.AsDic())] = node.AsDic().GetValue("icon").ToString();
    // Must come after both names have been read above. The icons for particular items aren't
    // fetched ahead here.
    if (IsActive() && popup.GetValue("predownload_assets").ToBool())
        for (const std::string& picture : {_popupBackground, _defaultIcon})
            _assets->DownloadPngAsyncRequestAndForget(picture);
}

std::string HappyHourFeature::GetIconName(const HappyHourSpot& spot) const {
    const auto icon = _icons.find(spot.ItemNames);
    return icon == _icons.end() ? _defaultIcon : icon->second;
}

// --- Runs ------------------------------------------------------------------------------------------------------------

const HappyHourSpot* HappyHourFeature::LastStartedSpot() const {
    // Also finds a run that is already over, which `Update` needs to describe the one that ended.
    const auto spot =
        std::ranges::find(_spots, _starts.LastId(), [](const SpotConfig& config) { return config.Spot.Id; });
    if (spot != _spots.end())
        return &spot->Spot;
    // The test spot isn't in the table but in the player's data, and counts only if that data is
    // there and the last start has its id.
    return _testSpotData && _starts.LastId() == kTestSpotId ? &_testSpot : nullptr;
}

const HappyHourSpot* HappyHourFeature::RunningSpot() const {
    const HappyHourSpot* spot = LastStartedSpot();
    // A run begun at 1000 with a duration of 3600 has 600 left at 4000; at 4600 it has 0 and no
    // longer counts.
    return spot && _starts.SecondsLeft(spot->Duration) > 0 ? spot : nullptr;
}

std::int64_t HappyHourFeature::RemainingRunningTime() const {
    const HappyHourSpot* spot = RunningSpot();
    return spot ? _starts.SecondsLeft(spot->Duration) : 0;
}

bool HappyHourFeature::CanStart(const SpotConfig& config) const {
    // The rules are evaluated only once the history allows the start.
    return _starts.MayStart(config.Spot.Id, config.Spot.Duration, config.Spot.Cooldown) && config.Rules.ValidateRules();
}

bool HappyHourFeature::TryShowPopup(ScreenCallback onCreated, OfferPopupSpotType type, bool onlyCheck) {
    // Only one run can be on at a time, so nothing is offered during one.
    if (!IsUnlocked() || RunningSpot())
        return false;
    const auto config =
        std::ranges::find_if(_spots, [&](const SpotConfig& each) { return each.SpotType == type && CanStart(each); });
    if (config == _spots.end())
        return false;
    const bool isForVideo = config->StartType == HappyHourStartType::VIDEO;
    // Requested even for a mere check, which gives the video time to load before the popup is
    // really wanted.
    if (isForVideo && !IsVideoReady())
        Videos().LoadRewardedVideo(AdsSource::HappyHourStart);
    // True here means that a spot fits. For a video spot the real call can still return false, if
    // the video isn't ready by then.
    if (onlyCheck)
        return true;
    // Asked again after the request above. If it still isn't ready, no spot further down the list
    // is tried instead.
    if (isForVideo && !IsVideoReady())
        return false;
    // Nothing starts yet: the popup gets a callback that does it. The spot is captured by value
    // because a new config would empty `_spots` while the popup is open.
    PushPopup(HappyHourPopupController::kTemplate,
              [this, startType = config->StartType, spot = config->Spot, onCreated](UIScreen& screen) {
                  screen.Get<HappyHourPopupController>()->Init(startType, spot, [this, spot] { Start(spot); });
                  onCreated(screen);
              });
    return true;
}

void HappyHourFeature::Start(const HappyHourSpot& spot) {
    // Each run gets its own reminder.
    _sentEndMessage = false;
    // Recorded before the event is sent, since `DescribeRun` reads from the history whether a run
    // is on.
    _starts.Start(spot.Id);
    TrackRun("happy_hour.start", &spot);
}

Routine HappyHourFeature::AfterGameWasLoaded() {
    _scheduler->Add(this, kUpdateInterval);
    auto& tracking = Service<TrackingManager>();
    for (Event<AttrDic&>* prepare : {&tracking.PrepareEconomyTrack, &tracking.PrepareTransactionEndTrack}) {
        const auto describe = Bind<&HappyHourFeature::AddRunTo>(this);
        // `OnGameWillRestart` leaves these handlers in place, so without removing them first each
        // further load would add another.
        prepare->Remove(describe);
        prepare->Add(describe);
    }
    co_return;
}

void HappyHourFeature::OnGameWillRestart() {
    _scheduler->Remove(this);
    // If `_wasRunning` stayed true, the first update for a player without a run would report the
    // end of one.
    _wasRunning = _sentEndMessage = false; // another player may come
}

void HappyHourFeature::Update() {
    const HappyHourSpot* spot = RunningSpot();
    // Goes out once for a run, at the first update with less than the set time left: with 300, at
    // 299 but not at 300. The flag isn't saved with the player's data, so the reminder can come
    // again after a reload.
    if (spot && _endMessageActive && !_sentEndMessage && RemainingRunningTime() < _endMessageTime) {
        _sentEndMessage = true;
        Service<IInGameNotificationManager>().AddMessage(std::make_shared<HappyHourNotificationMessage>(*spot));
    }
    // Goes on only when the last update saw a run and this one doesn't. The exchange stands first
    // so that the new state is stored whatever the rest of the condition says.
    if (!std::exchange(_wasRunning, spot != nullptr) || spot)
        return;
    // Happens if the spot left the config during its run. The event is still sent, but without
    // `spot_info`.
    if (!LastStartedSpot())
        Log::e("HappyHour", Format("Warning: Stopping Happy Hour without valid spot for Id: {0}", _starts.LastId()));
    TrackRun("happy_hour.end", LastStartedSpot());
}

// --- Prices ----------------------------------------------------------------------------------------------------------

int HappyHourFeature::DiscountOf(ResourceType powerUp) const {
    const HappyHourSpot* spot = RunningSpot();
    const std::string item = LXResourcesUtils::ResourceTypeToName(powerUp);
    // Both checks are needed: a spot may name an item that has no price in `kItemOfCost`, and a
    // discount shown for it would not match what it costs.
    return spot && GetsCheaper(item) && spot->ItemNames.contains(item) ? spot->DiscountPercent : 0;
}

std::optional<std::int64_t> HappyHourFeature::LastSeconds() const {
    const std::int64_t left = RemainingRunningTime();
    // With a countdown time of 600, the first value given is 599; before that, and without a run,
    // there is none.
    return _boosterCountdownActive && left > 0 && left < _boosterCountdownTime ? std::optional(left) : std::nullopt;
}

bool HappyHourFeature::TryGetGlobal(std::string_view name, const Attr& defaultValue, Attr& modifiedValue) const {
    const auto* item = std::ranges::find(kItemOfCost, name, &std::pair<std::string_view, std::string_view>::first);
    const HappyHourSpot* spot = RunningSpot();
    // Wherever this returns false, `modifiedValue` is left as it was.
    if (item == std::end(kItemOfCost) || !spot || !spot->ItemNames.contains(std::string(item->second)))
        return false;
    const ResourcePool price = ResourcePoolParser::Parse(defaultValue);
    if (price.IsEmpty()) {
        Log::e("Error: Happy Hour cost for booster " + std::string(item->second) +
               " doesn't creates a valid Resource cost");
        return false;
    }
    // The full price is kept beside the lower one, because the loop below needs every resource of
    // it.
    ResourcePool lower = price;
    // A discount of 25 gives a factor of 0.75, so 100 becomes 75. The factor is computed in
    // `float` and only then widened, which makes it slightly less than 0.7 for 30; another type
    // here could change how prices are rounded.
    lower.Multiply(static_cast<double>(1 - static_cast<float>(std::clamp(spot->DiscountPercent, 0, 100)) / 100));
    // A resource that the multiplication has dropped, as a discount of 100 may do, comes back with
    // an amount of 1.
    for (const auto& [resource, amount] : price)
        if (!lower.ContainsKey(resource))
            lower.Add(resource, 1); // nothing is for free
    modifiedValue = ResourcePoolParser::Serialize(lower);
    return true;
}

// --- What is kept and told -------------------------------------------------------------------------------------------

void HappyHourFeature::CustomParseData(const AttrDic& data) {
    _starts.Parse(data["last_spots"].AsList());
    const auto testSpot = data.TryGet("test_spot");
    // Kept as it was read, so that `CustomSerializeData` writes back the same row, with any keys
    // that `HappyHourSpot` doesn't read.
    _testSpotData = testSpot ? std::optional(testSpot->AsDic()) : std::nullopt;
    // Without saved data this resets the spot to that of an empty row, so nothing of an earlier
    // player's test spot remains.
    _testSpot = HappyHourSpot(_testSpotData.value_or(AttrDic()));
}

void HappyHourFeature::CustomSerializeData(AttrDic& data) const {
    data.Set("last_spots", _starts.Serialize());
    if (_testSpotData)
        data.Set("test_spot", *_testSpotData);
}

void HappyHourFeature::DescribeRun(AttrDic& fields, const HappyHourSpot* spot) const {
    // Tells of the present moment, not of `spot`: in the end event it is false while `spot_info`
    // describes the run that has just ended.
    fields.SetValue("running", RunningSpot() != nullptr);
    if (!spot)
        return;
    AttrDic info;
    info.SetValue("description", spot->TrackDescription);
    info.SetValue("duration", spot->Duration);
    info.SetValue("discount_percent", spot->DiscountPercent);
    fields.Set("spot_info", info);
}

void HappyHourFeature::TrackRun(const std::string& event, const HappyHourSpot* spot) const {
    AttrDic fields;
    DescribeRun(fields, spot);
    TrackEvent(event, "happy_hour", fields);
}

void HappyHourFeature::AddRunTo(AttrDic& event) {
    // Runs for each economy and transaction event, once `AfterGameWasLoaded` has connected it.
    // Without a run the event still gets the field, with `running` false and no `spot_info`.
    AttrDic fields;
    DescribeRun(fields, RunningSpot());
    event.Set("happy_hour", fields);
}

} // namespace Lexmoor
