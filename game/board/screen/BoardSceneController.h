#pragma once

// The board screen. A mode opens it and says what is played; every next level is loaded on the same screen.
//
//     OpenScreen<BoardSceneController>(BoardSceneController::kTemplate, [=](BoardSceneController& board) {
//         board.Init(level, background, handlers, false);
//     });
//
// Power-ups, popups of features and the screenshot are in BoardScenePowerUps.cpp.

#include "game/board/Forward.h"
#include "game/board/level/BoardConfigData.h"
#include "game/board/screen/BoardNeighbours.h"
#include "game/contracts/Forward.h"
#include "game/contracts/engagement/GameNotificationMessageController.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/parts/RewardedVideo.h"

#include "engine/animation/Tween.h"
#include "engine/scene/RoutineGroup.h"

namespace Lexmoor {

class BoardSceneController : public Component, public ICloseScreen, public IBannerGate {
public:
    using ControllerMaker = std::function<std::unique_ptr<BaseBoardController>(HintManager&, BoardSceneController&)>;

    static constexpr const char* kTemplate = "board/BoardScreen";

    BoardSceneController();
    ~BoardSceneController() override;

    Event<> LevelStart;
    /// Once a frame.
    Event<> OnSceneUpdate;
    Event<> ExitBoardSequenceStart;
    Event<> OnExitBoard;
    /// After each use. The daily goals, whose operation has the same name, count when it is paid: `PayPowerUp`.
    Event<ResourceType> OnPowerUpUsed;
    /// A tile was picked.
    Event<> OnSelectLetterWithPowerUpActive;
    Event<> OnExternalPopupRemoved;

    // One of these comes before the screen starts. The old background shows until the level's own has faded in.
    /// A level of the saga.
    void Init(int level, std::shared_ptr<Texture> oldBackground, std::shared_ptr<EventModeHandlers> handlers,
              bool isInfiniteContent);
    /// Any other mode.
    void Init(const ControllerMaker& makeController, int level, std::shared_ptr<Texture> oldBackground,
              std::shared_ptr<EventModeHandlers> handlers);
    /// For modes with an input of their own.
    void HideWheelAndSideButtons();
    /// The landscape of the nearest board on the stack; without a board, the menu's.
    static std::shared_ptr<Texture> DefaultBackground();

    int CurrentLevel() const { return _currentLevel; }
    /// Of the campaign or its replay: an event's levels, too, have the saga's kind of board.
    bool IsSagaLevel() const;
    bool IsDailyPuzzle() const;
    /// False until the first level is loaded.
    bool HasLevel() const;
    /// A bonus game, say, is played in between.
    bool HasBoardAbove() const;
    /// The points of this board's level, while one above has the counter. Else none.
    std::int64_t* PointsKeptAbove() const;
    bool HasBoard() const { return _board != nullptr; }
    /// Not while a won level celebrates.
    bool AllowsBanners() const override;
    /// From the loading of a level until its tiles are there.
    bool IsEntering() const { return _isEntering; }
    BaseBoardController& Board() const { return *_board; }
    HintManager& Hints() const { return *_hintManager; }
    UI::UIScreen& UiScreen() const;
    TopBarView& TopBar() const;
    Lexmoor::LetterSelector& LetterSelector() const;
    Lexmoor::ComboController& ComboController() const;
    BoardBackgroundLoader& BackgroundLoader() const;
    BoardTextFeedbackController& TextFeedback() const;
    SceneObject& BoardFxContainer() const { return *_parts.BoardFxContainer; }
    /// None on a board without tutorials.
    IBoardTutorialManager* BoardTutorialManager() const { return _boardTutorialManager; }
    bool IsTutorialRunning() const;

    // From level to level. Once the board is being left, or a new level is coming in, these do nothing.
    void LoadLevel();
    void PlayNextLevel();
    void ReplayCurrentLevel();
    /// Empties the saved saga level, if it is this one.
    void DeleteSavedLevel();

    // The board is left once, and only when no popup covers it any more.
    void QuitLevel(bool playerDriven, bool fastQuit);
    void GoToNodeMap(bool unlockingWorld = false);
    /// At once.
    void Close();
    bool IsLeaving() const { return _isLeaving; }
    /// Not in the first world, where level follows level.
    bool LeadsToMap() const;
    /// The one that something from outside would end: the top screen, or below popups a level that isn't saved.
    static const BoardSceneController* InPlay();
    /// For whatever else would end the level in progress.
    static void AskToLeave(Callback<> onAgreed);
    void SetUpMapView(bool worldChange);
    void CloseScreen() override;

