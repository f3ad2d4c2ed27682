// What becomes of a value, a member and an element in each state that a table can have.

#include "framework/backend/messages/SerializedStoredMessage.h"
#include "framework/config/tabular/ConfigMappingOperation.h"
#include "framework/config/tabular/GlobalsMappingOperation.h"
#include "framework/core/json/setup/FixedTypeJsonConverter.h"

#include "BR/Rpc/Config/config.pb.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace Brindle;
using namespace Brindle::TabularData;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Hands one Mode to every table that asks and gathers reports in the order they come. OnError adds
// its whole message, OnException only the column's name, so an expected list can hold either "json
// tabular data row 1 is not an object" or just "parent_id".
struct Errors : ITableMappingDelegate {
    TableUpdateMode Mode = TableUpdateMode::Apply;
    std::vector<std::string> Lines;
    TableUpdateMode GetTableUpdateMode(const TableDescriptor&) override { return Mode; }
    void OnError(const TableDescriptor&, const std::string& message) override { Lines.push_back(message); }
    void OnException(const TableDescriptor&, const JsonToken&, const std::string&, const ColumnDescriptor& column,
                     const std::exception_ptr&) override {
        Lines.push_back(column.Name);
    }
};

// --- Cells ---

struct Goods {
    virtual ~Goods() = default;
    // Being pure, this keeps a bare Goods from being made. A missing one can be filled only where
    // a converter says which class to make, as the cell test does with FixedTypeJsonConverter; the
    // tests of expanded objects go without it to get the failure.
    virtual void VisitFields(FieldVisitor& fields) = 0;
};

struct Price : Goods {
    int Coins = 0;
    // Not zero, so a new Price (0 coins, 2 gems) can be told from one whose fields were merely
    // cleared.
    int Gems = 2;
    std::vector<std::string> Tags;
    /// Not saved: worked out.
    int Total = 2;

    Price() = default;
    Price(int coins, int gems) : Coins(coins), Gems(gems), Total(coins + gems) {}
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("coins", Coins);
        fields.Field("gems", Gems);
        fields.Field("tags", Tags);
    }
    // Total isn't a visited field, so it is right only if this runs after the others are read,
    // even when a cell names just some of them: gems 9 read over 5 coins and 1 gem must take Total
    // from 6 to 14.
    void AfterRead() { Total = Coins + Gems; }
};

/// Begins with values that are not those of new ones.
template <bool IsMarked>
struct Shelf {
    // Each start value differs both from a new value of its type and from what the readable cases
    // put in. A cell that was reset, kept or read thus shows a different result: 0, 5 or 7 for
    // this one.
    int Number = 5;
    std::string Text = "old";
    std::optional<int> Maybe = 5;
    Vector2 Place{3, 4};
    std::vector<int> Numbers{1, 2};
    // One inner list with two prices that differ in coins, so a case can show which old element a
    // new one was read over, and that a shorter list drops the rest.
    std::vector<std::vector<Price>> Rows{{{5, 1}, {6, 1}}};
    Price Object{5, 1};
    std::optional<Price> MaybeObject = Price{5, 1};
    std::shared_ptr<Goods> AnyObject = std::make_shared<Price>(5, 1);
    std::shared_ptr<Price> Pointer = std::make_shared<Price>(5, 1);
    Price Own{5, 1};
    std::optional<int> OwnNumber = 5;

    // Gives a copy, so reading into it changes nothing in the shelf until SetOwn is called with
    // the result. The "own" column therefore tests a read, change and write back, where "object"
    // is reached in place.
    Price GetOwn() const { return Own; }
    void SetOwn(const Price& price) { Own = price; }
    std::optional<int> GetOwnNumber() const { return OwnNumber; }
    void SetOwnNumber(std::optional<int> number) { OwnNumber = number; }

    void VisitFields(FieldVisitor& fields) {
        // The same members are declared either as marked columns or as plain fields, and both
        // kinds must behave alike. Pointer and the two properties stand outside this helper and
        // are marked in both variants.
        const auto field = [&](std::string_view name, auto& value) {
            IsMarked ? Tabular::Column(fields, name, value) : fields.Field(name, value);
        };
        field("number", Number);
        field("text", Text);
        field("maybe", Maybe);
        field("place", Place);
        field("numbers", Numbers);
        field("rows", Rows);
        field("object", Object);
        field("maybeObject", MaybeObject);
        field("anyObject", AnyObject);
        // These are nothing without a mark.
        Tabular::Column(fields, "pointer", Pointer);
        Tabular::Property<&Shelf::GetOwn, &Shelf::SetOwn>(fields, "own", this);
        Tabular::Property<&Shelf::GetOwnNumber, &Shelf::SetOwnNumber>(fields, "ownNumber", this);
    }
};

