/*
 * Maps JSON tables onto small config classes and back, and checks the objects, the rows, the
 * reported errors and the return values. A class marks its id, columns and nested tables in
 * VisitFields; a ConfigDescriptor made from a view of an object turns the marks into documents,
 * tables and rows; the mapping operations then read rows into elements or write elements into
 * rows. The fixture keeps one root, its descriptor and a log, so successive loads in a test build
 * on what earlier ones left behind. Several tests bring their own delegates, filters, loaders or
 * comparers, or run the mapping in slices.
 */
#include "tests/support/Warnings.h"

#include "framework/config/objects/BaseGameConfig.h"
#include "framework/config/objects/ConfigNode.h"
#include "framework/config/tabular/ConfigMappingOperation.h"
#include "framework/config/tabular/GlobalsMappingOperation.h"
#include "framework/config/tabular/TableMappingOperation.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace Brindle;
using namespace Brindle::TabularData;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Has no id, so it serves as part of a row rather than as a row. Level spreads it over columns
// such as "cost.coins", whereas Bag keeps a whole list of it in one cell, where the keys are the
// member names such as "_coins".
struct Price {
    int Coins = 0;
    int Gems = 0;
    void VisitFields(FieldVisitor& fields) {
        Tabular::Column(fields, "_coins", Coins);
        Tabular::Column(fields, "_gems", Gems);
    }
};

struct Reward {
    std::string Name;
    int Amount = 1;
    void VisitFields(FieldVisitor& fields) {
        Tabular::Id(fields, "_name", Name);
        Tabular::Column(fields, "_amount", Amount);
    }
};

struct Level {
    int Number = 0;
    std::vector<std::string> Words;
    std::string Hint = "none";
    std::optional<Price> Cost;
    std::vector<Reward> Rewards;
    std::string Note;
    // Goes up once per load that maps this level, however many cells its row has.
    int Updates = 0;
    std::string Title() const { return _title; }
    void SetTitle(const std::string& title) { _title = title; }
    void OnUpdated() { ++Updates; }
    void VisitFields(FieldVisitor& fields) {
        Tabular::Id(fields, "levelId", Number);
        Tabular::Column(fields, "words", Words);
        // Expanding gives a column for each field of the price instead of one cell. As the price
        // is optional, a column "cost_is_null" comes before them and decides whether there is a
        // price at all, whatever the other cost cells say.
        Tabular::Column(fields, "cost", Cost, {.Expand = true});
        Tabular::Table(fields, "_rewards", Rewards);
        // Keeps the member out of the columns even though the table is greedy, so a load leaves
        // its value alone.
        Tabular::Discard(fields, "note", Note);
        // Carries no tabular mark and becomes a column only because the levels table is greedy.
        fields.Field("hint", Hint);
        Tabular::Updated<&Level::OnUpdated>(fields, this);
        Tabular::Property<&Level::Title, &Level::SetTitle>(fields, "title", this);
    }

private:
    std::string _title;
};

// Marks no id on purpose: the row descriptor has to choose between a nullable "id", a plain
// "identifier" and the id that the expanded Prize brings along. It settles on "identifier".
struct Shelf {
    std::optional<int> Id;
    std::string Identifier = "main";
    Reward Prize;
    void VisitFields(FieldVisitor& fields) {
        Tabular::Column(fields, "id", Id, {.Nullable = true});
        Tabular::Column(fields, "identifier", Identifier);
        Tabular::Column(fields, "prize", Prize, {.Expand = true});
    }
};

// Used as a table of members: there is one row per column, with the column's name under "key" and
// its content under "value". OnUpdated therefore counts loads of the object, not rows.
struct Settings {
    int Lives = 5;
    std::string Title = "old";
    int Updates = 0;
    void OnUpdated() { ++Updates; }
    void VisitFields(FieldVisitor& fields) {
        Tabular::Column(fields, "_maxLives", Lives);
        Tabular::Column(fields, "_title", Title);
        Tabular::Updated<&Settings::OnUpdated>(fields, this);
    }
};

class Item : public GameData::BaseConfig {
public:
    std::string Id;
    int Price = 0;
    void VisitFields(FieldVisitor& fields) override {
        Tabular::Id(fields, "_id", Id);
        Tabular::Column(fields, "_price", Price);
        BaseConfig::VisitFields(fields);
    }
};

class Root : public GameData::BaseGameConfig {
public:
    std::vector<Level> Levels;
    Settings TheSettings;
    GameData::ListBaseConfig<Item> Items;
    std::vector<int> Numbers;
    std::vector<Level> Again;
    std::vector<Reward> Unmarked;
    std::vector<GameData::PlainObject> Components() const override { return {}; }
    void VisitFields(FieldVisitor& fields) override {
        // Greedy has two effects here: unmarked fields such as "hint" become columns, and Log,
        // asked for the update mode, lets a load remove levels that have no row.
        Tabular::Table(fields, "_levels", Levels, {.Section = "levels", .Document = "game", .Greedy = true});
        Tabular::Table(fields, "_settings", TheSettings);
        Tabular::Table(fields, "_items", Items, {.Document = "shop"});
        // An int has no columns, so the descriptor refuses this table and notes the reason instead
        // of throwing.
        Tabular::Table(fields, "_numbers", Numbers);
        // Has the same section and document as "_levels". The first one visited keeps the name and
        // this one is refused, so the order of these two lines matters.
        Tabular::Table(fields, "_again", Again, {.Section = "levels", .Document = "game"});
        // Without a mark this list is no table, until a member loader supplies one from outside.
        fields.Field("_unmarked", Unmarked);
        BaseGameConfig::VisitFields(fields);
    }
};

// Nests a table of members in a list element, so a row of its rules needs both a "parent_id" to
// find the world and a "key" to find the member.
struct TheWorld {
    int Id = 0;
    Settings Rules = {};
    void VisitFields(FieldVisitor& fields) {
        Tabular::Id(fields, "id", Id);
        Tabular::Table(fields, "_rules", Rules);
    }
};

/// A config around a plain object.
class Shop : public GameData::BaseGameConfig {
public:
    struct Goods {
        std::vector<Reward> Gifts;
        void VisitFields(FieldVisitor& fields) { Tabular::Table(fields, "_gifts", Gifts); }
    };
    GameData::SharedConfigNode<Goods> Node;
    std::vector<GameData::PlainObject> Components() const override { return {}; }
    void VisitFields(FieldVisitor& fields) override {
        Tabular::Table(fields, "_shop", Node);
        BaseGameConfig::VisitFields(fields);
    }
};

class Worlds : public GameData::BaseGameConfig {
public:
    std::vector<TheWorld> All;
    std::vector<GameData::PlainObject> Components() const override { return {}; }
    void VisitFields(FieldVisitor& fields) override {
        Tabular::Table(fields, "_worlds", All, {.Section = "worlds", .Document = "game"});
        BaseGameConfig::VisitFields(fields);
    }
};

