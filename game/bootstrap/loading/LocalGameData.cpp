/*
 * Reads the built-in data from resources, and keeps the server's last data and the player's
 * document as JSON files. The two kinds of file are treated differently: a damaged cache counts as
 * none, while a damaged player document raises an error, so that the caller can put it aside.
 * Player writes run one after another, on the calling thread or in the background, and _unwritten
 * holds the newest text until its write has succeeded. Whatever reads, replaces or erases the
 * player calls FinishWriting first.
 */
#include "game/bootstrap/loading/LocalGameData.h"

#include "game/model/utils/Documents.h"

#include "framework/core/io/FileUtils.h"
#include "framework/core/logging/Log.h"

#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Files.h"
#include "engine/base/MainThread.h"
#include "engine/base/Network.h"

namespace Lexmoor {
namespace {

constexpr const char* kVersionKey = "config_version";
constexpr const char* kContentKey = "content"; // another one in each build whose built-in data differs

std::string PlayerPath() { return Documents::PathOf("local_user.json"); }
std::string ConfigPath() { return Documents::PathOf("local_config.json"); }
// One file per app version, so after an update none is found and the cache no longer counts as
// current.
std::string VersionPath(const std::string& appVersion) {
    return Documents::PathOf("local_config_version_" + appVersion + ".json");
}

AttrDic ReadResource(const std::string& name) {
    return Documents::FromJson(Resources::Require<TextAsset>(name)->Text()).AsDic();
}

std::optional<AttrDic> ReadDocument(const std::string& path) {
    const std::string text = std::filesystem::exists(path) ? FileUtils::ReadAllText(path) : "";
    // An empty file counts as a missing one, not as a damaged one.
    if (text.empty())
        return {};
    const Attr document = Documents::FromJson(text);
    if (!document.IsDic())
        throw InvalidDataException(path + " holds no dictionary");
    return document.AsDic();
}

// Turns a failed write into its reason; other exceptions pass through.
std::error_code Keep(void (*change)(const std::string& path)) {
    try {
        change(PlayerPath());
        return {};
    } catch (const WriteException& error) {
        return error.Reason();
    }
}

std::optional<AttrDic> ReadCopy(const std::string& path) {
    try {
        return ReadDocument(path);
    } catch (const std::exception& error) {
        Log::e("The copy " + path + " is of no use: " + error.what());
        return {};
    }
}

} // namespace

LocalGameData::LocalGameData(std::string gameResource, std::string configVersionResource)
    : _gameResource(std::move(gameResource)), _configVersionResource(std::move(configVersionResource)) {}

AttrDic LocalGameData::BuiltIn() const { return ReadResource(_gameResource); }

std::optional<AttrDic> LocalGameData::Cached() const { return ReadCopy(ConfigPath()); }

bool LocalGameData::IsCacheCurrent(const std::string& appVersion) const {
    const auto cached = ReadCopy(VersionPath(appVersion));
    const AttrDic builtIn = ReadResource(_configVersionResource);
    // With the same content, a cached version 42 is current beside a built-in 40, and 39 is not.
    return cached && cached->GetValue(kContentKey) == builtIn.GetValue(kContentKey) &&
           cached->GetValue(kVersionKey).ToLong() >= builtIn.GetValue(kVersionKey).ToLong();
}

void LocalGameData::Cache(const std::string& gameData, std::int64_t configVersion,
                          const std::string& appVersion) const {
    // Starts from the built-in version document to take over its content key, which IsCacheCurrent
    // compares later.
    AttrDic version = ReadResource(_configVersionResource);
    version.SetValue(kVersionKey, configVersion);
    // The version is written only after the data, so it never vouches for data that failed to be
    // written.
    if (Documents::TryWrite(ConfigPath(), gameData))
        Documents::TryWrite(VersionPath(appVersion), Documents::ToJson(version));
}

std::error_code LocalGameData::Report(const std::error_code& reason) const {
    // May be called on the disk's thread, but listeners hear it on the main one. By then this
    // object may be gone, which the weak pointer tells.
    MainThread::Post([this, reason, alive = std::weak_ptr(_alive)] {
        if (!alive.expired())
            PlayerWritten(reason);
    });
    return reason;
}

std::optional<AttrDic> LocalGameData::ReadPlayer() {
    FinishWriting();
    // A text still held after the wait is one whose write failed, and is newer than the file.
    return _unwritten ? Documents::FromJson(*_unwritten).AsDic() : ReadDocument(PlayerPath());
}

bool LocalGameData::WritePlayer(const AttrDic& document) {
    // Otherwise an older background write could land on top of this one.
    FinishWriting();
    _unwritten = Documents::ToJson(document);
    if (!Report(Documents::Write(PlayerPath(), *_unwritten)))
        _unwritten.reset();
    return !_unwritten;
}

bool LocalGameData::ReplacePlayer(const AttrDic& document) {
    FinishWriting();
    if (!Documents::TryWrite(PlayerPath(), Documents::ToJson(document)))
        return false;
    // Dropped only now: had the write failed, the earlier player's text would still be needed.
    _unwritten.reset();
    return true;
}

void LocalGameData::WritePlayerInBackground(const AttrDic& document) {
    _unwritten = Documents::ToJson(document);
    // Frames that run flat out would leave the disk far behind.
    auto write = [this, answer = std::make_unique<AwaitedAnswer>(), last = std::move(_writing), path = PlayerPath(),
                  text = *_unwritten]() mutable {
        // Moved into a local so that it ends with this call, however long the stored callable
        // lives.
        const auto awaited = std::move(answer);
        // Keeps the writes in order. The earlier result no longer matters, since _unwritten
        // already holds a newer text.
        if (last.valid())
            last.get();
        return Report(Documents::Write(path, text));
    };
    // _writing was moved from above, so this assignment doesn't wait for the earlier write.
    _writing = std::async(std::launch::async, std::move(write));
}

void LocalGameData::FinishWriting() {
    // get() uses up the future, so a second call does nothing. The last write waits for those
    // before it, so waiting for it is enough.
    if (_writing.valid() && !_writing.get())
        _unwritten.reset();
}

std::error_code LocalGameData::MovePlayerAside() { return Keep(&FileUtils::MoveAside); }

std::error_code LocalGameData::CopyPlayerAside() { return Keep(&FileUtils::CopyAside); }

void LocalGameData::ErasePlayer() {
    // A write still under way would create the file again after it was deleted.
    FinishWriting();
    _unwritten.reset();
    FileUtils::DeleteFile(ConfigPath());
    FileUtils::DeleteWithDamagedCopies(PlayerPath());
}

} // namespace Lexmoor
