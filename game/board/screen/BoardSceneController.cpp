/*
 * Runs a board screen from its opening to its removal, loading level after level into the same
 * board controller. An `Init` must come before the screen starts: it makes the hints, the board
 * and the features' buttons, and `OnStart` then loads the first level. A level passes from the
 * mode's provider through background, board and tutorials to `StartGame`, perhaps with a bonus
 * game in between. `_isEntering` and `_isLeaving` hold off requests that come while a level loads
 * or the board goes. Boards can lie on top of each other and share one counter of points, so each
 * notes what it found there and gives it back in `OnRemoved`.
 */
#include "game/board/screen/BoardSceneController.h"

#include "game/board/collectibles/BombCollectible.h"
#include "game/board/combos/ComboController.h"
#include "game/board/hints/HintManager.h"
#include "game/board/level/BoardStrategies.h"
#include "game/board/level/NormalBoardController.h"
#include "game/board/level/TimeLeftController.h"
#include "game/board/messages/MessageSystemController.h"
#include "game/board/messages/TextFeedback.h"
#include "game/board/powerups/PowerUpButtonController.h"
#include "game/board/screen/BoardAnimations.h"
#include "game/board/screen/BoardBackgroundLoader.h"
#include "game/board/tiles/BoardGenerator.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/contracts/features/Features.h"
#include "game/cosmetics/VanityManager.h"
#include "game/cosmetics/items/CustomItems.h"
#include "game/hud/TopBarView.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/modes/EventModeHandlers.h"
#include "game/modes/GameFlowHelper.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

using Stack = UI::UIScreenManagerExtension;

// For these types `MakeConfig` replaces the tile template of the screen with "TileBasic"; other
// types keep the one set on the screen.
bool HasBasicTile(GameType type) {
    using enum GameType;
    return type == SAGA_MAP || type == SAGA_MAP_INFINITE || type == TRIVIA || type == RIDOZUD;
}

// A higher sibling index lies further in front, which means something only between children of one
// parent. With `front` at 2 and `back` at 5 the complaint is logged; nothing is reordered.
void CheckInFront(const SceneObject& front, const SceneObject& back, const char* complaint) {
    if (front.SiblingIndex() < back.SiblingIndex())
        Log::e(complaint);
}

} // namespace

// Constructor and destructor are defined here because the `unique_ptr` members need the complete
// types of the hint manager and the board to destroy them.
BoardSceneController::BoardSceneController() = default;

BoardSceneController::~BoardSceneController() = default;

// Setting up.

void BoardSceneController::OnCreate() {
    CheckLayers();
    // Hooked up at creation, so that the cleanup also runs for a screen that is removed before its
    // `Init`; `OnRemoved` allows for a missing board.
    UiScreen().Remove.Add(Bind(this, [this](UI::UIScreen&) { OnRemoved(); }));
}

// The order wanted, from back to front, is: back layer of the tiles, top bar, blocker, front layer
// of the tiles. A wrong order is logged, and the screen goes on.
void BoardSceneController::CheckLayers() const {
    const SceneObject &blocker = _blockingImage->Object(), &topBar = _parts.TopBarController->Object();
    CheckInFront(blocker, *_parts.TilesBackLayer, "BlockerLayer should be IN FRONT OF TilesBackLayer");
    CheckInFront(blocker, topBar, "BlockerLayer should be IN FRONT OF TopBar");
    CheckInFront(*_parts.TilesFrontLayer, blocker, "BlockerLayer should be BEHIND TilesFrontLayer");
    CheckInFront(topBar, *_parts.TilesBackLayer, "TopBar should be IN FRONT OF TilesBackLayer (for traveling FXs)");
}

void BoardSceneController::Init(int level, std::shared_ptr<Texture> oldBackground,
                                std::shared_ptr<EventModeHandlers> handlers, bool isInfiniteContent) {
    // Captures by value, though the other `Init` calls the maker before it returns, so nothing
    // here has to outlive the call.
    const auto makeController = [=](HintManager& hints, BoardSceneController& scene) {
        return std::make_unique<NormalBoardController>(hints, scene, isInfiniteContent);
    };
    Init(makeController, level, std::move(oldBackground), std::move(handlers));
}

