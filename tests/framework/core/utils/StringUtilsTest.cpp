/*
 * Checks the text helpers: queries, addresses, globs, name styles, prefixes and dumps of pairs.
 * Writing a query escapes the UTF-8 bytes, and reading one tolerates incomplete input. The
 * container decides the order of pairs: a std::map sorts them by key, while a TextDictionary or a
 * vector keeps the order they came in.
 */
#include "framework/core/utils/StringUtils.h"
#include "framework/core/utils/TextDictionary.h"
#include "framework/core/utils/Uri.h"

#include <gmock/gmock.h>

using namespace Brindle;
using Texts = std::map<std::string, std::string>;

TEST(StringUtils, WritesQueries) {
    // A space becomes %20, so a real plus must be escaped to stay distinct. "é" is two bytes and
    // gives two escapes.
    EXPECT_EQ(StringUtils::ToQuery(Texts{{"a", "1"}, {"b c", "2+é"}}), "a=1&b%20c=2%2B%C3%A9");
    // The second sign stands between pairs and the third between key and value; the first does not
    // appear in the text.
    EXPECT_EQ(StringUtils::ToQuery(Texts{{"a", "1"}, {"b", ""}}, {'#', ';', ':'}), "a:1;b:");
    EXPECT_EQ(StringUtils::ToQuery(Texts{}), "");
}

TEST(StringUtils, ReadsQueries) {
    // Reading starts after the last "?". Empty pairs are skipped, a key without "=" gets an empty
    // value, a value ends at a second "=", and the last of equal keys wins. An incomplete escape
    // stays as it is: "%7A%" gives "z%".
    const std::pair<const char*, Texts> cases[] = {
        {"?a=1&b&&c=x=y", {{"a", "1"}, {"b", ""}, {"c", "x"}}},
        {"x?y?a=1", {{"a", "1"}}},
        {"a=%41+%4&a=%7A%", {{"a", "z%"}}},
        {"", {}},
    };
    for (const auto& [query, pairs] : cases)
        EXPECT_EQ(StringUtils::ToQueryDictionary(query), pairs) << query;
}

TEST(TextDictionary, KeepsTheOrder) {
    TextDictionary texts = TextDictionary::FromQuery("b=1&a=2&b=3&c");
    EXPECT_EQ(texts, (TextDictionary{{"b", "3"}, {"a", "2"}, {"c", ""}}));
    // Take also removes the pair, so the second call finds nothing and the query below lacks "b".
    EXPECT_EQ(texts.Take("b"), "3");
    EXPECT_EQ(texts.Take("b"), std::nullopt);
    EXPECT_EQ(StringUtils::ToQuery(texts), "a=2&c=");
}

TEST(Uri, KnowsItsParts) {
    // Scheme and host become lower case, while the path keeps its case; user and port are dropped.
    // With a host an empty path becomes "/". The query runs from the first "?" to the "#" and may
    // hold another "?". A scheme must start with a letter.
    const struct {
        const char* text;
        /// Between bars; none for what is no address.
        const char* parts;
    } cases[] = {
        {"HTTPS://me@Example.org:80/A/b?x=1?#top", "https|example.org|/A/b|x=1?|top"},
        {"lexmoor://invite", "lexmoor|invite|/||"},
        {"mailto:a@b.c", "mailto||a@b.c||"},
        {"no address", nullptr},
        {"1a://b", nullptr},
        {"/a:b", nullptr},
        {"a:", nullptr},
        {"", nullptr},
    };
    for (const auto& [text, parts] : cases) {
        const auto uri = Uri::Parse(text);
        // Ends the test on a mismatch, so a null list of parts is never compared with a string.
        ASSERT_EQ(uri.has_value(), parts != nullptr) << text;
        if (uri)
            EXPECT_EQ(uri->Scheme + "|" + uri->Host + "|" + uri->Path + "|" + uri->Query + "|" + uri->Fragment, parts);
    }
}

TEST(StringUtils, MatchesGlobs) {
    // One star stops at a slash and two cross it; a star may also match nothing. "?" takes exactly
    // one character, even one of two bytes. Case is ignored, also outside ASCII, and the pattern
    // must cover the whole value.
    const struct {
        const char* pattern;
        const char* value;
        bool isMatch;
    } cases[] = {
        {"a/*.txt", "A/B.TXT", true},
        {"a/*.txt", "a/b/c.txt", false},
        {"a/**.txt", "a/b/c.txt", true},
        {"*.TXT", "notes.txt", true},
        {"??", "a", false},
        {"?é", "bÉ", true},
        {"a/*", "a/b/c", false},
        {"errors.*", "errors.", true},
        {"errors.*", "warnings.x", false},
        {"", "", true},
        {"*", "", true},
        {"a", "ab", false},
    };
    for (const auto& [pattern, value, isMatch] : cases)
        EXPECT_EQ(StringUtils::GlobMatch(pattern, value), isMatch) << pattern << " " << value;
}

TEST(StringUtils, ConvertsNames) {
    EXPECT_EQ(StringUtils::ToSnakeCase("LevelId"), "level_id");
    // Each capital starts a word of its own, so abbreviations are split up.
    EXPECT_EQ(StringUtils::ToSnakeCase("ABTest"), "a_b_test");
    // A dot starts a new name, and no underscore follows it.
    EXPECT_EQ(StringUtils::ToSnakeCase("config.MaxLives"), "config.max_lives");
    // The flag drops leading underscores, which can leave nothing at all.
    EXPECT_EQ(StringUtils::ToSnakeCase("_Name", true), "name");
    EXPECT_EQ(StringUtils::ToSnakeCase("__", true), "");
    EXPECT_EQ(StringUtils::ToCamelCase("level_id"), "LevelId");
    EXPECT_EQ(StringUtils::ToCamelCase("config.max_lives"), "Config.MaxLives");
    EXPECT_EQ(StringUtils::ToCamelCase("a__b"), "AB");
    EXPECT_EQ(StringUtils::ToCamelCase("über_preis"), "ÜberPreis");
}

TEST(StringUtils, ComparesAndCutsEnds) {
    // The comparison covers the shorter length, so either text may be the longer one.
    EXPECT_TRUE(StringUtils::StartsWithNoAlloc("ab", "abc"));
    EXPECT_TRUE(StringUtils::StartsWithNoAlloc("abc", "ab"));
    EXPECT_FALSE(StringUtils::StartsWithNoAlloc("abd", "abc"));
    EXPECT_TRUE(StringUtils::EndsWithNoAlloc("c", "abc"));
    // The text comes first and the prefix second; a prefix longer than the text leaves it
    // unchanged.
    EXPECT_EQ(StringUtils::RemovePrefix("ab", "abc"), "ab");
    EXPECT_EQ(StringUtils::RemovePrefix("abc", "ab"), "c");
    EXPECT_EQ(StringUtils::RemoveSuffix("abc", "bc"), "a");
}

TEST(StringUtils, DumpsPairs) {
    const Texts items{{"a", "1"}, {"b", "2"}};
    EXPECT_EQ(StringUtils::ToFormatString(items), "a='1' b='2' ");
    // An empty pattern falls back to the default one; in a pattern {0} is the key and {1} the
    // value.
    EXPECT_EQ(StringUtils::ToFormatString(items, ""), "a='1' b='2' ");
    EXPECT_EQ(StringUtils::ToFormatString(items, "{1}{0};"), "1a;2b;");
    const std::vector<std::pair<std::string, std::string>> inOrder{{"b", "2"}, {"a", "1"}};
    EXPECT_EQ(StringUtils::ToFormatString(inOrder), "b='2' a='1' ");
}
