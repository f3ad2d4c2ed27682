/*
 * Drives a text field with taps, key presses and a clipboard, and checks its text, caret,
 * scrolling and notifications. MakeField builds the field with its label and hint from markup and
 * records both notifications in one string, so that their order can be compared. Type sends the
 * keys of one frame, which reach the field after a tap inside it or StartTyping.
 */
#include "tests/engine/ui/UiTest.h"

#include "engine/ui/controls/InputField.h"
#include "engine/ui/input/Clipboard.h"

using namespace Engine;

namespace {

class InputFieldTest : public Tests::UiTest {
protected:
    // The settings are pasted in behind the placeholder, so they have to begin with a comma.
    // Square brackets in told stand for a change, braces for the end of typing.
    InputField& MakeField(const std::string& settings = {}) {
        auto& field = *Make(R"(
object field {
    anchor: bottom-left
    pivot: bottom-left
    size: 600 200
    Image {}
    InputField { label: label, placeholder: hint)" +
                            settings + R"( }
    object label { anchor: stretch, Text { size: 40 } }
    object hint { anchor: stretch, Text { text: "Name" } }
}
)")
                           .Get<InputField>();
        field.changed.Add([this](const std::string& text) { told += "[" + text + "]"; });
        field.ended.Add([this](const std::string& text) { told += "{" + text + "}"; });
        return field;
    }
    void Type(const std::string& text, std::vector<KeyPress> keys = {}) {
        InputFrame input;
        input.hasMouse = false;
        input.keys = std::move(keys);
        // The text becomes a key press in front of the others, so within one frame it is typed
        // before they act.
        if (!text.empty())
            input.keys.insert(input.keys.begin(), {.key = Key::Text, .text = text});
        Frame(input);
    }

    std::string told;
};

} // namespace

TEST_F(InputFieldTest, TypingStartsWithATapAndEndsElsewhere) {
    InputField& field = MakeField();
    Type("x");
    EXPECT_EQ(told, "");
    Tap({50, 100});
    EXPECT_EQ(InputField::Active(), &field);
    Type("ä");
    Type("b");
    EXPECT_FALSE(field.Object().Find("hint")->Get<Text>()->IsEnabled());
    EXPECT_EQ(field.Label()->GetText(), "äb");
    Tap({900, 900});
    EXPECT_EQ(InputField::Active(), nullptr);
    field.StartTyping();
    Type("", {{Key::Enter}});
    // The tap elsewhere and Enter each end the typing once. The second round changed nothing, so
    // it adds no square brackets, but its end is told all the same.
    EXPECT_EQ(told, "[ä][äb]{äb}{äb}");
    field.SetText("");
    EXPECT_TRUE(field.Object().Find("hint")->Get<Text>()->IsEnabled());
}

TEST_F(InputFieldTest, ALongLineScrollsWithTheCaret) {
    InputField& field = MakeField();
    const Rect label = field.Label()->GetTransform().GetRect();
    const auto isInSight = [&](size_t character) {
        const Rect box = field.Label()->CharacterBox(character);
        return box.x >= label.x - 1 && box.MaxX() <= label.MaxX() + 1;
    };
    for (const auto alignment : {HorizontalAlignment::Left, HorizontalAlignment::Center, HorizontalAlignment::Right}) {
        field.Label()->SetAlignment(alignment);
        field.SetText("a name that is far too long for such a short field");
        // The text is plain ASCII, so its last byte is also its last character.
        const size_t last = field.GetText().size() - 1;
        EXPECT_TRUE(isInSight(0) && !isInSight(last));
        field.StartTyping();
        // Typing starts with the caret at the end, which pulls the end into sight; Home brings the
        // beginning back.
        EXPECT_TRUE(isInSight(last) && !isInSight(0));
        Type("", {{Key::Home}});
        EXPECT_TRUE(isInSight(0) && !isInSight(last));
        const DrawList& list = Frame();
        for (const Vertex& vertex : list.Vertices())
            EXPECT_LE(Screen::Current().ToPixel(vertex.position).x, 601) << "nothing runs over the field's edge";
        Type("", {{Key::A, false, false, true}, {Key::Delete}});
        // An emptied field must give up its scrolling, whatever the alignment.
        EXPECT_FALSE(field.Label()->Scroll());
        field.EndTyping();
    }
}