// One cell text, tried on each of the named columns in turn, each time on a fresh shelf. Expected
// is the column as it is written back, which may differ from the cell: the text "7" becomes the
// number 7, and [7, 8] becomes [7.0,8.0].
struct CellCase {
    std::vector<const char*> Columns;
    const char* Cell;
    /// None where the cell can't be read: then the old value stays, and the error is told.
    const char* Expected;
};

// Five ways to hold a Price, which must treat a cell alike. The names are those of the columns, so
// anyObject is any_object here.
const std::vector<const char*> kObjects = {"object", "maybe_object", "any_object", "pointer", "own"};

// Null gives a new value of the type, not the shelf's start value: number becomes 0, and object
// gets 0 coins and 2 gems. A cell without tags is read over the old object, so {"gems": 9} keeps 5
// coins; one with tags is read into a new object, so coins fall to 0. In rows, the first price is
// matched by its place and keeps its 5 coins too. A failure undoes the whole cell: after {"coins":
// 9, "gems": "much"}, coins are 5 again.
const CellCase kCells[] = {
    {{"number"}, "null", "0"},
    {{"number", "maybe", "own_number"}, "7", "7"},
    {{"number", "maybe", "own_number"}, "\"7\"", "7"},
    {{"number", "maybe", "own_number"}, "\"much\"", nullptr},
    {{"number", "text"}, "{}", nullptr},
    {{"maybe", "own_number", "maybe_object", "any_object", "pointer"}, "null", "null"},
    {{"text"}, "null", "\"\""},
    {{"text"}, "\"new\"", "\"new\""},
    {{"place"}, "null", "[0.0,0.0]"},
    {{"place"}, "[7, 8]", "[7.0,8.0]"},
    {{"numbers"}, "null", "[]"},
    {{"numbers"}, "[3]", "[3]"},
    {{"numbers"}, "[3, \"much\"]", nullptr},
    {{"object", "own"}, "null", R"({"coins":0,"gems":2,"tags":[]})"},
    {kObjects, R"({"gems": 9})", R"({"coins":5,"gems":9,"tags":[]})"},
    {kObjects, R"({"gems": 9, "tags": ["new"]})", R"({"coins":0,"gems":9,"tags":["new"]})"},
    {kObjects, R"({"coins": 9, "gems": "much"})", nullptr},
    {kObjects, R"({"coins": 9, "gems": "much", "tags": ["new"]})", nullptr},
    {kObjects, "7", nullptr},
    {{"rows"}, R"([[{"gems": 9}], []])", R"([[{"coins":5,"gems":9,"tags":[]}],[]])"},
    {{"rows"}, R"([[{"gems": 9}, {"coins": "much"}]])", nullptr},
};

template <class T>
class Cells : public testing::Test {};
using Marked = std::bool_constant<true>;
using Unmarked = std::bool_constant<false>;
using Marks = testing::Types<Marked, Unmarked>;
// Every case runs twice, once for marked and once for unmarked members.
TYPED_TEST_SUITE(Cells, Marks);

