// Whole frames of the engine, drawn in software: from the update to the last pixel. The argument is the screen's width.
// Besides the mean, each benchmark tells the first frame and the one that 99 of 100 stay under.

#include "benchmarks/DrawnFrames.h"

#include "engine/assets/Template.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/RecyclingList.h"

#include <benchmark/benchmark.h>

namespace {

using namespace Engine;

// Puts objects made from template texts under one canvas and times whole frames of them. All
// objects have to be added before Measure, which runs the benchmark's loop.
class Scenery {
public:
    // DrawnFrames sets the size of the screen in the initializer list, so the canvas created in
    // the body already finds it.
    explicit Scenery(benchmark::State& state) : _state(state), _drawn(static_cast<int>(state.range(0))) {
        _root = &Template("root", "object root {\nCanvas\nCanvasScaler\n}").Instantiate();
    }

    SceneObject& Add(const std::string& body, SceneObject* parent = nullptr) {
        return Template("part", "object part {\n" + body + "\n}").Instantiate(parent ? parent : _root);
    }
    SceneObject& AddLandscape() { return Add("anchor: stretch\nImage { sprite: \"art/moor\" }"); }
    // The label is a child stretched over the tile. The tile itself is returned, so scaling it
    // takes the label along.
    SceneObject& AddTile(Vector2 position, float size, const std::string& text, SceneObject* parent = nullptr) {
        SceneObject& tile = Add("Image { sprite: \"ui/tile\" }", parent);
        tile.GetTransform().SetAnchoredPosition(position);
        tile.GetTransform().SetSize({size, size});
        Add("anchor: stretch\nText { size: 52, bold: true, align: Center, valign: Middle, color: #303050 }", &tile)
            .Get<Text>()
            ->SetText(text);
        return tile;
    }

    /// A landscape with 120 tiles, of which some bounce, a wheel, drifting leaves and fountains of stars.
    void AddBoard() {
        AddLandscape();
        for (int i = 0; i < 120; ++i) {
            // Twelve columns, 86 apart, from -473 to 473 and so centred; ten rows go down from 800
            // to 26.
            const Vector2 position{static_cast<float>(i % 12) * 86 - 473, 800 - static_cast<float>(i / 12) * 86};
            SceneObject& tile = AddTile(position, 84, std::string(1, static_cast<char>('A' + i % 26)));
            // The fourth tile of each row, ten in all. The delays grow from 0.015 to 0.555
            // seconds, which keeps them out of step, and the endless loops leave no frame at rest.
            if (i % 12 == 3)
                Tween::ScaleTo(tile, 1.2f, 0.3f)
                    .SetDelay(static_cast<float>(i) / 200)
                    .SetLoops(kForever, Loop::BackAndForth);
        }
        Add("position: 0 -520\nsize: 720 720\nImage { sprite: \"effects/dot\", color: #FFFFFFC0 }");
        Add("anchor: stretch\nParticleEmitter { sprite: \"effects/confetti\", fillsObject: true, warm: true, rate: 5, "
            "life: 6, size: 50, speed: 30, spin: 40, flutter: 0.5, sway: 30, fade: [0, 1, 1, 0], palette: #80C060 }");
        for (const char* position : {"-300 300", "0 0", "300 300"})
            Add(std::string("position: ") + position +
                "\nParticleEmitter { sprite: \"effects/star\", rate: 80, speed: [200, 600], size: [40, 90], spin: 180, "
                "gravity: 0 -600, growth: [0.3, 1, 0], palette: [#FFD34D, #FFFFFF] }");
    }

    // The first frame is timed ahead of the loop and kept out of the sorted ones. Of 600 frames,
    // index 594 is taken, with five slower ones above it.
    void Measure() {
        const double first = _drawn.Next();
        std::vector<double> frames;
        for (auto _ : _state)
            frames.push_back(_drawn.Next());
        std::ranges::sort(frames);
        _state.counters["first_ms"] = first;
        _state.counters["p99_ms"] = frames[frames.size() * 99 / 100];
    }

private:
    benchmark::State& _state;
    DrawnFrames _drawn;
    SceneObject* _root;
};

// The number of iterations is fixed because each one is a step of a sixtieth of a second: 600 make
// ten seconds of play, the same stretch of the animations at both widths.
void OnBothScreens(benchmark::internal::Benchmark* benchmark) {
    benchmark->Arg(540)->Arg(1080)->Iterations(600)->Unit(benchmark::kMillisecond);
}

void Board(benchmark::State& state) {
    Scenery scenery(state);
    scenery.AddBoard();
    scenery.Measure();
}
BENCHMARK(Board)->Apply(OnBothScreens);

void BoardUnderPopup(benchmark::State& state) {
    Scenery scenery(state);
    scenery.AddBoard();
    // Half transparent, so the whole board beneath still shows and has to be blended with it.
    scenery.Add("anchor: stretch\nImage { color: #00000090 }");
    SceneObject& panel = scenery.Add("size: 920 1200\nImage { sprite: \"ui/panel\", type: Sliced }");
    SceneObject& rays = scenery.Add("size: 900 900\nImage { sprite: \"effects/star\", color: #FFD34D80 }");
    // Panel and rays move without end, so DrawnFrames can't pass over a frame as unchanged.
    Tween::ScaleTo(panel, 0.8f, 0.3f).SetLoops(kForever, Loop::BackAndForth);
    Tween::RotateTo(rays, 360, 5).SetLoops(kForever);
    scenery.Measure();
}
BENCHMARK(BoardUnderPopup)->Apply(OnBothScreens);

/// Two landscapes that fade into each other, under a strip of numbered tiles.
void FlungStrip(benchmark::State& state) {
    Scenery scenery(state);
    scenery.AddLandscape();
    SceneObject& fading = scenery.AddLandscape();
    // Fading the second landscape is enough: as it goes to 0, the first one shows through.
    Tween::FadeTo(fading.Get<Graphic>(), 0, 0.5f).SetLoops(kForever, Loop::BackAndForth);
    SceneObject& view = scenery.Add("anchor: stretch-width\nsize: 0 160\nMask");
    auto& list = view.Add<RecyclingList>();
    list.SetAxes(true, false);
    list.SetContent(&scenery.Add("", &view));
    list.SetItem(&scenery.AddTile({}, 160, "", &view));
    // Added before Reset, so that no row is filled without it. It writes the label from the index
    // alone, whatever the row showed before.
    list.filling.Add([](SceneObject& row, int index) { row.GetInChildren<Text>()->SetText(std::to_string(index)); });
    list.Reset(5000);
    list.ScrollTo(600, 10);
    scenery.Measure();
}
BENCHMARK(FlungStrip)->Apply(OnBothScreens);

} // namespace
