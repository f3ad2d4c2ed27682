/*
 * Settles which progress to keep when an account being linked already belongs to another player.
 * ConfirmLink gets the conflict with the other side's numbers and parks it in _pending;
 * ShowPendingLink moves it into a popup, either at once on a loaded map or later through
 * LinkingPopupInserter. The popup shows both sets of numbers and hands the choice to
 * LinkingManager::Decide, which puts up a loading blocker and answers the callback.
 * OnDecisionSettled then ends the blocker. A question leaves _pending before it is shown or
 * cancelled, so it is answered at most once.
 */
#include "game/social/signin/LinkingManager.h"

#include "game/board/screen/BoardSceneController.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/PopupBehaviours.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"

#include "BR/Rpc/Cindral/user_service.pb.h"
#include "Lexmoor/Rpc/account_merge.pb.h"

namespace Lexmoor {
namespace {

using Link = br::rpc::cindral::User::Link;
using lexmoor::rpc::AccountMerge;

} // namespace

void LinkingManager::TryLinking() {
    // The flag rises only once the config allows it, so a call made while the setting is off can
    // be repeated later. It is set before LoginLinks because ValidateLink reads it.
    if (_canLink || !Service<ConfigModel>().GetGlobal<bool>("google_play_enabled"))
        return;
    _canLink = true;
    Service<Login::ILinkingService>().LoginLinks({});
}

bool LinkingManager::ValidateLink(Login::ILink& link) { return link.Provider() == Link::FACEBOOK || _canLink; }

void LinkingManager::ConfirmLink(std::uint64_t, Login::ILink* link, Login::LinkType, const Login::LinkInfo& data,
                                 DecisionCallback callback) {
    const auto other = std::make_shared<AccountMerge::UserInfo>();
    // UnpackTo also fails when the packed message is of another type, so a wrong payload is
    // cancelled just like a missing one.
    if (!data.has_data() || !data.data().UnpackTo(other.get())) {
        Log::e("Trying to show link popup with invalid server data");
        return callback(Link::CANCEL); // later questions wait for this answer
    }
    // Stored before the screen is looked at, since ShowPendingLink takes the question from
    // _pending.
    _pending = {link, other, std::move(callback)};
    const PortraitMenuControl* menu = PortraitMenuControl::Find();
    // Away from a loaded map the question stays in _pending for LinkingPopupInserter. On a board
    // the player also gets a notice that it will come later.
    if (menu && menu->GetSagaMap().Loaded())
        ShowPendingLink({});
    else if (UI::UIScreenManagerExtension::GetStackedComponent<BoardSceneController>(&UI::Screens()))
        ConfirmationPopupController::SpawnNotice("merge.title", "merge.later");
}

/// A restart that waits for the bare map would come in between, and lose the choice.
void LinkingManager::Decide(const DecisionCallback& callback, Login::Decision decision) {
    constexpr float kLongerThanAnyCall = 120;
    // Raised before the callback runs, because the decision may settle before the blocker has been
    // created.
    _isDeciding = true;
    LoadingBlockerController::StartLoading(
        [this](LoadingBlockerController& blocker) {
            // If OnDecisionSettled came first, it found no blocker to finish, so the blocker ends
            // itself here.
            _blocker = &blocker;
            if (!_isDeciding)
                blocker.Finish();
        },
        kLongerThanAnyCall);
    callback(decision);
}

void LinkingManager::OnDecisionSettled() {
    _isDeciding = false;
    if (_blocker)
        _blocker->Finish();
}

void LinkingManager::DropQuestion(Login::ILink& link) {
    // Reaches only a question that is not on screen yet, as a shown one has already left _pending.
    // Emptying _pending before the call lets the callback bring in a new question without losing
    // it.
    if (_pending && _pending->Link == &link)
        std::exchange(_pending, std::nullopt)->Callback(Link::CANCEL);
}

void LinkingManager::OnLinkError(Login::LinkErrorType type, const ErrorPtr&) {
    if (type == Login::LinkErrorType::LinkConfirm)
        ConfirmationPopupController::SpawnNotice("connection_error_title", "connection_error_desc");
}

void LinkingManager::OnGameWillRestart() {
    // The question is dropped without an answer: its callback is not called.
    _pending.reset();
    _isDeciding = false;
}

void LinkingManager::ShowPendingLink(Callback<UIScreen&> onCreated) {
    if (!_pending)
        return Log::e("Trying to show a pending link popup but it's null");
    // The question is taken when the popup is pushed, not when it is created, so HasPendingLinking
    // turns false at once and a second call can't show it twice. The local numbers are read at
    // creation and are therefore current.
    PushPopup(AccountMergePopupController::kTemplate,
              [this, question = *std::exchange(_pending, std::nullopt), onCreated](UIScreen& screen) {
                  screen.Get<AccountMergePopupController>()->Init(
                      Service<PlayerModel>(), *question.Other,
                      [this, callback = question.Callback](Login::Decision decision) { Decide(callback, decision); });
                  onCreated(screen);
              });
}

void AccountMergeData::SetDataFromPlayer(const PlayerModel& player) {
    // Both sources must pass their numbers in the order of Show. Its parameters share one type, so
    // the compiler won't notice a swap.
    const auto owned = [&](ResourceType type) { return LXResourcesUtils::GetResource(player, type); };
    Show(player.LanguagesProgressionData.MaxLevel(), owned(ResourceType::GOLD), owned(ResourceType::TRAVEL_POINTS),
         owned(ResourceType::MULTI_PLAYER_TROPHIES), owned(ResourceType::STAR));
}

void AccountMergeData::SetDataFromLinkInfo(const AccountMerge::UserInfo& info) {
    Show(info.level(), info.gold(), info.points(), info.trophies(), info.stars());
}

void AccountMergeData::Show(std::int64_t level, std::int64_t gold, std::int64_t flowers, std::int64_t trophies,
                            std::int64_t stars) {
    _level->SetText(std::to_string(level));
    _gold->SetText(std::to_string(gold));
    _flowers->SetText(std::to_string(flowers));
    _trophies->SetText(std::to_string(trophies));
    _stars->SetText(std::to_string(stars));
}

void AccountMergeData::VisitFields(FieldVisitor& fields) {
    fields.Required("flowers", _flowers);
    fields.Required("gold", _gold);
    fields.Required("level", _level);
    fields.Required("stars", _stars);
    fields.Required("trophies", _trophies);
}

void AccountMergePopupController::OnCreate() {
    _backKey.TakeForAllScreens(*this);
    // Only a decision closes it: over any other screen it stays in front and takes the input.
    UIScreen& screen = *Get<UIScreen>();
    UI::Screens().ShownScreen().Add(Bind(this, [this, &screen](UIScreen&) {
        Object().MoveToFront();
        screen.SetInteractionsEnabled(true);
    }));
    screen.Hidden.Add(Bind(this, [this, &screen](UIScreen&) {
        if (_callback)
            UI::Screens().Show(&screen, true);
    }));
}

void AccountMergePopupController::Init(const PlayerModel& localData, const AccountMerge::UserInfo& remoteData,
                                       LinkingManager::DecisionCallback callback) {
    // Until this has run, _callback is empty and a decision only closes the popup.
    _localAccountData->SetDataFromPlayer(localData);
    _remoteAccountData->SetDataFromLinkInfo(remoteData);
    _callback = std::move(callback);
}

// KEEP stays with the progress on this device, CHANGE goes over to that of the other account.
void AccountMergePopupController::KeepLocalData() { Decide(Link::KEEP); }
void AccountMergePopupController::KeepRemoteData() { Decide(Link::CHANGE); }

void AccountMergePopupController::Decide(Login::Decision decision) {
    Audio::Play("btn_close");
    PopPopup(*this);
    // Taking the callback out before calling it keeps a second tap from answering twice.
    if (const auto callback = std::exchange(_callback, nullptr))
        callback(decision);
}

void AccountMergePopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("localAccountData", _localAccountData);
    fields.Required("remoteAccountData", _remoteAccountData);
    fields.Operation<&AccountMergePopupController::KeepLocalData>("KeepLocalData", this);
    fields.Operation<&AccountMergePopupController::KeepRemoteData>("KeepRemoteData", this);
}

bool LinkingPopupInserter::IsNotReady() { return !Service<ILinkingManager>().HasPendingLinking(); }

void LinkingPopupInserter::DisplayImpl() {
    // With nothing pending, ShowPendingLink only logs and never reports a created popup, so
    // IsNotReady has to be asked first.
    Service<LinkingManager>().ShowPendingLink(Bind<&PopupInserter::OnPopupCreated>(this));
}

} // namespace Lexmoor