TYPED_TEST(Cells, DoWhatTheTableSays) {
    using Row = Shelf<TypeParam::value>;
    const ClassType& type = TabularData::Detail::ClassOf<Row>();
    const RowDescriptor row(ObjectView(type), true);
    Json::JsonSerializer serializer;
    // Lets the serializer make a Price wherever a Goods is wanted. Without it, any_object couldn't
    // be read from the cell with tags, which needs a new object.
    const Json::FixedTypeJsonConverter<Goods, Price> goods;
    serializer.AddConverter(goods);
    const RowMapping mapping(row, serializer);
    // Writes every column of a shelf, so comparing two results also shows whether a column that
    // the cell didn't name has been touched.
    const auto write = [&](const ObjectView& object) {
        JsonToken written = JsonToken::object();
        mapping.UpdateJson(written, object, {});
        return written;
    };
    for (const CellCase& each : kCells)
        for (const char* column : each.Columns) {
            SCOPED_TRACE(std::string(column) + " = " + each.Cell);
            // Made anew for each column, since the cases count on the start values, and a change
            // left by one would alter the next.
            Row shelf;
            const ObjectView object(&shelf, type);
            // Raw addresses, noted before the update, to tell later whether an object was changed
            // in place or exchanged for another. They are only compared, not followed, as the old
            // object may be gone by then.
            const std::vector<const void*> places{shelf.AnyObject.get(), shelf.Pointer.get()};
            // Starts from the untouched shelf and has just the one column replaced. For an
            // unreadable cell nothing is replaced, which is how the old value is required to stay.
            JsonToken expected = write(object);
            if (each.Expected)
                expected[column] = Json::ParseToken(each.Expected);
            int errors = 0;
            const JsonToken cells{{column, Json::ParseToken(each.Cell)}};
            const bool hasChanged = mapping.UpdateConfig(cells, object, false, [&](auto&&...) { ++errors; });
            EXPECT_EQ(write(object), expected);
            // A readable case has to be a real change for this to hold, so a new case must not use
            // a value that the shelf already has, such as 5 for number.
            EXPECT_EQ(hasChanged, each.Expected != nullptr);
            // One unreadable cell is one report, even if several things in it could be at fault.
            EXPECT_EQ(errors, each.Expected ? 0 : 1);
            // Also holds after a failed cell: coins and gems are back at 5 and 1, so Total has to
            // be 6 and not what the half-read object would have given.
            EXPECT_EQ(shelf.Object.Total, shelf.Object.Coins + shelf.Object.Gems);
            EXPECT_EQ(shelf.Own.Total, shelf.Own.Coins + shelf.Own.Gems);
            if (shelf.Pointer) {
                EXPECT_EQ(shelf.Pointer->Total, shelf.Pointer->Coins + shelf.Pointer->Gems);
            }
            // A cell that is neither null nor has tags must leave both pointers at their old
            // objects, so others who share them see the change. This covers failed cells and other
            // columns too, since contains gives false for a number or a list.
            if (!cells[column].contains("tags") && !cells[column].is_null()) {
                EXPECT_THAT(places, ElementsAre(shelf.AnyObject.get(), shelf.Pointer.get())) << "the same objects";
            }

            // Written and read again, it is the same, and nothing has changed.
            EXPECT_FALSE(mapping.UpdateConfig(expected, object, false, {}));
            // A second shelf gets the whole written row, which shows that the row alone carries
            // the state. The first shelf already had these values and couldn't show that.
            Row copy;
            const ObjectView other(&copy, type);
            mapping.UpdateConfig(expected, other, true, {});
            EXPECT_EQ(write(other), expected);
        }
}

// Reading a message by merging appends to its repeated fields, so a second load into the same
// object would give two labels.
TEST(Cell, HoldsAMessageThatDoesNotGrow) {
    using Message = GRPC::ProtobufBinarySerializableMessage<br::rpc::config::ConfigMetadata>;
    struct Letter {
        Message Content;
        void VisitFields(FieldVisitor& fields) { Tabular::Column(fields, "content", Content); }
    };
    const ClassType& type = TabularData::Detail::ClassOf<Letter>();
    Letter letter, read;
    letter.Content.Value->add_labels("game");
    const Json::JsonSerializer serializer;
    const RowDescriptor row(ObjectView(type), false);
    const RowMapping mapping(row, serializer);
    JsonToken cells = JsonToken::object();
    mapping.UpdateJson(cells, {&letter, type}, {});
    // Both loads go into the same object: the first fills it, and the second meets a message that
    // already has its label.
    for (int load : {1, 2}) {
        mapping.UpdateConfig(cells, {&read, type}, true, {});
        ASSERT_TRUE(read.Content.Value);
        EXPECT_EQ(read.Content.Value->labels_size(), 1) << load;
    }
}

// --- Objects that a row holds in columns of their own ---

struct Crate {
    std::optional<Price> Inside;
    // Expanded inside of Cart's Load, which is expanded as well, so its columns depend on two
    // objects that may each be missing.
    void VisitFields(FieldVisitor& fields) { Tabular::Column(fields, "inside", Inside, {.Expand = true}); }
};

// Best is of a class that can't be made without a converter, Deposit of one that can, and Load
// holds another expanded object. An expanded member has a marker column, such as deposit_is_null,
// and one for each field, such as deposit.coins.
struct Cart {
    int Id = 0;
    std::shared_ptr<Goods> Best;
    std::shared_ptr<Price> Deposit;
    std::optional<Crate> Load;
    void VisitFields(FieldVisitor& fields) {
        Tabular::Id(fields, "id", Id);
        Tabular::Column(fields, "load", Load, {.Expand = true});
        Tabular::Column(fields, "best", Best, {.Expand = true});
        Tabular::Column(fields, "deposit", Deposit, {.Expand = true});
    }
};

