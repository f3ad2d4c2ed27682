#pragma once

// Leads an object along a path at an even pace.

#include "engine/animation/Motion.h"
#include "engine/animation/TweenPath.h"
#include "engine/base/Math.h"

#include <vector>

namespace Engine {

class Transform;

class PathMotion : public Motion {
public:
    /// `points` follow the place where the object is when the motion begins.
    PathMotion(Ticks duration, Transform* transform, std::vector<Vector3> points, TweenPath path);

protected:
    void Begin() override;
    void Show(Ticks time, Walk& walk) override;

private:
    size_t LastPoint() const { return _points.size() - 1; }
    void Measure();
    /// Where on the path, counted in points, a part of its length ends.
    float PlaceAt(float progress) const;
    Vector3 PointAt(float place) const;
    void Turn(float progress);
    void TellPoints(int reached, Walk& walk);

    Transform* _transform;
    std::vector<Vector3> _points;
    TweenPath _path;
    std::vector<float> _lengths; // from the start to each sample
    int _reached = -1;
};

} // namespace Engine
