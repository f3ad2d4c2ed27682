/*
 * Looks portraits up by their id in a list that is read from the config's data.
 */
#include "framework/integrations/profile/PortraitConfig.h"

#include "framework/core/logging/Log.h"

#include "engine/base/Fields.h"

#include <algorithm>

namespace Brindle::UserProfile {

void PortraitItem::VisitFields(FieldVisitor& fields) {
    fields.Field("id", Id);
    fields.Field("portrait", Portrait);
}

const ContentAssets::AssetIdentifier* PortraitConfig::GetPortrait(const std::string& portraitId) const {
    // The search goes from front to back, so the first of several items with the same id wins. The
    // result points into the list and isn't a copy.
    const auto found = std::ranges::find(_portraitItems, portraitId, &PortraitItem::Id);
    if (found != _portraitItems.end())
        return &found->Portrait;
    Logging::Log::e("portrait:\"" + portraitId + "\" doesn't exist in PortraitConfig");
    return nullptr;
}

void PortraitConfig::VisitFields(FieldVisitor& fields) {
    fields.Field("portraitItems", _portraitItems);
    BaseConfig::VisitFields(fields);
}

} // namespace Brindle::UserProfile
