#pragma once

// Places things by rule: rows, columns, grids, sizes that follow the content. One pass a frame, and only when something
// changed since the last one; it repeats until nothing moves any more. Settled layouts write nothing.

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/Measure.h"

#include <vector>

namespace Engine {

/// A component that places or sizes rectangles.
class LayoutController : public Component {
public:
    /// Components that size their own object come before those that place the children in it.
    enum class Step { OwnSize, Children };

    explicit LayoutController(Step step) : _step(step) {}

    /// Widths are settled before heights: a text is as high as its width demands.
    virtual void Arrange(Axis axis) = 0;

    void OnEnable() override;
    void OnDisable() override;

protected:
    template <class T>
    static void Set(T& setting, const T& value) {
        if (setting == value)
            return;
        setting = value;
        Transform::MarkWorldChanged();
    }
    /// Changes the object's own size along one axis, unless it is that long already.
    void SetLength(Axis axis, float length);

private:
    friend class Layout;

    Step _step;
    int _depth = 0;
};

class Layout {
public:
    /// The frame's pass.
    static void Run();
    /// Settles everything on the object and below it now, for code that reads sizes right after a change.
    static void Rebuild(SceneObject& object);
    /// Raised after each pass that followed a change, moved or not.
    static Event<>& Settled();

private:
    static void Settle(std::vector<LayoutController*> controllers);
};

} // namespace Engine
