// The board, the map and the end of a level with all the buttons that features may have there, at once.

#include "game/board/combos/ComboController.h"
#include "game/board/end/EndLevelNeighbours.h"
#include "game/board/level/BoardStrategies.h"
#include "game/board/screen/BoardNeighbours.h"
#include "game/board/tiles/Tile.h"
#include "game/map/page/MapNeighbours.h"
#include "game/modes/EventModeHandlers.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/tutorials/TutorialTest.h"

#include "engine/animation/Tween.h"
#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

/// Stands in for a feature: its button, with no more than its looks.
class StandIn : public Object {
public:
    // Writes the template as text. The name serves twice, in the path of the template and as the
    // name of the object: "icon_heart" gives the path tests/icon_heart and a text that begins with
    // use icon_heart, followed by the root in quotes and the parts in braces. The prefixes of the
    // derived classes keep templates with the same icon apart, as gift is used on the board and on
    // the map.
    StandIn(const std::string& name, const std::string& root, const std::string& parts)
        : _button(
              std::make_shared<Template>("tests/" + name, "use " + name + " \"" + root + "\" {\n" + parts + "\n}")) {}

protected:
    std::shared_ptr<Template> _button;
};

/// The white icons need a colour.
std::string Tint(const std::string& icon) {
    // The icons named here keep their own colours, and any other is taken for white. The result
    // starts with a line break because it is appended to the icon's line: "bell" gives a second
    // line with the colour, "gift" gives nothing.
    const bool isWhite =
        icon != "gift" && icon != "ticket" && icon != "ticket_trivia" && icon != "coins" && icon != "padlock";
    return isWhite ? "\nicon_color: $heather" : "";
}

// For "lock" and "9:59" this gives three lines: the icon, its colour and a time tag with the text
// 9:59. An empty time leaves out the tag. The time is plain text that doesn't run, so a count such
// as 3/20 fits there too.
std::string IconAndTime(const std::string& icon, const std::string& time) {
    const std::string tag = time.empty() ? "" : "\nuse time \"widgets/time-tag\" { text: \"" + time + "\" }";
    return "icon: \"icons/" + icon + "\"" + Tint(icon) + tag;
}

class OnBoard : public StandIn, public IBoardWidgetSource {
public:
    OnBoard(BoardPlace place, const std::string& icon, const std::string& time = "")
        : StandIn("on_board_" + icon, "board/parts/side_button", IconAndTime(icon, time)), _place(place) {}

    BoardPlace Place() const override { return _place; }
    // The board passed in is ignored: the source hands out the one template it built in its
    // constructor.
    std::shared_ptr<Template> BoardWidget(const BaseBoardController&) const override { return _button; }

private:
    BoardPlace _place;
};

class OnMap : public StandIn, public IMapWidgetSource {
public:
    OnMap(MapPlace place, const std::string& icon, const std::string& time = "")
        : StandIn("on_map_" + icon, "widgets/square-button", IconAndTime(icon, time)), _place(place) {}

    MapPlace Place() const override { return _place; }
    std::shared_ptr<Template> MapWidget() const override { return _button; }

private:
    MapPlace _place;
};

class AfterLevel : public StandIn, public IEndLevelWidgetSource {
public:
    // The component's name is used twice, as the name of the object and as the first line inside
    // the braces, which puts the component on it. It must therefore be registered under exactly
    // this name before the template is instantiated; Win does that.
    AfterLevel(EndLevelPlace place, const std::string& component, const std::string& root, const std::string& parts)
        : StandIn(component, root, component + "\n" + parts), _place(place) {}

    EndLevelPlace Place() const override { return _place; }
    std::shared_ptr<Template> EndLevelWidget(const BaseBoardController&) const override { return _button; }

private:
    EndLevelPlace _place;
};

class EventIcon : public StandIn, public IEndLevelInfoIconDataProvider {
public:
    explicit EventIcon(const std::string& icon)
        : StandIn("icon_" + icon, "widgets/square-button", IconAndTime(icon, "3/20")) {}

    bool IsActive() const override { return true; }
    EndLevelInfoIconPosition Position() const override { return EndLevelInfoIconPosition::LEFT; }
    std::shared_ptr<Template> InfoIconTemplate() const override { return _button; }
};

// Init does nothing, so the button keeps the look its template gave it.
class EventsStandIn : public Component, public IEventsButtonController {
    void Init(std::int64_t) override {}
};

