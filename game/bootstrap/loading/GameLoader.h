#pragma once

// Turns the game data of a login, or that of this device, into the models, and saves the player from then on: at the
// command queue's interval, on the way to the background, before a restart and at the end.

#include "game/bootstrap/loading/LocalGameData.h"
#include "game/model/player/PlayerServices.h"

#include "framework/backend/messages/Forward.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/login/IAccountDeleter.h"
#include "framework/login/IGameDataLoader.h"
#include "framework/runtime/scheduler/IUpdateable.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Scheduler {
class IUpdateScheduler;
}
namespace Brindle::ServerSync {
class ICommandQueue;
}

namespace Lexmoor {

class CustomDataParser;
class GameParser;
class PlayerParser;

enum class GameLoadParseResult { Failure, Success };
ENUM_NAMES(GameLoadParseResult, Failure, Success)

class GameLoader : public Object,
                   public Login::IGameDataLoader,
                   public Login::IAccountDeletionListener,
                   public IGameSaver,
                   public IGameSyncObserver,
                   public Scheduler::IUpdateable,
                   public Dependency::IInjectable,
                   public Dependency::IDisposable {
public:
    using Result = Login::GameDataParseResult;

    explicit GameLoader(LocalGameData local) : _local(std::move(local)) {}

    void InjectMembers(Dependency::Injector& injector) override;
    /// The queue may be none.
    void Setup(Scheduler::IUpdateScheduler* scheduler, ServerSync::ICommandQueue* commandQueue);
    void Dispose() override;

    // Each is over when it returns.
    Task<Result> LoadRemote(const google::protobuf::Any& data, bool forced, CancellationToken) override;
    Task<Result> LoadRemote(const Json::JsonToken& data, bool forceRemote, CancellationToken) override;
    Task<Result> LoadLocal(CancellationToken) override;
    bool IsStored() const override { return _isStored; }

    void OnAccountDeleted() override;

    void SaveGame() override;
    bool SaveLocalGame() override;
    void SaveLocalGameInBackground() override;
    Event<>& WillSave() override { return _willSave; }
    /// The periodic save.
    void Update() override { SaveLocalGameInBackground(); }
    /// The player document for the server; none while no player is loaded.
    GRPC::AnyPtr OnAutoSync();
    Event<>& OnGameSync() override { return _onGameSync; }

    Event<> GameDataUnpackStart;
    Event<> GameDataUnpackEnd;
    Event<> GameDataJsonToAttrStart;
    Event<> GameDataJsonToAttrEnd;
    Event<> GameDataParseStart;
    Event<> GameDataParseEnd;
    Event<> ParseConfigStart;
    Event<GameLoadParseResult> ParseConfigEnd;
    Event<> ParsePlayerStart;
    Event<GameLoadParseResult> ParsePlayerEnd;
    Event<> ParseCustomDataStart;
    Event<GameLoadParseResult> ParseCustomDataEnd;

private:
    void OnDependencyReady();
    void OnGameWasLoaded();
    void OnGameWillRestart();
    void OnCutOff();
    void OnPlayerWritten(const std::error_code& failure);
    void ScheduleSave();
    bool MaySave() const { return _gameWasLoaded && _isPlayerParsed && _mayWritePlayer; }
    /// With the time of the player's last change: a device that is only left open must not look like the last one used.
    AttrDic StampedPlayer();

    /// `data` is the server's, or empty.
    Result Load(const Attr& data, bool forceRemote);
    void ParseCustomData(const Attr& data);
    void ChooseConfigData(const Attr& data);
    bool TryCachedConfig();
    void ParseConfig(const Attr& data);
    void ChoosePlayerData(const Attr& data, bool forceRemote);
    /// None when there is none, or the server's counts. `beaten` becomes the other one, unless the server forces its
    /// own: then the device's may be another player's.
    std::optional<AttrDic> LocalPlayer(const Attr& data, bool forceRemote, AttrDic& beaten);
    /// In place of a damaged document: as the server knows the player, as it knew them last, a new one.
    std::vector<AttrDic> StandInPlayers(const Attr& data) const;

    LocalGameData _local;
    GameModel* _game = nullptr;
    GameParser* _gameParser = nullptr;
    PlayerParser* _playerParser = nullptr;
    std::vector<CustomDataParser*> _customDataParsers;
    AppEvents::IAppEvents* _appEvents = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    ServerSync::ICommandQueue* _commandQueue = nullptr;
    Event<> _onGameSync;
    Event<> _willSave;

    bool _gameWasLoaded = false;
    /// Until then the model holds nothing, or the player of an earlier run.
    bool _isPlayerParsed = false;
    bool _mayWritePlayer = false;
    bool _isStored = true;
    bool _isSaveFailing = false;
    /// Device and server had different documents, and both get the one that is played as soon as the game is loaded. A
    /// server that forces its own does so until then, over all that is played offline next.
    bool _mustAgree = false;
    /// Another login has ended this one. If that device has gone on, its document is the later.
    bool _isCutOff = false;
    size_t _savedHash = 0;
    // The times of the last documents that the server was sent, and that it has.
    std::int64_t _sentAt = 0;
    std::int64_t _takenAt = 0;
};

} // namespace Lexmoor
