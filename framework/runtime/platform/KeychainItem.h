#pragma once

#include "framework/Forward.h"

#include "engine/base/Exception.h"

#include <string>

namespace Brindle::Platform {

/// The keychain refused; `status` is its own number for why.
class KeychainItemException : public Exception {
public:
    explicit KeychainItemException(int status) : Exception("Keychain returned error " + std::to_string(status)) {}
};

/// A text in the keychain of iOS. There is none on other platforms: making an item raises a `NotImplementedException`.
class KeychainItem {
public:
    explicit KeychainItem(std::string id, std::string accessGroup = {}, std::string service = {});

    const std::string& Id() const { return _id; }
    const std::string& AccessGroup() const { return _accessGroup; }
    const std::string& Service() const { return _service; }

    std::string Value() const;
    void SetValue(const std::string& value);
    void Remove();

    static void Clear(const std::string& accessGroup, const std::string& service);
    static std::string DefaultAccessGroup();
    /// What every access group of this program begins with.
    static std::string SeedId();

private:
    std::string _id;
    std::string _accessGroup;
    std::string _service;
};

} // namespace Brindle::Platform
