/*
 * Declares the banner for messages of type `HappyHour`, which takes its texts and picture from the
 * message in `Init` and keeps only references to the parts that it fills.
 */
#pragma once

#include "game/contracts/engagement/GameNotificationMessageController.h"
#include "game/ui/Forward.h"

namespace Lexmoor {

/// Slides in shortly before the lower prices end.
class HappyHourNotificationMessageController : public GameNotificationMessageController {
public:
    GameNotificationMessage::MessageType Type() const override {
        return GameNotificationMessage::MessageType::HappyHour;
    }
    void Init(const GameNotificationMessage& message) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<LocalizedTextBase> _description;
    Ref<Text> _discount;
    Ref<Image> _icon;
};

} // namespace Lexmoor