/// As a load does it: greedy tables lose what has no row.
struct Log : ITableMappingDelegate {
    // Holds the messages in the order they were reported; the tests compare that order exactly, so
    // errors of a whole table must come before those of single cells.
    std::vector<std::string> lines;
    TableUpdateMode GetTableUpdateMode(const TableDescriptor& table) override {
        return table.Greedy ? TableUpdateMode::ApplyRemove : TableUpdateMode::Apply;
    }
    void OnError(const TableDescriptor& table, const std::string& message) override {
        lines.push_back(table.Name + ": " + message);
    }
    void OnException(const TableDescriptor& table, const JsonToken& row, const std::string& id,
                     const ColumnDescriptor& column, const std::exception_ptr&) override {
        lines.push_back(table.Name + " " + id + " cell " + column.Name + ": " + row[column.Name].dump());
    }
};

/// For tables of members: notes which have changed.
struct Keys : ITableMappingDelegate {
    std::string updated;
    void OnElementUpdated(const TableDescriptor&, void* element) override {
        // In a table of members the element handed over is a GlobalEntry, one for each member, and
        // not the Settings object itself. The cast holds only while this delegate is used with
        // such tables.
        updated += static_cast<GlobalEntry*>(element)->Key + " ";
    }
};

struct Bag {
    std::vector<Price> Prices;
    std::optional<Settings> Rules = {};
    void VisitFields(FieldVisitor& fields) {
        // Names the document for the tables inside the class itself, which is what lets a bag be
        // mapped when no enclosing member names one.
        Tabular::Options(fields, {.Document = "bag"});
        Tabular::Column(fields, "prices", Prices);
        Tabular::Table(fields, "_rules", Rules);
    }
};

class TableMappingTest : public testing::Test {
protected:
    // Each call makes a new operation, so only root and log carry anything over to the next call.
    // With forceSet false the result tells whether the load changed anything: loading the same
    // source twice gives false the second time.
    bool Map(const std::string& json, bool forceSet = true) {
        const auto documents = Json::ParseToken(json);
        return ConfigMappingOperation(root, descriptor, serializer, &log).UpdateConfig(documents, forceSet);
    }
    // Numbers the levels from 1 upwards, as 0 is what a fresh Level has. Levels that are already
    // there keep their other members.
    void GiveLevels(int count) {
        root.Levels.resize(static_cast<size_t>(count));
        for (int i = 0; i < count; ++i)
            root.Levels[static_cast<size_t>(i)].Number = i + 1;
    }
    std::string LevelNumbers() const {
        std::string numbers;
        for (const Level& level : root.Levels)
            numbers += std::to_string(level.Number) + " ";
        return numbers;
    }

    // Must stay declared before the descriptor, because members are initialised in declaration
    // order and the descriptor is built from a view of this object.
    Root root;
    const ConfigDescriptor descriptor{ObjectView(root)};
    Json::JsonSerializer serializer;
    Log log;
};

// Pins down the naming rules. A leading underscore is dropped and capitals inside a column name
// become snake case, so "_maxLives" gives "max_lives" and "levelId" gives "level_id". A nested
// table takes its parent's name as prefix, and a member without a document, such as "_settings",
// gives a document of its own name.
TEST_F(TableMappingTest, NamesTablesAndColumnsAfterMembers) {
    std::vector<std::string> tables;
    for (const auto& document : descriptor.Documents())
        for (const auto& table : document.Tables) {
            tables.push_back(table->Label() + ":");
            for (const auto& column : table->Row.Columns())
                tables.back() += " " + column.Name;
        }
    EXPECT_THAT(tables, ElementsAre("game.levels: level_id words cost_is_null cost.coins cost.gems hint title",
                                    "game.levels.Rewards: name amount", "Settings.Settings: max_lives title",
                                    "shop.Items: id price"));
    EXPECT_THAT(descriptor.Refused(), ElementsAre("_numbers: could not find a valid element type",
                                                  "_again: duplicated table name 'levels' in document 'game'"));
}

TEST_F(TableMappingTest, FiltersLeaveMembersOut) {
    struct NoPrices : IMemberFilter {
        bool SkipMember(const std::type_info& owner, const Member& member) const override {
            // The price is skipped for Item alone, while the other two names are skipped whoever
            // owns them. That is why the filter also reaches "_coins" inside the expanded cost,
            // and why the game document is left with one table instead of two.
            return (owner == typeid(Item) && member.Name == "_price") || member.Name == "_coins" ||
                   member.Name == "_rewards";
        }
    } filter;
    MainLoader loader;
    loader.MemberFilters = {&filter};
    const ConfigDescriptor filtered(ObjectView(root), loader);
    EXPECT_EQ(filtered.GetDocument("shop")->Tables[0]->Row.Columns().size(), 1u);
    EXPECT_EQ(filtered.GetDocument("game")->Tables.size(), 1u);
    EXPECT_EQ(filtered.GetDocument("game")->Tables[0]->Row.GetColumn("cost.coins"), nullptr);
    EXPECT_NE(filtered.GetDocument("game")->Tables[0]->Row.GetColumn("cost.gems"), nullptr);
}

TEST_F(TableMappingTest, AnIdIsAlwaysThereAndOfTheRowItself) {
    // Only the class is given and no Shelf object, which is enough to describe a row.
    const ObjectView shelf(TabularData::Detail::ClassOf<Shelf>());
    const RowDescriptor row(shelf, false), greedy(shelf, true);
    ASSERT_TRUE(row.Id());
    EXPECT_EQ(row.Id()->Name, "identifier");
    // The id mark inside the expanded prize gives no column in a plain row. In a greedy row it
    // does, yet it still does not become the id of the shelf.
    EXPECT_FALSE(row.GetColumn("prize.name"));
    EXPECT_TRUE(greedy.GetColumn("prize.name"));
    EXPECT_EQ(greedy.Id()->Name, "identifier");
    // The row has no "identifier" cell, so the id comes from the default value in the class. Ids
    // are handed around as JSON text, hence the quotes within the string; a numeric id such as 1
    // has none.
    EXPECT_EQ(RowMapping(row, serializer).IdOf({{"id", 3}}, TabularData::Detail::ClassOf<Shelf>()), "\"main\"")
        << "the class gives it";
}

