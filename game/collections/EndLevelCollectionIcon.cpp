/*
 * Shows a collection event at the end of a level in two parts, a preview and a button, of which
 * one is visible at a time. InitPreview and InitButton swap the parts and place the new one
 * outside; the matching slide then brings it to x = 0. Each Init therefore has to come before its
 * slide.
 */
#include "game/collections/EndLevelCollectionIcon.h"

#include "game/board/end/EndLevelPopupBase.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

constexpr float kOutside = -220;
constexpr int kEventsPage = 3;

void SetX(SceneObject& object, float x) {
    Vector3 position = object.GetTransform().LocalPosition();
    position.x = x;
    object.GetTransform().SetLocalPosition(position);
}

// Only x moves, from wherever the object is when the tween starts. The callbacks hold the object
// by reference, so it must live as long as they run.
Tween SlideTo(SceneObject& object) {
    return Tween::Value([&object] { return object.GetTransform().LocalPosition().x; },
                        [&object](float x) { SetX(object, x); }, 0.0f, EndLevelCollectionIcon::kSlideSeconds)
        .SetOwner(&object);
}

} // namespace

void EndLevelCollectionIcon::InitPreview(const std::string& picture) {
    Object().MoveToFront();
    _button->SetActive(false);
    _preview->SetActive(true);
    SetX(*_preview, kOutside);
    TextureLoadManager::LoadTexture(picture, *_previewIcon);
}

void EndLevelCollectionIcon::InitButton() {
    _preview->SetActive(false);
    _button->SetActive(true);
    SetX(*_button, kOutside);
}

// Remembers the tween so that SkipAnimation can finish it while the routine is waiting.
Routine EndLevelCollectionIcon::WaitFor(Tween tween) {
    _sequence = tween;
    co_await tween;
}

Routine EndLevelCollectionIcon::SlidePreviewIn() { return WaitFor(SlideTo(*_preview)); }

Sequence EndLevelCollectionIcon::SlideIn() { return Sequence(this).Append(SlideTo(*_button)); }

void EndLevelCollectionIcon::SkipAnimation() {
    // A slide that has already ended, or never began, is left alone.
    if (_sequence.IsPlaying())
        _sequence.CompleteWithCalls();
}

void EndLevelCollectionIcon::OpenFeaturePopup() { Feature().OpenMainPopup("end_level_button"); }

void EndLevelCollectionIcon::OpenEventsScreen() {
    // Outside an end-level popup there is no bar to move, and the call does nothing.
    if (auto* popup = Object().GetInParents<EndLevelPopupBase>())
        popup->BottomBarGoTo(kEventsPage);
}

void EndLevelCollectionIcon::VisitFields(FieldVisitor& fields) {
    fields.Required("button", _button);
    fields.Required("preview", _preview);
    fields.Required("previewIcon", _previewIcon);
    fields.Required("bar", _bar);
    fields.Required("alertIcon", _alertIcon);
    fields.Operation<&EndLevelCollectionIcon::OpenFeaturePopup>("OpenFeaturePopup", this);
    fields.Operation<&EndLevelCollectionIcon::OpenEventsScreen>("OpenEventsScreen", this);
}

} // namespace Lexmoor
