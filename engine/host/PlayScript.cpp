#include "engine/host/PlayScript.h"

#include "engine/assets/language/Faults.h"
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

Vector2 CentreOf(const SceneObject& object) {
    const Transform& transform = object.GetTransform();
    return Screen::Current().ToPixel(transform.ToWorld(transform.GetRect().Center()));
}

/// What keeps a tap on the object's centre from reaching it; empty when nothing does.
std::string Obstacle(const SceneObject& object) {
    if (!CanvasGroup::IsInteractable(object))
        return "its screen takes no input";
    PointerData pointer(0);
    pointer.position = CentreOf(object);
    std::vector<RaycastResult> hits;
    EventSystem::RaycastAll(pointer, hits);
    if (hits.empty())
        return "nothing takes taps there";
    const SceneObject* top = hits.front().object;
    return top == &object || top->IsDescendantOf(object) ? "" : "'" + top->Name() + "' lies over it";
}

void CollectNames(const std::vector<std::unique_ptr<SceneObject>>& objects, std::vector<std::string>& names) {
    for (const auto& object : objects) {
        if (!object->IsActive())
            continue;
        names.push_back(object->Name());
        CollectNames(object->Children(), names);
    }
}

std::vector<std::string> ActiveNames() {
    std::vector<std::string> names;
    for (const Scene* scene : World::Current().Scenes())
        CollectNames(scene->Roots(), names);
    return names;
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
    if (_frames.empty() && !_steps.empty())
        Advance();
    if (_frames.empty())
        Press(_pointer, false);
    InputFrame frame = std::move(_frames.front());
    _frames.pop_front();
    return frame;
}

void PlayScript::Advance() {
    const Step step = _steps.front();
    try {
        if (Try(step)) {
            _waited = 0;
            _steps.pop_front();
        } else if (++_waited > kPatience) {
            Fail(step, WhyNot(step));
        }
    } catch (const Exception& error) {
        Fail(step, error.what());
    }
}

std::string PlayScript::WhyNot(const Step& step) {
    const std::string& name = step.words[0];
    if (step.verb == "gone")
        return "it is still there";
    if (const SceneObject* object = World::Current().FindObject(name))
        return Obstacle(*object);
    return "no active object has this name" + DidYouMean(name, ActiveNames());
}

void PlayScript::Fail(const Step& step, const std::string& reason) {
    std::string text = step.verb;
    for (const std::string& word : step.words)
        text += " " + word;
    Console::Error("The play-through stops at line " + std::to_string(step.line) + " (" + text + "): " + reason);
    _hasFailed = true;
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
    } else {
        const SceneObject* object = World::Current().FindObject(step.words[0]);
        if (!object || !Obstacle(*object).empty())
            return false;
        point = CentreOf(*object);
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
