/*
 * Checks the way from JSON text to Attr and back. The parser picks the kind of each number and
 * reports malformed text as a SerializationException, and the serializer writes compact JSON that
 * keeps the order of names. Other readers can feed the same parsing, among them one without
 * content and one that wraps a bare configuration.
 */
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/core/attributes/JsonAttrSerializer.h"
#include "framework/core/json/ConfigStreamReader.h"
#include "framework/core/json/EmptyStreamReader.h"

#include "engine/base/Exception.h"

#include <gtest/gtest.h>

namespace Brindle::Attributes {
namespace {

Attr Parse(std::string_view json) { return JsonAttrParser().Parse(json); }

std::string Write(const Attr& attr) { return JsonAttrSerializer().Serialize(attr); }

TEST(JsonAttrTest, WhatIsReadIsWrittenTheSame) {
    // Names stay in their order, so "b" comes before "a", and 1.0 keeps its fraction to be read as
    // a DOUBLE again.
    for (const std::string_view json :
         {R"({"b":[1,2.5],"a":"x"})", R"([10000000000,1.0,null,true,{},[]])", "\"\\\"\\\\\"", "null", "true", "-5"})
        EXPECT_EQ(Write(Parse(json)), json);
}

TEST(JsonAttrTest, NumbersAreOfTheKindThatTheyNeed) {
    EXPECT_EQ(Parse("5"), AttrValue(5));
    // 2147483648 is one more than the largest INT, so it becomes a LONG.
    EXPECT_EQ(Parse("2147483648"), AttrValue(std::int64_t{2147483648}));
    EXPECT_EQ(Parse("5.0"), AttrValue(5.0));
}

TEST(JsonAttrTest, NothingIsTheEmptyValue) {
    EXPECT_TRUE(Parse("").IsNullOrEmpty());
    EXPECT_TRUE(Parse("null").IsNullOrEmpty());
    Json::EmptyStreamReader nothing;
    EXPECT_TRUE(ParseDocument(nothing).IsNullOrEmpty());
}

TEST(JsonAttrTest, OldTruthValuesStandAlone) {
    // The capitalised words are accepted only as the whole text, letter for letter; even a leading
    // blank makes them an error.
    EXPECT_EQ(Parse("True"), AttrValue(true));
    EXPECT_EQ(Parse("False"), AttrValue(false));
    EXPECT_THROW(Parse(" True"), SerializationException);
    EXPECT_THROW(Parse("TRUE"), SerializationException);
}

TEST(JsonAttrTest, TheLastOfTwoEqualNamesCounts) {
    // The later value replaces the earlier one in its place, so "a" still comes before "b".
    EXPECT_EQ(Write(Parse(R"({"a":1,"b":2,"a":3})")), R"({"a":3,"b":2})");
}

/// Above all text that was cut off: half a document must never pass for a whole one.
TEST(JsonAttrTest, MalformedTextIsAnErrorThatNamesItsCause) {
    for (const char* json : {"{\"a\":1", "{\"a\":", "[1,2", "{\"a\":1}{}", "{a}"}) {
        try {
            Parse(json);
            ADD_FAILURE() << json;
        } catch (const SerializationException& error) {
            // The outer message is fixed; the cause in the JSON has to be kept as the inner
            // exception.
            EXPECT_STREQ(error.what(), "Error reading data");
            EXPECT_EQ(ShortTypeNameOf(error.Inner()), "JsonException");
        }
    }
}

TEST(JsonAttrTest, AValueOnItsOwnIsWrittenAsItReads) {
    // A value alone uses its plain text form, so 1.0 becomes "1". Inside a list it is written as
    // JSON, where a DOUBLE or DECIMAL keeps a fraction: 1.0 and 2.0.
    EXPECT_EQ(Write(AttrValue(1.0)), "1");
    EXPECT_EQ(Write(AttrValue(0.1f)), "0.1");
    AttrList list;
    list.AddValue(1.0);
    list.AddValue(*Decimal::TryParse("1.50"));
    list.AddValue(Decimal(2));
    EXPECT_EQ(Write(list), "[1.0,1.50,2.0]");
}

TEST(JsonAttrTest, ReadsABareConfigurationAsPartOfTheGamesData) {
    const StreamReaderAttrParser<Json::ConfigStreamReader> parser;
    EXPECT_EQ(Write(parser.Parse("[1]")), R"({"game_data":{"config":[1]}})");
    // The wrapping must not hide that the inner text was cut off.
    EXPECT_THROW(parser.Parse("[1"), SerializationException);
}

} // namespace
} // namespace Brindle::Attributes
