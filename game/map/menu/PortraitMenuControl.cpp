/*
 * Keeps one page selected and brings the scroll position, the strip of buttons and the page's
 * content in line with it. Requests by index, by identifier or by step go through `GoTo`, which
 * checks the range; from there `UpdateSelection` scrolls, switches pages and buttons, and
 * refreshes the badges. `_selected` is -1 until `OnStart`, and until then a request is only
 * remembered. Scrolling and resizing are two tweens, each killed before its successor starts, and
 * `_isStable` is true only after a scroll has run to its end.
 */
#include "game/map/menu/PortraitMenuControl.h"

#include "game/contracts/store/Store.h"
#include "game/map/menu/MenuParts.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/dates/WallClock.h"
#include "game/ui/buttons/ButtonBadges.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/LayoutElement.h"

namespace Lexmoor {
namespace {

/// Tells `show` how far it is, from 0 to 1, as the curve runs.
Tween Follow(Component& owner, const AnimationCurve& curve, std::function<void(float)> show) {
    // The curve is captured by reference and has to outlive the tween. Both callers pass a member
    // of the component that owns the tween.
    const float end = curve.Duration();
    const auto at = [&curve, end, show = std::move(show)](float time) {
        // The end is exactly 1, whatever the last key of the curve says, so that positions and
        // widths land on their targets.
        show(time < end ? Clamp01(curve.At(time)) : 1);
    };
    return Tween::Value([] { return 0.0f; }, at, end, end).SetEase(Ease::Linear).SetOwner(&owner);
}

} // namespace

PortraitMenuControl* PortraitMenuControl::Find() {
    return UI::UIScreenManagerExtension::GetLowestStackedComponent<PortraitMenuControl>(UI::Screens());
}

// --- Life ------------------------------------------------------------------------------------------------------------

void PortraitMenuControl::OnCreate() {
    UI::UIScreen& screen = *Get<UI::UIScreen>();
    // Being shown and being uncovered by another screen are handled alike.
    for (Event<UI::UIScreen&>* shown : {&screen.Shown, &screen.Uncovered})
        shown->Add(Bind(this, [this](UI::UIScreen&) { OnScreenShown(); }));
    Service<WallClock>().OnNewDay.Add(Bind<&PortraitMenuControl::UpdateButtonsVisuals>(this));
    for (IMenuAlertSource* source : FindServices<IMenuAlertSource>())
        source->OnScheduleStarted.Add(Bind<&PortraitMenuControl::UpdateButtonsVisuals>(this));
    // Kept for the items that bring no handle sprite of their own.
    _handleSprite = _handleImage->GetSprite();
    _swipyScrollRect->SnapStarted.Add(Bind(this, [this](int page) {
        // The page is -1 if the scroll view has no page centres. In that case, or when swipes are
        // not taken, `StepPage(0)` scrolls back to the selected page.
        if (page >= 0 && page < std::ssize(_items) && TakesSwipes())
            GoToAllowSame(page);
        else
            StepPage(0);
    }));
    _swipyScrollRect->DragStarted.Add(Bind(this, [this] {
        // Otherwise the tween and the finger would both set the scroll position.
        _scrolling.Kill();
        _isStable = false;
    }));
}

void PortraitMenuControl::OnStart() {
    // With five items and a ratio of 1.5 the handle takes 0.3 of the bar, the same share as the
    // selected button.
    _swipyScrollRect->HandlerSize = _selectedItemSizeRatio / _items.size();
    // Has to come before the selection, since the button widths are worked out from `_width`.
    FitWidth();
    // Without an earlier request the menu begins in the middle: item 2 of five.
    UpdateSelection(_initialItemIndex.value_or(_items.size() / 2), true);
}

void PortraitMenuControl::OnLateUpdate() {
    if (_width != GetTransform().Width()) // the window was resized
        FitWidth();
}

void PortraitMenuControl::FitWidth() {
    _width = GetTransform().Width();
    _swipyScrollRect->SetPagesWidth(_width);
    for (int i = 0; i < std::ssize(_items); ++i)
        _items[i].Button->SetPreferredWidth(ButtonWidthOf(i));
    // The content has a new width, so the selected page is put back in place at once. Before the
    // start there is none.
    if (_selected >= 0)
        AnimateScreensScrollview(_selected, true);
}

void PortraitMenuControl::OnScreenShown() {
    if (_selected >= 0) {
        // Raises the page's event again, but content that is already there is not built twice.
        EnterSelectedPage();
        // Neither at rest nor scrolling means that a drag was cut off. A scroll still under way is
        // left to finish.
        if (!_isStable && !_scrolling.IsPlaying()) // another screen has come in the middle of a swipe
            AnimateScreensScrollview(_selected, true);
    }
    UpdateButtonsVisuals();
}

// --- From page to page -----------------------------------------------------------------------------------------------

void PortraitMenuControl::GoTo(int itemIndex, bool immediate, bool allowSame) {
    // Also catches the -1 that `IndexOf` gives for an identifier without an item.
    if (itemIndex < 0 || itemIndex >= std::ssize(_items))
        return;
    // Several requests before the start overwrite each other, and the last one counts.
    if (_selected < 0)
        _initialItemIndex = itemIndex;
    else if (allowSame || itemIndex != _selected)
        UpdateSelection(itemIndex, immediate);
}

/// The finger may lift when another screen has been asked for, over which a new page's popups would open.
bool PortraitMenuControl::TakesSwipes() const { return Get<UI::UIScreen>()->InteractionsEnabled(); }

void PortraitMenuControl::StepPage(int amount) {
    if (_selected < 0)
        return;
    const int index = _selected + amount;
    // With five pages and the last one, 4, selected, a step of 1 gives 5, which is out of range,
    // so the view scrolls back to page 4.
    if (index >= 0 && index < std::ssize(_items) && amount != 0 && TakesSwipes())
        GoTo(index);
    else
        AnimateScreensScrollview(_selected, false);
}

void PortraitMenuControl::UpdateSelection(int index, bool immediate) {
    AnimateScreensScrollview(index, immediate);
    SwitchButtons(index, immediate);
    UpdateButtonsVisuals();
    Audio::Play("btn_main");
}

void PortraitMenuControl::AnimateScreensScrollview(int index, bool immediate) {
    _scrolling.Kill();
    _isStable = false;
    _swipyScrollRect->StopMovement();
    // Starts from wherever the view is now, so a drag or a scroll that was interrupted goes on
    // without a jump.
    const float from = _swipyScrollRect->Position(Axis::Horizontal), to = PositionOf(index);
    _scrolling = Follow(*this, _screenTransitionCurve, [this, from, to](float share) {
                     _swipyScrollRect->SetPosition(Axis::Horizontal, std::lerp(from, to, share));
                 }).OnComplete([this] { _isStable = true; });
    // An immediate change is the same tween, finished at once, so both ways end in the same state.
    if (immediate)
        _scrolling.Complete();
}

void PortraitMenuControl::SwitchButtons(int index, bool immediate) {
    const SwipyMenuItem& item = _items[index];
    if (!item.Page)
        return Log::e("Trying to switch into a null button: " + std::to_string(index));
    // The selection changes before any page is told, so listeners that ask for the selected page
    // get the new one. `left` is -1 the first time.
    if (const int left = std::exchange(_selected, index); left == index) {
        item.Page->OnNavigatedToSame();
    } else {
        if (left >= 0) {
            // The old page is left, and its content destroyed, before the new one is built.
            _items[left].Page->OnNavigatedAway();
            _items[left].Icon->OnDeactivate.Raise();
        }
        EnterSelectedPage();
    }
    _handleImage->SetSprite(item.HandleSprite ? item.HandleSprite : _handleSprite);

    std::vector<float> widths;
    // The present widths, not the nominal ones: a change in the middle of a resize starts from
    // what is on the screen.
    for (const SwipyMenuItem& each : _items)
        widths.push_back(each.Button->PreferredWidth());
    _resizing.Kill();
    _resizing = Follow(*this, _buttonSizeCurve, [this, widths](float share) {
        // The target is worked out anew at each step, so a window resized meanwhile is followed.
        for (int i = 0; i < std::ssize(_items); ++i)
            _items[i].Button->SetPreferredWidth(std::lerp(widths[i], ButtonWidthOf(i), share));
    });
    if (immediate || !Object().IsActiveInHierarchy())
        _resizing.Complete();
    // Raised for the same page too, and only after it has been entered.
    PageSelected.Raise(item.Identifier);
}

void PortraitMenuControl::EnterSelectedPage() {
    _items[_selected].Page->OnNavigatedTo();
    _items[_selected].Icon->OnActivate.Raise();
}

// Spreads the items from 0 to 1: five stand at 0, 0.25, 0.5, 0.75 and 1. The lower bound of 1
// keeps a single page from dividing by zero and puts it at 0.
float PortraitMenuControl::PositionOf(int index) const { return index / std::max(1.0f, _items.size() - 1.0f); }

float PortraitMenuControl::ButtonWidthOf(int index) const {
    const float selectedWidth = _selectedItemSizeRatio * _width / _items.size();
    // `PositionOf(1)` is the share of one unselected button in what is left. For five items on a
    // width of 1000 the selected one gets 300 and the others 700 * 0.25 = 175 each, which adds up
    // to 1000 again.
    return index == _selected ? selectedWidth : (_width - selectedWidth) * PositionOf(1);
}

// --- Items -----------------------------------------------------------------------------------------------------------

int PortraitMenuControl::IndexOf(ItemIdentifier identifier) const {
    const auto item = std::ranges::find(_items, identifier, &SwipyMenuItem::Identifier);
    if (item != _items.end())
        return static_cast<int>(item - _items.begin());
    Log::e("Couldn't find page " + EnumName(identifier));
    return -1;
}

PortraitPage* PortraitMenuControl::PageOf(ItemIdentifier identifier) const {
    // Stays silent about a missing page, unlike `IndexOf`, because a menu without a shop is a
    // normal case for `GoToShop`.
    const auto item = std::ranges::find(_items, identifier, &SwipyMenuItem::Identifier);
    return item == _items.end() ? nullptr : item->Page.Get();
}

ItemIdentifier PortraitMenuControl::SelectedItemIdentifier() const {
    return _selected < 0 ? ItemIdentifier::None : _items[_selected].Identifier;
}

PortraitPage* PortraitMenuControl::SelectedItemPage() const {
    return _selected < 0 ? nullptr : _items[_selected].Page.Get();
}

SagaMapPage& PortraitMenuControl::GetSagaMap() const {
    // For menus that have a map page only; unlike `GetShop`, it has no way to answer that there is
    // none.
    return *Ref(Ref(PageOf(ItemIdentifier::SagaMap))->Get<SagaMapPage>());
}

PortraitPageShop* PortraitMenuControl::GetShop() const { return As<PortraitPageShop>(PageOf(ItemIdentifier::Shop)); }

PortraitPageVanityShop* PortraitMenuControl::GetVanityShop() const {
    return As<PortraitPageVanityShop>(PageOf(ItemIdentifier::VanityShop));
}

void PortraitMenuControl::SetButtonsEnable(bool enabled) {
    for (const SwipyMenuItem& item : _items)
        if (auto* button = item.Button->Get<Button>())
            button->SetEnabled(enabled);
}

void PortraitMenuControl::UpdateButtonsVisuals() {
    for (const SwipyMenuItem& item : _items) {
        // An icon may have a badge, a lock, both or neither.
        if (auto* badge = item.Icon->Get<AlertVisualController>())
            badge->UpdateAlertIcon();
        if (auto* lock = item.Icon->Get<ButtonLockVisualController>())
            lock->UpdateLockState();
    }
}

// --- What others call ------------------------------------------------------------------------------------------------

bool PortraitMenuControl::LeaveEventMap() {
    // The back button manager is asked only if the lookup finds another menu or none.
    return UI::UIScreenManagerExtension::GetStackedComponent<PortraitMenuControl>(&UI::Screens()) == this ||
           Service<BackButtonManager>().ReturnTo(this);
}

void PortraitMenuControl::CloseScreen() {
    // From any other page this first leads back to the map; only there does it close, and the map
    // sees to that.
    if (SelectedItemIdentifier() == ItemIdentifier::SagaMap)
        GetSagaMap().Close();
    else
        GoTo(ItemIdentifier::SagaMap);
}

void PortraitMenuControl::GoToShop(TrackingOpenSource source) {
    PortraitPageShop* shop = GetShop();
    // A menu without a shop page opens the shop through the service instead.
    if (!shop) {
        Service<IShop>().Open(source);
        return;
    }
    // Set before the page is entered, because its content reads the source when it is shown. If
    // the shop is already selected, `GoTo` does nothing and just the source changes.
    shop->OpenSource = source;
    GoTo(ItemIdentifier::Shop);
}

void PortraitMenuControl::SetUpMapView(bool worldChange, std::shared_ptr<Texture> background) {
    GetSagaMap().ReturnFromLevel(worldChange, std::move(background));
}

std::shared_ptr<Texture> PortraitMenuControl::CurrentBackground() const { return GetSagaMap().CurrentBackground(); }

void PortraitMenuControl::ListenToPages(Callback<int> onSelected) {
    // The number is the value of the identifier, not an index into `_items`: the shop is 2
    // wherever its button stands.
    PageSelected.Add([onSelected](ItemIdentifier page) { onSelected(static_cast<int>(page)); });
}

void SwipyMenuItem::VisitFields(FieldVisitor& fields) {
    fields.Field("identifier", Identifier);
    fields.Required("page", Page);
    fields.Required("button", Button);
    fields.Required("icon", Icon);
    // The one reference that may be left out; `SwitchButtons` then uses the sprite that the handle
    // began with.
    fields.Field("handleSprite", HandleSprite);
}

void PortraitMenuControl::VisitFields(FieldVisitor& fields) {
    fields.Field("selectedItemSizeRatio", _selectedItemSizeRatio);
    fields.Required("scroll", _swipyScrollRect);
    fields.Required("handle", _handleImage);
    fields.Required("items", _items);
    fields.Field("buttonSizeCurve", _buttonSizeCurve);
    fields.Field("screenTransitionCurve", _screenTransitionCurve);
    fields.Required("topBar", _topBarController);
    // Bound through `GoToPage`, since `GoTo` is overloaded and would not name a single function.
    fields.Operation<&PortraitMenuControl::GoToPage>("GoTo", this);
    fields.Operation<&PortraitMenuControl::StepPage>("StepPage", this);
}

} // namespace Lexmoor
