// What a screen of 500 elements costs a frame before it is drawn: at rest, and while one of them changes. The elements
// are rows of pictures, texts and a button, each row with a layout, and the mouse rests on them.

#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/graphics/DrawList.h"
#include "engine/scene/World.h"
#include "engine/ui/Register.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/input/InputFrame.h"

#include <benchmark/benchmark.h>

#include <string>

namespace {

using namespace Engine;

// One row is six objects: the row itself, icon, name, score, buy and the label in buy.
// kElementsPerRow must follow when an object is added or removed here.
constexpr const char* kRow = R"(
object row {
    size: 1000 100
    HorizontalLayout { spacing: 10, align: Center }
    Image { color: #00000040 }
    object icon { size: 80 80, Image {} }
    object name { size: 300 80, Text { text: "A name" } }
    object score { size: 200 80, Text { text: "1234" } }
    object buy { size: 200 80, Image { color: #F08040 }, Button {}, object label { anchor: stretch, Text { text: "Buy" } } }
}
)";

// The scene that all benchmarks here share, and one frame of it without the drawing of pixels.
// Each benchmark makes its change and then calls Frame.
class Screen500 {
public:
    Screen500() {
        RegisterUi(Registry::Current());
        Template canvas("canvas", "object canvas { Canvas {}, CanvasScaler {}, GraphicRaycaster {} }\n");
        Template events("events", "object events { EventSystem {}, InputModule {} }\n");
        Template row("row", kRow);
        root = &canvas.Instantiate();
        events.Instantiate();
        constexpr int kElementsPerRow = 6;
        // 500 / 6 gives 83 rows, which is 498 elements. They stand 20 apart, from -800 to 840, but
        // are 100 high, so neighbours overlap.
        for (int i = 0; i < 500 / kElementsPerRow; ++i)
            row.Instantiate(root).GetTransform().SetAnchoredPosition({0, static_cast<float>(i * 20 - 800)});
        // Set once and handed to every frame unchanged, so the mouse never moves.
        input.mouse = {540, 960};
        // Two frames in advance keep the work of the first start and layout out of the
        // measurement.
        Frame();
        Frame();
    }

    // The order matters: components react to the input and change things first, then Layout and
    // Draw take up these changes in the same frame. EndFrame closes it.
    void Frame() {
        clock.Advance(1.0 / 60);
        UiSystem::ProcessInput(input);
        world.RunStarts();
        world.RunUpdates();
        world.RunRoutines();
        world.RunLateUpdates();
        UiSystem::Layout();
        // Reading the version uses the result, so the compiler cannot drop it.
        benchmark::DoNotOptimize(UiSystem::Draw().Version());
        world.EndFrame();
    }

    // Declared before the world, so it is there first and goes last.
    ManualClock clock;
    World world;
    SceneObject* root;
    InputFrame input;
};

void Idle(benchmark::State& state) {
    Screen500 screen;
    for (auto _ : state)
        screen.Frame();
}
BENCHMARK(Idle)->Unit(benchmark::kMicrosecond);

void OneMoves(benchmark::State& state) {
    Screen500 screen;
    // The fourth row: the canvas has only rows as children, as the events object is instantiated
    // outside it.
    Transform& moving = screen.root->Child(3).GetTransform();
    for (auto _ : state) {
        // A step too small to carry the row away, yet a new position in every frame.
        moving.SetAnchoredPosition(moving.AnchoredPosition() + Vector2{0.01f, 0});
        screen.Frame();
    }
}
BENCHMARK(OneMoves)->Unit(benchmark::kMicrosecond);

void OneFades(benchmark::State& state) {
    Screen500 screen;
    auto* fading = screen.root->Child(3).Get<Image>();
    for (auto _ : state) {
        // From 1 it goes to 0.5 and from 0.5 back to 1, so no frame sets the value that is already
        // there.
        fading->SetAlpha(fading->Alpha() < 0.9f ? 1 : 0.5f);
        screen.Frame();
    }
}
BENCHMARK(OneFades)->Unit(benchmark::kMicrosecond);

void ACountdownTicks(benchmark::State& state) {
    Screen500 screen;
    auto* label = screen.root->Child(3).Find("score")->Get<Text>();
    int seconds = 0;
    for (auto _ : state) {
        // Counts up from 1, so each frame brings a text that differs from the last.
        label->SetText(std::to_string(++seconds));
        screen.Frame();
    }
}
BENCHMARK(ACountdownTicks)->Unit(benchmark::kMicrosecond);

} // namespace
