/*
 * Loads the asset that names the next scene. Load never returns null, so callers can use the
 * result directly.
 */
#include "framework/ui/intro/IntroScreenData.h"

#include "engine/assets/Resources.h"
#include "engine/base/Exception.h"
#include "engine/base/Fields.h"

namespace Brindle::IntroAnimation {

std::shared_ptr<IntroScreenData> IntroScreenData::Load() {
    auto data = Resources::Load<IntroScreenData>(ResourcePath);
    if (!data)
        throw Exception("Nothing says where the intro leads: '" + std::string(ResourcePath) + "' is missing.");
    return data;
}

// Required, since without a scene the intro would lead nowhere.
void IntroScreenData::VisitFields(FieldVisitor& fields) { fields.Required("nextScene", _nextScene); }

} // namespace Brindle::IntroAnimation
