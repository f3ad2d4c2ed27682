/*
 * Simulates particles in the emitter's own space and draws them as quads. On each late update
 * while it plays, FollowEmitter first accounts for the emitter's movement, then Advance ages and
 * moves the particles, drops the expired and emits new ones; Build draws those that live. _time
 * counts from the end of the delay, _hasBegun tells whether the burst is out, and _owed carries
 * fractions of a particle from step to step. Play resets all three.
 */
#include "engine/ui/effects/ParticleEmitter.h"

#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/input/Input.h"

#include <limits>
#include <numbers>
#include <utility>

namespace Engine {
namespace {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;
constexpr size_t kMostParticles = 1000;
constexpr float kSwaysPerSecond = 0.4f;

Vector2 Heading(float degrees) { return {std::cos(degrees * kTurn / 360), std::sin(degrees * kTurn / 360)}; }

float Largest(const std::vector<float>& numbers, float otherwise) {
    return numbers.empty() ? otherwise : std::ranges::max(numbers);
}

float CourseAt(const std::vector<float>& course, float way) {
    const KeySpan span = KeySpan::Find(way, course.size());
    // An empty course leaves its factor at 1. With 1, 1, 0 and a way of 0.75 the result lies
    // halfway between the last two, at 0.5.
    return course.empty() ? 1 : Lerp(course[span.from], course[span.to], span.way);
}

/// Not the game's shared generator: what it draws must not depend on what sparkles.
int NewSeed() {
    static Random seeds(1);
    // Starts at 1, since a _seed of 0 asks for a new one.
    return seeds.Range(1, std::numeric_limits<int>::max());
}

} // namespace

void ParticleSettings::VisitFields(FieldVisitor& fields) {
    fields.Field("sprite", sprite);
    fields.Field("burst", burst);
    fields.Field("rate", rate);
    fields.Field("ratePerWay", ratePerWay);
    fields.Field("delay", delay);
    fields.Field("duration", duration);
    fields.Field("warm", isWarm);
    fields.Field("trail", leavesTrail);
    fields.Field("box", box);
    fields.Field("fillsObject", fillsObject);
    fields.Field("life", life);
    fields.Field("speed", speed);
    fields.Field("direction", direction);
    fields.Field("spread", spread);
    fields.Field("gravity", gravity);
    fields.Field("drag", drag);
    fields.Field("sway", sway);
    fields.Field("size", size);
    fields.Field("angle", angle);
    fields.Field("spin", spin);
    fields.Field("flutter", flutter);
    fields.Field("palette", palette);
    fields.Field("growth", growth);
    fields.Field("fade", fade);
    fields.Field("colors", colors.colors);
}

// --- Playing ---------------------------------------------------------------------------------------------------------

void ParticleEmitter::Play() {
    if (std::exchange(_isEmitting, true))
        return;
    _playedSeed = _seed != 0 ? _seed : NewSeed();
    _random.Seed(_playedSeed);
    // Advance emits nothing while the time is negative, which makes the delay.
    _time = -_settings.delay;
    _hasBegun = false;
    _owed = 0;
}

void ParticleEmitter::Clear() {
    if (!_particles.empty())
        MarkLookChanged();
    _particles.clear();
}

void ParticleEmitter::Restart() {
    // Play returns early while emitting, so Stop has to come first.
    Stop();
    Clear();
    Play();
}

void ParticleEmitter::StopAll(SceneObject& effect) {
    std::ranges::for_each(effect.GetAllInChildren<ParticleEmitter>(), &ParticleEmitter::Stop);
}

void ParticleEmitter::RestartAll(SceneObject& effect) {
    std::ranges::for_each(effect.GetAllInChildren<ParticleEmitter>(), &ParticleEmitter::Restart);
}

void ParticleEmitter::OnEnable() {
    if (_playsOnEnable)
        Play();
}

void ParticleEmitter::OnDisable() {
    Stop();
    Clear();
}

// --- Living ----------------------------------------------------------------------------------------------------------

// Late, since whoever made or moves the emitter has placed it by then.
void ParticleEmitter::OnLateUpdate() {
    if (!IsPlaying())
        return;
    const Vector2 cameFrom = FollowEmitter();
    if (_settings.isWarm && _isEmitting && !_hasBegun) {
        // A longest life of 3 seconds is run through in 30 steps of 0.1, so that particles are
        // born one after another and show at different ages. A single step would leave all of them
        // at age 0.
        constexpr int kSteps = 30;
        for (int step = 0; step < kSteps; ++step)
            Advance(Largest(_settings.life, 0) / kSteps, {});
    }
    Advance(Clock::Current().DeltaTime(), cameFrom);
}

Vector2 ParticleEmitter::FollowEmitter() {
    const Affine& toWorld = GetTransform().LocalToWorld();
    // Such a matrix has no inverse. Returning before the exchange keeps the earlier one for the
    // next comparison.
    if (toWorld.a * toWorld.d == toWorld.b * toWorld.c) // scaled to nothing
        return {};
    const Affine before = std::exchange(_lastToWorld, toWorld);
    // Before the first emission, with no particle alive, a move only updates the stored matrix. An
    // emitter that is placed elsewhere and then played thus draws no trail across the gap.
    if (before == toWorld || (!_hasBegun && _particles.empty()))
        return {};
    // Maps the former local space into the present one, so trail particles keep their place in the
    // world. After a plain move of 50 to the right the old origin comes out at (-50, 0).
    const Affine back = toWorld.Inverse() * before;
    if (_settings.leavesTrail) {
        for (Particle& particle : _particles) {
            particle.position = back.Apply(particle.position);
            particle.velocity = back.ApplyDirection(particle.velocity);
        }
    }
    return back.Apply({});
}

void ParticleEmitter::Advance(float seconds, Vector2 cameFrom) {
    if (!_particles.empty())
        MarkLookChanged();
    // The exponential makes this factor independent of the frame rate: two steps of 0.05 seconds
    // multiply to the same as one of 0.1.
    const float slowing = std::exp(-_settings.drag * seconds);
    for (Particle& particle : _particles) {
        particle.age += seconds;
        particle.velocity = (particle.velocity + _settings.gravity * seconds) * slowing;
        particle.position += particle.velocity * seconds;
    }
    // Done before emitting, which makes room under kMostParticles; it also keeps age / life below
    // 1 in Build.
    std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.life; });

    _time += seconds;
    if (!_isEmitting || _time < 0)
        return;
    if (!std::exchange(_hasBegun, true))
        for (int i = 0; i < _settings.burst; ++i) // each into its own share of the spread, so that they don't clump
            Emit({}, (static_cast<float>(i) + _random.Value()) / static_cast<float>(_settings.burst));
    const float overtime = _settings.duration > 0 ? std::max(_time - _settings.duration, 0.0f) : 0;
    const bool isResting = _settings.duration == 0 && Input::IsLeftAlone();
    const float rate = isResting ? 0 : _settings.rate;
    // Only the part of the step after the delay and within the duration counts. With a duration of
    // 1, a step of 0.1 that ends at 1.05 has an overtime of 0.05, and a rate of 40 adds 2
    // particles for the other 0.05.
    _owed += rate * (std::min(seconds, _time) - overtime) + _settings.ratePerWay * cameFrom.Length() / 100;
    const float count = std::min(std::floor(_owed), static_cast<float>(kMostParticles));
    // Takes off the whole floor, so particles above the cap are dropped rather than owed.
    _owed -= std::floor(_owed);
    // Trail particles are spread over the way just covered: 4 of them stand at 0.75, 0.5, 0.25 and
    // 0 of it, the last at the emitter.
    for (float left = count - 1; left >= 0; --left)
        Emit(_settings.leavesTrail ? cameFrom * (left / count) : Vector2{}, _random.Value());
    // A burst without rates ends here, in the step that throws it.
    _isEmitting = overtime == 0 && (_settings.rate > 0 || _settings.ratePerWay > 0);
}

