#pragma once

// The game's hub: pages side by side, changed by a swipe or by the buttons of the strip below them. An event's map is
// one with a single page.

#include "game/board/end/EndLevelNeighbours.h"
#include "game/board/screen/BoardNeighbours.h"
#include "game/contracts/tutorials/TutorialLimiterManager.h"
#include "game/hud/TopBarView.h"
#include "game/ui/parts/Scalers.h"

#include "engine/animation/AnimationCurve.h"

namespace Engine {
class LayoutElement;
class Sprite;
} // namespace Engine

namespace Lexmoor {

class ActivableItem;
class PortraitPage;
class PortraitPageShop;
class PortraitPageVanityShop;
class SagaMapPage;
class SwipyScrollRect;

enum class ItemIdentifier { None, SagaMap, Shop, VanityShop, Events, Social };
ENUM_NAMES(ItemIdentifier, None, SagaMap, Shop, VanityShop, Events, Social)

struct SwipyMenuItem {
    ItemIdentifier Identifier = ItemIdentifier::None;
    Ref<PortraitPage> Page;
    Ref<LayoutElement> Button;
    Ref<ActivableItem> Icon;
    /// Of the handle while this item is selected.
    std::shared_ptr<Sprite> HandleSprite;

    void VisitFields(FieldVisitor& fields);
};

/// Bound by features whose badge on the menu may light up while the player looks at it.
class IMenuAlertSource {
public:
    virtual ~IMenuAlertSource() = default;
    Event<> OnScheduleStarted;
};

class PortraitMenuControl : public Component,
                            public ICloseScreen,
                            public IStableForTutorialVerifierComponent,
                            public IMainMenu,
                            public IMenuPages,
                            public IMenuUnderBoard,
                            public IPagedMenu {
public:
    static constexpr const char* kTemplate = "SwipyMenu";

    /// The main menu, the lowest on the stack of screens; none when there is none. What lies right under a board is an
    /// `IMenuUnderBoard`, and may be an event's map.
    static PortraitMenuControl* Find();

    Event<ItemIdentifier> PageSelected;

    /// Before the menu has started, it only remembers the page to begin on.
    void GoTo(int itemIndex, bool immediate = false, bool allowSame = false) override;
    void GoTo(ItemIdentifier identifier) { GoTo(IndexOf(identifier)); }
    void GoToAllowSame(int itemIndex) { GoTo(itemIndex, false, true); }
    void GoToImmediateAllowSame(ItemIdentifier identifier) { GoTo(IndexOf(identifier), true, true); }
    /// Past the first or last page it settles on that one.
    void StepPage(int amount);

    ItemIdentifier SelectedItemIdentifier() const;
    /// None before the menu has started.
    PortraitPage* SelectedItemPage() const;
    SagaMapPage& GetSagaMap() const;
    PortraitPageShop* GetShop() const;
    PortraitPageVanityShop* GetVanityShop() const;
    Lexmoor::TopBarController& TopBarController() const { return *_topBarController; }

    void SetButtonsEnable(bool enabled);
    /// Badges and locks.
    void UpdateButtonsVisuals();

    bool LeaveEventMap() override;
    /// The pages are at rest.
    bool IsStableForTutorial() const override { return _isStable; }
    void CloseScreen() override;
    void GoToShop(TrackingOpenSource source) override;
    void SetUpMapView(bool worldChange, std::shared_ptr<Texture> background) override;
    std::shared_ptr<Texture> CurrentBackground() const override;
    void ListenToPages(Callback<int> onSelected) override;

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnStart() override;
    void OnLateUpdate() override;

private:
    void GoToPage(ItemIdentifier identifier) { GoTo(identifier); }
    /// -1, and an error in the log, when there is no such item.
    int IndexOf(ItemIdentifier identifier) const;
    /// None when there is no such page.
    PortraitPage* PageOf(ItemIdentifier identifier) const;
    bool TakesSwipes() const;
    void FitWidth();
    void UpdateSelection(int index, bool immediate);
    void AnimateScreensScrollview(int index, bool immediate);
    void SwitchButtons(int index, bool immediate);
    void EnterSelectedPage();
    void OnScreenShown();
    float PositionOf(int index) const;
    float ButtonWidthOf(int index) const;

    float _selectedItemSizeRatio = 1.5f;
    Ref<SwipyScrollRect> _swipyScrollRect;
    Ref<Image> _handleImage;
    std::vector<SwipyMenuItem> _items;
    AnimationCurve _buttonSizeCurve;
    AnimationCurve _screenTransitionCurve;
    Ref<Lexmoor::TopBarController> _topBarController;

    std::shared_ptr<Sprite> _handleSprite;
    std::optional<int> _initialItemIndex;
    int _selected = -1; // until the menu has started
    float _width = 0;   // that pages and buttons were made for
    bool _isStable = false;
    Tween _scrolling;
    Tween _resizing;
};

} // namespace Lexmoor
