// Rows that hold objects of other classes than their fields declare, and rows that are kept by pointers.

#include "framework/config/tabular/ConfigMappingOperation.h"
#include "framework/config/tabular/TableMappingOperation.h"
#include "framework/config/tabular/TableTraces.h"
#include "framework/core/json/setup/FixedTypeJsonConverter.h"
#include "framework/core/json/setup/Tagged.h"

#include "engine/base/Exception.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace Brindle;
using namespace Brindle::TabularData;
using testing::ElementsAre;

namespace {

// Abstract, so nothing can make one from a cell unless a converter or a tag in the text names the
// class.
struct IPrize {
    virtual ~IPrize() = default;
    virtual void VisitFields(FieldVisitor& fields) = 0;
};
struct Coins : IPrize {
    // Starts at 1 and not 0, so a new object filled from "{}" can be told from one with no amount.
    int Amount = 1;
    int Bonus = 0;
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("amount", Amount);
        fields.Field("bonus", Bonus);
    }
};
struct Ticket : IPrize {
    std::string Event;
    void VisitFields(FieldVisitor& fields) override { fields.Field("event", Event); }
};

struct Box {
    // Names its class in the text, as {"type": "ticket", "value": {}}, and so needs no converter
    // that fixes the class.
    Json::Tagged<IPrize> Content;
    std::vector<int> Days;
    void VisitFields(FieldVisitor& fields) {
        fields.Field("content", Content);
        fields.Field("days", Days);
    }
};

/// Kept by pointers, so that services can hold it.
struct Day : Object {
    int Number = 0;
    std::shared_ptr<IPrize> Marked;
    // Visited as an ordinary field and not as a column; it gets a cell only because the table of
    // days is greedy.
    std::shared_ptr<IPrize> Unmarked;
    std::vector<std::shared_ptr<IPrize>> Many;
    Json::Tagged<IPrize> Tagged;
    Box InBox;
    std::shared_ptr<Coins> Plain;
    void VisitFields(FieldVisitor& fields) {
        // The id goes through the getter and setter, so its type has to be taken from them and not
        // from a field.
        Tabular::IdProperty<&Day::GetNumber, &Day::SetNumber>(fields, "day", this);
        Tabular::Column(fields, "marked", Marked);
        fields.Field("unmarked", Unmarked);
        Tabular::Column(fields, "many", Many);
        Tabular::Column(fields, "tagged", Tagged);
        Tabular::Column(fields, "box", InBox);
        Tabular::Column(fields, "plain", Plain);
    }

    int GetNumber() const { return Number; }
    void SetNumber(int number) { Number = number; }
};

/// What its value is depends on its kind.
struct Switch {
    std::string Name;
    std::string Kind = "text";
    std::string Text;
    int Number = 0;
    void VisitFields(FieldVisitor& fields) {
        Tabular::Id(fields, "name", Name);
        Tabular::Column(fields, "kind", Kind);
        // The kind must be visited before the value, since what has just been read there decides
        // which member the column "value" stands for in this row.
        if (Kind == "number")
            Tabular::Column(fields, "value", Number);
        else
            Tabular::Column(fields, "value", Text);
    }
};

struct Calendar {
    std::vector<std::shared_ptr<Day>> Days;
    std::vector<Switch> Switches;
    void VisitFields(FieldVisitor& fields) {
        // The leading underscore is dropped and the name capitalised: the rows are found under
        // "Days" in the document "calendar".
        Tabular::Table(fields, "_days", Days, {.Document = "calendar", .Greedy = true});
        Tabular::Table(fields, "_switches", Switches, {.Document = "calendar"});
    }
};

// With such a delegate a bad cell is noted and the mapping goes on; without one the exception
// leaves the operation.
struct Errors : ITableMappingDelegate {
    std::vector<std::string> Lines;
    void OnException(const TableDescriptor&, const JsonToken&, const std::string& id, const ColumnDescriptor& column,
                     const std::exception_ptr&) override {
        // The id arrives as JSON, so a number reads as 1 but a text keeps its quotes, as in "b"
        // with the marks.
        Lines.push_back(id + " " + column.Name);
    }
};

