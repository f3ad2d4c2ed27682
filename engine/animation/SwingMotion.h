#pragma once

// Punches and shakes: swings around a place, weaker and weaker, and ends there.

#include "engine/animation/ValueMotion.h"

#include <functional>
#include <vector>

namespace Engine {

class SwingMotion : public ValueMotion {
public:
    /// `swing` gives the outermost point of each swing at full strength.
    SwingMotion(Ticks duration, ValueAccess access, int vibrato, const std::function<Numbers(int index)>& swing);

protected:
    Numbers Offset(double progress) const override;

private:
    std::vector<Numbers> _extremes; // from rest to rest
};

} // namespace Engine
