#pragma once

namespace Brindle::Storage {

/// The device's preferences.
inline constexpr const char* VolatileTag = "volatile";
/// A file for each key in the folder of the player's files.
inline constexpr const char* PlatformPersistentTag = "platform_persistent";
/// The two storages above, kept in step.
inline constexpr const char* PersistentTag = "persistent";

} // namespace Brindle::Storage
