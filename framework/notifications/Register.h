/*
 * Lets callers register the notification types without including their header.
 */
#pragma once

#include "framework/Forward.h"

namespace Brindle::Notifications {

void RegisterNotifications(Registry& registry);

} // namespace Brindle::Notifications
