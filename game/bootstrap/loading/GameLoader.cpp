/*
 * Turns the server's document, or this device's own data, into the config and player models, and
 * the player back into a document to save or send. Load reads the config, then the player, then
 * the custom data, and it succeeds once the player has been read. From then on local saves and
 * syncs both take their document from StampedPlayer, so device and server compare the same
 * timestamps. The flags _gameWasLoaded, _isPlayerParsed and _mayWritePlayer together allow local
 * saves. Setup has to run before there can be periodic saves or a reaction to a lost session.
 */
#include "game/bootstrap/loading/GameLoader.h"

#include "game/model/config/ConfigParser.h"
#include "game/model/config/GameModel.h"
#include "game/model/player/Compensation.h"
#include "game/model/player/GameErrors.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerParser.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/model/utils/Documents.h"

#include "framework/backend/errors/ErrorExtensions.h"
#include "framework/backend/messages/Payloads.h"
#include "framework/backend/sync/ICommandQueue.h"
#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/logging/Log.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include "BR/Rpc/Cindral/errors.pb.h"

namespace Lexmoor {
namespace {

// Event priorities: the higher number is the earlier turn.
constexpr int kFirst = std::numeric_limits<int>::max();
constexpr int kLast = std::numeric_limits<int>::min();
// Used only when there is no command queue to give an interval.
constexpr int kSaveInterval = 20;

std::string AppVersion() { return Service<Hardware::IAppInfo>().Version(); }

/// The support looks into somebody's account, which is not this device's player.
bool IsForeignAccount() {
    const auto* users = FindService<Login::IUserService>();
    return users && !users->PrivilegedToken().empty();
}

AttrDic UserOf(const Attr& gameData) { return gameData.AsDic()["user"].AsDic(); }

constexpr const char* kSavedAt = "last_save_ts";
std::int64_t SavedAt(const AttrDic& document) {
    // Negative times count as 0, so the difference of two of them can't overflow.
    return std::max<std::int64_t>(document.GetValue(kSavedAt).ToLong(), 0);
}

/// Now, but never back, whatever the clock says: this device's older copy on the server must not win.
std::int64_t LaterThan(std::int64_t savedAt) {
    // With savedAt 100 and the clock at 90 this gives 101, with the clock at 500 it gives 500. The
    // inner min keeps the + 1 from overflowing when savedAt is already the largest value.
    return std::max(TimeUtils::Timestamp(), std::min(savedAt, std::numeric_limits<std::int64_t>::max() - 1) + 1);
}

void CheckSyncDiff(const AttrDic& server, const AttrDic& local) {
    // Positive when the device's document is the later one; equal times are not tracked.
    if (const std::int64_t difference = SavedAt(local) - SavedAt(server))
        Documents::Track("sync.diff",
                         Documents::Wrap("sync_diff", Documents::Wrap("timestamp_diff", AttrValue(difference))));
}

/// What the player has won, bought and chosen, with the letters that bring some of it. The rest also changes by itself:
/// on a new day, with an event's next run, while a level is open.
size_t HashOfPlay(const AttrDic& document) {
    AttrDic play;
    for (const char* key : {"name", "full_name", "avatar", "vanity", "links_info", "campaign_language",
                            "language_progression", "granted_orders", "inbox_history_data", "inbox_outbox"})
        play.Set(key, document[key]);
    // Entries are removed from a clone, here and for the resources, because the document itself is
    // still to be saved or parsed with them.
    AttrDic friends = document["friends"].Clone().AsDic();
    friends.Remove("recorded_friends"); // the account's come by themselves
    play.Set("friends", friends);
    play.Set("words_found", document["saved_level"].AsDic()["words_found"]);
    AttrDic resources = document["resources"].Clone().AsDic();
    // A change in these two alone leaves the hash as it is, so it doesn't earn the document a new
    // time.
    for (const ResourceType given : {ResourceType::SPINNING_WHEEL_TICKET, ResourceType::TIMED_NO_ADS})
        resources.Remove(LXResourcesUtils::ResourceTypeToName(given));
    play.Set("resources", resources);
    return play.Hash();
}

/// With equally many levels the later one wins: the player may have used another device since.
bool ServerWins(const AttrDic& server, const AttrDic& local) {
    CheckSyncDiff(server, local);
    const auto age = [](const AttrDic& document) {
        // Pairs compare the levels first and the time only on a tie: 12 levels saved at 100 beat
        // 11 saved at 900, but lose to 12 saved at 900. With both equal the device wins, as the
        // comparison below is strict.
        return std::pair(document.GetValue("total_levels_completed").ToInt(), SavedAt(document));
    };
    return age(server) > age(local);
}

// Only for use inside a catch block, since it reads the exception being handled.
void LogParseError() { Log::e("Exception parsing game data: " + MessageOf(std::current_exception())); }

} // namespace

void GameLoader::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_game);
    injector.Required(_gameParser);
    injector.Required(_playerParser);
    injector.OptionalList(_customDataParsers);
    injector.Required(_appEvents);
    injector.Initializer<&GameLoader::OnDependencyReady>(this);
}

