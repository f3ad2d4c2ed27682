#pragma once

// A component that has a say in how its object, and what lies below it, appears on the canvas.

#include "engine/scene/Component.h"

namespace Engine {

class StageWalk;

class CanvasPart : public Component {
public:
    /// Tells a walk over the canvases what the component contributes.
    virtual void Join(StageWalk& walk) = 0;

protected:
    /// What the component shows has changed, but not where or how large it is.
    static void MarkLookChanged() { ++_lookRevision; }
    /// For setters of the look.
    template <class T>
    static void Set(T& setting, const T& value) {
        if (setting == value)
            return;
        setting = value;
        MarkLookChanged();
    }

private:
    friend class Stage;

    static inline std::uint64_t _lookRevision = 0;
};

} // namespace Engine
