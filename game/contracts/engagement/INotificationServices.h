#pragma once

#include "game/Forward.h"

#include "framework/notifications/INotificationServices.h"

namespace Lexmoor {

/// The phone's notifications.
using Notifications::INotificationServices;

} // namespace Lexmoor
