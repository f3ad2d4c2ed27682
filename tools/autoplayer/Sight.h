#pragma once

// What is on the screen now. It only reads.

#include "game/board/Forward.h"

#include "engine/base/Math.h"

#include <optional>

namespace Brindle::UI {
class UIScreen;
}

namespace Lexmoor::Autoplay::Sight {

/// Something that takes a tap, and where.
struct Target {
    std::string Name;
    /// With the names of what it lies in.
    std::string Path;
    Vector2 Point;
};

UI::UIScreen* Top();
/// The name of the topmost screen; empty when there is none.
std::string TopScreen();
/// The names of all, from the top down.
std::string Screens();

/// All that a finger reaches, be it only through the hole in a tutorial's shade.
std::vector<Target> Targets();
std::optional<Target> TargetAt(Vector2 point);
/// By its name, that of something it lies in, or a path of several.
std::optional<Target> TargetNamed(std::string_view name);

/// The board with a level on it, covered or not; else none.
BoardSceneController* Board();
/// The board, while no screen lies over it.
BoardSceneController* OpenBoard();
/// The wheel takes a swipe.
bool IsWheelFree(const BoardSceneController& board);
/// The letters' places on the wheel; empty when it lacks one.
std::vector<Vector2> WayOf(const std::string& word, const BoardSceneController& board);
/// One of three letters that counts besides the board's own; empty when there is none.
std::string BonusWord(BoardSceneController& board);
/// Over a word in a field of letters; empty on other boards.
std::vector<Vector2> WayOverField(const BoardSceneController& board);

} // namespace Lexmoor::Autoplay::Sight
