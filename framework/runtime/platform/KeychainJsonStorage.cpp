/*
 * Removes a key's item only when it holds text, and reports whether it did.
 */
#include "framework/runtime/platform/KeychainJsonStorage.h"

namespace Brindle::Platform {

bool KeychainJsonStorage::Remove(const std::string& key) {
    KeychainItem item = Item(key);
    const bool isThere = !item.Value().empty();
    if (isThere)
        item.Remove();
    return isThere;
}

} // namespace Brindle::Platform
