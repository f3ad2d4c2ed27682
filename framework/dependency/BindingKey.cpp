/*
 * Writes a key as text for messages and hashes it by the same two parts that its comparison uses,
 * the address of the type and the tag.
 */
#include "framework/dependency/BindingKey.h"

#include "engine/base/TypeName.h"

#include <cstdint>

namespace Brindle::Dependency {

std::string BindingKey::ToString() const {
    return "[BindingKey " + (Type ? TypeName(*Type) : std::string()) + " " + Tag.value_or("") + "]";
}

} // namespace Brindle::Dependency

size_t
std::hash<Brindle::Dependency::BindingKey>::operator()(const Brindle::Dependency::BindingKey& key) const noexcept {
    constexpr std::uint32_t kSeed = 1430287, kFactor = 7302013;
    std::uint32_t hash = kSeed;
    if (key.Type)
        hash = hash * kFactor ^ static_cast<std::uint32_t>(reinterpret_cast<std::uintptr_t>(key.Type) >> 3);
    // A missing tag skips this step and an empty one doesn't, as the two are different keys.
    if (key.Tag)
        hash = hash * kFactor ^ static_cast<std::uint32_t>(std::hash<std::string>()(*key.Tag));
    return hash;
}
