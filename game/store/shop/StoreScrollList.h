#pragma once

// The shop's list: rows of three products, large ones in rows of their own. In its short form it ends with a button
// that unfolds the rest.

#include "game/contracts/store/StoreItem.h"
#include "game/model/resources/ResourceType.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Lexmoor {

class BaseStoreCellView;

/// A component by which the player chooses what to buy.
class IStorePurchaser {
public:
    virtual ~IStorePurchaser() = default;
    Event<const StoreItemProductData&> OnPurchaseSelected;
};

struct StoreRow {
    enum class Kind { FreeStuff, Products, LargeProduct };

    Kind What = Kind::Products;
    std::vector<StoreItemProductData> Products = {};
    bool HasFoldButton = false;

    static constexpr size_t kCells = 3;
};
/// With a fold button for the short form, which takes the last product's place rather than begin a row.
std::vector<StoreRow> ArrangeInRows(const std::vector<StoreItemProductData>& products, bool hasFoldButton);

/// Three cells side by side, or a large one.
class StoreRowView : public Component {
public:
    void Show(const StoreRow& row, const Callback<const StoreItemProductData&>& onSelected,
              const Callback<>& onProductDisabled, const Callback<>& onUnfold);
    void Unfold() { _onUnfold(); }
    /// Of the row with what is free.
    void OpenFreeStuff();

    void VisitFields(FieldVisitor& fields) override;

private:
    std::vector<Ref<BaseStoreCellView>> _cells;
    Ref<SceneObject> _foldButton;
    Callback<> _onUnfold;
};

class StoreScrollList : public RecyclingList, public IStorePurchaser {
public:
    enum class StoreState { Folded, Unfolded };

    /// The new state, and its products' names for analytics.
    Event<StoreState, const std::string&> StoreStateSet;

    /// A shop that is opened for a resource shows all, and goes to the first product that brings it.
    void Init(ResourceType resourceToScroll);
    /// Chooses the products anew.
    void RetrieveDataAndUpdate();
    void ChangeToUnfoldedMode();

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

protected:
    SceneObject& OriginalOf(int index) override;
    void Fill(SceneObject& row, int index) override;

private:
    void SetState(StoreState newState);
    std::vector<StoreItemProductData> Products() const;
    void ScrollToFirstItem(ResourceType resource);
    void OnUncovered();

    Ref<SceneObject> _freeStuffRow;
    Ref<SceneObject> _productsRow;
    Ref<SceneObject> _largeRow;
    Ref<SceneObject> _closedSign;

    StoreState _state = StoreState::Unfolded;
    ResourceType _resourceToScroll = ResourceType::NONE;
    std::vector<StoreRow> _storeRows;
    std::vector<Subscription> _subscriptions;
};
ENUM_NAMES(StoreScrollList::StoreState, Folded, Unfolded)

} // namespace Lexmoor