// The hint manager is made first, since the maker takes a reference to it. It is also declared
// before `_board`, so the board is destroyed first and its reference stays valid until then.
void BoardSceneController::Init(const ControllerMaker& makeController, int level,
                                std::shared_ptr<Texture> oldBackground, std::shared_ptr<EventModeHandlers> handlers) {
    _currentLevel = level;
    _handlers = std::move(handlers);
    _hintManager = std::make_unique<HintManager>(*_hintPowerUp, *_selectPowerUp, *_superHintPowerUp, _arrowTemplate,
                                                 *this, *_hintLayer);
    _board = makeController(*_hintManager, *this);
    // Ends what `LoadLevel` began. Until this event, `PlayNextLevel` and `ReplayCurrentLevel`
    // return without doing anything.
    _board->EnterAnimationFinished.Add([this] { _isEntering = false; }); // before the widgets hear of it

    _backgroundLoader->SetOldBackground(oldBackground);
    _parts.ComboController->SetBoard(*_board);
    if (_boardTutorialManager)
        _boardTutorialManager->Init(*_board, *this);
    // The buttons must be instantiated before the loop below, because `Widgets` finds them by
    // searching the children of the screen.
    AddWidgets();
    for (IBoardWidget* widget : Widgets())
        widget->Init(*_board);
}

// The first holder with the source's place gets the button. A source is passed over when this
// screen has no such place, or when it returns no template for this board.
void BoardSceneController::AddWidgets() {
    for (const auto* source : FindServices<IBoardWidgetSource>())
        if (const auto place = std::ranges::find(_widgetPlaces, source->Place(), &WidgetPlace::Place);
            place != _widgetPlaces.end())
            if (const auto widget = source->BoardWidget(*_board))
                widget->Instantiate(place->Holder);
}

void BoardSceneController::HideWheelAndSideButtons() { _hand->SetActive(false); }

// Asks the board, then the menu, then the title screen. A board whose background isn't there yet
// is passed over, but a menu's answer is final, even if it is none. The result can therefore be
// null.
std::shared_ptr<Texture> BoardSceneController::DefaultBackground() {
    const auto* board = Stack::GetStackedComponent<BoardSceneController>(&UI::Screens());
    if (board && board->BackgroundLoader().CurrentBackground())
        return board->BackgroundLoader().CurrentBackground();
    if (const auto* menu = Stack::GetStackedComponent<IMenuUnderBoard>(&UI::Screens()))
        return menu->CurrentBackground();
    const auto* title = Stack::GetStackedComponent<ITitleScreen>(&UI::Screens());
    return title ? title->Background() : nullptr;
}

void BoardSceneController::OnStart() {
    if (!_board)
        throw InvalidOperationException("The board screen was opened without its Init.");
    // The interface has no scene object of its own, hence the cast to `Component`. The menu is
    // switched off while the board covers it.
    if (auto* menu = As<Component>(Stack::GetStackedComponent<IMenuUnderBoard>(&UI::Screens())))
        menu->Object().SetActive(false);
    // Noted before the first level is loaded, while the button still lies in its usual parent, so
    // that it can be put back after a picking has moved it to the front.
    const Transform& button = _selectPowerUp->GetTransform();
    _selectPowerUpPlace = {_selectPowerUp->Object().Parent(), button.AnchoredPosition(), button.LocalScale()};
    _textFeedback->Init(_board->WordValidation());
    _parts.MessageSystemController->Object().SetActive(false);
    TakeOverFromBoardBelow();
    Listen();

    const auto& saved = _board->Player().SavedLevel;
    // A level can have several models, and a saved one must be resumed with the model it was begun
    // with. If level 12 is opened and the save holds level 12 with index 2, index 2 is loaded; if
    // the save holds level 11, or this is no saga level, it is 0.
    _currentLevelModelIndex = IsSagaLevel() && saved && saved->Level == _currentLevel ? saved->LevelModelIndex : 0;
    LoadLevel();
}

/// All boards share the counter of a level's points, but not the points.
void BoardSceneController::TakeOverFromBoardBelow() {
    auto* below = Stack::GetStackedComponentUnderTop<BoardSceneController>(&UI::Screens());
    // Settling comes before the counter is read, so that whatever it changes there is part of the
    // number noted. Without a board below, the number is still noted but isn't given back.
    if (below)
        below->_board->Settle();
    _pointsBelow = _board->Player().Resources().Get(ResourceType::CURRENT_LEVEL_TRAVEL_POINTS);
    _boardBelow = below;
}

