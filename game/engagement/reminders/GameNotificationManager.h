/*
 * Provides the framework with the game's own reminders as a list of notifications. The framework
 * asks through CreateNotifications, which returns its list by value. The steps that add reminders
 * hand none back themselves, so what they gather stays in the object between them.
 */
#pragma once

#include "game/contracts/engagement/INotificationServices.h"
#include "game/contracts/engagement/IReminderSource.h"

#include "framework/core/utils/DateTime.h"
#include "framework/notifications/NotificationManager.h"

namespace Brindle::Locale {
class ILocalizationManager;
}
namespace Brindle::ServerEvents {
class IEventTracker;
}

namespace Lexmoor {

class ConfigModel;
class DailyGoalManager;
class IDailyPuzzle;
class LevelManager;
class PlayerModel;
class ReminderTable;

/// Collects what the player is reminded of while the game is in the background.
class GameNotificationManager : public Notifications::BaseNotificationProvider {
public:
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    std::vector<Notifications::Notification> CreateNotifications() override;

private:
    void Init();
    void OnGameLoaded();
    bool AreNotificationsEnabled() const;
    /// Empty when no level is in progress.
    std::string ShortestMissingWord() const;

    void AddLevelHint();
    void AddDailyChallenge();
    bool TryAddGrammar();
    void AddEndOfNoAds();
    void AddDailyGoals();
    void AddFeatures();
    void AddLastReminder();
    /// `word` takes the place {0} of the message.
    void Add(GameNotificationType type, const DateTime& time, const std::string& word = {});
    // Empty and zero are different answers, so test for a value before using the number.
    std::optional<std::int64_t> SecondsLeft(GameNotificationType type) const;

    // These pointers are null from construction, so nothing may follow them until injection has
    // filled them.
    ReminderTable* _table = nullptr;
    Notifications::INotificationServices* _services = nullptr;
    PlayerModel* _player = nullptr;
    ConfigModel* _config = nullptr;
    LevelManager* _levels = nullptr;
    DailyGoalManager* _dailyGoals = nullptr;
    IDailyPuzzle* _dailyPuzzle = nullptr;
    Locale::ILocalizationManager* _localization = nullptr;
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    std::vector<IReminderSource*> _sources;

    // Outlives a single call: a run that didn't start from an empty list would repeat the
    // reminders of the run before.
    std::vector<Notifications::Notification> _notifications;
};

} // namespace Lexmoor
