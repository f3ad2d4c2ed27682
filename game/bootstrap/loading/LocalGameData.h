#pragma once

// The game data on this device: what ships with the game, what the server sent last, and the player's document.

#include "game/model/Forward.h"

#include "framework/core/attributes/AttrDic.h"

#include "engine/base/Event.h"

#include <future>
#include <memory>

namespace Lexmoor {

class LocalGameData {
public:
    LocalGameData(std::string gameResource, std::string configVersionResource);

    /// Hears in the next frame how each save of the player went: why it failed, or nothing.
    Callback<const std::error_code&> PlayerWritten;

    AttrDic BuiltIn() const;

    /// What the server sent last; none when that is missing or damaged.
    std::optional<AttrDic> Cached() const;
    /// Whether the cached data came under this version of the app, and the built-in data has not changed since.
    bool IsCacheCurrent(const std::string& appVersion) const;
    /// A failure is logged, no more.
    void Cache(const std::string& gameData, std::int64_t configVersion, const std::string& appVersion) const;

    /// None when there is none; raises an error for one that can't be read.
    std::optional<AttrDic> ReadPlayer();
    /// A failure is logged, and false. `ReadPlayer` gives the document all the same for as long as the program runs.
    bool WritePlayer(const AttrDic& document);
    /// By another player's. When that fails, everything is as before.
    bool ReplacePlayer(const AttrDic& document);
    /// The frame doesn't wait for the disk. Each write follows the last one.
    void WritePlayerInBackground(const AttrDic& document);
    void FinishWriting();
    // Keep a damaged document under a name that no save touches; the reason when that fails.
    static std::error_code MovePlayerAside();
    static std::error_code CopyPlayerAside();
    /// With the documents that were moved aside, and the one in what the server sent.
    void ErasePlayer();

private:
    std::error_code Report(const std::error_code& reason) const;

    std::string _gameResource;
    std::string _configVersionResource;
    std::shared_ptr<char> _alive = std::make_shared<char>();
    /// Its end waits for the disk's thread, which still reads `_alive`.
    std::future<std::error_code> _writing;
    /// The last document, until it is known to be on the disk.
    std::optional<std::string> _unwritten;
};

} // namespace Lexmoor
