/*
 * Handles the back key from key press to closed screen, and keeps the locks that hold screens
 * open. Update watches the key between game load and restart; BackButtonPressed then asks
 * CanCloseScreen, and either lets the top screen close itself or pops it, while the last screen
 * leads to the question about leaving. ReturnTo closes several screens at once under similar
 * rules. Locks are pairs of holder name and screen id in one list, which BackButtonLock fills and
 * empties for its holder.
 */
#include "game/ui/BackButtonManager.h"

#include "game/model/player/PlayerServices.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/extensions/ScreenSpaceOverlayViewController.h"
#include "framework/runtime/lifecycle/AppEventsExtension.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/tutorials/ITutorialManager.h"

#include "engine/audio/Audio.h"
#include "engine/base/TypeName.h"
#include "engine/ui/input/Blindfold.h"
#include "engine/ui/input/Initiative.h"
#include "engine/ui/input/Input.h"

namespace Lexmoor {

// Both pointers are null if injection never took place, and then nothing was hooked up. Otherwise
// each Remove must name the same method and object as its Add in Initialize, or the events and the
// scheduler would go on calling a destroyed manager.
BackButtonManager::~BackButtonManager() {
    if (!_appEvents || !_updateScheduler)
        return;
    _appEvents->GameWasLoaded().Remove(Bind<&BackButtonManager::OnGameWasLoaded>(this));
    _appEvents->GameWillRestart().Remove(Bind<&BackButtonManager::OnGameWillRestart>(this));
    _updateScheduler->Remove(this);
}

void BackButtonManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_tutorialManager);
    injector.Required(_updateScheduler);
    injector.Required(_appEvents);
    injector.Initializer<&BackButtonManager::Initialize>(this);
}

void BackButtonManager::Initialize() {
    _appEvents->GameWasLoaded().Add(0, Bind<&BackButtonManager::OnGameWasLoaded>(this));
    _appEvents->GameWillRestart().Add(0, Bind<&BackButtonManager::OnGameWillRestart>(this));
}

// Before the game is loaded, and from a restart until the next load, Update isn't scheduled, so
// the key does nothing.
void BackButtonManager::OnGameWasLoaded() { _updateScheduler->Add(this); }

void BackButtonManager::OnGameWillRestart() { _updateScheduler->Remove(this); }

void BackButtonManager::Update() {
    if (!Input::WentDown(Key::Escape))
        return;
    // Not read again, but held until the method ends, so it spans everything that
    // BackButtonPressed sets off.
    const auto initiative = Initiative::OfPlayer();
    BackButtonPressed();
}

void BackButtonManager::AddLock(std::string_view locker, int screenId) {
    // Keeps one entry per pair: after two calls with the same name and screen 7, a single
    // RemoveLock frees the screen.
    RemoveLock(locker, screenId);
    _locks.emplace_back(std::string(locker), screenId);
}

void BackButtonManager::RemoveLock(std::string_view locker, int screenId) {
    std::erase(_locks, Lock{std::string(locker), screenId});
}

bool BackButtonManager::IsLocked(int screenId) const {
    // Compares the id exactly. A lock on all screens is not found when asking for screen 7, so
    // callers ask about kAllScreens separately, through IsAtRest.
    return std::ranges::count(_locks, screenId, &Lock::ScreenId) > 0;
}

bool BackButtonManager::IsAtRest() const {
    // While the stack changes, its top is not the screen that the player means, and a popup may be on its way.
    return !UI::Screens().UpdatingStack() && !_tutorialManager->HasActive() && !IsLocked(kAllScreens) &&
           !EngineExtensions::ScreenSpaceOverlayViewController::IsAnyShown() &&
           !UI::Screens().HasPendingAsyncOperations() && !UI::Screens().AnyScreenTransitioning();
}

bool BackButtonManager::CanCloseScreen() const {
    const UIScreen* top = UI::Screens().TopScreen();
    // An empty stack passes this test, which is why BackButtonPressed checks the top screen again.
    return IsAtRest() && !Blindfold::IsAnyOn() && !(top && (top->IsLeaving() || IsLocked(top->InstanceId())));
}

