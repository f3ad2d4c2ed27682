// The board, from its first tile to the end of a level.

#include "game/board/collectibles/Prizes.h"
#include "game/board/hints/HintManager.h"
#include "game/board/messages/ObtainedStarsWidget.h"
#include "game/hud/TopBarView.h"
#include "game/minigames/word_row/TextKeyboard.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/model/utils/LXUtils.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/Fakes.h"
#include "tests/game/board/BoardTest.h"
#include "tests/game/tutorials/TutorialTest.h"

#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

// Plays real levels by swiping and takes pictures of the board on the way, from the first tile to
// the popups after a win or a loss. Most tests prepare the save or the globals, open a level,
// bring the board to a certain state and then look. FindWords and Win ask the board itself for its
// open words, so they need no word lists. LevelOfAMode instead builds a small level of its own and
// puts parts on the board by hand.
class Level : public Gallery<TutorialTest> {
protected:
    void OpenLevel(int level) { TutorialTest::OpenLevel(level, {}); }
    // Swipes the first open word again and again, reading the list afresh each time. It stops when
    // the count is used up or the board is solved, so asking for 5 words with 3 left makes three
    // swipes. The count also falls after a swipe that finds nothing, which keeps the loop finite.
    void FindWords(size_t words) {
        for (; words > 0 && Board().RemainingWords() > 0; --words) {
            Swipe(Board().OpenWords().front()->Word);
            Play("frames 40");
        }
    }
    void Win() { FindWords(Board().RemainingWords()); }
    /// The finger stays on the last letter. Those that a changed level's wheel lacks are left out.
    void Hold(const std::string& word) {
        // Counts how often each letter has been held, so that a repeated letter moves on to the
        // next tile of its kind. In HAUNTING the first N takes index 0 and the second index 1; on
        // a wheel with a single N the second one is skipped.
        std::map<std::string, size_t> used;
        for (const std::string& letter : SplitCharacters(word)) {
            const auto letters = FindByPath("wheel/" + letter);
            const size_t index = used[letter]++;
            if (index >= letters.size())
                continue;
            const Vector2 place = CentreOf(*letters[index]);
            for (int frame = 0; frame < 10; ++frame)
                Frame(Finger(place));
        }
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
    Swipe("RAT");
    Look("bonus-word", 0.3);
    Play("frames 60");
    // RAT again, on purpose: the first swipe gave the bonus word, this one gives the notice for a
    // word found before.
    Swipe("RAT");
    Look("found-before", 0.3);
    Play("frames 90\ntap hint_button\nframes 60\ntap select_button");
    Look("select-a-tile");
    Play("tap select_button\nframes 30");
    Scene().Hints().HintFirstLetters();
    Look("first-letters", 2.9);
    Play("tap top_bar/bonus_words\nwait BonusWordsPopup");
    LookAndClose("bonus-words");
    Play("tap top_bar/home\nwait MoreButtonPopup");
    Play("frames 30");
    // Here y grows upwards: the panel's upper edge, MaxY, must lie under the button's lower edge,
    // y.
    EXPECT_LT(FindByPath("MoreButtonPopup/panel").at(0)->GetTransform().WorldBounds().MaxY(),
              Scene().TopBar().HomeButton().GetTransform().WorldBounds().y)
        << "it hangs below its button, also under a notch";
    LookAndClose("more");
    Scene().OnShareScreenShoot();
    Screenshot(LXUtils::GetScreenShotPath(true)); // the board takes none without a window
    Play("wait ShareScreenShotHintPopup");
    Look("ask-friends", 1);
}

TEST_F(Level, Dark) {
    GivePlayer(R"({"resources": {"gold": 12345, "hint_power_up": 0, "select_power_up": 0, "super_hint_power_up": 0,
                                 "firefly_power_up": 5}})");
    GiveService<IShop>(Tests::ClosedShop::Instance());
    OpenLevel(55);
    FindWords(2);
    Look("night", 1.5);
    // Lowered only now, so that the picture before still shows a rich player. The save has no
    // hints left, so the tap below has to be paid for, and 20 coins are not enough.
    LXResourcesUtils::SetResource(Player(), ResourceType::GOLD, 20);
    Play("tap hint_button");
    Look("too-few-coins");
    while (IsShown("StoreScreen"))
        Play("key Escape\nframes 40");
    Play("tap top_bar/bonus_words\nwait BonusWordsPopup");
    Look("no-bonus-words");
}

