/*
 * Decides when to ask the player for permission to send reminders, shows the question and keeps
 * the answer. The inserter holds its turn among the automatic popups from the check until the flow
 * has finished. A yes gives the reward, saves, asks the system for permission and goes on once the
 * popup is gone. Leaving in another way postpones the question by both time and level. The
 * postponement and the reward flag are saved with the player, while the yes itself is kept in the
 * device's preferences.
 */
#include "game/engagement/reminders/GameNotificationPopup.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/SimpleResourceWidget.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

#include "engine/base/Fields.h"
#include "engine/base/Preferences.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/layout/LayoutElement.h"

namespace Lexmoor {
namespace {

/// The answer belongs to the device, not to the player.
constexpr char kAccepted[] = "accepted";

class Inserter : public PopupInserter {
protected:
    bool IsNotReady() override { return !Service<GameNotificationPopupManager>().CheckAppearNotificationPopup(); }
    void DisplayImpl() override {
        // The turn is held before anything is spawned and ends only through the callback given
        // here. Each way out of the popup therefore has to reach that callback once, or the popups
        // behind it would wait.
        HoldTurn();
        Service<GameNotificationPopupManager>().SpawnPopup(Bind<&Inserter::OnPopupCreated>(this),
                                                           Bind<&Inserter::EndTurn>(this));
    }
};

} // namespace

void GameNotificationConfirmationPopupController::Init(const ResourcePool& reward, bool displayReward,
                                                       Callback<> onAccept, Callback<> onCancel) {
    SetSprite("PopupIcons/popup_icon_notification");
    SetTitleAndDescription("tid_notifications_title", "tid_notifications_desc")
        .SetConfirmationCallback(std::move(onAccept), "tid_notifications_accept")
        .SetCancelCallback(std::move(onCancel));
    // The rewards are switched off when there is nothing to show, and the art then takes the
    // height of the picture alone as its preferred height.
    _rewards->Object().SetActive(displayReward);
    if (displayReward)
        _rewards->SetResourceViews(reward, SimpleResourceWidget::Format::Plus);
    else
        _art->SetPreferredHeight(_image->GetTransform().GetRect().height);
}

void GameNotificationConfirmationPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("art", _art);
    fields.Required("rewards", _rewards);
    ConfirmationImagePopupController::VisitFields(fields);
}

void GameNotificationPopupManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_config);
    injector.Required(_player);
    injector.Required(_services);
}

void GameNotificationPopupManager::Parse(const AttrDic& document) {
    const AttrDic data = document["game_notification"].AsDic();
    _rewarded = data.GetValue("rewarded").ToBool();
    // A saved moment may lie at most one full waiting time ahead. With the time now 1000 and a
    // wait of 500, a saved 9000 becomes 1500, while a saved 1200 stays. NextTime reads the config,
    // so `_config` must be injected before this runs.
    _timestampToAppear = std::min(data.GetValue("timestamp_to_appear").ToLong(), NextTime()); // the clock was ahead
    _levelToAppear = data.GetValue("level_to_appear").ToInt();
}

void GameNotificationPopupManager::Serialize(AttrDic& document) const {
    AttrDic data;
    data.SetValue("rewarded", _rewarded);
    data.SetValue("timestamp_to_appear", _timestampToAppear);
    data.SetValue("level_to_appear", _levelToAppear);
    document.Set("game_notification", data);
}

// All the conditions must hold together. A yes stored on the device ends the asking even if the
// system has not granted permission, and waiting long enough doesn't help while the level is still
// too low.
bool GameNotificationPopupManager::CheckAppearNotificationPopup() const {
    const int level = _player->HighestLevelNotCompleted();
    return _config->GetGlobal<bool>("notification_popup_enabled") && Preferences::GetInteger(kAccepted) != 1 &&
           _services->AuthorizationStatus() != Notifications::AuthorizationStatusType::Authorized &&
           level >= _config->GetGlobal<int>("notification_popup_first_level_appear") && level >= _levelToAppear &&
           DateUtils::NowServerTimestamp() >= _timestampToAppear;
}

void GameNotificationPopupManager::SpawnPopup(ScreenCallback onCreated, Callback<> onFlowFinish) {
    PushPopup(
        GameNotificationConfirmationPopupController::kTemplate, [this, onCreated, onFlowFinish](UIScreen& screen) {
            // Shared by the two callbacks below. A plain bool would be copied into each of them,
            // and the removal handler would never see the yes.
            const auto isAccepted = std::make_shared<bool>(false);
            const ResourcePool reward = RewardForYes();
            // The cancel callback is left empty because a no is handled when the screen is
            // removed. Handling it here as well would postpone and finish twice.
            screen.Get<GameNotificationConfirmationPopupController>()->Init(reward, !reward.IsEmpty(),
                                                                            [this, isAccepted, &screen, onFlowFinish] {
                                                                                *isAccepted = true;
                                                                                Accept(screen, onFlowFinish);
                                                                            },
                                                                            {});
            screen.Remove.Add([this, isAccepted, onFlowFinish](UIScreen&) { // by the back key, too
                // After a yes, Accept has added its own removal handler, which finishes the flow.
                // Going on here would finish it a second time and postpone a question already
                // answered.
                if (*isAccepted)
                    return;
                Cancel();
                Callback<>{onFlowFinish}();
            });
            Callback<UIScreen&>{onCreated}(screen);
        });
}

ResourcePool GameNotificationPopupManager::RewardForYes() const {
    return _rewarded ? ResourcePool() : _config->GetGlobal<ResourcePool>("notification_accept_reward");
}

void GameNotificationPopupManager::Accept(UIScreen& popup, const Callback<>& onFlowFinish) {
    // Read before `_rewarded` is set, because from then on RewardForYes returns an empty pool.
    // Both the reward and the flag are in place before the save below, so they are stored
    // together.
    const ResourcePool reward = RewardForYes();
    _rewarded = true;
    if (!reward.IsEmpty())
        LXResourcesUtils::GiveReward(*_player, reward, "notifications_accept");
    Service<IGameSaver>().SaveLocalGameInBackground(); // the device keeps the answer, and is not asked again
    Preferences::SetInteger(kAccepted, 1);
    _services->RequestPermissions();
    // What follows waits until this popup is gone. Without a reward the flow finishes at once;
    // otherwise the reward popup takes over the callback.
    popup.Remove.Add([reward, onFlowFinish](UIScreen&) {
        if (reward.IsEmpty())
            Callback<>{onFlowFinish}();
        else
            RewardInstantPopupController::SpawnPopup(
                [reward, onFlowFinish](RewardInstantPopupController& shown) { shown.Init(reward, onFlowFinish); });
    });
}

std::int64_t GameNotificationPopupManager::NextTime() const {
    return DateUtils::NowServerTimestamp() + _config->GetGlobal<std::int64_t>("notification_popup_reappear_time");
}

void GameNotificationPopupManager::Cancel() {
    // Both limits move, and both must be passed. With 3600 seconds and 5 levels configured, a no
    // at level 20 keeps the question away for an hour and until level 25, whichever comes later.
    _timestampToAppear = NextTime();
    _levelToAppear =
        _player->HighestLevelNotCompleted() + _config->GetGlobal<int>("notification_popup_reappear_levels");
    Service<IGameSaver>().SaveLocalGameInBackground();
}

// Null for the other kinds, so the caller has to expect no inserter.
std::shared_ptr<PopupInserter> GameNotificationPopups::CreateInserter(AutoPopup kind, bool) {
    return kind == AutoPopup::GameNotification ? std::make_shared<Inserter>() : nullptr;
}

} // namespace Lexmoor
