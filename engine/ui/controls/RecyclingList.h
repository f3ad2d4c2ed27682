#pragma once

// A scroll view for many items, of which only those in view have an object: a row. Rows that leave the view are filled
// again for the items that come. It runs from the top, or with `horizontal: true, vertical: false` from the left.
//
//     object view {
//         RecyclingList { content: view/rows, item: template "words/row", spacing: $gap }
//         Mask
//         Image { color: #00000000 }      # takes the drags that begin between the rows
//         object rows
//     }
//
//     _list->filling.Add(Bind(this, [this](SceneObject& row, int i) { row.Get<WordRow>()->Show(_words[i]); }));
//     _list->Reset(std::ssize(_words));
//
// The list places and sizes its content and its rows: they take no layouts from above. With `columns` it is a grid.
// A list with several kinds of rows, or with lengths of its own, derives from it.

#include "engine/animation/Tween.h"
#include "engine/ui/controls/ScrollView.h"

#include <vector>

namespace Engine {

class RecyclingList : public ScrollView {
public:
    struct Row {
        int index;
        Ref<SceneObject> object;
        Ref<SceneObject> original; // what it is a copy of
    };
    enum class Keep { Start, End };

    /// A new or reused row shall show an item.
    Event<SceneObject&, int> filling;

    int Count() const { return static_cast<int>(_lengths.size()); }
    /// The items are others now: measures them and fills the rows at once. The list comes to rest, as far from its
    /// start (or end) as it was.
    void Reset(int count, Keep keep = Keep::Start);
    /// The same with as many items as before.
    virtual void Refresh() { Reset(Count()); }

    /// The rows in view, by their index. They are drawn in this order, too.
    const std::vector<Row>& Rows() const { return _rows; }
    /// None when the item is not in view.
    SceneObject* RowOf(int index) const;

    /// Brings a point of an item to a point of the view, as far as the list's ends allow. Both are shares of their
    /// lengths, counted from the start. An index beyond the items means the nearest one.
    void JumpTo(int index, float inView = 0, float inItem = 0);
    /// The same over some time. A finger or another jump cuts the way short; the tween completes all the same.
    Tween ScrollTo(int index, float seconds, float inView = 0, float inItem = 0);
    /// Dragged, gliding or on its way to an item.
    bool IsMoving() const;

    /// A paused list neither glides nor follows a finger. What its owner calls, it still does.
    void SetPaused(bool isPaused) { _isPaused = isPaused; }
    bool IsPaused() const { return _isPaused; }

    /// What rows are copies of, unless `OriginalOf` knows better.
    SceneObject* Item() const { return _item; }
    void SetItem(SceneObject* item) { _item = item; }
    void SetColumns(int columns) { _columns = columns; }
    void SetSpacing(float spacing) { _spacing = spacing; }
    /// It runs from the right; one that runs from the top has its first column there.
    void SetMirrored(bool isMirrored);

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;
    void OnLateUpdate() override;
    void OnBeginDrag(PointerData& pointer) override;
    void OnDrag(PointerData& pointer) override;
    void OnScroll(PointerData& pointer) override;

protected:
    /// What the item's row is a copy of: a template's root, or an object that the list then switches off.
    virtual SceneObject& OriginalOf(int index);
    /// The length along the list; asked by `Reset`. Unless overridden, the original's.
    virtual float LengthOf(int index);
    /// Whether a row that has left the view may show the item. Unless overridden: when it has the same original.
    virtual bool CanReuse(const Row& row, int index);
    virtual void Fill(SceneObject& row, int index) { filling.Raise(row, index); }

    int Columns() const { return std::max(_columns, 1); }
    /// How far the view is from the start.
    float Offset() const { return AlongList(Content()->GetTransform().AnchoredPosition()); }
    /// With which it leaves the start, in canvas units per second.
    float Speed() const { return AlongList(Velocity()); }
    void SetContentPosition(Vector2 anchoredPosition) override;

private:
    Axis Direction() const { return ScrollsVertically() ? Axis::Vertical : Axis::Horizontal; }
    float ViewLength() const;
    float AlongList(Vector2 way) const;
    void SetOffset(float offset);
    float OffsetOf(int index, float inView, float inItem) const;
    float LastOffset() const;
    void MeasureItems(int count);
    void SizeContent();
    void EndScroll();
    void ShowRows(bool fillsAll = false);
    Row TakeRow(int index);
    void Place(const Row& row) const;

    Ref<SceneObject> _item;
    int _columns = 1;
    float _spacing = 0;
    bool _isMirrored = false;
    Vector2 _padding;    // before the first item and behind the last
    float _overhang = 0; // how far rows draw beyond their ends: they count as in view that much sooner

    std::vector<float> _lengths; // of the items
    std::vector<float> _starts;  // of the lines of items
    float _length = 0;
    Vector2 _viewSize; // that the rows were made for
    std::vector<Row> _rows;
    std::vector<Row> _spare;
    bool _isPaused = false;
    bool _isShowing = false;
    int _scrolls = 0; // counts them: only the latest one leads
    Tween _scroll;
};

} // namespace Engine
