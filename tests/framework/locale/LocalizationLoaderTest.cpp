/*
 * Checks how the loader fetches texts from a local HTTP server, stores them and fills a table. A
 * sync has two steps in a fixed order: DownloadLocalizationVersion brings the list of files, then
 * SyncLanguage brings the files listed for a language. LoadLanguage reads the outcome through a
 * multilevel cache, so texts that did not arrive come from the game's own copy. The tests compare
 * the status of each step, the texts and, where tags matter, the requests the server has seen.
 */
#include "tests/framework/backend/http/TestHttpServer.h"
#include "tests/framework/locale/LocaleTest.h"

#include "framework/backend/http/CurlHttpClient.h"
#include "framework/dependency/DependencyContainer.h"
#include "framework/locale/LanguagesMapping.h"
#include "framework/locale/download/LocalizationLoader.h"
#include "framework/locale/download/LocalizationRepository.h"
#include "framework/locale/files/LocalizationCache.h"
#include "framework/locale/files/LocalizationMultilevelCache.h"
#include "framework/locale/files/LocalizationVersionFile.h"
#include "framework/locale/table/Localization.h"

#include <gmock/gmock.h>

namespace {

using namespace Brindle;
using namespace Brindle::Locale;
using enum LanguageCode;
using testing::AllOf;
using testing::Each;
using testing::HasSubstr;
using testing::Not;
using testing::Pair;
using testing::UnorderedElementsAre;

constexpr auto kLive = EnvironmentType::Production;

class LocalizationLoaderTest : public Tests::LocaleTest {
protected:
    LocalizationLoaderTest() {
        Package({{"version.pb.bin", VersionFile(0, {{"en", {"menu", "board"}}})},
                 {"menu", LanguageFile({{"play", "Play"}})},
                 {"board", LanguageFile({{"hint", "Hint"}})}});
        // The repository and the cache are bound as the fixture's own objects, so a test can look
        // at what the loader has stored. The loader is resolved last, when the things it needs are
        // bound.
        container.Bind<Network::IHttpClient>().ToSingle<Network::CurlHttpClient>();
        container.Bind<ILocalizationRepository>().ToInstance(&repository);
        container.Bind<ILocalizationCache>().ToInstance(&cache);
        container.Bind<LanguagesMapping>().ToInstance(
            LanguagesMapping({EnglishIdentifier, GermanIdentifier}, {{DutchIdentifier, GermanIdentifier}}));
        container.Bind<LocalizationLoader>().ToSingle();
        loader = container.Resolve<LocalizationLoader>();
    }

    // The path is the one the repository asks for, with its project "game" and the environment's
    // folder "live".
    void Publish(const std::string& file, Tests::TestHttpServer::File content) {
        server.Put("/deploy/game/mobile/live/" + file, std::move(content));
    }
    template <class T>
    static T Finish(const Task<T>& task) {
        Tests::WaitUntil([&] { return task.IsOver(); });
        return task.Result();
    }
    /// What the table holds once everything there is was fetched.
    std::map<std::string, std::string> Sync(SyncStatus version, SyncStatus language) {
        EXPECT_EQ(Finish(loader->DownloadLocalizationVersion(kLive)).Status, version);
        EXPECT_EQ(Finish(loader->SyncLanguage(kLive, "en")).Status, language);
        // Must succeed even when both steps before it failed, because the packaged files can still
        // be loaded.
        EXPECT_TRUE(loader->LoadLanguage(table, kLive, "en").Result());
        return table.Strings();
    }

