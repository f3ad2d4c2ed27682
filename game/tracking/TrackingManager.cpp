/*
 * Turns what happens in levels, funnels and the player's economy into analytics events. Level and
 * word methods build their fields with `LevelCommonData`, add their own and hand the result to the
 * overload that takes an `AttrDic`, which sends it under "game". Both economy entry points run
 * through `EconomyTrack`, which sends the event, raises `ResourceTracked` and then updates the
 * gold and booster totals in `PlayerStatistics`. `InjectMembers` must have run first, since the
 * injected pointers are used without a null check.
 */
#include "game/tracking/TrackingManager.h"

#include "game/contracts/store/Offers.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/model/utils/Documents.h"

#include "framework/backend/events/IGameEventTracker.h"
#include "framework/core/attributes/AttrExtensions.h"
#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"

#include <nlohmann/json.hpp>

namespace Lexmoor {
namespace {

// The extra data of funnel and resource events sits under "game", as in the level events; a funnel
// step at level 12 gives {"game": {"basic": {"level": 12}}}.
std::shared_ptr<Json::JsonToken> AdditionalGameData(const AttrDic& gameData) {
    return std::make_shared<Json::JsonToken>(ToJsonObject(Documents::Wrap("game", gameData)));
}

/// Events about words know nothing of opponents.
LevelTrackingData ForWords(LevelTrackingData level) {
    level.BotLevel = 0;
    level.OpponentUserId = 0;
    level.IsFriendlyMatch = false;
    level.MatchRequestId.clear();
    return level;
}

} // namespace

std::string ToTrackingString(std::string_view name) {
    std::string text;
    for (size_t i = 0; i < name.size(); ++i) {
        const bool isUpper = StringUtils::IsUpperInvariant(name[i]);
        // An underscore goes only before a capital that follows a non-capital, so a run of
        // capitals stays together: "HTTPError" gives "httperror", while "GoldSpent" gives
        // "gold_spent".
        if (isUpper && i > 0 && !StringUtils::IsUpperInvariant(name[i - 1]))
            text += '_';
        text += isUpper ? static_cast<char>(name[i] - 'A' + 'a') : name[i];
    }
    return text;
}

void TrackEvent(const std::string& eventName, std::string_view group, const AttrDic& fields) {
    Documents::Track(eventName, Documents::Wrap(group, fields));
}

// Each of these is required, because the methods here and in the transaction events dereference
// them directly.
void TrackingManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_gameTracker);
    injector.Required(_localizationManager);
    injector.Required(_offerPopupSpotManager);
    injector.Required(_store);
    injector.Required(_gameProductProvider);
}

// Every key is written even when its field is at the default, so the level events share one set of
// keys. Callers add to the returned copy.
AttrDic TrackingManager::LevelCommonData(const LevelTrackingData& level) const {
    AttrDic data;
    data.SetValue("max_level", _player->HighestLevelNotCompleted());
    data.SetValue("level_type", level.LevelType);
    data.SetValue("level", std::int64_t{level.Level});
    // The index counts from 0 and is sent counting from 1, so index 0 goes out as 1. Widening
    // before the addition keeps the largest int from overflowing.
    data.SetValue("level_model_index", std::int64_t{level.LevelModelIndex} + 1);
    data.SetValue("level_day", level.LevelDay);
    data.SetValue("event_id", level.EventId);
    data.SetValue("difficulty", level.Difficulty);
    // The player's balance at this moment; `LevelEnd` writes the same key again with the total it
    // is given.
    data.SetValue("total_points", LXResourcesUtils::GetResource(*_player, ResourceType::TRAVEL_POINTS));
    data.SetValue("level_first_time", level.FirstTime);
    data.SetValue("bot_level", level.BotLevel);
    data.SetValue("opponent_user_id", level.OpponentUserId);
    data.SetValue("match_id", level.MatchId);
    data.SetValue("is_friendly_match", level.IsFriendlyMatch);
    data.SetValue("match_request_id", level.MatchRequestId);
    return data;
}

void TrackingManager::LevelStart(const AttrDic& gameData) { TrackEvent("game.level_start", "game", gameData); }
void TrackingManager::LevelEnd(const AttrDic& gameData) { TrackEvent("game.level_end", "game", gameData); }
void TrackingManager::WordFound(const AttrDic& gameData) { TrackEvent("game.word_found", "game", gameData); }
void TrackingManager::ReplacementWordFound(const AttrDic& gameData) {
    TrackEvent("game.replacement_word_found", "game", gameData);
}

// The level event is sent whatever the level is; the marketing flag that follows has conditions of
// its own.
void TrackingManager::LevelStart(const LevelTrackingData& level, bool hasStarted) {
    AttrDic data = LevelCommonData(level);
    data.SetValue("level_start", hasStarted);
    LevelStart(data);
    MarketingTrackLevelStart(level);
}

