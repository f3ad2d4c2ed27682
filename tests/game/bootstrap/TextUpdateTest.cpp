/*
 * Plays the game against a local HTTP server that offers a version list and language files, and
 * checks on accept_terms that new words appear and that bad updates change nothing. Publish must
 * come before the Start that is to fetch its files. The game's folder outlives the starts within a
 * test, so what one start has stored meets the next.
 */
#include "tests/framework/backend/http/TestHttpServer.h"
#include "tests/game/GameTest.h"
#include "tests/support/Warnings.h"

#include "framework/core/io/FileUtils.h"
#include "framework/locale/LocalizationSettings.h"

#include "BR/Rpc/Locale/LocalizationLanguageFile.pb.h"
#include "BR/Rpc/Locale/LocalizationVersion.pb.h"

#include <gtest/gtest.h>

using namespace Brindle;

namespace {

/// The game with a translations server, whose English is that of the game and one file more.
class TextUpdateTest : public Tests::GameTest {
protected:
    using File = Tests::TestHttpServer::File;

    TextUpdateTest() {
        Lexmoor::RegisterGame();
        _settings = Dependency::BuildTimeSettings::Load<Locale::LocalizationSettings>();
        _settings->ServerUrl = _server.Url();
    }
    // The server ends with this fixture, so its address must not stay in settings that other
    // holders of the shared pointer may still read.
    ~TextUpdateTest() override { _settings->ServerUrl.clear(); }

    // Counts last_update up with each call, 1 for the first, so that the game sees a newer
    // version. The tag of en.pb.bin stays because its bytes do; the other file's tag is the
    // caller's.
    void Publish(const std::string& fileName, File file) {
        br::protobuf::locale::VersionFileData version;
        version.set_last_update(++_time);
        auto& english = (*version.mutable_languages())["en"];
        english.add_files("en.pb.bin");
        english.add_files(fileName);
        Put("version.pb.bin", {.body = version.SerializeAsString()});
        Put("en.pb.bin", {.body = FileUtils::ReadAllBytes("assets/localization/en.pb.bin"), .tag = "\"1\""});
        Put(fileName, std::move(file));
    }
    static std::string AcceptSays(const std::string& text) {
        br::protobuf::locale::LanguageFileData data;
        auto* entry = data.add_entries();
        entry->set_key("legal_terms.accept");
        entry->set_value(text);
        return data.SerializeAsString();
    }

    /// Plays until the server was asked for the last file and the answer has had time to arrive.
    void PlayThroughUpdate() {
        Start();
        // One update takes three requests: version.pb.bin, en.pb.bin and the published file. They
        // are summed over the polls, as one poll may see just some of them.
        size_t requests = 0;
        PlayUntil([&] { return (requests += _server.TakeRequests().size()) >= 3; });
        Play("frames 60");
    }

private:
    void Put(const std::string& fileName, File file) {
        _server.Put("/deploy/lexmoor/mobile/localhost/" + fileName, std::move(file));
    }

    Tests::TestHttpServer _server;
    std::shared_ptr<Locale::LocalizationSettings> _settings;
    unsigned _time = 0;
};

} // namespace

TEST_F(TextUpdateTest, NewWordsReachTheScreenAndStay) {
    Publish("news", {.body = AcceptSays("I agree"), .tag = "\"1\""});
    Start();
    PlayUntil([] { return TextOf("accept_terms") == "I agree"; });
    Start();
    PlayUntil([] { return TextOf("accept_terms") == "I agree"; });

    // The server still offers the tag that this file came with, so an unchanged tag must not make
    // the game settle for the damaged copy.
    FileUtils::WriteAllText(Folder() + "/localization/localhost/news", "rubbish");
    const Tests::ExpectedLog log("localhost/news");
    Start();
    PlayUntil([] { return TextOf("accept_terms") == "I agree"; });
}

TEST_F(TextUpdateTest, WhatGoesWrongOnTheWayLosesNothing) {
    Publish("news", {.body = AcceptSays("I agree"), .tag = "\"1\""});
    PlayThroughUpdate();
    // This is where the last fault's name leads: seen from localization/localhost, where news is
    // kept, ../../save is this file.
    const std::string save = Folder() + "/save";
    FileUtils::WriteAllText(save, "progress");
    const struct {
        const char* fileName;
        File file;
    } faults[] = {
        {"news", {.body = AcceptSays("Cut short"), .tag = "\"2\"", .isCut = true}},
        {"news", {.body = "rubbish", .tag = "\"2\""}},
        {"../../save", {.body = AcceptSays("Stolen")}},
    };
    for (const auto& fault : faults) {
        SCOPED_TRACE(fault.file.body);
        Publish(fault.fileName, fault.file);
        PlayThroughUpdate();
        EXPECT_EQ(TextOf("accept_terms"), "I agree");
        EXPECT_EQ(FileUtils::ReadAllText(save), "progress");
    }
    Start();
    // The last version has no news.
    PlayUntil([] { return IsShown("accept_terms") && TextOf("accept_terms") != "I agree"; });
}
