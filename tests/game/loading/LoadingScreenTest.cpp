#include "game/loading/GameLoadingController.h"
#include "tests/game/map/MapTest.h"

#include "engine/assets/Template.h"

namespace Lexmoor {

TEST(LoadingText, FadesInCharacterByCharacterAndSkipsBlanks) {
    LoadingTextAnimation text("a é");
    EXPECT_EQ(text.Advance(1.9f), "a é");
    text.Advance(0.0999f);
    EXPECT_EQ(text.Advance(0.05f), "<color=#ffffff96>a</color><color=#ffffff00> é</color>");
    EXPECT_EQ(text.Advance(0.05f), "a <color=#ffffff2c>é</color><color=#ffffff00></color>");
    EXPECT_EQ(text.Advance(0.1f), "a é");
    EXPECT_EQ(text.Advance(1), "a é");
}

TEST_F(MapTest, AnIntroLastsAsLongAsItsSound) {
    OpenMapAt(12);
    Template screen("intro", R"(object intro { LMIntroSceneController { sound: "btn_close" } })");
    auto& intro = *screen.Instantiate().Get<LMIntroSceneController>();
    bool isOver = false;
    intro.Init([&] { isOver = true; });
    EXPECT_TRUE(intro.IntroRunning());
    PlayUntil([&] { return isOver; });
    EXPECT_FALSE(intro.IntroRunning());
}

} // namespace Lexmoor
