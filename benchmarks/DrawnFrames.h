#pragma once

#include "engine/base/Clock.h"
#include "engine/graphics/Renderer.h"
#include "engine/host/GameLoop.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/canvas/Screen.h"

#include <chrono>

/// Whole frames on a 9:16 screen, drawn in software: from the update to the last pixel.
class DrawnFrames {
public:
    explicit DrawnFrames(int width) : _renderer(Engine::Renderer::CreateHeadless(width, width * 16 / 9)) {
        Engine::Screen::Current().Resize({static_cast<float>(width), static_cast<float>(_renderer->Height())});
    }

    /// The milliseconds it took.
    double Next(const Engine::InputFrame& input = {}) {
        const auto start = std::chrono::steady_clock::now();
        _loop.Update(1.0 / 60, input);
        _renderer->Draw(Engine::UiSystem::Draw(), Engine::kBlack);
        _loop.EndFrame();
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    }
    Engine::GameLoop& Loop() { return _loop; }

private:
    Engine::ManualClock _clock;
    Engine::GameLoop _loop;
    std::unique_ptr<Engine::Renderer> _renderer;
};
