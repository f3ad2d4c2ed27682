/*
 * Runs the main menu: each showing refills a pool of automatic popups, and each update drives that
 * pool and the buttons. Play leads either straight into the next level or to the map, and then
 * hides the menu. Accepting the agreement popup takes a longer way to the same end: it closes the
 * terms, waits until the menu is on top and offers a bonus game before Play.
 */
#include "game/map/main_menu/MainMenuController.h"

#include "game/contracts/adverts/IIdfaManager.h"
#include "game/contracts/events/Events.h"
#include "game/contracts/features/Features.h"
#include "game/contracts/social/Social.h"
#include "game/contracts/store/Store.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/MapNeighbours.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/UserNameUtils.h"
#include "game/modes/GameFlowHelper.h"
#include "game/modes/popups/UserAgreementPopupInserter.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/utils/RandomUtils.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"
#include "framework/ui/tutorials/ITutorialManager.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/RawImage.h"

namespace Lexmoor {
namespace {

// Does nothing if no terms are stacked, so both the agreement's callback and leaving the menu may
// call it.
void CloseTerms() {
    if (const auto* terms =
            UI::UIScreenManagerExtension::GetStackedComponent<UserAgreementTextModifier>(&UI::Screens()))
        PopPopup(*terms);
}

} // namespace

void MainMenuController::OnCreate() {
    Get<UIScreen>()->Shown.Add(Bind(this, [this](UIScreen&) { OnShown(); }));
    if (_noLoginSignal)
        _noLoginSignal->SetActive(false);
    Service<IGameStorePurchaseHandler>(); // hears of purchases from now on
    Service<IIdfaManager>().TryShowIDFAPermissionPopup(IdfaPopupPlacement::SESSION_START);
}

void MainMenuController::OnShown() {
    Audio::Play("sfx_splash");
    Audio::StartPlaylist("Music_Menu");

    const auto& player = Service<PlayerModel>();
    // This runs at every showing; without clearing, the same popups would be added again on each
    // return.
    PopupPool.Clear();
    PopupPool.Add(std::make_shared<UserAgreementPopupInserter>(
                      Bind<&MainMenuController::PlayAfterUserAgreementPopup>(this),
                      player.LanguagesProgressionData.MaxLevel() - 1, GameFlowHelper::IsFastPlayActive(player)),
                  5);
    PopupPool.Add(CreatePopupInserter(AutoPopup::SpinningWheel), 3);
    PopupPool.Add(CreatePopupInserter(AutoPopup::Linking), 6);
    PopupPool.Add(CreatePopupInserter(AutoPopup::InboxReward), 4);
    PopupPool.Update();

    // Done at the first showing only, or each return would add another handler and linking would
    // be tried several times over.
    if (!std::exchange(_loaded, true)) {
        // Automatic popups are held back during a tutorial and while anything covers the menu.
        PopupPool.BlockCondition = [this] { return Service<Tutorial::ITutorialManager>().HasActive() || !IsOnTop(); };
        PopupPool.OnNoMorePopups.Add([] { Service<ILinkingManager>().TryLinking(); });
    }
    UpdateButtonState();
}

void MainMenuController::OnUpdate() {
    PopupPool.Update();
    UpdateButtonState();
}

// While the stack is changing the answer is no, even if this screen is the top one at that moment.
bool MainMenuController::IsOnTop() const {
    return !UI::Screens().UpdatingStack() && UI::Screens().TopScreen() == Get<UIScreen>();
}

void MainMenuController::UpdateButtonState() {
    _dailyStateNotConnected->SetActive(Get<UIScreen>()->InteractionsEnabled());
    _dailyButton->SetActive(Service<IDailyPuzzle>().IsDailyPuzzleUnlocked());
}

std::shared_ptr<Texture> MainMenuController::Background() const { return _background->GetTexture(); }

void MainMenuController::Play() {
    Audio::Play("btn_main");
    auto& player = Service<PlayerModel>();
    // A player without a valid name enters as a guest under a fresh identifier, before either way
    // out of the menu is taken.
    if (!UserNameUtils::IsValidName(player.Name()))
        player.EnterAsAGuest(RandomUtils::GetUuid());

    // The screen is captured now, because after the map is pushed the current screen may no longer
    // be the menu.
    const auto leave = [current = Ref(UI::Screens().CurrentScreen())] {
        UI::Screens().Hide(current, true);
        CloseTerms();
    };
    // Here leaving is handed over as a callback, while on the way to the map it is called directly
    // once the map has been pushed.
    if (GameFlowHelper::IsFastPlayActive(player))
        return SagaMapPage::BeginWithNextLevel(Background(), leave);
    PushPopup<PortraitMenuControl>(PortraitMenuControl::kTemplate,
                                   [background = Background()](PortraitMenuControl& menu) {
                                       menu.GetSagaMap().SetupView(false, background, false, false);
                                   });
    leave();
}

void MainMenuController::PlayAfterUserAgreementPopup() {
    CloseTerms();
    StartRoutine(PlayWhenOnTop());
}

// Looks once per frame and has no time limit, so play starts only after everything above the menu
// has gone.
Routine MainMenuController::PlayWhenOnTop() {
    while (!IsOnTop())
        co_await EndOfFrame();
    TryPlayGdprBonusGame();
}

void MainMenuController::TryPlayGdprBonusGame() {
    // Without a bonus game manager play starts at once; otherwise the manager is given Play as its
    // callback.
    if (auto* bonusGames = FindService<IBonusGameFeaturePlacementFlowManager>())
        bonusGames->TryTriggerGdprBonusGame(Bind<&MainMenuController::Play>(this));
    else
        Play();
}

void MainMenuController::OpenDailyPuzzle() {
    Audio::Play("btn_main");
    PushAlone("CalendarController",
              UI::WithComponent<ICalendarScreen>(
                  [background = Background()](ICalendarScreen& calendar) { calendar.Init(background, false); }));
}

void MainMenuController::VisitFields(FieldVisitor& fields) {
    // The one field that may be missing, which is why OnCreate tests it before use.
    fields.Field("noLoginSignal", _noLoginSignal);
    fields.Required("background", _background);
    fields.Required("dailyStateNotConnected", _dailyStateNotConnected);
    fields.Required("dailyButton", _dailyButton);
    fields.Operation<&MainMenuController::Play>("Play", this);
    fields.Operation<&MainMenuController::OpenDailyPuzzle>("OpenDailyPuzzle", this);
}

} // namespace Lexmoor