TEST_F(TableMappingTest, RowsFindTheirElements) {
    // The first level ends without a cost although its row gives 9 coins, because "cost_is_null"
    // is true. In the second row the id "2" is text and is converted to the number 2.
    EXPECT_TRUE(Map(R"({"game": {"levels": [
        {"level_id": 1, "words": ["a", "b"], "cost.coins": 9, "cost_is_null": true},
        {"level_id": "2", "cost_is_null": false, "cost.coins": 5, "hint": "x"}]}})"));
    EXPECT_EQ(LevelNumbers(), "1 2 ");
    EXPECT_THAT(root.Levels[0].Words, ElementsAre("a", "b"));
    EXPECT_FALSE(root.Levels[0].Cost);
    EXPECT_EQ(root.Levels[1].Cost->Coins, 5);
    EXPECT_EQ(root.Levels[1].Hint, "x");
    root.Levels[0].Note = "kept";

    // Level 1 is found again by its id, so its note survives, and the list takes the order of the
    // rows. Level 2 has no row and goes. The row with only "__bsid" has no id and is reported
    // under its index, counted from 0. A null cell empties the member, giving "" for the hint,
    // while the absent hint of level 3 leaves the default "none".
    Map(R"({"game": {"levels": [{"level_id": 3}, {"__bsid": "u"}, {"level_id": 1, "words": null, "hint": null}]}})");
    EXPECT_EQ(LevelNumbers(), "3 1 ");
    EXPECT_EQ(root.Levels[1].Note, "kept");
    EXPECT_EQ(root.Levels[1].Updates, 2);
    EXPECT_THAT(root.Levels[1].Words, IsEmpty());
    EXPECT_EQ(root.Levels[1].Hint, "");
    EXPECT_EQ(root.Levels[0].Hint, "none");
    EXPECT_THAT(log.lines, ElementsAre("levels: json tabular data row 1 with invalid id value '' in field 'levelId'"));
}

TEST_F(TableMappingTest, ATableThatIsNotGreedyKeepsOtherElements) {
    Map(R"({"shop": {"Items": [{"id": "a", "price": 1}, {"id": "b", "price": 2}]}})");
    const auto b = root.Items.Configs.at(1);
    EXPECT_EQ(b->Identifier, "Assets/GameData/Config/shop/Items/b");
    // The items table is not greedy, so "a" stays although it has no row. Elements with rows come
    // first in row order and the rest follow, which turns a, b into b, c, a. The shared pointer
    // for b must stay the same, as other holders may keep it.
    Map(R"({"shop": {"Items": [{"id": "b", "price": 20}, {"id": "c"}]}})");
    ASSERT_EQ(root.Items.Count(), 3u);
    EXPECT_EQ(root.Items.At(0), b);
    EXPECT_EQ(b->Price, 20);
    EXPECT_EQ(root.Items.Configs[2]->Id, "a");
}

// Checks that a child row finds its parent through "parent_id", whether written as a number or as
// text.
TEST_F(TableMappingTest, ChildrenFollowTheirParentId) {
    const std::string levels = R"("levels": [{"level_id": 1}, {"level_id": 2}])";
    Map("{\"game\": {" + levels + R"(, "levels.Rewards": [{"parent_id": 1, "name": "x", "amount": 3},
        {"parent_id": "2", "name": "y"}, {"parent_id": 7, "name": "z"}]}})");
    ASSERT_EQ(root.Levels[0].Rewards.size(), 1u);
    EXPECT_EQ(root.Levels[0].Rewards[0].Amount, 3);
    EXPECT_EQ(root.Levels[1].Rewards.at(0).Name, "y");
    ASSERT_EQ(root.Levels.size(), 3u) << "a parent that is unknown is made";
    EXPECT_EQ(root.Levels[2].Number, 7);
    EXPECT_EQ(root.Levels[2].Rewards.at(0).Name, "z");
    EXPECT_THAT(log.lines, IsEmpty());

    // There is no "levels" table in this document, so the levels themselves stay. Reward "x" moves
    // from level 1 to level 2, and its amount is still 3 though the row does not give one: the
    // element was moved, not made anew.
    Map(R"({"game": {"levels.Rewards": [{"parent_id": 2, "name": "x"}, {"parent_id": 2, "name": "y"}]}})");
    EXPECT_THAT(root.Levels[0].Rewards, IsEmpty());
    ASSERT_EQ(root.Levels[1].Rewards.size(), 2u);
    EXPECT_EQ(root.Levels[1].Rewards[0].Amount, 3);
}

TEST_F(TableMappingTest, MembersOfAnObjectAreRows) {
    // The text "7" is converted to the member's type, and the key "new", which names no member, is
    // passed over without an error.
    EXPECT_TRUE(Map(R"({"Settings": {"Settings": [{"key": "max_lives", "value": "7"}, {"key": "new", "value": 1}]}})"));
    EXPECT_EQ(root.TheSettings.Lives, 7);
    EXPECT_EQ(root.TheSettings.Title, "old");
    EXPECT_EQ(root.TheSettings.Updates, 1) << "once for all its rows";

    Keys keys;
    ConfigMappingOperation(root, descriptor, serializer, &keys)
        .UpdateConfig(Json::ParseToken(R"({"Settings": {"Settings": [{"key": "max_lives", "value": 7},
            {"key": "title", "value": "new"}]}})"));
    // The first load already set max_lives to 7, so that row changes nothing and only the title is
    // reported.
    EXPECT_EQ(keys.updated, "title ");

    // Row 0 has an empty key and rows 1 and 2 share one; both cases are logged and the load goes
    // on. Row 2 has no value cell, so the title is the "a" of row 1.
    Map(R"({"Settings": {"Settings": [{"key": "", "value": 1}, {"key": "title", "value": "a"}, {"key": "title"}]}})");
    EXPECT_THAT(log.lines, ElementsAre("Settings: json tabular data row 0 with invalid id value '' in field 'Key'",
                                       "Settings: json tabular data with duplicate id value 'title' in field 'Key' for "
                                       "rows 1, 2"));
    EXPECT_EQ(root.TheSettings.Title, "a");
}

// With replace, a row is cut down to its known cells and rows without a member are dropped;
// without it, the cell "note" and the row "unknown" are kept. Either way "__bsid" stays on its
// row, and the missing max_lives row is put before the title, following the order of the members.
TEST_F(TableMappingTest, MembersAreWrittenLikeAnyList) {
    const auto write = [this](bool replace) {
        auto documents = Json::ParseToken(R"({"Settings": {"Settings": [
            {"__bsid": "u", "key": "title", "value": "x", "note": "n"}, {"key": "unknown", "value": 1}]}})");
        ConfigMappingOperation(root, descriptor, serializer).UpdateJson(documents, replace);
        return documents["Settings"]["Settings"].dump();
    };
    EXPECT_EQ(write(true), R"([{"key":"max_lives","value":5},{"__bsid":"u","key":"title","value":"old"}])");
    EXPECT_EQ(write(false), R"([{"key":"max_lives","value":5},{"__bsid":"u","key":"title","value":"old","note":"n"},)"
                            R"({"key":"unknown","value":1}])");
}

