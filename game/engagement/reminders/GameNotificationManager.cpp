/*
 * Builds the list of local reminders from the reminder table, the player's state and the reminder
 * sources. CreateNotifications runs one step for each group of reminders; a step works out a local
 * time, and Add turns it into a delay, a randomly chosen text and a channel. A reminder without a
 * row in the table is left out, and so is one whose time has passed. Loading the game may also ask
 * for permission and tracks whether reminders are enabled.
 */
#include "game/engagement/reminders/GameNotificationManager.h"

#include "game/contracts/events/Events.h"
#include "game/engagement/reminders/ReminderTable.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/daily/DailyGoalsProgressModel.h"

#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Injector.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/table/Localization.h"
#include "framework/runtime/platform/IAppEvents.h"

#include <nlohmann/json.hpp>

namespace Lexmoor {

using Notifications::Notification;
using std::chrono::days;
using std::chrono::hours;
using std::chrono::seconds;
using enum GameNotificationType;

namespace {

/// Hints stand apart, so that the player can silence the rest.
const char* ChannelOf(GameNotificationType type) {
    const bool isHint = type == LEVEL_HINT || type == NEW_DAILY_PUZZLE || type == FINISH_DAILY_PUZZLE ||
                        type == NEW_DAILY_GRAMMAR || type == FINISH_DAILY_GRAMMAR;
    return isHint ? "hint" : "generic";
}

// Fractions of an hour count: 1.5 gives 5400 seconds. What is left below a second is cut off.
seconds HoursOf(const ReminderRow& row) { return seconds(static_cast<std::int64_t>(row.Time * 3600)); }

} // namespace

void GameNotificationManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_table);
    injector.Required(_services);
    injector.Required(_player);
    injector.Required(_config);
    injector.Required(_levels);
    injector.Required(_dailyGoals);
    injector.Required(_dailyPuzzle);
    injector.Required(_localization);
    injector.Required(_eventTracker);
    injector.OptionalList(_sources);
    injector.Initializer<&GameNotificationManager::Init>(this);
    // Init uses _appEvents, which none of the calls above ask for, so the base's part must stay.
    BaseNotificationProvider::InjectMembers(injector);
}

void GameNotificationManager::Init() {
    _appEvents->GameWasLoaded().Add([this] { OnGameLoaded(); });
}

void GameNotificationManager::OnGameLoaded() {
    if (!_config->GetGlobal<bool>("notification_popup_enabled")) // nobody else asks the player
        _services->RequestPermissions().Forget();
    // The request above is not awaited, so this can report the status from before the player's
    // answer.
    _eventTracker->Track("notification.status", {{"notification", {{"enabled", AreNotificationsEnabled()}}}});
}

bool GameNotificationManager::AreNotificationsEnabled() const {
    // Both the game's own setting and the system's permission are needed.
    return _player->Settings.NotificationsEnabled &&
           _services->AuthorizationStatus() == Notifications::AuthorizationStatusType::Authorized;
}

std::vector<Notification> GameNotificationManager::CreateNotifications() {
    _notifications.clear();
    if (AreNotificationsEnabled()) {
        AddLevelHint();
        AddDailyChallenge();
        AddEndOfNoAds();
        AddDailyGoals();
        AddFeatures();
        AddLastReminder();
    }
    return std::exchange(_notifications, {});
}

void GameNotificationManager::AddLevelHint() {
    const std::string word = ShortestMissingWord();
    const ReminderRow* row = _table->Find(LEVEL_HINT);
    // The hint's text is built around the word, so without one there is no reminder.
    if (row && !word.empty())
        Add(LEVEL_HINT, _table->EnsureQuietHours(DateUtils::NowLocal() + HoursOf(*row)), word);
}

