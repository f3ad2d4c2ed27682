/*
 * Checks how a tree of configs is registered, updated from records, copied and saved. The fixture
 * builds a small tree by hand and registers it, which lets records find their targets by
 * identifier. LoadFromJson then changes configs in place, or exchanges them when the class
 * differs. Its second argument decides whether all records count or just those newer than the
 * config they meet.
 */
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Warnings.h"

#include "framework/config/objects/BaseGameConfig.h"
#include "framework/config/objects/ConfigNode.h"
#include "framework/config/objects/Register.h"
#include "framework/core/io/FileUtils.h"

#include "engine/assets/FieldJson.h"
#include "engine/assets/Registry.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::GameData;
using testing::ElementsAre;

namespace {

class Item : public BaseConfig {
public:
    int Price = 0;
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("price", Price);
        BaseConfig::VisitFields(fields);
    }
};

// Adds no fields. It differs from Item by its class alone, which is enough to make a record
// replace an object instead of filling it.
class SpecialItem : public Item {};

class Shop : public BaseConfig {
public:
    std::shared_ptr<Item> Starter;
    ListBaseConfig<Item> Items;
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("_starter", Starter);
        fields.Field("_items", Items);
        BaseConfig::VisitFields(fields);
    }
};

class Root : public BaseGameConfig {
public:
    std::shared_ptr<Shop> TheShop;
    std::shared_ptr<Item> Gift;
    // Typed as the base class, so it can hold a config that another field already holds.
    std::shared_ptr<BaseConfig> Anything;
    std::vector<PlainObject> Components() const override { return {}; }
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("_shop", TheShop);
        fields.Field("_gift", Gift);
        fields.Field("_anything", Anything);
        BaseGameConfig::VisitFields(fields);
    }
};

// The default date of 100 is the mark that records are measured against: 101 is newer, 100 and 99
// are not. Only items have a price, and the compile-time check lets the same helper make shops and
// banners.
template <class T>
std::shared_ptr<T> Make(const std::string& identifier, int price = 0, std::int64_t date = 100) {
    auto config = std::make_shared<T>();
    config->Identifier = identifier;
    config->DateModified = date;
    if constexpr (std::derived_from<T, Item>)
        config->Price = price;
    return config;
}

template <class T>
EngineSerializedConfig Record(const std::string& identifier, int price, std::int64_t date) {
    // The config lives only until the end of this statement, so the record must take what it needs
    // in its constructor.
    return EngineSerializedConfig(identifier, Make<T>(identifier, price, date).get());
}

/// Made as a person writes it: the lists know nothing of their elements' identifiers yet.
class ConfigTree : public testing::Test {
protected:
    ConfigTree() {
        auto& registry = Registry::Current();
        RegisterConfigObjects(registry);
        registry.Add<Item>("Item");
        registry.Add<SpecialItem>("SpecialItem");
        registry.Add<Shop>("Shop");
        registry.Add<Root>("Root");
        root.TheShop = Make<Shop>("shop");
        root.TheShop->Starter = Make<Item>("starter", 1);
        root.TheShop->Items.Identifier = "shop/items";
        root.TheShop->Items.Configs = {Make<Item>("a", 2), Make<Item>("b", 3)};
        root.Gift = Make<Item>("gift", 4);
        // Comes last, once the tree is complete, because registration walks the fields and lists
        // as they are now.
        root.RegisterAllConfigs();
    }

    // The order is starter, gift, then the list, so the untouched tree gives 1, 4, 2, 3.
    // AllConfigs() has another order, with the gift at the end.
    std::vector<int> Prices() const {
        std::vector<int> prices{root.TheShop->Starter->Price, root.Gift->Price};
        for (const auto& item : root.TheShop->Items.Configs)
            prices.push_back(item->Price);
        return prices;
    }

    Root root;
};

TEST_F(ConfigTree, KnowsAllThatFieldsAndListsHold) {
    std::vector<std::string> identifiers;
    for (const auto& [identifier, config] : root.AllConfigs())
        identifiers.push_back(identifier);
    EXPECT_THAT(identifiers, ElementsAre("shop", "starter", "a", "b", "gift"));
    root.Anything = root.Gift;
    // The third field holds the gift again and adds no entry: the shop and the gift are still two.
    EXPECT_EQ(root.GetConfigFields().size(), 2u);
}

TEST_F(ConfigTree, LoadingNothingLosesNothing) {
    root.LoadFromJson({}, true);
    EXPECT_THAT(Prices(), ElementsAre(1, 4, 2, 3));
}

