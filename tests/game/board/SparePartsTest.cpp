// Parts for templates, which no screen of the game has at present.

#include "game/board/end/EndLevelWidgets.h"
#include "game/board/popups/BonusWordsPopupController.h"
#include "game/map/campaign/StandardLevelMapModifier.h"
#include "tests/game/board/BoardTest.h"

#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

class SparePartsTest : public BoardTest {
protected:
    void SetUp() override { Open({Stop()}); }

    template <class Part>
    Part& Make(const std::string& parts) {
        SceneObject& layer = *Scene().Board().Config.BoardFxContainer;
        return *Template("tests/part", "object part {\n" + parts + "\n}").Instantiate(&layer).Get<Part>();
    }
};

TEST_F(SparePartsTest, EventPointsReportTheirArrivalBeforeTheyFade) {
    auto& points = Make<TravelingEventPoints>("TravelElementUI { appearTime: 0, travelTime: 0.5, arrivalTime: 5 }\n"
                                              "TravelingEventPoints");
    bool hasArrived = false;
    points.OnComplete.Add([&] { hasArrived = true; });
    points.TravelTo({});
    PlayFor(0.4);
    EXPECT_FALSE(hasArrived);
    PlayFor(0.2);
    EXPECT_TRUE(hasArrived);
}

TEST_F(SparePartsTest, TheExplanationOfBonusWordsFadesOnce) {
    auto& explanation = Make<BonusWordsPopupTutorialController>(
        "CanvasGroup\nButton\nBonusWordsPopupTutorialController { confirmButton: root, canvasGroup: root }");
    int closed = 0;
    explanation.SetOnCloseAction([&] { ++closed; });
    explanation.Init();
    for (int tap = 0; tap < 2; ++tap)
        explanation.Get<Button>()->clicked();
    EXPECT_TRUE(explanation.Object().IsActive());
    PlayFor(0.5);
    EXPECT_FALSE(explanation.Object().IsActive());
    EXPECT_EQ(closed, 1);
}

TEST_F(SparePartsTest, ThePortraitIsOfWhoeverIsNextToTheLevel) {
    const std::string frame = "Image\nobject holder {\nobject portrait { Image }\n}\n"
                              "object level {\nText\nLocalizedText { key: \"map.endless_level\" }\n}\n"
                              "EndLevelPortraitWidget { levelText: level, portrait: holder/portrait }";
    EventModeHandlers& handlers = Board().Handlers();
    auto& alone = Make<EndLevelPortraitWidget>(frame);
    alone.SetNextPlayer(handlers, kLevel);
    EXPECT_FALSE(alone.Object().Find("holder")->IsActive());
    EXPECT_FALSE(alone.Object().Find("level")->IsActive());

    handlers.MapModifier = std::make_shared<StandardLevelMapModifier>();
    auto& ahead = Make<EndLevelPortraitWidget>(frame);
    ahead.SetNextPlayer(handlers, kLevel);
    PlayFor(0.5);
    EXPECT_TRUE(ahead.Object().Find("holder")->IsActive());
    EXPECT_TRUE(ahead.Object().Find("holder/portrait")->Get<Image>()->GetSprite());
}

} // namespace
} // namespace Lexmoor
