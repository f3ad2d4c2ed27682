/*
 * Flies an object to a place in three phases, each started by the completion of the one before: a
 * wait to appear, a tween along the path, and a wait to arrive. `TravelTo` fixes the start, the
 * end and perhaps the duration; the path itself is drawn only when travel begins. While it moves,
 * each update redraws the trail from the latest positions. `TravelingElementUIExtension`
 * subscribes to the phase events once, passes them to its virtual hooks, and can destroy the
 * object after the last.
 */
#include "game/ui/effects/TravelElementUI.h"

#include "game/ui/effects/Fx.h"
#include "game/ui/effects/UIMeshLine.h"
#include "game/ui/parts/SmallComponents.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/base/Random.h"
#include "engine/ui/effects/ParticleEmitter.h"

namespace Lexmoor {
namespace {

constexpr float kLookAhead = 0.1f;
/// The effect of an arrival stands beside the element, which may go at once.
constexpr float kLeastBurstTime = 1;

// A sign for the sideways offset; Random takes either one about half the time.
float SideOf(DisplacementDirection direction) {
    if (direction == DisplacementDirection::Random)
        return Random::Shared().Value() > 0.5f ? 1 : -1;
    return direction == DisplacementDirection::Left ? 1 : -1;
}

// Reads x as the lower and y as the upper bound.
float DrawFrom(Vector2 range) { return Random::Shared().Range(range.x, range.y); }

} // namespace

void TravelElementUI::PathControlPoint::VisitFields(FieldVisitor& fields) {
    fields.Field("parallel", ControlRangeParallel);
    fields.Field("perpendicular", ControlRangePerpendicular);
    fields.Field("direction", PerpendicularDirection);
}

void TravelElementUI::TravelTo(Vector3 destination, Waypoints waypoints) {
    _origin = GetTransform().Position();
    _destination = destination;
    _waypoints = std::move(waypoints);
    // 600 units at a speed of 300 take 2 seconds. This overwrites a time set by
    // `UpdateTravelTime`; a speed of 0 or less keeps it.
    if (_useTravelValue == TravelFormula::Speed && _travelSpeed > 0)
        _travelTime = (_destination - _origin).Length() / _travelSpeed;
    ClearTrail();
    Appear();
}

void TravelElementUI::SetPathControlPointAndPathType(const PathControlPoint& point, TravelPathType pathType) {
    // Replaces all earlier control points. `Travel` reads them, so a change made while the element
    // appears still counts.
    _pathControlPoints = {point};
    _pathType = pathType;
}

void TravelElementUI::SetMeshlineColor(const ColorGradient& gradient) {
    if (_trailLine)
        _trailLine->SetLineGradient(gradient);
}

void TravelElementUI::Appear() {
    OnAppearStart.Raise(_appearTime);
    SpawnFx(_appearFXTemplate, _appearTime);
    Sequence(this).Wait(_appearTime).OnComplete([this] {
        OnAppearEnd.Raise();
        Travel();
    });
}

// Duration, path and easing are read here, after the appearance, and not when `TravelTo` is
// called.
void TravelElementUI::Travel() {
    OnTravelStart.Raise(_travelTime);
    // Gets no countdown, since the flight's length doesn't end it; `EndTravelFX` does.
    _travelFX = SpawnFx(_travelFXTemplate, -1);

    TweenPath path;
    path.shape = _pathType == TravelPathType::Curve ? TweenPath::Shape::Smooth : TweenPath::Shape::Straight;
    path.onPoint = [this](int index) { OnWaypointChange.Raise(index); };
    if (_pathLookAtEnabled)
        path.lookAhead = kLookAhead;
    Tween::FollowPath(this, PathAfterOrigin(), _travelTime, std::move(path))
        .SetEase(_pathEasing)
        .OnUpdate([this] { UpdateTrail(); })
        .OnComplete([this] {
            OnTravelEnd.Raise();
            Arrive();
        });
}

void TravelElementUI::Arrive() {
    OnArrivalStart.Raise(_arrivalTime);
    // Spawned below the parent, so the modifiers of the parent's object adjust it, and it needs
    // the element's position set by hand. An arrival of 0.5 seconds still gives it 1 second, and
    // one of 2 gives 2. It is null without a template or with effects switched off.
    SceneObject* burst = TransformFxExtension::InstantiateFx(Object().Parent(), _arrivalFXTemplate,
                                                             std::max(_arrivalTime, kLeastBurstTime));
    if (burst)
        burst->GetTransform().SetPosition(GetTransform().Position());
    ClearTrail();
    EndTravelFX();
    Sequence(this).Wait(_arrivalTime).OnComplete([this] { OnArrivalEnd.Raise(); });
}

// Given waypoints are used as they are; even an empty list rules out the control points and leads
// straight to the destination.
std::vector<Vector3> TravelElementUI::PathAfterOrigin() const {
    std::vector<Vector3> points = _waypoints.value_or(std::vector<Vector3>());
    if (!_waypoints) {
        // `sideways` is as long as `way`, so both draws are shares of the distance. From (0, 0) to
        // (100, 0), with 0.5 along, 0.2 aside and a sign of 1, the point is (50, -20).
        const Vector3 way = _destination - _origin, sideways{way.y, -way.x};
        for (const PathControlPoint& point : _pathControlPoints) {
            const float along = DrawFrom(point.ControlRangeParallel);
            const float aside = DrawFrom(point.ControlRangePerpendicular);
            points.push_back(_origin + way * along + sideways * (aside * SideOf(point.PerpendicularDirection)));
        }
    }
    points.push_back(_destination);
    return points;
}

// Positions are kept in world space and converted anew each time, so the trail stays behind even
// when the line moves with the element.
void TravelElementUI::UpdateTrail() {
    if (!_trailLine)
        return;
    _trailPoints.push_back(GetTransform().Position());
    if (std::ssize(_trailPoints) > _trailPointCount)
        _trailPoints.pop_front();
    _trailLine->Clear();
    // One point makes no line, and the division below would be by zero.
    if (_trailPoints.size() < 2)
        return;
    for (size_t i = 0; i < _trailPoints.size(); ++i) {
        // 0 for the oldest point and 1 for the newest. With an end width of 1 and a start width of
        // 5, three points get 1, 3 and 5. The line uses these widths only when its style has
        // `EachWidth`.
        const float youth = static_cast<float>(i) / static_cast<float>(_trailPoints.size() - 1);
        _trailLine->AddPoint({.point = _trailLine->GetTransform().ToLocal(_trailPoints[i]).XY(),
                              .nextCurveDivideCount = 1, // each piece is straight
                              .width = Lerp(_trailEndWidth, _trailStartWidth, youth)});
    }
}

void TravelElementUI::ClearTrail() {
    _trailPoints.clear();
    if (_trailLine)
        _trailLine->Clear();
}

// Either destroys the effect at once or stops its emitters, so that particles in the air can fade.
// With `_destroyTravelFXAfter` at 0 no countdown starts, and the stopped effect stays.
void TravelElementUI::EndTravelFX() {
    if (!_travelFX)
        return;
    if (_destroyTravelFXOnArrival)
        return _travelFX->Destroy();
    ParticleEmitter::StopAll(*_travelFX);
    if (_destroyTravelFXAfter > 0 && _travelFX->IsActiveInHierarchy())
        _travelFX->Add<AutoDestroy>().StartCountdown(_destroyTravelFXAfter);
}

SceneObject* TravelElementUI::SpawnFx(const std::shared_ptr<Template>& fx, float lifeTime) const {
    // A dying object spawns nothing. Without a container the effect hangs below the element and
    // moves with it.
    return IsDying() ? nullptr
                     : TransformFxExtension::InstantiateFx(_fxContainer ? _fxContainer.Get() : &Object(), fx, lifeTime);
}

void TravelElementUI::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("pathEasing", _pathEasing);
    fields.Field("pathType", _pathType);
    fields.Field("pathLookAtEnabled", _pathLookAtEnabled);
    fields.Field("pathControlPoints", _pathControlPoints);
    fields.Field("appearTime", _appearTime);
    fields.Field("arrivalTime", _arrivalTime);
    fields.Field("useTravelValue", _useTravelValue);
    fields.Field("travelTime", _travelTime);
    fields.Field("travelSpeed", _travelSpeed);
    fields.Field("destroyTravelFXOnArrival", _destroyTravelFXOnArrival);
    fields.Field("destroyTravelFXAfter", _destroyTravelFXAfter);
    fields.Field("appearFXTemplate", _appearFXTemplate);
    fields.Field("travelFXTemplate", _travelFXTemplate);
    fields.Field("arrivalFXTemplate", _arrivalFXTemplate);
    fields.Field("fxContainer", _fxContainer);
    fields.Field("trailLine", _trailLine);
    fields.Field("trailStartWidth", _trailStartWidth);
    fields.Field("trailEndWidth", _trailEndWidth);
    fields.Field("trailPointCount", _trailPointCount);
}