TEST_F(InputFieldTest, KeysMoveSelectAndCopy) {
    InputField& field = MakeField(", text: \"one äwo\", limit: 9");
    field.StartTyping();
    struct Case {
        std::string typed;
        std::vector<KeyPress> keys;
        std::string text;
    };
    // The cases build on each other: text, caret, selection and clipboard carry over. In the
    // fifth, for example, the o replaces the selected n and the copied n is pasted behind it,
    // which makes "one two" again. In the seventh the limit of 9 leaves room for two letters of
    // the second paste.
    const Case cases[] = {
        {"", {{Key::Left}, {Key::Left}, {Key::Backspace}}, "one wo"},
        {"t", {}, "one two"},
        {"", {{Key::Home}, {Key::Delete}}, "ne two"},
        {"", {{.key = Key::Right, .hasShift = true}, {.key = Key::C, .hasControl = true}}, "ne two"},
        {"o", {{.key = Key::V, .hasControl = true}}, "one two"},
        {"", {{.key = Key::A, .hasControl = true}, {.key = Key::X, .hasControl = true}}, ""},
        {"", {{.key = Key::V, .hasControl = true}, {.key = Key::V, .hasControl = true}}, "one twoon"},
        {"", {{.key = Key::A, .hasControl = true}, {.key = Key::Text, .text = "a"}, {Key::Backspace}}, ""},
        {"ab", {{Key::Backspace}, {.key = Key::Text, .text = "cd"}}, "acd"},
    };
    for (const Case& each : cases) {
        Type(each.typed, each.keys);
        EXPECT_EQ(field.GetText(), each.text);
    }
}

TEST_F(InputFieldTest, AnEmptyClipboardPastesNothing) {
    InputField& field = MakeField(", text: \"kept\"");
    field.StartTyping();
    // A line break alone is nothing to a field of one line. Since everything is selected, a paste
    // that replaced the selection with nothing would wipe out the text.
    for (const std::string empty : {"", "\r\n"}) {
        Clipboard::Current().write(empty);
        Type("", {{.key = Key::A, .hasControl = true}, {.key = Key::V, .hasControl = true}});
        EXPECT_EQ(field.GetText(), "kept");
    }
}

TEST_F(InputFieldTest, OfALongTextTheBeginningIsPastedAtOnce) {
    InputField& field = MakeField(", limit: 4");
    field.StartTyping();
    Clipboard::Current().write("é🦉" + std::string(2'000'000, 'x')); // letter by letter it would take hours
    Type("", {{.key = Key::V, .hasControl = true}});
    // The limit does not count bytes, as the first two letters alone take more than four in UTF-8.
    EXPECT_EQ(field.GetText(), "é🦉x");
}

TEST_F(InputFieldTest, AnArrowKeyLeadsWhereItPoints) {
    InputField& field = MakeField();
    field.StartTyping();
    for (const auto& [text, onward, back] :
         {std::tuple{"Anna", Key::Right, Key::Left}, {"سلمى", Key::Left, Key::Right}}) {
        field.SetText(text);
        // Two steps onward and one back must end behind the first letter. In Arabic, onward from
        // the beginning is to the left. After(0) finds that place however many bytes the letter
        // takes.
        Type("", {{Key::Home}, {onward}, {onward}, {back}});
        EXPECT_EQ(field.Editor().Caret(), field.Editor().After(0)) << text;
    }
}

TEST_F(InputFieldTest, WhatIsPastedIntoALineIsOne) {
    InputField& field = MakeField("");
    field.StartTyping();
    Clipboard::Current().write("Ann\tLee\r\n");
    Type("", {{.key = Key::V, .hasControl = true}});
    // Tab and line break are dropped, not turned into spaces.
    EXPECT_EQ(field.GetText(), "AnnLee");
}

TEST_F(InputFieldTest, SeveralLinesHaveACaretInEach) {
    InputField& field = MakeField(", multiline: true");
    field.StartTyping();
    Type("some");
    Type("", {{Key::Enter}});
    Type("second");
    EXPECT_EQ(field.GetText(), "some\nsecond");
    Type("", {{Key::Home}, {Key::Down}, {Key::Right}});
    // The second line starts at 5, behind "some" and the break. Down on the last line leaves the
    // caret there, so Right leads to 6. Up then keeps the column and leads to 1.
    EXPECT_EQ(field.Editor().Caret(), 6u);
    Type("", {{Key::Up}});
    EXPECT_EQ(field.Editor().Caret(), 1u);
}

TEST_F(InputFieldTest, CopiesKeepTheTextAndOneCaret) {
    MakeField().SetText("copied");
    SceneObject& copy = root.Child(0).Clone(&root);
    EXPECT_EQ(copy.Get<InputField>()->GetText(), "copied");
    // The markup gives the label no children, so the one counted here was added by the field. A
    // copy must not end up with a second.
    EXPECT_EQ(copy.Find("label")->ChildCount(), 1u);
}
