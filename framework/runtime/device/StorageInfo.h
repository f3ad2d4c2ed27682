/*
 * Provides storage figures from two sources behind one interface: the Android plugin, asked anew
 * for each figure, or values stored through setters.
 */
#pragma once

#include "framework/runtime/device/IStorageInfo.h"
#include "framework/runtime/device/KeystoneHardware.h"

#include "engine/base/Object.h"

namespace Brindle::Hardware {

/// Asks the phone at each reading.
class AndroidStorageInfo : public Object, public IStorageInfo {
public:
    // A Java exception gives 0 here, which StorageAnalyzer takes as "unknown" and therefore
    // doesn't warn.
    std::uint64_t TotalStorage() override { return _instance.Read("totalStorage"); }
    std::uint64_t FreeStorage() override { return _instance.Read("freeStorage"); }
    std::uint64_t UsedStorage() override { return _instance.Read("usedStorage"); }

private:
    // Created with this object, so the Java side is set up once and not at each reading.
    KeystoneHardware _instance;
};

/// Says what it was told.
class EmptyStorageInfo : public Object, public IStorageInfo {
public:
    std::uint64_t TotalStorage() override { return _totalStorage; }
    void SetTotalStorage(std::uint64_t bytes) { _totalStorage = bytes; }
    std::uint64_t FreeStorage() override { return _freeStorage; }
    void SetFreeStorage(std::uint64_t bytes) { _freeStorage = bytes; }
    std::uint64_t UsedStorage() override { return _usedStorage; }
    void SetUsedStorage(std::uint64_t bytes) { _usedStorage = bytes; }

private:
    // Until a total is set, the 0 marks the storage as unknown.
    std::uint64_t _totalStorage = 0;
    std::uint64_t _freeStorage = 0;
    std::uint64_t _usedStorage = 0;
};

} // namespace Brindle::Hardware
