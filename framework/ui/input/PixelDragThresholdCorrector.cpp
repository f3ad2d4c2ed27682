#include "framework/ui/input/PixelDragThresholdCorrector.h"

#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/EventSystem.h"

namespace Brindle::Utils {

void PixelDragThresholdCorrector::OnStart() {
    constexpr int kPixels = 6;
    constexpr int kPixelsPerInch = 210;
    if (auto* eventSystem = Get<EventSystem>())
        eventSystem->SetDragThreshold(
            static_cast<float>(static_cast<int>(Screen::Current().Dpi()) * kPixels / kPixelsPerInch));
}

} // namespace Brindle::Utils
