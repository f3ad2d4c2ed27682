/*
 * Plays a text of steps as if a person sat at the screen. The constructor reads the whole script
 * into steps, each with its line, verb and words. After that `Next` is called once a frame and
 * hands out one queued `InputFrame`; when the queue is empty it first tries the step at the front.
 * A verb returns an empty hindrance when it is done, and otherwise is tried again in the next
 * frame until patience runs out. `Fail` ends the script and the program, and `Stop` turns steps
 * left over into a failure.
 */
#include "engine/host/PlayScript.h"

#include "engine/base/Application.h"
#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/base/Fields.h"
#include "engine/host/ObjectPath.h"
#include "engine/scene/LayoutDump.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/input/Blindfold.h"

#include <algorithm>
#include <cstdio>
#include <iomanip>
#include <map>
#include <sstream>

namespace Engine {
namespace {

using Words = std::vector<std::string>;

// Points in a script are written for a screen of this height, whatever the real one is.
constexpr float kScriptHeight = 1920;
constexpr int kTapFrames = 2;
constexpr int kSwipeFrames = 4;
constexpr int kDragFrames = 12;

// A # where a word would begin ends the line, while one inside a word or quotes belongs to it:
// `tap "Play now" # start` gives the two words `tap` and `Play now`.
Words Split(const std::string& line) {
    std::istringstream text(line);
    Words words;
    for (std::string word; (text >> std::ws).peek() != '#' && text >> std::quoted(word);)
        words.push_back(word);
    return words;
}

std::string Join(const Words& words) {
    std::string text;
    for (const std::string& word : words)
        text += (text.empty() ? "" : " ") + word;
    return text;
}

// Both axes use the same factor, so shapes are kept. On a screen 960 high it is 0.5, and "540
// 1200" becomes (270, 600). As nothing is added, this serves for distances as well as for places.
Vector2 PointOf(const Words& words, size_t first) {
    const Vector2 point{ParseArgument<float>(words[first]), ParseArgument<float>(words[first + 1])};
    return point * (Screen::Current().Height() / kScriptHeight);
}

/// The first object of the path that a finger reaches; else `hindrance` says why there is none.
const SceneObject* Reach(const std::string& path, Gesture gesture, std::string& hindrance) {
    // Several objects may share a path, and a covered one doesn't stop the search. `hindrance` is
    // left as it was on success, which `Tap` relies on.
    const auto objects = FindByPath(path);
    for (const SceneObject* object : objects)
        if (ObstacleTo(*object, gesture).empty())
            return object;
    hindrance = objects.empty() ? WhyNotFound(path) : ObstacleTo(*objects.back(), gesture);
    return nullptr;
}

std::string Present(const std::string& path) { return FindByPath(path).empty() ? WhyNotFound(path) : ""; }

// The object must exist and be switched off. One that isn't in the scene at all is a hindrance, so
// that a misspelt path can't pass.
std::string Hidden(const std::string& path) {
    if (!FindByPath(path).empty())
        return "it is still shown";
    return FindByPath(path, Search::WithInactive).empty() ? WhyNotFound(path) : "";
}

std::string Expect(const Words& words) {
    // With one word the text may be anywhere in the world; with two, the first is the path to look
    // below. The text must match a label entirely.
    const bool isAnywhere = words.size() == 1;
    const auto objects = isAnywhere ? World::Current().Roots() : FindByPath(words[0]);
    if (objects.empty() && !isAnywhere)
        return WhyNotFound(words[0]);
    std::string said;
    for (const SceneObject* object : objects) {
        for (const Text* label : object->GetAllInChildren<Text>()) {
            // Labels that can't be seen neither match nor appear in the message.
            if (!label->IsActiveAndEnabled())
                continue;
            if (label->GetText() == words.back())
                return "";
            said += " \"" + label->GetText() + "\"";
        }
    }
    return said.empty() ? "there is no text" : "the texts are" + said;
}

std::string Dump(const std::string& path) {
    for (const SceneObject* object : FindByPath(path))
        std::puts(DumpLayout(*object).c_str());
    // Nothing is printed while the path finds nothing, so the step waits for the object and then
    // prints once.
    return Present(path);
}

} // namespace

// The limits count the words after the verb. As `run` is called again after each hindrance, it
// must not queue frames before it knows that it can go through.
struct PlayScript::Verb {
    std::string_view name;
    size_t leastWords;
    size_t mostWords;
    Hindrance (*run)(PlayScript& script, const Words& words);
};

const PlayScript::Verb* PlayScript::FindVerb(const std::string& name) {
    constexpr size_t kAny = 1000;
    // Steps keep pointers into this table, which is why it is static.
    static constexpr Verb kVerbs[] = {
        {"wait", 1, 1, [](PlayScript&, const Words& words) { return Present(words[0]); }},
        {"gone", 1, 1, [](PlayScript& script, const Words& words) { return script.Gone(words); }},
        {"hidden", 1, 1, [](PlayScript&, const Words& words) { return Hidden(words[0]); }},
        {"expect", 1, 2, [](PlayScript&, const Words& words) { return Expect(words); }},
        {"dump", 1, 1, [](PlayScript&, const Words& words) { return Dump(words[0]); }},
        {"tap", 1, 2, [](PlayScript& script, const Words& words) { return script.Tap(words); }},
        {"swipe", 1, kAny, [](PlayScript& script, const Words& words) { return script.Swipe(words); }},
        {"drag", 3, 4, [](PlayScript& script, const Words& words) { return script.Drag(words); }},
        {"scroll", 2, 2, [](PlayScript& script, const Words& words) { return script.Scroll(words); }},
        {"key", 1, 1,
         [](PlayScript& script, const Words& words) {
             // Holds the key back for as long as this lasts; the step is tried again in the next
             // frame.
             if (Blindfold::IsAnyOn())
                 return Hindrance("what has just come by itself takes none yet");
             script.AddFrame(script._pointer).keys.push_back({.key = ParseArgument<Key>(words[0])});
             return Hindrance();
         }},
        {"type", 1, kAny,
         [](PlayScript& script, const Words& words) {
             script.AddFrame(script._pointer).keys.push_back({.key = Key::Text, .text = Join(words)});
             return Hindrance();
         }},
        {"frames", 1, 1,
         [](PlayScript& script, const Words& words) {
             // Zero or less queues nothing, but `Next` still fills in one idle frame for the step.
             for (int i = ParseArgument<int>(words[0]); i > 0; --i)
                 script.AddFrame(script._pointer);
             return Hindrance();
         }},
        {"screenshot", 1, 1,
         [](PlayScript& script, const Words& words) {
             // Runs while the input of a frame is being made, so the picture shows the state that
             // the frame before has left.
             script._host.takeScreenshot(words[0]);
             return Hindrance();
         }},
        {"background", 1, 1,
         [](PlayScript& script, const Words& words) {
             script._host.sendToBackground(ParseArgument<double>(words[0]));
             return Hindrance();
         }},
        {"low-memory", 0, 0,
         [](PlayScript&, const Words&) {
             Guard([] { Application::Current().lowMemory.Raise(); });
             return Hindrance();
         }},
        {"quit", 0, 0,
         [](PlayScript&, const Words&) {
             Application::Current().Quit();
             return Hindrance();
         }},
    };
    const auto found = std::ranges::find(kVerbs, name, &Verb::name);
    return found == std::end(kVerbs) ? nullptr : found;
}

// The whole text is checked before anything is played, so a mistake in the last line throws here
// and not after minutes. Lines that are empty or hold only a comment are skipped but still
// counted.
PlayScript::PlayScript(const std::string& text, Host host) : _host(std::move(host)) {
    std::istringstream lines(text);
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        Words words = Split(line);
        if (words.empty())
            continue;
        const Verb* verb = FindVerb(words[0]);
        // From here on `words` holds only what follows the verb, as the limits and the `run`
        // functions expect.
        words.erase(words.begin());
        if (!verb || words.size() < verb->leastWords || words.size() > verb->mostWords)
            throw FormatException("Line " + std::to_string(number) + " of the play-through is not understood: " + line);
        // Such paths are watched from the first frame, since the object may come and go long
        // before its step is reached.
        if (verb->name == "gone")
            _unseen.insert(words[0]);
        _steps.push_back({number, verb, std::move(words)});
    }
}

