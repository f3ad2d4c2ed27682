// The board, from its first tile to the end of a level.

#include "tests/gallery/Gallery.h"
#include "tests/game/tutorials/TutorialTest.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/hints/HintManager.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/model/utils/LXUtils.h"

namespace Lexmoor {
namespace {

class Level : public Gallery<TutorialTest> {
protected:
    void OpenLevel(int level) { TutorialTest::OpenLevel(level, {}); }
    void FindWords(size_t words) {
        for (; words > 0 && Board().RemainingWords() > 0; --words) {
            Swipe(Board().OpenWords().front()->Word);
            Play("frames 40");
        }
    }
    void Win() { FindWords(Board().RemainingWords()); }
    /// The finger stays on the last letter.
    void Hold(const std::string& word) {
        for (const std::string& letter : SplitCharacters(word))
            for (int frame = 0; frame < 10; ++frame)
                Frame(Finger(CentreOf(*FindByPath("wheel/" + letter).at(0))));
    }
    static InputFrame Finger(Vector2 point) {
        InputFrame input;
        input.mouse = point;
        input.buttons[InputFrame::Left] = true;
        return input;
    }
};

TEST_F(Level, First) {
    OpenLevel(1);
    Look("smallest");
    Hold("CA");
    LookNow("swipe");
}

TEST_F(Level, Bright) {
    OpenLevel(20);
    Look("power-ups");
    Swipe("HEART");
    Swipe("EARTH");
    Swipe("HEAR");
    Look("combo", 0.3);
    Swipe("HEART");
    Look("found-before", 0.3);
    Swipe("RAT");
    Look("bonus-word", 0.3);
    Play("frames 90\ntap hint_button\nframes 60\ntap select_button");
    Look("select-a-tile");
    Play("tap select_button\nframes 30");
    Scene().Hints().HintFirstLetters();
    Look("first-letters", 1);
    Play("tap top_bar/bonus_words\nwait BonusWordsPopup");
    LookAndClose("bonus-words");
    Play("tap top_bar/home\nwait MoreButtonPopup");
    LookAndClose("more");
    Scene().OnShareScreenShoot();
    Screenshot(LXUtils::GetScreenShotPath(true)); // the board takes none without a window
    Play("wait ShareScreenShotHintPopup");
    Look("ask-friends", 1);
}

TEST_F(Level, Dark) {
    GivePlayer(R"({"resources": {"gold": 12345, "hint_power_up": 0, "select_power_up": 0, "super_hint_power_up": 0,
                                 "firefly_power_up": 5}})");
    OpenLevel(55);
    FindWords(2);
    Look("night", 1.5);
}

TEST_F(Level, InGerman) {
    GivePlayer(R"({"campaign_language": "de", "language_progression": {"de": {"level": 305}}})");
    OpenLevel(305);
    FindWords(3);
    Look("winter", 1.5);
}

TEST_F(Level, Fireflies) {
    OpenLevel(14);
    LXResourcesUtils::SetResource(Player(), ResourceType::POWER_UP_FIREFLY, 3);
    Look("flying", 1.2);
}

TEST_F(Level, Largest) {
    OpenLevel(2000);
    Look("empty");
    FindWords(5);
    Look("half-done", 1.5);
}

TEST_F(Level, Coins) {
    OpenLevel(10);
    Look("coins", 1);
}

TEST_F(Level, Squirrel) {
    OpenLevel(22);
    Look("squirrel", 1);
}

TEST_F(Level, Bag) {
    OpenLevel(33);
    Look("bag", 1);
}

TEST_F(Level, Bomb) {
    OpenLevel(27);
    Look("bomb", 1);
    Board().GetAllCollectibles(CollectibleType::BOMB).at(0)->SetRemainingTries(1);
    Swipe("WBN");
    Play("wait decline_button");
    Look("second-chance");
    Play("tap decline_button\nwait LosePopup");
    Look("lost", 1);
}

TEST_F(Level, WonWithStars) {
    OpenLevel(9);
    LXResourcesUtils::SetResource(Player(), ResourceType::BONUS_WORD, 5);
    Win();
    Play("wait claim_button");
    Look("bonus-words-full");
    Play("tap claim_button\ntap RewardsAnimationPopupView/collect\nwait next_button");
    Look("stars", 1);
}

TEST_F(Level, WonWithoutStars) {
    GiveGlobals(R"({"star_widget": false})");
    OpenLevel(13);
    Win();
    Play("wait next_button");
    Look("medal", 1);
}

TEST_F(Level, LastOfAWorld) {
    OpenLevel(6);
    Win();
    Play("wait RewardsAnimationPopupView/open");
    Look("box");
    Play("tap RewardsAnimationPopupView/open\nwait RewardsAnimationPopupView/collect");
    Look("box-open");
}

} // namespace
} // namespace Lexmoor
