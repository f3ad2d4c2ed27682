#include "platform/Permissions.h"

#include "engine/base/MainThread.h"

#include <set>

namespace Engine {
namespace {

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
    return !player.answer || player.granted.contains(name);
}

void Permissions::Request(const std::string& name, std::function<void(PermissionAnswer)> answered) {
    const PermissionAnswer answer = Player::Current().answer.value_or(PermissionAnswer::Granted);
    if (answer == PermissionAnswer::Granted)
        Player::Current().granted.insert(name);
    if (answered)
        MainThread::Post([answer, answered = std::move(answered)] { answered(answer); });
}

void Permissions::Simulate(std::optional<PermissionAnswer> answer) { Player::Current() = {answer, {}}; }

} // namespace Engine
