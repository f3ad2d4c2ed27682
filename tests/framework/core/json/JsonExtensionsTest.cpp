/*
 * Checks helpers that compare JSON tokens, tell whether they are empty, and find members in a
 * token stream. The first two tests run tables of JSON texts through a small parser helper, where
 * a null pointer stands for a missing token. The last one moves a single reader forward, so each
 * of its steps depends on where the step before stopped.
 */
#include "framework/core/json/JsonExtensions.h"
#include "framework/core/json/JsonStreamReader.h"
#include "framework/core/json/StreamReaderExtensions.h"

#include "engine/base/Exception.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace Brindle::Json {
namespace {

/// An empty text is a missing token.
std::optional<JsonToken> Parse(std::string_view json) {
    return json.empty() ? std::nullopt : std::optional(ParseToken(json));
}

// The pointer leads into the optional and is valid only while that lives. A temporary passed here
// lasts until the end of the full expression, which is enough for a call that uses the pointer at
// once.
const JsonToken* Pointer(const std::optional<JsonToken>& token) { return token ? &*token : nullptr; }

TEST(JsonExtensionsTest, ComparesByWhatIsSaid) {
    struct Case {
        const char* a;
        const char* b;
        bool isEquivalent;
    };
    // The order of the arguments matters: 1 accepts 1.4, but 1.4 doesn't accept 1. Null and
    // missing are equal, while an empty string is neither. Members may come in any order, elements
    // of an array may not.
    const Case cases[] = {
        {"1", "1.4", true},
        {"1.4", "1", false},
        {"0.1", "0.1", true},
        {"0", "0.0", true},
        {"\"1\"", "1.0", true},
        {"1", "", false},
        {"null", "", true},
        {"", "null", true},
        {"", "", true},
        {"\"\"", "null", false},
        {"\"a\"", "\"a\"", true},
        {"true", "false", false},
        {R"({"a":1,"b":[2]})", R"({"b":[2],"a":1})", true},
        {R"({"a":null})", R"({"b":null})", false},
        {R"({"a":1})", R"({"a":1,"b":2})", false},
        {"[1,2]", "[2,1]", false},
        {"[1]", "1", false},
        {"1", "[1]", false},
        {"{}", "[]", false},
    };
    for (const auto& [a, b, isEquivalent] : cases)
        EXPECT_EQ(DeepEquivalent(Pointer(Parse(a)), Pointer(Parse(b))), isEquivalent) << a << " and " << b;
}

TEST(JsonExtensionsTest, ContainersOfNothingAreEmpty) {
    struct Case {
        const char* json;
        bool isEmpty;
        bool isEmptyValue;
    };
    // By default a container is empty when everything in it is, so the 0 in "[[],0]" makes that
    // one full. When containers are values, only a missing token, null and "" remain empty.
    const Case cases[] = {
        {"", true, true},         {"null", true, true}, {"\"\"", true, true},
        {"0", false, false},      {"[]", true, false},  {R"({"a":null,"b":""})", true, false},
        {"[[],0]", false, false},
    };
    for (const auto& [json, isEmpty, isEmptyValue] : cases) {
        const auto token = Parse(json);
        EXPECT_EQ(IsNullOrEmpty(Pointer(token)), isEmpty) << json;
        EXPECT_EQ(IsNullOrEmpty(Pointer(token), EmptyContainers::AreValues), isEmptyValue) << json;
    }
}

TEST(JsonExtensionsTest, FindsAMemberOfTheObject) {
    JsonStreamReader reader(R"({"a":{"value":1},"type":"x","b":2,"value":[3]})");
    reader.Read();
    const std::string_view names[] = {"value", "type"};
    // The first match in the order of the text wins, not in the order of the names. The "value"
    // inside "a" is passed over because it belongs to a nested object.
    EXPECT_EQ(SkipToObjectPropertyValue(reader, names), "type");
    EXPECT_EQ(GetStringValue(reader), "x");
    EXPECT_TRUE(SkipToObjectPropertyValue(reader, "value"));
    SkipElement(reader);
    // The search goes on from the end of the skipped array, finds no further member and stops on
    // the end of this object.
    EXPECT_FALSE(SkipToObjectPropertyValue(reader, "value"));
    EXPECT_EQ(reader.Token(), StreamToken::ObjectEnd);
}

} // namespace
} // namespace Brindle::Json