TEST_F(TableMappingTest, TwoElementsOfOneIdAreToldAndDoNotShareARow) {
    for (int price : {1, 2}) {
        root.Items.Configs.push_back(std::make_shared<Item>());
        root.Items.Configs.back()->Id = "a";
        root.Items.Configs.back()->Price = price;
    }
    auto documents = Json::ParseToken(R"({"shop": {"Items": [{"__bsid": "u", "id": "a", "price": 0}]}})");
    // Without a delegate to take the error, a duplicate id throws. The same call with a log
    // reports it and finishes.
    EXPECT_THROW(ConfigMappingOperation(root, descriptor, serializer).UpdateJson(documents, true),
                 TableMappingException);
    ConfigMappingOperation(root, descriptor, serializer, &log).UpdateJson(documents, true);
    // The row already there goes to the first element with its id and keeps its "__bsid". The
    // second element gets a row of its own without one, so that the identity of a row is not given
    // out twice.
    EXPECT_EQ(documents["shop"]["Items"].dump(), R"([{"__bsid":"u","id":"a","price":1},{"id":"a","price":2}])");
    EXPECT_THAT(log.lines,
                ElementsAre("Items: config elements with duplicate id value 'a' in field '_id' for rows 0, 1"));
}

// The document has only the nested table and no "worlds" rows. World 2 is found by its id, two
// rows for the unknown parent 7 share one new world, and world 1 has no row and keeps its title,
// which gives "old", "two" and "new".
TEST_F(TableMappingTest, MembersOfAnElementFollowItsId) {
    Worlds worlds;
    worlds.All = {{.Id = 1}, {.Id = 2}};
    const ConfigDescriptor described{ObjectView(worlds)};
    ConfigMappingOperation(worlds, described, serializer, &log)
        .UpdateConfig(Json::ParseToken(R"({"game": {"worlds.Rules": [{"parent_id": 2, "key": "title", "value": "two"},
            {"parent_id": 7, "key": "max_lives", "value": 3}, {"parent_id": 7, "key": "title", "value": "new"}]}})"),
                      true);
    ASSERT_EQ(worlds.All.size(), 3u) << "a parent that is unknown is made";
    EXPECT_EQ(worlds.All[0].Rules.Title + worlds.All[1].Rules.Title + worlds.All[2].Rules.Title, "oldtwonew");
    EXPECT_EQ(worlds.All[2].Id, 7);
    EXPECT_EQ(worlds.All[2].Rules.Lives, 3);
    EXPECT_THAT(log.lines, IsEmpty());
}

TEST_F(TableMappingTest, FillsTheTablesOfASharedConfigsObject) {
    Shop shop;
    const ConfigDescriptor described{ObjectView(shop)};
    ASSERT_EQ(described.Documents().size(), 1u);
    ASSERT_EQ(described.Documents()[0].Tables.size(), 1u);
    const TableDescriptor& gifts = *described.Documents()[0].Tables[0];
    EXPECT_EQ(gifts.Label(), "Shop.Config.Gifts");
    const Json::JsonToken rows = Json::ParseToken(R"([{"name": "bag", "amount": 3}])");
    // Builds the document from the descriptor's own names; the nested braces make objects keyed by
    // document and then by table. The rows must reach the gifts through the node's Config object.
    ConfigMappingOperation(shop, described, serializer, &log)
        .UpdateConfig(Json::JsonToken{{gifts.DocumentName, {{gifts.Name, rows}}}});
    ASSERT_EQ(shop.Node.Config->Gifts.size(), 1u);
    EXPECT_EQ(shop.Node.Config->Gifts[0].Amount, 3);
}

TEST_F(TableMappingTest, APropertyIsAColumn) {
    Map(R"({"game": {"levels": [{"level_id": 1, "title": "one"}, {"level_id": 2}]}})");
    EXPECT_EQ(root.Levels[0].Title(), "one");
    EXPECT_EQ(root.Levels[1].Title(), "");
    // An object cannot become a title, so the setter's earlier value stays and the log names the
    // table, the row's id and the column.
    Map(R"({"game": {"levels": [{"level_id": 1, "title": {}}, {"level_id": 2}]}})");
    EXPECT_EQ(root.Levels[0].Title(), "one");
    EXPECT_THAT(log.lines, ElementsAre("levels 1 cell title: {}"));
}

// Puts several kinds of bad input into one load. The list with a "{}" in it fails as a whole cell,
// so the words stay "old" instead of ending up half filled. The number 5 is no row and is skipped.
// Two rows share id 1 and the last hint wins. An object in place of the list of items adds nothing
// to the log.
TEST_F(TableMappingTest, ABadCellOrRowSpoilsNothingElse) {
    root.Levels.resize(1);
    root.Levels[0].Number = 1;
    root.Levels[0].Words = {"old"};
    Map(R"({"game": {"levels": [{"level_id": 1, "words": ["x", {}], "hint": "new"}, 5,
        {"level_id": 1, "hint": "last"}]}, "shop": {"Items": {"id": "a"}}})");
    EXPECT_THAT(root.Levels.at(0).Words, ElementsAre("old"));
    EXPECT_EQ(root.Levels[0].Hint, "last");
    EXPECT_THAT(log.lines, ElementsAre("levels: json tabular data row 1 is not an object",
                                       "levels: json tabular data with duplicate id value '1' in field 'levelId' for "
                                       "rows 0, 2",
                                       "levels 1 cell words: [\"x\",{}]"));
}

// "12a" is no number, so neither row can be placed: no level is made for the first, and reward "x"
// stays with level 1 with its amount of 1, behind "y", which has a valid row. A second load must
// give the same result and the same two messages.
TEST_F(TableMappingTest, ARowWhoseIdCannotBeReadIsLeftOut) {
    GiveLevels(2);
    root.Levels[0].Rewards = {{"x", 1}, {"y", 2}};
    const std::string document =
        R"({"game": {"levels": [{"level_id": 2}, {"level_id": "12a", "hint": "x"}, {"level_id": 1}],
        "levels.Rewards": [{"parent_id": 1, "name": "y"}, {"parent_id": "12a", "name": "x", "amount": 9}]}})";
    for (int load : {1, 2}) {
        Map(document);
        EXPECT_EQ(LevelNumbers(), "2 1 ") << load;
    }
    // The first message has an empty id between two spaces, because the id itself is what could
    // not be read. The reward's id is readable and appears as quoted JSON text.
    EXPECT_THAT(log.lines, ElementsAre("levels  cell level_id: \"12a\"", "levels.Rewards \"x\" cell parent_id: \"12a\"",
                                       log.lines.at(0), log.lines.at(1)));
    ASSERT_EQ(root.Levels[1].Rewards.size(), 2u);
    EXPECT_EQ(root.Levels[1].Rewards[1].Amount, 1) << "its element stays as it was";
    EXPECT_THROW(ConfigMappingOperation(root, descriptor, serializer).UpdateConfig(Json::ParseToken(document)),
                 Exception);
    EXPECT_EQ(LevelNumbers(), "2 1 ");

    Worlds worlds;
    worlds.All = {{.Id = 1}};
    log.lines.clear();
    // The same rule for a table of members: the row with the unreadable parent is left out, and
    // the next one for the same key still applies.
    ConfigMappingOperation(worlds, ConfigDescriptor(ObjectView(worlds)), serializer, &log)
        .UpdateConfig(Json::ParseToken(R"({"game": {"worlds.Rules": [{"parent_id": "12a", "key": "title", "value": "x"},
            {"parent_id": 1, "key": "title", "value": "one"}]}})"));
    EXPECT_EQ(worlds.All.at(0).Rules.Title, "one");
    EXPECT_THAT(log.lines, ElementsAre("worlds.Rules title cell parent_id: \"12a\""));
}