    // Power-ups. Without an origin, letters fly from the button.
    void HintPowerUp(SceneObject* origin = nullptr);
    void SuperHintPowerUp(SceneObject* origin = nullptr);
    /// Begins the picking of a tile, or gives it up.
    void SelectLetterPowerUp();
    bool IsPicking() const { return _isPicking; }
    void DefinitionPowerUp();
    bool HasMissingDefinitions() const;
    /// Tells of fireflies that have flown. One launch is one use, also when it is told in parts.
    void FireflyPowerUp(int amountUsed, bool isNewLaunch);
    /// While they fly, the board takes no input at all.
    void SetFirefliesPlaying(bool isPlaying);
    /// No word and no power-up, until it is called off or a level is loaded.
    void SetBombExploding(bool isExploding);
    bool IsInputHeld() const { return _areFirefliesPlaying || _isBombExploding; }
    /// The buttons around the board. They stay off while the input is held.
    void SetButtonsInteractable(bool isInteractable);

    // Popups of features come one at a time, and not over a tutorial or a solved level.
    /// `push` says whether it opens one, which it then hands to the callback.
    void TryAddExternalPopup(const std::function<bool(ScreenCallback)>& push);
    void OnPopupCreated(UI::UIScreen& popup);
    bool HasExternalPopupsShowing() const { return _externalPopups > 0; }
    /// One shows, or is on its way.
    bool IsExternalPopupDue() const;

    void OnShareScreenShoot();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnStart() override;
    void OnLateUpdate() override;

private:
    struct WidgetPlace {
        BoardPlace Place = BoardPlace::OFFER;
        Ref<SceneObject> Holder;

        void VisitFields(FieldVisitor& fields);
    };

    void LoadLevel(const std::shared_ptr<LevelModel>& level);
    void TakeOverFromBoardBelow();
    void GiveBackToBoardBelow();
    Routine ResumeMusic() const;
    void AddWidgets();
    std::vector<IBoardWidget*> Widgets() const;
    void CheckLayers() const;
    void Listen();
    BoardConfigData MakeConfig() const;
    void LoadBackground(const BoardConfigData& config);
    void DeleteSavedLevel(const LevelModel& level);
    void StartLevel();
    void StartGame();
    void PlayLevelMusic() const;
    void OnLevelIntroComplete();
    Routine ExitBoard(bool fastQuit);
    Routine LeaveWhenOnTop();
    void OnRemoved();

    void ListenToPowerUps();
    std::array<PowerUpButtonController*, 4> PowerUpButtons() const;
    bool CanUsePowerUp() const;
    void OnHintPressed() { HintPowerUp(); }
    void OnSuperHintPressed() { SuperHintPowerUp(); }
    void StartPicking(const std::vector<std::vector<Ref<Tile>>>& tiles);
    void StopPicking();
    void OnTilePicked(Tile& tile);
    void PayPowerUp(const ResourcesCost& cost, bool usedItem, ResourceType type);
    void TrackBoughtAndUsed(ResourceType type, const std::string& paidWith) const;
    void OnDefinitionsLoaded(const DictionaryQuery& query);
    void PlayDefinitionVideo();
    void OnDefinitionVideoWatched();
    void ShowDefinition();
    Routine CaptureScreen();

    BoardConfigData _parts;
    Ref<UI::UIScreen> _screen;
    Ref<BoardBackgroundLoader> _backgroundLoader;
    Ref<BoardTextFeedbackController> _textFeedback;
    Ref<IBoardTutorialManager> _boardTutorialManager;
    Ref<Image> _blockingImage;
    Ref<SceneObject> _buttonsFrontLayer;
    Ref<SceneObject> _hintLayer;
    std::shared_ptr<Template> _arrowTemplate;
    Ref<PowerUpButtonController> _hintPowerUp;
    Ref<PowerUpButtonController> _selectPowerUp;
    Ref<PowerUpButtonController> _superHintPowerUp;
    Ref<PowerUpButtonController> _definitionPowerUp;
    /// The wheel, and the buttons beside it.
    Ref<SceneObject> _hand;
    std::vector<WidgetPlace> _widgetPlaces;
    std::string _shareScreenShotPopupTemplate;

    std::shared_ptr<EventModeHandlers> _handlers;
    std::unique_ptr<HintManager> _hintManager;
    std::unique_ptr<BaseBoardController> _board;
    int _currentLevel = 0;
    int _currentLevelModelIndex = 0;
    Ref<BoardSceneController> _boardBelow; // when this one started
    std::int64_t _pointsBelow = 0;
    bool _isEntering = false;
    bool _isLeaving = false;
    bool _areFirefliesPlaying = false;
    bool _isBombExploding = false;
    bool _isPicking = false;
    bool _areButtonsOn = false;
    struct {
        Ref<SceneObject> Parent;
        Vector2 Position;
        Vector3 Scale;
    } _selectPowerUpPlace; // while it lies in front
    Tween _blockerFade;
    int _externalPopups = 0;
    bool _creatingExternalPopup = false;
    std::shared_ptr<DictionaryQuery> _definitions;
    std::string _wordToDefine;
    RewardedVideo _definitionVideo;
    std::vector<Subscription> _subscriptions;
    RoutineGroup _routines;
};

} // namespace Lexmoor
