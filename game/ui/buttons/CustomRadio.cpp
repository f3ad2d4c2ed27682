/*
 * Keeps one radio on among those below a parent and reports each choice. A tap or
 * `SetSelectedIndex` leads to `OnSelected`, which lights its radio, puts out the others found
 * through the parent and raises `OnActivated`; the group passes that on as `OnNewSelectedIndex`.
 * The group stores no index but works it out from the radios each time.
 */
#include "game/ui/buttons/CustomRadio.h"

#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

void CustomRadio::MutableElements::VisitFields(FieldVisitor& fields) {
    fields.Required("element", Element);
    fields.Field("offColor", OffColor);
    fields.Field("offSprite", OffSprite);
    fields.Field("onColor", OnColor);
    fields.Field("onSprite", OnSprite);
}

void CustomRadio::OnCreate() {
    _button->clicked.Add(Bind<&CustomRadio::OnSelected>(this));
    if (!_isOn)
        return OnDeselected();
    // Other listeners of the button thus hear of the starting tab as if it had been tapped.
    _button->clicked.Raise();
    OnSelected();
}

std::vector<CustomRadio*> CustomRadio::OtherRadios() const {
    if (!Object().Parent())
        return {};
    auto radios = Object().Parent()->GetAllInChildren<CustomRadio>();
    std::erase(radios, this);
    return radios;
}

void CustomRadio::OnSelected() {
    SetOn(true);
    for (CustomRadio* other : OtherRadios())
        other->OnDeselected();
    // Raised last, so a listener that asks for `SelectedIndex` already finds this radio on and the
    // others off.
    OnActivated.Raise(*this);
}

void CustomRadio::OnDeselected() { SetOn(false); }

void CustomRadio::SetOn(bool isOn) {
    _isOn = isOn;
    for (const MutableElements& part : _mutableElements) {
        const Color& color = isOn ? part.OnColor : part.OffColor;
        for (Text* label : part.Element->GetAll<Text>())
            label->SetColor(color);
        for (Image* image : part.Element->GetAll<Image>()) {
            image->SetColor(color);
            // A state without a sprite of its own keeps the present one and changes only the
            // color.
            if (const auto& sprite = isOn ? part.OnSprite : part.OffSprite)
                image->SetSprite(sprite);
        }
    }
}

void CustomRadio::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("button", _button);
    fields.Field("isOn", _isOn);
    fields.Field("mutableElements", _mutableElements);
}

void CustomRadioGroup::OnCreate() {
    // Only radios that exist by now are listened to; one added later changes `SelectedIndex` but
    // raises no event here.
    for (CustomRadio* radio : Radios())
        radio->OnActivated.Add(Bind(this, [this](CustomRadio&) { OnNewSelectedIndex.Raise(); }));
}

int CustomRadioGroup::SelectedIndex() const {
    const auto radios = Radios();
    const auto on = std::ranges::find_if(radios, &CustomRadio::IsOn);
    return on == radios.end() ? -1 : static_cast<int>(on - radios.begin());
}

void CustomRadioGroup::SetSelectedIndex(int index) {
    const auto radios = Radios();
    // An index out of range, or the one already on, does nothing and raises no event, unlike a tap
    // on the radio that is on.
    if (index >= 0 && index < std::ssize(radios) && index != SelectedIndex())
        radios[static_cast<size_t>(index)]->OnSelected();
}

} // namespace Lexmoor