TEST(ExpandedObjects, ComeAndGoWithTheirMarker) {
    const ClassType& type = TabularData::Detail::ClassOf<Cart>();
    const RowDescriptor row(ObjectView(type), true);
    const Json::JsonSerializer serializer;
    const RowMapping mapping(row, serializer);
    struct Case {
        const char* What;
        bool IsThere;
        const char* Cells;
        const char* Expected;
        int Errors = 0;
    };
    // The marker decides before the fields do: with true, the 7 coins in the same row are ignored.
    // Without a marker nothing is made or taken, and fields are read only into an object that is
    // there. In the fifth case Best fails with one error, yet Deposit is still made with its
    // default of 0 coins, so one failure doesn't stop the other columns.
    const Case cases[] = {
        {"the marker makes it", false, R"({"deposit_is_null": false, "deposit.coins": 7})", "7"},
        {"without one it stays missing", false, R"({"deposit.coins": 7})", "none"},
        {"the marker takes it", true, R"({"deposit_is_null": true, "deposit.coins": 7})", "none"},
        {"without a marker it stays", true, R"({"deposit.coins": 7})", "7"},
        {"its class can't be made", false, R"({"best_is_null": false, "deposit_is_null": false})", "0", 1},
        {"and needn't be", false, R"({"best_is_null": true})", "none"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.What);
        Cart cart;
        if (each.IsThere)
            cart.Deposit = std::make_shared<Price>(5, 1);
        int errors = 0;
        mapping.UpdateConfig(Json::ParseToken(each.Cells), {&cart, type}, true, [&](auto&&...) { ++errors; });
        EXPECT_EQ(cart.Deposit ? std::to_string(cart.Deposit->Coins) : "none", each.Expected);
        EXPECT_EQ(errors, each.Errors);
    }
    Cart cart;
    // A second owner of the same object, kept to compare the pointer later. Best is written with a
    // marker that says it is there, and reading that must reuse the object, since the serializer
    // here has no way to make another.
    const auto best = cart.Best = std::make_shared<Price>(5, 1);
    JsonToken written = JsonToken::object();
    mapping.UpdateJson(written, {&cart, type}, {});
    mapping.UpdateConfig(written, {&cart, type}, true, {});
    EXPECT_EQ(cart.Best, best) << "nobody could make another one";

    // Only the outer marker is turned; the rest of the row is as it was written while Load was
    // missing. Load is thus made, but the row still says that Inside is missing.
    written["load_is_null"] = false;
    mapping.UpdateConfig(written, {&cart, type}, true, {});
    ASSERT_TRUE(cart.Load);
    EXPECT_FALSE(cart.Load->Inside) << "what was inside of nothing was missing, too";
}

// --- Members of an object ---

struct Settings {
    int Lives = 5;
    std::string Title = "old";
    std::string AtUpdate;
    // AtUpdate isn't a column, so it shows that this ran and with which values: after lives has
    // become 7 it is "old7". Run before the members were set, it would hold the old text.
    void OnUpdated() { AtUpdate = Title + std::to_string(Lives); }
    void VisitFields(FieldVisitor& fields) {
        Tabular::Column(fields, "lives", Lives);
        Tabular::Column(fields, "title", Title);
        Tabular::Updated<&Settings::OnUpdated>(fields, this);
    }
};

struct World {
    int Id = 0;
    std::optional<Settings> Rules;
    void VisitFields(FieldVisitor& fields) {
        Tabular::Id(fields, "id", Id);
        // Names no section, as it takes one from the list it is in: its rows are found under
        // "worlds.Rules", with a parent_id for the world.
        Tabular::Table(fields, "_rules", Rules);
    }
};

struct Worlds {
    std::optional<Settings> Rules;
    std::vector<World> All;
    void VisitFields(FieldVisitor& fields) {
        Tabular::Table(fields, "_rules", Rules, {.Section = "rules", .Document = "game"});
        Tabular::Table(fields, "_worlds", All, {.Section = "worlds", .Document = "game"});
    }
};

/// The object has worked out what follows from a change when others hear of it.
struct Listener : Errors {
    void OnElementUpdated(const TableDescriptor&, void* element) override {
        // Keeps what AtUpdate was at the moment of the call, to prove the order of hook and
        // listener. The casts fit only tables whose elements are entries of a Settings object, so
        // this can't be used for tables of another kind.
        Heard = static_cast<Settings*>(static_cast<GlobalEntry*>(element)->Parent)->AtUpdate;
    }
    std::string Heard;
};