class RowObjectsTest : public testing::Test {
protected:
    RowObjectsTest() {
        // These tags are for Tagged members only. The converter added below makes every untagged
        // IPrize a Coins.
        Json::TypeJsonConverterSetup::Register<IPrize, Coins>("coins");
        Json::TypeJsonConverterSetup::Register<IPrize, Ticket>("ticket");
        serializer.AddConverter(allAreCoins);
    }
    void Map(const std::string& json) {
        operation.UpdateConfig(Json::ParseToken("{\"calendar\": " + json + "}"), true);
    }
    // A cast to a reference throws if the prize is of another class, so a wrong class fails the
    // test instead of giving null.
    static const Coins& AsCoins(const std::shared_ptr<IPrize>& prize) { return dynamic_cast<const Coins&>(*prize); }

    // Each member here is built from those above it, so their order must stay: the config wraps
    // the calendar, the descriptor views the config, and the operation uses them all.
    const std::shared_ptr<Calendar> calendar = std::make_shared<Calendar>();
    const GameData::PlainObject config{calendar};
    const ConfigDescriptor descriptor{ObjectView(config)};
    const Json::FixedTypeJsonConverter<IPrize, Coins> allAreCoins;
    Json::JsonSerializer serializer;
    Errors errors;
    ConfigMappingOperation operation{config, descriptor, serializer, &errors};
};

TEST_F(RowObjectsTest, EachRowGetsObjectsOfItsOwn) {
    // The first row fills every kind of member with values of its own; the second is nearly empty,
    // so anything shared between rows would show up there.
    Map(R"({"Days": [
        {"day": 1, "marked": {"amount": 2, "bonus": 5}, "unmarked": {"amount": 3}, "many": [{"amount": 4}, {}],
         "tagged": {"type": "ticket", "value": {"event": "e"}}, "plain": {"amount": 6},
         "box": {"days": [1], "content": {"type": "coins", "value": {"amount": 5}}}},
        {"day": 2, "marked": {}, "unmarked": {}, "many": [{}], "box": {"content": {"type": "ticket", "value": {}}}}]})");
    EXPECT_THAT(errors.Lines, ElementsAre());
    const std::shared_ptr<Day> first = calendar->Days.at(0), second = calendar->Days.at(1);
    EXPECT_EQ(AsCoins(first->Marked).Amount, 2);
    EXPECT_EQ(AsCoins(first->Unmarked).Amount, 3);
    EXPECT_EQ(AsCoins(first->Many.at(0)).Amount, 4);
    EXPECT_EQ(dynamic_cast<Ticket&>(*first->Tagged.Get()).Event, "e");
    EXPECT_EQ(dynamic_cast<Coins&>(*first->InBox.Content.Get()).Amount, 5);
    EXPECT_EQ(first->Plain->Amount, 6);
    // Three new objects with the default amount of 1 make 3; had the row been given the first
    // one's objects, it would be 9.
    EXPECT_EQ(AsCoins(second->Marked).Amount + AsCoins(second->Unmarked).Amount + AsCoins(second->Many.at(0)).Amount,
              3);
    EXPECT_TRUE(dynamic_cast<Ticket*>(second->InBox.Content.Get()));

    const auto marked = first->Marked;
    // The rows come in reverse and name only part of their columns. They are matched by id, and
    // the list takes the order of the text.
    Map(R"({"Days": [{"day": 2, "marked": null, "unmarked": null}, {"day": 1, "marked": {"amount": 7}}]})");
    EXPECT_THAT(calendar->Days, ElementsAre(second, first)) << "the same objects";
    // The object in the cell is filled in place and not replaced, which is why its bonus of 5
    // survives.
    EXPECT_EQ(first->Marked, marked);
    EXPECT_EQ(AsCoins(marked).Amount, 7);
    EXPECT_EQ(AsCoins(marked).Bonus, 5) << "what the cell doesn't name";
    // An explicit null empties the pointer, unlike a column that is left out.
    EXPECT_FALSE(second->Marked || second->Unmarked);
}

TEST_F(RowObjectsTest, AnObjectOfADerivedClassKeepsIt) {
    // Its fields are in another order than those of Coins, so a column must be found by the
    // object's real class and not by its place in the declared one.
    struct ManyCoins : Coins {
        std::string Text = "text";
        void VisitFields(FieldVisitor& fields) override {
            fields.Field("text", Text); // comes first
            Coins::VisitFields(fields);
        }
    };
    const auto many = std::make_shared<ManyCoins>();
    // The new day has the number 0, which the row below names, so the existing object is updated
    // and no other is made.
    calendar->Days = {std::make_shared<Day>()};
    calendar->Days[0]->Plain = many;
    Map(R"({"Days": [{"day": 0, "plain": {"amount": 9, "text": "new"}}]})");
    EXPECT_EQ(calendar->Days.at(0)->Plain, many);
    EXPECT_EQ(many->Text + std::to_string(many->Amount), "new9");
}

