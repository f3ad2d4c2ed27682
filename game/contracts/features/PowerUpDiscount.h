#pragma once

#include "game/model/resources/ResourceType.h"

#include <cstdint>
#include <optional>

namespace Lexmoor {

/// For a while power-ups cost less. Their prices in the configuration read lower then; the buttons ask only for what
/// their badges say.
class IPowerUpDiscount {
public:
    virtual ~IPowerUpDiscount() = default;

    /// In percent; 0 is none.
    virtual int DiscountOf(ResourceType powerUp) const = 0;
    /// In the last seconds, which the badges count.
    virtual std::optional<std::int64_t> LastSeconds() const = 0;
};

} // namespace Lexmoor
