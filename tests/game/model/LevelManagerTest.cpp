/*
 * Checks where the level manager takes its levels from: the server's reply, the copy kept on disk
 * or the data shipped with the game. Each source writes its own letter into its levels, so
 * LetterOf shows which one won. A load builds a new manager, which asks the fake server with the
 * hash of the content it has, and the test then completes that call. Between loads just the files
 * in the folder and the shipped resources carry over, which is why tests damage or replace these
 * and load again.
 */
#include "game/model/levels/LevelManager.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/LevelTab.h"
#include "tests/game/model/ModelTest.h"

#include "engine/assets/AssetKinds.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Files.h"

using namespace Lexmoor;
using Tab = ILevelContentSource::Tab;
using Reply = std::optional<std::vector<Tab>>;

namespace {

// Leaves each call open until the test completes it, so replies can come late, out of turn or not
// at all. The tabs and the token are those of the latest call.
struct Server : Object, ILevelContentSource {
    Task<Reply> GetPartial(std::string, std::vector<Tab> tabs, CancellationToken token) override {
        asked = std::move(tabs);
        cancellation = token;
        return calls.emplace_back().GetTask();
    }

    std::vector<Tab> asked;
    CancellationToken cancellation;
    std::deque<TaskCompletion<Reply>> calls;
};

/// So many levels, whose one letter tells where they came from.
std::string Rows(int count, char letter) {
    std::string rows;
    for (int i = 0; i < count; ++i)
        rows += std::string(i ? "," : "") + R"({"data":{"letters":[")" + letter + R"("]}})";
    return "[" + rows + "]";
}

class LevelManagerTest : public Tests::ModelTest {
protected:
    // The text kind is registered and the data shipped before any manager exists. The shipped
    // content is three levels with the letter B and a hard variant of level 2 with the letter H.
    LevelManagerTest() {
        Resources::AddKind<TextAsset>({".txt"}, [](const std::string&, std::string bytes) {
            return std::make_shared<TextAsset>(std::move(bytes));
        });
        Ship("english_levels_bundle_data", Rows(3, 'B'));
        Ship("english_levels_bundle_hash", "built-in");
        Ship("english_alt_levels_bundle_data",
             R"([{"level_id": 2, "difficulty": "hard", "data": {"letters": ["H"]}}])");
    }
    void BindMore(Container& container) override { container.Bind<ILevelContentSource>().ToInstance(&server); }
    static void Ship(const std::string& name, std::string text) {
        Resources::Override(name, std::make_shared<TextAsset>(std::move(text)));
    }

    /// As at a start of the game.
    void Ask() {
        // Destroys the previous manager, so nothing it held in memory can help the next one.
        manager.emplace();
        // Counts only the parsing of the main levels. A count of 0 after a load means that they
        // came from the partitions.
        manager->LanguageAttrParseEnd.Add([this](const auto& tab) { parses += tab.TabName == "levels"; });
        parses = finishes = 0;
        manager->LoadLanguage("english", "en", [this] { ++finishes; });
    }
    void Load(Reply reply) {
        Ask();
        // Completes the latest call. The load must finish within this call and exactly once,
        // whatever the reply was.
        server.calls.back().TrySetResult(std::move(reply));
        EXPECT_EQ(finishes, 1);
    }
    void LoadNew(int count) { Load({{{"levels", "new", Rows(count, 'S')}}}); }
    void LoadUnchanged() {
        // An empty hash marks a tab as unchanged, whether its data is an empty list or an empty
        // string. The trivia row that is no object and the unknown tab must not disturb the
        // levels.
        Load({{{"levels", "", "[]"}, {"alt_levels", "", ""}, {"trivia", "x", "[1]"}, {"?", "", ""}}});
    }

    char LetterOf(int level) {
        const auto model = manager->Levels.GetLevel(level);
        return model ? static_cast<char>(model->Letters.at(0)) : '-';
    }
    std::string File(const std::string& name) const { return folder / "english_levels_" + name; }

