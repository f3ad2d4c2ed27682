/*
 * Asks the config service for its catalog and for documents by name, and checks that the two
 * agree. A document saved over HTTP has to show in the next answer with a new version, while the
 * others keep theirs. Unknown names and callers without a login are refused.
 */
#include "tests/server/ServerTest.h"

#include "BR/Rpc/Config/config_service.pb.h"

namespace Tests {
namespace {

using namespace br::rpc::config;

class ConfigCatalogTest : public ServerTest {
protected:
    Answer<GetConfigsResponse> Get(const std::vector<std::string>& names) {
        GetConfigsRequest request;
        for (const std::string& name : names)
            request.add_requested_configs(name);
        return Call<GetConfigsResponse>(device, "config.ConfigService/GetConfigs", request);
    }

    Device device = NewPlayer(1);
};

TEST_F(ConfigCatalogTest, ListsAndAnswersTheLiveDocuments) {
    const auto catalog = Call<GetCatalogResponse>(device, "config.ConfigService/GetCatalog", GetCatalogRequest());
    const auto& configs = catalog->config_catalog().config_metadatas();
    // An assertion, because the entries are read by index right below.
    ASSERT_GT(configs.size(), 5);
    const std::string first = configs[0].name(), second = configs[1].name();

    // A name that is asked for twice is answered once, in the place where it first stood: second,
    // first, second gives two documents with second at index 0.
    const auto answer = Get({second, first, second});
    ASSERT_EQ(answer->configs_size(), 2);
    EXPECT_EQ(answer->configs(0).metadata().SerializeAsString(), configs[1].SerializeAsString());
    EXPECT_TRUE(nlohmann::json::parse(answer->configs(0).data()).is_object());

    // The first document serves as the control: its version has to stay while that of map_v3
    // changes.
    const auto before = Get({first, "map_v3"});
    const HttpAnswer saved =
        Http("/products/lm/branches/master/files/map_v3/sections/map",
             {{"Authorization", std::string("Bearer ") + TestServer::EditorToken}}, R"({"data": [{"id": "edited"}]})");
    EXPECT_EQ(saved.Status, 204);
    const auto after = Get({first, "map_v3"});
    EXPECT_EQ(after->configs(0).metadata().version(), before->configs(0).metadata().version());
    EXPECT_NE(after->configs(1).metadata().version(), before->configs(1).metadata().version());
    EXPECT_EQ(nlohmann::json::parse(after->configs(1).data())["map"][0]["id"], "edited");
}

TEST_F(ConfigCatalogTest, RefusesStrangersAndUnknownNames) {
    EXPECT_EQ(Get({"../game"}).Outcome, "service_error");
    EXPECT_EQ(Get({""}).Outcome, "service_error");
    EXPECT_EQ(Call<GetCatalogResponse>({}, "config.ConfigService/GetCatalog", GetCatalogRequest()).Outcome,
              "session_lost_error");
}

} // namespace
} // namespace Tests
