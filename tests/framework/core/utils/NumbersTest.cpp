/*
 * Checks how floating-point numbers are written in general form and how strictly numbers are read.
 * Reading must use up the whole text and fit the type; otherwise the result is empty and nothing
 * is thrown.
 */
#include "framework/core/utils/Numbers.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using namespace Brindle;

TEST(Numbers, WritesTheGeneralForm) {
    EXPECT_EQ(NumberText(0.1f), "0.1");
    // A float gets seven significant digits and a double more; the exponent has at least two
    // digits.
    EXPECT_EQ(NumberText(12345678.0f), "1.234568E+07");
    EXPECT_EQ(NumberText(0.00001), "1E-05");
    // The last power of ten below 1 that is written without an exponent.
    EXPECT_EQ(NumberText(0.0001), "0.0001");
    EXPECT_EQ(NumberText(1e15), "1E+15");
    EXPECT_EQ(NumberText(-1.5), "-1.5");
    EXPECT_EQ(NumberText(-0.0), "0");
    EXPECT_EQ(NumberText(0.1, 17), "0.10000000000000001");
    EXPECT_EQ(NumberText(-std::numeric_limits<double>::infinity()), "-Infinity");
    EXPECT_EQ(NumberText(std::nanf("")), "NaN");
}

TEST(Numbers, ReadsOnlyWholeNumbersOfTheType) {
    EXPECT_EQ(ParseNumber<std::int32_t>(" +12\n"), 12);
    // The minimum must be read with its sign, since its positive value does not fit the type.
    EXPECT_EQ(ParseNumber<std::int64_t>("-9223372036854775808"), std::numeric_limits<std::int64_t>::min());
    EXPECT_EQ(ParseNumber<double>("1.5e2"), 150);
    EXPECT_EQ(ParseNumber<float>(".5"), 0.5f);
    EXPECT_EQ(ParseNumber<float>("-Infinity"), -std::numeric_limits<float>::infinity());
    // White space around a number is allowed, but not inside it. The last text is one above the
    // maximum.
    for (const char* text : {"", " ", "+", "1x", "1.5", "1 2", "+-1", "0x10", "2147483648"})
        EXPECT_EQ(ParseNumber<std::int32_t>(text), std::nullopt) << text;
    // Infinity is read just in its long spelling, and an overflowing 1e999 is refused instead of
    // becoming infinite.
    for (const char* text : {"inf", "nan", "1,5", "--1", "1e999"})
        EXPECT_EQ(ParseNumber<double>(text), std::nullopt) << text;
}
