/*
 * Joins the popup's layout to the code that offers the discount: Init fills the bound parts and
 * shows one of the two buttons, and the layout reaches Play and CloseScreen by name.
 */
#pragma once

#include "game/features/happy_hour/HappyHourFeature.h"
#include "game/ui/BackButtonManager.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class CounterComponent;
class RewardedAdButtonController;

/// Offers a happy hour. One that is for free has begun when this opens.
class HappyHourPopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "HappyHour/HappyHourPopup";

    // For a free spot the callback runs before this returns.
    void Init(HappyHourStartType startType, const HappyHourSpot& spot, Callback<> start);
    void Play();

    void CloseScreen() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    // Init uses these unchecked, so VisitFields must have bound them first.
    Ref<Image> _icon;
    Ref<Image> _background;
    Ref<RewardedAdButtonController> _videoButton;
    Ref<SceneObject> _playButton;
    Ref<LocalizedTextBase> _title;
    Ref<LocalizedTextBase> _description;
    Ref<Text> _discount;
    Ref<CounterComponent> _counter;
};

} // namespace Lexmoor