TEST(Members, DoWhatTheirRowsSay) {
    using enum TableUpdateMode;
    struct Case {
        const char* What;
        bool IsThere;
        TableUpdateMode Mode;
        const char* Rows;
        const char* Expected;
        bool HasChanged;
        std::vector<std::string> Errors = {};
    };
    // Where the object is missing, a value makes it, and the other members get their defaults:
    // "old7". Even lives 5, equal to the default, counts as a change there, since the object is
    // new. Null or no value makes nothing. With ApplyRemove a member without a row is reset to 0,
    // not to its initial 5, hence "new0", while a row without a value keeps the member as it is.
    // An unknown key is passed over without an error.
    const Case cases[] = {
        {"a value", true, Apply, R"([{"key": "lives", "value": 7}])", "old7", true},
        {"an equal one", true, Apply, R"([{"key": "lives", "value": 5}])", "old5", false},
        {"null", true, Apply, R"([{"key": "title", "value": null}])", "5", true},
        {"no value", true, ApplyRemove, R"([{"key": "title"}, {"key": "lives", "value": 5}])", "old5", false},
        {"no row", true, ApplyRemove, R"([{"key": "title", "value": "new"}])", "new0", true},
        {"an unknown key", true, Apply, R"([{"key": "else", "value": 7}])", "old5", false},
        {"unreadable", true, Apply, R"([{"key": "lives", "value": "many"}])", "old5", false, {"lives"}},
        {"no object, a value", false, Apply, R"([{"key": "lives", "value": 7}])", "old7", true},
        {"no object, its default", false, Apply, R"([{"key": "lives", "value": 5}])", "old5", true},
        {"no object, null", false, Apply, R"([{"key": "lives", "value": null}])", "none", false},
        {"no object, no value", false, Apply, R"([{"key": "lives"}])", "none", false},
    };
    const Json::JsonSerializer serializer;
    for (const Case& each : cases)
        for (const bool isChild : {false, true}) {
            SCOPED_TRACE(std::string(each.What) + (isChild ? " of a child" : ""));
            const auto worlds = std::make_shared<Worlds>();
            worlds->All = {{1, {}}, {2, {}}};
            // Used only before the operation runs. Later checks look the object up again, because
            // a reference into All would dangle if the vector moved its elements.
            std::optional<Settings>& rules = isChild ? worlds->All[1].Rules : worlds->Rules;
            if (each.IsThere)
                rules.emplace();
            const auto show = [&] {
                const auto& now = isChild ? worlds->All.at(1).Rules : worlds->Rules;
                return now ? now->Title + std::to_string(now->Lives) : "none";
            };
            JsonToken rows = Json::ParseToken(each.Rows);
            // A child's rows must say which world they belong to. The id is given as text though
            // World::Id is a number, and has to match the second world all the same.
            for (JsonToken& row : rows)
                if (isChild)
                    row["parent_id"] = "2";
            const GameData::PlainObject config(worlds);
            const ConfigDescriptor descriptor{ObjectView(config)};
            Listener errors;
            errors.Mode = each.Mode;
            ConfigMappingOperation operation(config, descriptor, serializer, &errors);
            // The nested lists build an object of documents, each an object of sections: {"game":
            // {"rules": [...]}}.
            const JsonToken documents{{"game", {{isChild ? "worlds.Rules" : "rules", rows}}}};
            EXPECT_EQ(operation.UpdateConfig(documents), each.HasChanged);
            EXPECT_EQ(show(), each.Expected);
            EXPECT_EQ(errors.Lines, each.Errors);
            // Empty is allowed, as no one is told when nothing was updated. Otherwise the listener
            // must have found the hook's result already in place.
            EXPECT_TRUE(errors.Heard.empty() || errors.Heard == each.Expected) << errors.Heard;
            if (each.HasChanged) {
                EXPECT_EQ((isChild ? worlds->All.at(1).Rules : worlds->Rules)->AtUpdate, each.Expected);
            }

            // The cases that ran with ApplyRemove go back to Apply here, so what was written is
            // read in the same mode for each.
            errors.Mode = Apply;
            JsonToken written = JsonToken::object();
            operation.UpdateJson(written, true);
            EXPECT_FALSE(operation.UpdateConfig(written));
            EXPECT_EQ(show(), each.Expected) << "written and read again";
        }
}

