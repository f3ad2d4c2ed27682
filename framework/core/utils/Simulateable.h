#pragma once

#include "framework/Forward.h"

#include <cstdint>
#include <vector>

namespace Brindle::Utils {

/// Something whose state follows from the time.
class ISimulateable {
public:
    virtual ~ISimulateable() = default;

    virtual void Simulate(std::int64_t timestamp) = 0;
    /// When it changes next; 0 for never.
    virtual std::int64_t KeyTimestamp() const = 0;
};

/// The earliest key timestamp; 0 when nothing will change.
template <class List>
std::int64_t KeyTimestamp(const List& simulateables) {
    std::int64_t earliest = 0;
    for (const auto& simulateable : simulateables) {
        const std::int64_t next = simulateable->KeyTimestamp();
        if (next != 0 && (earliest == 0 || next < earliest))
            earliest = next;
    }
    return earliest;
}

} // namespace Brindle::Utils
