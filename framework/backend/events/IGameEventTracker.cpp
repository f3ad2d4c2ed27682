/*
 * Copies a resource operation so that changes to the copy's further data don't reach the original.
 */
#include "framework/backend/events/IGameEventTracker.h"

#include <nlohmann/json.hpp>

namespace Brindle::ServerEvents {

ResourceOperation ResourceOperation::Clone() const {
    ResourceOperation copy = *this;
    // The plain copy above shares the JSON object; absent data stays absent.
    if (AdditionalData)
        copy.AdditionalData = std::make_shared<nlohmann::ordered_json>(*AdditionalData);
    return copy;
}

} // namespace Brindle::ServerEvents
