/*
 * Fills scrolling lists with cosmetic items. Both lists work alike: the new data is stored, Reset
 * is given its size, and Fill then hands the entry at an index to the controller on that row or
 * cell. The grouped list also picks one of four row templates by the entry's type, and its row
 * controller passes the items on to the cells inside.
 */
#include "game/extras/looks/VanityLists.h"

#include "game/extras/looks/VanityItemCell.h"
#include "game/extras/looks/VanityShopPage.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

void VanityGroupCellController::OnCreate() {
    // A row may lack a counter. When the time runs out the page shows its items anew, not just
    // this row; the page is looked up at that moment and must be there.
    if (_counter)
        _counter->OnTimeEnded.Add(Bind(this, [this] { Ref(Object().GetInParents<VanityShopPage>())->ShowItems(); }));
}

void VanityGroupCellController::UpdateData(const VanityGroupCellData& data) {
    // A title of its own wins over the group's. With neither, the heading stays as it was.
    if (!data.Title.empty())
        _title->SetTextKey(data.Title);
    else if (data.Group)
        ShowGroup(*data.Group);
    // The template fixes the number of cells. With 3 cells and 2 items, cells 0 and 1 are filled
    // and cell 2 is hidden; items beyond the last cell are not shown.
    for (size_t i = 0; i < _itemCells.size(); ++i) {
        _itemCells[i]->Object().SetActive(i < data.Items.size());
        if (i < data.Items.size())
            _itemCells[i]->UpdateData(data.Items[i]);
    }
}

void VanityGroupCellController::ShowGroup(const VanityGroup& group) {
    const bool isActive = group.IsActive();
    _title->SetTextKey(group.NameTid);
    _inactiveLabel->SetActive(!isActive);
    _counter->Object().SetActive(isActive);
    if (isActive)
        _counter->SetUp(static_cast<double>(group.TsFinish), true, CounterComponent::DisplayType::SHORT);
    _background->SetColor(isActive ? kWhite : _inactiveColor);
}

// None of these is required, as the row templates differ, but one that shows a group needs title,
// counter, label and background: ShowGroup uses them unchecked.
void VanityGroupCellController::VisitFields(FieldVisitor& fields) {
    fields.Field("title", _title);
    fields.Field("counter", _counter);
    fields.Field("itemCells", _itemCells);
    fields.Field("inactiveLabel", _inactiveLabel);
    fields.Field("background", _background);
    fields.Field("inactiveColor", _inactiveColor);
}

void VanityGroupScrollList::SetItems(std::vector<VanityGroupCellData> items) {
    // Stored before Reset, because OriginalOf and Fill read the rows from here by index.
    _items = std::move(items);
    Reset(static_cast<int>(_items.size()));
}

SceneObject& VanityGroupScrollList::OriginalOf(int index) {
    switch (_items[static_cast<size_t>(index)].Type) {
    case VanityGroupCellData::DataType::Title:
        return *_titleCell;
    case VanityGroupCellData::DataType::Group1Row:
        return *_group1RowCell;
    case VanityGroupCellData::DataType::Group2Row:
        return *_group2RowCell;
    default:
        return *_itemRowCell;
    }
}

void VanityGroupScrollList::Fill(SceneObject& row, int index) {
    row.Get<VanityGroupCellController>()->UpdateData(_items[static_cast<size_t>(index)]);
}

void VanityGroupScrollList::VisitFields(FieldVisitor& fields) {
    RecyclingList::VisitFields(fields);
    fields.Required("titleCell", _titleCell);
    fields.Required("group1RowCell", _group1RowCell);
    fields.Required("group2RowCell", _group2RowCell);
    fields.Required("itemRowCell", _itemRowCell);
}

void VanityListController::Init(const std::vector<std::shared_ptr<const VanityItem>>& items,
                                const VanityManager& cosmetics) {
    const size_t before = _data.size();
    _data.clear();
    // Whether an item is new is settled here, before its cell is drawn and marks it as seen.
    for (const auto& item : items)
        _data.push_back({item, !cosmetics.PlayerData.SeenItems.contains(item->Id)});
    Reset(static_cast<int>(_data.size()));
    // A redraw with the same number of items keeps the scroll position; going from 12 items to 9
    // returns to the top.
    if (_data.size() != before)
        JumpTo(0);
}

void VanityListController::Fill(SceneObject& cell, int index) {
    cell.Get<VanityListCellController>()->UpdateData(_data[static_cast<size_t>(index)]);
}

} // namespace Lexmoor
