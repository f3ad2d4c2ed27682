/*
 * Forwards the short form of Track with null data and default options.
 */
#include "framework/core/reporting/IEventTracker.h"

#include <nlohmann/json.hpp>

namespace Brindle::ServerEvents {

Task<ErrorPtr> IEventTracker::Track(const std::string& eventName) { return Track(eventName, nullptr); }

} // namespace Brindle::ServerEvents