    Server server;
    std::optional<LevelManager> manager;
    int parses = 0;
    int finishes = 0;
};

} // namespace

TEST_F(LevelManagerTest, OfflineTheBuiltInLevelsServe) {
    Load(std::nullopt);
    ASSERT_EQ(server.asked.size(), 9u);
    EXPECT_EQ(server.asked[0].Id + " " + server.asked[0].Hash + " " + server.asked[8].Id, "levels built-in ridozud");
    // Levels count from 1, so with three of them -1, 0 and 4 do not exist.
    EXPECT_EQ((std::string{LetterOf(-1), LetterOf(0), LetterOf(2), LetterOf(3), LetterOf(4)}), "--BB-");
    // Level 2 has a hard variant and shows H, while level 1 has none and keeps its normal row.
    Player().PlayerDynamicDifficulty = LevelDifficulty::Hard;
    EXPECT_EQ((std::string{LetterOf(1), LetterOf(2)}), "BH");
}

TEST_F(LevelManagerTest, AModesRowsAreReadWhenTheyAreAskedFor) {
    Ship("english_trivia_bundle_data", Rows(2, 'T'));
    Ask();
    std::vector<int> taken;
    LevelTab tab;
    // Registering only leaves the callback. The rows are handed over at the first Read, and the
    // second Read does not deliver them again.
    tab.Register(*manager, LevelManager::LevelType::Trivia,
                 [&](const AttrList& rows) { taken.push_back(rows.Count()); });
    server.calls.back().TrySetResult(std::nullopt);
    EXPECT_TRUE(taken.empty());
    tab.Read();
    tab.Read();
    EXPECT_EQ(taken, std::vector{2});
}

TEST_F(LevelManagerTest, NewLevelsAreKeptAndNotParsedAgainWhileUnchanged) {
    LoadNew(250);
    EXPECT_EQ(ReadWholeFile(File("dataV2.json")), Rows(250, 'S'));
    // Partitions hold 100 levels and count from 0, so 250 levels make files of 100, 100 and 50,
    // and this one holds levels 201 to 250.
    EXPECT_EQ(ReadWholeFile(File("v2_2.json")), Rows(50, 'S'));

    LoadUnchanged();
    EXPECT_EQ(server.asked[0].Hash, "new");
    EXPECT_EQ((std::string{LetterOf(101), LetterOf(250), LetterOf(251)}), "SS-");
    // The number is that of the whole list and not the place within the partition, which would be
    // 50.
    EXPECT_EQ(manager->Levels.GetLevel(250)->Level, 250);
    for (const int outside : {0, -1, 1'000'000})
        EXPECT_FALSE(manager->Levels.GetLevel(outside));
    EXPECT_EQ(parses, 0);
    // The trivia reply had a hash but no usable row, so it was not kept.
    EXPECT_FALSE(std::filesystem::exists(folder / "english_trivia_dataV2.json"));

    // Without a server the kept copy still goes before the shipped levels.
    Load(std::nullopt);
    EXPECT_EQ(LetterOf(250), 'S');
}

TEST_F(LevelManagerTest, DamagedPartitionsAreMadeAnew) {
    // A null text means that the file is deleted. With 120 levels, v2_1.json holds 101 to 120. The
    // number file must match exactly: even 0120, which reads as the same number, is refused.
    const std::pair<const char*, const char*> damages[] = {
        {"v2_1.json", nullptr}, {"v2_1.json", "[{\"da"}, {"v2_1.json", "[]"},   {"v2_1.json", "[1]"},
        {"v2_num.txt", "-5"},   {"v2_num.txt", "0120"},  {"v2_num.txt", "900"}, {"v2_num.txt", "2000000000"},
        {"v2_num.txt", "12"},   {"v2_num.txt", nullptr}};
    LoadNew(120);
    for (const auto& [file, text] : damages) {
        text ? WriteWholeFile(File(file), text) : void(std::filesystem::remove(File(file)));
        // The first load finds the damage, parses the full data once and writes the partitions
        // again. The second needs no parsing, which proves the repair and gives the next damage an
        // intact start.
        for (const int expectedParses : {1, 0}) {
            LoadUnchanged();
            EXPECT_EQ((std::string{LetterOf(101), LetterOf(121)}), "S-") << file;
            EXPECT_EQ(parses, expectedParses) << file;
        }
    }
}

