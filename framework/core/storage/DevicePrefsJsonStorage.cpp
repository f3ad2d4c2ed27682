/*
 * Puts the text storage on top of the device's preferences. Reads go straight through, while a
 * write is followed by a save and undone if that save fails.
 */
#include "framework/core/storage/DevicePrefsJsonStorage.h"

#include "engine/base/Preferences.h"

namespace Brindle::Storage {

bool DevicePrefsJsonStorage::Remove(const std::string& key) {
    // Has to be asked before the deletion, after which the answer is lost.
    const bool isThere = ContainsKey(key);
    Preferences::Delete(key);
    return isThere;
}

bool DevicePrefsJsonStorage::ContainsKey(const std::string& key) { return Preferences::Has(key); }

void DevicePrefsJsonStorage::Clear() { Preferences::DeleteAll(); }

std::optional<std::string> DevicePrefsJsonStorage::LoadString(const std::string& key) {
    return Preferences::GetText(key);
}

void DevicePrefsJsonStorage::SaveString(const std::string& key, const std::string& text) {
    const auto old = Preferences::GetText(key);
    Preferences::SetText(key, text);
    try {
        Preferences::Save();
    } catch (...) {
        // Without this, later reads would find a value whose saving was reported as failed.
        old ? Preferences::SetText(key, *old) : Preferences::Delete(key);
        throw;
    }
}

} // namespace Brindle::Storage
