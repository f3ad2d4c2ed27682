/*
 * Picks the custom comparer for a column or a row by asking the bound ones in list order; the
 * first whose CanCompare agrees wins, and null comes back when none does or the list is empty.
 */
#include "framework/config/tabular/Comparers.h"

#include "framework/dependency/Injector.h"

#include <algorithm>

namespace Brindle::TabularData {
namespace {

// The comparers are borrowed, so the result is good as long as they live.
template <class T, class Compared>
const T* FindComparer(const std::vector<T*>& comparers, const Compared& compared) {
    const auto found = std::ranges::find_if(comparers, [&](const T* each) { return each->CanCompare(compared); });
    return found == comparers.end() ? nullptr : *found;
}

} // namespace

const IColumnJsonComparer* ComparerProvider::GetColumnJsonComparer(const ColumnDescriptor& column) const {
    return FindComparer(_colJsonComparers, column);
}

const IRowIdComparer* ComparerProvider::GetRowIdComparer(const RowDescriptor& row) const {
    return FindComparer(_rowIdComparers, row);
}

void ComparerProvider::InjectMembers(Dependency::Injector& injector) {
    injector.OptionalList(_colJsonComparers);
    injector.OptionalList(_rowIdComparers);
}

} // namespace Brindle::TabularData
