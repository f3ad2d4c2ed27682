/*
 * Shows the chosen option and opens a list to choose another. Open lays a clear blocker over the
 * root canvas, clones the model item once per option and lifts the list above the blocker. The
 * blocker also serves as the open state. A tap on it closes the list; a tap on an item closes it,
 * then sets the value.
 */
#include "engine/ui/controls/Dropdown.h"

#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/input/GraphicRaycaster.h"

namespace Engine {
namespace {

/// Above every screen and overlay that sorts itself.
constexpr int kSortingOrder = 30000;

void LiftOut(SceneObject& object, int order) {
    auto& canvas = object.GetOrAdd<Canvas>();
    canvas.SetOverridesSorting(true);
    canvas.SetSortingOrder(order);
    object.GetOrAdd<GraphicRaycaster>();
}

} // namespace

void Dropdown::OnCreate() {
    if (_list)
        _list->SetActive(false);
    if (_item)
        _item->Object().SetActive(false);
    ShowValue();
}

void Dropdown::OnDisable() {
    // The blocker hangs below the root canvas, not below this object, so it would stay behind.
    Close();
    Selectable::OnDisable();
}

void Dropdown::SetOptions(std::vector<std::string> options) {
    // The items of an open list hold indices into the old options.
    Close();
    _options = std::move(options);
    // Back to the first option without raising changed.
    _value = 0;
    ShowValue();
}

void Dropdown::SetValue(int value) {
    // With three options 0 to 2 are taken; anything else is ignored.
    if (value == _value || value < 0 || value >= static_cast<int>(_options.size()))
        return;
    _value = value;
    ShowValue();
    changed(value);
}

void Dropdown::ShowValue() const {
    // Without options the value 0 is out of range, and the label is emptied.
    if (_label)
        _label->SetText(_value < static_cast<int>(_options.size()) ? _options[static_cast<size_t>(_value)] : "");
}

void Dropdown::Open() {
    auto* canvas = Canvas::Of(Object());
    if (IsOpen() || !_list || !_item || !canvas)
        return;
    _blocker = &SceneObject::Create("Blocker", &canvas->Root().Object());
    _blocker->GetTransform().Stretch();
    _blocker->Add<Image>().SetColor(kClear);
    _blocker->Add<Button>().clicked.Add(Bind<&Dropdown::Close>(this));
    LiftOut(*_blocker, kSortingOrder);
    for (int option = 0; option < static_cast<int>(_options.size()); ++option)
        AddItem(option);
    // One above the blocker, or the blocker would take the taps meant for the items.
    LiftOut(*_list, kSortingOrder + 1);
    _list->SetActive(true);
}

void Dropdown::AddItem(int option) {
    SceneObject& item = _item->Object().Clone(_item->Object().Parent());
    if (auto* text = item.GetInChildren<Text>())
        text->SetText(_options[static_cast<size_t>(option)]);
    item.Get<Button>()->clicked.Add([this, option] {
        // Closed first, so listeners of changed find the list shut and may set new options.
        Close();
        SetValue(option);
    });
    // The model is inactive, and so is its clone.
    item.SetActive(true);
}

void Dropdown::Close() {
    if (!IsOpen())
        return;
    _blocker->Destroy();
    _blocker = nullptr;
    if (!_list || !_item)
        return;
    _list->SetActive(false);
    const SceneObject& model = _item->Object();
    // Backwards, so removing a child can't shift those still to come. Everything beside the model
    // goes, so its parent should hold nothing else.
    for (size_t i = model.Parent()->ChildCount(); i-- > 0;)
        if (SceneObject& item = model.Parent()->Child(i); &item != &model)
            item.Destroy();
}

void Dropdown::OnPointerClick(PointerData& pointer) {
    if (pointer.button == InputFrame::Left && IsInteractable())
        Open();
}

void Dropdown::OnSubmit(EventData&) {
    if (IsInteractable())
        Open();
}

void Dropdown::VisitFields(FieldVisitor& fields) {
    fields.Field("options", _options);
    fields.Field("value", _value);
    fields.Field("label", _label);
    fields.Required("list", _list);
    fields.Required("item", _item);
    fields.Field("changed", changed);
    Selectable::VisitFields(fields);
}

} // namespace Engine
