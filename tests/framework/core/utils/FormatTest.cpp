/*
 * Checks text formatting with numbered placeholders, number patterns, the signs of cultures and
 * the refusal of broken patterns. Most cases name the invariant culture, so that the device's
 * language cannot change the result. A pattern that cannot be filled throws and gives no partial
 * text.
 */
#include "framework/core/utils/Format.h"

#include "engine/base/Exception.h"

#include <gtest/gtest.h>

using namespace Brindle;

namespace {

enum class Fruit { Apple };
ENUM_NAMES(Fruit, Apple)

} // namespace

TEST(Format, FillsPlaceholders) {
    const auto& culture = Culture::Invariant();
    EXPECT_EQ(Format(culture, "[{0}] {1}", "Net", std::string("up")), "[Net] up");
    EXPECT_EQ(Format(culture, "{1}{0}{1}", 1, true), "True1True");
    // A doubled brace writes one brace, so three in a row are a literal brace and the start of a
    // placeholder. The float is written by its own short digits, not by those of the nearest
    // double.
    EXPECT_EQ(Format(culture, "{{{0}}} {1}", Fruit::Apple, 0.1f), "{Apple} 0.1");
    // The width counts characters, not bytes: "é" has two bytes and gets two spaces. A width that
    // is too small does not cut the text.
    EXPECT_EQ(Format(culture, "{0,5}|{0,-5}|{0,1}|{1,3}", 42, "é"), "   42|42   |42|  é");
    EXPECT_EQ(Format(culture, "{0}{1:00}{2:00}", 2024, 3, 15), "20240315");
}

TEST(Format, WritesNumbersByPattern) {
    // Rounding works on the decimal digits, halves going away from zero: 1.005 gives 1.01 although
    // its binary value lies just below. A value rounded to zero loses its minus sign. "#" writes
    // nothing for a missing digit, so 0 under "#,###" is empty. The smallest 64-bit integer has no
    // positive counterpart and cannot simply be negated.
    const struct {
        const char* format;
        FormatValue value;
        const char* text;
    } cases[] = {
        {"0.00", 10.001f, "10.00"},
        {"0.00", 1.005, "1.01"},
        {"0.00", -0.001, "0.00"},
        {"0.00", 0.0009, "0.00"},
        {"0.0000", 0.00095, "0.0010"},
        {"0.##", 2.5, "2.5"},
        {"0.##", 3.0, "3"},
        {"00", 7, "07"},
        {"00", 123, "123"},
        {"00", -7, "-07"},
        {"#,###", 0, ""},
        {"#,###", 999.5, "1,000"},
        {"#,###.##", 0.5, ".5"},
        {"#,###.##", 1234567.891, "1,234,567.89"},
        {"#,##0", 12, "12"},
        {"0,000", 12, "0,012"},
        {"0", 1e20, "100000000000000000000"},
        {"D4", 42, "0042"},
        {"F2", 3.14159, "3.14"},
        {"N1", -12345.25, "-12,345.3"},
        {"N0", std::numeric_limits<std::int64_t>::min(), "-9,223,372,036,854,775,808"},
    };
    for (const auto& [format, value, text] : cases)
        EXPECT_EQ(value.ToString(format, Culture::Invariant()), text) << format;
}

TEST(Format, UsesTheSignsOfTheCulture) {
    const auto price = [](const char* culture) { return Format(Culture::FromName(culture), "{0:N2}", 1234567.5); };
    EXPECT_EQ(price("de-DE"), "1.234.567,50");
    EXPECT_EQ(price("en-US"), "1,234,567.50");
    // Indian grouping: three digits at the end, then groups of two.
    EXPECT_EQ(price("hi-IN"), "12,34,567.50");
    EXPECT_EQ(price("ar-SA"), "1,234,567.50");
    EXPECT_EQ(Format(Culture::FromName("es-ES"), "{0}", 0.5), "0,5");
}

TEST(Format, RefusesBrokenPatterns) {
    // "{1}" is well formed but fails because there is one argument, number 0. The last entries
    // fail by width, pattern or precision.
    for (const char* pattern :
         {"{", "}", "{0", "{}", "{x}", "{-1}", "{1}", "{0,x}", "{0,2000000}", "{0:abc}", "{0:F900}"})
        EXPECT_THROW(Format(pattern, 5), FormatException) << pattern;
}
