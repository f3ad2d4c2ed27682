/*
 * Measures two costs of templates apart from each other: reading the text, and making scene
 * objects from a template that is already read. Both benchmarks take the same generated text from
 * Screen, which also registers the Widget component that the text names. The keys in that text,
 * the names in VisitFields and the names of the rows must stay in step.
 */
#include "engine/assets/BoundEvent.h"
#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"

#include <benchmark/benchmark.h>

#include <string>

using namespace Engine;

namespace {

/// As many fields of all kinds as a widget has.
class Widget : public Component {
public:
    // Screen's text sets each of these fields but isOn and template, which keep their defaults.
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("text", _text);
        fields.Field("color", _color);
        fields.Field("size", _size);
        fields.Field("offset", _offset);
        fields.Field("isOn", _isOn);
        fields.Field("template", _template);
        fields.Field("target", _target);
        fields.Field("others", _others);
        fields.Field("clicked", _clicked);
        fields.Operation<&Widget::Press>("Press", this);
    }
    // Does nothing; it is there so that "clicked: row3.Press" has an operation to bind to.
    void Press() {}

private:
    std::string _text;
    Color _color;
    float _size = 0;
    Vector2 _offset;
    bool _isOn = false;
    std::shared_ptr<Template> _template;
    Ref<Widget> _target;
    std::vector<Ref<Widget>> _others;
    BoundEvent<> _clicked;
};

/// A screen of 50 objects with two widgets each.
std::string Screen() {
    // Screen runs anew with each run of either benchmark, so the registry gets this same name
    // several times.
    ComponentRegistry::Current().Add<Widget>("Widget");
    std::string text = "object screen {\n";
    // The rows are row0 to row49. Every widget refers to row0, row1, row2 and row3, so these four
    // must exist.
    for (int i = 0; i < 50; ++i) {
        const std::string name = "row" + std::to_string(i);
        text +=
            "    object " + name + " {\n        anchor: stretch-top\n        offsets: 10 0 10 0\n        size: 0 80\n";
        for (int k = 0; k < 2; ++k)
            text += "        Widget {\n            text: \"some.longer.localised.key\"\n            color: #FF8000\n"
                    "            size: 48\n            offset: 10 20\n            target: row0\n"
                    "            others: [row1, row2]\n            clicked: row3.Press\n        }\n";
        text += "    }\n";
    }
    return text + "}\n";
}

void Read(benchmark::State& state) {
    const std::string text = Screen();
    // A new Template each time, so that no tree read before can be used again.
    for (auto _ : state)
        Template("screen", text).Root();
}
BENCHMARK(Read)->Unit(benchmark::kMicrosecond);

void Instantiate(benchmark::State& state) {
    World world;
    Template screen("screen", Screen());
    // Asks for the tree once before the loop, so that reading is not timed with the first copy.
    screen.Root();
    for (auto _ : state) {
        SceneObject& copy = screen.Instantiate();
        // Clearing away the copy and ending the frame are not timed, but must happen: otherwise
        // the copies would pile up from one iteration to the next.
        state.PauseTiming();
        copy.Destroy();
        world.RunStarts();
        world.RunUpdates();
        world.EndFrame();
        state.ResumeTiming();
    }
}
BENCHMARK(Instantiate)->Unit(benchmark::kMicrosecond);

} // namespace
