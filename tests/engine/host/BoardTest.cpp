// A small board game, played from the first frame to the win: what the engine offers, as a game's screen uses it.

#include "tests/support/Warnings.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/host/GameLoop.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

#include <gtest/gtest.h>

#include <string>

using namespace Engine;

namespace {

// Turns the pointer's drag calls into events and leaves their meaning to the board. The drag is
// handled by the tile where it began, so dragOver passes on the tile under the pointer, which is
// often another one.
class Tile : public Component, public IBeginDragHandler, public IDragHandler, public IEndDragHandler {
public:
    Event<Tile&> dragStarted;
    Event<Tile&> dragOver;
    Event<Tile&> dragEnded;

    void SetLetter(const std::string& letter) { _label->SetText(letter); }
    const std::string& Letter() const { return _label->GetText(); }

    void VisitFields(FieldVisitor& fields) override { fields.Required("label", _label); }
    void OnBeginDrag(PointerData&) override { dragStarted(*this); }
    void OnDrag(PointerData& pointer) override {
        // A hovered reference may be empty, and objects without a Tile are passed over, so gaps
        // between tiles raise no event.
        for (const Ref<SceneObject>& object : pointer.hovered)
            if (Tile* tile = object ? object->Get<Tile>() : nullptr)
                dragOver(*tile);
    }
    void OnEndDrag(PointerData&) override { dragEnded(*this); }

private:
    Ref<Text> _label;
};

/// Lays tiles out, takes words that are dragged over them, and shows the end when every letter has arrived.
class Board : public Component {
public:
    std::string word;
    // Counts the letters whose flight is over. The callbacks in Send raise it, and Send waits for
    // it to reach the length of the word.
    int landed = 0;
    int closed = 0;

    // Must be called before the first frame, because OnStart reads the letters to lay out the
    // tiles.
    void Init(std::string letters) { _letters = std::move(letters); }

    // Fills rows of three from the top left corner, with y going down as negative values. The
    // layer is 1080 - 2 * 60 = 960 wide, so a cell is 320 and a tile 310; tile 4 is centred at
    // (480, -480).
    void OnStart() override {
        const float cell = _layer->GetTransform().Width() / 3;
        for (size_t i = 0; i < _letters.size(); ++i) {
            SceneObject& object = _tile->Object().Clone(_layer);
            // The tile that serves as the pattern is inactive, so its copies have to be switched
            // on.
            object.SetActive(true);
            object.GetTransform().SetSize({cell - 10, cell - 10});
            object.GetTransform().SetLocalPosition(
                {cell * (static_cast<float>(i % 3) + 0.5f), -cell * (static_cast<float>(i / 3) + 0.5f)});
            auto& tile = *object.Get<Tile>();
            tile.SetLetter(_letters.substr(i, 1));
            tile.dragStarted.Add([this](Tile& start) { word = start.Letter(), _last = &start; });
            tile.dragOver.Add(Bind<&Board::Take>(this));
            tile.dragEnded.Add([this](Tile&) { StartRoutine(Send()); });
        }
    }
    void Close() {
        ++closed;
        _popup->Destroy();
    }

    void VisitFields(FieldVisitor& fields) override {
        fields.Required("layer", _layer);
        fields.Required("tile", _tile);
        fields.Required("target", _target);
        fields.Required("popup", _popup);
        fields.Operation<&Board::Close>("Close", this);
    }

private:
    // A drag reports the same tile again in each frame it stays there, so only a change of tile
    // adds a letter: C, C, A, A, T gives CAT.
    void Take(Tile& tile) {
        if (&tile == _last)
            return;
        word += tile.Letter();
        _last = &tile;
    }
    // Sends one letter every 0.1 seconds, waits for the last to land, then clears the tiles and
    // opens the popup. The length is taken once at the start, so that the loop and the wait agree
    // even if the word changes meanwhile.
    Routine Send() {
        const size_t count = word.size();
        for (size_t i = 0; i < count; ++i) {
            // KeepWorld lets the copy start exactly where the tile is, although its parent is now
            // the board and not the layer.
            SceneObject& letter = _layer->Child(i).Clone(&Object(), Placement::KeepWorld);
            Sequence(this)
                .Append(Tween::MoveTo(letter, _target->GetTransform().Position(), 0.4f).SetEase(Ease::InOutQuad))
                .Join(Tween::ScaleTo(letter, 0, 0.4f))
                .Call([this, &letter] {
                    // The letter is captured by reference and has to live until this call, which
                    // is why nothing else destroys it earlier.
                    ++landed;
                    letter.Destroy();
                });
            co_await Seconds(0.1);
        }
        while (landed < static_cast<int>(count))
            co_await NextFrame();
        _layer->DestroyChildren();
        _popup->SetActive(true);
        co_await Tween::ScaleTo(_popup, 1, 0.3f).From(0).SetEase(Ease::OutBack);
        // Comes after the popup has grown to full size, so taps during the animation do nothing.
        _popup->Get<CanvasGroup>()->SetInteractable(true);
    }

