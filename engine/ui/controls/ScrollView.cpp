/*
 * Moves a content object inside its parent, the view, by drag, wheel, bar or its own momentum.
 * `ExtentOf` measures both along an axis, and `WayBack` turns that into the correction which
 * brings the content back to its ends; dragging, gliding and the wheel build on it. A drag sets
 * positions directly while `OnLateUpdate` works out the speed from them, and after the release
 * `Glide` uses that speed up. Moves go through the virtual `SetContentPosition`, so a derived
 * class can follow them, and each frame ends by telling the bars and listeners what changed.
 */
#include "engine/ui/controls/ScrollView.h"

#include "engine/base/Clock.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/EventKind.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {
namespace {

/// Shorter ways are none.
constexpr float kRounding = 0.01f;
/// A second. Who taps content that glides faster wants to stop it.
constexpr float kFast = 200;

Vector2 Only(Axis axis, float length) { return axis == Axis::Horizontal ? Vector2{length, 0} : Vector2{0, length}; }

} // namespace

void ScrollView::SetAxes(bool isHorizontal, bool isVertical) {
    _isHorizontal = isHorizontal;
    _isVertical = isVertical;
}

void ScrollView::OnEnable() {
    // The bars drive the content only while the view is enabled; `OnDisable` drops both
    // subscriptions again.
    if (_horizontalBar)
        _horizontalBarMoved =
            _horizontalBar->changed.Subscribe([this](float value) { SetPosition(Axis::Horizontal, value); });
    if (_verticalBar)
        _verticalBarMoved =
            _verticalBar->changed.Subscribe([this](float value) { SetPosition(Axis::Vertical, value); });
}

void ScrollView::OnDisable() {
    _horizontalBarMoved.Reset();
    _verticalBarMoved.Reset();
    // A drag or glide under way is forgotten, so the view is at rest when it is enabled again.
    _isDragging = false;
    _velocity = {};
}

// --- Measuring -------------------------------------------------------------------------------------------------------

ScrollView::Extent ScrollView::ExtentOf(Axis axis) const {
    const Transform& content = _content->GetTransform();
    const Rect view = _content->Parent()->GetTransform().GetRect(), own = content.GetRect();
    const float scale = Along(axis, content.LocalScale().XY());
    Extent extent{Along(axis, view.Size()), Along(axis, own.Size()) * scale, 0};
    // How far the content's lower edge, left or bottom, lies from the view's. A start of -50 means
    // that 50 of the content are hidden before the view.
    extent.start = Along(axis, content.LocalPosition().XY()) + Along(axis, own.Min()) * scale - Along(axis, view.Min());
    // A content that is too short counts as filling the view, with itself at the end where its pivot is.
    const float missing = extent.view - extent.content;
    // A content of 60 at the top of a view of 100 starts at 40 with pivot 1. The missing 40 are
    // taken off, which gives start 0 and length 100: it is in place and has nowhere to go.
    if (missing > 0) {
        extent.start -= missing * Along(axis, content.Pivot());
        extent.content = extent.view;
    }
    return extent;
}

SizeWish ScrollView::Measure(Axis axis) const {
    const bool scrolls = axis == Axis::Horizontal ? _isHorizontal : _isVertical;
    // A length is wished for only along an axis that scrolls, and only while the content is
    // active.
    if (!_grows || !scrolls || !_content || !_content->IsActive())
        return {};
    return {0, Along(axis, _content->GetTransform().GetRect().Size()), -1};
}

float ScrollView::WayBack(Axis axis, float move) const {
    const Extent extent = ExtentOf(axis);
    const float start = extent.start + move, end = start + extent.content;
    // With a view of 100 and a content of 300 starting at -50, a move of 70 would leave a gap of
    // 20 and gives -20; a move of -180 would end at 70 and gives 30. Only one end can be open,
    // since `ExtentOf` never gives less content than view.
    const float way = start > 0 ? -start : std::max(extent.view - end, 0.0f);
    return std::abs(way) < kRounding ? 0 : way;
}

float ScrollView::Position(Axis axis) const {
    if (!_content || !_content->Parent())
        return 0;
    const Extent extent = ExtentOf(axis);
    const float way = extent.content - extent.view;
    // Nothing to scroll, and a division by almost nothing. The answer is the left or the top, as
    // vertical positions count from the bottom.
    if (way < kRounding)
        return axis == Axis::Horizontal ? 0 : 1;
    // A start of -50 with 200 to scroll gives 0.25.
    return -extent.start / way;
}

void ScrollView::SetPosition(Vector2 position) {
    SetPosition(Axis::Horizontal, position.x);
    SetPosition(Axis::Vertical, position.y);
}

