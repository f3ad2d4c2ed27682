#pragma once

// Tabs made of buttons: of the radios below one parent, one is on.

#include "game/ui/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <memory>
#include <vector>

namespace Lexmoor {

class CustomRadio : public Component {
public:
    /// Also when it was on already.
    Event<CustomRadio&> OnActivated;

    bool IsOn() const { return _isOn; }
    void OnSelected();
    void OnDeselected();

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    /// An object whose images and labels show the state.
    struct MutableElements {
        Ref<SceneObject> Element;
        Color OffColor;
        std::shared_ptr<Sprite> OffSprite;
        Color OnColor;
        std::shared_ptr<Sprite> OnSprite;

        void VisitFields(FieldVisitor& fields);
    };

    void SetOn(bool isOn);
    std::vector<CustomRadio*> OtherRadios() const;

    Ref<Button> _button;
    bool _isOn = false;
    std::vector<MutableElements> _mutableElements;
};

class CustomRadioGroup : public Component {
public:
    Event<> OnNewSelectedIndex;

    /// -1 when none is on.
    int SelectedIndex() const;
    void SetSelectedIndex(int index);

    void OnCreate() override;

private:
    std::vector<CustomRadio*> Radios() const { return Object().GetAllInChildren<CustomRadio>(); }
};

} // namespace Lexmoor