void TrackingManager::MarketingTrackLevelStart(const LevelTrackingData& level) {
    PlayerStatistics& statistics = _player->PlayerStatistics;
    // The threshold is looked up at each start, so the level that triggers the flag can differ
    // from the 10 in the flag's name, which is fixed.
    const std::int64_t threshold = PlayerStatistics::GetValueForAppsflyerGlobal(
        "marketing_level_start_to_track", statistics.CachedPlayerLevelReachedGlobal);
    // Sends only for a first play of a map level while the flag is not yet noted, and from the
    // threshold on: with a threshold of 10, level 9 returns here and level 10 goes on.
    if (level.LevelType != Tracking::CategoryMap || !level.FirstTime || statistics.PlayerReachedLevelPlayedThreshold ||
        level.Level < threshold)
        return;
    // The delegate runs when the backend call has ended, not here, and is skipped if the services
    // were rebuilt meanwhile. Until the statistic is set, a later first play can send the flag
    // again.
    DoAsyncCallCostPerActionFlagService("start_level_10",
                                        statistics.NoteAccepted(&PlayerStatistics::PlayerReachedLevelPlayedThreshold));
}

void TrackingManager::LevelEnd(const LevelTrackingData& level, const LevelEndTrackingData& end) {
    AttrDic data = LevelCommonData(level);
    // Written again after the common data, this time judged by whether there is a match request id
    // and not by `IsFriendlyMatch`.
    data.SetValue("is_friendly_match", !level.MatchRequestId.empty());
    data.SetValue("replacement_words_found", end.ReplacementWordsFound);
    data.SetValue("level_points", end.LevelPoints);
    data.SetValue("total_points", end.TotalPoints);
    data.SetValue("level_result", GetLevelResult(end.Result, end.Quit));
    // The counts bring their own key names and go beside the other fields, so those names must not
    // collide with keys set above.
    for (const auto& [key, count] : end.Combinations)
        data.Set(key, count);
    data.SetValue("time_played", end.TimePlayed);
    LevelEnd(data);
}

// The quit reason is checked first and wins over the board's result: a `Success` with
// `OPPONENT_QUIT` gives "quit_opponent", not "win". The board's result counts only when the reason
// is `NONE`.
std::string TrackingManager::GetLevelResult(BoardResult result, QuitReason quitReason) {
    switch (quitReason) {
    case QuitReason::PLAYER_QUIT:
        return "quit";
    case QuitReason::OPPONENT_QUIT:
        return "quit_opponent";
    case QuitReason::ERROR:
        return "quit_error";
    case QuitReason::NONE:
        break;
    }
    switch (result) {
    case BoardResult::Success:
        return "win";
    case BoardResult::Failure:
        return "lost";
    case BoardResult::Draw:
        return "draw";
    case BoardResult::Quit:
        return "quit";
    case BoardResult::None:
        break;
    }
    return "TODO"; // what analytics know as "no result"
}

void TrackingManager::WordFound(const LevelTrackingData& level, const std::string& word) {
    AttrDic data = LevelCommonData(ForWords(level));
    data.SetValue("word", word);
    WordFound(data);
}

void TrackingManager::ReplacementWordFound(const LevelTrackingData& level, const std::string& word,
                                           const std::string& replacedWord) {
    AttrDic data = LevelCommonData(ForWords(level));
    data.SetValue("word", word);
    data.SetValue("replaced_word", replacedWord);
    ReplacementWordFound(data);
}

void TrackingManager::TrackTotalLevelsCompleted(int totalLevels) {
    AttrDic data;
    data.SetValue("total_levels", totalLevels);
    TrackEvent("user.total_levels_completed", "game", data);
}

void TrackingManager::SagaMapScrolled() { Service<ServerEvents::IEventTracker>().Track("user.saga_map_scrolled"); }

void TrackingManager::TrackFunnelStep(FunnelStep step) {
    AttrDic basic;
    basic.SetValue("level", _player->HighestLevelNotCompleted());
    // The number is padded to five digits, so step 7 begins with "00007_" and the steps sort as
    // text in their numeric order.
    _gameTracker->TrackFunnel({.Step = Format("{0:00000}_{1}", static_cast<int>(step), step),
                               .Type = EnumName(step),
                               .Description = {},
                               .System = true,
                               .AdditionalData = AdditionalGameData(Documents::Wrap("basic", basic))});
}