InputFrame PlayScript::Next() {
    // Done at every call, also while frames are still queued, so that an object that is there only
    // during a stroke counts as seen.
    std::erase_if(_unseen, [](const std::string& path) { return !FindByPath(path).empty(); });
    if (_frames.empty() && !_steps.empty())
        Advance();
    // A hindered step, or one that needs no input, leaves the queue empty. The game still gets a
    // frame, with the pointer where it was.
    if (_frames.empty())
        AddFrame(_pointer);
    InputFrame frame = std::move(_frames.front());
    _frames.pop_front();
    return frame;
}

// Also reached when a limit on frames ends the run early: a script that wasn't played to its end
// has failed.
void PlayScript::Stop() {
    if (!_steps.empty())
        Fail("the program has ended");
}

// Tries the front step once. A hindrance may come back `kPatience` times in a row, and the next
// one fails the script; the count starts anew with each step that is done. An exception isn't
// waited out, because it fails at once.
void PlayScript::Advance() {
    try {
        const Hindrance hindrance = _steps.front().verb->run(*this, _steps.front().words);
        if (hindrance.empty()) {
            _waited = 0;
            _steps.pop_front();
        } else if (++_waited > kPatience) {
            Fail(hindrance);
        }
    } catch (const Exception& error) {
        Fail(error.what());
    }
}

