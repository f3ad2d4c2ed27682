#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/base/Routine.h"

namespace Engine {
class Slider;
}

namespace Brindle::EngineExtensions {

class SliderExtension {
public:
    /// Fills the slider evenly; `fillSpeed` is the game's seconds for a whole unit. At a speed of 0 the slider stays at
    /// the start.
    static Routine FillUntilValue(Ref<Slider> slider, float startValue, float endValue, float fillSpeed,
                                  Callback<> onFinish = {});
};

} // namespace Brindle::EngineExtensions
