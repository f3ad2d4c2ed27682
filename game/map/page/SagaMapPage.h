#pragma once

// The menu's page with the map: it starts levels, plays the map's entry, and shows the popups that wait for it.

#include "game/contracts/tutorials/TutorialLimiterManager.h"
#include "game/map/list/MapInterfaces.h"
#include "game/modes/popups/PopupPool.h"

#include "framework/dependency/Service.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Engine {
class CanvasGroup;
class Texture;
} // namespace Engine

namespace Lexmoor {

class IMapWidget;
class LevelModelCollection;
class MapScrollList;
class PortraitMenuControl;
class TopBarView;
class UserAgreementPopupInserter;
struct EventModel;

class SagaMapPage : public Component, public IMapLevelLoader, public IStableForTutorialVerifierComponent {
public:
    static constexpr int PopupUserAgreementPrio = 9999999;
    static constexpr int PopupInboxPrio = 9999998;
    static constexpr int PopupOfferPrio = 9999997;
    static constexpr int PopupEventPrio = 30;
    static constexpr int PopupRatePrio = 20;
    static constexpr int PopupPiggyPrio = 15;
    static constexpr float DisappearDuration = 0.4f;

    Lexmoor::PopupPool PopupPool;
    /// The entry has ended.
    Event<> OnMapStabilized;

    /// For the campaign. False when a popup or a level takes over; else the caller shows the menu.
    bool SetupView(bool unlockingWorld, std::shared_ptr<Texture> background, bool isInfiniteContent, bool fastPlay);
    /// For an event's own levels and map. Popups that wait for it are added to the pool whenever it has stabilized.
    void SetupEventView(LevelModelCollection& levels, std::shared_ptr<EventModeHandlers> handlers,
                        const EventModel& event);
    void ReturnFromLevel(bool unlockingWorld, std::shared_ptr<Texture> background);
    /// After the levels have changed.
    void ReloadData();

    /// Beyond the campaign's last level it is one of the endless replay.
    void PushLevel(int level);
    void LoadLevel(int level) override { PushLevel(level); }
    /// Empty behind an event's last level.
    std::string NextLevelText() const;
    /// The player's next level.
    void Play();
    /// The same from anywhere: closes what lies over the menu.
    static void PlayNextLevel(Callback<> onAlreadyPlaying = {}, Callback<> onSuccess = {});
    /// Also in place of a board, or before there was a menu.
    static void ReplaceAllByNextLevel();
    /// From the title screen. The menu comes below the level.
    static void BeginWithNextLevel(std::shared_ptr<Texture> background, Callback<> onPushed);
    void OpenWordRow(std::string source);
    void LoadMultiplayerLobby();
    void LoadDailyPuzzle(bool play);

    void OnPageShown();
    void OnPageHidden();
    void Close();

    /// Nothing but the campaign's map is before the player: nothing lies over it, comes or goes, and no lesson runs.
    static bool IsAloneInFront();
    /// The same, and none of the map's own popups waits for that.
    static bool IsFreeForOthers();
    /// The map has come up at least once.
    bool Loaded() const { return _loaded; }
    bool IsStableForTutorial() const override;
    PortraitMenuControl& Menu() const;
    Lexmoor::TopBarView& TopBarView() const;
    std::shared_ptr<Texture> CurrentBackground() const;
    std::shared_ptr<Texture> CurrentBluredBackground() const;

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    int NextLevel() const;
    void InitReferences();
    void OnMenuShown();
    void PlayMusic() const;
    void StartFastPlay();
    std::shared_ptr<UserAgreementPopupInserter> MakeTermsInserter();
    void SetTravelPointsShown(bool isShown);

    Routine Enter();
    Routine UnlockWorld();
    Tween SlideButtonsIn();
    void EndEntry();
    /// On the first visit after the campaign's last level nothing shall cover what the end of the road says.
    void NoteCampaignsEnd();
    void OnAnimationFinished();
    std::vector<IMapWidget*> Widgets() const;

    void InitPopupPool();
    void AddPopupsOfFeatures();
    bool CanShowPopups() const;
    bool HasReachedPopupLimit() const;
    bool IsPopupPoolBlocked() const;
    void TryLinking();

    Ref<MapScrollList> _mapScrollList;
    Ref<CanvasGroup> _mapGroup;
    Ref<CanvasGroup> _leftTopButtons, _leftButtons, _leftBottomButtons, _rightButtons, _rightBottomButtons;
    Ref<SceneObject> _safeArea;
    // Of features.
    Ref<SceneObject> _topRow;
    Ref<SceneObject> _leftColumn;
    Ref<SceneObject> _rightColumn;
    Ref<SceneObject> _blocker;

    std::shared_ptr<EventModeHandlers> _handlers;
    bool _refreshHandlersAtLaunch = false;
    bool _isEvent = false;
    bool _initialized = false;
    bool _unlockingWorld = false;
    bool _stabilized = false;
    bool _isInSight = false; // it has entered, and at most a popup has covered it since
    int _levelSeen = 0;      // the player's next one at the last visit
    bool _hasJustEnded = false;
    bool _loaded = false;
    RoutineHandle _entry;
    Tween _fade;
    Tween _buttonsIn;
};

} // namespace Lexmoor
