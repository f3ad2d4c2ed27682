/*
 * Exercises data assets from the text file to the object and on to JSON and back. The fixture
 * registers four small classes and writes two Tutorial files that name each other, so most tests
 * start by loading one of them. A class lists its fields once in VisitFields, and the reader, the
 * copier and the JSON functions work from that list. Because the two assets hold each other
 * through shared pointers, a test that loads them cuts the circle before it ends.
 */
#include "tests/engine/assets/Content.h"

#include "engine/assets/DataAssets.h"
#include "engine/assets/FieldJson.h"
#include "engine/assets/Resources.h"
#include "engine/base/Exception.h"

#include <gmock/gmock.h>

#include <limits>

namespace Tests {
namespace {

class Step : public DataAsset {
public:
    std::string text;
    void VisitFields(FieldVisitor& fields) override { fields.Field("text", text); }
};

// Its own field is visited before those of the base, and the JSON keeps that order: "seconds"
// comes out before "text".
class Wait : public Step {
public:
    double seconds = 0;
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("seconds", seconds);
        Step::VisitFields(fields);
    }
};

class Tutorial : public DataAsset {
public:
    std::string name;
    std::int64_t id = 0;
    float speed = 0.1f;
    Side side = Side::Left;
    Vector2 place;
    std::vector<int> levels;
    std::optional<int> limit;
    std::vector<std::shared_ptr<Step>> steps;
    std::shared_ptr<Tutorial> next;
    std::shared_ptr<Template> popup;
    // Counts the calls of AfterRead, so that a test can tell one finished reading from several.
    int reads = 0;
    void AfterRead() override { ++reads; }
    void VisitFields(FieldVisitor& fields) override {
        fields.Required("name", name);
        fields.Field("id", id);
        fields.Field("speed", speed);
        fields.Field("side", side);
        fields.Field("place", place);
        fields.Field("levels", levels);
        fields.Field("limit", limit);
        fields.Field("steps", steps);
        fields.Field("next", next);
        fields.Field("popup", popup);
    }
};

class Bell : public DataAsset {
public:
    int rung = 0;
    void Ring(int times) { rung += times; }
    // Makes Ring callable by name from an event in a template. The argument written behind the
    // name arrives as times.
    void VisitFields(FieldVisitor& fields) override { fields.Operation<&Bell::Ring>("Ring", this); }
};

class DataAssetTest : public Content {
protected:
    // Classes must be registered before a file that names them is read. The same names appear as
    // "$class" in the JSON.
    DataAssetTest() {
        auto& registry = DataAssetRegistry::Current();
        registry.Add<Step>("Step");
        registry.Add<Wait>("Wait");
        registry.Add<Tutorial>("Tutorial");
        registry.Add<Bell>("Bell");
        // The id is 2^53 + 1, the first whole number that a double can't hold. It comes through
        // only if no step on the way turns it into a floating-point number.
        Write("tutorials/map.asset", R"(
# asked for on the map
Tutorial {
    name: "map"
    id: 9007199254740993
    levels: [1, 2]
    steps: [
        Step { text: "tap" }
        Wait {
            seconds: 1.5
            text: "wait"
        }
    ]
    next: "tutorials/shop"
}
)");
        Write("tutorials/shop.asset", "Tutorial {\n    name: \"shop\"\n    next: \"tutorials/map\"\n}\n");
    }
};

TEST_F(DataAssetTest, LoadsRecordsOfSeveralClassesAndCirclesOfAssets) {
    // Loading map needs shop, and shop needs map again. The reader has to hand out the map that is
    // still being read instead of starting anew.
    const auto map = Resources::Load<Tutorial>("tutorials/map");
    ASSERT_EQ(map->steps.size(), 2u);
    EXPECT_EQ(std::dynamic_pointer_cast<Wait>(map->steps[1])->seconds, 1.5);
    EXPECT_EQ(map->next->next, map);
    // One call, although map is reached twice: by the load itself and through shop.
    EXPECT_EQ(map->reads, 1);
    EXPECT_EQ(Resources::Load<Tutorial>("tutorials/map"), map);
    // The two assets own each other. Without this cut their counts would never reach zero and they
    // would outlive the test.
    map->next->next = nullptr;
}

TEST_F(DataAssetTest, EventsOfTemplatesCallTheirOperations) {
    Write("events/bell.asset", "Bell");
    // The event's target is the path of an asset in quotes, not an object of the template. Raising
    // it calls Ring(2) on the asset.
    Template door("door", "object door {\nButton { clicked: \"events/bell\".Ring 2 }\n}");
    door.Instantiate().Get<Button>()->clicked.Raise();
    // The count is seen here only because this load gives the very object that the event called.
    EXPECT_EQ(Resources::Load<Bell>("events/bell")->rung, 2);
    EXPECT_EQ(Faults("object door {\nButton { clicked: \"events/bell\".Rang }\n}"),
              "test.template:2: there is no operation 'Rang'; did you mean 'Ring'?\n");
}

TEST_F(DataAssetTest, ACopyIsPrivateButSharesOtherAssets) {
    const auto map = Resources::Load<Tutorial>("tutorials/map");
    // Records written inside the asset, such as its steps, are copied along, while next, which
    // names another file, keeps pointing to the same object.
    const auto copy = CopyOf(*map);
    copy->steps[0]->text = "changed";
    EXPECT_EQ(map->steps[0]->text, "tap");
    EXPECT_EQ(copy->next, map->next);
    EXPECT_EQ(copy->Name(), "map");
    // One cut is enough for both, as the copy shares the same next.
    map->next->next = nullptr;
}

TEST_F(DataAssetTest, ReportsWrongClassesAndFields) {
    Write("a.asset", "Tutorail {\n}\n");
    // The list of steps is given as a single record without brackets. That is allowed: the only
    // fault reported for its line is the number where a text belongs.
    Write("b.asset",
          "Tutorial {\n    name: \"b\"\n    next: \"a\"\n    popup: \"x\"\n    steps: Wait { text: 3 }\n}\n");
    EXPECT_EQ(Said([] { Resources::Load<Tutorial>("b"); }),
              "a.asset:1: there is no data asset class 'Tutorail'; did you mean 'Tutorial'?\n"
              "'" +
                  folder.string() +
                  "/a.asset' can't be read or is damaged.\n"
                  "b.asset:3: 'a' is damaged\n"
                  "b.asset:4: there is no Template 'x'\n"
                  "b.asset:5: here should stand a text in \"quotes\"\n");
}

TEST_F(DataAssetTest, JsonOverwritesOnlyTheFieldsPresent) {
    // Works on a copy, so that the overwriting below leaves the loaded asset as it was.
    const auto map = CopyOf(*Resources::Load<Tutorial>("tutorials/map"));
    const auto next = map->next;
    const std::string json = WriteFieldJson(*map);
    // Sides are written as numbers, an empty optional as null, and records inline with their
    // "$class". Other assets appear only as an instanceID, where 0 stands for no asset.
    EXPECT_EQ(
        json,
        R"({"name":"map","id":9007199254740993,"speed":0.1,"side":0,"place":{"x":0.0,"y":0.0},"levels":[1,2],"limit":null,)"
        R"("steps":[{"$class":"Step","text":"tap"},{"$class":"Wait","seconds":1.5,"text":"wait"}],)"
        R"("next":{"instanceID":)" +
            std::to_string(next->InstanceId()) + R"(},"popup":{"instanceID":0}})");
    // The outermost object gets no "$class"; only records inside a field carry one.
    EXPECT_EQ(WriteFieldJson(*map->steps[0], JsonLayout::Indented), "{\n    \"text\": \"tap\"\n}");

    map->limit = 3;
    // A null clears the optional limit but leaves id and next alone. A side may also be given by
    // its name, place keeps its x of 0 because only y is present, and the unknown "other" is
    // skipped.
    ReadFieldJson(*map, R"({"speed": 2, "side": "Right", "place": {"y": 3}, "levels": [], "other": 1, "id": null,
                            "limit": null, "next": null})");
    EXPECT_FALSE(map->limit);
    EXPECT_EQ(map->next, next);
    EXPECT_EQ(map->name, "map");
    EXPECT_EQ(map->id, 9007199254740993);
    EXPECT_EQ(map->speed, 2);
    EXPECT_EQ(map->side, Side::Right);
    EXPECT_EQ(map->place, Vector2(0, 3));
    EXPECT_TRUE(map->levels.empty());

