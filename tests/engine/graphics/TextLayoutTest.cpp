/*
 * Checks how marked-up text is measured, broken into lines and drawn. A TextLayout is made from a
 * text, a style and a box whose sides may be left open; it gives its size, a box for each
 * character and, through Draw, a picture. Most tests compare one layout with another, so they
 * don't depend on exact letter widths; the default size of 40 shows only in the ratios. Places
 * start at the upper left with y pointing up, so lines lie at negative y.
 */
#include "engine/graphics/TextLayout.h"
#include "engine/graphics/Texture.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace Tests {
namespace {

using namespace Engine;

// The box is left open, so nothing wraps and the width is that of the longest line.
float WidthOf(const std::string& text, const TextStyle& style = {}) { return TextLayout(text, style, {}).Size().x; }

/// What is drawn of a text, and how strongly.
struct Ink {
    size_t pixels = 0;
    Pixel strongest;

    explicit Ink(const TextLayout& layout) {
        // A layout with nothing to show gives no texture; the count then stays 0. Otherwise the
        // strongest pixel is the first with the highest alpha, which is the text's colour free of
        // soft edges.
        const auto picture = layout.Draw(1);
        if (!picture.texture)
            return;
        for (const Pixel& pixel : picture.texture->Pixels()) {
            pixels += pixel.a > 0;
            if (pixel.a > strongest.a)
                strongest = pixel;
        }
    }
};

TEST(TextLayoutTest, SizesFollowTheText) {
    const TextLayout one("Word", {}, {}), two("Word\nWord", {}, {});
    EXPECT_GT(one.Size().x, 60);
    EXPECT_LT(one.Size().x, 140);
    EXPECT_FLOAT_EQ(two.Size().y, 2 * one.Size().y);
    TextStyle twice;
    twice.size = 80;
    EXPECT_NEAR(WidthOf("Word", twice), 2 * one.Size().x, 0.01f);
    EXPECT_EQ(TextLayout("", {}, {}).Size(), Vector2{});
    EXPECT_FALSE(TextLayout("", {}, {}).Draw(1).texture);
    EXPECT_FALSE(TextLayout("  ", {}, {}).Draw(1).texture);
}

TEST(TextLayoutTest, SpacesCountWhereverTheyStand) {
    // What a space adds between two letters. The next text has two spaces before and three behind,
    // so it must be wider than the bare letters by 5 of them.
    const float space = WidthOf("a b") - WidthOf("a") - WidthOf("b");
    EXPECT_GT(space, 5);
    EXPECT_NEAR(WidthOf("  ab   "), WidthOf("ab") + 5 * space, 2);
    EXPECT_NEAR(WidthOf("ab<b> </b>"), WidthOf("ab") + space, 2);
}

TEST(TextLayoutTest, TagsChangeTheLookAndTakeNoRoom) {
    TextStyle bold, plain;
    bold.isBold = true;
    plain.hasTags = false;
    // Each text with tags has to be as wide as its plain counterpart. Closing tags with nothing
    // open take no room, sizes end at 400, and what can't be read as a tag is measured letter by
    // letter with tags switched off.
    const struct {
        std::string tagged;
        float width;
    } cases[] = {
        {"<b>Word</b>", WidthOf("Word", bold)},
        {"<B>Word</B>", WidthOf("Word", bold)},
        {"<b><b>Wo</b>rd</b>", WidthOf("Word", bold)},
        {"<u>Wo</u><s>rd</s>", WidthOf("Word")},
        {"<color=#a0b0c0ff>Wo</color><color=red>rd</color>", WidthOf("Word")},
        {"<size=200%>Word</size>", 2 * WidthOf("Word")},
        {"<size=20>Word</size>", WidthOf("Word") / 2},
        {"<link=\"x\">Word</link></i></b>", WidthOf("Word")},
        {"<size=5000>Word", WidthOf("<size=400>Word")},
        {"<size=1e30%>Word", WidthOf("<size=400>Word")},
        {EscapeMarkup("<b>Jo<lt></b>"), WidthOf("<b>Jo<lt></b>", plain)},
        // What is no tag shows as it stands.
        {"<wave>Word</wave>", WidthOf("<wave>Word</wave>", plain)},
        {"1 < 2 > 1", WidthOf("1 < 2 > 1", plain)},
        {"<color=nothing>", WidthOf("<color=nothing>", plain)},
        {"<size=nan><size=inf>", WidthOf("<size=nan><size=inf>", plain)},
        {"<b", WidthOf("<b", plain)},
        {"<<b>>", WidthOf("<", plain) + WidthOf(">", bold)},
    };
    for (const auto& [tagged, width] : cases)
        EXPECT_NEAR(WidthOf(tagged), width, 0.3f) << tagged;
}

TEST(TextLayoutTest, AnInvisibleWordKeepsItsPlaceAndItsUnderline) {
    // Without its tags the marked text has two spaces on each side of the middle word, as the
    // plain one does. The closing color tag also ends the alpha.
    const std::string marked = "She <u><alpha=#00> went </color></u> home", shown = "She  went  home";
    EXPECT_NEAR(WidthOf(marked), WidthOf(shown), 0.01f);

    const TextLayout gap("<u><alpha=#00>went</color></u>", {}, {});
    const auto picture = gap.Draw(1);
    ASSERT_TRUE(picture.texture);
    const auto& pixels = picture.texture->Pixels();
    const auto width = static_cast<size_t>(picture.texture->Width());
    size_t inkedRows = 0;
    // Walks down the middle column of the picture. The hidden letters must leave nothing there, so
    // only the few rows of the underline hold ink.
    for (size_t row = 0; row < pixels.size() / width; ++row)
        inkedRows += pixels[row * width + width / 2].a > 0;
    EXPECT_GE(inkedRows, 1u);
    EXPECT_LE(inkedRows, 4u) << "only the line";

    EXPECT_EQ(Ink(TextLayout("<alpha=#00>went", {}, {})).pixels, 0u);
    // The alpha is taken back before the word begins, so the word is seen again.
    EXPECT_GT(Ink(TextLayout("<alpha=#00></color>went", {}, {})).pixels, 0u);
    EXPECT_NEAR(Ink(TextLayout("<alpha=#7f>went", {}, {})).strongest.a, 127, 1);
}

TEST(TextLayoutTest, ColoursReturnToWhatTheyWereBefore) {
    TextStyle style;
    style.color = {0, 0, 1, 1};
    // The style's own colour is blue. Closing an inner color returns to the outer one, red; an
    // alpha set inside a color ends together with it, so the last text is blue again after one
    // closing tag.
    const struct {
        const char* text;
        Pixel color;
    } cases[] = {
        {"W", {0, 0, 255, 255}},
        {"<color=#ff0000>W</color>", {255, 0, 0, 255}},
        {"<color=#ff0000><color=#0f0>W</color></color>", {0, 255, 0, 255}},
        {"<color=#ff0000><color=#0f0> </color>W</color>", {255, 0, 0, 255}},
        {"<color=#ff0000><alpha=#00> </color>W", {0, 0, 255, 255}},
    };
    for (const auto& [text, color] : cases)
        EXPECT_EQ(Ink(TextLayout(text, style, {})).strongest, color) << text;
}

TEST(TextLayoutTest, CharactersAreCountedWithoutTags) {
    // The seven characters are A, ñ, a space, i, t, the line break and Ж. A letter of two bytes
    // counts once, and the break keeps its own place at index 5.
    const TextLayout layout("A<b>ñ</b> <link=\"help\">it</link>\nЖ", {}, {});
    const auto& characters = layout.Characters();
    ASSERT_EQ(characters.size(), 7u);
    EXPECT_EQ(layout.Links(), std::vector<std::string>{"help"});
    EXPECT_EQ(characters[2].link, -1);
    EXPECT_EQ(characters[3].link, 0);
    EXPECT_EQ(characters[4].link, 0);
    // On one line each box begins where the one before it ends, also across tags.
    for (size_t i = 1; i < 5; ++i)
        EXPECT_NEAR(characters[i].box.x, characters[i - 1].box.MaxX(), 0.01f) << i;
    EXPECT_EQ(characters[6].line, 1);
    EXPECT_EQ(characters[6].box.x, 0);
    // A box's y is its lower edge, so on the last line it equals the whole height below zero,
    // while the first line's upper edge is 0.
    EXPECT_FLOAT_EQ(characters[6].box.y, -layout.Size().y);
    EXPECT_FLOAT_EQ(characters[0].box.MaxY(), 0);
}

TEST(TextLayoutTest, LinesBreakBetweenWordsAndStandWhereTheyAreAligned) {
    TextStyle style;
    style.horizontal = HorizontalAlignment::Right;
    style.vertical = VerticalAlignment::Bottom;
    // One unit more than the first two words need, so the third has to go to the second line.
    const float width = WidthOf("many words") + 1;
    const TextLayout layout("many words <align=\"center\">here", style, {width, 400.0f});
    const auto& characters = layout.Characters();
    EXPECT_EQ(characters[5].line, 0);
    EXPECT_EQ(characters[11].line, 1);
    EXPECT_NEAR(characters[9].box.MaxX(), width, 0.1f);
    // Centred means equal room on both sides: the left edge of h is as far from 0 as the right
    // edge of the last letter is from the full width. The tag inside the text changes only its own
    // line, as the first still ends at the right.
    EXPECT_NEAR(characters[11].box.x, width - characters.back().box.MaxX(), 0.1f);
    EXPECT_NEAR(characters.back().box.y, -400, 0.1f);

    style.isWrapped = false;
    EXPECT_EQ(TextLayout("many words here", style, {width, 400.0f}).Characters().back().line, 0);
}

TEST(TextLayoutTest, TextThatDoesNotFitRunsOverOrIsCut) {
    TextStyle style;
    style.isWrapped = false;
    // One word of 121 characters without a space, far wider than the box.
    const std::string text = "Words" + std::string(116, '.');
    const TextLayout::Box box{300.0f, 60.0f};
    EXPECT_GT(TextLayout(text, style, box).Size().x, 600);
    for (const TextOverflow overflow : {TextOverflow::Ellipsis, TextOverflow::Truncate}) {
        style.overflow = overflow;
        const Vector2 size = TextLayout(text, style, box).Size();
        EXPECT_LE(size.x, 300);
        // The cut must not waste room either: at least 280 of the 300 have to be used.
        EXPECT_GT(size.x, 280);
        EXPECT_LT(size.y, 60);
    }
    style.isWrapped = true;
    for (const TextOverflow overflow : {TextOverflow::Ellipsis, TextOverflow::Truncate}) {
        style.overflow = overflow;
        EXPECT_LE(TextLayout("one two three four five six seven eight nine", style, {200.0f, 120.0f}).Size().y, 120);
    }
}

TEST(TextLayoutTest, AnAddressThatBreaksGetsNoHyphen) {
    // Room for four letters and one unit more. A hyphen wouldn't fit beside the fourth, which
    // would then move to the next line.
    const TextLayout address("wwwwwwww", {}, {WidthOf("wwww") + 1, std::nullopt});
    EXPECT_EQ(address.Characters()[3].line, 0) << "a hyphen would have taken its place";
    EXPECT_EQ(address.Characters()[4].line, 1);
}

TEST(TextLayoutTest, ATinyBoxBreaksNoLines) {
    // The box is narrower than any letter here, and breaking to fit it would give each letter its
    // own line.
    EXPECT_EQ(TextLayout("Hello there", {}, {0.4f, 0.15f}).Characters().back().line, 0);
}

TEST(TextLayoutTest, RightToLeftTextRunsFromTheRight) {
    TextStyle style;
    style.isRightToLeft = true;
    // Five Arabic letters, a space and two digits. Characters are listed in reading order, and
    // their boxes tell where they stand: the first letter is rightmost and the digits lie left of
    // the letters, yet 1 stays left of 2.
    const TextLayout layout("مرحبا 12", style, {});
    const auto& characters = layout.Characters();
    EXPECT_GT(characters[0].box.x, characters[4].box.x);
    EXPECT_LT(characters[6].box.x, characters[7].box.x) << "digits keep their order";
    EXPECT_LT(characters[7].box.x, characters[4].box.x);
}

TEST(TextLayoutTest, ThePictureCoversLettersRimAndShadow) {
    TextStyle style;
    const auto plain = TextLayout("Word", style, {}).Draw(2);
    style.outline = {{1, 0, 0, 1}, {}, 4};
    style.underlay = {kBlack, {0, -10}, 0};
    const auto rich = TextLayout("Word", style, {}).Draw(2);
    // The rim of 4 adds 8 to the width and 4 at the top. Below, the shadow lies 10 lower and
    // reaches further than the rim, so it sets the lower edge.
    EXPECT_NEAR(rich.area.width, plain.area.width + 8, 1.1f);
    EXPECT_NEAR(rich.area.MaxY(), plain.area.MaxY() + 4, 1.1f);
    EXPECT_NEAR(rich.area.y, plain.area.y - 10, 1.1f);
    // The area is in the text's units, while the texture has two pixels to each, as asked of Draw.
    EXPECT_FLOAT_EQ(rich.area.width * 2, rich.texture->Size().x);
    const auto& pixels = rich.texture->Pixels();
    // More than 50 pixels of exactly this colour are asked for, so soft mixed edges can't pass for
    // a solid white, red or black part.
    const auto has = [&](Pixel color) { return std::count(pixels.begin(), pixels.end(), color) > 50; };
    EXPECT_TRUE(has({255, 255, 255, 255}));
    EXPECT_TRUE(has({255, 0, 0, 255}));
    EXPECT_TRUE(has({0, 0, 0, 255}));
    // Nothing is cut off: the rim of the picture is clear.
    const auto width = static_cast<size_t>(rich.texture->Width());
    for (size_t i = 0; i < pixels.size(); ++i)
        if (i < width || i >= pixels.size() - width || i % width == 0 || i % width == width - 1)
            ASSERT_LT(pixels[i].a, 16) << i % width << ", " << i / width;
}

TEST(TextLayoutTest, FittedTextFillsItsBoxWithWholeWords) {
    TextStyle style;
    const Vector2 box{300, 100};
    for (const std::string text : {"Go", "Congratulations", "All the words of this level are found"}) {
        const float size = FitTextSize(text, style, box, 10, 90);
        style.size = size;
        const TextLayout layout(text, style, {box.x, std::nullopt});
        EXPECT_LE(layout.Size().x, box.x + 0.1f) << text;
        EXPECT_LE(layout.Size().y, box.y + 0.1f) << text;
        style.size = size + 1;
        const TextLayout larger(text, style, {box.x, std::nullopt});
        // One size more must no longer fit. At a fixed width, too much text turns into further
        // lines, so the height shows it; at the upper limit of 90 the text needs only to have some
        // height, as it may still fit.
        EXPECT_GT(larger.Size().y, size == 90 ? 0 : box.y) << text;
    }
    // When not even the smallest size fits, that size is given all the same.
    EXPECT_EQ(FitTextSize("Far too much text for so small a place", style, {30, 10}, 12, 40), 12);
}

TEST(TextLayoutTest, BrokenTextIsShownAsFarAsItGoes) {
    // Bytes that are no valid UTF-8 still take room, so they aren't dropped silently.
    EXPECT_GT(WidthOf("ab\xff\xfe"), WidthOf("ab"));
    // The length is given because the string would otherwise end at the zero byte.
    EXPECT_GT(WidthOf(std::string("a\0b", 3)), 0);
}

} // namespace
} // namespace Tests
