/*
 * Fills the banner that announces the end of a happy hour with the spot's title, discount and
 * icon.
 */
#include "game/features/happy_hour/HappyHourBanner.h"

#include "game/features/happy_hour/HappyHourFeature.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void HappyHourNotificationMessageController::Init(const GameNotificationMessage& message) {
    // The cast is unchecked, so this must be given a `HappyHourNotificationMessage`; `Type` names
    // the kind of message it belongs to. The reference points into the message and isn't kept
    // after `Init`.
    const HappyHourSpot& spot = static_cast<const HappyHourNotificationMessage&>(message).Spot;
    // The title goes in as a key, not as finished text, unlike the discount below, which is
    // localized right here.
    _description->SetLocalizedTextKey(LocalizeTextKey("happy_hour_ends_soon").AddParamKey(spot.TitleTid));
    _discount->SetText(LocalizeTextKey("store.discount").AddParamValue(spot.DiscountPercent).Localize());
    TextureLoadManager::LoadTexture(Service<HappyHourFeature>().GetIconName(spot), *_icon);
}

void HappyHourNotificationMessageController::VisitFields(FieldVisitor& fields) {
    fields.Required("description", _description);
    fields.Required("discount", _discount);
    fields.Required("icon", _icon);
}

} // namespace Lexmoor
