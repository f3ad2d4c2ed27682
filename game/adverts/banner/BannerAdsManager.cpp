/*
 * Keeps the banner in step with the screens. A load or a return from the background calls
 * SetupBanners, which starts listening to screen changes; a restart or a move to the background
 * calls TearDown, which hides the banner and stops listening. In between, screen changes and
 * tutorials lead to UpdateVisibility, which weighs the config, the player and the top screen and
 * calls Show or Hide. Updates from the gateway arrive in their own time, so they are checked
 * against the last wish, kept in _mustHide.
 */
#include "game/adverts/banner/BannerAdsManager.h"

#include "game/adverts/gateway/IGameVideoAdsManager.h"
#include "game/board/dictionary/DictionaryViewController.h"
#include "game/board/end/EndLevelPopupController.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/popups/BonusWordsPopupController.h"
#include "game/board/popups/ReplayLevelPayOrVideoPopupController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/Session.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/social/page/SocialCards.h"
#include "game/tutorials/popups/TutorialPopups.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/PopupBehaviours.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/ui/screens/IUIScreenManager.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"
#include "framework/ui/screens/canvas/IUIScreenManagerHandler.h"

#include "engine/base/MainThread.h"

namespace Lexmoor {
namespace {

/// The board, and the small popups that leave room for the banner.
bool MayLieUnder(const UI::UIScreen* top) {
    // A screen that isn't listed sends the banner away, so a new popup that is to keep it has to
    // be added here.
    return top && (top->Get<BoardSceneController>() || top->Get<ScoreTutorialPopupController>() ||
                   top->Get<BonusWordsPopupController>() || top->Get<DictionaryViewController>() ||
                   top->Get<EndLevelPopupController>() || top->Get<LoadingBlockerController>() ||
                   top->Get<ReplayLevelPayOrVideoPopupController>() || top->Get<ConfirmationPopupController>() ||
                   top->Get<InviteFriendsPopupController>());
}

/// Or none.
const BoardSceneController* TopBoard() {
    // Looks through the stack and not just at its top, so the board is found while a popup lies
    // over it.
    return UI::UIScreenManagerExtension::GetStackedComponent<BoardSceneController>(&UI::Screens());
}

// Related modes share a switch: SAGA_MAP_INFINITE follows the one of the saga map, and RIDOZUD the
// one of the bonus game choice. A mode without a case gets no banner.
bool IsEnabledFor(const ConfigModel& config, GameType mode) {
    switch (mode) {
    case GameType::SAGA_MAP:
    case GameType::SAGA_MAP_INFINITE:
        return config.GetBannerGlobal<bool>("banner_enabled_saga_map");
    case GameType::MULTIPLAYER:
        return config.GetBannerGlobal<bool>("banner_enabled_multiplayer");
    case GameType::DAILY_PUZZLE:
        return config.GetBannerGlobal<bool>("banner_enabled_daily_puzzle");
    case GameType::TRIVIA:
        return config.GetBannerGlobal<bool>("banner_enabled_trivia");
    case GameType::BONUS_GAME_CHOICE:
    case GameType::RIDOZUD:
        return config.GetBannerGlobal<bool>("banner_enabled_bonus_game_choice");
    case GameType::WORDROW:
        return config.GetBannerGlobal<bool>("banner_enabled_wordrow");
    default:
        return false;
    }
}

} // namespace

void BannerAdsManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_gateway);
    injector.Required(_config);
    injector.Required(_player);
    injector.Required(_appEvents);
    injector.Initializer<&BannerAdsManager::OnDependencyReady>(this);
}