TEST_F(RowObjectsTest, WhatNobodyCanMakeIsReported) {
    // Has no converter for IPrize, so neither the pointer nor the list items can be created.
    Json::JsonSerializer plain;
    ConfigMappingOperation unaware(config, descriptor, plain, &errors);
    const auto documents =
        Json::ParseToken(R"({"calendar": {"Days": [{"day": 1, "marked": {"amount": 2}, "many": [{"amount": 2}]}]}})");
    unaware.UpdateConfig(documents);
    // Both cells fail on their own: the first error doesn't keep the second from being tried, and
    // the row itself is still added.
    EXPECT_THAT(errors.Lines, ElementsAre("1 marked", "1 many"));
    EXPECT_FALSE(calendar->Days.at(0)->Marked);
    EXPECT_TRUE(calendar->Days[0]->Many.empty()) << "not a list of nothing";
    // The same documents without a delegate: the first such cell ends the update.
    EXPECT_THROW(ConfigMappingOperation(config, descriptor, plain).UpdateConfig(documents), MissingMemberException);
}

TEST_F(RowObjectsTest, AnIdBehindAGetterHasTheTypeOfItsValue) {
    EXPECT_EQ(*descriptor.GetDocument("calendar")->GetTable("Days")->Row.Id()->Type, typeid(int));
}

TEST_F(RowObjectsTest, ARowMaySayWhichTypeItsCellHas) {
    // The first row switches its column to a number before the value is read; the second names no
    // kind and keeps "text".
    Map(R"({"Switches": [{"name": "a", "kind": "number", "value": 5}, {"name": "b", "value": "five"}]})");
    EXPECT_EQ(calendar->Switches.at(0).Number, 5);
    EXPECT_EQ(calendar->Switches.at(1).Text, "five");
    // Both rows change their kind. "x" is a text and fits, but "y" is no number, so only that cell
    // is reported.
    Map(R"({"Switches": [{"name": "a", "kind": "text", "value": "x"}, {"name": "b", "kind": "number", "value": "y"}]})");
    EXPECT_EQ(calendar->Switches[0].Text, "x");
    EXPECT_THAT(errors.Lines, ElementsAre("\"b\" value"));
}

TEST_F(RowObjectsTest, AValueThatCannotBeWrittenCostsOnlyItsCell) {
    Map(R"({"Days": [{"day": 1, "marked": {}}, {"day": 2, "marked": {"amount": 3}}]})");
    // The rows stand in another order than in the config, and two of them match no day: one has no
    // id and the other an unknown one.
    const JsonToken before = Json::ParseToken(
        R"([{"day": 2, "marked": "two"}, {"day": 1, "marked": "one"}, {"title": "Later"}, {"day": 3}])");
    // The converter for IPrize can write only Coins, so this one cell is bound to fail.
    calendar->Days[0]->Marked = std::make_shared<Ticket>(); // no coins
    const TableDescriptor& days = *descriptor.GetDocument("calendar")->GetTable("Days");
    JsonToken rows = before;
    EXPECT_THROW(TableMappingOperation(days, config, serializer).UpdateJson(rows, WriteOptions::All(true)),
                 SerializationException);
    // An update that throws leaves the rows as they were, not half written.
    EXPECT_EQ(rows, before);
    TableMappingOperation(days, config, serializer, &errors).UpdateJson(rows, WriteOptions::All(true));
    // The two unmatched rows are gone, and the others follow the config's order, day 1 before day
    // 2.
    ASSERT_EQ(rows.size(), 2u);
    // The failed cell keeps its earlier content, while the one in the next row is written.
    EXPECT_EQ(rows[0]["marked"], "one");
    EXPECT_EQ(rows[1]["marked"]["amount"], 3);
    EXPECT_THAT(errors.Lines, ElementsAre("1 marked"));
}