void TrackingManager::TrackFunnelLevelEvent(int level, FunnelLevelEvent event) {
    // The step is found by name: level 3 appends "_3" to the event's name. If no `FunnelStep` has
    // that name, nothing is sent, so adding a step to the enum is enough to extend the funnel.
    if (const auto step = ParseEnum<FunnelStep>(EnumName(event) + "_" + std::to_string(level)))
        TrackFunnelStep(*step);
}

// Reports a change but does not make it. The total is read from the player's resources during the
// call, so the change must already be applied for "after" to be true.
void TrackingManager::EconomyTrack(ResourceType resourceType, std::int64_t amount,
                                   const IBoardTrackingInfoHelper* baseBoard, const std::string& category,
                                   const std::string& subcategory, const std::string& itemReference) {
    // An empty category is only logged; the event still goes out.
    if (category.empty())
        Log::e("Category cannot be empty");
    const std::string name = LXResourcesUtils::ResourceTypeToName(resourceType);

    AttrDic gameData;
    gameData.SetValue("max_level", _player->HighestLevelNotCompleted());
    gameData.SetValue("booster_type", LXResourcesUtils::IsPowerUp(resourceType) ? name : std::string());
    // The board may be null for changes outside a level; then its keys are simply absent.
    if (baseBoard)
        baseBoard->FillGameTrackingInformation(gameData);
    // Listeners run after the board has filled in its keys, so they see them and have the last
    // word before the data is sent.
    PrepareEconomyTrack(gameData);

    // The tracker takes an int, so larger changes are cut to its range: 3000000000 is sent as
    // 2147483647. The lower bound is the negated maximum, which keeps both directions symmetric.
    constexpr std::int64_t kMost = std::numeric_limits<int>::max();
    // Some resources are held per item, under the item reference and not under the resource's
    // name. The reference binds to one of two strings that outlive it, so nothing is copied.
    const std::string& held = LXResourcesUtils::UseItemReferenceToTrackAmmount(resourceType) ? itemReference : name;
    _gameTracker->TrackResource({.ResourceName = LXResourcesUtils::ResourceTypeToTrackName(resourceType, name),
                                 .Amount = static_cast<int>(std::clamp(amount, -kMost, kMost)),
                                 .Category = category,
                                 .Subcategory = subcategory,
                                 .ItemId = itemReference,
                                 .TotalAmountAfter = _player->Resources()[held],
                                 .AdditionalData = AdditionalGameData(gameData)});
    // Listeners get the full amount, not the clamped one, and the resource's name when the item
    // reference is empty.
    ResourceTracked(held.empty() ? name : held, amount, category, subcategory);
    CountForMarketing(resourceType, amount);
}

// Keeps running totals of gold and boosters. Boosters count only when gained, so using one changes
// nothing here, and an amount of 0 touches no total.
void TrackingManager::CountForMarketing(ResourceType resourceType, std::int64_t amount) {
    PlayerStatistics& statistics = _player->PlayerStatistics;
    if (resourceType == ResourceType::GOLD && amount < 0)
        statistics.SetGoldSpent(statistics.GoldSpent() - amount);
    else if (resourceType == ResourceType::GOLD && amount > 0)
        statistics.SetGoldEarned(statistics.GoldEarned() + amount);
    else if (LXResourcesUtils::IsPowerUp(resourceType) && amount > 0)
        statistics.SetBoostersEarned(statistics.BoostersEarned() + amount);
}

// Does the same as `EconomyTrackWithoutModifyResources`: neither touches the player's resources,
// so the names tell only what the caller did.
void TrackingManager::EconomyTrackOnModifyResources(ResourceType resourceType, std::int64_t amount,
                                                    const IBoardTrackingInfoHelper* baseBoard,
                                                    const std::string& category, const std::string& subcategory,
                                                    const std::string& itemReference) {
    EconomyTrack(resourceType, amount, baseBoard, category, subcategory, itemReference);
}

void TrackingManager::EconomyTrackWithoutModifyResources(ResourceType resourceType, std::int64_t amount,
                                                         const IBoardTrackingInfoHelper* baseBoard,
                                                         const std::string& category, const std::string& subcategory,
                                                         const std::string& itemReference) {
    EconomyTrack(resourceType, amount, baseBoard, category, subcategory, itemReference);
}

void TrackingManager::TrackAdsNotAvailable(const std::string& adSource, const std::string& adState,
                                           int remainingAmount) {
    // Pairs whose first part is a string become objects, giving {"ad": {"source": ...,
    // "ad_status": ...}, "game": {"amount_available": ...}}.
    const Json::JsonToken data = {{"ad", {{"source", adSource}, {"ad_status", adState}}},
                                  {"game", {{"amount_available", remainingAmount}}}};
    Service<ServerEvents::IEventTracker>().Track("ads.rewarded_ads_not_available", data,
                                                 ServerEvents::TrackOptions::System);
}

} // namespace Lexmoor
