#pragma once

// The lists of the page of looks: titles, cards of a group, and rows of up to three items.

#include "game/extras/looks/VanityShopRows.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Brindle::Locale {
class LocalizedTextBase;
}

namespace Lexmoor {

class CounterComponent;
class VanityListCellController;

/// On every kind of row; each has what it needs of these parts.
class VanityGroupCellController : public Component {
public:
    void UpdateData(const VanityGroupCellData& data);

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowGroup(const VanityGroup& group);

    Ref<Locale::LocalizedTextBase> _title;
    Ref<CounterComponent> _counter;
    std::vector<Ref<VanityListCellController>> _itemCells;
    Ref<SceneObject> _inactiveLabel;
    Ref<Image> _background;
    Color _inactiveColor;
};

class VanityGroupScrollList : public RecyclingList {
public:
    void SetItems(std::vector<VanityGroupCellData> items);

    void VisitFields(FieldVisitor& fields) override;

protected:
    SceneObject& OriginalOf(int index) override;
    void Fill(SceneObject& row, int index) override;

private:
    Ref<SceneObject> _titleCell;
    Ref<SceneObject> _group1RowCell;
    Ref<SceneObject> _group2RowCell;
    Ref<SceneObject> _itemRowCell;
    std::vector<VanityGroupCellData> _items;
};

/// A grid of items, for a screen that has them without groups. Its `item` is a cell.
class VanityListController : public RecyclingList {
public:
    void Init(const std::vector<std::shared_ptr<const VanityItem>>& items, const VanityManager& cosmetics);

protected:
    void Fill(SceneObject& cell, int index) override;

private:
    std::vector<VanityListCellData> _data;
};

} // namespace Lexmoor
