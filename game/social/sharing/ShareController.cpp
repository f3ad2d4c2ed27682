/*
 * Hands an invitation or a screenshot to the share service, together with a link made for this
 * player. Each way in fills a Content and leaves the rest to one coroutine, which waits for the
 * link, builds the text and shares it. Only the latest share counts: a new one cancels the one
 * still waiting. A share that isn't replaced ends in OnShareReady or, without a link, in
 * OnShareFailed.
 */
#include "game/social/sharing/ShareController.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/utils/LXUtils.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/social/invites/InviteManager.h"
#include "game/social/invites/InviteTracking.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/IShareService.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizeTextKey.h"

namespace Lexmoor {
namespace {

std::string Localize(const std::string& key) { return Locale::LocalizeTextKey(key).Localize(); }

} // namespace

void ShareController::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_config);
    injector.Required(_playerData);
    injector.Required(_shareService);
    injector.Required(_links);
}

void ShareController::Share(ShareType type) { ShareWithCustomText(Localize("share_base_invite_text"), type, true); }

// The flag governs the start event alone; the content counts as an invitation for the achievement
// either way.
void ShareController::ShareWithCustomText(const std::string& text, ShareType type, bool trackAsInvite) {
    if (trackAsInvite)
        InviteTracking::TrackInviteStart(type);
    GenerateLinkAndShare({.Text = text,
                          .LinkKey = "share_download_link",
                          .Attachment = _config->GetGlobal<std::string>("share_image_url"),
                          .Subject = Localize("share_subject_invite_text"),
                          .IsInvitation = true})
        .Forget();
}

void ShareController::ScreenShotShare(ShareType type, IBoardTrackingInfoHelper* board) {
    InviteTracking::TrackInviteScreenShot(type, board);
    GenerateLinkAndShare({.Text = Localize("share_screen_shot_base_text"),
                          .LinkKey = "share_screen_shot_download_link",
                          .Attachment = LXUtils::GetScreenShotPath(true),
                          .Subject = {},
                          .IsInvitation = false})
        .Forget();
}

// The content is taken by value because the coroutine goes on after the caller's temporary is
// gone.
Task<> ShareController::GenerateLinkAndShare(Content content) {
    // Puts a fresh source in place while cancelling the old one, so the token below belongs to
    // this share.
    std::exchange(_generation, {}).Cancel();
    const CancellationToken token = _generation.Token();
    std::string link;
    try {
        link = co_await _links->GenerateDeepLink(
            InviteManager::GenerateDeepLink(_playerData->Id(),
                                            _config->GetGlobal<std::string>("share_appsflyer_link_campaign")),
            token);
    } catch (const Exception&) {
        // A failure leaves the link empty and is then handled like an empty answer.
        Log::x(std::current_exception());
    }
    // Has to come before the test for an empty link, or a share that was replaced would report a
    // failure.
    if (token.IsCancelled())
        co_return; // a newer one is under way
    if (link.empty()) {
        Log::e("Could not create invite link");
        OnShareFailed();
        co_return;
    }
    const std::string body =
        content.Text + "\n" + Locale::LocalizeTextKey(content.LinkKey).AddParamText(FormatLink(link)).Localize();
    // Makes zero or one copy, so a missing attachment gives an empty list and not a list with an
    // empty entry.
    const std::vector<std::string> attachments(content.Attachment.empty() ? 0 : 1, content.Attachment);
    _shareService->Share(body, attachments,
                         {.Subject = content.Subject, .ChooserCaption = Localize("share_with_friend")});
    // Share isn't awaited: this means that the content was handed over, not that the player sent
    // it. The achievement counts from the same moment.
    OnShareReady();
    if (content.IsInvitation)
        Service<IAchievementsModel>().IncreaseAchievementProgress(AchievementType::SEND_INVITATION, 1);
}

std::string ShareController::FormatLink(const std::string& inviteLink) const {
    if (!_config->GetGlobal<bool>("share_config_link_enabled"))
        return inviteLink;
    std::string link = _config->GetGlobal<std::string>("share_link");
    // Only what follows the last slash is put in: a link ending in "/abc" turns "join/{0}" into
    // "join/abc". Without a slash, rfind gives npos, adding 1 wraps to 0, and the whole link is
    // used.
    if (const size_t place = link.find("{0}"); place != std::string::npos) // an address may have other braces
        link.replace(place, 3, inviteLink, inviteLink.rfind('/') + 1);
    return link;
}

} // namespace Lexmoor
