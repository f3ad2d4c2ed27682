/*
 * Adds the notification installer, the only class of this module entered here, to a registry by
 * name.
 */
#include "framework/notifications/Register.h"

#include "framework/notifications/NotificationManager.h"

#include "engine/assets/Registry.h"

namespace Brindle::Notifications {

void RegisterNotifications(Registry& registry) { registry.Add<NotificationInstaller>("NotificationInstaller"); }

} // namespace Brindle::Notifications
