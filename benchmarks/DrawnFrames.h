#pragma once

#include "engine/base/Clock.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/Renderer.h"
#include "engine/host/GameLoop.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/canvas/Screen.h"

#include <chrono>
#include <utility>

/// Whole frames on a 9:16 screen, drawn in software: from the update to the last pixel. As in the game, one that shows
/// the same as the last is not drawn again.
class DrawnFrames {
public:
    explicit DrawnFrames(int width) : _renderer(Engine::Renderer::CreateHeadless(width, width * 16 / 9)) {
        Engine::Screen::Current().Resize({static_cast<float>(width), static_cast<float>(_renderer->Height())});
    }

    /// The milliseconds it took.
    double Next(const Engine::InputFrame& input = {}) {
        const auto start = std::chrono::steady_clock::now();
        _loop.Update(1.0 / 60, input);
        const Engine::DrawList& list = Engine::UiSystem::Draw();
        if (std::exchange(_drawnVersion, list.Version()) != list.Version()) {
            _renderer->Draw(list, Engine::kBlack);
            ++_drawn;
        }
        _loop.EndFrame();
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    }
    int Drawn() const { return _drawn; }
    Engine::GameLoop& Loop() { return _loop; }

private:
    Engine::ManualClock _clock;
    Engine::GameLoop _loop;
    std::unique_ptr<Engine::Renderer> _renderer;
    std::uint64_t _drawnVersion = 0;
    int _drawn = 0;
};
