#pragma once

#include "framework/runtime/device/IMemoryInfo.h"
#include "framework/runtime/device/KeystoneHardware.h"

#include "engine/base/Object.h"

namespace Brindle::Hardware {

/// Asks the phone at each reading.
class AndroidMemoryInfo : public Object, public IMemoryInfo {
public:
    std::uint64_t TotalMemory() override { return _instance.Read("totalMemory"); }
    std::uint64_t FreeMemory() override { return _instance.Read("freeMemory"); }
    std::uint64_t UsedMemory() override { return _instance.Read("usedMemory"); }
    Hardware::MemoryStatus MemoryStatus() override;

private:
    KeystoneHardware _instance;
};

/// Says what it was told.
class EmptyMemoryInfo : public Object, public IMemoryInfo {
public:
    std::uint64_t TotalMemory() override { return totalMemory; }
    std::uint64_t FreeMemory() override { return freeMemory; }
    std::uint64_t UsedMemory() override { return usedMemory; }
    Hardware::MemoryStatus MemoryStatus() override { return memoryStatus; }

    std::uint64_t totalMemory = 0;
    std::uint64_t freeMemory = 0;
    std::uint64_t usedMemory = 0;
    Hardware::MemoryStatus memoryStatus = Hardware::MemoryStatus::Unknown;
};

} // namespace Brindle::Hardware
