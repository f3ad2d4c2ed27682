#include "game/minigames/word_row/TextKeyboard.h"
#include "game/ui/parts/SmallComponents.h"
#include "tests/game/board/BoardTest.h"

namespace Lexmoor {
namespace {

class Row : public Component, public IWordRowPreview {
public:
    bool IsInAnimation() const override { return false; }
    void AddLetterAtPos(const std::string& letter, int index) override { Letters[index] = letter[0]; }
    void SelectTileAtPos(int index) override { Waiting = index; }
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
};

TEST_F(TextKeyboardTest, AGuessIsTypedAroundTheLettersThatAreShown) {
    Open({Stop()});
    auto& keyboard = MakeKeyboard();
    Row& row = keyboard.Object().Add<Row>();
    keyboard.Init(Board());
    keyboard.SetPreview(&row);
    keyboard.SetCurrentWord("STOP");

    Play("tap keyboard/S");
    EXPECT_EQ(row.Waiting, 2);
    Play("tap keyboard/A\ntap keyboard/R\ntap keyboard/X");
    EXPECT_EQ(row.Letters, "STAR");
    EXPECT_TRUE(keyboard.AreAllLettersFilled());
    Play("tap keyboard/backspace\ntap keyboard/backspace\ntap keyboard/O\ntap keyboard/P\ntap keyboard/send");
    EXPECT_EQ(Board().WordsFound, std::vector<std::string>{"STOP"});

    const Ref<TextKeyboard> first = &keyboard;
    MakeKeyboard();
    PlayFor(0.1);
    EXPECT_FALSE(first);
}

TEST_F(TextKeyboardTest, TheKeyboardHasThePuzzleLanguagesLetters) {
    Open({Stop()});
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
    PlayFor(0.1);
    for (const char* end : {"Ü", "Ä"}) {
        const Rect key = FindByPath(std::string("keyboard/") + end).at(0)->GetTransform().WorldBounds();
        EXPECT_LE(key.MaxX(), Scene().Object().GetTransform().WorldBounds().MaxX());
    }
}

} // namespace
} // namespace Lexmoor
