#pragma once

namespace Brindle::Storage {

/// The device's preferences.
inline constexpr const char* kVolatileTag = "volatile";
/// A file for each key in the folder of the player's files.
inline constexpr const char* kPlatformPersistentTag = "platform_persistent";
/// Both, kept in step.
inline constexpr const char* kPersistentTag = "persistent";

} // namespace Brindle::Storage