// Needs a step at the front. `step` refers into `_steps`, so the message is written before they
// are cleared.
void PlayScript::Fail(const std::string& reason) {
    const Step& step = _steps.front();
    Console::Error("The play-through stops at line " + std::to_string(step.line) + " (" + std::string(step.verb->name) +
                   " " + Join(step.words) + "): " + reason);
    _hasFailed = true;
    _steps.clear();
    Application::Current().Quit();
}

// --- Steps -----------------------------------------------------------------------------------------------------------

PlayScript::Hindrance PlayScript::Gone(const Words& words) {
    // Without this, a misspelt path would pass as gone at the first try.
    if (_unseen.contains(words[0]))
        return "it has never been there";
    return FindByPath(words[0]).empty() ? "" : "it is still there";
}

PlayScript::Hindrance PlayScript::Tap(const Words& words) {
    Hindrance hindrance;
    // One word is a path, two are a point. A point is tapped without asking what lies there, so
    // only a path can leave a hindrance.
    const SceneObject* object = words.size() == 1 ? Reach(words[0], Gesture::Tap, hindrance) : nullptr;
    if (hindrance.empty()) {
        const Vector2 point = object ? CentreOf(*object) : PointOf(words, 0);
        Stroke(std::array{point, point}, kTapFrames);
    }
    return hindrance;
}

PlayScript::Hindrance PlayScript::Swipe(const Words& words) {
    // The folder of the first word goes for later words without a slash: "board/a b" visits
    // "board/a" and "board/b".
    const std::string place = words[0].substr(0, words[0].rfind('/') + 1);
    std::map<std::string, size_t> uses;
    std::vector<Vector2> points;
    for (const std::string& word : words) {
        const std::string path = word.find('/') == std::string::npos ? place + word : word;
        const auto objects = FindByPath(path);
        // A path that is repeated takes its next match each time: "board/b b" goes from the first
        // `b` to the second.
        const size_t index = uses[path]++;
        if (index >= objects.size())
            return objects.empty() ? WhyNotFound(path) : "there is no further '" + path + "'";
        // Only the start is checked, as that is where the finger comes down.
        if (Hindrance obstacle = points.empty() ? ObstacleTo(*objects[index], Gesture::Swipe) : ""; !obstacle.empty())
            return obstacle;
        points.push_back(CentreOf(*objects[index]));
    }
    // Frames are queued only once all points are known, so a hindered swipe can be tried again
    // from the start.
    Stroke(points, kSwipeFrames);
    return "";
}

PlayScript::Hindrance PlayScript::Drag(const Words& words) {
    Hindrance hindrance;
    // Four words are a start and an end. Three are an object and the distance to drag it from its
    // centre.
    if (words.size() == 4)
        Stroke(std::array{PointOf(words, 0), PointOf(words, 2)}, kDragFrames);
    else if (const SceneObject* object = Reach(words[0], Gesture::Swipe, hindrance))
        Stroke(std::array{CentreOf(*object), CentreOf(*object) + PointOf(words, 1)}, kDragFrames);
    return hindrance;
}

PlayScript::Hindrance PlayScript::Scroll(const Words& words) {
    Hindrance hindrance;
    if (const SceneObject* object = Reach(words[0], Gesture::Swipe, hindrance)) {
        const int steps = ParseArgument<int>(words[1]);
        // One frame for each notch: -3 queues three frames of -1, and 0 queues none.
        for (int i = 0; i < std::abs(steps); ++i)
            AddFrame(CentreOf(*object)).scroll.y = steps < 0 ? -1 : 1;
    }
    return hindrance;
}

// Moves the pointer to the start, presses, goes along each leg and lets go at the end. Three
// points with 4 frames a leg take 1 + 1 + 8 + 1 = 11 frames; a tap, with both points the same,
// takes 5. `points` must not be empty.
void PlayScript::Stroke(std::span<const Vector2> points, int frames) {
    AddFrame(points.front());
    AddFrame(points.front(), true);
    for (size_t next = 1; next < points.size(); ++next)
        for (int i = 1; i <= frames; ++i)
            AddFrame(Lerp(points[next - 1], points[next], static_cast<float>(i) / static_cast<float>(frames)), true);
    AddFrame(points.back());
}

InputFrame& PlayScript::AddFrame(Vector2 point, bool isHeld) {
    // Remembered so that keys, text and idle frames that follow leave the pointer in place. The
    // frame is returned for the caller to add keys or scrolling before it is played.
    _pointer = point;
    InputFrame& frame = _frames.emplace_back();
    frame.mouse = point;
    frame.buttons[InputFrame::Left] = isHeld;
    return frame;
}

} // namespace Engine
