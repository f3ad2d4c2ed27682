/*
 * Sets up the device for the gallery tests, checks the layout of what is on the screen and names
 * the pictures. SetUpGalleryDevice reads language and shape from the environment and has to run
 * before a screen is laid out. ExpectTidyScreen then gathers labels and buttons from the overlays
 * and the top screen, and tests each by itself and the buttons in pairs. The touch checks rely on
 * the stage's list of parts, in which later parts lie above earlier ones. Failures are reported
 * through EXPECT macros, so one look can report several.
 */
#include "tests/gallery/Gallery.h"

#include "game/board/tiles/Tile.h"

#include "framework/extensions/ScreenSpaceOverlayViewController.h"

#include "engine/assets/Background.h"
#include "engine/base/MainThread.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/Mask.h"
#include "engine/ui/canvas/Stage.h"
#include "engine/ui/controls/Button.h"

#include <ranges>
#include <regex>

namespace Lexmoor {
namespace {

constexpr float kSmallestType = 28;
constexpr float kSmallestButton = 96;
/// By which buttons may overlap.
constexpr float kTouchingPixels = 10;

// Notch is the height that SetUpGalleryDevice takes off the top of the safe area: 9x20 is 1200
// high and keeps 1150.
struct Shape {
    Vector2 Size;
    float Notch = 0;
};

const std::map<std::string, Shape> kShapes{{"9x16", {{540, 960}}}, {"9x20", {{540, 1200}, 50}}, {"3x4", {{720, 960}}}};

// The fallback applies only when the variable is unset; one that is set but empty is returned as
// it is.
std::string Setting(const char* name, const char* otherwise) {
    const char* value = std::getenv(name);
    return value ? value : otherwise;
}

std::string PathOf(const SceneObject& object) {
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.Name() : object.Name();
}

void ExpectTidy(const Text& label) {
    // The first half matches a whole text such as "shop_title" or "menu.ok2", the second a gap
    // such as "{0}" anywhere. A plain "ok" passes, because a key needs at least one dot or
    // underscore.
    static const std::regex keyOrGap(R"(^[a-z]+([._][a-z0-9]+)+$|\{\d\})");
    const std::string where = PathOf(label.Object()) + ": " + label.GetText();
    EXPECT_FALSE(std::regex_search(label.GetText(), keyOrGap)) << where;
    // Labels that scroll or handle their overflow may be longer than their room, so only the check
    // for keys applies to them.
    if (label.CharacterCount() <= 1 || label.Scroll() || label.Style().overflow != TextOverflow::Overflow)
        return;
    // Scale relative to the canvas. Size 20 at scale 1.5 counts as 30 and passes; a scale below 1
    // counts as 1, so a label that is just growing into view isn't reported.
    const float enlarged =
        label.GetTransform().Scale().y / label.Object().GetInParents<Canvas>()->GetTransform().Scale().y;
    EXPECT_GE(label.FontSize() * std::max(enlarged, 1.0f), kSmallestType) << where;

    const Transform& room = label.GetTransform();
    if (!label.Style().isWrapped && !label.IsAutoSized())
        EXPECT_LE(label.PreferredWidth(), room.Width() + 1) << where;
    // A single line may stand out by the air above and below its letters.
    const float top = label.CharacterBox(0).MaxY(), bottom = label.CharacterBox(label.CharacterCount() - 1).y;
    // Only text of more than about two lines is measured. At size 30, letters that span 100 exceed
    // 60 and so need a room at least 85 high.
    if (top - bottom > 2 * label.FontSize())
        EXPECT_LE(top - bottom, room.Height() + label.FontSize() / 2) << where;
}

/// Whose button a finger presses there.
const Button* ButtonAt(Vector2 pixels) {
    const Vector2 point = Screen::Current().ToWorld(pixels);
    // Goes from the topmost part down, and the first hit decides: if it belongs to no button,
    // nothing beneath it is considered.
    for (const Stage::Part& part : std::views::reverse(Stage::Current().Parts()))
        if (Stage::Current().IsHit(part, point))
            return part.graphic->Object().GetInParents<Button>();
    return nullptr;
}

void ExpectTidy(const Button& button) {
    const Screen& screen = Screen::Current();
    // The best target counts, by its shorter side: with parts of 200x60 and 100x100 the side is
    // 100. It stays 0 when no part takes touches, and the size check is then left out.
    float side = 0;
    for (const Graphic* part : button.Object().GetAllInChildren<Graphic>())
        if (part->IsRaycastTarget())
            side = std::max(side, std::min(part->GetTransform().Width(), part->GetTransform().Height()));
    if (side > 0)
        EXPECT_GE(side, kSmallestButton) << PathOf(button.Object());
    const Vector2 centre = CentreOf(button.Object());
    const auto* list = button.Object().GetInParents<Mask>();
    // Inside a mask, a centre beyond the mask's edge means that the button can't be seen at the
    // moment, so the touch checks would tell nothing.
    const bool isScrolledAway =
        list && !list->GetTransform().GetRect().Contains(screen.ToLocal(list->GetTransform(), centre));
    if (!Rect::FromCorners({}, screen.Size()).Contains(centre) || isScrolledAway)
        return;
    EXPECT_LT(centre.y, screen.SafeArea().MaxY()) << PathOf(button.Object());
    const Button* pressed = ButtonAt(centre);
    // Starts at the parent of the pressed button, so it finds only buttons nested in this one.
    // Overlaps between separate buttons are left to ExpectApart.
    for (const SceneObject* part = pressed ? pressed->Object().Parent() : nullptr; part; part = part->Parent())
        EXPECT_NE(part, &button.Object()) << PathOf(pressed->Object()) << " takes the taps";
}

/// Where a button on the screen takes taps. One that swells for a moment doesn't count.
struct Touch {
    const Button* Owner;
    Rect Area;
};

// One entry for each graphic that takes touches, so a button may occur several times. The order of
// the stage is kept, and ExpectApart depends on it to know which of two lies above.
std::vector<Touch> TouchesOf(const std::vector<Button*>& buttons) {
    const Screen& screen = Screen::Current();
    const Rect seen = Rect::FromCorners(screen.ToWorld({}), screen.ToWorld(screen.Size()));
    std::vector<Touch> touches;
    for (const Stage::Part& part : Stage::Current().Parts())
        if (const auto* owner = part.graphic->Object().GetInParents<Button>();
            part.takesInput && part.graphic->IsRaycastTarget() && std::ranges::count(buttons, owner) &&
            !owner->Get<Tile>() && owner->GetTransform().LocalScale().x <= 1)
            touches.push_back({owner, part.graphic->GetTransform().WorldBounds().Intersection(seen)});
    return touches;
}

/// Whether a finger presses the one, and would press the other if that weren't in its way.
bool IsInTheWay(const Button* above, const Button* below, Vector2 point) {
    // Set once a part of the upper button is hit. The next hit that isn't the upper button's
    // settles the answer, so a plain panel between the two gives false.
    bool isPressed = false;
    for (const Stage::Part& part : std::views::reverse(Stage::Current().Parts())) {
        if (!Stage::Current().IsHit(part, point))
            continue;
        const Button* owner = part.graphic->Object().GetInParents<Button>();
        if (owner != above)
            return isPressed && owner == below;
        isPressed = true;
    }
    return false;
}

/// A small button may lie on a large one, and one that takes every tap may cover all the others.
bool IsOnAnother(const Rect& small, const Rect& large) {
    // A 100x100 button wholly on a 300x300 one is allowed, as 90000 is more than twice 10000. On
    // one of 150x120 it isn't, as 18000 is less than 20000.
    const auto sizeOf = [](const Rect& area) { return area.width * area.height; };
    return sizeOf(small.Intersection(large)) > 0.9f * sizeOf(small) && sizeOf(large) > 2 * sizeOf(small);
}

void ExpectApart(const std::vector<Button*>& buttons) {
    // Touch areas are in world units, so the allowance in pixels has to be converted first.
    const float allowed = kTouchingPixels / Screen::Current().PixelsPerUnit();
    const std::vector<Touch> touches = TouchesOf(buttons);
    for (size_t i = 0; i < touches.size(); ++i)
        for (size_t j = i + 1; j < touches.size(); ++j) {
            const auto& [below, lower] = touches[i];
            const auto& [above, upper] = touches[j];
            const Rect shared = lower.Intersection(upper);
            if (above == below || std::min(shared.width, shared.height) <= allowed || IsOnAnother(lower, upper) ||
                IsOnAnother(upper, lower))
                continue;
            EXPECT_FALSE(IsInTheWay(above, below, shared.Center()))
                << PathOf(above->Object()) << " takes taps of " << PathOf(below->Object());
        }
}

void ExpectTidyParts(SceneObject& view) {
    for (const Text* label : view.GetAllInChildren<Text>())
        ExpectTidy(*label);
    for (const Button* button : view.GetAllInChildren<Button>())
        if (!button->Get<Tile>()) // they are as large as the crossword lets them be
            ExpectTidy(*button);
    ExpectApart(view.GetAllInChildren<Button>());
}

} // namespace

void SetUpGalleryDevice() {
    setenv("LC_ALL", Setting("GALLERY_LANGUAGE", "de").c_str(), 1);
    // A shape that isn't in the map makes at() throw instead of falling back to another.
    const Shape& shape = kShapes.at(Setting("GALLERY_SHAPE", "9x16"));
    Screen::Current().Resize(shape.Size);
    Screen::Current().SetSafeArea({0, 0, shape.Size.x, shape.Size.y - shape.Notch});
}

void ExpectTidyScreen() {
    for (const auto* overlay : World::Current().FindComponents<EngineExtensions::ScreenSpaceOverlayViewController>())
        ExpectTidyParts(overlay->Object());
    // Some tests may run without the game's services, and then only the overlays are checked.
    const UI::UIScreen* top = Dependency::Services::Instance() ? UI::Screens().TopScreen() : nullptr;
    if (!top)
        return;
    ExpectTidyParts(top->Object());
    if (const SceneObject* panel = top->Object().Find("panel"))
        EXPECT_LT(panel->GetTransform().Height(), top->GetTransform().Height() - 160);
}

std::optional<std::filesystem::path> NextPicture(const std::string& name) {
    const char* folder = std::getenv("GALLERY_PICTURES");
    if (!folder)
        return {};
    // Counts pictures for each test and lasts for the whole process. The first one in
    // Extras.Wheels becomes "Extras.Wheels-01-free.png"; the padding keeps up to 99 pictures in
    // order.
    static std::map<std::string, int> taken;
    // Null outside a running test, so this may be called only while one runs.
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    const std::string series = std::string(test.test_suite_name()) + "." + test.name();
    const int number = ++taken[series];
    return std::filesystem::path(folder) /
           (series + (number < 10 ? "-0" : "-") + std::to_string(number) + "-" + name + ".png");
}

void LetArtBecomeSharp() {
    // The order within a round matters: drawing asks for art, Finish completes the work behind it,
    // and RunPosted brings the results in before the next draw.
    for (int frame = 0; frame < 6; ++frame) { // as many as one picture may have sizes
        Engine::UiSystem::Draw();
        Engine::Background::Finish();
        Engine::MainThread::RunPosted();
    }
}

} // namespace Lexmoor