/// This one has left the stack.
void BoardSceneController::GiveBackToBoardBelow() {
    // By now this screen is off the stack, so the nearest board found is the one that takes over.
    // The trackers get that board, or null if there is none.
    const auto* top = Stack::GetStackedComponent<BoardSceneController>(&UI::Screens());
    for (auto* tracker : FindServices<IBoardDataTracker>())
        tracker->SetBoardTracker(top ? top->_board.get() : nullptr);
    if (!top || top != _boardBelow) // the next level may have opened above this one
        return;
    // If the counter stood at 40 when this board started and at 15 when it closed, the board below
    // finds 40 again.
    LXResourcesUtils::SetResource(_board->Player(), ResourceType::CURRENT_LEVEL_TRAVEL_POINTS, _pointsBelow);
    // Started in the routine group of the board below, because `OnRemoved` has just stopped this
    // one's.
    _boardBelow->_routines.Start(_boardBelow->ResumeMusic());
}

/// Whoever closed the board above may be about to close this one as well.
Routine BoardSceneController::ResumeMusic() const {
    co_await Until([] { return !UI::Screens().UpdatingStack(); });
    // A level that is still coming in gets its music from `StartGame`.
    if (!HasBoardAbove() && !_isEntering)
        PlayLevelMusic();
}

bool BoardSceneController::HasBoardAbove() const {
    const auto* top = Stack::GetStackedComponent<BoardSceneController>(&UI::Screens());
    return top && top != this && top != _boardBelow; // that one is the top when this has left the stack
}

// Looks for the board that noted this one as the board below it. The pointer leads into that
// screen's own field, so writing through it changes what will be given back; it must not be kept
// beyond the life of that screen.
std::int64_t* BoardSceneController::PointsKeptAbove() const {
    for (UI::UIScreen* screen : UI::Screens().ScreenStack())
        if (auto* scene = screen->Get<BoardSceneController>(); scene && scene->_boardBelow == this)
            return &scene->_pointsBelow;
    return nullptr;
}

void BoardSceneController::Listen() {
    // The trackers follow the newest board; `GiveBackToBoardBelow` points them back when it
    // closes.
    for (auto* tracker : FindServices<IBoardDataTracker>())
        tracker->SetBoardTracker(_board.get());
    _parts.BoardAnimator->OnLevelIntroComplete.Add(Bind<&BoardSceneController::OnLevelIntroComplete>(this));
    _subscriptions.push_back(
        Service<IInterstitialAdsManager>().OnVideoAdsStateUpdate.Subscribe([this](AdTypeState old, AdTypeState state) {
            // Only a video that was showing or about to show can have interrupted the music. A
            // change to `Idle` from any other state leaves the music as it is, and so does a board
            // above, which has its own.
            const bool isOver = old == AdTypeState::Showing || old == AdTypeState::AboutToShow; // or has failed
            if (isOver && state == AdTypeState::Idle && !HasBoardAbove())
                PlayLevelMusic();
        }));
    auto& appEvents = Service<AppEvents::IAppEvents>();
    // A word whose finger lifts later would be found in a game that was saved before, and may begin anew.
    for (auto* event : {&appEvents.WillGoBackground(), &appEvents.GameWillRestart()})
        event->Add(IGameSaver::kBeforeSaving, Bind<&Lexmoor::LetterSelector::DropSwipe>(&LetterSelector()));
    // The callback uses `this` and the board, so the subscription is kept in `_subscriptions`,
    // which `OnRemoved` clears.
    _subscriptions.push_back(Service<IGameSaver>().WillSave().Subscribe([this] { _board->Settle(); }));
    ListenToPowerUps();
}

/// Late, so that the preview shows a letter in the frame in which the wheel has taken it.
void BoardSceneController::OnLateUpdate() {
    if (!HasLevel())
        return;
    // The hints are updated first, so listeners of `OnSceneUpdate` see their state of this frame.
    _hintManager->Update();
    OnSceneUpdate();
}

// From level to level.

void BoardSceneController::LoadLevel() {
    // The provider may have no such level, for instance past the last one. Then the board leaves
    // instead of staying empty.
    if (const auto level = _handlers->LevelProvider->GetLevel(_currentLevel, _currentLevelModelIndex))
        return LoadLevel(level);
    Log::e("The board has no level " + std::to_string(_currentLevel) + " to load.");
    GoToNodeMap();
}

