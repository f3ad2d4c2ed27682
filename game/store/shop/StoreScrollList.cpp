/*
 * Turns the shop's products into rows and feeds them to a list that draws them by index. A refresh
 * takes the products of the current state, folded or unfolded, arranges them, may put a row for
 * free things in front, and then resets the list with the number of rows. OriginalOf and Fill read
 * the stored rows by index, so the rows must be complete before the reset. Init sets the state and
 * the resource that the next refresh scrolls to. Stopped offers, loaded products, an uncovered
 * screen, the unfold button and the cells' disabled callback lead to further refreshes.
 */
#include "game/store/shop/StoreScrollList.h"

#include "game/contracts/adverts/Adverts.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/store/catalogue/StoreFoldedSlotManager.h"
#include "game/store/catalogue/StoreModel.h"
#include "game/store/offers/OfferManager.h"
#include "game/store/shop/PurchaseViewController.h"
#include "game/store/shop/StoreCellView.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

constexpr float kScrollSeconds = 1;

bool IsFolding() { return Service<StoreModel>().Globals.GetValue("folded_mode_active").ToBool(); }

bool HasFreeStuff() {
    return Service<IAdsGlobals>().GetAdsGlobal("rewarded_videos_store_popup_enabled").AsValue().ToBool();
}

} // namespace

// Goes through the products once and keeps their order. Two small products, a large one and two
// more small ones give rows of 2, 1 and 2: the gap before the large one is not filled later.
std::vector<StoreRow> ArrangeInRows(const std::vector<StoreItemProductData>& products, bool hasFoldButton) {
    std::vector<StoreRow> rows;
    // Asks only about the last row. The check for no rows comes first because back() must not be
    // called on an empty vector, and a large row counts as full though it holds one product.
    const auto hasRoom = [&] {
        return !rows.empty() && rows.back().What == StoreRow::Kind::Products &&
               rows.back().Products.size() < StoreRow::kCells;
    };
    for (const StoreItemProductData& product : products) {
        // A product without a template is treated as a small one.
        if (product.Template && product.Template->IsLarge) {
            rows.push_back({StoreRow::Kind::LargeProduct, {product}});
            continue;
        }
        if (!hasRoom())
            rows.emplace_back();
        rows.back().Products.push_back(product);
    }
    // Six products make rows of 3 and 3, so the sixth gives way and the last row holds two and the
    // button. Seven make 3, 3 and 1, and the button joins the last row without a loss. After a
    // large product, or with no products at all, the button gets a row of its own.
    if (hasFoldButton) {
        if (!rows.empty() && rows.back().Products.size() == StoreRow::kCells)
            rows.back().Products.pop_back();
        else if (!hasRoom())
            rows.emplace_back();
        rows.back().HasFoldButton = true;
    }
    return rows;
}

void StoreRowView::Show(const StoreRow& row, const Callback<const StoreItemProductData&>& onSelected,
                        const Callback<>& onProductDisabled, const Callback<>& onUnfold) {
    _onUnfold = onUnfold;
    // Cells beyond the row's products are switched off explicitly, since this view may have shown
    // a fuller row before.
    for (size_t i = 0; i < _cells.size(); ++i) {
        _cells[i]->Object().SetActive(i < row.Products.size());
        if (i < row.Products.size())
            _cells[i]->SetData(row.Products[i], onSelected, onProductDisabled);
    }
    if (_foldButton)
        _foldButton->SetActive(row.HasFoldButton);
    // With two products the button takes the position of cell 2, which the loop has just hidden.
    // The call to at() throws if a row with a button has no spare cell; ArrangeInRows leaves at
    // most two products there.
    if (row.HasFoldButton) // right behind the last product
        _foldButton->GetTransform().SetAnchoredPosition(
            _cells.at(row.Products.size())->GetTransform().AnchoredPosition());
}

void StoreRowView::OpenFreeStuff() { Object().GetInParents<PurchaseViewController>()->OpenFreeStuff(); }

// Only a shop opened for no particular resource may start folded, as the wanted product could be
// among those the short form leaves out. The list itself is not refreshed here.
void StoreScrollList::Init(ResourceType resourceToScroll) {
    _resourceToScroll = resourceToScroll;
    SetState(resourceToScroll == ResourceType::NONE && IsFolding() ? StoreState::Folded : StoreState::Unfolded);
}

// The state changes even while there are no products, but then the event is not raised. Otherwise
// listeners get the tracking names of the new state's products, joined by commas.
void StoreScrollList::SetState(StoreState newState) {
    _state = newState;
    if (!Service<IGameProductProvider>().HasAnyProducts())
        return;
    std::string names;
    for (const StoreItemProductData& product : Products())
        names += (names.empty() ? "" : ",") + product.Item.TrackingInfo;
    StoreStateSet(newState, names);
}

