#pragma once

#include "framework/core/storage/BaseStringJsonStorage.h"

#include "engine/base/Object.h"

namespace Brindle::Storage {

/// Keeps values in the device's preferences. Each `Save` reaches the disk at once.
class DevicePrefsJsonStorage : public Object, public BaseStringJsonStorage {
public:
    bool Remove(const std::string& key) override;
    bool ContainsKey(const std::string& key) override;

    /// Deletes every preference of the program, whoever made it.
    static void Clear();

protected:
    std::optional<std::string> LoadString(const std::string& key) override;
    void SaveString(const std::string& key, const std::string& text) override;
};

} // namespace Brindle::Storage