void ScrollView::SetPosition(Axis axis, float position) {
    if (!_content || !_content->Parent())
        return;
    Layout::Rebuild(*_content); // the content may have been filled in this very call
    const Extent extent = ExtentOf(axis);
    // The reverse of `Position`: for 0.25 with 200 to scroll the start shall be -50, and the move
    // is what lacks from the present start. Positions outside 0 to 1 aren't clamped here.
    const float move = -position * (extent.content - extent.view) - extent.start;
    if (std::abs(move) >= kRounding)
        SetContentPosition(_content->GetTransform().AnchoredPosition() + Only(axis, move));
}

void ScrollView::SetContentPosition(Vector2 anchoredPosition) {
    _content->GetTransform().SetAnchoredPosition(anchoredPosition);
}

// --- Dragging --------------------------------------------------------------------------------------------------------

bool ScrollView::CanFollow(Vector2 way) const {
    // Only the longer direction counts. Equal ones, and no movement at all, count as vertical.
    return std::abs(way.x) > std::abs(way.y) ? _isHorizontal : _isVertical;
}

void ScrollView::OnInitializePotentialDrag(PointerData& pointer) {
    // The speed has to be tested before it is cleared below. A press on slowly gliding content
    // stops it too, but keeps its click.
    if (_velocity.Length() > kFast)
        pointer.clickTarget = nullptr; // it isn't meant for what just goes by
    _velocity = {};
}

void ScrollView::OnBeginDrag(PointerData& pointer) {
    // A drag across the view's own axes goes to the nearest object above that takes drags. It
    // becomes the dragged one and is sent the beginning it missed. Without such an object this
    // view keeps the drag.
    if (!CanFollow(pointer.position - pointer.pressPosition)) {
        if (SceneObject* outer = Events::kDrag.FindHandler(Object().Parent())) {
            pointer.dragged = outer;
            Events::kBeginDrag.Send(outer, pointer);
            return;
        }
    }
    if (pointer.button != InputFrame::Left || !_content || !_content->Parent())
        return;
    _isDragging = true;
    // Both starts are kept, and each later move is worked out from them rather than from the last
    // frame, so rounding doesn't add up. The view's space is used because it stays still while the
    // content moves.
    _pointerAtStart = Screen::Current().ToLocal(_content->Parent()->GetTransform(), pointer.position);
    _contentAtStart = _content->GetTransform().AnchoredPosition();
}

void ScrollView::OnDrag(PointerData& pointer) {
    if (!_isDragging || !_content)
        return;
    const Transform& view = _content->Parent()->GetTransform();
    const Vector2 now = _content->GetTransform().AnchoredPosition();
    const Vector2 way = Screen::Current().ToLocal(view, pointer.position) - _pointerAtStart;
    const auto follow = [&](Axis axis) {
        // The way from where the content is now to where the finger wants it.
        float move = Along(axis, _contentAtStart) + Along(axis, way) - Along(axis, now);
        // Correcting by this alone stops the content at its end, which is all that clamped
        // movement needs.
        const float back = _movement == ScrollMovement::Unrestricted ? 0 : WayBack(axis, move);
        move += back;
        // Past the end the content follows less and less, and never further than the view is long.
        const float length = Along(axis, view.GetRect().Size());
        // In a view 100 long, a finger 100 past the end shows a gap of about 35: 100 * (1 - 1 /
        // 1.55). The sign is opposite to the way back, so the gap opens on the side that was
        // pulled.
        if (_movement == ScrollMovement::Elastic && back != 0 && length > 0)
            move -= std::copysign(length * (1 - 1 / (std::abs(back) * 0.55f / length + 1)), back);
        return move;
    };
    SetContentPosition(now +
                       Vector2{_isHorizontal ? follow(Axis::Horizontal) : 0, _isVertical ? follow(Axis::Vertical) : 0});
}

void ScrollView::OnEndDrag(PointerData&) { _isDragging = false; }

void ScrollView::OnScroll(PointerData& pointer) {
    if (!_content || !_content->Parent())
        return;
    Vector2 way = pointer.scroll;
    if (!CanFollow(way)) {
        // A wheel turn that this view can't follow goes to the nearest enabled scroll view above
        // that can. Only when there is none is it turned to the other axis.
        for (SceneObject* outer = Object().Parent(); outer; outer = outer->Parent())
            if (auto* view = outer->Get<ScrollView>(); view && view->IsActiveAndEnabled() && view->CanFollow(way))
                return view->OnScroll(pointer);
        // A wheel turns only one way: down leads on from the side where the content begins, which has its pivot.
        const bool beginsOnTheRight = _content->GetTransform().Pivot().x == 1;
        // A turn of (0, -1) becomes (1, 0) and, with the minus below, moves the content to the
        // left, on from its beginning. With the pivot on the right it moves to the right.
        way = {beginsOnTheRight ? way.y : -way.y, -way.x};
    }
    _velocity = {};
    Vector2 move = way * -_wheelStep;
    // The wheel stops at the ends whatever the movement type is, so it never leaves a gap for the
    // spring.
    move = {_isHorizontal ? move.x + WayBack(Axis::Horizontal, move.x) : 0,
            _isVertical ? move.y + WayBack(Axis::Vertical, move.y) : 0};
    SetContentPosition(_content->GetTransform().AnchoredPosition() + move);
}

