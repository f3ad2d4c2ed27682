/*
 * Checks how config records are written, read and filled. The first tests cover single serialized
 * records and their dates, the next ones nodes whose item lists are copied into a shared config
 * and travel as identifiers, which are joined to their items again after loading. Later tests
 * cover the loader that fills a registry of components from sources, and references that keep a
 * path or an id and look up their target on demand. Tests that need services build a container
 * first and keep it alive to their end, since converters and serializers are found through it.
 */
#include "tests/framework/dependency/TestServices.h"
#include "tests/support/Warnings.h"

#include "framework/config/objects/BaseGameConfig.h"
#include "framework/config/objects/GameConfig.h"
#include "framework/config/objects/References.h"
#include "framework/config/objects/StandaloneSerializer.h"
#include "framework/dependency/Service.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/assets/TextAsset.h"
#include "engine/audio/Sound.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/Texture.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::GameData;
using testing::ElementsAre;

namespace {

struct Prize {
    int Coins = 0;
    void VisitFields(FieldVisitor& fields) { fields.Field("coins", Coins); }
};

// A named list class, so that Calendar holds its prizes as a shared list and not as a plain vector
// of values.
class PrizeList : public ListSharedConfig<Prize> {};

struct Calendar {
    std::string Title;
    PrizeList Days;
    Json::JsonText Note;
    void VisitFields(FieldVisitor& fields) {
        fields.Field("title", Title);
        fields.Field("days", Days);
        fields.Field("note", Note);
    }
};

// Wraps one Prize with an identifier of its own; lists are written by that identifier, not by the
// coins.
class PrizeNode : public SharedConfigNode<Prize> {};

// Holds the day nodes beside the shared Calendar. The nodes are the source, and Calendar's own
// list is filled from them when the node is serialized.
class CalendarNode : public SharedConfigNode<Calendar> {
public:
    // The text must be the field name of a list in Calendar, because the items are put into the
    // shared config under it.
    ListSharedConfigNode<PrizeNode> Days{"days"};
    // A list with no counterpart in Calendar: serializing the node logs an error for it and still
    // goes on.
    ListBaseConfig<PrizeNode> Others;
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("_days", Days);
        fields.Field("_others", Others);
        SharedConfigNode::VisitFields(fields);
    }
};

// Like CalendarNode but with no unmatched list, so it can be serialized without an expected error.
class MonthNode : public SharedConfigNode<Calendar> {
public:
    ListSharedConfigNode<PrizeNode> Days{"days"};
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("_days", Days);
        SharedConfigNode::VisitFields(fields);
    }
};

// Owns both the months and the prizes they refer to, so identifiers in a month's list can be
// resolved against Prizes.
class YearConfig : public BaseGameConfig {
public:
    ListBaseConfig<MonthNode> Months;
    ListBaseConfig<PrizeNode> Prizes;
    std::vector<PlainObject> Components() const override { return {}; }
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("_months", Months);
        fields.Field("_prizes", Prizes);
        BaseGameConfig::VisitFields(fields);
    }
};

// Fails in the middle of a load, which the loader has to turn into a logged error and a false
// result.
class BrokenSource : public IConfigSource {
public:
    void Load(GameConfigBuilder&) override { throw InvalidDataException("no prizes"); }
};

// Adds its prize only if the builder knows the component. Run twice in one load it adds a second
// Prize, and that is refused.
class PrizeSource : public IConfigSource {
public:
    void Load(GameConfigBuilder& builder) override {
        if (builder.HasComponent(typeid(Prize)))
            builder.AddInstance(std::make_shared<Prize>(Prize{7}));
    }
};

} // namespace

TEST(SerializedConfig, LosesReferencesToObjectsOfTheProcess) {
    // Each pair is the data given and the data kept. An object goes when it holds nothing but a
    // numeric instanceID, or the m_FileID and m_PathID pair, and a container emptied by this goes
    // too: "wrap" loses its inner list and then itself. A text "12" or a second key keeps the
    // object, and a list at the root stays as it was.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"a":1,"icon":{"instanceID":123},"list":[{"m_FileID":1,"m_PathID":2},{"x":1}],"wrap":[[{"instanceID":5}]]})",
         R"({"a":1,"list":[{"x":1}]})"},
        {R"({"list":[{"instanceID":1},{"instanceID":2}]})", "{}"},
        {R"({"a":{"instanceID":"12"},"b":{"instanceID":1,"other":2}})",
         R"({"a":{"instanceID":"12"},"b":{"instanceID":1,"other":2}})"},
        {R"([{"instanceID":1},2])", R"([{"instanceID":1},2])"},
    };
    for (const auto& [data, expected] : cases)
        EXPECT_EQ(SerializedConfig("id", data, DataFormatEnum::Json, "Item", 1).Data, expected);
    // Data marked as binary isn't parsed, so even the space between the braces comes back.
    EXPECT_EQ(SerializedConfig("id", "{ }", DataFormatEnum::Binary, "Item", 1).Data, "{ }");
}