TEST(Descriptors, RefuseTablesThatNothingCanFill) {
    // Has no default constructor: an existing object can be filled, but a missing one can't be
    // made.
    struct Rules {
        explicit Rules(int lives) : Lives(lives) {}
        virtual ~Rules() = default;
        int Lives;
        void VisitFields(FieldVisitor& fields) { Tabular::Column(fields, "lives", Lives); }
    };
    // Its inner table would need an id to tell which parent a row belongs to, and there is none.
    struct Nameless {
        Coins Price;
        void VisitFields(FieldVisitor& fields) {
            Tabular::Column(fields, "price", Price);
            Tabular::Table(fields, "_cost", Price, {.Greedy = true});
        }
    };
    // Describing it would never end, since each folder has a table of folders again.
    struct Folder {
        int Id = 0;
        std::vector<Folder> Inner;
        void VisitFields(FieldVisitor& fields) {
            Tabular::Id(fields, "id", Id);
            Tabular::Table(fields, "_inner", Inner);
        }
    };
    // Expanding puts the inner object's columns into the row, which would go on forever with a
    // class that contains itself.
    struct Chain : Object {
        std::shared_ptr<Chain> Next;
        void VisitFields(FieldVisitor& fields) { Tabular::Column(fields, "next", Next, {.Expand = true}); }
    };
    struct Child {
        int Parent = 0;
        // "parentId" becomes the column "parent_id", the name that the inner table already needs
        // for the id of its parent.
        void VisitFields(FieldVisitor& fields) { Tabular::Column(fields, "parentId", Parent); }
    };
    struct Parent {
        int Id = 0;
        std::vector<Child> Children;
        void VisitFields(FieldVisitor& fields) {
            Tabular::Id(fields, "id", Id);
            Tabular::Table(fields, "_children", Children);
        }
    };
    struct Item : GameData::BaseConfig {};
    struct Game {
        // Held by value, so it exists before the mapping starts and the table is accepted, unlike
        // the two below with the same class.
        Rules TheRules{5};
        std::shared_ptr<Rules> NoRules;
        std::vector<std::shared_ptr<Rules>> ManyRules;
        std::vector<Nameless> Items;
        std::vector<Folder> Folders;
        std::vector<Chain> Chains;
        std::vector<Parent> Parents;
        GameData::ListBaseConfig<Item> Configs;
        void VisitFields(FieldVisitor& fields) {
            Tabular::Table(fields, "_rules", TheRules);
            Tabular::Table(fields, "_noRules", NoRules);
            Tabular::Table(fields, "_manyRules", ManyRules);
            Tabular::Table(fields, "_items", Items);
            Tabular::Table(fields, "_folders", Folders);
            Tabular::Table(fields, "_chains", Chains);
            Tabular::Table(fields, "_parents", Parents);
            Tabular::Table(fields, "_configs", Configs);
        }
    };
    const auto game = std::make_shared<Game>();
    const GameData::PlainObject plain(game);
    const ConfigDescriptor descriptor{ObjectView(plain)};
    // The refusals come in the order of the fields, and a refused table doesn't stop the others
    // from being described.
    EXPECT_THAT(descriptor.Refused(),
                ElementsAre("_noRules: could not find a way to create instances of type 'Rules'",
                            "_manyRules: could not find a way to create instances of type 'Rules'",
                            "_cost: parent table without id column",
                            "_inner: a table can't lie inside an object of its own class",
                            testing::EndsWith("an object can't be expanded inside one of its own class"),
                            "_children: the column 'parent_id' names the parent",
                            "_configs: configs are named after their id, and there is no id column"));
    // A view of the class alone, without an object, needs an instance to visit, and Rules can't
    // provide one.
    EXPECT_THROW(ObjectView(TabularData::Detail::ClassOf<Rules>()), MissingMemberException);
    const Json::JsonSerializer serializer;
    // A single object is laid out with one row for each member, named by "key", and not with one
    // column for each.
    ConfigMappingOperation(plain, descriptor, serializer)
        .UpdateConfig(Json::ParseToken(R"({"Rules": {"Rules": [{"key": "lives", "value": 7}]}})"));
    EXPECT_EQ(game->TheRules.Lives, 7) << "it is there, whoever has made it";
}

