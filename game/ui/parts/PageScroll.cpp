/*
 * Makes a recycling list rest on whole pages. When a drag ends, its speed and offset pick the page
 * to scroll to. The index follows from the rows in the late update, not from the request to
 * scroll.
 */
#include "game/ui/parts/PageScroll.h"

#include <cmath>

namespace Lexmoor {
namespace {

constexpr float kPageSeconds = 0.2f;
constexpr float kFlickSpeed = 400; // canvas units per second

} // namespace

void PageScroll::ShowPages(int count) {
    _currentPageIndex = 0;
    Reset(count);
}

void PageScroll::ChangePage(int page) {
    if (page >= 0 && page < Count())
        ScrollTo(page, kPageSeconds);
}

void PageScroll::OnLateUpdate() {
    RecyclingList::OnLateUpdate();
    // While more than one row exists the index keeps its old value, so listeners hear of a page
    // only once it is alone.
    if (Rows().size() == 1 && Rows().front().index != _currentPageIndex)
        OnPageChanged(_currentPageIndex = Rows().front().index);
}

void PageScroll::OnEndDrag(PointerData& pointer) {
    // Both are read before the base class handles the release, which may change them.
    const bool wasDragging = IsDragging();
    const float speed = Speed();
    RecyclingList::OnEndDrag(pointer);
    if (!wasDragging || Count() == 0)
        return;
    // With pages 400 wide, an offset of 500 gives 1.25: a fast flick goes to page 2 or 1 by its
    // direction, a slow release rounds to 1.
    const float place = Offset() / LengthOf(0);
    const float page = speed > kFlickSpeed    ? std::ceil(place)
                       : speed < -kFlickSpeed ? std::floor(place)
                                              : std::round(place);
    ChangePage(std::clamp(static_cast<int>(page), 0, Count() - 1));
}

} // namespace Lexmoor