class PiggyStandIn : public Component, public IPiggyBankContribution {
    // Reports the end at once, as there is no animation. Whoever waits for this signal would
    // otherwise not go on.
    void Play() override { ContributionAnimationFinished(); }
    void SkipAnimation() override {}
};

class WheelStandIn : public Component, public IEndLevelSpinningWheelButton {
    void SetEndLevelSource() override {}
    // Says yes whatever the state of the game, so the button is there after each level.
    bool ShowButtonAtEndLevel() const override { return true; }
    void OnAnimationFinished() override {}
};

/// Services that outlive the game.
struct Features {
    using enum BoardPlace;
    // Three of these have no time and so get no tag: the default is an empty string.
    std::array<OnBoard, 6> OnBoards{{{OFFER, "gift", "1d 12h"},
                                     {CHEST, "lock", "9:59"},
                                     {VIDEO, "video"},
                                     {AUDIO, "sound"},
                                     {WORD_ROW, "edit", "11:59:59"},
                                     {KEY, "padlock"}}};
    // MapPlace is written out because OFFER is in both enums, and the short names in this struct
    // already belong to BoardPlace.
    std::array<OnMap, 9> OnMaps{{{MapPlace::SAVE_PROGRESS, "heart"},
                                 {MapPlace::INBOX, "bell"},
                                 {MapPlace::PIGGY_BANK, "coins"},
                                 {MapPlace::SPINNING_WHEEL, "ticket", "23:59:59"},
                                 {MapPlace::OFFER, "gift", "1d 12h"},
                                 {MapPlace::DUELS, "person"},
                                 {MapPlace::TRIVIA, "ticket_trivia", "2d 3h"},
                                 {MapPlace::DAILY_GRAMMAR, "book"},
                                 {MapPlace::CALENDAR, "calendar"}}};
    // The second value of each entry must be the name of a component that Win registers.
    std::array<AfterLevel, 3> AfterLevels{
        {{EndLevelPlace::EVENTS, "EventsStandIn", "widgets/square-button", IconAndTime("trophy", "128")},
         {EndLevelPlace::PIGGY_BANK, "PiggyStandIn", "widgets/panel",
          "anchor: stretch\nsize: 0 0\nuse amount \"widgets/heading\" { size: 220 80\ntext: \"+12\" }"},
         {EndLevelPlace::SPINNING_WHEEL, "WheelStandIn", "widgets/square-button", IconAndTime("ticket", "")}}};
    std::array<EventIcon, 2> Icons{EventIcon("capsule"), EventIcon("heart")};
};

// As the first base, Features is built before the constructor body hands out its buttons, and is
// destroyed only after the Gallery part has gone.
class Places : protected Features, public Gallery<TutorialTest> {
protected:
    // The same interface is given once for each button, and the sources add up instead of
    // replacing one another. The loops go by reference, so what is registered is the element in
    // the array and not a copy that ends with the pass.
    Places() {
        for (OnBoard& button : OnBoards)
            GiveService<IBoardWidgetSource>(button);
        for (OnMap& button : OnMaps)
            GiveService<IMapWidgetSource>(button);
        for (AfterLevel& part : AfterLevels)
            GiveService<IEndLevelWidgetSource>(part);
        for (EventIcon& icon : Icons)
            GiveService<IEndLevelInfoIconDataProvider>(icon);
    }

    // Plays a level to its end and stops when the next button is there. Globals and player data
    // that should count must be given before the call, since it opens the level itself.
    void Win(int level) {
        OpenLevel(level, {});
        Registry& registry = Registry::Current();
        // The three names are those in AfterLevels. They have to be known before the last word is
        // swiped, because the end of the level then builds the templates that use them.
        registry.Add<EventsStandIn>("EventsStandIn");
        registry.Add<PiggyStandIn>("PiggyStandIn");
        registry.Add<WheelStandIn>("WheelStandIn");
        // Replaces the action that runs at the end of the level: it switches on the events button
        // and reports back at once. Without the call to finished, the steps that wait for it would
        // not follow.
        Board().Handlers().EndLevelPopupHandler->EndLevelAndAnimationAction = [](IEndLevelPopupController& popup,
                                                                                 const Callback<>& finished) {
            As<Component>(popup.EventsButtonController())->Object().SetActive(true);
            finished();
        };
        // Takes the first open word each time and asks again after 40 frames, when the board has
        // dealt with the swipe.
        while (Board().RemainingWords() > 0) {
            Swipe(Board().OpenWords().front()->Word);
            Play("frames 40");
        }
        Play("wait next_button");
    }
};

