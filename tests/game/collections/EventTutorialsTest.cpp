/*
 * Opens the tutorials of events on the map and reads their slides as a player sees them. One test
 * gives a feature three slides of its own, pages through them, then spawns the same slides as a
 * popup that cannot be left early. The other asks each event feature for its tutorial and checks
 * that no label in it is empty.
 */
#include "game/features/core/EventFeature.h"
#include "game/features/core/FeatureTutorial.h"
#include "tests/game/map/MapTest.h"

#include "engine/ui/canvas/Image.h"

using namespace Lexmoor;

namespace {

// In English slide_image_en wins over slide_image, so the second slide shows the bowl; the third
// row names no picture at all.
constexpr const char* kSlides = R"([
    {"event_id": "default", "popup_title_tid": "rediz_event_title", "slide_header_tid": "rediz_tutorial_find_title",
     "slide_image": "rediz_tutorial_board"},
    {"event_id": "default", "slide_header_tid": "rediz_tutorial_feed_title", "slide_image": "rediz_tutorial_board",
     "slide_image_en": "rediz_tutorial_bowl"},
    {"event_id": "default", "slide_header_tid": "rediz_tutorial_grow_title"}])";

/// Of the slide with this header; empty without one.
std::string PictureOf(const std::string& header) {
    for (SceneObject* slide : FindByPath("TutorialSlides/slide")) {
        const auto* image = FindByPath("image").empty() ? nullptr : slide->GetInChildren<Image>();
        if (slide->GetInChildren<Text>()->GetText() == Brindle::Locale::LocalizeTextKey(header).Localize())
            return image && image->GetSprite() ? image->GetSprite()->GetTexture()->Name() : "";
    }
    // A text rather than an empty one, since empty already stands for a slide without a picture.
    return "there is no such slide";
}

} // namespace

using EventTutorialsTest = MapTest;

TEST_F(EventTutorialsTest, SlidesHaveTheirOwnPicturesAndMayHaveToBeRead) {
    SetDate("2027-02-18T12:00"); // no event opens by itself
    SwitchOn("rediz_feature");
    GiveConfig(R"({"rediz_feature": {"tutorial_slides": )" + std::string(kSlides) + "}}");
    OpenMapAt(90);
    for (auto* feature : FindServices<IFeature>())
        if (feature->ConfigTableName() == "rediz_feature")
            As<EventFeature>(feature)->ShowTutorial();
    const std::string next = "tap TutorialSlides/next\nframes 60\n";
    Play("wait TutorialSlides\nframes 60");
    EXPECT_EQ(PictureOf("rediz_tutorial_find_title"), "rediz_tutorial_board");
    Play(next);
    EXPECT_EQ(PictureOf("rediz_tutorial_feed_title"), "rediz_tutorial_bowl");
    Play(next);
    EXPECT_EQ(PictureOf("rediz_tutorial_grow_title"), "") << "the first one's row is used again";
    Play("key Escape\ngone TutorialSlides");

    FeatureTutorialSlidesModel slides;
    slides.SetConfig(Documents::FromJson(kSlides).AsList());
    // Spawned with true, the popup withstands Escape on its first slide and has no close button
    // there; two taps on next lead to the third and last, where it can be closed.
    FeatureTutorialSlidesPopupController::SpawnPopup(*slides.TryGetEventSlides(), {}, &Menu().Object(), true);
    Play("wait TutorialSlides\nframes 60\nkey Escape\nframes 60");
    EXPECT_FALSE(IsShown("TutorialSlides/close"));
    Play(next + next + "tap TutorialSlides/close\ngone TutorialSlides");
}

TEST_F(EventTutorialsTest, EachEventExplainsItselfInWordsAndPictures) {
    SwitchOn("rediz_feature"); // its texts are those of the run
    OpenMapAt(90);
    for (auto* feature : FindServices<IFeature>()) {
        auto* event = As<EventFeature>(feature);
        if (!event)
            continue;
        SCOPED_TRACE(feature->ConfigTableName());
        event->ShowTutorial();
        // The popup counts as open once the stack has settled and its top is no longer the menu.
        PlayUntil([] {
            return !UI::Screens().UpdatingStack() && &UI::Screens().CurrentScreen()->Object() != &Menu().Object();
        });
        PlayFor(0.2f);
        SceneObject& popup = UI::Screens().CurrentScreen()->Object();
        for (Text* label : popup.GetAllInChildren<Text>())
            EXPECT_NE(label->GetText(), "") << label->Object().Parent()->Name() << "/" << label->Object().Name();
        // Hidden directly, as a tutorial may refuse Escape; the next feature has to start from the
        // bare map.
        UI::Screens().Hide(UI::Screens().CurrentScreen(), true, true);
        WaitForMap();
    }
}
