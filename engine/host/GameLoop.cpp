/*
 * Runs one frame in a fixed order: time and posted work first, then input, the world's updates,
 * tweens, late updates, sound and layout. The host draws between `Update` and `EndFrame`.
 */
#include "engine/host/GameLoop.h"

#include "engine/assets/Background.h"
#include "engine/audio/Audio.h"
#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Console.h"
#include "engine/base/MainThread.h"
#include "engine/base/Network.h"
#include "engine/host/Modules.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/input/Initiative.h"
#include "engine/ui/input/Input.h"

namespace Engine {

GameLoop::GameLoop() { RegisterEngine(); }

GameLoop::~GameLoop() {
    // Raised while the world still exists, so listeners can use it.
    Guard([] { Application::Current().quitting.Raise(); });
    _end.emplace(); // until the world is gone
}

void GameLoop::Update(double seconds, const InputFrame& input) {
    const auto initiative = Initiative::OfGame();
    Clock& clock = Clock::Current();
    clock.Advance(seconds);
    MainThread::RunPosted();
    Guard([&] { UiSystem::ProcessInput(input); });
    _world.RunStarts();
    _world.RunUpdates();
    _world.RunRoutines();
    // Tweens run before the late updates, which therefore see this frame's moved values.
    _tweens.Update(clock.DeltaTime(), clock.UnscaledDeltaTime(), Input::IsLeftAlone());
    _world.RunLateUpdates();
    Audio::Update(clock.DeltaTime());
    Guard(UiSystem::Layout);
}

void GameLoop::EndFrame() {
    const auto initiative = Initiative::OfGame();
    _world.EndFrame();
}

void GameLoop::WaitForOthers(double frameSeconds) {
    Background::Finish();
    // The pace is capped at a sixtieth of a second, however long the simulated frame is.
    AwaitedAnswer::KeepPace(std::min(frameSeconds, 1.0 / 60));
}

void GameLoop::Frame(double seconds, const InputFrame& input) {
    WaitForOthers(seconds);
    Update(seconds, input);
    EndFrame();
}

} // namespace Engine
