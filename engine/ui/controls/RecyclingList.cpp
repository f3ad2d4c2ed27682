/*
 * Lays out any number of items as lengths and line starts, and keeps objects only for the lines
 * that touch the view. `Reset` measures the items and sizes the content; after that, drags,
 * glides, wheel steps and jumps all pass through `SetContentPosition`, which lets `ShowRows` put
 * away the rows that left and fetch those that came. Rows wait switched off in `_spare` until an
 * item can use them. Offsets count from the list's start whatever its direction, and `AlongList`
 * and `SetOffset` translate them to and from the content's position.
 */
#include "engine/ui/controls/RecyclingList.h"

#include "engine/base/Console.h"
#include "engine/base/Fields.h"

#include <utility>

namespace Engine {
namespace {

/// A row that reaches no further into the view is not in it.
constexpr float kSliver = 0.5f;

} // namespace

// --- Items -----------------------------------------------------------------------------------------------------------

SceneObject& RecyclingList::OriginalOf(int) { return *_item; }

float RecyclingList::LengthOf(int index) {
    return Along(Direction(), OriginalOf(index).GetTransform().GetRect().Size());
}

bool RecyclingList::CanReuse(const Row& row, int index) { return row.original.Get() == &OriginalOf(index); }

void RecyclingList::Reset(int count, Keep keep) {
    // Both are read before measuring, which changes the length they rest on. With `Keep::End`, an
    // offset of 300 out of 500 is 200 from the end; if the last offset grows to 800, the list goes
    // to 600.
    const float offset = Offset(), behind = LastOffset() - offset;
    MeasureItems(std::max(count, 0));
    SizeContent();
    _isShowing = true; // the rows are filled once, below
    SetOffset(std::clamp(keep == Keep::Start ? offset : LastOffset() - behind, 0.0f, LastOffset()));
    _isShowing = false;
    ShowRows(true);
}

void RecyclingList::MeasureItems(int count) {
    // Resized first, so that `Count` already gives the new number when `LengthOf` is asked.
    _lengths.resize(static_cast<size_t>(count));
    _starts.clear();
    float end = _padding.x;
    for (int index = 0; index < count; ++index) {
        // A line is as long as its longest item. With padding 10, spacing 5, two columns and
        // lengths 20, 30 and 40, the lines start at 10 and 45 and the items end at 85.
        if (index % Columns() == 0)
            _starts.push_back(index == 0 ? end : end + _spacing);
        _lengths[static_cast<size_t>(index)] = std::max(LengthOf(index), 0.0f);
        end = std::max(end, _starts.back() + _lengths[static_cast<size_t>(index)]);
    }
    _length = end + _padding.y;
}

void RecyclingList::SizeContent() {
    Transform& content = Content()->GetTransform();
    if (Direction() == Axis::Vertical) {
        // Pinned to the top by anchors and pivot, the content has position 0 at the start and
        // moves up by exactly the offset.
        content.SetAnchors({0, 1}, {1, 1});
        content.SetPivot({0.5f, 1});
        content.SetSizeDelta({0, _length});
    } else {
        const float start = _isMirrored ? 1 : 0;
        content.SetAnchors({start, 0}, {start, 1});
        content.SetPivot({start, 0.5f});
        content.SetSizeDelta({_length, 0});
    }
}

void RecyclingList::SetMirrored(bool isMirrored) {
    if (_isMirrored == isMirrored)
        return;
    // Read before the flag changes, because the flag decides the sign with which the position is
    // read.
    const float offset = Offset();
    _isMirrored = isMirrored;
    SizeContent();
    SetOffset(offset);
    // `SetOffset` places only rows that are new in the view; those that stay have to change sides
    // here.
    for (const Row& row : _rows)
        Place(row);
}

// --- Rows ------------------------------------------------------------------------------------------------------------

SceneObject* RecyclingList::RowOf(int index) const {
    const auto found = std::ranges::find(_rows, index, &Row::index);
    return found == _rows.end() ? nullptr : found->object.Get();
}

void RecyclingList::ShowRows(bool fillsAll) {
    // Filling a row may call back into the list and move it. The inner call returns at once, since
    // the loop below is still working on `_rows`.
    if (std::exchange(_isShowing, true)) // a row that is being filled has moved the list
        return;
    // Clears the flag on every way out, exceptions included; left set, it would keep the list from
    // ever showing rows again.
    const std::unique_ptr<bool, void (*)(bool*)> done(&_isShowing, [](bool* isShowing) { *isShowing = false; });
    _viewSize = Content()->Parent()->GetTransform().GetRect().Size();
    const float from = Offset() - _overhang + kSliver, to = Offset() + ViewLength() + _overhang - kSliver;
    const auto linesBefore = [&](float place) {
        return static_cast<int>(std::ranges::upper_bound(_starts, place) - _starts.begin());
    };
    const int first = std::max(linesBefore(from + _spacing) - 1, 0) * Columns();
    const int end = std::min(linesBefore(to) * Columns(), Count());

    std::erase_if(_spare, [](const Row& row) { return !row.object; });
    std::erase_if(_rows, [&](const Row& row) {
        // When everything is filled anew, a row within the view stays only if its original still
        // suits its item; otherwise it goes to the spares like those outside.
        if (row.object && row.index >= first && row.index < end && (!fillsAll || CanReuse(row, row.index)))
            return false;
        if (row.object) {
            row.object->SetActive(false);
            _spare.push_back(row);
        }
        return true;
    });
    bool hasNewRows = false;
    // The count is asked again at each step, because `Fill` may have reset the list to fewer
    // items.
    for (int index = first; index < end && index < Count(); ++index) {
        // Inserting at the lower bound keeps `_rows` sorted by index, which this search itself
        // needs.
        const auto place = std::ranges::lower_bound(_rows, index, {}, &Row::index);
        const bool isNew = place == _rows.end() || place->index != index;
        const Row row = isNew ? *_rows.insert(place, TakeRow(index)) : *place;
        hasNewRows |= isNew;
        if (isNew || fillsAll) {
            Place(row);
            row.object->SetActive(true);
            try {
                Fill(*row.object, index);
            } catch (...) {
                // One row that fails is reported and hidden, and the others are still filled.
                Console::WriteException(std::current_exception(), row.object);
                row.object->SetActive(false); // it may still show and serve its former item
            }
        }
    }
    if (hasNewRows)
        for (const Row& row : _rows)
            row.object->MoveToFront();
}

RecyclingList::Row RecyclingList::TakeRow(int index) {
    const auto spare = std::ranges::find_if(_spare, [&](const Row& row) { return CanReuse(row, index); });
    if (spare != _spare.end()) {
        // Copied before `erase`, which makes the iterator invalid.
        const Row row{index, spare->object, spare->original};
        _spare.erase(spare);
        return row;
    }
    SceneObject& original = OriginalOf(index);
    // Only an original that stands in a scene is switched off; a template's root is left alone.
    if (original.GetScene())
        original.SetActive(false);
    auto copy = original.CloneDetached();
    copy->SetActive(false); // until it has its place
    return {index, &Content()->AddChild(std::move(copy)), &original};
}

void RecyclingList::Place(const Row& row) const {
    const float start = _starts[static_cast<size_t>(row.index / Columns())];
    const float end = start + _lengths[static_cast<size_t>(row.index)];
    const float share = 1 / static_cast<float>(Columns());
    const bool isVertical = Direction() == Axis::Vertical;
    float column = static_cast<float>(row.index % Columns()) * share;
    // In a list that runs from the top, mirroring swaps the columns: of three, the first moves
    // from 0 to 2/3.
    if (isVertical && _isMirrored)
        column = 1 - column - share;
    // The columns are equally wide, with the spacing between them.
    const float before = _spacing * column, behind = _spacing * (1 - column - share);
    Transform& transform = row.object->GetTransform();
    if (isVertical) {
        transform.SetAnchors({column, 1}, {column + share, 1});
        transform.SetOffsetMin({before, -end});
        transform.SetOffsetMax({-behind, -start});
    } else {
        // Here the columns lie below one another, the first at the top. Mirrored rows are still
        // anchored on the left, so their start is counted back from the whole length.
        transform.SetAnchors({0, 1 - column - share}, {0, 1 - column});
        transform.SetOffsetMin({_isMirrored ? _length - end : start, behind});
        transform.SetOffsetMax({_isMirrored ? _length - start : end, -before});
    }
}

// --- Moving ----------------------------------------------------------------------------------------------------------

float RecyclingList::ViewLength() const {
    return Along(Direction(), Content()->Parent()->GetTransform().GetRect().Size());
}

float RecyclingList::LastOffset() const { return std::max(_length - ViewLength(), 0.0f); }

float RecyclingList::AlongList(Vector2 way) const {
    // The content moves against the view: up in a vertical list, to the left in a horizontal one
    // and to the right in a mirrored one.
    return Direction() == Axis::Vertical ? way.y : _isMirrored ? way.x : -way.x;
}

void RecyclingList::SetOffset(float offset) {
    StopMovement(); // a spring that has pulled at the list would take it on from here
    SetContentPosition(Direction() == Axis::Vertical ? Vector2{0, offset} : Vector2{_isMirrored ? offset : -offset, 0});
}

float RecyclingList::OffsetOf(int index, float inView, float inItem) const {
    if (Count() == 0)
        return 0;
    index = std::clamp(index, 0, Count() - 1);
    // For an item from 500 to 600 and a view 400 long, both shares at 0.5 bring the point 550 to
    // the middle, at offset 350.
    const float point = _starts[static_cast<size_t>(index / Columns())] + _lengths[static_cast<size_t>(index)] * inItem;
    // The first item at the start of the view is the start of the list, with its padding.
    const bool isStart = index < Columns() && inItem == 0 && inView == 0;
    return isStart ? 0 : std::clamp(point - ViewLength() * inView, 0.0f, LastOffset());
}

void RecyclingList::SetContentPosition(Vector2 anchoredPosition) {
    ScrollView::SetContentPosition(anchoredPosition);
    ShowRows();
}

void RecyclingList::JumpTo(int index, float inView, float inItem) {
    EndScroll();
    SetOffset(OffsetOf(index, inView, inItem));
}

Tween RecyclingList::ScrollTo(int index, float seconds, float inView, float inItem) {
    EndScroll();
    StopMovement();
    // The target is worked out at each step, so the way still ends at the item after a `Reset` on
    // the way. The number is compared so that an older scroll no longer moves the list.
    const auto move = [=, this, start = Offset(), scroll = ++_scrolls](float way) {
        if (scroll == _scrolls)
            SetOffset(std::lerp(start, OffsetOf(index, inView, inItem), way));
    };
    _scroll = Tween::Value([] { return 0.0f; }, move, 1.0f, seconds).SetEase(Ease::InOutSine).SetOwner(this);
    return _scroll;
}

void RecyclingList::EndScroll() {
    // Raised before completing: the old tween's last step then finds itself outdated and doesn't
    // throw the list to its end. `_scroll` is emptied first as well, so a scroll started during
    // completion isn't overwritten.
    ++_scrolls;
    std::exchange(_scroll, {}).Complete();
}

bool RecyclingList::IsMoving() const { return IsDragging() || Velocity() != Vector2{} || _scroll.IsPlaying(); }

void RecyclingList::OnStart() {
    if (_item && _item->GetScene())
        _item->SetActive(false);
}

void RecyclingList::OnLateUpdate() {
    if (_isPaused)
        StopMovement();
    else
        ScrollView::OnLateUpdate();
    // A view that changes its size moves nothing, so this is where rows for the new size are
    // noticed.
    if (Count() > 0 && _viewSize != Content()->Parent()->GetTransform().GetRect().Size())
        ShowRows();
}

void RecyclingList::OnBeginDrag(PointerData& pointer) {
    // The base class goes first even when paused, as it may hand the drag to an outer object. If
    // it took the drag itself, a paused list lets go again, and a running one ends its scroll.
    ScrollView::OnBeginDrag(pointer);
    if (_isPaused)
        ScrollView::OnEndDrag(pointer);
    else if (IsDragging())
        EndScroll();
}

void RecyclingList::OnDrag(PointerData& pointer) {
    if (!_isPaused)
        ScrollView::OnDrag(pointer);
}

void RecyclingList::OnScroll(PointerData& pointer) {
    if (_isPaused)
        return;
    EndScroll();
    ScrollView::OnScroll(pointer);
}

void RecyclingList::VisitFields(FieldVisitor& fields) {
    fields.Field("item", _item);
    fields.Field("columns", _columns);
    fields.Field("spacing", _spacing);
    fields.Field("padding", _padding);
    fields.Field("overhang", _overhang);
    ScrollView::VisitFields(fields);
}

} // namespace Engine
