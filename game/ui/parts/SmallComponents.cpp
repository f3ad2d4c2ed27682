/*
 * Small components and helpers that change objects of the scene, for the most part independently
 * of each other. Some act at a moment in the object's life, at its start or when it is switched
 * off, and others wait to be called. `ParentSwaper` is the one whose calls build on each other,
 * through the parent it has remembered. Canvases share their layers through `LXRenderUtils`, and
 * the typed helpers for copies rest on the plain `InstantiateElement`.
 */
#include "game/ui/parts/SmallComponents.h"

#include "framework/extensions/SceneObjectExtension.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

void Reparent(SceneObject& object, SceneObject* parent, bool worldPositionStays) {
    object.SetParent(parent, worldPositionStays ? Placement::KeepWorld : Placement::KeepLocal);
}

} // namespace

void AutoDestroy::StartCountdown(float time) {
    // Destroys the whole object with all its components, not just this one.
    Sequence(this).Wait(time).Call([this] { Object().Destroy(); });
}

void ParentSwaper::OnStart() {
    // A swap may come before the start and has then stored the real parent. Without this check the
    // temporary one would take its place.
    if (!_parentBackup)
        _parentBackup = Object().Parent();
}

void ParentSwaper::SwapToParent(SceneObject* newParent, bool refreshBackupParent, bool worldPositionStays) {
    // Nothing happens when the object is there already; even a wanted refresh of the backup is
    // skipped.
    if (Object().Parent() == newParent)
        return;
    // Without a refresh the first backup outlives a chain of swaps: after A to B to C, restoring
    // leads to A. With a refresh on the second swap it leads to B.
    if (refreshBackupParent || !_parentBackup)
        _parentBackup = Object().Parent();
    Reparent(Object(), newParent, worldPositionStays);
}

void ParentSwaper::RestoreParent(bool worldPositionStays) {
    // With an empty backup the object stays where it is.
    if (_parentBackup && _parentBackup != Object().Parent())
        Reparent(Object(), _parentBackup, worldPositionStays);
}

void UIGrayscaleController::SetGrayMaterialEnabled(bool value) {
    // The image that was assigned goes first, then one on the object itself; with neither, the
    // call does nothing.
    if (Image* image = _image ? _image.Get() : Get<Image>())
        image->SetGreyscale(value);
}

void UIGrayscaleController::SetChildrenGrayMaterialEnabled(bool value) {
    for (Image* image : Object().GetAllInChildren<Image>())
        image->SetGreyscale(value);
}

void UIGrayscaleController::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("image", _image);
    fields.Operation<&UIGrayscaleController::SetGrayMaterialEnabled>("SetGrayMaterialEnabled", this);
    fields.Operation<&UIGrayscaleController::SetChildrenGrayMaterialEnabled>("SetChildrenGrayMaterialEnabled", this);
}

void CardGlow::SetGlow(bool isOn) {
    _glow->SetActive(isOn);
    _shine->SetActive(isOn);
}

void CardGlow::VisitFields(FieldVisitor& fields) {
    fields.Required("glow", _glow);
    fields.Required("shine", _shine);
}

// Done on the way out, so that the object has this alpha when it is next switched on. Without a
// canvas group nothing happens.
void ResetAlphaComponent::OnDisable() {
    if (auto* group = Get<CanvasGroup>())
        group->SetAlpha(_alphaToReset);
}

void ResetAlphaComponent::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("alphaToReset", _alphaToReset);
}

void ResetScaleComponent::OnDisable() { GetTransform().SetLocalScale(_scaleToReset); }

void ResetScaleComponent::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("scaleToReset", _scaleToReset);
}

void AutoSortingLayerController::OnStart() {
    // Copied once: a later change of the other canvas's layers isn't followed.
    if (auto* canvas = Get<Canvas>())
        LXRenderUtils::CopySortingLayers(*_bigParent, *canvas);
}

void AutoSortingLayerController::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("bigParent", _bigParent);
}

// The list is taken by value, because the routine goes on a frame later, when the caller's own may
// be gone.
Routine FontEqualizer::EqualizeFontSizesRoutine(std::vector<Ref<Text>> labelCollection) {
    co_await NextFrame();
    // Labels may have been destroyed during the wait; they must go before the loops use them.
    std::erase_if(labelCollection, [](const Ref<Text>& label) { return !label; });
    // Sizes 30, 24 and 28 all become 24. With no labels left both loops are idle, and this start
    // value reaches nobody.
    float smallest = std::numeric_limits<float>::max();
    for (const Text* label : labelCollection)
        smallest = std::min(smallest, label->FontSize());
    for (Text* label : labelCollection)
        label->SetFontSize(smallest);
}

SceneObject* InstantiateElement(SceneObject* parent, const std::shared_ptr<Template>& element) {
    if (!element)
        return nullptr;
    // This is only logged: the copy is still made, and the caller gets it.
    if (!parent)
        Log::e("Error: Trying to instantiate an element with a null parent. It will instantiate at the root of "
               "hierarchy");
    SceneObject& copy = element->Instantiate(parent);
    // Replaces the place and the scale that the copy brought along from its template.
    copy.GetTransform().SetLocalPosition({});
    copy.GetTransform().SetLocalScale(1);
    copy.SetActive(true);
    return &copy;
}

void ActivateHierarchy(SceneObject& object) {
    // Climbs until something is active in the hierarchy, since all above that must be on as well.
    // If only a grandparent is off, the object and its parent are set too, and the last step
    // reveals them.
    for (SceneObject* hidden = &object; hidden && !hidden->IsActiveInHierarchy(); hidden = hidden->Parent())
        hidden->SetActive(true);
}

// By width over height: 1536 by 2048 gives 0.75 and counts, 1080 by 1920 gives about 0.56 and
// doesn't. Every landscape shape counts.
bool LXRenderUtils::IsTablet() { return Screen::Current().Width() / Screen::Current().Height() > 0.7f; }

// Corners are compared in pixels of the screen. A rectangle pushed halfway over the left edge has
// two inside, so it is visible but not fully.
int LXRenderUtils::CountCornersVisibleFrom(const Transform& rectangle) {
    const Screen& screen = Screen::Current();
    const Rect area{0, 0, screen.Width(), screen.Height()};
    return static_cast<int>(std::ranges::count_if(
        rectangle.WorldCorners(), [&](Vector3 corner) { return area.Contains(screen.ToPixel(corner)); }));
}

// The object's layer goes to everything below the target as well, the sorting layer to the canvas
// alone.
void LXRenderUtils::CopySortingLayers(const Canvas& from, Canvas& to) {
    EngineExtensions::SceneObjectExtension::SetLayerRecursively(to.Object(), from.Object().Layer());
    to.SetSortingLayer(from.SortingLayer());
}

} // namespace Lexmoor
