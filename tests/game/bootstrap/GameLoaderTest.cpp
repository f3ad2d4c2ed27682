#include "game/bootstrap/loading/GameLoader.h"
#include "game/model/config/ConfigModel.h"
#include "tests/game/LoadedGameTest.h"
#include "tests/support/Warnings.h"

#include "framework/backend/messages/Payloads.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/lifecycle/IRestarter.h"

#include <gmock/gmock.h>

using namespace Lexmoor;
using Result = GameLoader::Result;
namespace fs = std::filesystem;

namespace {

class GameLoaderTest : public Tests::LoadedGameTest {
protected:
    std::string File(const std::string& name) const { return Folder() + "/" + name; }
    static std::string VersionFile() {
        return "local_config_version_" + Service<Hardware::IAppInfo>().Version() + ".json";
    }
    static int ConfigVersion() { return Game().Config->GetGlobal<int>("config_version"); }

    /// The built-in configuration under another version, with this player.
    static std::string ServerData(int version, const std::string& user) {
        AttrDic data = Json(Resources::Require<TextAsset>("game")->Text());
        data["config"].AsDic()["globals"].AsDic()["globals"].AsDic().SetValue("config_version", version);
        data.Set("user", Json(user));
        return Documents::ToJson(data);
    }
    static Result LogIn(const std::string& gameData, bool forced = false) {
        return Service<GameLoader>().LoadRemote(*GRPC::AnyExtensions::FromJsonText(gameData), forced, {}).Result();
    }
    static Result LoadOffline() { return Service<GameLoader>().LoadLocal({}).Result(); }
};

} // namespace

TEST_F(GameLoaderTest, WithoutFilesAndNetworkAGuestBeginsWithGold) {
    Load();
    EXPECT_THAT(Player().Name(), testing::StartsWith("Guest"));
    EXPECT_EQ(Owned("gold"), 200);
    EXPECT_EQ(Player().CurrentLevel(), 1);

    auto& content = Service<LevelManager>();
    EXPECT_GE(content.Levels.GetNumOfLevels(), 2000);
    ASSERT_TRUE(content.BonusWordsValues && content.OffensiveWordsValues);
    EXPECT_TRUE(
        content.BonusWordsValues->Contains(WordFreqExtensions::ComputeLongValue("SPOT", content.AlphabetConstraints)));
}

TEST_F(GameLoaderTest, ThePlayerIsSavedOnEveryOccasion) {
    Load();
    const std::function<void()> occasions[] = {
        [this] { Play("background 1"); },
        [] { Service<IGameSaver>().SaveGame(); },
        [this] { PlayUntil([this] { return SavedPlayer()["resources"].AsDic().GetValue("gold") == Owned("gold"); }); },
        [] { Application::Current().quitting.Raise(); },
    };
    for (const auto& occasion : occasions) {
        Player().Resources().Add("gold", 1);
        occasion();
        EXPECT_EQ(SavedPlayer()["resources"].AsDic().GetValue("gold").ToLong(), Owned("gold"));
    }
}

TEST_F(GameLoaderTest, ARestartLosesNothing) {
    Load();
    Player().Resources().Add("gold", 7);
    Service<AppEvents::IAppEvents>().GameWillRestart().Add(1000, [] { Player().Resources().Set("gold", 0); });
    Service<AppEvents::IRestarter>().RestartGame();
    EXPECT_FALSE(Service<GameLoader>().OnAutoSync());
    Play("background 1");
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_EQ(Owned("gold"), 207);
    EXPECT_TRUE(Service<GameLoader>().OnAutoSync());
}

TEST_F(GameLoaderTest, WhatAFullDiskRefusesOutlivesARestartAndIsWrittenLater) {
    Load();
    const Tests::ExpectedLog error("A local copy was not written");
    fs::remove(File("local_user.json"));
    fs::create_directories(File("local_user.json/in_the_way"));
    Player().Resources().Add("gold", 7);
    EXPECT_NO_THROW(Service<IGameSaver>().SaveGame());
    Service<AppEvents::IRestarter>().RestartGame();
    fs::remove_all(File("local_user.json"));
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_EQ(Owned("gold"), 207);
    Play("background 1");
    EXPECT_EQ(SavedPlayer()["resources"].AsDic().GetValue("gold"), 207);
}

