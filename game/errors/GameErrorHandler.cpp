/*
 * Turns errors of the framework and of saving into dialogs. Errors at the start show their dialog
 * directly and pass the answer back through `finished`. Errors during play go through three
 * SinglePopup members, which hold a dialog back until loading is over and keep a second of the
 * same kind away. The storage and save dialogs also watch each other, so that they don't lie on
 * top of one another. Storage is examined once at initialization, on each return from the
 * background and before a restart.
 */
#include "game/errors/GameErrorHandler.h"

#include "game/contracts/Session.h"
#include "game/loading/GameLoadingController.h"
#include "game/model/player/GameErrors.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/startup/GameUpdateManager.h"

#include "framework/backend/errors/ErrorExtensions.h"
#include "framework/backend/messages/ProtobufJson.h"
#include "framework/core/io/PathsManager.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/device/IStorageAnalyzer.h"
#include "framework/runtime/device/LMBreadcrumbsManager.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/startup/errors/ICustomerSupportService.h"
#include "framework/ui/screens/canvas/IUIScreenManagerHandler.h"

#include "engine/graphics/TextLayout.h"
#include "engine/scene/World.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Lexmoor {
namespace {

using Dialog = ConfirmationPopupController;

std::string Localized(const char* key, const char* standard = "") { return LocalizeTextKey(key, standard).Localize(); }

/// In words that tell the player what to do about it.
LocalizeTextKey WhyUnsaved(const std::error_code& reason) {
    using enum std::errc;
    // std::errc has no constant for a used-up disk quota, so that case is compared by its raw
    // number. For the player it amounts to a full disk.
    if (reason == no_space_on_device || reason.value() == EDQUOT)
        return LocalizeTextKey("game_errors.unsaved_full");
    // The path is escaped because it becomes part of a text with markup, where a character of its
    // own could be taken for a tag.
    if (reason == permission_denied || reason == operation_not_permitted || reason == read_only_file_system)
        return LocalizeTextKey("game_errors.unsaved_forbidden")
            .AddParamText(EscapeMarkup(PathsManager::AppPersistentDataPath()));
    return LocalizeTextKey("game_errors.unsaved_other").AddParamText(EscapeMarkup(reason.message()));
}

// Polled from the very start, so it must answer false while there is no screen manager yet. The
// top of the stack is looked at last, once there is a current screen and the stack isn't changing.
bool IsPastLoading() {
    const auto* handler = FindService<UI::IUIScreenManagerHandler>();
    if (!handler || !handler->UIScreenManager())
        return false;
    const UI::IUIScreenManager& screens = UI::Screens();
    return screens.HasCurrentScreen() && !screens.UpdatingStack() &&
           !screens.ScreenStack().back()->Get<GameLoadingController>();
}

} // namespace

void GameErrorHandler::InjectMembers(Dependency::Injector& injector) {
    GlobalErrorHandler::InjectMembers(injector);
    injector.Required(_storageAnalyzer);
    injector.Required(_appEvents);
    injector.Required(_events);
    // WatchStorage follows all three pointers without a check, so it is left to the injector as an
    // initializer instead of being called here.
    injector.Initializer<&GameErrorHandler::WatchStorage>(this);
}

// --- The start -------------------------------------------------------------------------------------------------------

void GameErrorHandler::ShowConnection(Finished finished) {
    ShowRetryPopup(ConnectionErrorTitleKey, ConnectionErrorMessageKey, false, std::move(finished));
}

void GameErrorHandler::ShowInvalidSecurityToken(Finished finished) {
    ShowRetryPopup(InvalidSecurityTokenTitleKey, InvalidSecurityTokenMessageKey, true, std::move(finished));
}

void GameErrorHandler::ShowLogin(bool showSupportButton, Finished finished) {
    ShowRetryPopup(ResponseErrorTitleKey, ResponseErrorMessageKey, showSupportButton, std::move(finished));
}