// An empty section with ApplyRemove resets every member of Only. Best can't be made and is
// reported once, but Id still has to go from 5 to 0, so the failure may not end the work on the
// rest.
TEST(Members, ThatNobodyCanMakeEndNoMapping) {
    struct Shop {
        Cart Only;
        void VisitFields(FieldVisitor& fields) {
            Tabular::Table(fields, "_only", Only, {.Section = "cart", .Document = "shop"});
        }
    };
    const auto shop = std::make_shared<Shop>();
    shop->Only.Id = 5;
    const GameData::PlainObject config(shop);
    const ConfigDescriptor descriptor{ObjectView(config)};
    const Json::JsonSerializer serializer;
    Errors errors;
    errors.Mode = TableUpdateMode::ApplyRemove;
    ConfigMappingOperation(config, descriptor, serializer, &errors)
        .UpdateConfig(Json::ParseToken(R"({"shop": {"cart": []}})"));
    EXPECT_EQ(shop->Only.Id, 0);
    EXPECT_THAT(errors.Lines, ElementsAre("best_is_null"));
}

// --- Elements of lists ---

struct Page : Object {
    std::string Id;
    std::string Text = "-";
    void VisitFields(FieldVisitor& fields) {
        Tabular::Id(fields, "id", Id);
        Tabular::Column(fields, "text", Text);
    }
};

struct Folder : Object {
    int Id = 0;
    std::vector<std::shared_ptr<Page>> Pages;
    void VisitFields(FieldVisitor& fields) {
        Tabular::Id(fields, "id", Id);
        Tabular::Table(fields, "_pages", Pages);
    }
};

struct Cabinet {
    std::vector<std::shared_ptr<Folder>> Folders;
    void VisitFields(FieldVisitor& fields) {
        Tabular::Table(fields, "_folders", Folders, {.Section = "folders", .Document = "office"});
    }
    // Puts the lists into one line: a folder is its id and a colon, a page its id and text, and an
    // empty entry "none". Folder 1 with new pages a and b gives "1:a-b- ". The blank follows an
    // empty folder as well, as in "2: ".
    std::string Show() const {
        std::string text;
        for (const auto& folder : Folders) {
            text += folder ? std::to_string(folder->Id) + ":" : "none";
            // An empty folder entry has no pages to walk, so an empty list takes their place.
            for (const auto& page : folder ? folder->Pages : std::vector<std::shared_ptr<Page>>())
                text += page ? page->Id + page->Text : "none";
            text += " ";
        }
        return text;
    }
};

// A null in pages makes an empty entry at that place, to test lists with holes.
std::shared_ptr<Folder> FolderOf(int id, const std::vector<const char*>& pages) {
    const auto folder = std::make_shared<Folder>();
    folder->Id = id;
    for (const char* page : pages) {
        folder->Pages.push_back(page ? std::make_shared<Page>() : nullptr);
        if (page)
            folder->Pages.back()->Id = page;
    }
    return folder;
}