TEST_F(Places, OnTheBoard) {
    GivePlayer(R"({"resources": {"firefly_power_up": 5}})");
    OpenLevel(2000, {});
    // Without the score the buttons are looked at on their own; BesideACombo shows the other case.
    Scene().ComboController().SetScoreShown(false);
    const SceneObject& buttons = *Scene().Object().Find("content/hand/controls");
    buttons.Find("left/help_button")->SetActive(true);
    SceneObject& fireflies = *buttons.Find("right/firefly_stock");
    fireflies.SetActive(true);
    // Being active doesn't move the stock into place, so it is brought to x = 0 within a tenth of
    // a second, before the look is over.
    Tween::MoveAnchoredXTo(fireflies, 0, 0.1f);
    Look("largest");
    // Compares each button with each tile in world coordinates, since the two have different
    // parents. EXPECT goes on after a failure, so one run names all the buttons that lie wrong.
    for (const Button* button : buttons.GetAllInChildren<Button>())
        for (const Tile* tile : Board().TileList)
            EXPECT_FALSE(button->GetTransform().WorldBounds().Overlaps(tile->GetTransform().WorldBounds()))
                << button->Object().Name() << " lies over a tile";
    for (const WordData* word : Board().OpenWords()) { // no button lies in the finger's way
        Swipe(word->Word);
        Play("frames 40");
    }
    // Zero means that each swipe reached its letters. A button that caught one would leave its
    // word over.
    EXPECT_EQ(Board().RemainingWords(), 0);
}

TEST_F(Places, BesideACombo) {
    OpenLevel(60, {});
    FindByPath("right/key").at(0)->SetActive(false);
    Scene().ComboController().SetScoreShown(true);
    // Three right words in a row build up the combo next to the buttons.
    for (int i = 0; i < 3; ++i) {
        Swipe(Board().OpenWords().front()->Word);
        Play("frames 40");
    }
    Look("all", 1);
}

TEST_F(Places, OverABanner) {
    // The lift is 0.4 * 112 = 44.8, and the parts shrink to nine tenths, which together should
    // clear a banner 112 high.
    constexpr float kBanner = 112, kLift = 0.4f * kBanner, kScale = 0.9f;
    OpenLevel(70, {});
    SceneObject& content = *Scene().Object().Find("content");
    SceneObject& banner = Template("tests/banner", "object banner { Image { color: $cream } }").Instantiate(&content);
    banner.GetTransform().SetInset(Transform::Edge::Bottom, 0, kBanner);
    banner.GetTransform().SetWidth(content.GetTransform().Width());
    for (const char* part : {"hand", "words"}) {
        Transform& room = content.Find(part)->GetTransform();
        room.SetLocalScale(kScale);
        // Adds to the position the part already has, so each keeps its own place in the layout and
        // only moves up.
        room.SetAnchoredPosition(room.AnchoredPosition() + Vector2{0, kLift});
    }
    Look("all");
    // Compares the lower edge of each button with the upper edge of the banner. The comparison is
    // strict, so a button that just touches the banner fails too.
    for (const Button* button : content.Find("hand")->GetAllInChildren<Button>())
        EXPECT_GT(button->GetTransform().WorldBounds().y, banner.GetTransform().WorldBounds().MaxY())
            << button->Object().Name();
}

TEST_F(Places, OnTheMap) {
    GivePlayer(R"({"resources": {"timed_no_ads": 3600}})");
    OpenMapAt(70);
    Look("all", 3); // also the sign that there is no connection
    // Children count from 0, so this hides the second one. The next look shows how the column
    // copes without it.
    FindByPath("left/column").at(0)->Child(1).SetActive(false);
    Look("without-the-second");
}

TEST_F(Places, AfterALevelWithStars) {
    Win(71);
    Look("all", 1);
}

TEST_F(Places, AfterALevelWithPages) {
    // Must come before Win, which opens the level. The three tests after a level all use level 71,
    // so their pictures differ by the globals alone.
    GiveGlobals(R"({"end_level_bottom_bar": true})");
    Win(71);
    Look("all", 1);
}

TEST_F(Places, AfterALevelWithoutStars) {
    GiveGlobals(R"({"star_widget": false})");
    Win(71);
    Look("all", 1);
}

} // namespace
} // namespace Lexmoor
