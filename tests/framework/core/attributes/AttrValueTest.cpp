/*
 * Pins down how an AttrValue holds one scalar of a fixed kind and converts it to other types. The
 * tests build values through the constructors, read them with the To methods, overwrite them with
 * the Set methods, and compare them either wrapped in Attr or against plain C++ values. Reading a
 * text that is no number gives zero, while decimals and ToValue throw on what does not fit. Copies
 * of a value share one state, so a change through one handle shows in the others unless Clone came
 * between.
 */
#include "framework/core/attributes/AttrValue.h"

#include "engine/base/Exception.h"

#include <gtest/gtest.h>

#include <cmath>

namespace Brindle::Attributes {
namespace {

constexpr float kInfinity = std::numeric_limits<float>::infinity();
constexpr float kNaN = std::numeric_limits<float>::quiet_NaN();
constexpr std::int32_t kMinInt = std::numeric_limits<std::int32_t>::min();
constexpr std::int32_t kMaxInt = std::numeric_limits<std::int32_t>::max();

// Dereferences the optional unchecked, so the text must parse. Texts that are meant to fail go to
// Decimal::TryParse directly.
AttrValue MakeDecimal(const char* text) { return AttrValue(*Decimal::TryParse(text)); }

TEST(AttrValueTest, TheKindFollowsTheType) {
    EXPECT_EQ(AttrValue().ValueType(), AttrValueType::EMPTY);
    EXPECT_EQ(AttrValue("true").ValueType(), AttrValueType::STRING);
    EXPECT_EQ(AttrValue(std::string("a")).ValueType(), AttrValueType::STRING);
    EXPECT_EQ(AttrValue(true).ValueType(), AttrValueType::BOOL);
    EXPECT_EQ(AttrValue(std::int16_t{1}).ValueType(), AttrValueType::INT);
    EXPECT_EQ(AttrValue(1).ValueType(), AttrValueType::INT);
    // An unsigned 32-bit number can exceed the largest INT, so it needs LONG.
    EXPECT_EQ(AttrValue(1u).ValueType(), AttrValueType::LONG);
    EXPECT_EQ(AttrValue(1L).ValueType(), AttrValueType::LONG);
    EXPECT_EQ(AttrValue(1LL).ValueType(), AttrValueType::LONG);
    EXPECT_EQ(AttrValue(1.0f).ValueType(), AttrValueType::FLOAT);
    EXPECT_EQ(AttrValue(Decimal(1)).ValueType(), AttrValueType::DECIMAL);
    EXPECT_EQ(AttrValue(1.0).ValueType(), AttrValueType::DOUBLE);

    // Checked while compiling: a constructor that lets one of these types in, even by an implicit
    // conversion, breaks the build.
    static_assert(!std::constructible_from<AttrValue, std::uint64_t>, "it would lose half of its numbers");
    static_assert(!std::constructible_from<AttrValue, void*>, "it would read as true");
}

TEST(AttrValueTest, TextsReadAsWhatTheySay) {
    struct Case {
        const char* text;
        bool truth;
        std::int32_t whole;
        double real;
    };
    const Case cases[] = {
        {"12", false, 12, 12},  {" 12\t", false, 12, 12},
        {"+5", false, 5, 5},    {"12.5", false, 0, 12.5},
        {"0x10", false, 0, 0},  {"1e3", false, 0, 1000},
        {"1,000", false, 0, 0}, {"4294967296", false, 0, 4294967296.0},
        {"TRUE", true, 0, 0},   {" true ", true, 0, 0},
        {"1", false, 1, 1},     {"inf", false, 0, 0},
        {"", false, 0, 0},      {"-Infinity", false, 0, -kInfinity},
    };
    for (const auto& [text, truth, whole, real] : cases) {
        SCOPED_TRACE(text);
        const AttrValue value(text);
        EXPECT_EQ(value.ToBool(), truth);
        EXPECT_EQ(value.ToInt(), whole);
        EXPECT_EQ(value.ToDouble(), real);
        EXPECT_EQ(value.ToFloat(), static_cast<float>(real));
    }
    // The zero that stands in for unreadable text carries one decimal place, and this shows when
    // it is written.
    EXPECT_EQ(AttrValue("none").ToDecimal().ToString(), "0.0");
}

TEST(AttrValueTest, RealNumbersAreCutToTheRangeOfIntegers) {
    EXPECT_EQ(AttrValue(-2.9f).ToInt(), -2);
    // Finite numbers stop at the nearest limit of the target. 3e9f is exact as a float, so ToLong
    // can return it unchanged while ToInt stops at the maximum.
    EXPECT_EQ(AttrValue(3e9f).ToInt(), kMaxInt);
    EXPECT_EQ(AttrValue(3e9f).ToLong(), 3'000'000'000);
    EXPECT_EQ(AttrValue(-3e9).ToInt(), kMinInt);
    EXPECT_EQ(AttrValue(1e30).ToLong(), std::numeric_limits<std::int64_t>::max());
    EXPECT_EQ(AttrValue(kNaN).ToInt(), 0);
    // Infinity does not follow the rule for large finite numbers: both signs give the smallest
    // int.
    EXPECT_EQ(AttrValue(kInfinity).ToInt(), kMinInt);
    EXPECT_EQ(AttrValue(-kInfinity).ToInt(), kMinInt);
    // A LONG is not clamped but keeps its low 32 bits: 4294967301 is 2^32 + 5, which leaves 5.
    EXPECT_EQ(AttrValue(4'294'967'301).ToInt(), 5);
}

TEST(AttrValueTest, OnlyNumbersBeyondTheSmallestAreTrue) {
    EXPECT_TRUE(AttrValue(0.001f).ToBool());
    // The smallest positive float still counts as zero. A plain comparison with 0 would make both
    // this value and NaN true.
    EXPECT_FALSE(AttrValue(std::numeric_limits<float>::denorm_min()).ToBool());
    EXPECT_FALSE(AttrValue(kNaN).ToBool());
    EXPECT_TRUE(AttrValue(-1).ToBool());
    EXPECT_FALSE(AttrValue().ToBool());
}

TEST(AttrValueTest, WritesNumbersInTheirGeneralForm) {
    // A float is written with seven significant digits. 16777217 is 2^24 + 1, which a float cannot
    // hold, so 16777216 is stored and then rounded to 1.677722E+07.
    EXPECT_EQ(AttrValue(16777217.0f).ToString(), "1.677722E+07");
    // The sum is stored as 0.30000000000000004; writing a double with 15 digits hides that error.
    EXPECT_EQ(AttrValue(0.1 + 0.2).ToString(), "0.3");
    EXPECT_EQ(AttrValue(0.00001).ToString(), "1E-05");
    EXPECT_EQ(AttrValue(100.0).ToString(), "100");
    EXPECT_EQ(AttrValue(1e15).ToString(), "1E+15");
    // The sign of a negative zero is dropped.
    EXPECT_EQ(AttrValue(-0.0).ToString(), "0");
    EXPECT_EQ(AttrValue(-7).ToString(), "-7");
    EXPECT_EQ(AttrValue(true).ToString(), "true");
    EXPECT_EQ(AttrValue().ToString(), "");
}

// A setter converts its argument to the kind that the value already has, so the later reads show
// the result of that conversion.
TEST(AttrValueTest, SettingKeepsTheKind) {
    AttrValue text("");
    text.SetBool(true);
    // A text set from a bool gets a capital letter, whereas a BOOL value writes itself as "true".
    EXPECT_EQ(text.ToString(), "True");
    text.SetDouble(0.5);
    EXPECT_EQ(text.ToString(), "0.5");

    AttrValue truth(false);
    // Here case matters, unlike in ToBool of a text: "False" sets true and "false" sets false. The
    // first entry turns the value to true, so the second has to change it back.
    for (const auto& [written, expected] : {std::pair{"False", true}, {" 0 ", false}, {"", false}, {"false", false}}) {
        truth.SetString(written);
        EXPECT_EQ(truth.ToBool(), expected) << written;
    }

    AttrValue whole(1);
    whole.SetLong(4'294'967'301);
    EXPECT_EQ(whole.ToInt(), 5);
    // Text that is no whole number sets 0; the earlier 5 is not kept.
    whole.SetString("1.5");
    EXPECT_EQ(whole.ToInt(), 0);

    AttrValue real(0.0);
    real.SetString("1,234.5");
    EXPECT_EQ(real.ToDouble(), 1234.5);

    AttrValue nothing;
    // An empty value has no kind to convert to, so setting it has no effect.
    nothing.SetInt(5);
    EXPECT_TRUE(nothing.IsNullOrEmpty());
}

TEST(AttrValueTest, AChangeIsSeenThroughEveryHandle) {
    AttrValue value(1);
    // Copying makes a second handle to the same state. Even a const handle sees the later change,
    // while the clone keeps 1.
    const AttrValue same = value;
    const Attr copy = value.Clone();
    value.SetInt(2);
    EXPECT_EQ(same.ToInt(), 2);
    EXPECT_EQ(copy.AsValue().ToInt(), 1);
}

TEST(AttrValueTest, DecimalsKeepTheirDigits) {
    EXPECT_EQ(MakeDecimal("1.50").ToString(), "1.50");
    EXPECT_EQ(MakeDecimal("-0.001").ToString(), "-0.001");
    EXPECT_EQ(MakeDecimal("1.5e3").ToString(), "1500");
    // This is 2^96 - 1, the largest decimal; one more is refused below.
    EXPECT_EQ(MakeDecimal("79228162514264337593543950335").ToString(), "79228162514264337593543950335");
    // A decimal keeps at most 28 places. This text has 29, so the last 9 rounds the 8 before it up
    // to 9.
    EXPECT_EQ(MakeDecimal("0.12345678901234567890123456789").ToString(), "0.1234567890123456789012345679");
    EXPECT_FALSE(Decimal::TryParse("79228162514264337593543950336"));
    EXPECT_FALSE(Decimal::TryParse("1e"));
    EXPECT_FALSE(Decimal::TryParse("."));
    // The float goes through its seven digits. Its exact value, about 0.10000000149, would
    // otherwise show up in the decimal.
    EXPECT_EQ(AttrValue(0.1f).ToDecimal().ToString(), "0.1");
    EXPECT_EQ(AttrValue(1.0 / 3).ToDecimal().ToString(), "0.333333333333333");
    EXPECT_EQ(MakeDecimal("2.75").ToDouble(), 2.75);
    EXPECT_EQ(MakeDecimal("-2.75").ToInt(), -2);

    AttrValue value = MakeDecimal("7");
    // SetString takes group commas and a trailing minus, and keeps the final zero. It takes no
    // exponent, so "1e3" below gives 0 although TryParse reads "1.5e3".
    value.SetString("1,234.50-");
    EXPECT_EQ(value.ToString(), "-1234.50");
    value.SetBool(true);
    EXPECT_EQ(value.ToString(), "1.0");
    value.SetString("1e3");
    EXPECT_EQ(value.ToString(), "0");
}

TEST(AttrValueTest, ADecimalThatDoesNotFitIsAnErrorThatChangesNothing) {
    EXPECT_THROW(MakeDecimal("3e10").ToInt(), OverflowException);
    EXPECT_THROW(AttrValue(kNaN).ToDecimal(), OverflowException);
    // 1e29 lies above the largest decimal, which is about 7.9e28.
    EXPECT_THROW(AttrValue(1e29).ToDecimal(), OverflowException);
    AttrValue value(7);
    // The conversion to INT has to fail before anything is stored, or the 7 would be lost.
    EXPECT_THROW(value.SetDecimal(*Decimal::TryParse("3e10")), OverflowException);
    EXPECT_EQ(value.ToInt(), 7);
}

// The exception tells the cause: OverflowException for a number out of range or NaN,
// FormatException for text that is no number, InvalidCastException for an empty value. ToInt, in
// contrast, turns NaN into 0.
TEST(AttrValueTest, SmallerIntegersMustFit) {
    EXPECT_EQ(AttrValue("200").ToValue<std::uint8_t>(), 200);
    EXPECT_EQ(AttrValue(2.5).ToValue<std::int16_t>(), 2);
    EXPECT_THROW(AttrValue(-1).ToValue<std::uint32_t>(), OverflowException);
    EXPECT_THROW(AttrValue(kNaN).ToValue<std::int16_t>(), OverflowException);
    EXPECT_THROW(AttrValue("x").ToValue<std::int16_t>(), FormatException);
    EXPECT_THROW(AttrValue().ToValue<std::int16_t>(), InvalidCastException);
}

TEST(AttrValueTest, EqualMeansTheSameKindAndValue) {
    EXPECT_EQ(Attr(AttrValue(1)), Attr(AttrValue(1)));
    EXPECT_NE(Attr(AttrValue(1)), Attr(AttrValue(1L)));
    EXPECT_NE(Attr(AttrValue(1)), Attr(AttrValue(1.0)));
    EXPECT_NE(Attr(AttrValue("a")), Attr(AttrValue("A")));
    EXPECT_EQ(Attr(AttrValue(0.0f)), Attr(AttrValue(-0.0f)));
    // An infinity does not equal another infinity, not even one of the same sign.
    EXPECT_NE(Attr(AttrValue(kInfinity)), Attr(AttrValue(kInfinity)));
    EXPECT_EQ(Attr(MakeDecimal("1.0")), Attr(MakeDecimal("1")));
    EXPECT_EQ(Attr(), Attr(AttrValue()));
    EXPECT_NE(Attr(), Attr(AttrValue("")));

    // Equal values must have equal hashes, or hashed containers would miss them. Hashing the raw
    // bits would separate 0.0 from -0.0, and hashing the digits would separate 1.0 from 1.
    EXPECT_EQ(Attr(AttrValue(0.0f)).Hash(), Attr(AttrValue(-0.0f)).Hash());
    EXPECT_EQ(Attr(MakeDecimal("1.0")).Hash(), Attr(MakeDecimal("1")).Hash());
}

// The value is converted to the type of the other side before comparing, so 5 equals both "5" and
// true.
TEST(AttrValueTest, ComparesWithPlainValuesAsTheirType) {
    EXPECT_TRUE(AttrValue(5) == "5");
    EXPECT_TRUE(AttrValue(5.0) == "5");
    EXPECT_TRUE(AttrValue("5") == 5);
    EXPECT_TRUE(AttrValue(5) == true);
    EXPECT_TRUE(AttrValue(5.5f) != "5");
    EXPECT_TRUE(AttrValue(5) == 5u);
    // Values with no unsigned counterpart must compare as unequal and not throw, although ToValue
    // throws for such input.
    for (const AttrValue& other : {AttrValue(), AttrValue("five"), AttrValue(-5)})
        EXPECT_FALSE(other == 5u || other == std::uint8_t{5}) << other.ToString();
}

} // namespace
} // namespace Brindle::Attributes
