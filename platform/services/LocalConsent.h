#pragma once

#include <string>

namespace Engine {

/// Which logs of the player's doings the stand-ins may keep on this computer. Before the player has answered: none.
class LocalConsent {
public:
    struct Answers {
        bool usageLog = false;
        bool crashFiles = false;
    };

    static Answers Current();
    /// Deletes the logs that are no longer wanted.
    static void Answer(Answers answers);

    /// Spells the answers, so that they can be restored without a server. Empty until they are given.
    static std::string Id();
    /// False when the id is none of these.
    static bool Restore(const std::string& id);
    static void Reset();
};

} // namespace Engine
