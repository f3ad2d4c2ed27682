/*
 * Keeps booleans in the integer preferences, as 1 and 0.
 */
#pragma once

#include "framework/Forward.h"

#include "engine/base/Preferences.h"

namespace Brindle::EngineExtensions {

class DevicePrefsExtensions {
public:
    static void SetBool(const std::string& key, bool value) { Preferences::SetInteger(key, value ? 1 : 0); }
    static bool GetBool(const std::string& key, bool defaultValue) {
        // Any positive number counts as true: 2 is true, -1 is false.
        return Preferences::GetInteger(key, defaultValue ? 1 : 0) > 0;
    }
};

} // namespace Brindle::EngineExtensions