// Serves the first level and each later one, so it must reset what the last level left behind: an
// exploding bomb and the loaded definitions. `CurrentGameType` is read several times before
// `_board->Init`, so the controller must know its type from its making.
void BoardSceneController::LoadLevel(const std::shared_ptr<LevelModel>& level) {
    _isEntering = true;
    _isBombExploding = false;
    _definitions.reset();
    BoardConfigData config = MakeConfig();
    LoadBackground(config);
    // The very first level begins anew each time. The overload with a level is needed, because on
    // a fresh screen the board has no level yet.
    if (_board->CurrentGameType == GameType::SAGA_MAP && level->Level == LevelModel::kFirstLevelNumber)
        DeleteSavedLevel(*level);

    try {
        _board->Init(std::move(config), level, _handlers);
    } catch (const InvalidOperationException& error) {
        // With no level on the board, the failure means that the mode can't play this one, and the
        // screen leaves. From the second level on, the board still has the earlier level, so the
        // exception is passed on.
        if (HasLevel())
            throw;
        Log::e(error.what()); // no mode plays it
        return GoToNodeMap();
    }
    TopBar().BaseBoard = _board.get();
    // A duel shuts the shop and asks before the player goes home; a trivia game just asks.
    const bool isDuel = _board->CurrentGameType == GameType::MULTIPLAYER;
    TopBar().CanOpenShop = !isDuel;
    TopBar().AsksBeforeHome = isDuel || _board->CurrentGameType == GameType::TRIVIA;
    for (PowerUpButtonController* button : PowerUpButtons())
        button->ReloadView();
    if (_boardTutorialManager)
        _boardTutorialManager->OnLevelLoaded();
    _parts.TimeLeftController->OnLevelLoaded(*_board);
    _board->OnLevelLoaded();
    StartLevel();
}

BoardConfigData BoardSceneController::MakeConfig() const {
    // A copy, so that what is set for one level doesn't stay in the parts of the screen. The
    // cosmetics are read anew for each level, so a change between two levels takes effect with the
    // next.
    BoardConfigData config = _parts;
    if (HasBasicTile(_board->CurrentGameType))
        config.TileTemplate = Resources::Require<Template>("TileBasic");
    VanityManager& cosmetics = Service<VanityManager>();
    config.CustomTile = cosmetics.ActiveTile();
    config.CustomBackground = cosmetics.ActiveBackground();
    config.CustomWheel = cosmetics.ActiveWheel();
    return config;
}

// The player's own background wins over the daily puzzle's, and that over the mode's. A custom
// background without an image counts as none. In the custom case the modifier is handed the loaded
// texture too; in the last case it does the loading itself.
void BoardSceneController::LoadBackground(const BoardConfigData& config) {
    _backgroundLoader->Init(_handlers->MapModelProvider->MapModel());
    BoardModifier& modifier = *_handlers->BoardModifier;
    if (config.CustomBackground && !config.CustomBackground->Image.empty()) {
        _backgroundLoader->LoadCustomBackground(*config.CustomBackground);
        modifier.LevelBackground = _backgroundLoader->LoadedTexture();
    } else if (const auto date = _board->DailyPuzzleDate()) {
        _backgroundLoader->LoadDailyBackground(*date);
    } else {
        modifier.LoadBackground(*this, !_board->Player().SavedLevel, *_handlers);
    }
}

void BoardSceneController::StartLevel() {
    auto* bonusGames = FindService<IBonusGameFeaturePlacementFlowManager>();
    // The manager is given `StartGame` as a callback, and its answer isn't looked at. It must
    // therefore call back even when it opens no bonus game, or the level doesn't start.
    if (bonusGames && _board->CurrentGameType == GameType::SAGA_MAP && IsSagaLevel())
        bonusGames->TryTriggerStartLevelBonusGame(_currentLevel, Bind<&BoardSceneController::StartGame>(this));
    else
        StartGame();
}

void BoardSceneController::StartGame() {
    // `StartGame` can come long after the level was loaded, when the screen is already on its way
    // out.
    if (IsDying() || UiScreen().IsLeaving()) // a tapped banner closes the bonus game and the board
        return;
    _board->StartGame();
    PlayLevelMusic();
    LevelStart();
    if (auto* audioAds = FindService<IAudioAdsManager>())
        audioAds->OnLevelStart(*this);
}