TEST_F(ConfigTree, TakesNewerRecordsOrAll) {
    // All configs in the tree have the date 100. Of these three only the record of a, with 101, is
    // newer; that of b has the same date and that of gift is older.
    const std::vector records{Record<Item>("a", 20, 101), Record<Item>("b", 30, 100), Record<Item>("gift", 40, 99)};
    const auto gift = root.Gift;
    root.LoadFromJson(records, false);
    EXPECT_THAT(Prices(), ElementsAre(1, 4, 20, 3));
    root.LoadFromJson(records, true);
    EXPECT_THAT(Prices(), ElementsAre(1, 40, 20, 30));
    // The same object as before: a record of the same class fills the existing config, so pointers
    // held elsewhere stay valid.
    EXPECT_EQ(root.Gift, gift);
}

TEST_F(ConfigTree, AListFollowsItsRecord) {
    Shop shop;
    shop.Identifier = "shop";
    shop.Items.Identifier = "shop/items";
    shop.Items.Configs = {Make<Item>("c"), Make<Item>("a"), Make<Item>("unknown")};
    const EngineSerializedConfig record("shop", &shop);
    // The list is written as the identifiers of its elements and not as references to object
    // instances.
    EXPECT_EQ(record.Data.find("instanceID"), std::string::npos) << record.Data;
    root.LoadFromJson({record, Record<Item>("c", 9, 1)}, true);
    // The list is now c, a: c is created from its own record with price 9, a keeps its 2, b is
    // dropped, and the unknown name is left out. The starter stays at 1, although the record's
    // shop has none.
    EXPECT_THAT(Prices(), ElementsAre(1, 4, 9, 2));
    EXPECT_THAT(root.TheShop->Items.ElementsIdentifiers(), ElementsAre("c", "a"));
}

/// Shops in a list, each with a list of its own. No list has an identifier, as people write them.
class Mall : public BaseGameConfig {
public:
    ListBaseConfig<Shop> Shops;
    std::vector<PlainObject> Components() const override { return {}; }
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("_shops", Shops);
        BaseGameConfig::VisitFields(fields);
    }
    // Gives the tree as one line to compare, such as "one: a1 b2; two: c3; ". An empty list shows
    // as "one:; ", and the space at the end belongs to the format.
    std::string Show() const {
        std::string text;
        for (const auto& shop : Shops.Configs) {
            text += shop->Identifier + ":";
            for (const auto& item : shop->Items.Configs)
                text += " " + item->Identifier + std::to_string(item->Price);
            text += "; ";
        }
        return text;
    }
};

// The items made here have price 0 and serve only to name the list's elements. Their prices do not
// travel with the shop, so b still shows 2 after such a record.
EngineSerializedConfig RecordOfShop(const std::string& identifier, const std::vector<std::string>& items) {
    const auto shop = Make<Shop>(identifier);
    for (const std::string& item : items)
        shop->Items.Configs.push_back(Make<Item>(item));
    return EngineSerializedConfig(identifier, shop.get());
}

TEST_F(ConfigTree, ListsHoldWhatRecordsBring) {
    struct Case {
        const char* What;
        std::vector<EngineSerializedConfig> Records;
        /// Before, it is "one: a1 b2; two: c3; ".
        const char* Expected;
    };
    // In the case of a list, shop one goes from a, b to b, d: a is dropped, b keeps its price, and
    // d is created from its own record with 7. A name without a config or record, like e, is
    // skipped.
    const Case cases[] = {
        {"no record", {}, "one: a1 b2; two: c3; "},
        {"of an element", {Record<Item>("a", 7, 1)}, "one: a7 b2; two: c3; "},
        {"of another class", {Record<SpecialItem>("b", 7, 1)}, "one: a1 b7; two: c3; "},
        {"a list", {RecordOfShop("one", {"b", "d"}), Record<Item>("d", 7, 1)}, "one: b2 d7; two: c3; "},
        {"an empty list", {RecordOfShop("one", {})}, "one:; two: c3; "},
        {"a list that names an unknown one", {RecordOfShop("two", {"c", "e"})}, "one: a1 b2; two: c3; "},
        {"of nobody's shop", {RecordOfShop("three", {"a"})}, "one: a1 b2; two: c3; "},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.What);
        Mall mall;
        mall.MigrationsConfig = Make<GameDataUserMigration::MigrationsListConfig>("migrations");
        mall.Shops.Configs = {Make<Shop>("one"), Make<Shop>("two")};
        mall.Shops.Configs[0]->Items.Configs = {Make<Item>("a", 1), Make<Item>("b", 2)};
        mall.Shops.Configs[1]->Items.Configs = {Make<Item>("c", 3)};
        mall.RegisterAllConfigs();
        // Each case has a fresh mall and loads the same records twice. The second load must
        // neither add elements again nor lose any.
        for (int load : {1, 2}) {
            mall.LoadFromJson(each.Records, true);
            EXPECT_EQ(mall.Show(), each.Expected) << load;
        }
    }
    Mall waiting; // its elements only come as records
    // The list has names but no objects yet. Both the shop and its item are created from records,
    // even with false, as there is no older config to compare dates with.
    ReadFieldJson(waiting, R"({"_shops": {"_elementsIdentifiers": ["three"]}})");
    waiting.LoadFromJson({RecordOfShop("three", {"d"}), Record<Item>("d", 7, 1)}, false);
    EXPECT_EQ(waiting.Show(), "three: d7; ");
}

