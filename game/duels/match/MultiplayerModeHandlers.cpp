/*
 * Puts together the board screen of one duel: the handlers that stand in for those of an ordinary
 * level, and the tokens on its tiles. `OpenMatchBoard` pushes the scene, whose setup builds the
 * handlers and then initialises the scene with them. The handlers share one match object, so
 * level, game manager, end popup and tracking all speak of the same duel. Building them also seeds
 * the token adder, which is why it has to come before the tokens are drawn.
 */
#include "game/duels/match/MultiplayerModeHandlers.h"

#include "game/board/level/BoardStrategies.h"
#include "game/board/level/NormalBoardController.h"
#include "game/board/screen/BoardBackgroundLoader.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/duels/end/MultiplayerEndLevelPopupController.h"
#include "game/duels/lobby/MultiplayerLobbyController.h"
#include "game/duels/match/MultiplayerOfflineController.h"
#include "game/duels/online/MultiplayerOnlineController.h"
#include "game/hud/TopBarView.h"
#include "game/map/campaign/StandardLevelMapModifier.h"
#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/tracking/Categories.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/audio/Audio.h"

namespace Lexmoor {
namespace {

/// A map's board with two players.
class MultiplayerBoardController : public NormalBoardController {
public:
    MultiplayerBoardController(MatchInfoPtr match, HintManager& hints, BoardSceneController& scene)
        : NormalBoardController(hints, scene, false), _match(std::move(match)) {
        // `MultiplayerCollectibleAdder::CanModifyTiles` knows a duel by this type; with another
        // one it would turn the board down.
        CurrentGameType = GameType::MULTIPLAYER;
    }

    void FillGameTrackingInformation(AttrDic& gameData) const override {
        gameData.SetValue("match_id", _match->MatchId);
    }
    AdsSource GetAdsSource() const override { return AdsSource::PushLevelEndMultiplayer; }

private:
    MatchInfoPtr _match;
};

class MultiplayerLevelProvider : public DefaultLevelProvider {
public:
    explicit MultiplayerLevelProvider(MatchInfoPtr match) : _match(std::move(match)) {}

    // Number and content are separate here: this is the player's own count of duels, while
    // `GetLevel` ignores the numbers it is given and hands out the match's level. Another number
    // doesn't bring other words.
    int NextLevel() const override { return Service<PlayerMultiplayerModel>().LevelId(); }
    std::shared_ptr<LevelModel> GetLevel(int, int) override { return _match->LevelModel; }

private:
    MatchInfoPtr _match;
};

class MultiplayerGameModeFactory : public IGameModeFactory {
public:
    explicit MultiplayerGameModeFactory(MatchInfoPtr match) : _match(std::move(match)) {}

    // `LevelEnd` below casts the manager to `MultiplayerGameManager` without a check, so whatever
    // is returned here has to derive from it.
    std::shared_ptr<GameModeManager> CreateGameModeManager(const LevelModel&, BaseBoardController& board) override {
        if (_match->IsBot())
            return std::make_shared<MultiplayerOfflineController>(board, _match);
        return std::make_shared<MultiplayerOnlineController>(board, _match);
    }

private:
    MatchInfoPtr _match;
};

class MultiplayerBoardModifier : public StaticBoardModifier {
public:
    using StaticBoardModifier::StaticBoardModifier;

    void UpdateLevelNumber(TopBarView& topBar, int) override { topBar.ShowLevelName("duels.duel"); }
    /// The one that the player has come from.
    void LoadBackground(BoardSceneController& scene, bool, EventModeHandlers&) override {
        // Takes the player's level on the map, not the duel number that `NextLevel` gives.
        scene.BackgroundLoader().LoadLevelBackground(Service<PlayerModel>().CurrentLevel());
        LevelBackground = scene.BackgroundLoader().LoadedTexture();
    }
};

class MultiplayerMusicHandler : public IMusicHandler {
public:
    // `MultiplayerGameManager::Abandon` calls this when the board is left, to end the duel's
    // playlist.
    void PlayMapMusic() override {
        Audio::PlayRandomSong();
        Audio::StartPlaylist("Music_Menu");
    }
    void PlayLevelMusic(const std::string&) override { Audio::StartPlaylist("Music_Multiplayer"); }
    void StopAmbianceMusic() override {}
};

class MultiplayerEndLevelPopupHandler : public EndLevelPopupHandler {
public:
    explicit MultiplayerEndLevelPopupHandler(MatchInfoPtr match) : _match(std::move(match)) {}

