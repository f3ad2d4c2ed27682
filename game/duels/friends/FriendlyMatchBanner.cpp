/*
 * Turns an opponent's challenge into a banner and leads a tap on it to the question whether to
 * play. The message carries the match and asks FriendlyMatchManager whether the banner may appear
 * and whether the challenge still waits. The controller takes the match from the message in Init,
 * and OnPress hands it to GoToMatch, at once or after the player has agreed to leave a level. Init
 * has to come before a press, since it sets the match.
 */
#include "game/duels/friends/FriendlyMatchBanner.h"

#include "game/board/screen/BoardSceneController.h"
#include "game/duels/end/MultiplayerEndLevelPopupController.h"
#include "game/duels/friends/FriendlyMatchManager.h"
#include "game/duels/lobby/MultiplayerLobbyController.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/ui/parts/ShownName.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/base/Fields.h"
#include "engine/graphics/TextLayout.h"

namespace Lexmoor {

bool FriendlyMatchGameNotificationMessage::CanAppear() const { return !Service<FriendlyMatchManager>().PopupIsShown(); }

std::optional<bool> FriendlyMatchGameNotificationMessage::IsWaiting() const {
    return Service<FriendlyMatchManager>().IsWaiting(Match);
}

void FriendlyMatchGameNotificationMessageController::Init(const GameNotificationMessage& message) {
    // The cast is unchecked, so the message must be of the type that this controller's Type()
    // names.
    _match = static_cast<const FriendlyMatchGameNotificationMessage&>(message).Match;
    _description->SetLocalizedTextKey(LocalizeTextKey("tid_game_notification_been_challenged")
                                          .AddParamText(EscapeMarkup(ShownName(_match->OpponentData->Name))));
}

void FriendlyMatchGameNotificationMessageController::OnPress() {
    if (!Service<BackButtonManager>().CanCloseScreen())
        return;
    // Captures the match by value, because Init may put another challenge into _match while the
    // question about leaving the level is open.
    const auto goToMatch = [this, match = _match] { GoToMatch(match); };
    if (BoardSceneController::InPlay())
        BoardSceneController::AskToLeave(Bind(this, goToMatch));
    else
        goToMatch();
}

/// When the player was asked to leave a level first, the challenge may be over by now, and the banner show another one.
void FriendlyMatchGameNotificationMessageController::GoToMatch(const MatchInfoPtr& match) {
    auto& challenges = Service<FriendlyMatchManager>();
    if (challenges.IsWaiting(match)) { // nobody leaves a level for one that is over
        const UIScreen* top = UI::Screens().TopScreen();
        if (auto* end = top ? top->Get<MultiplayerEndLevelPopupController>() : nullptr) {
            // The end popup takes the challenge over, so neither the lobby nor the confirm popup
            // is opened from here.
            end->AcceptRematch(match);
            return OnMessageClicked();
        }
        if (!top || !top->Get<MultiplayerLobbyController>()) {
            // A refused return stops here and leaves the message unclicked.
            if (!Service<BackButtonManager>().ReturnTo(PortraitMenuControl::Find()))
                return;
            PushAlone(MultiplayerLobbyController::kTemplate);
        }
    }
    // Also reached with a challenge that is over: ShowPopupConfirm then says so instead of asking.
    challenges.ShowPopupConfirm(match);
    if (match == _match)
        OnMessageClicked();
}

void FriendlyMatchGameNotificationMessageController::VisitFields(FieldVisitor& fields) {
    fields.Required("description", _description);
    fields.Operation<&FriendlyMatchGameNotificationMessageController::OnPress>("OnPress", this);
}

} // namespace Lexmoor
