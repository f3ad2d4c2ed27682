/*
 * Checks how query strings with bracketed names turn into nested dictionaries and lists, and how
 * these are written back. Parsing splits the query into names and values, decodes percent signs
 * and builds one level for each bracket. Values are read as texts, so numbers and truth values do
 * not come back as their old kinds. Limits on indexes and depth keep short input from building
 * huge trees.
 */
#include "framework/core/attributes/AttrList.h"
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/core/attributes/JsonAttrSerializer.h"
#include "framework/core/attributes/UrlQueryAttrParser.h"
#include "framework/core/attributes/UrlQueryAttrSerializer.h"

#include "engine/base/Exception.h"

#include <gtest/gtest.h>

namespace Brindle::Attributes {
namespace {

TEST(UrlQueryAttrTest, ReadsBracketedNames) {
    // An index beyond the end fills the gap with empty texts: a[2] gives three elements. A named
    // key turns a list into a dictionary whose old indexes become names. When a plain value and
    // brackets meet under one name, the later one wins. A plus sign stays a plus, and what follows
    // a second "=" is dropped.
    const std::pair<const char*, const char*> cases[] = {
        {"?a=1&b=x%20y", R"({"a":"1","b":"x y"})"},
        {"a=1+2", R"({"a":"1+2"})"},
        {"a[]=1&a[]=2", R"({"a":["1","2"]})"},
        {"a[2]=x", R"({"a":["","","x"]})"},
        {"a[b]=1&a[c]=2", R"({"a":{"b":"1","c":"2"}})"},
        {"a[][b]=1&a[][c]=2", R"({"a":[{"b":"1"},{"c":"2"}]})"},
        {"a[0]=x&a[k]=y", R"({"a":{"0":"x","k":"y"}})"},
        {"b[a][0]=x&b[a][k]=y", R"({"b":{"a":{"0":"x","k":"y"}}})"},
        {"a=1&a[b]=2", R"({"a":{"b":"2"}})"},
        {"a[b]=1&a=2", R"({"a":"2"})"},
        {"a=1&a=2", R"({"a":"2"})"},
        {"x&y", R"({"":["x","y"]})"},
        {"=1&x", R"({"":"1"})"},
        {"&&a=1& ", R"({"a":"1"})"},
        {"a=b=c", R"({"a":"b"})"},
        {"k%2F1=%C3%A9", "{\"k/1\":\"\xC3\xA9\"}"},
        {"", "{}"},
    };
    for (const auto& [query, json] : cases)
        EXPECT_EQ(JsonAttrSerializer().Serialize(UrlQueryAttrParser().Parse(query)), json) << query;
}

/// A short address must not fill the memory.
TEST(UrlQueryAttrTest, RefusesNamesThatWouldTakeTooMuchRoom) {
    // Each index alone is within the limit tested below; the room for both together is what must
    // be refused.
    EXPECT_THROW(UrlQueryAttrParser::ParseQuery("a[9999][9999]=1"), ArgumentOutOfRangeException);
    std::string levels = "a";
    // The name "a" and 63 brackets make 64 levels, the deepest that is allowed.
    for (int i = 0; i < 63; ++i)
        levels += "[b]";
    EXPECT_NO_THROW(UrlQueryAttrParser().Parse(levels + "=1"));
    EXPECT_THROW(UrlQueryAttrParser().Parse(levels + "[b]=1"), ArgumentOutOfRangeException);
    // The highest index is 10000, and with index 0 that makes 10001 elements.
    EXPECT_EQ(UrlQueryAttrParser::ParseQuery("a[10000]=1")["a"].AsList().Count(), 10001);
    EXPECT_THROW(UrlQueryAttrParser().Parse("a[10001]=1"), ArgumentOutOfRangeException);
    EXPECT_THROW(UrlQueryAttrParser().Parse("a[-1]=x"), ArgumentOutOfRangeException);
}

TEST(UrlQueryAttrTest, WritesBracketedNames) {
    // An empty list writes nothing, but its separator stays, hence "&b=1". Null still writes its
    // name and the equals sign.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"a":1,"b":"x y"})", "a=1&b=x%20y"},
        {R"({"a":[1,2]})", "a[]=1&a[]=2"},
        {R"({"a":{"b":true}})", "a[b]=true"},
        {R"({"a":[{"b":1}]})", "a[][b]=1"},
        {R"({"k/1":"v"})", "k%2F1=v"},
        {R"(["x","y"])", "x&y"},
        {R"({"a":null})", "a="},
        {R"({"a":[],"b":1})", "&b=1"},
        {R"("x y")", "x%20y"},
    };
    for (const auto& [json, query] : cases)
        EXPECT_EQ(UrlQueryAttrSerializer().Serialize(JsonAttrParser().Parse(json)), query) << json;
}

} // namespace
} // namespace Brindle::Attributes