std::string GameNotificationManager::ShortestMissingWord() const {
    const SavedLevelModel* saved = _player->SavedLevel.get();
    // Only a save of the level still to be won counts; one of another level would give a word the
    // player no longer needs.
    if (!saved || saved->Level != _player->HighestLevelNotCompleted())
        return {};
    const auto level = _levels->Levels.GetLevel(saved->Level);
    if (!level)
        return {};
    // One list for each campaign language, with the key in lower case: "EN" reads
    // notification_exclude_en.
    const auto excluded = _config->GetGlobal<AttrList>("notification_exclude_" + ToLower(_player->CampaignLanguage()));
    std::string shortest;
    for (const std::string& word : level->GetWordsList()) {
        const bool isExcluded =
            std::ranges::any_of(excluded, [&](const Attr& item) { return item.AsValue().ToString() == word; });
        // Words found as replacements are kept apart, in the second value of each pair. Without
        // this test the hint could name a word the player already has.
        const bool isFound =
            std::ranges::count(saved->WordsFound, word) > 0 ||
            std::ranges::any_of(saved->ReplacementsWordsFound, [&](const auto& pair) { return pair.second == word; });
        // Strictly shorter, so among equals the first in the list wins: TREE, CAT, DOG gives CAT.
        // size() would count bytes and make words with accents seem longer.
        if (!isExcluded && !isFound && (shortest.empty() || CountCharacters(word) < CountCharacters(shortest)))
            shortest = word;
    }
    return shortest;
}

void GameNotificationManager::AddDailyChallenge() {
    // Each day either the puzzle or the grammar challenge.
    if (!_dailyPuzzle->IsDailyPuzzleUnlocked()) {
        // With the puzzle locked, grammar is the only choice, so the result does not matter.
        TryAddGrammar();
        return;
    }
    // The upper bound is exclusive, so this draws 0 or 1 and tries grammar on 0. If grammar has
    // nothing to offer, the puzzle takes its place.
    if (RandomUtils::Range(0, 2) == 0 && TryAddGrammar())
        return;
    // Midnight, to which the row's hours are added as a time of day: 18.5 means 18:30. If that has
    // passed already, Add drops the reminder.
    const DateTime today = DateUtils::NowLocal().Date();
    if (const ReminderRow* row = _table->Find(FINISH_DAILY_PUZZLE);
        row && !_dailyPuzzle->IsDailyPuzzleFinished(DateUtils::DateId(today)))
        Add(FINISH_DAILY_PUZZLE, today + HoursOf(*row));
    // Meant for tomorrow, so it is added whether or not today's puzzle is finished.
    if (const ReminderRow* row = _table->Find(NEW_DAILY_PUZZLE))
        Add(NEW_DAILY_PUZZLE, today + days(1) + HoursOf(*row));
}

bool GameNotificationManager::TryAddGrammar() {
    // Only whether there is a value counts here; the seconds themselves are not used.
    if (!SecondsLeft(NEW_DAILY_GRAMMAR))
        return false;
    const DateTime today = DateUtils::NowLocal().Date();
    if (const ReminderRow* row = _table->Find(FINISH_DAILY_GRAMMAR); row && SecondsLeft(FINISH_DAILY_GRAMMAR))
        Add(FINISH_DAILY_GRAMMAR, today + HoursOf(*row));
    if (const ReminderRow* row = _table->Find(NEW_DAILY_GRAMMAR))
        Add(NEW_DAILY_GRAMMAR, today + days(1) + HoursOf(*row));
    // True even if no row was found, so the caller does not add the puzzle as well.
    return true;
}

void GameNotificationManager::AddEndOfNoAds() {
    const ReminderRow* row = _table->Find(NO_ADS_EXPIRE);
    if (!row || _player->Resources().Get(ResourceType::NO_ADS) > 0) // for good
        return;
    const std::int64_t left = LXResourcesUtils::GetResource(*_player, ResourceType::TIMED_NO_ADS);
    const std::int64_t untilReminder = left - static_cast<std::int64_t>(row->Time);
    const DateTime now = DateUtils::NowLocal();
    // Quiet hours may move the reminder past the end. With 10 hours left and a reminder moved to
    // 12 hours from now, the test below drops it.
    const DateTime time = _table->EnsureQuietHours(now + seconds(untilReminder));
    if (untilReminder > 0 && time < now + seconds(left)) // the next morning it would be over
        Add(NO_ADS_EXPIRE, time);
}

