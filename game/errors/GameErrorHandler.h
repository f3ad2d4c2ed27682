#pragma once

// The framework's errors in the game's own dialogs. What the player answers is told by `GameErrorEvents`.

#include "game/Forward.h"

#include "framework/startup/errors/GlobalErrorHandler.h"

#include "engine/base/Event.h"
#include "engine/base/Routine.h"

namespace Brindle::Hardware {
class IStorageAnalyzer;
}

namespace Lexmoor {

class ConfirmationPopupController;
class GameErrorEvents;

class GameErrorHandler : public GameLoading::GlobalErrorHandler {
public:
    /// In an offline session: says that this needs the network, and is true.
    bool TryShowOfflineError();
    void OnLowStorageSpace(std::uint64_t freeBytes, std::uint64_t requiredBytes);
    void OnSaveFailed(const std::error_code& reason);

    void ShowForceUpgrade(const GameLoading::ForceUpgrade& error, Finished finished) override;
    void ShowSuggestedUpgrade(const Login::SuggestedUpgrade& data, Answered finished) override;
    void ShowConnection(Finished finished) override;
    void ShowInvalidSecurityToken(Finished finished) override;
    void ShowLogin(bool showSupportButton, Finished finished) override;
    void ShowSync(const ErrorPtr& error) override;
    void ShowLink(std::uint64_t userId, Login::ILink* link, Login::LinkType type, const Login::LinkInfo& data,
                  std::function<void(Login::Decision)> callback) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    /// A dialog of which there is one at a time, until it is gone, in whatever way. It waits while the game loads.
    class SinglePopup {
    public:
        ~SinglePopup() { Drop(); }

        /// `mayCome` can hold it back for longer.
        void Show(Callback<ConfirmationPopupController&> setUp, std::function<bool()> mayCome = {});
        bool IsThere() const;
        bool IsWaiting() const { return !_waiting.IsOver(); }
        /// One that still waits doesn't come.
        void Drop() { _waiting.Stop(); }

    private:
        Routine ShowWhenLoaded(Callback<ConfirmationPopupController&> setUp, std::function<bool()> mayCome);

        RoutineHandle _waiting;
        std::weak_ptr<void> _pushed;
        Ref<ConfirmationPopupController> _popup;
    };

    void WatchStorage();
    void OnGameWillRestart();
    void AnalyzeStorage();
    void ShowRetryPopup(TextKey title, TextKey message, bool showSupportButton, Finished finished);

    Hardware::IStorageAnalyzer* _storageAnalyzer = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    GameErrorEvents* _events = nullptr;
    SinglePopup _syncError;
    SinglePopup _storageError;
    SinglePopup _saveError;
};

} // namespace Lexmoor
