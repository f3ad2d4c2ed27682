/*
 * Gives the app, memory, storage and network classes for iOS their form in builds without the
 * plugin. Answers that need the plugin raise an exception through OnlyIos. A few have a neutral
 * result instead, so callers can ask for those without catching anything.
 */
#pragma once

#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/device/IMemoryInfo.h"
#include "framework/runtime/device/IStorageInfo.h"
#include "framework/runtime/device/NetworkInfo.h"
#include "framework/runtime/device/ios/OnlyIos.h"
#include "framework/runtime/platform/KeychainItem.h"

#include "engine/base/Object.h"

namespace Brindle::Hardware {

/// On other platforms there is none: making it raises a `NotImplementedException`.
class IosAppInfo : public Object, public IAppInfo {
public:
    // The seed id is asked for first, because members are initialized in the order of their
    // declaration. Both ids are then fixed for the object's life.
    explicit IosAppInfo(std::string storeId)
        : _seedId(Platform::KeychainItem::SeedId()), _storeId(std::move(storeId)) {}

    std::string SeedId() override { return _seedId; }
    std::string Id() override { OnlyIos(); }
    std::string StoreId() override { return _storeId; }
    std::string Version() override { OnlyIos(); }
    std::string ShortVersion() override { OnlyIos(); }

private:
    std::string _seedId;
    std::string _storeId;
};

// Can be made on any platform; the three amounts raise an exception only when they are asked for.
class IosMemoryInfo : public Object, public IMemoryInfo {
public:
    std::uint64_t TotalMemory() override { OnlyIos(); }
    std::uint64_t FreeMemory() override { OnlyIos(); }
    std::uint64_t UsedMemory() override { OnlyIos(); }
    // The qualified name is needed because the method hides the enum of the same name inside the
    // class.
    Hardware::MemoryStatus MemoryStatus() override { return Hardware::MemoryStatus::Unknown; }
};

class IosStorageInfo : public Object, public IStorageInfo {
public:
    std::uint64_t TotalStorage() override { OnlyIos(); }
    std::uint64_t FreeStorage() override { OnlyIos(); }
    std::uint64_t UsedStorage() override { OnlyIos(); }
};

// Connectivity and address raise an exception, while the proxy is an empty text.
class IosNetworkInfo : public Object, public INetworkInfo {
public:
    INetworkInfoStatus Connectivity() override { OnlyIos(); }
    /// A failure counts as no proxy.
    std::string Proxy() override { return {}; }
    std::string IpAddress() override { OnlyIos(); }
};

} // namespace Brindle::Hardware
