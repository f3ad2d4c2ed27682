/*
 * Counts the adverts watched today, by source, and keeps the counts in the player's document.
 * Nothing resets them at midnight: each access through CountOf first compares the stored date with
 * today's and clears the counts if they differ. Changed tells listeners to read again, after a
 * count was altered or when a new day begins.
 */
#include "game/adverts/rewarded/PlayerVideoAdsData.h"

#include "game/model/dates/WallClock.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/Injector.h"

namespace Lexmoor {
namespace {

// The keys belong to the saved document: a renamed key would read as a count of zero. A source
// that has its own count but no row here would be counted only until the game is closed.
constexpr std::pair<AdsSource, const char*> kStoredCounts[] = {
    {AdsSource::DailyPuzzle, "amount_ads_daily_puzzle"},
    {AdsSource::MultiplayerChest, "amount_ads_multiplayer"},
    {AdsSource::DailyReward, "amount_ads_spinning_wheel"},
    {AdsSource::TriviaRetry, "amount_ads_trivia_retry"},
    {AdsSource::Bingo, "amount_ads_bingo_retry"},
    {AdsSource::GameplayBombReset, "amount_ads_gameplay_bomb_reset"},
    {AdsSource::GameplayTimeReset, "amount_ads_gameplay_time_reset"},
    {AdsSource::DoubleRewardDefault, "amount_ads_double_reward_default_time_reset"},
    {AdsSource::DoubleRewardMultiplayer, "amount_ads_double_reward_multiplayer_time_reset"},
    {AdsSource::DoubleRewardBonusWords, "amount_ads_double_reward_bonus_words_time_reset"},
    {AdsSource::DoubleRewardDailyPuzzle, "amount_ads_double_reward_daily_puzzle_time_reset"},
    {AdsSource::DoubleRewardEndLevelScreen, "amount_ads_double_reward_end_level_time_reset"},
    {AdsSource::DoubleRewardSpinningWheel, "amount_ads_double_reward_spinning_wheel_time_reset"},
    {AdsSource::DoubleRewardWordRow, "amount_ads_double_reward_wordrow_time_reset"},
    {AdsSource::DoubleRewardRewardPopupSpot, "amount_ads_double_reward_reward_popup_spot_time_reset"},
    {AdsSource::AudioFreebiesButton, "amount_ads_audio_freebies_button"},
    {AdsSource::DelayedChestClaim, "amount_ads_delayed_chest_claim_time_reset"},
    {AdsSource::DoubleRewardDelayedChest, "amount_ads_double_reward_delayed_chest_time_reset"},
    {AdsSource::DoubleRewardBonusGameChoice, "amount_ads_double_reward_bonus_game_choice_time_reset"},
};

} // namespace

void PlayerVideoAdsData::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_clock);
    injector.Initializer<&PlayerVideoAdsData::OnDependencyReady>(this);
}

void PlayerVideoAdsData::OnDependencyReady() {
    // Clears nothing itself; the listeners ask for their counts, and that first read starts the
    // new day.
    _clock->OnNewDay.Add([this] { Changed(); });
}

bool PlayerVideoAdsData::HasSharedCount(AdsSource source) {
    // These three draw on one count: two videos from the board and one from the store popup make 3
    // for each of them. A reset of one therefore resets all three.
    return source == AdsSource::BoardButton || source == AdsSource::StorePopup ||
           source == AdsSource::DefinitionBooster;
}

int& PlayerVideoAdsData::CountOf(AdsSource source) {
    // Must come before the reference is taken, as a restart clears the map that the reference may
    // point into. A source not seen today gets a new entry of 0.
    CheckRestart();
    return HasSharedCount(source) ? _playedVideoCount : _counts[source];
}

int PlayerVideoAdsData::Count(AdsSource source) { return CountOf(source); }

void PlayerVideoAdsData::Increase(AdsSource source) {
    ++CountOf(source);
    Changed();
}

void PlayerVideoAdsData::Reset(AdsSource source) {
    CountOf(source) = 0;
    Changed();
}

void PlayerVideoAdsData::CheckRestart() {
    std::string today = DateUtils::DateId(DateUtils::NowLocal());
    // Only equality counts, so a device date that was set back starts a new day as well.
    if (today == _lastDateId)
        return;
    _lastDateId = std::move(today);
    _playedVideoCount = 0;
    _counts.clear();
}

void PlayerVideoAdsData::Parse(const AttrDic& document) {
    const AttrDic data = document["video_ads_data"].AsDic();
    _lastDateId = data.GetValue("last_date_id").ToString();
    // A document without a date is taken as today's; otherwise CheckRestart below would throw away
    // the counts read with it.
    if (_lastDateId.empty())
        _lastDateId = DateUtils::DateId(DateUtils::NowLocal());
    _playedVideoCount = data.GetValue("played_videos").ToInt();
    _counts.clear();
    for (const auto& [source, key] : kStoredCounts)
        _counts[source] = data.GetValue(key).ToInt();
    // Has to come last: it compares the date just read and drops counts from an earlier day, which
    // would survive if they were read after it.
    CheckRestart();
}

void PlayerVideoAdsData::Serialize(AttrDic& document) const {
    AttrDic data;
    // No restart happens here, so yesterday's counts may be written, but with yesterday's date;
    // Parse then drops them.
    data.SetValue("last_date_id", _lastDateId);
    data.SetValue("played_videos", _playedVideoCount);
    for (const auto& [source, key] : kStoredCounts) {
        const auto count = _counts.find(source);
        // Sources without an entry are written as 0, so the document holds every key of the table.
        data.SetValue(key, count == _counts.end() ? 0 : count->second);
    }
    document.Set("video_ads_data", data);
}

} // namespace Lexmoor
