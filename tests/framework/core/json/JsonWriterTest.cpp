/*
 * Checks the JSON text that a writer appends to a string, in compact and indented layout. A helper
 * creates string and writer and passes the writer to a callback, so each case states only its
 * calls and the expected text. Tables then cover how numbers are shortened and which characters
 * are escaped.
 */
#include "framework/core/json/JsonWriter.h"

#include <gtest/gtest.h>

#include <limits>

namespace Brindle::Json {
namespace {

template <class Write>
std::string Written(Write write, JsonLayout layout = JsonLayout::Compact) {
    std::string text;
    JsonWriter writer(text, layout);
    write(writer);
    return text;
}

// Nests an empty array, an object and an array with elements, so that each change of indentation
// occurs. Inside an object, a name has to come before each value.
void WriteSample(JsonWriter& writer) {
    writer.BeginObject();
    writer.Name("a");
    writer.BeginArray();
    writer.EndArray();
    writer.Name("b");
    writer.BeginObject();
    writer.Name("c");
    writer.BeginArray();
    writer.Integer(1);
    writer.Null();
    writer.EndArray();
    writer.EndObject();
    writer.Name("d");
    writer.Boolean(true);
    writer.EndObject();
}

TEST(JsonWriterTest, WritesNoWhiteSpaceUnlessAskedTo) {
    EXPECT_EQ(Written(WriteSample), R"({"a":[],"b":{"c":[1,null]},"d":true})");
    // Each level adds two spaces, but the empty array stays on one line.
    EXPECT_EQ(Written(WriteSample, JsonLayout::Indented), R"({
  "a": [],
  "b": {
    "c": [
      1,
      null
    ]
  },
  "d": true
})");
}

TEST(JsonWriterTest, DoublesReadBackExactly) {
    constexpr double kInfinity = std::numeric_limits<double>::infinity();
    // The digits are as many as needed: 0.1 stays short, while 0.1 + 0.2 takes 17 to differ from
    // 0.3. Whole numbers get ".0", and negative zero loses its sign. Infinity and NaN have no
    // number form in JSON, so they are written as strings.
    const std::pair<double, const char*> cases[] = {
        {1, "1.0"},
        {100, "100.0"},
        {-0.0, "0.0"},
        {0.1, "0.1"},
        {0.1 + 0.2, "0.30000000000000004"},
        {1e20, "1E+20"},
        {1e-5, "1E-05"},
        {123456789012345678, "1.2345678901234568E+17"},
        {5e-324, "4.94065645841247E-324"},
        {kInfinity, "\"Infinity\""},
        {-kInfinity, "\"-Infinity\""},
        {std::numeric_limits<double>::quiet_NaN(), "\"NaN\""},
    };
    for (const auto& [number, text] : cases)
        EXPECT_EQ(Written([&](JsonWriter& writer) { writer.Double(number); }), text);
}

TEST(JsonWriterTest, FloatsReadBackExactly) {
    // Digits are chosen for the precision of a float: 0.30000001192 is the same float as 0.3, so
    // the short form is enough.
    for (const auto& [number, text] : {std::pair{0.1f, "0.1"},
                                       {1.0f, "1.0"},
                                       {16777216.0f, "16777216.0"},
                                       {0.30000001192f, "0.3"},
                                       {1e10f, "1E+10"}})
        EXPECT_EQ(Written([&](JsonWriter& writer) { writer.Float(number); }), text);
}

TEST(JsonWriterTest, EscapesWhatMustBe) {
    // Beyond quotes, backslashes and control characters below 0x20, only U+0085, U+2028 and U+2029
    // are escaped here. They share their first byte with characters that stay as they are, so the
    // following bytes must decide.
    const std::pair<const char*, const char*> cases[] = {
        {"plain / ' \x7F", "\"plain / ' \x7F\""},
        {"\"\\", R"("\"\\")"},
        {"\b\f\n\r\t\x01\x1F", R"("\b\f\n\r\t\u0001\u001f")"},
        {"\xC3\xA9\xC2\xA0\xE2\x82\xAC", "\"\xC3\xA9\xC2\xA0\xE2\x82\xAC\""},
        {"\xC2\x85\xE2\x80\xA8\xE2\x80\xA9z", R"("\u0085\u2028\u2029z")"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(Written([&](JsonWriter& writer) { writer.Text(text); }), expected);
}

} // namespace
} // namespace Brindle::Json
