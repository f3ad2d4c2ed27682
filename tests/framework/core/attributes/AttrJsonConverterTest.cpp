/*
 * Takes attribute trees to JSON and back, both on their own and as fields of a class. ReadJson
 * either builds a new tree from a token or merges the token into a given one, and JsonSerializer
 * reaches the trees in Parcel through VisitFields. Many checks compare written text, so key order
 * and number format count as well as values.
 */
#include "framework/core/attributes/AttrExtensions.h"
#include "framework/core/attributes/AttrFields.h"
#include "framework/core/attributes/AttrJsonConverter.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/core/json/JsonSerializer.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace Brindle::Json {
namespace {

Attr Parse(std::string_view json) { return Attributes::JsonAttrParser().Parse(json); }

TEST(AttrJsonConverterTest, WritesEveryKind) {
    // 2147483648 is one more than a 32-bit int can hold, so it covers the 64-bit kind.
    AttrDic data = Parse(R"({"t":"x","b":true,"i":1,"l":2147483648,"d":2.5,"n":null,"list":[1],"dic":{}})").AsDic();
    // Widened to double, this would be written as 0.10000000149011612; the short form is expected.
    data.SetValue("f", 0.1f);
    EXPECT_EQ(WriteToken(ToJsonObject(data)),
              R"({"t":"x","b":true,"i":1,"l":2147483648,"d":2.5,"n":null,"list":[1],"dic":{},"f":0.1})");
}

TEST(AttrJsonConverterTest, ReadsFractionsAsFloats) {
    const AttrList list = AttrJsonConverter::ReadJson(ParseToken("[1,2147483648,0.5,null]")).AsList();
    EXPECT_EQ(list[0], AttrValue(1));
    EXPECT_EQ(list[1], AttrValue(std::int64_t{2147483648}));
    EXPECT_EQ(list[2], AttrValue(0.5f));
    EXPECT_TRUE(list[3].IsNullOrEmpty());
}

TEST(AttrJsonConverterTest, FillsWhatIsThere) {
    const AttrDic data = Parse(R"({"a":{"x":1},"b":2,"l":[{"x":1},2,3]})").AsDic();
    const AttrDic inner = data["a"].AsDic();
    // Dictionaries merge key by key and lists item by item: the first items join into x and z, the
    // 2 gives way to [], and the 3, which has no counterpart in the JSON, is dropped.
    AttrJsonConverter::ReadJson(ParseToken(R"({"a":{"y":3},"b":4,"l":[{"z":1},[]]})"), data);
    EXPECT_EQ(data, Parse(R"({"a":{"x":1,"y":3},"b":4,"l":[{"x":1,"z":1},[]]})"));
    // The handle was taken before the merge and sees y as well, because nodes are filled in place,
    // not replaced.
    EXPECT_EQ(inner.Count(), 2);
}

// Holds attribute types bare, in a vector and in optionals. The order in VisitFields is the order
// of the written JSON, which the test compares as text.
struct Parcel {
    Attr Any;
    AttrDic Notes;
    std::vector<Attr> All;
    AttrList Items;
    AttrValue Weight;
    Attributes::Decimal Price;
    std::optional<AttrDic> Gift;
    std::optional<Attributes::Decimal> Discount;
    void VisitFields(FieldVisitor& fields) {
        fields.Field("any", Any);
        fields.Field("notes", Notes);
        fields.Field("all", All);
        fields.Field("items", Items);
        fields.Field("weight", Weight);
        fields.Field("price", Price);
        fields.Field("gift", Gift);
        fields.Field("discount", Discount);
    }
};

TEST(AttrFieldsTest, AClassHasTreesOfItsOwn) {
    const JsonSerializer serializer;
    const std::string json = R"({"any":[1,"x"],"notes":{"a":{"b":2}},"all":[{},null],)"
                             R"("items":[1,[2]],"weight":"3","price":0.15,"gift":{"d":5},"discount":null})";
    auto parcel = serializer.DeserializeText<Parcel>(json);
    EXPECT_EQ(WriteToken(serializer.SerializeToToken(parcel)), json);

    // Copying a field type needs a map from objects to their clones; this one maps every object to
    // itself.
    struct : CloneMap {
        EngineObject* Find(EngineObject* original) const override { return original; }
    } map;
    Parcel copy;
    FieldTypeOf<Parcel>().copy(&copy, &parcel, map);
    serializer.Populate(ParseToken(R"({"any":7,"notes":{"a":{"c":3}},"gift":{"d":6}})"), copy);
    EXPECT_EQ(copy.Any, AttrValue(7));
    EXPECT_EQ(copy.Notes, Parse(R"({"a":{"b":2,"c":3}})")) << "what the JSON doesn't name stays";
    // The copy was changed deep inside notes and gift. That the original still writes its first
    // JSON shows that the two share no nodes.
    EXPECT_EQ(WriteToken(serializer.SerializeToToken(parcel)), json);
}

TEST(AttrExtensionsTest, GivesPlainValues) {
    using namespace Attributes;
    // 4294967301 is 2^32 + 5, and low precision keeps the lower 32 bits, which gives 5. The casts
    // also check the exact types, since any_cast throws on any other.
    const auto plain =
        std::any_cast<PlainDictionary>(ToObject(Parse(R"({"l":[4294967301,2.5],"n":null})"), Precision::Low));
    const auto list = std::any_cast<PlainList>(plain[0].second);
    EXPECT_EQ(std::any_cast<std::int32_t>(list[0]), 5);
    EXPECT_EQ(std::any_cast<float>(list[1]), 2.5f);
    // A null keeps its key but has no value in it.
    EXPECT_FALSE(plain[1].second.has_value());
}

} // namespace
} // namespace Brindle::Json