bool BackButtonManager::ReturnTo(const Component* part) const {
    if (!part || !IsAtRest())
        return false;
    UI::IUIScreenManager& screens = UI::Screens();
    UIScreen* wanted = part->Object().GetInParents<UIScreen>();
    std::vector<UIScreen*> above = screens.ScreenStack();
    // The stack lists the top screen first. With C, B, A and a part on A, this leaves C and B, the
    // ones to close.
    above.erase(std::ranges::find(above, wanted), above.end());
    const auto mustStay = [this](const UIScreen* screen) {
        const auto* popup = screen->Get<ICloseScreen>();
        return IsLocked(screen->InstanceId()) || (popup && popup->MustBeAnswered());
    };
    // All of them are asked before the first is hidden, so a refusal leaves the stack as it was.
    if (std::ranges::any_of(above, mustStay))
        return false;
    screens.Show(wanted, true);
    for (UIScreen* screen : above)
        screens.Hide(screen, true, true);
    return true;
}

void BackButtonManager::BackButtonPressed() {
    if (!CanCloseScreen())
        return;
    const UIScreen* top = UI::Screens().TopScreen();
    if (!top)
        return;
    // MustBeAnswered isn't asked here, only in ReturnTo: the back key is the player's own doing.
    if (auto* screen = top->Get<ICloseScreen>())
        screen->CloseScreen();
    else
        DefaultCloseScreen();
}

// Needs at least one screen on the stack, as the top one is dereferenced. BackButtonPressed makes
// sure of it; other callers must do so themselves.
void BackButtonManager::DefaultCloseScreen() {
    if (UI::Screens().StackSize() == 1)
        return AskToLeaveGame();
    Audio::Play("btn_close");
    PopScreen(*UI::Screens().TopScreen());
}

void BackButtonManager::AskToLeaveGame() {
    auto* saver = FindService<IGameSaver>();
    // Saves before the popup is made, so that its text can tell the outcome. Without a saver the
    // game counts as saved.
    const bool isSaved = !saver || saver->SaveLocalGame();
    ConfirmationPopupController::SpawnPopup([isSaved](ConfirmationPopupController& popup) {
        popup
            .SetTitleAndDescription("exit_game_popup_title",
                                    isSaved ? "exit_game_popup_description" : "exit_game_popup_unsaved")
            .SetConfirmationCallback([] { AppEvents::AppEventsExtension::QuitGame(); }, "exit_game_popup_yes")
            .SetSecondActionConfirmationCallback({}, "exit_game_popup_no")
            .StressSecondButton()
            .HideCloseButton();
    });
}

void BackButtonLock::Take(const Component& holder) {
    const UIScreen* screen = holder.Object().GetInParents<UIScreen>();
    // A holder that stands on no screen locks all of them.
    Take(holder, screen ? screen->InstanceId() : BackButtonManager::kAllScreens);
}

void BackButtonLock::TakeForAllScreens(const Component& holder) { Take(holder, BackButtonManager::kAllScreens); }

void BackButtonLock::Take(const Component& holder, int screenId) {
    // One object holds one lock. Taking another without this would overwrite the old name, and its
    // lock could no longer be removed.
    Release();
    if (auto* manager = FindService<BackButtonManager>()) {
        // Other holders of this kind, as a second bomb, keep their locks when this one lets go.
        _locker = ShortTypeName(typeid(holder)) + " " + std::to_string(holder.InstanceId());
        _screenId = screenId;
        manager->AddLock(_locker, screenId);
    }
}

void BackButtonLock::Release() {
    // Empties the name first, so a second call, such as the destructor's, finds nothing to do.
    const std::string locker = std::exchange(_locker, {});
    if (locker.empty())
        return;
    if (auto* manager = FindService<BackButtonManager>())
        manager->RemoveLock(locker, _screenId);
}

} // namespace Lexmoor