    // Reading back what was written restores the earlier state. next is found again by its
    // instanceID, so it is the same object and no copy.
    ReadFieldJson(*map, json);
    EXPECT_EQ(WriteFieldJson(*map), json);
    EXPECT_EQ(map->next, next);

    const auto steps = map->steps;
    // The function decides which assets are written as references. With true for each of them the
    // steps too become instanceIDs, so their texts vanish from the JSON, and reading it yields the
    // same step objects.
    const std::string apart = WriteFieldJson(*map, JsonLayout::Compact, [](const DataAsset&) { return true; });
    EXPECT_EQ(apart.find("tap"), std::string::npos);
    ReadFieldJson(*map, apart);
    EXPECT_EQ(map->steps, steps);
    next->next = nullptr;
}

TEST_F(DataAssetTest, JsonThatDoesNotFitNamesItsPlace) {
    Tutorial tutorial;
    // 200,000 nested brackets would exhaust the stack of a reader that recurses without a limit.
    // The depth has to be refused with an ordinary exception.
    const std::string deep = "{\"name\": " + std::string(200'000, '[') + std::string(200'000, ']') + "}";
    // The message starts with the path to the value, such as levels[1] or place.x. 3000000000 is
    // whole but above 2147483647, the largest 32-bit int, so it gets another message than 1.5.
    const std::pair<std::string, const char*> cases[] = {
        {R"({"levels": [1, "b"]})", R"(levels[1]: here should stand a number, not "b")"},
        {R"({"levels": [1.5]})", "levels[0]: here should stand a whole number, not 1.5"},
        {R"({"levels": [3000000000]})", "levels[0]: the number does not fit"},
        {R"({"id": 1e300})", "id: here should stand a whole number, not 1e+300"},
        {R"({"place": {"x": {}}})", "place.x: here should stand a number, not {}"},
        {R"({"steps": [{"$class": "Stop"}]})", R"(steps[0]: here should stand a known class, not {"$class":"Stop"})"},
        {R"({"name": )", R"(This is no JSON object: {"name": )"},
        {"[]", "This is no JSON object: []"},
        {deep, "Nested deeper than 64 levels"},
    };
    for (const auto& [json, message] : cases) {
        try {
            ReadFieldJson(tutorial, json);
            ADD_FAILURE() << json;
        } catch (const JsonException& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

TEST_F(DataAssetTest, JsonOfAnotherVersionIsReadAsFarAsItFits) {
    Tutorial tutorial;
    tutorial.levels = {1, 2};
    tutorial.next = std::make_shared<Tutorial>();
    // The six misfits are id, levels[1], place.x, next, steps[0] and the seconds of steps[1]. name
    // stands behind them and is still read.
    const auto misfits = ReadFittingFieldJson(tutorial, R"({
        "id": true, "levels": [3, "b"], "place": {"x": {}}, "next": {"$class": "Stop"}, "speed": 2,
        "steps": [{"$class": "Stop"}, {"$class": "Wait", "seconds": "long", "text": "wait"}, {"$class": "Step"}],
        "name": "map"
    })");
    EXPECT_THAT(misfits, testing::SizeIs(6));
    EXPECT_EQ(tutorial.name, "map");
    EXPECT_EQ(tutorial.speed, 2);
    EXPECT_THAT(tutorial.levels, testing::ElementsAre(1, 2)) << "one left out would move those behind it";
    // The unknown class leaves the old next in place instead of clearing it.
    EXPECT_TRUE(tutorial.next);
    // Unlike levels, a list of records loses only the entry of unknown class. The Wait moves up to
    // index 0 and keeps its text although its seconds did not fit.
    ASSERT_EQ(tutorial.steps.size(), 2u);
    EXPECT_EQ(tutorial.steps[0]->text, "wait");
    EXPECT_EQ(tutorial.reads, 1);
    // Leniency ends at the outermost value: what is no JSON object throws here as well.
    EXPECT_THROW(ReadFittingFieldJson(tutorial, "[]"), JsonException);
}

} // namespace
} // namespace Tests