    bool CanPlayNextLevel(BaseBoardController&, const LevelModel&, bool) override { return false; }
    void ShowPopup(BaseBoardController& board, const BoardConfigData&, BoardResult) override {
        // The result passed in goes unused. The popup is given the match instead, where `Settle`
        // stores the result and the trophies.
        PushPopup<MultiplayerEndLevelPopupController>(
            MultiplayerEndLevelPopupController::kTemplate,
            Bind(&board, [this, &board](MultiplayerEndLevelPopupController& popup) { popup.Init(_match, board); }));
    }

private:
    MatchInfoPtr _match;
};

class MultiplayerLevelTrackingHandler : public LevelTrackingHandler {
public:
    explicit MultiplayerLevelTrackingHandler(MatchInfoPtr match)
        : LevelTrackingHandler(Tracking::CategoryMultiplayer), _match(std::move(match)) {}

    void LevelEnd(BaseBoardController& board, LevelTrackingData level, std::int64_t, std::int64_t, BoardResult result,
                  QuitReason quitReason, int) override {
        // Holds landed points only, which is why `Abandon` lands those of a settled match before
        // it tracks the end.
        const auto [player, opponent] = static_cast<MultiplayerGameManager&>(board.GameMode()).Scores();
        // Apart from a quit, the result is worked out anew from the scores: 14 to 11 is a success,
        // 11 to 14 a failure, 12 to 12 a draw.
        if (result != BoardResult::Quit)
            result = player > opponent   ? BoardResult::Success
                     : player < opponent ? BoardResult::Failure
                                         : BoardResult::Draw;
        // The two numbers passed in are replaced by the player's points and those of both players
        // together: 14 to 11 goes on as 14 and 25.
        LevelTrackingHandler::LevelEnd(board, std::move(level), player, player + opponent, result, quitReason, 0);
    }

private:
    void Describe(BaseBoardController& board, LevelTrackingData& level) const override {
        // The base goes first, so that the duel's values below are the ones that remain.
        LevelTrackingHandler::Describe(board, level);
        // Filled in whoever the opponent is, a bot or a person.
        level.BotLevel = Service<PlayerMultiplayerModel>().CurrentGame.CurrentLevel;
        level.OpponentUserId = _match->OpponentUserId();
        level.MatchId = _match->MatchId;
        level.IsFriendlyMatch = _match->IsFriendly();
        level.MatchRequestId = _match->RequestId;
    }

