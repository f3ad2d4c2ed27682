/*
 * Maps each key of a JSON storage to one keychain item. Every operation on a key makes a fresh
 * KeychainItem from that key and the two fields, so this class caches nothing, and an empty key
 * raises the ArgumentException of that constructor.
 */
#pragma once

#include "framework/core/storage/BaseStringJsonStorage.h"
#include "framework/runtime/platform/KeychainItem.h"

#include "engine/base/Object.h"

namespace Brindle::Platform {

/// Keeps values in the keychain, where there is one.
class KeychainJsonStorage : public Object, public Storage::BaseStringJsonStorage {
public:
    KeychainJsonStorage(std::string accessGroup, std::string service)
        : AccessGroup(std::move(accessGroup)), Service(std::move(service)) {}

    const std::string AccessGroup;
    const std::string Service;

    bool Remove(const std::string& key) override;
    // An item with an empty text counts as missing, as it does in Remove.
    bool ContainsKey(const std::string& key) override { return !Item(key).Value().empty(); }

    /// Removes every item of the access group and service.
    void Clear() { KeychainItem::Clear(AccessGroup, Service); }

protected:
    std::optional<std::string> LoadString(const std::string& key) override { return Item(key).Value(); }
    void SaveString(const std::string& key, const std::string& text) override { Item(key).SetValue(text); }

private:
    KeychainItem Item(const std::string& key) const { return KeychainItem(key, AccessGroup, Service); }
};

} // namespace Brindle::Platform