TEST(Descriptors, MakeColumnsOnlyOfWhatATableMayShow) {
    // A config, so its identifier gets no column when it is expanded; the lists of names below
    // contain only its size.
    struct Gift : GameData::BaseConfig {
        int Size = 0;
        void VisitFields(FieldVisitor& fields) override {
            fields.Field("size", Size);
            BaseConfig::VisitFields(fields);
        }
    };
    struct Guest {
        int Id = 0;
        int Age = 0;
        std::shared_ptr<Gift> Brings;
        std::optional<int> Seat() const { return _seat; }
        void SetSeat(std::optional<int> seat) { _seat = seat; }
        void VisitFields(FieldVisitor& fields) {
            Tabular::Id(fields, "id", Id);
            Tabular::Property<&Guest::Seat, &Guest::SetSeat>(fields, "seat", this,
                                                             {.Column = "chair", .Nullable = true});
            // Not marked as a column, so it appears only when the row is loaded greedily.
            fields.Field("age", Age);
            Tabular::Column(fields, "gift", Brings, {.Expand = true});
        }

    private:
        std::optional<int> _seat = 4;
    };
    // Takes over the members of type int. For others it returns nothing, which leaves them to the
    // usual way.
    struct Numbers : IColumnDescriptorLoader {
        std::optional<std::vector<ColumnDescriptor>> Load(const std::type_info&, const Member& member) const override {
            if (member.Fields->type != typeid(int))
                return std::nullopt;
            return std::vector<ColumnDescriptor>{{.Name = "the_" + std::string(member.Name),
                                                  .Path = {std::string(member.Name)},
                                                  .Mapping = ColumnMappingType::Field}};
        }
    } numbers;
    MainLoader loader;
    loader.ColumnLoaders = {&numbers};
    const auto columns = [&](bool greedy) {
        const RowDescriptor row = loader.LoadRow(ObjectView(TabularData::Detail::ClassOf<Guest>()), greedy);
        std::string names;
        for (const ColumnDescriptor& column : row.Columns())
            names += column.Name + " ";
        return names;
    };
    // The seat is an optional and not an int, so it keeps the name "chair" from its options. The
    // gift may be missing and therefore has a column for that.
    EXPECT_EQ(columns(false), "the_id chair gift_is_null ");
    // Greedy adds the two unmarked fields, the guest's age and the size inside the gift.
    EXPECT_EQ(columns(true), "the_id chair the_age gift_is_null gift.size ");

    // Only configs have an identifier that isn't the table's business.
    struct Passport {
        std::string Identifier;
        void VisitFields(FieldVisitor& fields) {
            // Sets section and document for the class itself, so the object as a whole becomes the
            // table "passport" in "guests".
            Tabular::Options(fields, {.Section = "passport", .Document = "guests"});
            Tabular::Column(fields, "_identifier", Identifier);
        }
    };
    const ConfigDescriptor passport{ObjectView(GameData::PlainObject(std::make_shared<Passport>()))};
    ASSERT_EQ(passport.Documents().size(), 1u);
    EXPECT_TRUE(passport.GetDocument("guests")->GetTable("passport")->Row.GetColumn("identifier"));

    Guest guest;
    const ObjectView view(&guest, TabularData::Detail::ClassOf<Guest>());
    const RowDescriptor row(view, false);
    // The seat starts at 4, so an empty one proves that the null went through the setter.
    RowMapping(row, Json::JsonSerializer()).UpdateConfig({{"chair", nullptr}}, view, true, {});
    EXPECT_FALSE(guest.Seat());
}

TEST_F(RowObjectsTest, CellsAreTimedWhereSomebodyListens) {
    TableTraces traces;
    operation.Trace = &traces;
    Map(R"({"Switches": [{"name": "a", "kind": "number", "value": 5}, {"name": "b"}]})");
    // Only cells that are present count: three in the first row and one in the second.
    EXPECT_EQ(traces.GetTableTrace("calendar.Switches").Amount, 4);
    JsonToken documents = JsonToken::object();
    operation.UpdateJson(documents, true);
    const TraceInfo trace = traces.GetTableTrace("calendar.Switches");
    // Writing fills all three columns in both rows, so 6 more are added to the 4 from reading.
    EXPECT_EQ(trace.Amount, 10);
    EXPECT_GT(trace.Average(), 0);
    // A table with no timed cells gives 0 and isn't divided by its amount.
    EXPECT_EQ(traces.GetTableTrace("calendar.Days").Average(), 0);
    // The total time is given in milliseconds and written in seconds: 1500 becomes 1.5s, behind
    // the amount of 3.
    EXPECT_EQ((TraceInfo{"a.b", 1500, 3}.ToString()), "a.b: 3 1.5s");
}

} // namespace
