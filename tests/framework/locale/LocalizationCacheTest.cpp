/*
 * Checks the cache of downloaded texts, the one for texts that ship with the game, and the
 * multilevel cache that reads the first and completes it from the second. StoreVersion and
 * StoreTexts wrap serialized files in an HTTP response, as a download would, and TextsOf loads a
 * language through both levels into one table. The version file names the files of each language,
 * so a test that needs both stores the version first. Damage is done to the files directly, behind
 * the back of the cache.
 */
#include "tests/framework/locale/LocaleTest.h"
#include "tests/support/Warnings.h"

#include "framework/backend/http/HttpResponse.h"
#include "framework/locale/download/LocalizationRepository.h"
#include "framework/locale/files/LanguageDataFile.h"
#include "framework/locale/files/LocalizationCache.h"
#include "framework/locale/files/LocalizationMultilevelCache.h"
#include "framework/locale/files/LocalizationVersionFile.h"
#include "framework/locale/table/Localization.h"

#include <gmock/gmock.h>

namespace {

using namespace Brindle;
using namespace Brindle::Locale;
using testing::Pair;
using testing::UnorderedElementsAre;

constexpr auto kLive = EnvironmentType::Production;

// The quotes are part of an entity tag. With an empty tag the header is left out altogether, as
// from a server that sends none.
Network::HttpResponse Downloaded(const std::string& bytes, const std::string& tag = "\"1\"") {
    Network::HttpResponse response;
    response.Body = bytes;
    if (!tag.empty())
        response.Headers["ETag"] = tag;
    return response;
}

class LocalizationCacheTest : public Tests::LocaleTest {
protected:
    // Each version carries the same update number, 1, and the cache takes it all the same: it does
    // not compare versions here.
    bool StoreVersion(const std::map<std::string, std::vector<std::string>>& languages) {
        return cache.UpdateVersion(kLive,
                                   LocalizationVersionFile::CreateFromHttp(Downloaded(VersionFile(1, languages))));
    }
    bool StoreTexts(const std::string& file, const std::map<std::string, std::string>& texts,
                    const std::string& tag = "\"1\"") {
        return cache.UpdateLanguageData(kLive,
                                        LanguageDataFile::CreateFromHttp(file, Downloaded(LanguageFile(texts), tag)));
    }
    // The files go into the table in the order the cache gives them, so the result shows which one
    // wins when several hold a key.
    std::map<std::string, std::string> TextsOf(const std::string& language) const {
        Localization table;
        for (const auto& file : both.LoadLanguageDataFiles(kLive, language))
            file.Load(table);
        return table.Strings();
    }

