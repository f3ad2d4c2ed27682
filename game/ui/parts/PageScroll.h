#pragma once

// Pages side by side, each as wide as the view. It comes to rest on a whole one. With a `ReadingDirection` the first
// page stands on the right where texts run from there.

#include "game/ui/Forward.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Lexmoor {

class PageScroll : public RecyclingList {
public:
    Callback<int> OnPageChanged;

    /// The pages are others now: begins at the first.
    void ShowPages(int count);
    void NextPage() { ChangePage(_currentPageIndex + 1); }
    void PreviousPage() { ChangePage(_currentPageIndex - 1); }
    bool IsFirstPage() const { return _currentPageIndex == 0; }
    bool IsLastPage() const { return _currentPageIndex + 1 == Count(); }

    void OnLateUpdate() override;
    void OnEndDrag(PointerData& pointer) override;
    void OnScroll(PointerData&) override {} // a wheel would leave it between two pages

private:
    float LengthOf(int) override { return GetTransform().Width(); }
    void ChangePage(int page);

    int _currentPageIndex = 0;
};

} // namespace Lexmoor