    std::string _letters;
    Ref<SceneObject> _layer;
    Ref<Tile> _tile;
    Ref<SceneObject> _target;
    Ref<SceneObject> _popup;
    Ref<Tile> _last;
};

// Names before the colons must match those in VisitFields, and Board.Close is found through the
// operation registered there. The popup starts inactive and not interactable; Send lifts both.
constexpr const char* kBoard = R"(
object board {
    anchor: stretch
    Board { layer: layer, tile: tile, target: target, popup: popup }

    object target { anchor: top, position: 0 -100, Text { text: "Score" } }
    object layer { anchor: stretch, offsets: 60 400 60 400, pivot: top-left }

    object tile {
        active: false
        Image {}
        Tile { label: tile/letter }
        object letter { anchor: stretch, Text { autoSize: true, raycast: false } }
    }

    object popup {
        active: false
        size: 800 600
        Image {}
        CanvasGroup { interactable: false }
        object close { size: 300 100, Image {}, Button { clicked: Board.Close } }
    }
}
)";

class BoardTest : public testing::Test {
protected:
    // Component types are registered before any template that names them is instantiated.
    BoardTest() {
        Screen::Current().Resize({1080, 1920});
        ComponentRegistry::Current().Add<Tile>("Tile");
        ComponentRegistry::Current().Add<Board>("Board");
        canvas =
            &Template("canvas", "object canvas {\nCanvas\nCanvasScaler\nGraphicRaycaster\nEventSystem\nInputModule\n}")
                 .Instantiate();
    }

    void Play(double seconds) {
        for (int frame = 0; frame < seconds * 60; ++frame)
            loop.Frame(1.0 / 60);
    }
    // Plays one frame with a single finger. The id stays 0, so that began, moved and ended belong
    // to the same drag.
    void Touch(Vector2 point, Touch::Phase phase) {
        InputFrame input;
        input.touches.push_back({.id = 0, .position = point, .phase = phase});
        loop.Frame(1.0 / 60, input);
    }
    static Vector2 CentreOf(const SceneObject& object) {
        return Screen::Current().ToPixel(object.GetTransform().WorldBounds().Center());
    }

    // Declared before the loop, so the clock exists first and is destroyed last.
    ManualClock clock;
    GameLoop loop;
    SceneObject* canvas;
};

} // namespace

TEST_F(BoardTest, IsPlayedToTheEnd) {
    Template screen("board", kBoard);
    auto& board = *screen.Instantiate(canvas).Get<Board>();
    board.Init("CATDOGOWL");
    Play(0.1);
    SceneObject& layer = *board.Object().Find("layer");
    ASSERT_EQ(layer.ChildCount(), 9u);
    EXPECT_EQ(layer.Child(0).GetTransform().Width(), 310);

    const Vector2 c = CentreOf(layer.Child(0)), a = CentreOf(layer.Child(1)), t = CentreOf(layer.Child(2));
    Touch(c, Touch::Phase::Began);
    // The first point is 96 from the centre of C and still on its tile, which reaches 155. The
    // third is 160 from both A and T, in the gap between them.
    for (const Vector2 point : {Lerp(c, a, 0.3f), a, Lerp(a, t, 0.5f), t})
        Touch(point, Touch::Phase::Moved);
    Touch(t, Touch::Phase::Ended);
    EXPECT_EQ(board.word, "CAT");

    // Flights take 0.4 seconds and start 0.1 apart, so they land after about 0.4, 0.5 and 0.6
    // seconds; at 0.45 only one has.
    Play(0.45);
    EXPECT_EQ(board.landed, 1) << "the letters fly one after the other";
    SceneObject& popup = *board.Object().Find("popup");
    // Measured before the popup starts to grow from nothing, while the button has its full size.
    const Vector2 close = CentreOf(*popup.Find("close"));
    Play(0.3);
    EXPECT_EQ(board.landed, 3);
    EXPECT_EQ(layer.ChildCount(), 0u);
    EXPECT_TRUE(popup.IsActive());
    Touch(close, Touch::Phase::Began);
    Touch(close, Touch::Phase::Ended);
    EXPECT_EQ(board.closed, 0) << "the popup is on its way";
    Play(0.4);
    Touch(close, Touch::Phase::Began);
    Touch(close, Touch::Phase::Ended);
    EXPECT_EQ(board.closed, 1);
    EXPECT_FALSE(board.Object().Find("popup"));
}