// In Replace mode the row at index n fills the element at index n. Three levels and four rows give
// "7 2 7 8": the second row has no id and leaves the 2, the third repeats 7 without an error, and
// the fourth makes a new level.
TEST_F(TableMappingTest, ByPlaceIdsDoNotCount) {
    GiveLevels(3);
    TableMappingOperation operation(*descriptor.GetDocument("game")->GetTable("levels"), root, serializer);
    const auto rows =
        Json::ParseToken(R"([{"level_id": 7, "hint": "a"}, {"hint": "b"}, {"level_id": 7}, {"level_id": 8}])");
    EXPECT_TRUE(operation.UpdateConfig(rows, TableUpdateMode::Replace));
    EXPECT_EQ(LevelNumbers(), "7 2 7 8 ");
    EXPECT_EQ(root.Levels[1].Hint, "b");
    root.Levels[0].Words = {"old"};
    // One row cuts the list down to one level.
    operation.UpdateConfig(Json::ParseToken(R"([{"words": []}])"), TableUpdateMode::Replace);
    EXPECT_THAT(root.Levels.at(0).Words, IsEmpty()) << "an empty list is a value";
    // An unreadable id costs only its own cell here: the level keeps 7 and still takes the hint
    // "c". When rows are matched by id, the whole row would be left out.
    TableMappingOperation(*descriptor.GetDocument("game")->GetTable("levels"), root, serializer, &log)
        .UpdateConfig(Json::ParseToken(R"([{"level_id": "12a", "hint": "c"}])"), TableUpdateMode::Replace);
    EXPECT_EQ(LevelNumbers(), "7 ");
    EXPECT_EQ(root.Levels[0].Hint, "c");
    EXPECT_THAT(log.lines, ElementsAre("levels  cell level_id: \"12a\""));
}

TEST_F(TableMappingTest, WritingChangesOnlyWhatItMay) {
    root.Items.Configs = {std::make_shared<Item>(), std::make_shared<Item>()};
    root.Items.Configs[0]->Id = "b";
    root.Items.Configs[1]->Id = "c";
    const auto source = Json::ParseToken(R"([{"id": "a"}, {"title": "Rare"}, {"id": "b", "note": 1}])");
    // The four flags can be told apart by their results, with elements b and c. The first drops
    // unknown cells such as "note", the second removes rows without an element, the third adds
    // rows for elements that have none, here c, and the fourth reorders, putting the rows of
    // elements first and the others behind them.
    const std::pair<WriteOptions, const char*> cases[] = {
        {{false, false, false, false}, R"([{"id":"a"},{"title":"Rare"},{"id":"b","note":1,"price":0}])"},
        {{true, false, true, false}, R"([{"id":"a"},{"title":"Rare"},{"id":"b","price":0},{"id":"c","price":0}])"},
        {{false, true, true, false}, R"([{"id":"b","note":1,"price":0},{"id":"c","price":0}])"},
        {{true, false, true, true}, R"([{"id":"b","price":0},{"id":"c","price":0},{"id":"a"},{"title":"Rare"}])"},
    };
    for (const auto& [options, expected] : cases) {
        JsonToken rows = source;
        TableMappingOperation(*descriptor.GetDocument("shop")->GetTable("Items"), root, serializer, &log)
            .UpdateJson(rows, options);
        EXPECT_EQ(rows.dump(), expected);
    }
    root.Items.Configs.erase(root.Items.Configs.begin());
    JsonToken twice = Json::ParseToken(R"([{"id": "c", "price": 7, "parent_id": 1}, {"id": "c", "price": 8}])");
    // Both passes work on the same token, so the second starts from the single row the first one
    // left. Two rows for "c" shrink to one holding the element's price of 0, and "parent_id" lasts
    // until the pass with replace.
    for (const bool replace : {false, true}) {
        TableMappingOperation(*descriptor.GetDocument("shop")->GetTable("Items"), root, serializer, &log)
            .UpdateJson(twice, WriteOptions::All(replace));
        EXPECT_EQ(twice.dump(), replace ? R"([{"id":"c","price":0}])" : R"([{"id":"c","price":0,"parent_id":1}])")
            << "the next load would take the second row's price";
    }
    JsonToken rows = Json::ParseToken(R"([{"title": "Rare"}, {"id": "c"}])");
    TableMappingOperation(*descriptor.GetDocument("shop")->GetTable("Items"), root, serializer, &log)
        .UpdateJson(rows, WriteOptions::All(false));
    EXPECT_EQ(rows[0].size(), 1u) << "no id has changed, so all rows stay where they are";

    JsonToken documents = JsonToken::object();
    ConfigMappingOperation(root, descriptor, serializer).UpdateJson(documents, true);
    // A table without elements is written as one row of nulls, so its columns can still be seen in
    // the document.
    EXPECT_EQ(documents["game"]["levels.Rewards"].dump(), R"([{"parent_id":null,"name":null,"amount":null}])");
}

TEST_F(TableMappingTest, FindsWhatAChangeConcerns) {
    GiveLevels(2);
    root.Levels[1].Rewards = {{"x", 1}};
    const TableDescriptor& rewards = *descriptor.GetDocument("game")->GetTable("levels.Rewards");
    Level& level = root.Levels[1];
    // Holds raw addresses of elements, so neither list may be resized after this point.
    std::vector<PlacedValue> values{{&root.Levels[0], typeid(Level)}, {&level.Rewards[0], typeid(Reward)}};
    EXPECT_EQ(GetAffectedValues(rewards, root, values, 0), 0u);
    // The last argument picks the one value to start from. Going up from the reward appends its
    // list, then its level, then the list of levels, while the first level holds no rewards and
    // gives nothing. Values that are already listed are not added again.
    EXPECT_EQ(GetAffectedValues(rewards, root, values, 1), 3u);
    EXPECT_THAT(std::vector(values.begin() + 2, values.end()),
                ElementsAre(PlacedValue{&level.Rewards, typeid(level.Rewards)}, PlacedValue{&level, typeid(Level)},
                            PlacedValue{&root.Levels, typeid(root.Levels)}));
    EXPECT_EQ(GetAffectedValues(rewards, root, values), 0u) << "all are there";
    const ObjectView first(&root.Levels[0], TabularData::Detail::ClassOf<Level>());
    EXPECT_FALSE(ContainsChild(rewards, first, values));
}

