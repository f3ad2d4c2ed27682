#pragma once

// Throws small pictures, all drawn as one mesh. An effect is a template with one emitter or several:
//
//     ParticleEmitter {
//         sprite: "effects/star"       # also dot, ring, confetti, puff and glow: white, to be coloured
//         burst: 8                     # at once; `rate` is per second, for `duration` seconds or without end
//         life: [0.3, 0.5]             # two numbers: each particle draws its own between them
//         speed: [300, 500]
//         size: 48
//         growth: [0.3, 1, 0]          # courses are spread evenly over a particle's life
//         palette: [#FFD34D, #FFFFFF]
//     }
//
// An emitter starts afresh whenever it is switched on, and so when a pool hands it out. Lengths are the object's own
// units. The pointer never hits it, and without particles it costs nothing. What glitters without end rests while
// nobody plays.

#include "engine/animation/ColorGradient.h"
#include "engine/base/Random.h"
#include "engine/graphics/Forward.h"
#include "engine/ui/canvas/Graphic.h"

#include <memory>
#include <vector>

namespace Engine {

struct ParticleSettings {
    /// One number, or the least and the most.
    using Range = std::vector<float>;

    std::shared_ptr<Sprite> sprite;
    int burst = 0;
    float rate = 0;
    float ratePerWay = 0; // for every 100 units that the emitter moves: trails without gaps
    float delay = 0;
    float duration = 0;       // of the rates; 0 has no end
    bool isWarm = false;      // begins as if it had been running for a while
    bool leavesTrail = false; // particles stay where they were thrown when the emitter moves on

    Vector2 box;              // around the pivot, in which particles are born
    bool fillsObject = false; // the object's rectangle is that box
    Range life{1};
    Range speed{0};
    float direction = 90; // degrees, counter-clockwise from the right
    float spread = 360;   // degrees around it
    Vector2 gravity;
    float drag = 0; // how fast the speed dies: after 1 / drag seconds a third is left
    float sway = 0; // from side to side, as leaves fall

    Range size{32}; // the width
    Range angle{0};
    Range spin{0};              // degrees per second
    Range flutter{0};           // turns per second around its own width, as confetti does
    std::vector<Color> palette; // each particle takes one

    std::vector<float> growth{1};
    std::vector<float> fade{1, 1, 0};
    ColorGradient colors;

    void VisitFields(FieldVisitor& fields);
};

class ParticleEmitter : public Graphic {
public:
    ParticleEmitter() { SetRaycastTarget(false); }

    ParticleSettings& Settings() { return _settings; }

    /// Emits from the beginning, unless it is emitting. Particles that live go on.
    void Play();
    /// Emits no more; the living ones finish.
    void Stop() { _isEmitting = false; }
    void Clear();
    void Restart();
    /// Emitting, or particles still live.
    bool IsPlaying() const { return _isEmitting || !_particles.empty(); }
    size_t Count() const { return _particles.size(); }

    /// The seed of the present playing. Emitters with the same seed and settings throw alike.
    int Seed() const { return _playedSeed; }
    /// For every later `Play`; with 0 each draws a new one.
    void SetSeed(int seed) { _seed = seed; }

    // For every emitter on an object and below it.
    static void StopAll(SceneObject& effect);
    static void RestartAll(SceneObject& effect);

    void Build(Mesh& mesh) override;
    bool IsHit(Vector2) const override { return false; }
    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    struct Particle {
        Vector2 position; // in the emitter's space
        Vector2 velocity;
        float age;
        float life;
        float size;
        float angle;
        float spin;
        float flutter;
        float phase;
        Color color;
    };

    /// Leaves the particles behind if they are a trail; returns where the emitter was, in its present space.
    Vector2 FollowEmitter();
    void Advance(float seconds, Vector2 cameFrom);
    void Emit(Vector2 origin, float inSpread);
    float Pick(const ParticleSettings::Range& range);

    ParticleSettings _settings;
    bool _playsOnEnable = true;
    int _seed = 0;

    int _playedSeed = 0;
    Random _random{0};
    bool _isEmitting = false;
    bool _hasBegun = false;
    float _time = 0;
    float _owed = 0; // particles, a fraction of one
    Affine _lastToWorld;
    std::vector<Particle> _particles;
};

} // namespace Engine
