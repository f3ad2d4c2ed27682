#include "game/minigames/word_row/TextKeyboard.h"
#include "game/ui/parts/SmallComponents.h"
#include "tests/game/board/BoardTest.h"

#include "engine/ui/controls/InputField.h"

namespace Lexmoor {
namespace {

// A row of four tiles kept as text, in which a space is an empty tile. The T is shown from the
// start, as if it had been revealed.
class Row : public Component, public IWordRowPreview {
public:
    bool IsInAnimation() const override { return false; }
    // Keeps a single byte for a tile, which is enough for the plain letters used here.
    void AddLetterAtPos(const std::string& letter, int index) override { Letters[index] = letter[0]; }
    void SelectTileAtPos(int index) override { Waiting = index; }
    // Clears the waiting tile if it is filled, else steps back and clears the one before. With
    // "STAR" and Waiting at 3, the first call gives "STA " and the second moves to 2 and gives "ST
    // ". There must be a tile before an empty one.
    void RemoveLastLetter() override { Letters[Letters[Waiting] == ' ' ? --Waiting : Waiting] = ' '; }
    std::string CheckPreviewTileIsActive(int index) const override {
        return Letters[index] == ' ' ? "" : Letters.substr(index, 1);
    }

    std::string Letters = " T  ";
    int Waiting = 0;
};

class TextKeyboardTest : public BoardTest {
protected:
    TextKeyboard& MakeKeyboard() {
        return *InstantiateElement<TextKeyboard>(&Scene().Object(), Resources::Require<Template>("word_row/keyboard"));
    }
    /// On the keyboard with which "STOP" is guessed.
    Row& OpenRow() {
        Open({Stop()});
        TextKeyboard& keyboard = MakeKeyboard();
        // Row sits on the keyboard's own object, so that a test can get from the row to its
        // keyboard.
        Row& row = keyboard.Object().Add<Row>();
        keyboard.Init(Board());
        keyboard.SetPreview(&row);
        keyboard.SetCurrentWord("STOP");
        return row;
    }
};

TEST_F(TextKeyboardTest, AGuessIsTypedAroundTheLettersThatAreShown) {
    Row& row = OpenRow();
    const Ref<TextKeyboard> keyboard = row.Get<TextKeyboard>();
    Play("tap keyboard/S");
    // S went to tile 0, and the shown T on tile 1 is skipped.
    EXPECT_EQ(row.Waiting, 2);
    // A and R fill the row; X finds no free tile and changes nothing.
    Play("tap keyboard/A\ntap keyboard/R\ntap keyboard/X");
    EXPECT_EQ(row.Letters, "STAR");
    EXPECT_TRUE(keyboard->AreAllLettersFilled());
    // The two backspaces take R and A, so O and P complete "STOP" around the T.
    Play("tap keyboard/backspace\ntap keyboard/backspace\ntap keyboard/O\ntap keyboard/P\ntap keyboard/send");
    EXPECT_EQ(Board().WordsFound, std::vector<std::string>{"STOP"});

    // A new keyboard replaces the old one, whose reference turns empty shortly afterwards.
    MakeKeyboard();
    PlayFor(0.1);
    EXPECT_FALSE(keyboard);
}

TEST_F(TextKeyboardTest, ALetterWithoutAKeyIsTypedAsTheAnswersSpellIt) {
    Row& row = OpenRow();
    // The keyboard has no key for á or é, so they arrive as A and E, on either side of nothing but
    // the shown T: S, T, A, E.
    Play("tap keyboard/S\ntype áé\nframes 10");
    EXPECT_EQ(row.Letters, "STAE");
}

TEST_F(TextKeyboardTest, TheKeyboardHasThePuzzleLanguagesLetters) {
    Open({Stop()});
    // The language is set before the keyboard is made, since the keys follow from it. Keys such as
    // backspace are left out of the result.
    const auto rows = [this](const std::string& language) {
        Player().SetCampaignLanguage(language);
        std::string letters;
        for (const auto& [id, key] : MakeKeyboard().KeyButtons())
            letters += key->IsSpecialKey() ? "" : id;
        return letters;
    };
    EXPECT_EQ(rows("en"), "ABCDEFGHIJKLMNOPQRSTUVWXYZ");
    EXPECT_EQ(rows("es"), "ABCDEFGHIJKLMNOPQRSTUVWXYZÑ");
    EXPECT_EQ(rows("de"), "ABCDEFGHIJKLMNOPQRSTUVWXYZÄÖÜ");
    // Lets the keyboards made before go, so that the path below finds the last one.
    PlayFor(0.1);
    for (const char* end : {"Ü", "Ä"}) {
        // German has the most keys, and these two must not stick out over the right edge.
        const Rect key = FindByPath(std::string("keyboard/") + end).at(0)->GetTransform().WorldBounds();
        EXPECT_LE(key.MaxX(), Scene().Object().GetTransform().WorldBounds().MaxX());
    }
}

TEST_F(TextKeyboardTest, KeysLeadToOtherPagesAndTypeBlanks) {
    Open({Stop()});
    // Four pages: small letters, capitals, digits and signs. The first has keys for both rows, the
    // others for one, so the second row must empty when the page turns.
    auto& keyboard = *Template("keys", R"(object keys {
        TextKeyboard {
            rows: [row, second]
            inputField: field
            pages: [
                {
                    layouts: [
                        { keys: [{ id: "a" }, { id: "space" }, { id: "shift1" }, { id: "symbols1" }] }
                        { keys: { id: "b" } }
                    ]
                }
                { layouts: { keys: [{ id: "A" }, { id: "shift2" }] } }
                { layouts: { keys: [{ id: "1" }, { id: "symbols2" }, { id: "shift3" }] } }
                { layouts: { keys: [{ id: "%" }, { id: "shift4" }] } }
            ]
        }
        object row {
            use key "word_row/keyboard_key"
        }
        object second {
            use key "word_row/keyboard_key"
        }
        object field {
            Text
            InputField { label: field }
        }
    })")
                          .Instantiate(&Scene().Object())
                          .Get<TextKeyboard>();
    // Presses a key and tells the page by the one marker letter that now has a button.
    const auto press = [&](const char* id) {
        keyboard.KeyButtons().at(id)->OnClick_KeyButton();
        for (const char* letter : {"a", "A", "1", "%"})
            if (keyboard.KeyButtons().contains(letter))
                return std::string(letter);
        return std::string();
    };
    std::string pages;
    // Step by step: shift1 to "A", shift2 back to "a", symbols1 to "1", shift3 to "%", shift4 back
    // to "1", symbols2 to "a", and space stays on "a".
    for (const char* key : {"shift1", "shift2", "symbols1", "shift3", "shift4", "symbols2", "space"}) {
        pages += press(key);
        EXPECT_EQ(IsShown("keys/second/b"), pages.back() == 'a') << "no key of another page types";
    }
    EXPECT_EQ(pages, "Aa1%1aa");
    // Of the seven keys pressed, space alone may write into the field; those that turn a page
    // leave no text.
    EXPECT_EQ(FindByPath("keys/field").at(0)->Get<InputField>()->GetText(), " ");
}

} // namespace
} // namespace Lexmoor
