#include "framework/ui/input/PixelDragThresholdCorrector.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/EventSystem.h"

namespace Brindle::Utils {

// Scales the threshold with the screen's density in whole numbers. Multiplying comes before
// dividing: 300 dpi gives 300 * 6 / 210 = 8, and 420 gives 12. `_basePpi` must not be zero.
void PixelDragThresholdCorrector::OnStart() {
    if (auto* eventSystem = Get<EventSystem>())
        eventSystem->SetDragThreshold(
            static_cast<float>(static_cast<int>(Screen::Current().Dpi()) * _baseThreshold / _basePpi));
}

void PixelDragThresholdCorrector::VisitFields(FieldVisitor& fields) {
    fields.Field("baseThreshold", _baseThreshold);
    fields.Field("basePpi", _basePpi);
    Component::VisitFields(fields);
}

} // namespace Brindle::Utils