TEST_F(LevelManagerTest, PartitionsServeOnlyTheContentTheyWereMadeFrom) {
    Load(std::nullopt);
    // The partitions now on disk were made from the B levels. The new shipped hash must rule them
    // out, or the old levels would outlive the update.
    Ship("english_levels_bundle_data", Rows(3, 'U'));
    Ship("english_levels_bundle_hash", "updated app");
    LoadUnchanged();
    EXPECT_EQ(LetterOf(1), 'U');
}

TEST_F(LevelManagerTest, AHashIsNotSentWithoutItsData) {
    // Data that is cut short, is no list or is empty. Had the hash "new" been sent, the server
    // could answer that nothing changed and leave the game without those levels.
    for (const char* damaged : {"[{\"da", "{}", ""}) {
        LoadNew(5);
        WriteWholeFile(File("dataV2.json"), damaged);
        LoadUnchanged();
        EXPECT_EQ(server.asked[0].Hash, "built-in");
        EXPECT_EQ(LetterOf(1), 'B');
    }
}

TEST_F(LevelManagerTest, ABrokenReplyLeavesTheLocalCopy) {
    LoadNew(5);
    const Tests::ExpectedLog error("Error reading data");
    Load({{{"levels", "broken", "[{"}}});
    EXPECT_EQ(LetterOf(5), 'S');
    Load(std::vector<Tab>()); // which says nothing of the levels
    EXPECT_EQ(LetterOf(5), 'S');
    // The hash of the broken reply must not be saved, or the next request would claim content that
    // never arrived.
    EXPECT_EQ(ReadWholeFile(File("hashV2.txt")), "new");
}

TEST_F(LevelManagerTest, ALateReplyIsDiscarded) {
    Ask();
    // A second load replaces the first while its call is still open. Adding 10 instead of 1 tells
    // the two callbacks apart, and the reply to the first call triggers neither.
    manager->LoadLanguage("english", "en", [this] { finishes += 10; });
    server.calls[0].TrySetResult(Reply{{{"levels", "late", Rows(1, 'L')}}});
    EXPECT_EQ(finishes, 0);

    // Cancelling again changes nothing. The load still finishes once, with the shipped levels, and
    // the reply that follows is neither used nor written to disk.
    manager->CancelLoad();
    manager->CancelLoad();
    EXPECT_TRUE(server.cancellation.IsCancelled());
    server.calls[1].TrySetResult(Reply{{{"levels", "late", Rows(1, 'L')}}});
    EXPECT_EQ(finishes, 10);
    EXPECT_EQ(LetterOf(1), 'B');
    EXPECT_FALSE(std::filesystem::exists(File("hashV2.txt")));
}

TEST_F(LevelManagerTest, ASilentServerIsNotWaitedFor) {
    Ask();
    // The fake server gives up its call when it is cancelled. The subscription must be held until
    // then, or the call would stay open.
    const Subscription call = server.cancellation.Register([&] { server.calls.back().TrySetResult(Reply()); });
    // Just past the limit, the timeout cancels the request. What it posts runs on the main thread,
    // so RunPosted must follow before the load can finish.
    clock.Advance(manager->RequestTimeout + 1);
    MainThread::RunPosted();
    EXPECT_EQ(finishes, 1);
    EXPECT_EQ(LetterOf(1), 'B');
}
