#pragma once

// Lets the player choose one of several texts from a list that opens over everything else.

#include "engine/assets/BoundEvent.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

#include <string>
#include <vector>

namespace Engine {

class Dropdown : public Selectable, public IPointerClickHandler, public ISubmitHandler {
public:
    const std::vector<std::string>& Options() const { return _options; }
    void SetOptions(std::vector<std::string> options);
    /// The chosen option's index.
    int Value() const { return _value; }
    void SetValue(int value);
    BoundEvent<int> changed;

    bool IsOpen() const { return _blocker; }
    void Open();
    void Close();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnDisable() override;
    void OnPointerClick(PointerData& pointer) override;
    void OnSubmit(EventData& event) override;

private:
    void ShowValue() const;
    void AddItem(int option);

    std::vector<std::string> _options;
    int _value = 0;
    Ref<Text> _label;
    Ref<SceneObject> _list;    // holds the items; seen while the list is open
    Ref<Button> _item;         // the model of the items, with a text below it
    Ref<SceneObject> _blocker; // takes the taps beside the open list
};

} // namespace Engine
