/*
 * Gives the framework a single notification, whose delay of 24 * 60 * 60 = 86400 seconds is one
 * day; its texts are localized at each call.
 */
#include "samples/pairs/Reminder.h"

#include "framework/locale/text/LocalizeTextKey.h"

namespace Pairs {

std::vector<Notifications::Notification> Reminder::Notifications() {
    Notifications::Notification reminder(24 * 60 * 60);
    reminder.Title = Locale::LocalizeTextKey("pairs.title").Localize();
    reminder.Message = Locale::LocalizeTextKey("pairs.reminder").Localize();
    reminder.ChannelID = "reminders";
    return {reminder};
}

} // namespace Pairs
