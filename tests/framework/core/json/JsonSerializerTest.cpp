/*
 * Checks how typed values are written to JSON tokens and read back. The sample types list their
 * fields once in a visitor method, which serves both directions. The fixture holds one serializer
 * per test, which fills new values or existing ones, and the tests pin down conversions,
 * fallbacks, range errors and converters that step in before the normal handling.
 */
#include "framework/core/json/JsonSerializer.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace Brindle::Json {

// "Unknown" is neither the first member nor the smallest value, so falling back to it can only
// come from its name.
enum class Fruit { Pear = 3, Apple = 1, Unknown = 2 };
ENUM_NAMES(Fruit, Pear, Apple, Unknown)

enum class Size { Large = 5, Small = 1 };
ENUM_NAMES(Size, Large, Small)

namespace {

struct Slice {
    std::int32_t weight = 7;
    // Fields are handed over by reference, so the same call can read or fill them. The names and
    // their order here are those of the written JSON.
    void VisitFields(FieldVisitor& fields) { fields.Field("weight", weight); }
};

// Has one field for each kind of value that the serializer treats differently. The order of the
// visits must match the text expected in the round trip test.
struct Plate {
    std::int32_t count = 0;
    bool isFull = false;
    float price = 0;
    std::string name = {};
    Fruit fruit = Fruit::Pear;
    Size size = Size::Large;
    std::optional<Fruit> garnish = {};
    Color color = {};
    std::vector<Slice> slices = {};

    void VisitFields(FieldVisitor& fields) {
        fields.Field("count", count);
        fields.Field("isFull", isFull);
        fields.Field("price", price);
        fields.Field("name", name);
        fields.Field("fruit", fruit);
        fields.Field("size", size);
        fields.Field("garnish", garnish);
        fields.Field("color", color);
        fields.Field("slices", slices);
    }
};

class JsonSerializerTest : public testing::Test {
protected:
    Plate Read(std::string_view json) { return serializer.DeserializeText<Plate>(json); }

