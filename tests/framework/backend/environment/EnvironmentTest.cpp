#include "tests/framework/backend/http/TestHttpServer.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Warnings.h"

#include "framework/backend/environment/BackendEnvironment.h"
#include "framework/backend/environment/DynamicEnvironmentManager.h"
#include "framework/backend/http/HttpClientInstaller.h"
#include "framework/core/io/PathsManager.h"
#include "framework/dependency/Service.h"

#include "engine/base/Application.h"
#include "engine/base/Network.h"

namespace {

using namespace Brindle;
using namespace Brindle::Backend;

std::string Describe(const Environment& environment) {
    return environment.Server + ":" + std::to_string(environment.Port()) + (environment.UseTLS ? " tls" : "");
}

TEST(BackendEnvironmentTest, TheCommandLineComesBeforeTheBuildAndThatBeforeTheSettings) {
    const std::vector<Environment> configured = {{"Live", EnvironmentType::Production, "live", true},
                                                 {"Live", EnvironmentType::QA, "second", false},
                                                 {"Here", EnvironmentType::Localhost, "localhost", true}};
    const struct {
        std::string production, forced, named, expected;
    } cases[] = {
        {"Live", "", "", "live:443 tls"},
        {"Here", "", "", "localhost:11001 tls"},
        {"None", "", "", ":80"},
        {"Live", "forced", "", "forced:80"},
        {"Live", "forced", "127.0.0.2", "127.0.0.2:7"},
        {"Live", "", "127.0.0.1.example.org", "127.0.0.1.example.org:7 tls"},
    };
    for (const auto& c : cases) {
        DefaultBackendEnvironmentStorage storage(c.production);
        ServerOptions::Current() = {.host = c.named, .port = 7};
        EXPECT_EQ(Describe(BackendEnvironment(configured, storage, c.forced).Environment()), c.expected);
    }
    ServerOptions::Current() = {};
}

TEST(DynamicEnvironmentsTest, ADownloadAddsToTheCachedListAndIsTheNextRunsCache) {
    const Tests::TemporaryFolder folder;
    Application::Current().persistentFolder = folder.Path();
    PathsManager::Init();
    Tests::TestHttpServer server;
    const auto run = [&](const std::string& document, const std::string& awaited) {
        server.Put("/list", {.body = document});
        const Tests::TestServices services([&](auto& container) {
            container.template Install<Network::HttpClientInstaller>();
            container.template Bind<IDynamicEnvironmentManager>().ToInstance(
                std::make_shared<DynamicEnvironmentManager>(
                    std::vector<std::string>{"", "http://127.0.0.1:1/", server.Url("/list")}));
        });
        auto* manager = FindService<IDynamicEnvironmentManager>();
        Tests::WaitUntil([&] { return manager->TryGetEnvironment(awaited).has_value(); });
        std::string hosts;
        for (const Environment& environment : manager->Environments())
            hosts += environment.Server + " ";
        return hosts;
    };
    const Tests::ExpectedLog log("Cannot parse \"endpoint\"");
    EXPECT_EQ(run(R"({"b": {"endpoint": "b1"}, "x": {"host": "x"}, "a": {"endpoint": "a1"}})", "a"), "b1 a1 ");
    EXPECT_EQ(run(R"({"a": {"endpoint": "a2"}, "c": {"endpoint": "c2"}})", "c"), "b1 a1 c2 ");
    EXPECT_EQ(run(R"({"d": {"endpoint": "d3"}})", "d"), "a2 c2 d3 ");
}

} // namespace
