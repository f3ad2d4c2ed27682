#pragma once

#include "framework/runtime/device/Cached.h"
#include "framework/runtime/device/INetworkInfo.h"

#include "engine/base/Object.h"

namespace Brindle::Hardware {

/// What the engine knows of the network.
class EngineNetworkInfo : public Object, public INetworkInfo {
public:
    INetworkInfoStatus Connectivity() override;
    std::string Proxy() override;
    std::string IpAddress() override;
};

/// Knows the phone's proxy, too; a proxy changed meanwhile counts from the next start.
class AndroidNetworkInfo : public EngineNetworkInfo {
public:
    std::string Proxy() override;

private:
    Cached<std::string> _proxy;
};

} // namespace Brindle::Hardware
