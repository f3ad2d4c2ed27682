/*
 * Answers what a finger could do on the current screen, from the stack of screens, the tree of
 * objects and the raycasts of the event system. Targets are found by walking the tree and keeping
 * an object only if a press at one of its points would really go to it. The board's functions look
 * through the stack for the level, and turn words into points to swipe over. Nothing is remembered
 * between calls, so an answer holds for the moment it was asked in, and is to be asked for again
 * once the game has moved on.
 */
#include "tools/autoplayer/Sight.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/minigames/bonus_games/RidoZudBoardController.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/levels/LevelModel.h"

#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/canvas/UIScreenManagerHandler.h"

#include "engine/host/ObjectPath.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/input/EventSystem.h"

namespace Lexmoor::Autoplay::Sight {
namespace {

/// The top one first.
std::vector<UI::UIScreen*> Stack() {
    const auto* screens = UI::UIScreenManagerHandler::ResolveUIScreenManager();
    return screens ? screens->ScreenStack() : std::vector<UI::UIScreen*>();
}

// Cuts off what follows a space or parenthesis, so "Tile (3)" and "Tile(Clone)" are both "Tile".
// Names therefore needn't be unique.
std::string NameOf(const SceneObject& object) { return object.Name().substr(0, object.Name().find_first_of(" (")); }

// Climbs to the nearest screen, or to the root where there is none: "go (1)" in "free" on the
// screen "Shop(Clone)" is "Shop/free/go".
std::string PathOf(const SceneObject& object) {
    const bool isFirst = !object.Parent() || object.Get<UI::UIScreen>();
    return (isFirst ? "" : PathOf(*object.Parent()) + "/") + NameOf(object);
}

/// The object that a press there goes to.
const SceneObject* ReceiverAt(Vector2 point) {
    const Screen& screen = Screen::Current();
    if (point.x < 0 || point.y < 0 || point.x >= screen.Width() || point.y >= screen.Height())
        return nullptr;
    PointerData pointer(0);
    pointer.position = point;
    std::vector<RaycastResult> hits;
    EventSystem::RaycastAll(pointer, hits);
    // Only the frontmost hit counts, so whatever covers a button takes the press from it. From
    // there it climbs to the first object that handles a click or press: a label leads to its
    // button.
    const SceneObject* object = hits.empty() ? nullptr : hits.front().object.Get();
    while (object && !object->Get<IPointerClickHandler>() && !object->Get<IPointerDownHandler>())
        object = object->Parent();
    return object;
}

// A control decides for itself; other objects need a handler, and canvas groups that let input
// through.
bool TakesTaps(const SceneObject& object) {
    if (const auto* control = object.Get<Selectable>())
        return control->IsInteractable();
    return (object.Get<IPointerClickHandler>() || object.Get<IPointerDownHandler>()) &&
           CanvasGroup::IsInteractable(object);
}

// Tries the centre, then points 35% of the height and of the width away from it, as a part may be
// covered. On a rect of 200 by 100 these lie 35 and 70 units off.
std::optional<Vector2> FreePointOf(const SceneObject& object) {
    constexpr Vector2 kTries[] = {{0, 0}, {0, -0.35f}, {0, 0.35f}, {-0.35f, 0}, {0.35f, 0}};
    const Transform& transform = object.GetTransform();
    const Rect rect = transform.GetRect();
    for (const Vector2 offset : kTries) {
        const Vector2 local = rect.Center() + Vector2{offset.x * rect.width, offset.y * rect.height};
        // It has to be this very object: where a child with a handler of its own lies on top, the
        // press would go to the child.
        if (const Vector2 point = Screen::Current().ToPixel(transform.ToWorld(local)); ReceiverAt(point) == &object)
            return point;
    }
    return {};
}

// An inactive object hides all below it. Parents come before their children, which decides whom
// `TargetNamed` finds first.
void CollectTargets(const SceneObject& object, std::vector<Target>& targets) {
    if (!object.IsActive())
        return;
    if (const auto point = TakesTaps(object) ? FreePointOf(object) : std::nullopt)
        targets.push_back({NameOf(object), PathOf(object), *point});
    for (const auto& child : object.Children())
        CollectTargets(*child, targets);
}

} // namespace

UI::UIScreen* Top() {
    const auto stack = Stack();
    return stack.empty() ? nullptr : stack.front();
}

std::string TopScreen() {
    const auto stack = Stack();
    return stack.empty() ? "" : NameOf(stack.front()->Object());
}

// For messages: a popup above a disabled shop reads "popup over hidden shop".
std::string Screens() {
    std::string names;
    for (const UI::UIScreen* screen : Stack())
        names += (names.empty() ? "" : " over ") + std::string(screen->IsActiveAndEnabled() ? "" : "hidden ") +
                 NameOf(screen->Object());
    return names.empty() ? "none" : names;
}

std::vector<Target> Targets() {
    std::vector<Target> targets;
    for (const SceneObject* root : World::Current().Roots())
        CollectTargets(*root, targets);
    return targets;
}

// Unlike `Targets`, this keeps the point as given and doesn't ask whether the control is
// interactable, so a disabled button can be the answer.
std::optional<Target> TargetAt(Vector2 point) {
    const SceneObject* object = ReceiverAt(point);
    return object ? std::optional(Target{NameOf(*object), PathOf(*object), point}) : std::nullopt;
}

std::optional<Target> TargetNamed(std::string_view name) {
    // The slashes at both ends make whole names match: "claim" is found in "list/claim/label" but
    // not in "list/claimed", and "today/play" needs the two right after each other.
    const std::string part = "/" + std::string(name) + "/";
    for (const Target& target : Targets())
        if (("/" + target.Path + "/").find(part) != std::string::npos)
            return target;
    return {};
}

BoardSceneController* Board() {
    // Goes on down past screens without a board or whose board has no level yet.
    for (const UI::UIScreen* screen : Stack())
        if (auto* board = screen->Get<BoardSceneController>(); board && board->HasLevel())
            return board;
    return nullptr;
}

BoardSceneController* OpenBoard() {
    BoardSceneController* board = Board();
    // When there is a board the stack isn't empty, so its front may be read.
    return board && &board->UiScreen() == Stack().front() ? board : nullptr;
}

bool IsWheelFree(const BoardSceneController& board) {
    const LetterSelector& wheel = board.LetterSelector();
    // Presses on a letter have to arrive at the wheel itself; anything lying over the first letter
    // makes this false.
    return wheel.Enabled() && !wheel.LetterBoxes().empty() &&
           ReceiverAt(CentreOf(wheel.LetterBoxes().front()->Object())) == &wheel.Object();
}

std::vector<Vector2> WayOf(const std::string& word, const BoardSceneController& board) {
    // A copy, from which each box is taken once used. "noon" thus needs two boxes with n and two
    // with o; with a single o the whole way is empty, not cut short.
    std::vector<Ref<LetterBox>> unused = board.LetterSelector().LetterBoxes();
    std::vector<Vector2> way;
    for (const std::string& letter : SplitCharacters(word)) {
        const auto box = std::ranges::find_if(unused, [&](const auto& it) { return it->Letter() == letter; });
        if (box == unused.end())
            return {};
        way.push_back(CentreOf((*box)->Object()));
        unused.erase(box);
    }
    return way;
}

std::string BonusWord(BoardSceneController& scene) {
    const BaseBoardController& board = scene.Board();
    const LevelManager& language = Service<LevelManager>();
    // The word has to be in the language's list of bonus words, which is searched by number, and
    // be neither one of the level's words nor found before nor on the board.
    const auto counts = [&](const std::string& word) {
        return language.BonusWordsValues->Contains(
                   WordFreqExtensions::ComputeLongValue(word, language.AlphabetConstraints)) &&
               std::ranges::count(board.Level().Words(), word, &WordData::Word) == 0 &&
               !board.BonusWordAlreadyFound(word) && !board.IsWordAlreadyInBoard(word);
    };
    // Comes before the loops, since `counts` reads through `BonusWordsValues`.
    if (!language.BonusWordsValues || !board.GameMode().CollectBonusWords())
        return {};
    const auto& boxes = scene.LetterSelector().LetterBoxes();
    // Compares boxes, not letters, so two boxes with the same letter may both be used, but no box
    // twice. Seven boxes give 7 * 6 * 5 = 210 words at most to look up, and the first that counts
    // is taken.
    for (const auto& first : boxes)
        for (const auto& second : boxes)
            for (const auto& third : boxes)
                if (const std::string word = first->Letter() + second->Letter() + third->Letter();
                    first != second && first != third && second != third && counts(word))
                    return word;
    return {};
}

std::vector<Vector2> WayOverField(const BoardSceneController& board) {
    std::vector<Vector2> way;
    // The cast gives null for other kinds of board, and the way stays empty.
    if (const auto* field = dynamic_cast<const RidoZudBoardController*>(&board.Board()))
        for (const Ref<Tile>& tile : field->FindBoardWord())
            way.push_back(CentreOf(tile->Object()));
    return way;
}

} // namespace Lexmoor::Autoplay::Sight
