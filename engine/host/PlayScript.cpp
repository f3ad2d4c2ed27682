#include "engine/host/PlayScript.h"

#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/EventSystem.h"

#include <algorithm>
#include <map>
#include <sstream>

namespace Engine {
namespace {

constexpr float kScriptHeight = 1920;
constexpr int kDragFrames = 12;

const std::map<std::string, size_t>& Verbs() { // with the number of words they take at least
    static const auto& verbs = *new std::map<std::string, size_t>{
        {"wait", 1},   {"gone", 1},       {"tap", 1},        {"drag", 4},       {"key", 1},  {"type", 1},
        {"frames", 1}, {"screenshot", 1}, {"background", 1}, {"low-memory", 0}, {"quit", 0},
    };
    return verbs;
}

/// Whether a tap there would reach the object: it is on top, and its screen takes input.
bool TakesTaps(const SceneObject& object, Vector2 point) {
    PointerData pointer(0);
    pointer.position = point;
    std::vector<RaycastResult> hits;
    EventSystem::RaycastAll(pointer, hits);
    if (hits.empty() || !CanvasGroup::IsInteractable(object))
        return false;
    const SceneObject* top = hits.front().object;
    return top == &object || top->IsDescendantOf(object);
}

} // namespace

PlayScript::PlayScript(const std::string& text, Host host) : _host(std::move(host)) {
    std::istringstream lines(text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        std::istringstream words(line.substr(0, line.find('#')));
        Step step{.line = number, .verb = {}, .words = {}};
        if (!(words >> step.verb))
            continue;
        for (std::string word; words >> word;)
            step.words.push_back(word);
        const auto verb = Verbs().find(step.verb);
        if (verb == Verbs().end() || step.words.size() < verb->second)
            throw FormatException("Line " + std::to_string(number) + " of the play-through is not understood: " + line);
        _steps.push_back(std::move(step));
    }
}

InputFrame PlayScript::Next() {
    if (_frames.empty() && !_steps.empty()) {
        const Step step = _steps.front();
        if (Try(step)) {
            _waited = 0;
            if (!_steps.empty())
                _steps.pop_front();
        } else if (++_waited > kPatience) {
            Fail(step, "it never came to that");
        }
    }
    if (_frames.empty())
        Press(_pointer, false);
    InputFrame frame = std::move(_frames.front());
    _frames.pop_front();
    return frame;
}

void PlayScript::Fail(const Step& step, const std::string& reason) {
    Console::Error("The play-through stops at line " + std::to_string(step.line) + " (" + step.verb + "): " + reason);
    _steps.clear();
    Application::Current().Quit();
}

bool PlayScript::Try(const Step& step) {
    const auto exists = [&] { return World::Current().FindObject(step.words[0]) != nullptr; };
    if (step.verb == "wait")
        return exists();
    if (step.verb == "gone")
        return !exists();
    if (step.verb == "tap")
        return TryTap(step);
    if (step.verb == "drag") {
        Drag(PointOf(step, 0), PointOf(step, 2), kDragFrames);
    } else if (step.verb == "key") {
        Press(_pointer, false);
        _frames.back().keys.push_back({.key = ParseArgument<Key>(step.words[0])});
    } else if (step.verb == "type") {
        Press(_pointer, false);
        _frames.back().text = step.words[0];
    } else if (step.verb == "frames") {
        for (int i = ParseArgument<int>(step.words[0]); i > 0; --i)
            Press(_pointer, false);
    } else if (step.verb == "screenshot") {
        _host.takeScreenshot(step.words[0]);
    } else if (step.verb == "background") {
        _host.sendToBackground(ParseArgument<double>(step.words[0]));
    } else if (step.verb == "low-memory") {
        Guard([] { Application::Current().lowMemory.Raise(); });
    } else {
        Application::Current().Quit();
    }
    return true;
}

bool PlayScript::TryTap(const Step& step) {
    Vector2 point;
    if (step.words.size() >= 2) {
        point = PointOf(step, 0);
    } else if (const SceneObject* object = World::Current().FindObject(step.words[0])) {
        const Transform& transform = object->GetTransform();
        point = Screen::Current().ToPixel(transform.ToWorld(transform.GetRect().Center()));
        if (!TakesTaps(*object, point))
            return false;
    } else {
        return false;
    }
    Drag(point, point, 2);
    return true;
}

void PlayScript::Drag(Vector2 from, Vector2 to, int frames) {
    Press(from, false);
    for (int i = 0; i <= frames; ++i)
        Press(Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)), true);
    Press(to, false);
}

void PlayScript::Press(Vector2 point, bool isHeld) {
    _pointer = point;
    InputFrame frame;
    frame.mouse = point;
    frame.buttons[InputFrame::Left] = isHeld;
    _frames.push_back(std::move(frame));
}

Vector2 PlayScript::PointOf(const Step& step, size_t firstWord) const {
    const Vector2 point{ParseArgument<float>(step.words[firstWord]), ParseArgument<float>(step.words[firstWord + 1])};
    return point * (Screen::Current().Height() / kScriptHeight);
}

} // namespace Engine
