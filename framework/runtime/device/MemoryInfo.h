/*
 * Provides two sources of memory figures behind one interface: one that calls into the Android
 * plugin, and one that returns stored values set by its owner.
 */
#pragma once

#include "framework/runtime/device/IMemoryInfo.h"
#include "framework/runtime/device/KeystoneHardware.h"

#include "engine/base/Object.h"

namespace Brindle::Hardware {

/// Asks the phone at each reading.
class AndroidMemoryInfo : public Object, public IMemoryInfo {
public:
    // Read turns a Java exception into 0, so a failed call looks the same as an unknown amount;
    // this holds for the two counts below as well.
    std::uint64_t TotalMemory() override { return _instance.Read("totalMemory"); }
    std::uint64_t FreeMemory() override { return _instance.Read("freeMemory"); }
    std::uint64_t UsedMemory() override { return _instance.Read("usedMemory"); }
    Hardware::MemoryStatus MemoryStatus() override;

private:
    // The Java object is created together with this one and serves all readings.
    KeystoneHardware _instance;
};

/// Says what it was told.
class EmptyMemoryInfo : public Object, public IMemoryInfo {
public:
    std::uint64_t TotalMemory() override { return _totalMemory; }
    void SetTotalMemory(std::uint64_t bytes) { _totalMemory = bytes; }
    std::uint64_t FreeMemory() override { return _freeMemory; }
    void SetFreeMemory(std::uint64_t bytes) { _freeMemory = bytes; }
    std::uint64_t UsedMemory() override { return _usedMemory; }
    void SetUsedMemory(std::uint64_t bytes) { _usedMemory = bytes; }
    Hardware::MemoryStatus MemoryStatus() override { return _memoryStatus; }
    void SetMemoryStatus(Hardware::MemoryStatus status) { _memoryStatus = status; }

private:
    // The three counts are set independently, and nothing checks that used and free add up to the
    // total.
    std::uint64_t _totalMemory = 0;
    std::uint64_t _freeMemory = 0;
    std::uint64_t _usedMemory = 0;
    Hardware::MemoryStatus _memoryStatus = Hardware::MemoryStatus::Unknown;
};

} // namespace Brindle::Hardware
