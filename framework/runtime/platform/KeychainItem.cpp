/*
 * Refuses all keychain work: reading, writing, removing and asking for the default group each
 * raise NotImplementedException. The constructor fails too, since it needs the seed, which SeedId
 * takes from the default group.
 */
#include "framework/runtime/platform/KeychainItem.h"

namespace Brindle::Platform {
namespace {

[[noreturn]] void RaiseMissing() { throw NotImplementedException("Keychain is only supported on Ios"); }

/// Puts the seed in front of a name that lacks it.
std::string Complete(std::string name, const std::string& seed) {
    // With the seed "AB12", "shared" becomes "AB12.shared", while "AB12.shared" stays as it is.
    return seed.empty() || name.starts_with(seed) ? name : seed + "." + name;
}

} // namespace

KeychainItem::KeychainItem(std::string id, std::string accessGroup, std::string service) : _id(std::move(id)) {
    // Checked first, so an empty id raises ArgumentException rather than the error for a missing
    // keychain.
    if (_id.empty())
        throw ArgumentException("id cannot be empty");
    const std::string seed = SeedId();
    _accessGroup = accessGroup.empty() ? DefaultAccessGroup() : Complete(std::move(accessGroup), seed);
    _service = service.empty() ? _accessGroup : Complete(std::move(service), seed);
}

std::string KeychainItem::Value() const { RaiseMissing(); }
void KeychainItem::SetValue(const std::string&) { RaiseMissing(); }
void KeychainItem::Remove() { RaiseMissing(); }
void KeychainItem::Clear(const std::string&, const std::string&) { RaiseMissing(); }
std::string KeychainItem::DefaultAccessGroup() { RaiseMissing(); }

std::string KeychainItem::SeedId() {
    const std::string group = DefaultAccessGroup();
    return group.substr(0, group.find('.'));
}

} // namespace Brindle::Platform
