/*
 * Turns the phone's low-memory flag into a status, and a Java exception while reading into
 * Unknown.
 */
#include "framework/runtime/device/MemoryInfo.h"

namespace Brindle::Hardware {

Hardware::MemoryStatus AndroidMemoryInfo::MemoryStatus() {
    try {
        return _instance.IsMemoryLow() ? MemoryStatus::UnderMemoryWarning : MemoryStatus::Normal;
    } catch (const JavaException&) {
        return MemoryStatus::Unknown;
    }
}

} // namespace Brindle::Hardware
