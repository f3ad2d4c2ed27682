#pragma once

// A play-through written as text, one step a line, so that a machine can play the game. Objects are named by a name or
// a path (ObjectPath.h); what has blanks in it stands in double quotes.
//
//     wait settings               # until such an object is active
//     gone settings               # until none is; it must have been there since the play-through began
//     hidden shop_button          # until it is there, but switched off
//     expect coins "1,200"        # until it, or a label in it, says this; without an object: until any label does
//     tap list/2/buy              # its centre, once it takes taps; or a point: tap 540 960
//     swipe wheel/T O O           # one press held through these; later names are looked for where the first one is,
//                                 # and a repeated name takes the next such object
//     drag 540 1500 540 700       # canvas units from the lower left corner of a screen 1920 high
//     drag list 0 600             # from its centre, so far
//     scroll list -5              # steps of the mouse wheel over it; up is positive
//     key Escape                  # once the player can have seen what has come by itself
//     type Hello there
//     frames 30                   # let so many frames pass
//     screenshot settings.png
//     dump settings               # prints what lies in it, with names and rectangles
//     background 5                # send the game away for so many seconds
//     low-memory                  # the phone asks for memory
//     quit                        # without a window, the last line's end is the program's, too
//
// A step that can't be done within `kPatience` frames is an error on the console and ends the program.

#include "engine/ui/input/InputFrame.h"

#include <deque>
#include <filesystem>
#include <functional>
#include <set>
#include <span>
#include <string>
#include <vector>

namespace Engine {

class PlayScript {
public:
    static constexpr int kPatience = 1200;

    /// What a script asks of the host.
    struct Host {
        std::function<void(const std::filesystem::path&)> takeScreenshot;
        std::function<void(double seconds)> sendToBackground;
    };

    PlayScript(const std::string& text, Host host);

    /// The input of the next frame.
    InputFrame Next();
    /// The program ends: a step that is still to come has failed.
    void Stop();
    bool IsOver() const { return _steps.empty() && _frames.empty(); }
    bool HasFailed() const { return _hasFailed; }

private:
    using Words = std::vector<std::string>;
    /// Why a step has to be tried again in the next frame; empty when it is done.
    using Hindrance = std::string;
    struct Verb;
    struct Step {
        int line;
        const Verb* verb;
        Words words;
    };

    static const Verb* FindVerb(const std::string& name);
    void Advance();
    void Fail(const std::string& reason);

    Hindrance Gone(const Words& words);
    Hindrance Tap(const Words& words);
    Hindrance Swipe(const Words& words);
    Hindrance Drag(const Words& words);
    Hindrance Scroll(const Words& words);

    /// One press that takes `frames` from each point to the next.
    void Stroke(std::span<const Vector2> points, int frames);
    InputFrame& AddFrame(Vector2 point, bool isHeld = false);

    Host _host;
    std::deque<Step> _steps;
    std::deque<InputFrame> _frames; // already decided
    std::set<std::string> _unseen;  // what is to be gone, and has not been there yet
    Vector2 _pointer;
    int _waited = 0;
    bool _hasFailed = false;
};

} // namespace Engine
