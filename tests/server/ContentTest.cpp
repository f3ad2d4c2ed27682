/*
 * Checks the content that the server hands out: tables that editors save over HTTP and players
 * fetch with GetPartial, the snapshot of a build, public files and word definitions. Many tests
 * write through one way in and read through another, so that both have to agree. The tables live
 * in the store and the public files in a folder beside it, both under server.Folder(), and the
 * tests write there directly or between Stop and Start.
 */
#include "server/definitions/Dictionaries.h"
#include "tests/server/ServerTest.h"
#include "tests/support/TemporaryFolder.h"

#include "engine/base/Application.h"
#include "engine/base/Files.h"

#include "Lexmoor/Rpc/config_service.pb.h"

#include <gmock/gmock.h>

namespace Tests {
namespace {

using lexmoor::rpc::Config;
using nlohmann::json;

const std::string kEnglish = "language_english_v3";
const std::multimap<std::string, std::string> kEditor{
    {"Authorization", std::string("Bearer ") + TestServer::EditorToken}};

std::string Section(const std::string& branch, const std::string& file, const std::string& section) {
    return "/products/lm/branches/" + branch + "/files/" + file + "/sections/" + section;
}

class ContentTest : public ServerTest {
protected:
    /// Of a game that holds the levels with this hash.
    Config::Node LevelsFor(const Device& device, const std::string& hash, const std::string& language = kEnglish) {
        // The hash says which table the client has. With an empty one the whole table comes, with
        // the current one the payload is "[]", and with an outdated one the new table comes.
        Config::Partial::Request request;
        *request.mutable_context() = device.Context();
        request.set_id(language);
        Config::Node& held = *request.add_configs();
        held.set_id("levels");
        held.set_hash(hash);
        const auto answer = Call<Config::Partial::Response>(device, "ConfigService/GetPartial", request);
        // Nine nodes come back although the request names one, and the levels are expected to be
        // the first of them.
        EXPECT_EQ(answer->configs_size(), 9);
        return answer->configs(0);
    }
};

TEST_F(ContentTest, PlayersGetWhatTheEditorSavesOnTheLiveBranch) {
    const Device device = NewPlayer(1);
    const std::string shipped = LevelsFor(device, "").hash();
    EXPECT_EQ(LevelsFor(device, shipped).data().payload(), "[]");
    // A language with a path in front is answered like one without news, not with an error.
    EXPECT_EQ(LevelsFor(device, "", "../" + kEnglish).data().payload(), "[]");

    const std::string live = Section("master", kEnglish, "levels"), draft = Section("draft", kEnglish, "levels");
    const std::string table = R"({"data": [{"level_id": 1}]})";
    // The token is checked first, then the data, then whether the section exists.
    EXPECT_EQ(Http(live).Status, 401);
    EXPECT_EQ(Http(live, {{"Authorization", "Bearer a guess"}}, table).Status, 401);
    EXPECT_EQ(Http(live, kEditor, R"({"data": null})").Status, 400);
    EXPECT_EQ(Http(Section("master", kEnglish, "nothing"), kEditor, table).Status, 404);

    EXPECT_EQ(Http(draft, kEditor, table).Status, 204);
    EXPECT_EQ(json::parse(Http(draft, kEditor).Body)["data"].size(), 1);
    // The save went to the draft branch, so for players the shipped hash is still the current one.
    EXPECT_EQ(LevelsFor(device, shipped).data().payload(), "[]");
    EXPECT_EQ(Http(live, kEditor, table).Status, 204);
    const Config::Node changed = LevelsFor(device, shipped);
    // The table is stored in compact form with a newline at its end, not as the text that the
    // editor sent.
    EXPECT_EQ(changed.data().payload(), "[{\"level_id\":1}]\n");

    // The HTTP query has to agree with the call: given 0 as the hash held, it brings the table
    // under the same hash.
    const json partial = json::parse(
        Http("/api/v3/0/0/query/partial_config?session_id=0&id=" + kEnglish + "&nodes[levels]=0", kEditor).Body);
    EXPECT_EQ(partial["hashes"]["levels"], changed.hash());
    EXPECT_EQ(partial["content"]["levels"].size(), 1);
}

TEST_F(ContentTest, ADamagedStoreIsPutAsideAndWhatEditorsHaveSavedIsSavedAgain) {
    Device device = NewPlayer(1);
    EXPECT_EQ(Http(Section("master", kEnglish, "levels"), kEditor, R"({"data": [{"level_id": 1}]})").Status, 204);
    // Asked while the server still runs; it is the page where the table of the accounts begins.
    const int page = std::stoi(server.Value("SELECT rootpage FROM sqlite_schema WHERE name = 'users'"));
    const std::string store = server.Folder() / "server.sqlite";
    // Each start has to cope with the given bytes by itself, and a login has to work afterwards
    // even though the accounts may be lost.
    const auto startWith = [&](const std::string& bytes) {
        server.Stop();
        Engine::WriteWholeFile(store, bytes);
        server.Start();
        EXPECT_EQ(Login(device).Outcome, "ok");
    };

    server.Stop();
    std::string bytes = *Engine::ReadWholeFile(store);
    // SQLite counts pages from 1, so with pages of 4096 bytes, page 3 would begin at byte 8192.
    // Ruining one page leaves the rest readable, and the levels saved by the editor have to be
    // carried over into the new store.
    bytes.replace((page - 1) * 4096, 4096, 4096, 'x');
    startWith(bytes);
    EXPECT_EQ(Engine::ReadWholeFile(store + ".damaged1"), bytes);
    EXPECT_EQ(LevelsFor(device, "").data().payload(), "[{\"level_id\":1}]\n");

    // This time nothing in the file is a database. The number in the name goes up, so the copy put
    // aside before is not overwritten.
    bytes.assign(10'000, 'x');
    startWith(bytes);
    EXPECT_EQ(Engine::ReadWholeFile(store + ".damaged2"), bytes);
}

TEST_F(ContentTest, ASaveOverWhatAnotherHasSavedIsRefusedWithAReason) {
    const std::string live = Section("master", kEnglish, "levels"), draft = Section("draft", kEnglish, "levels");
    // Both editors start from the same metadata. The first save moves it on, which makes the
    // second one's out of date.
    json first = json::parse(Http(live, kEditor).Body), second = first;
    // The inner pairs of braces make an object and the outer one the array around it; with one
    // pair less, data would be an object.
    first["data"] = {{{"level_id", 1}}};
    second["data"] = {{{"level_id", 2}}};
    const HttpAnswer saved = Http(live, kEditor, first.dump());
    EXPECT_EQ(saved.Status, 204);
    const HttpAnswer refused = Http(live, kEditor, second.dump());
    EXPECT_EQ(refused.Status, 409);
    EXPECT_THAT(refused.Body, testing::HasSubstr("Somebody else"));
    EXPECT_EQ(json::parse(Http(live, kEditor).Body)["data"], first["data"]);

    // The metadata sent is still the old one, but the data equal what is stored, so this counts as
    // a repeat and gets the same answer as before.
    EXPECT_EQ(Http(live, kEditor, first.dump()).Metadata, saved.Metadata) << "the first answer may have been lost";
    first["metadata"] = json::parse(saved.Metadata);
    first["data"][0]["level_id"] = 3;
    EXPECT_EQ(Http(live, kEditor, first.dump()).Status, 204) << "one's own next save";
    EXPECT_EQ(Http(draft, kEditor, second.dump()).Status, 204) << "a table may be published in another branch";
}

TEST_F(ContentTest, TheSnapshotHoldsWhatALoginBrings) {
    Device device{1, "token"};
    const json game = GameOf(Login(device).Message);
    json snapshot = json::parse(Http("/products/lm/envs/dynstable/download", kEditor).Body);
    const json build = snapshot["builds"]["versions"][0];
    EXPECT_EQ(build["version"], Engine::Application::Current().version);
    EXPECT_EQ(build["initial_state"], game["user"]);
    EXPECT_EQ(build["login_config_documents"].size(), game["config"].size());
    // The builds are what the snapshot has beyond the config of a login; without them the two have
    // to be equal.
    snapshot.erase("builds");
    EXPECT_TRUE(snapshot == game["config"]);
}

TEST_F(ContentTest, FilesComeWithTagsAndOnlyFromTheirFolders) {
    Engine::WriteWholeFile(server.Folder() / "public/news/today.txt", "sunny");
    const HttpAnswer file = Http("/news/today.txt", {{"Accept-Encoding", "br, gzip"}});
    EXPECT_EQ(file.Body, "sunny");
    EXPECT_EQ(Http("/news/today.txt", {{"If-None-Match", file.Tag}}).Status, 304);
    // The length is given because the text holds zero bytes: 8 bytes stand before the five
    // letters, 13 in all.
    EXPECT_EQ(Http("/news/today.txt", {{"Accept-Encoding", "lz4"}}).Body, std::string("\5\0\0\0\5\0\0\0sunny", 13));
    EXPECT_EQ(Http("/deploy/lexmoor/mobile/production/version.pb.bin").Status, 200);
    // %2e is an encoded dot. The double slash leaves an absolute path after the first one, and
    // joining that to a folder with std::filesystem would replace the folder. A folder itself is
    // not found either.
    for (const char* path : {"/../server.sqlite", "/news/%2e%2e/%2e%2e/server.sqlite", "//etc/passwd", "/news",
                             "/bundles/../theme.values", "/"})
        EXPECT_EQ(Http(path).Status, 404) << path;
    EXPECT_EQ(Http("/news/today.txt", kEditor, "rain").Status, 405);
}

TEST(GameDocumentTest, ADamagedOneIsToldBeforeTheFirstLogin) {
    // Declared before the server, so that the folder outlives it.
    const TemporaryFolder assets;
    const std::string document = assets / "game.json";
    Engine::WriteWholeFile(document, "{}");
    TestServer server({"--assets", assets.Path()});
    server.Stop();
    // The server has already run with a good document, so the broken one is the sole reason for
    // the start to fail.
    Engine::WriteWholeFile(document, "{");
    EXPECT_THROW(server.Start(), std::runtime_error);
}

TEST_F(ContentTest, APartOfAFileIsCalledOne) {
    Engine::WriteWholeFile(server.Folder() / "public/today.txt", "sunny");
    // Some versions of the client's library would ask for a part of the packed file.
    const HttpAnswer part = Http("/today.txt", {{"Range", "bytes=1-2"}, {"Accept-Encoding", "identity"}});
    EXPECT_EQ(part.Status, 206);
    // Both ends of a range count, so 1-2 of "sunny" is "un". Several ranges in one request are
    // refused.
    EXPECT_EQ(part.Body, "un");
    const HttpAnswer parts = Http("/today.txt", {{"Range", "bytes=1-2,1-2"}});
    EXPECT_EQ(parts.Status, 416);
    EXPECT_EQ(parts.Body, "");
}

TEST_F(ContentTest, WhatIsTooLargeOnceItIsUnpackedIsRefused) {
    // 31 MiB of spaces pack into very little, so the limit has to apply to the unpacked size.
    const std::string packed = Gzip(std::string(31 << 20, ' '));
    auto headers = kEditor;
    headers.emplace("Content-Encoding", "gzip");
    const std::string live = Section("master", kEnglish, "levels");
    EXPECT_EQ(Http(live, headers, packed).Status, 413);
    headers.erase("Authorization");
    // Without the token the answer is 401 and not 413: who asks is settled before how much is
    // sent.
    EXPECT_EQ(Http(live, headers, packed).Status, 401);
}

TEST(DictionariesTest, DefineWordsAsTheyStandOnTheBoard) {
    // The path is relative, so the tests have to run from the folder that holds the assets.
    Server::Dictionaries dictionaries("assets/dictionary/definitions");
    // Each definition has to contain the given part. Inflected forms lead to their base word,
    // which stands in brackets: MICE gives "(mouse) ". The board has capitals only, so STRASSE has
    // to find a word that is written with ß.
    const struct {
        const char *language, *word, *part;
    } known[] = {{"en", "CAT", "feline"},       {"en", "MICE", "(mouse) "},
                 {"en", "BOXES", "(box) "},     {"en", "HOPED", "(hope) "},
                 {"en", "SAW", "(see) "},       {"de", "STRASSE", "Verkehr"},
                 {"de", "SCHÖN", "ästhetisch"}, {"de", "GEHT", "(gehen) "},
                 {"es", "CASAS", "(casa) "},    {"es", "CALLE", ", "},
                 {"es", "NIÑO", ", "},          {"en", "FOR", "___"},
                 {"de", "SCHAFE", "Wolle"},     {"es", "CAEN", "(caer) Irse al suelo"}}; // ours
    for (const auto& [language, word, part] : known)
        EXPECT_THAT(dictionaries.Define(language, word), testing::HasSubstr(part)) << word;
    for (const char* language : {"en", "de", "es", "../xx"})
        for (const char* word : {"", " ", "QQQZX", "\n", "ZZZZZZZZ"})
            EXPECT_EQ(dictionaries.Define(language, word), "") << language << word;
    EXPECT_EQ(dictionaries.Define("de", "ARSCH"), "");
    EXPECT_THAT(dictionaries.Define("de", "ORT"), testing::HasSubstr("2. geografisch"));
    // These words have a harmless meaning beside a vulgar one. The definition must keep the first
    // and lose the second, so it is checked for not being empty as well.
    const struct {
        const char *language, *word, *vulgar;
    } decent[] = {{"en", "COCK", "obscene"},     {"en", "HUSTLER", "prostitute"}, {"de", "LECKT", "sexuell"},
                  {"de", "FREIER", "Prostitu"},  {"es", "PARTES", "genitales"},   {"es", "MARIPOSA", "afeminado"},
                  {"es", "CABALLOS", "heroína"}, {"de", "STÄNDER", "erigiert"}};
    for (const auto& [language, word, vulgar] : decent)
        EXPECT_THAT(dictionaries.Define(language, word),
                    testing::AllOf(testing::Not(""), testing::Not(testing::HasSubstr(vulgar))));
}

} // namespace
} // namespace Tests