TEST_F(TableMappingTest, AnErrorGivesTheElementsBackAtOnce) {
    GiveLevels(3);
    ConfigMappingOperation operation(root, descriptor, serializer);
    // The 5 is no row and, with no delegate, it throws before the order of the list has changed.
    EXPECT_THROW(operation.UpdateConfig(Json::ParseToken(R"({"game": {"levels": [{"level_id": 9}, 5]}})")),
                 TableMappingException);
    EXPECT_EQ(LevelNumbers(), "1 2 3 ") << "as they were";
    // Here the error comes from a cell, when rows 3 and 1 have already been placed. The level not
    // yet reached is put back behind them, so the order changes but no level is lost.
    EXPECT_THROW(operation.UpdateConfig(Json::ParseToken(
                     R"({"game": {"levels": [{"level_id": 3}, {"level_id": 1, "words": {}}, {"level_id": 2}]}})")),
                 JsonException);
    EXPECT_EQ(LevelNumbers(), "3 1 2 ");
}

TEST_F(TableMappingTest, TellsWhatItRemovesInTheOrderOfTheList) {
    struct Removals : ITableMappingDelegate {
        std::string ids;
        TableUpdateMode GetTableUpdateMode(const TableDescriptor&) override { return TableUpdateMode::ApplyRemove; }
        void OnElementRemoved(const TableDescriptor&, void* element) override {
            ids += static_cast<Item*>(element)->Id;
        }
    } removals;
    for (const char* id : {"a", "b", "c"}) {
        root.Items.Configs.push_back(std::make_shared<Item>());
        root.Items.Configs.back()->Id = id;
    }
    // An empty pointer in the list must not reach OnElementRemoved, which reads the id of what it
    // gets. It is dropped without notice: of a, null, b and c only "ac" is told and b remains.
    root.Items.Configs.insert(root.Items.Configs.begin() + 1, nullptr);
    ConfigMappingOperation operation(root, descriptor, serializer, &removals);
    operation.UpdateConfig(Json::ParseToken(R"({"shop": {"Items": [{"id": "b"}]}})"));
    EXPECT_EQ(removals.ids, "ac");
    EXPECT_EQ(root.Items.Count(), 1u);
}

TEST_F(TableMappingTest, SkippedTablesStayAsTheyAre) {
    ConfigMappingOperation operation(root, descriptor, serializer);
    // A table is skipped by its label, the document and table name joined by a dot. Both
    // directions leave it alone, while other tables such as those of "game" are still written.
    operation.SkipTables = {"shop.Items"};
    const std::string source = R"({"shop": {"Items": [{"id": "a"}]}})";
    auto documents = Json::ParseToken(source);
    EXPECT_FALSE(operation.UpdateConfig(documents));
    EXPECT_EQ(root.Items.Count(), 0u);
    operation.UpdateJson(documents, true);
    EXPECT_EQ(documents["shop"], Json::ParseToken(source)["shop"]);
    EXPECT_TRUE(documents.contains("game"));
}

/// Hears of changes beside what it is.
struct Counted {
    virtual ~Counted() = default;
    std::string Heard;
    virtual std::string Now() const = 0;
    void OnUpdated() { Heard += Now() + " "; }
    void VisitFields(FieldVisitor& fields) { Tabular::Updated<&Counted::OnUpdated>(fields, this); }
};
// Counted is the second base, so its part lies at another address than the Offer. It registers its
// callback with its own pointer, and the call has to arrive at that part and not at the start of
// the object.
struct Offer : Item, Counted {
    std::string Now() const override { return Identifier; }
    // Both bases have to be visited: Item brings the id and columns, Counted the callback. Leaving
    // out the second would keep Heard empty.
    void VisitFields(FieldVisitor& fields) override {
        Item::VisitFields(fields);
        Counted::VisitFields(fields);
    }
};
struct Offers {
    GameData::ListBaseConfig<Offer> All;
    void VisitFields(FieldVisitor& fields) {
        // The assets folder takes the place of the default path, so offer "a" is identified as
        // "shop/a".
        Tabular::Table(fields, "_all", All, {.Section = "offers", .Document = "shop", .AssetsFolder = "shop"});
    }
};

TEST_F(TableMappingTest, AConfigHasItsNameWhenItHearsOfAChange) {
    struct Loads : Log {
        std::shared_ptr<Offer> Known = std::make_shared<Offer>();
        // Gives the mapping a chance to supply an existing object for an id that has no element in
        // the list; null makes it create one. The id comes as JSON text, so the quotes belong to
        // the comparison, and what is returned must really be an Offer because it goes into that
        // list.
        std::shared_ptr<void> LoadElement(const TableDescriptor&, const std::string& id) override {
            return id == "\"known\"" ? Known : nullptr;
        }
        void OnElementUpdated(const TableDescriptor&, void* element) override {
            lines.push_back("updated " + static_cast<Offer*>(element)->Heard);
        }
        void OnElementAdded(const TableDescriptor&, void* element) override {
            lines.push_back("added " + static_cast<Offer*>(element)->Identifier);
        }
    } loads;
    const auto offers = std::make_shared<Offers>();
    const GameData::PlainObject config(offers);
    const ConfigDescriptor described{ObjectView(config)};
    ConfigMappingOperation operation(config, described, serializer, &loads);
    operation.UpdateConfig(Json::ParseToken(R"({"shop": {"offers": [{"id": "a"}, {"id": "known"}]}})"));
    EXPECT_EQ(offers->All.Configs.at(1), loads.Known);
    // Heard holds the identifier as it was during the callback, so "updated shop/a" proves the
    // name was set before OnUpdated ran. Each element is reported as updated before it is reported
    // as added.
    EXPECT_THAT(loads.lines, ElementsAre("updated shop/a ", "added shop/a", "updated shop/known ", "added shop/known"));
}

TEST_F(TableMappingTest, AMappingMayOnlyUpdate) {
    GiveLevels(2);
    TableMappingOperation operation(*descriptor.GetDocument("game")->GetTable("levels"), root, serializer);
    const auto rows = Json::ParseToken(R"([{"level_id": 3}, {"level_id": 2, "hint": "x"}])");
    // With adding off, the row for level 3 is passed over, and the two levels keep their order.
    EXPECT_TRUE(operation.UpdateConfig(rows, {.Remove = false, .Add = false}));
    EXPECT_EQ(LevelNumbers(), "1 2 ");
    EXPECT_EQ(root.Levels[1].Hint, "x");
    // Now level 3 is added. Reordering follows the rows, 3 then 2, and level 1, which has no row
    // but may not be removed, goes to the end.
    operation.UpdateConfig(rows, {.Remove = false, .Reorder = true});
    EXPECT_EQ(LevelNumbers(), "3 2 1 ");
}

