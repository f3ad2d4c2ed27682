#pragma once

// What graphics are drawn on. A root canvas fills the screen: its rectangle is the screen's size in canvas units, and
// its scale turns them into world units. A canvas inside another one draws with it, unless it sorts itself.
// Only graphics below some canvas are seen.

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/ui/canvas/CanvasPart.h"

#include <vector>

namespace Engine {

/// Overlays lie over everything else; a canvas in the world keeps the rectangle it was given.
enum class CanvasMode { Camera, Overlay, World };
ENUM_NAMES(CanvasMode, Camera, Overlay, World)

class Canvas : public CanvasPart {
public:
    /// Sprite pixels per canvas unit for a sprite that asks for none of its own.
    static constexpr float kPixelsPerUnit = 100;

    /// The nearest canvas on the object or above it.
    static Canvas* Of(const SceneObject& object) { return object.GetInParents<Canvas>(); }
    /// The outermost one.
    static Canvas* RootOf(const SceneObject& object);
    /// All enabled canvases, in the order they were enabled.
    static const std::vector<Canvas*>& All();

    bool IsRoot() const;
    Canvas& Root();

    CanvasMode Mode() const { return _mode; }
    void SetMode(CanvasMode mode);

    // Sorting among root canvases and those that override it: by mode, then layer, then order, then hierarchy.
    bool OverridesSorting() const { return _overridesSorting; }
    void SetOverridesSorting(bool overrides) { Set(_overridesSorting, overrides); }
    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int order) { Set(_sortingOrder, order); }
    int SortingLayer() const { return _sortingLayer; }
    void SetSortingLayer(int layer) { Set(_sortingLayer, layer); }

    /// Screen pixels per canvas unit.
    float ScaleFactor();

    /// Takes the screen's size. Happens by itself when the screen, the parent or the scaler changes.
    void Fit();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged() override { Fit(); }
    void Join(StageWalk& walk) override;

private:
    CanvasMode _mode = CanvasMode::Camera;
    bool _overridesSorting = false;
    int _sortingOrder = 0;
    int _sortingLayer = 0;
    float _scaleFactor = 1;
    Subscription _screenChanged;
};

} // namespace Engine
