#pragma once

// Keep decorations in proportion on screens of any shape.

#include "game/ui/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <vector>

namespace Lexmoor {

/// What a scaler hears of a menu with pages.
class IPagedMenu {
public:
    virtual ~IPagedMenu() = default;
    /// Calls back with the number of each page that is selected.
    virtual void ListenToPages(Callback<int> onSelected) = 0;
};

/// `BOTH` goes by the shorter side.
enum class ScaleBy { BOTH, WIDTH, HEIGHT };
ENUM_NAMES(ScaleBy, BOTH, WIDTH, HEIGHT)

/// Scales a row whose layout needs more than its own width down to that.
void ShrinkToWidth(SceneObject& row);

/// Scales its object by the size that its rectangle has at first.
class ObjectPreserveAspectRatioScaler : public Component {
public:
    void UpdateSize();
    void PageSelected(int pageId);

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    float _refScale = 1; // at the reference size
    Vector2 _refSize;
    ScaleBy _scaleBy = ScaleBy::BOTH;
    bool _keepRectTransformHeight = false;
    bool _onlyScaleDown = false;
    std::vector<Ref<SceneObject>> _applyScaleToOtherObjects;
    Ref<IPagedMenu> _portraitMenu;
    int _page = 0;
    Vector2 _originalRectSize;
};

/// Keeps its layout element's least height in proportion to its width.
class LayoutGroupPreserveRatio : public Component {
public:
    void OnCreate() override;
    void OnStart() override { OnUpdate(); }
    void OnUpdate() override;

private:
    Vector2 _size;
};

/// Keeps its rectangle equal to another one's.
class UiElementResizer : public Component {
public:
    void OnStart() override { OnUpdate(); }
    void OnUpdate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SceneObject> _referenceSize;
};

/// Moves its object to a point of the screen.
class MoveUiController : public Component {
public:
    std::string Id() const { return "ui_stored_value_" + _id; }
    /// Returns where in the world it stands now.
    Vector3 GetScreenPosition(Vector2 point);

    void OnStart() override { SetEnabled(false); }
    void VisitFields(FieldVisitor& fields) override;

private:
    std::string _id;
};

} // namespace Lexmoor
