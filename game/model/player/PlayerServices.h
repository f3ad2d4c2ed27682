#pragma once

// The small interfaces around the player.

#include "game/model/Forward.h"

#include "engine/base/Event.h"

#include <cstdint>
#include <limits>
#include <string>
#include <vector>

namespace Lexmoor {

// What others may ask for.

/// Nothing is saved before the game is loaded.
class IGameSaver {
public:
    /// The priority, on the way to the background and at a restart, of whoever holds something that the player owns.
    static constexpr int kBeforeSaving = std::numeric_limits<int>::max();

    virtual ~IGameSaver() = default;
    /// On this device, and sends it to the server at once.
    virtual void SaveGame() = 0;
    /// Whether the player as he is now would outlive a power cut.
    virtual bool SaveLocalGame() = 0;
    /// The frame doesn't wait for the disk.
    virtual void SaveLocalGameInBackground() = 0;
    /// The player is about to be written, for the device or the server: the last moment to pay what is half paid.
    virtual Event<>& WillSave() = 0;
};

class IGameSyncObserver {
public:
    virtual ~IGameSyncObserver() = default;
    /// The player document is about to be written for the server.
    virtual Event<>& OnGameSync() = 0;
};

class IPlayerData {
public:
    virtual ~IPlayerData() = default;
    virtual std::string Id() const = 0;
    virtual std::uint64_t IdAsULong() const = 0;
    virtual std::string Name() const = 0;
    /// The highest of all languages.
    virtual int Level() const = 0;
};

// What the player model asks of the features above it, where they are bound.

class IEndlessLevels {
public:
    virtual ~IEndlessLevels() = default;
    /// The campaign level at this place of the language's replay.
    virtual int GetLevelId(const std::string& language, int index) = 0;
    /// 0 after the last.
    virtual int GetNextIndex(const std::string& language, int index) = 0;
};

class IStartingAvatars {
public:
    virtual ~IStartingAvatars() = default;
    /// The ids of the avatars that are unlocked by a level, up to this one.
    virtual std::vector<std::string> AvatarsUnlockedAt(int level) const = 0;
};

class IMultiplayerLock {
public:
    virtual ~IMultiplayerLock() = default;
    virtual bool IsMultiplayerUnlocked() const = 0;
};

} // namespace Lexmoor
