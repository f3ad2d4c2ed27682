/*
 * Fits root canvases to the screen and keeps the list of enabled ones. Nesting is found by
 * climbing the parents at each call and is not stored, so it stays right when objects move. `Fit`
 * runs again whenever the screen, mode or parent changes, and leaves canvases that are nested or
 * in the world alone.
 */
#include "engine/ui/canvas/Canvas.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasScaler.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/canvas/StageWalk.h"

namespace Engine {
namespace {

std::vector<Canvas*>& Enabled() {
    static std::vector<Canvas*> canvases;
    return canvases;
}

} // namespace

const std::vector<Canvas*>& Canvas::All() { return Enabled(); }

Canvas* Canvas::RootOf(const SceneObject& object) {
    Canvas* canvas = Of(object);
    return canvas ? &canvas->Root() : nullptr;
}

bool Canvas::IsRoot() const {
    // Starts at the parent, as `Of` would otherwise find this canvas itself.
    const SceneObject* parent = Object().Parent();
    return !parent || !Of(*parent);
}

Canvas& Canvas::Root() {
    // Climbs to the very top, so the last canvas met, the outermost, wins.
    Canvas* root = this;
    for (const SceneObject* above = Object().Parent(); above; above = above->Parent())
        if (auto* canvas = above->Get<Canvas>())
            root = canvas;
    return *root;
}

void Canvas::SetMode(CanvasMode mode) {
    Set(_mode, mode);
    Fit();
}

float Canvas::ScaleFactor() { return Root()._scaleFactor; }

void Canvas::Fit() {
    if (_mode == CanvasMode::World || !IsRoot())
        return;
    const Screen& screen = Screen::Current();
    const auto* scaler = Get<CanvasScaler>();
    // A missing or disabled scaler means one canvas unit per pixel.
    _scaleFactor = scaler && scaler->IsEnabled() ? scaler->ScaleFactor() : 1;
    Transform& transform = GetTransform();
    transform.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    transform.SetPivot({0.5f, 0.5f});
    // With both anchors on one point the size delta is the whole size. A 1920 by 1080 screen at
    // factor 2 gives 960 by 540 units; the scale below multiplies by 2 again, so the world size
    // does not depend on the factor.
    transform.SetSizeDelta(screen.Size() / _scaleFactor);
    transform.SetLocalScale(_scaleFactor / screen.PixelsPerUnit());
    // Set last, because the position depends on the anchors and pivot; the depth is kept.
    transform.SetPosition({0, 0, transform.Position().z});
}

void Canvas::VisitFields(FieldVisitor& fields) {
    fields.Field("mode", _mode);
    fields.Field("overrideSorting", _overridesSorting);
    fields.Field("order", _sortingOrder);
    fields.Field("layer", _sortingLayer);
}

void Canvas::OnCreate() {
    _screenChanged = Screen::Current().changed.Subscribe(Bind<&Canvas::Fit>(this));
    Fit();
}

void Canvas::OnEnable() {
    Enabled().push_back(this);
    Fit();
}

void Canvas::OnDisable() { std::erase(Enabled(), this); }

void Canvas::Join(StageWalk& walk) { walk.Enter(*this); }

} // namespace Engine