void GameLoader::OnDependencyReady() {
    _local.PlayerWritten = Bind<&GameLoader::OnPlayerWritten>(this);
    // Ahead of the other handlers, since MaySave refuses every save until this one has set
    // _gameWasLoaded.
    _appEvents->GameWasLoaded().Add(kFirst, Bind<&GameLoader::OnGameWasLoaded>(this));
    _appEvents->WillGoBackground().Add(0, Bind<&GameLoader::SaveLocalGame>(this));
    _appEvents->ApplicationQuit().Add(0, Bind<&GameLoader::SaveLocalGame>(this));
    // Saved while the features still hold their state; whatever they send on their way out still has a player.
    _appEvents->GameWillRestart().Add(IGameSaver::kBeforeSaving - 1, Bind<&GameLoader::OnGameWillRestart>(this));
    // Last of all, because OnAutoSync has no document to give once this is false.
    _appEvents->GameWillRestart().Add(kLast, [this] { _isPlayerParsed = false; });
}

void GameLoader::Setup(Scheduler::IUpdateScheduler* scheduler, ServerSync::ICommandQueue* commandQueue) {
    _scheduler = scheduler;
    _commandQueue = commandQueue;
    if (_commandQueue) {
        _commandQueue->CommandResponse().Add([this](const ServerSync::Command& command, const auto&) {
            // An answered sync means that the server has the document OnAutoSync noted in _sentAt.
            // Other commands carry no such promise.
            if (dynamic_cast<const ServerSync::SyncCommand*>(&command))
                _takenAt = _sentAt;
        });
        _commandQueue->GeneralError().Add([this](const ErrorPtr& error) {
            const GRPC::PlatformError* failure = GRPC::ErrorExtensions::RpcError(error);
            // Other errors leave the session alive, so saves go on being stamped.
            if (failure && failure->has_session_lost_error())
                OnCutOff();
        });
    }
    ScheduleSave();
}

// Saves nothing itself. Clearing the flags first makes MaySave refuse and takes the loader off the
// scheduler; then the last background write is awaited before the model goes.
void GameLoader::Dispose() {
    _gameWasLoaded = _isPlayerParsed = false;
    ScheduleSave();
    _local.FinishWriting();
    _game->Dispose();
}

void GameLoader::OnGameWasLoaded() {
    _gameWasLoaded = true;
    ScheduleSave();
    if (_isPlayerParsed && _mayWritePlayer)
        CheckResourceCompensations(*_game->Player);
    // Writes the played document here and sends it at once, instead of waiting for the next
    // interval.
    if (_mustAgree && _mayWritePlayer)
        SaveGame();
}

void GameLoader::OnGameWillRestart() {
    try {
        // Must come before _gameWasLoaded is cleared, or MaySave would refuse. An exception is
        // only logged, so that the periodic save is stopped in any case.
        SaveLocalGame();
    } catch (...) {
        Log::x(std::current_exception());
    }
    _gameWasLoaded = false;
    ScheduleSave();
}

// Sets the player's time back to that of the last document the server has, and StampedPlayer then
// stops raising it. Say the server took 100 and the device has since reached 130: the player goes
// back to 100, so another device's save at 120 wins at the next load if the levels are equal. The
// exchange lets this happen once per load.
void GameLoader::OnCutOff() {
    if (_isPlayerParsed && _takenAt > 0 && !std::exchange(_isCutOff, true))
        _game->Player->LastSaveTimestamp = _takenAt;
}

// Raises the event only when saving turns from working to failing. For the results failure,
// failure, success, failure it is raised at the first and the last.
void GameLoader::OnPlayerWritten(const std::error_code& failure) {
    if (!std::exchange(_isSaveFailing, static_cast<bool>(failure)) && failure)
        Service<GameErrorEvents>().SaveFailed.Raise(failure);
}

void GameLoader::OnAccountDeleted() {
    // Cleared before erasing, so that no later save brings the document back. Under a foreign
    // account the files belong to this device's own player and stay.
    _mayWritePlayer = false;
    if (!IsForeignAccount())
        _local.ErasePlayer();
}

// Call it after each change of _gameWasLoaded, which decides between adding and removing the
// loader. Without a scheduler there is no periodic save.
void GameLoader::ScheduleSave() {
    if (_scheduler && _gameWasLoaded)
        _scheduler->Add(this, static_cast<float>(_commandQueue ? _commandQueue->SendInterval() : kSaveInterval));
    else if (_scheduler)
        _scheduler->Remove(this);
}

