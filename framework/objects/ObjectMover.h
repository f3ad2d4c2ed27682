#pragma once

#include "framework/objects/IEngineRecyclable.h"
#include "framework/objects/PositionProvider.h"

#include "engine/animation/AnimationCurve.h"
#include "engine/animation/Tween.h"
#include "engine/base/Event.h"

#include <vector>

namespace Brindle::Utils {

/// Flies its object from one place to another, straight or through points that differ a little each time.
class ObjectMover : public Component, public Pooling::IEngineRecyclable {
public:
    enum class RepeatType { None, Restart };

    struct IntermediatePoint {
        /// Part of the way from start to end.
        float PathPosition = 0;
        /// Off the straight line: z along it, y up.
        Vector3 Offset;
        /// Lets each part of the offset go either way.
        bool RandomSign = false;
        /// Makes each part up to this much smaller, from 0 to 1.
        float DispersionRate = 0;

        void VisitFields(FieldVisitor& fields);
    };

    /// `speed` in units of the world per second.
    void Init(const PositionProvider& origin, const PositionProvider& destination, float speed);
    /// Begins at the start, also when it is under way.
    Tween StartMovement();

    /// Not raised by a movement that another one replaces.
    Event<> Finished;

    AnimationCurve Curve = AnimationCurve::Straight();
    RepeatType Repeat = RepeatType::None;
    std::vector<IntermediatePoint> IntermediatePoints;
    bool DestroyOnFinish = true;
    bool PlayOnAwake = false;

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;
    void OnSpawn() override {}
    void OnRecycle() override { EndMovement(); }

private:
    Tween MakeTween(Vector3 start, Vector3 end);
    void EndMovement();
    void OnFinished();

    PositionProvider _origin;
    PositionProvider _destination;
    Vector3 _start;
    Vector3 _end;
    float _speed = 0;
    Tween _currentTween;
    int _movements = 0; // counts their beginnings and ends
};
ENUM_NAMES(ObjectMover::RepeatType, None, Restart)

} // namespace Brindle::Utils
