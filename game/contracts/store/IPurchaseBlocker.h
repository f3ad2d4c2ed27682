#pragma once

namespace Lexmoor {

/// On the root of the screen that covers the others while a purchase is under way.
class IPurchaseBlocker {
public:
    virtual ~IPurchaseBlocker() = default;
};

} // namespace Lexmoor
