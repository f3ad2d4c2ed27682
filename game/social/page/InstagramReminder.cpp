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
    Service<PlayerModel>().InstagramLinkPressed = true;
    PopPopup(*this);
    OpenUrl(Service<SocialScreenModel>().InstagramUrl);
}

void InstagramReminderPopupController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void InstagramReminderPopupController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&InstagramReminderPopupController::OnInstaButtonClick>("OnInstaButtonClick", this);
    fields.Operation<&InstagramReminderPopupController::Close>("Close", this);
}

InstagramReminderPopupInserter::InstagramReminderPopupInserter()
    : TimedPopupInserter(Service<ConfigModel>().GetGlobal<bool>("instagram_reminder_enabled") &&
                             !Service<PlayerModel>().InstagramLinkPressed &&
                             !Service<SocialScreenModel>().InstagramUrl.empty(),
                         Service<ConfigModel>().GetGlobal<int>("instagram_reminder_min_level"),
                         Service<PlayerModel>().LastTimeInstagramReminderShow,
                         Service<ConfigModel>().GetGlobal<std::int64_t>("instagram_reminder_cooldown")) {}

void InstagramReminderPopupInserter::DisplayImpl() {
    Service<PlayerModel>().LastTimeInstagramReminderShow = DateUtils::NowLocalTimestamp();
    PushPopup(InstagramReminderPopupController::kTemplate, Bind<&PopupInserter::OnPopupCreated>(this));
}

} // namespace Lexmoor
