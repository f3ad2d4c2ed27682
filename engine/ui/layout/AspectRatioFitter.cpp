/*
 * Holds the ratio in one of two ways: it derives one side from the other during that side's pass,
 * or it stretches the object over its parent and corrects one side. A ratio of zero or less
 * changes nothing.
 */
#include "engine/ui/layout/AspectRatioFitter.h"

#include "engine/base/Fields.h"

namespace Engine {

void AspectRatioFitter::Arrange(Axis axis) {
    if (_ratio <= 0)
        return;
    const Vector2 size = GetTransform().GetRect().Size();
    if (_mode == AspectMode::WidthControlsHeight && axis == Axis::Vertical)
        SetLength(axis, size.x / _ratio);
    else if (_mode == AspectMode::HeightControlsWidth && axis == Axis::Horizontal)
        SetLength(axis, size.y * _ratio);
    else if (_mode == AspectMode::FitInParent || _mode == AspectMode::EnvelopeParent)
        FillParent();
}

void AspectRatioFitter::FillParent() {
    const SceneObject* parent = Object().Parent();
    if (!parent)
        return;
    const Vector2 around = parent->GetTransform().GetRect().Size();
    const bool isParentWider = around.x > around.y * _ratio;
    // In a 200 x 100 parent at ratio 1, fitting takes the height and gives 100 x 100; enveloping
    // takes the width and gives 200 x 200.
    const bool takesHeight = isParentWider == (_mode == AspectMode::FitInParent);
    Transform& transform = GetTransform();
    transform.SetAnchors({0, 0}, {1, 1});
    transform.SetAnchoredPosition({});
    transform.SetSizeDelta(takesHeight ? Vector2{around.y * _ratio - around.x, 0}
                                       : Vector2{0, around.x / _ratio - around.y});
}

void AspectRatioFitter::VisitFields(FieldVisitor& fields) {
    fields.Field("mode", _mode);
    fields.Field("ratio", _ratio);
}

} // namespace Engine