void GameErrorHandler::ShowRetryPopup(TextKey title, TextKey message, bool showSupportButton, Finished finished) {
    // Raised because the caller wants the button, even if support turns out to be unavailable and
    // the button is left out below.
    if (showSupportButton)
        Service<GameErrorEvents>().OnShowSupportButton.Raise();
    // An empty `finished` becomes a null callback, not one that wraps an empty function.
    const Callback<> retry = finished ? Callback<>(std::move(finished)) : nullptr;
    // Asking for support counts as an answer too: the retry runs first, and the FAQ opens after
    // it.
    const auto askSupport = [retry] {
        retry();
        Service<GameLoading::ICustomerSupportService>().ShowFAQ();
    };
    Dialog::SpawnPopup([=, this](Dialog& popup) mutable {
        popup.SetTitleAndDescriptionValues(title.Localize(), message.Localize())
            .SetConfirmationCallback(retry)
            .SetConfirmButtonTextValue(RetryButtonKey.Localize())
            .HideCloseButton();
        if (showSupportButton && IsCustomerSupportAvailable())
            popup.SetSecondActionConfirmationCallback(askSupport)
                .SetSecondConfirmButtonTextValue(SupportButtonKey.Localize());
    });
}

void GameErrorHandler::ShowForceUpgrade(const GameLoading::ForceUpgrade&, Finished finished) {
    // There is a single button, so the index passed to the answer tells nothing and is ignored.
    Show({.Title = Localized("alert_connection_error_title"),
          .Message = Localized("alert_connection_error_message"),
          .Buttons = {Localized("alert_ok")},
          .Signature = {}},
         [finished = std::move(finished)](int) {
             if (finished)
                 finished();
         });
}

void GameErrorHandler::ShowSuggestedUpgrade(const Login::SuggestedUpgrade& data, Answered finished) {
    Service<GameUpdateManager>().ShowSuggestedUpgrade(data, std::move(finished));
}

void GameErrorHandler::ShowLink(std::uint64_t userId, Login::ILink* link, Login::LinkType type,
                                const Login::LinkInfo& data, std::function<void(Login::Decision)> callback) {
    // Recorded before the base class takes over, so the attempt leaves a trace however the dialog
    // ends.
    Service<AdminPanel::ILMBreadcrumbsManager>().TrackEvent(Format("Try Show Account Link. Type: {0}. Data: {1}",
                                                                   br::rpc::cindral::User::Link::Type_Name(type),
                                                                   GRPC::ProtobufJson::ToDiagnosticString(data)));
    GlobalErrorHandler::ShowLink(userId, link, type, data, std::move(callback));
}

// --- While playing ---------------------------------------------------------------------------------------------------

void GameErrorHandler::SinglePopup::Show(Callback<Dialog&> setUp, std::function<bool()> mayCome) {
    // While one request waits, later ones are dropped together with their `setUp`, so the first
    // decides what is shown.
    if (_waiting.IsOver())
        _waiting = World::Current().StartRoutine(ShowWhenLoaded(std::move(setUp), std::move(mayCome)));
}

// Covers two stretches. From the push until the dialog exists, the token held by the queued
// callback is alive; after that, the dialog itself counts until it is dying. With the second test
// alone, a dialog still in the queue would go unnoticed and could be pushed twice.
bool GameErrorHandler::SinglePopup::IsThere() const { return !_pushed.expired() || (_popup && !_popup->IsDying()); }

// At a start there are neither screens nor texts yet, and at a restart they are about to go. A dialog that came before
// the map would lie in the way of what opens with it.
Routine GameErrorHandler::SinglePopup::ShowWhenLoaded(Callback<Dialog&> setUp, std::function<bool()> mayCome) {
    co_await NextFrame();
    // `mayCome` is asked only once loading is over, and again on each check until it agrees. An
    // empty one holds nothing back.
    co_await Until([&mayCome] { return IsPastLoading() && (!mayCome || mayCome()); });
    // Show doesn't look for a dialog that is already up, so it is done here, after the wait. The
    // request then ends and is not kept for later.
    if (IsThere())
        co_return;
    // Lives in the queue of screens, and so ends with a push that is dropped.
    const auto pushed = std::make_shared<char>();
    _pushed = pushed;
    Dialog::SpawnPopup([this, pushed, setUp](Dialog& popup) {
        _popup = &popup;
        // Hidden under a screen that came later, nobody would ever answer it.
        popup.Get<UIScreen>()->Hidden.Add([](UIScreen& screen) { PopPopup(screen); });
        popup.StayUntilAnswered();
        setUp(popup);
    });
}

