#pragma once

#include <functional>
#include <optional>
#include <string>

namespace Engine {

enum class PermissionAnswer { Granted, Denied, DeniedAndDontAskAgain };

/// What the player allows the program: on the desktop everything but notifications, which must be asked for once.
class Permissions {
public:
    static bool Has(const std::string& name);
    /// Asks the player; the answer comes in a later frame.
    static void Request(const std::string& name, std::function<void(PermissionAnswer)> answered);

    /// From now on nothing is granted until it was requested, and the player answers like this. None: as at start.
    static void Simulate(std::optional<PermissionAnswer> answer);
};

} // namespace Engine