    // Stands before the repository, which takes the address of the running server when it is made.
    Tests::TestHttpServer server;
    LocalizationRepository repository{server.Url(), "game", {{kLive, "live", ""}}};
    LocalizationCache cached{LocalizationCache::CacheMode::Cache, &repository};
    LocalizationCache bundled{LocalizationCache::CacheMode::Bundled, &repository};
    LocalizationMultilevelCache cache{cached, bundled};
    Dependency::DependencyContainer container;
    LocalizationLoader* loader;
    Localization table;
};

TEST_F(LocalizationLoaderTest, NewerTextsReachTheTableOnce) {
    Publish("version.pb.bin", {.body = VersionFile(2, {{"en", {"menu", "board"}}}), .tag = "\"v2\""});
    Publish("menu", {.body = LanguageFile({{"play", "Play!"}}), .tag = "W/\"m2\""});
    Publish("board", {.body = LanguageFile({{"hint", "Hint!"}}), .tag = "\"b2\""});
    EXPECT_THAT(Sync(SyncStatus::Updated, SyncStatus::Updated),
                UnorderedElementsAre(Pair("play", "Play!"), Pair("hint", "Hint!")));
    EXPECT_EQ(table.Language, "en");
    // The packaged copies don't count as downloaded, so the first requests carry no tag.
    // TakeRequests also empties the list, so the next check sees later requests only.
    EXPECT_THAT(server.TakeRequests(), Each(Not(HasSubstr("If-None-Match"))));

    Publish("menu", {.body = LanguageFile({{"play", "Go!"}}), .tag = "\"m3\""});
    // One changed file is enough for the language to count as updated, though "board" is still the
    // same on the server.
    EXPECT_THAT(Sync(SyncStatus::AlreadySynced, SyncStatus::Updated),
                UnorderedElementsAre(Pair("play", "Go!"), Pair("hint", "Hint!")));
    EXPECT_THAT(server.TakeRequests(), Each(HasSubstr("If-None-Match")));
    Sync(SyncStatus::AlreadySynced, SyncStatus::AlreadySynced);

    loader->CacheUsingETag = false;
    server.TakeRequests();
    // Without tags everything is sent again. The version still has update 2, which is not newer
    // than the stored one, but the language's files are taken as new.
    Sync(SyncStatus::AlreadySynced, SyncStatus::Updated);
    EXPECT_THAT(server.TakeRequests(), Each(Not(HasSubstr("If-None-Match"))));
}

TEST_F(LocalizationLoaderTest, ALanguageWithoutFilesHasNothingToFetch) {
    Publish("version.pb.bin", {.body = VersionFile(2, {{"en", {}}}), .tag = "\"v2\""});
    Finish(loader->DownloadLocalizationVersion(kLive));
    // An empty list means there is nothing to do, while "de", which the version doesn't list, is a
    // failure.
    EXPECT_EQ(Finish(loader->SyncLanguage(kLive, "en")).Status, SyncStatus::AlreadySynced);
    EXPECT_EQ(Finish(loader->SyncLanguage(kLive, "de")).Status, SyncStatus::Failed);
}

TEST_F(LocalizationLoaderTest, AnOlderVersionIsLeftAlone) {
    // Its update number equals the 0 of the packaged version, and equal is not newer. Taking it
    // would also drop "en" from the list.
    Publish("version.pb.bin", {.body = VersionFile(0, {{"de", {"de"}}}), .tag = "\"v0\""});
    EXPECT_EQ(Finish(loader->DownloadLocalizationVersion(kLive)).Status, SyncStatus::AlreadySynced);
    EXPECT_FALSE(FileUtils::ExistsFile(CachedPath("version.pb.bin")));
}

TEST_F(LocalizationLoaderTest, FailuresLoseNothing) {
    const auto shipped = UnorderedElementsAre(Pair("play", "Play"), Pair("hint", "Hint"));
    EXPECT_THAT(Sync(SyncStatus::Failed, SyncStatus::Failed), shipped) << "nothing is published";

    const std::string version = VersionFile(2, {{"en", {"menu", "board"}}});
    // A connection cut in the middle, an empty body and bytes that don't parse. The empty body
    // would pass as a valid protobuf message, so it needs a check of its own.
    for (const auto& broken :
         {Tests::TestHttpServer::File{.body = version, .isCut = true}, Tests::TestHttpServer::File{.body = ""},
          Tests::TestHttpServer::File{.body = "rubbish"}}) {
        Publish("version.pb.bin", broken);
        EXPECT_THAT(Sync(SyncStatus::Failed, SyncStatus::Failed), shipped);
    }

    Publish("version.pb.bin", {.body = version, .tag = "\"v2\""});
    Publish("menu", {.body = LanguageFile({{"play", "Play!"}}), .tag = "\"m2\""});
    // The failed "board" must not undo "menu", which arrived whole and is used although the
    // language as a whole counts as failed.
    Publish("board", {.body = LanguageFile({{"hint", "Hint!"}}), .tag = "\"b2\"", .isCut = true});
    EXPECT_THAT(Sync(SyncStatus::Updated, SyncStatus::Failed),
                UnorderedElementsAre(Pair("play", "Play!"), Pair("hint", "Hint")))
        << "what did not arrive comes from the game's own copy";

    // "board" is no longer listed here, yet its hint still comes from the packaged copy.
    Publish("version.pb.bin", {.body = VersionFile(3, {{"en", {"menu", "../../../save"}}}), .tag = "\"v3\""});
    Publish("../../../save", {.body = LanguageFile({{"play", "Trap"}})});
    EXPECT_THAT(Sync(SyncStatus::Updated, SyncStatus::Failed),
                UnorderedElementsAre(Pair("play", "Play!"), Pair("hint", "Hint")));
    EXPECT_FALSE(FileUtils::ExistsFile(root / "player/save"));
}

TEST_F(LocalizationLoaderTest, SyncsEachMappedLanguageOnce) {
    Publish("version.pb.bin", {.body = VersionFile(2, {{"de", {"de"}}})});
    Publish("de", {.body = LanguageFile({{"play", "Spielen"}})});
    Finish(loader->DownloadLocalizationVersion(kLive));
    // "nl" is mapped to German and so falls together with "de", which leaves two results in the
    // order of the request.
    const auto results = Finish(loader->SyncLanguages(kLive, {"nl", "de", "en"}));
    // Stops the test here if the size is wrong, since the lines below index into the list.
    ASSERT_EQ(results.size(), 2u);
    EXPECT_EQ(results[0].Language, "de");
    EXPECT_EQ(results[0].Status, SyncStatus::Updated);
    // The downloaded version lists German only, and it decides what can be fetched, even though
    // the packaged one has English.
    EXPECT_EQ(results[1].Message, "No 'en' language files available for 'Production' environment");
    EXPECT_EQ(Finish(loader->SyncLanguages(kLive)).size(), 2u) << "all that are supported";

    // Asks the downloaded level alone, as the multilevel cache would still find the packaged
    // version after clearing.
    EXPECT_TRUE(cached.LoadVersion(kLive));
    loader->ClearCache();
    EXPECT_FALSE(cached.LoadVersion(kLive));
}

TEST_F(LocalizationLoaderTest, KnowsEnvironmentsByTheirFolders) {
    EXPECT_EQ(repository.AvailableEnvironments(), std::vector{kLive});
    EXPECT_EQ(repository.GetEnvironmentType("live"), kLive);
    EXPECT_THROW(repository.GetEnvironmentType("test"), Exception);
}

TEST_F(LocalizationLoaderTest, ACancelledDownloadStoresNothing) {
    Publish("version.pb.bin", {.body = VersionFile(2, {{"en", {"menu"}}})});
    const CancellationSource source;
    const auto download = loader->DownloadLocalizationVersion(kLive, source.Token());
    source.Cancel();
    // Waits without Finish, which would go on to ask the cancelled task for its result.
    Tests::WaitUntil([&] { return download.IsOver(); });
    EXPECT_TRUE(download.IsCancelled());
    EXPECT_FALSE(FileUtils::ExistsFile(CachedPath("version.pb.bin")));
    // A token that is cancelled beforehand stops the load too, before this call returns.
    EXPECT_TRUE(loader->LoadLanguage(table, kLive, "en", source.Token()).IsCancelled());
}

} // namespace