TEST_F(TableMappingTest, ObjectsInACellKeepWhatItDoesNotName) {
    Bag bag{.Prices = {{1, 2}, {3, 4}, {5, 6}}};
    const ObjectView view(&bag, TabularData::Detail::ClassOf<Bag>());
    const RowDescriptor row(view, false);
    // Objects inside a cell are matched by position, and only the fields they name are set: {1, 2}
    // with gems 9 becomes {1, 9}, and {3, 4} with coins 7 becomes {7, 4}. The third price has no
    // counterpart and goes.
    RowMapping(row, serializer)
        .UpdateConfig(Json::ParseToken(R"({"prices": [{"_gems": 9}, {"_coins": 7}]})"), view, true, {});
    ASSERT_EQ(bag.Prices.size(), 2u);
    EXPECT_EQ(bag.Prices[0].Coins, 1);
    EXPECT_EQ(bag.Prices[0].Gems, 9);
    EXPECT_EQ(bag.Prices[1].Coins, 7);
    EXPECT_EQ(bag.Prices[1].Gems, 4);
}

TEST_F(TableMappingTest, AMissingObjectIsMadeByItsFirstRow) {
    // Its class has no name among the plain ones.
    const auto bag = std::make_shared<Bag>();
    const GameData::PlainObject plain(bag);
    const ConfigDescriptor described{ObjectView(plain)};
    ConfigMappingOperation operation(plain, described, serializer);
    JsonToken documents = JsonToken::object();
    // Writing must not create the missing object. It still lists the keys, with null values, so
    // that there are rows to fill in; reading such a row with a value creates the object.
    operation.UpdateJson(documents, true);
    EXPECT_FALSE(bag->Rules);
    EXPECT_EQ(documents["bag"]["Rules"].dump(), R"([{"key":"max_lives","value":null},{"key":"title","value":null}])");
    operation.UpdateConfig(Json::ParseToken(R"({"bag": {"Rules": [{"key": "max_lives", "value": 3}]}})"));
    ASSERT_TRUE(bag->Rules);
    EXPECT_EQ(bag->Rules->Lives, 3);
}

TEST_F(TableMappingTest, AGameSaysWhatIsEqual) {
    struct AnyCase : IRowIdComparer {
        static std::string Small(std::string text) {
            // Setting bit 32 turns an ASCII capital into its small letter: 'S' is 83 and becomes
            // 115, which is 's'.
            std::ranges::transform(text, text.begin(), [](char c) { return static_cast<char>(c | 32); });
            return text;
        }
        bool CanCompare(const RowDescriptor& row) const override { return *row.Id()->Type == typeid(std::string); }
        bool Equals(const std::string& a, const std::string& b) const override { return Small(a) == Small(b); }
        // Has to hash the same folded text that Equals compares. Otherwise "Sword" and "sword"
        // could be equal and yet fall into different buckets, and the lookup would miss.
        size_t GetHashCode(const std::string& id) const override { return std::hash<std::string>()(Small(id)); }
    } anyCase;
    struct Tens : IColumnJsonComparer {
        bool CanCompare(const ColumnDescriptor& column) const override { return column.Name == "price"; }
        bool Equals(const JsonToken& a, const JsonToken& b) const override {
            // Compares whole tens: 11 and 12 both give 1 and count as equal, so the load changes
            // nothing, while 31 gives 3 and is written.
            return a.get<int>() / 10 == b.get<int>() / 10;
        }
    } tens;
    const ComparerProvider comparers({&tens}, {&anyCase});
    Map(R"({"shop": {"Items": [{"id": "Sword", "price": 11}]}})");
    ConfigMappingOperation operation(root, descriptor, serializer);
    // The operation holds a pointer, so the provider has to live as long as the operation uses it.
    operation.Comparers = &comparers;
    EXPECT_FALSE(operation.UpdateConfig(Json::ParseToken(R"({"shop": {"Items": [{"id": "Sword", "price": 12}]}})")));
    EXPECT_EQ(root.Items.Configs[0]->Price, 11) << "it stays, then";
    EXPECT_TRUE(operation.UpdateConfig(Json::ParseToken(R"({"shop": {"Items": [{"id": "sword", "price": 31}]}})")));
    ASSERT_EQ(root.Items.Count(), 1u);
    EXPECT_EQ(root.Items.Configs[0]->Price, 31);
}

TEST_F(TableMappingTest, ServicesTakePartInReadingTheMarks) {
    struct Loaders : IRowFilter, IRowDescriptorLoader, IColumnDescriptorLoader, IMemberLoader, IMemberFilter {
        // Skipping a row type leaves its class out of the custom rules below. Although "_title" is
        // filtered by name, the settings therefore keep their "title" column.
        bool SkipRow(const std::type_info& type, bool) const override { return type == typeid(Settings); }
        bool SkipMember(const std::type_info&, const Member& member) const override { return member.Name == "_title"; }
        std::optional<RowDescriptor> Load(const ObjectView& sample, bool greedy) const override {
            if (sample.Type != typeid(Reward))
                return std::nullopt;
            // Replaces the whole row of a reward with one id column that reads "_name" under the
            // header "who"; the amount is no column any more. Returning nullopt for other types
            // leaves them to the usual reading.
            return RowDescriptor(sample.Type, {{.Name = "who", .Path = {"_name"}, .Mapping = ColumnMappingType::Id}},
                                 greedy);
        }
        std::optional<std::vector<ColumnDescriptor>> Load(const std::type_info&, const Member& member) const override {
            if (member.Name != "words")
                return std::nullopt;
            return std::vector<ColumnDescriptor>{
                {.Name = "letters", .Path = {"words"}, .Mapping = ColumnMappingType::Field}};
        }
        std::vector<Member> Load(const ObjectView& object) const override {
            static constexpr TableMark kMark{.Section = "extra", .Document = "game"};
            if (object.Type != typeid(Root))
                return {};
            // Turns the unmarked list into the table "extra" without touching the class. The cast
            // is valid because the type was compared just above.
            return {Tabular::TableMember("_unmarked", static_cast<Root*>(object.Address)->Unmarked, kMark)};
        }
    } rules;
    MainLoader loader;
    loader.RowFilters = {&rules};
    loader.RowLoaders = {&rules};
    loader.ColumnLoaders = {&rules};
    loader.MemberLoaders = {&rules};
    loader.MemberFilters = {&rules};
    const ConfigDescriptor described(ObjectView(root), loader);
    EXPECT_TRUE(described.GetDocument("Settings")->Tables[0]->Row.GetColumn("title")) << "its class is left alone";
    ConfigMappingOperation(root, described, serializer, &log)
        .UpdateConfig(Json::ParseToken(R"({"game": {"levels": [{"level_id": 1, "letters": ["a"]}],
            "levels.Rewards": [{"parent_id": 1, "who": "x"}], "extra": [{"who": "y"}]}})"));
    ASSERT_EQ(root.Levels.size(), 1u);
    EXPECT_THAT(root.Levels[0].Words, ElementsAre("a"));
    EXPECT_EQ(root.Levels[0].Rewards.at(0).Name, "x");
    EXPECT_EQ(root.Unmarked.at(0).Name, "y");
    EXPECT_THAT(log.lines, IsEmpty());
    std::vector<PlacedValue> values{{&root.Unmarked[0], typeid(Reward)}};
    EXPECT_EQ(GetAffectedValues(*described.GetDocument("game")->GetTable("extra"), root, values), 1u) << "its list";
}

