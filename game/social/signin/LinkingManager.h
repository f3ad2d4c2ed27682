#pragma once

// When the player's accounts may log in by themselves, and which progress to keep when one of them is another player's.

#include "game/contracts/social/Social.h"
#include "game/modes/popups/PopupPool.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/Forward.h"

#include "framework/login/ILinkingHandler.h"
#include "framework/login/ILinkingService.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"

#include "engine/scene/Component.h"

namespace lexmoor::rpc {
class AccountMerge_UserInfo;
}

namespace Lexmoor {

class LoadingBlockerController;
class PlayerModel;

class LinkingManager : public Object,
                       public ILinkingManager,
                       public Login::ILinkingHandler,
                       public Login::ILinkingRule,
                       public Login::ILinkingErrorListener,
                       public AppEvents::IGameWillRestartListener {
public:
    using DecisionCallback = std::function<void(Login::Decision)>;

    /// Once in the life of the program, when the first popups are over.
    void TryLinking() override;
    bool HasPendingLinking() const override { return _pending.has_value(); }
    /// Opens the popup that asks.
    void ShowPendingLink(Callback<UIScreen&> onCreated);

    /// The player's choice may open the dialog at any time; other accounts wait for `TryLinking`.
    bool ValidateLink(Login::ILink& link) override;
    /// Asks on the map, at once or as soon as the player is there.
    void ConfirmLink(std::uint64_t userId, Login::ILink* link, Login::LinkType type, const Login::LinkInfo& data,
                     DecisionCallback callback) override;
    void OnDecisionSettled() override;
    void DropQuestion(Login::ILink& link) override;
    /// A decision that didn't reach the server is asked for again at a later start.
    void OnLinkError(Login::LinkErrorType type, const ErrorPtr& error) override;

    int GameWillRestartPriority() const override { return 0; }
    void OnGameWillRestart() override;

private:
    struct Question {
        Login::ILink* Link;
        std::shared_ptr<lexmoor::rpc::AccountMerge_UserInfo> Other;
        DecisionCallback Callback;
    };

    void Decide(const DecisionCallback& callback, Login::Decision decision);

    bool _canLink = false;
    std::optional<Question> _pending;
    bool _isDeciding = false;
    Ref<LoadingBlockerController> _blocker;
};

/// A player's progress in five numbers.
class AccountMergeData : public Component {
public:
    void SetDataFromPlayer(const PlayerModel& player);
    void SetDataFromLinkInfo(const lexmoor::rpc::AccountMerge_UserInfo& info);

    void VisitFields(FieldVisitor& fields) override;

private:
    void Show(std::int64_t level, std::int64_t gold, std::int64_t flowers, std::int64_t trophies, std::int64_t stars);

    Ref<Text> _flowers;
    Ref<Text> _gold;
    Ref<Text> _level;
    Ref<Text> _stars;
    Ref<Text> _trophies;
};

/// Only a decision closes it.
class AccountMergePopupController : public Component {
public:
    static constexpr const char* kTemplate = "AccountMergePopup";

    void Init(const PlayerModel& localData, const lexmoor::rpc::AccountMerge_UserInfo& remoteData,
              LinkingManager::DecisionCallback callback);
    void KeepLocalData();
    void KeepRemoteData();

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Decide(Login::Decision decision);

    Ref<AccountMergeData> _localAccountData;
    Ref<AccountMergeData> _remoteAccountData;
    LinkingManager::DecisionCallback _callback;
    BackButtonLock _backKey;
};

class LinkingPopupInserter : public PopupInserter {
protected:
    void DisplayImpl() override;
    bool IsDone() override { return false; } // there may be another one
    bool IsNotReady() override;
};

} // namespace Lexmoor