TEST_F(Level, InGerman) {
    // The level in the save is the one opened below, and it belongs to the German campaign.
    GivePlayer(R"({"campaign_language": "de", "language_progression": {"de": {"level": 514}}})");
    OpenLevel(514);
    FindWords(3);
    Look("umlaut", 1.5);
}

TEST_F(Level, InSpanish) {
    GivePlayer(R"({"campaign_language": "es", "language_progression": {"es": {"level": 1925}}})");
    OpenLevel(1925);
    FindWords(3);
    Play("frames 90");
    // The letter with the tilde takes more than one byte in UTF-8, so Hold depends on
    // SplitCharacters returning whole letters, each with its own path on the wheel.
    Hold("AÑO");
    LookNow("tilde");
}

TEST_F(Level, Idle) {
    GiveGlobals(R"({"hint_activation_timer": 1, "more_button": false, "shuffle_on_wheel": false})");
    OpenLevel(18);
    Play("wait hint_arrow");
    Look("arrow-and-other-buttons");
    Play("tap definition_button");
    Look("dictionary-offline");
}

TEST_F(Level, Fireflies) {
    OpenLevel(14);
    LXResourcesUtils::SetResource(Player(), ResourceType::POWER_UP_FIREFLY, 3);
    Look("flying", 1.2);
}

TEST_F(Level, Largest) {
    // 30 is more than the nineteen words tried below.
    GiveGlobals(R"({"bonus_words_progression": [30, 30, 30]})");
    OpenLevel(2000);
    Look("empty");
    Hold("HAUNTING");
    LookNow("longest-word");
    // An input with no button pressed lifts the finger that Hold left on the wheel, before
    // FindWords starts to swipe.
    Frame({});
    FindWords(5);
    Look("half-done", 1.5);
    // Words with a letter that the wheel lacks are passed over, so a changed level gives fewer
    // bonus words instead of swipes that cannot be made.
    for (const char* word : {"GIN", "NAG", "TAG", "TUG", "NUN", "INN", "ANT", "TAN", "GUT", "HUG", "HAG", "GNAT",
                             "TUNA", "UNIT", "GAIT", "GAUNT", "NINTH", "HUNTING", "TUNING"})
        if (std::ranges::all_of(SplitCharacters(word), [](const auto& letter) { return IsShown("wheel/" + letter); }))
            Swipe(word);
    Play("frames 60\ntap top_bar/bonus_words\nwait BonusWordsPopup");
    Look("many-bonus-words");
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
    // With one try left, the single wrong swipe that follows is enough to set the bomb off.
    Board().Collectibles().GetAllCollectibles(CollectibleType::BOMB).at(0)->SetRemainingTries(1);
    Swipe("WBN");
    Play("wait ReplayLevelPayOrVideoPopup/cancel");
    Look("second-chance");
    Play("tap ReplayLevelPayOrVideoPopup/cancel\nwait LosePopup");
    Look("lost", 1);
    Play("tap LosePopup/replay\ngone LosePopup");
    // After a replay the wheel takes a while to accept input; a swipe made earlier would be lost.
    PlayUntil([] { return Scene().LetterSelector().Enabled(); });
    // The bomb is looked up again because the level has been started anew. The word that crosses
    // its tile is the one that defuses it.
    const Tile& tile = *Board().Collectibles().GetAllCollectibles(CollectibleType::BOMB).at(0)->GetTile();
    Swipe(Board().GetWordFromTile(tile));
    Play("wait above_wheel/message");
    Look("defused");
}

TEST_F(Level, WonWithStars) {
    OpenLevel(9);
    // Set before winning, so that the popup for full bonus words comes up ahead of the next
    // button.
    LXResourcesUtils::SetResource(Player(), ResourceType::BONUS_WORD, 5);
    Win();
    Play("wait BonusWordsPopup/collect");
    Look("bonus-words-full");
    Play("tap BonusWordsPopup/collect\ntap RewardsAnimationPopupView/collect\nwait next_button");
    Look("stars", 1);
}

