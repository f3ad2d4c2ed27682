/*
 * Runs the config service and its cache on the device against a fake backend. A request goes to
 * the cache first, the rest is fetched in one call, and what arrives sound is stored for the next
 * time. A test starts a request, takes the pending call from the fake and answers or fails it, and
 * only then reads the task's result. Cached files lie in a temporary folder, in one subfolder for
 * each user id. The last test needs none of this and checks how a catalog is split by names and
 * labels.
 */
#include "tests/framework/backend/grpc/FakeCallInvoker.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/framework/login/FakeUserService.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Warnings.h"

#include "framework/backend/messages/ProtobufJson.h"
#include "framework/config/service/ConfigCache.h"
#include "framework/config/service/ConfigService.h"
#include "framework/core/io/FileUtils.h"
#include "framework/core/io/PathsManager.h"
#include "framework/dependency/Service.h"

#include "engine/base/Application.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Config/admin_config_service.pb.h"
#include "BR/Rpc/Config/config_service.pb.h"
#include "BR/Rpc/Config/errors.pb.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::Config;
using testing::ElementsAre;

namespace {

// The default data is the smallest sound config; an empty text would count as damaged.
rpc::Config Make(const std::string& name, const std::string& version = "1", const std::string& data = "{}") {
    rpc::Config config;
    config.mutable_metadata()->set_name(name);
    config.mutable_metadata()->set_version(version);
    config.set_data(data);
    return config;
}

std::vector<std::string> NamesOf(const std::vector<rpc::Config>& configs) {
    std::vector<std::string> names;
    for (const rpc::Config& config : configs)
        names.push_back(config.metadata().name());
    return names;
}

class ConfigServiceTest : public testing::Test {
protected:
    // The order matters: the paths are set up from the temporary folder, and the services are
    // built after them, so that the cache writes there.
    ConfigServiceTest() {
        Application::Current().persistentFolder = _folder.Path();
        IO::PathsManager::Init();
        _services.emplace([this](auto& container) {
            container.template Bind<Login::IUserService>().ToInstance(&user);
            // The client is real and only its transport is fake, so requests pass through the same
            // code as in the game.
            container.template Bind<ConfigServiceClient>().ToInstance(std::make_unique<ConfigServiceClient>(backend));
            container.template Bind<IConfigCache>().template ToSingle<ConfigCache>();
            container.template Bind<IConfigService>().template ToSingle<ConfigService>();
        });
        // Both pointers are borrowed from the container and are valid as long as the fixture's
        // services.
        cache = FindService<IConfigCache>();
        service = FindService<IConfigService>();
    }

    // Spells out the cache's layout, a file "name-version.bin" under the user's id, so that tests
    // can damage or look for a file directly.
    std::string PathOf(const std::string& file, int userId = 1) const {
        return _folder / ("Keystone/" + std::to_string(userId) + "/ConfigCache/" + file);
    }
    // Only the metadata is sent on. The task stays open if something must be fetched, until Answer
    // is called.
    Task<std::vector<rpc::Config>> Get(const std::vector<rpc::Config>& configs) const {
        std::vector<Metadata> metadatas;
        for (const rpc::Config& config : configs)
            metadatas.push_back(config.metadata());
        return service->GetConfigs(std::move(metadatas), {});
    }
    // Must follow a Get that really calls the backend, since it takes that pending call.
    void Answer(const std::vector<rpc::Config>& configs) {
        rpc::GetConfigsResponse response;
        for (const rpc::Config& config : configs)
            *response.add_configs() = config;
        backend.Take("GetConfigs")->Answer(response);
    }

