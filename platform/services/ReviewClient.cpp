/*
 * Both steps finish at once with an empty result, and the second leaves a line in the console.
 */
#include "platform/services/ReviewClient.h"

#include "engine/base/Console.h"

namespace Engine {

Task<std::string> LocalReview::RequestReviewFlow() { return Task<std::string>::FromResult({}); }

Task<std::string> LocalReview::LaunchReviewFlow() {
    Console::Info("A store would ask for a rating now.");
    return Task<std::string>::FromResult({});
}

} // namespace Engine
