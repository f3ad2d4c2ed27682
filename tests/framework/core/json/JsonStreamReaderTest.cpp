/*
 * Feeds JSON texts to a reader that hands out one token at a time, and checks its tokens, values,
 * decoding and errors. One helper turns a whole text into a short line of tokens, another decodes
 * a single string. Further tests cover the extensions, which skip elements or convert the current
 * value and rely on where the reader stands. The last test deals with parsed tokens instead of the
 * stream.
 */
#include "framework/core/json/JsonStreamReader.h"
#include "framework/core/json/JsonToken.h"
#include "framework/core/json/StreamReaderExtensions.h"

#include "engine/base/Exception.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace Brindle::Json {
namespace {

using namespace std::string_view_literals;

/// All tokens in short: "{ a: 5 }".
std::string Tokens(std::string_view text) {
    // Reads to the very end, since some errors, such as a second value after the first, show only
    // there. Exceptions pass through to the caller, which the tests of malformed text depend on.
    JsonStreamReader reader(text);
    std::string tokens;
    while (reader.Read()) {
        switch (reader.Token()) {
        case StreamToken::ObjectStart:
            tokens += "{ ";
            break;
        case StreamToken::ObjectEnd:
            tokens += "} ";
            break;
        case StreamToken::ArrayStart:
            tokens += "[ ";
            break;
        case StreamToken::ArrayEnd:
            tokens += "] ";
            break;
        case StreamToken::PropertyName:
            tokens += GetStringValue(reader) + ": ";
            break;
        case StreamToken::Null:
            tokens += "null ";
            break;
        // Numbers, strings and booleans share the conversion to text, which writes true as "True".
        default:
            tokens += GetStringValue(reader) + " ";
        }
    }
    EXPECT_EQ(reader.Token(), StreamToken::None);
    return tokens;
}

std::string TextOf(std::string_view json) {
    JsonStreamReader reader(json);
    reader.Read();
    EXPECT_EQ(reader.Token(), StreamToken::String);
    return GetStringValue(reader);
}

TEST(JsonStreamReaderTest, ReadsEveryKindOfToken) {
    // The last member has an empty name, so only its colon shows, and -2.5e-1 comes out as -0.25.
    EXPECT_EQ(Tokens(" { \"a\" : [ 1 , true, null, \"x\" ] ,\n\t\"b\":{}, \"c\":[], \"\":-2.5e-1 }\r\n"),
              "{ a: [ 1 True null x ] b: { } c: [ ] : -0.25 } ");
    EXPECT_EQ(Tokens(""), "");
    EXPECT_EQ(Tokens("  "), "");
}

TEST(JsonStreamReaderTest, TellsNumbersApart) {
    struct Case {
        std::string_view text;
        StreamToken token;
        StreamValue value;
    };
    // Whole numbers are Int while they fit 32 bits and Long beyond that. A fraction or an exponent
    // makes a Double even when the value is whole, as in 1e2.
    const Case cases[] = {
        {"5", StreamToken::Int, 5},
        {"-0", StreamToken::Int, 0},
        {"-2147483648", StreamToken::Int, std::numeric_limits<std::int32_t>::min()},
        {"2147483648", StreamToken::Long, std::int64_t{2147483648}},
        {"-9223372036854775808", StreamToken::Long, std::numeric_limits<std::int64_t>::min()},
        {"5.0", StreamToken::Double, 5.0},
        {"1e2", StreamToken::Double, 100.0},
        {"1E+2", StreamToken::Double, 100.0},
    };
    for (const auto& [text, token, value] : cases) {
        SCOPED_TRACE(text);
        JsonStreamReader reader(text);
        EXPECT_TRUE(reader.Read());
        EXPECT_EQ(reader.Token(), token);
        EXPECT_EQ(reader.Value(), value);
    }
}

TEST(JsonStreamReaderTest, DecodesTexts) {
    EXPECT_EQ(TextOf(R"("a\"\\\/\b\f\n\r\tz")"), "a\"\\/\b\f\n\r\tz");
    // The last two escapes are a surrogate pair that has to be joined into one character, U+1F600,
    // of four bytes in UTF-8.
    EXPECT_EQ(TextOf(R"("\u0041\u00e9\u20AC\ud83d\ude00")"), "A\xC3\xA9\xE2\x82\xAC\xF0\x9F\x98\x80");
    EXPECT_EQ(TextOf("\"\xC3\xA9\xF0\x9F\x98\x80\""), "\xC3\xA9\xF0\x9F\x98\x80");
    // The literal needs its length, as a plain C string would end at the zero byte and compare as
    // empty.
    EXPECT_EQ(TextOf(R"("\u0000")"), "\0"sv);
}

/// Whatever comes in, texts are valid Unicode afterwards.
TEST(JsonStreamReaderTest, RepairsBrokenCharacters) {
    // This is U+FFFD, the replacement character, in UTF-8. Only the broken part is replaced: after
    // half a surrogate pair, the following "x" or "A" is kept.
    constexpr auto kBroken = "\xEF\xBF\xBD"sv;
    EXPECT_EQ(TextOf(R"("\ud83dx")"), std::string(kBroken) + "x");
    EXPECT_EQ(TextOf(R"("\ud83d\u0041")"), std::string(kBroken) + "A");
    EXPECT_EQ(TextOf(R"("\ude00")"), kBroken);
    EXPECT_EQ(TextOf("\"a\xFFz\""), "a" + std::string(kBroken) + "z");
    // The first byte announces a second one, but the closing quote comes next and must still end
    // the string.
    EXPECT_EQ(TextOf("\"\xC3\""), kBroken);
    // An overlong form is invalid, and each of its two bytes gets a replacement of its own.
    EXPECT_EQ(TextOf("\"\xC0\xAF\""), std::string(kBroken) + std::string(kBroken));
}

TEST(JsonStreamReaderTest, KnowsOtherEncodingsByTheirMark) {
    EXPECT_EQ(Tokens("\xEF\xBB\xBF[1]"), "[ 1 ] ");
    EXPECT_EQ(Tokens("\xFF\xFE[\0\x31\0]\0"sv), "[ 1 ] ");
    EXPECT_EQ(Tokens("\xFE\xFF\0\"\xD8\x3D\xDE\x00\0\""sv), "\xF0\x9F\x98\x80 ");
    // The UTF-32 mark begins with the same two bytes as the little-endian UTF-16 mark, so the
    // longer one has to be recognised first.
    EXPECT_EQ(Tokens("\xFF\xFE\0\0\x31\0\0\0"sv), "1 ");
    EXPECT_EQ(Tokens("\0\0\xFE\xFF\0\0\0\x31"sv), "1 ");
}

TEST(JsonStreamReaderTest, RefusesMalformedText) {
    // Besides broken syntax, the list has numbers out of range: 9223372036854775808 is one more
    // than the largest signed 64-bit value, and 1e999 exceeds a double.
    for (const std::string_view text :
         {"{",         "[",         "[1",      "[1,",         "{\"a\"", "{\"a\":",    "{\"a\":1",
          "{\"a\":1,", "\"a",       "\"a\\",   "\"\\u12",     "[1,]",   "{\"a\":1,}", "{,}",
          "[1 2]",     "{\"a\" 1}", "{a:1}",   "{1:1}",       "]",      "1 2",        "{}{}",
          "tru",       "True",      "nul",     "'a'",         "01",     "-",          "+1",
          ".5",        "5.",        "1e",      "1e+",         "0x10",   "NaN",        "9223372036854775808",
          "1e999",     "\"\n\"",    "\"\\x\"", "\"\\u00g0\"", "// a\n1"}) {
        EXPECT_THROW(Tokens(text), JsonException) << text;
    }
}

TEST(JsonStreamReaderTest, NamesThePlaceOfAnError) {
    try {
        Tokens("{\n  \"a\": x\n}");
        FAIL();
    } catch (const JsonException& error) {
        // Lines and columns count from 1. Two spaces, the quoted name, the colon and a space fill
        // seven columns, so "x" is in the eighth.
        EXPECT_STREQ(error.what(), "Unexpected character at line 2, column 8.");
    }
}

TEST(JsonStreamReaderTest, NestsUpTo64Levels) {
    const std::string most = std::string(64, '[') + std::string(64, ']');
    // 64 opening and 64 closing brackets give 128 tokens of two characters each. One more level
    // must throw.
    EXPECT_EQ(Tokens(most).size(), 256u);
    EXPECT_THROW(Tokens("[" + most + "]"), JsonException);
}

TEST(StreamReaderExtensionsTest, SkipsWholeElements) {
    JsonStreamReader reader(R"({"a": {"x": [1, {}]}, "b": 2, "c": [3]} )");
    // Three reads lead to the start of the outer object, the name "a" and the start of its value.
    for (int i = 0; i < 3; ++i)
        reader.Read();
    // Skipping stops on the closing brace of the element and not after it, so the next read
    // delivers "b".
    SkipElement(reader);
    EXPECT_EQ(reader.Token(), StreamToken::ObjectEnd);
    reader.Read();
    EXPECT_EQ(GetStringValue(reader), "b");
    SkipToObjectEnd(reader);
    EXPECT_FALSE(reader.Read());
}

TEST(StreamReaderExtensionsTest, ReadsNumbersFromWhateverStandsThere) {
    JsonStreamReader reader(R"([5, "6", 7.5, null, "x", true])");
    const auto next = [&]() -> StreamReader& {
        reader.Read();
        return reader;
    };
    // Steps onto the start of the array, so that the next read delivers its first element.
    next();
    EXPECT_EQ(GetIntValue(next()), 5);
    EXPECT_EQ(GetLongValue(next()), 6);
    EXPECT_EQ(GetDoubleValue(next()), 7.5);
    // The reader still stands on 7.5. Asked for an integer, it gives the fallback instead of
    // rounding, and the same happens for null and for text that is no number.
    EXPECT_EQ(GetIntValue(reader, -1), -1);
    EXPECT_EQ(GetFloatValue(next(), 2.0f), 2.0f);
    EXPECT_EQ(GetIntValue(next(), 3), 3);
    EXPECT_FALSE(GetBoolValue(reader));
    EXPECT_TRUE(GetBoolValue(next()));
}

} // namespace
} // namespace Brindle::Json

TEST(JsonToken, KeepsNumbersAtTheEdgesOfTheirRange) {
    using namespace Brindle::Json;
    EXPECT_EQ(ParseToken("1e-400"), JsonToken(0.0));
    // As a double the literal rounds to 2^64, so this shows that the size of the number survives,
    // not each of its digits.
    EXPECT_EQ(ParseToken(WriteToken(JsonToken(~std::uint64_t()))), JsonToken(18446744073709551615.0));
}