void BoardSceneController::PlayLevelMusic() const {
    if (_handlers->MusicHandler)
        _handlers->MusicHandler->PlayLevelMusic(_handlers->BoardModifier->AmbianceMusic());
    // Comes second, so that on a board with a bomb its playlist takes over from the level's. It
    // plays even when the mode has no music handler.
    if (TileBoardHelper::FirstWithCollectible(*_board, CollectibleType::BOMB))
        Audio::StartPlaylist(BombCollectible::kPlaylist);
}

void BoardSceneController::OnLevelIntroComplete() {
    // The intro can finish while the board is being left; tutorials and popups must not open then.
    if (_isLeaving)
        return;
    if (_boardTutorialManager)
        _boardTutorialManager->OnLevelIntroCompleted(_board->Level());
    _handlers->StartLevelPopupHandler->OnLevelStart(*this);
    for (IBoardWidget* widget : Widgets())
        widget->OnLevelIntroCompleted();
    // Told last, after tutorial, start popup and buttons have had their turn.
    _board->SetIntroAnimationsEnded();
}

void BoardSceneController::PlayNextLevel() {
    if (_isLeaving || _isEntering)
        return;
    // Asked for once: a provider may count by it.
    const auto next = IsDailyPuzzle() ? nullptr : _handlers->LevelProvider->GetLevel(_currentLevel + 1, 0);
    // The level number is raised only once the next level is known to exist. From level 7 the
    // provider is asked for 8 with index 0; if it has none, `_currentLevel` stays at 7 and the
    // board leaves. A daily puzzle has no next level.
    if (!next)
        return GoToNodeMap();
    ++_currentLevel;
    _currentLevelModelIndex = 0;
    LoadLevel(next);
}

void BoardSceneController::ReplayCurrentLevel() {
    if (_isLeaving || _isEntering)
        return;
    if (IsDailyPuzzle())
        return GoToNodeMap();
    // The provider picks the model for the next try from the one just played. The save is deleted
    // before loading, so that the old attempt isn't carried on.
    _currentLevelModelIndex = _handlers->LevelProvider->GetNextModelIndexToPlay(_currentLevel, _currentLevelModelIndex);
    DeleteSavedLevel();
    LoadLevel();
}

void BoardSceneController::DeleteSavedLevel() { DeleteSavedLevel(_board->Level()); }

void BoardSceneController::DeleteSavedLevel(const LevelModel& level) {
    PlayerModel& player = _board->Player();
    // A save of another level is kept: replaying level 5 leaves a save of level 6 alone.
    if (IsSagaLevel() && player.SavedLevel && player.SavedLevel->Level == level.Level)
        player.DeleteSavedSagaLevelProgress();
}

// Leaving.

void BoardSceneController::CloseScreen() {
    // The steps are tried in order, and the first that fits ends the call. A finished level or a
    // tutorial swallows the request, and during a picking it merely calls the picking off, so a
    // second request is needed to leave.
    if (_board->Result() != BoardResult::None || IsTutorialRunning())
        return;
    if (_isPicking)
        return SelectLetterPowerUp();
    const auto isShown = [](const Button& button) { return button.Object().IsActive(); };
    // Where neither button is shown, the board offers no way out, and this path must not open one.
    if (!isShown(TopBar().BackButton()) && !isShown(TopBar().HomeButton()))
        return;
    if (LeadsToMap())
        QuitLevel(true, false);
    else
        BackButtonManager::AskToLeaveGame();
}

bool BoardSceneController::LeadsToMap() const {
    // Levels outside the saga lead to a map in any case; for the saga it depends on the player.
    return !IsSagaLevel() || !GameFlowHelper::IsSagaMapDisabled(_board->Player());
}

void BoardSceneController::QuitLevel(bool playerDriven, bool fastQuit) {
    if (_isLeaving)
        return;
    _board->QuitLevel(playerDriven, Bind(this, [this, fastQuit] {
                          // Checked again, because the board may call back later, and another way
                          // out may have been taken since. Setting the flag in the same step lets
                          // one callback through.
                          if (std::exchange(_isLeaving, true))
                              return;
                          // Gives up a picking in progress before the exit begins.
                          StopPicking();
                          for (IBoardWidget* widget : Widgets())
                              widget->OnQuitLevel();
                          UiScreen().SetLeaving(true);
                          _routines.Start(ExitBoard(fastQuit));
                      }));
}