    MatchInfoPtr _match;
};

} // namespace

MultiplayerModeHandlers::MultiplayerModeHandlers(const MatchInfoPtr& match) {
    // `MultiplayerGameManager` books the result and the trophies itself, so the end of the level
    // has nothing left to save.
    EndLevelSaveHandler = std::make_shared<DoNothingEndLevelSaveHandler>();
    StartLevelPopupHandler = std::make_shared<EmptyStartLevelPopupHandler>();
    EndLevelPopupHandler = std::make_shared<MultiplayerEndLevelPopupHandler>(match);
    LevelProvider = std::make_shared<MultiplayerLevelProvider>(match);
    LevelRewardProvider = std::make_shared<DefaultLevelRewardProvider>();
    SaveLevelHander = std::make_shared<StandardSaveLevelHandler>(false);
    LevelTrackingHandler = std::make_shared<MultiplayerLevelTrackingHandler>(match);
    MapModifier = std::make_shared<StandardLevelMapModifier>();
    MusicHandler = std::make_shared<MultiplayerMusicHandler>();
    BoardModifier = std::make_shared<MultiplayerBoardModifier>(Service<MultiplayerModel>().PlayerColor);
    MapModelProvider = std::make_shared<StandardMapConfigProvider>(&Service<MapModel>());
    GameModeFactory = std::make_shared<MultiplayerGameModeFactory>(match);
    ContentHandler = std::make_shared<EmptyContentHandler>();
    // The adder is a service that outlives the match, so each match has to seed it anew. Otherwise
    // it would go on from the draws of the last one, and the boards of the two players would
    // differ.
    Service<MultiplayerCollectibleAdder>().SetupMatch(match->RandomSeed);
}

void OpenMatchBoard(const MatchInfoPtr& match, Callback<BoardSceneController&> onOpened) {
    // Null if no screen lies below, and the lobby is null if another screen does; the match opens
    // in either case.
    const UIScreen* below = UI::UIScreenManagerExtension::GetUIScreenUnderTop(UI::Screens()); // the popup's countdown
    if (auto* lobby = below ? below->Get<MultiplayerLobbyController>() : nullptr)
        lobby->MatchWillStart();
    // May run after this function has returned, hence the captures by value. The background is
    // fetched right here, at the call, and not when the scene is set up.
    const auto setUp = [match, onOpened,
                        background = BoardSceneController::DefaultBackground()](BoardSceneController& scene) {
        // Has to come before `Init`, which takes the level number from these handlers and passes
        // them to the scene.
        const auto handlers = std::make_shared<MultiplayerModeHandlers>(match);
        const auto makeBoard = [match](HintManager& hints, BoardSceneController& board) {
            return std::make_unique<MultiplayerBoardController>(match, hints, board);
        };
        // `NextLevel` is read before `IncrementLevel`, or the board would bear the number of the
        // duel after this one. Friendly matches leave the count alone. `onOpened` comes last, so
        // it gets a scene that is set up.
        scene.Init(makeBoard, handlers->LevelProvider->NextLevel(), background, handlers);
        if (!match->IsFriendly())
            Service<PlayerMultiplayerModel>().IncrementLevel();
        onOpened(scene);
    };
    PushAlone(BoardSceneController::kTemplate, UI::WithComponent<BoardSceneController>(setUp));
}

// --- Tokens ----------------------------------------------------------------------------------------------------------

void MultiplayerCollectibleAdder::InjectMembers(Dependency::Injector& injector) { injector.Required(_rules); }

bool MultiplayerCollectibleAdder::CanModifyTiles(const std::vector<Ref<Tile>>&, GameType gameType, const LevelModel&) {
    return gameType == GameType::MULTIPLAYER;
}

void MultiplayerCollectibleAdder::AddCollectibleSetup() {
    // With both kinds off, `TryAddCollectible` would fall back on `Mult`, so the amount has to be
    // zero in that case.
    const bool hasKinds = _rules->CollectiblesSumEnabled || _rules->CollectiblesMultEnabled;
    // The first draw after seeding; for each token follow its kind, its value and its tile. Equal
    // boards need the same draws in the same order on both sides: one that is added, dropped or
    // moved shifts all that come after it.
    _left = _rules->CollectiblesEnabled && hasKinds ? _rules->RandomCollectibleAmount(_random) : 0;
}

Tile* MultiplayerCollectibleAdder::TryAddCollectible(const std::vector<Ref<Tile>>& freeTiles) {
    using enum ExtraScoreCollectibleModel::Function;
    // Null tells the caller that the match's tokens are used up or switched off.
    if (_left <= 0)
        return nullptr;
    --_left;
    auto function = _rules->CollectiblesSumEnabled ? Sum : Mult;
    // The kind is drawn only if there is a choice, so with a single kind enabled the value is the
    // token's first draw.
    if (_rules->CollectiblesSumEnabled && _rules->CollectiblesMultEnabled)
        function = _rules->RandomCollectibleType(_random);
    // A token has to change the score, which adding 0 or multiplying by 1 would not: a drawn 1
    // stays 1 for `Sum` and becomes 2 for `Mult`.
    const int least = function == Sum ? 1 : 2;
    const int value = std::max(_rules->GetRandomCollectibleValue(function, _random), least);
    // Needs at least one free tile. The tiles must also come in the same order on both boards, or
    // the same draw would land on different ones.
    Tile* tile = _random.Pick(freeTiles).Get();
    tile->SpawnCollectible(std::make_shared<ExtraScoreCollectibleModel>(function, value));
    return tile;
}

} // namespace Lexmoor
