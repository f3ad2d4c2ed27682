#pragma once

#include "framework/runtime/device/IStorageInfo.h"
#include "framework/runtime/device/KeystoneHardware.h"

#include "engine/base/Object.h"

namespace Brindle::Hardware {

/// Asks the phone at each reading.
class AndroidStorageInfo : public Object, public IStorageInfo {
public:
    std::uint64_t TotalStorage() override { return _instance.Read("totalStorage"); }
    std::uint64_t FreeStorage() override { return _instance.Read("freeStorage"); }
    std::uint64_t UsedStorage() override { return _instance.Read("usedStorage"); }

private:
    KeystoneHardware _instance;
};

/// Says what it was told.
class EmptyStorageInfo : public Object, public IStorageInfo {
public:
    std::uint64_t TotalStorage() override { return totalStorage; }
    std::uint64_t FreeStorage() override { return freeStorage; }
    std::uint64_t UsedStorage() override { return usedStorage; }

    std::uint64_t totalStorage = 0;
    std::uint64_t freeStorage = 0;
    std::uint64_t usedStorage = 0;
};

} // namespace Brindle::Hardware
