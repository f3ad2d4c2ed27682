// The few answers that depend on the game's data.

#include "game/absent/NoEvents.h"
#include "game/absent/NoSocial.h"

namespace Lexmoor {

bool NoSocialUsers::IsPlayerInLevel(int, const std::string&) { return false; }

EventSkinData DefaultSkinOnly::DefaultSkinData() const { return {}; }

} // namespace Lexmoor
