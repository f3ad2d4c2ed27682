#include "game/features/happy_hour/HappyHourBanner.h"

#include "game/features/happy_hour/HappyHourFeature.h"

#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/base/Fields.h"

namespace Lexmoor {

void HappyHourNotificationMessageController::Init(const GameNotificationMessage& message) {
    const int discount = static_cast<const HappyHourNotificationMessage&>(message).Spot.DiscountPercent;
    _description->SetLocalizedTextKey(LocalizeTextKey("happy_hour_ends_soon").AddParamText(std::to_string(discount)));
}

void HappyHourNotificationMessageController::VisitFields(FieldVisitor& fields) {
    fields.Required("description", _description);
}

} // namespace Lexmoor
