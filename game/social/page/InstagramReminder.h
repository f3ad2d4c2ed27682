#pragma once

#include "game/social/signin/LinkConnectionPopupController.h"
#include "game/ui/popups/PopupBehaviours.h"

namespace Lexmoor {

/// Invites to the publisher's pictures, until the player has seen them once.
class InstagramReminderPopupController : public InOutAnimatedPopupController {
public:
    static constexpr const char* kTemplate = "InstagramReminderPopup";

    void OnInstaButtonClick();

    void VisitFields(FieldVisitor& fields) override;
};

class InstagramReminderPopupInserter : public TimedPopupInserter {
public:
    InstagramReminderPopupInserter();

protected:
    void DisplayImpl() override;
};

} // namespace Lexmoor
