// What a frame costs while a popup grows and fades in over a full-screen picture, drawn in software at 540 x 960.
// Every frame must stay below 16 ms.

#include "benchmarks/DrawnFrames.h"

#include "framework/locale/Register.h"
#include "framework/ui/screens/Register.h"
#include "framework/ui/screens/animation/TweenAnimableScreen.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/base/Files.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasScaler.h"

#include <benchmark/benchmark.h>

#include <algorithm>

namespace {

using namespace Engine;

// Sets up one canvas with the picture behind and a text on it, on which PopupComes opens popup
// after popup.
class Game {
public:
    Game() {
        Brindle::UI::RegisterScreens(Registry::Current());
        Brindle::Locale::RegisterLocale(Registry::Current());
        canvas.Add<Canvas>();
        canvas.Add<CanvasScaler>().SetMode(ScaleMode::Expand);
        Template("moor", "object moor {\nsize: 1440 1920\nImage { sprite: \"art/moor\" }\n}").Instantiate(&canvas);
        Template("score", "object score {\nText {\ntext: \"4711\"\nbold: true\n}\n}").Instantiate(&canvas);
        // The picture and the text are drawn here for the first time, so that this frame does not
        // count as the slowest.
        frames.Next();
    }

    // Members are built in the order of their declaration, so the frames stand before the canvas
    // is created.
    DrawnFrames frames{540};
    SceneObject& canvas = SceneObject::Create("canvas");
};

void PopupComes(benchmark::State& state) {
    constexpr int kFramesPerPopup = 20;
    Game game;
    // The path is relative: the benchmark must be started from the folder that holds tests/.
    Template offer("offer", *ReadWholeFile("tests/framework/ui/screens/offer.template"));
    SceneObject* popup = nullptr;
    double slowest = 0;
    for (int frame = 0; auto _ : state) {
        // Frames 0, 20, 40 and so on open a new popup, so 400 iterations show 20 of them.
        if (frame++ % kFramesPerPopup == 0) {
            if (popup)
                popup->Destroy();
            popup = &offer.Instantiate(&game.canvas);
            popup->GetInChildren<Brindle::UI::TweenAnimableScreen>()->PlayAnimation(0.0f);
        }
        // Only what Next returns enters slowest; building the popup counts in the benchmark's own
        // time alone.
        slowest = std::max(slowest, game.frames.Next());
    }
    state.counters["slowest_ms"] = slowest;
}
BENCHMARK(PopupComes)->Unit(benchmark::kMillisecond)->Iterations(400);

} // namespace
