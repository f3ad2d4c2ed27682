/*
 * Decides which letters a finger means while it crosses the wheel. MoveTo cuts the way into short
 * steps, and Visit either enters a letter at once or keeps it as a brush when the finger may only
 * be passing. A brush is settled by a turn in LeaveBrushed, a rest in Pass or the lift in End.
 * Enter changes the selection and tells the listeners. WheelLayout works on its own and places the
 * letters on a ring that fits the wheel.
 */
#include "game/board/wheel/WheelGesture.h"

#include <numbers>

namespace Lexmoor {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;

// In parts of the reach.
constexpr float kPressReach = 1.35f; // nobody presses the wheel without meaning a letter
constexpr float kBackReach = 0.8f;   // a finger that trembles between two letters doesn't undo the second
constexpr float kStep = 0.15f;
constexpr float kRestSpeed = 1; // per second

constexpr float kRestTime = 0.08f;
/// A letter that is so much farther than another one may be reached by passing that one.
constexpr float kBeyond = 1.5f;
constexpr float kPassingShare = 0.5f;

/// A way that bends by more than this on a letter was not just passing by.
constexpr float kTurn = 50 * kPi / 180;

constexpr float kLetterMargin = 15;
constexpr float kRimMargin = 0.03f;
constexpr size_t kFewestLetters = 3;

float AngleBetween(Vector2 a, Vector2 b) {
    const float lengths = a.Length() * b.Length();
    // Without a length there is no direction, and the angle counts as 0. Rounding can push the
    // cosine just past 1, where acos has no result, hence the clamp.
    return lengths < 1e-15f ? 0 : std::acos(std::clamp((a.x * b.x + a.y * b.y) / lengths, -1.0f, 1.0f));
}

/// The radius of so many discs that touch each other and the rim.
float LetterRadius(float wheelRadius, size_t count) {
    // At least three, which keeps this factor below 1. With two it would be 1, and the radius
    // below would jump between 0 and the whole wheel without settling.
    const float halfChordPerRadius = std::sin(kPi / static_cast<float>(std::max(count, kFewestLetters)));
    float radius = 0;
    for (int i = 0; i < 1000; ++i) {
        const float halfChord = (wheelRadius - radius) * halfChordPerRadius;
        // Close enough at half a unit. For a wheel radius of 200 and 6 letters the factor is 0.5
        // and the values run 0, 100, 50, 75 and so on to about 66.4; the exact answer is 66.7.
        if (std::abs(halfChord - radius) < 0.5f)
            break;
        radius = halfChord;
    }
    return radius;
}

} // namespace

void WheelGesture::Begin(std::vector<Vector2> centers, float reach, Vector2 point) {
    Clear();
    _centers = std::move(centers);
    _reach = reach;
    _point = point;
    if (const auto letter = LetterAt(point, reach * kPressReach))
        Enter(*letter);
}

void WheelGesture::MoveTo(Vector2 point) {
    if (_reach <= 0)
        return;
    const Vector2 from = std::exchange(_point, point);
    const float way = (point - from).Length() / _reach;
    // A way of one reach gives 7 steps, so a fast finger can't jump over a letter. Without
    // movement there are 0 steps and nothing is divided.
    const float steps = std::ceil(way / kStep);
    for (float step = 1; step <= steps; ++step)
        Visit(Lerp(from, point, step / steps));
    _wayInFrame += way;
}

void WheelGesture::Pass(float seconds) {
    // At 60 frames per second a frame counts as rest below about 0.017 of the reach, and the fifth
    // such frame in a row passes kRestTime.
    _restTime = std::exchange(_wayInFrame, 0) < kRestSpeed * seconds ? _restTime + seconds : 0;
    if (_brush && _restTime >= kRestTime)
        Enter(_brush->letter);
}

void WheelGesture::End() {
    // A brushed letter that is already in the word would undo the last one, and lifting the finger
    // must not do that.
    if (_brush && !IsSelected(_brush->letter))
        Enter(_brush->letter);
}

void WheelGesture::Clear() {
    // The centres and the reach stay, so IsOnLetter still works between words.
    _selection.clear();
    _brush.reset();
}

bool WheelGesture::IsOnLetter(Vector2 point) const { return LetterAt(point, _reach * kPressReach).has_value(); }