// A fast quit skips both waits for animations, but the top bar is still told, and the screen still
// waits until it is on top.
Routine BoardSceneController::ExitBoard(bool fastQuit) {
    ExitBoardSequenceStart();
    if (!fastQuit)
        co_await _board->Animations().WaitForBoardAnimations();
    TopBar().OnDisappear();
    if (!fastQuit)
        co_await _board->Animations().DisappearAnimationSequence(0.2f, 0);
    co_await LeaveWhenOnTop();
}

// Leaves without the exit animations and without `ExitBoardSequenceStart`. Listeners that must
// hear of this way out need `OnExitBoard`.
void BoardSceneController::GoToNodeMap(bool unlockingWorld) {
    if (_isLeaving)
        return;
    Audio::Play("btn_close");
    SetUpMapView(unlockingWorld);
    _isLeaving = true;
    UiScreen().SetLeaving(true);
    _routines.Start(LeaveWhenOnTop());
}

Routine BoardSceneController::LeaveWhenOnTop() {
    // Waits one frame at least, then until no popup lies above and the stack is at rest. A popup
    // that stays open holds the board back for as long.
    do
        co_await NextFrame();
    while (UI::Screens().TopScreen() != &UiScreen() || UI::Screens().UpdatingStack());
    PopScreen(*this);
    OnExitBoard();
}

void BoardSceneController::Close() {
    // Doesn't wait for popups and raises neither `ExitBoardSequenceStart` nor `OnExitBoard`. If
    // the board is already being left, the exit under way goes on unchanged.
    if (!std::exchange(_isLeaving, true))
        PopScreen(*this);
}

const BoardSceneController* BoardSceneController::InPlay() {
    const BoardSceneController* onTop = nullptr;
    for (const UI::UIScreen* screen : UI::Screens().ScreenStack()) {
        const auto* scene = screen->Get<BoardSceneController>();
        if (!scene)
            continue;
        // Tiles without saved data mean progress that would be lost, so such a board counts even
        // under a popup. A saved board counts just as the top screen: with a popup over it the
        // result is null.
        if (!scene->Board().TileList.empty() && !scene->Board().SavedLevelData())
            return scene;
        if (screen == UI::Screens().TopScreen())
            onTop = scene;
    }
    return onTop;
}

void BoardSceneController::AskToLeave(Callback<> onAgreed) {
    // Asked before the popup is spawned. Afterwards the popup would be the top screen, a saved
    // board would no longer be found, and the text would speak of lost progress.
    const BoardSceneController* scene = InPlay();
    const bool isKept = scene && scene->Board().SavedLevelData();
    ConfirmationPopupController::SpawnPopup([onAgreed, isKept](ConfirmationPopupController& popup) {
        popup
            .SetTitleAndDescription("tid_leaving_puzzle_title",
                                    isKept ? "tid_leaving_puzzle_desc" : "tid_leaving_puzzle_lost_desc")
            .SetConfirmationCallback(onAgreed)
            .SetSecondActionConfirmationCallback({});
    });
}

void BoardSceneController::SetUpMapView(bool worldChange) {
    // None below a puzzle that was opened from the title screen.
    if (auto* menu = Stack::GetStackedComponentUnderTop<IMenuUnderBoard>(&UI::Screens()))
        menu->SetUpMapView(worldChange, _backgroundLoader->OldBackground());
}

void BoardSceneController::OnRemoved() {
    // Routines and subscriptions end first, so that none of them acts on the board while it is
    // closed below.
    _routines.StopAll();
    _subscriptions.clear();
    if (!_board)
        return;

    if (_handlers->MusicHandler)
        _handlers->MusicHandler->StopAmbianceMusic();
    // Closed before `GiveBackToBoardBelow` restores the counter, so that whatever closing does to
    // the points can't touch those of the board below.
    _board->Close();
    // Whoever else removes the board has put on top what shall stay, such as the loader of another language.
    if (_isLeaving && _board->CurrentGameType == GameType::SAGA_MAP &&
        GameFlowHelper::IsSagaMapDisabled(_board->Player()) &&
        Stack::GetStackedComponent<IMenuUnderBoard>(&UI::Screens()))
        Stack::HideTopUntil<IMenuUnderBoard>(UI::Screens());

    GiveBackToBoardBelow();
    // Not every screen that leads to a level chooses its own music afterwards.
    const std::string music = Audio::CurrentPlaylist();
    // The menu's music starts only if the board left by its own ways, no other board is on the
    // stack, and a level's playlist is still the current one. Music that another screen has chosen
    // meanwhile is kept.
    if (_isLeaving && !Stack::GetStackedComponent<BoardSceneController>(&UI::Screens()) &&
        (music == "Music_Level" || music == BombCollectible::kPlaylist))
        Audio::StartPlaylist("Music_Menu");
    _definitionVideo.Forget();
}

