/*
 * Moves a slider from one value to another over several frames as a coroutine, then calls back,
 * even if the slider is gone by then.
 */
#include "framework/extensions/SliderExtension.h"

#include "engine/base/Clock.h"
#include "engine/ui/controls/Slider.h"

#include <cmath>

namespace Brindle::EngineExtensions {

Routine SliderExtension::FillUntilValue(Ref<Slider> slider, float startValue, float endValue, float fillSpeed,
                                        Callback<> onFinish) {
    if (slider)
        slider->SetValue(startValue);
    // From 0.2 to 0.7 at a fillSpeed of 2 this takes 1 second.
    const float duration = fillSpeed * std::abs(endValue - startValue);
    for (float time = 0; slider && time < duration;) {
        co_await NextFrame();
        time += Clock::Current().DeltaTime();
        // The slider may have been destroyed during the wait for the frame.
        if (slider)
            slider->SetValue(Lerp(startValue, endValue, Clamp01(time / duration)));
    }
    onFinish();
}

} // namespace Brindle::EngineExtensions
