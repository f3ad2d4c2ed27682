#pragma once

// The device with the game on it, as a hand uses it. Every gesture takes its frames before it returns; points are
// pixels.

#include "engine/host/Host.h"

#include <deque>

namespace Lexmoor::Autoplay {

struct Options;
struct Record;

class Phone {
public:
    using Point = Engine::Vector2;

    /// Starts the game. What `afterFrame` raises ends the gesture that is under way.
    Phone(const Options& options, Record& record, std::function<void()> afterFrame);

    void Wait(int frames);
    /// As a hand does: it trembles, and now and then a second finger comes along.
    void Tap(Point point);
    /// Presses the first point and passes through the others. The finger stays down.
    void Trace(std::span<const Point> points, int framesBetween);
    void Lift();
    void Scroll(Point point, float steps);
    void Press(Engine::Key key);
    void Type(const std::string& text);
    void PutAway(double seconds);
    void RunLowOnMemory();
    void CloseGame();

    /// Notes what the player is about to do.
    void Tell(const std::string& move);
    /// Prints the last moves and the screens, and takes a screenshot.
    void ShowLastMoments();

private:
    void TapWithTwoFingers(Point first, Point second);
    void Frame();
    void NoteTime(double processorSeconds, double seconds);
    void PictureNewScreen();
    void PictureScreen(const std::string& screen);

    const Options& _options;
    Record& _record;
    std::function<void()> _afterFrame;
    Engine::Host _host;
    Engine::InputFrame _input;
    std::deque<std::string> _lastMoves;
    std::string _screen;
    int _framesOnScreen = 0;
};

} // namespace Lexmoor::Autoplay