std::vector<StoreItemProductData> StoreScrollList::Products() const {
    const auto& slots = Service<StoreFoldedSlotManager>();
    return _state == StoreState::Folded ? slots.StoreFoldedProducts() : slots.PlayerStoreProducts();
}

void StoreScrollList::ChangeToUnfoldedMode() {
    Audio::Play("btn_main");
    // The state has to change before the refresh, which picks its products by it.
    SetState(StoreState::Unfolded);
    RetrieveDataAndUpdate();
}

void StoreScrollList::RetrieveDataAndUpdate() {
    const bool isOpen = Service<IGameProductProvider>().HasAnyProducts();
    _closedSign->SetActive(!isOpen);
    if (!isOpen)
        return;
    _storeRows = ArrangeInRows(Products(), _state == StoreState::Folded);
    // This row goes in after the arranging, so it takes no product's place. It moves the other
    // rows down by one, which the scrolling below already takes into account because it searches
    // the finished list.
    if (HasFreeStuff())
        _storeRows.insert(_storeRows.begin(), {.What = StoreRow::Kind::FreeStuff});
    Reset(static_cast<int>(_storeRows.size()));
    // The resource is used up by the first refresh that gets here, so later ones don't pull the
    // player back to it. While the shop is closed the early return keeps it for when products
    // arrive.
    ScrollToFirstItem(std::exchange(_resourceToScroll, ResourceType::NONE));
}

// Finds the first row with a product whose reward holds the resource, and stops there. With NONE,
// or where no product brings the resource, the list stays where it is.
void StoreScrollList::ScrollToFirstItem(ResourceType resource) {
    for (size_t i = 0; i < _storeRows.size() && resource != ResourceType::NONE; ++i)
        for (const StoreItemProductData& product : _storeRows[i].Products)
            if (product.Item.Reward && product.Item.Reward->Get(resource) > 0) {
                ScrollTo(static_cast<int>(i), kScrollSeconds);
                return;
            }
}

void StoreScrollList::OnStart() {
    RecyclingList::OnStart();
    _subscriptions.push_back(Service<OfferManager>().OnRunningOfferStopped.Subscribe(
        Bind(this, [this](const RunningOfferData&) { RetrieveDataAndUpdate(); })));
    _subscriptions.push_back(Service<IGameProductProvider>().ProductsLoaded.Subscribe(
        Bind(this, [this](const auto&) { RetrieveDataAndUpdate(); })));
    // The screen is optional: without one among the parents, the list still follows offers and
    // products.
    if (auto* screen = Object().GetInParents<UI::UIScreen>())
        _subscriptions.push_back(screen->Uncovered.Subscribe(Bind(this, [this](UI::UIScreen&) { OnUncovered(); })));
    if (!Object().GetInParents<PortraitMenuControl>())
        RetrieveDataAndUpdate(); // the menu's page does so when it is shown
}

// Inside the menu, a refresh is needed only if the shop is the selected page; outside it, the list
// refreshes each time.
void StoreScrollList::OnUncovered() {
    const auto* menu = Object().GetInParents<PortraitMenuControl>();
    if (!menu || menu->SelectedItemIdentifier() == ItemIdentifier::Shop)
        RetrieveDataAndUpdate();
}

SceneObject& StoreScrollList::OriginalOf(int index) {
    switch (_storeRows[static_cast<size_t>(index)].What) {
    case StoreRow::Kind::FreeStuff:
        return *_freeStuffRow;
    case StoreRow::Kind::LargeProduct:
        return *_largeRow;
    default:
        return *_productsRow;
    }
}

// A row object without a StoreRowView is left as it is. The callbacks go through this list, so a
// cell's choice reaches whoever listens to OnPurchaseSelected.
void StoreScrollList::Fill(SceneObject& row, int index) {
    if (auto* view = row.Get<StoreRowView>())
        view->Show(_storeRows[static_cast<size_t>(index)],
                   Bind(this, [this](const StoreItemProductData& product) { OnPurchaseSelected(product); }),
                   Bind<&StoreScrollList::RetrieveDataAndUpdate>(this),
                   Bind<&StoreScrollList::ChangeToUnfoldedMode>(this));
}

// --- Fields ----------------------------------------------------------------------------------------------------------

void StoreRowView::VisitFields(FieldVisitor& fields) {
    fields.Field("cells", _cells);
    fields.Field("foldButton", _foldButton);
    fields.Operation<&StoreRowView::Unfold>("Unfold", this);
    fields.Operation<&StoreRowView::OpenFreeStuff>("OpenFreeStuff", this);
}

void StoreScrollList::VisitFields(FieldVisitor& fields) {
    RecyclingList::VisitFields(fields);
    fields.Required("freeStuffRow", _freeStuffRow);
    fields.Required("productsRow", _productsRow);
    fields.Required("largeRow", _largeRow);
    fields.Required("closedSign", _closedSign);
}

} // namespace Lexmoor
