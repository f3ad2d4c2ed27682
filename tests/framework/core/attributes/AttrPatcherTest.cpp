/*
 * Applies patches to attribute trees and checks both the returned flag and the tree that is left,
 * then checks that Diff yields patches leading from one tree to another. The tables share one test
 * body that parses, patches in place and compares the written text. A patch that can't go on
 * returns false, while certain bad list indexes throw. Operations done before the failing one stay
 * in effect.
 */
#include "framework/core/attributes/AttrPatcher.h"
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/core/attributes/JsonAttrSerializer.h"

#include "engine/base/Exception.h"

#include <gmock/gmock.h>

namespace Brindle::Attributes {
namespace {

using testing::ElementsAre;

Attr Parse(std::string_view json) { return JsonAttrParser().Parse(json); }
std::string Write(const Attr& attr) { return JsonAttrSerializer().Serialize(attr); }

// The result is compared after a refusal too, so a case with isDone false also states what the
// failed patch leaves behind.
struct PatchCase {
    const char* data;
    const char* patch;
    bool isDone;
    const char* result;
};

class AttrPatcherTest : public testing::TestWithParam<PatchCase> {};

TEST_P(AttrPatcherTest, Patches) {
    const auto& [json, patch, isDone, result] = GetParam();
    const Attr data = Parse(json);
    // The const handle doesn't protect the tree: Patch changes the node that data refers to.
    EXPECT_EQ(AttrPatcher::Patch(Parse(patch).AsList(), data), isDone) << patch;
    EXPECT_EQ(Write(data), result) << patch;
}

// Index 2 of a two-item list appends, whereas index 5 changes nothing and still counts as done. A
// missing parent fails the patch. In a path, ~0 stands for ~ and a plain ~ for a slash, so a~1b
// names the key a/1b, and an empty path names the empty key.
const PatchCase kAdd[] = {
    {R"({"a":{}})", R"([{"op":"add","path":"/a/b","value":{"c":[2]}}])", true, R"({"a":{"b":{"c":[2]}}})"},
    {R"({"l":["x","y"]})", R"([{"op":"add","path":"/l/1","value":"v"}])", true, R"({"l":["x","v","y"]})"},
    {R"({"l":["x","y"]})", R"([{"op":"add","path":"/l/2","value":"v"}])", true, R"({"l":["x","y","v"]})"},
    {R"({"l":["x","y"]})", R"([{"op":"add","path":"/l/5","value":"v"}])", true, R"({"l":["x","y"]})"},
    {R"({})", R"([{"op":"add","path":"/a/b","value":1}])", false, R"({})"},
    {R"({})", R"([{"op":"add","path":"","value":1}])", true, R"({"":1})"},
    {R"({})", R"([{"op":"add","path":"/a~1b","value":1}])", true, R"({"a/1b":1})"},
};
INSTANTIATE_TEST_SUITE_P(Add, AttrPatcherTest, testing::ValuesIn(kAdd));

// Removing an absent key counts as done, and replacing one adds it. A path that leads through a
// number fails.
const PatchCase kRemoveAndReplace[] = {
    {R"({"a":1})", R"([{"op":"remove","path":"/b"}])", true, R"({"a":1})"},
    {R"({"a":[1,2]})", R"([{"op":"remove","path":"/a/0"}])", true, R"({"a":[2]})"},
    {R"({"a":1})", R"([{"op":"remove","path":"/a/b"}])", false, R"({"a":1})"},
    {R"({"a":1})", R"([{"op":"replace","path":"/b","value":2}])", true, R"({"a":1,"b":2})"},
    {R"([1,2])", R"([{"op":"replace","path":"/1","value":3}])", true, R"([1,3])"},
};
INSTANTIATE_TEST_SUITE_P(RemoveAndReplace, AttrPatcherTest, testing::ValuesIn(kRemoveAndReplace));

// A move takes the item out first, and the target index counts in what remains: moving /0 to /2 in
// [1,2,3] leaves [2,3] and appends the 1. In [1,2] only one item remains, so index 2 is too far
// and the item goes back to its old place. A copy is deep: adding to b leaves a as it was.
const PatchCase kMoveAndCopy[] = {
    {R"({"a":1,"b":{}})", R"([{"op":"move","from":"/a","path":"/b/c"}])", true, R"({"b":{"c":1}})"},
    {R"([1,2,3])", R"([{"op":"move","from":"/0","path":"/2"}])", true, R"([2,3,1])"},
    // What can't be moved stays where it was.
    {R"({"a":1,"b":2})", R"([{"op":"move","from":"/a","path":"/x/y"}])", false, R"({"a":1,"b":2})"},
    {R"({"a":1,"b":2})", R"([{"op":"move","from":"/a","path":"/a/b"}])", false, R"({"a":1,"b":2})"},
    {R"({"l":[1,2]})", R"([{"op":"move","from":"/l/0","path":"/x/y"}])", false, R"({"l":[1,2]})"},
    {R"({"l":[1,2]})", R"([{"op":"move","from":"/l/0","path":"/l/2"}])", false, R"({"l":[1,2]})"},
    {R"({"a":1,"l":[]})", R"([{"op":"move","from":"/a","path":"/l/1"}])", false, R"({"a":1,"l":[]})"},
    {R"({"a":[1]})", R"([{"op":"copy","from":"/a","path":"/b"},{"op":"add","path":"/b/0","value":0}])", true,
     R"({"a":[1],"b":[0,1]})"},
    {R"({})", R"([{"op":"copy","from":"/a/b","path":"/c"}])", false, R"({})"},
};
INSTANTIATE_TEST_SUITE_P(MoveAndCopy, AttrPatcherTest, testing::ValuesIn(kMoveAndCopy));

// The comparison includes the number's type, so 5.0 fails against 5. An unknown operation ends the
// patch: a is already added and stays, b is never reached.
const PatchCase kTest[] = {
    {R"({"n":5})", R"([{"op":"test","path":"/n","value":5}])", true, R"({"n":5})"},
    {R"({"n":5.0})", R"([{"op":"test","path":"/n","value":5}])", false, R"({"n":5.0})"},
    {R"({})", R"([{"op":"add","path":"/a","value":1},{"op":"noop"},{"op":"add","path":"/b","value":1}])", false,
     R"({"a":1})"},
};
INSTANTIATE_TEST_SUITE_P(Test, AttrPatcherTest, testing::ValuesIn(kTest));

TEST(AttrPatcherErrorsTest, AnIndexThatLeadsNowhereIsAnError) {
    const Attr data = Parse(R"({"a":1,"l":[1]})");
    // All calls work on the same tree, so the last check covers every one of them, including the
    // move whose target fails.
    const auto patch = [&](const char* json) { return AttrPatcher::Patch(Parse(json).AsList(), data); };
    // The dash, which JSON Patch uses for the end of a list, is read as an index here and isn't a
    // number.
    EXPECT_THROW(patch(R"([{"op":"add","path":"/l/-","value":1}])"), FormatException);
    EXPECT_THROW(patch(R"([{"op":"remove","path":"/l/1"}])"), ArgumentOutOfRangeException);
    EXPECT_THROW(patch(R"([{"op":"replace","path":"/l/1","value":1}])"), ArgumentOutOfRangeException);
    EXPECT_THROW(patch(R"([{"op":"move","from":"/a","path":"/l/-"}])"), FormatException);
    EXPECT_EQ(Write(data), R"({"a":1,"l":[1]})");
}

TEST(AttrPatcherDiffTest, NamesWhatChanged) {
    struct Case {
        const char* origin;
        const char* to;
        const char* patch;
    };
    // Removals and replacements follow the origin's keys, and new keys come after them. In a list,
    // items are compared index by index, then the surplus is removed or the missing ones are
    // added. Equal trees give an empty patch.
    const Case cases[] = {
        {R"({"a":1,"b":2})", R"({"b":3,"c":4})",
         R"([{"op":"remove","path":"/a"},{"op":"replace","path":"/b","value":3},{"op":"add","path":"/c","value":4}])"},
        {"[1,2,3]", "[1,5]", R"([{"op":"replace","path":"/1","value":5},{"op":"remove","path":"/2"}])"},
        {"[1]", "[1,2,3]", R"([{"op":"add","path":"/1","value":2},{"op":"add","path":"/2","value":3}])"},
        {R"({"a/b~c":{"x":1}})", R"({"a/b~c":{"x":[]}})", R"([{"op":"replace","path":"/a~b~0c/x","value":[]}])"},
        {R"({"a":[1,{}]})", R"({"a":[1,{}]})", "[]"},
        {"1", "2147483648", R"([{"op":"replace","path":"","value":2147483648}])"},
    };
    for (const auto& [originJson, toJson, patchJson] : cases) {
        const Attr origin = Parse(originJson), to = Parse(toJson);
        const AttrList patch = AttrPatcher::Diff(origin, to);
        EXPECT_EQ(Write(patch), patchJson);
        // For a bare value the patch has an empty path, which names an empty key inside a
        // container, so only containers are patched back.
        if (!origin.IsValue()) {
            EXPECT_TRUE(AttrPatcher::Patch(patch, origin));
            EXPECT_EQ(origin, to);
        }
    }
}

TEST(AttrPatcherDiffTest, SplitsWhatItJoins) {
    // Both leading slashes are dropped, but a doubled slash further on gives an empty key. The
    // escapes turn a~b~0c into a/b~c.
    EXPECT_THAT(AttrPatcher::SplitPath("//a~b~0c//d"), ElementsAre("a/b~c", "", "d"));
    EXPECT_THAT(AttrPatcher::SplitPath(""), ElementsAre(""));
}

} // namespace
} // namespace Brindle::Attributes
