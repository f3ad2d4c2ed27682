#pragma once

// Small things that screens put on their objects, and small helpers for them.

#include "game/ui/Forward.h"

#include "engine/base/Fields.h"
#include "engine/scene/Component.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace Lexmoor {

class AutoDestroy : public Component {
public:
    /// Seconds of the game; they go on while a screen hides the object.
    void StartCountdown(float time);
};

/// Takes its object below another parent for a while.
class ParentSwaper : public Component {
public:
    void SwapToParent(SceneObject* newParent, bool refreshBackupParent = false, bool worldPositionStays = false);
    void RestoreParent(bool worldPositionStays = false);

    void OnStart() override;

private:
    Ref<SceneObject> _parentBackup;
};

class UIGrayscaleController : public Component {
public:
    void SetGrayMaterialEnabled(bool value);
    /// Every active image on the object and below it.
    void SetChildrenGrayMaterialEnabled(bool value);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _image;
};

/// Says that a card wants attention: something swells behind it, and a shine runs over it.
class CardGlow : public Component {
public:
    void SetGlow(bool isOn);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SceneObject> _glow;
    Ref<SceneObject> _shine;
};

/// Sets its canvas group's alpha whenever the object is switched off.
class ResetAlphaComponent : public Component {
public:
    void OnDisable() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    float _alphaToReset = 0;
};

/// Sets its scale whenever the object is switched off.
class ResetScaleComponent : public Component {
public:
    void OnDisable() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Vector3 _scaleToReset;
};

/// Sorts its canvas in the layer of another one.
class AutoSortingLayerController : public Component {
public:
    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Canvas> _bigParent;
};

/// The base of components that show their object in some states only.
template <NamedEnum T>
class ActiveStateController : public Component {
public:
    void UpdateActiveState(T state) { Object().SetActive(std::ranges::count(_activeStates, state) > 0); }

    void VisitFields(FieldVisitor& fields) override {
        Component::VisitFields(fields);
        fields.Field("activeStates", _activeStates);
    }

private:
    std::vector<T> _activeStates;
};

class FontEqualizer {
public:
    /// After a frame, all labels have the size of the smallest.
    static Routine EqualizeFontSizesRoutine(std::vector<Ref<Text>> labelCollection);
};

/// An active copy at its parent's pivot, unscaled; none without a template.
SceneObject* InstantiateElement(SceneObject* parent, const std::shared_ptr<Template>& element);
/// The same, giving the component on its root.
template <class T>
T* InstantiateElement(SceneObject* parent, const std::shared_ptr<Template>& element) {
    SceneObject* copy = InstantiateElement(parent, element);
    return copy ? copy->Get<T>() : nullptr;
}
/// The same at a point of the world, where a flight begins. The template must have the component.
template <class T>
T& InstantiateAt(Vector3 position, SceneObject* parent, const std::shared_ptr<Template>& element) {
    T& copy = *InstantiateElement<T>(parent, element);
    copy.GetTransform().SetPosition(position);
    return copy;
}
/// Switches on the object and whatever above it hides it.
void ActivateHierarchy(SceneObject& object);

class LXRenderUtils {
public:
    static bool IsTablet();
    /// How many of the rectangle's corners are on the screen.
    static int CountCornersVisibleFrom(const Transform& rectangle);
    static bool IsFullyVisibleFrom(const Transform& rectangle) { return CountCornersVisibleFrom(rectangle) == 4; }
    static bool IsVisibleFrom(const Transform& rectangle) { return CountCornersVisibleFrom(rectangle) > 0; }
    static void CopySortingLayers(const Canvas& from, Canvas& to);
};

} // namespace Lexmoor
