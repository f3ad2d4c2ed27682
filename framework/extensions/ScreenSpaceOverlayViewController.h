#pragma once

#include "framework/Forward.h"

#include "engine/scene/Component.h"

namespace Brindle::EngineExtensions {

/// A view that lies over all screens, on a canvas of its own. The one shown last is on top.
class ScreenSpaceOverlayViewController : public Component {
public:
    /// While there is one, the screens below it don't hear of the back key.
    static bool IsAnyShown();

    virtual void Show();
    virtual void Hide();
    /// Hides it for good.
    virtual void Remove();

    void VisitFields(FieldVisitor& fields) override;

protected:
    /// The back key went down, and no other view lies over this one.
    bool HearsBackKey() const;
    /// Not so for a view that serves as one of the screens.
    virtual bool LiesOverScreens() const { return true; }

private:
    /// Its place among the canvases: over all other views.
    int OrderOnTop() const;

    bool _overrideSortingOrder = true;
};

} // namespace Brindle::EngineExtensions