    // The user and the backend are declared before the services that point to them, so they are
    // destroyed later.
    Login::FakeUserService user;
    Tests::FakeCallInvoker backend;
    IConfigCache* cache;
    IConfigService* service;

private:
    const Tests::TemporaryFolder _folder;
    // Optional so that it can be built in the constructor's body, after the paths are known. As
    // the last member it goes first, while the folder still exists.
    std::optional<Tests::TestServices> _services;
};

TEST_F(ConfigServiceTest, FetchesOnlyWhatIsNotOnTheDevice) {
    cache->Add(Make("a"));
    cache->Add(Make("c"));
    // The gap in the middle shows that cached and missing configs are told apart one by one.
    const auto all = Get({Make("a"), Make("b"), Make("c")});
    const auto call = backend.Take("GetConfigs");
    EXPECT_EQ(call->RequestAs<rpc::GetConfigsRequest>().ShortDebugString(), "requested_configs: \"b\"");
    EXPECT_EQ(call->call.Options.Timeout, 60);
    rpc::GetConfigsResponse response;
    *response.add_configs() = Make("b");
    call->Answer(response);
    // Cached configs come first and fetched ones after them, so the result isn't in the order
    // asked for.
    EXPECT_THAT(NamesOf(all.Result()), ElementsAre("a", "c", "b"));
    // The fetched config is now in the cache: this finishes without an answer, and the count below
    // shows that no call was made.
    EXPECT_EQ(ConfigServiceExtensions::GetConfig(*service, Make("b").metadata()).Result()->metadata().name(), "b");
    EXPECT_EQ(backend.Count("GetConfigs"), 0);
}

TEST_F(ConfigServiceTest, FetchesAgainWhatHasChangedOrIsDamaged) {
    cache->Add(Make("a"));
    // A new version takes the place of the old one, in the catalog as well as on the disk.
    cache->Add(Make("a", "2"));
    EXPECT_FALSE(FileUtils::ExistsFile(PathOf("a-1.bin")));
    EXPECT_EQ(cache->CachedCatalog().config_metadatas_size(), 1);
    // Name and version agree, but the whole metadata has to, so a new label alone makes the config
    // count as not cached.
    rpc::Config labelled = Make("a", "2");
    labelled.mutable_metadata()->add_labels("game");
    EXPECT_FALSE(cache->IsCached(labelled.metadata()));

    // The catalog still lists the file, but its content can't be read. The cache then gives
    // nothing, and the service fetches it again.
    FileUtils::WriteAllText(PathOf("a-2.bin"), "damaged");
    EXPECT_TRUE(cache->GetConfigs({Make("a", "2").metadata()}).empty());
    const auto again = Get({Make("a", "2")});
    Answer({Make("a", "2", R"({"b": 1})")});
    EXPECT_EQ(again.Result().at(0).data(), R"({"b": 1})");
    EXPECT_EQ(cache->GetConfigs({Make("a", "2").metadata()}).at(0).data(), R"({"b": 1})");

    // Both configs get the file name "b-c-1.bin", and the second overwrites the first. Asking for
    // the first must find nothing rather than the other's data.
    cache->Add(Make("b", "c-1", "first"));
    cache->Add(Make("b-c", "1", "second"));
    EXPECT_TRUE(cache->GetConfigs({Make("b", "c-1").metadata()}).empty());
}

TEST_F(ConfigServiceTest, EachUserHasACacheAndNoNameLeavesIt) {
    cache->Add(Make("a"));
    // The user changes while the cache is alive, and it has to switch to the other folder without
    // being rebuilt.
    user.userId = 2;
    EXPECT_FALSE(cache->IsCached(Make("a").metadata()));
    cache->Add(Make("b"));
    EXPECT_TRUE(FileUtils::ExistsFile(PathOf("b-1.bin", 2)));
    user.userId = 1;
    EXPECT_TRUE(cache->IsCached(Make("a").metadata()));

    const Tests::ExpectedLog refused("is not kept");
    // Name and version both become part of a file name, so climbing up, an absolute path and a
    // backslash are refused in either. Each refusal is logged and nothing is stored.
    for (const auto& [name, version] : {std::pair("../a", "1"), {"a", "/../../x"}, {"/tmp/a", "1"}, {"a\\b", "1"}})
        cache->Add(Make(name, version));
    EXPECT_EQ(refused.Count(), 4);
    EXPECT_EQ(cache->CachedCatalog().config_metadatas_size(), 1);

    ConfigCacheExtensions::Add(*cache, {Make("b"), Make("c"), Make("d")});
    // The cache holds a, b, c and d in version 1. This removes b, but c is asked for in version 2,
    // which isn't there; with d gone as well, a and c are left.
    ConfigCacheExtensions::Clear(*cache, std::vector{Make("b"), Make("c", "2")});
    ConfigCacheExtensions::Clear(*cache, std::vector{Make("d").metadata()});
    EXPECT_EQ(cache->CachedCatalog().config_metadatas_size(), 2) << "another version of c stays";

    rpc::ConfigCatalog catalog;
    *catalog.add_config_metadatas() = Make("e").metadata();
    // The catalog names only e, which isn't cached: everything else goes, and e isn't added.
    cache->ClearAllBut(catalog);
    EXPECT_EQ(cache->CachedCatalog().config_metadatas_size(), 0);
    EXPECT_FALSE(FileUtils::ExistsFile(PathOf("a-1.bin")));
}

TEST_F(ConfigServiceTest, ADamagedUploadLeavesTheLastSoundVersion) {
    // The sound version that the service falls back to in each round below.
    cache->Add(Make("a", "1", R"({"prize": 7})"));
    const Tests::ExpectedLog damaged("is damaged");
    // Nothing at all, JSON that breaks off, and JSON that is valid but null are all treated as
    // damaged.
    for (const char* text : {"", R"({"prize": )", "null"}) {
        // Neither damaged config was stored, so each round asks the backend again. Then a comes
        // back in version 1, while b has no earlier version and is left out.
        const auto all = Get({Make("a", "2"), Make("b")});
        Answer({Make("a", "2", text), Make("b", "1", text)});
        ASSERT_THAT(NamesOf(all.Result()), ElementsAre("a"));
        EXPECT_EQ(all.Result()[0].data(), R"({"prize": 7})");
    }

    rpc::ConfigCatalog catalog;
    *catalog.add_config_metadatas() = Make("a", "2").metadata();
    // Version 1 isn't in this catalog and would normally be removed; it stays because version 2
    // never arrived sound.
    cache->ClearAllBut(catalog);
    EXPECT_TRUE(cache->IsCached(Make("a").metadata())) << "the next start may be offline";
    EXPECT_FALSE(cache->IsCached(Make("a", "2").metadata())) << "it may have been mended by then";
}

TEST_F(ConfigServiceTest, RaisesTheServicesOwnErrors) {
    // Starts a request and fails it with the given reason packed into the error's details, as the
    // service would send it. The returned task has failed already, and reading its result throws.
    const auto fail = [&](const google::protobuf::Message& reason) {
        const auto catalog = service->GetCatalog({});
        GRPC::PlatformError error;
        error.mutable_service_error()->mutable_data()->PackFrom(reason);
        GRPC::ProtobufJson::Register(*reason.GetDescriptor());
        backend.Take("GetCatalog")
            ->Fail(GRPC::RpcExceptionExtensions::CreateRpcExceptionWithStatusDetails(GRPC::StatusCode::NotFound, "",
                                                                                     error));
        return catalog;
    };
    rpc::NotFoundError missing;
    missing.set_message("no such config");
    try {
        fail(missing).Result();
        ADD_FAILURE();
    } catch (const NotFoundErrorException& error) {
        EXPECT_EQ(error.Details, "no such config");
    }
    EXPECT_THROW(fail(rpc::InvalidParameterError()).Result(), InvalidParameterErrorException);
    EXPECT_THROW(fail(rpc::OperationFailedError()).Result(), OperationFailedErrorException);

    // A timeout carries no reason from the service, so it stays a general RPC error, while a
    // cancelled call becomes a cancelled task.
    const auto late = service->GetCatalog({});
    backend.Take("GetCatalog")->Fail(GRPC::RpcExceptionExtensions::CreateTimeoutErrorRpcException("late"));
    EXPECT_THROW(late.Result(), GRPC::RpcErrorException);
    const auto cancelled = Get({Make("x")});
    backend.Take("GetConfigs")->Fail(GRPC::RpcExceptionExtensions::CreateCancelledErrorRpcException("no"));
    EXPECT_THROW(cancelled.Result(), TaskCancelledException);
}

TEST_F(ConfigServiceTest, ToolsCanHaveAConfigGenerated) {
    AdminConfigServiceClient client(backend);
    rpc::GenerateConfigRequest request;
    // The highest bit is set, which a signed 64-bit number couldn't hold as a positive value, so
    // the id must stay unsigned all the way.
    request.set_user_id(1ull << 63);
    // Sets the field without a value. It must still be present after the message is sent, though
    // nothing in it differs from the defaults.
    request.mutable_timestamp(); // the first second of all
    const auto generated = client.GenerateConfigAsync(request);
    const auto call = backend.Take("GenerateConfig");
    const auto sent = call->RequestAs<rpc::GenerateConfigRequest>();
    EXPECT_EQ(sent.user_id(), 1ull << 63);
    EXPECT_TRUE(sent.has_timestamp());
    call->Answer(rpc::GenerateConfigResponse());
    EXPECT_TRUE(generated.IsCompleted());
}

TEST(Catalog, TellsKindsByNamesAndLabels) {
    // Without labels a config is for the game; once it has any, it needs "game" in exactly this
    // case. It is structured by label or by the prefix "structured-", of which just one is
    // removed. The prefix takes it out of the tabular ones but the label doesn't, and the exact
    // name "builds" is neither.
    const struct {
        const char* name;
        std::vector<const char*> labels;
        bool isForGame, isStructured, isTabular;
        const char* unprefixed;
    } cases[] = {
        {"levels", {}, true, false, true, "levels"},
        {"levels", {"shared"}, false, false, true, "levels"},
        {"levels", {"Game"}, false, false, true, "levels"},
        {"levels", {"game", "tabular"}, true, false, true, "levels"},
        {"structured-structured-shop", {"game"}, true, true, false, "structured-shop"},
        {"shop", {"structured"}, false, true, true, "shop"},
        {"shop", {"game", "structured"}, true, true, true, "shop"},
        {"builds", {}, true, false, false, "builds"},
        {"Builds", {}, true, false, true, "Builds"},
    };
    for (const auto& [name, labels, isForGame, isStructured, isTabular, unprefixed] : cases) {
        rpc::ConfigCatalog catalog;
        Metadata& config = *catalog.add_config_metadatas();
        config.set_name(name);
        for (const char* label : labels)
            config.add_labels(label);
        const std::string text = config.ShortDebugString();
        // The catalog holds a single config, so each list has a size of 1 or 0 and can be compared
        // with the flag.
        EXPECT_EQ(CatalogExtensions::GetConfigsForGameRuntime(catalog).size(), isForGame) << text;
        EXPECT_EQ(CatalogExtensions::GetStructuredConfigs(catalog).size(), isStructured) << text;
        EXPECT_EQ(CatalogExtensions::GetTabularConfigs(catalog).size(), isTabular) << text;
        EXPECT_EQ(CatalogExtensions::GetTabularConfigsForGameRuntime(catalog).size(), isForGame && isTabular) << text;
        EXPECT_EQ(ConfigExtensions::GetUnprefixedName(config), unprefixed);
    }
}

} // namespace
