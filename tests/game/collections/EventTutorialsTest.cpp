#include "game/features/core/EventFeature.h"
#include "tests/game/map/MapTest.h"

using namespace Lexmoor;

using EventTutorialsTest = MapTest;

TEST_F(EventTutorialsTest, EachEventExplainsItselfInWordsAndPictures) {
    SwitchOn("rediz_feature"); // its texts are those of the run
    OpenMapAt(90);
    for (auto* feature : FindServices<IFeature>()) {
        auto* event = As<EventFeature>(feature);
        if (!event)
            continue;
        SCOPED_TRACE(feature->ConfigTableName());
        event->ShowTutorial();
        PlayUntil([] {
            return !UI::Screens().UpdatingStack() && &UI::Screens().CurrentScreen()->Object() != &Menu().Object();
        });
        PlayFor(0.2f);
        SceneObject& popup = UI::Screens().CurrentScreen()->Object();
        for (Text* label : popup.GetAllInChildren<Text>())
            EXPECT_NE(label->GetText(), "") << label->Object().Parent()->Name() << "/" << label->Object().Name();
        UI::Screens().Hide(UI::Screens().CurrentScreen(), true, true);
        WaitForMap();
    }
}