TEST_F(ConfigTree, NamesTheIdentifierThatTwoConfigsHave) {
    // The clash is seen only when the tree is registered again. It is logged, and nothing is
    // thrown.
    root.Gift->Identifier = "starter";
    const Tests::ExpectedLog error("'starter' already exists");
    root.RegisterAllConfigs();
}

TEST_F(ConfigTree, AConfigOfAnotherClassTakesTheOldOnesPlaces) {
    // An Item can't become a SpecialItem in place, so new objects take over in the fields and in
    // the list. Only b has no record here and keeps its 3.
    root.LoadFromJson({Record<SpecialItem>("starter", 10, 101), Record<SpecialItem>("gift", 11, 101),
                       Record<SpecialItem>("a", 12, 101)},
                      false);
    EXPECT_THAT(Prices(), ElementsAre(10, 11, 12, 3));
    // The lookup by identifier must give the new object too, not the one it replaced.
    EXPECT_EQ(root.FindConfig("starter"), root.TheShop->Starter);
    EXPECT_TRUE(As<SpecialItem>(root.Gift.get()));
}

TEST_F(ConfigTree, AnUnreadableRecordChangesNothing) {
    auto damaged = Record<Item>("gift", 40, 101);
    // The identifier is readable, but the price is no number. The gift must come out with its old
    // identifier, so nothing of a half-read record may remain.
    damaged.Data = R"({"_identifier": "else", "price": "much"})";
    auto foreign = Record<Item>("a", 40, 101);
    foreign = EngineSerializedConfig();
    foreign.Identifier = "a";
    foreign.DateModified = "200";
    auto nameless = Record<Item>("", 40, 101);
    // The third message has two spaces in a row because the identifier between them is empty.
    const Tests::ExpectedLog gift("The config gift stays"), a("The config a stays"), none("The config  stays"),
        reason("Exception");
    // With true no date can hold the records back, so it is their content alone that keeps the
    // configs as they were.
    root.LoadFromJson({damaged, foreign, nameless}, true);
    EXPECT_THAT(Prices(), ElementsAre(1, 4, 2, 3));
    EXPECT_EQ(root.Gift->Identifier, "gift");
}

TEST_F(ConfigTree, ARecordThatNamesAnotherIdentifierChangesItsOwnConfig) {
    const auto gift = root.Gift;
    auto record = Record<Item>("else", 40, 101);
    // The record now says gift outside and else in its data. The outer identifier picks the
    // config, and the config keeps its own name while it takes the price of 40.
    record.Identifier = "gift";
    root.LoadFromJson({record}, false);
    EXPECT_EQ(root.Gift, gift);
    EXPECT_EQ(gift->Identifier + std::to_string(gift->Price), "gift40");
    root.Gift = Make<Item>("later"); // not registered yet
    // Even a load without records registers the tree again, which is how a config put into a field
    // afterwards becomes known.
    root.LoadFromJson({}, false);
    EXPECT_EQ(root.FindConfig("later"), root.Gift);
}

TEST_F(ConfigTree, HoldsNodesThatWriteThemselves) {
    // A node on SimpleConfigNode instead of BaseConfig. It is found, filled in place and named for
    // its document like the others.
    struct Banner : SimpleConfigNode {
        std::string Text;
        void VisitFields(FieldVisitor& fields) override {
            fields.Field("text", Text);
            SimpleConfigNode::VisitFields(fields);
        }
    };
    struct BannerRoot : Root {
        std::shared_ptr<Banner> Top;
        void VisitFields(FieldVisitor& fields) override {
            fields.Field("_top", Top);
            Root::VisitFields(fields);
        }
    };
    Registry::Current().Add<Banner>("Banner");
    const auto old = Make<Banner>("banners/top"), updated = Make<Banner>("banners/top", 0, 101);
    updated->Text = "new";
    BannerRoot tree;
    tree.Top = old;
    tree.RegisterAllConfigs();
    tree.LoadFromJson({EngineSerializedConfig("banners/top", updated.get())}, false);
    EXPECT_EQ(tree.Top, old);
    EXPECT_EQ(old->Text, "new");
    // The slash in the identifier becomes an underscore in the document's name, while the name
    // shown in lists keeps it.
    EXPECT_EQ(old->StructuredDocumentName(), "structured-banners_top");
    EXPECT_EQ(old->ListNiceName(), "banners/top");
    EXPECT_TRUE(ListBaseConfig<Banner>().GetInnerType() == typeid(Banner));
}

