#pragma once

// Which letters a finger means on its way over the wheel. Places are in any one unit.

#include "game/Forward.h"

#include "engine/base/Event.h"
#include "engine/base/Math.h"

#include <optional>
#include <vector>

namespace Lexmoor {

class WheelGesture {
public:
    Event<size_t> Selected;
    /// The finger went back: the last letter is taken off.
    Event<size_t> Deselected;

    /// A letter is touched within `reach` of its centre.
    void Begin(std::vector<Vector2> centers, float reach, Vector2 point);
    /// All the way counts, not only its end: a fast finger is seen only now and then.
    void MoveTo(Vector2 point);
    /// A frame has passed.
    void Pass(float seconds);
    /// The finger is lifted where it is.
    void End();
    /// Forgets the word without telling.
    void Clear();
    /// Whether another finger that is pressed there begins the next word.
    bool IsOnLetter(Vector2 point) const;

    /// Indexes of the centres, in the order of the word.
    const std::vector<size_t>& Selection() const { return _selection; }

private:
    /// A letter that the finger touches while it may be heading for another one. It counts if the finger turns, rests
    /// or is lifted there.
    struct Brush {
        size_t letter;
        Vector2 closest;
    };

    void Visit(Vector2 point);
    void LeaveBrushed(Vector2 point);
    std::optional<size_t> LetterAt(Vector2 point, float reach) const;
    bool IsHeadingFor(size_t letter, Vector2 point) const;
    bool IsSelected(size_t letter) const;
    bool IsWayBack(size_t letter) const;
    float SureReach(size_t letter) const;
    void Enter(size_t letter);

    std::vector<Vector2> _centers;
    float _reach = 0;
    Vector2 _point;
    float _wayInFrame = 0;
    float _restTime = 0;
    std::vector<size_t> _selection;
    std::optional<Brush> _brush;
};

/// Where the letters of a wheel stand, and how large they are.
class WheelLayout {
public:
    WheelLayout(Vector2 wheelSize, size_t letterCount);

    Vector2 LetterSize() const { return _wheelSize * _proportion; }
    /// From the wheel's centre. The first letter is at the top, the others follow counter-clockwise.
    Vector2 LetterPosition(size_t index) const;

private:
    Vector2 _wheelSize;
    size_t _letterCount;
    float _proportion;
};

} // namespace Lexmoor