void WheelGesture::Visit(Vector2 point) {
    auto letter = LetterAt(point, _reach);
    // A selected letter counts only as the way back, and only within the tighter reach.
    if (letter && IsSelected(*letter) && !(IsWayBack(*letter) && LetterAt(point, _reach * kBackReach)))
        letter.reset();
    if (_brush && letter != _brush->letter)
        LeaveBrushed(point);
    if (!letter)
        return;

    const float distance = (point - _centers[*letter]).Length();
    // Entered at once only if the finger both heads for this letter and is near enough; otherwise
    // the closest point is remembered.
    if (IsHeadingFor(*letter, point) && distance < SureReach(*letter))
        Enter(*letter);
    else if (!_brush || distance < (_brush->closest - _centers[*letter]).Length())
        _brush = Brush{*letter, point};
}

void WheelGesture::LeaveBrushed(Vector2 point) {
    const Brush brush = *std::exchange(_brush, std::nullopt);
    const Vector2 onward = point - brush.closest;
    // Less than 0.3 of the reach past the closest point is too little to tell a direction. The
    // first letter is entered without brushing, so the selection has a last letter to measure the
    // turn from.
    const bool wasOnIt = onward.Length() > 2 * _reach * kStep;
    if (wasOnIt && AngleBetween(brush.closest - _centers[_selection.back()], onward) > kTurn)
        Enter(brush.letter);
}

/// Where the way from the last letter to another one leads close by, the finger must come closer than that.
float WheelGesture::SureReach(size_t letter) const {
    float reach = _reach;
    if (_selection.empty())
        return reach;
    const Vector2 from = _centers[_selection.back()], toLetter = _centers[letter] - from;
    for (const Vector2 other : _centers)
        if (const float angle = AngleBetween(toLetter, other - from);
            angle < kPi / 2 && (other - from).Length() > toLetter.Length() * kBeyond)
            reach = std::min(reach, std::sin(angle) * toLetter.Length() * kPassingShare);
    return reach;
}

std::optional<size_t> WheelGesture::LetterAt(Vector2 point, float reach) const {
    std::optional<size_t> nearest;
    // Starting from the squared reach leaves out everything beyond it. At equal distance the lower
    // index wins.
    float least = reach * reach;
    for (size_t i = 0; i < _centers.size(); ++i) {
        if (const float distance = (_centers[i] - point).SquaredLength(); distance < least) {
            least = distance;
            nearest = i;
        }
    }
    return nearest;
}

bool WheelGesture::IsHeadingFor(size_t letter, Vector2 point) const {
    if (_selection.empty())
        return true;
    const Vector2 from = _centers[_selection.back()];
    const auto angleTo = [&](size_t other) { return AngleBetween(point - from, _centers[other] - from); };
    std::optional<size_t> aim;
    // Selected letters compete too, so a finger heading back to one isn't taken to aim at its
    // neighbour.
    for (size_t other = 0; other < _centers.size(); ++other)
        if (other != _selection.back() && (!aim || angleTo(other) < angleTo(*aim)))
            aim = other;
    return aim == letter;
}

bool WheelGesture::IsSelected(size_t letter) const { return std::ranges::find(_selection, letter) != _selection.end(); }

bool WheelGesture::IsWayBack(size_t letter) const {
    return _selection.size() >= 2 && letter == _selection[_selection.size() - 2];
}

void WheelGesture::Enter(size_t letter) {
    _brush.reset();
    // The selection changes before the event, so listeners see the new word. A selected letter
    // that isn't the way back changes nothing.
    if (IsWayBack(letter)) {
        const size_t last = _selection.back();
        _selection.pop_back();
        Deselected(last);
    } else if (!IsSelected(letter)) {
        _selection.push_back(letter);
        Selected(letter);
    }
}

WheelLayout::WheelLayout(Vector2 wheelSize, size_t letterCount) : _wheelSize(wheelSize), _letterCount(letterCount) {
    const float side = std::min(wheelSize.x, wheelSize.y);
    _proportion = (2 * LetterRadius(side / 2, letterCount) - kLetterMargin) / side;
}

Vector2 WheelLayout::LetterPosition(size_t index) const {
    const float angle = 2 * kPi * static_cast<float>(index) / static_cast<float>(_letterCount) + kPi / 2;
    // The ring is drawn in by the letter's own radius and a small margin. A side of 400 with 6
    // letters gives letters of about 118 and a ring of about 135, which leaves 6 to the rim.
    const float radius = (1 - _proportion - kRimMargin) * std::min(_wheelSize.x, _wheelSize.y) / 2;
    return Vector2{std::cos(angle), std::sin(angle)} * radius;
}

} // namespace Lexmoor
