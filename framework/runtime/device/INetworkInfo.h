#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"

#include <cstdint>
#include <string>

namespace Brindle::Hardware {

enum class INetworkInfoStatus : std::int32_t { NotReachable, ReachableViaWiFi, ReachableViaWWAN, Unknown };
ENUM_NAMES(INetworkInfoStatus, NotReachable, ReachableViaWiFi, ReachableViaWWAN, Unknown)

class INetworkInfo {
public:
    virtual ~INetworkInfo() = default;

    virtual INetworkInfoStatus Connectivity() = 0;
    /// The address of the proxy to use; empty for none.
    virtual std::string Proxy() = 0;
    /// The device's address in its network; empty when unknown.
    virtual std::string IpAddress() = 0;
};

} // namespace Brindle::Hardware
