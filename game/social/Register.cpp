#include "game/social/Register.h"

#include "game/social/inbox/InboxPopupController.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterSocial(Registry& registry) {
    registry.Add<InboxPopupController>("InboxPopupController");
    registry.Add<InboxScrollList>("InboxScrollList");
    registry.Add<RewardInboxCellView>("RewardInboxCellView");
    registry.Add<SurveyInboxCellView>("SurveyInboxCellView");
    registry.Add<CommunicationInboxCellView>("CommunicationInboxCellView");
    registry.Add<TestMessageInboxCellView>("TestMessageInboxCellView");
    registry.Add<InboxButtonController>("InboxButtonController");
}

} // namespace Lexmoor
