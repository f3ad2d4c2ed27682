#pragma once

#include "framework/Forward.h"

namespace Brindle::Utils {

/// The number of one of the engine's 32 layers.
class EngineLayer {
public:
    EngineLayer(int layerIndex = 0) { Set(layerIndex); }

    /// Takes 1 to 31 and ignores everything else.
    void Set(int layerIndex) {
        if (layerIndex >= 1 && layerIndex <= 31)
            _layerIndex = layerIndex;
    }

    operator int() const { return _layerIndex; }
    /// The layer's bit.
    int Mask() const { return 1 << _layerIndex; }

private:
    int _layerIndex = 0;
};

} // namespace Brindle::Utils