void GameErrorHandler::ShowSync(const ErrorPtr& error) {
    _syncError.Show([this, error](Dialog& popup) {
        // Reports only the first response. Confirming reports GameRestarted, and the removal of
        // the dialog then tries to report Ignored, which the shared flag swallows. If the events
        // service is gone, nothing is raised and the flag stays as it was.
        const auto report = [error, isReported = std::make_shared<bool>()](SyncErrorResponse response) {
            auto* events = FindService<GameErrorEvents>();
            if (events && !std::exchange(*isReported, true))
                events->SyncErrorHandled.Raise(error, response);
        };
        const GRPC::PlatformError* failure = GRPC::ErrorExtensions::RpcError(error);
        // Only a platform error that carries a lost session gets the special message; an error of
        // another sort, or none, gets the general one.
        const bool isElsewhere = failure && failure->has_session_lost_error();
        popup
            .SetTitleAndDescriptionValues(SyncTitleKey.Localize(), isElsewhere
                                                                       ? Localized("game_errors.session_lost_message")
                                                                       : SyncMessageKey.Localize())
            .SetConfirmationCallback([report] {
                // Must come before the restart, which may remove the dialog and would then have
                // Ignored reported first.
                report(SyncErrorResponse::GameRestarted);
                Service<AppEvents::IRestarter>().RestartGame();
            })
            .SetConfirmButtonTextValue(SyncButtonKey.Localize());
        popup.Get<UIScreen>()->Remove.Add([report](UIScreen&) { report(SyncErrorResponse::Ignored); });
        // The session stays lost. A player who has closed this knows it; one who has only gone on will be told again.
        popup.Get<UIScreen>()->Hide.Add([](UIScreen& screen) {
            // Hide also comes when another screen covers the dialog. Only a dialog that is really
            // leaving may lead to a restart.
            if (screen.IsLeaving())
                Service<AppEvents::IRestarter>().RestartUnasked();
        });
    });
}

bool GameErrorHandler::TryShowOfflineError() {
    // With a session online nothing is shown, and false lets the caller carry on.
    if (!IsSessionOffline())
        return false;
    Dialog::SpawnNotice("offline_mode_error_popup_title", "offline_mode_error_popup_msg", "shop_error_ok");
    return true;
}

void GameErrorHandler::WatchStorage() {
    // The handlers are added before the first analysis, so that a shortage it reports straight
    // away isn't missed.
    _storageAnalyzer->LowStorage().Add(Bind<&GameErrorHandler::OnLowStorageSpace>(this));
    _events->SaveFailed.Add(Bind<&GameErrorHandler::OnSaveFailed>(this));
    AnalyzeStorage();
    _appEvents->WasOnBackground().Add(Bind<&GameErrorHandler::AnalyzeStorage>(this));
    _appEvents->GameWillRestart().Add(Bind<&GameErrorHandler::OnGameWillRestart>(this));
}

void GameErrorHandler::OnGameWillRestart() {
    // Stops only a dialog that is still waiting; one already on the screen is not closed by this.
    _syncError.Drop(); // the new login settles it
    AnalyzeStorage();
}

void GameErrorHandler::AnalyzeStorage() { _storageAnalyzer->AnalyzeNow(); }

void GameErrorHandler::OnLowStorageSpace(std::uint64_t, std::uint64_t) {
    // Looks only at a save dialog that is already there. If both are still waiting, the storage
    // dialog goes first, because the other waits for it.
    if (_saveError.IsThere())
        return; // that is the same, and worse
    _storageError.Show([](Dialog& popup) {
        popup
            .SetTitleAndDescriptionValues(Localized("game_errors.storage_title", "Storage Error"),
                                          Localized("game_errors.storage_message",
                                                    "Not enough storage space to download game files, please free "
                                                    "some space and try again."))
            .SetConfirmationCallback({});
    });
}

/// Told once, when saving begins to fail.
void GameErrorHandler::OnSaveFailed(const std::error_code& reason) {
    const auto setUp = [this, reason](Dialog& popup) {
        popup.SetTitleAndDescriptionValues(Localized("game_errors.unsaved_title"), WhyUnsaved(reason).Localize())
            .SetConfirmationCallback({});
        // Being covered is not an answer, so the same reason is put forward again through the
        // usual way, with its wait for loading and for the storage dialog.
        popup.Get<UIScreen>()->Hide.Add([this, reason](UIScreen& screen) {
            if (!screen.IsLeaving()) // another screen has come alone, and nobody has answered
                OnSaveFailed(reason);
        });
    };
    // A storage dialog that is only waiting counts as well, or it could still arrive on top of
    // this one.
    _saveError.Show(setUp, [this] { return !_storageError.IsWaiting() && !_storageError.IsThere(); });
}

} // namespace Lexmoor
