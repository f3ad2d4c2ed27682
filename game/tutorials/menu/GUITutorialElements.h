#pragma once

// The parts of the overlay on which the menus are taught. Each `Data` is written in a step of a tutorial, and names
// the objects of the screen below by their names.

#include "game/contracts/tutorials/Tutorials.h"
#include "game/ui/Forward.h"

#include "framework/locale/table/LocalizationKey.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <optional>

namespace Engine {
class Canvas;
class GraphicRaycaster;
} // namespace Engine

namespace Lexmoor {

class GUITutorialElement : public Component {
public:
    /// The active one on the screen below the overlay: others, further below, may have a part of the same name. Only
    /// when there is none is it looked for everywhere.
    static SceneObject* FindTaught(const std::string& name);

    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }
};

class GUITutorialFullScreenClickable : public GUITutorialElement {
public:
    void Init(bool active, Callback<> completedCallback);
    void OnCallComplete();

    void VisitFields(FieldVisitor& fields) override;

private:
    Callback<> _completedCallback;
};

class GUITutorialArrow : public GUITutorialElement {
public:
    struct Data {
        bool FollowObject = false;
        bool HideOnClick = false;
        std::string ObjectName;
        /// From the object.
        Vector2 Position;
        float Rotation = 0;
        float Scale = 1;

        void VisitFields(FieldVisitor& fields);
    };

    void Init(const Data& data);

    void VisitFields(FieldVisitor& fields) override;
    void OnUpdate() override;

private:
    void UpdateArrowPosition();

    Ref<SceneObject> _arrow;
    Data _data;
    Ref<SceneObject> _referenceObject;
};

/// What a text box is told, with or without a button.
struct GUITutorialBoxData {
    bool HideOnClick = false;
    Locale::LocalizationKey Key;
    std::vector<std::string> Parameters;
    /// In parts of the canvas's reference size.
    Vector2 Position;
    /// In parts of the overlay.
    Vector2 Size;

    void VisitFields(FieldVisitor& fields);
};

/// A box that is placed anew when the window gets another size.
class GUITutorialBox : public GUITutorialElement {
public:
    void OnEnable() override { _size = GetTransform().GetRect().Size(); }
    void OnLateUpdate() override;

protected:
    virtual void Place() = 0;

private:
    Routine PlaceWhenLaidOut();

    Vector2 _size; // of the overlay
};

class GUITutorialText : public GUITutorialBox {
public:
    /// The parameters are shown as they stand.
    struct Data : GUITutorialBoxData {
        /// Takes the place of `Position`; with `FreezeX` only of its y.
        std::string AnchorObject;
        Vector3 Offset;
        bool FreezeX = false;
        bool ShowPin = false;

        void VisitFields(FieldVisitor& fields);
    };

    void Init(const Data& data);

    void VisitFields(FieldVisitor& fields) override;

private:
    void Place() override;
    void MoveToAnchor();

    Data _data;
    Ref<SceneObject> _containerRect;
    Ref<LocalizedTextBase> _text;
    Ref<Image> _pinImage;
};

class GUITutorialTextWithButton : public GUITutorialBox {
public:
    /// The parameters are keys of texts.
    struct Data : GUITutorialBoxData {
        /// "Got it" when blank.
        std::string ButtonKey;

        void VisitFields(FieldVisitor& fields);
    };

    void Init(const Data& data, Callback<> completedCallback);

    void VisitFields(FieldVisitor& fields) override;

private:
    void Place() override;
    void OnFinishStep();

    Data _data;
    Ref<SceneObject> _containerRect;
    Ref<LocalizedTextBase> _text;
    Ref<Button> _button;
    Ref<LocalizedTextBase> _buttonText;
    Callback<> _completedCallback;
    Subscription _clicked;
};

/// Holds one object of the screen below, whose place a placeholder keeps meanwhile.
class GUITutorialHolder : public GUITutorialElement {
public:
    /// The screen below no longer has a place for what is held.
    Event<> Gone;

    void OnLateUpdate() override;

protected:
    void Take(SceneObject& object, bool worldPositionStays);
    /// Harmless while it holds nothing.
    void PutBack();

private:
    Ref<SceneObject> _held;
    Ref<SceneObject> _placeholder;
    /// The overlay's size for which the held object lies where it was; none when it was moved.
    std::optional<Vector2> _fittingSize;
};

class GUITutorialButton : public GUITutorialHolder {
public:
    struct Data {
        /// A tap anywhere ends the step, too.
        bool FullClick = false;
        std::string ObjectName;
        bool WorldPositionStays = false;

        void VisitFields(FieldVisitor& fields);
    };

    /// Calls back when the button has done its own work, or at once when there is no such button.
    void Init(const Data& data, Callback<> completedCallback);
    void CleanUp();

private:
    void OnFinishStep();

    Callback<> _completedCallback;
    Subscription _clicked;
};

class GUITutorialEngineUIElement : public GUITutorialHolder {
public:
    struct Data {
        std::string ObjectName;
        bool WorldPositionStays = false;
        bool HideOnClick = false;

        void VisitFields(FieldVisitor& fields);
    };

    /// False when there is no such object.
    bool TryInit(const Data& data);
    void Clean() { PutBack(); }
};

/// Sorts its object in front of the overlay, until the object is switched off.
class GUITutorialHighlightObject : public Component, public ITutorialHighlight {
public:
    struct Data {
        std::string ObjectName;
        int OrderInLayer = 0;
        /// Whether the object takes taps.
        bool AddRaycast = false;

        void VisitFields(FieldVisitor& fields);
    };

    void Init(const Data& data);
    void CleanUp() override;

    void OnDisable() override { CleanUp(); }

private:
    Ref<Canvas> _canvas;
    /// None when the canvas is the highlight's own.
    std::optional<int> _formerSortingOrder;
    Ref<GraphicRaycaster> _addedRaycaster;
};

} // namespace Lexmoor
