#pragma once

// Lets a canvas count in the units of the screen it was designed for, whatever the real screen is.

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace Engine {

/// How to treat screens of another shape: a mean of both sides, or all of the design visible, or no more than it.
enum class ScaleMode { Match, Expand, Shrink };
ENUM_NAMES(ScaleMode, Match, Expand, Shrink)

class CanvasScaler : public Component {
public:
    Vector2 Reference() const { return _reference; }
    void SetReference(Vector2 size);
    void SetMode(ScaleMode mode);
    /// For `Match`: 0 keeps the design's width, 1 its height.
    void SetMatch(float match);

    /// Screen pixels per canvas unit.
    float ScaleFactor() const;

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override { Apply(); }
    void OnDisable() override { Apply(); }

private:
    void Apply();

    Vector2 _reference{1080, 1920};
    ScaleMode _mode = ScaleMode::Match;
    float _match = 0.5f;
};

} // namespace Engine
