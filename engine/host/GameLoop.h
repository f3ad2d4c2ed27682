#pragma once

// The engine without a window: all its systems and the order in which they take their turns.
// The host steps it with the player's input; tests step it by hand:
//
//     ManualClock clock;
//     GameLoop loop;
//     SceneLoader::Load("Main");
//     loop.Frame(1.0 / 60);

#include "engine/animation/TweenRunner.h"
#include "engine/base/ProgramEnd.h"
#include "engine/scene/World.h"
#include "engine/ui/input/InputFrame.h"

#include <optional>

namespace Engine {

class GameLoop {
public:
    /// Makes the components and kinds of assets known to templates.
    GameLoop();
    ~GameLoop();

    /// One frame that took `seconds`, up to drawing.
    void Update(double seconds, const InputFrame& input);
    /// What comes after drawing.
    void EndFrame();

    /// For frames that run flat out: lets what is loaded in the background, and what servers answer, catch up.
    static void WaitForOthers(double frameSeconds);
    /// `WaitForOthers`, `Update` and `EndFrame`, for tests.
    void Frame(double seconds, const InputFrame& input = {});

private:
    TweenRunner _tweens; // outlives the world, whose last hooks may still move things
    std::optional<ProgramEnd> _end;
    World _world;
};

} // namespace Engine
