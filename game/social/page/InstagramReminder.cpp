/*
 * Reminds the player of the Instagram page with a timed popup. The inserter gathers its conditions
 * from config and player data, and DisplayImpl notes the time and pushes the popup. A press on the
 * popup's button sets InstagramLinkPressed in PlayerModel, which a later inserter reads to switch
 * itself off.
 */
#include "game/social/page/InstagramReminder.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/social/page/SocialScreenManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "platform/OpenUrl.h"

namespace Lexmoor {

void InstagramReminderPopupController::OnInstaButtonClick() {
    Audio::Play("btn_main");
    // The same flag is set by the community card, so a visit from either place counts.
    Service<PlayerModel>().InstagramLinkPressed = true;
    Close();
    OpenUrl(Service<SocialScreenModel>().InstagramUrl);
}

void InstagramReminderPopupController::VisitFields(FieldVisitor& fields) {
    InOutAnimatedPopupController::VisitFields(fields);
    fields.Operation<&InstagramReminderPopupController::OnInstaButtonClick>("OnInstaButtonClick", this);
}

// The first argument is worked out at construction: the reminder must be enabled, the link not yet
// pressed and the address not empty. Level and cooldown are handed to the base as separate limits.
InstagramReminderPopupInserter::InstagramReminderPopupInserter()
    : TimedPopupInserter(Service<ConfigModel>().GetGlobal<bool>("instagram_reminder_enabled") &&
                             !Service<PlayerModel>().InstagramLinkPressed &&
                             !Service<SocialScreenModel>().InstagramUrl.empty(),
                         Service<ConfigModel>().GetGlobal<int>("instagram_reminder_min_level"),
                         Service<PlayerModel>().LastTimeInstagramReminderShow,
                         Service<ConfigModel>().GetGlobal<std::int64_t>("instagram_reminder_cooldown")) {}

void InstagramReminderPopupInserter::DisplayImpl() {
    // Noted as the popup is pushed, so the time runs from the showing and not from the closing.
    Service<PlayerModel>().LastTimeInstagramReminderShow = DateUtils::NowLocalTimestamp();
    PushPopup<InstagramReminderPopupController>(InstagramReminderPopupController::kTemplate,
                                                Bind(this, [this](InstagramReminderPopupController& popup) {
                                                    popup.Init();
                                                    OnPopupCreated(*popup.Get<UIScreen>());
                                                }));
}

} // namespace Lexmoor