float ParticleEmitter::Pick(const ParticleSettings::Range& range) {
    return range.empty() ? 0 : _random.Range(range.front(), range.back());
}

void ParticleEmitter::Emit(Vector2 origin, float inSpread) {
    if (_particles.size() >= kMostParticles)
        return;
    const ParticleSettings& settings = _settings;
    const Rect box =
        settings.fillsObject ? GetTransform().GetRect() : Rect::FromCorners(settings.box * -0.5f, settings.box * 0.5f);
    // Value-initialised, so the age is 0. The draws below come in a fixed order; changing it
    // changes what a given seed throws.
    Particle& particle = _particles.emplace_back();
    particle.position = origin + box.Min() + box.Size() * Vector2{_random.Value(), _random.Value()};
    particle.velocity = Heading(settings.direction + settings.spread * (inSpread - 0.5f));
    particle.velocity *= Pick(settings.speed);
    // Build divides by the life, so it may not be 0.
    particle.life = std::max(Pick(settings.life), 0.001f);
    particle.size = Pick(settings.size);
    particle.angle = Pick(settings.angle);
    particle.spin = Pick(settings.spin);
    particle.flutter = Pick(settings.flutter);
    particle.phase = _random.Value() * kTurn;
    if (!settings.palette.empty())
        particle.color = settings.palette[_random.Next() % settings.palette.size()];
    MarkLookChanged();
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

void ParticleEmitter::Build(Mesh& mesh) {
    if (_particles.empty())
        return;
    Rect uv;
    float aspect = 1;
    if (const Sprite* sprite = _settings.sprite.get(); sprite && sprite->GetTexture() && !sprite->Area().IsEmpty()) {
        const Vector2 whole = sprite->GetTexture()->Size();
        const Rect& area = sprite->Area();
        uv = {area.x / whole.x, area.y / whole.y, area.width / whole.x, area.height / whole.y};
        aspect = area.height / area.width;
        // In coarse steps: all emitters share a few sizes of the picture.
        const float widest = Largest(_settings.size, 1) * Largest(_settings.growth, 1) * PixelsPerUnit() / uv.width;
        // Rounds to a power of two: a width of 96 has a log2 of about 6.58, which becomes 7, so
        // 128 is passed.
        mesh.SetTexture(*sprite->GetTexture(), std::exp2(std::round(std::log2(std::clamp(widest, 16.0f, 512.0f)))));
    }
    for (const Particle& particle : _particles) {
        const float way = particle.age / particle.life;
        Color color = particle.color * _settings.colors.At(way);
        color.a *= Clamp01(CourseAt(_settings.fade, way));
        const float half = particle.size * CourseAt(_settings.growth, way) / 2;
        // Without flutter the phase must not count, or the picture would stand squashed to a
        // random height.
        const float flat =
            particle.flutter == 0 ? 1 : std::cos(particle.phase + particle.flutter * particle.age * kTurn);
        // Taking off the sine of the phase lets each particle start where it was born.
        const float sway = _settings.sway * (std::sin(particle.phase + particle.age * kSwaysPerSecond * kTurn) -
                                             std::sin(particle.phase));
        const Vector2 right = Heading(particle.angle + particle.spin * particle.age) * half;
        const Vector2 up = Vector2{-right.y, right.x} * (aspect * flat);
        // The corners at -1 and 1 serve as factors for right and up. A size of 48 with a growth of
        // 1 makes half 24, so an unturned particle reaches 24 to either side.
        mesh.AddQuad({-1, -1, 2, 2}, uv);
        for (Vertex& vertex : std::span(mesh.vertices).last(4)) {
            vertex.position = particle.position + Vector2{sway, 0} + right * vertex.position.x + up * vertex.position.y;
            vertex.color = color;
        }
    }
}

void ParticleEmitter::VisitFields(FieldVisitor& fields) {
    // Visited directly, so the settings' fields stand beside the emitter's own.
    _settings.VisitFields(fields);
    fields.Field("playsOnEnable", _playsOnEnable);
    fields.Field("seed", _seed);
    fields.Operation<&ParticleEmitter::Play>("Play", this);
    fields.Operation<&ParticleEmitter::Stop>("Stop", this);
    fields.Operation<&ParticleEmitter::Restart>("Restart", this);
    Graphic::VisitFields(fields);
}

} // namespace Engine
