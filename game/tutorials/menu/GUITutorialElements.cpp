/*
 * Shows the parts of the tutorial overlay: an arrow, boxes of text, a full-screen tap area, and
 * real objects borrowed from the screen below. Targets are found by name, and each element is set
 * up from its own data. A borrowed object moves under the overlay and leaves a placeholder behind,
 * which keeps its room in the layout, tells when its place has gone, and marks where it returns
 * to. Callbacks are taken out of their member before they are called, since the next step may
 * start inside the call and set a new one.
 */
#include "game/tutorials/menu/GUITutorialElements.h"

#include "game/tutorials/menu/GUITutorialController.h"

#include "framework/core/logging/Log.h"
#include "framework/extensions/SceneObjectExtension.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreen.h"

#include "engine/audio/Audio.h"
#include "engine/base/Console.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasScaler.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/input/GraphicRaycaster.h"
#include "engine/ui/layout/LayoutElement.h"

namespace Lexmoor {
namespace {

// True for an empty text as well as for one of white space only, as the search finds nothing in
// either.
bool IsBlank(const std::string& text) { return text.find_first_not_of(" \t\r\n") == std::string::npos; }

void PlaceBox(const Component& element, SceneObject& box, const GUITutorialBoxData& data) {
    constexpr Vector2 kSizeWithoutData{0.4f, 0.15f};
    const CanvasScaler& scaler = *Ref(element.Object().GetInParents<CanvasScaler>());
    Vector2 area = element.GetTransform().GetRect().Size();
    area.x = std::min(area.x, scaler.Reference().x); // in a wide window, too, a line is short enough to be read
    // Position is a share of the scaler's reference size, while Size is a share of the element's
    // own area with its width capped. With a reference of 1000 by 2000, position (0.1, 0.25) gives
    // (100, 500). In an area of 1600 by 2000, size (0.8, 0.1) gives 800 by 200, as the width
    // counts as 1000.
    box.GetTransform().SetAnchoredPosition(scaler.Reference() * data.Position);
    box.GetTransform().SetSizeDelta(data.Size == Vector2() ? kSizeWithoutData : data.Size * area);
}

void TakePlaceOf(const SceneObject& former, SceneObject& successor) {
    // The parent comes first, because the sibling index and the placement are relative to it.
    successor.SetParent(former.Parent());
    successor.SetSiblingIndex(former.SiblingIndex());
    successor.GetTransform().CopyPlacement(former.GetTransform());
}

/// What a layout reads.
void CopyWish(const SceneObject& former, SceneObject& successor) {
    // An object without a LayoutElement has no wish to pass on, and the successor then gets none
    // either.
    const auto* wish = former.Get<LayoutElement>();
    if (!wish)
        return;
    auto& sameWish = successor.GetOrAdd<LayoutElement>();
    sameWish.SetPreferredWidth(wish->PreferredWidth());
    sameWish.SetPreferredHeight(wish->PreferredHeight());
}

} // namespace

// Prefers an active object on the screen below the overlay, then falls back to the whole world.
// The result may be null, so callers check it.
SceneObject* GUITutorialElement::FindTaught(const std::string& name) {
    if (IsBlank(name))
        return nullptr;
    std::vector<SceneObject*> found;
    for (UI::UIScreen* screen : UI::Screens().ScreenStack())
        if (!screen->Get<GUITutorialController>()) {
            // Only the first screen that is not the overlay is searched. If the stack yields the
            // overlay, then A, then B, the search covers A and leaves out B.
            EngineExtensions::SceneObjectExtension::GetChildrenRecursive(screen->Object(), name, found);
            break;
        }
    // Several objects may share the name. If the first match is hidden and the second is active,
    // the second is taken.
    const auto active = std::ranges::find_if(found, &SceneObject::IsActiveInHierarchy);
    return active != found.end() ? *active : World::Current().FindObject(name);
}

void GUITutorialFullScreenClickable::Init(bool active, Callback<> completedCallback) {
    // Replaces the former callback even when the area is switched off, so a tap cannot end a step
    // that is already over.
    _completedCallback = std::move(completedCallback);
    Object().SetActive(active);
}

// The member is emptied before the call. Emptying it afterwards would wipe the callback that the
// next step may have set in the meantime.
void GUITutorialFullScreenClickable::OnCallComplete() { std::exchange(_completedCallback, nullptr)(); }

// The arrow.

void GUITutorialArrow::Init(const Data& data) {
    // Kept as a copy, because the updates go on reading it after Init.
    _data = data;
    // Looked up once, not on each update. If nothing is found, the arrow is still shown, at the
    // place it had before.
    _referenceObject = FindTaught(data.ObjectName);
    UpdateArrowPosition();
    Show();
}

void GUITutorialArrow::OnUpdate() {
    // Without FollowObject the arrow keeps the place that Init gave it, even if its target moves.
    if (_data.FollowObject)
        UpdateArrowPosition();
}

void GUITutorialArrow::UpdateArrowPosition() {
    if (!_referenceObject)
        return;
    // The target is brought into the parent's space, where the local position counts. A target at
    // (200, 300) there with a Position of (0, 80) puts the element at (200, 380).
    const Vector3 target = Object().Parent()->GetTransform().ToLocal(_referenceObject->GetTransform().Position());
    GetTransform().SetLocalPosition(target.XY() + _data.Position);
    // Angle and scale go to the arrow's own object, so they do not turn or stretch the offset
    // above.
    _arrow->GetTransform().SetLocalAngle(_data.Rotation);
    _arrow->GetTransform().SetLocalScale(_data.Scale);
}

// Texts.

void GUITutorialBox::OnLateUpdate() {
    const Vector2 size = GetTransform().GetRect().Size();
    // Stores the new size and compares the old one in a single step, so each change starts one
    // routine and an unchanged size starts none.
    if (std::exchange(_size, size) != size)
        StartRoutine(PlaceWhenLaidOut());
}

Routine GUITutorialBox::PlaceWhenLaidOut() {
    co_await EndOfFrame();
    co_await EndOfFrame(); // a lifted button follows its place a frame later
    // Works from the data that Init stored. For a text with an anchor this also looks up the
    // anchor again, which may have moved with the resize.
    Place();
}

void GUITutorialText::Init(const Data& data) {
    _data = data;
    Place();
    LocalizeTextKey text(data.Key.Key);
    // Parameters are added as finished text here, whereas GUITutorialTextWithButton adds its own
    // as keys.
    for (const std::string& parameter : data.Parameters)
        text.AddParamText(parameter);
    _text->SetLocalizedTextKey(std::move(text));
    _pinImage->Object().SetActive(data.ShowPin);
    Show();
}

void GUITutorialText::Place() {
    // Has to come before MoveToAnchor, which overrides the position but keeps the x set here when
    // FreezeX is on.
    PlaceBox(*this, *_containerRect, _data);
    MoveToAnchor();
}

void GUITutorialText::MoveToAnchor() {
    const SceneObject* anchor = FindTaught(_data.AnchorObject);
    if (!anchor)
        return;
    Transform& box = _containerRect->GetTransform();
    // Read before the box moves to the anchor. Say x is 40, the anchor lies at (200, 300) in the
    // box's local space and Offset is (10, -50): the box ends at (210, 250), or at (40, 250) with
    // FreezeX, which also drops the offset's x.
    const float x = box.LocalPosition().x;
    box.SetPosition(anchor->GetTransform().Position());
    Vector3 position = box.LocalPosition() + _data.Offset;
    if (_data.FreezeX)
        position.x = x;
    box.SetLocalPosition(position);
}

void GUITutorialTextWithButton::Init(const Data& data, Callback<> completedCallback) {
    _data = data;
    _completedCallback = std::move(completedCallback);
    Place();
    LocalizeTextKey text(data.Key.Key);
    for (const std::string& parameter : data.Parameters)
        text.AddParamKey(parameter);
    _text->SetLocalizedTextKey(std::move(text));
    _buttonText->SetTextKey(IsBlank(data.ButtonKey) ? "tutorial_got_it_button" : data.ButtonKey);
    // Init may come again while the box is still open. The former handler goes first, so that one
    // click finishes one step.
    _clicked.Reset();
    _clicked = _button->clicked.Subscribe(Bind<&GUITutorialTextWithButton::OnFinishStep>(this));
    Show();
}

void GUITutorialTextWithButton::Place() { PlaceBox(*this, *_containerRect, _data); }

void GUITutorialTextWithButton::OnFinishStep() {
    Audio::Play("btn_close");
    // Unsubscribing and hiding come before the callback. If the next step uses this box again from
    // inside it, the box stays visible and keeps its new handler.
    _clicked.Reset();
    Hide();
    std::exchange(_completedCallback, nullptr)();
}

// Objects of the screen below.

void GUITutorialHolder::Take(SceneObject& object, bool worldPositionStays) {
    // Expects that nothing is held: the two members are overwritten without putting anything back.
    // Init and TryInit therefore clean up first.
    Show();
    _held = &object;
    _placeholder = &SceneObject::Create("Dummy_" + object.Name());
    // The placeholder takes over parent, order, placement and preferred size, so that the screen
    // below does not close the gap.
    TakePlaceOf(object, *_placeholder);
    CopyWish(object, *_placeholder);
    // Measured before the move, because an object with stretching anchors takes its size from its
    // parent and would change under the new one.
    const Vector2 size = object.GetTransform().GetRect().Size();
    object.SetParent(&Object(), worldPositionStays ? Placement::KeepWorld : Placement::KeepLocal);
    if (worldPositionStays)
        object.GetTransform().SetSize(size); // also where its anchors stretch it
    // The holder's size for which the held object lies right. It stays empty when the local
    // placement is kept, and the object then never follows its placeholder.
    _fittingSize = worldPositionStays ? std::optional(GetTransform().GetRect().Size()) : std::nullopt;
}

void GUITutorialHolder::OnLateUpdate() {
    if (!_held || !_placeholder)
        return;
    // The placeholder turns inactive along with whatever contains it on the screen below, which
    // shows that the place is gone. The update ends here, as a handler may put the object back.
    if (!_placeholder->IsActiveInHierarchy())
        return Gone();
    // In a resized window the held object would lie beside its place, or out of reach.
    if (!_fittingSize || *_fittingSize == GetTransform().GetRect().Size())
        return;
    // No laid-out holder has a size of zero, so the comparison above fails in each later frame and
    // the position is copied every time.
    _fittingSize = Vector2(); // from now on it follows, as the screen below is laid out anew
    CopyWish(*_held, *_placeholder);
    _held->GetTransform().SetPosition(_placeholder->GetTransform().Position());
}

void GUITutorialHolder::PutBack() {
    // Both members are emptied first, so a repeated call only hides the holder. That happens,
    // since Init, a finished step and the closing overlay all clean up.
    const Ref<SceneObject> held = std::exchange(_held, nullptr), placeholder = std::exchange(_placeholder, nullptr);
    const bool hasPlace = placeholder && !placeholder->IsDying();
    if (held && !held->IsDying())
        hasPlace ? TakePlaceOf(*placeholder, *held) : held->Destroy(); // it goes with its screen
    // Only after the held object has returned, because its parent, order and placement are read
    // from the placeholder.
    if (hasPlace)
        placeholder->Destroy();
    Hide();
}

void GUITutorialButton::Init(const Data& data, Callback<> completedCallback) {
    // Puts a former object back before the search, so that the same one can be found on its own
    // screen again.
    CleanUp();
    SceneObject* object = FindTaught(data.ObjectName);
    // The name may belong to an object that merely contains the button. The whole object is
    // lifted, but only the button's click counts.
    auto* button = object ? object->GetInChildren<Button>() : nullptr;
    if (!object)
        Log::e("Triggered tutorial can not find the desired button on the scene: " + data.ObjectName);
    else if (!button)
        Console::Error("Tutorial button error: " + data.ObjectName + "  does not have a button component");
    // Nothing is held in this case, and calling back at once keeps the tutorial from waiting for a
    // click that cannot come.
    if (!button)
        return completedCallback();

    Take(*object, data.WorldPositionStays);
    _completedCallback = std::move(completedCallback);
    _clicked = button->clicked.Subscribe(Bind<&GUITutorialButton::OnFinishStep>(this));
}

void GUITutorialButton::OnFinishStep() {
    // The button is back on its screen before the callback, in which the next step may already
    // look for it.
    CleanUp();
    std::exchange(_completedCallback, nullptr)();
}

void GUITutorialButton::CleanUp() {
    _clicked.Reset();
    PutBack();
}

bool GUITutorialEngineUIElement::TryInit(const Data& data) {
    // As with the button, the former element returns before the next is searched. A missing one is
    // logged and gives false, and the caller decides how to go on.
    Clean();
    SceneObject* element = FindTaught(data.ObjectName);
    if (element)
        Take(*element, data.WorldPositionStays);
    else
        Log::e("Triggered tutorial cannot find the desired element on the scene: " + data.ObjectName);
    return element;
}

void GUITutorialHighlightObject::Init(const Data& data) {
    // Undoes an earlier highlight first, so that the order read below is the object's own. With an
    // own order of 3 and a highlight of 100, a second highlight still remembers 3, not 100.
    CleanUp();
    if (const auto* own = Get<Canvas>())
        _formerSortingOrder = own->SortingOrder();
    // If the object had no canvas, one is added and the former order stays empty. CleanUp tells an
    // added canvas from an own one by that.
    _canvas = &GetOrAdd<Canvas>();
    _canvas->SetOverridesSorting(true);
    _canvas->SetSortingOrder(data.OrderInLayer);
    // Only a raycaster added here is remembered, so one that the object already had survives
    // CleanUp.
    if (data.AddRaycast && !Get<GraphicRaycaster>())
        _addedRaycaster = &Object().Add<GraphicRaycaster>();
}

void GUITutorialHighlightObject::CleanUp() {
    if (const Ref<GraphicRaycaster> raycaster = std::exchange(_addedRaycaster, nullptr))
        raycaster->Destroy();
    const std::optional<int> order = std::exchange(_formerSortingOrder, std::nullopt);
    // A remembered order means the canvas was there before and gets its order back; without one
    // the canvas was added and is destroyed.
    if (const Ref<Canvas> canvas = std::exchange(_canvas, nullptr))
        order ? canvas->SetSortingOrder(*order) : canvas->Destroy();
}

// Fields.

void GUITutorialFullScreenClickable::VisitFields(FieldVisitor& fields) {
    // Offers the tap handler by name to whatever reads the fields, as no code here calls it
    // directly.
    fields.Operation<&GUITutorialFullScreenClickable::OnCallComplete>("OnCallComplete", this);
}

// Required, because the position update uses the arrow without checking for null.
void GUITutorialArrow::VisitFields(FieldVisitor& fields) { fields.Required("arrow", _arrow); }

void GUITutorialText::VisitFields(FieldVisitor& fields) {
    fields.Required("containerRect", _containerRect);
    fields.Required("text", _text);
    fields.Required("pinImage", _pinImage);
}

void GUITutorialTextWithButton::VisitFields(FieldVisitor& fields) {
    fields.Required("containerRect", _containerRect);
    fields.Required("text", _text);
    fields.Required("button", _button);
    fields.Required("buttonText", _buttonText);
}

void GUITutorialArrow::Data::VisitFields(FieldVisitor& fields) {
    fields.Field("followObject", FollowObject);
    fields.Field("hideOnClick", HideOnClick);
    fields.Field("objectName", ObjectName);
    fields.Field("position", Position);
    fields.Field("rotation", Rotation);
    fields.Field("scale", Scale);
}

void GUITutorialBoxData::VisitFields(FieldVisitor& fields) {
    fields.Field("hideOnClick", HideOnClick);
    fields.Field("key", Key);
    fields.Field("parameters", Parameters);
    fields.Field("position", Position);
    fields.Field("size", Size);
}

void GUITutorialText::Data::VisitFields(FieldVisitor& fields) {
    // The box's shared settings come first, then those that only an anchored text has.
    GUITutorialBoxData::VisitFields(fields);
    fields.Field("anchorObject", AnchorObject);
    fields.Field("offset", Offset);
    fields.Field("freezeX", FreezeX);
    fields.Field("showPin", ShowPin);
}

void GUITutorialTextWithButton::Data::VisitFields(FieldVisitor& fields) {
    GUITutorialBoxData::VisitFields(fields);
    fields.Field("buttonKey", ButtonKey);
}

void GUITutorialButton::Data::VisitFields(FieldVisitor& fields) {
    // Plays the part that hideOnClick has in the other elements: a tap anywhere ends the step as
    // well.
    fields.Field("fullClick", FullClick);
    fields.Field("objectName", ObjectName);
    fields.Field("worldPositionStays", WorldPositionStays);
}

void GUITutorialEngineUIElement::Data::VisitFields(FieldVisitor& fields) {
    fields.Field("objectName", ObjectName);
    fields.Field("worldPositionStays", WorldPositionStays);
    fields.Field("hideOnClick", HideOnClick);
}

void GUITutorialHighlightObject::Data::VisitFields(FieldVisitor& fields) {
    fields.Field("objectName", ObjectName);
    fields.Field("orderInLayer", OrderInLayer);
    fields.Field("addRaycast", AddRaycast);
}

} // namespace Lexmoor
