#include "tools/autoplayer/Activity.h"

namespace Lexmoor::Autoplay {
namespace {

// Offline nobody can sign in.
const ExpectedError kNoSignIn("login error: Cannot connect to");

} // namespace
} // namespace Lexmoor::Autoplay