AttrDic GameLoader::StampedPlayer() {
    // Raised before serializing, so that listeners can still put their state into the model.
    _willSave();
    AttrDic document = _playerParser->Serialize(*_game->Player);
    const size_t hash = HashOfPlay(document);
    // The document is returned in these cases too, only with its old time; whether it is written
    // is up to the caller.
    if (hash == _savedHash || _isCutOff || !_mayWritePlayer) // a look by the support changes nothing
        return document;
    // The new time goes into the model and into the document that was already serialized, which
    // would otherwise carry the old one. The hash is kept so that the next save without a change
    // leaves the time alone.
    _game->Player->LastSaveTimestamp = LaterThan(_game->Player->LastSaveTimestamp);
    document.SetValue(kSavedAt, _game->Player->LastSaveTimestamp);
    _savedHash = hash;
    return document;
}

void GameLoader::SaveLocalGameInBackground() {
    if (MaySave())
        _local.WritePlayerInBackground(StampedPlayer());
}

// False when saving is not allowed as well as when the write fails. If it is not allowed,
// StampedPlayer isn't called and WillSave isn't raised.
bool GameLoader::SaveLocalGame() { return MaySave() && _local.WritePlayer(StampedPlayer()); }

void GameLoader::SaveGame() {
    // Doesn't ask for _mayWritePlayer: without it the local save is skipped, but the queue is
    // still sent.
    if (!_gameWasLoaded || !_isPlayerParsed)
        return;
    SaveLocalGame();
    if (_commandQueue) {
        _commandQueue->Send();
        _commandQueue->Flush();
    }
}

GRPC::AnyPtr GameLoader::OnAutoSync() {
    // Raised even when no player is loaded and nothing will be sent.
    _onGameSync();
    if (!_isPlayerParsed)
        return nullptr;
    const AttrDic document = StampedPlayer();
    // Becomes _takenAt when the sync is answered.
    _sentAt = SavedAt(document);
    return GRPC::AttrGrpcExtensions::ToAny(document);
}

Task<GameLoader::Result> GameLoader::LoadRemote(const google::protobuf::Any& data, bool forced, CancellationToken) {
    GameDataUnpackStart();
    const std::optional<std::string> text = GRPC::AnyExtensions::TryGetPayload(data);
    if (!text)
        co_return Result::ParseError;
    try {
        GameDataUnpackEnd();
        GameDataJsonToAttrStart();
        const Attr gameData = Documents::FromJson(*text);
        if (!gameData.IsDic())
            co_return Result::ParseError;
        GameDataJsonToAttrEnd();

        GameDataParseStart();
        const std::int64_t version = GetConfigVersion(gameData); // as it came, before the patches
        const Result result = Load(gameData, forced);
        // Cached only after a successful load, so data that can't be read never replaces the last
        // good copy. A foreign account's is left out, because StandInPlayers may later take this
        // device's player from the cache.
        if (result == Result::Success && !IsForeignAccount())
            _local.Cache(*text, version, AppVersion());
        GameDataParseEnd();
        co_return result;
    } catch (...) {
        LogParseError();
        co_return Result::ParseError;
    }
}

Task<GameLoader::Result> GameLoader::LoadRemote(const Json::JsonToken&, bool, CancellationToken) {
    Log::e("GameLoader.LoadRemote with a JSON token is not supported");
    co_return Result::ParseError;
}

// Empty data makes Load use the device's player, and the cached or built-in config.
Task<GameLoader::Result> GameLoader::LoadLocal(CancellationToken) { co_return Load({}, false); }

GameLoader::Result GameLoader::Load(const Attr& data, bool forceRemote) {
    // The server can also force its document from within, through the user's own "forced" value.
    forceRemote |= UserOf(data).GetValue("forced").ToBool();
    // Cleared first, so that a load that fails leaves no player to save or sync.
    _isPlayerParsed = _isCutOff = false;
    _mustAgree = forceRemote;
    // What the server sent is also what it has, until a sync is answered.
    _takenAt = SavedAt(UserOf(data));
    try {
        ParseConfigStart();
        ChooseConfigData(data);
        ParseConfigEnd(GameLoadParseResult::Success);

        ParsePlayerStart();
        ChoosePlayerData(data, forceRemote);
        // From here the load counts as a success: an exception after this line is logged, but Load
        // still returns Success. One before it, in the config too, gives ParseError.
        _isPlayerParsed = true;
        ParsePlayerEnd(GameLoadParseResult::Success);

        ParseCustomData(data);
    } catch (...) {
        LogParseError();
    }
    if (!_isPlayerParsed)
        return Result::ParseError;
    _game->Init();
    return Result::Success;
}

