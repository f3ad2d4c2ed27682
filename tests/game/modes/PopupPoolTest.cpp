/*
 * Drives the pool of waiting popups by calling Update by hand. The popups are notes that add a
 * letter to one shared string when displayed, so the string gives the order of display. Their two
 * flags stand in for a popup that is not ready yet or is still showing.
 */
#include "game/modes/popups/PopupPool.h"

#include "engine/scene/World.h"

#include <gtest/gtest.h>

using namespace Lexmoor;

namespace {

class Note : public PopupInserter {
public:
    Note(std::string& shown, char name) : _shown(shown), _name(name) {}

    bool IsReady = true;
    bool IsBusy = false;

private:
    void DisplayImpl() override { _shown += _name; }
    bool IsProcessing() override { return IsBusy; }
    // A note is done once its letter has been written, so no two notes in a test may share a
    // letter.
    bool IsDone() override { return _shown.find(_name) != std::string::npos; }
    bool IsNotReady() override { return !IsReady; }

    std::string& _shown;
    char _name;
};

class PopupPoolTest : public testing::Test {
protected:
    // After this returns the pool holds the note, so the reference is of use while the pool keeps
    // it.
    Note& Add(char name, int priority) {
        const auto note = std::make_shared<Note>(shown, name);
        pool.Add(note, priority);
        return *note;
    }

    Engine::World world; // without a dialog
    PopupPool pool;
    std::string shown;
};

} // namespace

TEST_F(PopupPoolTest, ShowsTheHighestFirstAndTheLowestInTheirOrder) {
    // They are added out of order; e and f share priority 0 and must keep the order in which they
    // were added.
    for (const auto& [name, priority] : {std::pair{'b', 5}, {'d', 3}, {'a', 6}, {'e', 0}, {'c', 4}, {'f', 0}})
        Add(name, priority);
    // Update gives true as long as it has shown something, so the loop ends when nothing is left.
    while (pool.Update())
        continue;
    EXPECT_EQ(shown, "abcdef");
    EXPECT_TRUE(pool.NoActivePopups());
}

TEST_F(PopupPoolTest, WaitsForWhatIsShowingButNotForWhatIsNotReady) {
    int idleUpdates = 0;
    bool isBlocked = true;
    pool.OnNoMorePopups.Add([&] { ++idleUpdates; });
    pool.BlockCondition = [&] { return isBlocked; };
    Note &late = Add('a', 2), &showing = Add('b', 1);
    late.IsReady = false;
    // While blocked, nothing is shown, yet the pool does not count as empty.
    EXPECT_FALSE(pool.Update() || pool.NoActivePopups());

    isBlocked = false;
    // The higher note is not ready, so the lower one goes first instead of waiting behind it.
    EXPECT_TRUE(pool.Update());
    showing.IsBusy = late.IsReady = true;
    // Now the higher one is ready but has to wait for the note on show.
    EXPECT_FALSE(pool.Update());
    showing.IsBusy = late.IsReady = false;
    pool.Update();
    pool.Update();
    EXPECT_EQ(shown, "b");
    // Just the last two updates count as idle, although a note that is not ready is still waiting.
    // The blocked and the busy update raise no event.
    EXPECT_EQ(idleUpdates, 2);
}
