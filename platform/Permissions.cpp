#include "platform/Permissions.h"

#include "engine/base/MainThread.h"
#include "engine/base/Preferences.h"

#include <set>

namespace Engine {
namespace {

constexpr char kNotifications[] = "android.permission.POST_NOTIFICATIONS";

struct Player {
    std::optional<PermissionAnswer> answer;
    std::set<std::string> granted;

    static Player& Current() {
        static Player player;
        return player;
    }
};

} // namespace

bool Permissions::Has(const std::string& name) {
    const Player& player = Player::Current();
    if (player.answer)
        return player.granted.contains(name);
    return name != kNotifications || Preferences::Has(kNotifications);
}

void Permissions::Request(const std::string& name, std::function<void(PermissionAnswer)> answered) {
    const PermissionAnswer answer = Player::Current().answer.value_or(PermissionAnswer::Granted);
    if (answer == PermissionAnswer::Granted)
        Player::Current().granted.insert(name);
    if (name == kNotifications && !Player::Current().answer)
        Preferences::SetInteger(kNotifications, 1);
    if (answered)
        MainThread::Post([answer, answered = std::move(answered)] { answered(answer); });
}

void Permissions::Simulate(std::optional<PermissionAnswer> answer) { Player::Current() = {answer, {}}; }

} // namespace Engine
