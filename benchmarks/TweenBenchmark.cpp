// Tweens are the most used service of the game: a busy screen runs hundreds at once.

#include "engine/animation/Sequence.h"
#include "engine/animation/TweenRunner.h"
#include "engine/scene/World.h"

#include <benchmark/benchmark.h>

namespace {

using namespace Engine;

// In seconds; the benchmarks pass it for both times that Update takes.
constexpr float kFrame = 1.0f / 60;

/// One frame of 500 tweens of scene objects.
void Run500Tweens(benchmark::State& state) {
    // Declared before the runner and so destroyed after it: the objects outlive the runner whose
    // tweens move them.
    World world;
    TweenRunner runner;
    // 250 objects with two tweens each make the 500. They loop forever, so every iteration updates
    // the same number.
    for (int i = 0; i < 250; ++i) {
        SceneObject& object = SceneObject::Create("Coin");
        Tween::MoveTo(object, {3, 4}, 1).SetLoops(kForever, Loop::BackAndForth);
        Tween::ScaleTo(object, 2, 1).SetLoops(kForever);
    }
    for (auto _ : state)
        runner.Update(kFrame, kFrame);
}
BENCHMARK(Run500Tweens)->Unit(benchmark::kMicrosecond);

/// One frame of 100 sequences of five steps each.
void Run100Sequences(benchmark::State& state) {
    World world;
    TweenRunner runner;
    for (int i = 0; i < 100; ++i) {
        SceneObject& object = SceneObject::Create("Coin");
        // The five steps are the two joined moves, the scaling, the wait, the call and the turn;
        // Join adds no step of its own.
        Sequence()
            .Append(Tween::MoveXTo(object, 3, 0.3f))
            .Join(Tween::MoveYTo(object, 4, 0.5f))
            .Append(Tween::ScaleTo(object, 2, 0.2f))
            .Wait(0.1f)
            .Call([] {})
            .Append(Tween::RotateTo(object, 90, 0.2f))
            .SetLoops(kForever);
    }
    for (auto _ : state)
        runner.Update(kFrame, kFrame);
}
BENCHMARK(Run100Sequences)->Unit(benchmark::kMicrosecond);

void StartAndEndATween(benchmark::State& state) {
    World world;
    TweenRunner runner;
    SceneObject& object = SceneObject::Create("Coin");
    for (auto _ : state) {
        // At 0.01 s the tween is shorter than a frame of about 0.0167 s, so the one Update below
        // carries it to its end. A longer one would live on into the next iterations, and the
        // tweens would add up.
        Tween::MoveTo(object, {3, 4}, 0.01f).OnComplete([&] { benchmark::DoNotOptimize(object); });
        runner.Update(kFrame, kFrame);
    }
}
BENCHMARK(StartAndEndATween);

} // namespace
