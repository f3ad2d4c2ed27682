#pragma once

#include "engine/base/Event.h"

namespace Engine {

enum class HapticPattern { Selection, Success, Failure };

/// The phone's vibration. A desktop has none. Whether the player wants it is the caller's question.
class Haptics {
public:
    static void Play(HapticPattern pattern) { Played().Raise(pattern); }
    /// Where a device's motor, or a test, listens.
    static Event<HapticPattern>& Played() {
        static Event<HapticPattern> played;
        return played;
    }
};

} // namespace Engine