    JsonSerializer serializer;
};

TEST_F(JsonSerializerTest, ReadsWhatItWrote) {
    Plate plate{.count = 2, .isFull = true, .price = 0.1f, .name = "tray", .color = {1, 0.5f, 0, 1}};
    plate.slices.resize(1);
    const std::string json = WriteToken(serializer.SerializeToToken(plate));
    // Channels are written as whole numbers up to 255: 0.5 gives 127.5, rounded to 128. The slice
    // shows its default weight of 7.
    EXPECT_EQ(json, R"({"count":2,"isFull":true,"price":0.1,"name":"tray","fruit":"Pear","size":"Large",)"
                    R"("garnish":null,"color":{"r":255,"g":128,"b":0,"a":255},"slices":[{"weight":7}]})");
    // Comparing the texts covers all visited fields without needing an equality operator on the
    // struct.
    EXPECT_EQ(WriteToken(serializer.SerializeToToken(Read(json))), json);
}

TEST_F(JsonSerializerTest, TakesNumbersFromAnyPlainValue) {
    // Halves round to the even neighbour, so 1.5 and 2.5 both give 2.
    const std::pair<const char*, int> cases[] = {{"\"12\"", 12}, {"1.5", 2}, {"2.5", 2}, {"true", 1}, {"null", 0}};
    for (const auto& [json, count] : cases)
        EXPECT_EQ(Read("{\"count\":" + std::string(json) + "}").count, count) << json;
    EXPECT_TRUE(Read(R"({"isFull":"TRUE"})").isFull);
    // The fraction isn't cut to a whole number first, or 0.5 would become 0 and read as false.
    EXPECT_TRUE(Read(R"({"isFull":0.5})").isFull);

    EXPECT_THROW(Read(R"({"count":"x"})"), FormatException);
    EXPECT_THROW(Read(R"({"count":1e30})"), OverflowException);
    EXPECT_THROW(Read(R"({"count":[]})"), InvalidCastException);
}

TEST_F(JsonSerializerTest, UnknownMembersOfEnumerationsFallBack) {
    EXPECT_EQ(Read(R"({"fruit":"APPLE"})").fruit, Fruit::Apple);
    // Numbers are matched by value and names without regard to case. 9 belongs to no member, so it
    // falls back like an unknown name.
    EXPECT_EQ(Read(R"({"fruit":3})").fruit, Fruit::Pear);
    for (const char* json : {R"({"fruit":"Plum"})", R"({"fruit":9})", R"({"fruit":null})"})
        EXPECT_EQ(Read(json).fruit, Fruit::Unknown) << json;
    // This enumeration has no "Unknown", so the member with the smallest value is taken, although
    // it is declared last.
    EXPECT_EQ(Read(R"({"size":"Huge"})").size, Size::Small);
    EXPECT_EQ(Read(R"({"garnish":"pear"})").garnish, Fruit::Pear);
    EXPECT_FALSE(Read(R"({"garnish":"Plum"})").garnish) << "where there may be none, nothing stands for the unknown";
}

TEST_F(JsonSerializerTest, FillsWhatIsNamed) {
    Plate plate{.count = 2, .name = "tray", .color = {0, 0, 0, 1}};
    // Only what the text names changes: green goes from 0 to 1 while the other channels and the
    // name stay. The unknown member "other" is ignored.
    serializer.Populate(ParseToken(R"({"count":3,"color":{"g":255},"other":1})"), plate);
    EXPECT_EQ(plate.count, 3);
    EXPECT_EQ(plate.name, "tray");
    EXPECT_EQ(plate.color, (Color{0, 1, 0, 1}));
    EXPECT_THROW(Read(R"({"color":{"r":0.5}})"), JsonException);
}

TEST_F(JsonSerializerTest, ANewColourBeginsWithoutChannels) {
    // A colour read from scratch starts at zero in all channels, alpha included, unlike one that
    // is filled in place. A null in a list becomes white.
    EXPECT_EQ(serializer.DeserializeText<Color>(R"({"g":255})"), (Color{0, 1, 0, 0}));
    EXPECT_EQ(serializer.DeserializeText<std::vector<Color>>(R"([{"g":255,"a":255},null])"),
              (std::vector{Color{0, 1, 0, 1}, kWhite}));
}

TEST_F(JsonSerializerTest, ConvertersComeFirst) {
    // Takes over reading strings but declines to write them, so the text returned by its write
    // method must not appear in the output. It appends instead of assigning, which reveals whether
    // it was given the existing value: "a" and "b" make "ab".
    struct ShortSlice : JsonConverter {
        bool CanConvert(const std::type_info& type) const override { return type == typeid(std::string); }
        bool CanWrite() const override { return false; }
        void ReadJson(const JsonToken& token, void* value, const JsonSerializer&) const override {
            static_cast<std::string*>(value)->append(token.get<std::string>());
        }
        JsonToken WriteJson(const void*, const JsonSerializer&) const override { return "never"; }
    } converter;
    serializer.AddConverter(converter);
    Plate plate{.name = "a"};
    serializer.Populate(ParseToken(R"({"name":"b"})"), plate);
    EXPECT_EQ(plate.name, "ab");
    EXPECT_EQ(serializer.SerializeToToken(plate)["name"], "ab");
    std::vector<std::string> names;
    // Converters are asked for the elements of a list too, and each element starts as an empty
    // string.
    serializer.Populate(ParseToken(R"(["x", "y"])"), names);
    EXPECT_EQ(names, (std::vector<std::string>{"x", "y"}));
    EXPECT_EQ(serializer.SerializeToToken(names), ParseToken(R"(["x", "y"])"));
}

TEST_F(JsonSerializerTest, KeepsLargeNumbersMissingValuesAndListsThatCannotBeReplaced) {
    const std::uint64_t largest = ~std::uint64_t{0};
    // 2^63 is one more than a signed 64-bit number can hold, so these values survive only if they
    // are kept as unsigned.
    for (const std::uint64_t number : {largest, std::uint64_t{1} << 63, std::uint64_t{5}}) {
        const std::string saved = WriteToken(serializer.SerializeToToken(number));
        EXPECT_EQ(serializer.DeserializeText<std::uint64_t>(saved), number) << saved;
    }
    // 2^63 is exact as a double and fits, while 2^64 is the first value beyond the range.
    EXPECT_EQ(serializer.DeserializeText<std::uint64_t>("9223372036854775808.0"), std::uint64_t{1} << 63);
    EXPECT_THROW(serializer.DeserializeText<std::uint64_t>("18446744073709551616.0"), OverflowException);
    EXPECT_THROW(serializer.Deserialize<std::int64_t>(largest), OverflowException);
    EXPECT_THROW(serializer.Deserialize<std::int32_t>(3000000000), OverflowException);
    EXPECT_THROW(serializer.Deserialize<std::uint64_t>(-1), OverflowException);
    std::optional<int> price = 3;
    EXPECT_EQ(serializer.SerializeToToken(price), 3);
    serializer.Populate(nullptr, price);
    EXPECT_FALSE(price);
    EXPECT_TRUE(serializer.SerializeToToken(price).is_null());
    std::vector<Slice> slices(3);
    // The second element is no object, so reading fails after the first has succeeded. The list
    // must still have its three elements afterwards.
    EXPECT_THROW(serializer.Populate(ParseToken(R"([{"weight": 1}, 5])"), slices), JsonException);
    EXPECT_EQ(slices.size(), 3u);
}

} // namespace
} // namespace Brindle::Json
