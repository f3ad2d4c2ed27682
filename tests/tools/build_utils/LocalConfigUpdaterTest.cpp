/*
 * Runs the config updater against a played web service and reads the files that it leaves in a
 * temporary folder. The fixture answers two kinds of request: the manager's snapshot of all
 * documents, and one tab of a language's bundle. Tests change `_language`, `_levels` or the
 * updater's environments between runs, and the next answer follows, since it is put together anew
 * for each request.
 */
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Warnings.h"
#include "tests/tools/FakeService.h"
#include "tools/build_utils/LocalConfigUpdater.h"

#include "framework/core/utils/CryptographyUtils.h"

#include "engine/base/Exception.h"
#include "engine/base/Files.h"

#include <gmock/gmock.h>

namespace Lexmoor::LXBuildUtils {
namespace {

class Updater : public testing::Test {
protected:
    Updater() {
        _updater.AssetsFolder = _folder.Path();
        _service.Answer = [this](const Tests::FakeService::Request& request) -> Tests::FakeService::Response {
            const std::string& url = request.Url;
            // Without the right token nothing is served, so each test that succeeds also shows
            // that the header was sent.
            if (url.find("broken") != std::string::npos || request.GetHeader("Authorization") != "Bearer secret")
                return {404};
            if (url == "http://manager/products/lm/envs/dynstable/download")
                return {.StatusCode = 200, .Body = Snapshot()};
            // The tab stands between the brackets of the address: "nodes[levels]=0" gives
            // "levels".
            const std::string tab = url.substr(url.find('[') + 1, url.find(']') - url.find('[') - 1);
            const std::string rows = tab == "levels" ? _levels : "[]";
            return {.StatusCode = 200,
                    .Body = R"({"hashes":{")" + tab + R"(":"h1"},"content":{")" + tab + "\":" + rows + "}}"};
        };
    }

    std::string Config() const {
        return R"("globals":{"globals":{"config_version":7}},"languages":{"languages":[{"id":"ar"},{"id":"es","config":")" +
               _language + "\"}]}";
    }
    std::string Snapshot() const {
        // Holds what must not reach the game's file: a table that no version lists, an older
        // version, and the name of a document that is absent.
        return "{" + Config() + R"(,"unused":1,"builds":{"versions":[{"version":"0.9"},
            {"version":"1.0","login_config_documents":["globals","absent","languages"],"initial_state":{"gold":5}}]}})";
    }
    std::string Read(const std::string& file) const { return ReadWholeFile(_folder / file).value_or("(none)"); }

    const Tests::TemporaryFolder _folder;
    std::string _language = "spanish";
    std::string _levels = R"([{"level_id":1,"time":null,"data":{"letters":["\u00D1"]}},{"level_id":2}])";
    Tests::FakeService _service;
    // Declared after the service, which it is given here and which must outlive it.
    LocalConfigUpdater _updater{_service, {"http://manager", "http://{0}.dev", "secret"}, {}, "1.0"};
};

TEST_F(Updater, WritesTheBuildsDocumentsAndEveryTabAsRows) {
    _updater.UpdateConfig();
    EXPECT_EQ(Read("game.json"), R"({"config":{)" + Config() + R"(},"user":{"gold":5}})");
    // The 7 comes from the globals in the snapshot, and the hash is taken over game.json exactly
    // as it was written.
    EXPECT_EQ(Read("config_version.json"),
              R"({"config_version":7,"content":")" + CryptographyUtils::SHA256(Read("game.json")) + "\"}");
    EXPECT_EQ(Read("levels/spanish_levels_bundle_data.json"),
              "[{\"level_id\":1,\"data\":{\"letters\":[\"Ñ\"]}},\n{\"level_id\":2}]\n");
    EXPECT_EQ(Read("levels/spanish_levels_bundle_hash.txt"), "h1");
    EXPECT_EQ(Read("levels/spanish_ridozud_bundle_data.json"), "[]\n");
    ASSERT_EQ(_service.Requests.size(), 10u);
    // The address takes "spanish" from the config of "es"; "ar" has none.
    EXPECT_EQ(_service.Requests[1].Url,
              "http://stable.dev/api/v3/0/0/query/partial_config?session_id=0&id=spanish&nodes[levels]=0");
}

TEST_F(Updater, AReplyWithoutRowsKeepsTheOldFiles) {
    _updater.UpdateConfig();
    const std::string before = Read("levels/spanish_levels_bundle_data.json");
    // An empty list of levels is refused like a wrong type, though the empty list of another tab
    // was written as "[]" in the test above.
    for (const char* levels : {"null", "{}", "[]"}) {
        _levels = levels;
        EXPECT_THROW(_updater.UpdateConfig(), InvalidDataException) << levels;
        EXPECT_EQ(Read("levels/spanish_levels_bundle_data.json"), before);
    }
}

TEST_F(Updater, ADamagedFileIsReplaced) {
    std::filesystem::create_directory(_folder / "levels");
    // What an unfinished merge leaves is no JSON, so the old file can't be parsed.
    WriteWholeFile(_folder / "levels/spanish_levels_bundle_data.json", "[{\n<<<<<<< ours\n");
    _updater.UpdateConfig();
    EXPECT_THAT(Read("levels/spanish_levels_bundle_data.json"), testing::EndsWith("{\"level_id\":2}]\n"));
}

TEST_F(Updater, WritesNothingForAnUnknownVersionOrAPathAsLanguage) {
    // The language becomes part of file names. With "../" the file would land beside `levels`,
    // where the last line of this test would find it.
    _language = "../spanish";
    EXPECT_THROW(_updater.UpdateConfig(), InvalidDataException);
    // The language is still the bad one, so this message also shows that the version is looked up
    // first.
    _updater.AppVersion = "2.0";
    EXPECT_THAT([this] { _updater.UpdateConfig(); }, testing::ThrowsMessage<Exception>("Config Version 2.0 NOT FOUND"));
    EXPECT_TRUE(std::filesystem::is_empty(_folder.Path()));
}

TEST_F(Updater, TriesTheFallbackEnvironmentWhenItIsAnother) {
    // The first environment now answers 404, and the files must come from the fallback.
    _updater.ConfigEnvironment = "broken";
    _updater.UpdateConfig();
    EXPECT_EQ(Read("levels/spanish_levels_bundle_hash.txt"), "h1");

    _updater.FallbackConfigEnvironment = "broken";
    // Both environments are now the same broken one. The error is announced only here, so the run
    // above must get by without it.
    const Tests::ExpectedLog error("Download of config FAILED! error [NotFound:");
    EXPECT_THAT([this] { _updater.UpdateConfig(); },
                testing::ThrowsMessage<Exception>("Could not download the JSONs from config manager"));
}

} // namespace
} // namespace Lexmoor::LXBuildUtils
