#pragma once

#include "framework/Forward.h"

#include "platform/JavaObject.h"

namespace Brindle::Hardware {

/// The Android plugin's object for figures of the device.
class KeystoneHardware {
public:
    KeystoneHardware() : _object(JavaClass::Find("es.brindle.keystone.hardware.KeystoneHardware").New()) {}

    /// A count of bytes; 0 when the phone can't tell.
    std::uint64_t Read(std::string_view figure) const {
        try {
            return _object->Call<std::uint64_t>(figure);
        } catch (const JavaException&) {
            return 0;
        }
    }
    bool IsMemoryLow() const { return _object->Get<bool>("lowMemory"); }

private:
    JavaObjectPtr _object;
};

} // namespace Brindle::Hardware
