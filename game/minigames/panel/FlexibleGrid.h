#pragma once

#include "game/ui/Forward.h"

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"

#include <vector>

namespace Lexmoor {

/// Knows its own size.
class FlexibleGridItem : public Component {
public:
    virtual Vector2 GetSize() const = 0;
};

/// Items of different sizes, in rows that wrap.
class FlexibleGrid : public Component {
public:
    /// Where the rows stand, seen from the grid's pivot.
    enum class GridAnchor { CENTER, TOP, BOTTOM, LEFT, RIGHT, TOP_LEFT, TOP_RIGHT, BOTTOM_LEFT, BOTTOM_RIGHT };

    /// Lays its active items out and shows them; no row has more than so many.
    void Init(size_t maxElementPerRow = SIZE_MAX);

    static Vector2 CalculateOffset(GridAnchor anchor, float width, float height);

    void VisitFields(FieldVisitor& fields) override;

private:
    float _maxWidth = 0;
    float _maxHeight = 0;
    Vector2 _spacing;
    GridAnchor _anchor = GridAnchor::CENTER;
    bool _scaleToFit = false;
};

ENUM_NAMES(FlexibleGrid::GridAnchor, CENTER, TOP, BOTTOM, LEFT, RIGHT, TOP_LEFT, TOP_RIGHT, BOTTOM_LEFT, BOTTOM_RIGHT)

/// A word in a frame of its own width.
class RelatedWordController : public FlexibleGridItem {
public:
    void UpdateView(const std::string& text);
    Vector2 GetSize() const override;

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _text;
};

} // namespace Lexmoor
