#pragma once

// What the host saw since the last frame. Positions are screen pixels from the lower left corner.

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <array>
#include <string>
#include <vector>

namespace Engine {

/// The keys that the engine or the game asks for. `Escape` is also the device's back key.
enum class Key {
    Escape,
    Enter,
    Tab,
    Space,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    A,
    C,
    V,
    X,
    Text, // whatever was typed
};
ENUM_NAMES(Key, Escape, Enter, Tab, Space, Backspace, Delete, Left, Right, Up, Down, Home, End, A, C, V, X, Text)

struct KeyPress {
    Key key;
    bool isRepeat = false; // held down, and not new in this frame
    bool hasShift = false;
    bool hasControl = false;
    std::string text = {}; // of `Key::Text`
};

struct Touch {
    enum class Phase { Began, Moved, Ended };

    int id; // the same for as long as the finger stays down
    Vector2 position;
    Phase phase = Phase::Moved;
    std::vector<Vector2> way = {}; // where it came by; may be empty
    // Filled in by the engine.
    Vector2 delta = {};
    float deltaTime = 0;
};

struct InputFrame {
    enum Button { Left, Right, Middle };

    bool hasMouse = true;
    Vector2 mouse;
    std::array<bool, 3> buttons{}; // held down; a click within one frame is told in two
    Vector2 scroll;                // wheel steps; positive is up and right
    std::vector<Touch> touches;
    std::vector<Vector2> way;   // where the held mouse came by; may be empty
    std::vector<KeyPress> keys; // with what was typed, in the order it came
};

} // namespace Engine
