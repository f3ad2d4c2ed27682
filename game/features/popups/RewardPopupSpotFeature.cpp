/*
 * Offers configured gifts in popups at certain moments and remembers which were given. A gift
 * counts as given when its box is opened, not when the popup shows, so one that goes unopened can
 * be offered again. Opening reports to the feature first and then passes the reward on to be
 * granted. A link can switch on a disabled gift, and its id is kept for when the configuration is
 * read later.
 */
#include "game/features/popups/RewardPopupSpotFeature.h"

#include "game/model/config/TableRows.h"
#include "game/model/dates/SavedTimestamp.h"
#include "game/rewards/granting/Rewarder.h"
#include "game/ui/RewardBoxes.h"
#include "game/ui/popups/Popups.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

#include "engine/animation/Sequence.h"

namespace Lexmoor {
namespace {

constexpr float kBoxScale = 0.9f;
constexpr float kBoxDelay = 0.2f;

} // namespace

// The window holds for a gift switched on by a link too, so a link doesn't bring it back after its
// end.
bool RewardPopupSpotData::IsActive() const { return Enabled && Window.Contains(DateUtils::NowServerTimestamp()); }

void RewardPopupSpotFeature::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_assets);
    Feature::InjectMembers(injector);
}

void RewardPopupSpotFeature::SetConfig(const AttrDic& featureConfig, const AttrDic&) {
    LogMissingKeys(ConfigTableName(), featureConfig, {"popup_visuals", "rewards"});
    const auto displays = PopupDisplayData::ReadAll(featureConfig);
    _rewards.clear();
    ForEachRow(ConfigTableName(), featureConfig["rewards"], [&](const AttrDic& row) {
        const auto text = [&row](const char* key) { return row.GetValue(key).ToString(); };
        const auto display = displays.find(text("popup_visual"));
        if (display == displays.end()) {
            Log::e("Reward " + text("id") + " has an unknown popup_visual: " + text("popup_visual"));
            return;
        }
        _assets->DownloadPngAsyncRequestAndForget(display->second.Background);
        const auto limit = EnumUtils::FromDescription<RewardPopupSpotLimitType>(text("limit_type"));
        // Covers a link that was opened before this configuration was read, as HandleDeepLink can
        // only switch on rows that are already there.
        const bool isLinked = limit == RewardPopupSpotLimitType::OnlyOnce && _enabledByLink.contains(text("id"));
        _rewards.push_back({.Id = text("id"),
                            .Enabled = row.GetValue("enabled").ToBool() || isLinked,
                            .Window = TimeWindow(row),
                            .Texts = {text("title_tid"), text("header_tid"), text("description_tid")},
                            .SpotType = EnumUtils::FromDescription<OfferPopupSpotType>(text("spot_type")),
                            .LimitType = limit,
                            .DisplayData = display->second,
                            .RewardVisualId = text("reward_visual_id"),
                            .Reward = ResourcePoolParser::Parse(row["reward"]),
                            .ShowTimer = row.GetValue("show_timer").ToBool()});
    });
}

void RewardPopupSpotFeature::CustomParseData(const AttrDic& data) {
    // Gifts given before this moment belong to an earlier session.
    _sessionStart = DateUtils::NowServerTimestamp();
    _lastGiven.clear();
    for (const AttrDic given = data["last_given"].AsDic(); const auto& [id, time] : given)
        _lastGiven[id] = SavedServerTimestamp(given, id);
}

void RewardPopupSpotFeature::CustomSerializeData(AttrDic& data) const {
    AttrDic given;
    for (const auto& [id, time] : _lastGiven)
        given.SetValue(id, time);
    data.Set("last_given", given);
}

void RewardPopupSpotFeature::HandleDeepLink(const Deeplink::DeepLinkData& data) {
    if (data.Action != "reward")
        return;
    const std::string rewardId = data.Parameters.Get("spot-id");
    // The id is remembered even if no row has it yet. Opening the same link again before the gift
    // is given changes nothing.
    if (_enabledByLink.insert(rewardId).second)
        for (RewardPopupSpotData& reward : _rewards)
            reward.Enabled |= reward.Id == rewardId;
}

