#pragma once

#include "framework/Forward.h"

#include <cstdint>
#include <string>

namespace Brindle::Hardware {

class IAppInfo;
class IDeviceInfo;
class IMemoryInfo;
class INetworkInfo;
class IStorageInfo;

/// One line per fact, for logs and support.
class InfoToStringExtension {
public:
    static std::string ToString(IAppInfo& info);
    static std::string ToString(IDeviceInfo& info);
    static std::string ToString(IMemoryInfo& info);
    static std::string ToString(INetworkInfo& info);
    static std::string ToString(IStorageInfo& info);
};

class MemoryInfoHelper {
public:
    /// "512 B", "1.5 KB", "117.737 MB".
    static std::string GetBytesReadable(std::uint64_t bytes);
};

} // namespace Brindle::Hardware