TEST_F(TableMappingTest, WorksInSlicesAndGivesElementsBackWhenCancelled) {
    std::string rows;
    // The inner parentheses make a std::string first; without them two string literals would be
    // added, which does not compile.
    for (int i = 1; i <= 6; ++i)
        rows += (i > 1 ? "," : "") + ("{\"level_id\":" + std::to_string(i)) + "}";
    const auto documents = Json::ParseToken("{\"game\":{\"levels\":[" + rows + "]}}");
    ConfigMappingOperation operation(root, descriptor, serializer, &log);
    // The first slice runs at once, and each later one waits for RunPosted. Six rows in batches of
    // two pause after rows 2, 4 and 6, hence three frames.
    const auto whole = operation.UpdateConfigAsync(documents, true, 2, {});
    int frames = 0;
    for (; !whole.IsOver(); ++frames)
        MainThread::RunPosted();
    EXPECT_EQ(frames, 3) << "the last full batch has its pause, too";
    EXPECT_TRUE(whole.Result());
    EXPECT_EQ(LevelNumbers(), "1 2 3 4 5 6 ");

    CancellationSource source;
    const auto cancelled = operation.UpdateConfigAsync(documents, true, 2, source.Token());
    // While a mapping is under way its elements are out of the list, so nobody may rely on the
    // list between slices. After the cancel the next RunPosted puts them back.
    EXPECT_TRUE(root.Levels.empty());
    source.Cancel();
    MainThread::RunPosted();
    EXPECT_TRUE(cancelled.IsCancelled());
    EXPECT_EQ(LevelNumbers(), "1 2 3 4 5 6 ");
}

TEST_F(TableMappingTest, MembersAreMappedInSlicesToo) {
    Worlds worlds;
    worlds.All = {{.Id = 1}, {.Id = 2}};
    const ConfigDescriptor described{ObjectView(worlds)};
    ConfigMappingOperation operation(worlds, described, serializer, &log);
    const auto documents =
        Json::ParseToken(R"({"game": {"worlds.Rules": [{"parent_id": 1, "key": "title", "value": "a"},
        {"parent_id": 1, "key": "max_lives", "value": 1}, {"parent_id": 2, "key": "title", "value": "b"}]}})");
    // Three rows in batches of two make one pause, so a single RunPosted finishes the work. The
    // first two rows belong to the same world, which must still be told of its update only once.
    const auto mapping = operation.UpdateConfigAsync(documents, true, 2);
    EXPECT_FALSE(mapping.IsOver());
    MainThread::RunPosted();
    EXPECT_TRUE(mapping.Result());
    EXPECT_EQ(worlds.All.at(0).Rules.Title + worlds.All.at(1).Rules.Title, "ab");
    EXPECT_EQ(worlds.All[0].Rules.Updates, 1);
}

TEST_F(TableMappingTest, ALoaderMayNameAnObjectWithTables) {
    struct Chest {
        Bag Inside;
        void VisitFields(FieldVisitor& fields) { fields.Field("inside", Inside); }
    };
    struct Bags : IMemberLoader {
        std::vector<Member> Load(const ObjectView& object) const override {
            static constexpr TableMark kMark{.Document = "chest"};
            if (object.Type != typeid(Chest))
                return {};
            return {Tabular::TableMember("inside", static_cast<Chest*>(object.Address)->Inside, kMark)};
        }
    } bags;
    MainLoader loader;
    loader.MemberLoaders = {&bags};
    const auto chest = std::make_shared<Chest>();
    const GameData::PlainObject plain(chest);
    const ConfigDescriptor described(plain, loader);
    JsonToken documents = JsonToken::object();
    ConfigMappingOperation operation(plain, described, serializer);
    operation.UpdateJson(documents, true);
    // Looks for the row by its key in whatever tables were written, so the test does not depend on
    // how the document and table are named.
    for (auto& [document, tables] : documents.items())
        for (auto& [table, rows] : tables.items())
            for (JsonToken& row : rows)
                if (row["key"] == "max_lives")
                    row["value"] = 3;
    operation.UpdateConfig(documents);
    ASSERT_TRUE(chest->Inside.Rules) << documents.dump();
    EXPECT_EQ(chest->Inside.Rules->Lives, 3);
}

TEST_F(TableMappingTest, ToolsNumberTheRows) {
    struct Numbers : IUuidUpdater {
        bool Update(const std::vector<JsonObjectWithUuid>& rows, const std::vector<std::string>& taken) override {
            // Both a null and an empty "__bsid" count as having none. The row object is a handle
            // to the JSON, so setting the id through a const reference still changes the document.
            for (const auto& row : rows)
                if (!row.Uuid())
                    row.SetUuid("new beside " + std::to_string(taken.size()));
            return true;
        }
    } numbers;
    root.Items.Configs = {std::make_shared<Item>(), std::make_shared<Item>()};
    root.Items.Configs[0]->Id = "a";
    root.Items.Configs[1]->Id = "b";
    JsonToken documents =
        Json::ParseToken(R"({"shop": {"Items": [{"__bsid": null, "id": "a"}, {"__bsid": "", "id": "b"}]}})");
    ConfigMappingOperation operation(root, descriptor, serializer);
    operation.UuidUpdater = &numbers;
    operation.UpdateJson(documents, true);
    EXPECT_EQ(documents["shop"]["Items"].dump(), R"([{"__bsid":"new beside 4","id":"a","price":0},)"
                                                 R"({"__bsid":"new beside 4","id":"b","price":0}])");
}

TEST_F(TableMappingTest, WritesWhatItReadAndSeesNoChangeInIt) {
    // Already has the form that writing gives: every column in order, and nulls for the cost that
    // is missing. Only then can reading and writing both report that nothing changed.
    const std::string source =
        R"({"game":{"levels":[{"__bsid":"u","level_id":2,"words":["b"],"cost_is_null":false,"cost.coins":1,)"
        R"("cost.gems":2,"hint":"h","title":"t"},{"level_id":1,"words":[],"cost_is_null":true,"cost.coins":null,"cost.gems":null,)"
        R"("hint":"","title":""}],"levels.Rewards":[{"parent_id":2,"name":"x","amount":4}]},)"
        R"("Settings":{"Settings":[{"key":"max_lives","value":3},{"key":"title","value":"t"}]},)"
        R"("shop":{"Items":[{"id":"a","price":1}]}})";
    Map(source);
    EXPECT_FALSE(Map(source, false));
    auto written = Json::ParseToken(source);
    const ConfigMappingOperation operation(root, descriptor, serializer);
    EXPECT_FALSE(operation.UpdateJson(written, true)) << written.dump();
    // Takes away level 1, the last in row order and the one without rewards, so the only
    // difference is its row.
    root.Levels.pop_back();
    EXPECT_TRUE(operation.UpdateJson(written, true));
    EXPECT_EQ(written["game"]["levels"].size(), 1u);
}

} // namespace
