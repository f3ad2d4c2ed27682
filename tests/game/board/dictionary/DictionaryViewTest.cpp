/*
 * Opens the dictionary popup over the map and checks its pages, its arrows and the masking of
 * words the player has not found. Open pushes the view with its words and waits for it to appear;
 * the test then answers through the dictionary fake with Define or Fail. The loading sign stays
 * until the last word is answered, so the order of answers and checks matters.
 */
#include "game/ui/popups/Popups.h"
#include "tests/game/map/MenusTest.h"

namespace Lexmoor {
namespace {

class DictionaryViewTest : public MenusTest {
protected:
    void SetUp() override { OpenMapAt(12); }
    void Open(std::vector<std::string> words, std::vector<std::string> hidden = {}) {
        PushPopup<IDictionaryView>("DictionaryView", [=](IDictionaryView& view) {
            view.Init(words, DictionaryRequestSource::TILE, FindByPath("settings").at(0), nullptr, hidden);
        });
        Play("wait DictionaryView\nframes 30");
    }
};

TEST_F(DictionaryViewTest, PagesTurnByArrowAndBySwipe) {
    // Four words give three pages: LOST fails and gets none, while NAP, whose definition is empty,
    // keeps its page with the no-definition text. One tap and one drag therefore reach GRÜN, the
    // last.
    Open({"PLAN", "LOST", "NAP", "GRÜN"}, {"GRÜN"});
    dictionary.Define("PLAN", R"(a scheme\nsomething \u00e0 faire)");
    dictionary.Fail("LOST");
    dictionary.Define("NAP", "");
    Play("wait DictionaryView/loading");
    dictionary.Define("GRÜN", "a colour");
    Play("hidden DictionaryView/loading\nhidden previous\nexpect DictionaryView/word PLAN");
    EXPECT_EQ(TextOf("DictionaryView/definition"), "a scheme\nsomething à faire");

    Play("tap DictionaryView/next\nwait previous\nexpect \"" + Localized("dictionary.no_definition") + "\"");
    Play("drag DictionaryView/list -500 0\nhidden DictionaryView/next");
    // Letters are counted, not bytes: GRÜN takes five bytes in UTF-8 but shows four underscores.
    EXPECT_EQ(TextOf("DictionaryView/word"), "____");
    EXPECT_EQ(TextOf("DictionaryView/definition"),
              "<align=\"center\">" + Localized("tid_number_of_letters", 4) + "</align>\n\na colour");
    Play("tap previous\nwait DictionaryView/next\nkey Escape\ngone DictionaryView");

    // Known words need no answer; one alone needs no arrows.
    Open({"PLAN"});
    Play("expect DictionaryView/word PLAN\nhidden DictionaryView/next\nhidden pagination");
}

// The language changes while the popup is open. Arrow, dots and drag direction must all mirror,
// and switching back must keep the page at NAP.
TEST_F(DictionaryViewTest, InArabicTheNextPageLiesToTheLeft) {
    Open({"PLAN", "NAP", "PAN"});
    for (const char* word : {"PLAN", "NAP", "PAN"})
        dictionary.Define(word, "a word");
    Play("wait DictionaryView/next");
    const float right = XOf("DictionaryView/next");
    Speak("ar");
    Play("frames 2");
    EXPECT_LT(XOf("DictionaryView/next"), right);
    EXPECT_GT(XOf("DictionaryView/dots/1"), XOf("DictionaryView/dots/3"));
    Play("drag DictionaryView/list 500 0\nframes 20\nexpect DictionaryView/word NAP");
    Play("tap DictionaryView/next\nhidden DictionaryView/next\nexpect DictionaryView/word PAN");
    Play("drag DictionaryView/list -500 0\nframes 20\nexpect DictionaryView/word NAP");
    Speak("en");
    Play("frames 2\nexpect DictionaryView/word NAP");
    EXPECT_EQ(XOf("DictionaryView/next"), right);
    Play("drag DictionaryView/list -500 0\nexpect DictionaryView/word PAN");
}

TEST_F(DictionaryViewTest, AHiddenWordIsNamedNowhere) {
    // Matching ignores case and accents and takes ß for SS, but spares longer words such as
    // Golden. The form in brackets, mouse for MICE, is masked throughout the text. The blank has
    // the length of the text replaced: six for Straße, though STRASSE has seven letters.
    const struct {
        const char *word, *definition, *shown;
    } clues[] = {{"GOLD", "coins made of gold; Golden things", "coins made of ____; Golden things"},
                 {"MICE", "1. (mouse) a small animal\n2. (mouse) a mouse's device",
                  "1. (_____) a small animal\n2. (_____) a _____'s device"},
                 {"STRASSE", "eine Straße (meist in der Stadt)", "eine ______ (meist in der Stadt)"},
                 {"ARBOLES", "(árbol) un Árbol alto", "(_____) un _____ alto"}};
    for (const auto& [word, definition, shown] : clues) {
        Open({word}, {word});
        dictionary.Define(word, definition);
        Play("wait DictionaryView/word");
        EXPECT_THAT(TextOf("DictionaryView/definition"), testing::EndsWith(std::string("\n\n") + shown));
        Play("key Escape\ngone DictionaryView");
    }
}

// The first answer arrives after the popup has closed and must not disturb the second one, which
// asks for the same word again.
TEST_F(DictionaryViewTest, ClosesWhileWaitingAndSaysWhenNothingCame) {
    Open({"PLAN"});
    Play("tap DictionaryView/close\ngone DictionaryView");
    dictionary.Fail("PLAN");

    Open({"PLAN"});
    dictionary.Fail("PLAN");
    Play("wait no_words\nhidden DictionaryView/next\nhidden DictionaryView/loading");
}

} // namespace
} // namespace Lexmoor
