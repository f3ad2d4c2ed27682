/*
 * Loads plain objects from a catalog and configs built in memory, with no login before it. The
 * fixture's Add methods fill both lists, and Load() gives them to the config service before the
 * data loader reads them into a GameConfig. Records are found by identifier and tables by document
 * and section. A config counts only if its metadata agrees with the catalog.
 */
#include "tests/support/Warnings.h"

#include "framework/config/gamedata/Standalone.h"
#include "framework/config/objects/Tabular.h"
#include "framework/dependency/DependencyContainer.h"

#include "BR/Rpc/Config/config.pb.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::GameData;
using TabularData::Tabular;

namespace {

struct Prize {
    int Coins = 0;
    void VisitFields(FieldVisitor& fields) { fields.Field("coins", Coins); }
};

struct Day {
    int Number = 0;
    std::string Title;
    void VisitFields(FieldVisitor& fields) {
        Tabular::Id(fields, "day", Number);
        Tabular::Column(fields, "title", Title);
    }
};

// Takes its parts from two sources: the prizes are records named by identifier, the days are rows
// of the calendar document.
struct Calendar {
    ListSharedConfig<Prize> Prizes;
    std::vector<Day> Days;
    void VisitFields(FieldVisitor& fields) {
        fields.Field("prizes", Prizes);
        Tabular::Table(fields, "days", Days, {.Section = "days", .Document = "calendar", .Greedy = true});
    }
};

class Standalone : public testing::Test {
protected:
    Standalone() {
        // These names are the ones that the records give as their "type".
        PlainClasses::Add<Prize>("Prize");
        PlainClasses::Add<Calendar>("Calendar");
        container.Install<Json::JsonInstaller>();
        container.Install<GameDataStandaloneInstaller>();
        // Only Calendar is bound as a node. A Prize can be reached through the calendar's list,
        // but it is no component of the configuration.
        BindConfigNode<Calendar>(container);
    }

    void Add(const std::string& name, const std::string& data) {
        // This reference hides the member of the same name and is valid only until configs grows
        // again. The catalog gets a copy of the metadata, so a later change in configs does not
        // reach it.
        Config::rpc::Config& config = configs.emplace_back();
        config.mutable_metadata()->set_name(name);
        config.set_data(data);
        *catalog.add_config_metadatas() = config.metadata();
    }
    void AddRecord(const std::string& identifier, const std::string& data) {
        // The prefix makes the document a record. A table's document, such as "calendar", goes by
        // its bare name.
        Add("structured-" + identifier,
            SerializedConfig(identifier, data, DataFormatEnum::Binary, "SharedNode", 1).ToJson());
    }
    bool Load() {
        // The service must have the configs before the loader asks for them. Here config is the
        // member, which is reused by repeated loads.
        container.Resolve<StandaloneConfigService>()->Load(catalog, configs);
        return container.Resolve<DataLoader>(GameDataStandaloneInstaller::Tag)->Load(config);
    }

    Dependency::DependencyContainer container;
    Config::rpc::ConfigCatalog catalog;
    std::vector<Config::rpc::Config> configs;
    GameConfig config;
};

TEST_F(Standalone, FillsPlainObjectsFromRecordsAndTables) {
    AddRecord("prize", R"({"type":"Prize","value":{"coins":5}})");
    AddRecord("calendar", R"({"type":"Calendar","value":{"prizes":{"_identifiers":["prize"]}}})");
    Add("calendar", R"({"days":[{"day":1,"title":"one"},{"day":2,"title":"two"}]})");
    ASSERT_TRUE(Load());
    // Loading again into the same configuration must work and must not double the rows or the
    // prizes.
    ASSERT_TRUE(Load());
    const auto& calendar = config.GetComponent<Calendar>();
    EXPECT_EQ(calendar.Prizes.Configs.at(0)->Coins, 5);
    EXPECT_EQ(calendar.Days.at(1).Title, "two");
    EXPECT_FALSE(config.HasComponent(typeid(Prize)));

    // Index 2 is the table, after the two records. Its version now differs from the catalog's
    // copy, so the table is left out: Days becomes empty, yet the load succeeds.
    configs[2].mutable_metadata()->set_version("2"); // not the one in the catalog
    ASSERT_TRUE(Load());
    EXPECT_TRUE(config.GetComponent<Calendar>().Days.empty());
}

TEST_F(Standalone, ReportsAListThatNamesAnUnknownRecord) {
    // The prize itself is never added. Unlike a table that is left out, an unknown name in this
    // list makes the load fail.
    AddRecord("calendar", R"({"type":"Calendar","value":{"prizes":{"_identifiers":["prize"]}}})");
    const Tests::ExpectedLog error("There is no record prize");
    EXPECT_FALSE(Load());
}

} // namespace
