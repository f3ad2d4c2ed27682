#pragma once

// The pages of the swipe menu, and the scroll view that holds them.

#include "game/contracts/TrackingOpenSource.h"
#include "game/cosmetics/config/VanityConfig.h"
#include "game/model/resources/ResourceType.h"

#include "engine/ui/controls/ScrollView.h"

namespace Lexmoor {

/// Holds its content from being entered until being left. The content's components hear of both through their
/// operations "OnPageShown" and "OnPageHidden".
class PortraitPage : public Component {
public:
    void OnNavigatedTo();
    void OnNavigatedAway();
    void OnNavigatedToSame() { _onNavigatedToSame.Raise(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    static Routine DelayedOnPageShown(Ref<SceneObject> content);

    BoundEvent<> _onNavigatedTo;
    BoundEvent<> _onNavigatedAway;
    BoundEvent<> _onNavigatedToSame;
    std::string _pageTemplateName;
    Ref<SceneObject> _page;
};

// What the contents of two pages read when they are shown.

class PortraitPageShop : public PortraitPage {
public:
    TrackingOpenSource OpenSource = TrackingOpenSource::Shop_BottomBar;
    /// The page shows the first product that brings it, once.
    ResourceType ResourceToScroll = ResourceType::NONE;
    /// The player has just been told that nothing is sold: once is enough.
    bool SkipsError = false;
};

class PortraitPageVanityShop : public PortraitPage {
public:
    // What the next visit opens on: a section, and the collection in place of the store.
    std::optional<VanityMenuSection> Section;
    bool ShowCollectionNextTime = false;

    void OnMenuChange(VanityMenuSection section) { Section = section; }
};

/// The icon of a page's button.
class ActivableItem : public Component {
public:
    BoundEvent<> OnActivate;
    BoundEvent<> OnDeactivate;

    void VisitFields(FieldVisitor& fields) override;
};

/// Tells a fast drag, a swipe, from a slow one, which asks for the nearest page.
class SwipyScrollRect : public ScrollView {
public:
    Event<int> SnapStarted;
    /// A finger has taken hold.
    Event<> DragStarted;
    /// The share of the bar that its handle takes.
    float HandlerSize = 0.2f;

    /// Lays the content's children side by side.
    void SetPagesWidth(float width);

    void VisitFields(FieldVisitor& fields) override;
    void OnLateUpdate() override;
    void OnBeginDrag(PointerData& pointer) override;
    void OnEndDrag(PointerData& pointer) override;
    void OnScroll(PointerData&) override {} // a wheel would leave it between two pages

private:
    int NearestPage() const;

    float _swipeDetectionLimit = 1000; // canvas units per second
    bool _dragable = true;
    std::vector<float> _normalizedPageCenters;
    BoundEvent<> _onSwipeLeft;
    BoundEvent<> _onSwipeRight;

    Vector2 _swipeStartPosition;
    double _swipeStartTime = 0;
};

} // namespace Lexmoor
