#pragma once

#include "game/Forward.h"

#include "engine/ui/canvas/Graphic.h"

#include <vector>

namespace Lexmoor {

/// The line through the chosen letters and on to the finger. Points are given in the world.
class LineDrawer : public Graphic {
public:
    LineDrawer() { SetRaycastTarget(false); }

    /// The line is fixed here, and goes on from here.
    void AddPoint(Vector3 point);
    /// Where its loose end is.
    void UpdateInput(Vector3 point);
    void RemoveLastPoint();
    void Clear();

    void Build(Mesh& mesh) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void AddSegment(Mesh& mesh, Vector2 from, Vector2 to) const;

    float _width = 24;
    std::vector<Vector2> _points;
    Vector2 _end;
};

} // namespace Lexmoor