TEST_F(Level, Endless) {
    OpenLevel(2001);
    Look("endless");
    while (Board().RemainingWords() > 0) {
        // A copy, since the swipes change the list it came from. Reversing works byte by byte:
        // STOP becomes POTS, which is fine for letters of one byte.
        const std::string word = Board().OpenWords().front()->Word;
        Swipe({word.rbegin(), word.rend()}); // a mistake, so that stars are missed
        Swipe(word);
    }
    Play("wait next_button");
    Look("won", 1);
}

TEST_F(Level, WonWithoutStars) {
    GiveGlobals(R"({"star_widget": false})");
    OpenLevel(13);
    FindWords(2);
    Look("points", 1.5);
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
    Play("tap RewardsAnimationPopupView/collect\ngone RewardsAnimationPopupView");
    Look("world-done", 0.3);
}

TEST_F(Level, OfTheLastWorld) {
    OpenLevel(1999);
    Win();
    Play("wait next_button");
    Look("no-world-ahead", 1);
}

// Has a short time limit whatever its data says, so that the clock runs out while the test waits.
class TimedLevel : public LevelModel {
public:
    using LevelModel::LevelModel;
    std::int64_t Time() const override { return 5; }
};

// Puts every score in tier 1, so the token's look does not depend on configured tiers.
class OneTier : public Object, public IExtraScoreTiers {
    int GetTierIndex(int, ExtraScoreCollectibleModel::Function) const override { return 1; }
};

/// Services that outlive the game.
struct Neighbours {
    // Neighbours is the first base of LevelOfAMode, so it is built before the game's fixture and
    // destroyed after it.
    Tests::FakeRewardedAds Videos;
    OneTier Tiers;
};

/// What the board keeps ready for modes to come.
class LevelOfAMode : protected Neighbours, public Gallery<BoardTest> {
protected:
    // Hangs a new instance under the content node and returns its T. A level must be open by then,
    // and the template must carry a T, because the result is dereferenced unchecked.
    template <class T>
    T& Make(const std::string& path) {
        return *Resources::Require<Template>(path)->Instantiate(FindByPath("content").at(0)).template Get<T>();
    }
};

TEST_F(LevelOfAMode, Timed) {
    GiveService<IRewardedAdsManager, IVideoAdsPlacements, IAdsGlobals>(Videos);
    GiveService<IExtraScoreTiers>(Tiers);
    GivePlayer(R"({"resources": {"gold": 20}})");
    // Must be in place before Open, which is given no levels of its own. The rows spell STOP
    // across, and read downwards the second column gives TOPS and the fourth POTS.
    Mode().Levels[kLevel] = std::make_shared<TimedLevel>(
        Level("STOP", {"STOP", ".O.O", ".P.T", ".S.S"}, R"([{"power_up": {"type": "hint_power_up", "pos": [0, 0]}}])"),
        0, kLevel);
    Open({});
    Videos.Become(PlacementState::Ready);
    TileAt(2, 1).SpawnCollectible(
        std::make_shared<ExtraScoreCollectibleModel>(ExtraScoreCollectibleModel::Function::Mult, 3));
    Look("clock-and-tokens");
    Play("wait panel/pay");
    Look("time-is-up");
    Play("tap panel/pay");
    Look("too-few-coins");
}

TEST_F(LevelOfAMode, Typed) {
    Open({Stop()});
    FindByPath("content/hand").at(0)->SetActive(false);
    // The language has to be set before the keyboard is made, as Init lays out the keys.
    Player().SetCampaignLanguage("de"); // has the most keys
    Make<TextKeyboard>("word_row/keyboard").Init(Board());
    auto& banner = Make<ObtainedStarsWidget>("board/parts/obtained_stars");
    banner.GetTransform().SetAnchoredPosition({0, -300});
    banner.Init(1, false);
    banner.AppearAnimation();
    banner.StarObtained();
    Look("keyboard-and-star", 0.8);
}

} // namespace
} // namespace Lexmoor