    // The order of these members matters: the caches take the address of the repository, and the
    // last one is built from the two before it.
    LocalizationRepository repository{"", "game", {{kLive, "live", ""}}};
    LocalizationCache cache{LocalizationCache::CacheMode::Cache, &repository};
    LocalizationCache bundled{LocalizationCache::CacheMode::Bundled, &repository};
    LocalizationMultilevelCache both{cache, bundled};
};

TEST_F(LocalizationCacheTest, ANewVersionClearsWhatItNoLongerLists) {
    StoreVersion({{"en", {"en"}}, {"de", {"de"}}});
    StoreTexts("en", {{"a", "A"}});
    StoreTexts("de", {{"a", "Ä"}});
    EXPECT_TRUE(StoreVersion({{"en", {"en"}}}));
    // The text file that is still listed keeps its tag, so a new version does not force it to be
    // fetched again.
    EXPECT_TRUE(cache.LoadLanguageDataFile(kLive, "en")->GetEtag());
    EXPECT_FALSE(FileUtils::ExistsFile(CachedPath("de")));
    EXPECT_EQ(cache.LoadVersion(kLive)->GetEtag()->ToHttpHeader(), "\"1\"");
}

TEST_F(LocalizationCacheTest, WhatCouldNotBeStoredChangesNothing) {
    StoreVersion({{"de", {"de"}}});
    StoreTexts("de", {{"a", "Ä"}});
    FileUtils::DeleteFile(CachedPath("version.pb.bin"));
    FileUtils::CreateDirectory(CachedPath("version.pb.bin")); // nothing can be written there
    const Tests::ExpectedLog log("version.pb.bin");
    // The file of the old version must survive, so nothing may be deleted before the new version
    // is written.
    EXPECT_FALSE(StoreVersion({{"en", {"en"}}}));
    EXPECT_TRUE(FileUtils::ExistsFile(CachedPath("de")));
}

TEST_F(LocalizationCacheTest, NamesFromTheServerReachNothingElse) {
    const std::string save = root / "player/save.json";
    FileUtils::WriteAllBytes(save, "progress");
    // Names that lead out of the folder, or onto the files the cache keeps for itself. The last
    // one needs its length of 5, as the string would otherwise end at the zero byte and be a plain
    // "en".
    const std::vector<std::string> names{"",
                                         ".",
                                         "..",
                                         "../../save.json",
                                         "a\\b",
                                         save,
                                         "/etc",
                                         "metadata.pb.bin",
                                         "version.pb.bin",
                                         std::string("en\0.x", 5)};
    StoreVersion({{"en", names}});
    for (const std::string& name : names)
        EXPECT_FALSE(StoreTexts(name, {{"a", "A"}})) << name;
    EXPECT_TRUE(cache.LoadLanguageDataFiles(kLive, "en").empty());
    // Deleting goes by the listed names too, so it must pass over the path of the player's save.
    cache.DeleteAllLanguageData(kLive, "en");
    EXPECT_EQ(FileUtils::ReadAllBytes(save), "progress");
    EXPECT_TRUE(cache.LoadVersion(kLive));
}

TEST_F(LocalizationCacheTest, TheGamesOwnCopyCompletesWhatWasDownloaded) {
    Package({{"version.pb.bin", VersionFile(0, {{"en", {"menu", "board"}}, {"de", {"de"}}})},
             {"menu", LanguageFile({{"play", "Play"}, {"old", "Old"}})},
             {"board", LanguageFile({{"hint", "Hint"}})},
             {"de", LanguageFile({{"play", "Spielen"}})}});
    EXPECT_THAT(TextsOf("en"), UnorderedElementsAre(Pair("play", "Play"), Pair("old", "Old"), Pair("hint", "Hint")));

    // "more" is listed but not stored yet, so "hint" still comes from the packaged "board". "old"
    // is missing from the downloaded "menu" and is filled in from the packaged one.
    StoreVersion({{"en", {"menu", "more"}}, {"de", {"de_2"}}});
    StoreTexts("menu", {{"play", "Play!"}});
    EXPECT_THAT(TextsOf("en"), UnorderedElementsAre(Pair("play", "Play!"), Pair("old", "Old"), Pair("hint", "Hint")));
    EXPECT_THAT(TextsOf("de"), UnorderedElementsAre(Pair("play", "Spielen"))) << "nothing of it was downloaded";
    StoreTexts("more", {{"hint", "Hint!"}});
    EXPECT_THAT(TextsOf("en"), UnorderedElementsAre(Pair("play", "Play!"), Pair("old", "Old"), Pair("hint", "Hint!")))
        << "a text that only this version of the game knows";

    both.Clear();
    // The packaged version remains after clearing, with its three files "menu", "board" and "de".
    EXPECT_EQ(both.LoadVersion(kLive)->GetLanguageDataFiles().size(), 3u);
}

TEST_F(LocalizationCacheTest, DamagedFilesCountAsMissing) {
    Package({{"version.pb.bin", VersionFile(0, {{"en", {"en"}}})}, {"en", LanguageFile({{"play", "Play"}})}});
    StoreVersion({{"en", {"en"}}});
    StoreTexts("en", {{"play", "Play!"}});
    FileUtils::WriteAllBytes(CachedPath("en"), "rubbish");
    {
        const Tests::ExpectedLog log("live/en");
        EXPECT_THAT(TextsOf("en"), UnorderedElementsAre(Pair("play", "Play")));
    }
    // Reading a damaged file also removes it, so it is gone for the next load.
    EXPECT_FALSE(FileUtils::ExistsFile(CachedPath("en")));
    // No bytes at all parse as a valid, empty protobuf message, so a parser's failure alone would
    // not reveal this file.
    FileUtils::WriteAllBytes(CachedPath("en"), "");
    EXPECT_FALSE(cache.LoadLanguageDataFile(kLive, "en")) << "its tag must not keep it so";

    FileUtils::WriteAllBytes(CachedPath("metadata.pb.bin"), "rubbish");
    // Only the tag is lost with the metadata; the version itself still loads.
    EXPECT_FALSE(cache.LoadVersion(kLive)->GetEtag());

    FileUtils::WriteAllBytes(CachedPath("version.pb.bin"), "rubbish");
    const Tests::ExpectedLog log("version.pb.bin");
    EXPECT_EQ(both.LoadVersion(kLive)->GetLanguageDataFiles().size(), 1u);
}

TEST_F(LocalizationCacheTest, FilesThatCantBeReadCountAsMissing) {
    Package({{"version.pb.bin", VersionFile(0, {{"en", {"en"}}})}, {"en", LanguageFile({{"play", "Play"}})}});
    // Stores a good state first, since the call before has left a link in it. The file has to be
    // deleted because a link can't be created over an existing one.
    const auto close = [this](const std::string& file) {
        StoreVersion({{"en", {"en"}}});
        StoreTexts("en", {{"play", "Play!"}});
        FileUtils::DeleteFile(CachedPath(file));
        std::filesystem::create_symlink("/proc/self/mem", CachedPath(file)); // opens, but can't be read, even by root
    };
    close("metadata.pb.bin");
    EXPECT_FALSE(cache.LoadVersion(kLive)->GetEtag());
    EXPECT_TRUE(StoreTexts("en", {{"play", "Go"}}));
    EXPECT_EQ(TextsOf("en").at("play"), "Go");

    close("version.pb.bin");
    const Tests::ExpectedLog log("version.pb.bin");
    // Without a readable version the downloaded "Play!" is passed over, and the packaged list and
    // its "Play" are used.
    EXPECT_EQ(TextsOf("en").at("play"), "Play");

    const std::string packaged = PackagedPath("metadata.pb.bin");
    FileUtils::DeleteFile(packaged);
    std::filesystem::create_symlink("/proc/self/mem", packaged);
    EXPECT_EQ(TextsOf("en").at("play"), "Play");
    EXPECT_TRUE(std::filesystem::is_symlink(packaged)) << "what ships with the game is never changed";
}

TEST_F(LocalizationCacheTest, AVolatileCacheHoldsForOneRun) {
    LocalizationCache first(LocalizationCache::CacheMode::Volatile, &repository);
    EXPECT_TRUE(first.UpdateLanguageData(
        kLive, LanguageDataFile::CreateFromHttp("en", Downloaded(LanguageFile({{"play", "Play"}})))));
    EXPECT_TRUE(first.LoadLanguageDataFile(kLive, "en"));
    // Has the same mode and repository as the first, yet must not see what the first has stored.
    const LocalizationCache second(LocalizationCache::CacheMode::Volatile, &repository);
    EXPECT_FALSE(second.LoadLanguageDataFile(kLive, "en"));
    first.Clear();
    EXPECT_FALSE(FileUtils::ExistsDirectory(first.CachePath()));
}

TEST_F(LocalizationCacheTest, AFileWithoutATagLosesTheOldOne) {
    StoreVersion({{"en", {"en"}}});
    StoreTexts("en", {{"play", "Play"}});
    StoreTexts("en", {{"play", "Play!"}}, "");
    // An old tag kept beside the new text would make a later request ask about content that is no
    // longer here.
    EXPECT_FALSE(cache.LoadLanguageDataFile(kLive, "en")->GetEtag());
}

TEST(LocalizationFiles, EntityTagsReadAsTheyWereWritten) {
    EXPECT_FALSE(Etag::Parse(Downloaded("", "")));
    for (const std::string tag : {"\"x\"", "W/\"x\""}) {
        // The weak mark "W/" is not part of the id, but the header must give it back as it came.
        EXPECT_EQ(Etag::Parse(Downloaded("", tag))->Id, "x");
        EXPECT_EQ(Etag::Parse(Downloaded("", tag))->ToHttpHeader(), tag);
    }
}

TEST_F(LocalizationCacheTest, WrittenLineFeedsAndTabsBecomeReal) {
    Package({{"version.pb.bin", VersionFile(0, {{"en", {"en"}}})}, {"en", LanguageFile({{"a", R"(1\n2\t3\\n)"}})}});
    // A doubled backslash is no escape of its own: the first one stays and the second joins the
    // "n" to become a line feed.
    EXPECT_EQ(TextsOf("en").at("a"), "1\n2\t3\\\n");
}

} // namespace
