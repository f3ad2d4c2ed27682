/*
 * Fits objects to the sizes of rectangles. `ObjectPreserveAspectRatioScaler` remembers a size and
 * derives a scale from it at creation and whenever its page is selected. The layout and resizing
 * components instead work their values out again at each update, so they follow a rectangle that
 * changes. The rest acts once per call.
 */
#include "game/ui/parts/Scalers.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/Measure.h"

namespace Lexmoor {

void ShrinkToWidth(SceneObject& row) {
    const float room = row.GetTransform().Width();
    // A row 300 wide that would like 400 gets the scale 0.75. One that fits keeps whatever scale
    // it has.
    if (const float width = MeasureObject(row, Axis::Horizontal).preferred; width > room)
        row.GetTransform().SetLocalScale(room / width);
}

void ObjectPreserveAspectRatioScaler::OnCreate() {
    if (_portraitMenu)
        _portraitMenu->ListenToPages(Bind<&ObjectPreserveAspectRatioScaler::PageSelected>(this));
    UpdateSize();
}

void ObjectPreserveAspectRatioScaler::PageSelected(int pageId) {
    if (pageId == _page)
        UpdateSize();
}

void ObjectPreserveAspectRatioScaler::UpdateSize() {
    Transform& transform = GetTransform();
    // The first size that isn't practically zero is kept. The height may be changed below, and
    // measuring again would build one scale upon another.
    if (_originalRectSize.SquaredLength() < 1e-10f)
        _originalRectSize = transform.GetRect().Size();
    // Without a usable reference there is nothing to divide by: the object gets scale 1, and the
    // other objects stay as they are.
    if (_refSize.x <= 0 || _refSize.y <= 0 || _refScale <= 0)
        return transform.SetLocalScale(1);

    const Vector2 size = _originalRectSize;
    // For `BOTH`, 300 by 500 goes by the width, and equal sides go by the height. With a reference
    // of 600 by 800 and `_refScale` 1, that gives 300 / 600 = 0.5.
    const bool byWidth = _scaleBy == ScaleBy::BOTH ? size.x < size.y : _scaleBy == ScaleBy::WIDTH;
    const float scale = _refScale * (byWidth ? size.x / _refSize.x : size.y / _refSize.y);
    // Leaves the present scale alone, and the other objects too; it doesn't go back to 1.
    if (scale >= 1 && _onlyScaleDown)
        return;
    transform.SetLocalScale(scale);
    // The scale shrinks the height as well, so it is divided out: 500 at scale 0.5 becomes 1000,
    // which still covers 500.
    if (_keepRectTransformHeight && scale > 0)
        transform.SetHeight(size.y / scale);
    for (SceneObject* other : _applyScaleToOtherObjects)
        if (other)
            other->GetTransform().SetLocalScale(scale);
}

void ObjectPreserveAspectRatioScaler::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("refScale", _refScale);
    fields.Field("refSize", _refSize);
    fields.Field("scaleBy", _scaleBy);
    fields.Field("keepRectTransformHeight", _keepRectTransformHeight);
    fields.Field("onlyScaleDown", _onlyScaleDown);
    fields.Field("applyScaleToOtherObjects", _applyScaleToOtherObjects);
    fields.Field("portraitMenu", _portraitMenu);
    fields.Field("page", _page);
}

void LayoutGroupPreserveRatio::OnCreate() { _size = GetTransform().GetRect().Size(); }

// A rectangle that was 200 by 100 at creation and is 300 wide now asks for a least height of 150.
// One without width at creation has no ratio, and its layout stays untouched.
void LayoutGroupPreserveRatio::OnUpdate() {
    if (_size.x > 0)
        GetOrAdd<LayoutElement>().SetMinHeight(_size.y * GetTransform().Width() / _size.x);
}

void UiElementResizer::OnUpdate() {
    // Setting what is so already changes nothing.
    const Transform& reference = _referenceSize->GetTransform();
    // Anchors go first, because the position and the size delta are relative to them.
    GetTransform().SetAnchors(reference.AnchorMin(), reference.AnchorMax());
    GetTransform().SetAnchoredPosition(reference.AnchoredPosition());
    GetTransform().SetSizeDelta(reference.SizeDelta());
}

void UiElementResizer::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("referenceSize", _referenceSize);
}

// Moves the object as well as answering: the result is its position read back after the move.
Vector3 MoveUiController::GetScreenPosition(Vector2 point) {
    GetTransform().SetPosition(Screen::Current().ToWorld(point));
    return GetTransform().Position();
}

void MoveUiController::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("id", _id);
}

} // namespace Lexmoor