void GameNotificationManager::AddDailyGoals() {
    const ReminderRow* row = _table->Find(DAILY_GOAL);
    const DailyGoalsProgressModel* goals = _dailyGoals->Progress();
    if (!row || !goals || !goals->DailyGoalInProgress())
        return;
    const DateTime now = DateUtils::NowLocal();
    DateTime time = now.Date() + HoursOf(*row);
    // At 20:00 a row of 18 hours has passed for today, so the series starts tomorrow at 18:00.
    if (time <= now)
        time = time + days(1);
    // The last day is included: a value of 3 gives four reminders, for days 0 to 3.
    for (int day = 0; day <= _table->TotalDailyDays; ++day)
        Add(DAILY_GOAL, time + days(day));
}

void GameNotificationManager::AddFeatures() {
    const DateTime now = DateUtils::NowLocal();
    for (const GameNotificationType type : {DAILY_REWARD, DAILY_ADS_REWARD_SPIN}) {
        const ReminderRow* row = _table->Find(type);
        // The moment comes from the source alone; the row only has to exist and be enabled.
        if (const auto left = SecondsLeft(type); row && row->IsEnabled && left && *left > 0)
            Add(type, _table->EnsureQuietHours(now + seconds(*left)));
    }
    // Counts back from the end: with 5 hours left and a row of 2 hours it is due in 3. With less
    // than 2 hours left the time lies in the past, and Add drops it.
    if (const auto left = SecondsLeft(FINISH_CATCH_THE_KEY); left)
        if (const ReminderRow* row = _table->Find(FINISH_CATCH_THE_KEY))
            Add(FINISH_CATCH_THE_KEY, now + seconds(*left) - HoursOf(*row));
    // The row's time is not used, but Add needs the row for its messages.
    if (const auto left = SecondsLeft(WORDROW_NEW_LEVEL); left && _table->Find(WORDROW_NEW_LEVEL))
        Add(WORDROW_NEW_LEVEL, now + seconds(*left));
}

void GameNotificationManager::AddLastReminder() {
    const ReminderRow* row = _table->Find(DAILY_REWARD); // whoever stays away has a free spin by then
    // Borrows the row and texts of the daily reward. An offset of 0 days or less switches it off.
    if (row && row->IsEnabled && _table->LastReminderOffsetDays > 0)
        Add(DAILY_REWARD, _table->EnsureQuietHours(DateUtils::NowLocal() + days(_table->LastReminderOffsetDays)));
}

std::optional<std::int64_t> GameNotificationManager::SecondsLeft(GameNotificationType type) const {
    // The first source of that type answers. An empty result means either that there is no such
    // source or that it has nothing to count down.
    const auto source = std::ranges::find(_sources, type, &IReminderSource::Type);
    return source == _sources.end() ? std::nullopt : (*source)->SecondsLeft();
}

// The table must hold a row for `type` with at least one message, as neither is checked here;
// callers look the row up first.
void GameNotificationManager::Add(GameNotificationType type, const DateTime& time, const std::string& word) {
    constexpr std::int64_t kShortestDelay = 5;
    const std::int64_t delay = std::chrono::duration_cast<seconds>(time - DateUtils::NowLocal()).count();
    // Callers rely on this to drop times that have passed.
    if (delay <= 0)
        return;
    const Locale::ILocalization& texts = *_localization->Localization();
    const std::vector<std::string>& messages = _table->Find(type)->Messages;
    // A delay of 1 to 4 seconds is raised to 5.
    Notification notification(std::max(delay, kShortestDelay), Notification::OffsetType::Positive);
    notification.SetMaxOffset(_table->MaxOffsetSeconds);
    notification.Title = texts.Get(_table->Title);
    // Drawn anew on each call, so the daily goal's reminders can differ from day to day. Only the
    // level hint passes a word.
    notification.Message = Format(
        texts.Get(messages[static_cast<size_t>(RandomUtils::Range(0, static_cast<int>(messages.size())))]), word);
    notification.ChannelID = ChannelOf(type);
    // An empty text is logged and left out of the list.
    if (notification.Message.empty())
        return Log::e("Trying to send an empty local notification on channel " + notification.ChannelID);
    _notifications.push_back(std::move(notification));
}

} // namespace Lexmoor
