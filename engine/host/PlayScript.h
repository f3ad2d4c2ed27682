#pragma once

// A play-through written as text, one step a line, so that a machine can play the game:
//
//     wait main-screen            # until an active object has this name
//     tap settings-button         # its centre, once it takes taps; or a point: tap 540 960
//     drag 540 1500 540 700       # canvas units from the lower left corner of a screen 1920 high
//     key Escape
//     type Hello
//     frames 30                   # let so many frames pass
//     gone settings-popup
//     screenshot settings.png
//     background 5                # send the game away for so many seconds
//     low-memory                  # the phone asks for memory
//     quit                        # without a window, the last line's end is the program's, too
//
// A step that can't be done within `kPatience` frames is an error on the console and ends the program.

#include "engine/ui/input/InputFrame.h"

#include <deque>
#include <filesystem>
#include <functional>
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
    bool IsOver() const { return _steps.empty() && _frames.empty(); }
    bool HasFailed() const { return _hasFailed; }

private:
    struct Step {
        int line;
        std::string verb;
        std::vector<std::string> words;
    };

    void Advance();
    /// False when the step has to be tried again in the next frame.
    bool Try(const Step& step);
    bool TryTap(const Step& step);
    void Drag(Vector2 from, Vector2 to, int frames);
    void Press(Vector2 point, bool isHeld);
    Vector2 PointOf(const Step& step, size_t firstWord) const;
    static std::string WhyNot(const Step& step);
    void Fail(const Step& step, const std::string& reason);

    Host _host;
    std::deque<Step> _steps;
    std::deque<InputFrame> _frames; // already decided
    Vector2 _pointer;
    int _waited = 0;
    bool _hasFailed = false;
};

} // namespace Engine
