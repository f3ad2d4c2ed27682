#pragma once

// Things that fly over the screen: letters to their tiles, coins to their counter. A template has both components:
//
//     TravelElementUI { appearTime: 0.1, travelTime: 0.5, arrivalTime: 0, pathType: Curve,
//                       pathControlPoints: [{ parallel: 0.4 0.6, perpendicular: 0.1 0.3 }] }
//     TravelingCoin                                        # derives from TravelingElementUIExtension
//
// A flight appears, travels and arrives; the object moves only while it travels. It ends early only with the object.

#include "game/ui/Forward.h"

#include "engine/animation/Ease.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <deque>
#include <memory>
#include <optional>
#include <vector>

namespace Engine {
struct ColorGradient;
}

namespace Lexmoor {

class UIMeshLine;

enum class TravelPathType { Linear, Curve };
ENUM_NAMES(TravelPathType, Linear, Curve)
enum class TravelFormula { Time, Speed };
ENUM_NAMES(TravelFormula, Time, Speed)
enum class DisplacementDirection { Random, Left, Right };
ENUM_NAMES(DisplacementDirection, Random, Left, Right)

class TravelElementUI : public Component {
public:
    /// Points of the world; none lets the control points shape the path.
    using Waypoints = std::optional<std::vector<Vector3>>;

    /// A point of the path, drawn at random. Both ranges are parts of the distance to fly.
    struct PathControlPoint {
        Vector2 ControlRangeParallel;
        Vector2 ControlRangePerpendicular;
        DisplacementDirection PerpendicularDirection = DisplacementDirection::Random;

        void VisitFields(FieldVisitor& fields);
    };

    // A phase's start tells its seconds.
    Event<float> OnAppearStart;
    Event<> OnAppearEnd;
    Event<float> OnTravelStart;
    Event<> OnTravelEnd;
    Event<float> OnArrivalStart;
    Event<> OnArrivalEnd;
    /// The start is point 0.
    Event<int> OnWaypointChange;

    /// From where the object is to a point of the world.
    void TravelTo(Vector3 destination, Waypoints waypoints = {});
    void SetPathControlPointAndPathType(const PathControlPoint& point, TravelPathType pathType);
    void UpdateTravelTime(float time) { _travelTime = time; }
    void SetMeshlineColor(const ColorGradient& gradient);

    void VisitFields(FieldVisitor& fields) override;

private:
    void Appear();
    void Travel();
    void Arrive();
    std::vector<Vector3> PathAfterOrigin() const;
    void UpdateTrail();
    void ClearTrail();
    void EndTravelFX();
    SceneObject* SpawnFx(const std::shared_ptr<Template>& fx, float lifeTime) const;

    Ease _pathEasing = Ease::Linear;
    TravelPathType _pathType = TravelPathType::Linear;
    bool _pathLookAtEnabled = false;
    std::vector<PathControlPoint> _pathControlPoints;
    float _appearTime = 0.5f;
    float _arrivalTime = 0.5f;
    TravelFormula _useTravelValue = TravelFormula::Time;
    float _travelTime = 1;
    float _travelSpeed = 1;
    bool _destroyTravelFXOnArrival = false;
    float _destroyTravelFXAfter = 0;
    std::shared_ptr<Template> _appearFXTemplate;
    std::shared_ptr<Template> _travelFXTemplate;
    std::shared_ptr<Template> _arrivalFXTemplate;
    Ref<SceneObject> _fxContainer;
    Ref<UIMeshLine> _trailLine;
    float _trailStartWidth = 3;
    float _trailEndWidth = 3;
    int _trailPointCount = 3;

    Vector3 _origin;
    Vector3 _destination;
    Waypoints _waypoints;
    std::deque<Vector3> _trailPoints; // the oldest first
    Ref<SceneObject> _travelFX;
};

/// The base of every kind of flying element, which animates itself in the hooks.
class TravelingElementUIExtension : public Component {
public:
    // Raised by the kinds, when it suits them.
    Event<> OnComplete;
    Event<> OnStartArrival;
    bool DestroyOnFinish = false;

    /// Lets the element take its look from what it stands for.
    void Setup(SceneObject& visualReference) { SetupImplementation(visualReference); }
    void TravelTo(Vector3 destination, bool destroyOnFinish = true) { TravelTo(destination, {}, destroyOnFinish); }
    void TravelTo(Vector3 destination, TravelElementUI::Waypoints waypoints, bool destroyOnFinish);
    void SetMeshlineColor(const ColorGradient& gradient) { TravelController().SetMeshlineColor(gradient); }
    TravelElementUI& TravelController();

    void VisitFields(FieldVisitor& fields) override;

protected:
    virtual void SetupImplementation(SceneObject& /*visualReference*/) {}
    virtual void OnAppearStart(float /*animTime*/) {}
    virtual void OnAppearEnd() {}
    virtual void OnTravelStart(float /*animTime*/) {}
    virtual void OnTravelEnd() {}
    virtual void OnArrivalStart(float /*animTime*/) {}
    virtual void OnArrivalEnd() {}
    virtual void OnWaypointChange(int /*waypointIndex*/) {}

    void InvokeOnComplete() { OnComplete.Raise(); }
    void InvokeOnStartArrival() { OnStartArrival.Raise(); }

private:
    void Init();
    void Finish();

    Ref<TravelElementUI> _travelController;
    bool _isListening = false;
};

} // namespace Lexmoor