TravelElementUI& TravelingElementUIExtension::TravelController() {
    // A controller set as a field is used as it is; otherwise the one on the same object is looked
    // up once.
    if (!_travelController)
        _travelController = Get<TravelElementUI>();
    return *_travelController;
}

void TravelingElementUIExtension::TravelTo(Vector3 destination, TravelElementUI::Waypoints waypoints,
                                           bool destroyOnFinish) {
    // Both this and the flag must come before the flight, because `OnAppearStart` is raised within
    // `TravelTo`.
    Init();
    DestroyOnFinish = destroyOnFinish;
    TravelController().TravelTo(destination, std::move(waypoints));
}

void TravelingElementUIExtension::Init() {
    using Self = TravelingElementUIExtension;
    // Without this a second flight would add the listeners again and call every hook twice.
    if (_isListening)
        return;
    TravelElementUI& controller = TravelController();
    controller.OnAppearStart.Add(Bind<&Self::OnAppearStart>(this));
    controller.OnAppearEnd.Add(Bind<&Self::OnAppearEnd>(this));
    controller.OnTravelStart.Add(Bind<&Self::OnTravelStart>(this));
    controller.OnTravelEnd.Add(Bind<&Self::OnTravelEnd>(this));
    controller.OnArrivalStart.Add(Bind<&Self::OnArrivalStart>(this));
    // Bound to `Finish` and not to the hook itself, so the hook runs before the object is
    // destroyed.
    controller.OnArrivalEnd.Add(Bind<&Self::Finish>(this));
    controller.OnWaypointChange.Add(Bind<&Self::OnWaypointChange>(this));
    _isListening = true;
}

void TravelingElementUIExtension::Finish() {
    OnArrivalEnd();
    if (DestroyOnFinish)
        Object().Destroy();
}

void TravelingElementUIExtension::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("travelController", _travelController);
}

} // namespace Lexmoor