// The screen's parts.

bool BoardSceneController::AllowsBanners() const { return _board && !_board->WinAnimationPlaying(); }

bool BoardSceneController::HasLevel() const { return _board && _board->SharedLevel(); }

bool BoardSceneController::IsDailyPuzzle() const { return _board->CurrentGameType == GameType::DAILY_PUZZLE; }

// The type alone isn't enough, so the save handler has to agree. The answer decides about resuming
// and deleting a save, the bonus game before a level and whether leaving leads to the map.
bool BoardSceneController::IsSagaLevel() const {
    return _handlers->SaveLevelHander->CanSaveLoadLevel() &&
           (_board->CurrentGameType == GameType::SAGA_MAP || _board->CurrentGameType == GameType::SAGA_MAP_INFINITE);
}

bool BoardSceneController::IsTutorialRunning() const {
    return _boardTutorialManager && _boardTutorialManager->IsTutorialRunning();
}

// Searched anew at each call, so no list has to be kept in step with the children. Inactive ones
// are included, because a button with nothing to offer switches itself off and must still hear of
// the level.
std::vector<IBoardWidget*> BoardSceneController::Widgets() const {
    return Object().GetAllInChildren<IBoardWidget>(Search::WithInactive);
}

UI::UIScreen& BoardSceneController::UiScreen() const { return *_screen; }

TopBarView& BoardSceneController::TopBar() const { return _parts.TopBarController->TopBarView(); }

LetterSelector& BoardSceneController::LetterSelector() const { return *_parts.LetterSelector; }

ComboController& BoardSceneController::ComboController() const { return *_parts.ComboController; }

BoardBackgroundLoader& BoardSceneController::BackgroundLoader() const { return *_backgroundLoader; }

BoardTextFeedbackController& BoardSceneController::TextFeedback() const { return *_textFeedback; }

void BoardSceneController::WidgetPlace::VisitFields(FieldVisitor& fields) {
    fields.Required("place", Place);
    fields.Required("holder", Holder);
}

void BoardSceneController::VisitFields(FieldVisitor& fields) {
    _parts.VisitFields(fields);
    fields.Required("screen", _screen);
    fields.Required("backgroundLoader", _backgroundLoader);
    fields.Required("textFeedback", _textFeedback);
    // The one field here that may be missing, which is why each use of the tutorial manager checks
    // for null.
    fields.Field("tutorials", _boardTutorialManager);
    fields.Required("blockingImage", _blockingImage);
    fields.Required("buttonsFrontLayer", _buttonsFrontLayer);
    fields.Required("hintLayer", _hintLayer);
    fields.Required("hintArrow", _arrowTemplate);
    fields.Required("hintPowerUp", _hintPowerUp);
    fields.Required("selectPowerUp", _selectPowerUp);
    fields.Required("superHintPowerUp", _superHintPowerUp);
    fields.Required("definitionPowerUp", _definitionPowerUp);
    fields.Required("hand", _hand);
    fields.Required("widgetPlaces", _widgetPlaces);
    fields.Required("sharePopup", _shareScreenShotPopupTemplate);

    // The two hint operations go through wrappers without parameters: a pointer to `HintPowerUp`
    // or `SuperHintPowerUp` would still demand the origin, since default arguments aren't part of
    // a function's type.
    fields.Operation<&BoardSceneController::OnHintPressed>("HintPowerUp", this);
    fields.Operation<&BoardSceneController::OnSuperHintPressed>("SuperHintPowerUp", this);
    fields.Operation<&BoardSceneController::SelectLetterPowerUp>("SelectLetterPowerUp", this);
    fields.Operation<&BoardSceneController::DefinitionPowerUp>("DefinitionPowerUp", this);
    fields.Operation<&BoardSceneController::OnShareScreenShoot>("OnShareScreenShoot", this);
}

} // namespace Lexmoor
