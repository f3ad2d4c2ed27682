#pragma once

// Shows its children only inside its own rectangle, whose corners may be round: scroll views, avatars.

#include "engine/base/Math.h"
#include "engine/ui/canvas/CanvasPart.h"

#include <vector>

namespace Engine {

class Mask : public CanvasPart {
public:
    /// In canvas units. Half the rectangle's side or more makes a circle.
    void SetRadius(float radius) { Set(_radius, radius); }

    /// An upright rectangle, which can be cut out cheaply.
    bool IsPlain() const;
    /// The corners of the visible area in the world, counter-clockwise.
    std::vector<Vector2> Outline() const;

    void VisitFields(FieldVisitor& fields) override;
    void Join(StageWalk& walk) override;

private:
    float _radius = 0;
};

} // namespace Engine