void BannerAdsManager::OnDependencyReady() {
    _appEvents->GameWasLoaded().Add([this] { SetupBanners(); });
    _appEvents->WasOnBackground().Add([this] { SetupBanners(); });
    _appEvents->GameWillRestart().Add([this] { TearDown(); });
    _appEvents->WillGoBackground().Add([this] { TearDown(); });
    // On quit only the flag is cleared, without a call to the screens or the gateway. Callbacks
    // that still come see it and do nothing.
    _appEvents->ApplicationQuit().Add([this] { _isSetUp = false; });
    _gateway->OnBannerStateUpdate.Add([this](AdTypeState, AdTypeState) {
        // Posted, so that Hide doesn't call into the gateway from within the gateway's own update.
        // Capturing this doesn't keep the manager alive; the weak pointer shows whether it still
        // exists when the task runs.
        MainThread::Post([this, alive = std::weak_ptr(_alive)] {
            // A banner may have come after it was to go.
            if (!alive.expired() && _isSetUp && (_mustHide || !IsBannerActive()))
                Hide();
        });
    });
}

void BannerAdsManager::SetupBanners() {
    // The config is tested first: if it isn't ready, _isSetUp stays false and a later event can
    // try again. Once the flag is set, a further call leaves here, so the handlers aren't added
    // twice when a load and a return from the background both arrive.
    if (!_config->IsInitialized() || std::exchange(_isSetUp, true))
        return;
    UI::Screens().ShownScreen().Add(Bind<&BannerAdsManager::OnScreensChanged>(this));
    UI::Screens().RemovedScreen().Add(Bind<&BannerAdsManager::OnScreensChanged>(this));
    UpdateVisibility();
}

void BannerAdsManager::TearDown() {
    if (!_isSetUp)
        return;
    Hide();
    // From here on late gateway updates and tutorial events are ignored, as both paths test this
    // flag.
    _isSetUp = false;
    UI::Screens().ShownScreen().Remove(Bind<&BannerAdsManager::OnScreensChanged>(this));
    UI::Screens().RemovedScreen().Remove(Bind<&BannerAdsManager::OnScreensChanged>(this));
}

// Tells whether this board is due a banner, not whether one is on screen. A running tutorial isn't
// considered here; UpdateVisibility adds that test and the one for covering screens.
bool BannerAdsManager::IsBannerActive() const {
    // Initialization is tested before the first global is read. Holding any NO_ADS at all is
    // enough to rule the banner out.
    if (IsSessionOffline() || !_config->IsInitialized() || !_config->GetBannerGlobal<bool>("banner_enabled") ||
        _player->LanguagesProgressionData.MaxLevel() < _config->GetBannerGlobal<int>("banner_min_level") ||
        LXResourcesUtils::GetResource(*_player, ResourceType::NO_ADS) > 0)
        return false;
    const UI::UIScreen* top = UI::Screens().TopScreen();
    // MayLieUnder would let the end popup keep the banner; with the bottom bar switched on, this
    // takes it away.
    if (_config->GetGlobal<bool>("end_level_bottom_bar") && top && top->Get<EndLevelPopupController>())
        return false;
    const BoardSceneController* board = TopBoard();
    // The screen is asked whether it has a board before Board is used.
    return board && board->HasBoard() && IsEnabledFor(*_config, board->Board().CurrentGameType);
}

void BannerAdsManager::UpdateVisibility() {
    if (!_isSetUp || !FindService<UI::IUIScreenManagerHandler>()) // it goes with its scene
        return;
    // TopBoard can be used unchecked here only because IsBannerActive is true just when it has
    // found a board, so it has to stay first.
    if (IsBannerActive() && !TopBoard()->IsTutorialRunning() && MayLieUnder(UI::Screens().TopScreen()))
        Show();
    else
        Hide();
}

void BannerAdsManager::Show() {
    // Raised with each call, even if the banner stays as it was, and before the gateway is asked
    // for anything.
    OnBannerVisibilityChanged();
    // The wish is noted even when the gateway isn't idle. ShowBanner is then left out, and the
    // next UpdateVisibility tries again.
    _mustHide = false;
    if (_gateway->BannerState() == AdTypeState::Idle)
        _gateway->ShowBanner(AdsSource::LevelBanner);
}

void BannerAdsManager::Hide() {
    OnBannerVisibilityChanged();
    // Set even if nothing is showing now: should a banner turn up later, the gateway's update
    // finds the flag and calls Hide again.
    _mustHide = true;
    if (_gateway->BannerState() == AdTypeState::Showing)
        _gateway->HideBanner(AdsSource::LevelBanner);
}

} // namespace Lexmoor
