#pragma once

#include "tests/support/Warnings.h"

#include "engine/animation/Sequence.h"
#include "engine/animation/TweenRunner.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <string>

namespace Tests {

/// A world with one object, tweens that run by hand, and a place to note what happened.
class TweenFixture : public testing::Test {
protected:
    void Pass(float seconds) {
        clock.Advance(seconds);
        world.RunRoutines();
        runner.Update(seconds, seconds);
        world.EndFrame();
    }
    std::function<void()> Note(std::string what) {
        return [this, what = std::move(what)] { trace += what; };
    }
    /// Apart from rounding.
    bool IsAt(Engine::Vector3 position) const { return (transform.Position() - position).Length() < 1e-5f; }
    std::string Trace() { return std::exchange(trace, {}); }

    Engine::ManualClock clock;
    Engine::TweenRunner runner;
    Engine::World world;
    Engine::SceneObject& object = Engine::SceneObject::Create("Moved");
    Engine::Transform& transform = object.GetTransform();
    std::string trace;
};

} // namespace Tests