TEST(Elements, DoWhatTheirRowsSay) {
    using enum TableUpdateMode;
    struct Case {
        const char* What;
        TableUpdateMode Mode;
        const char* Rows;
        /// Before, it is "1:a-b- none 2:c-none ".
        const char* Expected;
        std::vector<std::string> Errors = {};
    };
    // With Apply and ApplyRemove, rows find pages by id. Pages take the order of the rows, those
    // without one follow, and empty entries come last, so new page d lands before "none". Under
    // Replace, rows go by place through the pages of all folders: a, b, c, then the empty entry.
    // The fourth row fills that entry if it has content, as with d; an empty row drops it. Rows
    // beyond the end add pages, and entries beyond the last row are removed. Row numbers in
    // messages count from 0.
    const Case cases[] = {
        {"known ids", Apply, R"([{"id": "a", "text": "1"}, {"id": "b"}, {"id": "c", "text": "3"}])",
         "1:a1b- none 2:c3none "},
        {"another order", Apply, R"([{"id": "b", "text": "1"}, {"id": "a"}, {"id": "c"}])", "1:b1a- none 2:c-none "},
        {"no row", Apply, R"([{"id": "b", "text": "1"}])", "1:b1a- none 2:c-none "},
        {"no row, removing", ApplyRemove, R"([{"id": "b", "text": "1"}])", "1:b1 none 2: "},
        {"another parent", Apply, R"([{"id": "a", "parent_id": 2}, {"id": "b"}, {"id": "c"}])",
         "1:b- none 2:a-c-none "},
        {"no parent named", Apply, R"([{"id": "a", "parent_id": null, "text": "1"}, {"id": "b"}, {"id": "c"}])",
         "1:a1b- none 2:c-none "},
        {"a new one", Apply, R"([{"id": "a"}, {"id": "b"}, {"id": "c"}, {"id": "d", "parent_id": "2"}])",
         "1:a-b- none 2:c-d-none "},
        {"a new one and its parent", Apply, R"([{"id": "a"}, {"id": "b"}, {"id": "c"}, {"id": "d", "parent_id": 3}])",
         "1:a-b- none 2:c-none 3:d- "},
        {"a new one without a parent",
         Apply,
         R"([{"id": "a"}, {"id": "b"}, {"id": "c"}, {"id": "d"}])",
         "1:a-b- none 2:c-none ",
         {"json tabular data row 3 with unknown parent ''"}},
        {"an unreadable parent",
         Apply,
         R"([{"id": "a", "parent_id": "x", "text": "1"}, {"id": "b"}, {"id": "c"}])",
         "1:a-b- none 2:c-none ",
         {"parent_id"}},
        {"an empty row", Apply, R"([{"id": "a"}, {"id": "b"}, {"id": "c"}, {"id": null, "text": ""}])",
         "1:a-b- none 2:c-none "},
        {"by place", Replace, R"([{"text": "1"}, {"id": "x"}, {}, {}])", "1:a1x- none 2:c- "},
        {"by place, empty rows", Replace, R"([{"parent_id": null, "id": null}, {"__bsid": "u"}, {"text": null}, {}])",
         "1:a-b- none 2:c- "},
        {"by place, an empty entry", Replace, R"([{}, {}, {}, {"id": "d"}, {"id": "e", "parent_id": 1}])",
         "1:a-b-e- none 2:c-d- "},
        {"by place, no object",
         Replace,
         R"([{}, 5, {}])",
         "1:a-b- none 2:c- ",
         {"json tabular data row 1 is not an object"}},
        {"by place, fewer rows", Replace, R"([{"parent_id": 2}])", "1: none 2:a- "},
    };
    const Json::JsonSerializer serializer;
    for (const Case& each : cases) {
        SCOPED_TRACE(each.What);
        const auto cabinet = std::make_shared<Cabinet>();
        // The empty folder in the middle must stay in each case, as only the section of pages is
        // loaded and not that of the folders.
        cabinet->Folders = {FolderOf(1, {"a", "b"}), nullptr, FolderOf(2, {"c", nullptr})};
        const GameData::PlainObject config(cabinet);
        const ConfigDescriptor descriptor{ObjectView(config)};
        Errors errors;
        errors.Mode = each.Mode;
        ConfigMappingOperation operation(config, descriptor, serializer, &errors);
        operation.UpdateConfig(JsonToken{{"office", {{"folders.Pages", Json::ParseToken(each.Rows)}}}}, true);
        EXPECT_EQ(cabinet->Show(), each.Expected);
        EXPECT_EQ(errors.Lines, each.Errors);

        errors.Mode = Apply;
        JsonToken written = JsonToken::object();
        operation.UpdateJson(written, true);
        // Taken from the cabinet and not from Expected, so this check still means something when
        // the one above has failed.
        const std::string before = cabinet->Show();
        EXPECT_FALSE(operation.UpdateConfig(written)) << "written and read again";
        EXPECT_EQ(cabinet->Show(), before);
    }
}

// A page is known by its parent and id together. With ApplyRemove, a row for "a" of folder 1 must
// not save the "a" of folder 2, and the text of one must not reach the other.
TEST(Elements, OfTwoParentsMayHaveOneId) {
    using enum TableUpdateMode;
    const struct {
        const char* What;
        TableUpdateMode Mode;
        const char* Rows;
        /// Before, it is "1:a-b- 2:a-c- ".
        const char* Expected;
    } cases[] = {
        {"each has its row", Apply,
         R"([{"parent_id": 1, "id": "a", "text": "1"}, {"parent_id": 1, "id": "b"},
             {"parent_id": 2, "id": "a", "text": "2"}, {"parent_id": 2, "id": "c"}])",
         "1:a1b- 2:a2c- "},
        {"in another order", Apply,
         R"([{"parent_id": 2, "id": "c"}, {"parent_id": 2, "id": "a", "text": "2"},
             {"parent_id": 1, "id": "b"}, {"parent_id": 1, "id": "a", "text": "1"}])",
         "1:b-a1 2:c-a2 "},
        {"one has none", Apply, R"([{"parent_id": 1, "id": "a", "text": "1"}])", "1:a1b- 2:a-c- "},
        {"one has none, removing", ApplyRemove, R"([{"parent_id": 1, "id": "a", "text": "1"}])", "1:a1 2: "},
        {"a third one is new", Apply,
         R"([{"parent_id": 1, "id": "a", "text": "1"}, {"parent_id": 2, "id": "a", "text": "2"},
             {"parent_id": 3, "id": "a", "text": "3"}])",
         "1:a1b- 2:a2c- 3:a3 "},
    };
    const Json::JsonSerializer serializer;
    for (const auto& each : cases) {
        SCOPED_TRACE(each.What);
        const auto cabinet = std::make_shared<Cabinet>();
        cabinet->Folders = {FolderOf(1, {"a", "b"}), FolderOf(2, {"a", "c"})};
        const GameData::PlainObject config(cabinet);
        const ConfigDescriptor descriptor{ObjectView(config)};
        Errors errors;
        errors.Mode = each.Mode;
        ConfigMappingOperation operation(config, descriptor, serializer, &errors);
        // The second load must find what the first one made. In the last case, page "a" of the new
        // folder 3 would otherwise be added twice.
        for (int load = 0; load < 2; ++load) {
            operation.UpdateConfig(JsonToken{{"office", {{"folders.Pages", Json::ParseToken(each.Rows)}}}}, true);
            EXPECT_EQ(cabinet->Show(), each.Expected);
        }
        EXPECT_THAT(errors.Lines, IsEmpty());
    }
}

