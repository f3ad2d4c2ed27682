#pragma once

#include "framework/notifications/INotificationServices.h"

#include "engine/base/Object.h"

namespace Pairs {

using namespace Brindle;

/// Calls the player back, a day after the game was left.
class Reminder : public Engine::Object, public Notifications::INotificationProvider {
public:
    std::vector<Notifications::Notification> Notifications() override;
};

} // namespace Pairs