// --- Moving on by itself ---------------------------------------------------------------------------------------------

void ScrollView::OnLateUpdate() {
    if (!_content || !_content->Parent())
        return;
    // Unscaled time keeps the list gliding when the game's time is slowed or stopped.
    const float seconds = Clock::Current().UnscaledDeltaTime();
    const Vector2 now = _content->GetTransform().AnchoredPosition();
    if (!_isDragging)
        Glide(seconds);
    else if (_hasInertia && seconds > 0)
        _velocity = Lerp(_velocity, (now - _lastContent) / seconds, Clamp01(seconds * 10));
    // Read again after gliding, so the next frame measures only what has moved the content since.
    _lastContent = _content->GetTransform().AnchoredPosition();
    ShowPosition();
}

void ScrollView::Glide(float seconds) {
    // Returns the axis' move for this frame and leaves the speed for the next in `speed`, which
    // refers to `_velocity`.
    const auto glide = [&](Axis axis, float& speed) {
        const float back = _movement == ScrollMovement::Unrestricted ? 0 : WayBack(axis, 0);
        if (back != 0 && _movement == ScrollMovement::Elastic && _elasticity > 0) {
            // A spring that comes to rest as fast as it can without swinging.
            const float pull = 2 / _elasticity, fading = std::exp(-pull * seconds);
            // Solved for the whole frame rather than in small steps, so long frames stay stable.
            // With elasticity 0.1, 0.05 seconds, no speed and a way back of -40, the push is 40
            // and about 29.4 of the 40 remain: the content moves by -10.6.
            const float push = (speed - pull * back) * seconds;
            speed = (speed - pull * push) * fading;
            const float left = (push - back) * fading;
            // The spring would only come ever closer to its end, so below 0.1 the rest is done at
            // once and the speed is cleared.
            if (std::abs(left) >= 0.1f)
                return left + back;
            speed = 0;
            return back;
        }
        // The deceleration is the share of speed left after a second: with 0.25, half of it is
        // left after half a second, however many frames that took.
        speed = _hasInertia ? speed * std::pow(_deceleration, seconds) : 0;
        if (std::abs(speed) < 1)
            speed = 0;
        const float move = speed * seconds;
        if (_movement != ScrollMovement::Clamped)
            return move;
        // Clamped content is stopped exactly at its end and loses its speed there. Elastic content
        // may run past it, and the spring takes over in the next frame.
        const float stop = WayBack(axis, move);
        if (stop != 0)
            speed = 0;
        return move + stop;
    };
    const Vector2 move{_isHorizontal ? glide(Axis::Horizontal, _velocity.x) : 0,
                       _isVertical ? glide(Axis::Vertical, _velocity.y) : 0};
    // Content at rest isn't set again, which spares a derived class the work it does on each move.
    if (move != Vector2{})
        SetContentPosition(_content->GetTransform().AnchoredPosition() + move);
}

void ScrollView::ShowPosition() {
    const Extent across = ExtentOf(Axis::Horizontal), along = ExtentOf(Axis::Vertical);
    const auto share = [](const Extent& extent) { return extent.content > 0 ? extent.view / extent.content : 1; };
    const Vector2 position = Position(), lengths{share(across), share(along)};
    // Comparing with what was last shown catches every cause alike: drags, glides, bars, and
    // content or view that changed size.
    if (position == _shownPosition && lengths == _shownLengths)
        return;
    const bool hasMoved = position != _shownPosition;
    // Stored before the bars and listeners are told. A new length alone renews the bars, while
    // `changed` is raised only for a new position.
    _shownPosition = position;
    _shownLengths = lengths;
    if (_horizontalBar)
        _horizontalBar->Show(position.x, lengths.x);
    if (_verticalBar)
        _verticalBar->Show(position.y, lengths.y);
    if (hasMoved)
        changed(position);
}

void ScrollView::VisitFields(FieldVisitor& fields) {
    fields.Required("content", _content);
    fields.Field("horizontal", _isHorizontal);
    fields.Field("vertical", _isVertical);
    fields.Field("grows", _grows);
    fields.Field("movement", _movement);
    fields.Field("elasticity", _elasticity);
    fields.Field("inertia", _hasInertia);
    fields.Field("deceleration", _deceleration);
    fields.Field("wheelStep", _wheelStep);
    fields.Field("horizontalBar", _horizontalBar);
    fields.Field("verticalBar", _verticalBar);
    fields.Field("changed", changed);
}

} // namespace Engine