TEST_F(GameLoaderTest, ADamagedSaveIsKeptAndTheGameGoesOn) {
    const Tests::ExpectedLog error("LoadLocalData gave an error");
    WriteWholeFile(File("local_user.json"), R"({"name": "Ada", "resour)");
    Load();
    Play("background 1");
    EXPECT_EQ(SavedPlayer()["resources"].AsDic().GetValue("gold"), 200);

    LogIn(ServerData(2, R"({"name": "Server"})"), true);
    WriteWholeFile(File("local_user.json"), "[]");
    EXPECT_EQ(LoadOffline(), Result::Success);
    EXPECT_EQ(Player().Name(), "Server") << "as the server knew them last";

    EXPECT_EQ(ReadWholeFile(File("local_user.damaged_1.json")), R"({"name": "Ada", "resour)");
    EXPECT_EQ(ReadWholeFile(File("local_user.damaged_2.json")), "[]");
}

TEST_F(GameLoaderTest, TheDocumentWithMoreLevelsWins) {
    Load();
    for (const auto& [server, isForced, winner] :
         {std::tuple{R"({"name": "server", "total_levels_completed": 121})", false, "server"},
          {R"({"name": "server", "total_levels_completed": 120})", false, "local"},
          {R"({"name": "server", "total_levels_completed": 10, "forced": true})", false, "server"},
          {R"({"name": "server", "total_levels_completed": 10})", true, "server"}}) {
        WriteWholeFile(File("local_user.json"), R"({"name": "local", "total_levels_completed": 120})");
        EXPECT_EQ(LogIn(ServerData(2, server), isForced), Result::Success);
        EXPECT_EQ(Player().Name(), winner) << server;
    }
}

TEST_F(GameLoaderTest, TheCachedConfigurationServesWhileItIsCurrentAndSound) {
    Load();
    const int builtIn = ConfigVersion();
    AttrDic older = Json(Resources::Require<TextAsset>("config_version")->Text());
    older.SetValue("config_version", 0);
    const Tests::ExpectedLog damaged("is of no use"), unusable("Exception parsing game data");
    const std::tuple<std::string, std::string, int> cases[] = {
        {"unrelated", "", builtIn + 1},
        {VersionFile(), Documents::ToJson(older), builtIn},
        {VersionFile(), R"({"config_version": 99, "content": "of another build"})", builtIn},
        {VersionFile(), "{", builtIn},
        {"local_config.json", "", builtIn},
        {"local_config.json", R"({"config": {"glo)", builtIn},
        {"local_config.json", R"({"config": {}})", builtIn},
    };
    for (const auto& [file, text, version] : cases) {
        LogIn(ServerData(builtIn + 1, "{}"));
        WriteWholeFile(File(file), text);
        EXPECT_EQ(LoadOffline(), Result::Success);
        EXPECT_EQ(ConfigVersion(), version) << file << " " << text;
    }
}

TEST_F(GameLoaderTest, ADamagedCachedConfigurationDoesNotStopTheStart) {
    Load();
    LogIn(ServerData(99, "{}"));
    WriteWholeFile(File("local_config.json"), "\xFF\xFE{");
    const Tests::ExpectedLog damaged("is of no use");
    Load();
    EXPECT_EQ(Owned("gold"), 200);
}

TEST_F(GameLoaderTest, ServerDataThatFailsReplacesAndSavesNothing) {
    Load();
    const std::string sound = ServerData(2, "{}");
    LogIn(sound);
    Service<IGameSaver>().SaveLocalGame();
    const auto save = ReadWholeFile(File("local_user.json"));

    const Tests::ExpectedLog error("Exception parsing game data"), local("LoadLocalData gave an error");
    AttrDic negativeReward = Json(sound);
    negativeReward["config"].AsDic()["globals"].AsDic()["globals"].AsDic().Set(
        "bonus_words_rewards", Documents::FromJson(R"([{"gold": -1}])"));
    for (const std::string& broken :
         {std::string("{"), std::string(R"({"config": {"goals": [{}, {}]}})"), Documents::ToJson(negativeReward)})
        EXPECT_EQ(LogIn(broken), Result::ParseError);

    Play("background 1");
    EXPECT_FALSE(Service<GameLoader>().OnAutoSync());
    EXPECT_EQ(ReadWholeFile(File("local_config.json")), sound);
    EXPECT_EQ(ReadWholeFile(File("local_user.json")), save);
}

TEST_F(GameLoaderTest, ACopyThatCannotBeWrittenFailsNoLoad) {
    Load();
    fs::create_directories(File("local_config.json/in_the_way"));
    const Tests::ExpectedLog error("A local copy was not written");
    EXPECT_EQ(LogIn(ServerData(2, "{}")), Result::Success);
    EXPECT_FALSE(fs::exists(File(VersionFile())));
}