TEST(SerializedConfig, ReadsItsDate) {
    // The date is in seconds since 1970: 86'400 is exactly one day, hence the second of January,
    // written day first.
    SerializedConfig a("a", "", DataFormatEnum::Json, "Item", 86'400), b = a;
    b.Identifier = "b";
    EXPECT_EQ(a.ToString(), "Id: a - Type: Item - LastModified: 02-01-70 00:00:00");
    // Both have the same date here, and a tie goes to the second argument.
    EXPECT_EQ(SerializedConfig::GetNewer(a, b).Identifier, "b");
    // A date of 0 isn't kept as 1970; the record gets a far later one instead.
    EXPECT_GT(SerializedConfig("a", "", DataFormatEnum::Json, "Item", 0).DateModifiedLong(), 1'000'000'000);
    // The date is kept as text, so it can hold something that is no number. Reading it then logs
    // an error and gives 0 rather than throwing.
    a.DateModified = "abc";
    const Tests::ExpectedLog error("Failed to parse DateModified = abc for config a");
    EXPECT_EQ(a.DateModifiedLong(), 0);
}

TEST(SerializedConfig, ReadsWhatItWrote) {
    const SerializedConfig config("a", R"({"x":1})", DataFormatEnum::Binary, "Item", 5);
    const auto read = Json::JsonSerializer().DeserializeText<SerializedConfig>(config.ToJson());
    EXPECT_EQ(read.ToJson(), config.ToJson());
    // The format is read from its name, and the fields the text leaves out do no harm.
    EXPECT_EQ(Json::JsonSerializer().DeserializeText<SerializedConfig>(R"({"_dataFormat":"Binary"})").DataFormat(),
              DataFormatEnum::Binary);
}

TEST(SharedConfigs, TravelAsPlainObjectsWithTheirLists) {
    // The text written below names its class "Calendar", just as it is registered here; without a
    // name the weak reading further down couldn't tell which class to make.
    PlainClasses::Add<Prize>("Prize");
    PlainClasses::Add<Calendar>("Calendar");
    const Tests::TestServices services([&](auto& container) {
        container.template Install<Json::JsonInstaller>();
        container.template Bind<IStandaloneSerializerService>().template ToSingle<StandaloneSerializer>();
    });

    CalendarNode node;
    node.Config->Title = "May";
    node.Config->Note.Text = R"({"by":"Ann"})";
    // The null in the middle must be skipped: two identifiers are written, and "second" moves from
    // index 2 to index 1 in the shared list.
    node.Days.Configs = {std::make_shared<PrizeNode>(), nullptr, std::make_shared<PrizeNode>()};
    node.Days.Configs[0]->Identifier = "first";
    node.Days.Configs[2]->Identifier = "second";
    node.Days.Configs[2]->Config->Coins = 5;
    std::string text;
    {
        // The log is expected only inside this block, so the same error later in the test wouldn't
        // be covered by it.
        const Tests::ExpectedLog other("ListBaseConfig _others in CalendarNode is not of type");
        EXPECT_EQ(node.Serialize(text), DataFormatEnum::Binary);
    }
    // The list is written as identifiers alone, without coins, and the note is put in as JSON, not
    // as a quoted text.
    EXPECT_EQ(text, R"({"type":"Calendar","value":{"title":"May","days":{"_identifiers":["first","second"]},)"
                    R"("note":{"by":"Ann"}}})");
    // Serializing has also filled the node's own shared config, with the very items and not only
    // their names.
    EXPECT_EQ(node.Config->Days.Configs[1]->Coins, 5);

    CalendarNode read;
    read.Deserialize(text, DataFormatEnum::Binary);
    EXPECT_EQ(read.Unwrap()->Title, "May");
    EXPECT_EQ(read.Config->Note.Text, node.Config->Note.Text) << "read by the bound converter";
    // A node that has been read once refuses a second Deserialize; replacing its content takes
    // Overwrite.
    EXPECT_THROW(read.Deserialize(text, DataFormatEnum::Binary), InvalidOperationException);
    EXPECT_NO_THROW(read.Overwrite(text, DataFormatEnum::Binary));
    // Both names are refused for different reasons: "title" is a field of Calendar but no list,
    // and "weeks" is no field at all.
    EXPECT_THROW(node.Days.DumpNodeItemsInShared("title", read.Plain()), InvalidOperationException);
    EXPECT_THROW(node.Days.DumpNodeItemsInShared("weeks", read.Plain()), InvalidOperationException);

    // No class is given here, so it comes from the "type" in the text, and the result is a
    // PlainObject.
    const PlainObject weak = Service<IStandaloneSerializerService>().DeserializeWeak(text, DataFormatEnum::Json);
    const auto lists = GetSharedLists(weak);
    ASSERT_EQ(lists.size(), 1u);
    EXPECT_THAT(lists[0]->Identifiers(), ElementsAre("first", "second"));
    // The item's class is checked at run time: a Prize fits the list, a Calendar throws.
    lists[0]->AddWeak(std::make_shared<Prize>());
    EXPECT_THROW(lists[0]->AddWeak(std::make_shared<Calendar>()), InvalidOperationException);
}

TEST(SharedConfigs, FindTheirListsAgainAfterTheirRecords) {
    PlainClasses::Add<Prize>("Prize");
    PlainClasses::Add<Calendar>("Calendar");
    auto& registry = Registry::Current();
    registry.Add<PrizeNode>("PrizeNode");
    registry.Add<MonthNode>("MonthNode");
    const Tests::TestServices services([&](auto& container) {
        container.template Install<Json::JsonInstaller>();
        container.template Bind<IStandaloneSerializerService>().template ToSingle<StandaloneSerializer>();
    });
    const auto prize = [](const std::string& identifier, int coins) {
        const auto node = std::make_shared<PrizeNode>();
        node->Identifier = identifier;
        node->Config->Coins = coins;
        return node;
    };
    // Sets only the node's own list. The shared config's list stays empty until the year is
    // prepared or loaded.
    const auto month = [](const std::string& identifier, const std::vector<std::shared_ptr<PrizeNode>>& days) {
        const auto node = std::make_shared<MonthNode>();
        node->Identifier = identifier;
        node->Days.Configs = days;
        return node;
    };
    // Reads the coins through the shared config, so it shows whether the lists have been joined
    // and not merely what the nodes hold.
    const auto coins = [](const MonthNode& node) {
        std::vector<int> all;
        for (const auto& day : node.Config->Days.Configs)
            all.push_back(day->Coins);
        return all;
    };
    YearConfig year;
    year.Prizes.Configs = {prize("first", 1), prize("second", 2)};
    year.Months.Configs = {month("may", {year.Prizes.Configs[0]})};
    // Copies the nodes' lists into their shared configs; before this call the month's Calendar has
    // no days.
    year.PrepareAllData();
    EXPECT_THAT(coins(*year.Months.Configs[0]), ElementsAre(1));

    // The same identifier as the month in the year but with both prizes, so a successful load is
    // seen as 1, 2 instead of 1.
    const auto may = month("may", year.Prizes.Configs), june = month("june", {year.Prizes.Configs[1]});
    // Both records need a date newer than that of the month already there, or loading would leave
    // it alone.
    may->DateModified = june->DateModified = 100;
    const std::vector records{EngineSerializedConfig("may", may.get()), EngineSerializedConfig("june", june.get())};
    year.LoadFromJson(records, false);
    EXPECT_THAT(coins(*year.Months.Configs[0]), ElementsAre(1, 2));
    EXPECT_EQ(year.Months.Configs[0]->DateModified, 100);

    // The month now has the date 100, like the record. Equal isn't newer, so a second load must
    // not overwrite the title.
    year.Months.Configs[0]->Config->Title = "kept";
    year.LoadFromJson(records, false);
    EXPECT_EQ(year.Months.Configs[0]->Config->Title, "kept") << "the record is no newer";

    YearConfig empty;
    // Only "june" is listed, so the two records yield one node, made during the load.
    empty.Months.SetElementsIdentifiers({"june"});
    // June's list names "second", which can be resolved only because this config holds the same
    // prizes.
    empty.Prizes.Configs = year.Prizes.Configs;
    empty.RegisterAllConfigs();
    empty.LoadFromJson(records, false);
    ASSERT_EQ(empty.Months.Count(), 1u);
    EXPECT_THAT(coins(*empty.Months.Configs[0]), ElementsAre(2)) << "a new node has its list, too";
}

TEST(DataLoader, FillsTheRegistryWithWhatTheProgramAsksFor) {
    // Declared before the services, which keep a pointer to it, so it is destroyed after them.
    DataLoader loader;
    const Tests::TestServices services([&](auto& container) {
        // Makes Prize a component the builder knows; PrizeSource adds nothing without it.
        BindConfigNode<Prize>(container);
        container.template Bind<DataLoader>().ToInstance(&loader);
    });
    FindService<DataLoader>();
    GameConfig config;
    // The component is known but no source has run yet, so asking for it throws instead of giving
    // an empty Prize.
    EXPECT_THROW(config.GetComponent<Prize>(), KeyNotFoundException);
    PrizeSource prizes;
    BrokenSource broken;
    loader.SetupConfigSources({&prizes});
    EXPECT_TRUE(loader.Load(config));
    // Loading again into the same config isn't a duplicate. Only two instances within one load
    // are, as the doubled source shows.
    EXPECT_TRUE(loader.Load(config));
    EXPECT_EQ(config.GetComponent<Prize>().Coins, 7);
    const Tests::ExpectedLog again("has a Prize already"), error("no prizes");
    loader.SetupConfigSources({&prizes, &prizes});
    EXPECT_FALSE(loader.Load(config));
    // The first source has already added its prize when the second one throws.
    loader.SetupConfigSources({&prizes, &broken});
    EXPECT_FALSE(loader.Load(config));
    EXPECT_EQ(loader.Create()->GetComponent<Prize>().Coins, 7) << "as far as it went";
}

TEST(GameConfig, OffersAComponentUnderItsBase) {
    struct ITitled {
        virtual ~ITitled() = default;
        virtual std::string Title() const = 0;
    };
    // Has two bases, and only the one named when it is added serves as its key.
    struct Season : Prize, ITitled {
        std::string Title() const override { return "summer"; }
    };
    GameConfig config;
    config.AddComponentAs<ITitled>(std::make_shared<Season>());
    EXPECT_EQ(config.GetComponent<ITitled>().Title(), "summer");
    EXPECT_THROW(config.GetComponent<Season>(), KeyNotFoundException);
    // A key can be taken once; a second component under the same base throws and doesn't replace
    // the first.
    EXPECT_THROW(config.AddComponentAs<ITitled>(std::make_shared<Season>()), ArgumentException);
    // A null pointer still carries its class, so Prize is registered without a value, and asking
    // for it fails as if it were unknown.
    config.AddComponent(PlainObject(std::shared_ptr<Prize>()));
    EXPECT_THROW(config.GetComponent<Prize>(), KeyNotFoundException) << "the game has never filled it";
}

TEST(EngineObjectReference, TakesThePathBehindTheLastResourcesFolder) {
    std::string path;
    // The path is cut behind the last Resources folder and loses its extension. The dot in "B.x"
    // belongs to a folder and doesn't count.
    EXPECT_TRUE(EngineObjectReferenceUtils::TryStripResourcesPath("A/Resources/B.x/Resources/c.png", path));
    EXPECT_EQ(path, "c");
    EXPECT_FALSE(EngineObjectReferenceUtils::TryStripResourcesPath("A/c.png", path));
}

TEST(EngineObjectReference, FindsItsAssetWhateverChangesThePath) {
    struct Settings : DataAsset {};
    const auto first = std::make_shared<Settings>(), second = std::make_shared<Settings>();
    Resources::Override("first", first);
    DataAssetReference reference("first");
    EXPECT_EQ(reference.Get(), first);
    // The path is a plain member, so the reference has to notice by itself that the asset it found
    // belongs to another path.
    reference.Path = "second";
    EXPECT_FALSE(reference.Get());
    Resources::Override("second", second);
    EXPECT_EQ(reference.Get(), second) << "asked anew until it is there";
    EXPECT_FALSE(TextAssetReference("second").Get()) << "it is no text";
    // Equality goes by the path alone, even between references to different kinds of asset.
    EXPECT_TRUE(TextAssetReference("second") == reference);
    EXPECT_TRUE(DataAssetReference().IsEmpty() && !DataAssetReference().Get());
}

TEST(EngineObjectReference, FindsOnlyItsOwnKindOfAsset) {
    // A single red pixel is enough, since only the class of the asset matters.
    const auto picture = Texture::FromPixels(1, 1, {{255, 0, 0, 255}});
    Resources::Override("picture", picture);
    EXPECT_EQ(Texture2DReference("picture").Get(), picture);
    EXPECT_FALSE(SpriteReference("picture").Get());
    EXPECT_FALSE(AudioClipReference("picture").Get());
    EXPECT_FALSE(GameEngineObjectReference("picture").Get());
}

TEST(EngineObjectReference, IsItsPathInJson) {
    struct Poster {
        DataAssetReference Asset;
        TextAssetReference Text;
        void VisitFields(FieldVisitor& fields) {
            fields.Field("asset", Asset);
            fields.Field("text", Text);
        }
    } poster;
    struct Settings : DataAsset {};
    const auto first = std::make_shared<Settings>(), second = std::make_shared<Settings>();
    Resources::Override("first", first);
    Resources::Override("second", second);
    const Json::JsonSerializer serializer;
    // Fills the same poster each time, so a field the text doesn't name keeps what it had.
    const auto read = [&](const char* json) { serializer.Populate(Json::ParseToken(json), poster); };
    read(R"({"asset": "first", "text": "second"})");
    EXPECT_EQ(poster.Asset.Get(), first);
    // Only the asset is named, and "text" stays "second", as the JSON written next shows.
    read(R"({"asset": "second"})");
    EXPECT_EQ(poster.Asset.Get(), second);
    EXPECT_EQ(Json::WriteToken(serializer.SerializeToToken(poster)), R"({"asset":"second","text":"second"})");
    // A number is no path. It throws before the field is changed, while null is accepted and
    // empties it.
    EXPECT_THROW(read(R"({"asset": 5})"), JsonException);
    EXPECT_EQ(poster.Asset.Get(), second);
    read(R"({"asset": null})");
    EXPECT_FALSE(poster.Asset.Get());
}

namespace {

struct Medal : Utils::IIdentifiedItem {
    explicit Medal(std::string id = "medal") : Id(std::move(id)) {}
    std::string GetId() const override { return Id; }
    std::string Id;
};
// Makes a new Medal at each call, so two equal pointers prove that the reference kept its item and
// didn't load it again.
struct Medals : Object, Utils::IIdentifiedItemProvider<Medal> {
    std::shared_ptr<Medal> Load(const std::string& id) override { return std::make_shared<Medal>(id); }
};
struct Shelf {
    Utils::IdentifiedItemReference<Medal, Utils::IIdentifiedItemProvider<Medal>> First;
    void VisitFields(FieldVisitor& fields) { fields.Field("first", First); }
};

} // namespace

TEST(IdentifiedItemReference, IsATextOrEmptyInJson) {
    Shelf shelf;
    const auto read = [&](const std::string& first) {
        Json::JsonSerializer().Populate(Json::ParseToken("{\"first\": " + first + "}"), shelf);
        return shelf.First.Id();
    };
    // Each value is read over "cup", so an empty id means that the field was cleared and not just
    // left alone.
    for (const char* empty : {"{}", "[]", "null", "\"\""}) {
        EXPECT_EQ(read("\"cup\""), "cup");
        EXPECT_EQ(read(empty), "") << empty;
    }
    // A list or an object is accepted only when it is empty; with content it is refused like a
    // number.
    for (const char* wrong : {"[5]", "5", "true", "{\"id\": \"cup\"}"})
        EXPECT_THROW(read(wrong), JsonException) << wrong;
    const Medal star("star");
    EXPECT_EQ(decltype(shelf.First)(&star).Id(), "star");
    // The cast chooses the constructor that takes an item; without an item the reference is empty.
    EXPECT_TRUE(decltype(shelf.First)(static_cast<const Medal*>(nullptr)).IsEmpty());
}

TEST(IdentifiedItemReference, NeverGivesTheItemOfAnEarlierId) {
    Medals medals;
    const Tests::TestServices services(
        [&](auto& container) { container.template Bind<Utils::IIdentifiedItemProvider<Medal>>().ToInstance(&medals); });
    Shelf shelf, other;
    shelf.First = decltype(shelf.First)(std::string("cup"));
    const auto cup = shelf.First.Get();
    EXPECT_EQ(cup->Id, "cup");
    EXPECT_EQ(shelf.First.Get(), cup);
    other.First = decltype(other.First)(std::string("star"));
    // The copy writes over a reference that already holds its cup. The id is then "star", and the
    // kept item must not outlive the change.
    FieldTypeOf<Shelf>().copy(&shelf, &other, Json::SameReferences()); // as a table does it
    EXPECT_EQ(shelf.First.Get()->Id, "star");
}
