#pragma once

// An item of the page of looks. What else its template holds shows in some states or for some prices only.

#include "game/extras/looks/VanityShopRows.h"
#include "game/ui/parts/SmallComponents.h"

namespace Brindle::Locale {
class LocalizedTextBase;
}

namespace Engine {
class Mask;
}

namespace Lexmoor {

class CounterComponent;
class ProgressBar;
class SimpleResourceWidgetContainer;

/// The player lacks it, owns it, or wears it.
enum class VanityItemVisualState { LOCKED, UNLOCKED, ACTIVE };
ENUM_NAMES(VanityItemVisualState, LOCKED, UNLOCKED, ACTIVE)

class VanityItemDataHandlerLockStateActive : public ActiveStateController<VanityItemVisualState> {};
class VanityItemDataHandlerUnlockTypeActive : public ActiveStateController<VanityItem::UnlockTypes> {};

/// What an item costs, or what is still missing.
class VanityItemResourceCostController : public Component {
public:
    /// Videos count again.
    Event<> CooldownEnded;

    void CreateVisuals(const VanityItem& item);

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowCost(const VanityItem& item);
    void ShowVideos(const VanityItem& item);
    void ShowReason(const std::string& key);

    Ref<SimpleResourceWidgetContainer> _cost;
    Ref<Locale::LocalizedTextBase> _reason;
    Ref<Locale::LocalizedTextBase> _videos;
    Ref<CounterComponent> _cooldown;
    Ref<Locale::LocalizedTextBase> _level;
    Ref<ProgressBar> _pieces;
    Subscription _cooldownEnded;
};

class VanityListCellController : public Component {
public:
    void UpdateData(const VanityListCellData& data);
    /// A tap wears the item, or asks the page for it.
    void OnItemClick();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    void Refresh() { UpdateData(VanityListCellData(_data)); }
    void ShowState();
    void HandleUnlockAttempt();

    Ref<Image> _image;
    Ref<SceneObject> _newBadge;
    Ref<Image> _background;
    Ref<Locale::LocalizedTextBase> _name;
    Ref<Button> _button;
    Ref<VanityItemResourceCostController> _price;
    Color _backgroundColor;
    /// Of a background that is for sale, or was.
    Color _purchasedBackgroundColor;
    /// Rounds a picture that fills its square.
    Ref<Mask> _imageMask;

    VanityListCellData _data;
    VanityItemVisualState _state = VanityItemVisualState::LOCKED;
    std::vector<VanityItemDataHandlerLockStateActive*> _stateParts;
    std::vector<VanityItemDataHandlerUnlockTypeActive*> _unlockTypeParts;
    std::vector<Subscription> _changes;
};

} // namespace Lexmoor