TEST(Elements, OfOneIdAreWrittenIntoTheRowsOfTheirOwnParents) {
    const auto cabinet = std::make_shared<Cabinet>();
    // Folder 1 comes first here, but its row comes second in the document. Matching by id alone,
    // in order, would pair each page with the row of the other.
    cabinet->Folders = {FolderOf(1, {"a"}), FolderOf(2, {"a"})};
    const GameData::PlainObject config(cabinet);
    const ConfigDescriptor descriptor{ObjectView(config)};
    const Json::JsonSerializer serializer;
    // "note" is no column of Page, so writing must leave it in its row. It tells afterwards which
    // of the old rows each parent_id ended up in.
    JsonToken documents = Json::ParseToken(R"({"office": {"folders.Pages": [
        {"parent_id": 2, "id": "a", "note": "two"}, {"parent_id": 1, "id": "a", "note": "one"}]}})");
    ConfigMappingOperation(config, descriptor, serializer).UpdateJson(documents, false);
    const JsonToken& rows = documents["office"]["folders.Pages"];
    ASSERT_EQ(rows.size(), 2u);
    for (const JsonToken& row : rows)
        EXPECT_EQ(row.at("note"), row.at("parent_id") == 1 ? "one" : "two");
}

TEST(Parents, AreTheSameWhenTheGameSaysSo) {
    struct LastDigit : IRowIdComparer {
        // Limited to rows with a number as id, so folders and worlds are compared by last digit,
        // while the text ids of pages are not.
        bool CanCompare(const RowDescriptor& row) const override { return *row.Id()->Type == typeid(int); }
        bool Equals(const std::string& a, const std::string& b) const override { return a.back() == b.back(); }
        // Ids that are equal must have equal hashes, or a lookup would miss them: 13 and 23 both
        // give the hash of '3'. Like Equals, it needs an id that isn't empty.
        size_t GetHashCode(const std::string& id) const override { return static_cast<size_t>(id.back()); }
    } lastDigit;
    const ComparerProvider comparers({}, {&lastDigit});
    const Json::JsonSerializer serializer;

    const auto cabinet = std::make_shared<Cabinet>();
    cabinet->Folders = {FolderOf(1, {"a"}), FolderOf(2, {})};
    const auto worlds = std::make_shared<Worlds>();
    worlds->All = {{1, {}}, {2, {}}};
    const auto map = [&](const GameData::PlainObject& config, const char* documents) {
        const ConfigDescriptor descriptor{ObjectView(config)};
        ConfigMappingOperation operation(config, descriptor, serializer);
        operation.Comparers = &comparers;
        operation.UpdateConfig(Json::ParseToken(documents), true);
    };
    map(GameData::PlainObject(cabinet), R"({"office": {"folders.Pages": [{"parent_id": 11, "id": "a", "text": "1"},
        {"parent_id": 12, "id": "b"}, {"parent_id": 13, "id": "c"}, {"parent_id": 23, "id": "d"}]}})");
    // 11 and 12 find folders 1 and 2, which keep their own ids. 13 finds none and makes a folder,
    // and 23 then has to find that new one instead of making another.
    EXPECT_EQ(cabinet->Show(), "1:a1 2:b- 13:c-d- ");
    map(GameData::PlainObject(worlds),
        R"({"game": {"worlds.Rules": [{"parent_id": 12, "key": "lives", "value": 7}]}})");
    // Parent 12 has to be world 2. A third world here would mean that the rows of members don't
    // use the comparer as those of lists do.
    ASSERT_EQ(worlds->All.size(), 2u);
    ASSERT_TRUE(worlds->All[1].Rules);
    EXPECT_EQ(worlds->All[1].Rules->Lives, 7);
}

} // namespace