TEST_F(ConfigTree, CopiesShareNothing) {
    // Keeps the old shop alive, so that it can be compared after the tree has moved on to its
    // copies.
    const auto shop = root.TheShop;
    root.InstantiateAndRegisterAllConfigs();
    root.TheShop->Starter->Price = root.TheShop->Items.Configs[0]->Price = 77;
    EXPECT_EQ(shop->Starter->Price, 1);
    EXPECT_EQ(shop->Items.Configs[0]->Price, 2);
    // Registration follows the copies: the lookup gives the new a, not the one that the old shop
    // holds.
    EXPECT_EQ(root.FindConfig("a"), root.TheShop->Items.Configs[0]);
}

TEST_F(ConfigTree, SavesAFileForEachConfigInsideTheFolder) {
    const Tests::TemporaryFolder folder;
    const std::string path = folder.Path();
    // The slash makes a subfolder and the dot stays part of the name, giving gifts/day.one.json.
    // In the expected text, the date 100 is 100 seconds after the start of 1970, so 00:01:40.
    root.Gift->Identifier = "gifts/day.one";
    root.RegisterAllConfigs();
    root.SaveJson(path + "/configs");
    EXPECT_EQ(FileUtils::ReadAllText(path + "/configs/gifts/day.one.json"),
              R"({"Identifier":"gifts/day.one","DateModified":"100","HumanReadableDateModified":"01-01-70 00:01:40",)"
              R"("Data":"{\"price\":4,\"_dateModified\":100,\"_identifier\":\"gifts/day.one\"}","_dataFormat":0,)"
              R"("_fullyQualifiedTypeName":"Item"})");
    // Three ways out of the folder: straight up, down one and up two, and an absolute path.
    for (const char* outside : {"../gift", "a/../../gift", "/tmp/gift"}) {
        root.Gift->Identifier = outside;
        root.RegisterAllConfigs();
        EXPECT_THROW(root.SaveJson(path + "/other"), InvalidOperationException) << outside;
    }
    // The shop and the items come before the gift and have harmless names, yet not even the folder
    // exists. All paths are checked before the first write.
    EXPECT_FALSE(FileUtils::ExistsDirectory(path + "/other"));
}

TEST_F(ConfigTree, ListsTakeOnlyTheirClassAndKnowTheirElements) {
    ListBaseConfig<Item> list;
    // The null and the nameless item are passed over when identifiers are collected. Cloning drops
    // only the null, so 4 entries become 3.
    list.Configs = {Make<Item>("a"), nullptr, Make<Item>(""), Make<Item>("c")};
    list.UpdateElementsIdentifiers();
    EXPECT_THAT(list.ElementsIdentifiers(), ElementsAre("a", "c"));
    list.CloneItems();
    EXPECT_EQ(list.Count(), 3u);
    {
        const Tests::ExpectedLog error("because of incorrect type");
        list.Add(Make<Shop>("shop"));
        // A null is refused like an object of the wrong class: each is logged once, and the list
        // stays as it is.
        list.Replace(0, nullptr);
        EXPECT_EQ(error.Count(), 2);
    }
    // With 3 elements the last index is 2. A bad index throws, whereas a bad element is only
    // logged.
    EXPECT_THROW(list.Replace(3, Make<Item>("d")), ArgumentException);
    // Elements are compared by object and not by identifier, so another item named a removes
    // nothing. The next call passes the element itself.
    list.Remove(Make<Item>("a"));
    EXPECT_EQ(list.Count(), 3u);
    list.Remove(list.At(0));
    EXPECT_EQ(list.Count(), 2u);
    list.Clear();
    // The identifiers are a separate list that changes with UpdateElementsIdentifiers() and not
    // with Remove() or Clear(). They can name elements that the list no longer holds.
    EXPECT_THAT(list.ElementsIdentifiers(), ElementsAre("a", "c"));
}

} // namespace
