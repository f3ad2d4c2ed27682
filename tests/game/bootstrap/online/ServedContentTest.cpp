/*
 * Changes data on the test server and checks what the running game makes of it. The tests read
 * prices, levels and definitions through the game's services, so loading, storing and lookup are
 * covered together.
 */
#include "game/model/config/ConfigModel.h"
#include "game/model/definitions/Dictionary.h"
#include "game/model/levels/LevelModel.h"
#include "game/services/Clients.h"
#include "tests/game/OnlineTest.h"

#include "framework/runtime/lifecycle/IRestarter.h"

#include "Lexmoor/Rpc/dictionary_service.pb.h"

#include <gmock/gmock.h>

using namespace Lexmoor;

namespace {

class ServedContentTest : public Tests::OnlineTest {
protected:
    static std::int64_t HintPrice() {
        return Service<ConfigModel>().GetBoosterGlobal<ResourcePool>("hint_cost")["gold"];
    }
    static std::u32string FirstLetters() { return Service<LevelManager>().Levels.GetLevel(1)->OriginalLetters; }
};

TEST_F(ServedContentTest, APriceAndALevelChangedOnTheServerShowAtTheNextStartAndOfflineAfterwards) {
    Launch();
    // Makes sure that the 7 seen later comes from the server and was not the price all along.
    EXPECT_NE(HintPrice(), 7);
    Edit("globals", "boosters",
         [](const Attr& boosters) { boosters.AsDic().Set("hint_cost", Json(R"({"gold": 7})")); });
    ServeLevel(1, R"({"letters": ["D", "O", "G"], "board": [["D", "O", "G"]]})");
    // The order matters: the online run fetches the changed data, and the offline run can only
    // show what that one stored.
    for (const Network network : {Network::Online, Network::Offline}) {
        Launch(network);
        EXPECT_EQ(HintPrice(), 7);
        EXPECT_TRUE(FirstLetters() == U"DOG");
    }
}

TEST_F(ServedContentTest, AWordHasItsDefinition) {
    Launch();
    const auto query = Service<DictionaryQueryManager>().StartQuery({"CAT"}, {});
    PlayUntil([&] { return query->HasFinished(); });
    ASSERT_EQ(query->SuccessfulWords().size(), 1);
    EXPECT_THAT(query->SuccessfulWords()[0].Definition, testing::HasSubstr("feline"));
}

TEST_F(ServedContentTest, ACallBetweenTwoRunsNeverLeaves) {
    Launch();
    Service<Brindle::AppEvents::IRestarter>().RestartGame();
    // No frame is played after the restart is asked for, so the call falls between the two runs.
    // It has to fail at once, without a wait.
    const auto call = Service<DictionaryServiceClient>().DefineWordsAsync({});
    ASSERT_TRUE(call.IsFaulted());
    EXPECT_THAT(MessageOf(call.Error()), testing::HasSubstr("Cancelled"));
}

} // namespace
