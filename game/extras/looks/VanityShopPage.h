#pragma once

// The menu's page of looks: a store, and the collection of what the player owns. Both show the same section.

#include "game/board/flights/TravelingElements.h"
#include "game/extras/looks/VanityShopRows.h"
#include "game/ui/buttons/ButtonBadges.h"

#include "engine/animation/Tween.h"

namespace Brindle::Locale {
class LocalizedTextBase;
}
namespace Brindle::UIComponents {
class StaticBlurredImage;
}

namespace Lexmoor {

class TopBarController;
class VanityConfirmationPopupController;
class VanityGroupScrollList;

/// The button of a section.
class VanityStoreMenuViewController : public Component {
public:
    VanityMenuSection MenuSection() const { return _menuSection; }
    void UpdateView(VanityMenuSection currentSection, const VanityItem* newItem);

    void VisitFields(FieldVisitor& fields) override;

private:
    VanityMenuSection _menuSection = VanityMenuSection::Tiles;
    Ref<SceneObject> _menuActive;
    Ref<SceneObject> _menuInactive;
    Ref<SceneObject> _newBadge;
};

/// A tab: the buttons of its sections, and the list of the chosen one. With a single section it has no buttons.
class VanityDisplayAreaViewController : public Component {
public:
    Event<VanityMenuSection> OnMenuChange;

    VanityMenuSection MenuSection() const { return _menuSection; }
    /// Where the wanted section isn't enabled the first one shows.
    void SetMenu(const std::vector<VanityMenuSection>& enabledSections, VanityMenuSection wanted);
    void SetMenuSelection(VanityMenuSection menuSection);
    void SetItems(std::vector<VanityGroupCellData> items);
    void GoToTop();

    void VisitFields(FieldVisitor& fields) override;

private:
    VanityGroupScrollList& List() const;
    void OnClickMenu(VanityMenuSection menuSection);

    std::vector<Ref<VanityStoreMenuViewController>> _menuViewControllers;
    Ref<SceneObject> _menu;
    Ref<VanityGroupScrollList> _scrollList;
    Ref<VanityGroupScrollList> _noMenuScrollList;
    VanityMenuSection _menuSection = VanityMenuSection::Tiles;
};

/// What was bought, on its way into the collection.
class TravelingVanityItem : public TravelingScalingElement {
public:
    void Setup(const VanityItem& item, const Transform& origin);

    void VisitFields(FieldVisitor& fields) override;

private:
    void OnAppearStart(float animTime) override;
    void OnTravelEnd() override;

    std::shared_ptr<Template> _arrivalFxTemplate;
    Ref<Image> _image;
    Ref<SceneObject> _activateOnTravelEnd;
};

class VanityShopPage : public Component {
public:
    enum class Section { Store, Collection };

    // Sent by the menu.
    void OnPageShown();
    void OnPageHidden();

    /// As they are now: a season may have ended.
    void ShowItems();
    void ShowStore() { ShowSection(Section::Store); }
    void ShowCollection() { ShowSection(Section::Collection); }

    // What a tap on an item that the player lacks leads to.
    void DisplayPurchaseConfirmationPopup(std::shared_ptr<const VanityItem> item);
    void OnUnlockByPiecesClick(std::shared_ptr<const VanityItem> item, SceneObject& cell);

    /// The page lies on what the player has just put on.
    void ChangeBackgroundWorld(const CustomBackground& background);

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowSection(Section section);
    void OnMenuChange(VanityMenuSection menuSection);
    void RefreshView();
    VanityDisplayAreaViewController& AreaOf(Section section) const;
    void CheckTutorialPopup();
    void SetTravelPointsShown(bool isShown);

    void TryPurchase(std::shared_ptr<const VanityItem> item, VanityConfirmationPopupController& popup);
    void SetupPurchaseAnimation(const VanityItem& item, const Transform& origin);
    void PlayPurchaseAnimation();
    void OnPurchaseArrived();
    void ShowUnlocked(std::shared_ptr<const VanityItem> item, SceneObject& cell, SceneObject* target);

    Ref<VanityDisplayAreaViewController> _collectionArea;
    Ref<VanityDisplayAreaViewController> _storeArea;
    Ref<SceneObject> _storeTabActive;
    Ref<SceneObject> _storeTabInactive;
    Ref<SceneObject> _collectionTabActive;
    Ref<SceneObject> _collectionTabInactive;
    Ref<SceneObject> _storeDiscountIcon;
    Ref<TravelingVanityItem> _travelingVanityItem;
    Ref<SceneObject> _collectionNewBadge;
    Ref<SceneObject> _purchaseFx;
    Ref<SceneObject> _lockState;
    Ref<SceneObject> _unlockState;
    Ref<Locale::LocalizedTextBase> _lockText;
    Ref<UIComponents::StaticBlurredImage> _background;
    Ref<RawImage> _formerBackground;
    Tween _backgroundFade;

    Ref<TopBarController> _topBar;
    Section _section = Section::Store;
    bool _blockTutorialPopup = false;
    bool _hidesTravelPoints = false; // while a visit that began in the collection lasts
};

class VanityShopAlertController : public AlertController {
public:
    bool MustDisplayAlertIcon() const override;
    int AlertNumber() const override { return 0; }
};

class VanityShopButtonLockController : public ButtonLockController {
public:
    bool IsUnlocked() const override;
};

} // namespace Lexmoor