void RewardPopupSpotFeature::OnGiven(const std::string& rewardId) {
    _lastGiven[rewardId] = DateUtils::NowServerTimestamp();
    _enabledByLink.erase(rewardId); // the next account in this run hasn't opened the link
}

// A gift never given passes whatever its limit. After that only the limit per session lets it
// through again: given at 500 it may come back in a session begun at 800, given at 900 it may not.
bool RewardPopupSpotFeature::CheckRewardLimit(const RewardPopupSpotData& reward) const {
    const auto last = _lastGiven.find(reward.Id);
    return last == _lastGiven.end() ||
           (reward.LimitType == RewardPopupSpotLimitType::OncePerSession && last->second < _sessionStart);
}

// Doesn't look at the limit, so it stays true for an active gift that was already given, where
// TryShowRewardPopup may return false.
bool RewardPopupSpotFeature::HasReward(OfferPopupSpotType spot) const {
    return IsUnlocked() && std::ranges::any_of(_rewards, [spot](const RewardPopupSpotData& each) {
               return each.SpotType == spot && each.IsActive();
           });
}

bool RewardPopupSpotFeature::TryShowRewardPopup(ScreenCallback onCreated, OfferPopupSpotType spot, bool onlyCheck) {
    const auto reward = std::ranges::find_if(_rewards, [&](const RewardPopupSpotData& each) {
        return each.SpotType == spot && each.IsActive() && CheckRewardLimit(each);
    });
    if (!IsUnlocked() || reward == _rewards.end())
        return false;
    // A mere check makes the same choice as a real call, but opens nothing. The popup gets a copy
    // of the row, since SetConfig may rebuild the list before the screen exists.
    if (!onlyCheck)
        PushPopup(RewardPopupController::kTemplate, [reward = *reward, onCreated](UIScreen& screen) {
            screen.Get<RewardPopupController>()->Init(reward);
            onCreated(screen);
        });
    return true;
}

// --- The popup -------------------------------------------------------------------------------------------------------

void RewardPopupController::Init(const RewardPopupSpotData& reward) {
    // Kept so that OnOpen can report which gift it was.
    _rewardId = reward.Id;
    // The callback closes this popup; it travels with the config to GiveReward, which is called in
    // OnOpen.
    _config.emplace(reward.Reward, reward.RewardVisualId, "reward_popup_spot", reward.Id,
                    Bind(this, [this] { Close(); }));
    _config->TidTitle = reward.Texts.TitleTid;
    _config->TidDescription = reward.Texts.DescriptionTid;
    _config->OpenBoxAutomatically = true;
    _config->DoubleRewardConfig = DoubleRewardConfig{AdsSource::DoubleRewardRewardPopupSpot};

    const bool hasTimer = reward.ShowTimer && reward.Window.End;
    // Server time, as in IsActive, so the countdown ends together with the window.
    InitLook(reward.DisplayData, reward.Texts,
             hasTimer ? std::optional(reward.Window.End - DateUtils::NowServerTimestamp()) : std::nullopt);
    // Added before Init, so that an animation that is loaded at once isn't missed.
    _box->SkeletalAnimationLoaded.Add(Bind<&RewardPopupController::ShowBox>(this));
    _box->Init(reward.RewardVisualId, true, true);
}

void RewardPopupController::ShowBox() {
    // The box is to be introduced only once, so a later load must not start this again.
    _box->SkeletalAnimationLoaded.Clear();
    _box->SetScale(kBoxScale);
    Sequence(this).Wait(kBoxDelay).Call([this] { _box->PlayIdleOnce(); });
}

void RewardPopupController::OnOpen() {
    // The exchange returns the old value, so only the first press gets past it. Without it a
    // second press would give the reward twice.
    if (std::exchange(_isOpened, true))
        return;
    // Noted before the reward is given, so the limit already holds while the giving is under way.
    Service<RewardPopupSpotFeature>().OnGiven(_rewardId);
    Service<IRewardsAnimationManager>().GiveReward(*_config);
}

void RewardPopupController::VisitFields(FieldVisitor& fields) {
    ConfiguredPopup::VisitFields(fields);
    fields.Required("box", _box);
    fields.Operation<&RewardPopupController::OnOpen>("OnOpen", this);
}

} // namespace Lexmoor