/// What one of them can't read costs the others nothing.
void GameLoader::ParseCustomData(const Attr& data) {
    ParseCustomDataStart();
    bool areAllRead = true;
    for (CustomDataParser* parser : _customDataParsers) {
        try {
            parser->Parse(data);
        } catch (...) {
            LogParseError();
            areAllRead = false;
        }
    }
    if (areAllRead)
        ParseCustomDataEnd(GameLoadParseResult::Success);
}

// The server's config has no fallback: if it can't be parsed, the exception ends the load. Without
// server data a current cache is tried, then the built-in config.
void GameLoader::ChooseConfigData(const Attr& data) {
    if (data.IsDic())
        ParseConfig(data);
    else if (!TryCachedConfig())
        ParseConfig(_local.BuiltIn());
}

bool GameLoader::TryCachedConfig() {
    // The cached data is not even read unless its version file fits this app.
    const auto cached = _local.IsCacheCurrent(AppVersion()) ? _local.Cached() : std::nullopt;
    if (!cached)
        return false;
    try {
        ParseConfig(*cached);
        return true;
    } catch (...) {
        LogParseError();
        return false;
    }
}

void GameLoader::ParseConfig(const Attr& data) {
    // The bundle manager is optional, and gets the data before the game parser does.
    if (auto* bundles = FindService<AssetBundleManager>())
        bundles->Init(data);
    _gameParser->Parse(data);
}

void GameLoader::ChoosePlayerData(const Attr& data, bool forceRemote) {
    _mayWritePlayer = !IsForeignAccount();
    std::optional<AttrDic> local;
    AttrDic beaten;
    bool isUnreadable = false, isPartlyDamaged = false;
    try {
        local = _mayWritePlayer ? LocalPlayer(data, forceRemote, beaten) : std::nullopt;
    } catch (...) {
        Log::e(Format("LoadLocalData gave an error: {0}", MessageOf(std::current_exception())));
        isUnreadable = true;
    }

    const AttrDic document = local          ? *local
                             : isUnreadable ? StandInPlayers(data).front()
                                            : UserOf(data.IsDic() ? data : _local.BuiltIn());
    _playerParser->Parse(document, [&] {
        isPartlyDamaged = true;
        return StandInPlayers(data);
    });
    // Taken from the model serialized again, not from `document`, since StampedPlayer compares the
    // same form.
    _savedHash = HashOfPlay(_playerParser->Serialize(*_game->Player)); // a device that is only opened isn't used
    // After the hash was taken, so anything hashed that the model inherits counts as a change and
    // gets a new time.
    _playerParser->InheritFrom(beaten);

    // Only now: had this failed, the fault would not be the document's.
    const std::error_code failure = isUnreadable               ? LocalGameData::MovePlayerAside()
                                    : local && isPartlyDamaged ? LocalGameData::CopyPlayerAside()
                                                               : std::error_code();
    if (failure) {
        // Holds until the next load. The player can be played and synced, but not written here.
        _mayWritePlayer = false; // over what may still be rescued
        OnPlayerWritten(failure);
    }
    // The device's document may be another account's, and the server forces its own only until the first sync.
    _isStored = !forceRemote || !_mayWritePlayer || _local.ReplacePlayer(UserOf(data));
}

std::optional<AttrDic> GameLoader::LocalPlayer(const Attr& data, bool forceRemote, AttrDic& beaten) {
    std::optional<AttrDic> local = _local.ReadPlayer();
    // Without a server document there is nothing to compare, and the device's stands.
    if (!local || !data.IsDic())
        return local;
    const AttrDic server = UserOf(data);
    // When forced, ServerWins isn't called, so the time difference isn't tracked either.
    const bool serverWins = forceRemote || ServerWins(server, *local);
    if (!forceRemote)
        beaten = serverWins ? *local : server;
    // What was played here after another login had ended this one bears the time of the server's document.
    if (!serverWins && SavedAt(server) == SavedAt(*local) && HashOfPlay(server) != HashOfPlay(*local))
        local->SetValue(kSavedAt, LaterThan(SavedAt(*local)));
    // Compared after the time may have been raised. If both documents bear 100 but differ in play,
    // and the device's wins, it now bears at least 101, so the two have to be brought together.
    _mustAgree |= SavedAt(server) != SavedAt(*local);
    return serverWins ? std::nullopt : local;
}

// Best first. The built-in player always closes the list, so the caller can take front().
std::vector<AttrDic> GameLoader::StandInPlayers(const Attr& data) const {
    std::vector<AttrDic> players;
    if (data.IsDic())
        players.push_back(UserOf(data));
    // The app version is not checked here: an outdated cache still knows the player better than a
    // new document does.
    if (const auto cached = _local.Cached(); cached && UserOf(*cached).Count() > 0)
        players.push_back(UserOf(*cached));
    players.push_back(UserOf(_local.BuiltIn()));
    return players;
}

} // namespace Lexmoor
