/*
 * Feeds made-up finger paths to the gesture that turns movement over a wheel into a list of
 * letters, and compares the letters taken with those meant. Wheel supplies centres and reach from
 * the layout of a real wheel, and turns either points or letter indices into one complete gesture,
 * frame by frame. The first cases fix single rules: going back, passing by, turning, resting and
 * trembling. The last sends thousands of random swipes through the same path, so a change made for
 * one rule shows what it costs the others.
 */
#include "game/board/wheel/WheelGesture.h"

#include "engine/base/Random.h"

#include <gtest/gtest.h>

#include <numeric>

namespace Lexmoor {
namespace {

using Word = std::vector<size_t>;

/// A wheel of the size that the board has.
struct Wheel {
    explicit Wheel(size_t letters) {
        const WheelLayout layout({618, 618}, letters);
        for (size_t i = 0; i < letters; ++i)
            Centers.push_back(layout.LetterPosition(i));
        // Half the letter's width, with the width capped at 210, and 5 percent more. At the cap
        // this makes 105 * 1.05 = 110.25.
        Reach = std::min(layout.LetterSize().x, 210.0f) / 2 * 1.05f;
    }

    // Each point lasts one frame of a sixtieth of a second, so repeating a point means resting
    // there. End must come before the selection is read, since a letter at the end of the way may
    // be decided only then.
    Word Along(const std::vector<Vector2>& way) {
        WheelGesture gesture;
        gesture.Begin(Centers, Reach, way.front());
        for (const Vector2 point : way) {
            gesture.MoveTo(point);
            gesture.Pass(1 / 60.0f);
        }
        gesture.End();
        return gesture.Selection();
    }
    Word Through(const Word& letters) {
        std::vector<Vector2> way;
        for (const size_t letter : letters)
            way.push_back(Centers[letter]);
        return Along(way);
    }

    std::vector<Vector2> Centers;
    float Reach;
};

} // namespace

// Returning to the last letter but one takes the last one off; any other letter already taken is
// ignored. In the third way 4, then 2, are taken off, leaving 0 before 3 is added.
TEST(WheelGesture, GoingBackTakesOnlyTheLastLetterOff) {
    Wheel wheel(6);
    EXPECT_EQ(wheel.Through({0, 2, 4, 2}), (Word{0, 2}));
    EXPECT_EQ(wheel.Through({0, 2, 4, 0}), (Word{0, 2, 4}));
    EXPECT_EQ(wheel.Through({0, 2, 4, 2, 0, 3}), (Word{0, 3}));
}

TEST(WheelGesture, ALetterThatIsPassedOnTheWayIsLeftOut) {
    EXPECT_EQ(Wheel(8).Through({0, 2, 4, 6}), (Word{0, 2, 4, 6}));
}

TEST(WheelGesture, ALetterAtWhoseEdgeTheFingerTurnsOrEndsIsTaken) {
    Wheel wheel(8);
    // Positions are measured from the middle of the wheel, so three quarters of a centre lies
    // nearer the middle, off the letter's centre.
    const Vector2 innerEdge = wheel.Centers[1] * 0.75f;
    EXPECT_EQ(wheel.Along({wheel.Centers[0], innerEdge, wheel.Centers[5]}), (Word{0, 1, 5}));
    EXPECT_EQ(wheel.Along({wheel.Centers[0], innerEdge}), (Word{0, 1}));
}

TEST(WheelGesture, ALetterOnWhichTheFingerRestsIsTaken) {
    Wheel wheel(8);
    // Eight frames are spent halfway between 0 and 2, where the way passes letter 1. Moving
    // straight on would leave it out; the rest makes it wanted.
    std::vector<Vector2> way(10, Lerp(wheel.Centers[0], wheel.Centers[2], 0.5f));
    way.front() = wheel.Centers[0];
    way.back() = wheel.Centers[2];
    EXPECT_EQ(wheel.Along(way), (Word{0, 1, 2}));
}

TEST(WheelGesture, TremblingBetweenTwoLettersUndoesNothing) {
    Wheel wheel(8);
    const Vector2 from = wheel.Centers[0], to = wheel.Centers[1];
    // At 0.85 of the way letter 1 is reached. At 0.44 the finger is slightly nearer to letter 0,
    // but that is not far enough back to count as returning to it.
    EXPECT_EQ(wheel.Along({from, Lerp(from, to, 0.85f), Lerp(from, to, 0.44f)}), (Word{0, 1}));
}

TEST(WheelGesture, ThePressOnTheMiddleTakesNothing) {
    for (size_t letters = 3; letters <= 8; ++letters)
        EXPECT_EQ(Wheel(letters).Along({{0, 0}}), Word{});
}

// The hand misses the centres and goes in bows; the screen sees it seldom or often.
TEST(WheelGesture, ACarelessHandGetsItsWordAtAnySpeed) {
    // The fixed seed gives the same swipes on each run, so a failure can be repeated.
    Random random(7);
    for (size_t letters = 3; letters <= 8; ++letters) {
        Wheel wheel(letters);
        int wrong = 0;
        for (int swipe = 0; swipe < 1000; ++swipe) {
            Word word(letters);
            std::iota(word.begin(), word.end(), 0);
            // Shuffles the letters by swapping each with itself or a later one. Range must leave
            // out its upper end here, or the index would run past the word.
            for (int i = 0; i < static_cast<int>(letters); ++i)
                std::swap(word[i], word[random.Range(i, static_cast<int>(letters))]);

            const int framesPerLetter = random.Range(1, 30);
            std::vector<Vector2> way;
            for (const size_t letter : word) {
                const Vector2 to =
                    wheel.Centers[letter] + Vector2{random.Range(-25.0f, 25.0f), random.Range(-25.0f, 25.0f)};
                const Vector2 from = way.empty() ? to : way.back();
                // A vector at right angles to the way, up to 4 percent of its length. The factor 4
                // * at * (1 - at) is 0 at both ends and 1 halfway, so the bow bends the way but
                // still hits its target. With one frame per letter there is no bow at all.
                const Vector2 bow = Vector2{from.y - to.y, to.x - from.x} * random.Range(-0.04f, 0.04f);
                for (int frame = 1; frame <= framesPerLetter; ++frame) {
                    const float at = static_cast<float>(frame) / static_cast<float>(framesPerLetter);
                    way.push_back(Lerp(from, to, at) + bow * (4 * at * (1 - at)));
                }
            }
            wrong += wheel.Along(way) != word;
        }
        // Among eight letters, some of these ways are as near to a neighbour as a way that means it.
        EXPECT_LE(wrong, letters < 8 ? 0 : 5) << letters << " letters";
    }
}

} // namespace Lexmoor
